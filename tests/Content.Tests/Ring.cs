/*
 * Builds battle settings from the master data and holds the rules and bodies that sessions need to
 * run them. Story makes the basic fight of a stage; OfNewPlayer and BesidePartner start from it
 * and exchange the player's side, while Tandem builds its own from a co-op level. Opponents and
 * guests come from tables through Npc. Other fighters come from Party, which looks for the level
 * that gives a wanted strength, or from PartyOfNewPlayer, which works out what earlier stages have
 * earned. Seeds decide who comes, so the same seed gives the same setting.
 */
using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Setting;
using Vortan.Content;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.World;
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;
using BoostInfo = Vortan.Data.Player.UserData.UserUnit.UnitInfo.BoostInfo;

namespace Vortan.Tests;

/// <summary>Battles with the bodies, numbers and plans that players meet. Fighters are made within a <see cref="Player.PlayerWorld"/>.</summary>
internal static class Ring
{
    /// <summary>
    /// This must stay above Rules, which reads it: static fields are set in the order in which they
    /// are written.
    /// </summary>
    public static readonly ContentPack Content = new();
    public static readonly BattleContent Rules = MasterContent.Create(Content.Master, FighterSequences.Tuning, AbilityBook.AllAssets) with
    {
        plans = Plans.All,
    };
    /// <summary>
    /// Bodies are built once for the whole cast and shared by all fields. Two members with the same
    /// id would throw here.
    /// </summary>
    private static readonly Dictionary<int, BattleCharacterData> bodies = Cast.All.ToDictionary(
        static member => member.Id,
        static member => Roster.Get(member.Name).ToBattle()
    );

    /// <summary>
    /// Each call gives a new field. A sheet whose character is not in the cast throws when its body
    /// is looked up.
    /// </summary>
    public static BattleField Field() => new(static sheet => bodies[sheet.character_id]);

    /// <summary>All stages that are fought, and not only told.</summary>
    public static IEnumerable<story_master.Data> Stages =>
        Content.Master.story_master.data.Where(static stage => stage.enemy_story_party_id >= 0);

    /// <summary>A fight on a stage, with a party of the strength that it recommends.</summary>
    public static BattleSetting Story(story_master.Data stage, int seed)
    {
        const int FullRing = 3;
        var party = Content.Master.story_party.GetData(stage.enemy_story_party_id)!;
        // Where two friends are lent, it recommends the strength of one fighter.
        var hasGuests = stage.battle_entry_person_limit == 0;
        // An ally party alone is not enough: in special battles the allies are not lent as
        // friends, and the recommended strength is taken as it stands.
        var hasFriends =
            stage.ally_story_party_id >= 0 && StoryFunction.GetSpecialBattleType(stage) == StoryFunction.SpecialBattleType.Normal;
        // Where the entry limit is 0 the player brings nobody, and the ally party fights for him.
        // Elsewhere Party gets the strength of the whole team, so a recommendation of 5000 for one
        // fighter becomes 15000 where friends are lent. The opponents' seed is the player's with
        // its lower 31 bits turned over, so it differs and is not negative: 5 becomes 2147483642.
        return new()
        {
            playerTeam = new()
            {
                randomSeed = seed,
                battleCharacters = hasGuests
                    ? [.. MembersOf(stage.ally_story_party_id).Select(static guest => Npc(NpcTable.Story, guest.story_character_id))]
                    : [.. Party(stage.display_difficulty_type * (hasFriends ? FullRing : 1), seed)],
                aiDataAssetName = AiData.AutoMode,
            },
            enemyTeam = new()
            {
                randomSeed = ~seed & int.MaxValue,
                battleCharacters = [.. MembersOf(stage).Select(member => Npc(NpcTable.Story, member.story_character_id))],
                aiDataAssetName = party.story_party_ai_asset_name,
            },
            mode = Mode.Ranker,
            playerInitiative = true,
            winLossCondition = SWinLossCondition.AllKill(SWinLossCondition.TimeUpJudgement.ForceLose),
        };
    }

    /// <summary>A fight of a new player. Friends are lent in the first stages.</summary>
    public static BattleSetting OfNewPlayer(story_master.Data stage, int seed)
    {
        // Only the player's fighters are exchanged below. Opponents, seeds and the condition for
        // winning stay as Story set them.
        var setting = Story(stage, seed);
        var team = PartyOfNewPlayer(stage, seed).Select(static fighter => fighter.ToSheet());
        // The friends fill up the ring: where an ally party is set, PartyOfNewPlayer gives only
        // the hero, so one and two make three.
        if (Content.Master.story_party.GetData(stage.ally_story_party_id) is { } friends)
            team = team.Append(Npc(NpcTable.Story, friends.story_party_story_character1_id))
                .Append(Npc(NpcTable.Story, friends.story_party_story_character2_id));
        setting.playerTeam.battleCharacters.Clear();
        setting.playerTeam.battleCharacters.AddRange(team);
        return setting;
    }

    /// <summary>
    /// The own fighters of a new player who has won each earlier stage once and collected the missions. After the first stages, two fighters
    /// of the first draw join the hero.
    /// </summary>
    public static IEnumerable<CharacterMasterProxy> PartyOfNewPlayer(story_master.Data stage, int seed)
    {
        // The stage must be one of Normal, or every stage counts as won. Before the first stage
        // nothing is won, and the -3 panels that follow from it are raised to 0 in Grown.
        var won = Normal.TakeWhile(other => other != stage).ToArray();
        // About as many panels as coins and jars pay for.
        yield return Grown(Cast.Get("Wren"), won, panels: won.Length * 2 - 3, stars: 0);
        if (stage.ally_story_party_id >= 0)
            yield break;
        string[] featured = ["Ione", "Bram", "Kesh"];
        var others = Cast.All.Where(static member => member is { IsDrawn: true, Rarity: < 2 }).ToArray();
        // The other fighters join when no more friends are lent, so they have experience only from
        // the stages won without them.
        var since = won.Where(static other => other.ally_story_party_id < 0).ToArray();
        // The seed chooses both companions: its remainder by three takes the featured one, and the
        // quotient takes the other. Seeds 0 to 2 change only the first, and seed 3 starts again
        // with Ione and the next of the others.
        yield return Grown(Cast.Get(featured[seed % featured.Length]), since, panels: since.Length, stars: 1);
        yield return Grown(others[seed / featured.Length % others.Length], since, panels: 0, stars: 1);

        static CharacterMasterProxy Grown(CastMember member, story_master.Data[] won, int panels, int stars)
        {
            // Panels open across the arms before they go outwards. Panel 0 sets bit 1, panels 1 to
            // 3 set bits 6, 11 and 16, and panel 4 returns to the first arm with bit 2. Bit 0
            // stays empty, and panel 19 sets bit 20, the last one.
            const int Arms = 4,
                ArmLength = 5;
            // The first panels of all arms are the cheapest.
            var open = Enumerable
                .Range(0, Math.Clamp(panels, 0, Arms * ArmLength))
                .Aggregate(0UL, static (flags, panel) => flags | 1UL << (panel % Arms * ArmLength + panel / Arms + 1));
            // The level comes from the experience of all opponents in the won stages, each stage
            // counted once.
            var level = CharacterParameterGenerator.GetLevel(won.SelectMany(MembersOf).Sum(static other => other.exp), member.Rarity);
            return new(member.Id, level, stars, 0, [new BoostInfo(1, member.Id, open, 0)]);
        }
    }

    /// <summary>The main story on Normal, in its order.</summary>
    public static IEnumerable<story_master.Data> Normal =>
        Content.Master.story_main.data.Select(static episode => Content.Master.story_master.GetData(episode.story_master_normal_id)!);

    /// <summary>One fighter and the stage's partner against a single opponent.</summary>
    public static BattleSetting BesidePartner(story_master.Data stage, int seed)
    {
        const int FullRing = 3;
        // The stage needs an ally party, because the partner is taken from it.
        var (setting, ally) = (Story(stage, seed), Content.Master.story_party.GetData(stage.ally_story_party_id)!);
        setting.playerTeam.battleCharacters.Clear();
        // The recommendation is for a full ring, so one fighter gets a third of it: 10000 becomes
        // 3333.
        setting.playerTeam.battleCharacters.AddRange(Party(stage.display_difficulty_type / FullRing, seed, size: 1));
        // The partner is a team of his own and not a second member, with a seed next to the
        // player's so that the two do not draw alike.
        setting.playerSubTeam = new()
        {
            randomSeed = seed + 1,
            battleCharacters = [Npc(NpcTable.Story, ally.story_party_story_character1_id)],
            aiDataAssetName = ally.story_party_ai_asset_name,
        };
        setting.mode = Mode.DopStory;
        setting.spec.storyId = stage.story_master_id;
        setting.spec.timeLimit = stage.battle_limit_time;
        return setting;
    }

    /// <summary>Two players, each with one fighter, against a giant.</summary>
    public static BattleSetting Tandem(coop_level.Data level, int seed)
    {
        var party = Content.Master.coop_party.GetData(level.enemy_coop_party_id)!;
        // The two seeds for Party are neighbours and shared with no other fight: seed 3 gives 6
        // and 7, seed 4 gives 8 and 9. Each player draws alone, so both may come with the same
        // fighter. The recommended strength counts for each of them and is not divided.
        TeamInfo One(int of) =>
            new()
            {
                randomSeed = seed * 7 + of,
                battleCharacters = [.. Party(level.display_difficulty_type, seed * 2 + of, size: 1)],
                aiDataAssetName = AiData.Partner,
            };
        return new()
        {
            playerTeam = One(0),
            playerSubTeam = One(1),
            enemyTeam = new()
            {
                randomSeed = seed,
                battleCharacters = [Npc(NpcTable.Dop, party.coop_party_character1_id)],
                aiDataAssetName = party.coop_party_ai_asset_name,
            },
            mode = Mode.Dop,
            playerInitiative = true,
            winLossCondition = SWinLossCondition.AllKill(SWinLossCondition.TimeUpJudgement.ForceLose, forceWinWhenDoubleKO: true),
            spec = { storyId = level.id, timeLimit = level.battle_limit_time },
        };
    }

    public static IEnumerable<story_character_master.Data> MembersOf(story_master.Data stage) => MembersOf(stage.enemy_story_party_id);

    /// <summary>
    /// Places with an id of 0 or less are empty and left out, so a party may have fewer than three
    /// members. The others keep their order.
    /// </summary>
    private static IEnumerable<story_character_master.Data> MembersOf(int partyId)
    {
        var party = Content.Master.story_party.GetData(partyId)!;
        return new[] { party.story_party_story_character1_id, party.story_party_story_character2_id, party.story_party_story_character3_id }
            .Where(static id => id > 0)
            .Select(static id => Content.Master.story_character_master.GetData(id)!);
    }

    public static FighterSheet Npc(NpcTable table, int id) => new CharacterMasterProxy(table, id, 0).ToSheet();

    /// <summary>Some people whose level makes them as strong as that, or their boards, ranks and awakening where levels end.</summary>
    public static FighterSheet[] Party(int strength, int seed, int size = 3)
    {
        // Strength is searched on a single scale. Steps 1 to 1000 are levels; above that, each
        // full hundred is one step of growth at the highest level, so 1099 still gives 0 and 1100
        // gives 1.
        const int LevelCap = 1000;
        var random = new Random(seed);
        // ToArray settles who comes. Without it each call of At would shuffle anew, and the search
        // would compare different people.
        var people = Cast.Playable.OrderBy(_ => random.Next()).Take(size).ToArray();
        IEnumerable<CharacterMasterProxy> At(int step) =>
            people.Select(member => step <= LevelCap ? Plain(member.Id, step) : Grown(member.Id, (step - LevelCap) / 100));
        // A binary search for the lowest step at which the summed combat power reaches the
        // strength. It relies on power not falling as the step rises. If even the top is too weak,
        // the search ends at 9999 and that party comes.
        var (low, high) = (1, 9999);
        while (low < high)
        {
            var middle = (low + high) / 2;
            if (At(middle).Sum(static member => member.combat_power) < strength)
                low = middle + 1;
            else
                high = middle;
        }
        return [.. At(low).Select(static member => member.ToSheet())];

        static CharacterMasterProxy Plain(int id, int level) => new(id, level, 0, 0, [new BoostInfo(1, id, 0, 0)]);
        static CharacterMasterProxy Grown(int id, int step)
        {
            // Awakening starts only when the ranks are full at 14: step 16 gives 2, and from step
            // 21 on it stays at 7.
            var awakening = PlentyFunction.GetCharacterPlentyMasterData(id, 0) == null ? 0 : Math.Clamp(step - 14, 0, 7);
            // Even growth step 0 gets a first board, and more than seven are not asked for.
            var boost = OriginalMasterCharacter.GetSyncedBoost(id, Math.Clamp(step, 1, 7), awakening);
            return new(id, LevelCap, Math.Min(step, 14), awakening, boost);
        }
    }
}
