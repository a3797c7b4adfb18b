using Vortan.Api;
using Vortan.Assets.Holders;
using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Record;
using Vortan.Battle.Setting;
using Vortan.Battle.Stats;
using Vortan.Data.Characters;
using Vortan.Data.Items;
using Vortan.Data.Rules;
using Vortan.Data.Save;
using Vortan.Game.Battle;
using Vortan.Game.Battle.Sounds;
using Vortan.Game.Items;
using Vortan.Game.Missions;
using Vortan.Game.Party;
using Vortan.Game.Results;
using Vortan.Game.Scenario;
using Vortan.Game.Selection;
using Vortan.Game.Tutorial;
using Vortan.Net;

namespace Vortan.Game.Stories;

/// <summary>One stage of the story from the press on its button to its rewards. The server opens the battle and judges its end.</summary>
public sealed class StoryBattle(SceneRoot root, story_master.Data stage)
{
    private const int Empty = -1,
        PartySize = 6,
        RingSize = 3,
        Lost = 0,
        Won = 1,
        Drawn = 2,
        FewTries = 2;

    /// <summary>Under way as soon as the fight is decided.</summary>
    private BattleReport<GetResultStoryBattleResponse>? report;
    private bool isNewStoryClear;

    /// <summary>Who stood where in the party as the battle began.</summary>
    private readonly int[] partyBefore = PartyNow;

    /// <summary>What follows from the victory. Once the server has heard of it, the stage counts as told.</summary>
    private int sceneAfter = Empty;
    private avatar_form_change.Data? newForm;

    private int InRing => Math.Min(RingSize, Most(stage.battle_entry_person_limit));

    /// <summary>Everybody sinks to the level of the stage.</summary>
    public bool IsLevelLimit { get; set; }

    /// <summary>The player has just heard how it began.</summary>
    public bool IsAgain { get; init; }

    /// <summary>The way into the ring; null until the fight has been opened.</summary>
    public SceneRequest? Entry { get; private set; }

    private static UserData UserData => UserDataRoot.Instance.UserData;

    /// <summary>The forms that the hero has already.</summary>
    private static IEnumerable<int> Forms => UserData.unit.avatarInfo.GetFormIds();
    private static int[] PartyNow =>
        [.. UserData.party.partyInfo[UserData.party.activePartyIndex].characters.Select(static member => member.characterId)];
    private static LocalSaveData.StoryBattleCash Cash => UserDataRoot.Instance.localSaveData.storyBattleCash;

    /// <param name="isTutorial">
    /// Against somebody who holds back. The stage lends the hero friends until he has chosen some of his own.
    /// </param>
    /// <param name="ring">Who fights; those whom the stage's page shows, if it is left out. For the next try the player chooses then.</param>
    public IEnumerator Start(bool isTutorial = false, int[]? ring = null)
    {
        // The first battles cost nothing, and nobody there knows yet what stamina is.
        if (!isTutorial)
        {
            var stories = StoryFunction.Mine;
            var stamina = root.NeedStamina(
                stories.GetNumber(stage.story_master_id) is { } number ? stories.GetCostStamina(number, stage) : stage.consumption_stamina
            );
            yield return stamina;
            if (!stamina.IsYes)
                yield break;
        }
        var party = Party;
        var isLent = isTutorial && !FirstTutorial.HasParty;
        PartyMember[] members = isLent ? [new(CharacterID.Ondri_01_9000)] : Members;
        int[] own = ring ?? [.. (isTutorial ? members.Take(InRing) : Choice.First()).Select(static member => member.Fighter)];
        if (ring == null && IsAgain)
        {
            own = [];
            yield return root.Open<Select6_3>(page =>
                page.Setting(
                    Duel(),
                    chosen =>
                    {
                        own = [.. chosen];
                        // Whoever goes into the ring does not see the stage's page again on his way.
                        GeneralRoot.Instance.UIFade.KeepPicture();
                    }
                )
            );
            if (own.Length == 0)
                yield break;
        }
        // Whom the stage lends may have joined the player meanwhile: then he learns, too.
        int[] fighting = isLent ? [.. own, .. MembersOf(stage.ally_story_party_id).Select(static row => row.base_character_id)] : own;
        int Sally(int place) => place < fighting.Length ? fighting[place] : Empty;
        var isOpen = false;
        yield return ClientRequest.Instance.PlayStoryBattle(
            new PlayStoryBattleRequest(
                0,
                stage.story_master_id,
                (byte)party.id,
                Sally(0),
                Sally(1),
                Sally(2),
                Sally(3),
                Sally(4),
                Sally(5),
                0,
                0,
                TimeFunction.NowUnixTime
            ),
            _ => isOpen = true
        );
        if (!isOpen)
        {
            GeneralRoot.Instance.UIFade.PlayFadeOut();
            yield break;
        }

        var seed = root.World.Random.Next(1, int.MaxValue);
        var terms = TermsOf(seed);
        // Where the hero finds a new form, she can take it in the fight. Only a victory lets her keep it.
        var (look, change) = (UserData.unit.avatarInfo, isTutorial ? null : StoryFunction.Mine.GetFormBattle(stage.story_master_id, Forms));
        var isStaged = change != null && !IsAgain && own.Contains(CharacterID.Ondri_01_9000);
        if (change is { } found)
            look.UpdateFormId(found.Form);
        var setting = new BattleSetting
        {
            playerTeam = TeamBuilder.Own(members, terms, isStaged ? InOrder(own, change!.Value.Staging) : own),
            enemyTeam = TeamBuilder.Npc(NpcTable.Story, Opponents().Select(Npc), new TeamTerms(~seed & int.MaxValue)),
            mode = isStaged ? Mode.Demo : Mode.Story,
            playerInitiative = true,
            spec = { isLevelLimit = IsLevelLimit, modeParam = change?.Staging ?? 0 },
        };
        if (change != null)
        {
            look.RevertFormId();
            BeginAsKnown(setting.playerTeam.battleCharacters, look.FormId);
        }
        StoryFunction.ApplyStoryBattleSetting(stage.story_master_id, setting);
        if (isLent)
            setting.playerTeam.battleCharacters.AddRange(
                TeamBuilder.Npc(NpcTable.Story, MembersOf(stage.ally_story_party_id).Select(Npc), terms).battleCharacters
            );
        if (FirstTutorial.IsEasy(stage.story_master_id, setting.playerTeam.battleCharacters.Count))
            setting.enemyTeam.aiDataAssetName = AiData.Gentle;
        const UserData.TutorialData.TUTORIAL_STEP_TYPE sync = UserData.TutorialData.TUTORIAL_STEP_TYPE.LEVEL_SYNC_PLAY;
        if (IsLevelLimit && !UserData.Tutorial.isStepClear(sync))
            yield return root.UpdateTutorialStepProc(sync);
        // The tutorial finds its own way back to a battle.
        if (!isTutorial)
        {
            setting.replayMode = ReplayMode.Record;
            Cash.SetBattleSetting(UserDataRoot.Instance.sessionInfo, setting);
            Cash.SetResotreVersion(new BattleRecordData { version = BattleRecordData.Version.Now });
            yield return Cash.SaveProc();
        }
        // Told only now: a start that is refused begins no story.
        if (isTutorial || IsAgain || StoryScenes.Of(root.World).Before(stage) is not (>= 0 and var scene))
        {
            Fight(setting, isTutorial);
            yield break;
        }
        var isTold = false;
        yield return MainDemoPlay.Play(
            root,
            scene,
            () =>
            {
                isTold = true;
                Fight(setting);
            }
        );
        // While the story is told, those who fight after it are made ready. Their bodies would keep its first page waiting.
        while (IsTelling() && root.currentScene is not StoryDemo { isSceneEnable: true })
            yield return null;
        if (IsTelling())
        {
            _ = new BattleAssetLoader(root.World, setting);
            GeneralRoot.Instance.Sounds.PrepareFight(BattleBgmPlayer.BgmOf(setting));
        }

        // A story that cannot be had leads elsewhere, and nobody fights.
        bool IsTelling() => !isTold && root.activeScene is MainDemoPlay;
    }

    /// <summary>The hero comes in as the story has just shown her, so that one sees her change.</summary>
    private static void BeginAsKnown(List<FighterSheet> ring, int worn)
    {
        var hero = ring.FindIndex(static fighter => fighter.character_id == CharacterID.Ondri_01_9000);
        if (hero >= 0)
            ring[hero] = ring[hero] with { body_form_id = DataBaseRoot.Original.avatar_form_change.GetData(worn)?.next_form_id ?? 0 };
    }

    /// <summary>Where the hero comes in for somebody, somebody stands there first; otherwise she begins.</summary>
    private static int[] InOrder(int[] ring, int staging)
    {
        const int ComesIn = 0;
        List<int> order = [.. ring.Where(static fighter => fighter != CharacterID.Ondri_01_9000)];
        order.Insert(staging == ComesIn ? Math.Min(1, order.Count) : 0, CharacterID.Ondri_01_9000);
        return [.. order];
    }

    private TeamTerms TermsOf(int seed) =>
        new(
            seed,
            IsLevelLimit ? OriginalMasterCharacter.SynchronizationType.LevelLimit : OriginalMasterCharacter.SynchronizationType.None,
            stage.story_master_id,
            Favours: StageFavour.OfStory(stage.story_master_id)
        );

    private StoryFunction.SortieData? SortieOf(UserData.Party.PartyInfo party) =>
        StoryFunction.Mine.GetSortieData(stage.story_master_id, OwnStories.FightersOf(party));

    private static UserData.Party.PartyInfo Party => UserData.party.partyInfo[UserData.party.activePartyIndex];

    private PartyMember[] Members =>
        [.. Party.ToDraft().Members.Where(static member => !member.IsEmpty).Take(Most(stage.party_entry_person_limit))];

    /// <summary>Who goes in unless the player chooses others.</summary>
    public RingChoice Choice => new(Members, InRing, SortieOf(Party));

    /// <summary>The player changes who goes in, long before he does.</summary>
    public SceneRequest Choose(Action onDecide) => root.Open<Select6_3>(page => page.Setting(Duel(), _ => onDecide(), Texts.Com.Choose));

    private Select6_3.Duel Duel()
    {
        var (members, party) = (Members, Party);
        var levels = TeamBuilder.Own(members, TermsOf(seed: 1), most: PartySize).battleCharacters;
        return new(members, [.. Opponents().Select(Seen)], InRing, SortieOf(party))
        {
            Favours = StageFavour.OfStory(stage.story_master_id),
            LevelOf = fighter => levels.Find(member => member.character_id == fighter)?.level ?? 0,
            LimitedBy = IsLevelLimit ? stage.story_master_id : -1,
            CardsOf = fighter => levels.Find(member => member.character_id == fighter)?.artsCards.Select(static card => card.type) ?? [],
        };
    }

    /// <summary>The server has opened the battle.</summary>
    public void Fight(BattleSetting setting, bool isTutorial = false)
    {
        var scenes = StoryScenes.Of(root.World);
        (setting.spec.introDemoId, setting.spec.outroDemoId) = (scenes.BeforeFirstBlow(stage), scenes.AfterLastBlow(stage));
        Entry = BattleStart.Run(
            new BattleOrder(setting)
            {
                Recorder = isTutorial ? null : new BattleRecorder(Cash, Cash.restoreData.Get<BattleRecordData>()),
                // A lesson that was broken off goes on where the story does.
                Way = outcome =>
                    outcome.IsDecided ? "BattleResultStory"
                    : isTutorial ? "MainDemoPlay"
                    : WayOut,
                About = dialog => dialog.Setting(stage),
                OnDecided = outcome => report = Report(outcome, isTutorial),
                Prepare = () =>
                    Podium.Prepare(root.World, setting.playerTeam.battleCharacters.Select(static fighter => (int)fighter.character_id)),
                OnEnd = outcome => End(outcome, isTutorial),
            }
        );
    }

    /// <summary>Giving up leads to the story list, or home after a resumed fight.</summary>
    private string WayOut =>
        Cash.retryCount > 0 && UserData.Tutorial.isEndFirstTutorial ? "Home"
        : StoryFunction.Mine.GetNumber(stage.story_master_id) is { } number && StoryFunction.Mine.GetIsSelectionStory(number)
            ? "SelectionStory"
        : "StoryList";

    /// <summary>A stage may leave its limit out.</summary>
    private static int Most(int limit) => limit < 0 ? PartySize : limit;

    /// <summary>Who waits at the end of this stage; the leader comes first.</summary>
    public static IEnumerable<story_character_master.Data> OpponentsOf(story_master.Data stage) => MembersOf(stage.enemy_story_party_id);

    private static IEnumerable<story_character_master.Data> MembersOf(int storyPartyId)
    {
        var master = DataBaseRoot.Original;
        if (master.story_party.GetData(storyPartyId) is not { } party)
            return [];
        return party
            .story_party_story_characters_id.Where(static id => id > 0)
            .Select(id => master.story_character_master.GetData(id))
            .OfType<story_character_master.Data>();
    }

    private IEnumerable<story_character_master.Data> Opponents() => OpponentsOf(stage).Take(RingSize);

    private static Select6_3.Opponent Seen(story_character_master.Data row) =>
        new(row.base_character_id, row.story_character_star, row.attribute_id, row.story_character_id, row.form_id);

    private static (int Id, int FormId) Npc(story_character_master.Data row) => (row.story_character_id, row.form_id);

    private void End(BattleOutcome outcome, bool isTutorial)
    {
        if (!outcome.IsDecided)
            Cash.Delete();
        else
            report ??= Report(outcome, isTutorial);
        if (outcome is { IsDecided: true, IsWon: false })
            PlayerEvents.Current.Raise(new StoryFailed(stage.story_master_id));
        if (outcome.IsWon && root.activeScene is BattleResultStory)
            AssetHolderRoot.Instance.StoryDemoLoader.Prepare(isTutorial ? stage.after_story_demo_id : sceneAfter);
        switch (root.activeScene)
        {
            case BattleResultStory page when isTutorial:
                page.Setting(stage, outcome, report!, () => root.Run(GoOnLearning(outcome)), onAgain: null);
                break;
            case BattleResultStory page:
                page.Setting(
                    stage,
                    outcome,
                    report,
                    GoOn,
                    () =>
                        Again([
                            .. outcome.Manager.playerTeam.teamInfo.battleCharacters.Select(static fighter => (int)fighter.character_id),
                        ]),
                    newForm
                );
                break;
            case StoryList list:
                list.Setting(stage);
                break;
            case SelectionStory map when StoryFunction.Mine.GetNumber(stage.story_master_id) is { } number:
                map.Setting(number.partId, number.difficulty);
                break;
            case MainDemoPlay scenes:
                scenes.Setting([], () => root.Run(GoOnLearning(outcome)), isArchiveMode: false);
                break;
        }
    }

    /// <summary>After the next fight nobody would tell what follows from the first victory, so the story goes on before it.</summary>
    private IEnumerator Again(int[] ring)
    {
        if (sceneAfter < 0)
            return Rematch(ring);
        MainDemoPlay.Play(
            root,
            sceneAfter,
            () =>
            {
                if (ClosedChapter == null)
                    OpenStage(stage.story_master_id, IsLevelLimit);
                else
                    OpenNext();
            }
        );
        return Enumerable.Empty<object>().GetEnumerator();
    }

    /// <summary>The story tells what follows from a victory; then the player chooses again.</summary>
    private void GoOn()
    {
        if (sceneAfter >= 0)
            MainDemoPlay.Play(root, sceneAfter, OpenNext);
        else
            OpenNext();
    }

    /// <summary>
    /// A first victory leads to the next stage, or to the list where that has something to tell. Whoever has lost or plays for rewards
    /// stays at the stage.
    /// </summary>
    private void OpenNext()
    {
        if (isNewStoryClear && NextStage is { } next)
            OpenStage(next.storyMasterId);
        else if (isNewStoryClear || StoryFunction.Mine.GetStartType(stage.story_master_id) != StoryFunction.StartType.Open)
            root.ChangeInstantScene("StoryList", OpenList);
        else
            OpenStage(stage.story_master_id, IsLevelLimit);

        void OpenList()
        {
            var list = (StoryList)root.activeScene!;
            list.Setting(stage);
            if (isNewStoryClear && ClosedChapter is { } chapter)
                list.Celebrate(chapter, OpponentsOf(stage).First().base_character_id);
        }
    }

    /// <summary>The chapter of the main story whose last stage this is.</summary>
    private int? ClosedChapter =>
        StoryFunction.Mine.GetNumber(stage.story_master_id) is { storyType: StoryType.Main, difficulty: DifficultyType.NORMAL } here
        && !DataBaseRoot.Original.story_main.data.Exists(other =>
            other.story_part_id == here.partId && other.story_chapter_id == here.chapterId && other.story_episode_id > here.episodeId
        )
            ? here.chapterId
            : null;

    private void OpenStage(int id, bool isLevelLimit = false) =>
        root.ChangeInstantScene("StoryDetail", () => ((StoryDetail)root.activeScene!).Setting(id, isLevelLimit));

    /// <summary>The next fight of this chapter. Between two chapters, and when something new has opened, the player looks around first.</summary>
    private StoryListEpisode? NextStage
    {
        get
        {
            var stories = StoryFunction.Mine;
            if (stories.GetNumber(stage.story_master_id) is not { storyType: StoryType.Main } here || GameModeLockFlow.IsDue)
                return null;
            var episodes = new StoryListDataHelper(stories).CreateEpisodeDataList(
                new(here.storyType, here.difficulty, here.partId, default)
            );
            return
                EpisodeRows.Next(episodes) is { isDemoStory: false } next
                && (next.number!.chapterId, next.number.difficulty) == (here.chapterId, here.difficulty)
                ? next
                : null;
        }
    }

    /// <summary>At once, with those who have just fought. Whoever has set up his party anew wants to fight with that one.</summary>
    public IEnumerator Rematch(int[] ring)
    {
        var result = BattleStartFlow.Result.CANCEL;
        yield return BattleStartFlow.SettingFlow(
            BattleStartFlow.Data.CreateStory(stage.story_master_id, isRematch: true),
            (chosen, _, _) => result = chosen
        );
        if (result != BattleStartFlow.Result.BATTLE)
        {
            yield return BattleStartFlow.Follow(root, result, stage.story_master_id);
            yield break;
        }
        var again = new StoryBattle(root, stage) { IsLevelLimit = IsLevelLimit, IsAgain = true };
        if (!PartyNow.SequenceEqual(partyBefore))
        {
            yield return again.Start();
            yield break;
        }
        var stories = StoryFunction.Mine;
        var cost = stories.GetCostStamina(stories.GetNumber(stage.story_master_id)!, stage);
        var question =
            $"{Words.Of(root.World, Texts.Str.SameParty, Words.OfFighters(root.World, ring))}\n{Words.Of(root.World, Texts.Str.UsesStamina, cost)}";
        if (IsLevelLimit)
        {
            var isSame = false;
            yield return root.Ask<StoryRematchDialog>(
                dialog => dialog.Setting(question, stage),
                dialog => (isSame, again.IsLevelLimit) = (dialog.IsYes, dialog.levelLimit.GetChecked())
            );
            if (isSame)
                yield return again.Start(ring: ring);
            yield break;
        }
        // Whoever has enough left for more tries is not asked.
        if (Items.StaminaRecoveryFlow.Held - cost >= FewTries * cost)
        {
            yield return again.Start(ring: ring);
            yield break;
        }
        var same = root.ConfirmUse(question);
        yield return same;
        yield return again.Start(ring: same.IsYes ? ring : null);
    }

    private IEnumerator GoOnLearning(BattleOutcome outcome)
    {
        while (report is { IsDone: false })
            yield return null;
        if (outcome.IsWon)
        {
            yield return new FirstTutorial(root).Resume();
            yield break;
        }
        root.ChangeInstantScene(
            "StoryList",
            () =>
            {
                root.activeScene!.SetTutorial(true, true);
                ((StoryList)root.activeScene!).Setting(stage);
            }
        );
    }

    private BattleReport<GetResultStoryBattleResponse> Report(BattleOutcome outcome, bool isTutorial)
    {
        newForm = outcome.IsWon && !isTutorial ? StoryFunction.Mine.GetNewForm(stage.story_master_id, Forms) : null;
        sceneAfter = outcome.IsWon ? StoryScenes.Of(root.World).After(stage) : Empty;
        isNewStoryClear = outcome.IsWon && !StoryFunction.Mine.IsCleared(stage.story_master_id);
        var result = outcome.Result switch
        {
            Result.Win => Won,
            Result.Lose => Lost,
            _ => Drawn,
        };
        var tasks = outcome.IsWon ? ReachedTasks(outcome) : 0;
        // The same in every attempt, so that the server knows a result that it has already taken.
        var (session, nonce) = (UserDataRoot.Instance.sessionInfo, TimeFunction.NowUnixTime);
        var report = new BattleReport<GetResultStoryBattleResponse>
        {
            Upload = done => MissionManager.Instance.BattleRequest(outcome.Manager, stage.story_master_id, done),
            Send = (pages, taken, refused) =>
                ClientRequest.Instance.GetResultStoryBattle(
                    new GetResultStoryBattleRequest(0, (byte)result, tasks, session, pages, nonce),
                    answer =>
                    {
                        Cash.Delete();
                        taken(answer);
                    },
                    refused
                ),
            Ask = root.AskToSendAgain,
        };
        if (outcome.IsDecided)
            root.Run(report.Run());
        return report;
    }

    /// <summary>One decimal digit for each task of the stage, the first one last.</summary>
    private int ReachedTasks(BattleOutcome outcome) =>
        StageTask
            .Of(stage.story_challenge_master_id)
            .Reverse()
            .Aggregate(0, (digits, task) => digits * 10 + (task.IsReached(outcome) ? 1 : 0));
}
