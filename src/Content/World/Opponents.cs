using Vortan.Battle.Btl;
using Vortan.Data.Characters;
using Vortan.Rules.Master;

namespace Vortan.Content.World;

/// <summary>What a stage adds to the fighters of a team, in percent of the usual.</summary>
internal readonly record struct Vigour(int Health, int Attack, int Experience)
{
    public static Vigour Usual => new(100, 100, 100);
}

/// <summary>Opponents played by the computer. They grow by the same formula as the player's fighters.</summary>
internal static class Opponents
{
    /// <summary>Counts for this many helpers, when an opponent gets up again.</summary>
    private const float SecondWindCounts = 2;

    /// <summary>Parts in which a long gauge is read.</summary>
    private const int BossSections = 2,
        GiantSections = 4;

    /// <summary>The state in which opponents get up again, by difficulty.</summary>
    private static readonly short[] ghosts = [3, 3, 1, 2];

    /// <param name="strength">Percent of a player's fighter of this level.</param>
    /// <param name="health">For how many fighters' health.</param>
    public static story_character_master.Data Create(
        OriginalMasterData master,
        int id,
        CastMember member,
        int level,
        int strength,
        int difficulty,
        int form = 0,
        int next = -1,
        FormChangeCondition rise = FormChangeCondition.None,
        int health = 1,
        Vigour? vigour = null,
        Wind? wind = null,
        int ability = -1
    )
    {
        const int none = -1,
            healthBack = 45;
        var spec = master.character_spec_master.GetData(member.Id)!;
        int Stat(int min, int max) => (int)((long)CharacterParameterGenerator.StatAt(level, min, max) * strength / 100);
        var arts = (short)Math.Min(1 + difficulty * 3, 10);
        var (lasting, hitting, teaching) = vigour ?? Vigour.Usual;
        return new story_character_master.Data
        {
            story_character_id = id,
            base_character_id = member.Id,
            form_id = form,
            base_form_id = form,
            next_form_id = next,
            miasma_type = form > 0 ? ghosts[difficulty] : (short)0,
            form_change_condition = (int)rise,
            form_change_condition_param = form > 0 ? healthBack : 0,
            form_return_condition = none,
            health_gauge_num =
                health > 1 ? GiantSections
                : form > 0 || next > 0 ? BossSections
                : 1,
            story_character_name_id = member.Id,
            story_character_level = level,
            story_character_star = (short)Math.Min(difficulty * 2, 7),
            rarity = (short)member.Rarity,
            attribute_id = (short)(wind ?? member.Wind),
            battlestyle = (short)member.Style,
            health = (int)((long)health * Stat(spec.health_min, spec.health_max) * (form > 0 || next > 0 ? 3 : 4) * lasting / 400),
            strike_atk = (int)((long)Stat(spec.strike_atk_min, spec.strike_atk_max) * hitting / 100),
            shot_atk = (int)((long)Stat(spec.shot_atk_min, spec.shot_atk_max) * hitting / 100),
            strike_def = Stat(spec.strike_def_min, spec.strike_def_max),
            shot_def = Stat(spec.shot_def_min, spec.shot_def_max),
            luck = spec.luck_min,
            guard_break_gauge = spec.guard_break_gauge,
            guard_strike_prob = spec.guard_strike_prob,
            guard_shot_prob = spec.guard_shot_prob,
            strike_arts_spec_id = spec.strike_arts_spec_id,
            strike_arts_level = arts,
            shot_arts_spec_id = spec.shot_arts_spec_id,
            shot_arts_level = arts,
            special_arts_spec_id = spec.special_arts_spec_id,
            special_arts_level = arts,
            extra_arts_spec_id = spec.extra_arts_spec_id,
            extra_arts_level = arts,
            ultimate_arts_spec_id = spec.ultimate_arts_spec_id,
            ultimate_arts_level = arts,
            ultimate_artscard_id = spec.ultimate_artscard_id,
            main_ability_id = spec.main_ability_id,
            support_ability_id = spec.support_ability_id,
            z_ability_id = none,
            slash_resist = none,
            stab_resist = none,
            shock_resist = none,
            explosion_resist = none,
            story_character_element_id_1 = none,
            exp = (150 + level * 30) * teaching / 100,
            quib = 80 + level * 3,
            friendship_point = 10,
        }.Fill("unique_ability#_id", [ability]);
    }

    /// <summary>
    /// A leader with helpers, made so that a party of three with this strength in all beats them in about two of three battles.
    /// </summary>
    /// <param name="rise">How the leader, once beaten, gets up again, with less health but in the wind form. None: not at all.</param>
    /// <param name="vigour">Comes on top of the strength.</param>
    /// <param name="ghost">The leader's wind after getting up, if it changes.</param>
    /// <param name="ability">Of the leader alone, until the first fall.</param>
    public static story_character_master.Data[] Team(
        OriginalMasterData master,
        int firstId,
        IReadOnlyList<string> names,
        int level,
        int strength,
        int difficulty,
        FormChangeCondition rise = FormChangeCondition.None,
        Vigour? vigour = null,
        Wind? ghost = null,
        int ability = -1
    )
    {
        const int party = 3,
            whole = 100;
        var risesAgain = rise != FormChangeCondition.None;
        static float Cube(float value) => value * value * value;
        float Percent(int place, float percent) => place == 0 ? percent : percent * .8f;
        story_character_master.Data Member(int place, float percent, int form = 0, int next = -1, Vigour? vigour = null) =>
            Create(
                master,
                firstId + place,
                Cast.Get(names[place]),
                level,
                (int)Percent(place, percent),
                difficulty,
                form,
                next,
                form > 0 ? rise : FormChangeCondition.None,
                vigour: vigour,
                wind: form > 0 ? ghost : null,
                ability: place == 0 && form == 0 ? ability : -1
            );

        // A fighter with twice the power lasts longer, hits harder and is hurt less: powers add up in cubes, not in sums.
        var equal = MathF.Cbrt(
            names.Select((_, place) => Cube(Power(Member(place, whole))) * (risesAgain && place == 0 ? SecondWindCounts : 1)).Sum() / party
        );
        var percent = whole * ease[difficulty] * strength / party / equal;
        var helpers = names.Skip(1).Select((_, i) => Member(i + 1, percent, vigour: vigour));
        if (!risesAgain)
            return [Member(0, percent, vigour: vigour), .. helpers];
        AddSecondWind(master, Cast.Get(names[0]));
        return
        [
            Member(0, percent, next: FighterTables.OtherForm, vigour: vigour),
            Member(0, percent, form: FighterTables.OtherForm, vigour: vigour),
            .. helpers,
        ];
    }

    /// <summary>A boss fights last; other leaders begin.</summary>
    public static int[] InOrder(int[] team, bool isBoss) => isBoss ? [.. team[1..], team[0]] : team;

    /// <summary>The strength of opponents as a share of a party they match, by difficulty: the harder, the better they play.</summary>
    private static readonly float[] ease = [.89f, .80f, .72f, .65f];

    private static void AddSecondWind(OriginalMasterData master, CastMember member)
    {
        if (!master.character_form_spec.data.Exists(row => row.character_id == member.Id))
            master.character_form_spec.data.Add(FighterTables.Form(member));
    }

    /// <summary>How strong three fighters of this level are together, without anything else that makes them grow.</summary>
    public static int PartyOf(OriginalMasterData master, int level) => 3 * Power(Create(master, 0, Cast.Get("Wren"), level, 100, 0));

    public static int Power(story_character_master.Data member) =>
        CharacterParameterGenerator.GetTotalPower(
            member.story_character_level,
            member.health,
            member.strike_atk,
            member.shot_atk,
            member.strike_def,
            member.shot_def,
            member.luck,
            5000,
            1000
        );
}
