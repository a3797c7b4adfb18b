/*
 * Builds abilities as chains that yield both a trigger with its effects and the English and
 * Japanese sentences that describe them. A chain starts from one of the shared moments in Moments,
 * may be narrowed with If or WhicheverFirst, and turns into a Part through Do or one of the
 * methods built on Through. Conditions come before the deeds, because a Part holds the finished
 * Moment and has no If of its own. Says, AlsoSays and Quietly then change what the part tells, not
 * what it does. AbilityDesign joins the sentences of its parts in their order. Each step returns a
 * new record, so the shared moments stay as they were.
 */
using Vortan.Battle.Abilities;
using Vortan.Battle.Abilities.Effects;
using Vortan.Battle.Btl;
using Vortan.Battle.Facts;
using Vortan.Battle.Teams;
using Vortan.Content.World;
using static Vortan.Battle.Facts.FactWords;

namespace Vortan.Content.Battle;

/// <summary>When an ability acts, with the words that tell it.</summary>
public sealed record Moment(AbilityTriggerBase Trigger, Wording Words)
{
    /// <summary>
    /// The fact is joined to each evaluator that is there already, not added as a further entry:
    /// [a, b] becomes [a &amp; fact, b &amp; fact], and an empty list becomes [fact]. This keeps
    /// the conditions that some moments bring along, such as those from Hits. With english "" the
    /// condition still counts but goes untold in both languages, whatever japanese holds. Calls can
    /// be chained, and each adds its own ", if ..." to the words.
    /// </summary>
    public Moment If(Fact fact, string english, string japanese) =>
        new(
            Trigger with
            {
                evaluators = Trigger.evaluators.Length == 0 ? [fact] : [.. Trigger.evaluators.Select(other => other & fact)],
            },
            english == "" ? Words : Words + ($", if {english}", $"、{japanese}なら")
        );

    /// <summary>Of an ability's moments that say so, only the first one in a phase counts.</summary>
    public Moment WhicheverFirst => this with { Trigger = Trigger with { ignoreOtherTriggerOfSameAbilityInSamePhase = true } };

    /// <summary>
    /// The order of the deeds is the order in which the sentence tells them. Proxy, ProxyWords and
    /// ProxyValue keep their defaults here; for deeds that another effect has to carry out, go
    /// through Through instead.
    /// </summary>
    public Part Do(params Deed[] deeds) => new(this, deeds);

    /// <summary>Luck tries them one after the other, and "nothing" last; all are equally likely. A gift missed at the end is told.</summary>
    public Part DoOneOrNone(params Deed[] gifts) =>
        Through(
            ("either ", "次のどれか、"),
            effects => new AbilityEffect_RandomProxy
            {
                // A draw of 0 to 99 wins if it isn't above the chance.
                probPer =
                [
                    .. Enumerable
                        .Range(1, AbilityBook.MostEffects)
                        .Select(effect =>
                            Array.IndexOf(effects, effect) switch
                            {
                                < 0 => 0,
                                var place when place == gifts.Length => 100,
                                var place => 100 / (effects.Length - place) - 1,
                            }
                        ),
                ],
                missPopup = [.. Enumerable.Range(1, AbilityBook.MostEffects).Select(effect => effect == effects[^2])],
                minCount = 0,
                maxCount = 1,
            },
            [.. gifts, Effects.Nothing.By(0)]
        ) with
        {
            IsChoice = true,
        };

    /// <summary>Another effect carries them out, as often as it decides.</summary>
    /// <param name="proxy">Gets the numbers of the deeds in their ability, counted from 1.</param>
    /// <param name="value">Of the proxy.</param>
    public Part Through(Wording words, Func<int[], AbilityEffectBase> proxy, params Deed[] deeds) =>
        new(this, deeds) { Proxy = proxy, ProxyWords = words };

    /// <summary>
    /// The lambda takes type and most along, because the effect can only be made once the numbers
    /// of the deeds are known. The limit goes to repetitionCountMax alone: the sentence says "for
    /// each ... card in hand" and doesn't mention it. The texts must name the same kind of card as
    /// type, since nothing compares them.
    /// </summary>
    public Part DoForEachCard(ArtsType type, int most, string english, string japanese, params Deed[] deeds) =>
        Through(
            ($"for each {english} card in hand, ", $"手札の{japanese}カード1枚につき"),
            effects => new AbilityEffect_ConditionalRepetition_HandCount
            {
                effects = effects,
                targetArtsType = type,
                repetitionCountMax = most,
            },
            deeds
        );

    /// <summary>
    /// Nothing but the numbers of the deeds is handed over, so the effect itself has to find the
    /// count, and no limit is set here.
    /// </summary>
    public Part DoForEachFlag(params Deed[] deeds) =>
        Through(
            ("for each flag that the party holds, ", "旗1つにつき"),
            static effects => new AbilityEffect_ConditionalRepetition_RisingRushBallCount { effects = effects },
            deeds
        );

    /// <summary>
    /// Uses the same effect as DoForEachFrom, but narrows it by filter and leaves elementId at its
    /// default, while DoForEachFrom does the reverse. A change to that effect touches both.
    /// </summary>
    public Part DoForEachFallen(params Deed[] deeds) =>
        Through(
            ("for each teammate who is down, ", "倒れた仲間1人につき"),
            static effects => new AbilityEffect_ConditionalRepetition_ElementHolderCount
            {
                effects = effects,
                filter = Vortan.Battle.Facts.TargetCondition.DeadOnly,
            },
            deeds
        );

    /// <summary>For each fighter in the party from one home.</summary>
    public Part DoForEachFrom(Home home, string english, string japanese, params Deed[] deeds) =>
        Through(
            ($"for each {english} fighter in the party, ", $"{japanese}の仲間1人につき"),
            effects => new AbilityEffect_ConditionalRepetition_ElementHolderCount { effects = effects, elementId = (int)home },
            deeds
        );

    /// <summary>
    /// The kind becomes the single entry of conditionDataList, and side turns the count to the
    /// other party. As with cards, english and japanese must fit the kind by the caller's care.
    /// </summary>
    public Part DoForEachOpponent(FighterKind kind, string english, string japanese, params Deed[] deeds) =>
        Through(
            ($"for each {english}, ", $"{japanese}1人につき"),
            effects => new AbilityEffect_ConditionalRepetition_MatchesConditionCount
            {
                effects = effects,
                side = TargetSide.Another,
                conditionDataList = [kind],
            },
            deeds
        );

    /// <summary>Its value says how often.</summary>
    public Part DoTwice(params Deed[] deeds) =>
        Through(("twice, ", "2回、"), static effects => new AbilityEffect_RepetitionProxy { effects = effects }, deeds) with
        {
            ProxyValue = 2,
        };

    /// <summary>What another moment of the same ability does, too.</summary>
    /// <param name="effect">Its number in the ability, counted from 1.</param>
    public Part DoAlso(int effect, string english, string japanese) =>
        Do(new EffectKind($"Also_{effect}", new AbilityEffect_Proxy { effects = [effect] }, default, default).By(0))
            .Says(english, japanese);
}

/// <summary>What happens at one moment.</summary>
public sealed record Part(Moment Moment, Deed[] Deeds)
{
    /// <summary>Carries out the deeds; null when they act by themselves.</summary>
    public Func<int[], AbilityEffectBase>? Proxy { get; init; }
    /// <summary>
    /// Stands directly before the first deed, so the English text must bring its own comma and
    /// space, as "twice, " does. It is read only if Proxy is set.
    /// </summary>
    public Wording ProxyWords { get; init; }
    /// <summary>
    /// DoTwice sets this to 2, because the effect it makes holds just the numbers of the deeds. The
    /// other methods here leave it at 0.
    /// </summary>
    public int ProxyValue { get; init; }
    /// <summary>
    /// Turns the last "and" of the English sentence into "or"; the Japanese list stays the same.
    /// DoOneOrNone sets it. Its chances for two gifts are 100 / 3 - 1 = 32, 100 / 2 - 1 = 49 and
    /// 100: the first gift wins on 33 of 100 draws, the second on 50 of 100 if the first missed,
    /// and "nothing" takes what is left, so each comes to about a third.
    /// </summary>
    public bool IsChoice { get; init; }

    /// <summary>In place of the sentence that follows from the deeds. Steps that belong to another sentence say nothing.</summary>
    public Wording? Told { get; init; }

    /// <summary>
    /// The text replaces the whole sentence, so it must bring its own moment, capital letter and
    /// full stop. A later Says drops what AlsoSays added before it; in the other order both are
    /// told. AlsoSays stores the sentence as it stands at the call, so deeds changed afterwards no
    /// longer show in it.
    /// </summary>
    public Part Says(string english, string japanese) => this with { Told = (english, japanese) };

    /// <summary>One more sentence, for what the fighter's own moves do at that moment.</summary>
    public Part AlsoSays(string english, string japanese) => this with { Told = Words + (" " + english, japanese) };

    /// <summary>
    /// The type must be spelled out: a bare default would be null here, which means "no
    /// replacement", and the sentence would be built from the deeds after all. The empty wording
    /// counts as told and has null for its English text.
    /// </summary>
    public Part Quietly => this with { Told = default(Wording) };

    /// <summary>One sentence: the moment, then each deed.</summary>
    public Wording Words
    {
        // Built anew on each read, from the inside out: the deeds, the proxy's words before them,
        // the moment before those, then the capital letter and the full stop. Deeds "a" and "b" at
        // FightBegins give "At the start: a and b."
        get
        {
            // Matches any wording that isn't null, even the empty one from Quietly. Leaving here
            // also spares such parts the code below, which needs text to work on.
            if (Told is { } told)
                return told;
            // Steps that only prepare the others have no words.
            Wording[] spoken = [.. Deeds.Where(static deed => deed.Kind.Long.English != null).Select(static deed => deed.Words)];
            // At least one deed must have words by now, because the last entry is read below. A
            // part whose deeds are all wordless needs Says or Quietly.
            string[] english = [.. spoken.Select(static words => words.English)];
            // Only the last two deeds are joined by this: three give "a, b and c", two give "a and
            // b", and one stands alone without it.
            var last = IsChoice ? " or " : " and ";
            var deeds = new Wording(
                english.Length == 1 ? english[0] : string.Join(", ", english[..^1]) + last + english[^1],
                string.Join("、", spoken.Select(static words => words.Japanese))
            );
            // Must happen before the moment is added, so that the proxy's words land between the
            // two: "At the start: twice, a and b."
            if (Proxy != null)
                deeds = ProxyWords + deeds;
            // Without this test, moments that have no words would begin with a stray colon. Both
            // forms of "no words" occur: null from default, as in Always, and "" from At, as in
            // Pressed. The deeds then open the sentence, which is why the capital letter is set
            // last: "twice, a" becomes "Twice, a."
            var sentence = string.IsNullOrEmpty(Moment.Words.English) ? deeds : Moment.Words + (": ", "：") + deeds;
            return new(char.ToUpperInvariant(sentence.English[0]) + sentence.English[1..] + ".", sentence.Japanese + "。");
        }
    }
}

/// <summary>An ability with its name. Its description follows from what it does.</summary>
public sealed record AbilityDesign(string English, string Japanese, params Part[] Parts)
{
    public Wording Name => new(English, Japanese);
    /// <summary>
    /// Quiet parts have null for English and are dropped before joining, or they would leave double
    /// spaces. The Japanese sentences need no such filter, since they are joined without a space
    /// and Concat takes null as empty text.
    /// </summary>
    public Wording Detail =>
        new(
            string.Join(' ', Parts.Select(static part => part.Words.English).Where(static words => !string.IsNullOrEmpty(words))),
            string.Concat(Parts.Select(static part => part.Words.Japanese))
        );
}

/// <summary>The moments that abilities wait for; <see cref="Always"/> changes a fighter for the whole battle.</summary>
public static class Moments
{
    /// <summary>
    /// These records are shared by all abilities that use them, so never write into their
    /// evaluators arrays; If and "with" make copies. Enters and TakesOver wait for the same trigger
    /// and differ in enableOnBattleStart, so the words must keep the two apart.
    /// OpponentPlaysSpecial joins two card types as flags, and either one fits. Pressed and
    /// HasUsedExtra have empty words, so their sentences start with the deeds.
    /// </summary>
    public static readonly Moment Always = new(AbilityTriggerBase.Init, default),
        Pressed = At(AbilityTrigger.MainAbilityButton, "", ""),
        FightBegins = At(AbilityTrigger.BattleStart, "At the start", "バトル開始時"),
        Enters =
            new(
                AbilityTriggerBase.Of(AbilityTrigger.OwnerBecameActive) with
                {
                    enableOnBattleStart = true,
                },
                ("On entering the ring", "リングに入ったとき")
            ),
        TakesOver = At(AbilityTrigger.OwnerBecameActive, "On taking over from a teammate", "仲間と交代して出たとき"),
        Leaves = At(AbilityTrigger.OwnerBecameInactive, "On leaving the ring", "交代して下がるとき"),
        MateFalls =
            new(new(AbilityTrigger.DownOwnerTeamMember, SenderCondition.TeammateOnly), ("When a teammate goes down", "仲間が倒れたとき")),
        OpponentFalls = At(AbilityTrigger.DownOpponentTeamMember, "When an opponent goes down", "相手を倒したとき"),
        OpponentEnters = At(AbilityTrigger.OpponentCharacterChanged, "When the opponent switches", "相手が交代したとき"),
        Dodges = At(AbilityTrigger.DodgeSucceeded, "After a dodge", "回避に成功したとき"),
        OpponentDodges = At(AbilityTrigger.OpponentDodgeSucceeded, "When the opponent dodges", "相手に回避されたとき"),
        TakesIn = At(AbilityTrigger.DrainSucceeded, "After absorbing a shot", "射撃を吸収したとき"),
        IsHit = At(AbilityTrigger.ReceiveDamage, "When hit", "攻撃を受けたとき"),
        IsFree = At(AbilityTrigger.ReceivingComboAttackEnd, "After taking a row of blows", "連続攻撃を受けたあと"),
        HitsWithStrike = Hits(Condition.ArtsStrike, "When strike cards hit", "打撃カードが当たったとき"),
        HitsWithShot = Hits(Condition.ArtsShot, "When shot cards hit", "射撃カードが当たったとき"),
        HitsWithSpecial = Hits(Condition.ArtsSpecial, "When special cards hit", "必殺カードが当たったとき"),
        HasUsedExtra = At(AbilityTrigger.ArtsEnd_Extra, "", ""),
        WinsClash = Owner(AbilityTrigger.WinImpactGaugeBattle, "On winning a clash", "つばぜり合いに勝ったとき"),
        OpponentPlaysSpecial =
            new(
                AbilityTriggerBase.Of(AbilityTrigger.OpponentUseArtsCard) with
                {
                    artsType = TargetArtsType.Special | TargetArtsType.Ultimate,
                },
                ("When the opponent plays a special or ultimate card", "相手が必殺カードか究極カードを使ったとき")
            );

    /// <summary>Never by itself: another effect of the ability lets it act.</summary>
    public static readonly Moment Waits = new(AbilityTriggerBase.Of(AbilityTrigger.Invalid), default);

    /// <summary>
    /// What type means depends on the trigger beside it: the number of an ailment for IsSick and
    /// IsWell, that of an enhancement for HasStoodIt, and in EndOf the number of an effect in the
    /// ability. Change the trigger and the type together. Gathers already has an evaluator, which a
    /// later If keeps and narrows further.
    /// </summary>
    public static readonly Moment DrawsShot =
            new(
                AbilityTriggerBase.Of(AbilityTrigger.DrawArtsCard) with
                {
                    artsType = TargetArtsType.Shot,
                },
                ("On drawing a shot card", "射撃カードを引いたとき")
            ),
        PlaysExtra =
            new(
                new(AbilityTrigger.UseArtsCard, SenderCondition.OwnerOnly) { artsType = TargetArtsType.Extra },
                ("On playing an extra card", "特殊カードを使ったとき")
            ),
        HasPlayedCard = Owner(AbilityTrigger.Late_UseArtsCard, "After each card", "カードを使ったあと"),
        HasUsedAbility = At(AbilityTrigger.Late_MainAbilityButton, "After using the ability button", "アビリティを使ったあと"),
        Rushes = At(AbilityTrigger.UseRisingRush, "On starting a Finisher", "大技を始めたとき"),
        OpponentRushes = At(AbilityTrigger.OpponentUseRisingRush, "When the opponent starts a Finisher", "相手が大技を始めたとき"),
        Guards = At(AbilityTrigger.GuardSucceeded, "After stopping a blow with an extra card", "特殊カードで攻撃を防いだとき"),
        Answers = At(AbilityTrigger.ParrySucceeded, "After answering a blow with an extra card", "特殊カードで反撃したとき"),
        StepsIn = At(AbilityTrigger.CoverChangeIn, "On stepping in for a teammate", "仲間をかばって出たとき"),
        StepsInToGuard = At(AbilityTrigger.NormalCoverChangeIn, "On stepping in to guard", "かばってガードしたとき"),
        StepsInToStrike = At(AbilityTrigger.ExtraCoverChangeIn, "On stepping in to strike back", "かばって反撃したとき"),
        OpponentStepsIn = At(AbilityTrigger.OpponentCoverChanged, "When an opponent steps in", "相手がかばって出たとき"),
        StepsInForPartner = At(AbilityTrigger.DopCover, "In Tandem, on stepping in for the partner", "タンデムで相棒をかばったとき"),
        TakesForm = At(AbilityTrigger.FormChangeIn, "On each change of form", "姿が変わるたび"),
        LeavesForm = At(AbilityTrigger.FormChangeOut, "On leaving a form", "姿を変える直前"),
        HasTakenForm = At(AbilityTrigger.FormChangeComplete, "Once the change of form is over", "変身が終わったとき"),
        HasStruck = At(AbilityTrigger.ArtsEnd_Strike, "After a strike card", "打撃カードのあと"),
        HasShot = At(AbilityTrigger.ArtsEnd_Shot, "After a shot card", "射撃カードのあと"),
        HasUsedSpecial = At(AbilityTrigger.ArtsEnd_Special, "After a special card", "必殺カードのあと"),
        HasUsedUltimate = At(AbilityTrigger.ArtsEnd_Ultimate, "After the ultimate card", "究極カードのあと"),
        EndsRow = Owner(AbilityTrigger.ComboAttackEnd, "After landing a row of blows", "自分の連続攻撃のあと"),
        RowIsOver =
            new(
                new(AbilityTrigger.ComboReset, SenderCondition.OwnerOnly) { onlyDamaged = true },
                ("When the opponent's row of blows ends", "相手の連続攻撃が終わったとき")
            ),
        IsSick =
            new(
                AbilityTriggerBase.Of(AbilityTrigger.AilmentActivate) with
                {
                    type = AbilityTriggerBase.NumberOf(CharacterAilment.Poison),
                },
                ("On becoming queasy", "毒を受けたとき")
            ),
        IsWell =
            new(
                AbilityTriggerBase.Of(AbilityTrigger.AilmentExpired) with
                {
                    type = AbilityTriggerBase.NumberOf(CharacterAilment.Faint),
                },
                ("After recovering from being dizzy", "気絶から回復したとき")
            ),
        HasStoodIt =
            new(
                AbilityTriggerBase.Of(AbilityTrigger.EnhancementExpired) with
                {
                    type = (int)CharacterEnhancement.Count_Immortal,
                },
                ("After surviving a knockout blow", "倒れるはずの攻撃に耐えたとき")
            ),
        SlipsOut = At(AbilityTrigger.Separate_ActionSucceeded, "After slipping out of a blow", "攻撃をすり抜けたとき"),
        // The film has the picture: what came of it is told at its end.
        Gathers =
            new(
                AbilityTriggerBase.Of(AbilityTrigger.KelvoAction) with
                {
                    // Extra cards send the same trigger.
                    evaluators = [Does(Condition.ArtsUltimate)],
                    poolInvokeAnnounce = true,
                },
                ("While charging the ultimate card", "究極カードの力をためる間")
            );

    /// <summary>A lasting effect of the same ability is over, by its number, counted from 1.</summary>
    public static Moment EndOf(int effect) =>
        new(AbilityTriggerBase.Of(AbilityTrigger.AbilityEffectExpired) with { type = effect }, ("When that ends", "その効果が切れたとき"));

    /// <summary>Seconds in the other form.</summary>
    public static Moment InForm(int counts) =>
        new(
            AbilityTriggerBase.Of(AbilityTrigger.FormElapsedTimeCount) with
            {
                timeCount = counts,
            },
            ($"After {counts} seconds in another form", $"変身して{counts}秒たったとき")
        );

    /// <summary>Seconds until the first form returns.</summary>
    public static Moment BeforeReturn(int counts) =>
        new(
            AbilityTriggerBase.Of(AbilityTrigger.FormReturnTimeCount) with
            {
                timeCount = counts,
            },
            ($"In the last {counts} seconds of another form", $"変身の残り{counts}秒で")
        );

    /// <summary>
    /// The same number goes to the trigger and into the words, so the two can't drift apart:
    /// After(10) tells "After 10 seconds". Unlike InForm and BeforeReturn, this one also sets
    /// ignoreIfOwnerIsDead.
    /// </summary>
    public static Moment After(int counts) =>
        new(
            AbilityTriggerBase.Of(AbilityTrigger.ElapsedTimeCount) with
            {
                timeCount = counts,
                ignoreIfOwnerIsDead = true,
            },
            ($"After {counts} seconds", $"{counts}秒たったとき")
        );

    /// <summary>
    /// For triggers that need no more than their kind; the sender stays as Of sets it. Pass "" for
    /// both texts if the deeds should be told without a moment.
    /// </summary>
    private static Moment At(AbilityTrigger trigger, string english, string japanese) =>
        new(AbilityTriggerBase.Of(trigger), (english, japanese));

    /// <summary>
    /// Builds the trigger directly instead of through Of, to name the sender: only what the owner
    /// of the ability does counts, as in "After each card".
    /// </summary>
    private static Moment Owner(AbilityTrigger trigger, string english, string japanese) =>
        new(new(trigger, SenderCondition.OwnerOnly), (english, japanese));

    /// <summary>
    /// The card type is tested by an evaluator here, not by artsType as in DrawsShot.
    /// HitsWithStrike.If(fact, ...) therefore ends up with the single entry Does(ArtsStrike) &amp;
    /// fact, and both must hold.
    /// </summary>
    private static Moment Hits(Condition with, string english, string japanese) =>
        new(new(AbilityTrigger.AttackHit, SenderCondition.OwnerOnly) { evaluators = [Does(with)] }, (english, japanese));
}
