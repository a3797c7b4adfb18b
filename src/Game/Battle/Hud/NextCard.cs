/*
 * Follows the card that the team will draw next and shows it beside a caption while the hand
 * reports it as opened. Build lays out the face with its overlays and hands them to the component.
 * OnUpdate compares the hand's card with the one it kept from the frame before, picks the move for
 * coming, replacing or leaving, and then refreshes the face from the current card.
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
    private readonly Animator moving;
    /// <summary>
    /// The card of the last frame; Empty stands for none.
    /// </summary>
    private SArtsCardHand card = SArtsCardHand.Empty;
    /// <summary>
    /// Not readonly, because Left changes the struct's own fields and would otherwise work on a
    /// copy.
    /// </summary>
    private SealTime sealTime;

    private NextCard(TeamManager team, CardSleeves sleeves, SceneObject shown, Image face, Animator moving) =>
        (this.team, this.sleeves, this.shown, this.face, this.moving) = (team, sleeves, shown, face, moving);

    public SceneObject Face => face.Owner;
    public required PennantSign Pennant { get; init; }
    public required Image Ability { get; init; }
    public required Image Attached { get; init; }
    public required Image Seal { get; init; }
    public required Image Shade { get; init; }
    public required Text Cost { get; init; }

    public static NextCard Build(UiKit ui, TeamManager team, CardSleeves sleeves)
    {
        var word = ui.Label(Texts.Btl.NextCard, new TextStyle(28, 800) { Outline = 4 }, width: 110, align: Align.Right);
        var face = ui.Picture(BattleLooks.Card("strike", Width, Height), Width, Height);
        var (shade, ability, attached, seal) = (
            ui.Picture(BattleLooks.CardOver(isChosen: false, Width, Height), Width, Height),
            ui.Picture(BattleLooks.ArtsAbility(ArtsAbilityIconType.Buff), 26, 26),
            ui.Picture(BattleLooks.ArtsAbility(ArtsAbilityIconType.Support), 26, 26),
            ui.Picture(BattleLooks.Lock(50), 50, 50)
        );
        (shade.Type, shade.FillMethod, shade.FillsBackwards) = (ImageType.Filled, FillMethod.Vertical, true);
        var pennant = PennantSign.Build(ui, 28, new TextStyle(20, 900) { Outline = 3 });
        var cost = ui.Label("", new TextStyle(24, 900) { Outline = 3 }, width: 50, align: Align.Center);
        foreach (
            var part in (ReadOnlySpan<Element>)
                [
                    UiKit.At(shade, .5f, .5f),
                    UiKit.At(cost, 0, 1, 14, -10),
                    UiKit.At(pennant, 1, 1, -14, -14),
                    UiKit.At(ability, 0, 0, 14, 16),
                    UiKit.At(attached, 0, 0, 42, 16),
                    UiKit.At(seal, .5f, .5f),
                ]
        )
            part.Object.SetParent(face.Owner);
        var shown = ui.Node("next card", 190, Height, UiKit.At(word, 0, .5f, 50), UiKit.At(face, 1, .5f, -Width / 2f));
        var moving = shown.Add(new Animator());
        moving.AddState("in", Move.Fade(0, 1, .08f).With(Move.Scale(1.5f, 1, .24f, Eases.OutBack)));
        // Fading from 1 to 1 keeps the card fully visible, so one card replaces another without a
        // blink and just the scale moves.
        moving.AddState("next", Move.Fade(1, 1, .01f).With(Move.Scale(1.5f, 1, .24f, Eases.OutBack)));
        moving.AddState("out", Move.Fade(1, 0, .16f).With(Move.Scale(1, .7f, .16f)));
        shown.Active = false;
        // The component sits on the outer node and not on the inner one, which OnUpdate switches
        // off and on itself.
        return ui.Node("next", 190, Height, UiKit.At(shown, .5f, .5f))
            .Add(
                new NextCard(team, sleeves, shown, face, moving)
                {
                    Shade = shade,
                    Ability = ability,
                    Attached = attached,
                    Seal = seal,
                    Pennant = pennant,
                    Cost = cost,
                }
            );
    }

    protected override void OnUpdate()
    {
        var next = team.status.hand.IsNextArtsCardOpened ? team.status.hand.GetNextArtsCard() : SArtsCardHand.Empty;
        // The place in the deck counts too, so a second card of the same type is still seen as a
        // new one.
        var isNew = next.type != card.type || next.indexInDeck != card.indexInDeck;
        // Has to be read before the kept card is overwritten in the next line.
        var wasThere = card.type != ArtsType._Invalid;
        card = next;
        var isThere = card.type != ArtsType._Invalid;
        // When the card goes, isNew keeps the node on for the frame in which "out" is started
        // below, and the running move keeps it on until it is over.
        shown.Active = isThere || isNew || !moving.IsOver();
        if (isNew)
            moving.Play(
                !isThere ? "out"
                : wasThere ? "next"
                : "in"
            );
        // Leaving here keeps the last card's picture and figures in place while it fades out.
        if (!isThere)
            return;
        face.Sprite = BattleLooks.Card(BattleLooks.NameOf(card.type), Width, Height, sleeves.Of(team, card.type));
        Cost.Content = ArtsCard.CostOf(team, card.type);
        Pennant.Show(card.risingRushBall, isNew);
        Seal.Enabled = card.stateFlag.HasFlag(SArtsCardHand.StateFlag.Sealed);
        // Relies on Seal.Enabled from the line above. With 3 of 10 counts elapsed the shade sinks
        // towards .6, as the count under way is included: 1 - (3 + 1) / 10. A seal without an end
        // keeps it full, and no seal empties it.
        Shade.FillAmount = sealTime.Left(Seal.Enabled, card.elapsedTimeCount, card.timeCount, CutIn.Delta(team.battle, World));
        Ability.ShowAbility(ArtsCard.SignOf(team, card.type));
        // The cast needs the card's subcategory to use the same numbers as ArtsAbilityIconType.
        Attached.ShowAbility((ArtsAbilityIconType)card.subcategory);
    }
}
