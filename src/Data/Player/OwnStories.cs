/*
 * Answers the questions that the rules of stories ask about this player. Mine builds a
 * StoryFunction from the master tables, a Facts object over the user data and the time of the
 * call. Facts turns stored records into the small types of the rules when it is asked, so it holds
 * no copy apart from the seen stages. FightersOf and Describe turn the player's units into
 * fighters in the same way, for a party and for the whole roster.
 */
using Vortan.Api;
using Vortan.Core;
using Vortan.Data.Characters;
using Vortan.Engine;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;
using Period = Vortan.Rules.Period;

namespace Vortan.Data.Player;

/// <summary>The rules of stories for this player, now and in the player's language.</summary>
public static class OwnStories
{
    extension(StoryFunction)
    {
        /// <summary>Get it again for each list or press: the answers are only valid now.</summary>
        public static StoryFunction Mine =>
            new(StoryTables.Of(Here.Master), new Facts(UserDataRoot.Instance), TimeFunction.NowUnixTime)
            {
                Dictionary = World.Current.FindService<LanguageMasterData>(),
                LatestMainStory = Here.Player.Story.StoryTopInfoResponse?.LatestMainStoryInfo,
                DateText = static date => TimeFunction.GetString(date, isJSTString: true),
            };
    }

    /// <summary>A party as conditions of stages judge it.</summary>
    public static IReadOnlyList<StoryFighter> FightersOf(UserData.Party.PartyInfo party) =>
        [
            .. party
                .characters.Select(static member => Here.Player.unit.GetUnit(member.characterId))
                .OfType<UserData.UserUnit.UnitInfo>()
                .Select(Describe),
        ];

    public static StoryFighter Describe(UserData.UserUnit.UnitInfo unit) =>
        new(unit.id, unit.level, CharacterParameterGenerator.GetPlentyRank(unit));

    private sealed class Facts(UserDataRoot root) : IStoryFacts
    {
        /// <summary>
        /// Filled at the first call of HasSeen and kept as long as this object. A stage seen after
        /// that shows up with the next object that Mine makes.
        /// </summary>
        private HashSet<int>? seen;

        /// <summary>
        /// Null means that there is no record of the stage, which differs from a record that isn't
        /// cleared.
        /// </summary>
        public StageStatus? StatusOf(int stage) =>
            root.UserData.Story.GetStatusData(stage) is { } record
                ? new(record.IsClear, record.ClearCountToday, record.ClearCountTotal, record.ChallengeClearList)
                : null;

        public IReadOnlyList<StoryInfo> StoryInfosOf(StoryType type) => root.UserData.Story.GetStoryInfoList(type);

        public bool IsModeOpen(int gameMode) => root.UserData.Tutorial.isGameModeUnlockClear((UserData.TutorialData.UNLOCK_TYPE)gameMode);

        /// <summary>
        /// The first key with this item id counts, even if its period is over; judging the dates is
        /// left to the caller.
        /// </summary>
        public Period? KeyOf(int item) =>
            root.UserData.Item.UnlockItems.Find(key => key.ItemId == item) is { } key ? new(key.BeginDate, key.EndDate) : null;

        public IEnumerable<StoryFighter> Fighters => root.UserData.unit.unitInfo.Select(Describe);

        public bool HasSeen(int stage) => (seen ??= [.. root.localSaveData.newParam.storyIds]).Contains(stage);
    }
}
