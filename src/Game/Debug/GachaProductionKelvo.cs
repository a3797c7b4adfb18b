/*
 * Plays a draw's animation with a rarity and a production type picked on two tab groups.
 * BeforeLoad lets the manager load first and only then passes control to the base class; DoneStart
 * plays once, and each tab change or press of Again plays anew through PlayProduction. The tab
 * handlers store the choice in maxRarity and psType, which PlayProduction reads every time.
 */
using Vortan.Game.Draws.Production;
using Vortan.Rules.Draws.Production;

namespace Vortan.Game.Debug;

/// <summary>Plays the animation of draws with any rarity and any special events, without a draw.</summary>
public sealed class GachaProductionKelvo : SceneBase
{
    private const int Kites = 10;

    public int productionId { get; set; } = 1;
    public int maxRarity { get; set; }
    public ProductionSwitchType psType { get; set; }
    public required GachaProductionManager manager { get; init; }

    [Screen("GachaProductionKelvo")]
    private static SceneObject View(UiKit ui)
    {
        GachaProductionKelvo screen = null!;
        var (manager, picture, words) = GachaProductionManager.Make(ui);
        var rarities = ui.TabGroup(700, 76, "Silver", "Gold", "Aurora");
        var types = ui.TabGroup(1020, 66, [.. Enum.GetNames<ProductionSwitchType>().Select(static name => (Phrase)name)]);
        rarities.SetOnTabChangeEvent(rarity =>
        {
            screen.maxRarity = rarity;
            screen.PlayProduction();
        });
        types.SetOnTabChangeEvent(type =>
        {
            // Casts the tab position straight to the enum. The tabs are made from Enum.GetNames,
            // which goes by value, so this holds as long as the values run from 0 without gaps.
            screen.psType = (ProductionSwitchType)type;
            screen.PlayProduction();
        });
        var again = ui.Button("Again", ButtonLook.Night, 230, 76);
        again.onClick += () => screen.PlayProduction();
        return ui.Screen(
            animation =>
                screen = new GachaProductionKelvo
                {
                    sceneType = SceneType.Etc,
                    bgmState = (int)MenuSounds.BgmState.GachaProduction,
                    animationContller = animation,
                    manager = manager,
                },
            picture,
            ui.Node(
                "page",
                1080,
                1920,
                words,
                UiKit.TopLeft(rarities, 30, 30),
                UiKit.TopLeft(again, 800, 30),
                UiKit.TopLeft(types, 30, 116)
            )
        );
    }

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            // The base call waits behind this yield, so loadEvent is handed on only after the
            // manager's loading has finished.
            yield return manager.Load(productionId, maxRarity, GachaProductionFunction.ToPsFlag(psType));
            base.BeforeLoad(loadEvent);
        }
    }

    public override void DoneStart()
    {
        PlayProduction();
        base.DoneStart();
    }

    public override void Dispose()
    {
        manager.pier.Clear();
        base.Dispose();
    }

    public void PlayProduction()
    {
        // Comes before the new parameters, because a tab or Again can be pressed while an earlier
        // play is still running.
        manager.RequestGachaEnd();
        manager.DecideGimicParams(maxRarity, GachaProductionFunction.ToPsFlag(psType));
        // Only entry 0 gets the chosen rarity, the other nine get 0: a maxRarity of 2 gives 2, 0,
        // 0 and so on.
        manager.PlayProduction(Enumerable.Range(0, Kites).Select(number => number == 0 ? maxRarity : 0));
    }
}
