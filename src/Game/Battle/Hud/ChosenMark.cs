using Vortan.Engine.Animation;

namespace Vortan.Game.Battle;

/// <summary>Marks a reserved card or button: it is used as soon as the fighter is free.</summary>
public sealed class ChosenMark : Component
{
    private const int Size = 62,
        Sign = 42;

    private readonly Animator pop;

    private ChosenMark(Animator pop) => this.pop = pop;

    /// <param name="x">From the middle of what it lies on.</param>
    public static ChosenMark Build(UiKit ui, SceneObject on, float x, float y)
    {
        var disc = ui.Picture(BattleLooks.CardOrder, Size, Size);
        UiKit.At(ui.Icon("check", Sign, Tint.Ink), .5f, .5f).Owner.SetParent(disc.Owner);
        UiKit.At(disc, .5f, .5f, x, y).Owner.SetParent(on);
        var pop = disc.Owner.Add(new Animator());
        pop.AddState("show", Move.Scale(1.9f, 1, .24f, Eases.OutBack));
        disc.Owner.Active = false;
        return disc.Owner.Add(new ChosenMark(pop));
    }

    public bool IsShown
    {
        set
        {
            if (Owner.Active == value)
                return;
            Owner.Active = value;
            if (value)
                pop.Play("show");
        }
    }
}
