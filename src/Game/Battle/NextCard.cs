using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>The next card, shown while an effect opens the deck. A golden one may have to wait for room in the hand.</summary>
public sealed class NextCard : Component
{
    private const int Width = 70,
        Height = 86;

    private readonly TeamManager team;
    private readonly SceneObject shown;
    private readonly Image face;
    private readonly Animator pop;
    private ArtsType type = ArtsType._Invalid;

    private NextCard(TeamManager team, SceneObject shown, Image face, Animator pop) =>
        (this.team, this.shown, this.face, this.pop) = (team, shown, face, pop);

    public static SceneObject Build(UiKit ui, TeamManager team)
    {
        var word = ui.Label(Texts.Btl.NextCard, new TextStyle(28, 800) { Outline = 4 }, width: 110, align: Align.Right);
        var face = ui.Picture(BattleLooks.Card("strike", Width, Height), Width, Height);
        var shown = ui.Node("next card", 190, Height, UiKit.At(word, 0, .5f, 50), UiKit.At(face, 1, .5f, -Width / 2f));
        var pop = shown.Add(new Animator());
        pop.AddState("in", Move.Scale(1.5f, 1, .24f, Eases.OutBack));
        shown.Active = false;
        return ui.Node("next", 190, Height, UiKit.At(shown, .5f, .5f)).Add(new NextCard(team, shown, face, pop)).Owner;
    }

    protected override void OnUpdate()
    {
        var next = team.status.hand.IsNextArtsCardOpened ? team.status.hand.GetNextArtsCard().type : ArtsType._Invalid;
        if (next == type)
            return;
        type = next;
        shown.Active = type != ArtsType._Invalid;
        if (!shown.Active)
            return;
        face.Sprite = BattleLooks.Card(BattleLooks.CardKinds[BattleLooks.KindOf(type)], Width, Height);
        pop.Play("in");
    }
}
