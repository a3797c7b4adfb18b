/*
 * Builds the hand with its two gauges and the preview of the next card, and keeps them in step
 * with the team's hand. Build creates the elements first and then subscribes to the hand's events,
 * through which cards come, flash and leave. Apart from these events, OnUpdate refreshes the cards
 * in each frame and plays a sound when the hand becomes playable. While the battle is restoring,
 * cards still come in, but flashes and departures are skipped.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle;

/// <summary>The four cards of the hand, and the gauges of what they cost.</summary>
public sealed class ArtsPanel : Component
{
    private const int Hand = 4;

    private readonly TeamManager team;
    private readonly BattleHudSoundPlayer sounds;
    private readonly Func<BattleCast> active;
    private readonly CardSleeves sleeves;
    private readonly ArtsCard[] cards = new ArtsCard[Hand];
    /// <summary>
    /// Begins as true, so a hand that is playable in the very first frame doesn't count as a change
    /// and makes no sound.
    /// </summary>
    private bool canPlay = true;

    /// <summary>Where the cards are, for the lessons.</summary>
    public required SceneObject Cards { get; init; }

    /// <inheritdoc cref="Cards"/>
    public required SceneObject Energy { get; init; }

    /// <inheritdoc cref="Cards"/>
    public required SceneObject Evade { get; init; }

    public SceneObject CardAt(int slot) => cards[slot].Owner;

    /// <summary>The first card of this kind, while there is one.</summary>
    public SceneObject? PlaceOf(ArtsType type) =>
        Enumerable
            .Range(0, Hand)
            .Where(slot => team.status.hand.GetArtsCardHand(slot).type == type)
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
        var (energy, evade) = (EnergyGauge.Build(ui, team, sounds), VanishGauge.Build(ui, team));
        var panel = new ArtsPanel(team, sounds, active, sleeves)
        {
            Cards = ui.Node("cards", 1040, 350),
            Energy = energy,
            Evade = evade,
        };
        // Only marks the area of the hand: the cards themselves are put under the root below, so
        // moving this node moves no card.
        Put(panel.Cards, 20, 140);
        Put(energy, 31, 66);
        Put(evade, 476, 4);
        void Put(Element element, float x, float y)
        {
            UiKit.TopLeft(element, x, y);
            element.Object.SetParent(root);
        }

        var next = NextCard.Build(ui, team, sleeves);
        UiKit.TopLeft(next, 258, -24).SetParent(root);
        for (var slot = 0; slot < Hand; slot++)
        {
            panel.cards[slot] = ArtsCard.Build(ui, team, slot, play);
            // Slots are 256 apart, so their x is 30, 286, 542 and 798. The first has a y of its
            // own.
            Put(panel.cards[slot].Place, 30 + slot * 256, slot == 0 ? 140 : 166);
        }
        team.status.hand.onDrawArtsCard += (_, slot, _, wasOpened) => panel.cards[slot].Come(wasOpened ? next.Face : null);
        team.status.hand.onGetRisingRushBall += (_, slot) =>
        {
            // A negative slot stands for no card of the hand and would be outside the array.
            if (slot >= 0 && !team.battle.isRestoring)
                panel.cards[slot].Flash();
        };
        team.status.hand.onConsumeArtsCard += slot => panel.Leave(slot, isPlayed: true);
        team.status.hand.onDisposeArtsCard += slot => panel.Leave(slot, isPlayed: false);
        return root.Add(panel);
    }

    private void Leave(int slot, bool isPlayed)
    {
        if (!team.battle.isRestoring)
            cards[slot].Leave(isPlayed);
    }

    protected override void OnUpdate()
    {
        // Asked again in each frame, so the names follow a change of the active fighter.
        var arts = active().ArtsNames;
        var couldPlay = canPlay;
        canPlay = false;
        foreach (var card in cards)
        {
            card.Show(arts, sleeves, World.Clock.Delta);
            canPlay |= card.CanBePlayed;
        }
        // Sounds only on the step from no playable card to at least one; a second playable card
        // adds nothing. Outside of a round canPlay is still kept up to date, so a hand that became
        // playable before the round stays silent when it begins.
        if (canPlay && !couldPlay && team.battle.currentFlowRole == FlowRole.Round)
            sounds.PlayCommonHudSound(CommonHudCue.ArtsBeAvailable);
    }
}
