/*
 * Shows a fighter's arts and cards, or the abilities, in one scrolled column. ShowArts and
 * ShowAbilities turn master data into SkillWords, with null where data is missing. Both end in the
 * private Show, which drops the nulls, replaces the former list and resets the scroll position.
 * The reach of an art travels as a packed number: ReachBits builds it, and the row in SkillColumn
 * lets ReachOf paint it.
 */
using Vortan.Battle.Teams;
using Vortan.Data.Characters;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle;
using Vortan.Game.Growth;

namespace Vortan.Game.Fighters;

/// <summary>A fighter's arts with level, cost and reach, or the abilities with what opens them.</summary>
public sealed class SkillList : Component
{
    private const string Red = "#80221D";
    /// <summary>
    /// A distance takes four bits of a reach: the lower three are its lanes, and PointerMark is the
    /// fourth.
    /// </summary>
    private const int Ranges = 3,
        PointerMark = 8,
        Lanes = 3;
    /// <summary>
    /// UniqueAbilityInfo uses the same size to keep room for the picture in its row.
    /// </summary>
    internal const int ReachWidth = 98,
        ReachHeight = 60;

    private SkillColumn column = null!;
    private ScrollView scroll = null!;

    public static SkillList Make(UiKit ui, float width, float height)
    {
        var column = SkillColumn.Make(ui, width);
        var scroll = ui.Scroll(width, height, 0, column);
        return scroll.Owner.Add(new SkillList { column = column, scroll = scroll });
    }

    public void ShowArts(CharacterMasterProxy fighter)
    {
        // In another form, players' fighters keep the cards of the first one.
        var deck = (fighter.isNpcChara ? fighter.artscard_ids : fighter.Spec.artscard_ids)
            .Select(static id => Master.artscard_master.GetData(id))
            .ToArray();
        // Counts the cards of each kind for the "×2" behind an art's name. An id without data is
        // counted under -1, so it doesn't stop the count.
        var cards = deck.CountBy(static card => (ArtsType)(card?.artscard_category ?? -1)).ToDictionary();
        // The sign and the card count of the ultimate follow the category of its card; without
        // that card it is _Ultimate.
        var ultimate = Master.artscard_master.GetData(fighter.ultimate_artscard_id)?.artscard_category ?? (int)ArtsType._Ultimate;
        // The five arts come first, then the cards in deck order. A kind without cards counts 0
        // and gets no number.
        Show([
            Art(ArtsType.Strike, fighter.strike_arts_spec_id, fighter.strike_arts_level),
            Art(ArtsType.Shot, fighter.shot_arts_spec_id, fighter.shot_arts_level),
            Art(ArtsType.Special, fighter.special_arts_spec_id, fighter.special_arts_level, isLent: fighter.Spec.inherit_arts_id >= 0),
            Art(ArtsType.Extra, fighter.extra_arts_spec_id, fighter.extra_arts_level),
            Art((ArtsType)ultimate, fighter.ultimate_arts_spec_id, fighter.ultimate_arts_level),
            .. deck.Select(Card),
        ]);

        SkillWords? Art(ArtsType type, int id, int level, bool isLent = false) =>
            this.Art(type, id, level, cards.GetValueOrDefault(type), isLent);
    }

    public void ShowAbilities(CharacterMasterProxy fighter) =>
        Show(
            FighterAbilities
                .Of(fighter, Player.Story.GetStoryInfoList(StoryType.Event).Select(static story => (int)story.StoryGroupId))
                .Select(ability => Ability(fighter, ability))
        );

    /// <param name="isLent">The hero can borrow it.</param>
    private SkillWords? Art(ArtsType type, int id, int level, int cards, bool isLent)
    {
        if (Master.character_arts_spec_master.GetData(id) is not { } spec)
            return null;
        var levels = Master.character_arts_level_table.GetData(spec.arts_level_table_id)?.table ?? [];
        // A level that the table lacks takes the cost of the first row, and an empty table gives
        // 0.
        var cost = levels.Find(row => row.arts_level == level)?.cost ?? levels.FirstOrDefault()?.cost ?? 0;
        // The second number is the count of rows in the table, which stands for the highest level.
        var numbers =
            Words.Of(World, Texts.Cha.ArtLevelAndCost, level, levels.Count, cost)
            + (isLent ? $" · {Words.Of(World, Texts.Cus.CanBeLent)}" : "");
        return SkillWords.Art(World, numbers, id) is { } art
            ? art with
            {
                Name = art.Name + (cards > 1 ? $" ×{cards}" : ""),
                Sign = SignOf(type),
                Reach = ReachBits(spec),
            }
            : null;
    }

    /// <summary>One of the cards that the fighter brings into the deck.</summary>
    private SkillWords? Card(artscard_master.Data? card) =>
        card == null
            ? null
            : new(
                Words.Of(World, Texts.Com.ArtsCard),
                Words.Of(World, Kind.ARTSCARD_NAME, card.artscard_name_id),
                Words.Of(World, Kind.ARTSCARD_DETAIL, card.artscard_detail_id)
            )
            {
                Sign = SignOf((ArtsType)card.artscard_category),
                Extra = (ArtsAbilityIconType)card.artscard_subcategory,
            };

    /// <summary>
    /// The name serves both as icon and as key, so each kind shown here needs an entry in
    /// Emblem.Arts.
    /// </summary>
    private static (string, Blend2) SignOf(ArtsType type) => (BattleLooks.NameOf(type), Emblem.Arts[BattleLooks.NameOf(type)]);

    /// <summary>
    /// Picks the look by type, then adds marks to name and detail, and puts all into a copy of the
    /// skill at the end. Types without a case of their own, such as Uniqe, get the look of own
    /// abilities.
    /// </summary>
    private SkillWords? Ability(CharacterMasterProxy fighter, FighterAbility ability)
    {
        (string Icon, Blend2 Color, TextId Kind) look = ability.Type switch
        {
            AbilityType.Main => ("power", (Tint.Aqua, 0x0E7A78), Texts.Cha.Ability),
            AbilityType.Support => ("party", (0x6FD08C, 0x23804A), Texts.Cha.SupportAbility),
            AbilityType.Z => ("heart", (0x6FD08C, 0x23804A), Texts.Cha.FriendsAbility),
            AbilityType.Plenty => ("crown", (Tint.GoldHigh, 0xD08A10), Texts.Cha.AwakeningAbility),
            _ => ("burst", (0xFF8A5C, 0xC8402A), Texts.Cha.OwnAbility),
        };
        if (SkillWords.Ability(World, Words.Of(World, look.Kind), ability.Id) is not { } skill)
            return null;
        var (name, detail) = (skill.Name, SceneRoot.GetCustomeMessage(skill.Detail));
        // The hero has these only as long as she wears her form.
        if (
            fighter.isInitialForm
            && ability.IsOpen
            && (
                ability.Type == AbilityType.Main && ability.Id == fighter.overrideMainAbilityId
                || ability.Type == AbilityType.Z && fighter.overrideZAbilityIds.Contains(ability.Id)
            )
        )
            name = $"<color={Red}>{name}</color>";
        if (ability.Condition is { } condition)
        {
            // A value that is itself a text id is translated before it goes into the condition.
            // Other values go in as they are, and null as an empty text.
            var words = ability.Value is TextId value
                ? Words.Of(World, condition, Words.Of(World, value))
                : Words.Of(World, condition, ability.Value ?? "");
            // Own abilities say what opens them below the description, the others beside the name.
            var isOwn = ability.Type == AbilityType.Uniqe;
            name += $" <color={Red}>{(isOwn ? Words.Of(World, Texts.Cha.Locked) : words)}</color>";
            if (isOwn)
                detail += $"\n<color=#871212>{words}</color>";
        }
        // The lock sign and the soft name depend on IsOpen alone, while the words above depend on
        // Condition.
        return skill with
        {
            Name = name,
            Detail = detail,
            Sign = ability.IsOpen ? (look.Icon, look.Color) : ("lock", (Tint.Mist, Tint.Soft)),
            IsLocked = !ability.IsOpen,
        };
    }

    private void Show(IEnumerable<SkillWords?> skills)
    {
        // OfType leaves out the nulls of arts, cards and abilities without data. Every row here
        // writes its own title, even if it equals the one above.
        column.Show([.. skills.OfType<SkillWords>()], writesKindOnce: false);
        // A new list must not begin where the former one was left.
        scroll.NormalizedPosition = default;
    }

    /// <summary>
    /// Packs close, middle and far into bits 0 to 3, 4 to 7 and 8 to 11. Close 7, middle 2 and far
    /// 0 give 7 + 32 = 39. The masks keep a larger value from spilling into the next distance.
    /// </summary>
    internal static int ReachBits(character_arts_spec_master.Data spec) =>
        (spec.attack_area_close & 15) | (spec.attack_area_middle & 15) << 4 | (spec.attack_area_far & 15) << 8;

    /// <summary>The fighter, and the places that the blow reaches: three distances with three lanes each.</summary>
    internal static Sprite ReachOf(int reach, int height = ReachHeight) =>
        Surfaces.Paint(
            $"reach {reach} {height}",
            ReachWidth,
            height,
            default,
            1,
            (p, box) =>
            {
                // Centres the lanes in a higher picture: a height of 100 moves them down by 20.
                // They are 59 high themselves, three boxes of 17 in steps of 21.
                var top = (height - ReachHeight) / 2;
                p.Icon("fighter", 17, box.MidY, 34, Tint.Soft, Tint.Soft);
                for (var range = 0; range < Ranges; range++)
                for (var lane = 0; lane < Lanes; lane++)
                {
                    // Distances run to the right from the fighter, and the last box ends at 39 +
                    // 42 + 17 = 98, the full width. The top lane reads the highest of the three
                    // lane bits. For 39, all lanes of the first distance are lit, and only the
                    // middle one of the second.
                    p.Box(
                        39 + range * 21,
                        top + lane * 21,
                        17,
                        17,
                        (reach >> (4 * range) >> (Lanes - 1 - lane) & 1) != 0 ? Tint.Coral : Tint.Paper3
                    );
                    // The fourth bit belongs to the whole distance, so it is drawn once, in the
                    // middle lane: a square of 7 with 5 on each side fills the box of 17.
                    if (lane == 1 && (reach >> (4 * range) & PointerMark) != 0)
                        p.Box(39 + range * 21 + 5, top + lane * 21 + 5, 7, 7, Tint.Ink);
                }
            }
        );
}
