namespace Vortan.Game.Shell;

/// <summary>A screen in which banners and notices lead to a certain place: <c>StoryList_20_10010103</c>.</summary>
public interface IBannerTarget
{
    /// <param name="place">What follows the screen's tag, part by part.</param>
    void Setting(string[] place);
}
