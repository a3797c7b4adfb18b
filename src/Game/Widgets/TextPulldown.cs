namespace Vortan.Game.Widgets;

/// <summary>A title that opens and closes what stands below it.</summary>
public sealed class TextPulldown : Component
{
    public required TextExpansion Title { get; init; }
    public required TextExpansion Detail { get; init; }

    /// <summary>Seen only while it is open.</summary>
    public required SceneObject Content { get; init; }
    public required ButtonExpansion mButton { get; init; }

    /// <summary>Turns over when it opens.</summary>
    public required SceneObject arrow { get; init; }

    public bool mIsOpen { get; private set; }

    public void Setting(string title, string detail, bool isOpen = false)
    {
        Title.Content = title;
        Detail.Content = detail;
        Detail.Owner.Rect.Height = detail == "" ? 0 : Detail.PreferredHeight(Detail.Owner.Rect.Width) + Detail.Style.Size * .5f;
        mButton.Active(isForce: true);
        Show(isOpen);
    }

    public void OnSelect() => Show(!mIsOpen);

    protected override void OnCreate() => mButton.onClick += OnSelect;

    private void Show(bool isOpen)
    {
        mIsOpen = Content.Active = isOpen;
        arrow.Transform.LocalRotation = Turn.Degrees(0, 0, isOpen ? 180 : 0);
    }
}

public static class TextAbbreviation
{
    public const int MAX_STRING = 60;

    public static string AbbreviateText(string text) => text.Length > MAX_STRING ? text[..(MAX_STRING - 2)] + "……" : text;
}
