using Vortan.Engine.UI;
using Vortan.Game.Shell;
using Vortan.Game.StartUp;
using Vortan.Game.Widgets;

namespace Vortan.Tour;

/// <summary>The way of a new player from the first picture on.</summary>
public static class StartStops
{
    private static readonly (string Stop, string SceneTag, Func<SceneBase, ButtonExpansion> Next)[] road =
    [
        ("language", "LanguageSelect", static screen => ((DialogBase)screen).buttons[^1]),
        ("language-sure", "CommonDialog", static screen => ((CommonDialog)screen).Right.Button),
        ("attention", "Attention", static screen => ((Attention)screen).screenButton),
        ("title", "Title", static screen => ((Title)screen).screenButton),
        ("terms", "TermsOfServiceDialog", static screen => ((TermsOfServiceDialog)screen).buttons[^1]),
        ("notice", "CommonDialog", static screen => ((CommonDialog)screen).Right.Button),
        ("quality", "CommonDialog", static screen => ((CommonDialog)screen).Right.Button),
        ("new-or-not", "CommonDialog", static screen => ((CommonDialog)screen).Right.Button),
        ("who", "CapyDialog", static screen => ((CapyDialog)screen).mWebViewField.Owner.GetInChildren<ButtonExpansion>()!),
    ];

    /// <summary>The whole road, one picture each.</summary>
    public static IEnumerable<Stop> All => road.Select((step, i) => new Stop($"start-{step.Stop}", v =>
    {
        if (i > 0) Press(v, road[i - 1].Next);
        v.Reach(step.SceneTag);
    }));

    /// <summary>Straight to this screen of the road, without looking at the others.</summary>
    public static void GoTo(Visitor v, string sceneTag)
    {
        var end = sceneTag == "Home" ? road.Length : Array.FindIndex(road, step => step.SceneTag == sceneTag);
        for (var i = 0; i < end; i++)
        {
            using var _ = v.Host.World.Enter();
            var step = road[i];
            v.Until(() => SceneRoot.Instance.currentScene is { isSceneEnable: true } scene && scene.sceneTag == step.SceneTag && step.Next(scene) != null, step.SceneTag);
            Press(v, step.Next);
            v.Until(() => SceneRoot.Instance.currentScene is not { isSceneEnable: true }, "the next step");
        }
        v.Reach(sceneTag);
    }

    private static void Press(Visitor v, Func<SceneBase, ButtonExpansion> button)
    {
        using var _ = v.Host.World.Enter();
        button(SceneRoot.Instance.currentScene!).OnPointerClick(new PointerEvent(0));
    }
}
