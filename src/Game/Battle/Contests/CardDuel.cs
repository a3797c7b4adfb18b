using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Contests;
using Vortan.Battle.Opponents;
using Vortan.Battle.Setting;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Engine.Input;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle.Contests;

/// <summary>
/// The choice in a rising rush: while the opponent hangs in the air, four cards and little time. Who attacks chooses from
/// his hand, who defends names one of the four kinds.
/// </summary>
public sealed class CardDuel : Component
{
    private const int Cards = 4;
    private const int Ward = 150;
    private const int CardsAt = 290,
        MarkWidth = 254;
    private const uint Warned = 0x8A80A8;
    private const float ChosenScale = 1.16f,
        GroundHeight = 860;

    /// <summary>The opponent's cards lie above the own hand: a touch that was meant for it is no guess. A wide picture has no room to spare.</summary>
    private const float TheirsLieHigher = 230,
        TheirsLieHigherInWide = LineHeight;

    /// <summary>Below the cards stand the hint, the rule and what comes of waiting, each in the next free line.</summary>
    private const float FirstLine = 84,
        LineHeight = 56;

    /// <summary>From a card to the one below it.</summary>
    private static readonly Vector2 inPile = new(16, 22);

    /// <summary>So long the chosen card can be seen and its name be read.</summary>
    private const float Stays = .8f;

    /// <summary>
    /// Seconds for which hands have to rest before the question is asked: whoever was still playing his cards has not answered what he has
    /// not read. His time begins then, but nobody holds it up for longer than he needs to see that.
    /// </summary>
    private const float Quiet = .6f,
        LongestWait = 2.5f;

    /// <summary>
    /// Seconds more for a Finisher that comes at him. He has not asked for it, and may press a card that he has chosen before he has seen it.
    /// </summary>
    private const float Surprise = .9f;

    /// <summary>The last seconds are felt: the number and the cards beat, and all is red.</summary>
    private const int LastSeconds = 3;
    private const float CalmScale = .6f,
        Beat = .07f,
        Blink = .1f;

    /// <summary>How clearly the cards are seen until then.</summary>
    private const float BeforeAsked = .45f;

    /// <summary>Texts about how fighters end their Finishers, each by the number of the fighter.</summary>
    private const int HabitTexts = 30_000;

    /// <summary>In so many choices, on either side, he reads what a guess does and what comes of waiting.</summary>
    private const int Tellings = 3;

    private readonly BattleManager battle;
    private readonly ComboModeManager rush;
    private readonly BattleHudSoundPlayer sounds;
    private readonly ArtsPanel hand;
    private readonly CanvasGroup group;
    private readonly Image[] cards = new Image[Cards],
        edges = new Image[Cards],
        wards = new Image[Cards];
    private readonly ButtonExpansion[] buttons = new ButtonExpansion[Cards];
    private readonly Text[] names = new Text[Cards],
        marks = new Text[Cards];

    /// <summary>
    /// For each card the uppermost one of its kind: which of two equal ones it is decides nothing, so they lie on each other as one choice.
    /// </summary>
    private int[] tops = [0, 1, 2, 3];
    private Text caption = null!,
        rule = null!,
        waiting = null!,
        hint = null!,
        seconds = null!;
    private Image time = null!,
        ground = null!;
    private Sprite? calm,
        urgent;
    private Animator tick = null!;
    private readonly QuietHands hands = new(Quiet);
    private float stayed,
        waited,
        allTime;
    private bool isAsked,
        isNew;
    private int shownSecond,
        shownChoice;

    private CardDuel(BattleRing ring, ArtsPanel hand, CanvasGroup group) =>
        (battle, rush, sounds, this.hand, this.group) = (ring.Battle, ring.Battle.comboModeManager, ring.HudSounds, hand, group);

    /// <summary>How far the cards hide the lower half of the picture, 0 to 1.</summary>
    public float Covers => group.Owner.Active ? group.Alpha : 0;

    /// <param name="castOf">Whoever attacks: his cards bear the names that he gives them.</param>
    public static CardDuel Build(UiKit ui, SceneObject parent, BattleRing ring, ArtsPanel hand, Func<FighterSheet, BattleCast> castOf)
    {
        var root = ui.Node("card duel", 0, 0);
        root.SetParent(parent, keepWorld: false);
        root.Rect.Stretch();
        var duel = new CardDuel(ring, hand, root.Add(new CanvasGroup { Alpha = 0 }));
        var ground = duel.ground = ui.Picture(BattleLooks.Ground(isWide: false));
        ground.Owner.SetParent(root, keepWorld: false);
        (ground.Owner.Rect.AnchorMin, ground.Owner.Rect.AnchorMax, ground.Owner.Rect.SizeDelta, ground.Owner.Rect.AnchoredPosition) = (
            new(0, 0),
            new(1, 0),
            new(0, GroundHeight),
            new(0, GroundHeight / 2)
        );
        T Foot<T>(T element, float x, float fromBelow)
            where T : Graphic
        {
            element.Owner.SetParent(root, keepWorld: false);
            return UiKit.At(element, .5f, 0, x, fromBelow);
        }

        duel.caption = Foot(ui.Label("", new TextStyle(52, 900) { Lean = .14f, Outline = 6 }, Tint.White, 1000, Align.Center), 0, 580);
        duel.caption.Overflow = Overflow.Fit;
        duel.rule = Foot(ui.Label("", new TextStyle(40, 800) { Outline = 5 }, Tint.Mist, 1000, Align.Center), 0, 0);
        duel.rule.Overflow = Overflow.Fit;
        duel.waiting = Foot(ui.Label(Texts.Btl.LuckChooses, new TextStyle(40, 800) { Outline = 5 }, Tint.Mist, 1000, Align.Center), 0, 0);
        duel.waiting.Overflow = Overflow.Fit;
        duel.hint = Foot(ui.Label("", new TextStyle(46, 900) { Lean = .1f, Outline = 7 }, Tint.Gold, 1000, Align.Center), 0, FirstLine);
        duel.hint.Overflow = Overflow.Fit;
        var (bar, fill, lost) = ui.Gauge(760, 34, (Tint.LimeHigh, Tint.Lime));
        lost.Enabled = false;
        (duel.time, duel.calm, duel.urgent) = (fill, fill.Sprite, UiKit.GaugeSprite("late", (Tint.Coral, Tint.CoralDeep), 28));
        bar.SetParent(root, keepWorld: false);
        UiKit.At(bar, .5f, 0, 0, 500);
        duel.seconds = Foot(ui.Label("", new TextStyle(150, 900) { Lean = .2f, Outline = 12 }, Tint.LimeHigh, 300, Align.Center), 0, 720);
        duel.tick = duel.seconds.Owner.Add(new Animator());
        duel.tick.AddState("tick", Move.Scale(1.9f, 1, .3f, Eases.OutCubic));
        for (var i = 0; i < Cards; i++)
        {
            var index = i;
            var card = ui.Picture(BattleLooks.Card("strike"), ArtsCard.Width, ArtsCard.Height);
            duel.edges[i] = ui.Picture(BattleLooks.CardOver(isChosen: true), ArtsCard.Width, ArtsCard.Height);
            UiKit.At(duel.edges[i], .5f, .5f).Owner.SetParent(card.Owner, keepWorld: false);
            duel.wards[i] = ui.Icon("shield", Ward, Tint.White, Tint.Coral);
            UiKit.At(duel.wards[i], .5f, .5f, 0, 56).Owner.SetParent(card.Owner, keepWorld: false);
            duel.names[i] = ArtsCard.NameLabel(ui, card.Owner);
            duel.buttons[i] = ui.Pressable(card);
            // A wrong guess costs more than anything else in a fight.
            duel.buttons[i].isPaying = true;
            duel.buttons[i].AddOnClickEvent(() => duel.Choose(index));
            duel.cards[i] = Foot(card, XOf(i), CardsAt);
            // As wide as its card, so that it stays inside the picture above the outer ones.
            duel.marks[i] = Foot(
                ui.Label("", new TextStyle(36, 900) { Lean = .1f, Outline = 9 }, Tint.LimeHigh, MarkWidth, Align.Center, 160),
                XOf(i),
                CardsAt
            );
            duel.marks[i].Overflow = Overflow.Wrap;
        }
        root.Active = false;
        // Now both cards are turned over where the choice lies.
        duel.rush.onBonusResult += (_, _, _) => duel.group.Alpha = 0;
        // It wakes the hidden choice, so it must live outside of it.
        var opener = parent.Add(duel);
        duel.rush.onStartInputTimer += () =>
        {
            // Whoever is down watches his partner's rush without cards.
            if (!ring.Battle.playerTeam.IsActiveCharaOut)
                opener.Open(
                    castOf(duel.rush.launchTeam!.activeChara.charaMaster),
                    castOf(ring.Battle.enemyTeam.activeChara.charaMaster).Name
                );
        };
        return duel;
    }

    private static float XOf(int place, int places = Cards) => (place - (places - 1) / 2f) * 256;

    private void Open(BattleCast launcher, string opponent)
    {
        group.Owner.Active = true;
        group.Alpha = 0;
        var isWide = SceneView.Of(World).IsWide;
        ground.Sprite = BattleLooks.Ground(isWide);
        var rise =
            rush.isPlayerOffenseGroup ? 0
            : isWide ? TheirsLieHigherInWide
            : TheirsLieHigher;
        group.Owner.Rect.AnchoredPosition = new(0, rise);
        (ground.Owner.Rect.SizeDelta, ground.Owner.Rect.AnchoredPosition) = (
            new(0, GroundHeight + rise),
            new(0, (GroundHeight - rise) / 2)
        );
        (shownSecond, seconds.Content, time.FillAmount, time.Sprite) = (0, "", 1, calm);
        allTime = 0;
        (shownChoice, stayed, waited, isAsked) = (-1, 0, 0, false);
        hands.Forget();
        caption.Color = Color.White;
        caption.Content = Words.Of(World, Kind.BTL, rush.isPlayerOffenseGroup ? 1000 : 1001, opponent);
        var risk = rush.isPlayerOffenseGroup ? Texts.Btl.TheyMayParry : Texts.Btl.YouMayParry;
        var told = UserDataRoot.Instance.localSaveData.toldTips;
        isNew = told.Count(risk.Id, Tellings);
        rule.Content = isNew ? Words.Of(World, risk, opponent) : "";
        // Without it he could only trust his luck.
        hint.Content = rush.watched == null ? "" : World.FindService<LanguageMasterData>()?.Text(Kind.BTL, HabitTexts + launcher.Id) ?? "";
        // What the opponent expects does not always lie in the hand.
        var expected =
            rush is { isPlayerOffenseGroup: true, hasChoice: true }
            && Enumerable.Range(0, Cards).Any(card => rush.CardAt(card) == rush.expectedFinish)
                ? rush.expectedFinish
                : null;
        if (expected != null && told.Count(Texts.Btl.ExpectedWhy.Id, Tellings))
            hint.Content = Words.Of(World, Texts.Btl.ExpectedWhy, opponent);
        var ruleHeight = hint.Content == "" ? FirstLine : FirstLine - LineHeight;
        (rule.Owner.Rect.AnchoredPosition, waiting.Owner.Rect.AnchoredPosition) = (new(0, ruleHeight), new(0, ruleHeight - LineHeight));
        tops =
        [
            .. Enumerable.Range(0, Cards).Select(card => Enumerable.Range(0, Cards).Last(other => rush.CardAt(other) == rush.CardAt(card))),
        ];
        var piles = tops.Distinct().ToArray();
        for (var i = 0; i < Cards; i++)
        {
            var (x, above) = (XOf(Array.IndexOf(piles, tops[i]), piles.Length), tops.Skip(i + 1).Count(top => top == tops[i]));
            cards[i].Owner.Rect.AnchoredPosition = new Vector2(x, CardsAt) + above * inPile;
            // Of two equal cards both are meant.
            var isExpected = expected == rush.CardAt(i);
            var habit = rush.watched?.HabitOf(rush.CardAt(i)) ?? Habit.Unknown;
            marks[i].Enabled = above == 0 && (isExpected || habit != Habit.Unknown);
            (marks[i].Content, marks[i].Color) = habit switch
            {
                Habit.Often => (Words.Of(World, Texts.Btl.EndsOften), Color.Hex(Tint.LimeHigh)),
                Habit.Sometimes => (Words.Of(World, Texts.Btl.EndsSometimes), Color.Hex(Tint.Mist)),
                Habit.Never => (Words.Of(World, Texts.Btl.EndsNever), Color.Hex(Tint.Coral)),
                _ => (Words.Of(World, Texts.Btl.Expected), Color.Hex(Tint.Coral)),
            };
            names[i].Content = launcher.ArtsNames[(int)rush.CardAt(i)];
            names[i].Enabled = above == 0;
            cards[i].Sprite = BattleLooks.Card(BattleLooks.CardKinds[(int)rush.CardAt(i)], ground: hand.Ground);
            // What the words warn of looks like it, and bears the shield of somebody who is on his guard.
            marks[i].Owner.Rect.AnchoredPosition = new(x, CardsAt + (isExpected ? -54 : ArtsCard.Height / 2));
            wards[i].Enabled = above == 0 && isExpected;
            cards[i].Color = isExpected || habit == Habit.Never ? Color.Hex(Warned) : Color.White;
            (cards[i].Transform.LocalScale, edges[i].Enabled) = (Vector3.One, false);
        }
    }

    protected override void OnUpdate()
    {
        if (!group.Owner.Active)
            return;
        // Whoever has given up has nothing left to guess.
        if (battle.currentFlowRole >= FlowRole.Finish)
        {
            group.Owner.Active = false;
            return;
        }
        var delta = World.Clock.Delta;
        var isOpen = rush.isActive && (rush.isInput || rush.selectCardNumber < 0);
        if (rush.isInput && group.Alpha == 0)
        {
            sounds.PlayCommonHudSound(CommonHudCue.RisingRushDisPlayCardSelect);
            // Whoever was still playing his cards has not answered a question that he has not seen.
            foreach (var button in buttons)
                button.Arrive();
        }
        // First the blow, then the cards.
        if (rush.isInput)
            group.Alpha = Math.Min(1, group.Alpha + delta * 8);
        else if (!isOpen && (stayed += delta) > Stays)
            group.Alpha = Math.Max(0, group.Alpha - delta * 4);
        if (!isOpen && group.Alpha == 0)
        {
            group.Owner.Active = false;
            return;
        }
        if (rush.isInput)
        {
            foreach (var (i, top) in tops.Distinct().Index())
                if (InputQueue.Of(World).WasPressed(BattleHands.Cards[i]))
                    Choose(top);
            if (!isAsked)
                WaitForQuiet();
        }
        ShowTime();
        ShowChoice(delta);
    }

    private void Choose(int card)
    {
        if (isAsked)
            rush.SelectCard(card);
    }

    private void WaitForQuiet()
    {
        var delta = World.Clock.UnscaledDelta;
        // Two players must not wait for each other.
        var isSurprised = !battle.isNetwork && !rush.isPlayerOffenseGroup && waited < Surprise;
        hands.Watch(World, isSeen: group.Alpha >= 1 && !isSurprised);
        isAsked = hands.HaveRested || battle.playerTeam.inputSource != null;
        waited += delta;
        if (isAsked)
            sounds.PlayCommonHudSound(CommonHudCue.ArtsBeAvailable);
        else if (!battle.isNetwork && waited < LongestWait)
            rush.patience = Math.Max(rush.patience, 2 * delta);
        for (var i = 0; i < Cards; i++)
            cards[i].Alpha = isAsked ? 1 : BeforeAsked;
    }

    private void ShowTime()
    {
        if (rush.selectCardNumber >= 0)
            return;
        waiting.Enabled = isNew;
        // Patience and time are one to him: whoever thinks sees from the first moment that it runs out.
        var left = Math.Max(0, rush.patience) + rush.inputTimer;
        // AUTO needs no patience.
        allTime = battle.playerTeam.inputSource != null ? ComboModeManager.inputTime : Math.Max(allTime, left);
        time.FillAmount = left / allTime;
        if (!rush.isInput)
            return;
        // Until he is asked, it stands still just above its last second.
        var second = (int)MathF.Ceiling(left - Blink);
        var isLate = second <= LastSeconds;
        if (isLate)
            foreach (var card in cards)
                card.Transform.LocalScale = new(new Vector2(1 + Beat * (1 - (second - left))), 1);
        if (second == shownSecond || second < 1)
            return;
        shownSecond = second;
        seconds.Content = second.ToString();
        (seconds.Color, time.Sprite) = (Color.Hex(isLate ? Tint.Coral : Tint.LimeHigh), isLate ? urgent : calm);
        seconds.Transform.LocalScale = new(new Vector2(isLate ? 1 : CalmScale), 1);
        if (!isLate)
            return;
        tick.Play("tick");
        sounds.PlayCommonHudSound(CommonHudCue.RisingRushCountDown_3 + (LastSeconds - second));
    }

    private void ShowChoice(float delta)
    {
        var choice = rush.selectCardNumber < 0 ? -1 : tops[rush.selectCardNumber];
        if (choice != shownChoice && choice >= 0)
        {
            shownChoice = choice;
            // When nobody has chosen, the time has.
            var isTimeUp = rush.inputTimer <= 0;
            caption.Content = Words.Of(World, isTimeUp ? Texts.Btl.CardOfTime : Texts.Btl.CardChosen, names[choice].Content);
            caption.Color = Color.Hex(isTimeUp ? Tint.Coral : Tint.White);
            seconds.Content = isTimeUp ? "0" : "";
            stayed = isTimeUp ? -Stays : 0;
            edges[choice].Enabled = true;
            sounds.PlayCommonHudSound(CommonHudCue.RisingRushCardSelect);
            if (isTimeUp)
                sounds.PlayCommonHudSound(CommonHudCue.RisingRushCountDown_0);
        }
        if (choice < 0)
            return;
        var share = 1 - MathF.Exp(-14 * delta);
        for (var i = 0; i < Cards; i++)
        {
            cards[i].Alpha += ((tops[i] == choice ? 1 : .25f) - cards[i].Alpha) * share;
            cards[i].Transform.LocalScale = Vector3.Lerp(
                cards[i].Transform.LocalScale,
                new(new Vector2(tops[i] == choice ? ChosenScale : .9f), 1),
                share
            );
        }
    }
}
