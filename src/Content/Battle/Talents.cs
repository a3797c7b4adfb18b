/*
 * Defines what fighters do on their own in a fight, and what each gives the team from the reserve.
 * An entry in All joins a title in English and Japanese with a list of rules, which read as a
 * moment, an optional condition, and the deeds that follow, with their strength, duration and
 * targets. Some deeds only prepare others: they count or gather a value that a later deed uses,
 * and Quietly or Says then governs the words. Reserves holds a single deed for each name,
 * including four that have no entry in All. Both tables use the fighter's name as key, and a
 * repeated key would silently replace the earlier entry.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Facts;
using Vortan.Battle.Teams;
using Vortan.Content.World;
using static Vortan.Battle.Facts.FactWords;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;

namespace Vortan.Content.Battle;

/// <summary>What a fighter does by himself: it tells how he wants to be played.</summary>
public static class Talents
{
    /// <summary>
    /// Steps.Ask, Steps.End and the ranges of Steps.ByCount name another effect of the same fighter
    /// by number, counted from 1 in written order, with each deed in a Do counted separately.
    /// Cicely's RefillDodge is the fifth, so both ranges name 5; their 3000 and 10_000 match the
    /// 30% and the full gauge in its sentence. An effect put in front shifts these numbers. Order
    /// within a Do matters too: Dax fetches the gathered damage, converts it to a share of health,
    /// then strengthens strikes by it. Sentences in Says repeat amounts by hand, in both languages,
    /// so change them along with the deeds.
    /// </summary>
    public static readonly Dictionary<string, AbilityDesign> All = new()
    {
        ["Wren"] = new(
            "Second Round",
            "二巡目",
            TakesOver.Do(Draw.By(1), Charge.By(10)),
            WinsClash.Do(RefillDodge.By(50)),
            HasUsedAbility.If(new Measured(Measure.Counter0) < 1, "not riding the wind", "風に乗っていない").Do(Charge.By(5))
        ),
        ["Bram"] = new(
            "Not While I Stand",
            "立っているうちは",
            MateFalls.If(AliveCharaCount <= 1, "nobody else is left", "最後の一人").Do(Heal.By(20), StrikeUp.By(30).For(15)),
            FightBegins.Do(StepInAgain.By(1)),
            StepsInToStrike.Do(Guard.By(10).For(10).While(new Measured(Measure.IsActive).OfHolder >= 1, "in the ring", "リングにいる間"))
        ),
        ["Ione"] = new(
            "High Water Mark",
            "満潮のしるし",
            OpponentPlaysSpecial.Do(Charge.By(10), DrainEnergy.By(10)),
            TakesIn.Do(Heal.By(5)),
            OpponentStepsIn.Do(EnergyTo.By(50)),
            DrawsShot.Do(Heal.By(1))
        ),
        ["Tovi"] = new(
            "Wrong Turn",
            "曲がり角ちがい",
            Dodges.Do(Charge.By(10), NextArtsUp.By(10)),
            Dodges.Do(Steps.CountOne).Quietly,
            Dodges
                .If(PooledValue >= 2, "", "")
                .Do(Draw.By(1), Steps.ForgetCount)
                .Says("Every third dodge also draws 1 card.", "回避3回ごとにカードを1枚引く。")
        ),
        ["Kesh"] = new(
            "Stage Presence",
            "舞台の顔",
            Enters.Do(
                StrikeUp
                    .By(12)
                    .While(HealthRate.Of(Another) < .5f, "the opponent has less than half of his health", "相手の体力が半分未満の間")
            ),
            OpponentEnters
                .If(new Measured(Measure.CharaGroup, Another).Is(Sign.Equal, Cast.Get("Maro").Id), "it is Maro", "相手がマーロ")
                .Do(StrikeUp.By(10)),
            IsHit.Do(Steps.End(2)).Says("That lasts until the next hit taken.", "攻撃を受けるまで続く。"),
            HasStruck
                .If(Energy >= 80, "the energy is at 80 or more", "気力が80以上")
                .Do(
                    DodgeUp
                        .By(10)
                        .For(5)
                        .On(Whom.Team)
                        .OnlyOn(
                            new FighterKind(Tags.Any, arts: new(ArtsType.Special, FighterTables.ArtsGroup(Cards.Special, Wind.Swirl))),
                            "with special cards of Swirl",
                            "必殺カードが渦の仲間"
                        )
                )
        ),
        ["Maro"] = new(
            "Good Sport",
            "よき好敵手",
            Leaves.Do(Heal.By(3).On(Whom.Mates)),
            OpponentFalls.Do(Heal.By(5).On(Whom.Team)),
            Rushes
                .Do(Draw.By(1).On(Whom.BothTeams))
                .Says("On starting a Finisher: both sides draw 1 card.", "フィニッシャーを始めたとき：両方のパーティがカードを1枚引く。"),
            Gathers.Do(Heal.By(2).On(Whom.Team)),
            OpponentFalls.Do(Cheer.By(0)).Quietly
        ),
        ["Sela"] = new(
            "On the Beat",
            "拍にのって",
            TakesOver.Do(StrikeUp.By(20).For(6)),
            HitsWithStrike.Do(SwitchSooner.By(1).On(Whom.Mates)),
            HasPlayedCard.If(HandCount <= 0, "no card is left", "手札がない").Do(Draw.By(1))
        ),
        ["Okka"] = new(
            "Borrowed, Not Stolen",
            "借りただけ",
            HitsWithSpecial.Do(RobPennant.By(1)),
            OpponentEnters.Do(DropCard.By(1)),
            HasUsedUltimate
                .If(new BattleIs(BattleCategory.Story | BattleCategory.EventStory), "in a story", "ストーリーのバトル")
                .Do(DropSpecials.By(1))
        ),
        ["Dax"] = new(
            "Sorry About This",
            "先に謝っておく",
            Enters.Do(Steps.GatherDamage).Quietly,
            IsFree
                .Do(Steps.Ask(1), Steps.AsShareOfHealth, StrikesForLoss.By(100).For(8))
                .Says(
                    "After a row of blows: hits harder with strikes for 8 seconds, by as many percent as it has lost health.",
                    "連続攻撃を受けたあと：失った体力の割合だけ、打撃の威力が上昇（8秒）。"
                ),
            IsHit
                .If(
                    new Measured(Measure.ArtsGroup, Another).Is(Sign.Equal, FighterTables.ArtsGroup(Cards.Special, Wind.Tide)),
                    "it is a special card of Tide",
                    "潮の必殺カード"
                )
                .Do(Guard.By(20).For(3))
        ),
        ["Neri"] = new(
            "For the Record",
            "記録のため",
            HitsWithShot.Do(DodgeDown.By(20).For(6)),
            After(30).Do(Draw.By(2)),
            FightBegins.Do(ShowNextCard.By(0).For(20)),
            HasUsedSpecial
                .If(
                    Has(Another, (int)Home.Gate) | Has(Another, (int)Home.Quarry),
                    "the opponent is from the Gate or the Quarry",
                    "相手が門か石切場の出身"
                )
                .Do(EndProtection.By(0), ShortenForm.By(3))
        ),
        ["Rook"] = new(
            "Hinges",
            "ちょうつがい",
            Enters.Do(Guard.By(12).While(HealthRate.OfHolder > .7f, "nearly unhurt", "体力が7割を超えている間")),
            StepsIn.Do(Heal.By(3).On(Whom.Ring)),
            StepsInToGuard.Do(Charge.By(10)),
            HasUsedAbility.Do(DrawEyes.By(0).For(10))
        ),
        ["Pim"] = new(
            "Spare Parts",
            "予備の部品",
            FightBegins.Do(Charge.By(20)),
            OpponentFalls.Do(Draw.By(2)),
            Leaves.DoForEachCard(ArtsType.Strike, 3, "strike", "打撃", Heal.By(1)),
            PlaysExtra.If(new TeamAiling(TeamAilment.ClosedCard), "the cards lie face down", "カードが裏返し").Do(Charge.By(10))
        ),
        ["Joss"] = new(
            "Forwarded",
            "転送ずみ",
            TakesOver.Do(ShotUp.By(20).For(8)),
            EndOf(1).Do(Charge.By(5)),
            MateFalls.Do(Charge.By(40)),
            HitsWithShot.Do(HitsOthersToo.By(10).On(Whom.OpponentBench))
        ),
        ["Gorse"] = new(
            "Set in Stone",
            "石に刻む",
            IsFree.Do(Guard.By(12).For(6), HealingUp.By(20).For(6)),
            IsWell.Do(Guard.By(15).For(8)),
            Guards.If(!Suffers(CharacterAilment.Poison), "not queasy", "どくを受けていない").Do(CureWeakness.By(0))
        ),
        ["Tansy"] = new(
            "One Lamp at a Time",
            "ひとつずつ灯す",
            OpponentEnters.Do(DrainEnergy.By(10)),
            HitsWithSpecial.Do(Heal.By(2).On(Whom.Bench)),
            OpponentRushes.DoAlso(1, "So it does when the opponent starts a Finisher.", "相手がフィニッシャーを始めたときも同じ。"),
            IsSick.Do(CureAilments.By(0).On(Whom.Team)),
            FightBegins
                .If(
                    new Crowd(Among.Backup, new FighterKind(Tags.All((int)Home.Lantern)), Sign.GreaterEqual, 1),
                    "a Lantern fighter supports the party",
                    "灯火のサポーターがいる"
                )
                .Do(Charge.By(10))
        ),
        ["Sabeth"] = new(
            "After the Bow",
            "礼のあとで",
            Enters.Do(Steps.GatherDamage).Quietly,
            Dodges.Do(NextArtsUp.By(25)),
            Answers.Do(Sting.By(2)),
            EndsRow.Do(Steps.Ask(1), HealPartOfLoss.By(10))
        ),
        ["Brill"] = new(
            "Sea Floor Eyes",
            "海底の目",
            OpponentFalls.Do(Pennant.By(1)),
            HitsWithStrike.If(RisingRushBallCount >= 4, "the party holds four flags", "旗が4つ以上").Do(Charge.By(5)),
            Always.Do(FirstPennant.By(0)).Says("Begins the fight with a flag.", "旗を1つ持って始める。"),
            Leaves.DoForEachFlag(Charge.By(2))
        ),
        ["Toll"] = new(
            "On the Hour",
            "毎正時",
            After(20).Do(DamageUp.By(15).For(10)),
            After(60).Do(DamageUp.By(30).For(10)),
            After(100).Do(WearDownTo.By(50)),
            FightBegins.DoForEachOpponent(
                new FighterKind(Tags.All((int)Home.Harbour)),
                "opponent from the Harbour",
                "港出身の相手",
                Charge.By(5)
            )
        ),
        ["Hester"] = new(
            "Till Told to Stop",
            "止めと言われるまで",
            MateFalls.Do(Heal.By(8).On(Whom.Team), Guard.By(10).For(15).On(Whom.Team)),
            HasStoodIt.Do(Heal.By(10)),
            Enters
                .If(
                    new Crowd(Among.Waiting, FighterKind.Anybody, Sign.GreaterEqual, 2)
                        & new Crowd(Among.Everybody, new FighterKind(Tags.All((int)Home.Meadow)), Sign.GreaterEqual, 2),
                    "the whole party stands and two of it are from the Meadow",
                    "全員が無事で草原の仲間が2人以上"
                )
                .Do(Guard.By(5).For(10))
        ),
        ["Cob"] = new(
            "Thirteenth Bun",
            "十三個目",
            Leaves.Do(Heal.By(5)),
            After(30).Do(Heal.By(3).On(Whom.Team)),
            After(13)
                .If(new Measured(Measure.IsAlive).OfHolder >= 1, "still standing", "まだ立っている")
                .DoForEachFrom(Home.Harbour, "Harbour", "港", Heal.By(1)),
            Guards.Do(HealPoints.By(130))
        ),
        ["Sumac"] = new(
            "Any Colour You Like",
            "好きな色で",
            HitsWithSpecial.DoOneOf(ShotUp.By(25).For(10), Guard.By(25).For(10), Heal.By(6), Nothing.By(0))
        ),
        ["Alder"] = new(
            "Slow Roots",
            "ゆっくりした根",
            Enters.Do(Mend.By(1).For(10)),
            Leaves.Do(Cure.By(1)),
            Always.Do(LongerEnergy.By(10)),
            RowIsOver.If(TeammatesWith((int)Home.Meadow), "another one from the Meadow stands", "草原の仲間が無事").Do(Heal.By(1))
        ),
        ["Vane"] = new(
            "Told You So",
            "言ったとおり",
            OpponentEnters.Do(Draw.By(1)),
            Dodges.Do(CriticalUp.By(10).For(6)),
            Always.Do(StudyShots.By(1)),
            HasShot.If(HealthLead < 0, "the opponent has more health left", "相手より体力が少ない").Do(CriticalUp.By(5).For(4))
        ),
        ["Lull"] = new(
            "Counting Sheep",
            "羊を数えて",
            FightBegins.Do(SlipAway.By(1)),
            OpponentDodges.Do(RefillOwnGauge.By(10)),
            SlipsOut.Do(RestOwnGauge.By(2)),
            IsHit.If(Suffers(CharacterAilment.Faint), "dizzy", "気絶中").Do(SpendOwnGauge.By(5), Heal.By(3))
        ),
        ["Skep"] = new(
            "They Noticed",
            "気づかれた",
            HitsWithShot.Do(WeakenStrikes.By(10).For(8).On(Whom.Opponents)),
            IsFree.Do(DrainEnergy.By(10)),
            HasUsedSpecial.Do(Queasy.By(30)),
            HasStruck.DoTwice(Sting.By(1))
        ),
        ["Gloam"] = new(
            "Hides Behind It",
            "影にかくれて",
            Dodges.Do(StrikeUp.By(15).For(6)),
            OpponentEnters.Do(RefillDodge.By(20)),
            HasUsedUltimate.Do(LosePennant.By(1)),
            HitsWithSpecial.Do(EndEverythingGood.By(0))
        ),
        ["Wherry"] = new(
            "There and Back",
            "行って帰って",
            Enters.Do(StrikeUp.By(20).For(12)),
            TakesOver.Do(TiresWhoLeft.By(1)),
            Leaves.Do(Heal.By(3).On(Whom.Mates)),
            HitsWithSpecial.Do(DriveOut.By(0))
        ),
        ["Nettle"] = new(
            "It Has to Draw",
            "蒸らし時間",
            After(20).Do(Heal.By(5).On(Whom.Team)),
            After(40).Do(Draw.By(2)),
            StepsInForPartner
                .Do(Heal.By(5).On(Whom.Partner), Charge.By(10).On(Whom.BothPartners))
                .Says(
                    "In Tandem, on stepping in for the partner: heals the partner by 5%, and both gain 10 energy.",
                    "タンデムで相棒をかばったとき：相棒の体力5%回復、2人とも気力+10。"
                ),
            HitsWithSpecial.Do(StopMending.By(0))
        ),
        ["Dulcie"] = new(
            "Three Hundred Bars",
            "三百小節",
            After(30).Do(ShotUp.By(25).For(10)),
            TakesOver.Do(Charge.By(15)),
            HasUsedSpecial
                .Do(Steps.CountHand, ShotsForCards.By(5).For(8))
                .Says(
                    "After a special card: shots hit 5% harder for each card in hand for 8 seconds.",
                    "必殺カードのあと：手札1枚につき射撃の威力5%上昇（8秒）。"
                )
        ),
        ["Cicely"] = new(
            "One Metre Up",
            "地上一メートル",
            Enters.Do(DodgeUp.By(25).For(12)),
            Dodges.Do(DamageUp.By(10).For(6)),
            HasUsedAbility.Do(Steps.ThrowShots, Steps.ByCount("DodgeForShots", new(1, 2, 5, 3000), new(2, 5, 5, 10_000))).Quietly,
            Waits
                .Do(RefillDodge.By(0))
                .Says(
                    "After using the ability button: throws away all shot cards. One refills 30% of the dodge gauge, more refill all of it.",
                    "アビリティを使ったあと：射撃カードをすべて捨てる。1枚なら回避ゲージ30%、2枚以上なら全回復。"
                )
        ),
        ["Starch"] = new(
            "No Creases",
            "しわなし",
            IsFree.Do(Guard.By(10).For(8)),
            WinsClash.Do(Charge.By(20)),
            Guards.Do(TurnToStrikes.By(1)),
            TakesOver.Do(FreeButton.By(0).On(Whom.Team))
        ),
        ["Hark"] = new(
            "All Ears",
            "耳をすませて",
            OpponentPlaysSpecial.Do(Guard.By(20).For(6)),
            OpponentEnters.Do(Charge.By(10)),
            OpponentEnters
                .If(new Measured(Measure.Attribute, Another).Is(Sign.Equal, (int)Wind.Dawn), "the opponent is of Dawn", "相手が暁")
                .Do(DodgeTo.By(100)),
            OpponentDodges.Do(DrainDodge.By(20)),
            OpponentRushes.Do(BarButton.By(0).For(10))
        ),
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
