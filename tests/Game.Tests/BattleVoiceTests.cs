/*
 * Fills a small master table with fighters, elements and voice lines, and asks the voice manager
 * which line the speaker says on relieving a fighter or meeting an opponent. The line depends on
 * the kind of change, on the elements of the other fighter and on whether the team has a partner.
 * The master must be in the world before the manager is made, as the manager is given only the
 * world, the setting and the cue sheets.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Data.Master;
using Vortan.Engine;
using Vortan.Game.Battle.Sounds;
using Vortan.Rules.Master;
using static Vortan.Game.Battle.Sounds.BattleDemoVoiceManager;

namespace Vortan.Tests;

public sealed class BattleVoiceTests
{
    private const int Speaker = 1,
        Friend = 2,
        Stranger = 3,
        Partner = 4,
        FriendlyTag = 50;

    /// <summary>
    /// With a partner in the sub team the greeting goes to the partner, and Friend gets the plain
    /// line although the tag still fits.
    /// </summary>
    [Theory]
    [InlineData(false, Stranger, ChangeType.Normal, "change")]
    [InlineData(false, Friend, ChangeType.Normal, "greet")]
    [InlineData(false, Friend, ChangeType.Cover, "cover")]
    [InlineData(false, Friend, ChangeType.ExtraCover, "cover")]
    [InlineData(false, Speaker, ChangeType.Normal, "change")] // The same fighter in another form.
    [InlineData(true, Partner, ChangeType.Normal, "greet")]
    [InlineData(true, Friend, ChangeType.Normal, "change")]
    public void ReliefLinesDependOnTheRelievedFighter(bool hasPartner, int before, ChangeType type, string line)
    {
        using var world = new World();
        using var _ = world.Enter();
        var master = new OriginalMasterData();
        foreach (var id in new[] { Speaker, Friend, Stranger, Partner })
            master.character_property_master.data.Add(new() { character_id = id, character_group_id = id });
        // Stranger gets no element, so lines that ask for the tag cannot match that fighter.
        foreach (var id in new[] { Speaker, Friend, Partner })
            master.character_element_correlation_master.data.Add(
                new()
                {
                    id = id,
                    character_id = id,
                    element_id = FriendlyTag,
                }
            );
        // A condition of -1 asks for nothing: the plain change line, which has no other values, is
        // said to Stranger too.
        int[] nobody = [-1, -1, -1];
        // Adds a line of the speaker for any target group. The wanted element stands in the middle
        // of one condition, so places other than the first must be read as well.
        void Line(VoiceCategory category, string sheet, int target = -1) =>
            master.character_voice_correlation_master.data.Add(
                new()
                {
                    id = master.character_voice_correlation_master.Count + 1,
                    category = (short)category,
                    character_group_id = Speaker,
                    target_character_group_id = -1,
                    voice_asset_name = sheet,
                    cond_element_id_a = nobody,
                    cond_element_id_b = nobody,
                    cond_element_id_c = nobody,
                    target_cond_element_id_a = nobody,
                    target_cond_element_id_b = [-1, target, -1],
                    target_cond_element_id_c = nobody,
                }
            );
        // Both change lines fit a friend, and the one with the condition must win. The same holds
        // for the two lines of the intro.
        Line(VoiceCategory.ChangeVoice, "greet", FriendlyTag);
        Line(VoiceCategory.ChangeVoice, "change");
        Line(VoiceCategory.CoverChangeVoice, "cover");
        Line(VoiceCategory.IntroVoice, "you again", FriendlyTag);
        Line(VoiceCategory.IntroVoice, "begin");
        new SceneObject("master").Add(new DataBaseRoot(new MasterFiles(Path.GetTempPath(), "a key for tests."), host: null!, master));

        FighterSheet[] team = [.. new[] { Speaker, Friend, Stranger }.Select(static id => new FighterSheet { character_id = id })];
        var partner = new FighterSheet { character_id = Partner };
        var sheets = new BattleCueSheetManager();
        var voices = new BattleDemoVoiceManager(
            world,
            new BattleSetting
            {
                playerTeam = new() { battleCharacters = [.. team] },
                playerSubTeam = new() { battleCharacters = hasPartner ? [partner] : [] },
                enemyTeam = new() { battleCharacters = [.. team] },
            },
            sheets
        );
        Assert.Equal(line, voices.ChangeVoice(team[0], team.Append(partner).First(fighter => fighter.character_id == before), type));
        // Friend has no lines of its own, which gives an empty name and not an error.
        Assert.Equal("", voices.ChangeVoice(team[1], team[0], type));
        // Here the opponent is the speaker's own double. It carries the tag and is greeted, while
        // a relief by the same fighter is not.
        Assert.Equal("you again", voices.IntroVoice(team[0], team[0]));
        Assert.Contains(line, sheets.GetCueSheetNameList());
    }
}
