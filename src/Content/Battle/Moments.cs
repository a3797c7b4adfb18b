using Vortan.Battle.Abilities;
using Vortan.Battle.Btl;
using Vortan.Battle.Facts;
using static Vortan.Battle.Facts.FactWords;

namespace Vortan.Content.Battle;

/// <summary>When an ability acts, with the words that tell it.</summary>
public sealed record Moment(AbilityTriggerBase Trigger, Wording Words)
{
    public Moment If(Fact fact, string english, string japanese) =>
        new(
            Trigger with
            {
                evaluators = Trigger.evaluators.Length == 0 ? [fact] : [.. Trigger.evaluators.Select(other => other & fact)],
            },
            Words + ($", if {english}", $"、{japanese}なら")
        );

    public Part Do(params Deed[] deeds) => new(this, deeds);

    /// <summary>Luck chooses one of them.</summary>
    public Part DoOneOf(params Deed[] deeds) => new(this, deeds) { IsLottery = true };
}

/// <summary>What happens at one moment.</summary>
public sealed record Part(Moment Moment, Deed[] Deeds)
{
    public bool IsLottery { get; init; }

    /// <summary>One sentence: the moment, then each deed.</summary>
    public Wording Words
    {
        get
        {
            string[] english = [.. Deeds.Select(static deed => deed.Words.English)];
            var last = IsLottery ? " or " : " and ";
            var deeds = new Wording(
                english.Length == 1 ? english[0] : string.Join(", ", english[..^1]) + last + english[^1],
                string.Join("、", Deeds.Select(static deed => deed.Words.Japanese))
            );
            if (IsLottery)
                deeds = ("either ", "次のどれか、") + deeds;
            var sentence = string.IsNullOrEmpty(Moment.Words.English) ? deeds : Moment.Words + (": ", "：") + deeds;
            return new(char.ToUpperInvariant(sentence.English[0]) + sentence.English[1..] + ".", sentence.Japanese + "。");
        }
    }
}

/// <summary>An ability with its name. Its description follows from what it does.</summary>
public sealed record AbilityDesign(string English, string Japanese, params Part[] Parts)
{
    public Wording Name => new(English, Japanese);
    public Wording Detail =>
        new(
            string.Join(' ', Parts.Select(static part => part.Words.English)),
            string.Concat(Parts.Select(static part => part.Words.Japanese))
        );
}

/// <summary>The moments that abilities wait for; <see cref="Always"/> changes somebody for the whole battle.</summary>
public static class Moments
{
    public static readonly Moment Always = new(AbilityTriggerBase.Init, default),
        Pressed = At(AbilityTrigger.MainAbilityButton, "", ""),
        FightBegins = At(AbilityTrigger.BattleStart, "At the start", "戦いの始め"),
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
        IsFree = At(AbilityTrigger.ReceivingComboAttackEnd, "After a row of blows", "連続攻撃を受けたあと"),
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
                ("When the opponent plays a special card", "相手が必殺カードを使ったとき")
            );

    public static Moment After(int counts) =>
        new(
            AbilityTriggerBase.Of(AbilityTrigger.ElapsedTimeCount) with
            {
                timeCount = counts,
                ignoreIfOwnerIsDead = true,
            },
            ($"After {counts} s", $"{counts}秒たったとき")
        );

    private static Moment At(AbilityTrigger trigger, string english, string japanese) =>
        new(AbilityTriggerBase.Of(trigger), (english, japanese));

    private static Moment Owner(AbilityTrigger trigger, string english, string japanese) =>
        new(new(trigger, SenderCondition.OwnerOnly), (english, japanese));

    private static Moment Hits(Condition with, string english, string japanese) =>
        new(new(AbilityTrigger.AttackHit, SenderCondition.OwnerOnly) { evaluators = [Does(with)] }, (english, japanese));
}
