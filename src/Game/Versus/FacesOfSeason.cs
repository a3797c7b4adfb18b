using Vortan.Engine.Animation;
using Vortan.Game.Fighters;

namespace Vortan.Game.Versus;

/// <summary>The season's featured fighters, half as wide as the page.</summary>
public sealed record FacesOfSeason(SceneObject Whole, FrameIcon[] Icons, Text Empty)
{
    private const int Width = 500,
        IconSize = 130;

    /// <param name="isLifting">The faces rise a little, one after the other, all the time.</param>
    public static FacesOfSeason Make(UiKit ui, TextId title, TextId nobody, int places, bool isLifting = false)
    {
        var icons = Enumerable.Range(0, places).Select(_ => ui.FrameIcon(IconSize)).ToArray();
        // The row sets the places, in which the faces can move.
        var row = ui.Row(20, [.. icons.Select((icon, i) => (Element)ui.Node($"place{i}", IconSize, IconSize, icon))]);
        var empty = ui.Label(nobody, Style.Caption, Tint.Mist, Width, Align.Center);
        empty.Overflow = Overflow.Fit;
        var faces = ui.Node("faces", Width, IconSize + 4, UiKit.At(row, .5f, .5f), empty);
        if (isLifting)
            // An animator that is hidden stands still, and later goes on from there.
            ui.States(row, ("lift", Lift(places))).Play("lift", isLoop: true);
        return new(ui.Column(14, ui.Heading(title, Width), faces), icons, empty);
    }

    private static Move Lift(int places)
    {
        const float Seconds = 1.6f;
        var (low, high) = (Vector2.Zero, new Vector2(0, 10));
        return Enumerable
            .Range(0, places)
            .Select(i =>
                Move.Between(low, high, Seconds / 2, Eases.InOutSine)
                    .Then(Move.Between(high, low, Seconds / 2, Eases.InOutSine))
                    .On($"place{i}/icon")
            )
            .Aggregate(Move.Hold(Seconds), static (all, next) => all.Then(next))
            .Repeat();
    }

    public void Show(IReadOnlyList<(int Fighter, string Label)> fighters)
    {
        Empty.Owner.Active = fighters.Count == 0;
        foreach (var (place, icon) in Icons.Index())
        {
            icon.Owner.Parent!.Active = place < fighters.Count;
            if (place >= fighters.Count)
                continue;
            var fighter = fighters[place].Fighter;
            icon.ShowFace(fighter);
            // Fighters as they are when new, not as the player has raised them.
            icon.Explain = () => SceneRoot.Instance.OpenFighter(new(fighter, 1, 0, 0));
            if (fighters[place].Label != "")
                icon.Label(fighters[place].Label);
        }
    }
}
