namespace Vortan.Game.Shell;

/// <summary>What surrounds a page.</summary>
public enum PageKind
{
    /// <summary>A place of its own: the header above, the bar with the main places below.</summary>
    Menu,

    /// <summary>The header above; the page's own actions stand where the bar would be.</summary>
    Actions,

    /// <summary>Lies over another screen and has the whole height.</summary>
    Over,
}

/// <summary>The parts that every page has. Its screen takes them over: <c>new ItemBox(frame) { … }</c></summary>
public sealed record PageFrame(
    PageKind Kind,
    AnimationContller Animation,
    ButtonExpansion Back,
    Text Title,
    Text Count,
    SceneObject[] Parts
);
