namespace Vortan.Game.Widgets;

/// <summary>The action that a whole screen leads to. It glows as soon as everything for it is chosen.</summary>
public sealed class DecideButton : Component
{
    public required ButtonExpansion button { get; init; }

    /// <summary>Seen only while the button can be pressed.</summary>
    public required SceneObject[] effect { get; init; }

    public void Active() => Show(isOn: true);

    public void Disable() => Show(isOn: false);

    private void Show(bool isOn)
    {
        if (isOn)
            button.Active(isForce: true);
        else
            button.Disable();
        foreach (var part in effect)
            part.Active = isOn;
    }
}

/// <summary>Stands behind the last item of a list and brings the next ones.</summary>
public sealed class NextButton : Component
{
    public required CanvasGroup group { get; init; }
    public required Text messageText { get; init; }
    public event Action? onClickButtonEvent;

    public void SetMessage(int pageSize) => messageText.Content = Words.Of(World, Texts.Com.ShowMore, pageSize);

    /// <summary>It answers touches only when it is fully seen.</summary>
    public void SetAlpha(int alpha) => (group.Alpha, group.BlocksTouches) = (alpha, alpha == 1);

    public void OnClickButton() => onClickButtonEvent?.Invoke();
}

/// <summary>A cell that shows an item or, behind the last one, the button for more.</summary>
public sealed class PagedCell : IconBase
{
    public required IconBase cell { get; init; }
    public required NextButton nextButton { get; init; }

    /// <summary>Items that are there already.</summary>
    public required Func<int> itemCount { get; init; }

    public override void UpdateItem(int count)
    {
        cell.display = count < itemCount();
        nextButton.SetAlpha(cell.display ? 0 : 1);
        if (!cell.display)
            return;
        cell.UpdateItem(count);
        // Who pressed the button by a key goes on at the first item that it brought.
        if (World.FindService<PointerInput>() is { } keys && keys.Focus == nextButton.Owner)
            keys.Focus = cell.Owner.GetInChildren<ButtonExpansion>()?.Owner;
    }
}

/// <summary>One of several wishes that exclude each other, such as the levels of a match.</summary>
public sealed class LevelSyncButton : Component
{
    public required ButtonExpansion button { get; init; }
    public required Image surface { get; init; }
    public required AnimationContller checkMark { get; init; }

    /// <summary>The chosen one cannot be pressed again.</summary>
    public void UpdateItem(bool isSelect, bool isAnimation)
    {
        button.raycastField?.IsTouchTarget = !isSelect;
        surface.Sprite = Surfaces.ListCell(isSelect ? Surfaces.Cell.Selected : Surfaces.Cell.Normal);
        if (isSelect && isAnimation)
            checkMark.Play("on");
        else
            checkMark.PlayEndFrame(isSelect ? "on" : "off");
    }
}
