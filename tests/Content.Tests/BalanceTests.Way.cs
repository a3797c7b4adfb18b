using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Setting;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;
using Vortan.Content.World;
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Tests.Player;
using BoostInfo = Vortan.Data.Player.UserData.UserUnit.UnitInfo.BoostInfo;

namespace Vortan.Tests;

public sealed partial class BalanceTests
{
    /// <summary>
    /// Through the whole story with what its battles bring, and not even a panel opened on the way: whoever reads wins nearly always,
    /// and somebody who is still learning gets on within three tries.
    /// </summary>
    [Theory, InlineData(Hands.Reading, .77f, .92f), InlineData(Hands.Learning, .33f, .7f)]
    public void WhoOnlyPlaysTheStoryGetsThrough(Hands hands, float leastOfStage, float leastOfAll)
    {
        const int rounds = 40;
        using var world = new PlayerWorld(master: content.Master);
        var battles = OnTheWay(rounds, size: 3, boards: 0);
        var shares = battles
            .AsParallel()
            .Select(battle => (battle.Stage, Play(battle, hands).Share))
            .ToArray()
            .GroupBy(static battle => battle.Stage, static battle => battle.Share)
            .Select(static stage => (stage.Key, Share: stage.Average()))
            .ToArray();
        Assert.Equal(
            "",
            string.Join(
                ", ",
                shares.Where(stage => stage.Share < leastOfStage).Select(static stage => $"{stage.Key} is won {stage.Share:P0}")
            )
        );
        Assert.InRange(shares.Average(static stage => stage.Share), leastOfAll, 1);
    }

    /// <summary>
    /// From the fourth episode on, whoever plays card after card without looking loses many fights of the first chapter, and alone nearly
    /// all. Whoever reads his opponent, however slowly, wins with two friends.
    /// </summary>
    [Fact]
    public void LookingPaysFromTheFourthEpisodeOn()
    {
        const int rounds = 100;
        using var world = new PlayerWorld(master: content.Master);
        float ShareOf(int size, Hands hands) =>
            OnTheWay(rounds, size, boards: 0)
                .Where(static battle => battle.Stage is > 10_010_103 and < 10_010_200)
                .AsParallel()
                .Average(battle => Play(battle, hands).Share);
        Assert.InRange(ShareOf(1, Hands.Lazy), 0, .2f);
        Assert.InRange(ShareOf(3, Hands.Lazy), 0, .5f);
        Assert.InRange(ShareOf(3, Hands.Slow), .95f, 1);
    }

    /// <summary>
    /// With what draws and boards have made of a party in its first hour, thinking wins, and pressing everything in turn loses fights and most
    /// of the party's health: in the story, from its fourth episode on, and in the first event.
    /// </summary>
    [Theory, InlineData(1.2f, .75f), InlineData(1.4f, .95f)]
    public void ThinkingPaysAndPressingEverythingDoesNot(float strength, float mostOfBlind)
    {
        const int firstEvent = 50_010_100;
        using var world = new PlayerWorld(master: content.Master);
        var battles = StageBattles(
                rounds: 20,
                static stage => stage.story_master_id is > 10_010_103 and < 10_010_204 or > firstEvent and < firstEvent + 100
            )
            .Select(battle => battle with { Party = Party((int)(StrengthOf(battle) * strength), battle.Seed) })
            .ToArray();
        var (blind, thinking) = (ResultsOf(Hands.Blind), ResultsOf(Hands.Thinking));
        Assert.InRange(blind.Average(static r => r.Share), .1f, mostOfBlind);
        Assert.InRange(thinking.Average(static r => r.Share), .95f, 1);
        Assert.InRange(thinking.Average(static r => r.Left), blind.Average(static r => r.Left) + .3f, 1);

        (float Share, float Left)[] ResultsOf(Hands hands) =>
            [.. battles.AsParallel().Select(battle => Play(battle, hands)).Select(static r => (r.Share, r.Left))];
    }

    /// <summary>However often a beginner runs into a shield, no row of blows takes more than half of a fighter. A Finisher may.</summary>
    [Fact]
    public void NoRowFellsAFreshFighterOfBeginners()
    {
        using var world = new PlayerWorld(master: content.Master);
        var worst = StageBattles(rounds: 10, static stage => stage.story_master_id is > 10_010_100 and < 10_010_200 or 50_010_101)
            .AsParallel()
            .Max(WorstRow);
        Assert.InRange(worst, .4f, .56f);

        static float WorstRow(StageBattle battle)
        {
            var session = Begin(battle.Party, battle.Others, battle.Seed, battle.Plan);
            var (status, hands) = (session.Manager.playerTeam.status, new ScriptHands(session.Manager.playerTeam, battle.Seed));
            var (worst, isContest) = (0f, false);
            while (!session.HasEnded)
            {
                hands.Step(1 / 60.0);
                session.Step(1 / 60f);
                isContest = session.Manager.IsContestActive || isContest && status.hadComboDamage;
                if (!isContest && status.hadComboDamage)
                    worst = Math.Max(worst, status.comboDamage / status.activeCharaStatusRef.status.healthMax);
            }
            return worst;
        }
    }

    /// <summary>
    /// Whoever thinks for long is waited for in his first fights, and for less and less after them. He still wins most of the first two
    /// chapters, as AUTO would with his party, and sees the best art of a fighter in most fights. Only whoever takes more than six seconds for
    /// each card has to learn to be quicker.
    /// </summary>
    [Theory, InlineData(Hands.Pondering, .85f), InlineData(Hands.Brooding, .4f)]
    public void WhoThinksForLongStillWins(Hands hands, float leastShare)
    {
        using var world = new PlayerWorld(master: content.Master);
        var results = StageBattles(rounds: 30, static stage => stage.story_master_id is > 10_010_101 and < 10_010_204)
            .Select(battle => battle with { Party = Party((int)(StrengthOf(battle) * Usual), battle.Seed, hasHero: true) })
            .ToArray()
            .AsParallel()
            .Select(battle => Play(battle, hands))
            .ToArray();
        Assert.InRange(results.Average(static r => r.Share), leastShare, 1);
        Assert.InRange(results.Average(static r => r.Ultimates > 0 ? 1 : 0), .75, 1);
    }

    /// <summary>
    /// Somebody who enjoys the pictures and hardly ever evades, with the party of his first evening: he loses nobody in the first two fights, is
    /// wounded in the third, and loses a fighter now and then from the fourth on.
    /// </summary>
    [Fact]
    public void TheFirstEveningIsFelt()
    {
        using var world = new PlayerWorld(master: content.Master);
        var results = OfTheFirstEvening(rounds: 60)
            .ToArray()
            .AsParallel()
            .Select(static battle => (battle.Stage, Result: Play(battle, Hands.Looking)))
            .ToArray()
            .ToLookup(static r => r.Stage % 100, static r => r.Result);
        float LeftIn(int episode) => results[episode].Average(static r => r.Left);
        float FallenIn(int episode) => results[episode].Average(static r => (float)r.Fallen);
        Assert.All([1, 2], episode => Assert.Equal((1, 0), (results[episode].Average(static r => r.Share), FallenIn(episode))));
        Assert.InRange(LeftIn(3), .5f, .85f);
        Assert.InRange(results[3].Average(static r => r.Share), .95f, 1);
        Assert.All([4, 6, 7], episode => Assert.InRange(results[episode].Average(static r => r.Share), .8f, 1));
        Assert.All([4, 6, 7], episode => Assert.InRange(LeftIn(episode), .25f, .7f));
        Assert.All([4, 6, 7], episode => Assert.InRange(FallenIn(episode), .2f, 1.3f));
    }

    /// <summary>
    /// One fight of the first chapter can be lost, and what is said then, to dodge and to fill a board, helps to win it. Players of flesh lose it
    /// more often than these hands.
    /// </summary>
    [Theory, InlineData(Hands.Looking, .6f, .85f), InlineData(Hands.Advised, .9f, 1)]
    public void TheFifthFightTeachesToDodge(Hands hands, float least, float most)
    {
        using var world = new PlayerWorld(master: content.Master);
        var fights = OfTheFirstEvening(rounds: 150, friendsBoards: hands == Hands.Advised ? 1 : 0)
            .Where(static battle => battle.Stage == 10_010_105)
            .ToArray();
        Assert.InRange(fights.AsParallel().Average(battle => Play(battle, hands).Share), least, most);
    }

    /// <summary>
    /// The first chapter with what a player of an evening really has: a hero with a full board, the two best of those whom he
    /// has drawn, with a star or two, and three more who lend their abilities.
    /// </summary>
    private static IEnumerable<StageBattle> OfTheFirstEvening(int rounds, int friendsBoards = 0)
    {
        const int stars = 2,
            drawn = 15;
        var friends = Cast.Playable.Where(static member => !member.IsAvatar).Select(static member => member.Id).ToArray();
        foreach (var battle in OnTheWay(rounds, size: 1, boards: 0).Where(static battle => battle.Stage < 10_010_200))
        {
            var (level, isFirst) = (battle.Party[0].level, battle.Stage < 10_010_104);
            var hero = new CharacterMasterProxy(
                Cast.Avatar,
                level,
                isFirst ? 0 : 1,
                0,
                OriginalMasterCharacter.GetSyncedBoost(Cast.Avatar, isFirst ? 0 : 1, 0)
            );
            new Random(battle.Seed).Shuffle(friends);
            FighterSheet[] party =
            [
                hero.ToSheet(),
                .. friends
                    .Take(drawn)
                    .Select(id => new CharacterMasterProxy(
                        id,
                        level,
                        stars,
                        0,
                        OriginalMasterCharacter.GetSyncedBoost(id, friendsBoards, 0)
                    ))
                    .OrderByDescending(static friend => friend.combat_power)
                    .Take(5)
                    .Select(static friend => friend.ToSheet()),
            ];
            yield return battle with
            {
                Party = party[..3],
                Behind = battle.Stage < 10_010_103 ? [] : party[3..],
            };
        }
    }

    /// <summary>Nobody waits for ever: from the fourth episode on, a fight that nobody plays is lost, and long before its time is over.</summary>
    [Fact]
    public void AFightThatNobodyPlaysIsLost()
    {
        using var world = new PlayerWorld(master: content.Master);
        var fights = StageBattles(rounds: 10, static stage => stage.story_master_id is > 10_010_103 and < 10_010_204)
            .AsParallel()
            .Select(static battle => Play(battle, Hands.Idle))
            .ToArray();
        Assert.All(fights, static fight => Assert.Equal(0, fight.Share));
        Assert.InRange(fights.Average(static fight => fight.Seconds), 45, 100);
    }

    /// <summary>
    /// Whoever swipes when the ring has closed has dodged, also with a slow hand on a slow machine, and when he has touched another card before.
    /// </summary>
    [Theory, InlineData(.1), InlineData(.9)]
    public void ASwipeAtTheMomentDodges(double secondsToSwipe)
    {
        using var world = new PlayerWorld(master: content.Master);
        var fights = OnTheWay(rounds: 12, size: 3, boards: 0)
            .Where(static battle => battle.Stage % 100 < 4)
            .ToArray()
            .AsParallel()
            .Select(Swipe)
            .ToArray();
        var (signs, dodges) = (fights.Sum(static f => f.Signs), fights.Sum(static f => f.Dodges));
        Assert.True(signs > fights.Length && dodges > .9f * signs, $"{dodges} dodges at {signs} signs");

        (int Signs, int Dodges) Swipe(StageBattle battle)
        {
            const double tick = 1 / 60.0,
                untilTheBlow = 1.5;
            var session = Begin(battle.Party, battle.Others, battle.Seed, battle.Plan);
            var (team, now, random) = (session.Manager.playerTeam, 0.0, new Random(battle.Seed));
            var wishes = new PlayerWishes(team, () => now);
            var (signs, dodges, before, seenAt, swipedAt) = (0, 0, 0, double.NaN, double.NaN);
            for (; !session.HasEnded; now += tick)
            {
                wishes.Update();
                // As the signs on the screen have it.
                var isSeen = Threat.CanBeEvaded(team) && Threat.SecondsToMoment(team) <= 0 && !team.arts.HasReservedArts();
                if (isSeen && double.IsNaN(seenAt))
                    (seenAt, before) = (now, team.statsMgr.GetCount(Counter.DodgeSucceeded));
                if (now > seenAt + secondsToSwipe && double.IsNaN(swipedAt))
                {
                    wishes.Step(Trigger.Type.LeftStep);
                    swipedAt = now;
                }
                if (now > swipedAt + untilTheBlow)
                {
                    signs++;
                    dodges += team.statsMgr.GetCount(Counter.DodgeSucceeded) > before ? 1 : 0;
                    (seenAt, swipedAt) = (double.NaN, double.NaN);
                }
                if (!wishes.IsIdle && double.IsNaN(seenAt) && !team.arts.HasReservedArts())
                    wishes.PlayCard(random.Next(4));
                session.Step((float)tick);
            }
            return (signs, dodges);
        }
    }

    /// <summary>
    /// Blows, falls, friends who come in, clashes, Finishers and missing energy: whatever happens after a card was touched, it is marked until
    /// it goes, or he is told that it does not.
    /// </summary>
    [Fact]
    public void NoTouchedCardIsForgotten()
    {
        const float tick = 1 / 60f;
        using var world = new PlayerWorld(master: content.Master);
        var forgotten = StageBattles(rounds: 4, IsForBeginners).AsParallel().SelectMany(Forgotten).ToArray();
        Assert.Equal("", string.Join(", ", forgotten));

        static List<string> Forgotten(StageBattle battle)
        {
            var session = Begin(battle.Party, battle.Others, battle.Seed, battle.Plan);
            var (fight, team, random) = (session.Manager, session.Manager.playerTeam, new Random(battle.Seed));
            var (now, actsAt, touched, forgotten) = (0f, 0f, new HashSet<int>(), new List<string>());
            var wishes = new PlayerWishes(team, () => now);
            int CardIn(int slot) => team.status.GetArtsCardHand(slot).indexInDeck;
            wishes.GivenUp += slot => touched.Remove(CardIn(slot));
            wishes.FellBack += slot => touched.Remove(CardIn(slot));
            for (; !session.HasEnded; now += tick)
            {
                wishes.Update();
                if (now > actsAt)
                {
                    actsAt = now + .3f + random.NextSingle() * 2;
                    Press(random.Next(4));
                }
                // It was played, or the opponent has taken it.
                touched.RemoveWhere(card => team.status.FindArtsCardInHand(card) < 0);
                if (!wishes.IsIdle && touched.RemoveWhere(card => !IsMarked(team.status.FindArtsCardInHand(card))) > 0)
                    forgotten.Add($"{battle.Stage} at {now:0.0}");
                session.Step(tick);
            }
            return forgotten;

            bool IsMarked(int slot) => wishes.IsAwaited(slot) || team.arts.reservedInfo.Exists(card => card.slotIndex == slot);

            void Press(int key)
            {
                if (fight.comboModeManager.isInput)
                    fight.comboModeManager.SelectCard(key);
                else if (fight.dokabakiManager.isChallenge)
                    fight.dokabakiManager.StopGauge();
                else if (random.Next(8) == 0)
                    wishes.Change(1 + key % 2);
                else if (!wishes.IsIdle || wishes.IsBetweenRounds && !fight.IsContestActive)
                {
                    wishes.PlayCard(key);
                    touched.Add(CardIn(key));
                }
            }
        }
    }

    /// <summary>Before that nobody is beaten who looks, but whoever only presses what lights up feels that he is answered.</summary>
    [Fact]
    public void TheSecondAndThirdEpisodePushBack()
    {
        const int rounds = 40;
        using var world = new PlayerWorld(master: content.Master);
        var battles = OnTheWay(rounds, size: 3, boards: 0).Where(static battle => battle.Stage is 10_010_102 or 10_010_103).ToArray();
        var (pressed, read) = (ResultsOf(Hands.Mashing), ResultsOf(Hands.Slow));
        Assert.InRange(pressed.Average(static r => r.Share), .7f, 1);
        Assert.InRange(pressed.Average(static r => r.Left), .4f, .8f);
        Assert.InRange(read.Average(static r => r.Share), .95f, 1);

        (float Share, float Left)[] ResultsOf(Hands hands) =>
            [.. battles.AsParallel().Select(battle => Play(battle, hands)).Select(static r => (r.Share, r.Left))];
    }

    /// <summary>The hero, with friends, as strong as the battles before have made them.</summary>
    /// <param name="boards">How many everybody has filled.</param>
    private static List<StageBattle> OnTheWay(int rounds, int size, int boards)
    {
        var friends = Cast.Playable.Where(static member => !member.IsAvatar).Select(static member => member.Id).ToArray();
        var experience = 0L;
        var battles = new List<StageBattle>();
        foreach (var episode in content.Master.story_main.data)
        {
            var stage = content.Master.story_master.GetData(episode.story_master_normal_id)!;
            var level = CharacterParameterGenerator.GetLevel(experience, 1);
            for (var round = 0; round < rounds; round++)
            {
                var seed = stage.story_master_id + round * 7919;
                int[] party = [Cast.Avatar, .. new Random(seed).GetItems(friends, size - 1)];
                var sheets = party.Select(id =>
                    new CharacterMasterProxy(id, level, boards, 0, OriginalMasterCharacter.GetSyncedBoost(id, boards, 0)).ToSheet()
                );
                battles.Add(new StageBattle(stage.story_master_id, [.. sheets], Opponents(stage), seed, Plan(stage)));
            }
            experience += Members(stage).Sum(static member => member.exp);
        }
        return battles;
    }

    /// <summary>A player who puts on the first pieces that he finds is to feel it in the next battle.</summary>
    [Fact]
    public void FirstPiecesAreFelt()
    {
        const int rounds = 300,
            usualValue = 60;
        using var world = new PlayerWorld(master: content.Master);
        static SEquipmentInfo Piece(EquipmentLine line)
        {
            var none = new SEquipmentAbilityInfo(-1, 0, 0, 0, 0, 0);
            return new(
                1,
                new(content.Master.equipment_ability_table.GetData((int)line)!.table[0].equipment_ability_id, usualValue, 0, 0, 0, 0),
                none,
                none,
                0
            );
        }
        EquipmentLine[] lines = [EquipmentLine.Blade, EquipmentLine.Cape, EquipmentLine.Pendant];
        var battles = (
            // Before, a beginner wins anyway.
            from battle in StageBattles(rounds, static stage => stage.story_master_id is > 10_010_304 and < 10_010_400)
            select (
                Plain: battle,
                Worn: battle with
                {
                    Party = [.. battle.Party.Zip(lines, static (sheet, line) => sheet with { equipments = [Piece(line)] })],
                }
            )
        ).ToArray();
        // Others win nearly all of these anyway.
        var shares = battles
            .AsParallel()
            .Select(static b => (Plain: Play(b.Plain, Hands.Mashing).Share, Worn: Play(b.Worn, Hands.Mashing).Share))
            .ToArray();
        Assert.InRange(shares.Average(static share => share.Worn) - shares.Average(static share => share.Plain), .02f, .2f);
    }
}
