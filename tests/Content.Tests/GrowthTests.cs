/*
 * Runs the rules for growth, equipment, friendship, boards and items over the master data of one
 * shared `ContentPack`. Tests that make a `CharacterMasterProxy` open a `PlayerWorld` on that data
 * first, because the proxy is not handed the tables itself; the sheet or abilities made from it
 * are then checked. Tests of rules that take the master as an argument do without a world. Many
 * checks run over whole tables, so a new row is tested as soon as it is added.
 */
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Content;
using Vortan.Content.World;
using Vortan.Core;
using Vortan.Data.Characters;
using Vortan.Data.Player;
using Vortan.Data.Rules;
using Vortan.Rules;
using Vortan.Rules.Master;
using Vortan.Tests.Player;
using BoostInfo = Vortan.Data.Player.UserData.UserUnit.UnitInfo.BoostInfo;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Tests;

/// <summary>The client's rules over the whole world: what a player can get has a name, and who can be fielded has stats.</summary>
public sealed class GrowthTests
{
    /// <summary>
    /// Static, because xUnit makes a new instance of the class for each test case and would
    /// otherwise build the content each time.
    /// </summary>
    private static readonly ContentPack content = new();

    [Fact]
    public void EveryFighterCanBeRaisedAndFielded()
    {
        using var world = new PlayerWorld(master: content.Master);
        var fighters = content.Master.character_property_master.data.FindAll(row => row.character_release_flag == 1);
        // `Assert.All` passes on an empty list, so a release flag that matched nobody would go
        // unnoticed without this.
        Assert.NotEmpty(fighters);
        Assert.All(
            fighters,
            row =>
            {
                var boards = OriginalMasterCharacter.GetSyncedBoost(
                    row.character_id,
                    PlentyFunction.PLENTY_RANK_MAX,
                    PlentyFunction.PLENTY_RANK_MAX
                );
                var young = new CharacterMasterProxy(row.character_id, 1, 0, 0, [new BoostInfo(1, row.character_id, 0, 0)]).ToSheet();
                // The other end of the range: full rank, all that the boards give, and awakening
                // only for those whose row allows it. The others stay at 0.
                var grown = new CharacterMasterProxy(
                    row.character_id,
                    9999,
                    PlentyFunction.Z_RANK_MAX,
                    row.awake_available_flag == 1 ? PlentyFunction.PLENTY_RANK_MAX : 0,
                    boards
                ).ToSheet();
                Assert.True(
                    young.health_nonboost > 0 && young.strike_atk_nonboost > 0 && young.shot_def_nonboost > 0,
                    $"{row.character_id} has no stats"
                );
                // Health is compared in two portions, without boosts and from boosts alone, so
                // that growth in one cannot hide a standstill in the other.
                Assert.True(
                    grown.health_nonboost > young.health_nonboost && grown.health_boostonly > young.health_boostonly,
                    $"{row.character_id} does not grow"
                );
                // One resistance is taken from each sheet: 100 is the value at the start and has
                // to stay so after all growth.
                Assert.Equal((100, 100), (young.slash_resist, grown.explosion_resist));
                Assert.True(
                    grown.strikeArts.power > 0 && grown.shotArts.power > 0 && grown.specialArts.power > 0,
                    $"{row.character_id} has no arts"
                );
            }
        );
    }

    /// <summary>
    /// A night of lessons gives about as much as a chapter played in an evening, and never much more. A lesson that helps latecomers only a
    /// few times may give more.
    /// </summary>
    [Theory, InlineData(1), InlineData(2), InlineData(3)]
    public void ANightInTheYardIsWorthAnEvening(int chapter)
    {
        // Both numbers are in the terms of the tables: a character id, and a length to compare
        // with `training_time`.
        const int bram = 2,
            night = 480;
        var master = content.Master;
        // Adds up the experience of all opponents in the chapters asked for, going from episode to
        // story, to enemy party, to its members. Places in a party without a positive id are
        // skipped. An opponent who appears in several episodes counts each time, and the sum is
        // made in `long` so that it does not overflow an `int`.
        long Fights(Func<int, bool> isAsked) =>
            master
                .story_main.data.Where(episode => isAsked(episode.story_chapter_id))
                .Select(episode => master.story_master.GetData(episode.story_master_normal_id)!.enemy_story_party_id)
                .SelectMany(party => master.story_party.GetData(party)!.story_party_story_characters_id)
                .Where(static id => id > 0)
                .Sum(id => (long)master.story_character_master.GetData(id)!.exp);
        // The level that someone has who has played all earlier chapters once. It decides which
        // lessons are open, so it has to be known before they are filtered.
        var level = Levels.LevelOf(master, 1, Fights(before => before < chapter));
        // Takes the best single lesson that fits into the night, not the sum of several. Those
        // with a limit of 0 or more on their total number are left out, as only a negative limit
        // can be repeated without end.
        var learnt = master
            .training_master.data.Where(lesson =>
                lesson.training_time <= night
                && lesson.training_play_limit_total < 0
                && TrainingFunction.GetEnableTraining(master, lesson, bram, level)
            )
            .Max(lesson => TrainingFunction.GetTrainingValue(master, lesson, bram, [3, 4, 5]));
        // If a chapter gives 1000 experience, the lesson has to teach between 500 and 1300. The
        // cast comes before the division, which would otherwise drop the fraction.
        Assert.InRange(learnt / (double)Fights(now => now == chapter), .5, 1.3);
    }

    /// <summary>A fighter's page names the next ability of each kind and what opens it, until the fighter has them all.</summary>
    [Theory]
    [InlineData(0, 0, "3", 2008)]
    [InlineData(3, 0, "6", 2008)]
    [InlineData(7, 3, "7+", 2010)]
    [InlineData(14, 7, null, null)]
    public void AFighterTellsTheNextSkill(int rank, int awakening, string? stars, int? text)
    {
        const int Bram = 2,
            FirstTaught = 3;
        using var world = new PlayerWorld(master: content.Master);
        // Two ranks make one board, rounded down: rank 7 has three boards, rank 14 all seven.
        var boards = OriginalMasterCharacter.GetSyncedBoost(Bram, rank / 2, awakening);
        // Abilities that are still closed, by kind. A lookup gives an empty sequence for a kind
        // with nothing left, where a dictionary would throw.
        var closed = FighterAbilities
            .Of(new CharacterMasterProxy(Bram, 100, rank, awakening, boards))
            .Where(static ability => !ability.IsOpen)
            .ToLookup(static ability => ability.Type);
        // `SingleOrDefault` throws if two of a kind are closed, so this also proves that only the
        // next one is named. With none left, the default has no value, which matches the null of
        // the last case.
        Assert.Equal(stars, closed[AbilityType.Z].SingleOrDefault().Value);
        Assert.Equal(text, closed[AbilityType.Plenty].SingleOrDefault().Condition?.Id);
        // Every second board teaches something from the third one on.
        Assert.Equal(new[] { 3, 5, 7 }.Count(board => board > rank / 2), closed[AbilityType.Uniqe].Count());
        // `Take(1)` looks at the nearest one and lets the check pass when all are open. The lowest
        // text allowed is 2099 + 3 = 2102.
        Assert.All(closed[AbilityType.Uniqe].Take(1), ability => Assert.True(((TextId)ability.Value!).Id >= 2099 + FirstTaught));
    }

    [Fact]
    public void AnotherFormKeepsTheAbilityOfTheStars()
    {
        using var world = new PlayerWorld(master: content.Master);
        var hero = new CharacterMasterProxy(CharacterID.Ondri_01_9000, 100, rank: 14, plentyRank: 0);
        // Compares the abilities themselves, so the change of form may alter neither the value nor
        // whether it is open.
        Assert.Equal(OfStars(hero), OfStars(hero.InForm(1)!));

        static FighterAbility OfStars(CharacterMasterProxy fighter) =>
            FighterAbilities.Of(fighter).Single(static ability => ability.Type == AbilityType.Z);
    }

    /// <summary>A fighter's page shows the gain from equipment. A new kind of piece needs a place there.</summary>
    [Fact]
    public void EveryPieceRaisesAValueThatThePageShows()
    {
        using var world = new PlayerWorld(master: content.Master);
        var fighter = new CharacterMasterProxy(2, 100, 0, 0, OriginalMasterCharacter.GetSyncedBoost(2, 1, 0));
        Assert.All(
            content.Master.equipment_ability_table.data.SelectMany(static row => row.table),
            row =>
            {
                // Each ability is worn alone, with the other two places empty, so that the gain
                // measured belongs to it and to nothing else.
                var (ability, none) = (SEquipmentAbilityInfo.Of(row.equipment_ability_id, [100, 100]), SEquipmentAbilityInfo.None);
                SEquipmentInfo[] worn = [new(1, ability, none, none, 0)];
                // The gain has to lie between a hundredth and a fifth of the fighter's power: 50
                // to 1000 for a power of 5000. An ability that the page does not count gives 0 and
                // falls below the range.
                Assert.InRange(WornStats.GainOf(fighter, worn), fighter.combat_power / 100, fighter.combat_power / 5);
            }
        );
    }

    [Fact]
    public void WhatBoardsAndAwakeningsTeachComesAlongToTheBattle()
    {
        using var world = new PlayerWorld(master: content.Master);
        Assert.All(
            content.Master.character_property_master.data.FindAll(static row => row.awake_available_flag == 1),
            row =>
            {
                var boards = OriginalMasterCharacter.GetSyncedBoost(
                    row.character_id,
                    PlentyFunction.PLENTY_RANK_MAX,
                    PlentyFunction.PLENTY_RANK_MAX
                );
                // Only rank and awakening vary; the boards stay complete, so differences between
                // sheets do not come from them.
                Vortan.Battle.Setting.FighterSheet At(int rank, int awakening) =>
                    new CharacterMasterProxy(row.character_id, 100, rank, awakening, boards).ToSheet();
                // The first two lack one condition each: rank 6 with full awakening, and rank 7
                // without any. The other four have rank 7 and awakening 1, 3, 5 and 7.
                var grades = new[] { At(6, 7), At(7, 0), At(7, 1), At(7, 3), At(7, 5), At(7, 7) }
                    .Select(static sheet => sheet.p_ability_id)
                    .ToArray();
                // -1 stands for no ability. Both rank 7 and a first awakening are needed for one,
                // and each of the four grades has to bring an ability of its own.
                Assert.Equal((-1, -1, 4), (grades[0], grades[1], grades[2..].Distinct().Count()));
                // Boards teach their three abilities even at rank 0, independent of the grades
                // above.
                var learnt = At(0, 0).boost_ability_list;
                Assert.Equal(3, learnt.Length);
                Assert.All(
                    learnt.Concat(grades[2..]),
                    static id => Assert.True(content.Master.ability_master.GetData(id)!.ability_effect1_id > 0)
                );
            }
        );
    }

    [Fact]
    public void TheFirstAwakeningChangesHowAFighterFights()
    {
        using var world = new PlayerWorld(master: content.Master);
        // Guards the check below, which would pass on an empty table.
        Assert.NotEmpty(content.Master.character_plenty_spec.data);
        Assert.All(
            content.Master.character_plenty_spec.data,
            static row =>
            {
                // The third board is the first that teaches something, so stopping there leaves
                // exactly one learnt ability to compare.
                var boards = OriginalMasterCharacter.GetSyncedBoost(row.character_id, 3, 3);
                FighterSheet At(int awakening) => new CharacterMasterProxy(row.character_id, 100, 7, awakening, boards).ToSheet();
                var (before, after) = (At(0), At(1));
                Assert.Equal((ArtsType._Ultimate, ArtsType._Arousal), (before.ultimateCard, after.ultimateCard));
                Assert.NotEqual(before.main_ability_id, after.main_ability_id);
                Assert.NotEqual(before.specialArts.nameId, after.specialArts.nameId);
                // The awakened art is stronger by seven hundredths: 1000 becomes 1070, give or
                // take 2 for rounding.
                Assert.Equal(1.07, (double)after.specialArts.power / before.specialArts.power, .002);
                // What the third board has taught becomes stronger.
                Assert.NotEqual(Assert.Single(before.boost_ability_list), Assert.Single(after.boost_ability_list));
                // The hero borrows the art by its id alone. The sheet has to carry the name of the
                // awakened art, not of the one before, and to remember whose it is.
                var hero = new CharacterMasterProxy(Cast.Avatar, 100, 0, 0).ToSheet(avatarInheritedArtsId: row.inherit_arts_id);
                Assert.Equal((row.character_id, after.specialArts.nameId), (hero.artsLender, hero.specialArts.nameId));
            }
        );
    }

    /// <summary>Alder feels at home among giants.</summary>
    [Theory]
    [InlineData("Alder", "2026/07/01 12:00:00", 15)]
    [InlineData("Alder", "2027/10/01 12:00:00", 10)]
    [InlineData("Bram", "2026/07/01 12:00:00", 10)]
    public void AFriendOfGiantsGetsCloserDuringTheirParade(string name, string date, int gain) =>
        Assert.Equal(gain, Friendship.GainOf(content.Master, Cast.Get(name).Id, 10, Period.Moment(date)!.Value));

    /// <summary>At the end of their first lap friends pass their art on, and never take it back.</summary>
    [Theory]
    [InlineData(1, 9, false)]
    [InlineData(1, 10, true)]
    [InlineData(2, 0, true)]
    [InlineData(9, 4, true)]
    public void GoodFriendsLendTheirArt(int lap, int level, bool isLent) =>
        Assert.Equal(isLent, Friendship.LendsArts(content.Master, 3, lap, level));

    /// <summary>With an empty purse prisms open as many panels as they can pay, and no more; jars come first where both may pay.</summary>
    [Theory]
    [InlineData(BoardTour.Mode.Soul, 0, 7, 0, 0)]
    [InlineData(BoardTour.Mode.Crystal, 0, 7, 7, 7)]
    [InlineData(BoardTour.Mode.Soul_Crystal, 17_000, 3, 7, 3)]
    public void PrismsOpenWhatJarsDoNotReach(BoardTour.Mode mode, int coins, int mostForPrisms, int panels, int forPrisms)
    {
        // The purse is given as a question about a price, so with 0 coins anything that costs
        // coins is refused.
        var tour = BoardTour.Of(content.Master, 3, 1, [0], 7, price => price.Coins <= coins, mode, mostForPrisms);
        // In the mixed case seven panels open and prisms pay for the three they are allowed, which
        // leaves four to the jars.
        Assert.Equal((panels, forPrisms), (tour.Boards.Sum(static part => part.Panels.Count), tour.PanelsForPrisms));
    }

    /// <summary>Stages and stalls give keepsakes of all sizes, and nothing else takes them.</summary>
    [Fact]
    public void TheWorkshopTakesAllKeepsakes()
    {
        var master = content.Master;
        // Only plans that are both shown and released count: a keepsake needed by a hidden plan
        // alone is of no use to the player.
        var taken = master
            .super_equipment_blueprint.data.Where(static plan => plan.show_flag >= 1 && plan.release_flag >= 1)
            .SelectMany(plan => Blueprints.CostsOf(master, plan))
            .Where(static cost => cost.ItemType == Category.PIECE)
            .Select(static cost => cost.ItemId);
        // Equality works both ways: no keepsake without a plan, and no plan that asks for one
        // missing from the table. Both sides are sorted, as the order of plans means nothing.
        Assert.Equal(master.item_piece.data.Select(static row => row.item_id).Order(), taken.Distinct().Order());
    }

    [Fact]
    public void EveryOpponentStandsOnItsOwnFeet()
    {
        using var world = new PlayerWorld(master: content.Master);
        Assert.All(
            content.Master.story_character_master.data,
            row =>
            {
                var sheet = new CharacterMasterProxy(NpcTable.Story, row.story_character_id, row.form_id).ToSheet();
                // Health has to equal the number in the row exactly, so nothing that raises a
                // player's fighter may be added to an opponent.
                Assert.Equal((true, 100, row.health), (sheet.isNpcChara, sheet.slash_resist, sheet.health_nonboost));
                Assert.True(sheet.strikeArts.power > 0 && sheet.initialHealthRate > 0);
            }
        );
    }

    [Fact]
    public void EveryItemHasANameAndALimit()
    {
        using var world = new PlayerWorld(master: content.Master);
        // Has to come before the first name is asked for, as the names are looked up in these
        // texts.
        world.World.AddService(ContentPack.Texts(LanguageKind.English));
        var items = world.Root.ItemParameter;
        var master = content.Master;
        // Every row of every kind of item, together with its kind, because an id alone does not
        // say which table it is from.
        var rows = Enum.GetValues<Category>()
            .SelectMany(type => ItemTables.Of(master, type).Select(row => (Type: type, Row: row)))
            .ToArray();
        // Counted without rows, or no longer given.
        Category[] others =
        [
            Category.STONE,
            Category.QUIB,
            Category.DISPATCH,
            Category.FLARION_POINT,
            Category.MISSIONPLAN_POINT,
            Category.CREATE_UNIT,
            Category.FORM_CHANGE,
            Category.AVATAR_HAIR,
            Category.AVATAR_HAIRCOLOR,
            Category.AVATAR_EYECOLOR,
            Category.AVATAR_SKIN_COLOR,
        ];
        // A kind that has no rows and is not listed above fails here, so whoever adds one has to
        // decide where it belongs.
        Assert.Empty(Enum.GetValues<Category>().Except(rows.Select(static item => item.Type)).Except(others));
        (Category, int)[] all =
        [
            (Category.STONE, 0),
            (Category.QUIB, 0),
            (Category.FLARION_POINT, 0),
            .. master.dispatch_master.data.Select(static row => (Category.DISPATCH, row.dispatch_id)),
            .. rows.Select(static item => (item.Type, item.Row.item_id)),
        ];
        Assert.All(
            all,
            item =>
            {
                // A text that is missing reads as its kind and number.
                Assert.DoesNotMatch("^$|^[A-Z_-]+:[0-9]", items.GetItemName(item.Item1, item.Item2));
                // A description may be empty, unlike a name, but may not fall back to a form such
                // as PIECE:12.
                Assert.DoesNotMatch("^[A-Z_-]+:[0-9]", items.GetItemInfo(item.Item1, item.Item2));
                if (item.Item1 != Category.FLARION_POINT)
                    Assert.True(items.GetItemCountLimit(item.Item1, item.Item2) > 0, $"{item} has no limit");
            }
        );
    }

    /// <summary>What boards teach can be reached from two arms: on some boards by either way, on the last one by both.</summary>
    [Theory, InlineData(3, true), InlineData(5, true), InlineData(7, false)]
    public void TheTaughtPanelIsReachedFromTwoArms(int board, bool isEitherEnough)
    {
        // Ids of panels on the board: the taught one and its two neighbours, one on each arm.
        const int Taught = 20,
            Before = 19,
            Beside = 15;
        // Open panels are handed over as bits, one per id: 19 and 15 give 2^19 + 2^15. The shift
        // starts from a `UInt128`, since an `int` would wrap at 32. With no ids the set is zero
        // and nothing is open.
        bool IsReached(params int[] open) =>
            BoardPlan
                .Of(
                    content.Master,
                    Cast.Get("Dax").Id,
                    board,
                    open.Aggregate(UInt128.Zero, static (all, id) => all | UInt128.One << id),
                    false
                )!
                .CanOpen(Taught);
        // Tries all four combinations of the two neighbours. Where either is enough the result is
        // false, true, true, true; on the last board only both together open the way.
        Assert.Equal(
            (false, isEitherEnough, isEitherEnough, true),
            (IsReached(), IsReached(Before), IsReached(Beside), IsReached(Before, Beside))
        );
    }
}
