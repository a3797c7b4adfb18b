using Vortan.Assets.Bundles;
using Vortan.Assets.Holders;
using Vortan.Data.Save;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Shell;

// What the player chose in the options, applied to the running game.
public sealed partial class GeneralRoot
{
    private static readonly int[] TARGET_FPS = [30, 60],
        RESOLUTION_HEIGHT = [1334, 1334, 1334, 1280];

    private const int MiddleQualityRows = 960,
        LowQualityRows = 640;

    public enum GraphicResolution
    {
        Native,
        P1080,
        P720,
        P540,
        P360,
    }

    public GraphicResolution graphicResolution { get; private set; }

    private int lowRateHolds;

    public required UITapEffect UITapEffect { get; init; }
    public required ItemNamePopup itemNamePopup { get; init; }

    /// <summary>Brings the player's options to ears and eyes.</summary>
    public void SetupOption()
    {
        Sounds.SetVolumes(Saved.common.sound);
        SetPowerSaving(Saved.common.screen.powerSaving_);
        SetGraphicMode(graphicResolution);
        UITapEffect.SetView(Saved.common.screen.isTapEffectView_);
    }

    /// <summary>Shows everything in another language, also what is open now.</summary>
    public void SetLanguage(LanguageKind language)
    {
        if (!AssetHolderRoot.IsExist || !AssetBundleManagerVortan.Instance.ready)
        {
            Words.UseBuiltIn(World, language);
            RefreshWords();
            return;
        }
        AssetBundleManagerVortan.Instance.language = language;
        Run(Steps());

        IEnumerator Steps()
        {
            using (UIRay.ActiveScope())
                yield return Words.Load(World);
            RefreshWords();
        }
    }

    /// <summary>Lets all that is open read its words again.</summary>
    public void RefreshWords()
    {
        foreach (var root in World.Scenes.All.SelectMany(static scene => scene.Roots).ToArray())
        {
            foreach (var text in root.AllInChildren<TextExpansion>(inactive: true))
                text.UpdateDefaultLocalize();
            root.Get<SceneBase>()?.LanguageChanged();
        }
        UIHeader.Refresh();
    }

    /// <summary>
    /// Limits the rows of 3D pictures, together with the player's picture quality. The window keeps its size, and the interface stays
    /// sharp.
    /// </summary>
    public void SetGraphicMode(GraphicResolution mode)
    {
        graphicResolution = mode;
        var rows = mode == GraphicResolution.Native ? int.MaxValue : RESOLUTION_HEIGHT[(int)mode - 1];
        var view = SceneView.Of(World);
        view.MostRows = Math.Min(
            rows,
            Saved.common.screen.drawQuarity_ switch
            {
                // Without a graphics card, fights need coarse pictures to keep their pace.
                _ when view.IsSlow => LowQualityRows,
                ScreenQuarity.Middle => MiddleQualityRows,
                ScreenQuarity.Low => LowQualityRows,
                _ => int.MaxValue,
            }
        );
    }

    /// <summary>Menus run at the full rate only with fine pictures; battles always may.</summary>
    public void SetPowerSaving(PowerSaving saving)
    {
        if (
            lowRateHolds > 0
            || SceneRoot.Instance.activeScene is { sceneType: not SceneType.Battle }
                && Saved.common.screen.drawQuarity_ >= ScreenQuarity.Middle
        )
            saving = PowerSaving.Low;
        World.Clock.TargetFrameRate = TARGET_FPS[saving == PowerSaving.High ? 1 : 0];
    }

    /// <summary>Downloads, long loads and films keep to the low frame rate.</summary>
    public IDisposable HoldLowRate() => new LowRate(this);

    private sealed class LowRate : IDisposable
    {
        private readonly GeneralRoot general;

        public LowRate(GeneralRoot general)
        {
            this.general = general;
            Hold(1);
        }

        public void Dispose() => Hold(-1);

        private void Hold(int change)
        {
            general.lowRateHolds += change;
            // Holds also end with the game.
            if (SceneRoot.IsExist && UserDataRoot.IsExist)
                general.SetPowerSaving(Saved.common.screen.powerSaving_);
        }
    }
}
