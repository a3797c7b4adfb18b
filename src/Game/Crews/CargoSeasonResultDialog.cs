using Vortan.Api;
using Vortan.Data.Items;

namespace Vortan.Game.Crews;

/// <summary>How the last race ended, page by page: the match, the places, and what the player brought.</summary>
public sealed class CargoSeasonResultDialog(BoxFrame frame) : BoxDialog(frame)
{
    private ReceiveGuildRewardResponse? result;
    private string[] pages = [];
    private int shown;

    public required Text words { get; init; }
    public required ButtonExpansion nextButton { get; init; }

    [Screen("CargoSeasonResultDialog")]
    private static SceneObject View(UiKit ui)
    {
        CargoSeasonResultDialog dialog = null!;
        var words = ui.Paragraph("", BoxDialogs.Inner, Style.Cell, Tint.Text, Align.Center);
        var next = ui.Button(Texts.Com.Ok, width: 400, height: 112);
        next.onClick += () => dialog.Next();
        return ui.Box(ui.Of(Kind.CARGO, 7000), frame => dialog = new CargoSeasonResultDialog(frame) { words = words, nextButton = next }, words, next);
    }

    protected override IEnumerator Load() => CargoFunction.Ask(Root, new ReceiveGuildRewardRequest(0, TimeFunction.NowUnixTime), answer => result = answer);

    protected override void Show()
    {
        if (result is { } race)
        {
            string Place(int category, int place) => $"{Words.Of(World, Kind.CARGO, 6200 + category)}\n{(place > 0 ? Words.Of(World, Texts.Cargo.PlaceNow, place) : Words.Of(World, Kind.CARGO, 6307))}";
            pages =
            [
                $"{race.GuildName} {Numbers.Grouped(race.GuildPointAll)}\n{race.RivalGuildName} {Numbers.Grouped(race.RivalGuildPointAll)}\n{Words.Of(World, race.MatchResult != 0 ? Texts.Cargo.RaceWon : Texts.Cargo.RaceLost)}",
                $"{Place(0, race.TotalRanking)}\n{Words.Of(World, Texts.Cargo.YourShare, Numbers.Grouped(race.ContributePoint))}",
                Place(1, race.BattleCategoryRanking), Place(2, race.ActiveCategoryRanking), Place(3, race.CollectorCategoryRanking),
            ];
        }
        words.Content = pages.ElementAtOrDefault(shown) ?? Words.Of(World, Kind.CARGO, 2202);
    }

    private void Next()
    {
        if (++shown < pages.Length)
        {
            Show();
            Fit();
        }
        else Close(() => Root.Run(Root.ItemGetProc(ItemParameter.TAG_CARGO_SEASON_REWARD)));
    }
}
