/*
 * Sets a title and detail text and folds the content below them, either at once or with a
 * movement. A press reaches OnSelect, which flips mIsOpen through Show directly or, with Moves on,
 * runs Move, which calls Show itself. Setting also goes straight to Show, so it neither moves nor
 * calls onOpen.
 */
using Vortan.Engine.Animation;

namespace Vortan.Game.Widgets;

/// <summary>A title that opens and closes what stands below it.</summary>
public sealed class TextPulldown : Component
{
    private const float MoveTime = .2f;

    public required TextExpansion Title { get; init; }
    public required TextExpansion Detail { get; init; }

    /// <summary>Seen only while it is open.</summary>
    public required SceneObject Content { get; init; }
    public required ButtonExpansion mButton { get; init; }

    /// <summary>Turns over when it opens.</summary>
    public required SceneObject arrow { get; init; }

    /// <summary>Called each time that a press has opened it.</summary>
    public Action? onOpen { get; set; }
    public bool mIsOpen { get; private set; }

    /// <summary>What stands below makes room before the text appears, and closes up after it has gone. Otherwise both happen at once.</summary>
    public bool Moves
    {
        get;
        set
        {
            // Move plays its own sound, so the button's is switched off meanwhile.
            field = value;
            mButton.seType = value ? ButtonExpansion.SeType.None : ButtonExpansion.SeType.Deside;
        }
    }

    public void Setting(string title, string detail, bool isOpen = false)
    {
        Title.Content = title;
        Detail.Content = detail;
        Detail.Owner.Active = detail != "";
        // Measured at the rectangle's present width, so that width must be right before Setting is
        // called.
        Detail.Owner.Rect.Height = Detail.PreferredHeight(Detail.Owner.Rect.Width) + Detail.Style.Size * .5f;
        mButton.Active(isForce: true);
        Show(isOpen);
    }

    public void OnSelect()
    {
        if (Moves)
        {
            Run(Move(!mIsOpen));
            return;
        }
        Show(!mIsOpen);
        if (mIsOpen)
            onOpen?.Invoke();
    }

    protected override void OnCreate() => mButton.onClick += OnSelect;

    private IEnumerator Move(bool isOpening)
    {
        World.Play(SystemCue.sys_text_fold);
        var (group, text) = (Owner.Get<LayoutGroup>()!, Content.Get<LayoutGroup>()!);
        var parts = Content.Children.Where(static part => part.Active).ToArray();
        // The height the open content takes, gap above it included: with spacing 10, parts of 40
        // and 100 and a text spacing of 6 it is 10 + 140 + 6 = 156.
        var room = group.Spacing + parts.Sum(static part => part.Rect.Height) + text.Spacing * (parts.Length - 1);
        using var held = GeneralRoot.Instance.UIRay.ActiveScope();
        try
        {
            // State and arrow turn at the start; the content is hidden again at once, and padding
            // stands in for its height.
            Show(isOpening);
            Content.Active = false;
            yield return Tween.Between(
                this,
                isOpening ? 0 : room,
                isOpening ? room : 0,
                MoveTime,
                height => group.Padding = new(0, height, 0, 0),
                static time => (2 - time) * time
            );
        }
        finally
        {
            // Padding goes in the same step as the content returns, or the room would count twice.
            group.Padding = default;
            Content.Active = isOpening;
        }
        if (isOpening)
            onOpen?.Invoke();
    }

    private void Show(bool isOpen)
    {
        mIsOpen = Content.Active = isOpen;
        arrow.Transform.LocalRotation = Turn.Degrees(0, 0, isOpen ? 180 : 0);
    }
}

public static class TextAbbreviation
{
    public const int MAX_STRING = 60;

    /// <summary>
    /// 60 characters stay whole; 61 become the first 58 and two ellipsis characters, again 60.
    /// </summary>
    public static string AbbreviateText(string text) => text.Length > MAX_STRING ? text[..(MAX_STRING - 2)] + "……" : text;
}
