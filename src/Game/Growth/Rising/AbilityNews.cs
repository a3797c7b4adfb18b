using Vortan.Battle.Teams;
using Vortan.Data.Characters;
using Ranks = Vortan.Data.Rules.PlentyFunction.RankupMasterUtil;

namespace Vortan.Game.Growth;

/// <summary>An ability or an art in words, with what stands over it. Those of one group share that.</summary>
public readonly record struct SkillWords(string Title, string Name, string Detail)
{
    public (string Icon, Blend2 Color)? Sign { get; init; }

    /// <summary>Where an art strikes: see <see cref="Fighters.SkillList.ReachBits"/>.</summary>
    public int? Reach { get; init; }

    /// <summary>What a card does besides its blow. Its sign tells it apart from others of the same name.</summary>
    public ArtsAbilityIconType Extra { get; init; }
    public bool IsLocked { get; init; }

    public static SkillWords? Ability(World world, string title, int id) =>
        Master.ability_master.GetData(id) is { } ability
            ? new(
                title,
                Words.Of(world, Kind.ABILITY_NAME, ability.ability_name_id),
                Words.Of(world, Kind.ABILITY_DETAIL, ability.ability_detail_id)
            )
            : null;

    public static SkillWords? Art(World world, string title, int id) =>
        Master.character_arts_spec_master.GetData(id) is { } art
            ? new(title, Words.Of(world, Kind.ARTS_NAME, art.arts_name_id), Words.Of(world, Kind.ARTS_DETAIL, art.arts_detail_id))
            : null;

    public static IEnumerable<SkillWords> Abilities(World world, string title, IEnumerable<int> ids) =>
        ids.Select(id => Ability(world, title, id)).OfType<SkillWords>();

    /// <summary>An ability as it was and as it is now; only the new one, if there was none before. Nothing without a change.</summary>
    public static List<SkillWords> Change(World world, string title, int before, int after) =>
        before == after
            ? []
            :
            [
                .. Abilities(world, Words.Of(world, Texts.Cha.BeforeRise, title), [before]),
                .. Abilities(world, Words.Of(world, Texts.Cha.AfterRise, title), [after]),
            ];

    /// <summary>Each changed art as it was and as it is now.</summary>
    public static List<SkillWords> ChangedArts(World world, CharacterMasterProxy before, CharacterMasterProxy after) =>
        [
            .. ArtsOf(before, after)
                .Where(static art => art.Before != art.After)
                .SelectMany(art =>
                    new[]
                    {
                        Art(world, Words.Of(world, Texts.Cha.BeforeRise, Words.Of(world, art.Title)), art.Before),
                        Art(world, Words.Of(world, Texts.Cha.AfterRise, Words.Of(world, art.Title)), art.After),
                    }
                )
                .OfType<SkillWords>(),
        ];

    private static (TextId Title, int Before, int After)[] ArtsOf(CharacterMasterProxy before, CharacterMasterProxy after) =>
        [
            (Texts.Slb.StrikeArt, before.strike_arts_spec_id, after.strike_arts_spec_id),
            (Texts.Slb.ShotArt, before.shot_arts_spec_id, after.shot_arts_spec_id),
            (Texts.Slb.SpecialArt, before.special_arts_spec_id, after.special_arts_spec_id),
            (Texts.Slb.ExtraArt, before.extra_arts_spec_id, after.extra_arts_spec_id),
            (Texts.Slb.UltimateArt, before.ultimate_arts_spec_id, after.ultimate_arts_spec_id),
        ];

    /// <summary>Abilities that a fighter has gained by growing.</summary>
    public static List<SkillWords> Between(World world, CharacterMasterProxy before, CharacterMasterProxy after)
    {
        (string Title, int Before, int After)[] abilities =
        [
            (Words.Of(world, Texts.Cha.Ability), before.main_ability_id, after.main_ability_id),
            (Words.Of(world, Texts.Cha.FriendsAbility), before.z_ability_id, after.z_ability_id),
            (Words.Of(world, Texts.Cha.AwakeningAbility), before.p_ability_id, after.p_ability_id),
        ];
        return
        [
            .. abilities
                .Where(static ability => ability.Before != ability.After)
                .Select(ability => Ability(world, ability.Title, ability.After))
                .OfType<SkillWords>(),
            .. ArtsOf(before, after)
                .Where(static art => art.Before != art.After)
                .Select(art => Art(world, Words.Of(world, art.Title), art.After))
                .OfType<SkillWords>(),
            .. Learnt(world, after.character_id, [.. OwnOf(after).Except(OwnOf(before))]),
        ];
    }

    /// <summary>Fighters with two forms learn an ability for each of them.</summary>
    private static IEnumerable<SkillWords> Learnt(World world, int fighter, int[] abilities)
    {
        if (fighter == CharacterID.Ondri_01_9000 || Master.character_spec_master.GetData(fighter) is not { next_form_id: > 0 })
            return Abilities(world, Words.Of(world, Texts.Cha.ItsOwnAbility), abilities);
        var others = abilities
            .Select(id => Master.boost_ability_correlation_master.data.Find(row => row.ability_id == id))
            .OfType<boost_ability_correlation_master.Data>()
            .Select(own =>
                Master.boost_ability_correlation_master.data.Find(row =>
                    row.ability_group_id == own.ability_group_id && row.ability_id != own.ability_id
                )
            )
            .OfType<boost_ability_correlation_master.Data>()
            .Select(static row => row.ability_id)
            .Distinct();
        return Abilities(world, Words.Of(world, Texts.Cus.BeforeTransforming), abilities)
            .Concat(Abilities(world, Words.Of(world, Texts.Cus.AfterTransforming), others));
    }

    /// <summary>Some abilities belong to the fighter from the start and open with more stars.</summary>
    public static IEnumerable<int> OwnOf(CharacterMasterProxy fighter) =>
        fighter
            .unique_ability_list.Select(static ability => ability.abilityId)
            .Concat(fighter.boost_ability_list_show_only)
            .Where(id => Master.ability_master.GetData(id) is { } ability && ability.chara_rank_cond <= fighter.rank);

    /// <summary>Whether a party ability rises between these ranks. The fourth one counts only for a rise that ends there.</summary>
    public static bool IsAbilityRank(int oldRank, int newRank) =>
        newRank == Ranks.GetBonusRank(Ranks.eBonusType.ZAbility4)
        || new[] { Ranks.eBonusType.ZAbility2, Ranks.eBonusType.ZAbility3 }
            .Select(Ranks.GetBonusRank)
            .Any(rank => oldRank < rank && rank <= newRank);
}
