/*
 * Drives the TakeoverManager by hand for the platform chosen in the tabs, and writes calls and
 * results to the page's log. The three account steps share Try, which receives the manager's
 * method as a delegate and runs it as a coroutine. ReadUser asks the sign-in for its user instead,
 * and the remaining buttons write a line at once.
 */
using Vortan.Game.Accounts;
using Platform = Vortan.Game.Accounts.TakeoverManager.SocialPlatform;
using Result = Vortan.Game.Accounts.TakeoverManager.Result;

namespace Vortan.Game.Debug;

/// <summary>Links the account to each sign-in service, restores it from there, and unlinks it, step by step.</summary>
public sealed class TakeoverTest(PageFrame frame, Text log) : LogPage(frame, log)
{
    public required TabButtonGroup platforms { get; init; }

    /// <summary>
    /// The tab's index is cast straight to the enum, so the captions in View have to follow the
    /// order of its values. A negative index counts as 0.
    /// </summary>
    private Platform Chosen => (Platform)Math.Max(0, platforms.currentIndex);

    [Screen("TakeoverTest")]
    private static SceneObject View(UiKit ui)
    {
        TakeoverTest page = null!;
        var (lines, log) = Log(ui, 1180);
        var platforms = ui.TabGroup(1024, 88, "Google", "Centre", "Face", "Twitter", "Apple", "Own");
        // The delegate picks a method from a manager passed in later, so General.takeover is read
        // when the step runs, not when the page is built.
        ButtonExpansion Step(string name, Func<TakeoverManager, Func<Platform, Action<Result>?, Routine>> step) =>
            Tool(ui, name, () => page.Run(page.Try(name, step)));
        return ui.Page(
            PageKind.Over,
            "Sign-ins",
            frame => page = new TakeoverTest(frame, log) { platforms = platforms },
            platforms,
            ui.Row(
                20,
                Step("Registry", static manager => manager.Registry),
                Step("Recapture", static manager => manager.Recapture),
                Step("Unregister", static manager => manager.Unregister)
            ),
            ui.Row(
                20,
                Tool(ui, "UserID", () => page.Run(page.ReadUser())),
                // The services' pages don't stay signed in.
                Tool(ui, "Reset", () => page.Write($"{page.Chosen}Reset()")),
                Tool(ui, "IsAvailable", () => page.Write($"{page.Chosen}IsAvailable():{TakeoverManager.IsAvailable(page.Chosen)}"))
            ),
            lines
        );
    }

    /// <summary>Tells who has signed in. Of the token, which is secret, it shows only the length.</summary>
    private IEnumerator ReadUser()
    {
        // Read once, so that changing tabs during the wait can't mix two platforms in one run.
        var platform = Chosen;
        Write($"{platform}UserID()");
        if (TakeoverManager.IsAvailable(platform))
            yield return General.takeover.SignIn.GetAccessToken(
                platform,
                (result, token) =>
                    Write(
                        token != null ? $"Welcome: {token.name}!\nUserID: {token.userId}\nToken: ***\nTokenLength: {token.token.Length}"
                        : result == Result.Canceled ? "Canceled"
                        : $"Error: {result}"
                    )
            );
        else
            Write("This platform has not supported.");
    }

    private IEnumerator Try(string name, Func<TakeoverManager, Func<Platform, Action<Result>?, Routine>> step)
    {
        // Kept for the whole run, as the callback and the last line come after a wait.
        var platform = Chosen;
        Write($"{name}Routine({platform})");
        // The callback writes the result whenever it arrives; "Finished" follows the end of the
        // routine itself, so it appears even if no result was reported.
        yield return step(General.takeover)(platform, result => Write($"{name}Routine({platform}):{result}"));
        Write($"{name}Routine({platform}):Finished");
    }
}
