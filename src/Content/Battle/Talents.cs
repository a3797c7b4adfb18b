using Vortan.Battle.Btl;
using static Vortan.Battle.Facts.FactWords;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;

namespace Vortan.Content.Battle;

/// <summary>What a fighter does by himself: it tells how he wants to be played.</summary>
public static class Talents
{
    public static readonly Dictionary<string, AbilityDesign> All = new()
    {
        ["Wren"] = new("Second Round", "二巡目", TakesOver.Do(Draw.By(1), Charge.By(10)), WinsClash.Do(RefillDodge.By(50))),
        ["Bram"] = new(
            "Not While I Stand",
            "立っているうちは",
            MateFalls.If(AliveCharaCount <= 1, "nobody else is left", "最後の一人").Do(Heal.By(20), StrikeUp.By(30).For(15)),
            IsHit.If(HealthRate < .35f, "below a third of health", "体力が3分の1以下").Do(Guard.By(10).For(5))
        ),
        ["Ione"] = new(
            "High Water Mark",
            "満潮のしるし",
            OpponentPlaysSpecial.Do(Charge.By(10), DrainEnergy.By(10)),
            TakesIn.Do(Heal.By(5))
        ),
        ["Tovi"] = new("Wrong Turn", "曲がり角ちがい", Dodges.Do(Charge.By(10), NextArtsUp.By(10))),
        ["Kesh"] = new(
            "Stage Presence",
            "舞台の顔",
            Enters.Do(
                StrikeUp
                    .By(12)
                    .While(HealthRate.Of(Another) < .5f, "the opponent has less than half of his health", "相手の体力が半分未満の間")
            )
        ),
        ["Maro"] = new("Good Sport", "よき好敵手", Leaves.Do(Heal.By(3).On(Whom.Mates)), OpponentFalls.Do(Heal.By(5).On(Whom.Team))),
        ["Sela"] = new(
            "On the Beat",
            "拍にのって",
            TakesOver.Do(StrikeUp.By(20).For(6)),
            HitsWithStrike.Do(SwitchSooner.By(1).On(Whom.Mates))
        ),
        ["Okka"] = new("Borrowed, Not Stolen", "借りただけ", HitsWithSpecial.Do(RobPennant.By(1)), OpponentEnters.Do(DropCard.By(1))),
        ["Dax"] = new("Sorry About This", "先に謝っておく", IsFree.Do(StrikeUp.By(15).For(8))),
        ["Neri"] = new("For the Record", "記録のため", HitsWithShot.Do(DodgeDown.By(20).For(6)), After(30).Do(Draw.By(2))),
        ["Rook"] = new(
            "Hinges",
            "ちょうつがい",
            Enters.Do(Guard.By(12).While(HealthRate.OfHolder > .7f, "nearly unhurt", "体力が7割を超えている間"))
        ),
        ["Pim"] = new("Spare Parts", "予備の部品", FightBegins.Do(Charge.By(20)), OpponentFalls.Do(Draw.By(2))),
        ["Joss"] = new("Forwarded", "転送ずみ", TakesOver.Do(ShotUp.By(20).For(8)), MateFalls.Do(Charge.By(40))),
        ["Gorse"] = new("Set in Stone", "石に刻む", IsFree.Do(Guard.By(12).For(6), HealingUp.By(20).For(6))),
        ["Tansy"] = new(
            "One Lamp at a Time",
            "ひとつずつ灯す",
            OpponentEnters.Do(DrainEnergy.By(10)),
            HitsWithSpecial.Do(Heal.By(2).On(Whom.Bench))
        ),
        ["Sabeth"] = new("After the Bow", "礼のあとで", Dodges.Do(NextArtsUp.By(25))),
        ["Brill"] = new(
            "Sea Floor Eyes",
            "海底の目",
            OpponentFalls.Do(Pennant.By(1)),
            HitsWithStrike.If(RisingRushBallCount >= 4, "the team holds four flags", "旗が4つ以上").Do(Charge.By(5))
        ),
        ["Toll"] = new("On the Hour", "毎正時", After(20).Do(DamageUp.By(15).For(10)), After(60).Do(DamageUp.By(30).For(10))),
        ["Hester"] = new(
            "Till Told to Stop",
            "止めと言われるまで",
            MateFalls.Do(Heal.By(8).On(Whom.Team), Guard.By(10).For(15).On(Whom.Team))
        ),
        ["Cob"] = new("Thirteenth Bun", "十三個目", Leaves.Do(Heal.By(5)), After(30).Do(Heal.By(3).On(Whom.Team))),
        ["Sumac"] = new(
            "Any Colour You Like",
            "好きな色で",
            HitsWithSpecial.DoOneOf(ShotUp.By(20).For(10), Guard.By(20).For(10), Heal.By(5))
        ),
        ["Alder"] = new("Slow Roots", "ゆっくりした根", Enters.Do(Mend.By(1).For(10)), Leaves.Do(Cure.By(1))),
        ["Vane"] = new("Told You So", "言ったとおり", OpponentEnters.Do(Draw.By(1)), Dodges.Do(CriticalUp.By(10).For(6))),
        ["Lull"] = new(
            "Counting Sheep",
            "羊を数えて",
            FightBegins.Do(SlipAway.By(1)),
            OpponentDodges.Do(DrainDodge.By(20)),
            IsHit.If(Suffers(CharacterAilment.Faint), "dizzy", "気絶中").Do(Heal.By(3))
        ),
        ["Skep"] = new(
            "They Noticed",
            "気づかれた",
            HitsWithShot.Do(WeakenStrikes.By(10).For(8).On(Whom.Opponents)),
            IsFree.Do(DrainEnergy.By(10))
        ),
        ["Gloam"] = new("Hides Behind It", "影にかくれて", Dodges.Do(StrikeUp.By(15).For(6)), OpponentEnters.Do(RefillDodge.By(20))),
        ["Wherry"] = new("There and Back", "行って帰って", Enters.Do(StrikeUp.By(20).For(12)), Leaves.Do(Heal.By(3).On(Whom.Mates))),
        ["Nettle"] = new("It Has to Draw", "蒸らし時間", After(20).Do(Heal.By(5).On(Whom.Team)), After(40).Do(Draw.By(2))),
        ["Dulcie"] = new("Three Hundred Bars", "三百小節", After(30).Do(ShotUp.By(25).For(10)), TakesOver.Do(Charge.By(15))),
        ["Cicely"] = new("One Metre Up", "地上一メートル", Enters.Do(DodgeUp.By(25).For(12)), Dodges.Do(DamageUp.By(10).For(6))),
        ["Starch"] = new("No Creases", "しわなし", IsFree.Do(Guard.By(10).For(8)), WinsClash.Do(Charge.By(20))),
        ["Hark"] = new("All Ears", "耳をすませて", OpponentPlaysSpecial.Do(Guard.By(20).For(6)), OpponentEnters.Do(Charge.By(10))),
    };

    /// <summary>
    /// What each one gives his team, in the ring or behind it, for every step of his rank. It acts without him, so it never
    /// speaks of himself.
    /// </summary>
    public static readonly Dictionary<string, Deed> Reserves = new()
    {
        ["Wren"] = EnergyUp.By(2),
        ["Bram"] = Guard.By(1),
        ["Ione"] = ShotUp.By(1),
        ["Tovi"] = DodgeUp.By(4),
        ["Kesh"] = StrikeUp.By(1),
        ["Maro"] = HealingUp.By(4),
        ["Sela"] = DodgeUp.By(4),
        ["Okka"] = CriticalUp.By(1),
        ["Dax"] = StrikeUp.By(1),
        ["Neri"] = ShotUp.By(1),
        ["Rook"] = Guard.By(1),
        ["Pim"] = EnergyUp.By(2),
        ["Joss"] = ShotUp.By(1),
        ["Gorse"] = Guard.By(1),
        ["Tansy"] = HealingUp.By(4),
        ["Sabeth"] = CriticalUp.By(1),
        ["Brill"] = StrikeUp.By(1),
        ["Toll"] = DamageUp.By(1),
        ["Hester"] = Pendant.By(1),
        ["Cob"] = HealingUp.By(4),
        ["Sumac"] = DamageUp.By(1),
        ["Alder"] = Pendant.By(1),
        ["Vane"] = CriticalUp.By(1),
        ["Lull"] = EnergyUp.By(2),
        ["Skep"] = CriticalUp.By(1),
        ["Gloam"] = DodgeUp.By(4),
        ["Wherry"] = Pendant.By(1),
        ["Nettle"] = HealingUp.By(4),
        ["Dulcie"] = ShotUp.By(1),
        ["Cicely"] = DodgeUp.By(4),
        ["Starch"] = Guard.By(1),
        ["Hark"] = EnergyUp.By(2),
        ["StrawSam"] = HealingUp.By(1),
        ["WickerPostman"] = HealingUp.By(1),
        ["WickerCook"] = HealingUp.By(1),
        ["WickerCaptain"] = HealingUp.By(1),
    };
}
