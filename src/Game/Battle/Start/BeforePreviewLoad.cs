using Vortan.Battle.Btl;

namespace Vortan.Game.Battle;

/// <summary>Loads a preview fight behind the card of its fighter, or behind what an introduction shows meanwhile.</summary>
public sealed class BeforePreviewLoad : SceneBase
{
    /// <summary>Least time for which the fighter is shown, however fast the rest loads.</summary>
    private const float ShortestLook = 1.6f;

    /// <summary>An introduction shows its logo or card before anything loads.</summary>
    private const float LoadWaitTime = 3.15f;

    public required IntroducedCard card { get; init; }
    public required TextExpansion logo { get; init; }

    [Screen("BeforePreviewLoad")]
    private static SceneObject View(UiKit ui)
    {
        var (card, logo) = (IntroducedCard.Make(ui), ui.BigWord("", UiKit.WordLook.Prism, 1000));
        var ground = ui.Backdrop(Grounds.Radiant);
        return ui.Screen(
            animation => new BeforePreviewLoad
            {
                sceneType = SceneType.Loading,
                animationContller = animation,
                card = card,
                logo = logo,
                isCheckReturnTitle = false,
                bgmState = (int)MenuSounds.BgmState.Skip,
            },
            ground,
            UiKit.At(card, .5f, .5f, 0, 40),
            UiKit.At(logo, .5f, .5f),
            // In place of the large sign, which would lie over the card.
            UiKit.At(ui.WaitingKite(static () => GeneralRoot.Instance.UILoading.isRferring), 1, 1, -170, -260)
        );
    }

    public override void BeforeLoad(Action loadEvent)
    {
        var order = BattleStart.Next(World);
        logo.Content = order.LoadingWords;
        card.Owner.Active = order.LoadingWords == "";
        if (card.Owner.Active)
            card.Setup(order.LoadingFighter ?? order.Setting.playerTeam.battleCharacters[0].character_id);
        base.BeforeLoad(loadEvent);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        // Between two fights of an introduction, the fighter of the first one is still celebrated.
        if (BattleStart.Next(World).LoadingFighter != null)
            card.Play();
        Run(Steps());

        IEnumerator Steps()
        {
            using var slow = General.HoldLowRate();
            using var silence = General.UILoading.Silence();
            var (setting, begun) = (BattleStart.Next(World).Setting, World.Clock.Time);
            if (setting.mode == Mode.BattlePreview)
                yield return Wait.Seconds(LoadWaitTime);
            var assets = new BattleAssetLoader(World, setting);
            yield return Wait.Until(() => assets.IsDone && isSceneEnable && World.Clock.Time - begun >= ShortestLook);
            Root.Open<BattleScene>();
        }
    }
}
