using Vortan.Api;
using Vortan.Game.Items;
using Vortan.Game.Stories;

namespace Vortan.Game.Crews;

/// <summary>What a race brought, page by page: four places and the player's own part, each with what it pays.</summary>
public sealed class CargoSeasonResultDialog(BoxFrame frame) : BoxDialog(frame)
{
    private const int Pages = 5,
        MostItems = 5,
        Podium = 3;

    private ReceiveGuildRewardResponse? result;
    private int turned;

    public required Text season { get; init; }
    public required Text heading { get; init; }
    public required Text place { get; init; }
    public required ItemShelf items { get; init; }
    public required Text noItems { get; init; }
    public required Image mark { get; init; }
    public required Text markText { get; init; }
    public required DotPagenation dots { get; init; }
    public required ButtonExpansion backButton { get; init; }
    public required Text nextWords { get; init; }
    public required Confetti effect { get; init; }

    public override bool isTurnedByBackKey => true;

    public void Setting(ReceiveGuildRewardResponse response) => (result, turned) = (response, 0);

    [Screen("CargoSeasonResultDialog")]
    private static SceneObject View(UiKit ui)
    {
        CargoSeasonResultDialog dialog = null!;
        var (season, heading) = (Line(Style.Body, Tint.Soft), Line(Style.Cell, Tint.Text));
        var (place, none) = (
            Line(Style.Name, Tint.LimeText),
            ui.Paragraph(Texts.Cargo.NoPrize, BoxDialogs.Inner, Style.Body, Tint.Soft, Align.Center)
        );
        var (items, dots, confetti) = (ItemShelf.Make(ui), ui.Dots(), ui.Confetti());
        dots.RestColor = Tint.Soft;
        var markWords = Line(Style.Cell, Tint.Ink);
        var mark = ui.Surface(RowCell.PlaceGround(1), 200, RowCell.PlaceHeight, UiKit.At(markWords, .5f, .5f));
        // What only some pages show takes no room of its own, so that the button stays under the finger.
        UiKit.At(mark, .5f, .5f).Owner.SetParent(place.Owner);
        UiKit.At(none, .5f, .5f).Owner.SetParent(items.Owner);
        var back = ui.IconButton("back", size: 84);
        back.onClick += () => dialog.Turn(-1);
        var next = ui.Button("", out var nextWords, width: 620, height: 112);
        next.onClick += () => dialog.Next();
        return ui.Box(
            Texts.Cargo.CrewRace,
            frame =>
            {
                frame.Box.Add(new FlickTurn(step => dialog.Flick(step)));
                return dialog = new CargoSeasonResultDialog(frame)
                {
                    season = season,
                    heading = heading,
                    place = place,
                    items = items,
                    noItems = none,
                    mark = mark,
                    markText = markWords,
                    dots = dots,
                    backButton = back,
                    nextWords = nextWords,
                    effect = confetti,
                };
            },
            season,
            heading,
            place,
            items,
            dots,
            ui.Row(24, back, next),
            ui.Node("effect", 10, 1, UiKit.At(confetti.Owner, .5f, .5f, 0, 500))
        );

        Text Line(TextStyle style, uint color)
        {
            var text = ui.Label("", style, color, BoxDialogs.Inner, Align.Center);
            text.Overflow = Overflow.Fit;
            return text;
        }
    }

    public override void DoneStart()
    {
        base.DoneStart();
        World.Play(SystemCue.sys_Complete_Fragment_2);
        effect.Burst();
    }

    /// <summary>The back key turns the pages too, so that no prize stays unseen.</summary>
    public override void SceneCloseAction(
        SceneRoot.SceneChangeProductionType type = SceneRoot.SceneChangeProductionType.None,
        Action? customAction = null
    ) => base.SceneCloseAction(type, Next);

    protected override void Show()
    {
        if (result is not { } race)
            return;
        RewardInfo[][] rewards =
        [
            [race.TotalRankingRewards, race.RankingMatchRewards],
            [race.BattleCategoryRankingRewards],
            [race.ActiveCategoryRankingRewards],
            [race.CollectorCategoryRankingRewards],
            [race.ContributeRewards],
        ];
        dots.Setup(turned, Pages);
        backButton.Enable(turned > 0);
        nextWords.Content = Words.Of(World, turned < Pages - 1 ? Texts.Com.TapToGoOn : Texts.Com.Close);
        var id = race.CompletionAggregateSeasonId;
        season.Content = StoryWords.Line(CargoFunction.SeasonName(World, id), CargoFunction.SeasonDate(World, id));
        var isOwn = turned == Pages - 1;
        heading.Content = isOwn ? Words.Of(World, Texts.Cargo.YourPart) : CargoFunction.CategoryOf(World, turned);
        int[] places = [race.TotalRanking, race.BattleCategoryRanking, race.ActiveCategoryRanking, race.CollectorCategoryRanking];
        var reached =
            isOwn ? Words.Of(World, Texts.Cargo.PointsNow, Numbers.Grouped(race.ContributePoint))
            : places[turned] > 0 ? Words.Of(World, Texts.Cargo.PlaceNow, places[turned])
            : Words.Of(World, Texts.Cargo.NotRanked);
        var isOnPodium = !isOwn && places[turned] is >= 1 and <= Podium;
        (mark.Owner.Active, place.Content) = (isOnPodium, isOnPodium ? "" : reached);
        if (isOnPodium)
            (mark.Sprite, markText.Content) = (RowCell.PlaceGround(places[turned]), reached);
        var given = rewards[turned].SelectMany(static info => info.Rewards).Merged().Take(MostItems).ToList();
        noItems.Owner.Active = given.Count == 0;
        items.Show(given);
        items.Owner.Rect.Height = ItemShelf.HeightOf(given.Count);
    }

    private void Next() => Turn(1);

    /// <summary>A swipe turns the pages, but never closes the last one.</summary>
    private void Flick(int step)
    {
        if (turned + step is >= 0 and < Pages)
            Turn(step);
    }

    private void Turn(int step)
    {
        turned += step;
        if (turned < Pages)
        {
            Show();
            Fit();
        }
        else
            Close();
    }
}
