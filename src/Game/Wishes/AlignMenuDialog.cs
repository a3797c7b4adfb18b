/*
 * Shows the stamps of the event on a letter, counts down to its end and leads to the pages where
 * stamps are swapped or the heron is called. View builds the parts and wires the buttons; Load
 * fetches the event, and Show turns WishEvent into visible stamps, texts and the state of the call
 * button. Two routines run beside this: countdown, begun by Show, and nodding, begun by DoneStart.
 * Call stops the nodding, plays an animation, opens the next page, and afterwards loads and shows
 * everything anew.
 */
using System.Globalization;
using Vortan.Engine.Animation;
using Vortan.Game.Menus;

namespace Vortan.Game.Wishes;

/// <summary>The event's menu: the stamps collected so far, and the ways to get more.</summary>
public sealed class AlignMenuDialog(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// GatherAt is halfway between the two rows of stamps, which lie at 150 and -86: (150 - 86) / 2
    /// = 32.
    /// </summary>
    private const float LetterWidth = 1000,
        LetterHeight = 700,
        GatherAt = 32;

    /// <summary>Days before the end in which the dialog warns.</summary>
    private const int LastDays = 7;

    /// <summary>
    /// Both are kept so that a new run can stop the old one; two at once would write the same label
    /// or play the same stamps.
    /// </summary>
    private Routine? countdown,
        nodding;

    public required ArtView[] balls { get; init; }

    /// <summary>In the middle of the letter, when the stamps gather there.</summary>
    public required SunFlash light { get; init; }
    public required AnimationContller letterMovement { get; init; }
    public required Text timeText { get; init; }
    public required Text itemCountText { get; init; }
    public required Text state { get; init; }
    public required AnimationContller stateMovement { get; init; }
    public required ButtonExpansion cushionButton { get; init; }
    public required TextExpansion cushionWords { get; init; }

    [Screen("AlignMenuDialog")]
    private static SceneObject View(UiKit ui)
    {
        // The handlers below capture the variable and not its value. They find the page that the
        // factory passed to ui.Page puts in, so nothing may use it before then.
        AlignMenuDialog page = null!;
        var letter = ui.Surface(Surfaces.Paper(), LetterWidth, LetterHeight);
        var letterMovement = ui.States(
            letter.Owner,
            (
                "nod",
                Move.Turn(0, -2.4f, .18f, Eases.OutCubic)
                    .Then(Move.Turn(-2.4f, 1.6f, .24f, Eases.InOutSine))
                    .Then(Move.Turn(1.6f, 0, .3f, Eases.OutBack))
            )
        );
        var light = UiKit.At(ui.SunFlash(880), .5f, .5f, 0, GatherAt);
        var balls = new ArtView[WishEvent.Stamps];
        for (var stamp = 0; stamp < balls.Length; stamp++)
        {
            // Three above, four below.
            var (row, column, inRow) = stamp < 3 ? (0, stamp, 3) : (1, stamp - 3, 4);
            // Columns count from the middle of their row, which centres three and four alike:
            // stamp 0 lies at (-236, 150), stamp 3 at (-354, -86) and stamp 6 at (354, -86).
            var (x, y) = ((column - (inRow - 1) / 2f) * 236, 150 - row * 236f);
            var socket = ui.Surface(
                Surfaces.Facts(),
                204,
                204,
                UiKit.At(ui.Label($"{stamp + 1}", Style.Name, Tint.Paper3, 180, Align.Center), .5f, .5f)
            );
            UiKit.At(socket, .5f, .5f, x, y).Owner.SetParent(letter.Owner);
            balls[stamp] = UiKit.At(ui.Art(184, 184), .5f, .5f, x, y);
            balls[stamp].Owner.SetParent(letter.Owner);
            // "gather" leaves the stamp at 12 percent of its distance from the middle, stamp 0
            // near (-28, 46). "home" puts it back at full size without taking time.
            balls[stamp]
                .Owner.Add(new Animator())
                .AddState("nod", Move.Scale(1, 1.14f, .1f, Eases.OutCubic).Then(Move.Scale(1.14f, 1, .22f, Eases.OutBack)))
                .AddState("home", Move.Between(new(x, y), new(x, y), 0).With(Move.Scale(1, 1, 0)))
                .AddState(
                    "gather",
                    Move.Scale(1, 1.22f, .16f, Eases.OutCubic)
                        .Then(Move.Scale(1.22f, 1, .2f, Eases.OutBack))
                        .Then(Move.Between(new(x, y), new(x * .12f, GatherAt + (y - GatherAt) * .12f), .42f, Eases.InCubic))
                );
        }
        // Above the places for the stamps, and below the stamps.
        light.Owner.SetParent(letter.Owner);
        foreach (var ball in balls)
            ball.Owner.SetParent(letter.Owner);
        var state = ui.Label("", new TextStyle(36, 900), Tint.Text, LetterWidth - 80, Align.Center);
        state.Overflow = Overflow.Fit;
        UiKit.At(state, .5f, 0, 0, 56).Owner.SetParent(letter.Owner);
        // "rest" takes no time and sets the scale back to 1, which the endless "call" may leave
        // anywhere up to 1.05.
        var movement = ui.States(
            state.Owner,
            ("rest", Move.Scale(1, 1, 0)),
            ("call", Move.Scale(1, 1.05f, .7f, Eases.InOutSine).Then(Move.Scale(1.05f, 1, .7f, Eases.InOutSine)).Repeat())
        );

        var (time, count) = (ui.Label("", Style.Cell, Tint.LimeHigh, 480), ui.Label("", Style.Cell, Tint.White, 480, Align.Right));
        var call = ui.Button("", out var words, ButtonLook.Primary, 1000, 132, "kite");
        var (scan, own) = (
            ui.Button(Texts.Hom.ScanFriend, ButtonLook.Light, 488, 116, "search"),
            ui.Button(Texts.Hom.ShowOwnCode, ButtonLook.Light, 488, 116, "copy")
        );
        var (chest, about) = (
            ui.Button(Texts.Hom.Chest, ButtonLook.Night, 488, 108, "chest"),
            ui.Button(Texts.Hom.AboutStamps, ButtonLook.Night, 488, 108, "info")
        );
        scan.onClick += () => page.Run(WishEvent.Scan(page.Root));
        own.onClick += () => page.Root.Open<AlignSearch>(static search => search.Setup(AlignSearch.Mode.DisplayMode));
        chest.onClick += () => page.Root.Open<AlignItemBoxDialog>();
        about.onClick += () => page.Run(page.Root.OpenInformationDetail(WishEvent.Data.GetCooperateEvent?.InfoId ?? 0));
        call.onClick += () => page.Run(page.Call());
        return ui.Page(
            Texts.Com.SevenStamps,
            frame =>
                page = new AlignMenuDialog(frame)
                {
                    balls = balls,
                    light = light,
                    letterMovement = letterMovement,
                    timeText = time,
                    itemCountText = count,
                    state = state,
                    stateMovement = movement,
                    cushionButton = call,
                    cushionWords = words,
                },
            ui.Row(40, time, count),
            letter,
            call,
            ui.Row(24, scan, own),
            ui.Row(24, chest, about)
        );
    }

    protected override IEnumerator Load()
    {
        // Without user data there is nothing to load, and Show then leaves the page as View built
        // it.
        if (UserDataRoot.IsExist)
            yield return WishEvent.Load(Root);
    }

    protected override void Show()
    {
        if (!UserDataRoot.IsExist)
            return;
        var (data, held) = (WishEvent.Data, 0);
        foreach (var (stamp, ball) in balls.Index())
        {
            // Once IsGranted is set, the stamps count as spent whatever Has says: held stays 0 and
            // the letter is empty.
            var isHeld = !data.IsGranted && WishEvent.Has(stamp);
            held += isHeld ? 1 : 0;
            ball.Owner.Active = isHeld;
            if (isHeld)
                ball.Show(PictureBundles.Icon(ItemCategory.Type.WISHORB, stamp));
        }
        state.Content = Words.Of(
            World,
            data.IsGranted ? Texts.Hom.HeronWasHere
                : held == WishEvent.Stamps ? Texts.Hom.AllSeven
                : Texts.Hom.StampsToGo,
            WishEvent.Stamps - held
        );
        itemCountText.Content = WishEvent.SwapsToday(World);
        cushionWords.Show(data.IsGranted ? Texts.Hom.MeetHeron : Texts.Hom.CallHeron);
        var isReady = data.IsGranted || WishEvent.IsComplete;
        stateMovement.Play(isReady ? "call" : "rest");
        cushionButton.Enable(isReady);
        // Call runs Show again, so an earlier countdown may still be going.
        Stop(countdown);
        countdown = Run(LimitTimeRoutine());
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Stop(nodding);
        nodding = Run(Nod());
    }

    /// <summary>The stamps jump one after the other. Once there are all seven, they invite to call the heron.</summary>
    private IEnumerator Nod()
    {
        // A round with seven stamps takes 7 * .09 + 2.5 = 3.13 seconds. A single nod lasts .32, so
        // neighbours overlap.
        const float Between = .09f,
            Pause = 2.5f;
        // One round is played in any case; it repeats while the set is complete.
        do
        {
            foreach (var ball in balls.Where(static ball => ball.Owner.Active))
            {
                ball.Owner.Get<Animator>()!.Play("nod");
                yield return Wait.Seconds(Between);
            }
            yield return Wait.Seconds(Pause);
        } while (WishEvent.IsComplete);
    }

    private IEnumerator LimitTimeRoutine()
    {
        // Without an end date there is nothing to count, and the label is left as it is.
        if (WishEvent.Data.GetCooperateEvent?.EndDate is not { } end)
            yield break;
        while (true)
        {
            var rest = TimeFunction.FromUnixTime(end) - TimeFunction.NowDateTime;
            // Days counts whole days: at 7 days and 1 hour the label is blank, at 6 days and 23
            // hours it is filled. It is written before the end is checked, so the last thing shown
            // is 00:00:00.
            timeText.Content = rest.Days < LastDays ? Parse_hhmmss(World, rest) : "";
            if (TimeFunction.NowUnixTime >= end)
                yield break;
            yield return Wait.Seconds(1);
        }
    }

    /// <summary>Whole days in words, the last day as a clock.</summary>
    public static string Parse_hhmmss(World world, TimeSpan rest)
    {
        // The clock format below drops the sign, so 5 seconds past the end would read 00:00:05
        // without this.
        rest = TimeSpanExt.Max(rest, TimeSpan.Zero);
        return rest.Days > 0
            ? GeneralFunction.MakeTimeSpanText(world, rest, GeneralFunction.TimeSpanTextOption.Limit)
            : rest.ToString(@"hh\:mm\:ss", CultureInfo.InvariantCulture);
    }

    private IEnumerator Call()
    {
        // "nod" and "gather" play on the same animators, so the nodding has to end first.
        Stop(nodding);
        using (General.UIRay.ActiveScope())
            yield return WishEvent.Data.IsGranted ? NodEmpty() : Gather();
        yield return Root.Notice(Texts.Hom.BeforeHeron);
        yield return Root.Open<AlignFakeAR>();
        // The state can have changed on the other page, so it is fetched again before Show reads
        // it.
        yield return Load();
        // The player may have come back without a wish.
        light.PlayEnd();
        Array.ForEach(balls, static ball => ball.Owner.Get<Animator>()!.Play("home"));
        Show();
        nodding = Run(Nod());
    }

    private IEnumerator NodEmpty()
    {
        letterMovement.Play("nod");
        // The length of the letter's three turns: .18 + .24 + .3.
        yield return Wait.Seconds(.72f);
    }

    /// <summary>All stamps jump, and meet in a light in the middle of the letter.</summary>
    private IEnumerator Gather()
    {
        // The stamps are under way for .16 + .2 + .42 = .78 seconds, so after Meet the light
        // starts .08 before they arrive. Stay leaves it on view before Call goes on to the notice.
        const float Meet = .7f,
            Stay = .35f;
        World.Play(SystemCue.sys_gasha_kites_home);
        Array.ForEach(balls, static ball => ball.Owner.Get<Animator>()!.Play("gather"));
        yield return Wait.Seconds(Meet);
        light.PlayStart();
        yield return Wait.Seconds(Stay);
    }
}
