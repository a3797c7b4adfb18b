using Vortan.Api;
using Vortan.Data.Characters;
using Vortan.Engine.Animation;
using Vortan.Game.Growth;
using Vortan.Rules;

namespace Vortan.Game.Results;

/// <summary>A fighter after a battle: his experience runs up, level by level, and his friendship has grown.</summary>
public sealed class UnitExpElement : Component
{
    public const int CellWidth = 336,
        CellHeight = 140;

    /// <summary>Of the gauge in a cell, with and without a line below it.</summary>
    private const int AboveLine = 54,
        Alone = 72;
    private const int Width = 1024,
        Height = 132,
        IconSize = 108,
        HeartSize = 30,
        Left = 150;

    private ExperienceInfo gain = null!;
    private FriendshipStep? closer;
    private int rarity,
        highest;

    /// <summary>His first level of all, or one that opens something to him.</summary>
    private bool isGreat;

    /// <summary>Null where the fighter himself stands above.</summary>
    public FrameIcon? icon { get; init; }
    public required Text nameText { get; init; }
    public required Text levelText { get; init; }
    public required Text gainText { get; init; }
    public required Text friendshipText { get; init; }

    /// <summary>Beats when he likes the player better than before. Lists have no room for it.</summary>
    public AnimationContller? heart { get; init; }
    public required CharacterExpGageController gauge { get; init; }

    /// <summary>Says so when a level is reached that is worth it.</summary>
    public required AnimationContller rise { get; init; }

    /// <summary>The number jumps at each level.</summary>
    public required AnimationContller count { get; init; }

    /// <summary>Hears of each level that is worth joy.</summary>
    public Action? onRise { get; set; }

    /// <summary>At his feet stands what counts: a number for each thing is read by nobody.</summary>
    private bool isBrief => heart != null;

    private long After => gain.Experience + gain.ExperienceReal;

    public static UnitExpElement Build(UiKit ui)
    {
        var icon = ui.FrameIcon(IconSize);
        icon.button!.raycastField!.IsTouchTarget = false;
        var name = ui.Label("", Style.Cell, Tint.White, 270);
        name.Overflow = Overflow.Fit;
        var level = ui.Label("", Style.Cell, Tint.LimeHigh, 190, Align.Right);
        var gain = ui.Label("", Style.Caption, Tint.White, 290, Align.Right);
        var friendship = ui.Label("", Style.Caption, Tint.Gold, 290, Align.Right);
        foreach (var text in new[] { gain, friendship })
            text.Overflow = Overflow.Fit;
        var gauge = ui.ExpGauge(540);
        var rise = ui.Tag(Texts.Tra.LevelUp, (Tint.LimeHigh, Tint.Lime), height: 48).Owner;
        var ground = ui.Surface(
            Surfaces.Glass(),
            Width,
            Height,
            UiKit.TopLeft(icon, 16, 12),
            UiKit.TopLeft(name, Left, 18),
            UiKit.TopLeft(level, 500, 18),
            UiKit.TopLeft(gauge, Left, 72),
            UiKit.TopLeft(gain, 708, 24),
            UiKit.TopLeft(friendship, 708, 76),
            UiKit.At(rise, 0, 1, 456, -40)
        );
        return ground.Owner.Add(
            new UnitExpElement
            {
                icon = icon,
                nameText = name,
                levelText = level,
                gainText = gain,
                friendshipText = friendship,
                gauge = gauge,
                rise = RiseOf(ui, rise),
                count = CountOf(ui, level),
            }
        );
    }

    /// <summary>A third of a page wide, for the feet of the fighter himself.</summary>
    public static UnitExpElement BuildCell(UiKit ui)
    {
        const int Inner = CellWidth - 40;
        var (name, level) = (
            ui.Label("", new TextStyle(34, 800), Tint.White, Inner - 100),
            ui.Label("", new TextStyle(32, 800), Tint.LimeHigh, 110, Align.Right)
        );
        var (gain, friendship) = (
            ui.Label("", Style.Caption, Tint.White, Inner),
            ui.Label("", Style.Caption, Tint.Gold, Inner - HeartSize - 8)
        );
        var heart = ui.Icon("heart", HeartSize, Tint.Coral);
        foreach (var text in new[] { name, level, gain, friendship })
            text.Overflow = Overflow.Fit;
        var (bar, missing) = (
            ui.GaugeBar(Inner, 34, (0x8CF0FF, 0x1F9FE6), 0),
            ui.Label("", new TextStyle(25, 900) { Outline = 7 }, Tint.White, Inner, Align.Center)
        );
        var gauge = ui.Node("experience", Inner, 34, bar, missing)
            .Add(
                new CharacterExpGageController
                {
                    gauge = bar,
                    expGaugeText = missing,
                    gageUpdateTime = .8f,
                }
            );
        var rise = ui.Tag(Texts.Tra.LevelUp, (Tint.LimeHigh, Tint.Lime), height: 48).Owner;
        var ground = ui.Surface(
            Surfaces.Glass(),
            CellWidth,
            CellHeight,
            UiKit.TopLeft(name, 20, 10),
            UiKit.TopLeft(level, CellWidth - 130, 12),
            UiKit.TopLeft(gauge, 20, Alone),
            UiKit.TopLeft(gain, 20, 94),
            UiKit.TopLeft(heart, 20, 96),
            UiKit.TopLeft(friendship, 20 + HeartSize + 8, 94),
            UiKit.At(rise, .5f, 1, 0, 10)
        );
        return ground.Owner.Add(
            new UnitExpElement
            {
                nameText = name,
                levelText = level,
                gainText = gain,
                friendshipText = friendship,
                heart = ui.States(heart.Owner, ("beat", Move.Scale(2.6f, 1, .4f, Eases.OutBack))),
                gauge = gauge,
                rise = RiseOf(ui, rise),
                count = CountOf(ui, level),
            }
        );
    }

    private static AnimationContller RiseOf(UiKit ui, SceneObject tag) =>
        ui.States(tag, ("wait", Move.Fade(0, 0, .01f)), ("up", Move.Scale(2.4f, 1, .35f, Eases.OutBack).With(Move.Fade(0, 1, .1f))));

    private static AnimationContller CountOf(UiKit ui, Text level) =>
        ui.States(level.Owner, ("up", Move.Scale(1.5f, 1, .2f, Eases.OutBack)));

    /// <summary>All of them grow at once.</summary>
    public static ResultShow.Step Step(IReadOnlyCollection<UnitExpElement> fighters) =>
        new(
            done =>
            {
                var running = fighters.Count;
                if (running == 0)
                    done();
                foreach (var fighter in fighters)
                    fighter.Play(() =>
                    {
                        if (--running == 0)
                            done();
                    });
            },
            () =>
            {
                foreach (var fighter in fighters)
                    fighter.Skip();
            }
        );

    /// <param name="closer">The level of friendship that he has reached, if it is a new one.</param>
    public void Setting(ExperienceInfo gain, int friendship, FriendshipStep? closer = null)
    {
        (this.gain, this.closer) = (gain, closer);
        heart?.Owner.Active = closer != null;
        var row = OriginalMasterCharacter.Get_property_master(gain.Id);
        rarity = row?.character_rarity ?? 0;
        var (before, now) = Levels(gain);
        isGreat = before == 1 && now > before;
        var parameter = UserDataRoot.Instance.characterParameter;
        icon?.ShowOwn(gain.Id, parameter.GetLevel(gain.Id), parameter.GetRank(gain.Id));
        nameText.Content = Words.OfFighter(World, gain.Id);
        var isAtLimit =
            gain.ExperienceReal == 0
            && UserDataRoot.Instance.UserData.unit.GetUnit(gain.Id) is { } unit
            && unit.level >= Rise.Fighter(unit).level_max;
        gainText.Content =
            isAtLimit && (!isBrief || closer == null) ? Words.Of(World, Texts.Btl.AtLevelLimit)
            : gain.ExperienceReal > 0 && !isBrief ? Words.Of(World, Texts.Btl.ExperienceGained, Numbers.Grouped(gain.ExperienceReal))
            : "";
        // Experience does not bring him further now.
        gauge.expGaugeText.Owner.Active = !isAtLimit && !isBrief;
        friendshipText.Content =
            friendship > 0 && (!isBrief || closer != null) ? Words.Of(World, Texts.Btl.FriendshipGained, friendship) : "";
        if (isBrief)
            UiKit.TopLeft(gauge, 20, gainText.Content + friendshipText.Content == "" && now == before ? Alone : AboveLine);
        highest = before;
        ShowLevel(highest);
        rise.Play("wait");
        gauge.SetupExpGage(rarity, gain.Experience);
    }

    private static (int Before, int Now) Levels(ExperienceInfo gain)
    {
        var rarity = OriginalMasterCharacter.Get_property_master(gain.Id)?.character_rarity ?? 0;
        return (ExpTable.LevelOf(rarity, gain.Experience), ExpTable.LevelOf(rarity, gain.Experience + gain.ExperienceReal));
    }

    /// <summary>The stage has lent him; he grows on his own. Whoever has joined the player meanwhile is no guest any more.</summary>
    public void SettingGuest(int characterId)
    {
        nameText.Content = Words.OfFighter(World, characterId);
        gainText.Content = Words.Of(World, Texts.Btl.FoughtBesideYou);
        levelText.Content = UserDataRoot.Instance.UserData.unit.GetUnit(characterId) == null ? Words.Of(World, Texts.Btl.Guest) : "";
        friendshipText.Content = "";
        heart?.Owner.Active = false;
        gauge.Owner.Active = false;
        rise.Play("wait");
    }

    public void Play(Action onFinish) =>
        gauge.SetupExpGage(
            rarity,
            gain.Experience,
            After,
            () =>
            {
                ShowWhatCameOfIt();
                onFinish();
            },
            ShowLevel
        );

    public void Skip()
    {
        gauge.SetupExpGage(rarity, After);
        ShowLevel(ExpTable.LevelOf(rarity, After));
        ShowWhatCameOfIt();
    }

    /// <summary>Who has risen is stronger, and who has reached a new level of friendship says so.</summary>
    private void ShowWhatCameOfIt()
    {
        var (before, now) = Levels(gain);
        if (now > before && (!isBrief || closer == null))
            gainText.Content = Words.Of(World, Texts.Btl.StrengthGained, Numbers.Grouped(StrengthAt(now) - StrengthAt(before)));
        if (closer == null)
            return;
        friendshipText.Content = Words.Of(World, Texts.Cha.FriendshipOf, closer.Total);
        heart?.Play("beat");
    }

    private int StrengthAt(int level) =>
        UserDataRoot.Instance.UserData.unit.GetUnit(gain.Id) is { } unit ? Rise.Fighter(unit, level: level).combat_power : 0;

    private void ShowLevel(int level)
    {
        levelText.Content = Words.Of(World, Texts.Com.Lv, level);
        if (level <= highest)
            return;
        highest = level;
        count.Play("up");
        if (!isGreat)
            return;
        rise.Play("up");
        onRise?.Invoke();
    }
}
