/*
 * Checks the numbers that CharacterParameterGenerator, CharacterMasterProxy and their helpers draw
 * from the master tables. Create fills a world with one fighter whose tables give round values,
 * and Boards makes boards with chosen panels released; tests add what else they need to the
 * world's master and compare the result with numbers that can be worked out by hand. The static
 * helpers take no world as an argument, so a PlayerWorld must be alive while they are called.
 * Rates in the form and awakening tables count in ten-thousandths: 11500 multiplies by 1.15.
 */
using Vortan.Data.Characters;
using Vortan.Data.Player;
using Vortan.Data.Rules;
using Vortan.Rules.Master;
using Vortan.Tests.Player;
using BoostInfo = Vortan.Data.Player.UserData.UserUnit.UnitInfo.BoostInfo;

namespace Vortan.Tests.Characters;

public class StatTests
{
    private const int Fighter = 11;

    /// <summary>Stages favour a fighter by the tags of all forms, and the Tower by those of the first one.</summary>
    [Theory]
    [InlineData(false, new[] { 1, 2 })]
    [InlineData(true, new[] { 1 })]
    public void TheTowerCountsTheTagsOfOneForm(bool isOneForm, int[] tags)
    {
        // Form 0 carries element 1 and form 1 element 2, so counting one form must leave out the
        // 2.
        using var world = new PlayerWorld();
        foreach (var form in new[] { 0, 1 })
            world.Master.character_element_correlation_master.data.Add(
                new()
                {
                    character_id = Fighter,
                    form_id = (short)form,
                    element_id = form + 1,
                }
            );
        Assert.Equal(tags, PartyFighters.FavourTags(Fighter, isOneForm).Order());
    }

    /// <summary>A fighter with three boards. Panel 0 of the first one gives 300 health, panel 61 (the awakening's) 40.</summary>
    private static PlayerWorld Create()
    {
        var world = new PlayerWorld();
        var master = world.Master;
        master.character_property_master.data.Add(
            new character_property_master.Data(Fighter) { awake_available_flag = 1, character_attribute_id = 2 }
        );
        // health_max is what growth adds, not the final figure: at level 9999 health is 1000 +
        // 5000 = 6000.
        master.character_spec_master.data.Add(
            new character_spec_master.Data(Fighter)
            {
                boost_param_master_id = 1,
                boost_class_up_master_id = 1,
                health_min = 1000,
                health_max = 5000,
                slash_resist = 1000,
                support_ability_id = 70,
                z_ability_id1 = 1,
                z_ability_id2 = 2,
                z_ability_id3 = 3,
                z_ability_id4 = 4,
            }
        );
        // These are rates on the values of the first form: health is multiplied by 1.1 and
        // slash_resist by 1.5. The strike arts are replaced outright.
        master.character_form_spec.data.Add(
            new character_form_spec.Data(Fighter)
            {
                form_id = 1,
                health = 11000,
                slash_resist = 15000,
                strike_arts_spec_id = 55,
            }
        );
        // The awakening has a row for each form. It multiplies health by 1.15 and halves
        // slash_resist, and the -1 leaves the strike arts as they are.
        foreach (var form in new[] { 0, 1 })
            master.character_plenty_spec.data.Add(
                new character_plenty_spec.Data(Fighter)
                {
                    form_id = form,
                    health = 11500,
                    slash_resist = 5000,
                    strike_arts_spec_id = -1,
                }
            );
        // A row belongs to a board by character_class_id and to a panel by boost_id. awaken_cost
        // is the number of plenty shards at which a step of the awakening is reached; the costs
        // are not added up, so 300 shards are enough for both steps.
        master.boost_param_master.data.Add(
            new boost_param_master.Data(1)
            {
                table =
                [
                    new()
                    {
                        character_class_id = 1,
                        boost_id = 0,
                        boost_status1_id = (short)BoostFunction.ParamType.Health,
                        boost_status1_param = 300,
                    },
                    new()
                    {
                        character_class_id = 1,
                        boost_id = 61,
                        boost_status1_id = (short)BoostFunction.ParamType.Health,
                        boost_status1_param = 40,
                        awaken_cost = 100,
                    },
                    new()
                    {
                        character_class_id = 2,
                        boost_id = 61,
                        boost_status1_id = (short)BoostFunction.ParamType.Health,
                        boost_status1_param = 7,
                        awaken_cost = 300,
                    },
                    new()
                    {
                        character_class_id = 2,
                        boost_id = 1,
                        boost_status1_id = (short)BoostFunction.ParamType.GuardStrikeProb,
                        boost_status1_param = -150,
                    },
                ],
            }
        );
        // The classes below share this layout, so each board has three panels.
        // ACupOpensWholeBoards counts on that number.
        master.boost_panel_master.data.Add(
            new boost_panel_master.Data(8)
            {
                table = [new() { boost_id = 0 }, new() { boost_id = 1 }, new() { boost_id = 61, show_condition = 1 }],
            }
        );
        // Fills the first bonus slot only; -1 marks the others as unused. Bonus 0 sets level_max,
        // and bonus 1 adds to equipment_count.
        boost_class_up_master.Table Class(short id, short bonus, int value) =>
            new()
            {
                character_class_id = id,
                boost_panel_master_id = 8,
                boost_status1_id = bonus,
                boost_status1_param = value,
                boost_status2_id = -1,
                boost_status3_id = -1,
                boost_status4_id = -1,
                boost_status5_id = -1,
                boost_status6_id = -1,
                boost_status7_id = -1,
            };
        master.boost_class_up_master.data.Add(
            new boost_class_up_master.Data(1) { table = [Class(1, 0, 300), Class(2, 1, 1), Class(3, 0, 500)] }
        );
        // A rank takes ten times its number in shards, so rank 7 begins at 70.
        for (short rank = 0; rank <= 14; rank++)
            master.shard_master.data.Add(new() { chara_rank = rank, shard_num = rank * 10 });
        // Bonus types 2, 3 and 4 open the second, third and fourth ability at ranks 3, 5 and 7.
        // The first ability needs no row.
        foreach (var (bonus, rank) in new (short, short)[] { (2, 3), (3, 5), (4, 7) })
            master.rankup_master.data.Add(new() { bonus_type = bonus, chara_rank = rank });
        return world;
    }

    /// <summary>
    /// Numbers the boards from 1 and releases the same panels on each, even where the table has no
    /// row. Panel 0 of board 2 is such a case and adds nothing.
    /// </summary>
    private static List<BoostInfo> Boards(int count, params int[] released) =>
        [
            .. Enumerable
                .Range(1, count)
                .Select(board =>
                {
                    var info = new BoostInfo(board, Fighter, 0, 0);
                    info.AddReleaseFlag(released);
                    return info;
                }),
        ];

    /// <summary>
    /// Traced for level 5000 and rank 7: growth gives 3500, panel 0 adds 300, and the rank makes it
    /// 3800 × 1.2 = 4560. Form 1 multiplies all but the panel's 300: 4260 × 1.1 + 300 = 4986. The
    /// awakening multiplies by 1.15 and adds the 40 of panel 61 afterwards. With both, 4260 × 1.1 ×
    /// 1.15 is cut off to 5388, and 300 × 1.15 = 345 and the 40 are added. A second step adds only
    /// the 7 of board 2. Rank 6 gives 3800 × 1.17 = 4446.
    /// </summary>
    [Theory]
    // Level alone.
    [InlineData(0, 0, 0, 0, 0, 1000)]
    [InlineData(100, 0, 0, 0, 0, 1049)]
    [InlineData(5000, 0, 0, 0, 0, 3500)]
    [InlineData(9998, 0, 0, 0, 0, 5989)]
    [InlineData(9999, 0, 0, 0, 0, 6000)]
    [InlineData(9999, 14, 0, 0, 0, 8160)]
    // With a board, its rank bonus, a form, an awakening, and both.
    [InlineData(5000, 7, 0, 0, 1, 4560)]
    [InlineData(5000, 7, 0, 1, 1, 4986)]
    [InlineData(5000, 7, 1, 0, 1, 5244 + 40)]
    [InlineData(5000, 7, 1, 1, 1, 5388 + 345 + 40)]
    // Ranks below 7 have no awakening, and one step of it opens the panels of one board.
    [InlineData(5000, 6, 1, 0, 1, 4446)]
    [InlineData(5000, 7, 1, 0, 2, 5244 + 40)]
    [InlineData(5000, 7, 2, 0, 2, 5244 + 47)]
    public void HealthGrows(int level, int rank, int plentyRank, int form, int boards, int health)
    {
        using var world = Create();
        // Panel 61 is released in each case with a board, so rank and plentyRank alone decide
        // whether it counts.
        var parameter = CharacterParameterGenerator.Parameter(new(level, rank, plentyRank, Boards(boards, 0, 61)), Fighter, form);
        Assert.Equal(health, parameter.health);
    }

    [Fact]
    public void ClassesGiveMoreThanStats()
    {
        using var world = Create();
        var parameter = CharacterParameterGenerator.Parameter(new(1, 0, 0, Boards(3, 1)), out var boost, out var rest, Fighter);
        // level_max is the 500 of the third class, not the sum 300 + 500. Panel 1 has a row on
        // board 2 only, and its -150 comes out as -1, in line with a division by 100 cut off
        // toward zero.
        Assert.Equal(
            (500, 2, -1, 70, 1),
            (
                parameter.level_max,
                parameter.equipment_count,
                parameter.guard_strike_prob,
                parameter.support_ability,
                parameter.strike_arts_level
            )
        );
        // The two extra results split the parameter by source: the equipment places come from the
        // boards, the starting health from the rest.
        Assert.Equal((2, 0, 1000), (boost.equipment_count, rest.equipment_count, rest.health));
        // A fourth board has no class row and fighter 12 has no rows at all. Both must throw
        // instead of giving partial numbers.
        Assert.Throws<InvalidDataException>(() => CharacterParameterGenerator.Parameter(new(1, 0, 0, Boards(4)), Fighter));
        Assert.Throws<InvalidDataException>(() => CharacterParameterGenerator.Parameter(new(1, 0, 0, null), 12));
    }

    /// <summary>
    /// 69 shards are one short of rank 7, and 999 lie beyond the last row, so the rank stays at 14.
    /// The 300 plenty shards would pay for two steps of the awakening, but give none below rank 7.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(69, 6, 0)]
    [InlineData(70, 7, 2)]
    [InlineData(999, 14, 2)]
    public void RanksFollowFromShards(int shards, int rank, int plentyRank)
    {
        using var world = Create();
        world.Master.common_setting.data.Add(new common_setting.Data("default_chara_exp") { value = "0" });
        world.Data.unit.AddUnit(Fighter);
        world.Data.Item.UpdateCharacterShard(Fighter, shards);
        world.Data.Item.UpdateCharacterPlentyShard(Fighter, 300);
        Assert.Equal(
            (rank, plentyRank),
            (world.Root.characterParameter.GetRank(Fighter), world.Root.characterParameter.GetPlentyRank(Fighter))
        );
    }

    [Fact]
    public void LevelsFollowFromExperience()
    {
        using var world = Create();
        for (var rarity = 0; rarity < 2; rarity++)
        for (var level = 1; level <= 9999; level++)
            world.Master.exp_master.data.Add(new() { chara_level = level, exp_num = (level - 1) * (rarity + 1) });
        // With rarity 0, 10 experience is exactly what level 11 needs. With rarity 1, level 5
        // needs 8 and level 6 needs 10, so 9 gives level 5. More than the last row asks for stays
        // at 9999, and a rarity without rows gives level 1.
        Assert.Equal(
            [1, 11, 5, 9999, 1],
            [ExpTable.LevelOf(0, 0), ExpTable.LevelOf(0, 10), ExpTable.LevelOf(1, 9), ExpTable.LevelOf(1, 1 << 20), ExpTable.LevelOf(2, 10)]
        );
    }

    /// <summary>
    /// Three members show the power whole. The numbers for four and seven match 12000 / 1.3 and
    /// 12000 / 7, both cut off.
    /// </summary>
    [Theory]
    [InlineData(12000, 3, 12000)]
    [InlineData(12000, 4, 9230)]
    [InlineData(12000, 7, 1714)]
    public void BigPartiesCountLess(float power, int members, int shown)
    {
        using var world = new PlayerWorld();
        Assert.Equal(shown, world.Root.characterParameter.GetPartyPower(power, members));
    }

    [Fact]
    public void AFighterIsSeenThroughAllItsLayers()
    {
        using var world = Create();
        world.Master.character_element_correlation_master.data.AddRange([
            new() { character_id = Fighter, element_id = 15002 },
            new() { character_id = Fighter, element_id = 300 },
        ]);
        var own = Boards(2, 0, 61);
        var fighter = new CharacterMasterProxy(Fighter, 12000, 7, 1, own);
        // Level 12000 is held at 9999, rank 7 opens the fourth ability, and the awakening halves
        // slash_resist from 1000 to 500.
        Assert.Equal((9999, 4, 500), (fighter.level, fighter.z_ability_id, fighter.slash_resist));
        Assert.Equal([16000, 15002, 300], fighter.elementIds);
        // One step of the awakening leaves panel 61 closed on the second board, so the proxy
        // counts one panel there. The caller's list keeps its two: building a proxy must not
        // change it.
        Assert.Equal((1, 2), (fighter.boostSkills[1].GetReleaseFlagCount(), own[1].GetReleaseFlagCount()));

        // The form builds on the awakened fighter, not on the bare character: 500 × 1.5 = 750.
        var form = new CharacterMasterProxy(fighter, world.Master.character_form_spec.data[0]);
        Assert.Equal(
            (1, -1, 750, 55, false),
            (form.form_id, form.z_ability_id, form.slash_resist, form.strike_arts_spec_id, form.isInitialForm)
        );

        // As long as the settings are missing, the limit changes nothing.
        fighter.ApplyLimitedBattle(OriginalMasterCharacter.SynchronizationType.Casual);
        Assert.Equal(9999, fighter.level);
        foreach (
            var (key, value) in new[]
            {
                ("casual_sync_flag", "1"),
                ("casual_sync_level", "5000"),
                ("casual_sync_rank", "3"),
                ("casual_sync_class", "3"),
            }
        )
            world.Master.common_setting.data.Add(new common_setting.Data(key) { value = value });
        fighter.ApplyLimitedBattle(OriginalMasterCharacter.SynchronizationType.Casual);
        // The limit can also add: the fighter came with two boards and leaves with three. Rank 3
        // is below 7, and no step of the awakening remains.
        Assert.Equal((5000, 3, 0, 3), (fighter.level, fighter.rank, fighter.plentyRank, fighter.boostSkills.Count));
    }

    /// <summary>
    /// A class of -1 sets no limit, 0 takes all boards away, and a number above the boards held
    /// leaves them as they are.
    /// </summary>
    [Theory, InlineData(-1, 3), InlineData(0, 0), InlineData(2, 2), InlineData(5, 3)]
    public void AStageMayLeaveOnlyTheFirstBoards(int classes, int left)
    {
        using var world = Create();
        world.Master.story_master.data.Add(new story_master.Data(900) { sync_class = (short)classes });
        Assert.Equal(left, OriginalMasterCharacter.GetTmpLevelLimitBoost(Boards(3), 900).Count);
    }

    [Fact]
    public void ACupOpensWholeBoards()
    {
        using var world = Create();
        world.Master.common_setting.data.Add(new common_setting.Data("casual_sync_class") { value = "2" });
        // Two boards with three panels each, the awakening's panel included.
        Assert.Equal(2 * 3, OriginalMasterCharacter.GetTornamentBoostReleaseCount(Fighter));
    }

    /// <summary>The avatar has abilities of its own in each form; in the first one they are those of the character.</summary>
    [Theory]
    [InlineData(2, 0, 1)]
    [InlineData(2, 1, 10)]
    [InlineData(3, 1, 20)]
    [InlineData(5, 1, 30)]
    [InlineData(9, 1, 40)]
    public void FormsOfTheAvatarHaveTheirAbilities(int rank, int form, int ability)
    {
        using var world = Create();
        world.Master.avatar_form_change.data.Add(
            new avatar_form_change.Data(1)
            {
                z_ability_id1 = 10,
                z_ability_id2 = 20,
                z_ability_id3 = 30,
                z_ability_id4 = 40,
            }
        );
        // Form 0 asks for the fighter, whose first ability is 1. Form 1 asks for the avatar, whose
        // row is read by the same ranks as for others: 3, 5 and 7 move on to the next ability.
        Assert.Equal(ability, OriginalMasterCharacter.GetZAbilityId(form == 0 ? Fighter : CharacterID.Ondri_01_9000, rank, form));
    }

    /// <summary>Boards of other players' fighters are guessed by their level. The core of the last board stays closed.</summary>
    [Theory]
    [InlineData(10, 1, 0)]
    [InlineData(60, 1, 13)]
    [InlineData(200, 3, 35)]
    public void ALevelTellsWhichBoardsAreUsuallyOpen(int level, int boards, int panels)
    {
        using var world = Create();
        // The first two classes name levels 50 and 100, the last one none (-1). Level 10 is below
        // both and has one board with nothing open; level 60 lies between them and has panels open
        // but still one board; level 200 is past both and has all three.
        world.Master.boost_class_up_master.data[0] = new boost_class_up_master.Data(1)
        {
            table =
            [
                .. new (short Level, short Panels)[] { (50, 2), (100, 2), (-1, -1) }.Select(
                    static (next, i) =>
                        new boost_class_up_master.Table
                        {
                            character_class_id = (short)(i + 1),
                            boost_panel_master_id = 8,
                            base_unlock_level = next.Level,
                            base_unlock_condition = next.Panels,
                        }
                ),
            ],
        };
        var usual = BoostInfo.Usual(Fighter, level);
        Assert.Equal((boards, panels), (usual.Count, usual.Sum(static board => board.GetReleaseFlagCount())));
    }

    [Fact]
    public void FightersOfTheComputerOverrideTheirCharacter()
    {
        using var world = Create();
        // A -1 in health or slash_resist takes the value of the base character at level 9999, here
        // 6000 and 1000. Other values, such as 77 or 66, replace it.
        foreach (var form in new[] { 0, 1, 2 })
            world.Master.story_character_master.data.Add(
                new story_character_master.Data(500)
                {
                    base_character_id = Fighter,
                    form_id = form,
                    form_change_condition = form == 0 ? 1 : -1,
                    health_gauge_num = 1,
                    story_character_level = 9999,
                    health = form == 0 ? -1 : 77,
                    attribute_id = 4,
                    story_character_element_id_1 = 301,
                    slash_resist = -1,
                    strike_arts_spec_id = 66,
                    unique_ability1_id = 9,
                    unique_ability2_id = -1,
                }
            );
        var first = new CharacterMasterProxy(NpcTable.Story, 500, 0);
        // An initialHealthRate of 30000 fits three forms with one gauge each, at 10000 a gauge.
        Assert.Equal(
            (Fighter, 6000, 1000, 66, 30000, 2),
            (
                first.character_id,
                first.health,
                first.slash_resist,
                first.strike_arts_spec_id,
                first.initialHealthRate,
                first.form_health_gauge_num
            )
        );
        // Attribute 4 appears as 15004, followed by the element of the row. The elements of the
        // base character are not mixed in.
        Assert.Equal([15004, 301], first.elementIds);
        Assert.Equal(77, new CharacterMasterProxy(NpcTable.Story, 500, 1).health);
    }

    [Fact]
    public void OnlyTheBestTitleOfAGroupCounts()
    {
        using var world = Create();
        // Status 0 is health and 5 is cri; the 999 under 9 must not show up in the result. A flag
        // of 0 makes a title count when held, 1 when equipped.
        item_title_param.Data Title(int id, int group, int rank, short flag, int health) =>
            new(id)
            {
                title_group_id = group,
                title_status_rank = rank,
                title_status_config_flag = flag,
                title_status1_id = 0,
                title_status1_param = health,
                title_status2_id = 5,
                title_status2_param = 1,
                title_status3_id = 9,
                title_status3_param = 999,
                title_status4_id = -1,
                title_status5_id = -1,
            };
        world.Master.item_title_param.data.AddRange([
            Title(1, 1, 2, 0, 10),
            Title(2, 1, 3, 0, 20),
            Title(3, 2, 1, 0, 40),
            Title(4, 2, 2, 1, 80),
            Title(5, 3, 1, 1, 160),
        ]);
        // Title 2 wins group 1. In group 2 title 4 outranks title 3 but counts only when equipped,
        // so the group gives nothing, and the 40 of title 3 does not step in. The unknown 99 is
        // passed over.
        Assert.Equal(new STitleStatus { health = 20, cri = 1 }, STitleStatus.GenerateHoldTitleStatus([1, 2, 3, 4, 99]));
        Assert.Equal((160, 0), (STitleStatus.GetEquipTitleStatus(5).health, STitleStatus.GetEquipTitleStatus(2).health));
        Assert.Equal(1000 + 160, new CharacterMasterProxy(Fighter, 1, 0, 0, equipTitleId: 5).health);
    }
}
