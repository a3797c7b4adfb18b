namespace Vortan.Game.Widgets;

/// <summary>A line of news that runs through its strip when it is longer than it.</summary>
public sealed class AnnounceTextComponent : Component
{
    private const float stopTextLeftOffset = 10;

    private float place;

    /// <summary>The part in which the words are seen.</summary>
    public required RectTransform announceTextRoot { get; init; }
    public required Text announceText { get; init; }

    /// <summary>Units in a second.</summary>
    public float announceTextSpeed { get; init; } = 180;

    public void SetText(string text)
    {
        announceText.Content = text;
        announceText.Owner.Rect.Width = announceText.PreferredSize.X + 4;
        Place(announceTextRoot.Width);
    }

    protected override void OnUpdate()
    {
        var isLong = announceText.Owner.Rect.Width > announceTextRoot.Width;
        if (!isLong && place == stopTextLeftOffset)
            return;
        place =
            !isLong ? stopTextLeftOffset
            : place < -announceText.Owner.Rect.Width ? announceTextRoot.Width
            : place - announceTextSpeed * World.Clock.Delta;
        Place(place);
    }

    /// <summary>Puts the beginning of the words this far from the left edge of their strip.</summary>
    public void Place(float left)
    {
        place = left;
        announceText.Owner.Rect.AnchoredPosition = new(left + announceText.Owner.Rect.Width / 2, 0);
    }
}
