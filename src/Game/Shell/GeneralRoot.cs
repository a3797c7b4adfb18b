using Vortan.Game.Accounts;
using Vortan.Game.Items;
using Vortan.Game.Tutorial;

namespace Vortan.Game.Shell;

/// <summary>The parts of the interface that outlive every screen.</summary>
public sealed partial class GeneralRoot : SingletonBehaviour<GeneralRoot>
{
    /// <summary>Later layers are drawn over earlier ones.</summary>
    public const int PageLayer = 0,
        FrontLayer = 22,
        AdditiveLayer = 23,
        PanelLayer = 30,
        ErrorLayer = 31;

    public required UIFade UIFade { get; init; }
    public required UILoading UILoading { get; init; }
    public required UIReminder Reminder { get; init; }
    public required UIRay UIRay { get; init; }

    /// <summary>Keeps touches from everything but dialogs, while something is told that comes in several.</summary>
    public required UIRay SubCast { get; init; }
    public required FinalCamera finalCamera { get; init; }
    public required Header UIHeader { get; init; }
    public required Footer UIFooter { get; init; }
    public required UIMenuMask uiTutorial { get; init; }

    /// <summary>Something loads, the screen takes no touches, or the guide speaks: the player can't leave the page now.</summary>
    public bool IsBusy => UILoading.display || UIRay.display || uiTutorial.isShow;

    /// <summary>The player can't leave this screen now. A message that comes while another screen loads lies over what keeps touches away.</summary>
    public bool IsHolding(SceneBase screen) =>
        screen is CommonDialog { defalutCanvas.Owner.Layer: ErrorLayer }
            ? UILoading.display || uiTutorial.isShow
            : IsBusy || SceneRoot.Instance.isOpenSceneNow;

    public required TakeoverManager takeover { get; init; }
    public required GeneralPromotingPurchases promotingPurchases { get; init; }

    public MenuSounds Sounds { get; private set; } = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        Sounds = MenuSounds.Create();
        World.AddService<ISystemSound>(Sounds);
        PlayerEvents.Current.On((StaminaChanged _) => StaminaNotice.NotifyStaminaIfNeeded());
        PlayerEvents.Current.On((StaminaFetched _) => StaminaNotice.NotifyStaminaIfNeeded());
    }

    /// <summary>
    /// Dialogs lie over the menu bars, in the order in which they were opened. A failure, or a message from a screen that still loads, must
    /// be seen and answered also while a cover hides the screen or keeps touches away, or the game would stand still. Those that only close one
    /// after the other stay below the cover.
    /// </summary>
    public void SetAdditiveLayer(Canvas canvas, bool isAwaited)
    {
        var isHidden = UIFade is { display: true, panelState: not UIPanel.PanelState.Out } && !SceneRoot.Instance.isClosingAll;
        canvas.Owner.SetLayer(isAwaited || isHidden ? ErrorLayer : AdditiveLayer);
    }

    /// <summary>Pages lie below the menu bars, unless they are opened from a dialog.</summary>
    public void SetPageLayer(Canvas canvas, bool isOverDialog)
    {
        var layer = isOverDialog ? AdditiveLayer : PageLayer;
        if (canvas.Owner.Layer != layer)
            canvas.Owner.SetLayer(layer);
    }
}
