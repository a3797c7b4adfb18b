using System.Globalization;
using Vortan.Battle.Contests;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle.Contests;

/// <summary>Turns both deciding cards over, says who has seen through whom, and counts what the rush has done.</summary>
public sealed class CardAnswer : Component
{
    private const float Stays = 1.15f,
        DamageStays = 1.6f;

    private readonly BattleRing ring;
    private readonly CardSleeves sleeves;
    private readonly Func<FighterSheet, BattleCast> castOf;
    private readonly Image[] cards = new Image[2];
    private readonly Text[] names = new Text[2],
        owners = new Text[2];
    private Image partners = null!,
        wind = null!;
    private SceneObject answer = null!,
        total = null!;
    private Text word = null!,
        reason = null!,
        damage = null!;
    private Animator showing = null!,
        summing = null!;
    private TeamStatus? struck;
    private int shownDamage;
    private float damageLeft;

    private CardAnswer(BattleRing ring, CardSleeves sleeves, Func<FighterSheet, BattleCast> castOf) =>
        (this.ring, this.sleeves, this.castOf) = (ring, sleeves, castOf);

    public static CardAnswer Build(
        UiKit ui,
        SceneObject parent,
        BattleRing ring,
        CardSleeves sleeves,
        Func<FighterSheet, BattleCast> castOf
    )
    {
        var shown = new CardAnswer(ring, sleeves, castOf)
        {
            answer = ui.Node("card answer", 1080, 700),
            total = ui.Node("rush damage", 700, 200),
        };
        void Put(Element element, SceneObject into, float x, float y)
        {
            element.Object.SetParent(into, keepWorld: false);
            UiKit.At(element.Object, .5f, .5f, x, y);
        }

        for (var i = 0; i < 2; i++)
        {
            shown.cards[i] = ui.Picture(BattleLooks.Card("strike"), ArtsCard.Width, ArtsCard.Height);
            shown.names[i] = ArtsCard.NameLabel(ui, shown.cards[i].Owner);
            Put(shown.cards[i], shown.answer, i == 0 ? -190 : 190, -60);
            // Seen through, both are the same: whose is whose must be said.
            shown.owners[i] = ui.Label("", new TextStyle(40, 800) { Lean = .1f, Outline = 6 }, Tint.White, 360, Align.Center);
            Put(shown.owners[i], shown.answer, i == 0 ? -190 : 190, -60 - ArtsCard.Height / 2 - 34);
        }
        // Of two who rush together, the partner's lies beside the own one.
        Put(shown.partners = ui.Picture(BattleLooks.Card("strike"), ArtsCard.Width * .7f, ArtsCard.Height * .7f), shown.answer, -410, -100);
        shown.word = ui.Label("", new TextStyle(92, 900) { Lean = .18f, Outline = 12 }, Tint.LimeHigh, 1000, Align.Center);
        shown.word.Overflow = Overflow.Fit;
        Put(shown.word, shown.answer, 0, 230);
        shown.reason = ui.Label("", new TextStyle(44, 800) { Lean = .1f, Outline = 6 }, Tint.White, 1000, Align.Center);
        shown.reason.Overflow = Overflow.Fit;
        Put(shown.reason, shown.answer, 0, 146);
        shown.answer.Add(new CanvasGroup { Alpha = 0 });
        shown.answer.SetParent(parent, keepWorld: false);
        UiKit.At(shown.answer, .5f, 0, 0, 430);
        shown.showing = shown.answer.Add(new Animator());
        shown.showing.AddState(
            "show",
            Move.Fade(0, 1, .08f).With(Move.Scale(.7f, 1, .18f, Eases.OutCubic)).Then(Move.Hold(Stays)).Then(Move.Fade(1, 0, .16f))
        );

        Put(
            ui.Label(Texts.Btl.TotalDamage, new TextStyle(40, 900) { Lean = .16f, Outline = 6 }, Tint.Mist, 600, Align.Right),
            shown.total,
            20,
            62
        );
        Put(shown.wind = ui.Picture(BattleLooks.Wind(1), 64, 64), shown.total, 0, 62);
        shown.damage = ui.Label(
            "",
            new TextStyle(112, 900)
            {
                Lean = .2f,
                Spacing = -.02f,
                Outline = 11,
            },
            Tint.Gold,
            660,
            Align.Right
        );
        Put(shown.damage, shown.total, 0, -18);
        shown.summing = shown.total.Add(new Animator());
        shown.summing.AddState("sum", Move.Scale(.7f, 1, .3f, Eases.OutCubic));
        shown.total.Add(new CanvasGroup { Alpha = 0 });
        shown.total.SetParent(parent, keepWorld: false);
        UiKit.At(shown.total, 1, 1, -410, -330);
        parent.Add(shown);

        var rush = ring.Battle.comboModeManager;
        rush.onBonusResult += shown.Show;
        rush.onSelectCard += () =>
        {
            (shown.struck, shown.shownDamage) = (rush.defenseChara!.teamManager.status, 0);
            // Whose wind was the stronger one explains a good part of it.
            var rise = rush.launchTeam!.status.activeCharaVarStatusRef.effectivenessRisePer;
            if (shown.wind.Enabled = rise != 0)
                shown.wind.Sprite = BattleLooks.Wind(rise);
        };
        rush.onDeactivateComboMode += (_, _) => shown.struck = null;
        return shown;
    }

    /// <summary>The last blow has fallen: this is what it was all worth.</summary>
    public void SumUp(int damageDone)
    {
        if (damageDone <= 0)
            return;
        Show(damageDone);
        summing.Play("sum");
    }

    private void Show(ComboModeManager.BonusResult result, ArtsType own, ArtsType other)
    {
        var isHit = result != ComboModeManager.BonusResult.Failure;
        var isOffense = ring.Battle.comboModeManager.isPlayerOffenseGroup;
        var isGood = isHit == isOffense;
        var arts = castOf(ring.Battle.comboModeManager.launchTeam!.activeChara.charaMaster).ArtsNames;
        for (var i = 0; i < 2; i++)
        {
            var type = i == 0 ? own : other;
            cards[i].Owner.Active = owners[i].Enabled = type is >= ArtsType.Strike and <= ArtsType.Extra;
            if (!cards[i].Owner.Active)
                continue;
            names[i].Content = arts[(int)type];
            owners[i].Content = castOf((i == 0 ? ring.Battle.playerTeam : ring.Battle.enemyTeam).activeChara.charaMaster).Name;
            cards[i].Sprite = BattleLooks.Card(
                BattleLooks.CardKinds[(int)type],
                ground: sleeves.Of(i == 0 ? ring.Battle.playerTeam : ring.Battle.enemyTeam)
            );
            cards[i].Color = (i == 0) == isGood ? Color.White : Color.Hex(0x6A6488);
        }
        var partner = ring.Battle.playerSubTeam is { } team ? ring.Battle.comboModeManager.CardOf(team) : ArtsType._Invalid;
        partners.Enabled = partner is >= ArtsType.Strike and <= ArtsType.Extra;
        if (partners.Enabled)
            (partners.Sprite, partners.Color) = (
                BattleLooks.Card(BattleLooks.CardKinds[(int)partner], ground: sleeves.Of(ring.Battle.playerSubTeam!)),
                cards[0].Color
            );
        word.Content = Words.Of(
            World,
            result == ComboModeManager.BonusResult.SuperSuccess ? Texts.Btl.OneMind
                : !isHit
                    ? isOffense ? Texts.Btl.TheyParried
                        : Texts.Btl.Parried
                : isOffense ? Texts.Btl.FullHit
                : Texts.Btl.WrongCard
        );
        reason.Content = Words.Of(World, Kind.BTL, isOffense ? 1003 : 1004);
        word.Color = Color.Hex(isGood ? Tint.LimeHigh : Tint.Coral);
        showing.Play("show");
        ring.HudSounds.PlayCommonHudSound(
            result == ComboModeManager.BonusResult.SuperSuccess ? CommonHudCue.RisingRushPerfect
            : isGood ? CommonHudCue.RisingRushSuccess
            : CommonHudCue.RisingRushFailed
        );
    }

    protected override void OnUpdate()
    {
        damageLeft = Math.Max(0, damageLeft - World.Clock.Delta);
        if (struck is { comboDamage: > 0 and var done } && done != shownDamage)
            Show(done);
        total.Get<CanvasGroup>()!.Alpha = Math.Clamp(damageLeft * 5, 0, 1);
    }

    private void Show(int sum)
    {
        damage.Content = (shownDamage = sum).ToString("N0", CultureInfo.InvariantCulture);
        damageLeft = DamageStays;
    }
}
