using System.Globalization;
using Vortan.Api;

namespace Vortan.Game.Menus;

/// <summary>Asks for a kind word at a good moment, seldom, and never again after the player has given one.</summary>
public sealed class ReviewDialog : DialogBase
{
    public enum Choice
    {
        None = -1,
        Review = 1,
        Later,
        Contact,
    }

    private const int MAX_REVIEW_COUNT = 3,
        MostDays = 30;
    private const string Key = "review_last_";

    public Choice choice { get; private set; } = Choice.None;

    [Screen("ReviewDialog")]
    private static SceneObject View(UiKit ui)
    {
        var text = ui.Paragraph(Texts.Com.ReviewHint, 800, align: Align.Center);
        var (review, later, contact) = (
            ui.Button(Texts.Com.ReviewYes, width: 780),
            ui.Button(Texts.Com.ReviewLater, ButtonLook.Night, 780),
            ui.Button(Texts.Com.ReviewNo, ButtonLook.Night, 780)
        );
        later.seType = ButtonExpansion.SeType.Cancel;
        var (box, title) = ui.DialogBox(
            940,
            820,
            UiKit.At(text, .5f, 1, 0, -230),
            UiKit.At(ui.Column(28, review, contact, later), .5f, 0, 0, 250)
        );
        var dialog = new ReviewDialog
        {
            animationContller = ui.DialogStates(box),
            dialogTitle = title,
            buttons = [review, contact, later],
        };
        foreach (var (button, choice) in new[] { (review, Choice.Review), (later, Choice.Later), (contact, Choice.Contact) })
            button.onClick += () => dialog.choice = choice;
        return ui.Dialog(box, dialog);
    }

    public override void BeforeLoad(Action loadEvent)
    {
        choice = Choice.None;
        Setting(Words.Of(World, Texts.Com.ReviewQuestion), "");
        base.BeforeLoad(loadEvent);
    }

    /// <summary>Asks if it is time to. A new version of the game is a new occasion.</summary>
    /// <param name="isForced">Asks in any case.</param>
    public static IEnumerator OpenReview(SceneRoot root, bool isForced = false)
    {
        var days = (TimeFunction.NowUnixTime - Saved.reviewCash.Date) / (long)TimeSpan.FromDays(1).TotalMilliseconds;
        var isNewVersion = Saved.reviewCash.MajorVer != Player.Version.RomRequireMajorVersion;
        if (
            !isForced
            && !isNewVersion
            && !IsAgain(
                Saved.reviewCash.Count,
                (Choice)Saved.reviewCash.Choice,
                days,
                Master.common_setting.Number("review_again_days", MostDays)
            )
        )
            yield break;

        Saved.reviewCash.UpdateCount();
        Saved.reviewCash.UpdateVer();
        Saved.reviewCash.UpdateDate();
        // Now, so that a player who ends the program during the question isn't asked again on another device.
        yield return Remember(("count", Saved.reviewCash.Count), ("version", Saved.reviewCash.MajorVer), ("date", Saved.reviewCash.Date));
        var choice = Choice.None;
        yield return root.Ask<ReviewDialog>(onClose: dialog => choice = dialog.choice);
        Saved.reviewCash.UpdateChoice((int)choice);
        yield return Remember(("choice", Saved.reviewCash.Choice));
        if (choice == Choice.Review)
            Links.Visit(root, Server.Config.ReviewURL);
        else if (choice == Choice.Contact)
            yield return root.Open<InquiryDialog>();
    }

    /// <summary>Whether to ask a player once more who has been asked so often, and answered so, so many days ago.</summary>
    public static bool IsAgain(int count, Choice last, long days, int waitingDays) =>
        count is >= 1 and <= MAX_REVIEW_COUNT && last != Choice.Review && days >= waitingDays;

    /// <summary>The account remembers it too, for another machine.</summary>
    private static IEnumerator Remember(params (string Key, long Value)[] values)
    {
        foreach (var (key, value) in values)
            yield return Server.SetValue(
                new SetValueRequest(0, Key + key, value.ToString(CultureInfo.InvariantCulture)),
                null,
                static _ => false
            );
    }

    /// <summary>Takes over what an account remembers that was played on another machine.</summary>
    public static IEnumerator Recapture()
    {
        List<KvsEntry>? stored = null;
        yield return Server.GetValue(
            new GetValueRequest(0, [Key + "count", Key + "version", Key + "date", Key + "choice"]),
            answer => stored = answer.EntryList,
            static _ => false
        );
        if (stored == null)
            yield break;
        long Number(string key) =>
            long.TryParse(
                stored.Find(entry => entry.Keyname.ToString() == Key + key)?.Value.ToString(),
                NumberStyles.Integer,
                CultureInfo.InvariantCulture,
                out var number
            )
                ? number
                : 0;
        Saved.reviewCash.Restore((int)Number("choice"), (int)Number("count"), Number("date"), (int)Number("version"));
    }
}
