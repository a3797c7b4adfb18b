/*
 * Builds the ability tables, their texts and the assets they name in one pass of the constructor,
 * from the designs of cast, persons, equipment and other content. The Add methods work out ids and
 * wording, then pass their deeds through Row or Entry to AddRow, which writes one ability row with
 * up to five effect slots. On the way EffectRow, TriggerName, ConditionName and TargetName
 * register what a slot refers to and reuse what is already there. Effect ids and generated asset
 * names follow the order of registration, so the constructor's order matters. The static members
 * read one shared book, built on first use.
 */
using Vortan.Battle.Abilities;
using Vortan.Battle.Facts;
using Vortan.Battle.Teams;
using Vortan.Content.Fighters;
using Vortan.Content.World;
using Vortan.Core;
using Vortan.Rules;
using Vortan.Rules.Master;
using static Vortan.Battle.Facts.FactWords;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;
using Kind = Vortan.Rules.Master.LanguageMasterData.Kind;

namespace Vortan.Content.Battle;

/// <summary>All abilities as the game stores them: rows of the tables, the assets that these name, and texts.</summary>
public sealed class AbilityBook
{
    /// <summary>
    /// AnyTag means that an effect isn't limited to fighters with a certain tag. Buff, Debuff and
    /// Fixed are combined into an effect's group, so a fixed debuff gets 1 + 100 = 101. Side
    /// divides the numbers of Whom into blocks of ten. Long goes to For, which counts seconds, as
    /// the words of Last Stand show for its 8.
    /// </summary>
    private const int ExtraText = 10_000,
        AwakenedName = 40_000,
        TaughtNames = 41_000,
        Long = 15,
        AnyTag = -1,
        Buff = 0,
        Debuff = 1,
        Fixed = 100,
        Side = 10;

    /// <summary>
    /// Bound to the table: AddRow fills five trigger columns by hand, so a higher number here needs
    /// further columns there. A proxy takes one of the five places as well.
    /// </summary>
    internal const int MostEffects = 5;

    /// <summary>
    /// Lazy runs the constructor once, even if several threads ask at the same time. If it throws,
    /// the exception is kept and thrown again at each later access.
    /// </summary>
    private static readonly Lazy<AbilityBook> shared = new(static () => new());

    /// <summary>
    /// One effect slot of an ability: the id of its effect row, the asset name of its trigger, the
    /// strength already multiplied by the kind's unit, and the two counters. The position in the
    /// list decides the column number.
    /// </summary>
    private sealed record EffectEntry(int Effect, string Trigger, int Param, int Counts, int Times);

    /// <summary>
    /// Names of the effect kinds that already have an asset. The name alone counts, so two
    /// different kinds must not share one: the second would be dropped silently.
    /// </summary>
    private readonly HashSet<string> stored = [];
    private readonly Dictionary<AbilityTriggerBase, string> triggers = [];
    private readonly Dictionary<Fact, string> conditions = [];
    private readonly Dictionary<FighterKind, string> targets = [];
    /// <summary>
    /// Maps what makes an effect row distinct to its id. Strength, duration and number of uses are
    /// left out because they stand in the ability row. AllStats for the team by 9 and by 13
    /// therefore share one effect.
    /// </summary>
    private readonly Dictionary<(string Kind, Whom Whom, Fact? Condition, FighterKind? Only, int Tag), int> effects = [];
    /// <summary>
    /// Also read while the book is being built: UsualWords looks up earlier entries here, so texts
    /// that are quoted have to be added before those that quote them.
    /// </summary>
    private readonly List<(Kind Kind, int Id, Wording Words)> texts = [];

    public AbilityBook()
    {
        // Text ids are the place in Effects.All plus one. TextOf computes the same number later,
        // so both have to change together.
        foreach (var (index, kind) in Effects.All.Index())
        {
            Store(kind);
            texts.Add((Kind.EFFECT_NAME, index + 1, kind.Short));
            texts.Add((Kind.EFFECT_DETAIL, index + 1, kind.Short));
        }
        // A fighter with two cards has the same talent on both.
        var talents = Person.All.ToDictionary(static person => person.Card.Name, static person => person.Talent);
        // Runs for each card, not for each person: the design is found by name and the ability id
        // comes from the card. Two cards of one person get their own rows with the same design.
        foreach (var member in Cast.All)
        {
            Add(Abilities.Main(member.Id), Person.Get(member.Name).Button);
            // A person without a talent gets no row here. A card whose name is missing among the
            // persons stops the build with an exception.
            if (talents[member.Name] is { } talent)
                Add(Abilities.Talent(member), talent);
            if (FighterTables.CanAwaken(member))
                Add(Abilities.AwakenedMain(member.Id), Awakened(Person.Get(member.Name).Button));
            // The step scales the values, so each of the four steps needs its own id, text and
            // row.
            for (var step = 1; step <= 4; step++)
            {
                AddReserve(member, step);
                if (FighterTables.CanAwaken(member))
                    AddAwakened(member, step);
            }
        }

        // The extras and specials have to be registered before the loops over CardWords and
        // awakened members below, since UsualWords finds their sentences in the texts added here.
        AddExtra(Style.Balance, Draw.By(1), DamageUp.By(10).For(Long));
        AddExtra(Style.Guard, Guard.By(20).For(Long));
        AddExtra(Style.Strike, StrikeUp.By(20).For(Long));
        AddExtra(Style.Shot, ShotUp.By(20).For(Long));
        // An ailment comes along with this chance in percent; others weaken the target.
        AddSpecial(Wind.Ember, Always.Do(Bleeds.By(60)));
        AddSpecial(Wind.Spark, Always.Do(Stiffens.By(50)));
        AddSpecial(Wind.Tide, Always.Do(Sickens.By(60)));
        AddSpecial(Wind.Swirl, Always.Do(Dizzies.By(30)));
        // Two parts with different triggers: the weakening waits for a hit with the special, while
        // the chance of an ailment is always in force. The card's text joins both without saying
        // when.
        AddSpecial(Wind.Leaf, HitsWithSpecial.Do(DefenceDown.By(20).For(Long)), Always.Do(Tangles.By(20)));
        AddSpecial(Wind.Dawn, HitsWithSpecial.Do(WeakenStrikes.By(15).For(Long)), Always.Do(Dazzles.By(20)));
        AddSpecial(Wind.Dusk, HitsWithSpecial.Do(WeakenShots.By(15).For(Long)));
        // Each card with words of its own gets the usual description first, then a space in
        // English or nothing in Japanese, then the person's words.
        foreach (var person in Person.All)
        foreach (var (card, words) in person.CardWords)
            texts.Add((Kind.ARTS_DETAIL, Abilities.OwnDetail(person.Card, card), UsualWords(person.Card, card) + (" ", "") + words));
        foreach (var member in Cast.All.Where(FighterTables.CanAwaken))
        {
            var own = Person
                .Get(member.Name)
                .CardWords.Where(static words => words.Card == Cards.Special)
                .Select(static words => words.Words);
            // Prepend makes sure that the sequence isn't empty, because Aggregate without a start
            // value would throw. The order is the usual words, the person's own words if there are
            // any, and the awakening sentence last.
            texts.Add(
                (
                    Kind.ARTS_DETAIL,
                    Abilities.AwakenedDetail(member),
                    own.Prepend(UsualWords(member, Cards.Special))
                        .Append(("Hits 7% harder than before the awakening.", "覚醒前より威力7%上昇。"))
                        .Aggregate(static (all, next) => all + (" ", "") + next)
                )
            );
        }
        foreach (var line in Enum.GetValues<EquipmentLine>())
            AddEquipment(line);
        foreach (
            var (style, deed) in new[]
            {
                (Style.Balance, DamageUp.By(2)),
                (Style.Guard, Guard.By(3)),
                (Style.Strike, StrikeUp.By(3)),
                (Style.Shot, ShotUp.By(3)),
            }
        )
        {
            // The base value times the step: Guard, with 3, gives 3, 6, 9 and so on. The two rows
            // after the loop use the unmultiplied deed again.
            for (var step = 1; step <= Abilities.Taughts; step++)
                AddTaught(Abilities.Taught(style, step), TaughtNames + (int)style, deed with { Value = deed.Value * step });
            // Half as much again, rounded up.
            var awakened = deed with
            {
                Value = (deed.Value * 3 + 1) / 2,
            };
            // In whole numbers, (3 * 3 + 1) / 2 = 5 for a base of 3, and (2 * 3 + 1) / 2 = 3 for a
            // base of 2. Without the + 1 the first would be cut to 4.
            AddTaught(Abilities.Taught(style, Abilities.AwakenedTaught), TaughtNames + (int)style, awakened);
            AddTaught(Abilities.Taught(style, Abilities.TaughtByAwakening), TaughtNames + (int)style, deed with { Value = deed.Value * 2 });
        }
        // The place counts from zero, so the first form has the id Windborne itself. The order of
        // the forms thus decides their ability ids.
        foreach (var (place, form) in Windborne.Forms.Index())
            Add(Abilities.Windborne + place, form.Button);
        Add(Abilities.Breeze, new AbilityDesign("Breeze", "そよ風", HitsWithStrike.Do(Charge.By(5))));
        Add(Abilities.StrongArms, new AbilityDesign("Strong Arms", "力持ち", Always.Do(StrikeUp.By(5))), stars: 5);
        Add(
            Abilities.LastStand,
            new AbilityDesign(
                "Last Stand",
                "最後の意地",
                IsHit
                    .If(HealthRate.OfHolder < .5f, "", "")
                    .Do(DamageUp.By(15).For(8).Once, PayWithHealth.By(0).For(8).Once)
                    .Says(
                        "Once, when hit with less than half of the health left: attacks hit 15% harder for 8 seconds, but each second costs about 0.5% of maximum health.",
                        "体力が半分未満で攻撃を受けたとき、1回だけ：8秒間、攻撃の威力が15%上昇し、毎秒、最大体力の約0.5%を失う。"
                    )
            )
        );
        Add(
            Abilities.HomeRegatta,
            new AbilityDesign(
                "Home Regatta",
                "地元のレガッタ",
                Always.Do(AllStats.By(10)).Says("Only in the Bun Regatta: all stats +10%.", "パン・レガッタの間だけ、全能力10%上昇。")
            )
        );
        Add(
            Abilities.Favour,
            new AbilityDesign("Home Ground", "ホームグラウンド", Always.Do(AllStats.By(0)).Says("Raises all stats.", "全能力が上がる。"))
        );
        Add(
            Abilities.Daring,
            new AbilityDesign(
                "All or Nothing",
                "捨て身",
                Always
                    .Do(DamageUp.By(0), BareGuard.By(0).On(Whom.Owner))
                    .Says("Attacks hit harder, but defence drops.", "攻撃の威力が上がり、防御力が下がる。")
            )
        );
        texts.Add((Kind.ABILITY_NAME, Abilities.EyeToEye, ("Eye to Eye", "同じ目の高さ")));
        texts.Add(
            (
                Kind.ABILITY_DETAIL,
                Abilities.EyeToEye,
                (
                    $"While the giants parade: friendship grows half as fast again. Ends on <conv-date=\"{Dates.ParadeEnd}\">.",
                    $"巨人のパレードの間：仲良し度が1.5倍早く上がる。<conv-date=\"{Dates.ParadeEnd}\">まで。"
                )
            )
        );
        // Has no effects at all, so its slots stay empty. What sets it apart is the period, which
        // AddRow writes to server_effect_id; the other rows get -1 there. Add and Row don't pass a
        // period on, hence the direct call.
        AddRow(Abilities.EyeToEye, Abilities.EyeToEye, Abilities.EyeToEye, [], period: Friendship.CloserForAWhile);
        // Kept apart from the plain pieces above. Each piece effect takes the next free number, so
        // moving this loop up would renumber the effects registered after it.
        foreach (var line in Enum.GetValues<EquipmentLine>())
            AddFurtherEquipment(line);
    }

    /// <summary>What battles load beside their tuning.</summary>
    public AbilityAssets Assets { get; } = new();
    public List<ability_master.Data> AbilityRows { get; } = [];
    public List<ability_effect_master.Data> EffectRows { get; } = [];

    public static AbilityAssets AllAssets => shared.Value.Assets;

    /// <summary>
    /// The query is evaluated when it is enumerated and goes through the whole list each time. A
    /// language other than Japanese gets the English words.
    /// </summary>
    public static IEnumerable<LanguageInfo> Texts(Kind kind, LanguageKind language) =>
        shared
            .Value.texts.Where(text => text.Kind == kind)
            .Select(text => new LanguageInfo(text.Id, language == LanguageKind.Japanese ? text.Words.Japanese : text.Words.English));

    /// <param name="stars">The rank that opens the ability.</param>
    private void Add(int id, AbilityDesign design, short stars = 0)
    {
        texts.Add((Kind.ABILITY_NAME, id, design.Name));
        texts.Add((Kind.ABILITY_DETAIL, id, design.Detail));
        // One number serves as the id of the ability, of its name and of its detail. The texts
        // don't collide because they are also told apart by kind.
        Row(id, id, id, design.Parts, stars);
    }

    /// <summary>The same button deals the awakening card.</summary>
    private static AbilityDesign Awakened(AbilityDesign button) =>
        button with
        {
            Parts =
            [
                .. button.Parts.Select(static part =>
                    part with
                    {
                        Deeds = [.. part.Deeds.Select(static deed => deed.Kind == GoldenCard ? deed with { Kind = AwakeningCard } : deed)],
                    }
                ),
            ],
        };

    /// <summary>Fighters of one home help each other, and each has an own effect for the team.</summary>
    private void AddReserve(CastMember member, int step)
    {
        // The name depends on the home alone, so fighters of one home share it at each step, while
        // the detail has the ability's own id.
        var (id, name) = (Abilities.Reserve(member.Id, step), 20_000 + (int)member.Home);
        var own = Person.Get(member.Name).Reserve;
        own = (own with { Value = own.Value * step }).On(Whom.Team);
        // Grows from 9% at step 1 over 13% and 17% to 21% at step 4. The fighter's own effect is
        // multiplied by the step instead.
        var friends = AllStats.By(5 + 4 * step).On(Whom.Team);
        var home = Written(Kind.ELEMENT_NAME, (int)member.Home);
        texts.Add(
            (
                Kind.ABILITY_DETAIL,
                id,
                new Wording($"{home.English} fighters: ", $"{home.Japanese}の仲間：") + friends.Words + (". ", "。") + Always.Do(own).Words
            )
        );
        // Both effects aim at the team. The first carries the home as its tag and so reaches only
        // fighters of that home, the second has no such limit.
        AddRow(id, name, id, [Entry(friends, Always.Trigger, (int)member.Home), Entry(own, Always.Trigger)]);
    }

    /// <summary>Awakened fighters are stronger in every way, and make the whole party a little stronger.</summary>
    private void AddAwakened(CastMember member, int step)
    {
        var (id, own, friends) = (Abilities.Awakened(member.Id, step), AllStats.By(4 * step), AllStats.By(2 * step).On(Whom.Mates));
        texts.Add((Kind.ABILITY_DETAIL, id, Always.Do(own).Words + (" Teammates: ", "仲間：") + friends.Words + (".", "。")));
        // The text promises 4% per step to the fighter and 2% to teammates, but the row reaches
        // this differently: the second effect is for the whole team, the fighter included, so the
        // first adds only the other half. At step 3 that is 6 + 6 = 12 for the fighter and 6 for
        // the others. Raising the first to the number in the text would give the fighter too much.
        AddRow(id, AwakenedName, id, [Entry(AllStats.By(2 * step), Always.Trigger), Entry(friends.On(Whom.Team), Always.Trigger)]);
    }

    private void AddTaught(int id, int name, Deed deed)
    {
        texts.Add((Kind.ABILITY_DETAIL, id, Always.Do(deed).Words));
        AddRow(id, name, id, [Entry(deed, Always.Trigger)]);
    }

    /// <summary>How the card is described in other hands.</summary>
    private Wording UsualWords(CastMember member, int card) =>
        card switch
        {
            // What the stance does to a blow differs.
            Cards.Extra => texts.Find(text => text.Kind == Kind.ABILITY_DETAIL && text.Id == ExtraText + (int)member.Style).Words,
            Cards.Special => texts.Find(text => text.Kind == Kind.ARTS_DETAIL && text.Id == Abilities.SpecialDetail(member.Wind)).Words,
            _ => Written(Kind.ARTS_DETAIL, card),
        };

    /// <summary>
    /// Reads from the content pack in both languages, not from the texts collected in this book.
    /// </summary>
    private static Wording Written(Kind kind, int id) =>
        new(ContentPack.Book.Texts(LanguageKind.English).Text(kind, id), ContentPack.Book.Texts(LanguageKind.Japanese).Text(kind, id));

    private void AddExtra(Style style, params Deed[] deeds)
    {
        var words = Tell(deeds);
        Wording stance = ("Answers taps, strikes and shots with a blow. ", "タップ・打撃・射撃に反撃する。");
        // The card's text begins with the stance, the ability's text in AddArts leaves it out.
        // UsualWords takes the latter, so a person's extra is described without the stance.
        texts.Add((Kind.ARTS_DETAIL, Abilities.ExtraDetail(style), stance + words));
        AddArts(Abilities.Extra(style), ExtraText + (int)style, [HasUsedExtra.Do(deeds)], words);
    }

    private void AddSpecial(Wind wind, params Part[] parts)
    {
        Wording blow = FighterTables.Blow(wind) switch
        {
            AttackAttribute.Slash => ("A heavy cut. ", "重い斬撃。"),
            AttackAttribute.Stab => ("A heavy stab. ", "重い突き。"),
            AttackAttribute.Shock => ("A heavy strike. ", "重い打撃。"),
            _ => ("A heavy burst. ", "重い破裂。"),
        };
        // The deeds of all parts are joined in their order and told as if they were always in
        // force. The parts themselves, with their real triggers, go to AddArts.
        var words = blow + Tell([.. parts.SelectMany(static part => part.Deeds)]);
        texts.Add((Kind.ARTS_DETAIL, Abilities.SpecialDetail(wind), words));
        AddArts(Abilities.Special(wind), 10_100 + (int)wind, parts, words);
    }

    private void AddArts(int id, int text, Part[] parts, Wording words)
    {
        texts.Add((Kind.ABILITY_DETAIL, text, words));
        Row(id, text, text, parts);
    }

    /// <summary>What a card does, a sentence for each effect. When it does so is clear.</summary>
    private static Wording Tell(Deed[] deeds) => new AbilityDesign("", "", [.. deeds.Select(static deed => Always.Do(deed))]).Detail;

    /// <summary>What the best ability of a piece can reach, in percent, and where its texts begin.</summary>
    private const int MostOfPiece = 15,
        FirstPieceText = 1000;

    /// <summary>Each piece says how much of the most it reaches.</summary>
    private void AddEquipment(EquipmentLine line)
    {
        var kind = KindOf(line);
        var name = FirstPieceText + (int)line;
        texts.Add((Kind.EFFECT_NAME, name, ForPiece(kind.Short)));
        // One effect serves all plain pieces of a line. The rows below differ only in their
        // ability id, and their strength of 0 is no mistake in the slot: the range stands in the
        // effect row.
        var effect = AddPieceEffect(kind, MostOfPiece, name);
        for (var step = 1; step <= Abilities.PlainPieces; step++)
            AddRow(Abilities.Equipment(line, step), 30_000 + (int)line, 30_000 + (int)line, [new(effect, "", 0, 0, -1)]);
    }

    /// <summary>Two gains, a gain for a loss, and a gain for fighters of one home. On average they are worth as much as the plain ones.</summary>
    private void AddFurtherEquipment(EquipmentLine line)
    {
        // Each line is paired with another line for the double gain and with a weakness in
        // something else for the trade. The last case covers the remaining line.
        var (second, loss) = line switch
        {
            EquipmentLine.Blade => (EquipmentLine.Ring, ThinCape),
            EquipmentLine.Ring => (EquipmentLine.Pendant, ThinCape),
            EquipmentLine.Cape => (EquipmentLine.Blade, FaintPendant),
            _ => (EquipmentLine.Blade, BluntBlade),
        };
        var home = Equipment.HomeOf(line);
        var (kind, name) = (KindOf(line), FirstPieceText + (int)line);
        // Calls the local Add below, which hides the class's method of that name. The arguments
        // are evaluated from left to right, so the line's own effect gets the lower id and the
        // first slot.
        Add(4, AddPieceEffect(kind, 8, name), AddPieceEffect(KindOf(second), 8, FirstPieceText + (int)second));
        // Names lie in blocks of ten after FirstPieceText: gains from 1000, losses from 1010,
        // gains for one home from 1020. With line numbers above 9 the blocks would overlap.
        var lossName = FirstPieceText + 10 + (int)line;
        texts.Add((Kind.EFFECT_NAME, lossName, ForPiece(loss.Short)));
        Add(5, AddPieceEffect(kind, 19, name), AddPieceEffect(loss, 4, lossName));
        var homeName = FirstPieceText + 20 + (int)line;
        texts.Add(
            (
                Kind.EFFECT_NAME,
                homeName,
                Written(Kind.ELEMENT_NAME, (int)home)
                    + (" fighters: ", "の仲間：")
                    + ForPiece(kind.Short with { English = kind.Short.English.ToLowerInvariant() })
            )
        );
        // The home is both in the text and in the tag. AddPieceEffect puts the tag on the piece's
        // row and on the row that carries it out.
        Add(6, AddPieceEffect(kind, 18, homeName, (int)home));

        void Add(int step, params int[] effects)
        {
            // Steps 4 to 6 are written out above, so PlainPieces has to stay below 4, or a plain
            // piece and one of these would get the same ability id.
            var id = Abilities.Equipment(line, step);
            AddRow(id, 30_000 + (int)line, 30_010 + step, [.. effects.Select(static effect => new EffectEntry(effect, "", 0, 0, -1))]);
        }
    }

    private static EffectKind KindOf(EquipmentLine line) =>
        line switch
        {
            EquipmentLine.Blade => Blade,
            EquipmentLine.Ring => Effects.Ring,
            EquipmentLine.Cape => Cape,
            _ => Pendant,
        };

    /// <summary>
    /// The doubled braces leave a literal {0} in the text as a place for the number, since each
    /// piece reaches a different one.
    /// </summary>
    private static Wording ForPiece(Wording effect) => new($"{effect.English} {{0}}%", $"{effect.Japanese}{{0}}%");

    /// <param name="most">In percent.</param>
    /// <returns>The number of the effect.</returns>
    private int AddPieceEffect(EffectKind kind, int most, int name, int tag = AnyTag)
    {
        // Has to come before the new row is numbered, because it may add a row itself. The piece's
        // row holds only range and texts and refers to this one for function and target.
        var carriedOutBy = EffectRow(kind.By(0).On(Whom.Owner), tag);
        EffectRows.Add(
            Conditions(
                new ability_effect_master.Data
                {
                    ability_effect_id = EffectRows.Count + 1,
                    base_ability_effect_id = carriedOutBy,
                    effect_equipment_param_min = 1,
                    effect_equipment_param_max = most * Effects.Percent,
                    name_id = name,
                    detail_id = TextOf(kind),
                    group = (short)(kind.IsBad ? Debuff : Buff),
                    release_flag = 1,
                },
                tag
            )
        );
        // After the addition the count equals the id just given. Unlike EffectRow this adds a new
        // row at each call, even for the same kind and range.
        return EffectRows.Count;
    }

    private void Row(int id, int name, int detail, Part[] parts, short stars = 0)
    {
        var entries = new List<EffectEntry>();
        foreach (var part in parts)
        {
            // Only players who press a button need to read that nothing has changed.
            var isQuiet = part.Moment.Trigger.trigger != AbilityTrigger.MainAbilityButton;
            // The copy differs from the moment's trigger in this flag, so a button's trigger and a
            // quiet one are registered under separate names.
            var trigger = part.Moment.Trigger with { hidesNoEffect = isQuiet };
            if (part.Proxy != null)
            {
                // The deeds wait for their proxy, which comes first.
                var first = entries.Count + 1;
                // The proxy has to know the slots of its deeds before they are added. With two
                // deeds at the start of an ability it takes slot 1 and gets the numbers 2 and 3.
                // Anything put in between would make it start the wrong effects.
                var proxy = part.Proxy([.. Enumerable.Range(first + 1, part.Deeds.Length)]);
                // The proxy takes the moment's real trigger, and its deeds then get the waiting
                // one. Its name holds the ability's id and the slot, so each proxy gets an asset
                // and an effect row of its own.
                entries.Add(Entry(new EffectKind($"Proxy_{id}_{first}", proxy, default, default).By(part.ProxyValue), trigger));
                // These effects run once for each flag, card or opponent. Announcing each run would fill the queue with the same words.
                trigger = Waits.Trigger with
                {
                    hidesNoEffect = isQuiet,
                    useInvokeAnnounce = part.IsChoice,
                };
            }
            entries.AddRange(part.Deeds.Select(deed => Entry(deed, trigger)));
        }
        AddRow(id, name, detail, entries, stars);
    }

    /// <summary>
    /// Registers the effect and the trigger as a side effect, then converts the value into the
    /// table's unit. A deed that is only described in a text doesn't get here.
    /// </summary>
    private EffectEntry Entry(Deed deed, AbilityTriggerBase trigger, int tag = AnyTag) =>
        new(EffectRow(deed, tag), TriggerName(trigger), deed.Value * deed.Kind.Unit, deed.Counts, deed.Times);

    private void AddRow(int id, int name, int detail, List<EffectEntry> entries, short stars = 0, int period = -1)
    {
        // The check comes after the effects and texts have been registered, so a failure leaves
        // the book half filled. The constructor doesn't catch it, and an ability with too many
        // effects stops the whole build.
        if (entries.Count > MostEffects)
            throw new InvalidOperationException($"Ability {id} has more than {MostEffects} effects.");
        // Slots count from 1, the list from 0. Slots beyond the last entry get an empty name.
        string Trigger(int number) => entries.ElementAtOrDefault(number - 1)?.Trigger ?? "";
        AbilityRows.Add(
            new ability_master.Data
            {
                ability_id = id,
                ability_name_id = name,
                ability_detail_id = detail,
                server_effect_id = period,
                chara_rank_cond = stars,
                release_flag = 1,
                effect1_trigger_asset_name = Trigger(1),
                effect2_trigger_asset_name = Trigger(2),
                effect3_trigger_asset_name = Trigger(3),
                effect4_trigger_asset_name = Trigger(4),
                effect5_trigger_asset_name = Trigger(5),
            }
                .Fill("ability_effect#_id", [.. entries.Select(static entry => entry.Effect)])
                .Fill("effect#_param", [.. entries.Select(static entry => entry.Param)], 0)
                .Fill("effect#_time_count", [.. entries.Select(static entry => entry.Counts)], 0)
                .Fill("effect#_invokable_count", [.. entries.Select(static entry => entry.Times)], 0)
        );
    }

    private void Store(EffectKind kind)
    {
        if (stored.Add(kind.Name))
            Assets.Add(kind.Name, kind.Effect);
    }

    private int EffectRow(Deed deed, int tag)
    {
        Store(deed.Kind);
        var key = (deed.Kind.Name, deed.Whom, deed.Condition, deed.Only, tag);
        if (effects.TryGetValue(key, out var id))
            return id;
        // Ids are the place in EffectRows plus one, in one sequence with those of AddPieceEffect.
        // Rows must therefore only be appended, never removed or sorted.
        effects.Add(key, id = EffectRows.Count + 1);
        // The group counts as a debuff if the kind is a loss or if the target's number lies
        // between 10 and 29, since dividing by Side then gives 1 or 2.
        EffectRows.Add(
            Conditions(
                new ability_effect_master.Data
                {
                    ability_effect_id = id,
                    base_ability_effect_id = -1,
                    name_id = TextOf(deed.Kind),
                    detail_id = TextOf(deed.Kind),
                    target = (short)deed.Whom,
                    group = (short)(
                        (deed.Kind.IsLoss || (int)deed.Whom / Side is 1 or 2 ? Debuff : Buff) + (deed.Kind.IsFixed ? Fixed : 0)
                    ),
                    function_asset_name = deed.Kind.Name,
                    function_eval_asset_name = ConditionName(deed.Condition),
                    target_eval_asset_name = TargetName(deed.Only),
                    release_flag = 1,
                },
                tag
            )
        );
        return id;
    }

    /// <summary>
    /// A tag goes into the first column of block a. With AnyTag that block gets no entry, like the
    /// other three.
    /// </summary>
    private static ability_effect_master.Data Conditions(ability_effect_master.Data row, int tag) =>
        row.Fill("target_cond_element_id_a#", tag == AnyTag ? [] : [tag])
            .Fill("target_cond_element_id_b#", [])
            .Fill("target_cond_element_id_c#", [])
            .Fill("function_cond_element_id_a#", []);

    /// <summary>Steps that only prepare others have no text, since they never speak.</summary>
    private static int TextOf(EffectKind kind) =>
        Array.FindIndex(Effects.All, other => other.Name == kind.Name) is >= 0 and var place ? place + 1 : -1;

    private string TriggerName(AbilityTriggerBase trigger)
    {
        // The initial trigger needs no asset: an empty name stands for it, as in the slots that
        // equipment writes directly.
        if (trigger.trigger == AbilityTrigger.Init)
            return "";
        if (triggers.TryGetValue(trigger, out var name))
            return name;
        // Counts the registered triggers of the same type. The first is named after the type
        // alone, the next gets _2, then _3, so variants with other settings stay apart.
        var same = triggers.Keys.Count(other => other.trigger == trigger.trigger);
        triggers.Add(trigger, name = $"AbilityTrigger_{trigger.trigger}" + (same == 0 ? "" : $"_{same + 1}"));
        Assets.Add(name, trigger);
        return name;
    }

    private string ConditionName(Fact? condition)
    {
        if (condition == null)
            return "";
        if (conditions.TryGetValue(condition, out var name))
            return name;
        // The name is formed before the entry is added, so numbering begins with Condition_1. The
        // same holds for targets.
        conditions.Add(condition, name = $"Condition_{conditions.Count + 1}");
        Assets.Add(name, condition);
        return name;
    }

    private string TargetName(FighterKind? only)
    {
        if (only == null)
            return "";
        if (targets.TryGetValue(only, out var name))
            return name;
        targets.Add(only, name = $"Target_{targets.Count + 1}");
        Assets.Add(name, only);
        return name;
    }
}
