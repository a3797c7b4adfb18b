/*
 * Builds the menu that leads to options, help, support, films, earlier draws and the title. View
 * makes the entries first and the page last, and each entry holds an action that uses the page
 * when it is tapped. Most entries open a screen through Root, while those that take several steps
 * run as routines on the page.
 */
using Vortan.Game.Accounts;
using Vortan.Game.Draws;
using Vortan.Game.Friends;
using Vortan.Game.Home;
using Vortan.Game.StartUp;
using Vortan.Game.Stories;

namespace Vortan.Game.Menus;

/// <summary>Options, help, records, and the way to the title.</summary>
public sealed class OtherMenuScene(PageFrame frame) : OverPage(frame)
{
    [Screen("OtherMenuScene")]
    private static SceneObject View(UiKit ui)
    {
        // Filled in by the callback of ui.Page below. The entries read it only when tapped, so it
        // may be null while they are made.
        OtherMenuScene page = null!;
        // The entry for the player's code is null unless the flag is "1". IsExist is asked first,
        // so Master isn't read before the database is there.
        var menu = ui.Menu(
            new("gear", Texts.Com.Options, () => page.Root.Open<OptionScene>()),
            new("info", Texts.Com.Help, () => page.Root.Open<HelpListFirst>()),
            new("heart", Texts.Com.Support, () => page.Root.Open<SuppotMenuScene>()),
            new("lock", Texts.Tit.MoveToAnotherDevice, () => page.Run(AccountCooperationDialog.RegistryOpen())),
            DataBaseRoot.IsExist && Master.common_setting.Text("tournament_code_show_flag") == "1"
                ? new("search", Texts.Com.YourCode, () => page.Root.Open<ShowQRCode>())
                : null,
            new("kite", Texts.Com.EarlierDraws, () => page.Root.Open<GashaHistoryDialog>()),
            new("play", Texts.Com.HowItBegan, () => page.Root.Over<OpeningMovieScene>(type: SceneRoot.SceneChangeProductionType.Fade)),
            new("film", Texts.Com.Movies, () => page.Root.Open<MovieList>()),
            new(
                "book",
                Texts.GameModeName.StoryArchive,
                () => page.Run(page.Root.Enter<ArchiveList>()),
                static () => SceneRoot.Instance.IsShut<ArchiveList>()
            ),
            new("home", Texts.Com.BackToTitle, () => page.Run(page.ReturnToTitle()))
        );
        return ui.Page(PageKind.Over, Texts.Com.More, frame => page = new OtherMenuScene(frame), menu);
    }

    /// <summary>
    /// Waits for the answer, and anything but yes leaves the player here.
    /// </summary>
    private IEnumerator ReturnToTitle()
    {
        var question = Root.Confirm(Texts.Com.BackToTitleQuestion);
        yield return question;
        if (question.IsYes)
            Root.ForceTitleBack();
    }
}
