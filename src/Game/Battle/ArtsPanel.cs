using Vortan.Assets;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Data.Rules;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle;

/// <summary>Energy, the chance to evade, and the four cards of the hand.</summary>
public sealed class ArtsPanel : Component
{
    private const int Hand = 4,
        Blocks = 10;
    private const float Flashes = .45f,
        Half = .5f,
        Quarter = .25f;

    private readonly TeamManager team;
    private readonly BattleHudSoundPlayer sounds;
    private readonly Func<BattleCast> active;
    private readonly PlayerWishes wishes;
    private readonly ArtsCard[] cards = new ArtsCard[Hand];
    private Image energy = null!,
        vanish = null!;
    private Text amount = null!,
        evadeWord = null!;
    private int shownEnergy = -1;
    private float lack;
    private bool canPlay = true;

    /// <summary>Where the parts are, for whoever explains them.</summary>
    public required SceneObject Energy { get; init; }
    public required SceneObject Evade { get; init; }
    public required SceneObject Cards { get; init; }

    /// <summary>The first card of this kind, while there is one.</summary>
    public SceneObject? PlaceOf(ArtsType type) =>
        Enumerable
            .Range(0, Hand)
            .Where(slot => team.status.GetArtsCardHand(slot).type == type)
            .Select(slot => cards[slot].Owner)
            .FirstOrDefault();

    /// <summary>What the player has chosen for his cards, wherever they are shown.</summary>
    public Sprite? Ground => cards[0].Ground;

    /// <summary>The card that a touch beside all cards is nearest to.</summary>
    public int SlotAt(Vector2 place) => Enumerable.Range(0, Hand).MinBy(slot => MathF.Abs(cards[slot].Place.Rect.Area.Center.X - place.X));

    private ArtsPanel(TeamManager team, BattleHudSoundPlayer sounds, Func<BattleCast> active, PlayerWishes wishes) =>
        (this.team, this.sounds, this.active, this.wishes) = (team, sounds, active, wishes);

    public static ArtsPanel Build(UiKit ui, TeamManager team, BattleHudSoundPlayer sounds, Func<BattleCast> active, PlayerWishes wishes)
    {
        var root = ui.Node("arts", 1080, 520);
        SceneObject Area(string name, float width, float height, float x, float y) => UiKit.TopLeft(ui.Node(name, width, height), x, y);
        var panel = new ArtsPanel(team, sounds, active, wishes)
        {
            Energy = Area("energy", 1030, 80, 25, 56),
            Evade = Area("evade", 410, 50, 476, 18),
            Cards = Area("cards", 1040, 350, 20, 140),
        };
        foreach (var area in new[] { panel.Energy, panel.Evade, panel.Cards })
            area.SetParent(root, keepWorld: false);
        void Put(Element element, float x, float y)
        {
            UiKit.TopLeft(element, x, y);
            element.Object.SetParent(root, keepWorld: false);
        }

        // The panel's top is at 1400 of the whole picture.
        Put(ui.Icon("bolt", 62, Tint.Gold), 31, 65);
        var (bar, fill, lost) = ui.Gauge(800, 60, (0xFFF3A0, 0xFFB414));
        lost.Enabled = false;
        panel.energy = fill;
        for (var i = 1; i < Blocks; i++)
        {
            var line = ui.Picture(
                Surfaces.Paint(
                    "energy line",
                    14,
                    46,
                    default,
                    2,
                    (p, r) =>
                    {
                        using var slat = Shapes.Slat(r, 1);
                        p.Fill(slat, Tint.Night900, .8f);
                    }
                )
            );
            UiKit.TopLeft(line, 6 + (800 - 24) * i / (float)Blocks, 7).SetParent(bar, keepWorld: false);
        }
        Put(bar, 92, 66);
        panel.amount = ui.Label(
            "50",
            new TextStyle(76, 900)
            {
                Lean = .2f,
                Spacing = -.02f,
                Outline = 6,
            },
            width: 150,
            align: Align.Center
        );
        Put(panel.amount, 912, 46);
        var (evade, evadeFill, evadeLost) = ui.Gauge(300, 26, (0xB8FFF8, Tint.Aqua));
        evadeLost.Enabled = false;
        panel.vanish = evadeFill;
        Put(evade, 580, 32);
        panel.evadeWord = ui.Label(Texts.Btl.Evade, new TextStyle(28, 800) { Outline = 4 }, width: 100);
        Put(panel.evadeWord, 484, 26);
        var next = NextCard.Build(ui, team);
        UiKit.TopLeft(next, 258, -24).SetParent(root, keepWorld: false);
        for (var slot = 0; slot < Hand; slot++)
        {
            panel.cards[slot] = ArtsCard.Build(ui, team, slot, wishes.PlayCard);
            Put(panel.cards[slot].Place, 30 + slot * 256, slot == 0 ? 140 : 166);
        }
        team.status.onGetRisingRushBall += (_, slot) =>
        {
            if (slot >= 0 && !team.battle.isRestoring)
                panel.cards[slot].Flash();
        };
        // A pennant that an ability gives may lie on a card already. Then it comes from there.
        team.status.onLoseRisingRushBall += slot =>
        {
            if (!team.battle.isRestoring)
                panel.cards[slot].Flash();
        };
        team.status.onConsumeArtsCard += slot => panel.Leave(slot, isPlayed: true);
        team.status.onDisposeArtsCard += slot => panel.Leave(slot, isPlayed: false);
        return root.Add(panel);
    }

    private void Leave(int slot, bool isPlayed)
    {
        if (!team.battle.isRestoring)
            cards[slot].Leave(isPlayed);
    }

    /// <summary>Shows why a card does not go.</summary>
    public void Refuse(int slot)
    {
        cards[slot].Place.Get<HeadShake>()!.Play();
        var card = team.status.GetArtsCardHand(slot);
        if (card.type != ArtsType._Invalid && !team.status.CanReserveEnergy(team.status.GetArtsCost(card.type)))
            lack = Flashes;
    }

    protected override void OnStart() => Run(WearFaces());

    private IEnumerator WearFaces()
    {
        if (
            !UserDataRoot.IsExist
            || ArtsCardSleeveFunction.CreateSleeveDataList(ArtsCardSleeveFunction.Chosen)?.Picture is not { } picture
            || picture == PictureKey.None
        )
            yield break;
        var loading = AssetLoader.Take<Sprite>(picture);
        yield return loading;
        foreach (var card in cards)
            card.Ground = loading.Result;
    }

    protected override void OnUpdate()
    {
        var state = team.status.varTeamStatus;
        var delta = World.Clock.Delta;
        var share = state.energy / Math.Max(1, team.status.revisedTeamStatus.energyMax);
        // Spent at once, recovered in one flow instead of in steps.
        energy.FillAmount =
            share < energy.FillAmount ? share : energy.FillAmount + (share - energy.FillAmount) * (1 - MathF.Exp(-8 * delta));
        lack = Math.Max(0, lack - delta);
        var isLacking = lack > 0 && lack % .15f > .05f;
        energy.Color = Color.Hex(
            isLacking ? Tint.Coral
            : share <= Quarter ? 0xFF9A70
            : share <= Half ? 0xFFDFA8
            : Tint.White
        );
        amount.Color = isLacking ? Color.Hex(Tint.Coral) : Color.White;
        vanish.FillAmount = state.vanish / 100;
        vanish.Color = team.status.CanSpendVanish() ? Color.White : Color.Hex(0x7E98B0);
        if (shownEnergy != (int)state.energy)
            amount.Content = Counts.Of(shownEnergy = (int)state.energy);
        var arts = active().ArtsNames;
        var couldPlay = canPlay;
        canPlay = false;
        foreach (var card in cards)
        {
            card.Show(arts, wishes.IsAwaited(card.Slot), delta);
            canPlay |= card.CanBePlayed;
        }
        if (canPlay && !couldPlay && team.battle.currentFlowRole == FlowRole.Round)
            sounds.PlayCommonHudSound(CommonHudCue.ArtsBeAvailable);
    }
}
