/*
 * Draws the panel that presents a Tandem stage's opponent: picture, face, name, level, strength
 * and the winds it is weak to, and for a giant also its remaining health. Make builds the parts
 * once, and Show fills them for a level and can be called again for another. A level counts as a
 * giant when a raid stage is found for it, and that one test decides the title, the picture, the
 * layout and whether the health parts appear. Show sets the gauge at once, while Fill moves it
 * over time; both use ShareOf.
 */
using Vortan.Assets.Holders;
using Vortan.Data.Characters;
using Vortan.Engine.Drawing;
using Vortan.Game.Fighters;
using Vortan.Game.Stories;

namespace Vortan.Game.Tandem;

/// <summary>The opponent of a Tandem stage. A giant shows the health that it has left for all players.</summary>
public sealed class DopRaidEnemyView : Component
{
    private const int Width = 1024,
        Height = 262,
        Face = 212,
        WindSize = 56;

    /// <summary>The picture grows out of the panel's colour, and ends before its cut corner.</summary>
    private static readonly Sprite fading = Surfaces.Paint(
        "opponent fading",
        128,
        8,
        default,
        0,
        static (p, box) =>
        {
            for (var x = 0f; x < box.Width; x++)
            {
                var share = x / box.Width;
                // The left edge stays clear up to a share of .1, then rises to full at about .55;
                // from about .83 the right side falls again. The factor .8 keeps the picture from
                // ever being solid. Halfway, (.5 - .1) * 2.2 = .88, times .8 gives about .7.
                var alpha = Math.Clamp(Math.Min((share - .1f) * 2.2f, (1 - share) * 6), 0, 1) * .8f;
                p.Box(x, 0, 1, box.Height, Tint.White, alpha, alpha);
            }
        }
    );

    /// <summary>Seconds in which the gauge of a new giant fills.</summary>
    private const float raidBossHealthGaugeTime = 1;

    /// <summary>The opponent, large behind the words.</summary>
    public required ArtView? picture { get; init; }
    public required FrameIcon face { get; init; }
    public required Text raidBossName { get; init; }
    public required Text levelValueText { get; init; }
    public required CommonGage healthGage { get; init; }
    public required Text totalHealthNumberSprite { get; init; }
    public required Text battleHealthNumberSprite { get; init; }
    public required SceneObject giantParts { get; init; }
    public required WindSigns favoriteAttributes { get; init; }

    /// <summary>The mark and the lightning of a living giant.</summary>
    public required SceneObject raidBossEntryIcon { get; init; }
    public required StoryPartEffect raidBossExistEffect { get; init; }

    /// <param name="hasPicture">False where the same picture hangs nearby.</param>
    public static DopRaidEnemyView Make(UiKit ui, bool hasPicture = true)
    {
        const int Edge = 4;
        var picture = hasPicture ? ui.Art(Width, Height) : null;
        var window = ui.Node("window", Width - 2 * Edge, Height - 2 * Edge);
        // Cuts off what reaches beyond the window, which an ordinary opponent's card does, being
        // much taller than the panel.
        window.Add(new RectMask());
        if (picture != null)
        {
            picture.Image.Material = new Material("ImageMask").Set("_MaskTex", fading.Texture);
            picture.Owner.SetParent(window);
        }
        var face = ui.FrameIcon(Face);
        // The face must not catch touches itself, so they are left to whatever holds the panel. A
        // FrameIcon without a button or raycast field would throw here.
        face.button!.raycastField!.IsTouchTarget = false;
        var name = ui.Label("", new TextStyle(54, 900) { Lean = .2f, Outline = 3 }, Tint.White, 740);
        var level = ui.Label("", Style.Cell, Tint.Gold, 380);
        var (health, battle) = (
            ui.Label("", new TextStyle(44, 900) { Lean = .16f }, Tint.White, 400),
            ui.Label("", Style.Caption, Tint.Mist, 340, Align.Right)
        );
        foreach (var text in new[] { name, level, battle })
            text.Overflow = Overflow.Fit;
        var gauge = ui.GaugeBar(730, 34, (Tint.Coral, Tint.CoralDeep), parts: 10);
        // Gauge and both health texts hang on one node, so that Show can switch them on or off
        // together.
        var giant = ui.Node("giant", 740, 110, UiKit.TopLeft(gauge, 0, 0), UiKit.TopLeft(health, 0, 46), UiKit.TopLeft(battle, 390, 58));
        var winds = WindSigns.Make(ui, WindSize, Texts.Dop.WeakTo);
        var loose = ui.Tag(Texts.Dop.Loose, Tint.Gold);
        var lightning = StoryPartEffect.Build(ui, Width, Height);
        return ui.Surface(
                Surfaces.Side("tandem opponent", (0xD92E5C, 0x5A1238)),
                Width,
                Height,
                UiKit.At(window, .5f, .5f),
                UiKit.At(lightning, .5f, .5f),
                UiKit.TopLeft(face, 26, 24),
                UiKit.TopLeft(name, 262, 18),
                UiKit.TopLeft(level, 262, 90),
                UiKit.TopLeft(giant, 262, 138),
                winds,
                UiKit.At(loose, 1, 1, -24 - loose.Owner.Rect.Width / 2, 0)
            )
            .Owner.Add(
                new DopRaidEnemyView
                {
                    picture = picture,
                    face = face,
                    raidBossName = name,
                    levelValueText = level,
                    healthGage = gauge,
                    totalHealthNumberSprite = health,
                    battleHealthNumberSprite = battle,
                    giantParts = giant,
                    favoriteAttributes = winds,
                    raidBossEntryIcon = loose.Owner,
                    raidBossExistEffect = lightning,
                }
            );
    }

    /// <param name="health">What a giant has left; nothing for others.</param>
    public void Show(coop_level.Data level, long health = 0)
    {
        var rounds = DopUserData.Rounds;
        // Without an opponent the panel keeps whatever it showed before.
        if (DopUserData.OpponentOf(level) is not { } opponent)
            return;
        var isGiant = rounds.RaidStageOf(level.id) != null;
        face.ShowFighter(opponent.base_character_id, opponent.coop_character_level, opponent.coop_character_star, opponent.attribute_id)
            .Explains(NpcTable.Dop, opponent.coop_character_id, opponent.form_id);
        // The stage id is null for ordinary opponents, and ShowPicture takes that as the sign to
        // use the fighter's card.
        ShowPicture(opponent.base_character_id, rounds.RaidStageOf(level.id)?.story_master_id);
        raidBossName.Content = isGiant
            ? DopUserData.TitleOf(World, level)
            : Words.Of(World, Kind.STORY_CHARACTER_NAME, opponent.coop_character_name_id);
        // A display strength of 0 or less is shown as a text instead of a number.
        var strength = Words.Of(
            World,
            Texts.Dop.Strength,
            level.display_difficulty_type > 0 ? Numbers.Grouped(level.display_difficulty_type) : Words.Of(World, Texts.Str.NoStrength)
        );
        levelValueText.Content = $"{Words.Of(World, Texts.Com.Lv, Numbers.Grouped(opponent.coop_character_level))}   {strength}";
        giantParts.Active = isGiant;
        // A giant with no health left loses its mark and lightning but keeps its gauge, which is
        // then empty.
        raidBossEntryIcon.Active = isGiant && health > 0;
        raidBossExistEffect.Show(isGiant && health > 0 ? StoryPartGlint.Thunder : StoryPartGlint.None);
        // Ordinary opponents have no health parts, so their signs take that free space at 262,
        // 160. For a giant that spot lies inside the health block, which starts at 138, so the
        // signs move up to 660, 78.
        favoriteAttributes.Show(rounds.GetFavoriteAttributes(level.id));
        // A giant's health stands below.
        UiKit.TopLeft(favoriteAttributes, isGiant ? 660 : 262, isGiant ? 78 : 160);
        // The health texts and gauge of an earlier giant may keep their old values here; they are
        // hidden with giantParts.
        if (!isGiant)
            return;
        battleHealthNumberSprite.Content = Words.Of(World, Texts.Dop.OneBattle, Numbers.Grouped(rounds.GetRaidBossBattleHp(level.id)));
        healthGage.Setup(ShareOf(level, health));
        totalHealthNumberSprite.Content = Numbers.Grouped(health);
    }

    /// <param name="giantStage">Giants have a picture as wide as the panel; others have their card.</param>
    private void ShowPicture(int fighter, int? giantStage)
    {
        // Whole-number arithmetic from left to right: 430 * 7 / 5 = 602. Brackets around 7 / 5
        // would give 1 and a square card. Raised by 115, the 602 high card shows roughly its part
        // from 115 to 369 in the window.
        const int CardWidth = 430,
            CardHeight = CardWidth * 7 / 5,
            AboveHead = 115;
        // Panels made with hasPicture false have nothing to size or load.
        if (picture == null)
            return;
        (picture.Owner.Rect.Width, picture.Owner.Rect.Height) = giantStage == null ? (CardWidth, CardHeight) : (Width, Height);
        // The card stands at the right edge, from 1024 - 430 = 594, clear of most of the words; a
        // giant's picture starts at the left and fills the width.
        UiKit.TopLeft(picture, giantStage == null ? Width - CardWidth : 0, giantStage == null ? -AboveHead : 0);
        // More words stand before a giant.
        picture.Tone = Style.Color(giantStage == null ? Tint.White : 0x6E5A7A);
        picture.Replace(giantStage is { } stage ? StoryHolder.GetTopRaidBossSpriteAsset(stage) : CharacterDetailedHolder.GetCard(fighter));
    }

    /// <summary>Fills the gauge of a new giant.</summary>
    public IWait Fill(coop_level.Data level, long health) => healthGage.UpdateGage(ShareOf(level, health), raidBossHealthGaugeTime);

    /// <summary>
    /// The division is done in double, since whole numbers would give 0 for any giant that is hurt:
    /// 750,000 of 3,000,000 must give .25. Max keeps a greatest health of 0 from dividing by zero.
    /// The share is not limited to 1 here.
    /// </summary>
    private static float ShareOf(coop_level.Data level, long health) =>
        (float)((double)health / Math.Max(1, DopUserData.Rounds.GetRaidBossMaxHp(level.id)));
}
