using Vortan.Engine.Drawing;

namespace Vortan.Game.Widgets;

/// <summary>One part of a row of tabs.</summary>
public sealed class TabButtonExpansion : ButtonExpansion
{
    public required Image field { get; init; }
    public required Text words { get; init; }
    public required Image lockSign { get; init; }

    /// <summary>A press does nothing and is silent.</summary>
    public bool IsOff { get; set; }

    public override void OnPointerDown(PointerEvent pointer)
    {
        if (!IsOff)
            base.OnPointerDown(pointer);
    }

    public override void OnPointerClick(PointerEvent pointer)
    {
        if (!IsOff)
            base.OnPointerClick(pointer);
    }

    public void SetIsEnable(bool isChosen)
    {
        // An unseen field still catches the finger.
        field.Color = Color.White.WithAlpha(isChosen ? 1 : 0);
        words.Color = Style.Color(isChosen ? Tint.Ink : Tint.Mist, lockSign.Enabled ? .5f : 1);
    }

    public void SetLock(bool isLocked)
    {
        const float Edge = 12,
            Legible = .75f;
        lockSign.Enabled = isLocked;
        // The sign takes its place next to the words, which get the rest.
        var sign = lockSign.Owner.Rect;
        var beside = sign.Height * 1.2f;
        var left = isLocked ? beside + sign.Width * .6f : Edge;
        var room = Owner.Rect.Width - left - Edge;
        // A touch tells what it is and what opens it.
        words.Enabled = !isLocked || room >= words.PreferredSize.X * Legible;
        sign.AnchoredPosition = new(words.Enabled ? beside : Owner.Rect.Width / 2, 0);
        words.Owner.Rect.Width = room;
        words.Owner.Rect.AnchoredPosition = new((left - Edge) / 2, 0);
    }
}

/// <summary>Tabs of which one is chosen. A press on a locked one calls listeners but changes nothing.</summary>
public class TabButtonGroup : Component, IChoice
{
    private readonly HashSet<int> lockList = [];
    private Action<int>? onTabChangeEvent;

    public required IReadOnlyList<TabButtonExpansion> tabButtons { get; init; }

    /// <summary>The chosen tab can't be pressed.</summary>
    public bool isSelectedInvalid { get; init; } = true;
    public int currentIndex { get; private set; } = -1;
    public SceneObject? Chosen => tabButtons.ElementAtOrDefault(currentIndex)?.Owner;
    public bool isLock => lockList.Count > 0;

    public void SetOnTabChangeEvent(Action<int>? changed) => onTabChangeEvent = changed;

    /// <summary>Chooses a tab without calling listeners.</summary>
    public void Setup(int index)
    {
        currentIndex = index;
        for (var i = 0; i < tabButtons.Count; i++)
        {
            tabButtons[i].SetLock(lockList.Contains(i));
            tabButtons[i].SetIsEnable(i == index);
            tabButtons[i].IsOff = isSelectedInvalid && i == index;
        }
    }

    /// <summary>The same as a press on the tab.</summary>
    public void Choose(int index) => OnTabChangeEvent(index);

    public void SetLockTab(params IEnumerable<int> tabs)
    {
        lockList.Clear();
        lockList.UnionWith(tabs);
        Setup(currentIndex);
    }

    /// <summary>Only these tabs exist; they share the whole width.</summary>
    public void SetupActiveTabButton(params IReadOnlyCollection<int> shown)
    {
        const float Edge = 8;
        var (part, place) = ((Owner.Rect.Width - 2 * Edge) / Math.Max(1, shown.Count), Edge);
        for (var i = 0; i < tabButtons.Count; i++)
        {
            var tab = tabButtons[i];
            if (!(tab.Owner.Active = shown.Contains(i)))
                continue;
            tab.Owner.Rect.Width = part;
            tab.Owner.Rect.AnchoredPosition = tab.Owner.Rect.AnchoredPosition with { X = place + part / 2 };
            place += part;
        }
    }

    public void SetInteractable(bool isOn)
    {
        Setup(currentIndex);
        foreach (var tab in tabButtons)
        {
            tab.raycastField!.IsTouchTarget = isOn;
            if (!isOn)
                tab.words.Alpha = .5f;
        }
    }

    public void SetVisible(bool isShown) => Owner.Active = isShown;

    protected override void OnCreate()
    {
        for (var i = 0; i < tabButtons.Count; i++)
        {
            var index = i;
            tabButtons[i].onClick += () => OnTabChangeEvent(index);
        }
    }

    private void OnTabChangeEvent(int index)
    {
        if (tabButtons[index].IsOff)
            return;
        if (!lockList.Contains(index))
            Setup(index);
        onTabChangeEvent?.Invoke(index);
    }
}
