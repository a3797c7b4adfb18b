using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Ranks = Vortan.Data.Rules.PlentyFunction.RankupMasterUtil;

namespace Vortan.Game.Widgets;

/// <summary>
/// A fighter or a thing in the frame of its rarity, with what the player must know about it at a glance. It can be the
/// cell of a list.
/// </summary>
public sealed class FrameIcon : IconSelectableBase
{
    /// <summary>Smaller pictures have room for one number only.</summary>
    private const int LeastForStars = 120;

    private const float NumberHeight = .13f;

    private const string LabelFade = "label",
        RankFade = "rank";

    private bool isPale;
    private Routine? labelTurns,
        rankShine,
        tickTurn;
    private FrameIcon? guest;

    /// <summary>Ribbons of a fighter who hasn't joined yet.</summary>
    private CommonGage? ribbons;
    private AwakenedLight? light;
    private Image? tick;
    private (long Thing, bool IsOn) ticked;

    public required int size { get; init; }

    /// <summary>Below pictures that don't fill their frame.</summary>
    public required Image ground { get; init; }
    public required ArtView art { get; init; }
    public required Image frame { get; init; }
    public required Image sign { get; init; }

    /// <summary>They make room for a label below them, so that nothing covers the face.</summary>
    public required SceneObject numbers { get; init; }
    public required Text left { get; init; }
    public required Text right { get; init; }

    /// <summary>Darkens what is locked.</summary>
    public required Image veil { get; init; }
    public required Image lockSign { get; init; }

    /// <summary>The fighter may not wear the piece.</summary>
    public required Image barSign { get; init; }
    public required CursorAnimationController cursor { get; init; }

    /// <summary>A word across the lower edge: in the party, on the road, full.</summary>
    public required Image label { get; init; }
    public required Text labelWords { get; init; }
    public required Image newSign { get; init; }

    /// <summary>The fighter has awakened: a crown over the frame, with the number of awakenings.</summary>
    public required Image crown { get; init; }
    public required Text awakenings { get; init; }

    /// <summary>Makes the parts that few icons need.</summary>
    public required UiKit Kit { get; init; }

    /// <summary>Nothing moves around an awakened fighter, for pages on which much else does.</summary>
    public bool IsStill { get; set; }
    public Action<int, FrameIcon>? Filling { get; init; }

    /// <summary>Below the frame, in lists that have room for names.</summary>
    public Text? Name { get; set; }

    public override void UpdateItem(int count)
    {
        base.UpdateItem(count);
        Filling?.Invoke(count, this);
    }

    /// <param name="level">None for those whose levels count otherwise than the player's.</param>
    /// <param name="stars">None are shown for 0.</param>
    /// <param name="attribute">The tables' own when negative; so is the rarity.</param>
    public FrameIcon ShowFighter(int characterId, int? level, int stars, int attribute = -1, int rarity = -1)
    {
        ShowFighter(characterId, WordsOf(level), stars, "", attribute, rarity);
        return this;
    }

    /// <summary>One of the player's fighters as grown as now, or as a cup makes all fighters.</summary>
    public FrameIcon ShowOwn(int characterId, bool isTournament = false)
    {
        var parameter = UserDataRoot.Instance.characterParameter;
        var (level, rank) = isTournament ? (OriginalMasterCharacter.TornamentLevel, OriginalMasterCharacter.TornamentRank) : (-1, -1);
        var unit = Player.unit.GetUnit(characterId);
        var opensBoard =
            !isTournament && unit is { boost.Count: > 0, HighestBoard: { Next: not null } board } && board.NeededLevel == unit.level;
        var wind = isTournament
            ? Levels.WindOf(Master, characterId, OriginalMasterCharacter.GetTornamentBoost(characterId).Count)
            : unit?.Wind ?? -1;
        return ShowOwn(
                characterId,
                level < 0 ? parameter.GetLevel(characterId) : level,
                rank < 0 ? parameter.GetRank(characterId) : rank,
                attribute: wind
            )
            .Awakened(parameter.GetPlentyRank(characterId))
            .OpensBoard(opensBoard);
    }

    /// <summary>One of the player's fighters: the hero appears in her current clothes.</summary>
    /// <param name="hero">How another player has dressed her.</param>
    /// <param name="attribute">The tables' own when negative.</param>
    public FrameIcon ShowOwn(int characterId, int level, int stars, AvatarChoice? hero = null, int attribute = -1)
    {
        var mark =
            characterId == CharacterID.Ondri_01_9000 && hero is { } look
                ? HeroLook.MarkOf(look.FormId, look.Clothes)
                : HeroLook.Of(characterId).Mark;
        ShowFighter(characterId, WordsOf(level), stars, mark, attribute);
        return this;
    }

    /// <summary>Any fighter; the player's own with their current looks.</summary>
    public void ShowFace(int characterId) => ShowFighter(characterId, "", 0, HeroLook.Of(characterId).Mark);

    private static string WordsOf(int? level) => level == null ? "" : $"<size=76%>Lv</size>{Core.Numbers.Grouped(level.Value)}";

    private void ShowFighter(int characterId, string words, int stars, string look, int attribute = -1, int rarity = -1)
    {
        var row = DataBaseRoot.IsExist ? Master.character_property_master.GetData(characterId) : null;
        if (attribute < 0)
            attribute = row?.character_attribute_id ?? -1;
        var wind = Emblem.Attribute(attribute);
        Show(
            Ground(size, Emblem.GroundOf(wind.Name), "fighter"),
            rarity < 0 ? row?.character_rarity ?? 0 : rarity,
            words,
            stars > 0 && size >= LeastForStars ? $"<color=#FFC83D>★{PlentyFunction.GetRankString(stars)}</color>" : ""
        );
        if (wind.Name != null)
            (sign.Sprite, sign.Enabled) = (Surfaces.AttributeSign(wind.Name, size / 4, wind.IsPlus), true);
        art.Show(PictureBundles.Face(characterId, look));
    }

    /// <param name="words">Its count or strength, for example "×12" or "+9".</param>
    public void ShowThing(ItemCategory.Type category, int id, int rarity = 0, string words = "")
    {
        Show(null, rarity, "", words);
        // A plan looks like what it makes.
        var made = category switch
        {
            ItemCategory.Type.EQUIPMENT => id,
            ItemCategory.Type.BLUEPRINT => Master.super_equipment_blueprint.GetData(id)?.super_equipment_item_id ?? -1,
            _ => -1,
        };
        if (Master.item_equipment.GetData(made) is { } piece)
            frame.Sprite = Surfaces.PieceFrame(piece.rarity, piece.super_equipment != 0, size);
        if (WindOf(category, id, size / 4) is { } wind)
            (sign.Sprite, sign.Enabled) = (wind, true);
        art.Show(PictureBundles.Icon(category, id));
    }

    /// <summary>The sign of a blank ribbon for fighters of one wind.</summary>
    public static Sprite? WindOf(ItemCategory.Type category, int id, int size)
    {
        if (category != ItemCategory.Type.MULTI_SHARD || Master.item_multi_shard.GetData(id) is not { } ribbon)
            return null;
        string[] winds =
        [
            .. ribbon
                .target_element_ids.Select(static tag => Emblem.Attribute((int)CharacterInfo.ElementIdToCharacterAttribute(tag)))
                .Where(static wind => wind is { Name: not null, IsPlus: false })
                .Select(static wind => wind.Name!)
                .Distinct(),
        ];
        return winds is [var single] ? Surfaces.AttributeSign(single, size) : null;
    }

    /// <summary>Something that has a picture of its own.</summary>
    public void ShowPicture(PictureKey picture)
    {
        Show(null, 0, "", "");
        art.Show(picture);
    }

    /// <summary>Something that is painted whole and needs no frame.</summary>
    public void ShowPainted(Sprite sprite)
    {
        Show(sprite, 0, "", "");
        frame.Enabled = false;
    }

    /// <summary>Says what the fighter or thing is busy with. No words, no label.</summary>
    public FrameIcon Label(string words, uint color = Tint.Lime)
    {
        label.Owner.Active = words != "";
        label.Color = Style.Color(color);
        labelWords.Content = words;
        numbers.Rect.AnchoredPosition = new(0, size * (words == "" ? NumberHeight : .25f));
        return this;
    }

    /// <summary>Several labels take turns.</summary>
    public void Labels(IReadOnlyList<(string Words, uint Color)> labels)
    {
        const float FadeTime = .25f,
            FadeWait = 1;
        var group = label.GetOrAdd<CanvasGroup>();
        Stop(labelTurns);
        // A fade under way would end with an invisible label.
        Tween.Stop(Owner, LabelFade);
        group.Alpha = 1;
        Show(0);
        if (labels.Count > 1)
            labelTurns = Run(Turns());

        void Show(int i) => Label(i < labels.Count ? labels[i].Words : "", i < labels.Count ? labels[i].Color : Tint.Lime);

        IEnumerator Turns()
        {
            for (var i = 0; ; i = (i + 1) % labels.Count)
            {
                Show(i);
                yield return Tween.Between(this, 0, 1, FadeTime, alpha => group.Alpha = alpha, name: LabelFade);
                yield return Wait.Seconds(FadeWait);
                yield return Tween.Between(this, 1, 0, FadeTime, alpha => group.Alpha = alpha, name: LabelFade);
            }
        }
    }

    /// <summary>The player has not looked at it yet.</summary>
    public FrameIcon New(bool isNew)
    {
        newSign.Owner.Active = isNew;
        return this;
    }

    /// <summary>The player has locked it, so that it cannot get lost.</summary>
    public FrameIcon Kept(bool isKept)
    {
        if (isKept)
            sign.Sprite = Surfaces.Icon("lock", size / 4);
        sign.Enabled = isKept;
        return this;
    }

    public FrameIcon Awakened(bool isAwakened)
    {
        crown.Owner.Active = isAwakened;
        awakenings.Content = "";
        return this;
    }

    /// <summary>The same, in the gold that grows with every second awakening.</summary>
    public FrameIcon Awakened(int times)
    {
        Awakened(times > 0);
        if (times <= 0)
            return this;
        frame.Sprite = Surfaces.AwakenedFrame(Math.Min((times - 1) / 2, 3), size);
        awakenings.Content = $"{Math.Min(times, PlentyFunction.PLENTY_RANK_MAX)}";
        if (!IsStill)
            Live(times);
        return this;
    }

    private void Live(int times)
    {
        if (light == null)
        {
            light = AwakenedLight.Make(Kit, size);
            light.Owner.SetParent(frame.Owner);
        }
        light.Owner.Active = true;
        light.Show(HasEffect(Ranks.eBonusType.PlentyIconEffect2), HasEffect(Ranks.eBonusType.PlentyIconEffect3));

        bool HasEffect(Ranks.eBonusType effect) => times >= Ranks.GetBonusPlentyRank(effect);
    }

    /// <summary>The player has picked the thing. The tick moves only when this has changed since the icon showed the same thing.</summary>
    public FrameIcon Tick(long thing, bool isOn)
    {
        const float Time = .15f;
        var (isSame, wasOn) = (ticked.Thing == thing, ticked.IsOn);
        ticked = (thing, isOn);
        if (isSame && wasOn == isOn && tickTurn is { IsDone: false })
        {
            tick!.Enabled = true;
            return this;
        }
        Stop(tickTurn);
        var moves = isSame && wasOn != isOn && Owner.ActiveInHierarchy;
        if (!isOn && !moves)
            return this;
        if (tick == null)
        {
            tick = UiKit.At(Kit.Picture(RowCell.Tick, size * .3f, size * .3f), 1, .5f, -size * .18f, size * .06f);
            tick.Owner.SetParent(Owner);
        }
        tick.Enabled = true;
        if (moves)
            tickTurn = Tween.Between(
                this,
                isOn ? 0 : 1,
                isOn ? 1 : 0,
                Time,
                Scale,
                isOn ? Eases.OutBack : Eases.Linear,
                done: () => tick.Enabled = isOn
            );
        else
            Scale(1);
        return this;

        void Scale(float scale) => tick.Transform.LocalScale = new(scale, scale, 1);
    }

    /// <summary>A list that comes in shows its ticks at rest.</summary>
    internal override void Enter(float delay)
    {
        Stop(tickTurn);
        tick?.Enabled = ticked.IsOn;
        tick?.Transform.LocalScale = Vector3.One;
        base.Enter(delay);
    }

    /// <summary>The player does not have it, or cannot use it here.</summary>
    public FrameIcon Pale(bool isPale)
    {
        this.isPale = isPale;
        veil.Enabled = isPale || look == Surfaces.Cell.Locked;
        return this;
    }

    /// <summary>A fighter who joins when enough ribbons are there.</summary>
    public FrameIcon Joins(int held, int needed)
    {
        Pale(true).Numbers($"{held}/{needed}");
        if (ribbons == null)
        {
            ribbons = UiKit.At(Kit.GaugeBar(size * .8f, Math.Max(8, size / 16), (Tint.LimeHigh, Tint.Lime)), .5f, 0, 0, size * .07f);
            ribbons.Owner.SetParent(frame.Owner);
        }
        ribbons.Owner.Active = true;
        ribbons.Setup(held / (float)needed);
        numbers.Rect.AnchoredPosition = new(0, size * .18f);
        return this;
    }

    public FrameIcon Barred(bool isBarred)
    {
        barSign.Enabled = isBarred;
        return this;
    }

    /// <summary>The numbers below, where others than level and stars count.</summary>
    public FrameIcon Numbers(string leftWords, string rightWords = "")
    {
        (left.Content, right.Content) = (leftWords, rightWords);
        UiKit.ShareLine(left, right, size * .84f);
        UiKit.At(left, 0, .5f, size * .065f + left.Owner.Rect.Width / 2);
        UiKit.At(right, 1, .5f, -size * .065f - right.Owner.Rect.Width / 2);
        return this;
    }

    /// <summary>Another number in place of the level. The stars stay.</summary>
    public FrameIcon Value(string words) => Numbers(words, right.Content);

    /// <summary>Lets the right number shine and fade, over and over.</summary>
    /// <param name="seconds">From one shine to the next; 0 for a still number.</param>
    public FrameIcon Shine(float seconds)
    {
        Stop(rankShine);
        Tween.Stop(Owner, RankFade);
        right.Alpha = 1;
        if (seconds > 0)
            rankShine = Run(Turns());
        return this;

        IEnumerator Turns()
        {
            while (true)
            {
                yield return Tween.Between(this, 1, .8f, seconds / 2, alpha => right.Alpha = alpha, name: RankFade);
                yield return Tween.Between(this, .8f, 1, seconds / 2, alpha => right.Alpha = alpha, name: RankFade);
            }
        }
    }

    /// <summary>A fighter who is at this place, small at its corner.</summary>
    public FrameIcon Guest(int characterId)
    {
        if (guest == null)
        {
            guest = Kit.FrameIcon(size / 2);
            UiKit.At(guest, 1, 0, -size * .2f, size * .2f).Owner.SetParent(Owner);
        }
        guest.Owner.Active = true;
        guest.ShowFace(characterId);
        return this;
    }

    /// <summary>The fighter has reached the level that opens the next board.</summary>
    private FrameIcon OpensBoard(bool opensBoard)
    {
        if (opensBoard)
            left.Content = $"<color=#FFF04A>{left.Content}</color>";
        return this;
    }

    /// <summary>A free place, into which something can be put.</summary>
    public void ShowEmpty()
    {
        Show(Place(size), 0, "", "");
        frame.Enabled = false;
    }

    protected override void OnLookChanged(Surfaces.Cell look)
    {
        lockSign.Enabled = look == Surfaces.Cell.Locked;
        veil.Enabled = isPale || look == Surfaces.Cell.Locked;
        cursor.SetActive(look == Surfaces.Cell.Selected);
    }

    private void Show(Sprite? meanwhile, int rarity, string leftWords, string rightWords)
    {
        // A picture that is still on its way belongs to what was shown before.
        art.Clear(meanwhile);
        ground.Sprite = NightGround(size);
        (frame.Sprite, frame.Enabled, sign.Enabled) = (Surfaces.RarityFrame(rarity is 1 or 2 ? rarity : 0, size), true, false);
        ribbons?.Owner.Active = false;
        light?.Owner.Active = false;
        tick?.Enabled = false;
        Labels([]);
        Numbers(leftWords, rightWords).Shine(0).New(false).Awakened(false).Pale(false).Barred(false);
        Explain = Hold = null;
        guest?.Owner.Active = false;
    }

    internal static Sprite NightGround(int size) => Ground(size, (Tint.Night700, Tint.Night900), null);

    /// <summary>A coloured field with a sign.</summary>
    internal static Sprite Ground(int size, Blend2 color, string? icon) =>
        Surfaces.Paint(
            $"ground {size} {color.Top:X6} {color.Bottom:X6} {icon}",
            size,
            size,
            default,
            1,
            (p, box) =>
            {
                using var shape = Shapes.Kite(box, size * .2f, size * .06f);
                p.Fill(shape, color);
                p.Inside(
                    shape,
                    () =>
                    {
                        using var slat = Shapes.Slat(Shapes.Area(box.Left + size * .52f, box.Top - 4, size * .34f, size + 8), 1);
                        p.Fill(slat, Tint.White, .16f);
                        if (icon != null)
                            p.Icon(icon, box.MidX, box.MidY, size * .6f, Tint.White, Tint.White, .8f);
                    }
                );
            }
        );

    private static Sprite Place(int size) =>
        Surfaces.Paint(
            $"free place {size}",
            size,
            size,
            default,
            16,
            (p, box) =>
            {
                using var shape = Shapes.Kite(box, size * .2f, size * .06f);
                p.Fill(shape, Tint.Night800, .7f);
                p.Edge(shape, 3, Tint.White, .25f, .15f);
                p.Icon("plus", box.MidX, box.MidY, size * .36f, 0x8C7FA8);
            }
        );
}
