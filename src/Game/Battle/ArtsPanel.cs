/*
 * Builds the lower battle display of one team and keeps it in step with the team's state. Build
 * creates the panel, fills its pictures and cards, and subscribes to the team's events, which make
 * single cards flash or leave. OnUpdate then reads energy, evasion and the playable state anew in
 * each frame, so those need no events. While the battle is restoring, the events change nothing on
 * the cards.
 */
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

    /// <summary>Seconds that the full gauge of steps aside is seen.</summary>
    private const float FullStays = 2;
    private const float Half = .5f,
        Quarter = .25f;

    private readonly TeamManager team;
    private readonly BattleHudSoundPlayer sounds;
    private readonly Func<BattleCast> active;
    private readonly CardSleeves sleeves;
    private readonly ArtsCard[] cards = new ArtsCard[Hand];
    /// <summary>
    /// Empty until Build fills them. OnUpdate uses them unchecked, so they have to be set before
    /// the panel is added to its root.
    /// </summary>
    private Image energy = null!,
        vanish = null!;
    private Text amount = null!,
        evadeWord = null!;
    /// <summary>
    /// Differs from any amount of 0 or more, so the first update writes the number.
    /// </summary>
    private int shownEnergy = -1;
    /// <summary>
    /// Starts at the limit, so that a gauge which is full and unchanged from the beginning stays
    /// hidden.
    /// </summary>
    private float sinceFull = FullStays;
    /// <summary>
    /// Starts true, so that cards playable in the very first update do not sound as if they had
    /// just become so.
    /// </summary>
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

    private ArtsPanel(TeamManager team, BattleHudSoundPlayer sounds, Func<BattleCast> active, CardSleeves sleeves) =>
        (this.team, this.sounds, this.active, this.sleeves) = (team, sounds, active, sleeves);

    public static ArtsPanel Build(
        UiKit ui,
        TeamManager team,
        BattleHudSoundPlayer sounds,
        Func<BattleCast> active,
        CardSleeves sleeves,
        Action<int> play
    )
    {
        var root = ui.Node("arts", 1080, 520);
        SceneObject Area(string name, float width, float height, float x, float y) => UiKit.TopLeft(ui.Node(name, width, height), x, y);
        var panel = new ArtsPanel(team, sounds, active, sleeves)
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
            // Ten blocks need nine lines, hence the start at 1. They stand 77.6 apart, (800 - 24)
            // / 10, from 83.6 for the first to 704.4 for the last.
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
        UiKit.TopLeft(evade, 104, 14).SetParent(panel.Evade, keepWorld: false);
        panel.evadeWord = ui.Label(Texts.Btl.Evade, new TextStyle(28, 800) { Outline = 4 }, width: 100);
        UiKit.TopLeft(panel.evadeWord, 8, 8).SetParent(panel.Evade, keepWorld: false);
        // ShowVanish fetches this group without a null check and fades it in from 0.
        panel.Evade.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false });
        var next = NextCard.Build(ui, team);
        UiKit.TopLeft(next, 258, -24).SetParent(root, keepWorld: false);
        for (var slot = 0; slot < Hand; slot++)
        {
            panel.cards[slot] = ArtsCard.Build(ui, team, slot, play);
            // Cards stand 256 apart, at 30, 286, 542 and 798. The first sits 26 higher than the
            // rest.
            Put(panel.cards[slot].Place, 30 + slot * 256, slot == 0 ? 140 : 166);
        }
        team.status.onGetRisingRushBall += (_, slot) =>
        {
            // The slot can be negative here, which would be no valid index into the cards.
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

    /// <summary>It is there from its first change on, and leaves when it has been full for a while.</summary>
    private void ShowVanish(float fill, float delta)
    {
        // The old fill must be compared before it is overwritten below. Any change, or a gauge
        // that is not full, starts the wait again, and the time counts only during a round, so the
        // gauge does not vanish in a break.
        if (fill != vanish.FillAmount || fill < 1)
            sinceFull = 0;
        else if (team.battle.currentFlowRole == FlowRole.Round)
            sinceFull += delta;
        vanish.FillAmount = fill;
        var group = Evade.Get<CanvasGroup>()!;
        // Fades in within an eighth of a second and out within a quarter, as the rates are 8 and 4
        // per second.
        group.Alpha = Math.Clamp(group.Alpha + (sinceFull < FullStays ? 8 : -4) * delta, 0, 1);
    }

    protected override void OnUpdate()
    {
        var state = team.status.varTeamStatus;
        var delta = World.Clock.Delta;
        // The lower bound of 1 keeps a maximum of 0 from dividing by zero.
        var share = state.energy / Math.Max(1, team.status.revisedTeamStatus.energyMax);
        // Spent at once, recovered in one flow instead of in steps.
        energy.FillAmount =
            share < energy.FillAmount ? share : energy.FillAmount + (share - energy.FillAmount) * (1 - MathF.Exp(-8 * delta));
        // The colour follows the real share and not the gliding bar, so it changes before the bar
        // has caught up. The limits belong to the lower step: 50 of 200 is exactly a quarter and
        // takes the first colour.
        energy.Color = Color.Hex(
            share <= Quarter ? 0xFF9A70
            : share <= Half ? 0xFFDFA8
            : Tint.White
        );
        ShowVanish(state.vanish / 100, delta);
        vanish.Color = team.status.CanSpendVanish() ? Color.White : Color.Hex(0x7E98B0);
        // The cast drops the fraction, so 49.9 reads as 49, and the text is set again only when
        // the whole number changes.
        if (shownEnergy != (int)state.energy)
            amount.Content = Counts.Of(shownEnergy = (int)state.energy);
        // Asked for in each update, so the names follow whichever fighter the delegate returns at
        // that moment.
        var arts = active().ArtsNames;
        var couldPlay = canPlay;
        // Gathered afresh from all cards: one playable card is enough. The sound needs the step
        // from none to some during a round, so a second card becoming playable is silent.
        canPlay = false;
        foreach (var card in cards)
        {
            card.Ground = sleeves.Of(team);
            card.Show(arts, delta);
            canPlay |= card.CanBePlayed;
        }
        if (canPlay && !couldPlay && team.battle.currentFlowRole == FlowRole.Round)
            sounds.PlayCommonHudSound(CommonHudCue.ArtsBeAvailable);
    }
}
