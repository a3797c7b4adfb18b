/*
 * Checks the parts of the battle's display that turn values into what is shown: sections of a
 * health gauge, sliding numbers, groups hidden by each kind of display, announcements by mode, and
 * the icons on a fighter's plate. All but the last are plain calculations; the plate needs a
 * running duel, whose team status it reads.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Content.Stages;
using Vortan.Engine.Animation;
using Vortan.Game.Battle;
using Vortan.Game.Ui;
using Vortan.Look;

namespace Vortan.Tests;

/// <summary>What the battle's display makes of numbers and wishes.</summary>
public class BattleHudTests
{
    /// <summary>
    /// The rate times the count gives the full sections below and the share of the current one: .75
    /// of 2 sections is 1.5, so one lies below and .5 of the next is filled. A count of 0 is read
    /// like one section.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 0, 1)]
    [InlineData(.25, 1, 0, .25)]
    [InlineData(0, 3, 0, 0)]
    [InlineData(1, 3, 2, 1)]
    [InlineData(.75, 2, 1, .5)]
    // Exactly between two sections the lower one is full.
    [InlineData(.5, 2, 0, 1)]
    [InlineData(.5, 0, 0, .5)]
    public void LongGaugesAreReadInSections(float rate, int count, int below, float share) =>
        Assert.Equal(new HealthSection(below, share), HealthSection.Of(rate, count));

    /// <summary>A blow that breaks through a section leaves the next one with all that it lost.</summary>
    [Fact]
    public void LostHealthBeginsAtTheTopOfItsSection() => Assert.Equal(1, HealthSection.Of(.4f, 2).ShareOf(.8f, 2));

    /// <summary>
    /// After a delay of 1 the value goes from 2 to 4 in .5. At 1.25 it is halfway, at 3; at 9 it
    /// rests at 4 and does not run past it.
    /// </summary>
    [Theory]
    [InlineData(.5f, 2)]
    [InlineData(1, 2)]
    [InlineData(1.25f, 3)]
    [InlineData(9, 4)]
    public void ValuesWaitAndThenSlide(float seconds, float expected)
    {
        var shown = new Interpolator(2, 4, duration: .5f, delay: 1);
        // Update returns the value from before its step, so the first call gives 2 however long
        // the step is. The call with 0 then shows where that step led.
        Assert.Equal(2, shown.Update(seconds));
        Assert.Equal(expected, shown.Update(0));
        Assert.Equal(expected, shown.Value);
    }

    [Fact]
    public void EachKindOfDisplayHidesMoreThanTheOneBefore()
    {
        // Each kind's groups must be a subset of the previous kind's, which the mask tests. The
        // order of the list therefore matters, and the last kind must leave nothing.
        var before = HudGroup.All;
        foreach (var kind in new[] { VisibleKind.Show, VisibleKind.DopDokabaki, VisibleKind.HideSpecialArts, VisibleKind.Hide })
        {
            var shown = HudFrame.GroupsOf(kind);
            Assert.Equal(shown, shown & before);
            before = shown;
        }
        Assert.Equal(HudGroup.None, before);
    }

    /// <summary>
    /// Fight is left out in Trial and BattlePreview, while calls that end a fight, such as TimeUp,
    /// are still played there.
    /// </summary>
    [Theory]
    [InlineData(BattleAnnounce.Type.Fight, Mode.Trial, false)]
    [InlineData(BattleAnnounce.Type.TimeUp, Mode.Trial, true)]
    [InlineData(BattleAnnounce.Type.Fight, Mode.BattlePreview, false)]
    [InlineData(BattleAnnounce.Type.MytharicFinish, Mode.BattlePreview, true)]
    [InlineData(BattleAnnounce.Type.DownPlayer, Mode.Ranker, true)]
    public void ShowFightsAndPracticeSayLess(BattleAnnounce.Type type, Mode mode, bool isPlayable) =>
        Assert.Equal(isPlayable, type.IsPlayable(mode));

    /// <summary>Changes without a picture take no place among the signs, and a fighter without a wind still has a face.</summary>
    [Fact]
    public void WhatHasNoSignShowsNone()
    {
        using var duels = new Duels();
        var cast = Duels.Get("Sela") with { Attribute = null, Portrait = Surfaces.Icon("kite", 100) };
        var team = duels.Begin(cast, Duels.Get("Kesh"), StageDesign.All[0].ToModel()).Battle.playerTeam;
        team.status.activeCharaVarStatusRef.statusIcons.AddRange(
            new[]
            {
                StatusIconType.GoodIconNone,
                StatusIconType.DefUp,
                StatusIconType.None,
                StatusIconType.BadIconNone,
                StatusIconType.HateUp,
            }.Select(static type => new SStatusIcon(StatusIconKind.Variation, (int)type))
        );
        // Five changes go in and one active cell must come out, so more is left out than the three
        // types named as none. Inactive cells may remain, hence the filter.
        var plate = FighterPlate.Build(new UiKit(duels.World), team, _ => cast, isRight: false, change: null);
        duels.Step();
        Assert.Single(plate.Icons.Children, static cell => cell.Active);
    }
}
