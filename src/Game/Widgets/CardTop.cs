/*
 * Shows one card at a time from a list and lets flicks step through it in a ring. Setup must run
 * first, since it fills the list and wires the gestures; a start index given through Set has to be
 * in place before that. A flick then goes through Throw, which moves the index at once and runs
 * two Slide passes with ShowCard between them.
 */
using Vortan.Assets;
using Vortan.Assets.Holders;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Widgets;

/// <summary>One large card of several. A flick throws it aside and brings the next one; a long press opens the fighter's page.</summary>
public sealed class CardTop : Component
{
    private const float SlideTime = .2f,
        Aside = 300;

    public sealed record CardData(int charaId, bool isAwakened = false);

    private IReadOnlyList<CardData> dataList = [];
    private int cardIndex;

    public required SimpleDetailedCreate card { get; init; }
    public required CanvasGroup group { get; init; }
    public required FlickInput flickInput { get; init; }
    public event Action<int>? onCardChangedEvent;

    /// <summary>The card that <see cref="Setup"/> shows first.</summary>
    public void Set(int index) => cardIndex = index;

    /// <param name="cards">At least one.</param>
    public void Setup(IReadOnlyList<CardData> cards, Action<int>? onCardChanged = null)
    {
        // Ends a throw that is still under way; position, alpha and touch are then restored
        // because that throw no longer reaches its own last steps.
        StopAll();
        (dataList, onCardChangedEvent) = (cards, onCardChanged);
        (card.Owner.Rect.AnchoredPosition, group.Alpha) = (default, 1);
        flickInput.raycastField?.IsTouchTarget = true;
        flickInput.ClearClickEvent();
        flickInput.leftFlick += () => Throw(-1);
        flickInput.rightFlick += () => Throw(1);
        flickInput.AddOnLongPressEvent(Open, clear: true);
        ShowCard();
    }

    private void ShowCard()
    {
        var (fighter, isAwakened) = dataList[cardIndex];
        // The wind's colour stands there until the picture has come.
        var wind = DataBaseRoot.IsExist ? Master.character_property_master.GetData(fighter)?.character_attribute_id : null;
        card.character.Clear(FrameIcon.Ground(200, Emblem.GroundOf(Emblem.Attribute(wind ?? -1).Name), null));
        card.Setup(fighter, isAwakened);
    }

    private void Throw(int side)
    {
        // Adding the count keeps the sum from going negative: with three cards, index 0 and side
        // -1 give (0 - 1 + 3) % 3 = 2.
        cardIndex = (cardIndex + side + dataList.Count) % dataList.Count;
        var (next, isAwakened) = dataList[cardIndex];
        // It loads while the card before leaves.
        var picture = AssetLoader.Take<Sprite>(CharacterDetailedHolder.GetCard(next, isAwakened));
        Run(Steps());

        IEnumerator Steps()
        {
            World.Play(SystemCue.sys_card_throw);
            // Touches stay off until the new card has arrived, so a second flick can't start an
            // overlapping throw.
            flickInput.raycastField?.IsTouchTarget = false;
            yield return Slide(0, side * Aside, isLeaving: true);
            // Swapped while alpha is 0, so the change isn't seen.
            ShowCard();
            // Keeps the early-loaded picture referenced until ShowCard has run.
            GC.KeepAlive(picture);
            onCardChangedEvent?.Invoke(next);
            yield return Slide(-side * Aside, 0, isLeaving: false);
            flickInput.raycastField?.IsTouchTarget = true;
        }
    }

    private IEnumerator Slide(float from, float to, bool isLeaving)
    {
        for (var passed = 0f; ; passed += World.Clock.Delta)
        {
            var share = Math.Min(1, passed / SlideTime);
            // Fast at first, then slowing: half the time gives (2 - .5) * .5 = .75 of the way.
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
        SceneRoot.Instance.Open<Fighters.CharacterDetailed>(page => page.Setting(dataList[cardIndex].charaId));
    }
}
