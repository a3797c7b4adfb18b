namespace Vortan.Game.StartUp;

/// <summary>For developers: opens one screen, with an account and all data but without a question.</summary>
public sealed class DirectOpenFlow : SceneBase
{
    private string target = "Home";

    [Screen("DirectOpenFlow")]
    private static SceneObject View(UiKit ui) =>
        ui.Screen(_ => new DirectOpenFlow { sceneType = SceneType.Loading }, StartPictures.Loading(ui));

    public static SceneRoot Start(World world, string sceneTag) =>
        GameStart.Run(
            world,
            "LocalizeLoad",
            onLoad: () =>
                ((LocalizeLoad)SceneRoot.Instance.activeScene!).Setting(
                    "DirectOpenFlow",
                    isCacheClear: false,
                    () => ((DirectOpenFlow)SceneRoot.Instance.activeScene!).target = sceneTag
                )
        );

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());
    }

    private IEnumerator Steps()
    {
        var account = Saved.userData;
        if (!account.isCreateUser)
        {
            account.UpdateGuidAndKey(Guid.NewGuid().ToString(), Guid.NewGuid().ToString());
            // Or the title would take the new files for those of an old version.
            Saved.assetVer.UpdateAseetVer();
            yield return NewAccount.Create(Root);
        }
        yield return Root.Over<TitleLoad>();
        // The player's data usually comes with home, which kiosks don't have.
        yield return Server.GetHomeInfo();
        Root.ChangeScene(target);
    }
}
