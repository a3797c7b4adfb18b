/*
 * Gives the staff a first page with the kiosk's servers and a menu for languages, terms and
 * picture. The first page leads either to the visitors' login or to that menu. The menu's jobs
 * that need an answer run as coroutines on the page: each waits for a dialog, stops if it was
 * refused or cancelled, and only then saves, loads or opens the next sheet. Every page's buttons
 * are wired before the page itself exists, through a local that its factory fills.
 */
using Vortan.Game.Menus;

namespace Vortan.Game.Venue;

/// <summary>The first page of a kiosk: which servers it plays on, and the door for visitors.</summary>
public sealed class ConventionTop(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// Built empty; Show fills it from the server settings each time.
    /// </summary>
    public required Text networkConfig { get; init; }

    [Screen("ConventionTop")]
    private static SceneObject View(UiKit ui)
    {
        ConventionTop page = null!;
        var servers = ui.Paragraph("", 960, color: Tint.White);
        var (open, menu) = (
            ui.Button(Texts.Com.VenueBegin, width: 820, height: 132, icon: "home"),
            ui.Button(Texts.Com.VenueMenu, ButtonLook.Night, 820, 112, "gear")
        );
        open.onClick += () => page.Root.Open<ConventionReadQRCodeLogin>();
        menu.onClick += () => page.Root.Open<ConventionSupportMenu>();
        return ui.Page(
            PageKind.Over,
            Texts.Com.VenueKiosk,
            frame => page = new ConventionTop(frame) { networkConfig = servers },
            ui.Node("sky", 1024, 520, UiKit.At(ui.FlyingKite(), .5f, .5f)),
            ui.Heading(Texts.Com.VenueServers, 1024),
            servers,
            open,
            menu
        );
    }

    protected override void GoBack() => Root.ForceTitleBack();

    protected override void Show()
    {
        var config = Server.Config;
        // Two lines: the API server with its port, then the data server. A server "a" on port 80
        // with data server "b" gives "a:80" above "b".
        networkConfig.Content = $"{config.ApiServer}:{config.ApiPort}\n{config.DataServer}";
        // Follows the text, because the paragraph was built empty and now holds two lines.
        Arrange();
    }
}

/// <summary>What the staff sets between two visitors.</summary>
public sealed class ConventionSupportMenu(PageFrame frame) : OverPage(frame)
{
    [Screen("ConventionSupportMenu")]
    private static SceneObject View(UiKit ui)
    {
        ConventionSupportMenu page = null!;
        // The lines are built while page is still null, so presses that need it must be lambdas
        // that read it later. ConventionOptionScene.Open is static and can be passed directly.
        ButtonExpansion Line(string icon, TextId words, Action press)
        {
            var button = ui.Button(words, ButtonLook.Light, 820, 132, icon);
            button.onClick += press;
            return button;
        }
        return ui.Page(
            PageKind.Over,
            Texts.Com.VenueMenu,
            frame => page = new ConventionSupportMenu(frame),
            ui.Node("margin", 1024, 40),
            Line("book", Texts.Com.VenueLanguages, () => page.Run(page.ChangeLanguage())),
            Line("lock", Texts.Com.VenueTerms, () => page.Run(page.SyncLevels())),
            Line("gear", Texts.Com.VenuePicture, ConventionOptionScene.Open),
            Line("back", Texts.Com.Close, () => page.GoBack())
        );
    }

    /// <summary>Unlike a visitor's choice this one stays.</summary>
    private IEnumerator ChangeLanguage()
    {
        var saved = Saved.common;
        // Starts from the saved pair with isOk false, so if the callback never runs, nothing is
        // changed.
        var (view, voice, isOk) = (saved.other.viewLanguage_, saved.other.voiceLanguage_, false);
        yield return ConventionLanguageSelect.Ask(dialog =>
            (view, voice, isOk) = (dialog.SelectViewLanguage, dialog.SelectVoiceLanguage, dialog.isOk)
        );
        // Compares both languages at once: a new voice with the same view still counts as a
        // change. Confirming the same pair ends here and spares the save and the return to the
        // title.
        if (!isOk || (view, voice) == (saved.other.viewLanguage_, saved.other.voiceLanguage_))
            yield break;
        saved.UpdateViewLanguage(view);
        saved.UpdateVoiceLanguage(voice);
        // Waited for, so that the title comes back only after the save has ended.
        yield return saved.SaveProc();
        Root.ForceTitleBack(isCacheClear: true);
    }

    /// <summary>
    /// Asks for the staff's word, loads the master data, then opens the sheet, in that order.
    /// </summary>
    private IEnumerator SyncLevels()
    {
        // Stays false when the box is cancelled, which ends the job.
        var isStaff = false;
        yield return ConventionPasswordAuthenticationDialog.Ask(answer => isStaff = answer);
        if (!isStaff)
            yield break;
        // The hold covers only the load in the next statement and is released before the sheet
        // opens.
        using (General.UILoading.Hold())
            yield return DataBaseRoot.Instance.MasterData.loader.BoostLoadProc();
        yield return Root.Open<ConventionLevelSync>();
    }
}

/// <summary>A sheet on which the staff notes the terms of a round. It changes nothing by itself.</summary>
public sealed class ConventionLevelSync(BoxFrame frame) : BoxDialog(frame)
{
    [Screen("ConventionLevelSync")]
    private static SceneObject View(UiKit ui)
    {
        const float Width = BoxDialogs.Inner;
        // The tabs run from 0 up to and including this number, so 7 gives eight of them.
        const int MostBoards = 7;
        // The label is 420 wide and sits 210 from the left edge, half its width, so that it starts
        // at the edge. The row is moved in from the right by half its own width: 100 for a row of
        // 200. A line without controls gets an empty row.
        SceneObject Line(Phrase words, params Element[] controls)
        {
            var row = ui.Row(24, controls);
            return ui.Node(
                "line",
                Width,
                100,
                UiKit.At(ui.Label(words, Style.Cell, Tint.Text, 420), 0, .5f, 210),
                UiKit.At(row, 1, .5f, -row.Rect.Width / 2)
            );
        }
        // Makes a new field on each call, since every line needs one of its own.
        InputField Number() => ui.Field("", 200, 88, mostCharacters: 10);
        var close = ui.CloseButton();
        return ui.Box(
            Texts.Com.VenueTerms,
            frame => new ConventionLevelSync(frame) { buttons = [close] },
            Line(Texts.Com.SyncLevel, ui.Switch(), Number()),
            ui.TabGroup(Width, 84, Texts.Com.SyncAll, Texts.Com.SyncStronger),
            Line(Texts.Com.ClassTitle),
            ui.TabGroup(Width, 84, [.. Enumerable.Range(0, MostBoards + 1).Select(static count => (Phrase)$"{count}")]),
            Line(Texts.Com.SyncRank, ui.Switch(), Number()),
            Line(Texts.Com.SyncFragments, ui.Switch()),
            Line(Texts.Com.SyncNumber, Number()),
            ui.TabGroup(Width, 84, Texts.Com.LineAny, Texts.Com.LineDirect, Texts.Com.LineRelay),
            close
        );
    }
}

/// <summary>The options of the picture alone.</summary>
public static class ConventionOptionScene
{
    /// <summary>
    /// Must stay equal to the class name, because Open asks for the scene by nameof.
    /// </summary>
    [Screen("ConventionOptionScene")]
    private static SceneObject View(UiKit ui)
    {
        var screen = OptionScene.View(ui);
        // Set before the screen is handed back, so the scene already knows it when it is first
        // shown.
        screen.Get<OptionScene>()!.IsPictureOnly = true;
        return screen;
    }

    public static void Open() => SceneRoot.Instance.OpenScene(nameof(ConventionOptionScene));
}
