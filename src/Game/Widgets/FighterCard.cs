using Vortan.Assets.Holders;
using Vortan.Data.Rules;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Widgets;

/// <summary>A large picture of a fighter. It can be the cell of a list.</summary>
public sealed class FighterCard : IconSelectableBase
{
    private const float WidestTag = 306,
        TagEnds = 36,
        TagBottom = 110;
    private const int TagLine = 40,
        NextLine = 38;

    public required ArtView art { get; init; }
    public required Image frame { get; init; }
    public required Image sign { get; init; }
    public required Image[] ticks { get; init; }
    public required Text nameText { get; init; }
    public required Text levelText { get; init; }
    public required Text starText { get; init; }

    /// <summary>The fighter's role in the party, on a slat at the card's edge.</summary>
    public required Image tag { get; init; }
    public required Text tagText { get; init; }
    public required CursorAnimationController cursor { get; init; }
    public Action<int, FighterCard>? Filling { get; init; }

    public override void UpdateItem(int count)
    {
        base.UpdateItem(count);
        Filling?.Invoke(count, this);
    }

    /// <param name="part">For example LEADER; none when empty. It may have several lines.</param>
    /// <param name="isAwakened">Uses the other picture, in gold.</param>
    /// <param name="attribute">The tables' own when negative.</param>
    public void ShowFighter(int characterId, int level, int stars, string part = "", bool isAwakened = false, int attribute = -1)
    {
        var row = DataBaseRoot.IsExist ? Master.character_property_master.GetData(characterId) : null;
        var rarity = Math.Clamp(row?.character_rarity ?? 0, (short)0, (short)2);
        var (wind, isPlus) = Emblem.Attribute(attribute >= 0 ? attribute : row?.character_attribute_id ?? -1);
        (sign.Sprite, sign.Enabled) = (wind == null ? null : Surfaces.AttributeSign(wind, 64, isPlus), wind != null);
        frame.Sprite = UiKit.CardFrame(rarity, isAwakened);
        for (var i = 0; i < ticks.Length; i++)
            ticks[i].Owner.Active = i <= rarity;
        nameText.Content = Words.Of(World, Kind.CHARACTER_NAME, characterId);
        (levelText.Content, starText.Content) = ($"<size=70%>Lv</size>{Numbers.Grouped(level)}", Stars(stars));
        var height = TagLine + part.Count(static letter => letter == '\n') * NextLine;
        (tagText.Content, tag.Owner.Active, tag.Sprite) = (
            part,
            part.Length > 0,
            Surfaces.Slat("card tag", height, Tint.White, shadow: .3f)
        );
        var width = Math.Min(WidestTag, MathF.Ceiling(tagText.PreferredSize.X) + TagEnds);
        (tag.Owner.Rect.Size, tagText.Owner.Rect.Size) = (new(width, height), new(width - TagEnds + 4, height));
        tag.Owner.Rect.AnchoredPosition = new(width / 2 + 8, TagBottom + height / 2f);
        art.Clear(FrameIcon.Ground(200, Emblem.GroundOf(wind), "fighter"));
        art.Show(CharacterDetailedHolder.GetCard(characterId, isAwakened));
    }

    /// <summary>One star for each step, as long as they can be counted at a glance.</summary>
    internal static string Stars(int count) =>
        count > PlentyFunction.PLENTY_ABLE_RANK ? $"★{PlentyFunction.GetRankString(count)}" : new string('★', count);

    protected override void OnLookChanged(Surfaces.Cell look)
    {
        cursor.SetActive(look == Surfaces.Cell.Selected);
        art.Tone = look == Surfaces.Cell.Locked ? Style.Color(0x7A68A8) : Color.White;
    }
}
