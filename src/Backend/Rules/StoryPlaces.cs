using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;
using Period = Vortan.Rules.Period;

namespace Vortan.Backend.Rules;

/// <summary>Asks the rules of stories for the player whose turn it is.</summary>
internal static class StoryPlaces
{
    private const int Challenges = 7;

    /// <summary>Get it again after the turn has changed something: the answers are only valid now.</summary>
    public static StoryFunction Stories(this Turn turn) => new(StoryTables.Of(turn.Master), new Facts(turn), turn.Now);

    public static int ClearsToday(this Turn turn, StageRecord record) => record.Day == turn.Day ? record.ClearsToday : 0;

    /// <summary>One sign for each challenge, the first one last.</summary>
    public static string Signs(int challenges) => Convert.ToString(challenges, 2).PadLeft(Challenges, '0');

    public static StoryFighter Describe(this Turn turn, CharacterInfo fighter) =>
        new(fighter.CharacterId, turn.LevelAt(fighter.CharacterId, fighter.CharaExp), turn.AwakeningOf(fighter));

    private sealed class Facts(Turn turn) : IStoryFacts
    {
        private readonly Dictionary<StoryType, List<StoryInfo>> infos = [];

        public StageStatus? StatusOf(int stage) =>
            turn.Player.Stories.Records.TryGetValue(stage, out var record)
                ? new(record.Clears > 0, turn.ClearsToday(record), record.Clears, Signs(record.Challenges))
                : null;

        public IReadOnlyList<StoryInfo> StoryInfosOf(StoryType type)
        {
            if (!infos.TryGetValue(type, out var found))
                infos.Add(type, found = turn.Stories().GetOpenStoryInfos(type, turn.Held));
            return found;
        }

        /// <summary>Clients open a mode when they have introduced it, which follows what is asked here.</summary>
        public bool IsModeOpen(int gameMode)
        {
            const int byStory = 1;
            var row = turn.Master.game_mode_introduction.Rows(gameMode).FirstOrDefault();
            return row is not { unlock_condition: byStory } || StatusOf(row.mode_unlock_param) is { IsClear: true };
        }

        public Period? KeyOf(int item) => turn.Held(Category.CONTENTS_TRIGGER_KEY, item) > 0 ? Period.Always : null;

        public IEnumerable<StoryFighter> Fighters => turn.Player.Fighters.All.Select(turn.Describe);
    }
}
