/*
 * Shows how the card choice of a Finisher was decided: the cards turned over, a word for the
 * result and a glow during the bonus that can follow. Build creates the component and ties it to
 * the events of the ComboModeManager, which are its only cause to show anything. The call slides
 * in when the chase starts, and OnBonusResult replaces it with the cards, the word and a sound.
 * The glow is not an animation state but follows isBonus in OnUpdate.
 */
using Vortan.Battle.Contests;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle.Contests;

/// <summary>Turns the deciding cards over and tells whose finish it is. The cards that lost are grey.</summary>
public sealed class CardAnswer : Component
{
    /// <summary>
    /// The names of the values are also the names of the states in showing, so each value needs its
    /// own AddAnswer in the constructor.
    /// </summary>
    private enum Answer
    {
        Perfect,
        Won,
        Lost,
    }

    /// <summary>Seconds until the cards that lost turn grey.</summary>
    private const float GraysAfter = .35f;

    /// <summary>
    /// Stays is in seconds, between an answer's entrance and its fading. PanelAt is the panel's
    /// height above the foot of the picture, and card heights are counted from there: 370 - 430
    /// puts them at -60.
    /// </summary>
    private const float Stays = 1.15f,
        BonusHeight = 620,
        PanelAt = 430;
    /// <summary>
    /// Places in cards and names, and also the order in which TurnGray expects its arguments.
    /// </summary>
    private const int Own = 0,
        Partners = 1,
        Opponents = 2;

    /// <summary>Where the own card is turned over, from the middle of the picture's foot.</summary>
    public static readonly Vector2 OwnPlace = new(-190, 370);

    private readonly BattleRing ring;
    private readonly ComboModeManager rush;
    private readonly CardSleeves sleeves;
    private readonly Func<FighterSheet, BattleCast> castOf;
    private readonly Image[] cards = new Image[3];
    private readonly Text[] names = new Text[3];
    /// <summary>
    /// They sit in separate panels with an animator each, so the call can still be fading while the
    /// word comes.
    /// </summary>
    private readonly Text word,
        caption;
    private readonly Animator showing,
        calling;
    private readonly CanvasGroup bonus;
    /// <summary>
    /// Only the aim: OnUpdate moves the glow towards it.
    /// </summary>
    private bool isBonus;

    private CardAnswer(UiKit ui, SceneObject parent, BattleRing ring, CardSleeves sleeves, Func<FighterSheet, BattleCast> castOf)
    {
        (this.ring, rush, this.sleeves, this.castOf) = (ring, ring.Battle.comboModeManager, sleeves, castOf);
        // The own card on the left with the partner's beside it, the opponent's on the right.
        var panel = ui.Node("card answer", 1080, 700);
        // Own and opponent's card mirror each other at -190 and 190. The partner's stands further
        // out at -410 and is drawn at .7 of the size.
        foreach (var (i, x, size) in new[] { (Own, OwnPlace.X, 1f), (Partners, -410, .7f), (Opponents, -OwnPlace.X, 1f) })
        {
            cards[i] = ui.Picture(BattleLooks.Card("strike"), ArtsCard.Width, ArtsCard.Height);
            cards[i].Transform.LocalScale = new(new Vector2(size), 1);
            names[i] = ArtsCard.NameLabel(ui, cards[i].Owner);
            UiKit.At(cards[i], .5f, .5f, x, OwnPlace.Y - PanelAt).Owner.SetParent(panel);
        }
        word = ui.Label("", new TextStyle(92, 900) { Lean = .18f, Outline = 12 }, Tint.LimeHigh, 1000, Align.Center);
        caption = ui.Label("", new TextStyle(52, 800) { Lean = .1f, Outline = 6 }, Tint.White, 1000, Align.Center);
        word.Overflow = caption.Overflow = Overflow.Fit;
        UiKit.At(word, .5f, .5f, 0, 190).Owner.SetParent(panel);
        showing = Panel(panel, PanelAt);
        AddAnswer(Answer.Perfect, Move.Scale(2.2f, 1, .3f, Eases.OutBack));
        AddAnswer(Answer.Won, Move.Scale(.7f, 1, .18f, Eases.OutCubic));
        AddAnswer(Answer.Lost, Move.Slide(new(0, 160), default, .3f, Eases.OutCubic));
        calling = Panel(ui.Node("chase", 1000, 90, UiKit.At(caption, .5f, .5f)), 830);
        // This state has no end of its own, so the call stays until "out" is played.
        calling.AddState("in", Move.Fade(0, 1, .1f).With(Move.Slide(new(300, 0), default, .16f, Eases.OutCubic)));
        // The answer comes at once, and below it: the call stays until it has been read.
        calling.AddState("out", Move.Hold(.5f).Then(Move.Fade(1, 0, .1f)));

        var glow = ui.Node("bonus", 0, 0);
        glow.SetParent(parent);
        glow.Rect.Stretch();
        // First among its siblings, so the rest of the parent's children are drawn over the glow.
        glow.SiblingIndex = 0;
        bonus = glow.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false });
        foreach (var isAbove in new[] { true, false })
        {
            // One strip along each edge, as wide as the parent. It is moved inwards by half its
            // height, 310, so that its outer side lies on the edge.
            var edge = ui.Picture(BattleLooks.BonusGlow(isAbove)).Owner;
            edge.SetParent(glow);
            (edge.Rect.AnchorMin, edge.Rect.AnchorMax) = (new(0, isAbove ? 1 : 0), new(1, isAbove ? 1 : 0));
            (edge.Rect.SizeDelta, edge.Rect.AnchoredPosition) = (new(0, BonusHeight), new(0, BonusHeight / (isAbove ? -2 : 2)));
        }

        // The entrances differ, but each answer ends at alpha 0. Close relies on that.
        void AddAnswer(Answer answer, Move comes) =>
            showing.AddState(answer.ToString(), Move.Fade(0, 1, .08f).With(comes).Then(Move.Hold(Stays)).Then(Move.Fade(1, 0, .16f)));

        Animator Panel(SceneObject node, float fromBelow)
        {
            // Invisible until a state is played, and never in the way of a touch on what lies
            // below.
            node.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false });
            node.SetParent(parent);
            UiKit.At(node, .5f, 0, 0, fromBelow);
            return node.Add(new Animator());
        }
    }

    public static void Build(UiKit ui, SceneObject parent, BattleRing ring, CardSleeves sleeves, Func<FighterSheet, BattleCast> castOf)
    {
        var shown = parent.Add(new CardAnswer(ui, parent, ring, sleeves, castOf));
        var rush = shown.rush;
        // The glow is on from the start of the bonus until the Rising KO, the return of the HUD or
        // the end of the combo mode, whichever comes first.
        rush.onStartChaseAction += shown.OnStartChaseAction;
        rush.onBonusResult += shown.OnBonusResult;
        rush.onStartBonusAction += () => shown.isBonus = true;
        rush.onStartRisingKO += () => shown.isBonus = false;
        rush.onRevertHud += () => shown.isBonus = false;
        rush.onDeactivateComboMode += (_, _) =>
        {
            shown.isBonus = false;
            shown.Close();
        };
    }

    private void OnStartChaseAction()
    {
        // A battle that is catching up runs through old events, and their calls would come out of
        // place.
        if (ring.Battle.isRestoring)
            return;
        caption.Content = Words.Of(World, rush.isPlayerOffenseGroup ? Texts.Btl.LastBlow : Texts.Btl.TheirLastBlow);
        calling.Play("in");
    }

    private void Close()
    {
        // Time 1 is the end of a state, where the alpha is 0, so both panels vanish at once
        // whichever answer was showing.
        showing.Play(nameof(Answer.Lost), normalizedTime: 1);
        calling.Play("out", normalizedTime: 1);
    }

    private void OnBonusResult(ComboModeManager.BonusResult result, ArtsType own, ArtsType other)
    {
        var isOffense = rush.isPlayerOffenseGroup;
        // Read as (result is no failure) == isOffense. The result is the attacker's: a failure
        // gives false == true, a loss, to the attacking side and false == false, a win, to the
        // defending one.
        var isWon = result != ComboModeManager.BonusResult.Failure == isOffense;
        // Without a partner the type is invalid, and Show hides the card.
        var partner = ring.Battle.playerSubTeam is { } team ? rush.CardOf(team) : ArtsType._Invalid;
        Show(Own, own, ring.Battle.playerTeam);
        Show(Partners, partner, ring.Battle.playerSubTeam);
        Show(Opponents, other, ring.Battle.enemyTeam);
        // Equal cards mean that the defender guessed right. An attacker's card is therefore grey
        // when it equals the opponent's, a defender's when it differs; the opponent's is grey
        // whenever this side won.
        Run(TurnGray(own == other == isOffense, partner == other == isOffense, isWon));
        // Only an attack can be perfect; a defender who meets a SuperSuccess has simply lost.
        var isPerfect = isOffense && result == ComboModeManager.BonusResult.SuperSuccess;
        word.Content = Words.Of(
            World,
            isPerfect ? Texts.Btl.OneMind
                : isOffense
                    ? isWon ? Texts.Btl.FullHit
                        : Texts.Btl.TheyParried
                : isWon ? Texts.Btl.Parried
                : Texts.Btl.WrongCard
        );
        word.Color = Color.Hex(isWon ? Tint.LimeHigh : Tint.Coral);
        calling.Play("out");
        showing.Play(
            (
                isPerfect ? Answer.Perfect
                : isWon ? Answer.Won
                : Answer.Lost
            ).ToString()
        );
        ring.HudSounds.PlayCommonHudSound(
            isPerfect ? CommonHudCue.RisingRushPerfect
            : isWon ? CommonHudCue.RisingRushSuccess
            : CommonHudCue.RisingRushFailed
        );
    }

    /// <summary>
    /// The values come in the order Own, Partners, Opponents. The grey stays until Show makes the
    /// card white for the next answer.
    /// </summary>
    private IEnumerator TurnGray(params bool[] haveLost)
    {
        yield return Wait.Seconds(GraysAfter);
        for (var i = 0; i < cards.Length; i++)
            if (haveLost[i])
                cards[i].Color = Color.Hex(0x6A6488);
    }

    private void Show(int place, ArtsType type, TeamManager? team)
    {
        var card = cards[place];
        // Covers both a missing team and a type outside the four kinds.
        card.Owner.Active = team != null && type is >= ArtsType.Strike and <= ArtsType.Extra;
        if (!card.Owner.Active)
            return;
        // The name comes from the fighter who launched the Finisher, even on the defender's card,
        // since the guess is about that fighter's arts. The ground comes from the team that holds
        // the card.
        names[place].Content = castOf(rush.launchTeam!.activeChara.charaMaster).ArtsNames[(int)type];
        card.Sprite = BattleLooks.Card(BattleLooks.NameOf(type), ground: sleeves.Of(team!, type));
        card.Color = Color.White;
    }

    protected override void OnUpdate()
    {
        // Swings between .5 and 1. The remainder keeps the number small, so that the sine stays
        // smooth in a long session.
        var beat = .75f + .25f * MathF.Sin((float)(World.Clock.Time % 100) * 14);
        // Rises in a quarter of a second and falls in a sixth. While the bonus lasts the beat is
        // the upper limit, and that makes the glow pulse; afterwards it only fades.
        bonus.Alpha = Math.Clamp(bonus.Alpha + (isBonus ? 4 : -6) * World.Clock.Delta, 0, isBonus ? beat : 1);
    }
}
