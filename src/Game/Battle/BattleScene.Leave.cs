using Vortan.Assets.Holders;
using Vortan.Battle.Btl;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Results;
using Vortan.Game.Scenario;
using Vortan.Game.Stories;

namespace Vortan.Game.Battle;

// Pause and the way out.
public sealed partial class BattleScene
{
    /// <summary>Another player does not wait: the battle goes on behind the question.</summary>
    private bool IsOnline => order.Setting.IsOnline;

    /// <summary>A partner on another machine can't be left alone, and beginners can't leave a rated battle.</summary>
    private bool HasMenu => order.Setting.mode == Mode.Online ? order.CanGiveUp : !IsOnline && order.Setting.IsEnablePause();

    /// <summary>Practice fights and previews end at once. Other battles ask first.</summary>
    private void AskForMenu()
    {
        if (order.Setting.mode.GetAndroidBackKeyBehave() != ModeExtension.AndroidBackKeyBehave.Terminate)
            Pause();
        else if (Ring!.Battle is { currentFlowRole: > FlowRole.Ready and < FlowRole.Finish, battleResult: Result.Undecided } battle)
            battle.Terminate(Result.Undecided);
    }

    private void Pause()
    {
        if (
            isPaused
            || !HasMenu
            || Ring!.Battle is not { currentFlowRole: > FlowRole.Ready and < FlowRole.Finish, battleResult: Result.Undecided }
        )
            return;
        (isPaused, hud.Hands.IsOff) = (true, true);
        Root.Run(IsOnline ? AskToSurrender() : Rest());
    }

    private IEnumerator Rest()
    {
        var battle = Ring!.Battle;
        battle.SetPause(true, PauseFlag.All, PauseOwner.Menu);
        var hiding = Fade(0);
        var isGivenUp = false;
        while (!isGivenUp)
        {
            var wantsToLeave = false;
            yield return Root.Ask<StoryBattlePauseDialog>(
                dialog => order.About?.Invoke(dialog, battle),
                dialog => wantsToLeave = dialog.isRetire
            );
            if (!wantsToLeave)
                break;
            var question = Root.ConfirmLoss(
                Words.Of(World, order.Setting.mode == Mode.TotalBattle ? Texts.Btl.LeaveTowerQuestion : Texts.Btl.GiveUpQuestion)
            );
            yield return question;
            isGivenUp = question.IsYes;
        }
        GoOn();
        battle.SetPause(false, PauseFlag.All, PauseOwner.Menu);
        if (isGivenUp)
            battle.Terminate(Result.Undecided);
        else
        {
            hiding.Stop();
            Fade(1);
        }

        Routine Fade(float to) => Tween.Between(this, hud.Everything.Alpha, to, .15f, alpha => hud.Everything.Alpha = alpha);
    }

    private IEnumerator AskToSurrender()
    {
        yield return Root.Ask<CommonDialog>(dialog =>
        {
            surrenderDialog = dialog;
            // The fight is seen behind it.
            dialog.isFadePanelEnable = false;
            dialog.SetupEither(
                "",
                Words.Of(World, Texts.Btl.GiveUpDuelQuestion),
                (Words.Of(World, Texts.Btl.GiveUp), Ring!.Battle.RequestSurrender),
                (Words.Of(World, Texts.Btl.FightOn), null)
            );
        });
        surrenderDialog = null;
        GoOn();
    }

    private void GoOn() => isPaused = hud.Hands.IsOff = false;

    /// <summary>The fight is over before the player has answered.</summary>
    private void CloseSurrenderDialog()
    {
        if (surrenderDialog is { } dialog)
            Root.CloseScene(closeTargetScene: dialog);
        surrenderDialog = null;
    }

    private BattleOutcome Outcome() => new(Ring!.Battle.battleResult, Ring.Battle.isAborted, Ring.Battle.elapsedBattleTime, Ring.Battle);

    private void Leave(BattleOutcome? outcome)
    {
        if (hasLeft)
            return;
        hasLeft = true;
        order.IsFought = true;
        if (outcome == null && Ring != null)
            outcome = Outcome();
        // Screens that wait for an outcome would wait for ever when there is none; the others go on.
        var next =
            outcome == null
                ? order.OnNotLoaded?.Invoke() ?? (order.OnEnd == null && order.Way == null ? order.Next : null) ?? BackSceneInfo.Home
                : order.Way?.Invoke(outcome) ?? order.Next ?? new("Battle");
        if (Ring == null)
            Change();
        // The fighter's card, which covers the end of an introduction's fight, stays.
        else if (order.Setting.mode == Mode.BattlePreview)
            Change(SceneRoot.SceneChangeProductionType.Dissolve);
        else
            Run(TurnGray());

        // The next screen comes over a soft grey picture of the fight.
        IEnumerator TurnGray()
        {
            var veil = new Material("GaussianBlur");
            Ring.Camera.sceneCamera.Filters.Add(veil);
            yield return Tween.Run(this, GraySeconds, share => veil.Set("_Gray", share).Set("_Strength", share));
            Root.State<LastFrame>().Take(Ring.Camera.sceneCamera);
            Change();
        }

        void Change(SceneRoot.SceneChangeProductionType type = SceneRoot.SceneChangeProductionType.Fade)
        {
            // What was told here isn't needed any more. The next page may bring the scene after it.
            AssetHolderRoot.Instance.StoryDemoLoader.ReleaseStoryDemoAll();
            Root.ChangeScene(
                next.sceneTag,
                onLoad: () =>
                {
                    if (outcome != null)
                        order.OnEnd?.Invoke(outcome);
                    next.onLoad?.Invoke();
                },
                type: type
            );
        }
    }
}
