using Vortan.Battle.Teams;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>Energy, the chance to evade, and the four cards of the hand.</summary>
public sealed class ArtsPanel : Component
{
    private const int Hand = 4, Blocks = 10;

    private sealed class Card(SceneObject root, Image face, Image shade, Image edge, Text name, Text cost, float y)
    {
        public readonly SceneObject Root = root;
        public readonly Image Face = face, Shade = shade, Edge = edge;
        public readonly Text Name = name, Cost = cost;
        public readonly float Y = y;
        public int Deck = -1;
        public float Rise;
    }

    private readonly TeamManager team;
    private readonly Func<BattleCast> active;
    private readonly Card[] cards = new Card[Hand];
    private Image energy = null!, vanish = null!;
    private Text amount = null!, evadeWord = null!;
    private int shownEnergy = -1;

    private ArtsPanel(TeamManager team, Func<BattleCast> active) => (this.team, this.active) = (team, active);

    public static ArtsPanel Build(UiKit ui, TeamManager team, Func<BattleCast> active, Action<int> onCard)
    {
        var root = ui.Node("arts", 1080, 520);
        var panel = new ArtsPanel(team, active);
        void Put(Element element, float x, float y) { UiKit.TopLeft(element, x, y); element.Object.SetParent(root, keepWorld: false); }

        // The panel's top is at 1400 of the whole picture.
        Put(ui.Icon("bolt", 62, Tint.Gold), 31, 65);
        var (bar, fill, lost) = ui.Gauge(800, 60, (0xFFF3A0, 0xFFB414));
        lost.Enabled = false;
        panel.energy = fill;
        for (var i = 1; i < Blocks; i++)
        {
            var line = ui.Picture(Surfaces.Paint("energy line", 14, 46, default, 2, (p, r) => { using var slat = Shapes.Slat(r, 1); p.Fill(slat, Tint.Night900, .8f); }));
            UiKit.TopLeft(line, 6 + (800 - 24) * i / (float)Blocks, 7).SetParent(bar, keepWorld: false);
        }
        Put(bar, 92, 66);
        panel.amount = ui.Label("50", new TextStyle(76, 900) { Lean = .2f, Spacing = -.02f, Outline = 6 }, width: 150, align: Align.Center);
        Put(panel.amount, 912, 46);
        var (evade, evadeFill, evadeLost) = ui.Gauge(300, 26, (0xB8FFF8, Tint.Aqua));
        evadeLost.Enabled = false;
        panel.vanish = evadeFill;
        Put(evade, 580, 32);
        panel.evadeWord = ui.Label(ui.Of(Kind.BTL, 9111), new TextStyle(28, 800) { Outline = 4 }, width: 100);
        Put(panel.evadeWord, 484, 26);

        for (var slot = 0; slot < Hand; slot++)
        {
            var index = slot;
            var face = ui.Picture(BattleLooks.Card("strike"), 250, 308);
            var shade = Over(BattleLooks.CardOver(isChosen: false));
            var edge = Over(BattleLooks.CardOver(isChosen: true));
            var name = ui.Label("", new TextStyle(32, 800), width: 186, align: Align.Center);
            name.Overflow = Overflow.Fit;
            UiKit.TopLeft(name, 22, 246).SetParent(face.Owner, keepWorld: false);
            var cost = ui.Label("", new TextStyle(48, 900) { Lean = .1f }, width: 90, align: Align.Center);
            var tag = ui.Picture(BattleLooks.CostTag, 100, 66);
            UiKit.At(cost, .5f, .5f).Owner.SetParent(tag.Owner, keepWorld: false);
            UiKit.TopLeft(tag, 3, -8).SetParent(face.Owner, keepWorld: false);
            var y = slot == 0 ? 140 : 166;
            Put(face, 30 + slot * 256, y);
            ui.Pressable(face).AddOnClickEvent(() => onCard(index));
            panel.cards[slot] = new Card(face.Owner, face, shade, edge, name, cost, face.Owner.Rect.AnchoredPosition.Y);

            Image Over(Sprite sprite)
            {
                var over = ui.Picture(sprite, 250, 308);
                UiKit.TopLeft(over, 0, 0).SetParent(face.Owner, keepWorld: false);
                return over;
            }
        }
        return root.Add(panel);
    }

    protected override void OnUpdate()
    {
        var state = team.status.varTeamStatus;
        energy.FillAmount = state.energy / Math.Max(1, team.status.revisedTeamStatus.energyMax);
        vanish.FillAmount = state.vanish / 100;
        vanish.Color = team.status.CanSpendVanish() ? Color.White : Color.Hex(0x7E98B0);
        // The moment in which a step aside pays.
        var isWarned = team.OpponentTeam.status.currentConditionFlag.Has(Vortan.Battle.Btl.Condition.AttackWarning) && team.status.CanSpendVanish();
        evadeWord.Color = Color.Hex(isWarned ? Tint.Lime : Tint.White);
        evadeWord.Transform.LocalScale = new(new Vector2(isWarned ? 1.3f + .1f * MathF.Sin((float)(World.Clock.Time % 10) * 24) : 1), 1);
        if (shownEnergy != (int)state.energy) amount.Content = (shownEnergy = (int)state.energy).ToString();
        for (var slot = 0; slot < Hand; slot++) Show(cards[slot], slot);
    }

    private void Show(Card shown, int slot)
    {
        var card = team.status.GetArtsCardHand(slot);
        var isThere = card.type is >= ArtsType.Strike and <= ArtsType.Extra;
        if (shown.Root.Active != isThere) shown.Root.Active = isThere;
        if (!isThere) { (shown.Deck, shown.Rise) = (-1, 0); return; }
        if (shown.Deck != card.indexInDeck)
        {
            (shown.Deck, shown.Rise) = (card.indexInDeck, 0);
            shown.Face.Sprite = BattleLooks.Card(BattleLooks.CardKinds[(int)card.type]);
        }
        var name = active().ArtsNames[(int)card.type];
        if (shown.Name.Content != name) shown.Name.Content = name;
        var cost = Count(team.status.GetArtsCost(card.type));
        if (shown.Cost.Content != cost) shown.Cost.Content = cost;
        var isReserved = false;
        foreach (var reserved in team.arts.reservedInfo) isReserved |= reserved.slotIndex == slot;
        shown.Edge.Enabled = isReserved;
        shown.Shade.Enabled = !isReserved && !team.arts.CanReserveSlot(slot);
        // A new card comes up from below; a chosen one stands out.
        shown.Rise += (1 - shown.Rise) * (1 - MathF.Exp(-14 * World.Clock.Delta));
        var place = shown.Root.Rect.AnchoredPosition;
        shown.Root.Rect.AnchoredPosition = place with { Y = shown.Y - (1 - shown.Rise) * 340 + (isReserved ? 34 : 0) };
    }

    private static readonly string[] counts = [.. Enumerable.Range(0, 200).Select(n => n.ToString())];
    private static string Count(int n) => counts[Math.Clamp(n, 0, counts.Length - 1)];
}
