using Vortan.Engine.Input;

namespace Vortan.Game.Widgets;

/// <summary>One fighter's card out of a row. A flick or an arrow key brings its neighbour, a long press opens his details.</summary>
public sealed class CardTop : Component, IKeyHandler
{
    private const float SlideTime = .2f,
        SlideWidth = 300;
    private const int ChangeSound = 34,
        OpenSound = 43;

    private int[] dataList = [];
    private Action<int>? onCardChanged;

    public required SceneObject card { get; init; }
    public required FlickInput flickInput { get; init; }

    public int cardIndex { get; private set; }

    /// <param name="characterIds">At least one.</param>
    /// <param name="onCardChanged">Told the fighter whose card comes in, while no card is seen.</param>
    public void Setup(IReadOnlyList<int> characterIds, Action<int> onCardChanged)
    {
        (dataList, cardIndex, this.onCardChanged) = ([.. characterIds], 0, onCardChanged);
        Show(default, default, 1, 1, 1);
        flickInput.raycastField?.IsTouchTarget = true;
        flickInput.ClearClickEvent();
        flickInput.leftFlick += () => Turn(-1);
        flickInput.rightFlick += () => Turn(1);
        flickInput.AddOnLongPressEvent(OpenDetails, clear: true);
    }

    public void Set(int index) => cardIndex = index;

    public bool OnKey(Key key)
    {
        if (key is not (Key.Left or Key.Right) || dataList.Length < 2)
            return false;
        if (flickInput.raycastField is { IsTouchTarget: true })
            Turn(key == Key.Left ? -1 : 1);
        return true;
    }

    private void Turn(int step)
    {
        cardIndex = (cardIndex + step + dataList.Length) % dataList.Length;
        Run(Change(step));
    }

    private IEnumerator Change(int side)
    {
        World.FindService<ISystemSound>()?.Play(ChangeSound);
        flickInput.raycastField?.IsTouchTarget = false;
        yield return Slide(default, new(SlideWidth * side, 0), 1, 0);
        onCardChanged?.Invoke(dataList[cardIndex]);
        yield return Slide(new(-SlideWidth * side, 0), default, 0, 1);
        flickInput.raycastField?.IsTouchTarget = true;
    }

    private IEnumerator Slide(Vector2 from, Vector2 to, float alphaFrom, float alphaTo)
    {
        for (var rest = SlideTime; rest > 0; rest -= World.Clock.Delta)
        {
            Show(from, to, alphaFrom, alphaTo, 1 - rest / SlideTime);
            yield return null;
        }
        Show(from, to, alphaFrom, alphaTo, 1);
    }

    private void Show(Vector2 from, Vector2 to, float alphaFrom, float alphaTo, float time)
    {
        var eased = (2 - time) * time;
        card.Rect.AnchoredPosition = Vector2.Lerp(from, to, eased);
        (card.Get<CanvasGroup>() ?? card.Add(new CanvasGroup())).Alpha = float.Lerp(alphaFrom, alphaTo, eased);
    }

    private void OpenDetails()
    {
        World.FindService<ISystemSound>()?.Play(OpenSound);
        var id = dataList[cardIndex];
        SceneRoot.Instance.OpenDetailedScene(id);
    }
}
