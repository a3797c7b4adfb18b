/*
 * Turns the flags that a battle lesson sets into what the player sees: the dimmed mask, the hands,
 * the guide's text and the announcements. They come in through SetTutorialDisplayFlag, which keeps
 * them in shown, handles announcements by what has changed, and lets Show bring the mask and the
 * hidden parts of the HUD up to date. WaitForTap runs beside this as a coroutine and learns of
 * touches from OnUpdate through hasTouched. The mask belongs to GeneralRoot and also serves
 * TutorialFunction, so OnDestroy has to hide it when the battle goes.
 */
using Vortan.Assets.Holders;
using Vortan.Battle.Tutorial;
using Vortan.Engine.Input;
using Vortan.Game.Battle;
using Gesture = Vortan.Game.Tutorial.UIMenuMask.Gesture;

namespace Vortan.Game.Tutorial;

/// <summary>The guide of the tutorial battles: it dims the HUD around what a lesson is about, points at it, and says what to do.</summary>
public sealed class TutorialManager(BattleScene scene, bool isForTwo) : Component, ITutorialDisplay
{
    private const GuideFlag CardArrows = GuideFlag.Arrow_Card0 | GuideFlag.Arrow_Card1 | GuideFlag.Arrow_Card2 | GuideFlag.Arrow_Card3;
    private const GuideFlag FaceArrows = GuideFlag.Arrow_SubCharacterTop | GuideFlag.Arrow_SubCharacterBottom;

    /// <summary>Height of a card's foot with its name. Above the cards stands the energy that they cost.</summary>
    private const float CardFoot = 90;

    /// <summary>
    /// The HUD shows these itself, so Show leaves them out when it decides whether the mask is
    /// needed.
    /// </summary>
    private const GuideFlag Announcements = GuideFlag.Announce_Good | GuideFlag.Dop_RisingRush_Perfect;

    /// <summary>Heights of the text, from the middle of the picture.</summary>
    private static readonly (GuideFlag Panel, float Height)[] panels =
    [
        (GuideFlag.Info_Highest, 460),
        (GuideFlag.Info_Higher, 300),
        // Below the opponent, who stands in the middle, and above the flags over the Finisher's button.
        (GuideFlag.Info_Center, -120),
        (GuideFlag.Info_Lower, -300),
        (GuideFlag.Info_Lowest, -660),
    ];

    /// <summary>
    /// Show takes every row whose flag is set, so several hands can point at once.
    /// </summary>
    private static readonly (GuideFlag Arrow, HighlightFlag Part)[] arrows =
    [
        (GuideFlag.Arrow_Card0, HighlightFlag.Card0),
        (GuideFlag.Arrow_Card1, HighlightFlag.Card1),
        (GuideFlag.Arrow_Card2, HighlightFlag.Card2),
        (GuideFlag.Arrow_Card3, HighlightFlag.Card3),
        (GuideFlag.Arrow_MainCharacter, HighlightFlag.MainCharacter),
        (GuideFlag.Arrow_SubCharacterTop, HighlightFlag.SubCharacterTop),
        (GuideFlag.Arrow_SubCharacterBottom, HighlightFlag.SubCharacterBottom),
        (GuideFlag.Arrow_EnergyGauge, HighlightFlag.EnergyGauge),
        (GuideFlag.Arrow_RisingRushButton, HighlightFlag.RisingRushButton),
        (GuideFlag.Arrow_RisingRushGauge, HighlightFlag.RisingRushGauge),
        (GuideFlag.Arrow_HealthGauge, HighlightFlag.HealthGauge),
        (GuideFlag.Arrow_VanishingGauge, HighlightFlag.VanishingGauge),
        (GuideFlag.Arrow_AttributeAdvantage, HighlightFlag.AttributeAdvantage),
        (GuideFlag.MainCharacterBuffIcon, HighlightFlag.MainCharacterBuffIcon),
        (GuideFlag.Dop_Arrow_ProvocationButton, HighlightFlag.DopProvocationButton),
        (GuideFlag.Dop_Arrow_CoverIcon, HighlightFlag.DopCoverButton),
        (GuideFlag.Dop_Arrow_Info, HighlightFlag.DopBuddyInfo),
    ];

    /// <summary>
    /// Show takes the first row whose flag is set, so the upper one wins when several are.
    /// </summary>
    private static readonly (GuideFlag Operation, Gesture Gesture)[] operations =
    [
        (GuideFlag.Operation_Tap, Gesture.Tap),
        (GuideFlag.Operation_Hold, Gesture.Hold),
        (GuideFlag.Operation_Drag, Gesture.Drag),
        (GuideFlag.Operation_Flick, Gesture.Flick),
        (GuideFlag.Dop_KizunaImpact_Input_Up, Gesture.Up),
        (GuideFlag.Dop_KizunaImpact_Input_Down, Gesture.Down),
        (GuideFlag.Dop_KizunaImpact_Input_Left, Gesture.Left),
        (GuideFlag.Dop_KizunaImpact_Input_Right, Gesture.Right),
    ];

    /// <summary>
    /// The state asked for last, with Background already added. Changes are found against it, and
    /// the overload without words takes them from here.
    /// </summary>
    private (HighlightFlag Highlight, GuideFlag Guides, int Words) shown;
    /// <summary>
    /// Stays set until WaitForTap clears it, because a touch is in its Began phase too briefly for
    /// the coroutine to rely on seeing it.
    /// </summary>
    private bool hasTouched;

    /// <summary>What this lesson's battle doesn't show.</summary>
    private HudGroup disabled;
    /// <summary>
    /// A tiny child of the health gauge, made by the first SetHealthGaugeArrowPosition. Until then
    /// the hand points at the gauge itself.
    /// </summary>
    private SceneObject? healthMark;

    private static UIMenuMask Mask => GeneralRoot.Instance.uiTutorial;
    private InputQueue Input => InputQueue.Of(World);

    /// <summary>The chart of the winds is there before a lesson speaks about it.</summary>
    protected override void OnCreate() => Mask.winds.Show(TutorialHolder.GetTutorialImageSprite(TutorialImagePopupOpener.Winds));

    /// <summary>
    /// Ends once a touch or Enter has begun after the call and nothing is held any more, so one
    /// long press can't answer two texts.
    /// </summary>
    public IEnumerator WaitForTap()
    {
        // A touch from before the wait doesn't count.
        hasTouched = false;
        // A finger that is lifted in this frame has left the screen: in slow frames, fast taps follow each other without a pause.
        while (!hasTouched || Input.Touches.Any(static touch => touch.Phase < TouchPhase.Ended) || Input.IsHeld(Key.Enter))
            yield return null;
        World.Play(SystemCue.sys_tap_xs);
    }

    /// <summary>
    /// Changes the parts and hands but keeps the words of the call before.
    /// </summary>
    public void SetTutorialDisplayFlag(HighlightFlag highlight, GuideFlag guides) => SetTutorialDisplayFlag(highlight, guides, shown.Words);

    public void SetTutorialDisplayFlag(HighlightFlag highlight, GuideFlag guides, int localizeId)
    {
        // Added before the comparison below, so that a repeated call equals what is stored.
        // Without any part the value stays 0, which Show takes as nothing to dim.
        if (highlight != 0)
            highlight |= HighlightFlag.Background;
        // Lessons may repeat the same state freely; the mask is left alone then.
        if (shown == (highlight, guides, localizeId))
            return;
        var before = shown;
        shown = (highlight, guides, localizeId);
        // Announced only when the flag goes from clear to set. New words or parts while it stays
        // set don't announce it again.
        if (guides.HasFlag(GuideFlag.Announce_Good) && !before.Guides.HasFlag(GuideFlag.Announce_Good))
        {
            scene.Hud.Announce(Words.Of(World, Texts.Trl.WellDone));
            World.Play(SystemCue.sys_tutorial_announce_good);
        }
        if (guides.HasFlag(GuideFlag.Dop_RisingRush_Perfect) && !before.Guides.HasFlag(GuideFlag.Dop_RisingRush_Perfect))
            // It stays while the player reads about it.
            scene.Hud.Announce(Words.Of(World, Texts.Trl.Perfect), seconds: 3600);
        // What is left are announcements that were set before and aren't now: Announce_Good before
        // and no guides now leaves Announce_Good, and the announcement stops.
        if ((before.Guides & ~guides & Announcements) != 0)
            scene.Hud.StopAnnounce();
        Show();
    }

    /// <summary>
    /// A rate of 0 is the left end of the gauge and 1 the right one, measured from its middle: .25
    /// on a gauge 400 wide gives -100. PointOf chooses the mark only if it exists when Show runs,
    /// so the first call has to come before the arrow's flag is set.
    /// </summary>
    public void SetHealthGaugeArrowPosition(float rate)
    {
        if (healthMark == null)
        {
            healthMark = new SceneObject("health mark", scene.Hud.Parts[HighlightFlag.HealthGauge], new RectTransform());
            healthMark.Rect.SizeDelta = new(1);
        }
        healthMark.Rect.AnchoredPosition = new((rate - .5f) * scene.Hud.Parts[HighlightFlag.HealthGauge].Rect.Width, 0);
    }

    public void SetHudVisibility(bool isVisible) => scene.Hud.IsShown = isVisible;

    /// <summary>
    /// Replaces the choice of the call before instead of adding to it: a part that isn't named now
    /// comes back.
    /// </summary>
    public void DisableHud(HudParts parts)
    {
        disabled =
            (parts.HasFlag(HudParts.Time) ? HudGroup.Clock : 0)
            | (parts.HasFlag(HudParts.RisingRushGauge) ? HudGroup.Finisher : 0)
            | (parts.HasFlag(HudParts.DamageViews) ? HudGroup.Counts : 0);
        HideParts();
        // The ability button goes with the whole part of the main character, which is switched
        // here and not through Hud.Disabled.
        scene.Hud.Parts[HighlightFlag.MainCharacter].Active = !parts.HasFlag(HudParts.AbilityButton);
    }

    /// <summary>The hand that points at a partner's face would stand on the damage.</summary>
    private void HideParts() => scene.Hud.Disabled = disabled | ((shown.Guides & FaceArrows) != 0 ? HudGroup.Counts : 0);

    public void FadeToWhite()
    {
        var fade = GeneralRoot.Instance.UIFade;
        fade.SetFadeParam(Engine.Drawing.Color.White, 1);
        fade.PlayFadeIn();
        fade.SetFadeParam(Engine.Drawing.Color.White, 0);
        GeneralRoot.Instance.Sounds.EndFight();
    }

    protected override void OnUpdate() =>
        hasTouched |= Input.WasPressed(Key.Enter) || Input.Touches.Any(static touch => touch.Phase == TouchPhase.Began);

    /// <summary>
    /// On the way out of the program GeneralRoot may be gone already, and Mask is reached through
    /// it.
    /// </summary>
    protected override void OnDestroy()
    {
        if (GeneralRoot.IsExist)
            Mask.Hide();
    }

    private void Show()
    {
        var (highlight, guides, words) = shown;
        HideParts();
        // Stands before the early return, so that the hold also ends when the lesson clears its
        // flags.
        scene.Hud.Parts[HighlightFlag.AttributeAdvantage].Get<WindAnnounce>()!.IsHeld = highlight.HasFlag(HighlightFlag.AttributeAdvantage);
        // An announcement alone needs no mask: with no highlight and only Announce_Good, nothing
        // is left of the guides and the mask hides.
        if (highlight == 0 && (guides & ~Announcements) == 0)
        {
            Mask.Hide();
            return;
        }
        Mask.Show();
        Mask.cardKinds.Active = guides.HasFlag(GuideFlag.InfoPanel_ArtsCard);
        Mask.winds.Owner.Active = guides.HasFlag(GuideFlag.InfoPanel_Attribute);
        // The first panel in the table wins, so the higher place is taken when two are set.
        // Without a match the default row has Panel 0 and is turned down here, as negative words
        // are.
        if (words >= 0 && panels.FirstOrDefault(panel => guides.HasFlag(panel.Panel)) is { Panel: not 0 } place)
        {
            Mask.navi.Show(place.Height);
            // The same number means another text in each table, so lessons for two must pass ids
            // of TUTORIAL_DETAIL and the others ids of TRL.
            Mask.navi.UpdateTextMessage(Words.Of(World, isForTwo ? Kind.TUTORIAL_DETAIL : Kind.TRL, words));
            Mask.navi.tapObj.Active = guides.HasFlag(GuideFlag.Info_Tap);
        }
        var gesture = operations.FirstOrDefault(one => guides.HasFlag(one.Operation)).Gesture;
        // The highlight decides both dimming and touch: with a part to show the picture is dimmed
        // and not touchable, with none it is the other way round.
        Mask.Mark(
            [.. scene.Hud.Parts.Keys.Where(part => highlight.HasFlag(part)).Select(PlaceOf)],
            [.. arrows.Where(one => guides.HasFlag(one.Arrow)).Select(one => PointOf(one.Part))],
            isDimmed: highlight != 0,
            isTouchable: highlight == 0,
            gesture,
            fromBelow: (guides & CardArrows) != 0 ? CardFoot : 0
        );
    }

    /// <summary>
    /// Gives a function, so the part is looked up when the mask asks and not when the flags are
    /// set. A part that the HUD lacks gives null.
    /// </summary>
    private Func<RectTransform?> PlaceOf(HighlightFlag part) => () => scene.Hud.Parts.GetValueOrDefault(part)?.Rect;

    /// <summary>The hand points at the end of the health that is left, not at the middle of its gauge.</summary>
    private Func<RectTransform?> PointOf(HighlightFlag part) =>
        part == HighlightFlag.HealthGauge && healthMark != null ? () => healthMark.Rect : PlaceOf(part);
}
