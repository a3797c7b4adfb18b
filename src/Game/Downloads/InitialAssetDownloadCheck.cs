/*
 * Decides between title and game what happens to missing or outdated files. Pass opens this scene,
 * which measures the missing files in BeforeLoad and sets selectType in Steps. When the scene
 * closes, Pass reads the result: it returns to the title, opens the download page with the
 * measured list and sizes, or simply goes on. TellOutdated can also be used without the scene.
 */
namespace Vortan.Game.Downloads;

/// <summary>Finds out what the first screens lack, and asks whether to fetch it now.</summary>
public sealed class InitialAssetDownloadCheck : FlowScene
{
    public enum SelectType
    {
        /// <summary>
        /// The first value is also the initial one, so it stands when Steps finds nothing to tell
        /// or ask.
        /// </summary>
        NoNeedUpdate,
        NotSelectUpdate,
        SelectUpdate,
        ClearUpdate,
    }

    public SelectType selectType { get; private set; }
    public IReadOnlyCollection<string> downloadFileList { get; private set; } = [];
    public long assetSize { get; private set; }
    public long masterSize { get; private set; }
    public long dlSize => assetSize + masterSize;

    [Screen("InitialAssetDownloadCheck")]
    private static SceneObject View(UiKit ui) => Build(ui, new InitialAssetDownloadCheck());

    /// <summary>The whole step between title and game.</summary>
    /// <param name="onChosen">False when the player rather stays at the title.</param>
    public static IEnumerator Pass(SceneRoot root, Action<bool> onChosen)
    {
        // Filled when the scene closes, because list, sizes and choice are read from it
        // afterwards.
        InitialAssetDownloadCheck? check = null;
        yield return root.Ask<InitialAssetDownloadCheck>(onClose: closed => check = closed);
        switch (check?.selectType)
        {
            case SelectType.ClearUpdate:
                root.ForceTitleBack(isCacheClear: true);
                onChosen(false);
                break;
            case SelectType.SelectUpdate:
                yield return root.Over<InitialAssetDownload>(
                    page => page.Setting(check.downloadFileList, check.assetSize, check.masterSize),
                    type: SceneRoot.SceneChangeProductionType.Fade
                );
                onChosen(true);
                break;
            default:
                // Only a refused download gives false. NoNeedUpdate, or no scene at all, gives
                // true, and the player goes on.
                onChosen(check?.selectType != SelectType.NotSelectUpdate);
                break;
        }
    }

    /// <summary>Files of an older format have to go. The player hears so before.</summary>
    public static IEnumerator TellOutdated(SceneRoot root, Action onTold)
    {
        // Without a created user, or when the check asks for no clearing, it ends silently and
        // onTold isn't called.
        if (!Saved.userData.isCreateUser || !Saved.assetVer.isCheckClearAsset())
            yield break;
        yield return root.Notice(Texts.Tit.FilesOutOfDate);
        onTold();
    }

    public override void BeforeLoad(Action loadEvent)
    {
        // The list comes first, since the bundle size is computed from it.
        downloadFileList = InitialAssets.GetDLAssetLavels();
        (assetSize, masterSize) = (InitialAssets.SizeOf(downloadFileList), DataBaseRoot.Instance.MasterData.loader.GetDLSize());
        base.BeforeLoad(loadEvent);
    }

    protected override IEnumerator Steps()
    {
        yield return TellOutdated(Root, () => selectType = SelectType.ClearUpdate);
        // Outdated files are cleared first, so a download isn't offered in the same pass.
        if (selectType != SelectType.ClearUpdate && dlSize > 0)
        {
            // Refusal is set before asking, so that only a yes changes it.
            selectType = SelectType.NotSelectUpdate;
            var question = Root.Confirm(Texts.Tit.DownloadQuestion, DownloadSize.Of(dlSize).Text(World));
            yield return question;
            if (question.IsYes)
                selectType = SelectType.SelectUpdate;
        }
    }
}
