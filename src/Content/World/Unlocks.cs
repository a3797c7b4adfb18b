using Vortan.Rules.Master;
using Action = Vortan.Data.Player.UserData.TutorialData.UNLOCK_ACTION;
using Condition = Vortan.Data.Player.UserData.TutorialData.UNLOCK_CONDITION;
using Mode = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Content.World;

/// <summary>What opens when.</summary>
internal static class Unlocks
{
    internal const int CrewLevel = 8;

    /// <param name="Announced">The player hears of it, and can go there at once. One victory opens one such thing.</param>
    /// <param name="Quiet">Belongs to it, or is found on the way.</param>
    private sealed record Opening(Condition Condition, int Param, Mode? Announced, params Mode[] Quiet);

    /// <summary>
    /// A first hour has five or six fights, and each one opens a mode or leads to the one that the last fight opened.
    /// First come clothes, an event and other players. Boards and equipment open with the end of the lessons in 1-3, where the first
    /// missions and the guide lead. Modes that pay over several days open at the end of the first chapter, and those that need strong
    /// fighters at the end of the second.
    /// </summary>
    private static readonly Opening[] plan =
    [
        // Until then only the newest stage can be played, and a second try at the first one does no harm.
        After(1, 1, null, Mode.ARCHIVE),
        After(1, 2, Mode.AVATOR_CUSTOMIZE),
        After(
            1,
            3,
            null,
            Mode.SOUL_BOOST,
            Mode.EQUIP_CHANGE,
            Mode.EQUIP_LIST,
            Mode.EQUIP_POWER_UP,
            // The lesson at the workbench opens this book.
            Mode.EQUIP_ARCHIVE,
            Mode.FRIEND_LIST,
            Mode.STORY_ARCHIVE,
            Mode.OBSOLETE_SOUL_BOOST
        ),
        After(1, 4, Mode.EVENT_STORY_BONUS, Mode.LEGACY_EVENT_STORY),
        After(1, 5, Mode.PVP_BATTLE, Mode.PVP),
        After(1, 7, Mode.TRAINING_NORMAL, Mode.TRAINING_EVENT),
        After(1, 8, Mode.DISPATCH),
        // The hero's first other form has a moment of its own.
        After(2, 1, null, Mode.AVATOR_FORMSELECT),
        After(2, 3, Mode.TOTAL_BATTLE, Mode.EVENT_STORY_CHALLENGE),
        After(2, 5, Mode.PVP_RATING_MATCH),
        // Some of the special events are for two.
        After(2, 7, Mode.DOP, Mode.EVENT_STORY_SPECIAL, Mode.EVENT_STORY_ORIGINAL),
        After(3, 1, Mode.EQUIP_SYNTHETIC),
        new(Condition.CHARA_AWAKEN, 0, Mode.PLENTY),
        // The menu marks it: it opens between two victories.
        new(Condition.ZLEVEL, CrewLevel, null, Mode.CARGO),
        // Home itself asks which way the voyage shall go.
        new(Condition.MISSION, Missions.FirstFlight, null, Mode.MISSION_PLAN),
    ];

    private static Opening After(int chapter, int episode, Mode? announced, params Mode[] quiet) =>
        new(Condition.STORY, Stories.Stage(chapter, episode), announced, quiet);

    /// <summary>The rows stand in the order of their numbers. What opens early is told first.</summary>
    public static void AddTo(OriginalMasterData master)
    {
        master.game_mode_introduction.data.AddRange(
            plan.Index()
                .SelectMany(static step =>
                    step.Item.Quiet.Select(mode => Row(mode, step.Item, step.Index, HowToFind(mode)))
                        .Concat(step.Item.Announced is { } mode ? [Row(mode, step.Item, step.Index, Action.MODECHANGE_NONE)] : [])
                )
                .OrderBy(static row => row.game_mode_id)
        );
    }

    /// <summary>The hero's first other form comes with a lesson, which opens them.</summary>
    private static Action HowToFind(Mode mode) => mode == Mode.AVATOR_FORMSELECT ? Action.MODECHANGE_FORCE : Action.POPUP_NONE;

    private static game_mode_introduction.Data Row(Mode mode, Opening opening, int step, Action action) =>
        new()
        {
            game_mode_id = (int)mode,
            // With the first kind of events open events as a whole.
            game_mode_name_id = (int)(mode == Mode.EVENT_STORY_BONUS ? Mode.LEGACY_EVENT_STORY : mode),
            unlock_condition = (short)opening.Condition,
            mode_unlock_param = opening.Param,
            unlock_type = (short)action,
            priority = (short)(plan.Length - step),
            restore_param = opening.Param,
        };
}
