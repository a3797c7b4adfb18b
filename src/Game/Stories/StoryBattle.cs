using Vortan.Api;
using Vortan.Assets.Holders;
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Game.Battle;
using Vortan.Game.Home;
using Vortan.Game.Items;
using Vortan.Game.Results;
using Vortan.Game.Scenario;
using Vortan.Game.Selection;
using Vortan.Game.Tutorial;

namespace Vortan.Game.Stories;

/// <summary>One stage of the story, from the choice of fighters to the screen after its result.</summary>
public class StoryBattle(SceneRoot root, story_master.Data stage) : Sortie<GetResultStoryBattleResponse>(root)
{
    private const int None = -1,
        PartySize = 6;

    private avatar_form_change.Data? newForm;
    private bool isFirstClear,
        isHomeNext;

    /// <summary>The scene after a victory. Once the server has the result, the stage counts as told.</summary>
    private int sceneAfter = None;

    public story_master.Data Stage => stage;

    /// <summary>The stage's allies are a partner team, played by the computer.</summary>
    public bool HasPartner => StoryFunction.GetSpecialBattleType(stage) == StoryFunction.SpecialBattleType.DopAI;

    /// <summary>Fighters above the stage's level limit sink to it.</summary>
    public bool IsLevelLimit { get; init; }

    private static UserData.Party.PartyInfo Party => Player.party.partyInfo[Player.party.activePartyIndex];

    /// <summary>The party, as far as the stage admits it.</summary>
    public PartyMember[] Members =>
        [
            .. Party
                .ToDraft()
                .Members.Where(static member => !member.IsEmpty)
                .Take(stage.party_entry_person_limit < 0 ? PartySize : stage.party_entry_person_limit),
        ];

    /// <summary>The party as the stage's limits leave it.</summary>
    public CharacterMasterProxy[] Fighters
    {
        get
        {
            CharacterMasterProxy[] fighters = [.. Members.Select(static member => PartyFighters.Own(member.Fighter, member.Pieces))];
            foreach (var fighter in fighters)
                if (IsLevelLimit)
                    fighter.ApplyLimitedBattle(OriginalMasterCharacter.SynchronizationType.LevelLimit, stage.story_master_id);
            return fighters;
        }
    }

    public StoryFunction.SortieData? Conditions => StoryFunction.Mine.GetSortieData(stage.story_master_id, OwnStories.FightersOf(Party));

    public RingChoice Choice =>
        new(
            [.. Members.Select(static member => member.Fighter)],
            [.. Allies.Select(static row => (int)row.base_character_id)],
            stage.battle_entry_person_limit,
            Conditions?.ForceCharaList,
            Conditions is not { IsOtherFree: false }
        );

    /// <summary>The opponents of a stage in their order: a boss comes last, other leaders first.</summary>
    public static IEnumerable<story_character_master.Data> OpponentsOf(story_master.Data stage) => MembersOf(stage.enemy_story_party_id);

    public IEnumerable<story_character_master.Data> Opponents => OpponentsOf(stage);

    /// <summary>Fighters lent to the player by the stage.</summary>
    public static IEnumerable<story_character_master.Data> AlliesOf(story_master.Data stage) => MembersOf(stage.ally_story_party_id);

    public IEnumerable<story_character_master.Data> Allies => AlliesOf(stage);

    /// <summary>Those in the first places, as the others never fight.</summary>
    private static IEnumerable<story_character_master.Data> MembersOf(int storyPartyId) =>
        Master.story_party.GetData(storyPartyId) is not { } party
            ? []
            : party
                .story_party_story_characters_id.Take(PartyDraft.InRing)
                .Where(static id => id > 0)
                .Select(static id => Master.story_character_master.GetData(id))
                .OfType<story_character_master.Data>();

    /// <summary>The scene before the fight, then the choice of fighters.</summary>
    public void Begin()
    {
        var scenes = StoryScenes.Of(Root.World);
        // Holds for further battles there, too, although the stage may be cleared by then.
        scenes.Choose(stage.story_master_id, scenes.IsPlayDemo(stage.story_master_id));
        if (scenes.Before(stage) is >= 0 and var scene)
            MainDemoPlay.Play(Root, scene, Choose);
        else
            Choose();
    }

    /// <summary>The page on which the player chooses fighters.</summary>
    public void Choose() => Root.Open<Select6_3>(page => page.Setting(this));

    /// <summary>The player's fighters as they will stand in the ring.</summary>
    public TeamInfo TeamOf(IEnumerable<int>? ring = null, int seed = 1, int most = PartySize) =>
        TeamBuilder.Own(
            Members,
            new TeamTerms(
                seed,
                IsLevelLimit ? OriginalMasterCharacter.SynchronizationType.LevelLimit : OriginalMasterCharacter.SynchronizationType.None,
                stage.story_master_id,
                Favours: StageFavour.OfStory(stage.story_master_id)
            ),
            ring,
            most
        );

    /// <summary>Asks the server for the battle, keeps it, and leads into the ring. Ends without a fight when the server refuses.</summary>
    /// <param name="ring">The player's fighters in their order; the first ones of the party when it is left out.</param>
    public virtual IEnumerator Start(int[]? ring = null)
    {
        var stories = StoryFunction.Mine;
        var stamina = Root.NeedStamina(
            stories.GetNumber(stage.story_master_id) is { } number ? stories.GetCostStamina(number, stage) : stage.consumption_stamina
        );
        yield return stamina;
        if (!stamina.IsYes)
            yield break;
        ring ??= Choice.Default;
        var isOpen = false;
        yield return Open(ring, () => isOpen = true);
        if (!isOpen)
            yield break;
        var setting = SettingOf(ring, Allies);
        yield return Keep(setting);
        if (Root.activeScene is Select6_3 page)
            yield return BattleStart.Pause(page.Leave);
        Resume(setting);
    }

    /// <summary>Allies of the stage need no leave of the server.</summary>
    protected IWait Open(int[] ring, Action onOpen)
    {
        int At(int place) => place < ring.Length ? ring[place] : None;
        return Server.PlayStoryBattle(
            new PlayStoryBattleRequest(
                0,
                stage.story_master_id,
                (byte)Party.id,
                At(0),
                At(1),
                At(2),
                At(3),
                At(4),
                At(5),
                0,
                0,
                TimeFunction.NowUnixTime
            ),
            _ => onOpen()
        );
    }

    protected BattleSetting SettingOf(int[] ring, IEnumerable<story_character_master.Data> allies)
    {
        var seed = Root.World.Random.Next(1, int.MaxValue);
        // Where the hero finds a new form, she takes it in the fight. Only a victory lets her keep it.
        var look = Player.unit.avatarInfo;
        var change = StoryFunction.Mine.GetFormBattle(stage.story_master_id, look.GetFormIds());
        var isStaged = change != null && ring.Contains(CharacterID.Ondri_01_9000);
        if (change is { } found)
            look.UpdateFormId(found.Form);
        var setting = new BattleSetting
        {
            playerTeam = TeamOf(isStaged ? InOrder(ring, change!.Value.Staging) : ring, seed),
            enemyTeam = TeamBuilder.Npc(NpcTable.Story, Opponents.Select(Npc), new TeamTerms(~seed & int.MaxValue)),
            mode =
                isStaged ? Mode.Demo
                : HasPartner ? Mode.DopStory
                : Mode.Story,
            playerInitiative = true,
            spec =
            {
                isLevelLimit = IsLevelLimit,
                modeParam = change?.Staging ?? 0,
                isPlayDemo = StoryScenes.Of(Root.World).IsPlayDemo(stage.story_master_id),
            },
        };
        if (change != null)
        {
            look.RevertFormId();
            BeginAsKnown(setting.playerTeam.battleCharacters, look.FormId);
        }
        StoryFunction.ApplyStoryBattleSetting(stage.story_master_id, setting);
        var guests = TeamBuilder.Npc(
            NpcTable.Story,
            allies.Select(Npc),
            // A partner fights in a team of their own, for which the stage does nothing.
            new TeamTerms(seed, Favours: HasPartner ? null : StageFavour.OfStory(stage.story_master_id))
        );
        if (HasPartner)
        {
            guests.aiDataAssetName = PartnerPlan;
            setting.playerSubTeam = guests;
        }
        else
            setting.playerTeam.battleCharacters.AddRange(guests.battleCharacters);
        return setting;
    }

    private string PartnerPlan =>
        Master.story_party.GetData(stage.ally_story_party_id)?.story_party_ai_asset_name
            is { } plan
                and not ("" or "-1" or "null" or "none")
            ? plan
            : AiData.AutoMode;

    private static (int Id, int FormId) Npc(story_character_master.Data row) => (row.story_character_id, row.form_id);

    /// <summary>The hero comes in as the story has just shown her, so that one sees her change.</summary>
    private static void BeginAsKnown(List<FighterSheet> ring, int worn)
    {
        var hero = ring.FindIndex(static fighter => fighter.character_id == CharacterID.Ondri_01_9000);
        if (hero >= 0)
            ring[hero] = ring[hero] with { body_form_id = Master.avatar_form_change.GetData(worn)?.next_form_id ?? 0 };
    }

    /// <summary>The hero begins, or comes in for the first fighter.</summary>
    private static int[] InOrder(int[] ring, int staging)
    {
        const int ComesIn = 0;
        List<int> order = [.. ring.Where(static fighter => fighter != CharacterID.Ondri_01_9000)];
        order.Insert(staging == ComesIn ? Math.Min(1, order.Count) : 0, CharacterID.Ondri_01_9000);
        return [.. order];
    }

    /// <summary>Fights a battle that the server has opened, also one that was interrupted.</summary>
    public void Resume(BattleSetting setting)
    {
        var scenes = StoryScenes.Of(Root.World);
        if (setting.spec.isPlayDemo is { } isTold)
            scenes.Choose(stage.story_master_id, isTold);
        if (!scenes.IsPlayDemo(stage.story_master_id))
            (setting.spec.introDemoId, setting.spec.outroDemoId) = (StoryScenes.None, StoryScenes.None);
        // A battle beside a partner begins again when it was interrupted.
        Fight(OrderOf(setting) with { Recorder = HasPartner ? null : Recorder });
    }

    protected BattleOrder OrderOf(BattleSetting setting) =>
        new(setting)
        {
            About = (dialog, battle) => dialog.Setting(stage, battle),
            Prepare = () =>
                Podium.Prepare(Root.World, setting.playerTeam.battleCharacters.Select(static fighter => (int)fighter.character_id)),
        };

    protected override BackSceneInfo ResultPage(BattleOutcome outcome) =>
        BackSceneInfo.To<BattleResultStory>(page =>
        {
            AssetHolderRoot.Instance.StoryDemoLoader.Prepare(sceneAfter);
            page.Setting(stage, Outcome!, Report!, Leave, isFirstClear, newForm);
        });

    protected override int MissionStage => stage.story_master_id;
    protected override bool IsForMissions => Player.Tutorial.isEndFirstTutorial;

    /// <summary>An interrupted battle was taken up at home, and leads back there.</summary>
    private static bool IsResumed => Cash.retryCount > 0;

    protected override BackSceneInfo WayBack(BattleOutcome outcome)
    {
        if (IsResumed)
            return BackSceneInfo.Home;
        if (StoryFunction.Mine.GetNumber(stage.story_master_id) is { } number)
        {
            if (StoryFunction.Mine.GetIsSelectionStory(number))
                return BackSceneInfo.To<SelectionStory>(map => map.Setting(number.partId, number.difficulty));
            if (new QRCodeStoryFunction(StoryFunction.Mine).IsActivePreRelease(stage.story_master_id))
                return BackSceneInfo.To<QRCodeStoryList>(list => list.Setting(number));
        }
        return BackSceneInfo.To<StoryList>(list => list.Setting(stage));
    }

    protected override void Decide(BattleOutcome outcome)
    {
        if (Report != null)
            return;
        if (stage.story_clear1_id == (int)StageGoal.FightToTheEnd)
            outcome = outcome with { Result = Result.Win };
        newForm = outcome.IsWon ? StoryFunction.Mine.GetNewForm(stage.story_master_id, Player.unit.avatarInfo.GetFormIds()) : null;
        sceneAfter = outcome.IsWon ? StoryScenes.Of(Root.World).After(stage) : None;
        isFirstClear = outcome.IsWon && !StoryFunction.Mine.IsCleared(stage.story_master_id);
        PlayerEvents.Current.Raise(new StoryFought(stage.story_master_id, IsLost: outcome.Result == Result.Lose));
        isHomeNext = IsResumed;
        base.Decide(outcome);
    }

    protected override void GiveUp(BattleOutcome outcome)
    {
        // The list of stages is about to show the player a new mode.
        if (!IsResumed && GameModeLockFlow.IsDueAfter(stage.story_master_id))
            Root.General.promotingPurchases.SetPurchasesEnable(false);
        base.GiveUp(outcome);
    }

    protected override Func<int, Action<GetResultStoryBattleResponse>, Func<GetResultStoryBattleResponse, bool>, IWait> Request(
        BattleOutcome outcome
    )
    {
        var (session, nonce, result, tasks) = (
            UserDataRoot.Instance.sessionInfo,
            TimeFunction.NowUnixTime,
            outcome.Result switch
            {
                Result.Lose => 0,
                Result.Win => 1,
                _ => 2,
            },
            outcome.IsWon ? ReachedTasks(outcome) : 0
        );
        return (pages, taken, refused) =>
            Server.GetResultStoryBattle(new GetResultStoryBattleRequest(0, (byte)result, tasks, session, pages, nonce), taken, refused);
    }

    /// <summary>One decimal digit for each task of the stage, the first one last.</summary>
    private int ReachedTasks(BattleOutcome outcome) =>
        StageTask
            .Of(stage.story_challenge_master_id)
            .Reverse()
            .Aggregate(0, (digits, task) => digits * 10 + (task.IsReached(outcome) ? 1 : 0));

    /// <summary>From the result page to the scene after the victory and on, or into the same battle again.</summary>
    protected virtual IEnumerator Leave(bool isAgain)
    {
        if (isAgain)
            yield return Rematch();
        else if (sceneAfter >= 0)
            MainDemoPlay.Play(Root, sceneAfter, OpenNext);
        else
            OpenNext();
    }

    private void OpenNext()
    {
        if (GameModeLockFlow.IsDueAfter(stage.story_master_id))
        {
            Root.General.promotingPurchases.SetPurchasesEnable(false);
            Root.Open<StoryList>(static list => list.SettingMainStoryLatest());
        }
        else if (isHomeNext)
            Root.ComeHome();
        else
            Root.OpenAfterBattle(stage, isFirstClear, IsLevelLimit);
    }

    /// <summary>With the same fighters, or after a new choice.</summary>
    private IEnumerator Rematch()
    {
        var (result, isLevelLimit) = (BattleStartFlow.Result.CANCEL, false);
        yield return BattleStartFlow.SettingFlow(
            BattleStartFlow.Data.CreateStory(stage.story_master_id, isRematch: true, isLevelLimit: IsLevelLimit),
            flow => (result, isLevelLimit) = (flow.result, flow.isLevelLimit)
        );
        if (result != BattleStartFlow.Result.BATTLE)
            yield break;
        var again = new StoryBattle(Root, stage) { IsLevelLimit = isLevelLimit };
        var same = Root.Confirm(Texts.Str.SameParty);
        yield return same;
        if (same.IsYes)
            yield return again.Start([
                .. Outcome!
                    .Manager.playerTeam.teamInfo.battleCharacters.Where(static fighter => !fighter.isNpcChara)
                    .Select(static fighter => (int)fighter.character_id),
            ]);
        else
            again.Choose();
    }
}
