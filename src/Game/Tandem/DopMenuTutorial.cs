using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Game.Battle;
using Vortan.Game.Tutorial;
using Vortan.Matches;
using Vortan.Peer.Link;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Tandem;

/// <summary>Tandem is taught in four parts. Each of the first three leads from the stage's page through the room into a tutorial battle.</summary>
internal static class DopMenuTutorial
{
    public enum eTutorialPart
    {
        Part1,
        Part2,
        Part3Before,
        Part3After,
        Done,
    }

    private const int TUTORIAL_MAIN_CHARACTER_LEVEL = 2500,
        TUTORIAL_MAIN_CHARACTER_RANK = 4,
        TUTORIAL_COMBAT_POWER = 500_000,
        TUTORIAL_ABBILITY_BONUS = 500,
        TUTORIAL_LINK_BONUS = 1000,
        BADDY_MAIN_CHARACTER_LEVEL = 2800,
        BADDY_MAIN_CHARACTER_RANK = 4,
        BADDY_COMBAT_POWER = 800_000,
        BADDY_ABBILITY_BONUS = 600,
        BADDY_LINK_BONUS = 1200,
        BattleStage = 3;

    /// <summary>Joss, who is never in a hurry, with the title of those who have caught a giant.</summary>
    private const int BADDY_CHARACTER_ID = 13,
        BADDY_TITLE_ID = 17;
    private static readonly int[] TUTORIAL_CHARACTERS_ID = [2, 20, 10, 4, 6, 12, 18, 7, 3, 17];

    /// <summary>In the order of the parts.</summary>
    private static readonly Step[] steps = [Step.DOP_PART1, Step.DOP_PART2, Step.DOP_PART3_BEFORE, Step.DOP_PART3_AFTER];

    /// <summary>Raids have no lessons.</summary>
    public static eTutorialPart GetTutorialPart(DopType type) =>
        type == DopType.Normal && Array.FindIndex(steps, static step => !Player.Tutorial.isStepClear(step)) is >= 0 and var next
            ? (eTutorialPart)next
            : eTutorialPart.Done;

    public static bool IsTutorialDone(DopType type) => GetTutorialPart(type) == eTutorialPart.Done;

    /// <summary>The present part has been learnt.</summary>
    public static IEnumerator UpdateStep()
    {
        if (GetTutorialPart(DopType.Normal) is not eTutorialPart.Done and var part)
            yield return SceneRoot.Instance.UpdateTutorialStepProc(steps[(int)part]);
    }

    /// <summary>The party that the player has in these battles.</summary>
    public static PeerTeam GetTutorialOwnPlayerInfo() =>
        PeerTeam.ForLesson(
            Player.common.name,
            new(CharacterID.Ondri_01_9000, TUTORIAL_MAIN_CHARACTER_LEVEL, TUTORIAL_MAIN_CHARACTER_RANK, 0),
            TUTORIAL_CHARACTERS_ID,
            (TUTORIAL_COMBAT_POWER, TUTORIAL_ABBILITY_BONUS, TUTORIAL_LINK_BONUS)
        );

    public static PeerTeam GetTutorialBaddyPlayerInfo() =>
        PeerTeam.ForLesson(
            Words.Of(SceneRoot.Instance.World, Texts.Btl.Partner),
            new(BADDY_CHARACTER_ID, BADDY_MAIN_CHARACTER_LEVEL, BADDY_MAIN_CHARACTER_RANK, 0),
            [],
            (BADDY_COMBAT_POWER, BADDY_ABBILITY_BONUS, BADDY_LINK_BONUS),
            BADDY_TITLE_ID
        );

    /// <summary>The script controls all fighters, so they need no plans.</summary>
    public static BattleOrder Order(TandemMatch match)
    {
        var order = TandemBattle.Order(match.DopId, match.OwnTeam, match.PartnerTeam, match.Seed);
        var setting = order.Setting;
        var part = GetTutorialPart(match.Type);
        setting.mode = Mode.DopTutorial;
        setting.spec.modeParam = part is eTutorialPart.Part2 or eTutorialPart.Part3Before ? (int)part : 0;
        setting.stage = new StageSetting(BattleStage, false);
        foreach (var team in new[] { setting.playerTeam, setting.playerSubTeam, setting.enemyTeam })
            team.aiDataAssetName = "";
        return order;
    }
}
