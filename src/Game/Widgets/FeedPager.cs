namespace Vortan.Game.Widgets;

/// <summary>Arrows, if any, and dots for pages. An arrow that leads nowhere is hidden.</summary>
public sealed class FeedPager : Component
{
    public ButtonExpansion? backButton { get; init; }
    public ButtonExpansion? forwardButton { get; init; }
    public required FixedScrollRect fixedScrollRect { get; init; }
    public DotPagenation? dots { get; init; }

    /// <summary>Another page comes into view.</summary>
    public event Action<int>? PageChanged;

    private IconScrollList iconScrollList => fixedScrollRect.infinityScroll;

    /// <summary>Fills the pages and begins with one of them.</summary>
    public void Setup(int count, int page = 0)
    {
        // A single page stands still.
        iconScrollList.invalidScroll = count < 2;
        iconScrollList.IconSetting(count);
        iconScrollList.PageSetting(page, iconScrollList.isAuto);
        iconScrollList.ItemSetup(false);
        Show();
    }

    protected override void OnCreate()
    {
        backButton?.onClick += fixedScrollRect.ForceBack;
        forwardButton?.onClick += fixedScrollRect.ForceNext;
        iconScrollList.SetPageChangeEvent(Show);
    }

    private void Show()
    {
        var (page, count) = (iconScrollList.page, iconScrollList.iconCount);
        dots?.Setup(page, count > 1 ? count : 0);
        backButton?.Owner.Active = page > 0;
        forwardButton?.Owner.Active = page < count - 1;
        PageChanged?.Invoke(page);
    }
}
