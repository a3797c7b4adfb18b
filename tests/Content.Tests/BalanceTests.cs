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
using Vortan.Data.Master;
using Vortan.Tests.Player;
using BoostInfo = Vortan.Data.Player.UserData.UserUnit.UnitInfo.BoostInfo;

namespace Vortan.Tests;

/// <summary>
/// Thousands of whole battles, with the bodies and numbers that players meet, fought by the opponent who plays against them.
/// When one of these fails, mend the numbers: styles in FighterTables, stages in Stories and Opponents.
/// </summary>
public sealed class BalanceTests
{
    private const float PlayerSkill = .5f;

    private static readonly ContentPack content = new();
    private static readonly BattleContent rules = MasterContent.Create(content.Master, FighterSequences.Tuning, AbilityBook.AllAssets);
    private static readonly Dictionary<int, BattleCharacterData> bodies = Cast.All.ToDictionary(member => member.Id, member => Roster.Get(member.Name).ToBattle());

    [Theory, InlineData(100, false), InlineData(1000, true)]
    public void NobodyOfARankAlwaysWinsOrLoses(int level, bool isTrained)
    {
        const int rounds = 60;
        using var world = new PlayerWorld(master: content.Master);
        var sheets = Cast.Playable.ToDictionary(member => member, member => new CharacterMasterProxy(
            member.Id, level, isTrained ? 7 : 0, 0, isTrained ? OriginalMasterCharacter.GetSyncedBoost(member.Id, 7, 0) : [new BoostInfo(1, member.Id, 0, 0)]).ToSheet());
        // Everybody fights everybody else of the rank, half of the time from the other side.
        var duels = from a in Cast.Playable from b in Cast.Playable where a != b && a.Rarity == b.Rarity from round in Enumerable.Range(0, rounds / 2) select (a, b, round);
        var results = duels.ToArray().AsParallel()
            .Select(duel => (duel.a, duel.b, Share: Fight([sheets[duel.a]], [sheets[duel.b]], (duel.a.Id * 1009 + duel.b.Id) * rounds + duel.round, PlayerSkill))).ToArray();
        var unfair = Cast.Playable.Select(member => (member.Name, Share: results.Where(r => r.a == member).Select(r => r.Share).Concat(results.Where(r => r.b == member).Select(r => 1 - r.Share)).Average()))
            .Where(member => member.Share is < .35f or > .65f);
        Assert.Equal("", string.Join(", ", unfair.Select(member => $"{member.Name} wins {member.Share:P0}")));
    }

    /// <summary>Whatever a fighter's page promises happens in real battles, and not only in words.</summary>
    [Fact]
    public void EveryTalentActs()
    {
        using var world = new PlayerWorld(master: content.Master);
        var sheets = Cast.Playable.Select(static member => new CharacterMasterProxy(member.Id, 1000, 0, 0, [new BoostInfo(1, member.Id, 0, 0)]).ToSheet()).ToArray();
        var acts = Enumerable.Range(0, 150).AsParallel().SelectMany(seed =>
        {
            var people = sheets.ToArray();
            var random = new Random(seed);
            random.Shuffle(people);
            var session = Begin(people[..3], people[3..6], seed, PlayerSkill);
            while (!session.HasEnded) session.Step(1);
            return new[] { session.Manager.playerTeam, session.Manager.enemyTeam }.SelectMany(static team => team.abilityManager.abilities).Select(static ability => (ability.abilityId, Count: ability.effectHolders.Sum(static effect => effect.invocationCount)));
        }).ToLookup(static act => act.abilityId, static act => act.Count);
        var idle = Cast.Playable.Where(member => acts[content.Master.character_spec_master.GetData(member.Id)!.support_ability_id].Sum() == 0);
        Assert.Equal("", string.Join(", ", idle.Select(static member => member.Name)));
    }

    /// <summary>A party of the strength that a stage recommends wins about two of three battles, and each stage asks for a little more.</summary>
    [Fact]
    public void StagesAreAsHardAsTheySay()
    {
        const int rounds = 16;
        using var world = new PlayerWorld(master: content.Master);
        var chapters = content.Master.story_master.data.GroupBy(stage => stage.story_master_id / 100).ToArray();
        Assert.All(chapters, chapter => Assert.All(chapter.Zip(chapter.Skip(1)), next => Assert.True(next.First.display_difficulty_type < next.Second.display_difficulty_type, $"{next.Second.story_master_id} is easier than the one before")));

        var battles = (from chapter in chapters from stage in chapter from round in Enumerable.Range(0, rounds) select (Chapter: chapter.Key, stage, round, Party: Party(stage.display_difficulty_type, stage.story_master_id + round * 7919), Others: Opponents(stage))).ToArray();
        var results = battles.AsParallel().Select(b => (b.Chapter, Share: Fight(b.Party, b.Others, b.stage.story_master_id + b.round * 7919, PlayerSkill, SimpleOpponent.SkillAt(b.stage.difficulty_type)))).ToArray();
        var shares = results.GroupBy(r => r.Chapter).Select(chapter => (chapter.Key, Share: chapter.Average(r => r.Share)));
        // Nobody should fail in the very first chapter.
        var wrong = shares.Where(chapter => chapter.Share < .45f || (chapter.Share > .88f && chapter.Key != chapters[0].Key));
        Assert.Equal("", string.Join(", ", wrong.Select(chapter => $"chapter {chapter.Key} is won {chapter.Share:P0}")));
    }

    /// <summary>Who never looks at his opponent loses often enough to begin with it.</summary>
    [Fact]
    public void OpponentsAnswerThoseWhoOnlyPressWhateverLightsUp()
    {
        using var world = new PlayerWorld(master: content.Master);
        var fights = content.Master.story_master.data
            .Select(stage => (Party: Party(stage.display_difficulty_type, stage.story_master_id), Others: Opponents(stage), Seed: stage.story_master_id, Plan: Plan(stage))).ToArray();
        var share = fights.AsParallel().Average(static fight =>
        {
            var session = Begin(fight.Party, fight.Others, fight.Seed, fight.Plan);
            var hands = new MashingHands(session.Manager.playerTeam, fight.Seed);
            while (!session.HasEnded)
            {
                hands.Step();
                session.Step(1 / 60f);
            }
            return session.Result == Result.Win ? 1f : 0;
        });
        Assert.InRange(share, .4f, .85f);
    }

    private static string Plan(story_master.Data stage) => content.Master.story_party.GetData(stage.enemy_story_party_id)!.story_party_ai_asset_name;

    private static BattleSession Begin(FighterSheet[] own, FighterSheet[] others, int seed, string plan) => BattleSession.Create(new BattleSetting
    {
        playerTeam = new() { randomSeed = seed, battleCharacters = [.. own], aiDataAssetName = AiData.AutoMode },
        enemyTeam = new() { randomSeed = ~seed & int.MaxValue, battleCharacters = [.. others], aiDataAssetName = plan },
        mode = Mode.Ranker, playerInitiative = true, winLossCondition = SWinLossCondition.AllKill(SWinLossCondition.TimeUpJudgement.SentDamage),
    }, rules with { plans = Plans.All }, new BattleField(sheet => bodies[sheet.character_id]));

    /// <summary>Nobody has to repeat stages for hours: the way itself makes a party strong enough, but for a little care at the end.</summary>
    [Fact]
    public void TheStoryRaisesWhoPlaysIt()
    {
        using var world = new PlayerWorld(master: content.Master);
        var experience = 0L;
        Assert.All(content.Master.story_main.data.Select(episode => content.Master.story_master.GetData(episode.story_master_normal_id)!), stage =>
        {
            // Some doubles and the first board come by themselves.
            var level = CharacterParameterGenerator.GetLevel(experience, 1);
            var party = new[] { "Wren", "Tovi", "Dax" }.Sum(name => new CharacterMasterProxy(Cast.Get(name).Id, level, 1, 0, OriginalMasterCharacter.GetSyncedBoost(Cast.Get(name).Id, 1, 0)).combat_power);
            Assert.True(party > stage.display_difficulty_type * .85f, $"{stage.story_master_id} asks for {stage.display_difficulty_type}, but a party comes with {party}");
            experience += Members(stage).Sum(member => member.exp);
        });
    }

    /// <summary>How much of a battle the first team wins: all, nothing, or half.</summary>
    private static float Fight(FighterSheet[] own, FighterSheet[] others, int seed, float skill, float? otherSkill = null)
    {
        var session = Begin(own, others, seed, skill, otherSkill);
        while (!session.HasEnded) session.Step(1);
        return session.Result switch { Result.Win => 1, Result.Lose => 0, _ => .5f };
    }

    private static BattleSession Begin(FighterSheet[] own, FighterSheet[] others, int seed, float skill, float? otherSkill = null) => BattleSession.Create(new BattleSetting
    {
        playerTeam = new() { randomSeed = seed, battleCharacters = [.. own] }, enemyTeam = new() { randomSeed = ~seed & int.MaxValue, battleCharacters = [.. others] },
        mode = Mode.Ranker, playerInitiative = true, winLossCondition = SWinLossCondition.AllKill(SWinLossCondition.TimeUpJudgement.SentDamage),
    }, rules, new BattleField(sheet => bodies[sheet.character_id]), new SimpleOpponent(seed, skill), new SimpleOpponent(~seed, otherSkill ?? skill));

    private static FighterSheet[] Opponents(story_master.Data stage) => [.. Members(stage).Select(member => new CharacterMasterProxy(NpcTable.Story, member.story_character_id, 0).ToSheet())];

    private static IEnumerable<story_character_master.Data> Members(story_master.Data stage)
    {
        var party = content.Master.story_party.GetData(stage.enemy_story_party_id)!;
        return new[] { party.story_party_story_character1_id, party.story_party_story_character2_id, party.story_party_story_character3_id }.Where(id => id > 0).Select(id => content.Master.story_character_master.GetData(id)!);
    }

    /// <summary>Three people whose level makes them as strong as that.</summary>
    private static FighterSheet[] Party(int strength, int seed)
    {
        var random = new Random(seed);
        var people = Cast.Playable.OrderBy(_ => random.Next()).Take(3).ToArray();
        IEnumerable<CharacterMasterProxy> At(int level) => people.Select(member => new CharacterMasterProxy(member.Id, level, 0, 0, [new BoostInfo(1, member.Id, 0, 0)]));
        var (low, high) = (1, 9999);
        while (low < high)
        {
            var middle = (low + high) / 2;
            if (At(middle).Sum(member => member.combat_power) < strength) low = middle + 1;
            else high = middle;
        }
        return [.. At(low).Select(member => member.ToSheet())];
    }
}
