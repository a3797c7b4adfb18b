using Vortan.Game.Fighters;

namespace Vortan.Game.Versus;

/// <summary>The season's featured fighters, half as wide as the page.</summary>
public sealed record FacesOfSeason(SceneObject Whole, FrameIcon[] Icons, Text Empty)
{
    private const int Width = 500,
        IconSize = 130;

    public static FacesOfSeason Make(UiKit ui, TextId title, TextId nobody, int places)
    {
        var icons = Enumerable.Range(0, places).Select(_ => ui.FrameIcon(IconSize)).ToArray();
        var empty = ui.Label(nobody, Style.Caption, Tint.Mist, Width, Align.Center);
        empty.Overflow = Overflow.Fit;
        var faces = ui.Node(
            "faces",
            Width,
            IconSize + 4,
            UiKit.At(ui.Row(20, [.. icons.Select(static icon => (Element)icon)]), .5f, .5f),
            empty
        );
        return new(ui.Column(14, ui.Heading(title, Width), faces), icons, empty);
    }

    public void Show(IReadOnlyList<(int Fighter, string Label)> fighters)
    {
        Empty.Owner.Active = fighters.Count == 0;
        foreach (var (place, icon) in Icons.Index())
        {
            icon.Owner.Active = place < fighters.Count;
            if (!icon.Owner.Active)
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
