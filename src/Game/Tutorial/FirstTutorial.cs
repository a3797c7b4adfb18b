using Vortan.Assets.Holders;
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle;
using Vortan.Game.LoginBonus;
using Vortan.Game.Party;
using Vortan.Game.Scenario;
using Vortan.Game.StartUp;
using Vortan.Game.Stories;
using Group = Vortan.Data.Player.UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE;

namespace Vortan.Game.Tutorial;

/// <summary>
/// A new player's way from the first battle over three stages of the story and the first draw to the name, a chain of stages. The
/// server keeps the stage, and every start goes on there. Each stage's screen explains itself and stores the next one.
/// </summary>
public sealed class FirstTutorial(SceneRoot root)
{
    public const int TUTORIAL1_STORY = 10010101,
        TUTORIAL2_STORY = 10010102,
        TUTORIAL3_STORY = 10010103;
    private const int TutorialDraw = 0,
        PrologueStage = 3,
        PrologueLevel = 1000;
    private const float WhiteFades = .8f;
    private const string PrologueMusic = "bgm_btl_npc_boss_a";

    /// <summary>As the server counts. New players are at the first stage.</summary>
    public static Group Stage => (Group)Math.Max(1, Player.Tutorial.GroupId);

    /// <summary>The party has other fighters than the hero.</summary>
    public static bool HasParty =>
        Player.party.partyInfo.ElementAtOrDefault(Player.party.activePartyIndex)?.characters is [_, { characterId: > 0 }, ..];

    /// <summary>The chapter that belongs to a stage; where a list is shown, the one that comes next.</summary>
    private static int StoryOf(Group stage) =>
        stage switch
        {
            < Group.STORY1 => TUTORIAL1_STORY,
            < Group.STORY2 => TUTORIAL2_STORY,
            _ => TUTORIAL3_STORY,
        };

    /// <summary>What is told at a stage before or after its battle; -1 for nothing.</summary>
    private static int SceneOf(Group stage) =>
        Master.story_master.GetData(StoryOf(stage)) is not { } story ? -1
        : stage is Group.DEMO1_1S or Group.DEMO1_2S or Group.DEMO1_3S ? story.before_story_demo_id
        : story.after_story_demo_id;

    private static string? MusicOf(int story) =>
        Master.story_master.GetData(story) is { } stage
            ? Master.story_party.GetData(stage.enemy_story_party_id)?.battle_bgm_asset_name
            : null;

    /// <summary>While the player watches a film, the scene after it is brought.</summary>
    public static void PrepareStory(Group told) => AssetHolderRoot.Instance.StoryDemoLoader.Prepare(SceneOf(told));

    /// <summary>Ends the guide for players who have finished the beginners' missions, whatever was stored.</summary>
    public IEnumerator Repair()
    {
        if (Player.Tutorial.isEndFirstTutorial || !Player.Tutorial.isStepClear(UserData.TutorialData.TUTORIAL_STEP_TYPE.BEGGINER_MISSON))
            yield break;
        CrashReportHelper.AddExtraData(CrashReportHelper.Tag.FirstTutorial, "2");
        yield return root.UpdateTutorialGroupProc((int)Group.TUTORUAL_END);
    }

    /// <summary>Stores the next stage, and opens its screen.</summary>
    public IEnumerator Finish(Group stage)
    {
        yield return root.Over<UpdateTutorialFlow>(flow => flow.Setting((int)stage + 1));
        Open();
    }

    /// <summary>Passes over a stage whose work is done already, and opens the screen of the present one.</summary>
    public IEnumerator Resume()
    {
        using (GeneralRoot.Instance.UIRay.ActiveScope())
        {
            var isDone = false;
            yield return IsDone(Stage, result => isDone = result);
            if (isDone)
                yield return root.UpdateTutorialGroupProc((int)Stage + 1);
        }
        Open();
    }

    private void Open()
    {
        switch (Stage)
        {
            case Group.FIRST_BATTLE:
                BattleStart.Run(Prologue());
                break;
            case Group.OPENING_MOVIE:
                root.Open<OpeningMovieScene>();
                break;
            case Group.DEMO1_1S or Group.DEMO1_2S or Group.DEMO1_3S:
                var story = StoryOf(Stage);
                Tell(() => Fight(story, isRetry: false));
                if (MusicOf(story) is { } music)
                    GeneralRoot.Instance.Sounds.PrepareFight(music);
                break;
            case Group.BATTLE1_1 or Group.BATTLE1_2 or Group.BATTLE1_3:
                Fight(StoryOf(Stage), isRetry: true);
                break;
            case Group.DEMO_1_1E or Group.DEMO1_2E or Group.DEMO1_3E:
                var told = Stage;
                Tell(() => root.Run(Finish(told)));
                break;
            case Group.STORY1 or Group.STORY2 or Group.GASHA:
                root.Open<StoryList>(list => list.Setting(Master.story_master.GetData(StoryOf(Stage))!));
                break;
            case Group.PARTY or Group.CHARACTER_DETAIL:
                root.Open<CharacterTop>();
                break;
            case Group.NAME:
                root.Open<NameInput>();
                break;
            default:
                root.Open<LoginBonusFlow>();
                break;
        }
    }

    private void Tell(Action next)
    {
        if (SceneOf(Stage) is >= 0 and var scene)
            MainDemoPlay.Play(root, scene, next);
        else
            next();
    }

    /// <param name="isRetry">The stage of this battle has been stored already.</param>
    private void Fight(int story, bool isRetry) => root.Open<SetupTutorialBattleScene>(page => page.Setting(story, isRetry));

    private static IEnumerator IsDone(Group stage, Action<bool> onResult)
    {
        switch (stage)
        {
            case Group.BATTLE1_1 or Group.BATTLE1_2 or Group.BATTLE1_3 when Player.Story.GetStatusData(StoryOf(stage)) is { IsClear: true }:
                Saved.storyBattleCash.Delete();
                onResult(true);
                break;
            case Group.GASHA:
                var isOffered = true;
                yield return Draws.GachaFunction.GetGashaInfo(all =>
                    isOffered = all.Exists(static info => info.GashaSeriesId == TutorialDraw)
                );
                onResult(!isOffered);
                break;
            case Group.PARTY:
                onResult(HasParty);
                break;
            case Group.NAME:
                // The name comes with it.
                yield return Server.GetHomeInfo();
                onResult(Player.common.name != "");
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
                name = Player.common.name,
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
            // The battle has ended in white, which would be gone at once.
            Next = BackSceneInfo.To<OpeningMovieScene>(static _ => GeneralRoot.Instance.UIFade.SetFadeParam(Color.White, WhiteFades)),
            Prepare = () => OpeningFilm.Prepare(root.World),
        };
    }
}
