using System.Collections;
using Vortan.Api;
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Engine.Text;
using Vortan.Game.Shell;
using Vortan.Game.Tutorial;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;
using Vortan.Look;
using Vortan.Net;
using Kind = Vortan.Data.Master.LanguageMasterData.Kind;

namespace Vortan.Game.Draws;

/// <summary>The draws that are open now, each with the fighter who leads it.</summary>
public sealed class GachaTop : SceneBase
{
    private const int MostOffers = 2, TutorialSeries = 0;

    /// <summary>One way to pay for the draw that is shown.</summary>
    private sealed record Offer(ButtonExpansion Button, Text Label);

    private IGrouping<int, GashaInfo>[] series = [];
    private Offer[] offers = [];
    private int shown;

    public required FigureView figure { get; init; }
    public required Text nameText { get; init; }
    public required Text pageText { get; init; }

    [Screen("GachaTop", Header = Header.Type.Stone)]
    private static SceneObject View(UiKit ui)
    {
        GachaTop screen = null!;
        var page = ui.Node("page", 1080, 1920);
        void Put(float x, float y, Element element) { UiKit.TopLeft(element, x, y); element.Object.SetParent(page, keepWorld: false); }
        var figure = ui.Figure(1080, 1170);
        var (name, count) = (ui.Label("", Style.Name with { Size = 64 }, width: 1000, align: Align.Center), ui.Label("", Style.Caption, Tint.Mist, 400, Align.Center));
        var (previous, next) = (ui.IconButton("back", size: 96), ui.IconButton("next", size: 96));
        Put(0, 180, figure);
        Put(0, 1080, ui.Surface(Tiles.ShadeFromBelow, 1080, 840));
        Put(40, 1356, name);
        Put(340, 1444, count);
        Put(28, 760, previous);
        Put(956, 760, next);
        var offers = new Offer[MostOffers];
        for (var i = 0; i < MostOffers; i++)
        {
            var number = i;
            var button = ui.Button("", out var label, i == 0 ? ButtonLook.Light : ButtonLook.Primary, 500, 112);
            button.onClick += () => screen.Ask(number);
            Put(34 + i * 512, 1540, button);
            offers[i] = new Offer(button, label);
        }
        previous.onClick += () => screen.Turn(-1);
        next.onClick += () => screen.Turn(1);
        return ui.Screen(animation => screen = new GachaTop { sceneType = SceneType.Menu, bgmState = (int)MenuSounds.BgmState.Gacha, animationContller = animation, figure = figure, nameText = name, pageText = count, offers = offers },
            ui.Backdrop(Surfaces.Paint("loading sky", 1080, 1920, default, 0, (p, _) => p.Night())), page);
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
            series = [.. all.GroupBy(static info => info.GashaSeriesId).OrderBy(static group => group.Key)];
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
            nameText.Content = Words.Of(World, Kind.COM, 20053);
            foreach (var offer in offers) offer.Button.Owner.Active = false;
            return;
        }
        shown = (shown + way + series.Length) % series.Length;
        nameText.Content = Words.Of(World, Kind.GASHA_SERIES_NAME, series[shown].Key);
        pageText.Content = $"{shown + 1} / {series.Length}";
        if (DataBaseRoot.Original.character_gasha_correlation_master.Rows(static row => row.gasha_series_id, series[shown].Key) is [var leader, ..])
        {
            figure.Look(new(-.35f, 1.2f, 4.6f), new(0, 1.02f, 0), 26);
            figure.Show(leader.character_id, "HomeIdle", 6);
        }
        for (var i = 0; i < offers.Length; i++)
        {
            var pack = PackOf(i);
            offers[i].Button.Owner.Active = pack != null;
            if (pack != null) offers[i].Label.Content = Words.Of(World, Kind.COM, 20054, CountOf(pack), Price(pack));
        }
    }

    /// <summary>The largest draw has the main button, also when it is the only one.</summary>
    private GashaInfo? PackOf(int offer) => series[shown].OrderBy(CountOf).TakeLast(MostOffers).Reverse().ElementAtOrDefault(MostOffers - 1 - offer);

    private void Ask(int offer)
    {
        if (PackOf(offer) is not { } pack) return;
        Root.OpenScene("CommonDialog", () => ((CommonDialog)Root.piledScene!).SetupYesNo(nameText.Content, pack.ConsumeItemNum <= 0 ? Words.Of(World, Kind.GAS, 2001, CountOf(pack)) : Words.Of(World, Kind.GAS, 2000, Price(pack), CountOf(pack)), () => Run(Draw(pack)), null));
    }

    private IEnumerator Draw(GashaInfo pack)
    {
        var known = UserDataRoot.Instance.UserData.unit.unitInfo.Select(static unit => unit.id).ToHashSet();
        ExecuteGashaResponse? drawn = null;
        yield return ClientRequest.Instance.ExecuteGasha(new ExecuteGashaRequest(0, pack.GashaPackId, 0, TimeFunction.NowUnixTime), answer => drawn = answer);
        if (drawn == null) yield break;
        var isTutorial = tutorial.tutorialFlag;
        if (isTutorial) yield return Root.UpdateTutorialGroupProc((int)UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE.PARTY);
        Root.ChangeScene("GachaResult", () =>
        {
            ((GachaResult)Root.activeScene!).Setting(drawn.GashaRewardList, known);
            Root.activeScene!.SetTutorial(isTutorial, isTutorial);
        });
    }

    private static int CountOf(GashaInfo pack) => DataBaseRoot.Original.gasha_table.Rows(static row => row.gasha_pack_id, pack.GashaPackId).Sum(static row => row.lottery_num);

    private string Price(GashaInfo pack) =>
        pack.ConsumeItemNum <= 0 ? Words.Of(World, Kind.COM, 20055) : $"{Numbers.Grouped(pack.ConsumeItemNum)} {UserDataRoot.Instance.ItemParameter.GetItemName((ItemCategory.Type)pack.ConsumeItemType, pack.ConsumeItemId)}";
}
