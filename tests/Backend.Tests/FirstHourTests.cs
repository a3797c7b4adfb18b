/*
 * Plays the opening story stages over a real connection as a new account and gathers the item
 * categories of the rewards. When a category turns up for the first time, StoryFunction is asked
 * whether the player has a use for it, with facts that Told draws from the stages the server
 * reports as cleared. The offers of the medal shop pass the same check after the last battle. The
 * test holds when nothing came too early and the battles brought few kinds.
 */
using Vortan.Api;
using Vortan.Backend;
using Vortan.Backend.Players;
using Vortan.Content;
using Vortan.Data.Master;
using Vortan.Rules.Stories;
using Category = Vortan.Data.Master.ItemCategory.Type;

namespace Vortan.Tests;

/// <summary>A new player gets to know one thing after the other: what comes in his first hour is of few kinds, and he has a use for each.</summary>
public sealed class FirstHourTests
{
    /// <summary>
    /// Five stages fought four times each make 20 battles, after which the rewards may span at most
    /// 5 categories.
    /// </summary>
    private const int Victories = 5,
        Repeats = 4,
        MostKinds = 5;

    [Fact]
    public async Task NothingComesBeforeThePlaceThatTakesIt()
    {
        var folder = Directory.CreateTempSubdirectory("backend");
        var clock = new StoppedClock();
        var content = Orivane.Create(new ContentPack());
        // Built by hand because Harbour.Open brings the small world, while this test needs the
        // real content. With isGuest false the harbour deletes the folder when it is disposed.
        await using var harbour = new Harbour(
            await Servers.Start(
                new()
                {
                    Content = content,
                    Folder = folder.FullName,
                    Start = StartProfile.New,
                    Clock = clock,
                }
            ),
            content,
            clock,
            folder,
            isGuest: false
        );
        using var client = harbour.Create();
        // The nonce rises with each battle command: the first battle uses 1 and 2, the second 3
        // and 4.
        var (nonce, kinds, early) = (1, new HashSet<Category>(), new List<string>());
        foreach (var stage in content.Master.story_main.data.Take(Victories).Select(static row => row.story_master_normal_id))
            for (var repeat = 0; repeat < Repeats; repeat++)
            {
                // The clock stands by itself, so game time passes only here: 200 minutes over the
                // 20 battles.
                clock.Now += TimeSpan.FromMinutes(10);
                var battle = client.Ask(new PlayStoryBattleRequest(0, stage, 0, 9000, -1, -1, -1, -1, -1, 0, 0, nonce++));
                var result = client.Ask(new GetResultStoryBattleRequest(0, 1, 0, battle.SessionInfo, 0, nonce++));
                // Add is true only for a category not seen before, so a later repeat is not judged
                // again. The check comes after the result, when a stage just won can already count
                // as cleared.
                foreach (
                    var type in result
                        .StoryBattleFirstReward.Rewards.Concat(result.StoryBattleBasicReward.Rewards)
                        .Select(static reward => (Category)reward.Item.CategoryId)
                )
                    if (kinds.Add(type) && !IsOfUse(type))
                        early.Add($"{type} after {stage}");
                // Nobody opens the page of equipment and finds nothing there.
                Assert.Equal(IsOfUse(Category.EQUIPMENT), kinds.Contains(Category.EQUIPMENT));
            }
        // Offers are judged by what is cleared after all battles, and they do not enter kinds, so
        // they leave the count below alone.
        foreach (var offer in client.Ask(new GetMedalShopItemListRequest(0, 1)).MedalShopItemList)
            if (!IsOfUse((Category)offer.ItemType))
                early.Add($"{(Category)offer.ItemType} at a stall");
        Assert.Empty(early);
        Assert.True(kinds.Count <= MostKinds, string.Join(' ', kinds));

        // Asks the server anew on each call, because the set of cleared stages grows while the
        // loop runs.
        bool IsOfUse(Category type)
        {
            var cleared = client
                .Ask(new GetStoryModeStatusRequest(0, 1))
                .StoryModeStatusList.Where(static record => record.ClearCountTotal > 0)
                .Select(static record => record.StoryMasterId)
                .ToHashSet();
            return new StoryFunction(StoryTables.Of(content.Master), new Told(content.Master, cleared), 0).IsOfUse(type);
        }
    }

    /// <summary>
    /// Knows nothing but the cleared stages; story infos, keys and fighters are reported as absent,
    /// so the verdict can rest only on progress.
    /// </summary>
    private sealed class Told(OriginalMasterData master, HashSet<int> cleared) : IStoryFacts
    {
        public StageStatus? StatusOf(int stage) => cleared.Contains(stage) ? new(true, 0, 1) : null;

        public IReadOnlyList<StoryInfo> StoryInfosOf(StoryType type) => [];

        /// <summary>
        /// A mode opens with the stage in its mode_unlock_param. A mode without a row falls back to
        /// 0 and is open only if the set holds 0.
        /// </summary>
        public bool IsModeOpen(int gameMode) => cleared.Contains(master.game_mode_introduction.GetData(gameMode)?.mode_unlock_param ?? 0);

        public Vortan.Rules.Period? KeyOf(int item) => null;

        public IEnumerable<StoryFighter> Fighters => [];
    }
}
