namespace Vortan.Game.Shell;

/// <summary>What the player had chosen on a screen: its tabs, and how far its lists and maps had been moved and scaled.</summary>
internal sealed class ScreenMemory
{
    private const int MostFrames = 120;

    private readonly int[] tabs;
    private readonly Vector2[] offsets;
    private readonly float[] scales;

    private ScreenMemory(SceneBase screen)
    {
        tabs = [.. TabsOf(screen).Select(static tab => tab.currentIndex)];
        offsets = [.. ScrollsOf(screen).Select(static scroll => scroll.Offset)];
        scales = [.. MapsOf(screen).Select(static map => map.Scale)];
    }

    public static ScreenMemory Of(SceneBase screen) => new(screen);

    /// <summary>Chooses the tabs again, which may load their lists, and then moves the lists.</summary>
    public IEnumerator Restore(SceneBase screen)
    {
        foreach (var (tab, index) in TabsOf(screen).Zip(tabs))
            if (tab.currentIndex != index)
                tab.Choose(index);
        for (var frame = 0; frame < MostFrames && screen.World.Routines.IsBusy(screen); frame++)
            yield return null;
        foreach (var (map, scale) in MapsOf(screen).Zip(scales))
            map.Scale = scale;
        foreach (var (scroll, offset) in ScrollsOf(screen).Zip(offsets))
            scroll.Offset = Vector2.Clamp(offset, new(-scroll.Room.X, 0), new(0, scroll.Room.Y));
    }

    private static IEnumerable<Widgets.TabButtonGroup> TabsOf(SceneBase screen) =>
        screen.Owner.AllInChildren<Widgets.TabButtonGroup>(inactive: true);

    private static IEnumerable<Widgets.PinchControll> MapsOf(SceneBase screen) =>
        screen.Owner.AllInChildren<Widgets.PinchControll>(inactive: true);

    private static IEnumerable<ScrollView> ScrollsOf(SceneBase screen) => screen.Owner.AllInChildren<ScrollView>(inactive: true);
}
