using Vortan.Content.World;
using Vortan.Game.Shell;
using Vortan.Game.Tower;

namespace Vortan.Tour;

/// <summary>The Tower: its door among the events, a landing, and the moment in which a stair is climbed.</summary>
internal static class TowerStops
{
    public static IEnumerable<Stop> All =>
        [
            new(
                "tower-door",
                v =>
                {
                    v.Open("Home");
                    OpenStops.Press(v, "Event");
                    OpenStops.Press(v, "Trials");
                }
            ),
            new(
                "tower-stairs",
                v =>
                {
                    v.Tap(.5f, .27f);
                    v.Reach("TotalBattleListDetail");
                    v.Frames(30);
                }
            ),
            new(
                "tower-landing",
                v =>
                {
                    OpenStops.Press(v, "Climb");
                    v.Until(static () => SceneRoot.Instance.currentScene is LandingCutin { isSceneEnable: true }, "who waits there");
                    v.Frames(12);
                }
            ),
            new("tower-foe", v => v.Frames(40)),
            new(
                "tower-team",
                v =>
                {
                    v.Reach("TotalBattleTop");
                    v.Frames(30);
                }
            ),
            new(
                "tower-climbed",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    SceneRoot.Instance.Open<StairClimbed>(static show =>
                        show.Setting("Stair 1", "1,250 points, best 1,250", [Cast.Get("Wren").Id, Cast.Get("Neri").Id, Cast.Get("Bram").Id])
                    );
                    v.Until(static () => SceneRoot.Instance.currentScene is StairClimbed { isSceneEnable: true }, "the celebration");
                }
            ),
            .. Enumerable.Range(1, 12).Select(static i => new Stop($"tower-climbed-{i}", v => v.Frames(i < 7 ? 8 : 24))),
        ];
}
