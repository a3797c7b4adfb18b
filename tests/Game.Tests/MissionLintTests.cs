/*
 * Compares the mission table with the source text of the rules and with the screens of the game's
 * assembly. Condition numbers are gathered by regular expressions from the server's rules and from
 * the battle counter, then joined into one set. A mission fails if its condition is not in that
 * set or its jump has no screen, and the message names its id.
 */
using System.Text.RegularExpressions;
using Vortan.Content;
using Vortan.Game.Missions;
using Vortan.Game.Shell;
using Vortan.Rules.Master;

namespace Vortan.Tests;

/// <summary>Every mission can be done by a player alone: a rule counts it, and its button leads somewhere.</summary>
public sealed partial class MissionLintTests
{
    [GeneratedRegex(@"turn\.(?:Count|Reach)\(MissionCondition\.(\w+)")]
    private static partial Regex Counted();

    /// <summary>
    /// Takes whole numbers of two or three digits: 120 before a comma counts, but neither the 25 of
    /// 1.25 nor a part of 1200.
    /// </summary>
    [GeneratedRegex(@"(?<![\w.])(\d{2,3})(?=[,)\s;:])")]
    private static partial Regex Numbers();

    [GeneratedRegex(@"BattleFeat\.(\w+)")]
    private static partial Regex Feats();

    [Fact]
    public void EveryMissionIsCountedAndReached()
    {
        var source = HouseTests.Source;
        var byServer = Directory
            .EnumerateFiles(Path.Combine(source, "Backend", "Rules"), "*.cs")
            .SelectMany(static file => Counted().Matches(File.ReadAllText(file)))
            .Select(static match => (int)Enum.Parse<MissionCondition>(match.Groups[1].Value))
            .ToHashSet();
        var battles = File.ReadAllText(Path.Combine(source, "Game", "Missions", "MissionBattleCount.cs"));
        // Numbers below 90 are dropped as not being conditions. Feats stand in the source by name,
        // so reflection looks up their values, and an unknown name ends the test with an
        // exception.
        var byBattles = Numbers()
            .Matches(battles)
            .Select(static match => int.Parse(match.Groups[1].Value))
            .Where(static number => number >= 90)
            .Concat(
                Feats().Matches(battles).Select(static match => (int)typeof(BattleFeat).GetField(match.Groups[1].Value)!.GetValue(null)!)
            );
        var counted = byServer.Concat(byBattles).ToHashSet();
        var screens = Screens.Of(typeof(MissionList).Assembly);
        var missions = new ContentPack().Master.mission_master.data;
        Assert.NotEmpty(missions);
        Assert.Empty(
            missions
                .Where(mission => !counted.Contains(mission.mission_condition_id))
                .Select(static mission => $"{mission.mission_id} is not counted")
        );
        Assert.Empty(
            missions
                .Where(mission => !screens.Contains(MissionJumps.TagOf((MissionJumpScene)mission.jump_type)))
                .Select(static mission => $"{mission.mission_id} leads nowhere")
        );
    }
}
