/*
 * Keeps the way back from each full page of the menu. The game is entered once, each page is built
 * without being opened and asked for its place behind, and the answers are compared with the
 * table. Then each way is followed from page to page until it reaches Home. A new page that leads
 * anywhere else must be added to the table.
 */
using Vortan.Game.Shell;

namespace Vortan.Tests;

public sealed class BehindTests : GameTests
{
    /// <summary>Each full page and the page behind it. What is not listed leads home.</summary>
    private static readonly Dictionary<string, string> behind = new()
    {
        ["AlignSearch"] = "AlignMenuDialog",
        ["AvatorCustomize"] = "AvatorCustomizeTop",
        ["AvatorFormSelect"] = "AvatorCustomizeTop",
        ["BattleResultOnline"] = "OnlineBattleTop",
        ["BattleResultTournament"] = "OnlineTournamentTop",
        ["CargoBattleHistory"] = "CargoTop",
        ["CargoLog"] = "CargoTop",
        ["CargoMemberList"] = "CargoTop",
        ["CargoRanking"] = "CargoTop",
        ["CargoRankingDetail"] = "CargoRanking",
        ["CargoSetting"] = "CargoTop",
        ["CharacterDetailed"] = "CharacterTop",
        ["CharacterListScene"] = "CharacterTop",
        ["CharacterSelect"] = "CharacterTop",
        ["ConventionBattleLobby"] = "ConventionBattleTop",
        ["CustomizeSpecialArtsSetting"] = "AvatorCustomizeTop",
        ["DispatchCharacterSelect"] = "DispatchRequestList",
        ["DispatchInfo"] = "DispatchTop",
        ["DispatchRequestList"] = "DispatchTop",
        ["DopBattleDetail"] = "DopHub",
        ["DopBattleLobby"] = "DopBattleDetail",
        ["DopCharacterSelect"] = "DopBattleDetail",
        ["DopCodeEntry"] = "DopEpisodeList",
        ["DopEpisodeList"] = "DopHub",
        ["DopHub"] = "StoryList",
        ["EquipArchive"] = "CharacterTop",
        ["EquipChange"] = "CharacterSelect",
        ["EquipChangeSelect"] = "EquipChange",
        ["EquipListAndSale"] = "CharacterTop",
        ["EquipPowerup"] = "CharacterTop",
        ["FriendBattleLobby"] = "FriendBattleTop",
        ["FriendBattleTop"] = "OnlineBattleTop",
        ["MatchingCutin"] = "OnlineBattleTop",
        ["MultiZPowerUseSelect"] = "CharacterTop",
        ["OnlineBattleHistory"] = "OnlineBattleTop",
        ["OnlineRankingTop"] = "OnlineBattleTop",
        ["OnlineTournamentTop"] = "OnlineBattleTop",
        ["Select6_3"] = "StoryDetail",
        ["SelectionStory"] = "StoryList",
        ["SoulBoostBoardScene"] = "SoulBoostCharacterSelect",
        ["SoulBoostCharacterSelect"] = "CharacterTop",
        ["StoryDetail"] = "StoryList",
        ["SyntheticEquipmentEdit"] = "SyntheticEquipmentSelect",
        ["SyntheticEquipmentSelect"] = "EquipPowerup",
        ["TotalBattleListDetail"] = "StoryList",
        ["TotalBattleTop"] = "TotalBattleListDetail",
        ["TrainingCharacterSelect"] = "TrainingFieldSelect",
    };

    [Fact]
    public void EveryPageLeadsHome()
    {
        game.Enter();
        var root = SceneRoot.Instance;
        // Takes menu pages that do not lie over another one. A tag without a type gives null,
        // which is not true, and is left out.
        var pages = root
            .Screens.Tags.Where(tag => root.Screens.TypeOf(tag)?.IsAssignableTo(typeof(MenuPage)) == true && !root.LiesOver(tag))
            .ToDictionary(static tag => tag, PlaceBehind);
        // Pages that lead straight home are removed, as the table does not list them. Both sides
        // are sorted by tag, since the comparison goes pair by pair and a dictionary promises no
        // order. A page that is missing from the table fails as much as an entry without a page.
        Assert.Equal(
            behind.OrderBy(static page => page.Key),
            pages.Where(static page => page.Value != "Home").OrderBy(static page => page.Key)
        );
        foreach (var (page, _) in pages)
        {
            // Follows one way, such as EquipChangeSelect, EquipChange, CharacterSelect,
            // CharacterTop, Home. Add returns false for a page that was passed before, which ends
            // a circle; TryGetValue returns false when the way leads to a tag that is not among
            // the pages. Either fails with the pages passed so far.
            var (way, next) = (new HashSet<string>(), page);
            while (next != "Home")
                Assert.True(
                    way.Add(next) && pages.TryGetValue(next, out next!),
                    $"{page} leads in a circle, or to no page: {string.Join(", ", way)}"
                );
        }

        // Builds the page only to read where it leads, and destroys it so that the screens do not
        // pile up. The place's own tag is passed through Screens.Tag, so that it can be looked up
        // among the keys.
        string PlaceBehind(string tag)
        {
            var screen = root.Screens.Build(tag, root.Ui);
            var place = screen.Get<SceneBase>()!.PlaceBehind;
            screen.Destroy();
            return root.Screens.Tag(place.sceneTag);
        }
    }
}
