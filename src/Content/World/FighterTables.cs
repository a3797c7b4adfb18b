/*
 * Writes the master data that describes the fighters: winds, tags, abilities of their own, forms,
 * properties, values, awakening and arts. AddTo first fills the tables that do not belong to one
 * fighter, then goes through Cast.All and writes the rows of each member. The tables refer to each
 * other by computed numbers, so ArtsOf, ArtsGroup, Plus, TagOfFriend and the tag constants must be
 * used on both sides of a reference. Within a member, Spec has to run before Awakening, which
 * reads the row that Spec has added.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Data.Characters;
using Vortan.Rules;
using Vortan.Rules.Master;

namespace Vortan.Content.World;

/// <summary>Who the fighters are and what they can do.</summary>
internal static class FighterTables
{
    /// <summary>The kind of art that the hero can borrow.</summary>
    public const int Special = 3;
    /// <summary>
    /// A kind of art is used in four ways: as the last digit of an art's id, as the id of its level
    /// table, as the index into artsNames and, except for AwakenedSpecial, as the arts group. A new
    /// kind needs an entry in each of these places and must stay below 10.
    /// </summary>
    private const int ArtsLevels = 30,
        Strike = 1,
        Shot = 2,
        Extra = 4,
        Ultimate = 5,
        AwakenedSpecial = 6;

    /// <summary>In the numbers of lent arts, for those of awakened fighters.</summary>
    private const int AwakenedLent = 1000;

    /// <summary>Awakened fighters carry one tag for each awakening rank.</summary>
    public const int AwakenedTag = 16000;

    /// <summary>Fighters with this tag need ribbons of their own.</summary>
    private const int LimitedTag = 99999;

    /// <summary>
    /// Equipment asks for this tag too, so its number has to match the one that TagsOf gives out.
    /// </summary>
    public const int WideHatTag = 21;
    private const int MaskedTag = 22;

    /// <summary>The first tag of single fighters that teammates greet by name. Players don't see these.</summary>
    private const int FriendTag = 30_000;

    /// <summary>
    /// The number must be that of the card found by the fighter's name, not of a variant, so that
    /// they share one tag. Card 12 gets 30012.
    /// </summary>
    internal static int TagOfFriend(int character) => FriendTag + character;

    /// <summary>Each calling's tag follows this number.</summary>
    public const int CallingTag = 10;

    /// <summary>
    /// Indexed by kind, so the empty first entry keeps Strike at 1. The last entry repeats Special
    /// because the awakened art uses the same asset as the usual one.
    /// </summary>
    private static readonly string[] artsNames = ["", "Strike", "Shot", "Special", "Extra", "Ultimate", "Special"];
    private static readonly Wind[] winds = Enum.GetValues<Wind>();

    /// <summary>
    /// Fighter 12 has 121 for the strike and 126 for the awakened special. The single digit for the
    /// kind keeps the ids of neighbouring fighters apart.
    /// </summary>
    public static int ArtsOf(int character, int kind) => character * 10 + kind;

    public static void AddTo(OriginalMasterData master)
    {
        Winds(master);
        Tags(master);
        OwnAbilities(master);
        ArtsLevelTables(master);
        // The hero's forms are numbered from OtherForm in the order of Windborne.Forms, and Tags
        // counts the same list, so both must keep to this numbering. Harder is in percent: 15
        // gives an attack of 11500. Each form also gets a title of its own at HeroTitles plus its
        // number.
        foreach (var (place, form) in Windborne.Forms.Index())
            master.character_form_spec.data.Add(
                Form(
                    Cast.Get("Wren"),
                    form.Seconds,
                    10_000 + form.Harder * 100,
                    OtherForm + place,
                    form.Asset,
                    HeroTitles + OtherForm + place,
                    form.IsAwakened ? Cards.Awakening : null
                )
            );
        foreach (var member in Cast.All)
        {
            Properties(master, member);
            // Must come before Awakening, which looks up this row and would fail on a missing one.
            Spec(master, member);
            // Every ultimate art has a finishing move.
            master.character_pr_direction.data.Add(
                new()
                {
                    character_id = member.Id,
                    mytharic_finish_ultimate = 1,
                    // Shown as another special art: it grows during a battle.
                    advanced_special_normal = (short)(member.Name == "Sela" ? 1 : 0),
                    combination_character_id = -1,
                }
            );
            if (CanAwaken(member))
                Awakening(master, member);
            // Spec and Awakening have already written the ids of these arts into their rows.
            // Nothing reads them back while the tables are being filled, so the arts can follow
            // last.
            Arts(master, member);
        }
    }

    /// <summary>Ember singes Leaf, Leaf grounds Spark, Spark splits Swirl, Swirl scatters Tide, Tide douses Ember; Dawn and Dusk hurt each other.</summary>
    private static void Winds(OriginalMasterData master)
    {
        // A wind gets two attributes, a plain one and its plus version. They share the group of
        // the plain wind but have different names.
        foreach (var wind in winds)
        {
            master.character_attribute_master.data.Add(
                new()
                {
                    attribute_id = (int)wind,
                    attribute_group_id = (int)wind,
                    attribute_name_id = (int)wind,
                }
            );
            master.character_attribute_master.data.Add(
                new()
                {
                    attribute_id = Plus(wind),
                    attribute_type = 1,
                    attribute_group_id = (int)wind,
                    attribute_name_id = Plus(wind),
                }
            );
        }
        // One call covers plain and plus on both sides, which makes four pairs. If Ember beats
        // Leaf, plain Ember gets 125 against both kinds of Leaf and plus Ember 130; in the other
        // direction the four rows have 85, whatever the kind of the attacker.
        void Beats(Wind strong, Wind weak)
        {
            foreach (var attacker in new[] { (int)strong, Plus(strong) })
            foreach (var defender in new[] { (int)weak, Plus(weak) })
            {
                // The id is the number of rows so far plus one, so the row must be added before
                // the next id is taken.
                var rows = master.character_attribute_correlation_master.data;
                rows.Add(
                    new()
                    {
                        id = rows.Count + 1,
                        atk_attribute_id = attacker,
                        def_attribute_id = defender,
                        damage_param = (short)(attacker == (int)strong ? 125 : 130),
                    }
                );
                // Dawn and Dusk are strong against each other. A row with 85 for the way back
                // would give the same attacker and defender a second value beside the 125 or 130
                // from the opposite pair.
                if ((weak, strong) is not ((Wind.Dawn, Wind.Dusk) or (Wind.Dusk, Wind.Dawn)))
                    rows.Add(
                        new()
                        {
                            id = rows.Count + 1,
                            atk_attribute_id = defender,
                            def_attribute_id = attacker,
                            damage_param = 85,
                        }
                    );
            }
        }
        // The pairs come from Cast, so a change to who beats whom belongs there and not here.
        foreach (var (strong, weak) in Cast.Beaten)
            Beats(strong, weak);
    }

    /// <summary>A main ability is ready after 20 counts.</summary>
    private const int AbilityGauge = 200;

    /// <summary>
    /// Below 10 the plus version lies ten higher, from 10 on it is the next number: 3 becomes 13
    /// and 20 becomes 21. Plain and plus numbers go into the same id column, so a new wind needs a
    /// value for which both are still free.
    /// </summary>
    internal static int Plus(Wind wind) => (int)wind < 10 ? (int)wind + 10 : (int)wind + 1;

    private static void Tags(OriginalMasterData master)
    {
        // One number serves as the id, the name, the detail text and the sort order, so a shown
        // tag needs texts under that number.
        void Tag(int id, bool isShown) =>
            master.character_element_master.data.Add(
                new()
                {
                    element_id = id,
                    element_name_id = id,
                    element_detail_id = id,
                    show_flag = (short)(isShown ? 1 : 0),
                    sort_param = id,
                }
            );

        // A home has two tags. Fighters carry the plain number, which TagsOf hands out; the one
        // with the offset gets a row here but is not among a fighter's tags.
        foreach (var home in Enum.GetValues<Home>())
        {
            master.character_tribe_master.data.Add(new() { tribe_id = (int)home, tribe_name_id = (int)home });
            Tag((int)home, true);
            // The same home as a search names it.
            Tag(CharacterInfo.FirstHome + (int)home, false);
        }
        foreach (var calling in Enum.GetValues<Calling>())
            Tag(CallingTag + (int)calling, true);
        Tag(WideHatTag, true);
        Tag(MaskedTag, true);
        // Hidden from players, but fighters do carry these, through TagsOf.
        foreach (var wind in winds)
            Tag(CharacterInfo.FirstWind + (int)wind, false);
        // Ranks 1 to 7 get the tags 16000 to 16006. They are built without Tag because they need
        // plenty_rank, which ties the tag to a rank of awakening; TagsOf therefore leaves them
        // out.
        for (var rank = 0; rank < 7; rank++)
            master.character_element_master.data.Add(
                new()
                {
                    element_id = AwakenedTag + rank,
                    element_name_id = AwakenedTag + rank,
                    element_detail_id = AwakenedTag + rank,
                    plenty_rank = rank + 1,
                    sort_param = AwakenedTag + rank,
                }
            );
        Tag(LimitedTag, false);
        // The condition must be the same as in TagsOf. If it were narrower here, a fighter would
        // carry a tag that has no row of its own.
        foreach (var person in Person.All)
            if (person.Design.Friend >= 0)
                Tag(TagOfFriend(person.Card.Id), false);

        // Most members get forms 0 and 1, so one with four tags adds eight rows. The hero gets 0
        // and one more for each of the Windborne forms. A form left out here would lose its tags,
        // and with them whatever asks for a home or a calling.
        foreach (var member in Cast.All)
        {
            // Forms keep the fighter's own properties.
            foreach (var form in Enumerable.Range(0, member.IsAvatar ? OtherForm + Windborne.Forms.Count : OtherForm + 1))
            foreach (var tag in TagsOf(member))
                master.character_element_correlation_master.data.Add(
                    new()
                    {
                        id = master.character_element_correlation_master.Count + 1,
                        character_id = member.Id,
                        form_id = form,
                        element_id = tag,
                    }
                );
        }
    }

    /// <summary>What abilities and opponents' plans know a fighter by.</summary>
    internal static List<int> TagsOf(CastMember member)
    {
        // These three are there for everyone. Homes go in with their plain number, callings and
        // winds with an offset, since they share one range of ids.
        List<int> tags = [(int)member.Home, CallingTag + (int)member.Calling, CharacterInfo.FirstWind + (int)member.Wind];
        if (member.SecondHome is { } home)
            tags.Add((int)home);
        // Traits belong to the person and are looked up by name, so variants of a fighter share
        // them.
        if (Person.Get(member.Name).HasWideHat)
            tags.Add(WideHatTag);
        if (Person.Get(member.Name).IsMasked)
            tags.Add(MaskedTag);
        // Looked up by name again instead of using member.Id, so that a variant is greeted like
        // the first card.
        if (Person.Get(member.Name).Design.Friend >= 0)
            tags.Add(TagOfFriend(Cast.Get(member.Name).Id));
        return tags;
    }

    /// <summary>Some need stars, some an event, some a time.</summary>
    private static void OwnAbilities(OriginalMasterData master)
    {
        // This row sets the time during which the effect holds: from the beginning of the parade
        // to its end.
        master.server_effect.data.Add(
            new()
            {
                effect_id = Friendship.CloserForAWhile,
                effect_start_date = Dates.ParadeBegins,
                effect_end_date = Dates.ParadeEnd,
            }
        );
        // The last value is the event that the ability belongs to, or -1 for none. Cob has one of
        // both sorts, so a fighter can appear more than once.
        foreach (
            var (name, ability, stories) in new[]
            {
                ("Cob", Abilities.StrongArms, -1),
                ("Cob", Abilities.HomeRegatta, Stories.Regatta),
                ("Alder", Abilities.EyeToEye, -1),
            }
        )
            master.character_ability_correlation_master.data.Add(
                new()
                {
                    id = master.character_ability_correlation_master.Count + 1,
                    character_id = Cast.Get(name).Id,
                    plenty_id = -1,
                    ability_id = ability,
                    event_group_id = stories,
                    show_flag = 1,
                }
            );
    }

    private static void Properties(OriginalMasterData master, CastMember member)
    {
        // Fighters whom nobody can play still get rows in these tables, because battles need their
        // values; the flag only keeps them unreleased and hidden.
        var isPlayable = (short)(member.IsPlayable ? 1 : 0);
        // The group is the id of the card found by name, which binds the variants of a fighter
        // together while character_id stays their own. Card numbers are padded to three digits, 7
        // to 007, and the hero has 001 whatever the id.
        master.character_property_master.data.Add(
            new()
            {
                character_id = member.Id,
                character_group_id = Cast.Get(member.Name).Id,
                character_standard_name_id = member.Id,
                character_summary_name_id = member.Id,
                character_status_name_id = member.Id,
                character_rarity = (short)member.Rarity,
                character_attribute_id = (int)member.Wind,
                character_battlestyle = (short)member.Style,
                character_size = (short)member.Build,
                character_gender = (short)Person.Get(member.Name).Gender,
                character_tribe1_id = (int)member.Home,
                character_tribe2_id = member.SecondHome is { } home ? (int)home : -1,
                character_card_number = member.IsAvatar ? "001" : $"{member.Id:000}",
                character_release_flag = isPlayable,
                mythara_limited_flag = (short)(member.IsLimited ? 1 : 0),
                character_asset_name = member.Asset,
                // The hero has no friendship.
                friendship_table_id = (short)(member.IsAvatar ? -1 : 1),
                friendship_item_group_id = (int)member.Home,
                show_flag = isPlayable,
                begin_date = Dates.Start,
                awake_available_flag = (short)(CanAwaken(member) ? 1 : 0),
            }
        );
    }

    /// <summary>Rarity makes a fighter stronger, style moves the weight, build trades speed for health.</summary>
    private static void Spec(OriginalMasterData master, CastMember member)
    {
        var might = 100 + 8 * member.Rarity;
        // Rarity is applied first, then the percentage, and both divisions round down. A striker
        // of rarity 2 has a might of 116, so the strike attack is 2000 * 116 / 100 = 2320, then
        // 2320 * 117 / 100 = 2714. Changing the order can shift results by a point.
        int Stat(int basis, int percent) => basis * might / 100 * percent / 100;
        // Percentages of the basic values. The last arm catches Balance, which has no strong side;
        // guard counts for both kinds of defence.
        var (body, strike, shot, guard) = member.Style switch
        {
            Style.Guard => (109, 91, 89, 109),
            Style.Strike => (99, 117, 90, 97),
            Style.Shot => (100, 98, 125, 102),
            _ => (107, 107, 107, 105),
        };
        // Added to the percentage for health, not to the health itself: a heavy guard has 117. The
        // price is paid below in vanish_gauge_recovery, where Heavy gets 1025, Small 1200 and the
        // others 1100.
        body += member.Build switch
        {
            Build.Heavy => 8,
            Build.Small => -6,
            _ => 0,
        };
        // Attackers hit critically more often, the others get their energy faster; the lighter, the more so.
        // The hero has the plain values, with which the lessons count.
        var agility = member.IsAvatar
            ? 0
            : member.Build switch
            {
                Build.Small => 5,
                Build.Hero => 4,
                Build.Tall => 3,
                _ => 2,
            };
        var isAttacker = member.Style is Style.Strike or Style.Shot;
        // A small attacker comes to 1300 and a heavy one to 1120. For the other styles the same
        // agility goes into energy_gauge_recovery instead, 5500 for a small one and 5200 for a
        // heavy one.
        var critical = 1000 + (isAttacker ? 60 * agility : 0);
        // Ten levels add a fifth. Growth is a straight line up to an unreachable level, so its end is high.
        const int health = 20_000,
            attack = 2_000,
            defence = 1_500,
            far = 180;
        // Fighters who cannot be drawn share the hero's board. The number is cast to short below,
        // so ids have to fit into that.
        var board = member.IsDrawn ? member.Id : Cast.Avatar;
        // The five arts ids point to rows that Arts adds, and inherit_arts_id to the one from
        // Lend, which the hero does not have. Luck has the same lowest and highest value, so
        // critical hits do not grow with the level. The third card depends on the style: a second
        // shot for shooters, Breeze for Balance, a second strike for the rest.
        master.character_spec_master.data.Add(
            new character_spec_master.Data
            {
                character_id = member.Id,
                boost_param_master_id = (short)board,
                boost_class_up_master_id = (short)board,
                health_min = Stat(health, body),
                health_max = Stat(health, body) * far,
                strike_atk_min = Stat(attack, strike),
                strike_atk_max = Stat(attack, strike) * far,
                shot_atk_min = Stat(attack, shot),
                shot_atk_max = Stat(attack, shot) * far,
                strike_def_min = Stat(defence, guard),
                strike_def_max = Stat(defence, guard) * far,
                shot_def_min = Stat(defence, guard),
                shot_def_max = Stat(defence, guard) * far,
                luck_min = critical,
                luck_max = critical,
                guard_break_gauge = (short)(member.Style == Style.Guard ? 150 : 100),
                guard_strike_prob = (short)(member.Style == Style.Guard ? 2000 : 1000),
                guard_shot_prob = 1000,
                energy_gauge_recovery = 5000 + (isAttacker ? 0 : 100 * agility),
                vanish_gauge_recovery =
                    member.Build == Build.Small ? 1200
                    : member.Build == Build.Heavy ? 1025
                    : 1100,
                change_cool_time = 5,
                strike_arts_spec_id = ArtsOf(member.Id, Strike),
                shot_arts_spec_id = ArtsOf(member.Id, Shot),
                special_arts_spec_id = ArtsOf(member.Id, Special),
                extra_arts_spec_id = ArtsOf(member.Id, Extra),
                ultimate_arts_spec_id = ArtsOf(member.Id, Ultimate),
                ultimate_artscard_id = Ultimate,
                main_ability_id = Abilities.Main(member.Id),
                main_ability_btn_type = AbilityGauge,
                support_ability_id = Abilities.Talent(member),
                slash_resist = 100,
                stab_resist = 100,
                shock_resist = 100,
                explosion_resist = 100,
                training_exp = Teaching(member.Calling),
                inherit_arts_id = member.Id == Cast.Avatar ? -1 : member.Id,
                training_inherit = Teaching(member.Calling),
                next_form_id = -1,
                release_flag = 1,
            }
                .Fill(
                    "artscard_id#",
                    [
                        Cards.Strike,
                        Cards.Shot,
                        member.Style switch
                        {
                            Style.Shot => Cards.Shot,
                            Style.Balance => Cards.Breeze,
                            _ => Cards.Strike,
                        },
                        Cards.Special,
                        Cards.Extra,
                    ]
                )
                .Fill("z_ability_id#", [.. Enumerable.Range(1, 4).Select(step => Abilities.Reserve(member.Id, step))])
                .Fill(
                    "p_ability_id#",
                    CanAwaken(member) ? [.. Enumerable.Range(1, 4).Select(step => Abilities.Awakened(member.Id, step))] : []
                )
        );
    }

    /// <summary>How much a helper adds to a lesson, in percent.</summary>
    private static short Teaching(Calling calling) =>
        calling switch
        {
            Calling.Scholar or Calling.Warden => 45,
            Calling.Duellist or Calling.Wanderer => 15,
            _ => 30,
        };

    /// <summary>
    /// Exactly rarity 2, so a higher one would not qualify. Properties, Spec, Arts and AddTo ask
    /// this same question; if one of them decided differently, a fighter could be marked as able to
    /// awaken without having the row, the abilities or the art for it.
    /// </summary>
    internal static bool CanAwaken(CastMember member) => member is { Rarity: 2, IsDrawn: true };

    /// <summary>
    /// An awakened fighter is a tenth stronger, draws the awakening card, and has a stronger special art. Movements stay.
    /// </summary>
    private static void Awakening(OriginalMasterData master, CastMember member)
    {
        // Values are in hundredths of a percent, so 11000 is 110 percent of the usual value. With
        // none, the awakened fighter keeps what the usual one has.
        const int stronger = 11_000,
            same = 10_000,
            none = -1;
        // The cool time is copied from the row of the usual fighter, so the two cannot drift
        // apart. The special art and the lent art named here are added by Arts under the same
        // condition.
        master.character_plenty_spec.data.Add(
            new()
            {
                character_id = member.Id,
                form_state_id = member.Id,
                form_name_id = member.Id,
                health = stronger,
                strike_atk = stronger,
                shot_atk = stronger,
                strike_def = stronger,
                shot_def = stronger,
                luck = same,
                energy_gauge_recovery = same,
                vanish_gauge_recovery = same,
                change_cool_time = master.character_spec_master.GetData(member.Id)!.change_cool_time,
                strike_arts_spec_id = none,
                shot_arts_spec_id = none,
                special_arts_spec_id = ArtsOf(member.Id, AwakenedSpecial),
                extra_arts_spec_id = none,
                ultimate_arts_spec_id = none,
                ultimate_artscard_id = Cards.Awakening,
                main_ability_id = Abilities.AwakenedMain(member.Id),
                main_ability_btn_type = none,
                slash_resist = same,
                stab_resist = same,
                shock_resist = same,
                explosion_resist = same,
                asset_name = member.Asset,
                inherit_arts_id = AwakenedLent + member.Id,
                release_flag = 1,
            }
        );
    }

    /// <summary>In which fighters go on after a fall, or for as long as the wind carries them.</summary>
    public const int OtherForm = 1;

    /// <summary>
    /// Form numbers are added to this, so form 1 has the title HeroTitles + 1. Titles share a
    /// column with fighters' ids, which Form uses when no title is given, so the two ranges must
    /// not meet.
    /// </summary>
    private const int HeroTitles = Cast.Avatar * 100;

    /// <param name="seconds">How long it lasts after a fighter has taken it on; 0 for ever.</param>
    /// <param name="attack">In hundredths of a percent of the fighter's usual attack.</param>
    /// <param name="asset">Another body, if the fighter's changes.</param>
    /// <param name="title">Text of another title, if the fighter's changes.</param>
    /// <param name="greatCard">Another card for the ultimate art.</param>
    public static character_form_spec.Data Form(
        CastMember member,
        int seconds = 0,
        int attack = 10_000,
        int form = OtherForm,
        string? asset = null,
        int? title = null,
        int? greatCard = null
    )
    {
        const int same = 10_000,
            none = -1;
        // The length alone decides whether a form is temporary. Above 0 it starts with the main
        // ability and ends by time; at 0 both conditions are none. Another title replaces
        // form_state_id while form_name_id stays the fighter's. The cool time repeats the 5 from
        // Spec and has to be changed along with it.
        return new()
        {
            character_id = member.Id,
            form_id = form,
            form_state_id = title ?? member.Id,
            form_name_id = member.Id,
            next_form_id = none,
            change_condition = seconds > 0 ? (int)FormChangeCondition.MainAbility : none,
            return_condition = seconds > 0 ? (int)FormReturnCondition.Time : none,
            return_condition_param = seconds,
            health = same,
            strike_atk = attack,
            shot_atk = attack,
            strike_def = same,
            shot_def = same,
            luck = same,
            energy_gauge_recovery = same,
            vanish_gauge_recovery = same,
            change_cool_time = 5,
            strike_arts_spec_id = none,
            shot_arts_spec_id = none,
            special_arts_spec_id = none,
            extra_arts_spec_id = none,
            ultimate_arts_spec_id = none,
            ultimate_artscard_id = greatCard ?? none,
            main_ability_id = none,
            main_ability_btn_type = none,
            slash_resist = same,
            stab_resist = same,
            shock_resist = same,
            explosion_resist = same,
            asset_name = asset ?? member.Asset,
            release_flag = 1,
        };
    }

    /// <summary>By which abilities know an art.</summary>
    public static int ArtsGroup(int kind, Wind wind) => kind * 100 + (int)wind;

    private static void Arts(OriginalMasterData master, CastMember member)
    {
        // Which of three neighbouring places an art reaches, or that it waits there for an attack.
        const short ahead = 2,
            around = 7,
            answers = 8;
        // The extra art is either a wave that goes out at every distance or a stance that waits,
        // and the fighter's name decides which. The value is used for close, middle and far alike.
        var extra = FighterSequences.SendsWave(member.Name) ? around : answers;
        // Forms keep the names of the fighter's cards.
        var card = Cast.Get(member.Name).Id;
        // Texts written for this person replace the general ones, card by card.
        var own = Person.Get(member.Name).CardWords;
        // The text is chosen in order: the awakened special has its own, then come the person's
        // words for that kind, then the detail passed in. The name uses the card found by name and
        // the id the member's own: for card 12 the special is named by 100123, also in a variant
        // with another id.
        void Add(int kind, int detail, int attackType, (short Close, short Middle, short Far) reach, int ability = -1, int icon = 0)
        {
            // An awakened special counts as a special, so abilities that look for the group reach
            // it too. With a wind numbered 4, both versions have the target group 304.
            var group = kind == AwakenedSpecial ? Special : kind;
            master.character_arts_spec_master.data.Add(
                new()
                {
                    arts_id = ArtsOf(member.Id, kind),
                    arts_group_id = group,
                    arts_name_id = 100_000 + ArtsOf(card, kind),
                    arts_detail_id =
                        kind == AwakenedSpecial ? Abilities.AwakenedDetail(member)
                        : own.Any(words => words.Card == kind) ? Abilities.OwnDetail(member, kind)
                        : detail,
                    arts_level_table_id = kind,
                    arts_ability_type = (short)icon,
                    arts_ability_id = ability,
                    attack_type = (short)attackType,
                    attack_attribute = (short)Blow(member.Wind),
                    attack_area_close = reach.Close,
                    attack_area_middle = reach.Middle,
                    attack_area_far = reach.Far,
                    abilitytarget_arts_group_id = ArtsGroup(group, member.Wind),
                    arts_asset_name = $"{member.Asset}_{artsNames[kind]}",
                    release_flag = 1,
                }
            );
        }

        // Usual arts are lent under the fighter's id, awakened ones under that id plus 1000. Ids
        // must therefore stay below 1000, or fighter 1012 would meet the awakened art of fighter
        // 12.
        void Lend(int id, int kind) =>
            master.inherit_arts_master.data.Add(
                new()
                {
                    inherit_arts_id = id,
                    arts_id = ArtsOf(member.Id, kind),
                    arts_asset_name = $"{member.Asset}_{artsNames[kind]}",
                    release_flag = 1,
                }
            );

        // All fighters can lend their special art to the hero.
        if (!member.IsAvatar)
            Lend(member.Id, Special);
        // The 0 at the end means that a strike does not reach a distant opponent; the shot in the
        // next call does.
        Add(Strike, Strike, 0, (ahead, ahead, 0));
        Add(Shot, Shot, 1, (ahead, ahead, ahead));
        AddSpecial(Special);
        // Awakening and Spec rely on this art and these abilities under the same condition, so it
        // must not be narrower here.
        if (CanAwaken(member))
        {
            AddSpecial(AwakenedSpecial);
            Lend(AwakenedLent + member.Id, AwakenedSpecial);
        }
        Add(Extra, Abilities.ExtraDetail(member.Style), 2, (extra, extra, extra), Abilities.Extra(member.Style), 1);
        Add(Ultimate, Ultimate, 2, (around, around, around));

        // Both versions take the ability of the wind. The type follows the style: 1 as for a shot,
        // 0 as for a strike, 2 for Guard and Balance. The detail passed here has no effect for the
        // awakened version, since Add chooses another one.
        void AddSpecial(int kind) =>
            Add(
                kind,
                Abilities.SpecialDetail(member.Wind),
                member.Style == Style.Shot ? 1
                    : member.Style == Style.Strike ? 0
                    : 2,
                (around, around, around),
                Abilities.Special(member.Wind),
                2
            );
    }

    /// <summary>How all blows of a wind hurt. Taps are always shocks.</summary>
    public static AttackAttribute Blow(Wind wind) =>
        wind switch
        {
            Wind.Ember => AttackAttribute.Explosion,
            Wind.Spark or Wind.Tide => AttackAttribute.Shock,
            Wind.Dawn or Wind.Dusk => AttackAttribute.Stab,
            _ => AttackAttribute.Slash,
        };

    /// <summary>
    /// One table for each kind, shared by the fighters. Levels run from 0 to 30, and 0 has the same
    /// power as 1. Each further level adds 4 percent of the first value, not of the last, and the
    /// sum is rounded down once: a strike has 360 at level 1, 374 at level 2 and 360 + 360 * 29 * 4
    /// / 100 = 777 at level 30.
    /// </summary>
    private static void ArtsLevelTables(OriginalMasterData master)
    {
        // Critical hits between equals, in percent.
        void Add(int kind, int power, int critical, int cost) =>
            master.character_arts_level_table.data.Add(
                new()
                {
                    character_arts_level_table_id = kind,
                    table =
                    [
                        .. Enumerable
                            .Range(0, ArtsLevels + 1)
                            .Select(level => new character_arts_level_table.Table
                            {
                                arts_level_table_id = kind,
                                arts_level = (short)level,
                                power = power + power * Math.Max(level - 1, 0) * 4 / 100,
                                critical = critical * 100,
                                cost = cost,
                            }),
                    ],
                }
            );
        // Arts writes the kind as the id of the level table, so each kind that it adds needs a
        // call here. The chance is stored in hundredths of a percent: 10 becomes 1000.
        Add(Strike, 360, 10, 30);
        Add(Shot, 350, 12, 30);
        Add(Special, 560, 20, 50);
        // 7 % more.
        Add(AwakenedSpecial, 599, 20, 50);
        // Most only affect attackers who strike into the stance.
        Add(Extra, 240, 10, 20);
        // The strongest art costs less than a strike, 20 against 30. At level 30 its power is 800
        // + 928 = 1728.
        Add(Ultimate, 800, 25, 20);
    }
}
