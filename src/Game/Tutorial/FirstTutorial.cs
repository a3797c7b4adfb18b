using Vortan.Assets.Holders;
using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Game.Battle;
using Vortan.Game.LoginBonus;
using Vortan.Game.Missions;
using Vortan.Game.Scenario;
using Vortan.Game.StartUp;
using Vortan.Game.Stories;
using Vortan.Net;
using Group = Vortan.Data.Player.UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE;

namespace Vortan.Game.Tutorial;

/// <summary>
/// A new player's way from the first battle over his first friends to his name, a chain of stages. After that he chooses for himself.
/// The server keeps the stage, and every start goes on there. Each stage's screen explains itself and calls <see cref="Finish"/> at its end.
/// </summary>
public sealed class FirstTutorial(SceneRoot root)
{
    public const int PrologueScene = 10001;
    private const int TUTORIAL1_STORY = 10010101,
        TUTORIAL2_STORY = 10010102,
        TUTORIAL3_STORY = 10010103;
    private const int TutorialDraw = 0,
        PrologueStage = 3,
        PrologueLevel = 1000;
    private const string PrologueMusic = "bgm_btl_npc_boss_a";

    private static UserData UserData => UserDataRoot.Instance.UserData;

    /// <summary>As the server counts. Somebody who has not begun stands at the first stage.</summary>
    private static Group Stored => (Group)Math.Max(1, UserData.Tutorial.GroupId);

    /// <summary>
    /// Where the player is. After the first stage of the story he needs friends, a party and a name, in this order, and nothing else: the
    /// next stages teach whoever comes to them. Some were led through those, too, and hear what follows from their victories.
    /// </summary>
    public static Group Stage =>
        Stored is < Group.STORY1 or Group.DEMO1_2E or Group.DEMO1_3E or >= Group.NAME ? Stored
        : UserData.unit.unitInfo.Count <= 1 ? Group.GASHA
        : !HasParty ? Group.PARTY
        : Group.NAME;

    /// <summary>Friends of his own stand beside the hero.</summary>
    public static bool HasParty =>
        UserData.party.partyInfo.ElementAtOrDefault(UserData.party.activePartyIndex)?.characters is [_, { characterId: > 0 }, ..];

    /// <summary>The chapter that belongs to a stage.</summary>
    private static int StoryOf(Group stage) =>
        stage switch
        {
            < Group.STORY1 => TUTORIAL1_STORY,
            < Group.STORY2 => TUTORIAL2_STORY,
            _ => TUTORIAL3_STORY,
        };

    /// <summary>A place to which the guide has led or leads now.</summary>
    public static bool HasOpened(string sceneTag) =>
        sceneTag == SceneRoot.Instance.CurrentSceneTag || sceneTag == "GachaTop" && Stage >= Group.GASHA;

    /// <summary>When the places open to which the guide has not led yet: soon after his battle.</summary>
    public static string OpensWhen(SceneRoot root, string place) =>
        Stored < Group.STORY1 ? root.OpensAfter(TUTORIAL1_STORY, place) : Words.Of(root.World, Texts.Com.OpensSoon);

    /// <summary>They are fought in the beginner's lessons, and have enough to show without words of their own.</summary>
    public static bool IsLesson(int story) =>
        story is >= TUTORIAL1_STORY and <= TUTORIAL3_STORY && UserData.Story.GetStatusData(story) is not { IsClear: true };

    /// <summary>
    /// The first opponent of the story holds back until he is beaten once. The next two answer whoever does not look, unless he has come alone.
    /// </summary>
    public static bool IsEasy(int story, int fighters) => IsLesson(story) && (story == TUTORIAL1_STORY || fighters == 1);

    /// <summary>What is told at a stage before or after its battle; -1 for nothing.</summary>
    private static int SceneOf(Group stage) =>
        DataBaseRoot.Original.story_master.GetData(StoryOf(stage)) is not { } story ? -1
        : stage is Group.DEMO1_1S or Group.DEMO1_2S or Group.DEMO1_3S ? story.before_story_demo_id
        : story.after_story_demo_id;

    private static string? MusicOf(int story) =>
        DataBaseRoot.Original.story_master.GetData(story) is { } stage
            ? DataBaseRoot.Original.story_party.GetData(stage.enemy_story_party_id)?.battle_bgm_asset_name
            : null;

    /// <summary>While the player watches a film, looks at his new friends or chooses a stage, the scene after it is brought.</summary>
    public static void PrepareStory(Group told) => AssetHolderRoot.Instance.StoryDemoLoader.Prepare(SceneOf(told));

    /// <summary>Who has finished the beginners' missions needs no guide any more, whatever was stored.</summary>
    public IEnumerator Repair()
    {
        if (
            UserData.Tutorial.isEndFirstTutorial || !UserData.Tutorial.isStepClear(UserData.TutorialData.TUTORIAL_STEP_TYPE.BEGGINER_MISSON)
        )
            yield break;
        CrashReportHelper.AddExtraData(CrashReportHelper.Tag.FirstTutorial, "2");
        yield return root.UpdateTutorialGroupProc((int)Group.TUTORUAL_END);
    }

    public IEnumerator Finish(Group stage)
    {
        yield return root.Over<UpdateTutorialFlow>(flow => flow.Setting((int)stage + 1));
        yield return Resume();
    }

    /// <summary>Passes over stages whose work is done already.</summary>
    public IEnumerator SkipDone()
    {
        using (GeneralRoot.Instance.UIRay.ActiveScope())
            while (!UserData.Tutorial.isEndFirstTutorial)
            {
                var isDone = false;
                yield return IsDone(Stored, result => isDone = result);
                if (!isDone)
                    break;
                yield return root.UpdateTutorialGroupProc((int)Stored + 1);
            }
    }

    /// <summary>Opens the screen of the present stage.</summary>
    public IEnumerator Resume()
    {
        yield return SkipDone();
        switch (Stage)
        {
            case Group.FIRST_BATTLE:
                MainDemoPlay.Play(root, PrologueScene, () => BattleStart.Run(Prologue()));
                GeneralRoot.Instance.Sounds.PrepareFight(PrologueMusic);
                break;
            case Group.DEMO1_1S or Group.DEMO_1_1E or Group.DEMO1_2E or Group.DEMO1_3E:
                var told = Stage;
                MainDemoPlay.Play(root, SceneOf(told), () => root.Run(Finish(told)));
                if (told == Group.DEMO1_1S && MusicOf(TUTORIAL1_STORY) is { } music)
                    GeneralRoot.Instance.Sounds.PrepareFight(music);
                break;
            case Group.OPENING_MOVIE:
                root.ChangeInstantScene("OpeningMovieScene");
                break;
            case Group.BATTLE1_1:
                root.ChangeInstantScene(
                    "SetupTutorialBattleScene",
                    () => ((SetupTutorialBattleScene)root.activeScene!).Setting(TUTORIAL1_STORY)
                );
                break;
            // Its page says what is free; nobody has to look for the way there.
            case Group.GASHA:
                Open("GachaTop");
                break;
            case Group.PARTY:
                Open("CharacterSelect");
                break;
            case Group.NAME:
                Open("NameInput");
                break;
            default:
                root.ChangeNewDayScene(isCheckLoginBonus: true);
                break;
        }
    }

    private void Open(string sceneTag) => root.ChangeInstantScene(sceneTag, () => root.activeScene!.SetTutorial(true, true));

    private static IEnumerator IsDone(Group stage, Action<bool> onResult)
    {
        switch (stage)
        {
            case Group.DEMO1_1S or Group.DEMO_1_1E or Group.DEMO1_2S or Group.DEMO1_2E or Group.DEMO1_3S or Group.DEMO1_3E:
                onResult(SceneOf(stage) < 0);
                break;
            case Group.BATTLE1_1 or Group.BATTLE1_2 or Group.BATTLE1_3:
                onResult(UserData.Story.GetStatusData(StoryOf(stage)) is { IsClear: true });
                break;
            case Group.GASHA:
                var isOffered = true;
                yield return ClientRequest.Instance.GetGashaInfo(answer =>
                    isOffered = answer.GashaInfoList.Exists(static info => info.GashaSeriesId == TutorialDraw)
                );
                onResult(!isOffered);
                break;
            case Group.PARTY:
                onResult(HasParty);
                break;
            // Fighters' pages explain themselves to whoever looks round.
            case Group.CHARACTER_DETAIL:
                onResult(true);
                break;
            default:
                onResult(false);
                break;
        }
    }

    /// <summary>The festival's last fight, before the wind stops.</summary>
    private BattleOrder Prologue()
    {
        var seed = root.World.Random.Next(1, int.MaxValue);
        TeamInfo Team(int id, int number) =>
            new()
            {
                name = UserData.common.name,
                randomSeed = number,
                battleCharacters = [new CharacterMasterProxy(id, PrologueLevel, 0, 0).ToSheet()],
            };
        return new BattleOrder(
            new BattleSetting
            {
                playerTeam = Team(CharacterID.TavrinZeth1_03_9003, seed),
                enemyTeam = Team(CharacterID.DessimZeth1_01_9005, ~seed & int.MaxValue),
                stage = new StageSetting(PrologueStage, false),
                mode = Mode.Tutorial,
                playerInitiative = true,
                bgmCueSheetName = PrologueMusic,
            }
        )
        {
            ReturnTag = "OpeningMovieScene",
            Prepare = () => OpeningFilm.Prepare(root.World),
        };
    }
}
