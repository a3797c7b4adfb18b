/*
 * Shows what fighters gain after a battle: experience with levels, bonus and friendship, in up to
 * six cells. FighterGains hands one gain to each visible cell, sizes itself to the rows used, and
 * offers a step that plays or skips these cells together. In a cell, Setting must come before Play
 * or Skip, as it stores the gain, rarity and level limit and puts the gauges at their values
 * before the battle. Play moves them to the values after it, and ShowLevel, handed to the
 * experience gauge as a callback, updates the icon and the level tag.
 */
using Vortan.Data.Characters;
using Vortan.Engine.Animation;
using Vortan.Game.Growth;

namespace Vortan.Game.Results;

/// <summary>What a fighter has gained: experience and friendship run up level by level.</summary>
public sealed class UnitExpElement : Component
{
    public const int Width = 502,
        Height = 128;
    private const int IconSize = 104,
        Left = 130,
        Inner = Width - Left - 18;

    private FighterGain gain = null!;
    /// <summary>
    /// Derived in Setting. shownLevel is 0 until a level has been shown, which keeps the first one
    /// from counting as a rise.
    /// </summary>
    private int rarity,
        shownLevel,
        levelCap;

    public required FrameIcon icon { get; init; }
    public required Image member { get; init; }
    public required Text expText { get; init; }
    public required Text expBonusText { get; init; }
    public required AnimationContller expBonusAnimation { get; init; }
    public required CharacterExpGageController expGage { get; init; }

    /// <summary>Plays at each new level.</summary>
    public required AnimationContller expLevelUp { get; init; }
    public required SceneObject friendship { get; init; }
    public required CommonGage friendshipGage { get; init; }

    /// <summary>Beats at each new level of friendship.</summary>
    public required AnimationContller friendshipLevelUp { get; init; }
    public required SceneObject friendshipBonusObject { get; init; }

    public static UnitExpElement Build(UiKit ui)
    {
        var icon = ui.FrameIcon(IconSize);
        icon.button!.raycastField!.IsTouchTarget = false;
        var (exp, bonus) = (ui.Label("", Style.Cell, Tint.White, 220), ui.Label("", Style.Caption, Tint.Gold, 130, Align.Right));
        exp.Overflow = bonus.Overflow = Overflow.Fit;
        var (bar, missing) = (
            ui.GaugeBar(Inner, 32, (0x8CF0FF, 0x1F9FE6), 0),
            ui.Label("", new TextStyle(24, 900) { Outline = 3 }, Tint.White, Inner, Align.Center)
        );
        var gauge = ui.Node("experience", Inner, 32, UiKit.At(bar, .5f, .5f), UiKit.At(missing, .5f, .5f))
            .Add(
                new CharacterExpGageController
                {
                    gauge = bar,
                    expGaugeText = missing,
                    gageUpdateTime = .8f,
                }
            );
        var levelUp = ui.Tag(Texts.Tra.LevelUp, (Tint.LimeHigh, Tint.Lime), height: 32).Owner;
        var (heart, friendBar, friendBonus) = (
            ui.Icon("heart", 28, Tint.Coral),
            ui.GaugeBar(Inner - 40, 20, (0xFF9DB4, 0xE0426A), 0),
            ui.Tag(Texts.Com.Bonus, Tint.Gold, height: 26).Owner
        );
        var friendship = ui.Node(
            "friendship",
            Inner,
            28,
            UiKit.At(heart, 0, .5f, 14),
            UiKit.At(friendBar, 0, .5f, 40 + (Inner - 40) / 2f),
            UiKit.At(friendBonus, 1, .5f, -50)
        );
        var (plain, member) = (
            ui.Surface(Surfaces.Glass(), Width, Height),
            ui.Surface(Surfaces.Slat("battle member", Height, (Tint.Night600, Tint.Night800), .94f, edge: .3f), Width, Height)
        );
        return ui.Node(
                "gain",
                Width,
                Height,
                UiKit.At(plain, .5f, .5f),
                UiKit.At(member, .5f, .5f),
                UiKit.TopLeft(icon, 12, 12),
                UiKit.TopLeft(exp, Left, 4),
                UiKit.TopLeft(bonus, Width - 148, 10),
                UiKit.TopLeft(gauge, Left, 52),
                UiKit.TopLeft(friendship, Left, 92),
                UiKit.At(levelUp, 0, 1, 74, 6)
            )
            .Add(
                new UnitExpElement
                {
                    icon = icon,
                    member = member,
                    expText = exp,
                    expBonusText = bonus,
                    expBonusAnimation = ui.States(bonus.Owner, ("in_size_l", Move.Scale(1.9f, 1, .25f, Eases.OutBack))),
                    expGage = gauge,
                    expLevelUp = ui.States(
                        levelUp,
                        ("wait", Move.Fade(0, 0, .01f)),
                        ("up", Leap().With(Move.Fade(0, 1, .1f))),
                        ("again", Leap())
                    ),
                    friendship = friendship,
                    friendshipGage = friendBar,
                    friendshipLevelUp = ui.States(heart.Owner, ("up", Move.Scale(2.6f, 1, .4f, Eases.OutBack))),
                    friendshipBonusObject = friendBonus,
                }
            );

        static Move Leap() => Move.Scale(1.9f, 1, .3f, Eases.OutBack);
    }

    /// <param name="isBattleMember">The fighter was in the ring; the others have helped.</param>
    public void Setting(FighterGain gain, bool isBattleMember)
    {
        this.gain = gain;
        rarity = OriginalMasterCharacter.Get_property_master(gain.Fighter)?.character_rarity ?? 0;
        member.Enabled = isBattleMember;
        // Written before ShowLevel runs, which replaces it with the notice of the limit for a
        // fighter who is already there.
        expText.Content = $"+{Numbers.Grouped(gain.After - gain.Before)}";
        // Empty also means that the bonus has not been shown yet; ShowBonus checks this.
        expBonusText.Content = "";
        // The boards of a fighter set the limit.
        levelCap = expGage.LevelLimit = Player.unit.GetUnit(gain.Fighter) is { } unit ? Rise.Fighter(unit).level_max : ExpTable.LevelMax;
        expGage.SetupExpGage(rarity, gain.Before);
        expLevelUp.Play("wait");
        // A cell may be filled again. Back at 0, the call below sets the level without a leap,
        // even if the fighter before had a lower one.
        shownLevel = 0;
        ShowLevel(ExpTable.LevelOf(rarity, gain.Before));
        // Null means there is no friendship to show for this fighter; the whole line is then
        // hidden and Play passes over its gauge.
        var share = Friendship.ShareOf(Master, gain.Fighter, gain.FriendshipBefore);
        friendship.Active = share != null;
        friendshipGage.Setup(share ?? 0);
        friendshipBonusObject.Active = gain.HasFriendshipBonus;
    }

    /// <summary>Experience, friendship and bonus run at the same time.</summary>
    public void Play(Action onFinish)
    {
        // One for experience, one for friendship; the bonus is not waited for. Both must call
        // Finish exactly once, or onFinish would come early or not at all.
        var running = 2;
        expGage.SetupExpGage(rarity, gain.Before, gain.After, Finish, ShowLevel);
        Run(PlayFriendshipGauge());
        ShowBonus();

        void Finish()
        {
            if (--running == 0)
                onFinish();
        }

        IEnumerator PlayFriendshipGauge()
        {
            var levels = Friendship.Between(Master, gain.Fighter, gain.FriendshipBefore, gain.FriendshipAfter).Count;
            if (friendship.Active && gain.FriendshipAfter != gain.FriendshipBefore)
            {
                // The fills share a total time of 1, however many levels they cross. With two new
                // levels there are three fills of 1/3: to the top, to the top again, and to the
                // final share.
                var time = 1f / (levels + 1);
                for (var i = 0; i < levels; i++)
                {
                    yield return friendshipGage.UpdateGage(1, time);
                    // Emptied before the next fill, which would otherwise start from the full
                    // gauge.
                    friendshipGage.Setup(0);
                    friendshipLevelUp.Play("up");
                }
                yield return friendshipGage.UpdateGage(FriendshipShare, time);
            }
            // Reached without friendship or without a gain too, so that Play can still end.
            Finish();
        }
    }

    public void Skip()
    {
        expGage.SetupExpGage(rarity, gain.After);
        // The short form of SetupExpGage gets no callback, so the level is shown from here. If it
        // is above the one shown, the tag leaps once for the whole rise.
        ShowLevel(ExpTable.LevelOf(rarity, gain.After));
        ShowBonus();
    }

    private float FriendshipShare => Friendship.ShareOf(Master, gain.Fighter, gain.FriendshipAfter) ?? 0;

    private void ShowBonus()
    {
        // Play and Skip both come here; the text already being there keeps the bonus from leaping
        // twice.
        if (gain.Bonus <= 0 || expBonusText.Content != "")
            return;
        expBonusText.Content = $"(+{Numbers.Grouped(gain.Bonus)})";
        expBonusAnimation.Play("in_size_l");
    }

    private void ShowLevel(int level)
    {
        // Going from 12 to 13 leaps; the first level after Setting and a repeated one do not.
        if (shownLevel > 0 && level > shownLevel)
        {
            // From wait, up also fades the tag in. Once visible, it uses again, which leaps
            // without the fade.
            if (expLevelUp.NowState is not ("up" or "again"))
                expLevelUp.Play("up");
            // With many levels at once, each would cut off the leap of the one before.
            else if (!expLevelUp.animatorIsPlaying)
                expLevelUp.Play("again");
        }
        shownLevel = level;
        icon.ShowOwn(
            gain.Fighter,
            level,
            UserDataRoot.Instance.characterParameter.GetRank(gain.Fighter),
            attribute: Player.unit.GetUnit(gain.Fighter)?.Wind ?? -1
        );
        // The notice takes the place of the gained experience. With a limit of 50, it appears on
        // reaching 50 and stays until the next Setting.
        if (level >= levelCap)
            expText.Content = Words.Of(World, Texts.Btl.AtLevelLimit);
    }
}

/// <summary>The gains of up to six fighters, in two columns.</summary>
public sealed class FighterGains : Component
{
    private const int Most = 6,
        Gap = 12;

    private int shown;

    public required UnitExpElement[] cells { get; init; }

    public static FighterGains Build(UiKit ui)
    {
        UnitExpElement[] cells = [.. Enumerable.Range(0, Most).Select(_ => UnitExpElement.Build(ui))];
        // Left to right, then down: columns start at 0 and 1024 - 502 = 522, rows are 128 + 12 =
        // 140 apart, so cell 3 stands at 522, 140.
        foreach (var (i, cell) in cells.Index())
            UiKit.TopLeft(cell, i % 2 * (1024 - UnitExpElement.Width), i / 2 * (UnitExpElement.Height + Gap));
        return ui.Node("gains", 1024, UnitExpElement.Height, [.. cells.Select(static cell => (Element)cell)])
            .Add(new FighterGains { cells = cells });
    }

    public void Show(IReadOnlyList<FighterGain> gains, ICollection<int> inRing)
    {
        shown = Math.Min(gains.Count, Most);
        foreach (var (i, cell) in cells.Index())
        {
            cell.Owner.Active = i < shown;
            if (i < shown)
                cell.Setting(gains[i], inRing.Contains(gains[i].Fighter));
        }
        // Rounded up, and at least one row: five cells give 3 rows and a height of 3 * 140 - 12 =
        // 408, none give 128.
        var rows = Math.Max(1, (shown + 1) / 2);
        Owner.Rect.Height = rows * (UnitExpElement.Height + Gap) - Gap;
    }

    /// <summary>All of them grow at once.</summary>
    public ResultShow.Step Step() =>
        new(
            done =>
            {
                // Counted in full before the first Play, so that a cell which ends at once cannot
                // bring it to 0 while others have yet to start.
                var running = shown;
                if (running == 0)
                    done();
                foreach (var cell in cells[..shown])
                    cell.Play(() =>
                    {
                        if (--running == 0)
                            done();
                    });
            },
            () =>
            {
                foreach (var cell in cells[..shown])
                    cell.Skip();
            }
        );
}
