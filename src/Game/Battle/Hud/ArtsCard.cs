/*
 * Draws one slot of the hand and passes clicks on it to the caller. Show has to be called from
 * outside as time goes on: it reads the hand, and paints, shades and moves the card. Leave must
 * come before the Show that sees the slot emptied or refilled, because it copies the face that is
 * still there; Come must precede the Show that first draws the new card, as it sets where that
 * card starts. The component sits on the card itself, while the empty place, the leaving picture
 * and the slot's seal hang from the root and outlast it.
 */
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>
/// One slot of the hand. The dark part of a card shows how much energy is missing, and an empty slot fills until its next
/// card comes.
/// </summary>
public sealed class ArtsCard : Component, IPressHandler
{
    public const int Width = 250,
        Height = 308;
    private const int MostShownCost = 99;
    /// <summary>
    /// The easing only comes nearer to 1 and would not reach it, so from here on the card counts as
    /// arrived, after about .38 seconds.
    /// </summary>
    private const float Arrived = .995f;
    private static readonly (Vector2, float) below = (new(0, -340), 1);
    /// <summary>
    /// The deck index -1 belongs to no card, so whatever comes after an empty slot counts as new.
    /// </summary>
    private static readonly (int, ArtsType, bool, Sprite?) nothing = (-1, ArtsType._Invalid, true, null);

    private readonly TeamManager team;
    private readonly Action<int> onPress;
    /// <summary>
    /// The constructor leaves these null. Build, the only caller of it, fills them before it hands
    /// the card out.
    /// </summary>
    private SceneObject card = null!,
        order = null!,
        tag = null!;
    private Image face = null!,
        shade = null!,
        seal = null!,
        edge = null!,
        coming = null!,
        ability = null!,
        attached = null!,
        shut = null!,
        leaving = null!;
    private readonly Image[] lights = new Image[BattleLooks.LightLayers];
    private Text name = null!,
        cost = null!,
        place = null!;
    private Animator spark = null!,
        exit = null!;
    private PennantSign pennant = null!;
    private SealTime sealTime,
        slotSealTime;
    private Vector2 home;

    /// <summary>Where a new card comes from, and how large it is there.</summary>
    private (Vector2 Way, float Size) origin = below;
    /// <summary>
    /// What the face shows now. The deck index tells apart two cards of the same type that follow
    /// each other.
    /// </summary>
    private (int Deck, ArtsType Type, bool IsOpened, Sprite? Ground) drawn = nothing;
    private float rise;

    private ArtsCard(TeamManager team, int slot, Action<int> onPress) => (this.team, Slot, this.onPress) = (team, slot, onPress);

    public static ArtsCard Build(UiKit ui, TeamManager team, int slot, Action<int> onPress)
    {
        var root = ui.Node("card", Width, Height);
        var shown = new ArtsCard(team, slot, onPress);
        Put(ui.Picture(BattleLooks.CardPlace(isComing: false), Width, Height), root, 0, 0);
        shown.coming = Put(ui.Picture(BattleLooks.CardPlace(isComing: true), Width, Height), root, 0, 0);
        shown.coming.Type = ImageType.Filled;
        shown.coming.FillMethod = FillMethod.Vertical;
        shown.coming.FillAmount = 0;

        shown.face = Put(ui.Picture(BattleLooks.Card("strike"), Width, Height), root, 0, 0);
        shown.card = shown.face.Owner;
        for (var layer = 0; layer < BattleLooks.LightLayers; layer++)
        {
            shown.lights[layer] = Put(ui.Picture(BattleLooks.CardLight(layer, Tint.Gold), Width, Height), shown.card, 0, 0);
            shown.lights[layer].Enabled = false;
        }
        shown.shade = Put(ui.Picture(BattleLooks.CardOver(isChosen: false), Width, Height), shown.card, 0, 0);
        shown.shade.Type = ImageType.Filled;
        shown.shade.FillMethod = FillMethod.Vertical;
        shown.shade.FillsBackwards = true;
        shown.edge = Put(ui.Picture(BattleLooks.CardOver(isChosen: true), Width, Height), shown.card, 0, 0);
        shown.seal = ui.Picture(BattleLooks.Lock(140), 140, 140);
        UiKit.At(shown.seal, .5f, .58f).Owner.SetParent(shown.card);
        shown.name = NameLabel(ui, shown.card);
        shown.cost = ui.Label("", new TextStyle(48, 900) { Lean = .1f }, width: 90, align: Align.Center);
        shown.tag = Put(ui.Picture(BattleLooks.CostTag, 100, 66), shown.card, 3, -8).Owner;
        UiKit.At(shown.cost, .5f, .5f).Owner.SetParent(shown.tag);
        shown.pennant = PennantSign.Build(ui, 66, new TextStyle(30, 900) { Outline = 4 });
        UiKit.TopLeft(shown.pennant, 182, 48).SetParent(shown.card);
        shown.ability = Put(ui.Picture(BattleLooks.ArtsAbility(ArtsAbilityIconType.Buff), 56, 56), shown.card, 16, 62);
        shown.attached = Put(ui.Picture(BattleLooks.ArtsAbility(ArtsAbilityIconType.Support), 72, 72), shown.card, 12, 168);
        shown.place = ui.Label("", new TextStyle(44, 900), Tint.Ink, 60, Align.Center);
        shown.order = Put(ui.Picture(BattleLooks.CardOrder, 62, 62), shown.card, 178, -22).Owner;
        UiKit.At(shown.place, .5f, .5f).Owner.SetParent(shown.order);
        PutKey(ui, shown.card, slot);
        ui.Pressable(shown.face);
        // A picture of its own on the root, so the old card can still fly away while the real one
        // is hidden or already shows its successor.
        shown.leaving = Put(ui.Picture(BattleLooks.Card("strike"), Width, Height), root, 0, 0);
        shown.leaving.Owner.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false });
        shown.exit = shown.leaving.Owner.Add(new Animator());
        // Both move the same picture, so each also undoes the other's size or turn.
        shown.exit.AddState(
            "go",
            Move.Scale(1, 1.16f, .26f)
                .With(Move.Turn(0, 0, .26f))
                .With(Move.Slide(default, new(0, 190), .26f))
                .With(Move.Fade(1, 0, .26f, Eases.InCubic))
        );
        shown.exit.AddState(
            "fall",
            Move.Turn(0, -22, .5f, Eases.InCubic)
                .With(Move.Scale(1, 1, .5f))
                .With(Move.Slide(default, new(0, -280), .5f, Eases.InCubic))
                .With(Move.Fade(1, 0, .5f, Eases.InCubic))
        );
        shown.exit.Bind();
        // Hangs from the root and comes after the card, so it covers the slot whether or not a
        // card is in it.
        shown.shut = Put(ui.Picture(BattleLooks.CardOver(isChosen: false), Width, Height), root, 0, 0);
        shown.shut.Type = ImageType.Filled;
        shown.shut.FillMethod = FillMethod.Vertical;
        UiKit.At(ui.Picture(BattleLooks.Lock(140, Tint.Gold), 140, 140), .5f, .58f).Owner.SetParent(shown.shut.Owner);
        var light = ui.Node("pennant", 66, 66, UiKit.At(ui.Picture(BattleLooks.CardSign, 66, 66), .5f, .5f));
        light.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false });
        UiKit.At(light, .5f, .62f).SetParent(root);
        shown.spark = light.Add(new Animator());
        shown.spark.AddState(
            "flash",
            Move.Scale(1, 3.4f, .4f).With(Move.Slide(default, new(0, 130), .4f)).With(Move.Fade(1, 0, .4f, Eases.InCubic))
        );
        // Read before anything has moved the card. Show adds its offsets to this, so they don't
        // pile up.
        shown.home = shown.card.Rect.AnchoredPosition;
        // The card is also the owner of the pressable face, so its clicks arrive at this
        // component.
        return shown.card.Add(shown);

        static T Put<T>(T element, SceneObject parent, float x, float y)
            where T : Graphic
        {
            UiKit.TopLeft(element, x, y).SetParent(parent);
            return element;
        }
    }

    /// <summary>In the dark strip at a card's foot.</summary>
    public static Text NameLabel(UiKit ui, SceneObject card)
    {
        var name = ui.Label("", new TextStyle(32, 800), width: 186, align: Align.Center);
        name.Overflow = Overflow.Fit;
        UiKit.TopLeft(name, 22, 246).SetParent(card);
        return name;
    }

    /// <summary>What plays the card, across its lower edge.</summary>
    public static void PutKey(UiKit ui, SceneObject card, int slot) =>
        UiKit.TopLeft(KeyCap.Build(ui, BattleHands.Cards[slot]), (Width - KeyCap.Size) / 2f, Height - 26).SetParent(card);

    public SceneObject Place => card.Parent!;
    public int Slot { get; }

    /// <summary>
    /// Passes the slot on without asking CanBePlayed; the receiver decides what a click means.
    /// </summary>
    public void OnPointerClick(PointerEvent pointer) => onPress(Slot);

    /// <summary>A card has been drawn.</summary>
    /// <param name="next">The next card, if it could be seen: the card grows from there.</param>
    public void Come(SceneObject? next) =>
        origin = next == null ? below : (next.Rect.Area.Center - Place.Rect.Area.Center, next.Rect.Width / Width);

    /// <summary>The card has brought a pennant.</summary>
    public void Flash() => spark.Play("flash");

    /// <summary>A played card flies up; a lost one falls.</summary>
    public void Leave(bool isPlayed)
    {
        // Without a card there is no face to send off.
        if (!card.Active)
            return;
        leaving.Sprite = face.Sprite;
        leaving.Color = Color.Hex(isPlayed ? Tint.White : Tint.Mist);
        exit.Play(isPlayed ? "go" : "fall");
        // Hides the card and forgets it. The next Show draws whatever is held as a new card.
        Clear();
    }

    /// <summary>
    /// Keeps the origin, so a Come that was called while the slot was empty still holds for the
    /// next card.
    /// </summary>
    private void Clear()
    {
        card.Active = false;
        (drawn, rise) = (nothing, 0);
    }

    /// <summary>
    /// Answers from what the last Show painted, not from the hand itself. A card that is already
    /// chosen has no shade and therefore counts as well.
    /// </summary>
    public bool CanBePlayed => card.Active && !shade.Enabled && !shut.Owner.Active;

    /// <summary>
    /// Capped for display only; the shade in Show works with the full price.
    /// </summary>
    public static string CostOf(TeamManager team, ArtsType type) => Counts.Of(Math.Min(team.status.GetArtsCost(type), MostShownCost));

    /// <summary>The sign of what else a card does.</summary>
    public static ArtsAbilityIconType SignOf(TeamManager team, ArtsType type) =>
        type switch
        {
            ArtsType.Special => team.status.activeCharaStatusRef.specialArtsAbilityIconType,
            ArtsType.Extra => team.status.activeCharaStatusRef.extraArtsAbilityIconType,
            _ => ArtsAbilityIconType.None,
        };

    /// <param name="arts">Names of the active fighter's arts.</param>
    public void Show(IReadOnlyList<string> arts, CardSleeves sleeves, float delta)
    {
        var held = team.status.hand.GetArtsCardHand(Slot);
        var kind = BattleLooks.KindOf(held.type);
        // Also guards the name lookup below: a type without an index, or beyond the given names,
        // is treated as an empty slot.
        var isThere = kind >= 0 && kind < arts.Count;
        // Only the slot that gets the next card fills; other empty ones stay at zero.
        var share = !isThere && team.status.hand.nextArtsCardSlot == Slot ? team.status.hand.artsDrawRate : 0;
        // Runs before the return for an empty slot, so the seal is kept up to date there too.
        ShowSlotSeal(CutIn.Delta(team.battle, World));
        // Falls at once but rises smoothly. The exponential makes the speed independent of the
        // frame rate: at 60 frames a second each step covers about an eighth of the rest.
        coming.FillAmount =
            share < coming.FillAmount ? share : coming.FillAmount + (share - coming.FillAmount) * (1 - MathF.Exp(-8 * delta));
        if (!isThere)
        {
            Clear();
            return;
        }
        card.Active = true;
        // A card may also change its type.
        (int Deck, ArtsType Type, bool IsOpened, Sprite? Ground) now = (
            held.indexInDeck,
            held.type,
            held.isOpened,
            sleeves.Of(team, held.type)
        );
        // True also when a held card is opened, or changes type or ground. It is then painted
        // again and rises anew.
        var isNew = drawn != now;
        var light = held.isOpened ? BattleLooks.LightOf(held.type) : null;
        if (isNew)
        {
            drawn = now;
            (rise, order.Active) = (0, false);
            // A closed card shows its back, and its name, cost, pennant and ability sign are held
            // back until it is opened.
            face.Sprite = held.isOpened ? BattleLooks.Card(BattleLooks.NameOf(held.type), ground: now.Ground) : BattleLooks.CardBack;
            name.Owner.Active = tag.Active = held.isOpened;
            edge.Sprite = BattleLooks.CardOver(isChosen: true, color: light ?? Tint.Lime);
        }
        Write(name, arts[kind]);
        pennant.Show(held.isOpened ? held.risingRushBall : -1, isNew);
        ability.ShowAbility(held.isOpened ? SignOf(team, held.type) : ArtsAbilityIconType.None);
        attached.ShowAbility((ArtsAbilityIconType)held.subcategory);
        seal.Enabled = held.stateFlag.HasFlag(SArtsCardHand.StateFlag.Sealed);
        var sealLeft = sealTime.Left(seal.Enabled, held.elapsedTimeCount, held.timeCount, CutIn.Delta(team.battle, World));
        var price = team.status.GetArtsCost(held.type);
        Write(cost, CostOf(team, held.type));

        // The position in the order of reserved cards, or -1 if this one isn't chosen. Shown from
        // 1.
        var chosen = team.arts.reservedInfo.FindIndex(r => r.slotIndex == Slot);
        edge.Enabled = order.Active = chosen >= 0;
        if (chosen >= 0)
            Write(place, Counts.Of(chosen + 1));
        // The share of missing energy is dark, or of a sealed card's remaining time.
        var missing =
            chosen >= 0 || shut.Owner.Active || team.arts.CanReserveSlot(Slot) ? 0
            : seal.Enabled ? sealLeft
            : price > team.status.gauges.availableEnergy ? 1 - Math.Max(0, team.status.gauges.availableEnergy) / price
            : 1;
        // A knocked out fighter can't play cards.
        if (team.status.activeCharaVarStatusRef.isDead)
            missing = 1;
        (shade.Enabled, shade.FillAmount) = (missing > 0, Math.Max(missing, .12f));
        cost.Color = Color.Hex(missing > 0 ? Tint.Mist : Tint.White);

        // Cards with a light of their own can be lost, so they shine until they are chosen.
        foreach (var (layer, shine) in lights.Index())
        {
            // Being enabled implies a light, which is why its value can be read below without
            // another check.
            shine.Enabled = light != null && chosen < 0;
            if (!shine.Enabled)
                continue;
            shine.Sprite = BattleLooks.CardLight(layer, light!.Value);
            // Swings between .2 and 1, each layer one radian behind the one before it, so the
            // light seems to travel.
            shine.Alpha = .6f + .4f * MathF.Sin((float)(World.Clock.Time % 100) * 5 - layer);
        }
        if (rise < 1)
        {
            rise += (1 - rise) * (1 - MathF.Exp(-14 * delta));
            // The origin goes back to the default, so a later card without a Come rises from
            // below.
            if (rise > Arrived)
                (rise, origin) = (1, below);
            card.Transform.LocalScale = new(new Vector2(float.Lerp(origin.Size, 1, rise)), 1);
        }
        // A chosen card stands out.
        card.Rect.AnchoredPosition = home + (1 - rise) * origin.Way + new Vector2(0, chosen >= 0 ? 34 : 0);
    }

    /// <summary>The seal covers the slot's card, and empties until the slot is free.</summary>
    private void ShowSlotSeal(float delta)
    {
        // Null while the slot is free, which hides the cover and passes zero times.
        var seal = team.status.hand.SealOfSlot(Slot);
        shut.Owner.Active = seal != null;
        shut.FillAmount = slotSealTime.Left(seal != null, seal?.elapsedTimeCount ?? 0, seal?.timeCount ?? 0, delta);
    }

    private static void Write(Text text, string content)
    {
        // Show runs again and again, so a text is assigned only when it differs.
        if (text.Content != content)
            text.Content = content;
    }
}
