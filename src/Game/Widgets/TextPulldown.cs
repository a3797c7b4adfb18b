using Vortan.Engine;
using Vortan.Engine.Animation;
using Vortan.Engine.Text;

namespace Vortan.Game.Widgets;

/// <summary>A heading that opens and closes what lies below it.</summary>
public sealed class TextPulldown : Component
{
    public required ButtonExpansion mButton { get; init; }
    public required Text Title { get; init; }
    public required Text Detail { get; init; }
    public required SceneObject Content { get; init; }
    public required SceneObject Arrow { get; init; }

    public bool mIsOpen { get; private set; }

    public void Setting(string title, string detail, bool isOpen = false)
    {
        Title.Content = title;
        Detail.Content = detail;
        Detail.Owner.Rect.Height = Detail.PreferredHeight(Detail.Owner.Rect.Width) + Detail.Style.Size * .5f;
        Content.Rect.Height = Detail.Owner.Rect.Height + 48;
        Open(isOpen);
    }

    public void SetActive(bool isLock)
    {
        if (isLock) { Open(false); mButton.Disable(isForce: true, isLock: true); } else mButton.Active(isForce: true);
    }

    protected override void OnCreate() => mButton.onClick += () => Open(!mIsOpen);

    private void Open(bool isOpen)
    {
        mIsOpen = isOpen;
        Content.Active = isOpen;
        // The sign points at what a press will do.
        Arrow.Transform.LocalRotation = Turn.Degrees(0, 0, isOpen ? 180 : 0);
    }
}
