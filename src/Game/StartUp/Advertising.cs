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

    private string Word(TextId text, params object[] values) => Words.Of(World, text, values);

    private IEnumerator BalanceAdjustmentProc(Action<bool> finish)
    {
        var isGoingOn = true;
        yield return Root.Ask<CommonDialog>(dialog =>
        {
            dialog.Setting(Word(Texts.Tit.BalanceTitle), Word(Texts.Tit.BalanceText));
            dialog.Left.Setup(Word(Texts.Tit.GoBack), () => isGoingOn = false);
            dialog.Right.Setup(Word(Texts.Tit.BalanceGoOn), null);
        });
        finish(isGoingOn);
    }

    private IEnumerator QuaritySelectProc()
    {
        var quality = 0;
        yield return Root.Ask<SubSelectDialog>(
            dialog =>
                dialog.Setting(
                    Word(Texts.Tit.QualityTitle),
                    Word(Texts.Tit.QualityText),
                    Word(Texts.Tit.QualityHigh),
                    Word(Texts.Tit.QualityLight)
                ),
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
                dialog.Setting(Word(Texts.Tit.WhoPlays), Word(Texts.Tit.WhoPlaysText));
                dialog.Left.Setup(Word(Texts.Tit.PlayedBefore), null);
                dialog.Right.Setup(Word(Texts.Tit.NewPlayer), () => isNew = true);
                dialog.Right.Button.SetStarting();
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
        {
            // A save folder that was copied without its key still remembers its player.
            Saved.ForgetPlayer();
            Player.DeleteLocalSave();
            account.UpdateGuidAndKey(Guid.NewGuid().ToString(), Guid.NewGuid().ToString());
        }
        yield return CapyDialog.Open(Root, account.guid, status => capyStatus = status);
        if (capyStatus is not { } known)
            yield break;
        if (account.region == "")
        {
            yield return Root.Notice(Texts.Com.RegionUnknown);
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
                        Word(Texts.Tit.Download),
                        Word(Texts.Tit.DownloadHowMuch, SizeOf(tables + first), SizeOf(tables + AssetHolderRoot.Instance.loader.dlSize)),
                        Word(Texts.Tit.DownloadFirst),
                        Word(Texts.Tit.DownloadAll)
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
            var question = Root.Confirm(Texts.Tit.DownloadAllQuestion);
            yield return question;
            isChosen = question.IsYes;
            if (isChosen)
                yield return Root.Over<AllAssetBundleDownloader>(type: SceneRoot.SceneChangeProductionType.Fade);
        }
    }

    private string SizeOf(long bytes) => DownloadSize.OfWhole(bytes).Text(World);
}
