using Vortan.Api;
using Vortan.Game.Tutorial;
using Vortan.Net;

namespace Vortan.Game.Draws;

/// <summary>The draws that are open now, each with the fighter who leads it.</summary>
public sealed class GachaTop : SceneBase
{
    private const int MostOffers = 2, MostFeatured = 3, TutorialSeries = 0;

    /// <summary>One way to pay for the draw that is shown.</summary>
    private sealed record Offer(ButtonExpansion Button, Text Label, Image Promise, Text PromiseText);

    private IGrouping<int, GashaInfo>[] series = [];
    private Offer[] offers = [];
    private int shown;

    public required FigureView figure { get; init; }
    public required Text nameText { get; init; }
    public required Text pageText { get; init; }
    public required SunFlash light { get; init; }
    /// <summary>Those who come more often than others.</summary>
    public required FrameIcon[] featured { get; init; }
    public required ButtonExpansion ratesButton { get; init; }

    [Screen("GachaTop", Header = Header.Type.Stone)]
    private static SceneObject View(UiKit ui)
    {
        GachaTop screen = null!;
        var page = ui.Node("page", 1080, 1920);
        void Put(float x, float y, Element element) { UiKit.TopLeft(element, x, y); element.Object.SetParent(page, keepWorld: false); }
        var figure = ui.Figure(1080, 1170);
        var (name, count) = (ui.Label("", Style.Name with { Size = 64 }, width: 1000, align: Align.Center), ui.Label("", Style.Caption, Tint.Mist, 400, Align.Center));
        var (previous, next) = (ui.IconButton("back", size: 96), ui.IconButton("next", size: 96));
        var light = ui.SunFlash(1240);
        var featured = Enumerable.Range(0, MostFeatured).Select(_ => ui.FrameIcon(124)).ToArray();
        var rates = ui.Button(Texts.Com.Rates, ButtonLook.Night, 190, 80);
        Put(-80, 120, light);
        Put(0, 180, figure);
        Put(0, 1080, ui.Surface(Tiles.ShadeFromBelow, 1080, 840));
        Put(40, 1356, name);
        Put(340, 1444, count);
        Put(28, 186, ui.Column(16, [.. featured.Select(static icon => (Element)icon)]));
        Put(862, 1346, rates);
        Put(28, 760, previous);
        Put(956, 760, next);
        var offers = new Offer[MostOffers];
        for (var i = 0; i < MostOffers; i++)
        {
            var number = i;
            var button = ui.Button("", out var label, i == 0 ? ButtonLook.Light : ButtonLook.Primary, 500, 112);
            button.onClick += () => screen.Ask(number);
            Put(34 + i * 512, 1540, button);
            var promise = ui.Label("", new TextStyle(26, 900), Tint.Ink, 400, Align.Center);
            var slat = ui.Surface(Surfaces.Slat("draw promise", 46, (Tint.GoldHigh, Tint.Gold), shadow: .36f), 430, 46, promise);
            UiKit.At(slat, .5f, 1, 0, 22).Owner.SetParent(button.Owner, keepWorld: false);
            offers[i] = new Offer(button, label, slat, promise);
        }
        previous.onClick += () => screen.Turn(-1);
        next.onClick += () => screen.Turn(1);
        return ui.Screen(animation => screen = new GachaTop { sceneType = SceneType.Menu, bgmState = (int)MenuSounds.BgmState.Gacha, animationContller = animation, figure = figure, nameText = name, pageText = count, offers = offers, light = light, featured = featured, ratesButton = rates },
            ui.Backdrop(Surfaces.Paint("loading sky", 1080, 1920, default, 0, (p, _) => p.Night())), page);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        ratesButton.onClick += () => { if (PackOf(MostOffers - 1) is { } pack) Root.Open<GashaCharacterListPopup>(dialog => dialog.Setting(pack.GashaPackId)); };
    }

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            var all = new List<GashaInfo>();
            yield return ClientRequest.Instance.GetGashaInfo(answer => all.AddRange(answer.GashaInfoList));
            if (!UserDataRoot.Instance.UserData.Tutorial.isEndFirstTutorial)
            {
                // A first player draws the one thing that he can pay for.
                SetTutorial(true, true);
                all.RemoveAll(static info => info.GashaSeriesId != TutorialSeries);
            }
            series = [.. all.Where(DrawFunction.IsOpen).GroupBy(static info => info.GashaSeriesId).OrderBy(static group => DataBaseRoot.Original.gasha_series.GetData(group.Key)?.display_order).ThenBy(static group => group.Key)];
            shown = 0;
            Turn(0);
            NewDraws.MarkSeen();
            base.BeforeLoad(loadEvent);
        }
    }

    protected override IEnumerator TutorialProc()
    {
        // Whoever says no to the price is shown the button again.
        while (true)
        {
            yield return TutorialFunction.PlayNaviAndMask(5400, () => offers[^1].Button.Owner.Rect, UIMenuMask.Navi.PositionType.Center, () => Root.isOpenSceneNow || Root.nextSceneTag != sceneTag);
            yield return Wait.Until(() => isSceneEnable && !General.UILoading.isRferring);
        }
    }

    private void Turn(int way)
    {
        if (series.Length == 0)
        {
            nameText.Content = Words.Of(World, Texts.Com.NoDrawOpen);
            foreach (var button in offers.Select(static offer => offer.Button).Append(ratesButton)) button.Owner.Active = false;
            foreach (var icon in featured) icon.Owner.Active = false;
            return;
        }
        shown = (shown + way + series.Length) % series.Length;
        nameText.Content = Words.Of(World, Kind.GASHA_SERIES_NAME, series[shown].Key);
        pageText.Content = $"{shown + 1} / {series.Length}";
        var people = DataBaseRoot.Original.character_gasha_correlation_master.Rows(static row => row.gasha_series_id, series[shown].Key);
        foreach (var (i, icon) in featured.Index())
        {
            // Who comes alone stands there already.
            icon.Owner.Active = people.Count > 1 && i < people.Count;
            if (icon.Owner.Active) icon.ShowFace(people[i].character_id);
        }
        if (people is [var leader, ..])
        {
            light.PlayStart();
            figure.Look(new(-.35f, 1.2f, 4.6f), new(0, .98f, 0), 27);
            figure.Show(leader.character_id, "HomeIdle", 6);
        }
        for (var i = 0; i < offers.Length; i++)
        {
            var pack = PackOf(i);
            offers[i].Button.Owner.Active = pack != null;
            if (pack == null) continue;
            offers[i].Label.Content = DrawFunction.Offer(World, pack);
            var promise = DataBaseRoot.Original.gasha_pack.GetData(pack.GashaPackId) is { } row ? row.step_detail_id > 0 ? row.step_detail_id : row.gasha_pack_detail_id : 0;
            offers[i].Promise.Owner.Active = promise > 0;
            if (promise > 0) offers[i].PromiseText.Content = Words.Of(World, Kind.GASHA_BALLOON, promise);
        }
    }

    /// <summary>The largest draw has the main button, also when it is the only one.</summary>
    private GashaInfo? PackOf(int offer) => series[shown].OrderBy(DrawFunction.CountOf).TakeLast(MostOffers).Reverse().ElementAtOrDefault(MostOffers - 1 - offer);

    private void Ask(int offer)
    {
        if (PackOf(offer) is { } pack) Run(Draw(pack));
    }

    private IEnumerator Draw(GashaInfo pack)
    {
        DrawFunction.Drawn? drawn = null;
        yield return DrawFunction.Draw(Root, pack, result => drawn = result);
        if (drawn == null) yield break;
        var isTutorial = tutorial.tutorialFlag;
        if (isTutorial) yield return Root.UpdateTutorialGroupProc((int)UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE.PARTY);
        Root.ChangeScene("GachaResult", () =>
        {
            ((GachaResult)Root.activeScene!).Setting(drawn);
            Root.activeScene!.SetTutorial(isTutorial, isTutorial);
        });
    }
}
