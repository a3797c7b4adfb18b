/*
 * Gives each fighter the ability on his button, as a table from the fighter's name to an
 * AbilityDesign. Good and Best make an entry from an English name, a Japanese name and the deeds
 * that follow when the button is pressed; Best adds the golden card as a step of its own. The
 * deeds come from Effects, where By sets the value, For the seconds or uses, and On a target other
 * than the usual one.
 */
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;

namespace Vortan.Content.Battle;

/// <summary>What a fighter can do once when the button beside his cards glows.</summary>
public static class Buttons
{
    /// <summary>
    /// Seconds, for effects that last a while. They don't suit Endure and Shield, where For counts
    /// uses: Shield.By(1).For(Long) would ward off 15 ailments.
    /// </summary>
    private const int Long = 15,
        Short = 8;

    /// <summary>
    /// Keyed by the fighter's exact name, upper and lower case included. A name written twice
    /// raises no error: the index initializer assigns, so the later line wins. Without On a deed
    /// goes to the fighter himself, or to the opponent if its kind is bad: Dax's StrikeUp is his
    /// own, while Ione's DrainEnergy takes 30 energy from the opponent. Hester's For(1) and Gorse's
    /// For(2) count uses.
    /// </summary>
    public static readonly Dictionary<string, AbilityDesign> All = new()
    {
        ["Wren"] = Best("Straight There", "まっすぐ便", Draw.By(2)),
        ["Bram"] = Best("Behind Me", "うしろへ", Guard.By(20).For(Long).On(Whom.Team)),
        ["Ione"] = Best("I Did Say", "だから言ったのに", DrainEnergy.By(30)),
        ["Tovi"] = Good("Already There", "もう着いてる", RefillDodge.By(100)),
        ["Kesh"] = Best("Home by Eight", "八時には家へ", StrikeUp.By(30).For(Long)),
        ["Maro"] = Best("After You", "お先にどうぞ", Heal.By(10).On(Whom.Team)),
        ["Sela"] = Good("Change Partners", "相手を替えて", SwitchSooner.By(5).On(Whom.Team), NextArtsUp.By(20)),
        ["Okka"] = Good("Quick Fingers", "早い指先", Draw.By(1), DropCard.By(1)),
        ["Dax"] = Good("One More", "もう一発", StrikeUp.By(20).For(Long)),
        ["Neri"] = Good("Crossed Out", "線で消す", SealSpecials.By(100).For(Short), ClearBuffs.By(1)),
        ["Rook"] = Good(
            "Come Back Monday",
            "月曜に出直せ",
            WeakenStrikes.By(25).For(Long).On(Whom.Opponents),
            BarSwitch.By(100).For(Short)
        ),
        ["Pim"] = Good("Hold This", "これ持ってて", Charge.By(25)),
        ["Joss"] = Good("Right Behind You", "すぐうしろに", ShotUp.By(25).For(Long)),
        ["Gorse"] = Best("Dry Stone", "空積みの石", Heal.By(8), Shield.By(1).For(2)),
        ["Tansy"] = Good("Bedtime", "おやすみの時間", DrainEnergy.By(20), TurnCards.By(100).For(Short)),
        ["Sabeth"] = Good("Your Move", "そちらの番", DodgeUp.By(50).For(Long)),
        ["Brill"] = Good("Finders", "見つけたもの勝ち", Pennant.By(1)),
        ["Toll"] = Best("Last Stroke", "最後のひと打ち", SwitchLater.By(5).On(Whom.Opponents)),
        ["Hester"] = Best("I Said I Would", "約束したから", Endure.By(1).For(1)),
        ["Cob"] = Good("Eat Something", "何か食べな", Heal.By(12), Cure.By(1)),
        ["Sumac"] = Best("Look Up", "上を見て", ShotUp.By(30).For(Long)),
        ["Alder"] = Good("Shade", "木陰", Heal.By(5).On(Whom.Team)),
        ["Vane"] = Good("Wind Change", "風向き変更", NewHand.By(4)),
        ["Lull"] = Good("Nap", "ひと眠り", DodgeDown.By(50).For(Long)),
        ["Skep"] = Good("Room for One More", "もう一匹ぶんの空き", Draw.By(1), Mend.By(1).For(Short)),
        ["Gloam"] = Good("Look Behind You", "うしろを見て", DefenceDown.By(20).For(Long)),
        ["Wherry"] = Best("All Aboard", "みんな乗って", SwitchSooner.By(10).On(Whom.Team), Guard.By(15).For(Long).On(Whom.Team)),
        ["Nettle"] = Good("Second Cup", "二杯目", Heal.By(6).On(Whom.Team), Charge.By(15)),
        ["Dulcie"] = Good("Count Me In", "数に入れて", ShotUp.By(20).For(Long), SwitchSooner.By(5)),
        ["Cicely"] = Best("Up We Go", "さあ、上へ", DamageUp.By(20).For(Long), DodgeUp.By(30).For(Long)),
        ["Starch"] = Good("Pressed", "ぴしっと", Guard.By(25).For(Long), Cure.By(1)),
        ["Hark"] = Good("Say It Slowly", "ゆっくり言って", SwitchLater.By(3).On(Whom.Opponents), Draw.By(1)),
        ["StrawSam"] = Good("Stuffed", "わら入り", Heal.By(1)),
        ["WickerPostman"] = Good("Second Delivery", "再配達", Heal.By(1)),
        ["WickerCook"] = Good("Seconds", "おかわり", Heal.By(1)),
        ["WickerCaptain"] = Good("All Hands", "総員配置", Heal.By(1)),
    };

    /// <summary>
    /// Hands the deeds to a single Do in the order written, so in Okka's entry the new card stands
    /// before the one that the opponent drops.
    /// </summary>
    private static AbilityDesign Good(string english, string japanese, params Deed[] deeds) => new(english, japanese, Pressed.Do(deeds));

    /// <summary>The best bring the golden card, too.</summary>
    private static AbilityDesign Best(string english, string japanese, params Deed[] deeds) =>
        new(english, japanese, Pressed.Do(deeds), Pressed.Do(GoldenCard.By(0)));
}
