/*
 * Leads the tour through dialogs, menus, help, web pages and films. Some stops begin afresh with
 * Open or CloseAll, while others go on from the dialog that the stop before them left in
 * Root.piledScene, so they have to run in list order. Pile opens a scene by its tag and waits for
 * it, and Ask and OpenPage build on it with a callback that fills the dialog. Watch makes two
 * stops for a film: one starts it, the other sees it through and returns to the list.
 */
using Vortan.Content.World;
using Vortan.Core;
using Vortan.Data.Device;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine.Input;
using Vortan.Engine.UI;
using Vortan.Game.Home;
using Vortan.Game.Menus;
using Vortan.Game.Shell;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;
using Vortan.Net;
using Kind = Vortan.Data.Master.LanguageMasterData.Kind;

namespace Vortan.Tour;

/// <summary>The frame of all screens: dialogs, pages, menus.</summary>
public static class ShellStops
{
    /// <summary>
    /// Looked up at each use and not kept, so it follows whatever SceneRoot.Instance is at that
    /// moment.
    /// </summary>
    private static SceneRoot Root => SceneRoot.Instance;

    /// <summary>
    /// The last entries depend on data: each drawn member of Cast.Playable adds two stops through
    /// Watch, and the three lessons add six. The names of the stops come from the members' names in
    /// lower case.
    /// </summary>
    public static IEnumerable<Stop> All =>
        [
            new(
                "places",
                v =>
                {
                    v.Open("Home");
                    v.Tap(.9f, .96f);
                    v.Reach("FooterSubView");
                }
            ),
            new(
                "places-closed",
                v =>
                {
                    // Picks a place whose screen is missing from Root.Screens, so a dialog is
                    // expected and not the place. First throws if there is no such place. The cast
                    // needs the FooterSubView that "places" opened.
                    v.Press(((FooterSubView)Root.piledScene!).places.First(static place => !Root.Screens.Contains(place.Screen)).Button);
                    v.Reach("CommonDialog");
                }
            ),
            new(
                "menu",
                v =>
                {
                    // The dialog of "places-closed" is still open, so the way to the menu starts
                    // again from Home.
                    v.Open("Home");
                    v.Tap(.9f, .96f);
                    v.Reach("FooterSubView");
                    v.Press(((FooterSubView)Root.piledScene!).places.First(static place => place.SceneTag == "OtherMenuScene").Button);
                    v.Reach("OtherMenuScene");
                }
            ),
            new(
                "menu-in",
                v =>
                {
                    // PressLine counts from 0 among the buttons inside the first ScrollView of the
                    // piled scene, so buttons outside the list do not shift the number. A number
                    // beyond the last line throws.
                    PressLine(v, 0);
                    // Catches the options while they are still coming in. Once their state is Done
                    // this pattern no longer matches; "options" then waits for the scene in the
                    // usual way.
                    v.Until(static () => Root.piledScene is OptionScene { sceneState: not SceneBase.SceneState.Done }, "the options");
                    v.Frames(5);
                }
            ),
            new("options", v => v.Reach("OptionScene")),
            new(
                "options-picture",
                v =>
                {
                    v.Tap(.5f, .125f);
                    v.Frames(20);
                }
            ),
            new(
                "options-other",
                v =>
                {
                    v.Tap(.83f, .125f);
                    v.Frames(20);
                }
            ),
            new(
                "language",
                v =>
                {
                    v.Tap(.75f, .21f);
                    v.Reach("LanguageSelect");
                }
            ),
            new(
                "language-question",
                v =>
                {
                    // Needs LanguageSelect on top, as "language" left it. Both presses go to this
                    // one dialog: first the language, then the button that brings the question.
                    var dialog = (LanguageSelect)Root.piledScene!;
                    v.Press(dialog.viewLanguageButtons.tabButtons[0]);
                    v.Press(dialog.okButton);
                    v.Reach("CommonDialog");
                }
            ),
            new(
                "language-changed-places",
                v =>
                {
                    // A yes would lead to the title.
                    v.Press(((CommonDialog)Root.piledScene!).Left.Button);
                    v.Reach("OptionScene");
                    // Sets the language while the menus are already open, so walking back through
                    // OtherMenuScene to FooterSubView shows how screens that were loaded before
                    // take the change.
                    using (v.Host.World.Enter())
                        GeneralRoot.Instance.SetLanguage(Core.LanguageKind.Japanese);
                    v.Wait(1);
                    v.Press(Key.Back);
                    v.Reach("OtherMenuScene");
                    v.Press(Key.Back);
                    v.Reach("FooterSubView");
                }
            ),
            new(
                "language-back",
                v =>
                {
                    // Later stops look for buttons by their English labels, such as "Buns" and
                    // "Quay bun", so English has to be back before them. This stop ends in
                    // OptionScene, where "help" begins with Back.
                    using (v.Host.World.Enter())
                        GeneralRoot.Instance.SetLanguage(Core.LanguageKind.English);
                    v.Wait(1);
                    v.Press(((FooterSubView)Root.piledScene!).places.First(static place => place.SceneTag == "OtherMenuScene").Button);
                    v.Reach("OtherMenuScene");
                    PressLine(v, 0);
                    v.Reach("OptionScene");
                }
            ),
            new(
                "help",
                v =>
                {
                    v.Press(Key.Back);
                    v.Reach("OtherMenuScene");
                    PressLine(v, 1);
                    v.Reach("HelpListFirst");
                }
            ),
            new(
                "help-subject",
                v =>
                {
                    v.Tap(.5f, .14f);
                    v.Reach("HelpListSecond");
                }
            ),
            new(
                "help-page",
                v =>
                {
                    // The same point is tapped as in the first list. The Reach in the stop before
                    // keeps this tap from falling on that list.
                    v.Tap(.5f, .14f);
                    v.Reach("WebViewPopup");
                }
            ),
            new(
                "support",
                v =>
                {
                    v.Open("Home");
                    Pile(v, "SuppotMenuScene");
                }
            ),
            new(
                "inquiry",
                v =>
                {
                    PressLine(v, 0);
                    v.Reach("InquiryDialog");
                }
            ),
            new(
                "credits",
                v =>
                {
                    v.Press(Key.Back);
                    v.Reach("SuppotMenuScene");
                    // Index 3 is the fourth line of the support menu. The inquiry dialog lies over
                    // that menu, so it has to be closed first.
                    PressLine(v, 3);
                    v.Reach("CommonTextScrollDialog");
                }
            ),
            new(
                "repairs",
                v =>
                {
                    // The credits are still open over the support menu, and both have to go before
                    // the next dialog is piled.
                    v.CloseAll();
                    Pile(v, "SupportMenuDialog");
                }
            ),
            new(
                "stamina",
                v =>
                {
                    v.CloseAll();
                    v.Tap(.495f, .033f);
                    v.Reach("CommonDialog");
                }
            ),
            new(
                "dialog",
                v =>
                {
                    v.Open("Home");
                    v.Wait(3);
                    // This dialog stays open on purpose: the next stop piles a second one on it,
                    // and "dialog-closed" takes both away.
                    Ask(v, "CommonDialog", "Leave the match?", "The points that you won today stay yours.");
                }
            ),
            new("dialog-stacked", v => Ask(v, "CommonErrorDialog", "", "The line went quiet. Try again?")),
            new(
                "dialog-closed",
                v =>
                {
                    // Two dialogs are piled here, CommonErrorDialog over CommonDialog. Each Back
                    // must close just the upper one, and the Reach between the two presses shows
                    // that it does.
                    v.Press(Key.Back);
                    v.Reach("CommonDialog");
                    v.Press(Key.Back);
                    v.Reach("Home");
                }
            ),
            new(
                "dialog-of-two",
                v =>
                    Pile(
                        v,
                        "SubSelectDialog",
                        static () =>
                            ((SubSelectDialog)Root.piledScene!).Setting(
                                "Download",
                                "What you need first: 92MB\nEverything: 1GB",
                                "What I need first",
                                "Everything"
                            )
                    )
            ),
            new(
                "dialog-broken",
                v =>
                {
                    v.CloseAll();
                    Pile(v, "ErrorDialog", static () => ((ErrorDialog)Root.piledScene!).Setting(Texts.Com.PageIsIncomplete));
                }
            ),
            new(
                "strip",
                v =>
                {
                    v.CloseAll();
                    using (v.Host.World.Enter())
                        GeneralRoot.Instance.Reminder.Say(Words.Of(v.Host.World, Texts.Frl.AskFriend));
                    // The reminder is awaited by counted frames, as there is no scene tag here
                    // that Reach could look for.
                    v.Frames(40);
                }
            ),
            new(
                "dialog-long",
                v =>
                    Pile(
                        v,
                        "CommonDialog",
                        static () =>
                        {
                            var dialog = (CommonDialog)Root.piledScene!;
                            // The sentence has 86 characters; seven of them with six spaces make
                            // 608. Both callbacks are null, so the answers have no action of their
                            // own here.
                            dialog.SetupYesNo(
                                "Sell these?",
                                string.Join(
                                    " ",
                                    Enumerable.Repeat(
                                        "Equipment that you sell is gone for good, and nobody in the harbour can bring it back.",
                                        7
                                    )
                                ),
                                null,
                                null
                            );
                            dialog.SetWarining();
                        }
                    )
            ),
            new(
                "dialog-choice",
                v =>
                {
                    v.CloseAll();
                    // The callback ignores what is chosen, so the dialog can be shown without
                    // sorting anything.
                    Pile(
                        v,
                        "CommonSelectionDialog",
                        static () =>
                            ((CommonSelectionDialog)Root.piledScene!).Setting(
                                "Sort by",
                                ["Level", "Rarity", "Newest", "Strength", "Number"],
                                static _ => { },
                                1
                            )
                    );
                }
            ),
            // Stamina comes from the tank, for prisms, or with buns.
            new(
                "refill",
                v =>
                {
                    v.Open("Home");
                    using var _ = v.Host.World.Enter();
                    // Hands over a moment one million past the game's present time. It is set
                    // before the plus button is pressed, so the dialog opens with the changed
                    // stamina.
                    UserDataRoot.Instance.UserData.common.stamina.UpdateStamina(TimeFunction.NowUnixTime + 1_000_000);
                    v.Press(GeneralRoot.Instance.UIHeader.lifeView.plusButton);
                    v.Reach("RecoveryMethodSelectDialog");
                }
            ),
            new(
                "refill-buns",
                v =>
                {
                    // The button is found by its label, in the dialog that "refill" left open.
                    // "refill-count" goes on from here in the same way.
                    OpenStops.Press(v, "Buns");
                    v.Reach("RecoveryItemSelectDialog");
                }
            ),
            new(
                "refill-count",
                v =>
                {
                    OpenStops.Press(v, "Quay bun");
                    v.Reach("RecoveryItemUseDialog");
                }
            ),
            new(
                "review",
                v =>
                {
                    v.Open("Home");
                    using (v.Host.World.Enter())
                        Root.Run(ReviewDialog.OpenReview(Root));
                    v.Reach("ReviewDialog");
                }
            ),
            new(
                "reminder",
                v =>
                {
                    v.Open("Home");
                    using (v.Host.World.Enter())
                        QUILLocalPushController.Registration(
                            1,
                            Words.Of(v.Host.World, Kind.COM, 7010),
                            Words.Of(v.Host.World, Kind.COM, 7007),
                            TimeSpan.FromSeconds(.1),
                            NotificationKind.ENERGY_RECOVERY
                        );
                    // The reminder is due after a tenth of a second, so two seconds leave it time
                    // to arrive and be seen.
                    v.Wait(2);
                }
            ),
            new(
                "help-desk",
                v =>
                {
                    Pile(v, "InquiryDialog");
                    // Pile returns only after the dialog is reached, so the cast finds it on top.
                    v.Press(((InquiryDialog)Root.piledScene!).inquiryButton);
                    v.Reach("WebViewPopup");
                    v.Wait(1);
                }
            ),
            new("movies", v => v.Open("MovieList")),
            new(
                "movie",
                v =>
                {
                    v.Tap(.25f, .25f);
                    v.Reach("MoviePlayerDialog");
                    // Seven seconds into the film, so the picture shows the film itself and not
                    // just the player opening.
                    v.Wait(7);
                }
            ),
            new(
                "reward",
                v =>
                {
                    v.Open("Home");
                    // Setting is called through DialogBase, so only the title and the message are
                    // filled in.
                    Pile(
                        v,
                        "CommonRewardDialog",
                        static () => ((DialogBase)Root.piledScene!).Setting("A new season", "The ring is open again.")
                    );
                }
            ),
            new("page", v => OpenPage(v, "/pages/terms")),
            new("page-verification", v => OpenPage(v, "/login.php?lang=en")),
            new("page-missing", v => OpenPage(v, "/pages/nowhere")),
            .. Cast
                .Playable.Where(static member => member.IsDrawn)
                .SelectMany(static member => Watch(member.Name.ToLowerInvariant(), seconds: 13)),
            .. new[] { "lesson_dodge", "lesson_row", "lesson_special" }.SelectMany(static lesson => Watch(lesson, seconds: 1)),
        ];

    /// <summary>Somebody's great moment in a film of his own or the beginning of a lesson, and the way back to the list.</summary>
    private static IEnumerable<Stop> Watch(string film, int seconds)
    {
        // The tag alone is not enough: a scene that has the tag but is not yet enabled does not
        // count as reached.
        static bool IsAt(string tag) => Root.CurrentSceneTag == tag && Root.currentScene is { isSceneEnable: true };
        // True only in a HomeDirectionFlow whose tap icon is active, so no tap is sent before the
        // flow asks for one.
        static bool WaitsForTap() => Root.currentScene is HomeDirectionFlow { screenTapIcon.Active: true };
        // The two stops belong together: the second opens nothing and waits for the film that the
        // first has left running.
        yield return new(
            $"movie-{film}",
            v =>
            {
                using var _ = v.Host.World.Enter();
                v.Open("MovieList");
                var movies = DataBaseRoot.Original.movie_content_master.data;
                // The film "lesson_row" is found by the banner "movie_lesson_row", and its
                // movie_id is what gets played. The search runs when the stop does, not when the
                // list is built, and First throws if no row has that banner.
                Root.Run(MovieList.Play(Root, movies.First(movie => movie.banner_resource == $"movie_{film}").movie_id));
                v.Until(static () => IsAt("Battle"), "the fight");
                // Under Guide.IsFilm the stop ends as soon as the fight is there. Otherwise it
                // waits 13 seconds for a member's film and 1 for a lesson, so that something has
                // happened by then.
                v.Wait(Guide.IsFilm ? 0 : seconds);
            }
        );
        yield return new(
            $"movie-{film}-over",
            static v =>
            {
                using var _ = v.Host.World.Enter();
                // A film can end in two ways: back in the list by itself, or in a flow that waits
                // for a tap. Both have to end this wait, or one kind of film would never get past
                // it.
                v.Until(static () => IsAt("MovieList") || WaitsForTap(), "the end of the film", 90);
                // Asked again because the wait does not tell which of the two ends came. If the
                // list is already there, no tap is sent and the last wait is over at once.
                if (WaitsForTap())
                    v.Tap(.5f, .5f);
                v.Until(static () => IsAt("MovieList"), "the list");
            }
        );
    }

    /// <summary>A line of the menu that is open.</summary>
    private static void PressLine(Visitor v, int number) =>
        v.Press(Root.piledScene!.Owner.AllInChildren<ScrollView>().First().Owner.AllInChildren<ButtonExpansion>().ElementAt(number));

    /// <summary>
    /// The callback goes to OpenScene and fills the dialog by casting Root.piledScene, so it counts
    /// on the new scene being on top when it runs. The world stays entered until the tag is
    /// reached, and after that callers may use the piled scene.
    /// </summary>
    private static void Pile(Visitor v, string sceneTag, Action? onLoad = null)
    {
        using var _ = v.Host.World.Enter();
        Root.OpenScene(sceneTag, onLoad);
        v.Reach(sceneTag);
    }

    /// <summary>
    /// The cast holds for each tag passed in, so the scene of "CommonErrorDialog" has to be a
    /// CommonDialog too. Neither answer is given an action.
    /// </summary>
    private static void Ask(Visitor v, string sceneTag, string title, string message) =>
        Pile(v, sceneTag, () => ((CommonDialog)Root.piledScene!).SetupYesNo(title, message, null, null));

    /// <summary>
    /// A path with a leading slash counts from the root of the data server, so a folder in the
    /// configured address would be dropped, while a query such as lang=en is kept. The title is the
    /// same for each page, including the missing one.
    /// </summary>
    private static void OpenPage(Visitor v, string path)
    {
        // Closes the page of the stop before, so that the popups do not pile up on one another.
        v.CloseAll();
        Pile(
            v,
            "WebViewPopup",
            () =>
                ((WebViewPopup)Root.piledScene!).LoadURL(
                    new Uri(new Uri(ClientRequest.Instance.Config.DataServer), path).AbsoluteUri,
                    "Terms of use"
                )
        );
    }
}
