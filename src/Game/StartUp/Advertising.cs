using Vortan.Assets.Bundles;
using Vortan.Assets.Holders;
using Vortan.Game.Accounts;
using Vortan.Game.Downloads;

namespace Vortan.Game.StartUp;

/// <summary>
/// The way of a player without an account on this device: agreements, the first options, the account itself and the first download. Closing
/// it without an account leads back to the title.
/// </summary>
public sealed class Advertising : FlowScene
{
    [Screen("Advertising")]
    private static SceneObject View(UiKit ui) => Build(ui, new Advertising { isBackToTitle = true });

    protected override IEnumerator Steps()
    {
        var isGoingOn = true;
        yield return Terms.Ask(Root, isAgreed => isGoingOn = isAgreed);
        if (!isGoingOn)
            yield break;
        yield return BalanceAdjustmentProc(goesOn => isGoingOn = goesOn);
        if (!isGoingOn)
            yield break;
        yield return QuaritySelectProc();
        // Without it, a player with an account seems to have files of an old version.
        Saved.assetVer.UpdateAseetVer();
        yield return Saved.Save();
        yield return CreateUserSelectProc();
        if (Saved.userData.isCreateUser)
            yield return DataDownloadCheck();
    }

    private string Word(int id, params object[] values) => Words.Of(World, Kind.TIT, id, values);

    private IEnumerator BalanceAdjustmentProc(Action<bool> finish)
    {
        var isGoingOn = true;
        yield return Root.Ask<CommonDialog>(dialog =>
        {
            dialog.Setting(Word(500), Word(501));
            dialog.Left.Setup(Word(503), () => isGoingOn = false);
            dialog.Right.Setup(Word(502), null);
        });
        finish(isGoingOn);
    }

    private IEnumerator QuaritySelectProc()
    {
        var quality = 0;
        yield return Root.Ask<SubSelectDialog>(
            dialog => dialog.Setting(Word(1304), Word(1300), Word(1302), Word(1301)),
            dialog => quality = dialog.selectNum
        );
        Saved.common.UpdateCharaIllustQuality(quality);
        AssetBundleManagerVortan.Instance.quality = (AssetBundleManagerVortan.QualityKind)quality;
    }

    /// <summary>A new player gets an account; others fetch theirs, and the title starts again with it.</summary>
    private IEnumerator CreateUserSelectProc()
    {
        while (true)
        {
            var isNew = false;
            yield return Root.Ask<CommonDialog>(dialog =>
            {
                dialog.Setting(Word(600), Word(601));
                dialog.Left.Setup(Word(602), null);
                dialog.Right.Setup(Word(603), () => isNew = true);
            });
            if (isNew)
            {
                yield return CreateUser();
                yield break;
            }
            var isFetched = false;
            yield return AccountCooperation(given => isFetched = given);
            if (!isFetched)
                continue;
            yield return Saved.Save();
            yield return Root.ForceTitleBack();
        }
    }

    /// <summary>Offers to fetch the account from another device, again until it works or the player closes the offer.</summary>
    private static IEnumerator AccountCooperation(Action<bool> finish)
    {
        var status = AccountCooperationDialog.STATUS.FAILED;
        while (status is AccountCooperationDialog.STATUS.CANCEL or AccountCooperationDialog.STATUS.FAILED)
            yield return AccountCooperationDialog.RecaptureOpen(given => status = given);
        finish(status == AccountCooperationDialog.STATUS.SUCCESS);
    }

    private IEnumerator CreateUser()
    {
        var (account, capyStatus) = (Saved.userData, (int?)null);
        // After an interruption the same keys are used again, as the server may know them already.
        if (account.guid == "")
            account.UpdateGuidAndKey(Guid.NewGuid().ToString(), Guid.NewGuid().ToString());
        yield return CapyDialog.Open(Root, account.guid, status => capyStatus = status);
        if (capyStatus is not { } known)
            yield break;
        if (account.region == "")
        {
            yield return Root.Notice(Words.Of(World, Texts.Com.RegionUnknown));
            yield break;
        }
        yield return NewAccount.Create(Root);
        if (account.isCreateUser)
            yield return CapyDialog.UpdateStatus(known);
    }

    /// <summary>The player downloads what the first screens need, or everything.</summary>
    private IEnumerator DataDownloadCheck()
    {
        var (files, tables) = (InitialAssets.GetDLAssetLavels(), DataBaseRoot.Instance.MasterData.loader.GetDLSize());
        var first = InitialAssets.SizeOf(files);
        for (var isChosen = false; !isChosen; )
        {
            var wantsAll = false;
            yield return Root.Ask<SubSelectDialog>(
                dialog =>
                    dialog.Setting(
                        Word(1407),
                        Word(1406, SizeOf(tables + first), SizeOf(tables + AssetHolderRoot.Instance.loader.dlSize)),
                        Word(1408),
                        Word(1400)
                    ),
                dialog => wantsAll = dialog.selectNum == 1
            );
            if (!wantsAll)
            {
                yield return Root.Over<InitialAssetDownload>(
                    page => page.Setting(files, first, tables),
                    type: SceneRoot.SceneChangeProductionType.Fade
                );
                break;
            }
            var question = Root.Confirm(Word(1409));
            yield return question;
            isChosen = question.IsYes;
            if (isChosen)
                yield return Root.Over<AllAssetBundleDownloader>(type: SceneRoot.SceneChangeProductionType.Fade);
        }
    }

    private string SizeOf(long bytes) => DownloadSize.OfWhole(bytes).Text(World);
}
