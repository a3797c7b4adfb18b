/*
 * Fights real battles with fully trained fighters and reads from them whether abilities do
 * anything. EveryEffectActs pairs all fighters, gathers the effects of both teams by ability and
 * position, and reports those that never came or were mostly refused, apart from the exceptions
 * listed here. EveryHelperHelps repeats one fight with a single ability of a backup fighter at a
 * time and compares the final states with those of a fight without backup. Both open a PlayerWorld
 * before they make a roster, and both collect all names before they fail.
 */
using Vortan.Battle;
using Vortan.Battle.Abilities;
using Vortan.Battle.Abilities.Effects;
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Setting;
using Vortan.Battle.Tests.Plain;
using Vortan.Content;
using Vortan.Content.World;
using Vortan.Core;
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Rules.Master;
using Vortan.Tests.Player;

namespace Vortan.Tests;

/// <summary>Whatever a fighter's page promises happens in real battles, and not only in words.</summary>
public sealed class PromiseTests
{
    /// <summary>Often there is nothing left for these to do: a hand or a gauge is full, or there is nothing to take away.</summary>
    private static readonly Type[] needed =
    [
        typeof(AbilityEffect_DrawHand),
        typeof(AbilityEffect_VanishRateRecovery),
        typeof(AbilityEffect_DisguiseHandType),
        typeof(AbilityEffect_PoolValue_DisposingHandCount),
        typeof(AbilityEffect_DeleteAilment),
        typeof(AbilityEffect_DeleteDebuff),
        typeof(AbilityEffect_DeleteDebuffAndAilment),
        typeof(AbilityEffect_DeleteEnhancement),
        typeof(AbilityEffect_DeleteBuffAndEnhancement),
        typeof(AbilityEffect_DeleteSelectedEnhancement),
    ];

    /// <summary>Abilities with the number of the effect, by what is special about them.</summary>
    private static readonly Dictionary<string, string[]> exceptions = new()
    {
        ["Only in Tandem"] = ["It Has to Draw 3", "It Has to Draw 4"],
        ["Few step in for others"] = ["Hinges 2", "Hinges 3", "High Water Mark 4", "No Creases 4", "Not While I Stand 4"],
        ["Few are dizzy"] = ["Counting Sheep 4", "Counting Sheep 5", "Set in Stone 3"],
        ["Few survive a knockout blow"] = ["Till Told to Stop 3"],
        ["Only against Maro, a riding hero, Tansy's button, or other players"] =
        [
            "Stage Presence 2",
            "For the Record 5",
            "Spare Parts 5",
            "Borrowed, Not Stolen 3",
        ],
        ["Rows of blows follow each other before the effect ends"] =
        [
            "No Creases 1",
            "Set in Stone 1",
            "Set in Stone 2",
            "Sorry About This 4",
            "They Noticed 2",
        ],
    };

    /// <summary>
    /// The exceptions are written with English names, so the texts must be English for them to
    /// match.
    /// </summary>
    private static readonly LanguageMasterData texts = ContentPack.Texts(LanguageKind.English);

    /// <summary>
    /// Results are counted on the effects themselves while the battles run. They are added up over
    /// all battles, so an effect needs to act only somewhere, not in each fight.
    /// </summary>
    [Fact]
    public void EveryEffectActs()
    {
        using var world = new PlayerWorld(master: Ring.Content.Master);
        // The hero comes as herself or in one of her forms.
        var rosters = Enumerable.Range(0, 3).Select(Roster).ToArray();
        // The rosters list the same people in the same order and differ only in the hero's form,
        // so an index means the same fighter in each.
        var count = rosters[0].Length;
        // All fighters meet each other, with other teammates each time.
        var fights =
            from first in Enumerable.Range(0, count)
            from second in Enumerable.Range(first + 1, count - first - 1)
            select (first, second);
        var effects = fights
            .ToArray()
            .AsParallel()
            .SelectMany(pair =>
            {
                // Each pair gets a number of its own, because second is below count: with 20
                // fighters, the pair 1 and 3 gets 23. It fixes the roster, the teammates and the
                // skill, so a fight does not depend on which thread runs it.
                var seed = pair.first * count + pair.second;
                var people = rosters[seed % rosters.Length];
                // Without the two leaders, nobody can stand in the ring twice.
                var others = people.Where((_, place) => place != pair.first && place != pair.second).ToArray();
                new Random(seed).Shuffle(others);
                // With mates 0 a team takes the others 0 and 1 and the backups 4 and 5; with mates
                // 2 it takes 2, 3, 6 and 7. The teams never overlap, but eight others are needed,
                // so ten fighters in all.
                TeamInfo Team(int leader, int mates) =>
                    new()
                    {
                        randomSeed = seed + mates,
                        battleCharacters = [people[leader], others[mates], others[mates + 1]],
                        backupCharacters = [others[mates + 4], others[mates + 5]],
                        aiDataAssetName = AiData.AutoMode,
                    };
                var (own, other) = (Team(pair.first, 0), Team(pair.second, 2));
                BattleManager battle;
                // Neighbours in the roster fight as two players on two machines, since some
                // effects act only against other players. Only the first machine is read, so
                // nothing is counted twice.
                if (pair.second - pair.first == 1)
                {
                    var players = Trials.Players(own, other, seed);
                    players.Run();
                    battle = players.Machines[0].Manager;
                }
                else
                    battle = BalanceTests
                        .Fight(new() { playerTeam = own, enemyTeam = other }, seed % 2 == 0 ? Skill.Auto : Skill.Read)
                        .Manager;
                return new[] { battle.playerTeam, battle.enemyTeam }.SelectMany(static team => team.abilityManager.abilities);
            })
            .SelectMany(static ability => ability.effectHolders.Select((effect, place) => (Line: (ability.abilityId, place), effect)))
            .Where(static line => line.effect.trigger.trigger != AbilityTrigger.Init)
            .ToLookup(static line => line.Line, static line => line.effect);
        // A line is reported if it never came or if more than half of its results were NoEffect: 6
        // refusals of 10 are too many, 5 are not. The types in needed are excused only from the
        // second rule; they must still come at least once. Positions count from 1 in the names, so
        // "No Creases 4" is the effect at place 3.
        string[] idle =
        [
            .. from line in effects
            let name = $"{NameOf(line.Key.abilityId)} {line.Key.place + 1}"
            where !exceptions.Values.Any(names => names.Contains(name))
            let came = line.Sum(static effect => effect.results.Sum())
            let refused = line.Sum(static effect => effect.results[(int)EffectResult.NoEffect])
            where came == 0 || refused > came / 2 && !needed.Contains(line.First().effect.GetType())
            select $"{name} ({line.First().effect.GetType().Name}) came {came} times and was refused {refused} times",
        ];
        Assert.True(idle.Length == 0, string.Join("\n", idle.Order()));
    }

    /// <summary>The same fight goes another way with each ability of a helper.</summary>
    [Fact]
    public void EveryHelperHelps()
    {
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var people = Roster(0);
        var alone = StateAfterFight([]);
        // Each ability is tried alone: it takes the first place, and -1 leaves the second empty. A
        // helper is idle only if neither side's digest differs from the fight without one. The
        // query is lazy, so the fights run when the names are joined below.
        var idle =
            from helper in people
            from ability in new[] { helper.z_ability_id, helper.p_ability_id }
            where ability >= 0
            let states = StateAfterFight([helper with { z_ability_id = ability, p_ability_id = -1 }])
            where states.Zip(alone).All(static pair => pair.First.FirstDifference(pair.Second) == null)
            select $"{Cast.All.First(member => member.Id == helper.character_id).Name}: {NameOf(ability)}";
        // Comparing with an empty text, not just counting, puts the idle names into the failure
        // message.
        Assert.Equal("", string.Join(", ", idle));

        // The first two fighters meet each time with the same settings, so whatever differs in the
        // end comes from the helper.
        BattleDigest[] StateAfterFight(List<FighterSheet> helpers)
        {
            var session = BalanceTests.Fight(
                new()
                {
                    playerTeam = new()
                    {
                        battleCharacters = [people[0]],
                        backupCharacters = helpers,
                        aiDataAssetName = AiData.AutoMode,
                    },
                    enemyTeam = new() { battleCharacters = [people[1]], aiDataAssetName = AiData.AutoMode },
                },
                Skill.Auto
            );
            // One digest for each side, in this order, because the caller compares them pair by
            // pair.
            BattleDigest[] states = [new(session, TeamSide.Player), new(session, TeamSide.Enemy)];
            return states;
        }
    }

    /// <summary>All fighters with everything that they can learn.</summary>
    private static FighterSheet[] Roster(int form) =>
        [
            .. Cast.Playable.Select(member =>
            {
                const int Most = 7;
                // Who has no entry in the plenty data cannot awaken and gets 0. The boost must be
                // made with the same awakening as the fighter.
                var awakening = PlentyFunction.GetCharacterPlentyMasterData(member.Id, 0) == null ? 0 : Most;
                var boost = OriginalMasterCharacter.GetSyncedBoost(member.Id, Most, awakening);
                // Level 1000 and 14 are the highest that Ring.Party gives, too. The form counts
                // only for the avatar; everybody else gets 0.
                return new CharacterMasterProxy(member.Id, 1000, 14, awakening, boost).ToSheet(member.IsAvatar ? form : 0);
            }),
        ];

    /// <summary>
    /// The id must exist in ability_master, so callers sort out negative ids first.
    /// </summary>
    private static string NameOf(int ability) =>
        texts.Text(LanguageMasterData.Kind.ABILITY_NAME, Ring.Content.Master.ability_master.GetData(ability)!.ability_name_id);
}
