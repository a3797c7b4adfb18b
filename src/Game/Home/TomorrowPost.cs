/*
 * Shows the first of the selected login bonus items on a small card, with the time left until the
 * next day begins. Make builds the card with empty words; Setup fills it and starts Count, and
 * OnEnable starts Count again when a filled card comes back. Count either says that the post is
 * here and ends, or counts down and then calls onArrived.
 */
namespace Vortan.Game.Home;

/// <summary>What the next morning's post will bring, and how long that takes. A touch lets the player choose something else.</summary>
public sealed class TomorrowPost : Component
{
    public const float Width = 364,
        Height = 200;

    public required Text title { get; init; }
    public required ArtView picture { get; init; }
    public required Text words { get; init; }
    public required Text restTime { get; init; }
    public required ButtonExpansion button { get; init; }

    /// <summary>The hour has come while the player was looking on.</summary>
    public Action? onArrived { get; set; }

    public static TomorrowPost Make(UiKit ui)
    {
        var card = ui.Surface(Surfaces.Paper(34), Width, Height);
        // Places an element by its top left corner, measured from that of the card.
        void Put(float x, float y, Element element)
        {
            UiKit.TopLeft(element, x, y);
            element.Object.SetParent(card.Owner, keepWorld: false);
        }
        var ticks = ui.Picture(
            Surfaces.Paint("post ticks", 30, 30, default, 2, (p, box) => p.Ticks(box.Left, box.MidY, 26, 2, Tint.LimeLip, .46f, .28f))
        );
        var (title, picture, words, rest) = (
            ui.Label(Texts.Hom.TomorrowsPost, new TextStyle(28, 800), Tint.Text, Width - 84),
            ui.Art(116, 116),
            ui.Label("", new TextStyle(32, 800), Tint.Text, 200, height: 84),
            ui.Label("", new TextStyle(26, 700), Tint.Soft, Width - 48)
        );
        words.Overflow = Overflow.Wrap;
        Put(24, 16, ticks);
        Put(62, 14, title);
        Put(18, 48, picture);
        Put(144, 56, words);
        Put(24, 158, rest);
        return card.Owner.Add(
            new TomorrowPost
            {
                title = title,
                picture = picture,
                words = words,
                restTime = rest,
                button = ui.Pressable(card),
            }
        );
    }

    public void Setup()
    {
        var items = UserDataRoot.Instance.UserData.Login.SelectLoginBonusItem;
        Owner.Active = items.Count > 0;
        if (items.Count == 0)
            return;
        // Only the first item is shown, even if the list holds more.
        var (category, id) = ((ItemCategory.Type)items[0].CategoryId, items[0].ItemId);
        picture.Show(PictureBundles.Icon(category, id));
        words.Content = $"{UserDataRoot.Instance.ItemParameter.GetItemName(category, id)} ×{Shell.Numbers.Grouped(items[0].ItemCount)}";
        title.Content = Words.Of(World, HasCome ? Texts.Hom.MorningPost : Texts.Hom.TomorrowsPost);
        // Ends a countdown that is already running, such as one begun by OnEnable, so that two
        // never write restTime or call onArrived twice.
        StopAll();
        if (IsActiveAndEnabled)
            Run(Count());
    }

    protected override void OnEnable()
    {
        // The words are empty until Setup has filled them, so a card that is not set up yet starts
        // no countdown.
        if (words.Content != "")
            Run(Count());
    }

    /// <summary>It waits for a touch, or for the next arrival at home.</summary>
    private static bool HasCome => UserDataRoot.Instance.UserData.Login.IsCheckDue;

    private IEnumerator Count()
    {
        if (HasCome)
        {
            restTime.Content = Words.Of(World, Texts.Hom.PostIsHere);
            yield break;
        }
        var now = TimeFunction.NowDateTime;
        // The next change of day is today's or tomorrow's. If the hour were 4, at 02:00 it would
        // be 04:00 today, and at 05:00 it would be 04:00 tomorrow.
        var change = now.Date.AddHours(TimeFunction.GetNewDayHour(isNextDay: false, isLocalTime: false));
        if (change <= now)
            change = change.AddDays(1);
        // The rest is taken from the clock on each round instead of being counted down, so late
        // wake-ups don't add up.
        for (var rest = change - now; rest > TimeSpan.Zero; rest = change - TimeFunction.NowDateTime)
        {
            restTime.Content = Words.Of(World, Texts.Hom.ComesIn, rest.Hours, rest.Minutes);
            // Twenty seconds keep the shown minutes fresh. Near the end the wait shrinks to what
            // is left, so the arrival isn't told up to 20 seconds late.
            yield return Wait.RealSeconds((float)Math.Min(20, rest.TotalSeconds));
        }
        // Reached only by a countdown that ran out, not when the post was already there at the
        // start.
        onArrived?.Invoke();
    }
}
