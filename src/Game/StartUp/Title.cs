using System.Collections;
using Vortan.Data;
using Vortan.Data.Player;
using Vortan.Engine.Text;
using Vortan.Game.Shell;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;

namespace Vortan.Game.StartUp;

/// <summary>The first thing that a player sees of the game. A touch leads in.</summary>
public sealed partial class Title : SceneBase
{
    public required FigureView figures { get; init; }
    public required Text userId { get; init; }
    public required Text version { get; init; }
    public required ButtonExpansion screenButton { get; init; }
    public required ButtonExpansion optionButton { get; init; }

    private static UserDataRoot User => UserDataRoot.Instance;

    public override void SetUpScene()
    {
        base.SetUpScene();
        figures.Clear();
        figures.Look(new(-.25f, 1.13f, 3.9f), new(.02f, 1.14f, 0), 25);
        figures.Add(3, new(-.50f, .12f, -1), 18, "HomeIdle");
        figures.Add(5, new(.55f, .1f, -1), -10);
        figures.Add(9000, default, 10, "HomeCheer");
        version.Content = "Ver " + AppVersion.Text;
        var id = UserDataRoot.IsExist ? User.localSaveData.userData.GetAddedRegionCodePlayerId() : "";
        userId.Content = id == "" ? "" : "ID " + id;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        screenButton.onClick += TouchScreen;
        optionButton.onClick += () => Root.OpenScene("OtherMenuScene");
    }

    private void TouchScreen()
    {
        if (!isSceneEnable) return;
        ViewActive(false, isRayOnly: true);
        Run(TitleProcessing());
    }

    private IEnumerator TitleProcessing()
    {
        if (User.localSaveData.userData.isCreateUser) yield return User.UserData.LocalUser.LoadProc();
        else
        {
            var isCreated = false;
            yield return new NewPlayer(Root).Create(() => isCreated = true);
            if (!isCreated)
            {
                ViewActive(true, isRayOnly: true);
                yield break;
            }
        }
        yield return Root.OpenScene("TitleLoad");
        Root.ChangeScene("Home");
    }
}
