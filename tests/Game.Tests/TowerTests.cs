using System.Collections;
using Vortan.Battle.Btl;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Game.Battle;
using Vortan.Game.Shell;
using Vortan.Game.StartUp;
using Vortan.Game.Tower;

namespace Vortan.Tests;

/// <summary>The Tower remembers, whatever becomes of the program.</summary>
public sealed class TowerTests : GameTests
{
    /// <summary>Its fighters rest from the beginning of a battle on, so that nothing is won by closing the program.</summary>
    [Fact]
    public void ABattleThatWasCutOffGoesOnOrCounts()
    {
        game.Enter();
        var landing = DataBaseRoot.Original.total_battle_layer.data[0];
        var fighter = UserDataRoot
            .Instance.UserData.unit.unitInfo.First(static unit => unit is { isDispatch: false, isTraining: false })
            .id;
        SceneRoot.Instance.Run(new TowerBattle(SceneRoot.Instance, landing).Start([fighter]));
        Fight();

        Restart();
        game.Press<Title>(title => title.screenButton);
        game.Reach("CommonDialog");
        game.Press<CommonDialog>(dialog => dialog.Right.Button);
        Fight();
        var setting = game.World.FindService<BattleOrder>()!.Setting;
        Assert.Equal(
            (Mode.TotalBattle, landing.id, fighter),
            (setting.mode, setting.spec.layerId, setting.playerTeam.battleCharacters.Single().character_id)
        );

        Restart();
        game.Press<Title>(title => title.screenButton);
        game.Reach("CommonDialog");
        game.Press<CommonDialog>(dialog => dialog.Left.Button);
        game.Wait(static () => !UserDataRoot.Instance.localSaveData.storyBattleCash.isCash, "the end of the old battle");
        var tower = TotalBattleFunction.TowerOf(landing);
        Wait(SceneRoot.Instance.DownloadTotalBattleLevelList(tower), "the stairs");
        Wait(SceneRoot.Instance.DownloadTotalBattleLayerInfo(tower, landing.total_battle_level_id), "the landing");
        Assert.Equal(
            [fighter],
            UserDataRoot.Instance.UserData.Total.GetLayerInfoResponse(tower, landing.total_battle_level_id)!.UsedCharacterIdList
        );

        void Wait(IEnumerator steps, string what)
        {
            var routine = SceneRoot.Instance.Run(steps);
            game.Wait(() => routine.IsDone, what);
        }
        void Fight() => game.Wait(static () => SceneRoot.Instance.activeScene is BeforeBattleLoad, "the battle");
    }
}
