/*
 * Brings one battle, step by step, under the things that can lie over it: the loading displays, a
 * notice, the question about giving up, the ability's cut-in and a great art. Only the first stop
 * begins a round; the later ones work on the state that those before them left, so they must run
 * in this order and with the same visitor. Stops that reach for the game's shared roots enter its
 * world first and leave it when the step ends.
 */
using Vortan.Battle.Teams;
using Vortan.Data.Master;
using Vortan.Game;
using Vortan.Game.Battle;
using Vortan.Game.Shell;
using Vortan.Game.Ui;
using Vortan.Tests;

namespace Vortan.Tour;

// What may lie over a battle. In wide windows each must go on beside the game's own picture.
public static partial class BattleStops
{
    public static IEnumerable<Stop> Covers =>
        [
            new(
                "over-connecting",
                v =>
                {
                    BeginRound(v, 9000, 3, 2);
                    using var _ = v.Host.World.Enter();
                    GeneralRoot.Instance.UILoading.Active(isConnect: true);
                    v.Frames(40);
                }
            ),
            new(
                "over-downloading",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    GeneralRoot.Instance.UILoading.GageActive();
                    GeneralRoot.Instance.UILoading.UpdateGageView(.4f);
                    v.Frames(10);
                }
            ),
            new(
                "over-loading",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    GeneralRoot.Instance.UILoading.LoadEnd();
                    v.Frames(10);
                }
            ),
            new(
                "over-dialog",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    // The stops before left the loading display on, so it is put away before the
                    // dialog comes up.
                    GeneralRoot.Instance.UILoading.Disable(isForce: true);
                    SceneRoot.Instance.Run(SceneRoot.Instance.Notice(Words.Of(v.Host.World, Texts.Onl.FriendLeft)));
                    v.Reach("CommonDialog");
                }
            ),
            new(
                "over-question",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    SceneRoot.Instance.CloseScene();
                    // Back must reach the battle and not the notice, so the scene piled on it has
                    // to be gone before the key is pressed.
                    v.Until(() => SceneRoot.Instance.piledScene == null, "the battle");
                    v.Press(Engine.Input.Key.Back);
                    v.Frames(20);
                    v.Press(Finger.Find("Give up"));
                    v.Frames(20);
                }
            ),
            new(
                "over-sail",
                v =>
                {
                    v.Press(Engine.Input.Key.Back);
                    Ring.Battle.playerTeam.status.gauges.ProgressMainAbilityGauge(0, 999);
                    v.Frames(30);
                    Scene.Hud.Hands.UseAbility();
                    // Frames are counted from the cut-in's appearance and not from the call, so
                    // the moment shown doesn't hang on how long it takes to begin.
                    v.Until(() => Scene.content.AllInChildren<CutIn>().Any(), "the ability");
                    v.Frames(24);
                }
            ),
            new(
                "over-great-art",
                v =>
                {
                    Play(v, ArtsType.Special);
                    v.Until(() => Ring.IsShow, "a great art");
                    v.Frames(16);
                }
            ),
        ];
}
