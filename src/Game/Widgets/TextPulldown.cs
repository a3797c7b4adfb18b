using Vortan.Engine.Animation;

namespace Vortan.Game.Widgets;

/// <summary>A heading that opens and closes what lies below it.</summary>
public class PulldownBase : Component
{
    public required ButtonExpansion mButton { get; init; }
    public required Text Title { get; init; }
    public required SceneObject Content { get; init; }
    public required SceneObject Arrow { get; init; }

    public bool mIsOpen { get; private set; }

    public void Setting(bool isOpen)
    {
        mIsOpen = isOpen;
        Content.Active = isOpen;
        // The sign points at what a press will do.
        Arrow.Transform.LocalRotation = Turn.Degrees(0, 0, isOpen ? 180 : 0);
    }

    public void OnSelect() => Setting(!mIsOpen);

    public void SetActive(bool isLock)
    {
        if (isLock)
        {
            Setting(false);
            mButton.Disable(isForce: true, isLock: true);
        }
        else
            mButton.Active(isForce: true);
    }

    /// <summary>Still opens, but what it tells does not count now.</summary>
    public virtual void SetInactive() => Title.Color = Style.Color(Tint.Soft, .6f);

    protected override void OnCreate() => mButton.onClick += OnSelect;
}

/// <summary>A question and its answer.</summary>
public sealed class TextPulldown : PulldownBase
{
    private const float Margin = 48;

    public required Text Detail { get; init; }

    public void Setting(string title, string detail, bool isOpen = false)
    {
        (Title.Content, Detail.Content) = (title, detail);
        Detail.Owner.Rect.Height = Detail.PreferredHeight(Detail.Owner.Rect.Width) + Detail.Style.Size * .5f;
        Content.Rect.Height = Detail.Owner.Rect.Height + Margin;
        Setting(isOpen);
    }

    public override void SetInactive()
    {
        base.SetInactive();
        Detail.Color = Title.Color;
    }
}
