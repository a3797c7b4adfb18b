/*
 * Builds the vocabulary in which abilities are written. A field of Effects is an EffectKind: a
 * battle effect with its settings, a short and a long text in two languages, and a unit. By turns
 * a kind into a Deed with a value and a target; On, For, Once, While and OnlyOn each return a
 * changed copy, so a chain can take them in any order. Words then makes the page's sentence from
 * the kind's long text and the deed's settings. The fields of Effects are filled from top to
 * bottom and All reads them by reflection, so it has to stay below them.
 */
using System.Runtime.CompilerServices;
using Vortan.Battle.Abilities;
using Vortan.Battle.Abilities.Effects;
using Vortan.Battle.Btl;
using Vortan.Battle.Facts;
using Vortan.Battle.Teams;
using Vortan.Rules.Master;
using SStatus = Vortan.Battle.Teams.CharaStatusPack.SStatus;

namespace Vortan.Content.Battle;

/// <summary>The same words in both languages.</summary>
public readonly record struct Wording(string English, string Japanese)
{
    /// <summary>
    /// Lets the tables write a plain pair of strings wherever a Wording is wanted, also for the
    /// suffixes that Words adds with +=. English comes first; as both halves are strings, the
    /// compiler accepts a swapped pair.
    /// </summary>
    public static implicit operator Wording((string English, string Japanese) words) => new(words.English, words.Japanese);

    /// <summary>
    /// Joins English to English and Japanese to Japanese with nothing between them. An English
    /// suffix therefore brings its own leading space, as in " for 15 seconds"; the Japanese （15秒）
    /// needs none.
    /// </summary>
    public static Wording operator +(Wording a, Wording b) => new(a.English + b.English, a.Japanese + b.Japanese);

    /// <summary>
    /// Runs the same change once for each language, so the function must suit both texts and can't
    /// tell which one it has. That fits {0} and {n}, which mean the same in both, but not {who},
    /// whose replacement depends on the language.
    /// </summary>
    public Wording Each(Func<string, string> change) => new(change(English), change(Japanese));
}

/// <summary>Targets of an effect, in the numbers of the tables.</summary>
public enum Whom
{
    /// <summary>
    /// The numbers are written out because the tables use them: give a new target a number of its
    /// own and leave the others as they are. A new one also needs a row in Deed.people. Owner is
    /// what By picks for a kind that isn't bad, and as 0 it is also the value of an unset Whom.
    /// </summary>
    Owner = 0,
    Mates = 1,
    /// <summary>
    /// Whoever of the party is fighting at that moment, so not necessarily the owner of the
    /// ability.
    /// </summary>
    Ring = 2,
    Team = 3,
    Bench = 4,
    /// <summary>
    /// Reads like Owner in English, where both have an empty name. Only the Japanese page says that
    /// it means the fighter in this form.
    /// </summary>
    OwnForm = 9,
    /// <summary>
    /// By picks this for a kind with IsBad, so DrainEnergy.By(30) is aimed at one opponent unless
    /// On says otherwise.
    /// </summary>
    Opponent = 12,
    /// <summary>
    /// By doesn't pick this, so a deed against the whole other party has to ask for it with On.
    /// </summary>
    Opponents = 13,
    /// <summary>
    /// Suits HitsOthersToo, whose English text has a plural verb: "waiting opponents take 30% of
    /// the damage, too".
    /// </summary>
    OpponentBench = 14,

    /// <summary>Both sides, for effects on teams.</summary>
    BothTeams = 22,

    /// <summary>Where two players fight side by side.</summary>
    Partner = 32,
    BothPartners = 42,
}

/// <summary>Something that abilities can do.</summary>
/// <param name="Short">Said over the fighter when it happens.</param>
/// <param name="Long">For the fighter's page: {0} is the value, {who} and {whose} the target.</param>
/// <param name="Unit">Shares are written in hundredths of a percent.</param>
public sealed record EffectKind(string Name, AbilityEffectBase Effect, Wording Short, Wording Long, int Unit = 1)
{
    /// <summary>
    /// Decides the target in By. Bad, Likely, Curse and Loss set it. Ails doesn't, since it changes
    /// the fighter's own special cards, although the opponent suffers for it. PayWithHealth hurts
    /// its owner and is made with Kind, so By leaves it with the owner.
    /// </summary>
    public bool IsBad { get; init; }

    /// <summary>It lasts for a number of uses instead of a time.</summary>
    public bool IsCounted { get; init; }

    /// <summary>Opponents can't remove it.</summary>
    public bool IsFixed { get; init; }

    /// <summary>Players read it as a loss, even where the holder's own ability brings it.</summary>
    public bool IsLoss { get; init; }

    /// <summary>
    /// The value is written as players read it, 20 for 20%. The step into hundredths of a percent,
    /// 20 × 100 = 2000, belongs to the kind's Unit. Counts and Times begin at -1, so nothing is
    /// limited until For or Once is used. Kinds made by Loss are bad as well, so equipment that
    /// weakens its own wearer needs On(Whom.Owner).
    /// </summary>
    public Deed By(int value) => new(this, value, IsBad ? Whom.Opponent : Whom.Owner);
}

/// <summary>An effect as an ability uses it.</summary>
public sealed record Deed(EffectKind Kind, int Value, Whom Whom)
{
    /// <summary>
    /// Names for the targets, first as the one who acts or suffers, then as the one to whom
    /// something belongs. Words looks them up with the indexer, so a member of Whom without a row
    /// throws KeyNotFoundException when the page is written, not when the deed is made. An empty
    /// English name is a signal, too: it makes Words cut the placeholder out instead of filling it.
    /// </summary>
    private static readonly Dictionary<Whom, (Wording Who, Wording Whose)> people = new()
    {
        // In English the sentence is about the fighter anyway.
        [Whom.Owner] = (("", "自分"), ("", "自分")),
        [Whom.Mates] = (("teammates", "仲間"), ("teammates'", "仲間")),
        [Whom.Ring] = (("the active fighter", "戦っている味方"), ("the party's", "味方")),
        [Whom.Team] = (("the party", "味方全員"), ("the party's", "味方全員")),
        [Whom.Bench] = (("waiting teammates", "控えの味方"), ("waiting teammates'", "控えの味方")),
        [Whom.Opponent] = (("the opponent", "相手"), ("the opponent's", "相手")),
        [Whom.Opponents] = (("all opponents", "相手全員"), ("all opponents'", "相手全員")),
        [Whom.OwnForm] = (("", "この姿の自分"), ("", "この姿の自分")),
        [Whom.OpponentBench] = (("waiting opponents", "控えの相手"), ("waiting opponents'", "控えの相手")),
        [Whom.BothTeams] = (("both sides", "両方のパーティ"), ("both sides'", "両方のパーティ")),
        [Whom.Partner] = (("the Tandem partner", "タンデムの相棒"), ("the Tandem partner's", "タンデムの相棒")),
        [Whom.BothPartners] = (("both Tandem partners", "タンデムの2人"), ("both Tandem partners'", "タンデムの2人")),
    };

    /// <summary>Seconds of battle time, or uses.</summary>
    public int Counts { get; init; } = -1;

    /// <summary>In one battle; -1 any number.</summary>
    public int Times { get; init; } = -1;
    /// <summary>
    /// Null means no condition. Words tests this and not ConditionWords, so set the two together
    /// through While.
    /// </summary>
    public Fact? Condition { get; init; }
    /// <summary>
    /// Its strings are null until While fills them, so read it only where Condition isn't null.
    /// </summary>
    public Wording ConditionWords { get; init; }

    /// <summary>Limits the targets to these.</summary>
    public FighterKind? Only { get; init; }
    /// <summary>
    /// Has null strings by default and belongs to Only in the same way: Words reads it only when
    /// Only isn't null.
    /// </summary>
    public Wording OnlyWords { get; init; }

    /// <summary>
    /// Replaces the target that By chose, and the last call wins: Heal.By(10) is for the owner,
    /// Heal.By(10).On(Whom.Team) for the party. The deed it is called on stays unchanged, so the
    /// result has to be used.
    /// </summary>
    public Deed On(Whom whom) => this with { Whom = whom };

    /// <summary>
    /// Narrows the target instead of replacing it: a deed for Team stays one for Team, and the page
    /// adds the phrase in brackets. The phrases must be given here, since Words doesn't derive them
    /// from the kind of fighter.
    /// </summary>
    public Deed OnlyOn(FighterKind kind, string english, string japanese) => this with { Only = kind, OnlyWords = (english, japanese) };

    /// <summary>
    /// The meaning of the number depends on the effect. On Guard, For(15) is 15 seconds; on Shield,
    /// which has IsCounted, For(2) is two uses. A long text with {n} needs this call, since {n}
    /// would otherwise be filled with the default, -1.
    /// </summary>
    public Deed For(int counts) => this with { Counts = counts };

    /// <summary>
    /// Limits how often the deed happens, not how long it lasts: StrikeUp.By(20).For(15).Once gives
    /// 15 seconds, a single time.
    /// </summary>
    public Deed Once => this with { Times = 1 };

    /// <summary>What it leaves behind counts only then.</summary>
    public Deed While(Fact condition, string english, string japanese) =>
        this with
        {
            Condition = condition,
            ConditionWords = (english, japanese),
        };

    /// <summary>What the page says.</summary>
    public Wording Words
    {
        // Builds the sentence anew at each call: numbers first, then names, then suffixes.
        // WeakenStrikes.By(25).For(15).On(Whom.Opponents) starts as "{whose} strikes do {0}% less
        // damage", becomes "{whose} strikes do 25% less damage", then "all opponents' strikes do
        // 25% less damage", and ends with " for 15 seconds" added.
        get
        {
            var (who, whose) = people[Whom];
            // Value goes in as By received it, without Unit, so Heal.By(20) reads 20% and not
            // 2000%. {n} isn't in the list of values and is replaced separately with Counts:
            // Shield.By(1).For(2) "shrugs off the next 2 ailments or weaknesses".
            var text = Kind.Long.Each(part => LanguageMasterData.Fill(part, [Value]).Replace("{n}", $"{Counts}"));
            // True for Owner and OwnForm. The longest piece must go first: "heals {who} by 20%"
            // becomes "heals 20%", while cutting "{who} " first would leave "heals by 20%". Each
            // piece takes the space behind it along, so "{whose} strikes hit" becomes "strikes
            // hit" with no gap in front. Japanese keeps its word for the fighter, so only English
            // is cut.
            if (who.English == "")
                text = text with { English = text.English.Replace("{who} by ", "").Replace("{who} ", "").Replace("{whose} ", "") };
            // {whose} is replaced only in English. A Japanese long text writes {who} in both cases
            // and adds の itself, as in {who}の打撃; a {whose} there would reach the page as it
            // stands. The closing brace is part of each pattern, so {who} can't match inside
            // {whose}, and the order of the two doesn't matter.
            text = new Wording(
                text.English.Replace("{who}", who.English).Replace("{whose}", whose.English),
                text.Japanese.Replace("{who}", who.Japanese)
            );
            // The suffixes follow in a fixed order: who may get it, when it counts, how long, how
            // often. A deed with the last two ends in " for 15 seconds (once)".
            if (Only != null)
                text += ($" ({OnlyWords.English})", $"（{OnlyWords.Japanese}）");
            // The English phrase comes after "while", so it must be a clause that fits there. The
            // Japanese one stands alone in its brackets and has to express the condition by
            // itself.
            if (Condition != null)
                text += (" while " + ConditionWords.English, $"（{ConditionWords.Japanese}）");
            // The default of -1 adds nothing, and neither does 0. A counted kind is left out
            // because its number isn't a time: Endure.By(1).For(1) stays "survives one knockout
            // blow".
            if (Counts > 0 && !Kind.IsCounted)
                text += ($" for {Counts} seconds", $"（{Counts}秒）");
            // Only a limit of exactly one is mentioned. With -1 or another number the text goes
            // out as it is.
            return Times == 1 ? text + (" (once)", "（1回だけ）") : text;
        }
    }
}

/// <summary>Everything that abilities can do. A new one is a line here; tables, texts and checks follow.</summary>
public static class Effects
{
    /// <summary>
    /// The same number as Calls.Cheer, so the two must change together. The Cheer effect at the end
    /// of the list hands it over as cueId.
    /// </summary>
    private const int CheerCall = 8;
    /// <summary>
    /// One percent, in hundredths of a percent. It appears in two roles: StrikeUp has it as its
    /// Unit, while NextArtsUp has it as the coefficient of its status field and keeps Unit at 1.
    /// Either way By(30) comes to 30 × 100 = 3000, so look at both places before changing the scale
    /// of a kind.
    /// </summary>
    internal const int Percent = 100;

    /// <summary>
    /// One long declaration, in which each helper receives the name of the field through
    /// CallerMemberName; renaming a field therefore changes EffectKind.Name. The effect object
    /// belongs to the kind, and the deeds made from it by By share it, so its settings hold for
    /// them all. Where a long text spells out such a setting, keep the two in step: DriveOut says
    /// 25% and has probPer = 25. Two kinds may use the same effect and differ only in their words,
    /// as StepInAgain and CarryOff do.
    /// </summary>
    public static readonly EffectKind Heal = Kind(
            new AbilityEffect_HealthRateRecovery(),
            ("Health restored", "体力回復"),
            ("heals {who} by {0}%", "{who}の体力{0}%回復"),
            Percent
        ),
        Charge = Kind(new AbilityEffect_EnergyRecovery(), ("Energy up", "気力上昇"), ("gains {0} energy", "気力+{0}")),
        Draw = Kind(new AbilityEffect_DrawHand(), ("New cards", "カード追加"), ("draws {0} {0|card|cards}", "カードを{0}枚引く")),
        NewHand = Kind(new AbilityEffect_ReloadHand(), ("New hand", "手札引き直し"), ("draws a new hand", "手札をすべて引き直す")),
        GoldenCard = Kind(
            new AbilityEffect_DisguiseNextArtsCard(),
            ("Ultimate card", "究極カード"),
            ("also draws an ultimate card", "究極カードも来る")
        ),
        AwakeningCard = Kind(
            new AbilityEffect_DisguiseNextArtsCard { fakeType = ArtsType._Arousal },
            ("Awakening card", "覚醒カード"),
            ("also draws an awakening card", "覚醒カードも来る")
        ),
        Pennant = Kind(new AbilityEffect_AddRisingRushBallAtRandom(), ("Flag gained", "旗を獲得"), ("gains {0} {0|flag|flags}", "旗+{0}")),
        RobPennant = Kind(
            new AbilityEffect_RobRisingRushBall(),
            ("Flag taken", "旗を奪取"),
            ("takes {0} {0|flag|flags} from the opponent", "相手から旗を{0}つ奪う")
        ),
        RefillDodge = Kind(
            new AbilityEffect_VanishRateRecovery(),
            ("Dodge refilled", "回避ゲージ回復"),
            ("refills {0}% of the dodge gauge", "回避ゲージ{0}%回復"),
            Percent
        ),
        SwitchSooner = Kind(
            new AbilityEffect_SpendCoolTime(),
            ("Switch sooner", "交代短縮"),
            ("{who} can switch {0} {0|second|seconds} sooner", "{who}の交代待ち{0}秒短縮")
        ),
        StrikeUp = Buff(
            StatusIconType.StrikeAtkUp,
            ("Strike damage up", "打撃ダメージ上昇"),
            ("{whose} strikes hit {0}% harder", "{who}の打撃の威力{0}%上昇"),
            nameof(SStatus.sendingStrikeBaseDamageRise)
        ),
        ShotUp = Buff(
            StatusIconType.ShotAtkUp,
            ("Shot damage up", "射撃ダメージ上昇"),
            ("{whose} shots hit {0}% harder", "{who}の射撃の威力{0}%上昇"),
            nameof(SStatus.sendingShotBaseDamageRise)
        ),
        DamageUp = Buff(
            StatusIconType.SendingDmgUp,
            ("Damage up", "ダメージ上昇"),
            ("{whose} attacks hit {0}% harder", "{who}の攻撃の威力{0}%上昇"),
            nameof(SStatus.sendingBaseDamageRise)
        ),
        Guard = Buff(
            StatusIconType.ReceivingDmgDown,
            ("Takes less damage", "被ダメージ減少"),
            ("{who} takes {0}% less damage", "{who}の受けるダメージ{0}%減少"),
            nameof(SStatus.receivingBaseDamageFall)
        ),
        DodgeUp = Buff(
            StatusIconType.VanishRecoveryUp,
            ("Dodge recovers faster", "回避の回復上昇"),
            ("{whose} dodge gauge refills {0}% faster", "{who}の回避の回復{0}%上昇"),
            nameof(SStatus.vanishRecoveryRise)
        ),
        EnergyUp = Buff(
            StatusIconType.EnergyRecoveryUp,
            ("Energy comes faster", "気力の回復上昇"),
            ("{whose} energy refills {0}% faster", "{who}の気力の回復{0}%上昇"),
            nameof(SStatus.energyRecoveryRise)
        ),
        CriticalUp = Buff(
            StatusIconType.CriticalProbUp,
            ("More critical hits", "クリティカル上昇"),
            ("{whose} critical hits land {0}% more often", "{who}のクリティカル率{0}%上昇"),
            nameof(SStatus.criProbAddend)
        ),
        HealingUp = Buff(
            StatusIconType.ReceivingHealthRecoveryUp,
            ("Healing works better", "回復量上昇"),
            ("{whose} healing works {0}% better", "{who}の回復量{0}%上昇"),
            nameof(SStatus.healthRecoveryRise)
        ),
        NextArtsUp = Kind(
            new AbilityEffect_StatusVariation
            {
                statusCoef = [new(nameof(SStatus.sendingBaseDamageRise), Percent)],
                icon = StatusIconType.AtkUp,
                combinableCount = 1,
                expireOn = AbilityEffect_StatusVariation.ExpireCondition.NextArtsAttack,
            },
            ("Next card stronger", "次のカード強化"),
            ("the next card hits {0}% harder", "次のカードの威力{0}%上昇")
        ),
        Endure =
            Kind(
                new AbilityEffect_AttachEnhancement { type = CharacterEnhancement.Count_Immortal },
                ("Can't go down", "倒れない"),
                ("survives one knockout blow", "倒れるはずの攻撃を1回だけ耐える")
            ) with
            {
                IsCounted = true,
            },
        Shield =
            Kind(
                new AbilityEffect_AttachEnhancement { type = CharacterEnhancement.Count_AntiDebuffAndAilment },
                ("Protected", "守りの備え"),
                ("shrugs off the next {n} ailments or weaknesses", "状態異常や弱体を{n}回防ぐ")
            ) with
            {
                IsCounted = true,
            },
        StealEnergy = Kind(
            new AbilityEffect_AttachEnhancement { type = CharacterEnhancement.EnergyDrain },
            ("Hits take energy", "攻撃で気力を奪う"),
            ("{whose} hits take 10 energy from the opponent", "{who}の攻撃で相手の気力を10奪う")
        ),
        HealByHits = Kind(
            new AbilityEffect_AttachEnhancement { type = CharacterEnhancement.HealthDrain },
            ("Hits heal", "攻撃で回復"),
            ("{whose} hits give back 10% of their damage as health", "{who}の攻撃で与えたダメージの10%を回復")
        ),
        HealBySpecials = Kind(
            new AbilityEffect_AttachEnhancement { type = CharacterEnhancement.HealthGain_Special },
            ("Special cards heal", "必殺で回復"),
            ("{whose} special cards heal by 15% when they hit", "{who}の必殺カードが当たると体力15%回復")
        ),
        FaceAnyWind = Kind(
            new AbilityEffect_AttachEnhancement { type = CharacterEnhancement.IgnoreDisadvantage },
            ("No wind is stronger", "不利な風なし"),
            ("a wind that beats {whose} own counts as even", "{who}に有利な風も互角になる")
        ),
        WeakerCover = Kind(
            new AbilityEffect_AttachEnhancement { type = CharacterEnhancement.AntiExtraCover },
            ("Weakens cover", "かばう効果を弱める"),
            ("opponents who step in for a teammate can only guard", "かばって出た相手はガードしかできない")
        ),
        Mend = Kind(
            new AbilityEffect_AttachEnhancement { type = CharacterEnhancement.Regeneration },
            ("Health comes back", "徐々に回復"),
            ("{who} slowly regains health", "{who}の体力が少しずつ回復")
        ),
        Cure = Kind(
            new AbilityEffect_DeleteDebuffAndAilment(),
            ("Cured", "状態回復"),
            ("removes {whose} ailments and weaknesses", "{who}の状態異常と弱体を消す")
        ),
        // Its gauge stands below the fighter's face, and fills again while the fighter waits.
        SlipAway = Kind(
            new AbilityEffect_InitializeUnique
            {
                uniqueGaugeMax = 60,
                initialGaugeValue = 60,
                inactivePhaseRecovery = 1,
                type = UniqueMethod.Separate,
            },
            ("Slips away", "すり抜け"),
            ("slips out of blows as long as the special gauge below the face lasts", "顔の下の専用ゲージがある間、攻撃をすり抜ける")
        ),
        // The form changes as soon as the gesture is over.
        RideWind =
            Kind(
                new AbilityEffect_StatusVariation
                {
                    statusCoef = [new(nameof(SStatus.counter0), 1)],
                    icon = StatusIconType.None,
                    combinableCount = 1,
                },
                ("Rides the wind", "風に乗る"),
                ("rides the wind with {0}% more attack", "風に乗り、攻撃力{0}%上昇")
            ) with
            {
                IsFixed = true,
            },
        // These use up what steps of the same ability have gathered.
        HealPartOfLoss = Kind(
            new AbilityEffect_UsePooledValue_HealthRecovery(),
            ("Health restored", "体力回復"),
            ("heals {0}% of the damage taken", "受けたダメージの{0}%を回復"),
            Percent
        ),
        StrikesForLoss = Kind(
            new AbilityEffect_UsePooledValue_StatusVariation
            {
                statusCoef = [new(nameof(SStatus.sendingStrikeBaseDamageRise), Percent)],
                icon = StatusIconType.StrikeAtkUp,
                combinableCount = 1,
            },
            ("Strike damage up", "打撃ダメージ上昇"),
            ("strikes hit harder, by up to {0}%", "打撃の威力が最大{0}%上昇")
        ),
        ShotsForCards = Kind(
            new AbilityEffect_UsePooledValue_StatusVariation
            {
                statusCoef = [new(nameof(SStatus.sendingShotBaseDamageRise), Percent)],
                icon = StatusIconType.ShotAtkUp,
                combinableCount = 1,
            },
            ("Shot damage up", "射撃ダメージ上昇"),
            ("shots hit {0}% harder for each card in hand", "手札1枚につき射撃の威力{0}%上昇")
        ),
        HealPoints = Kind(
            new AbilityEffect_HealthRecovery(),
            ("Health restored", "体力回復"),
            ("heals {who} by {0} health points", "{who}の体力を{0}回復")
        ),
        Nothing = Kind(new AbilityEffect_None(), ("Nothing", "何もなし"), ("nothing happens", "何も起きない")),
        StudyShots = Kind(
            new AbilityEffect_ChangeArtsCardType { from = ArtsType.Strike, to = ArtsType.Shot },
            ("Other cards", "カード変化"),
            ("{0} strike {0|card|cards} in the deck {0|becomes a shot card|become shot cards}", "デッキの打撃カード{0}枚が射撃カードになる")
        ),
        TurnToStrikes = Kind(
            new AbilityEffect_DisguiseHandType { fromType = ArtsType.Shot, toType = ArtsType.Strike },
            ("Cards turned", "カード変化"),
            ("turns {0} shot {0|card|cards} in hand into {0|a strike card|strike cards}", "手札の射撃カード{0}枚を打撃カードに変える")
        ),
        FirstPennant = Kind(
            new AbilityEffect_SetInitialRisingRushBall(),
            ("Flag gained", "旗を獲得"),
            ("begins with a flag", "旗を1つ持って始める")
        ),
        ShowNextCard = Kind(
            new AbilityEffect_AttachTeamEnhancement { type = TeamEnhancement.OpenDeck },
            ("Next card shown", "次のカード公開"),
            ("sees the next card", "次のカードが見える")
        ),
        LongerEnergy = Kind(
            new AbilityEffect_TeamStatusVariation { energyMax = 1, combinableCount = 1 },
            ("Longer energy gauge", "気力ゲージ延長"),
            ("the energy gauge holds {0} more", "気力の上限+{0}")
        ),
        SecondDodge = Kind(
            new AbilityEffect_TeamStatusVariation { vanishMax = 1, combinableCount = 1 },
            ("Second dodge", "2回目の回避"),
            ("a second dodge fills behind the first", "回避をもう1回ぶんためられる")
        ),
        MoreFlags = Kind(
            new AbilityEffect_TeamStatusVariation { risingRushBallDrawProbRise = Percent, combinableCount = 1 },
            ("More flags", "旗が出やすい"),
            ("cards bring flags {0}% more often", "カードの旗が{0}%出やすい")
        ),
        FasterCards = Changes(
            StatusIconType.ArtsCardDrawSpeedUp,
            ("Cards come faster", "カード補充上昇"),
            ("{whose} cards come faster", "{who}のカードが早く来る"),
            new StatusCoef(nameof(SStatus.artsDrawIntervalLevel), 1)
        ),
        CheaperShots = Changes(
            StatusIconType.ArtsCostDown_Shot,
            ("Shot cards cost less", "射撃カードの気力減"),
            ("{whose} shot cards cost {0} less energy", "{who}の射撃カードの必要気力-{0}"),
            new StatusCoef($"{nameof(SStatus.artsCost)}.{(int)ArtsType.Shot}", -1)
        ),
        AbilitySooner = Buff(
            StatusIconType.TemporaryGoodIcon0,
            ("Ability sooner", "アビリティ短縮"),
            ("{whose} ability buttons fill {0}% faster", "{who}のアビリティが{0}%早くたまる"),
            nameof(SStatus.mainAbilityGaugeGainRise)
        ),
        StrongerWind = Buff(
            StatusIconType.EffectiveDmgUp,
            ("Stronger winds", "有利な風を強化"),
            ("{whose} winds hit {0}% harder where they beat the opponent's", "{who}の風が相手の風に有利なとき、威力がさらに{0}%上昇"),
            nameof(SStatus.effectiveDamageMultiplierAddend)
        ),
        // It adds much more to taps than to cards, so no number would be true.
        HarderCriticals = Buff(
            StatusIconType.CriticalDmgUp,
            ("Harder critical hits", "クリティカル強化"),
            ("{whose} critical hits hurt more", "{who}のクリティカルの威力上昇"),
            nameof(SStatus.criDamageMultiplierAddend)
        ),
        // Adds up, unlike the usual one: once for each fallen teammate.
        Avenge = Kind(
            new AbilityEffect_StatusVariation
            {
                statusCoef = [new(nameof(SStatus.sendingStrikeBaseDamageRise), Percent)],
                icon = StatusIconType.StrikeAtkUp,
            },
            ("Strike damage up", "打撃ダメージ上昇"),
            ("strikes hit {0}% harder", "打撃の威力{0}%上昇"),
            Percent
        ),
        ShrugsOffStabs = Changes(
            StatusIconType.None,
            ("Minds no stabs", "突きに強い"),
            ("takes {0}% less damage from stabs", "突きのダメージ{0}%減少"),
            new StatusCoef($"{nameof(SStatus.attackAttributeTolerance)}.{(int)AttackAttribute.Stab}", 1)
        ),
        BurstsEasily = Changes(
            StatusIconType.None,
            ("Bursts easily", "破裂に弱い"),
            ("takes {0}% more damage from bursts", "破裂のダメージ{0}%増加"),
            new StatusCoef($"{nameof(SStatus.attackAttributeTolerance)}.{(int)AttackAttribute.Explosion}", -1)
        ),
        // The price of a boss's ability.
        PayWithHealth = Kind(
            new AbilityEffect_AttachExtraAilment { type = CharacterExtraAilment.Penalty_SlipDamage_ActiveUpdateOnly, rank = 1 },
            ("Pays with health", "体力を消費"),
            ("loses about 0.5% of maximum health each second", "毎秒、最大体力の約0.5%を失う")
        ),
        StepInAgain = Kind(
            new AbilityEffect_AddExtraCoverCount(),
            ("Ready to step in", "割り込みの構え"),
            ("can step in for a teammate and strike back {0|once|{0} times}", "仲間をかばって反撃できる（{0}回）")
        ),
        CarryOff = Kind(
            new AbilityEffect_AddExtraCoverCount(),
            ("Ready to carry", "運び出す構え"),
            (
                "can carry a teammate out of a blow {0|once|{0} times}, which breaks off the exchange",
                "仲間を攻撃から運び出し、仕切り直せる（{0}回）"
            )
        ),
        DrawEyes = Kind(
            new AbilityEffect_LockEnemyTarget(),
            ("Has the giant's attention", "巨人の注目"),
            ("in Tandem the giant turns to this fighter", "タンデムで巨人の注意を引く")
        ),
        CureAilments = Kind(
            new AbilityEffect_DeleteAilment(),
            ("Ailments cured", "状態異常回復"),
            ("removes {whose} ailments", "{who}の状態異常を消す")
        ),
        CureWeakness = Kind(
            new AbilityEffect_DeleteDebuff(),
            ("Weaknesses gone", "弱体解除"),
            ("removes {whose} weaknesses", "{who}の弱体を消す")
        ),
        FreeButton = Kind(
            new AbilityEffect_DeleteExtraAilment { type = CharacterExtraAilment.ForbiddenMainAbility },
            ("Ability free again", "アビリティ解放"),
            ("frees {whose} locked ability buttons", "{who}のアビリティ封印を解く")
        ),
        RefillOwnGauge = Kind(
            new AbilityEffect_UniqueRecovery(),
            ("Own gauge refilled", "専用ゲージ回復"),
            ("refills {0} of the special gauge", "専用ゲージ+{0}")
        ),
        SpendOwnGauge = Kind(
            new AbilityEffect_ReduceUnique(),
            ("Own gauge down", "専用ゲージ減少"),
            ("uses {0} of the special gauge", "専用ゲージ-{0}")
        ),
        RestOwnGauge = Kind(
            new AbilityEffect_SetUniqueCoolTimePhase(),
            ("Own gauge rests", "専用ゲージ休止"),
            ("can't slip away again for a moment", "少しの間、すり抜けられない")
        ),
        DrainEnergy = Bad(new AbilityEffect_ReduceEnergy(), ("Energy down", "気力減少"), ("{who} loses {0} energy", "{who}の気力-{0}")),
        DrainDodge = Bad(
            new AbilityEffect_ReduceVanish(),
            ("Dodge gauge down", "回避ゲージ減少"),
            ("{who} loses {0} of the dodge gauge", "{who}の回避ゲージ-{0}")
        ),
        DropCard = Bad(
            new AbilityEffect_DisposeHand(),
            ("Drops a card", "手札を落とす"),
            ("{who} drops {0} {0|card|cards}", "{who}の手札を{0}枚捨てさせる")
        ),
        EnergyTo = Bad(
            new AbilityEffect_ReduceEnergyTo(),
            ("Energy down", "気力減少"),
            ("{whose} energy falls to {0}", "{who}の気力が{0}まで減る")
        ),
        DodgeTo = Bad(
            new AbilityEffect_ReduceVanishTo(),
            ("Dodge gauge down", "回避ゲージ減少"),
            ("{whose} dodge gauge falls to {0}", "{who}の回避ゲージが{0}まで減る")
        ),
        DropSpecials = Bad(
            new AbilityEffect_DisposeHandByType { types = [ArtsType.Special] },
            ("Drops a special card", "必殺カードを落とす"),
            ("{who} drops {0} special {0|card|cards}", "{who}の必殺カードを{0}枚捨てさせる")
        ),
        LosePennant = Bad(
            new AbilityEffect_DisposeRisingRushBall(),
            ("Flag lost", "旗を失う"),
            ("{who} loses {0} {0|flag|flags}", "{who}の旗-{0}")
        ),
        Sting = Bad(
            new AbilityEffect_ReceiveDamage(),
            ("Health lost", "体力減少"),
            ("{who} loses {0}% of maximum health, but can't be knocked out by it", "{who}の最大体力の{0}%を減らす（倒れない）"),
            Percent
        ),
        WearDownTo = Bad(
            new AbilityEffect_ReduceHealthRateTo(),
            ("Health lost", "体力減少"),
            ("{whose} health falls to {0}%", "{who}の体力が{0}%まで減る"),
            Percent
        ),
        HitsOthersToo = Bad(
            new AbilityEffect_ExtraDamage(),
            ("Hit, too", "巻き添え"),
            ("{who} take {0}% of the damage, too", "{who}にもダメージの{0}%"),
            Percent
        ),
        TiresWhoLeft = Kind(
            new AbilityEffect_DamageChangeCharacterBefor(),
            ("Health lost", "体力減少"),
            ("the teammate who made room loses {0}% of maximum health", "交代した仲間の最大体力の{0}%を減らす"),
            Percent
        ),
        DriveOut = Bad(
            new AbilityEffect_ForceCharacterChange { probPer = 25 },
            ("Driven out", "強制交代"),
            ("has a 25% chance to drive {who} out of the ring", "25%の確率で{who}を交代させる")
        ),
        ShortenForm = Bad(
            new AbilityEffect_ReduceFormTimer(),
            ("Form ends sooner", "変身短縮"),
            ("{whose} other form ends {0} {0|second|seconds} sooner", "{who}の変身が{0}秒短くなる")
        ),
        Queasy = Likely(
            new AbilityEffect_AttachAilment { type = CharacterAilment.Poison },
            ("Queasy", "毒"),
            ("has a {0}% chance to leave {who} queasy", "{0}%の確率で{who}に毒を与える")
        ),
        BarButton = Bad(
            new AbilityEffect_AttachExtraAilment { type = CharacterExtraAilment.ForbiddenMainAbility },
            ("Ability locked", "アビリティ封印"),
            ("{who} can't use the ability button", "{who}はアビリティボタンを使えない")
        ),
        EndProtection = Bad(
            new AbilityEffect_DeleteEnhancement(),
            ("Protection lost", "守り解除"),
            ("{whose} protections end", "{who}の守りを消す")
        ),
        EndEverythingGood = Bad(
            new AbilityEffect_DeleteBuffAndEnhancement(),
            ("Strengths and protection lost", "強化と守り解除"),
            ("{whose} strengths and protections end", "{who}の強化と守りを消す")
        ),
        StopMending = Bad(
            new AbilityEffect_DeleteSelectedEnhancement { enhancement = CharacterEnhancement.Regeneration, isSystemDelete = false },
            ("Mends no longer", "徐々に回復を解除"),
            ("{who} no longer mends", "{who}の「徐々に回復」を消す")
        ),
        SwitchLater = Bad(
            new AbilityEffect_AddChangeCoolTime(),
            ("Switches later", "交代延長"),
            ("{who} must wait {0} {0|second|seconds} longer to switch", "{who}の交代待ち{0}秒延長")
        ),
        BarSwitch = Likely(
            new AbilityEffect_AttachTeamAilment { type = TeamAilment.ForbiddenChange },
            ("No switching", "交代禁止"),
            ("{who} can't switch", "{who}は交代できない")
        ),
        SealSpecials = Likely(
            new AbilityEffect_AttachTeamAilment { type = TeamAilment.SealedArts_Special },
            ("Special cards locked", "必殺カード封印"),
            ("{who} can't play special cards", "{who}は必殺カードを使えない")
        ),
        SealStrikes = Likely(
            new AbilityEffect_AttachTeamAilment { type = TeamAilment.SealedArts_Strike },
            ("Strike cards locked", "打撃カード封印"),
            ("{who} can't play strike cards", "{who}は打撃カードを使えない")
        ),
        SealSlot = Likely(
            new AbilityEffect_AttachTeamAilment { type = TeamAilment.SealedSlot },
            ("A card locked", "カード1枚封印"),
            ("locks one of {whose} cards", "{who}の手札1か所を封印")
        ),
        TurnCards = Likely(
            new AbilityEffect_AttachTeamAilment { type = TeamAilment.ClosedCard },
            ("Cards face down", "カード裏返し"),
            ("{whose} cards lie face down", "{who}のカードが裏返しになる")
        ),
        WeakenStrikes = Curse(
            StatusIconType.StrikeAtkDown,
            ("Strikes weaker", "打撃低下"),
            ("{whose} strikes do {0}% less damage", "{who}の打撃の威力{0}%低下"),
            nameof(SStatus.sendingStrikeBaseDamageRise)
        ),
        WeakenShots = Curse(
            StatusIconType.ShotAtkDown,
            ("Shots weaker", "射撃低下"),
            ("{whose} shots do {0}% less damage", "{who}の射撃の威力{0}%低下"),
            nameof(SStatus.sendingShotBaseDamageRise)
        ),
        DodgeDown = Curse(
            StatusIconType.VanishRecoveryDown,
            ("Dodge recovers slower", "回避の回復低下"),
            ("{whose} dodges come back {0}% slower", "{who}の回避の回復{0}%低下"),
            nameof(SStatus.vanishRecoveryRise)
        ),
        DefenceDown = Curse(
            StatusIconType.DefDown,
            ("Defence down", "防御力低下"),
            ("{whose} defence drops by {0}%", "{who}の防御力{0}%低下"),
            nameof(SStatus.defRise)
        ),
        ClearBuffs = Bad(new AbilityEffect_DeleteBuff(), ("Strengths lost", "強化解除"), ("{whose} strengths end", "{who}の強化を消す")),
        // What growth, homes and equipment give for a whole battle.
        AllStats = Buff(
            StatusIconType.None,
            ("All stats up", "全能力上昇"),
            ("all stats +{0}%", "全能力{0}%上昇"),
            nameof(SStatus.healthMaxRise),
            nameof(SStatus.strikeAtkRise),
            nameof(SStatus.shotAtkRise),
            nameof(SStatus.strikeDefRise),
            nameof(SStatus.shotDefRise),
            nameof(SStatus.criRise)
        ),
        Blade = Buff(
            StatusIconType.StrikeAtkUp,
            ("Strike attack up", "打撃攻撃力上昇"),
            ("strike attack +{0}%", "打撃攻撃力{0}%上昇"),
            nameof(SStatus.strikeAtkRise)
        ),
        Ring = Buff(
            StatusIconType.ShotAtkUp,
            ("Shot attack up", "射撃攻撃力上昇"),
            ("shot attack +{0}%", "射撃攻撃力{0}%上昇"),
            nameof(SStatus.shotAtkRise),
            nameof(SStatus.criRise)
        ),
        Cape = Buff(
            StatusIconType.DefUp,
            ("Defence up", "防御力上昇"),
            ("defence +{0}%", "防御力{0}%上昇"),
            nameof(SStatus.strikeDefRise),
            nameof(SStatus.shotDefRise)
        ),
        Pendant = Buff(StatusIconType.None, ("Health up", "体力上昇"), ("health +{0}%", "体力{0}%上昇"), nameof(SStatus.healthMaxRise)),
        ThinCape = Loss(("Defence", "防御力"), nameof(SStatus.strikeDefRise), nameof(SStatus.shotDefRise)),
        FaintPendant = Loss(("Health", "体力"), nameof(SStatus.healthMaxRise)),
        BareGuard =
            Loss(("Defence", "防御力"), nameof(SStatus.strikeDefRise), nameof(SStatus.shotDefRise)) with
            {
                IsLoss = true,
                IsFixed = true,
            },
        BluntBlade = Loss(("Strike attack", "打撃攻撃力"), nameof(SStatus.strikeAtkRise)),
        // What special arts bring along.
        Bleeds = Ails(
            CharacterAilment.Bleeding,
            ("Often leaves sore", "痛みの追加"),
            ("has a {0}% chance to leave the opponent sore (health keeps falling)", "{0}%の確率で痛みを残す（体力が減り続ける）")
        ),
        Stiffens = Ails(
            CharacterAilment.Paralyze,
            ("Often leaves stiff", "しびれの追加"),
            ("has a {0}% chance to leave the opponent stiff (some moves fail)", "{0}%の確率でしびれさせる（ときどき動けない）")
        ),
        Sickens = Ails(
            CharacterAilment.Poison,
            ("Often leaves queasy", "毒の追加"),
            ("has a {0}% chance to leave the opponent queasy (health keeps falling)", "{0}%の確率で毒を与える（体力が減り続ける）")
        ),
        Dizzies = Ails(
            CharacterAilment.Faint,
            ("May leave dizzy", "気絶の追加"),
            ("has a {0}% chance to leave the opponent dizzy (no moves for a moment)", "{0}%の確率で気絶させる（しばらく動けない）")
        ),
        Tangles = Ails(
            CharacterAilment.Bind,
            ("May tangle", "束縛の追加"),
            ("has a {0}% chance to tangle the opponent (no moves for a moment)", "{0}%の確率でからめとる（しばらく動けない）")
        ),
        Dazzles = Ails(
            CharacterAilment.Flash,
            ("May dazzle", "目くらましの追加"),
            ("has a {0}% chance to dazzle the opponent (no moves for a moment)", "{0}%の確率で目をくらませる（しばらく動けない）")
        ),
        Stuns = Ails(
            CharacterAilment.BlowFaint,
            ("Next special card stuns", "次の必殺で気絶"),
            ("the next special card stuns the opponent", "次の必殺カードで相手を気絶させる"),
            StatusIconType.ArtsFaintAttachProbUp_Special
        ),
        Cheer = Kind(new AbilityEffect_PlayUniqueVoice { cueId = CheerCall }, ("Cheers", "歓声"), ("cheers", "歓声を上げる"));

    /// <summary>In the order in which they are written above.</summary>
    public static readonly EffectKind[] All =
    [
        .. typeof(Effects)
            .GetFields()
            .Where(static field => field.FieldType == typeof(EffectKind))
            .OrderBy(static field => field.MetadataToken)
            .Select(static field => (EffectKind)field.GetValue(null)!),
    ];

    /// <summary>
    /// Leaves all flags false; an entry adds one with a with expression, as Endure does for
    /// IsCounted. Keep unit at 1 when the value is a number of things, such as cards, energy or
    /// seconds. Don't pass name: the compiler fills in the field that is being initialised.
    /// </summary>
    private static EffectKind Kind(
        AbilityEffectBase effect,
        Wording says,
        Wording page,
        int unit = 1,
        [CallerMemberName] string name = ""
    ) => new(name, effect, says, page, unit);

    /// <summary>
    /// Calls the constructor itself instead of Kind, because CallerMemberName would then see this
    /// helper and name the effects made here "Bad". A new helper must do the same or hand its own
    /// name on. Likely, below, differs in its fixed unit of 100: BarSwitch.By(100) stands for a
    /// chance of 100%, which is 100 × 100 = 10000 hundredths.
    /// </summary>
    private static EffectKind Bad(
        AbilityEffectBase effect,
        Wording says,
        Wording page,
        int unit = 1,
        [CallerMemberName] string name = ""
    ) => new(name, effect, says, page, unit) { IsBad = true };

    /// <summary>Its value is the chance that it works, in percent.</summary>
    private static EffectKind Likely(AbilityEffectBase effect, Wording says, Wording page, [CallerMemberName] string name = "") =>
        new(name, effect, says, page, Percent) { IsBad = true };

    /// <summary>
    /// Raises up to six status fields by the same share: AllStats names six, StrikeUp one, and
    /// those left out arrive as null for Variation to drop. With coefficient 1 and unit 100, By(30)
    /// comes to 3000 hundredths, or 30%. Mind the limit: name is a string, too, so a seventh field
    /// would compile and become the name of the kind. Naming the fields with nameof lets the
    /// compiler notice when one of them is renamed in SStatus.
    /// </summary>
    private static EffectKind Buff(
        StatusIconType icon,
        Wording says,
        Wording page,
        string field,
        string? second = null,
        string? third = null,
        string? fourth = null,
        string? fifth = null,
        string? sixth = null,
        [CallerMemberName] string name = ""
    ) => new(name, Variation(icon, 1, [field, second, third, fourth, fifth, sixth]), says, page, Percent);

    /// <summary>What equipment takes for something better. Its page writes a minus before the value.</summary>
    private static EffectKind Loss(Wording what, string field, string? second = null, [CallerMemberName] string name = "") =>
        new(name, Variation(StatusIconType.None, -1, [field, second]), what, what, Percent) { IsBad = true };

    /// <summary>
    /// Values are written as positive numbers, and the minus sits in the coefficient:
    /// WeakenStrikes.By(25) comes to 25 × -100 = -2500 hundredths on the same field that StrikeUp
    /// raises. As the coefficient already holds the 100, the unit stays at 1, unlike in Buff and
    /// Loss. Three fields fit; a fourth string would be taken as the name.
    /// </summary>
    private static EffectKind Curse(
        StatusIconType icon,
        Wording says,
        Wording page,
        string field,
        string? second = null,
        string? third = null,
        [CallerMemberName] string name = ""
    ) => new(name, Variation(icon, -Percent, [field, second, third]), says, page) { IsBad = true };

    /// <summary>Changes a value by a number, not by a share.</summary>
    private static EffectKind Changes(
        StatusIconType icon,
        Wording says,
        Wording page,
        StatusCoef change,
        [CallerMemberName] string name = ""
    ) =>
        new(
            name,
            new AbilityEffect_StatusVariation
            {
                statusCoef = [change],
                icon = icon,
                combinableCount = 1,
            },
            says,
            page
        );

    /// <summary>
    /// Raises the chance that the fighter's own special cards bring an ailment along, so the target
    /// is the owner and IsBad stays false. The long texts say "the opponent" outright, since {who}
    /// would name the owner. The field is written as a path, with the number of the ailment behind
    /// the dot. It counts in ten-thousandths: Bleeds.By(20) with the coefficient 100 gives 2000 of
    /// 10000, or 20%, and the page still prints 20.
    /// </summary>
    private static EffectKind Ails(
        CharacterAilment ailment,
        Wording says,
        Wording page,
        StatusIconType icon = StatusIconType.None,
        [CallerMemberName] string name = ""
    ) =>
        new(
            name,
            new AbilityEffect_ArtsStatusVariation
            {
                targetArtsType = ArtsType.Special,
                statusCoef = [new($"{nameof(SArtsStatus.ailmentAttachingProbPermyriad)}.{(int)ailment}", Percent)],
                combinableCount = 1,
                icon = icon,
            },
            says,
            page
        );

    /// <summary>
    /// Buff, Curse and Loss meet here and differ in the coefficient: 1, -100 and -1. OfType drops
    /// the nulls, so they can hand over their optional fields unchecked. The remaining fields share
    /// one coefficient, so a kind that raises one field and lowers another can't be made this way.
    /// Avenge has to add up with each fallen teammate, so it builds its effect itself and leaves
    /// out the combinableCount of 1 that is set here.
    /// </summary>
    private static AbilityEffect_StatusVariation Variation(StatusIconType icon, int coef, string?[] fields) =>
        new()
        {
            statusCoef = [.. fields.OfType<string>().Select(field => new StatusCoef(field, coef))],
            icon = icon,
            combinableCount = 1,
        };
}
