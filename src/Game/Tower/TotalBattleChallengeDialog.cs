/*
 * Lists the tasks of one landing, with nothing to do but close. SettingLayerId stores the
 * landing's id, and Show looks it up in the master table and fills the rows from
 * TotalBattleFunction.TasksOf.
 */
namespace Vortan.Game.Tower;

/// <summary>What the next landing counts besides the victory.</summary>
public sealed class TotalBattleChallengeDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Stays -1 until SettingLayerId is called, which has to happen before Show.
    /// </summary>
    private int layerID = -1;

    private ThingList<TotalBattleResult.LandingTask> challengeItems = null!;

    public void SettingLayerId(int layerID) => this.layerID = layerID;

    [Screen("TotalBattleChallengeDialog")]
    private static SceneObject View(UiKit ui)
    {
        var tasks = ui.Rows<TotalBattleResult.LandingTask>(static (task, row) => task.Show(row), width: BoxDialogs.Inner, height: 120);
        var close = ui.Button(Texts.Com.Close, ButtonLook.Night, 400, 112);
        return ui.Box(
            Texts.Str.TaskTab,
            frame => new TotalBattleChallengeDialog(frame) { challengeItems = tasks, buttons = [close] },
            tasks,
            close
        );
    }

    /// <summary>
    /// An id without a row gives an empty list, just like a landing without tasks.
    /// </summary>
    protected override void Show() =>
        challengeItems.Show(
            Master.total_battle_layer.GetData(layerID) is { } landing ? TotalBattleFunction.TasksOf(World, landing) : [],
            Words.Of(World, Texts.Str.NoTasks)
        );
}
