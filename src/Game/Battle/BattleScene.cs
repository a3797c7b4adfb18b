/*
 * Plays one battle as a screen, from loading to the moment it is left. BeforeLoad takes the order,
 * loads the assets, opens the ring, builds the HUD around it and then calls Begin, which lets the
 * ring run. From then on the battle drives the screen through IBattlePresentation: OnFlow starts
 * coroutines for what must be shown, and IsFlowFinished tells the battle whether it may go on. The
 * two are joined by flags that the coroutines set and clear, so a flag left set keeps the battle
 * waiting. SceneUpdate looks after pausing, the back key and the end of the session.
 */
using Vortan.Assets.Holders;
using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Flow;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Battle.Tutorial;
using Vortan.Engine.Drawing;
using Vortan.Engine.Input;
using Vortan.Game.Battle.Sounds;
using Vortan.Game.Scenario;
using Vortan.Game.Tutorial;

namespace Vortan.Game.Battle;

/// <summary>A battle from its loading to its result. What is fought comes as a <see cref="BattleOrder"/>.</summary>
public sealed partial class BattleScene : SceneBase, IBattlePresentation, IEventListener, IGreat
{
    /// <summary>A second after the end comes the word for it with a tune of its own, and then the music of the results.</summary>
    private const float BeforeCall = 1,
        CallSeconds = 1.3f;

    /// <summary>
    /// In seconds. AbilityCutInStays is handed to the cut-in, and the battle is paused until that
    /// cut-in reports its end.
    /// </summary>
    private const float AbilityCutInStays = .95f,
        GraySeconds = .25f;

    /// <summary>
    /// Set as the first step of BeforeLoad, because the asset loader already reads its Setting.
    /// </summary>
    private BattleOrder order = null!;
    /// <summary>
    /// Built only after the ring is final, so it is still null while the assets load and stays null
    /// when loading fails.
    /// </summary>
    private BattleHud hud = null!;
    private CommonDialog? surrenderDialog;

    /// <summary>
    /// These hold the battle back or let it go. IsFlowFinished reads hasBegun, isTellingCondition,
    /// isTellingEarlyEnd and hasLeft, and Tell reads isResting.
    /// </summary>
    private bool hasLeft,
        hasBegun,
        isTellingCondition,
        isTellingEarlyEnd,
        isResting,
        isPaused;
    /// <summary>
    /// The story scene that Tell started last, -1 before the first. It lets Tell know a repeated
    /// question from a new scene.
    /// </summary>
    private int told = -1;
    /// <summary>
    /// Stays null outside the two tutorial modes, and the battle then gets no tutorial display.
    /// </summary>
    private TutorialManager? guide;
    /// <summary>
    /// The object that carries the ring. Destroying it takes the ring along, which is how a failed
    /// restoring is thrown away.
    /// </summary>
    private SceneObject? place;
    /// <summary>
    /// Null when loading failed, which is why Dispose asks before disposing of it.
    /// </summary>
    private BattleCueSheetManager? sheets;
    private BattleDemoVoiceManager voices = null!;

    public required SceneObject content { get; init; }

    /// <summary>Null until everything is loaded.</summary>
    public BattleRing? Ring { get; private set; }
    public BattleHud Hud => hud;

    /// <summary>The page after it.</summary>
    internal BackSceneInfo? Next => order.Next;

    /// <summary>
    /// A ring that is still null matches neither role, so the answer is false during loading.
    /// </summary>
    bool IGreat.IsGreatNow => Ring?.Battle.currentFlowRole is FlowRole.RoundFinish or FlowRole.Result;

    [Screen("Battle")]
    private static SceneObject View(UiKit ui)
    {
        var content = ui.Node("battle", 0, 0);
        content.Rect.Stretch();
        return ui.Screen(
            animation => new BattleScene
            {
                sceneType = SceneType.Battle,
                animationContller = animation,
                content = content,
                isCheckReturnTitle = false,
                isUnloadAsset = true,
            },
            content
        );
    }

    /// <summary>
    /// Returns at once and leaves the work to a coroutine. Both ways through it, success and
    /// failure, hand loadEvent to CommonLoad exactly once.
    /// </summary>
    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            order = BattleStart.Next(World);
            var assets = new BattleAssetLoader(World, order.Setting);
            yield return assets;
            // One missing piece is enough to give up. Past this test all five locals are set, and
            // the rest of the coroutine uses them without asking again.
            if (
                assets.Cast() is not { } people
                || assets.Stage is not { } stage
                || assets.Tuning is not { } tuning
                || assets.Abilities is not { } abilities
                || assets.Plans is not { } plans
            )
            {
                Log.Error("The battle could not be loaded");
                // Even a failed load has to be reported as done. The screen is then left without
                // an outcome once it is enabled; Ring is still null, so SceneUpdate does nothing
                // meanwhile.
                CommonLoad(loadEvent);
                yield return Wait.Until(() => isSceneEnable);
                Leave(null);
                yield break;
            }
            (sheets, voices) = (assets.Sheets, assets.Voices);
            sheets.RegisterCueSheets();
            var content = MasterContent.Create(Master, tuning, abilities) with
            {
                plans = plans,
                risingKo = assets.RisingKo,
                bossIntros = assets.BossIntros,
            };
            // The ring comes back disabled and stays so until Begin, however long the steps
            // between take.
            Ring = Open();
            yield return Ring.Unveil();
            yield return Ring.CatchUp();
            // Still restoring after CatchUp means that the recorded battle was not brought back to
            // where it stopped.
            if (Ring.Battle.isRestoring)
            {
                Log.Warning("The interrupted battle begins again.");
                // Open overwrites place, so the old ring has to go first or nothing would refer to
                // it any more. The mode is changed before Open too, because the new ring is given
                // the same Setting.
                place!.Destroy();
                order.Setting.replayMode = ReplayMode.Record;
                Ring = Open();
            }
            // Must come after the possible second Open, or the HUD would be bound to a ring that
            // has been destroyed.
            hud = BattleHud.Build(Root.Ui, this.content, Ring, sheet => people[BattleCast.KeyOf(sheet)]);
            // The choice is between two handlers, not between subscribing and not. A trial has no
            // menu to open, so its button ends the battle as undecided.
            hud.PauseAsked += order.Setting.mode == Mode.Trial ? () => Ring!.Battle.Terminate(Result.Undecided) : AskForMenu;
            hud.Pause.Owner.Active = HasMenu || order.Setting.mode == Mode.Trial;
            if (order.Setting.mode is Mode.Tutorial or Mode.DopTutorial)
                guide = Owner.Add(new TutorialManager(this, Ring.Battle.IsDopMode));
            // The scenes of this battle come before it begins, so that it never stops to load.
            var (scenes, told) = (AssetHolderRoot.Instance.StoryDemoLoader, Ring.Battle.flowMgr.StoryDemoIds.ToArray());
            // The local told is the list of scenes to load and hides the field of the same name,
            // which Tell uses for something else.
            foreach (var id in told)
                scenes.AddLoadStoryDemoId(id);
            var loading = told.Length > 0 ? scenes.StartLoadStoryDemo() : null;
            AtlasSet.Of(World).Reserve();
            // Once all fighters have been drawn behind the cover, much of the unpacked data can be released.
            if (order.Setting.replayMode != ReplayMode.Restore)
                yield return Ring.Rehearse();
            // The scenes have been loading during the rehearsal, so only the rest is waited for
            // here. Without scenes this is null and there is nothing to wait for.
            yield return loading;
            yield return Root.Host.UnloadAssets();
            FreeMemory.Collect();
            // Comes before CommonLoad, so the battle is already running when the screen reports
            // that it is loaded.
            Begin();
            CommonLoad(loadEvent);

            BattleRing Open()
            {
                // Each call makes a new object and stores it in place. The ring takes Setting,
                // Link and Recorder from the order as they are at this moment.
                place = new SceneObject("ring");
                var ring = place.Add(
                    new BattleRing(people, this, stage)
                    {
                        Setting = order.Setting,
                        Content = content,
                        Link = order.Link,
                        Recorder = order.Recorder,
                    }
                );
                ring.Enabled = false;
                return ring;
            }
        }
    }

    /// <summary>Hides the ring once the cover is closed: the next screen loads faster.</summary>
    public override void FadeoutStart()
    {
        base.FadeoutStart();
        if (General.UIFade.IsCovered && place.Exists())
            place.Active = false;
    }

    /// <summary>The first one enters while the screen before dissolves.</summary>
    private void Begin()
    {
        // Both are set together: the ring starts to update, and hasBegun lets the battle out of
        // its Preload or Restore flow.
        hasBegun = Ring!.Enabled = true;
        Ring.Battle.RegisterEventListener(this, EventTypeFlag.CharacterDied, EventPriority.Middle);
        hud.Hands.IsOff = order.Setting.mode == Mode.ArtsPreview;
        // Called last, so whoever gets this screen finds the ring running, the listener registered
        // and the hands set.
        order.OnBegin?.Invoke(this);
    }

    public override void SceneUpdate()
    {
        // There is no ring while the assets load, and after leaving nothing may pause the battle
        // or leave it a second time.
        if (Ring == null || hasLeft)
            return;
        // An online battle is not paused from here when the player is away.
        if (!IsOnline && (World.IsInBackground || IsAbandoned))
            Pause();
        if (
            order.Setting.mode.GetAndroidBackKeyBehave() != ModeExtension.AndroidBackKeyBehave.None
            && InputQueue.Of(World).WasPressed(Key.Back)
        )
            AskForMenu();
        // The session can end without a result having been shown, so there is no outcome to hand
        // on.
        if (Ring.Session.HasEnded)
            Leave(null);
    }

    /// <summary>The player has gone to another window. On AUTO the fight needs no hands.</summary>
    private bool IsAbandoned => World.FindService<IPlatform>() is { IsAway: true } && Ring!.Battle.playerTeam.inputSource == null;

    // What the battle tells

    ITutorialDisplay? IBattlePresentation.TutorialDisplay => guide;

    /// <summary>
    /// Called by the battle with a flow it has come to. This only starts what is to be seen or
    /// heard; how long the battle waits for it is decided in IsFlowFinished.
    /// </summary>
    void IBattlePresentation.OnFlow(BattleFlow flow)
    {
        if (Ring?.Session == null)
            return;
        var battle = Ring.Battle;
        // A show fight says nothing of its own.
        if (
            order.Setting.mode == Mode.ArtsPreview
            || order.Setting.mode == Mode.BattlePreview && flow is BattleFlow.Ready or BattleFlow.Fight
        )
            return;
        // ArtsPreview never gets this far, and BattlePreview only with flows other than Ready and
        // Fight. A flow without a case shows nothing.
        switch (flow)
        {
            // The guide has a page before the fight.
            case BattleFlow.Ready when order.Setting.mode == Mode.Tutorial:
                // SayReady does not run in this mode, so the voice has to come from PlayIntro
                // instead.
                break;
            case BattleFlow.Ready:
                foreach (var team in battle.Players())
                    team.activeChara.PlayAction(0, 0, isForce: true);
                Run(SayReady());
                break;
            case BattleFlow.Fight:
                hud.Announce(BattleAnnounce.Type.Fight);
                break;
            // Won before a fighter is beaten: there is nothing to call out.
            case BattleFlow.RoundFinish when battle.battleResult == Result.PendByClear:
                EndDisplay();
                break;
            case BattleFlow.Result:
                // The outcome is given out here, before anything is shown. ShowResult asks for it
                // again when it leaves.
                order.OnDecided?.Invoke(Outcome());
                EndDisplay();
                // Set before ShowResult starts, which clears it after the notice has been read.
                // Until then IsFlowFinished answers false for Finish.
                isTellingEarlyEnd = battle.earlyEnd != EarlyEnd.None;
                // A fight that is given up at once still says "FIGHT!".
                if (isTellingEarlyEnd || battle.battleResult == Result.Surrendered)
                    hud.StopAnnounce();
                Run(ShowResult());
                break;
        }
    }

    /// <summary>
    /// Goes through the notice of an early end, the music, the called result and the wait for a
    /// tap, and leaves at the end. Preparing the next page runs beside all this.
    /// </summary>
    private IEnumerator ShowResult()
    {
        // Started first so that its time overlaps with the display; the loop before Leave waits
        // for whatever is left of it.
        var (battle, next) = (Ring!.Battle, order.Prepare is { } prepare ? Run(prepare()) : null);
        if (isTellingEarlyEnd)
        {
            // The fight stands still until the player has read why it is over.
            battle.SetPause(true, PauseFlag.All, PauseOwner.Menu);
            yield return Root.Notice(
                battle.earlyEnd == EarlyEnd.OpponentGaveUp
                    ? Texts.Btl.OpponentGaveUp
                    : OnlineBattle.LossOf(battle.IsDopMode, battle.earlyEnd == EarlyEnd.OwnLine)
            );
            // Releases the pause with the same flag and owner that set it.
            battle.SetPause(false, PauseFlag.All, PauseOwner.Menu);
            isTellingEarlyEnd = false;
        }
        // The triumph arm stands first and so beats the real result. The last arm takes whatever
        // is neither a win nor a draw, a surrender included. The music waits 1.3 seconds, or 2.3
        // when the winner is shown, so that it follows the called word.
        if (GeneralRoot.IsExist && order.HasResultPage)
            General.Sounds.PlayBgm(
                battle.battleResult switch
                {
                    _ when order.EndsInTriumph => MenuSounds.BgmState.BattleResult_Win,
                    Result.Win => MenuSounds.BgmState.BattleResult_Win,
                    Result.Draw => MenuSounds.BgmState.BattleResult_Draw,
                    _ => MenuSounds.BgmState.BattleResult_Lose,
                },
                after: CallSeconds + (battle.mytharicFinishSection.skipWinnerDemo ? 0 : BeforeCall)
            );
        if (!battle.mytharicFinishSection.skipWinnerDemo)
        {
            yield return Wait.Seconds(BeforeCall);
            hud.AnnounceResult(battle.battleResult);
            // Taps are not listened for during this second, so a hit on the screen from the fight
            // does not skip the result.
            yield return Wait.Seconds(1);
            // Without a tap, the winner is shown for another second, and until the end of their line.
            var tap = Run(this.WaitForTap(cue: SystemCue.sys_tap_xs));
            // Ends with a tap, or when a second has passed and nobody speaks. A line of three
            // seconds therefore keeps the winner on screen for three.
            for (var time = 0f; !tap.IsDone && (time < 1 || IsAnyoneSpeaking()); time += World.Clock.Delta)
                yield return null;
            // When time and not a tap ended the loop, the coroutine would still be waiting for
            // one.
            Stop(tap);
        }
        // A null next does not match the pattern, so without a preparation the screen is left
        // straight away.
        while (next is { IsDone: false })
            yield return null;
        Leave(Outcome());

        bool IsAnyoneSpeaking()
        {
            // A team without a view counts as silent.
            foreach (var team in battle.Sides())
                if (Ring?.ViewOf(team)?.Sounds.IsSpeaking == true)
                    return true;
            return false;
        }
    }

    /// <summary>
    /// False keeps the battle in the flow. Flows that have nothing to wait for here fall to the
    /// last arm and pass at once.
    /// </summary>
    bool IBattlePresentation.IsFlowFinished(BattleFlow flow) =>
        flow switch
        {
            BattleFlow.Preload or BattleFlow.Restore => hasBegun,
            // Any touch or key skips a boss's entrance.
            BattleFlow.IntroAction => InputQueue.Of(World).IsAnythingHeld,
            BattleFlow.Ready => !isTellingCondition,
            BattleFlow.Finish => !isTellingEarlyEnd,
            BattleFlow.Result => hasLeft,
            _ => true,
        };

    void IBattlePresentation.PlayIntro()
    {
        Ring!.HudSounds.PlayCommonHudSound(CommonHudCue.IntroAction);
        // Other battles play the voice when both get ready, after any entrance.
        if (order.Setting.mode is Mode.Tutorial or Mode.BattlePreview)
            PlayIntroVoice();
    }

    /// <summary>
    /// The line depends on both active fighters. PlayIntro calls this for Tutorial and
    /// BattlePreview, whose Ready flow never reaches SayReady, so no battle says it twice.
    /// </summary>
    public void PlayIntroVoice()
    {
        var battle = Ring!.Battle;
        Say(voices.IntroVoice(battle.playerTeam.activeChara.charaMaster, battle.enemyTeam.activeChara.charaMaster));
    }

    /// <summary>The story goes on in the ring itself. The fighters wait meanwhile.</summary>
    bool IBattlePresentation.Tell(int scene)
    {
        // The battle asks again with the same scene until the answer is true. The first call
        // starts the scene and answers false, later ones answer false while isResting is set, and
        // a scene that has been told is not started again.
        if (told == scene)
            return !isResting;
        (told, isResting) = (scene, true);
        // Runs on Root and not on this screen, because the story becomes the current scene partway
        // through.
        Root.Run(Steps());
        return false;

        IEnumerator Steps()
        {
            // Remembered so that a HUD that was hidden before the story is not switched on by its
            // end.
            var wasShown = hud.IsShown;
            hud.IsShown = false;
            var (auto, fade) = (Saved.demoAutoSetting, General.UIFade);
            var telling = StoryDemo.Open(
                Root,
                [scene],
                player =>
                {
                    // Saves the player's choice of AUTO, which is also the value the next scene is
                    // opened with.
                    auto.SetStoryAuto(player.IsAuto);
                    fade.KeepPicture();
                },
                isHere: true,
                heroForm: HeroForm(Ring!.Battle.playerTeam),
                isAuto: auto.isStoryAuto
            );
            // Also stops when the telling is over early, since the story screen may then never
            // become the current one.
            while (!telling.IsDone && Root.currentScene is not StoryDemo { isSceneEnable: true })
                yield return null;
            // The fighters dissolve into those who speak, and those into the fighters: the ring is never seen empty.
            fade.KeepPicture();
            // Done after the picture was kept, so the picture still shows the fighters while the
            // ring is already given to the story.
            Ring?.IsLeftToStory = true;
            fade.PlayFadeOut();
            var speakers = Root.currentScene;
            // Waits for the story's screen to be gone, so that the ring is taken back only then.
            while (!telling.IsDone && speakers.Exists())
                yield return null;
            Ring?.IsLeftToStory = false;
            fade.PlayFadeOut();
            // Only when the telling has fully ended is isResting cleared, and with it the next
            // call of Tell answers true.
            yield return telling;
            (isResting, hud.IsShown) = (false, wasShown);
        }
    }

    /// <summary>She speaks as she fights; null where she does not.</summary>
    private static int? HeroForm(TeamManager team)
    {
        // Null means that she is not in the team, while 0 means that she is, but that no row of
        // the table leads to her present form.
        var place = team.teamInfo.battleCharacters.FindIndex(static fighter => fighter.character_id == CharacterID.Ondri_01_9000);
        if (place < 0)
            return null;
        // Looks the table up backwards: from the body she has now to the change that leads to it.
        var body = team.GetCharacter(place)!.charaMaster.body_form_id;
        return Master.avatar_form_change.data.Find(row => row.next_form_id == body)?.form_change_id ?? 0;
    }

    /// <summary>
    /// Shows a story battle's clear condition, if it has one, then the HUD, and then lets the
    /// fighters speak.
    /// </summary>
    private IEnumerator SayReady()
    {
        var spec = order.Setting.spec;
        if (
            order.Setting.mode == Mode.Story
            && spec.storyId >= 0
            && StoryFunction.Mine.GetClearConditionName(spec.storyId) is { Length: > 0 } condition
        )
        {
            // Set for as long as the banner is open, so the battle does not go from Ready to Fight
            // behind it.
            isTellingCondition = true;
            Ring!.Battle.SetPause(true, PauseFlag.Battle, PauseOwner.Battle);
            yield return Root.Open<ClearCondition>(banner => banner.Setting(condition, Ring.Battle.playerTeam));
            // The banner's end is not enough: the fight goes on only when this screen is enabled
            // again.
            yield return Wait.Until(() => isSceneEnable);
            Ring.Battle.SetPause(false, PauseFlag.Battle, PauseOwner.Battle);
            isTellingCondition = false;
        }
        hud.IsShown = true;
        // A battle that is being restored is already past its introduction, so the voice is left
        // out.
        if (order.Setting.mode != Mode.Demo && Ring is { Battle.replayMode: not ReplayMode.Restore })
            PlayIntroVoice();
    }

    /// <summary>
    /// Only the local team speaks. ChangeVoice takes the fighter who comes in first and the one who
    /// goes second, the reverse of the order here.
    /// </summary>
    void IBattlePresentation.OnChangeCharacter(TeamManager team, IBattleCharacter before, IBattleCharacter after, ChangeType type)
    {
        if (team.isLocalTeam)
            Say(voices.ChangeVoice(after.charaMaster, before.charaMaster, type));
    }

    void IBattlePresentation.OnCoverPartner(TeamManager by, TeamManager partner, ChangeType type)
    {
        // The covering fighter stands in the place of the one who comes in, and the covered
        // partner in that of the one who goes.
        if (by.isLocalTeam)
            Say(voices.ChangeVoice(by.activeChara.charaMaster, partner.activeChara.charaMaster, type));
    }

    void IBattlePresentation.PlayMainAbilityCutin(IBattleCharacter character, Action? onFinish)
    {
        if (Ring?.ViewOf(character) is not { } view)
        {
            // Without a view there is nothing to show, but the caller must still hear that it is
            // over.
            onFinish?.Invoke();
            return;
        }
        view.Sounds.PlayMainAbilityCutInVoice();
        Ring.HudSounds.PlayCommonHudSound(CommonHudCue.AbilityCutIn);
        // Kept in a local so that the callback resumes the very battle that was paused here.
        var battle = Ring.Battle;
        battle.SetPause(true, PauseFlag.Battle, PauseOwner.Battle);
        CutIn.Play(
            Root.Ui,
            hud.Owner,
            view.Cast,
            BattleCast.AbilityOf(World, character.charaMaster.main_ability_id),
            character.teamManager,
            isRight: character.teamManager.side == TeamSide.Enemy,
            CutIn.BelowFaces,
            AbilityCutInStays,
            onFinish: () =>
            {
                // The battle is released before the caller is told, so what the caller does next
                // meets a battle no longer held by this pause.
                battle.SetPause(false, PauseFlag.Battle, PauseOwner.Battle);
                onFinish?.Invoke();
            }
        );
    }

    public override void Dispose()
    {
        // The ring goes first, then the sounds and assets that it was made with.
        if (place.Exists())
            place.Destroy();
        sheets?.Dispose();
        BattleAssetLoader.Release();
        base.Dispose();
    }
}
