/*
 * Shows a small picture of the team's next card beside a label, for as long as the hand reports
 * that card as opened. Build lays out the parts once and hands them to the component; OnUpdate
 * then reads the hand, compares with the card it remembers, and refreshes the picture. Nothing has
 * to notify it of a change.
 */
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;

namespace Vortan.Game.Battle;

/// <summary>The next card, shown while an effect opens the deck. A golden one may have to wait for room in the hand.</summary>
public sealed class NextCard : Component
{
    private const int Width = 70,
        Height = 86;

    private readonly TeamManager team;
    private readonly CardSleeves sleeves;
    private readonly SceneObject shown;
    private readonly Image face;
    private readonly Animator pop;
    /// <summary>
    /// The card seen at the last update. It starts empty, matching the hidden node that Build
    /// leaves behind.
    /// </summary>
    private SArtsCardHand card = SArtsCardHand.Empty;

    private NextCard(TeamManager team, CardSleeves sleeves, SceneObject shown, Image face, Animator pop) =>
        (this.team, this.sleeves, this.shown, this.face, this.pop) = (team, sleeves, shown, face, pop);

    public required Image Sign { get; init; }
    public required Image Ability { get; init; }
    public required Image Attached { get; init; }
    public required Image Seal { get; init; }
    public required Text Pennant { get; init; }
    public required Text Cost { get; init; }

    public static SceneObject Build(UiKit ui, TeamManager team, CardSleeves sleeves)
    {
        var word = ui.Label(Texts.Btl.NextCard, new TextStyle(28, 800) { Outline = 4 }, width: 110, align: Align.Right);
        // This face and the two ability icons below only fill the places: OnUpdate sets them from
        // the real card whenever one is shown. The sign and the lock keep their pictures and are
        // just switched on and off.
        var face = ui.Picture(BattleLooks.Card("strike", Width, Height), Width, Height);
        var (sign, ability, attached, seal) = (
            ui.Picture(BattleLooks.CardSign, 28, 28),
            ui.Picture(BattleLooks.ArtsAbility(ArtsAbilityIconType.Buff), 26, 26),
            ui.Picture(BattleLooks.ArtsAbility(ArtsAbilityIconType.Support), 26, 26),
            ui.Icon("lock", 40, Tint.White, Tint.Coral)
        );
        var (pennant, cost) = (
            ui.Label("", new TextStyle(20, 900) { Outline = 3 }, width: 30, align: Align.Center),
            ui.Label("", new TextStyle(24, 900) { Outline = 3 }, width: 50, align: Align.Center)
        );
        foreach (
            var part in (ReadOnlySpan<Element>)
                [
                    UiKit.At(cost, 0, 1, 14, -10),
                    UiKit.At(sign, 1, 1, -14, -14),
                    UiKit.At(pennant, 1, 1, -10, -20),
                    UiKit.At(ability, 0, 0, 14, 16),
                    UiKit.At(attached, 0, 0, 42, 16),
                    UiKit.At(seal, .5f, .5f),
                ]
        )
            part.Object.SetParent(face.Owner, keepWorld: false);
        var shown = ui.Node("next card", 190, Height, UiKit.At(word, 0, .5f, 50), UiKit.At(face, 1, .5f, -Width / 2f));
        var pop = shown.Add(new Animator());
        pop.AddState("in", Move.Scale(1.5f, 1, .24f, Eases.OutBack));
        // Only the inner node is switched off. The component sits on the outer one, so it can go
        // on watching the hand while nothing is shown.
        shown.Active = false;
        return ui.Node("next", 190, Height, UiKit.At(shown, .5f, .5f))
            .Add(
                new NextCard(team, sleeves, shown, face, pop)
                {
                    Sign = sign,
                    Ability = ability,
                    Attached = attached,
                    Seal = seal,
                    Pennant = pennant,
                    Cost = cost,
                }
            )
            .Owner;
    }

    protected override void OnUpdate()
    {
        // A next card that is not opened is treated as no card at all, which hides the picture.
        var next = team.status.hand.IsNextArtsCardOpened ? team.status.hand.GetNextArtsCard() : SArtsCardHand.Empty;
        if (next != card)
        {
            // Type and place in the deck tell one card from another. If only something else
            // changes, such as the seal, the card is the same and must not pop in again.
            var isNew = next.type != card.type || next.indexInDeck != card.indexInDeck;
            card = next;
            shown.Active = card.type != ArtsType._Invalid;
            if (shown.Active && isNew)
                pop.Play("in");
        }
        if (!shown.Active)
            return;
        // Done at each update and not just for a new card, because sleeve, cost and ability are
        // asked of the team and can change while the card stays equal.
        face.Sprite = BattleLooks.Card(BattleLooks.CardKinds[BattleLooks.KindOf(card.type)], Width, Height, sleeves.Of(team));
        Cost.Content = Counts.Of(team.status.GetArtsCost(card.type));
        // A negative value means no ball, and sign and pennant vanish together. The value counts
        // from zero, so 0 is shown as 1.
        Sign.Enabled = Pennant.Enabled = card.risingRushBall >= 0;
        Pennant.Content = Counts.Of(card.risingRushBall + 1);
        Seal.Enabled = card.stateFlag.HasFlag(SArtsCardHand.StateFlag.Sealed);
        Ability.ShowAbility(ArtsCard.SignOf(team, card.type));
        // The subcategory is cast straight to an icon type, so the numbers of both must agree.
        Attached.ShowAbility((ArtsAbilityIconType)card.subcategory);
    }
}
