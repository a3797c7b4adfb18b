using Vortan.Assets.Holders;
using Vortan.Data.Save;
using Vortan.Game.Accounts;
using Vortan.Game.Downloads;

namespace Vortan.Game.StartUp;

/// <summary>
/// The way of somebody who has no account on this device: agreements, and the account itself. Closing it without an account
/// leads back to the title. Whoever has played before says so there, so that nobody else is asked. Further downloads wait in the
/// options: a new player cannot judge them yet.
/// </summary>
public sealed class Advertising : FlowScene
{
    private bool isReturning;

    /// <summary>How far the gauge of the loading pages has come.</summary>
    public float Progress { get; private set; }

    private static LocalSaveData Saved => UserDataRoot.Instance.localSaveData;

    [Screen("Advertising")]
    private static SceneObject View(UiKit ui) => Build(ui, new Advertising { isBackToTitle = true });

    /// <param name="isReturning">The player wants to fetch his account from another device.</param>
    public void Setting(bool isReturning) => this.isReturning = isReturning;

    protected override IEnumerator Steps()
    {
        var isGoingOn = true;
        yield return Terms.Ask(Root, isAgreed => isGoingOn = isAgreed);
        if (!isGoingOn)
            yield break;
        if (isReturning)
        {
            var isFetched = false;
            yield return AccountCooperation(given => isFetched = given);
            if (!isFetched)
                yield break;
            // Whoever has played before knows whether he wants to wait now or later.
            var (tables, first) = (
                DataBaseRoot.Instance.MasterData.loader.GetDLSize(),
                InitialAssets.SizeOf(InitialAssets.GetDLAssetLavels())
            );
            yield return Root.Ask<SubSelectDialog>(
                dialog =>
                    dialog.Setting(
                        Texts.Tit.WhatToDownload,
                        Texts.Tit.WhatToDownloadHint,
                        Words.Of(World, Texts.Tit.FilesToBegin, SizeOf(tables + first)),
                        Words.Of(World, Texts.Tit.FilesAll, SizeOf(tables + AssetHolderRoot.Instance.loader.dlSize))
                    ),
                dialog => Root.WantsAllFiles = dialog.selectNum == 1
            );
            // The title starts again, as the player who came back.
            yield return Root.ForceTitleBack(isCacheClear: true);
            yield break;
        }
        yield return CreateUser();
        if (Saved.userData.isCreateUser)
            yield return FetchFirstFiles();
    }

    private string SizeOf(long bytes) => DownloadSize.Of(bytes).Text(World);

    /// <summary>Offers to fetch the account from another device, again until it works or the player closes the offer.</summary>
    private static IEnumerator AccountCooperation(Action<bool> finish)
    {
        var status = AccountCooperationDialog.STATUS.FAILED;
        while (status is AccountCooperationDialog.STATUS.CANCEL or AccountCooperationDialog.STATUS.FAILED)
            yield return AccountCooperationDialog.RecaptureOpen(given => status = given);
        finish(status == AccountCooperationDialog.STATUS.SUCCESS);
    }

    private IEnumerator FetchFirstFiles()
    {
        var (files, masterSize) = (InitialAssets.GetDLAssetLavels(), DataBaseRoot.Instance.MasterData.loader.GetDLSize());
        yield return Root.Over<InitialAssetDownload>(page =>
            page.Setting(files, InitialAssets.SizeOf(files), masterSize, Progress = InitialAssetDownloadCheck.Share)
        );
        Saved.assetVer.UpdateAseetVer();
        yield return Saved.Save();
    }

    private IEnumerator CreateUser()
    {
        var (account, capyStatus) = (Saved.userData, (int?)null);
        // A try that was cut off goes on with the same keys, as the server may know them already.
        if (account.guid == "")
            account.UpdateGuidAndKey(Guid.NewGuid().ToString(), Guid.NewGuid().ToString());
        // A page that did not come in time is no reason to begin all over.
        for (var isAgain = true; isAgain; )
        {
            yield return CapyDialog.Open(Root, account.guid, status => capyStatus = status);
            isAgain = capyStatus != null && account.region == "";
            if (isAgain)
                yield return World.Service<ServerDialogs>().AskRetry(choice => isAgain = choice);
        }
        if (capyStatus is not { } known || account.region == "")
            yield break;
        yield return NewAccount.Create(Root);
        if (account.isCreateUser)
            yield return CapyDialog.UpdateStatus(known);
    }
}
