namespace Vortan.Game.Widgets;

/// <summary>One large card of several. A flick throws it aside and brings the next one; a long press opens the fighter's page.</summary>
public sealed class CardTop : Component
{
    private const float SlideTime = .2f,
        Aside = 300;

    private IReadOnlyList<int> fighters = [];
    private int cardIndex;

    public required SimpleDetailedCreate card { get; init; }
    public required CanvasGroup group { get; init; }
    public required FlickInput flickInput { get; init; }
    public event Action<int>? onCardChangedEvent;

    public void Setup(IReadOnlyList<int> characterIds, Action<int>? onCardChanged = null)
    {
        (fighters, cardIndex, onCardChangedEvent) = (characterIds, 0, onCardChanged);
        flickInput.ClearClickEvent();
        flickInput.leftFlick += () => Throw(-1);
        flickInput.rightFlick += () => Throw(1);
        flickInput.AddOnLongPressEvent(Open, clear: true);
        card.Setup(fighters[cardIndex]);
    }

    private void Throw(int side)
    {
        cardIndex = (cardIndex + side + fighters.Count) % fighters.Count;
        Run(Steps());

        IEnumerator Steps()
        {
            World.Play(SystemCue.sys_card_throw);
            flickInput.raycastField?.IsTouchTarget = false;
            yield return Slide(0, side * Aside, isLeaving: true);
            card.Setup(fighters[cardIndex]);
            onCardChangedEvent?.Invoke(fighters[cardIndex]);
            yield return Slide(-side * Aside, 0, isLeaving: false);
            flickInput.raycastField?.IsTouchTarget = true;
        }
    }

    private IEnumerator Slide(float from, float to, bool isLeaving)
    {
        for (var passed = 0f; ; passed += World.Clock.Delta)
        {
            var share = Math.Min(1, passed / SlideTime);
            var eased = (2 - share) * share;
            card.Owner.Rect.AnchoredPosition = new(float.Lerp(from, to, eased), 0);
            group.Alpha = isLeaving ? 1 - eased : eased;
            if (share >= 1)
                yield break;
            yield return null;
        }
    }

    private void Open()
    {
        World.Play(SystemCue.sys_card_open);
        SceneRoot.Instance.Open<Fighters.CharacterDetailed>(page => page.Setting(fighters[cardIndex]));
    }
}
