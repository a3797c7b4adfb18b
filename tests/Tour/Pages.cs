using Vortan.Api;
using Vortan.Content.World;
using Vortan.Data.Master;
using Vortan.Engine.UI;
using Vortan.Game.Draws;
using Vortan.Game.Shell;
using Vortan.Game.Tutorial;
using Vortan.Rules.Master;
using Vortan.Tests;

namespace Vortan.Tour;

/// <summary>What can be done on any page.</summary>
internal static class Pages
{
    /// <param name="what">A button's words or name, its place, a drag, a text to type, or hours to pass; see <c>--help</c>.</param>
    public static void Press(Visitor v, string what, TurnedClock clock)
    {
        using var _ = v.Host.World.Enter();
        if (what is ['+', .. var hours] && double.TryParse(hours, out var passed))
            clock.Ahead += TimeSpan.FromHours(passed);
        else if (what is ['=', .. var text])
            SceneRoot.Instance.currentScene!.Owner.AllInChildren<InputField>().First(static field => field.Owner.ActiveInHierarchy).Text =
                text;
        else if (what.Split('>').Select(PlaceOf).ToArray() is [{ } from, { } to])
            v.Drag(from, to, 20);
        else if (PlaceOf(what) is { } place)
            v.Tap(place.X, place.Y);
        else
            v.Press(what);
        v.Frames(5);
        v.Until(
            static () =>
                SceneRoot.Instance is { isChange: false, isOpenSceneNow: false, isCloseSceneNow: false }
                && !GeneralRoot.Instance.UILoading.display,
            "what was pressed"
        );
        v.Settle();
    }

    private static Vector2? PlaceOf(string text) =>
        text.Split(',') is [var x, var y] && float.TryParse(x, out var right) && float.TryParse(y, out var down) ? new(right, down) : null;

    /// <summary>A picture of each page that the guide has about some subject.</summary>
    public static void ShowGuide(Visitor v)
    {
        v.Open("Home");
        using var _ = v.Host.World.Enter();
        foreach (var subject in Enum.GetValues<TutorialFunction.eTutorialCategory>())
        {
            SceneRoot.Instance.Run(TutorialFunction.OpenTutorialDialog(subject));
            v.Reach("TutorialPopupDialog");
            var pages = ((TutorialPopupDialog)SceneRoot.Instance.currentScene!).scrollView;
            v.Save($"guide-{subject}");
            SceneRoot.Instance.CloseScene();
            v.Reach("Home");
        }
    }

    /// <summary>A draw that gets a fighter for the first time.</summary>
    public static Stop Drawn(string fighter)
    {
        var id = Cast.Get(fighter).Id;
        return new($"{fighter}-drawn", v => Meet(v, id));
    }

    private static void Meet(Visitor v, int id)
    {
        v.Open("Home");
        using var _ = v.Host.World.Enter();
        var series = DataBaseRoot.Original.gasha_pack.data[0];
        GachaFunction.Present(
            SceneRoot.Instance,
            new DrawResult(
                new GashaInfo { GashaPackId = series.gasha_pack_id, GashaSeriesId = series.gasha_series_id },
                [new Drawn(new Item((short)ItemCategory.Type.SHARD, id, 100), id, IsGold: false, IsNew: true, 0, 100, 0)]
            )
        );
        v.Reach("GachaProduction");
        // Past the letter that comes first.
        ((GachaProduction)SceneRoot.Instance.activeScene!).manager.RequestGachaEnd();
    }
}
