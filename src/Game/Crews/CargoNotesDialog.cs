/*
 * Explains crew races in one paragraph whose text depends on the chosen tab: the season with its
 * dates and win points, the rules, or the ways to earn points. View builds the tabs and an empty
 * paragraph, and OnCreate ties each tab change to Show, which rewrites the paragraph, and then to
 * Fit. The numbers are read from CargoFunction's settings at each Show, so the dialog keeps no
 * copy of them.
 */
namespace Vortan.Game.Crews;

/// <summary>How crews work: the race of the week, the rules with their numbers, and how points are made.</summary>
public sealed class CargoNotesDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Show casts the tab index to this, so the order must match the labels that View passes to
    /// TabGroup.
    /// </summary>
    private enum Tab
    {
        Season,
        Attention,
        HowToPlay,
    }

    public required TabButtonGroup TAB_GROUP { get; init; }
    public required Text words { get; init; }

    [Screen("CargoNotesDialog")]
    private static SceneObject View(UiKit ui)
    {
        var tabs = ui.TabGroup(BoxDialogs.Inner, 84, Texts.Cargo.Race2, Texts.Cargo.Rules, Texts.Cargo.Points);
        var (words, close) = (ui.Paragraph("", BoxDialogs.Inner), ui.CloseButton());
        return ui.Box(
            Texts.Cargo.HowItWorksTitle,
            frame => new CargoNotesDialog(frame)
            {
                TAB_GROUP = tabs,
                words = words,
                buttons = [close],
            },
            tabs,
            words,
            close
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        TAB_GROUP.SetOnTabChangeEvent(_ =>
        {
            Show();
            Fit();
        });
    }

    protected override void Show()
    {
        // Until the home answer is there, the season comes from CargoFunction.CurrentSeason.
        var season = CargoFunction.Home.response?.CurrentSeasonId ?? CargoFunction.CurrentSeason;
        var (rest, away) = (CargoFunction.WaitOf(World, 3012), Hours(CargoFunction.Setting("master_auto_change_hour")));
        var cost = Things.GetItemName((ItemCategory.Type)Math.Max(1, CargoFunction.Setting("item_type")), CargoFunction.Setting("item_id"));
        // A negative index counts as the first tab. Season has no arm of its own: it falls through
        // to the season's row, or to the "no race" words when there is none.
        words.Content = (Tab)Math.Max(0, TAB_GROUP.currentIndex) switch
        {
            Tab.Attention => Words.Of(
                World,
                Texts.Cargo.AboutCheers,
                CargoFunction.Setting("support_max_num"),
                rest,
                away,
                away,
                rest,
                rest,
                CargoFunction.Setting("dissolution_days")
            ),
            Tab.HowToPlay => Words.Of(World, Texts.Cargo.WhatEarnsPoints, rest, cost, CargoFunction.Setting("item_num"), away, rest),
            _ when CargoFunction.SeasonData(season) is { } row =>
                $"{CargoFunction.SeasonName(World, season)}\n{CargoFunction.SeasonDate(World, season)}\n"
                    + Words.Of(World, Texts.Cargo.PointsForWin, Numbers.Grouped(row.win_reward_point)),
            _ => Words.Of(World, Texts.Cargo.NoRaceNow),
        };
    }

    /// <summary>
    /// From 24 hours on, the text counts in whole days: 48 becomes 2 days, while 23 stays 23 hours.
    /// </summary>
    private string Hours(int all) => all >= 24 ? Words.Of(World, Texts.Cargo.Days, all / 24) : Words.Of(World, Texts.Cargo.Hours, all);
}
