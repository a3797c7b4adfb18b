using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Record;
using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Game.Stories;

namespace Vortan.Game.Battle;

/// <summary>How a battle ended, for its caller.</summary>
/// <param name="Manager">The battle itself, with its teams and their statistics.</param>
public sealed record BattleOutcome(Result Result, bool IsAborted, int Seconds, BattleManager Manager)
{
    public bool IsWon => Result == Result.Win;

    /// <summary>False when the player gave up or the battle was cut off: then it counts for nothing.</summary>
    public bool IsDecided => Result != Result.Undecided;
}

public sealed record BattleOrder(BattleSetting Setting)
{
    /// <summary>The screen that follows; the one before the battle when null.</summary>
    public BackSceneInfo? Next { get; init; }

    /// <summary>The same, where it depends on the outcome. The screen is set up after <see cref="OnEnd"/>.</summary>
    public Func<BattleOutcome, BackSceneInfo>? Way { get; init; }

    /// <summary>The screen behind which everything is made ready.</summary>
    public string LoadingTag { get; init; } = "BeforeBattleLoad";

    /// <summary>Large words on that screen, or whose card stands there. Otherwise it is the player's fighter.</summary>
    public string LoadingWords { get; init; } = "";
    public int? LoadingFighter { get; init; }

    /// <summary>Called when the fighters enter the ring.</summary>
    public Action<BattleScene>? OnBegin { get; init; }

    /// <summary>Called as soon as the outcome is known, before the result is shown: leaving then doesn't lose a victory.</summary>
    public Action<BattleOutcome>? OnDecided { get; init; }

    /// <summary>Called while the next screen is still covered.</summary>
    public Action<BattleOutcome>? OnEnd { get; init; }

    /// <summary>Loads what the next screen needs. The winners celebrate until it is ready.</summary>
    public Func<IEnumerator>? Prepare { get; init; }

    /// <summary>The victory's music plays after every outcome.</summary>
    public bool EndsInTriumph { get; init; }

    /// <summary>Without a result page the results' music doesn't begin, as the next page would cut it off after two seconds.</summary>
    public bool HasResultPage { get; init; } = true;

    /// <summary>Tells the dialog of a resting battle what it is about, and how the battle stands.</summary>
    public Action<StoryBattlePauseDialog, BattleManager>? About { get; init; }

    /// <summary>Its battle is over; another one needs an order of its own.</summary>
    public bool IsFought { get; set; }

    /// <summary>The line to another player, who plays the other side. If that player leaves, the plan of the team continues.</summary>
    public IBattleLink? Link { get; init; }

    /// <summary>Against another player.</summary>
    public bool CanGiveUp { get; init; } = true;

    /// <summary>
    /// The other player is gone before the battle has begun: names the place that follows. The first argument says whether
    /// the own line broke, the second whether the other player only stopped loading.
    /// </summary>
    public Func<bool, bool, BackSceneInfo>? OnLost { get; init; }

    /// <summary>Something that the battle needs could not be loaded: names the place that follows.</summary>
    public Func<BackSceneInfo>? OnNotLoaded { get; init; }

    /// <summary>Keeps what happens, so that the battle survives the end of the program.</summary>
    public BattleRecorder? Recorder { get; init; }
}

/// <summary>
/// The way into a battle from any screen:
/// <code>BattleStart.Run(new BattleOrder(setting) { Next = BackSceneInfo.Home, OnEnd = outcome => … });</code>
/// </summary>
public static class BattleStart
{
    private const int PracticeLevel = 100;
    private const float PauseBeforeBattle = 1.5f;

    /// <summary>What a page has to let its teams leave, at the end of the pause.</summary>
    public const float LeaveTime = .35f;

    /// <summary>The music goes on to its last part. The servers have begun the battle already, so the page must not be left.</summary>
    /// <param name="leave">Begins the movement with which the page ends.</param>
    public static IEnumerator Pause(Action? leave = null)
    {
        var general = GeneralRoot.Instance;
        using (general.UIRay.ActiveScope())
        {
            general.Sounds.SetNextBlock(1);
            yield return Wait.Seconds(PauseBeforeBattle - LeaveTime);
            leave?.Invoke();
            yield return Wait.Seconds(LeaveTime);
        }
    }

    public static SceneRequest Run(BattleOrder order)
    {
        var screens = SceneRoot.Instance;
        // Both teams need a plan: for AUTO, and so that opponents don't just stand there. Lessons play by their script, and a dummy stands.
        if (order.Setting.mode is not (Mode.Tutorial or Mode.DopTutorial))
        {
            if (order.Setting.playerTeam.aiDataAssetName == "")
                order.Setting.playerTeam.aiDataAssetName = AiData.AutoMode;
            if (order.Setting.enemyTeam.aiDataAssetName == "" && order.Setting.mode is not (Mode.ArtsPreview or Mode.Trial))
                order.Setting.enemyTeam.aiDataAssetName = AiData.Sparring;
        }
        screens.World.AddService(
            order.Next != null || screens.activeScene is not { } page ? order : order with { Next = new(page.sceneTag) }
        );
        return screens.ChangeScene(order.LoadingTag);
    }

    /// <summary>
    /// The battle that was ordered, or else a friendly one that leads back to the previous screen.
    /// </summary>
    public static BattleOrder Next(World world)
    {
        if (world.FindService<BattleOrder>() is { IsFought: false } order)
            return order;
        order = Practice(world) with { Next = SceneRoot.Instance.beforeSceneTag is "" ? null : new(SceneRoot.Instance.beforeSceneTag) };
        world.AddService(order);
        return order;
    }

    /// <summary>A friendly battle between equally strong fighters, used without an order.</summary>
    public static BattleOrder Practice(World world, int size = 3)
    {
        var others = DataBaseRoot
            .Instance.MasterData.ReleaseCharacterProperyList.Select(static row => row.character_id)
            .Where(static id => id != CharacterID.Ondri_01_9000);
        int[] chosen = [CharacterID.Ondri_01_9000, .. others.OrderBy(_ => world.Random.Next())];
        return Between(chosen[..size], chosen[size..(size * 2)], world.Random.Next(1, 1 << 30));
    }

    public static BattleOrder Between(int[] own, int[] others, int seed, int stage = 0) =>
        new(
            new BattleSetting
            {
                playerTeam = Team(own, seed),
                enemyTeam = Team(others, ~seed & int.MaxValue, AiData.Sparring),
                mode = Mode.Ranker,
                playerInitiative = true,
                stage = new StageSetting(stage, false),
                winLossCondition = SWinLossCondition.AllKill(SWinLossCondition.TimeUpJudgement.SentDamage),
                hasIntroAction = true,
            }
        );

    /// <summary>The first of the team shows the arts on a target made of straw.</summary>
    public static BattleOrder Show(FighterSheet[] team, ArtsPreviewModeParam arts, World world)
    {
        var seed = world.Random.Next(1, int.MaxValue);
        var dummy = new CharacterMasterProxy(CharacterID.Dummyman_01_9999, team[0].level, 0, 0).ToSheet();
        return new(
            new BattleSetting
            {
                playerTeam = new() { randomSeed = seed, battleCharacters = [.. team] },
                enemyTeam = new() { randomSeed = ~seed & int.MaxValue, battleCharacters = [dummy] },
                mode = Mode.ArtsPreview,
                playerInitiative = true,
                spec = { modeParam = (int)arts },
            }
        )
        {
            LoadingTag = "BeforePreviewLoad",
        };
    }

    private static TeamInfo Team(int[] people, int seed, string plan = AiData.AutoMode) =>
        new()
        {
            randomSeed = seed,
            battleCharacters = [.. people.Select(Sheet)],
            aiDataAssetName = plan,
        };

    private static FighterSheet Sheet(int id) => new CharacterMasterProxy(id, PracticeLevel, rank: 0, plentyRank: 0).ToSheet();
}
