/*
 * Lets the player choose a card in a Finisher and shows the time left and the choice made. Build
 * makes everything once and hides it; the start of the input timer opens it, and a result, the end
 * of the combo mode or the Finish flow hides it again. A touch or key only passes the choice to
 * the ComboModeManager. OnUpdate reads it back from there each frame, running ShowTime until there
 * is a choice and ShowChoice from then on.
 */
using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Contests;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Engine.Input;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle.Contests;

/// <summary>
/// The choice in a Finisher: four cards and little time. The attacker chooses the last one from the own hand, the defender guesses one of
/// the four kinds.
/// </summary>
public sealed class CardDuel : Component
{
    /// <summary>
    /// CardsAt is the height of the row above the foot of the screen.
    /// </summary>
    private const int Cards = 4,
        CardsAt = 290;
    /// <summary>
    /// WayTime is how many seconds the chosen card travels, and Breath how far its size swings
    /// afterwards, 5 in 100 either way.
    /// </summary>
    private const float GroundHeight = 860,
        WayTime = .25f,
        Breath = .05f;

    /// <summary>Seconds that the chosen card stays on the screen.</summary>
    private const float MaxDisplayHud = .8f;

    private readonly BattleManager battle;
    private readonly ComboModeManager rush;
    private readonly BattleHudSoundPlayer sounds;
    private readonly CardSleeves sleeves;
    private readonly CanvasGroup group;
    /// <summary>
    /// The edge marks the chosen card. It is a child of its card and moves and grows with it.
    /// </summary>
    private readonly Image[] cards = new Image[Cards],
        edges = new Image[Cards];
    private readonly Text[] names = new Text[Cards];
    /// <summary>
    /// Build fills these right after the constructor, before the component is added to the scene.
    /// </summary>
    private Text caption = null!,
        numberTime = null!;
    private Animator opening = null!;
    private Image ground = null!;
    /// <summary>
    /// Seconds since the choice was first seen. It drives the card's way, its breathing and the
    /// closing.
    /// </summary>
    private float sinceChoice;
    /// <summary>
    /// What has already been shown: shownChoice is -1 before a choice, and shownSecond is the last
    /// second counted down.
    /// </summary>
    private int shownChoice,
        shownSecond;

    private CardDuel(BattleRing ring, CardSleeves sleeves, CanvasGroup group) =>
        (battle, rush, sounds, this.sleeves, this.group) = (ring.Battle, ring.Battle.comboModeManager, ring.HudSounds, sleeves, group);

    /// <summary>Whose cards they are gives them their names.</summary>
    public static CardDuel Build(UiKit ui, SceneObject parent, BattleRing ring, CardSleeves sleeves, Func<FighterSheet, BattleCast> castOf)
    {
        var root = ui.Node("card duel", 0, 0);
        root.SetParent(parent);
        root.Rect.Stretch();
        var duel = new CardDuel(ring, sleeves, root.Add(new CanvasGroup { Alpha = 0 }));
        duel.opening = root.Add(new Animator());
        duel.opening.AddState("in", Move.Fade(0, 1, .16f).With(Move.Slide(new(0, -120), default, .16f, Eases.OutCubic)));
        duel.opening.AddState("out", Move.Fade(1, 0, .2f));
        // Tied to the foot over the full width. With its middle at half its height, 430, its lower
        // side lies exactly on the foot.
        var ground = duel.ground = ui.Picture(BattleLooks.Ground(isWide: false));
        ground.Owner.SetParent(root);
        (ground.Owner.Rect.AnchorMin, ground.Owner.Rect.AnchorMax, ground.Owner.Rect.SizeDelta, ground.Owner.Rect.AnchoredPosition) = (
            new(0, 0),
            new(1, 0),
            new(0, GroundHeight),
            new(0, GroundHeight / 2)
        );
        // Sets the parent before the place and returns the element, so that a part can be made,
        // placed and kept in one go.
        T Foot<T>(T element, float x, float fromBelow)
            where T : Graphic
        {
            element.Owner.SetParent(root);
            return UiKit.At(element, .5f, 0, x, fromBelow);
        }

        duel.caption = Foot(ui.Label("", new TextStyle(52, 900) { Lean = .14f, Outline = 6 }, Tint.White, 1000, Align.Center), 0, 564);
        duel.caption.Overflow = Overflow.Fit;
        duel.numberTime = Foot(
            ui.Label("", new TextStyle(120, 900) { Lean = .2f, Outline = 12 }, Tint.LimeHigh, 400, Align.Center),
            0,
            640
        );
        Foot(ui.Icon("clock", 92), -200, 640);
        for (var i = 0; i < Cards; i++)
        {
            // A copy for the closure below: the loop variable is shared, and each card would
            // otherwise select number 4.
            var index = i;
            var card = ui.Picture(BattleLooks.Card("strike"), ArtsCard.Width, ArtsCard.Height);
            duel.edges[i] = ui.Picture(BattleLooks.CardOver(isChosen: true), ArtsCard.Width, ArtsCard.Height);
            UiKit.At(duel.edges[i], .5f, .5f).Owner.SetParent(card.Owner);
            duel.names[i] = ArtsCard.NameLabel(ui, card.Owner);
            ArtsCard.PutKey(ui, card.Owner, i);
            var touch = ui.Pressable(card);
            // The button is silent because ShowChoice plays the sound, and so a choice made by key
            // sounds the same.
            touch.seType = ButtonExpansion.SeType.None;
            touch.onClick += () => duel.TapSelectCard(index);
            duel.cards[i] = Foot(card, PlaceOf(i).X, PlaceOf(i).Y);
        }
        root.Active = false;
        // Either event closes the choice at once, without the fading of "out".
        duel.rush.onBonusResult += (_, _, _) => root.Active = false;
        duel.rush.onDeactivateComboMode += (_, _) => root.Active = false;
        // It wakes the hidden choice, so it must live outside of it.
        parent.Add(duel);
        duel.rush.onStartInputTimer += () =>
        {
            // Played before the test, so the player of a fallen fighter hears it as well.
            duel.sounds.PlayCommonHudSound(CommonHudCue.RisingRushDisPlayCardSelect);
            // A fallen fighter's player watches the partner's Finisher without cards.
            if (!ring.Battle.playerTeam.IsActiveCharaOut)
                duel.Open(
                    castOf(duel.rush.launchTeam!.activeChara.charaMaster),
                    castOf(ring.Battle.enemyTeam.activeChara.charaMaster).Name
                );
        };
        return duel;
    }

    /// <summary>
    /// Puts back all that ShowChoice changed on the cards last time: alpha, size, edge and place.
    /// Something new that is animated there has to be reset here too.
    /// </summary>
    private void Open(BattleCast launcher, string opponent)
    {
        group.Owner.Active = true;
        opening.Play("in");
        ground.Sprite = BattleLooks.Ground(SceneView.Of(World).IsWide);
        (shownChoice, shownSecond, sinceChoice) = (-1, 4, 0);
        // The counter was just set to 4, so that 3 is the first second to be heard.
        caption.Content = Words.Of(World, rush.isPlayerOffenseGroup ? Texts.Btl.ChooseRushCard : Texts.Btl.GuessRushCard, opponent);
        for (var i = 0; i < Cards; i++)
        {
            // The names are the launching fighter's, even when this side defends, while the ground
            // is that of the player's own team.
            var type = (ArtsType)rush.CardAt(i);
            names[i].Content = launcher.ArtsNames[(int)type];
            cards[i].Sprite = BattleLooks.Card(BattleLooks.NameOf(type), ground: sleeves.Of(battle.playerTeam, type));
            (cards[i].Alpha, cards[i].Transform.LocalScale, edges[i].Enabled) = (1, Vector3.One, false);
            cards[i].Owner.Rect.AnchoredPosition = PlaceOf(i);
        }
    }

    /// <summary>
    /// Centres the row: the four cards stand at -384, -128, 128 and 384.
    /// </summary>
    private static Vector2 PlaceOf(int index) => new((index - (Cards - 1) / 2f) * 256, CardsAt);

    /// <summary>Each touch counts as soon as the cards have come. AUTO chooses by itself.</summary>
    private void TapSelectCard(int index)
    {
        // The choice is not drawn here. It shows once selectCardNumber has changed.
        if (opening.IsOver() && battle.playerTeam.inputSource == null)
            rush.SelectCard(index);
    }

    /// <summary>
    /// The component sits on the parent and keeps running while the choice is hidden, hence the
    /// first test.
    /// </summary>
    protected override void OnUpdate()
    {
        if (!group.Owner.Active)
            return;
        // Compares by the order of the roles: from Finish on there is nothing left to choose.
        if (battle.currentFlowRole >= FlowRole.Finish)
        {
            group.Owner.Active = false;
            return;
        }
        // Read from the battle and not from the touch, so a choice is shown whoever made it. The
        // keys and the clock are then no longer looked at.
        if (rush.selectCardNumber >= 0)
        {
            ShowChoice(rush.selectCardNumber);
            return;
        }
        for (var i = 0; i < Cards; i++)
            if (InputQueue.Of(World).WasPressed(BattleHands.Cards[i]))
                TapSelectCard(i);
        ShowTime();
    }

    private void ShowTime()
    {
        // SecondsOf is given whole hundredths: 2.357 seconds become 235.
        numberTime.Content = Counts.SecondsOf((int)(rush.inputTimer * 100));
        // Rounds up, so 3 is counted from 3.0 down to just above 2, and 0 only when the time is
        // up.
        var second = (int)MathF.Ceiling(rush.inputTimer);
        // Lets each second through once. With more than 3 seconds on the clock it returns here,
        // and nothing is heard yet.
        if (second >= shownSecond)
            return;
        shownSecond = second;
        // Needs the four cues to follow one another: 3 gives the first, and 1 the one two places
        // later.
        if (second is >= 0 and <= 3)
            sounds.PlayCommonHudSound(CommonHudCue.RisingRushCountDown_3 + (3 - second));
    }

    /// <summary>
    /// Runs each frame after the choice. The block below runs only the first time, the rest moves
    /// the cards.
    /// </summary>
    private void ShowChoice(int choice)
    {
        sinceChoice += World.Clock.Delta;
        if (choice != shownChoice)
        {
            shownChoice = choice;
            caption.Content = Words.Of(World, Texts.Btl.Chosen);
            edges[choice].Enabled = true;
            // Takes the highest place among the cards, so the chosen one passes over the others on
            // its way.
            cards[choice].Owner.SiblingIndex = cards.Max(static card => card.Owner.SiblingIndex);
            // A number that is still being called would run into the sound of the choice.
            for (var cue = CommonHudCue.RisingRushCountDown_3; cue <= CommonHudCue.RisingRushCountDown_0; cue++)
                sounds.StopCommonHudSoundByCue(cue);
            sounds.PlayCommonHudSound(CommonHudCue.RisingRushCardSelect);
        }
        // The share of the remaining way for this frame, about .21 at 60 frames a second. The
        // exponent makes the movement equally fast at any frame rate.
        var share = 1 - MathF.Exp(-14 * World.Clock.Delta);
        for (var i = 0; i < Cards; i++)
            if (i != choice)
            {
                cards[i].Alpha += (.25f - cards[i].Alpha) * share;
                cards[i].Transform.LocalScale = Vector3.Lerp(cards[i].Transform.LocalScale, new(new Vector2(.9f), 1), share);
            }
        // It goes to where it will be turned over, and breathes there.
        cards[choice].Owner.Rect.AnchoredPosition = Vector2.Lerp(
            PlaceOf(choice),
            CardAnswer.OwnPlace,
            Eases.OutCubic(Math.Min(1, sinceChoice / WayTime))
        );
        // Zero until the card has arrived, and the sine starts from zero as well, so the size does
        // not jump.
        var breath = Breath * MathF.Sin(Math.Max(0, sinceChoice - WayTime) * 5);
        cards[choice].Transform.LocalScale = new(new Vector2(1 + breath), 1);
        // The test for full alpha starts "out" only once. From the next frame on the alpha is
        // lower, and the second branch waits for the end and hides the choice.
        if (sinceChoice > MaxDisplayHud && group.Alpha >= 1)
            opening.Play("out");
        else if (sinceChoice > MaxDisplayHud && opening.IsOver())
            group.Owner.Active = false;
    }
}
