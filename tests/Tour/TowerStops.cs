using Vortan.Api;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Game.Selection;
using Vortan.Game.Shell;
using Vortan.Game.Tower;
using Home = Vortan.Game.Home.Home;

namespace Vortan.Tour;

/// <summary>The Tower: its door among the events, its stairs, a landing, and a battle there.</summary>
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
                    OpenStops.Press(v, "Night Boat");
                    v.Reach("TotalBattleListDetail");
                    v.Frames(30);
                }
            ),
            new(
                "tower-landing",
                v =>
                {
                    OpenStops.Press(v, "Climb");
                    v.Until(static () => SceneRoot.Instance.currentScene is OpponentCutin { isSceneEnable: true }, "who waits there");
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
                "tower-details",
                v =>
                {
                    OpenStops.Press(v, "Landings");
                    v.Reach("TotalBattleDetail");
                    OpenStops.Press(v, "Tasks");
                    v.Frames(30);
                }
            ),
            new(
                "tower-reward",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.CloseAll();
                    var step = DataBaseRoot.Original.total_battle_point_reward.data[^1];
                    SceneRoot.Instance.Open<TotalBattleRewardDialog>(dialog =>
                        dialog.Setting(
                            step.total_battle_level_id,
                            step.total_battle_point,
                            [
                                .. DataBaseRoot
                                    .Original.total_battle_reward.GetData(step.total_battle_reward_id)!
                                    .table.Select(static thing => new RewardResult(
                                        0,
                                        new((short)thing.item_type, thing.item_id, thing.item_num),
                                        []
                                    )),
                            ]
                        )
                    );
                    v.Reach("TotalBattleRewardDialog");
                    v.Settle();
                }
            ),
            // A battle that the program did not live to finish counts like any other.
            new(
                "tower-cut-off",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.Open("Home");
                    var root = SceneRoot.Instance;
                    var fighters = UserDataRoot.Instance.UserData.unit.unitInfo.Where(static unit =>
                        unit is { isDispatch: false, isTraining: false }
                    );
                    root.Run(
                        new TowerBattle(root, DataBaseRoot.Original.total_battle_layer.data[0]).Start([
                            .. fighters.Take(3).Select(static unit => unit.id),
                        ])
                    );
                    StartStops.Fight(v);
                    root.ChangeScene("Home", onLoad: () => ((Home)root.activeScene!).Setting());
                    v.Reach("CommonDialog");
                    v.Frames(30);
                }
            ),
            new(
                "tower-resumed",
                v =>
                {
                    v.Tap(.72f, .59f);
                    StartStops.Fight(v);
                }
            ),
            new(
                "tower-resumed-won",
                v =>
                {
                    StartStops.Win(v);
                    using var _ = v.Host.World.Enter();
                    v.Until(
                        static () =>
                        {
                            // Points and tasks may have more to tell.
                            if (SceneRoot.Instance.piledScene is { isSceneEnable: true })
                                SceneRoot.Instance.CloseScene();
                            return SceneRoot.Instance.currentScene is TotalBattleResult { isSceneEnable: true, answers.Active: true };
                        },
                        "all that it has brought"
                    );
                    v.Frames(40);
                }
            ),
        ];
}
