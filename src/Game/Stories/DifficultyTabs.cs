namespace Vortan.Game.Stories;

/// <summary>The ways to tell how hard a story is, the same on every list.</summary>
internal static class DifficultyTabs
{
    public static UIDifficultyTab Difficulties(this UiKit ui, int width)
    {
        var tabs = ui.TabGroup(width, 88, Texts.Str.Normal, Texts.Str.Hard, Texts.Str.Extreme, Texts.Str.Tempest);
        return tabs.Owner.Add(new UIDifficultyTab { tabs = tabs });
    }
}
