/*
 * Overwrites the scale, position and rotation of the summon page's guest with the values of five
 * sliders, in each update while the panel is open. Build creates the panel hidden, and OnUpdate
 * looks up the guest, handles F3 and applies the values.
 */
using Vortan.Engine.Input;

namespace Vortan.Game.Debug;

/// <summary>On the summon page, F3 opens sliders for the fighter's size, place and rotation.</summary>
internal sealed class DebugAR : Component
{
    /// <summary>
    /// OnUpdate reads the sliders by their index in this list, so a change of order here must be
    /// made there too.
    /// </summary>
    private static readonly (string Name, float Min, float Max)[] values =
    [
        ("Scale", 1, 10),
        ("X", -15, 15),
        ("Y", 0, 20),
        ("Z", -15, 15),
        ("Rot", 0, 360),
    ];

    public required SceneObject panel { get; init; }
    public required Slider[] sliders { get; init; }

    public static DebugAR Build(UiKit ui, SceneObject root)
    {
        var sliders = new Slider[values.Length];
        var rows = new Element[values.Length];
        foreach (var (index, (name, min, max)) in values.Index())
        {
            var (line, slider, _, _) = ui.Slider(800, min, max);
            // Starts at 0, or at the minimum if that is higher: Scale at 1, X at 0 in spite of its
            // minimum of -15.
            slider.Value = Math.Max(min, 0);
            (sliders[index], rows[index]) = (slider, ui.Row(20, ui.Label(name, Style.OnPicture, width: 120), line));
        }
        var panel = ui.Node("summon's guest", 0, 0, UiKit.At(ui.Column(20, rows), .5f, .5f, 0, 200));
        panel.Add(new Canvas { SortingOrder = short.MaxValue });
        panel.SetParent(root);
        panel.SetLayer(GeneralRoot.PanelLayer);
        panel.Active = false;
        return new() { panel = panel, sliders = sliders };
    }

    protected override void OnUpdate()
    {
        var guest = SceneRoot.Instance.currentScene is Wishes.SummonPage page ? page.Yulmora?.Owner.Transform : null;
        if (InputQueue.Of(World).WasPressed(Key.F3))
            panel.Active = !panel.Active;
        // Without a guest the panel closes again at once, so F3 has no effect on other pages and
        // leaving the summon page hides the sliders.
        panel.Active &= guest != null;
        if (guest == null || !panel.Active)
            return;
        guest.LocalScale = new(sliders[0].Value);
        guest.LocalPosition = new(sliders[1].Value, sliders[2].Value, sliders[3].Value);
        guest.LocalRotation = Turn.Degrees(0, sliders[4].Value, 0);
    }
}
