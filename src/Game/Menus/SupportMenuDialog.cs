/*
 * Offers help that can be reached without an account: news, contact, downloads, repairs and a
 * reset of the device. View builds the lines and the dialog around them, and BeforeLoad disables
 * the lines listed in NonUseButton while no user has been created. Repair and reset each ask first
 * and then lead to the title, but they clear different things: the one the cache, the other the
 * local save.
 */
using Vortan.Game.Accounts;
using Vortan.Game.Downloads;

namespace Vortan.Game.Menus;

/// <summary>Help before entering the game: options, news, downloads and repairs.</summary>
public sealed class SupportMenuDialog : DialogBase
{
    private const float Width = 940,
        Height = 1370;

    /// <summary>They make sense only with an account.</summary>
    public required ButtonExpansion[] NonUseButton { get; init; }

    [Screen("SupportMenuDialog")]
    private static SceneObject View(UiKit ui)
    {
        // Assigned at the end of View. The actions below read it only when a line is tapped, by
        // which time it is set.
        SupportMenuDialog menu = null!;
        // Makes one line of the menu and ties its action to the tap, so the lines share one size.
        ButtonExpansion Line(string icon, TextId words, Action action)
        {
            var entry = ui.Entry(icon, words, 860, 116);
            entry.onClick += action;
            return entry;
        }
        // This line and the reset are kept in variables because they go into the column and into
        // NonUseButton as well.
        var link = Line("lock", Texts.Tit.MoveToAnotherDevice, () => menu.Run(AccountCooperationDialog.RegistryOpen()));
        var reset = Line("warn", Texts.Com.ResetDevice, () => menu.Run(menu.OnUserDataCCButtonPressed()));
        // The news opens with isChangeSceneEnable false, so a link chosen there isn't followed to
        // another screen.
        var lines = ui.Column(
            14,
            Line("info", Texts.Com.News, () => menu.Run(menu.Root.OpenInfomationList(isChangeSceneEnable: false))),
            link,
            Line("heart", Texts.Com.WriteToUs, () => menu.Root.Open<InquiryDialog>()),
            Line("down", Texts.Com.DownloadEverything, () => menu.Run(menu.Root.DownloadAll())),
            Line("search", Texts.Com.RepairFiles, () => menu.Run(menu.OnCCButtonPressed())),
            reset,
            Line("home", Texts.Com.Website, () => Links.OpenPage(menu.Root, "official_website")),
            Line("friends", Texts.Com.SocialMedia, () => Links.OpenPage(menu.Root, "official_twitter"))
        );
        var close = ui.CloseButton();
        var (box, title) = ui.DialogBox(Width, Height, UiKit.At(lines, .5f, .5f, 0, 22), UiKit.At(close, .5f, 0, 0, 92));
        return ui.Dialog(
            box,
            menu = new SupportMenuDialog
            {
                animationContller = ui.DialogStates(box),
                dialogTitle = title,
                buttons = [close],
                NonUseButton = [link, reset],
            }
        );
    }

    public override void BeforeLoad(Action loadEvent)
    {
        Setting(Words.Of(World, Texts.Com.Support), "");
        if (!Saved.userData.isCreateUser)
            foreach (var button in NonUseButton)
            {
                // Disabling stops the use of the button, and the group below makes it look faint,
                // at 45 per cent.
                button.Disable();
                button.Owner.Add(new CanvasGroup { Alpha = .45f });
            }
        base.BeforeLoad(loadEvent);
    }

    /// <summary>Downloaded files come again, so that broken ones are replaced.</summary>
    private IEnumerator OnCCButtonPressed()
    {
        // The player's save isn't touched on this path.
        var question = Root.Confirm(Texts.Tit.CacheQuestion);
        yield return question;
        if (question.IsYes)
            Root.ForceTitleBack(isCacheClear: true);
    }

    /// <summary>Clears what this device stores about the player. The progress is on the server.</summary>
    private IEnumerator OnUserDataCCButtonPressed()
    {
        // Uses Warn where the repair uses Confirm, as this removes the local save. Any answer but
        // yes ends the routine before something is changed.
        var question = Root.Warn(Texts.Tit.ResetQuestion);
        yield return question;
        if (!question.IsYes)
            yield break;
        // The loading sign is held only for this step and let go before the save is deleted. The
        // flags are restored first, while the local save still exists.
        using (General.UILoading.Hold())
            yield return Player.RestoreGamemodeFlags(null);
        Player.DeleteLocalSave();
        Root.ForceTitleBack();
    }
}
