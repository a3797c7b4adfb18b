/*
 * Shows up to seven days of rewards on a card and plays the moment in which today's is received.
 * Build lays out the common parts, a subclass makes its card from them and supplies the days
 * through Setup or Show. BeforeLoad draws them unstamped; Production stamps today's field, lets
 * the gift fly, redraws with tomorrow marked, calls Tell and only then allows closing. ShowDays
 * draws from days, firstDay, nextDay and isStamped, so a change to one of these is seen only when
 * it runs again. The cards for new and returning players add their own data and banner.
 */
using Vortan.Api;
using Vortan.Assets.Holders;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Draws;
using Vortan.Game.Items;

namespace Vortan.Game.LoginBonus;

/// <summary>Seven days of a login bonus. Today's field gets a stamp, its reward flies to the player, and tomorrow's field is marked.</summary>
public abstract class StampCard : DialogBase
{
    public enum DayState
    {
        Later,
        Today,
        Taken,
    }

    /// <summary>What a day brings, first what is drawn on the card.</summary>
    protected sealed record Day(IReadOnlyList<ItemParamData> Items, DayState State, bool IsSpecial = false, PictureKey? Picture = null);

    public sealed record Cell(
        SceneObject Root,
        Image Field,
        ArtView Picture,
        Text Count,
        Text Label,
        Image Stamp,
        SceneObject Next,
        SceneObject Shine,
        ButtonExpansion Button
    );

    /// <summary>Something above the days.</summary>
    protected sealed record Head(SceneObject Root, float Height);

    protected sealed record Parts(
        AnimationContller Animation,
        Text Title,
        Text Message,
        Cell[] Cells,
        ArtView Flyer,
        Confetti Confetti,
        SceneObject Tap,
        ButtonExpansion Next,
        ButtonExpansion Screen
    );

    private const int Days = 7,
        CellWidth = 220,
        CellHeight = 316,
        Gap = 14;

    /// <summary>The movement of the stamp, and the moment in it when the stamp hits the field.</summary>
    private const string Today = "today",
        Hit = "stamp";
    private const float StampFalls = .2f,
        CardWidth = 1000,
        CardHeight = 940;
    protected const float BannerWidth = 940,
        BannerHeight = 180;

    /// <summary>
    /// Read only by the default Tell. A subclass that replaces Tell has to pass on the tank values
    /// itself.
    /// </summary>
    private DialogItemAcquisitionDialog.OverrideEnTankViewParameter? overrideEnTankViewParameter;
    /// <summary>
    /// The days of the page on view, by field from the first. There may be fewer than seven; the
    /// fields left over are hidden.
    /// </summary>
    private IReadOnlyList<Day> days = [];
    /// <summary>
    /// Both are day numbers as the player reads them, not indexes of fields, so the mark for
    /// tomorrow stays with its day when the page turns. -1 matches no field.
    /// </summary>
    private int firstDay = 1,
        nextDay = -1;
    /// <summary>
    /// Keeps today's field open until the stamp has fallen. After that ShowDays draws it like a
    /// taken one.
    /// </summary>
    private bool isStamped;

    public Cell[] loginBonusItem { get; }
    public ArtView flyer { get; }
    public Confetti confetti { get; }
    public SceneObject tapObj { get; }
    public ButtonExpansion tapArea { get; }

    private protected StampCard(Parts parts)
    {
        (animationContller, dialogTitle, dialogText) = (parts.Animation, parts.Title, parts.Message);
        (loginBonusItem, flyer, confetti) = (parts.Cells, parts.Flyer, parts.Confetti);
        (tapObj, tapArea) = (parts.Tap, parts.Screen);
        // The screen takes touches and the button on the slat takes keys, so both are registered.
        buttons = [parts.Screen, parts.Next];
        isFadePanelEnable = false;
    }

    /// <summary>A touch anywhere closes the card, but not before all has been told.</summary>
    private bool IsReadyToClose
    {
        // The touch target itself holds the state. The screen therefore begins to take touches in
        // the same step in which CanClose becomes true, and the two cannot differ.
        get => tapArea.raycastField!.IsTouchTarget;
        set => tapArea.raycastField!.IsTouchTarget = value;
    }

    /// <summary>Under which the day's items were recorded.</summary>
    protected abstract string ItemTag { get; }

    protected static SceneObject Build(UiKit ui, Func<Parts, StampCard> create, Head? head = null)
    {
        // A head makes the box taller by its height and moves the days down by as much.
        var lift = head?.Height ?? 0;
        var cells = Enumerable.Range(0, Days).Select(day => MakeCell(ui, day)).ToArray();
        var message = ui.Label("", Style.Caption, Tint.Soft, CardWidth - 100, Align.Center);
        var (box, title) = ui.DialogBox(CardWidth, CardHeight + lift, UiKit.At(message, .5f, 0, 0, 48));
        // Half the head's height is taken off its middle, so its upper edge lies 142 below the top
        // of the box whatever its height.
        if (head != null)
            UiKit.At(head.Root, .5f, 1, 0, -132 - lift / 2 - 10).SetParent(box);
        for (var day = 0; day < Days; day++)
        {
            // Four fields stand in the first row and three in the second. The last is as wide as
            // two with their gap, 454, so its middle moves right by a further 117 to 234. Its
            // right edge is then at 461, just below that of the fourth field.
            var wide = day == Days - 1 ? (CellWidth + Gap) / 2f : 0;
            UiKit
                .At(
                    cells[day].Root,
                    .5f,
                    1,
                    (day % 4 - 1.5f) * (CellWidth + Gap) + wide,
                    -132 - 44 - lift - CellHeight / 2f - day / 4 * (CellHeight + Gap + 20)
                )
                .SetParent(box);
        }
        var flyer = ui.Art(150, 150);
        var confetti = ui.Confetti();
        flyer.Owner.SetParent(box);
        confetti.Owner.SetParent(box);
        var animation = ui.DialogStates(box);

        var words = ui.Label(Texts.Btl.Continue, new TextStyle(32, 800), width: 360, align: Align.Center);
        // Keys find a button by its middle, and the days cover that of the whole screen.
        var next = ui.TouchAnywhere();
        var tap = UiKit.At(ui.Surface(Surfaces.Slat("tap field", 68, Tint.Night800, .85f), 440, 68, words, next), .5f, 0, 0, 84).Owner;
        ui.States(tap, ("in", Move.Fade(.35f, 1, .7f, Eases.InOutSine).Then(Move.Fade(1, .35f, .7f, Eases.InOutSine)).Repeat()));
        var screen = ui.Node("screen", 0, 0).Add(new Image { Color = Color.Clear });
        screen.Owner.Rect.Stretch();
        // The box's lower edge stays 170 above the bottom for any head. This leaves room for the
        // slat, whose upper edge is at 118.
        var content = ui.Node("content", 0, 0, screen, UiKit.At(box, .5f, 0, 0, (CardHeight + lift) / 2 + 170), tap);
        content.Rect.Stretch();
        var touch = ui.Pressable(screen);
        touch.seType = next.seType = ButtonExpansion.SeType.Tap;
        // The card is created last, because its constructor takes the finished parts and sets up
        // its buttons from them.
        return ui.Dialog(content, create(new Parts(animation, title, message, cells, flyer, confetti, tap, next, touch)));
    }

    private static Cell MakeCell(UiKit ui, int day)
    {
        var width = day == Days - 1 ? 2 * CellWidth + Gap : CellWidth;
        var field = ui.Surface(Surfaces.ListCell(Surfaces.Cell.Normal), width, CellHeight);
        var (label, picture, count) = (
            ui.Label("", new TextStyle(30, 900), Tint.Text, width - 20, Align.Center),
            ui.Art(150, 150),
            ui.Label("", new TextStyle(32, 900), Tint.Text, width - 20, Align.Center)
        );
        var stamp = ui.Picture(Postmark);
        var next = ui.Tag(Texts.Hom.Tomorrow, (Tint.LimeHigh, Tint.Lime), height: 44).Owner;
        var shine = ui.Icon("star", 60, Tint.White, Tint.GoldHigh).Owner;
        // The label and the tag for tomorrow share the height of -34, so ShowDays has to switch
        // one off when it switches the other on.
        foreach (
            var (part, y) in new (Element, float)[]
            {
                (label, -34),
                (picture, -142),
                (count, -262),
                (stamp, -150),
                (next, -34),
                (shine, -88),
            }
        )
            UiKit.At(part.Object, .5f, 1, 0, y).SetParent(field.Owner);
        stamp.Owner.Rect.AnchoredPosition += new Vector2(18, 0);
        shine.Rect.AnchoredPosition += new Vector2(width / 2f - 40, 0);
        ui.States(
            shine,
            ("special7", Move.Scale(.5f, 1.15f, .6f, Eases.InOutSine).Then(Move.Scale(1.15f, .5f, .6f, Eases.InOutSine)).Repeat())
        );
        // StampFalls is both the length of the fall and the time of the key event, so sound and
        // confetti come when the stamp has reached its full size. Change the two together.
        ui.States(
            stamp.Owner,
            (
                Today,
                Move.Scale(2.8f, 1, StampFalls, Eases.InCubic)
                    .With(Move.Fade(0, 1, StampFalls, Eases.InCubic))
                    .Raise(nameof(AnimationContller.CallKeyAnimationFunction), StampFalls, Hit)
            )
        );
        // Gives the fields different tilts that are the same each time: day 0 gets 14 degrees, day
        // 1 gets 14 - 17 = -3, and day 2 gets 14 - 34 % 30 = 10.
        stamp.Transform.LocalRotation = Turn.Degrees(0, 0, 14 - day * 17 % 30);
        stamp.Enabled = false;
        ui.States(next, ("in", Move.Scale(1, 1.08f, .6f, Eases.InOutSine).Then(Move.Scale(1.08f, 1, .6f, Eases.InOutSine)).Repeat()));
        // Enter goes on as soon as it can, and shows a day's gifts only where arrows have chosen it.
        field.Owner.Add(new LastFocus());
        return new Cell(field.Owner, field, picture, count, label, stamp, next, shine, ui.Pressable(field));
    }

    /// <summary>The harbour's postmark: two rings, a kite, and waves across.</summary>
    private static Sprite Postmark =>
        Surfaces.Paint(
            "postmark",
            176,
            176,
            default,
            4,
            static (p, box) =>
            {
                const uint Ink = Tint.CoralDeep;
                foreach (var (inset, width) in new[] { (6f, 9f), (24f, 4f) })
                {
                    using var ring = Shapes.Circle(box.MidX, box.MidY, box.Width / 2 - inset);
                    p.Line(ring, width, Ink);
                }
                p.Icon("kite", box.MidX, box.MidY, 84, Ink, Ink);
                for (var i = 0; i < 3; i++)
                {
                    using var wave = Shapes.Build(path =>
                    {
                        // The three waves lie 26 above the middle, on it and 26 below it.
                        var y = box.MidY + (i - 1) * 26;
                        path.MoveTo(box.Left + 2, y);
                        path.CubicTo(box.Left + 30, y - 12, box.Left + 40, y + 12, box.Left + 62, y);
                    });
                    p.Line(wave, 5, Ink);
                }
            }
        );

    protected static ItemParamData ToParam(Item item) => new((ItemCategory.Type)item.CategoryId, item.ItemId, item.ItemCount);

    /// <summary>
    /// Only stores the data, for BeforeLoad to draw. Show, in contrast, draws at once and leaves
    /// the tank values as they are.
    /// </summary>
    protected void Setup(IReadOnlyList<Day> days, DialogItemAcquisitionDialog.OverrideEnTankViewParameter? tank) =>
        (this.days, overrideEnTankViewParameter) = (days, tank);

    /// <summary>Turns to other days, of which the first has this number.</summary>
    protected void Show(IReadOnlyList<Day> days, int firstDay)
    {
        (this.days, this.firstDay) = (days, firstDay);
        ShowDays();
    }

    /// <summary>Tells what the day has brought, once it has flown to the player.</summary>
    protected virtual IEnumerator Tell() => Root.ItemGetProc(ItemTag, overrideEnTankViewParameter: overrideEnTankViewParameter);

    protected override void OnCreate()
    {
        base.OnCreate();
        // index is a new variable in each round of the loop, so each handler keeps the number of
        // its own field.
        foreach (var (index, cell) in loginBonusItem.Index())
            cell.Button.onClick += () => OnPressItem(index);
    }

    /// <summary>
    /// The stamp state is reset before the days are drawn, so that a card which is shown again
    /// begins with today unstamped and tomorrow unmarked. Days and texts have to be set before
    /// this.
    /// </summary>
    public override void BeforeLoad(Action loadEvent)
    {
        (nextDay, isStamped) = (-1, false);
        ShowDays();
        (IsReadyToClose, flyer.Owner.Active, tapObj.Active) = (false, false, false);
        // The cards here pass an empty message to Setting, and this fills it with the time of the
        // next post.
        dialogText!.Content = Words.Of(World, Texts.Hom.NextPostAt, TimeFunction.NextDayTime);
        base.BeforeLoad(loadEvent);
    }

    private void ShowDays()
    {
        for (var i = 0; i < loginBonusItem.Length; i++)
        {
            // A field past the end of days gets an empty day, so the lines below can treat it like
            // the others while it is hidden.
            var (cell, day) = (loginBonusItem[i], i < days.Count ? days[i] : new Day([], DayState.Later));
            // && binds more tightly than ||: a day in state Taken counts at once, and today only
            // after the stamp.
            var isTaken = day.State == DayState.Taken || day.State == DayState.Today && isStamped;
            cell.Root.Active = i < days.Count;
            // The number comes from the field's position: with firstDay 8, the third field is day
            // 10.
            cell.Label.Content = Words.Of(World, day.State == DayState.Today ? Texts.Hom.Today : Texts.Hom.DayNumber, firstDay + i);
            cell.Field.Sprite = Surfaces.ListCell(day.State == DayState.Today ? Surfaces.Cell.Selected : Surfaces.Cell.Normal);
            cell.Field.Color = Style.Color(day.IsSpecial ? 0xFFEFC0 : Tint.White);
            cell.Stamp.Enabled = isTaken;
            cell.Shine.Active = day.IsSpecial && !isTaken;
            if (cell.Shine.Active)
                cell.Shine.Get<AnimationContller>()!.Play("special7", isLoop: true);
            cell.Picture.Image.Alpha = isTaken ? .35f : 1;
            (cell.Next.Active, cell.Label.Enabled) = (firstDay + i == nextDay, firstDay + i != nextDay);
            if (cell.Next.Active)
                Begin(cell.Next);
            // A day without items goes no further, since PictureOf may need the first item and the
            // count does need it.
            if (day.Items is not [var first, ..])
                continue;
            cell.Picture.Show(PictureOf(day));
            var count = Numbers.Grouped(first.Count);
            // Only the first item's amount is told, as in ×5. With several items, other words
            // point to the rest, which a press on the field opens.
            cell.Count.Content = day.Items.Count > 1 ? Words.Of(World, Texts.Hom.CountAndMore, count) : $"×{count}";
        }
    }

    /// <summary>
    /// A picture given with the day goes before the icon of its first item. Without one, Items must
    /// not be empty.
    /// </summary>
    private static PictureKey PictureOf(Day day) => day.Picture ?? PictureBundles.Icon(day.Items[0].ItemType, day.Items[0].ItemId);

    /// <summary>
    /// Searches the page on view, so the result is an index of a field, or -1 when today is not on
    /// it.
    /// </summary>
    private int IndexOfToday => days.ToList().FindIndex(static day => day.State == DayState.Today);

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Production());
    }

    /// <summary>
    /// Runs after the stamp has landed and before the gift flies. day is the field's index, from 0,
    /// and not the day number.
    /// </summary>
    protected virtual void OnStamped(int day) { }

    private IEnumerator Production()
    {
        // The pattern tests that today was found and names its index in one step; -1 leads to the
        // branch without a stamp.
        if (IndexOfToday is >= 0 and var today)
        {
            var cell = loginBonusItem[today];
            using (General.UIRay.ActiveScope())
            {
                yield return Wait.Seconds(.25f);
                yield return Stamp(cell);
                OnStamped(today);
                // A day without items still gets its stamp, but nothing flies.
                if (days[today].Items.Count > 0)
                    yield return Fly(cell, PictureOf(days[today]));
            }
            (nextDay, isStamped) = (firstDay + today + 1, true);
            // With firstDay 8 and today at index 2, nextDay is now 11. This redraw dims today's
            // picture and marks day 11; from index 6, the next day is on no field of this page.
            ShowDays();
            yield return Tell();
            // Hidden only now, so the gift stays where its flight ended while Tell is running.
            flyer.Owner.Active = false;
        }
        else
            yield return Root.ItemGetProc(ItemTag);
        // Both branches end here, so a card on which no day is today's can be closed too, once the
        // recorded items have been told.
        Begin(tapObj);
        IsReadyToClose = true;
    }

    /// <summary>
    /// Makes the element active before its looped movement starts. The element needs a state named
    /// "in", which Build and MakeCell give to the slat and to the tag for tomorrow.
    /// </summary>
    private static void Begin(SceneObject element)
    {
        element.Active = true;
        element.Get<AnimationContller>()!.Play("in", isLoop: true);
    }

    /// <summary>Falls from above, and the card gives way under it.</summary>
    private IEnumerator Stamp(Cell cell)
    {
        cell.Stamp.Enabled = true;
        var falling = cell.Stamp.Owner.Get<AnimationContller>()!;
        // Added before the movement is played, so that the handler is there when the key event
        // comes after .2 seconds. The text of Hit connects the two.
        falling.AddFunctionEvent(
            Hit,
            () =>
            {
                cell.Shine.Active = false;
                World.Play(SystemCue.sys_tap_l);
                World.Play(SystemCue.sys_soulboost_complete);
                confetti.Burst(cell.Root.Rect.AnchoredPosition + new Vector2(0, CardHeight / 2), .8f);
            }
        );
        yield return falling.PlayToEnd(Today);
        var home = cell.Root.Rect.AnchoredPosition;
        // The offset follows half a sine wave: 0 at the start, -14 half-way and 0 again at the
        // end, so the field returns to its place.
        yield return Tween.Run(
            this,
            .3f,
            t => cell.Root.Rect.AnchoredPosition = home + new Vector2(0, -14 * MathF.Sin(t * MathF.PI)),
            Eases.OutCubic
        );
    }

    private IEnumerator Fly(Cell cell, PictureKey gift)
    {
        var from = cell.Root.Rect.AnchoredPosition + new Vector2(0, CardHeight / 2 + CellHeight / 2f - 142);
        flyer.Owner.Active = true;
        flyer.Show(gift);
        yield return Tween.Run(
            this,
            .5f,
            t =>
            {
                // The straight way to (0, 330) is raised by an arc, which adds 160 half-way and
                // nothing at either end. Meanwhile the picture grows from 1 to 2.2 times its size.
                flyer.Owner.Rect.AnchoredPosition = Vector2.Lerp(from, new(0, 330), t) + new Vector2(0, 160 * MathF.Sin(t * MathF.PI));
                flyer.Transform.LocalScale = new Vector3(new Vector2(1 + 1.2f * t), 1);
            },
            Eases.InOutSine
        );
    }

    /// <summary>Everything that a day brings.</summary>
    private void OnPressItem(int day)
    {
        // Presses are ignored until the whole sequence is over. The index refers to the page on
        // view, so after a turn of the tabs the same field opens the gifts of another day.
        if (IsReadyToClose)
            Root.Open<GachaBonusDialog>(dialog => dialog.Setting(days[day].Items, loginBonusItem[day].Label.Content));
    }

    protected override bool CanClose => IsReadyToClose;

    public override void Dispose()
    {
        (days, overrideEnTankViewParameter) = ([], null);
        base.Dispose();
    }
}

/// <summary>The first seven posts of a new player, which are bigger.</summary>
public sealed class SpecialLoginBonus : StampCard
{
    private SpecialLoginBonus(Parts parts)
        : base(parts) { }

    public required ArtView bannerImage { get; init; }
    protected override string ItemTag => ItemParameter.TAG_LOGIN_BOUNUS_BEGINER;

    [Screen("SpecialLoginBonus")]
    private static SceneObject View(UiKit ui)
    {
        var banner = ui.Art(BannerWidth, BannerHeight, 34);
        return Build(ui, parts => new SpecialLoginBonus(parts) { bannerImage = banner }, new Head(banner.Owner, BannerHeight));
    }

    public void SetBeginner(FirstLoginBonusItem bonus, DialogItemAcquisitionDialog.OverrideEnTankViewParameter? tank)
    {
        Setting(Words.Of(World, Texts.Hom.WelcomePost), "");
        bannerImage.Show(LoginBonusHolder.GetFirstBannerData(bonus.LoginBonusFirstId));
        // Rows are sorted by item_day_id, because the fields number them by position. With a
        // LoginBonusDayId of 3, days 1 and 2 are taken, 3 is today and those after it are still to
        // come.
        Setup(
            [
                .. Master
                    .login_bonus_first_item_master.data.Where(row => row.login_bonus_first_id == bonus.LoginBonusFirstId)
                    .OrderBy(static row => row.item_day_id)
                    .Select(row => new Day(
                        [.. ItemSlots.Of(row.items_category, row.items_id, row.items_num).Select(ToParam)],
                        row.item_day_id == bonus.LoginBonusDayId ? DayState.Today
                            : row.item_day_id < bonus.LoginBonusDayId ? DayState.Taken
                            : DayState.Later,
                        row.day_type == 1
                    )),
            ],
            tank
        );
    }
}

/// <summary>The login bonus of a player who returns after a long time.</summary>
public sealed class ComebackLoginBonus : StampCard
{
    private ComebackLoginBonus(Parts parts)
        : base(parts) { }

    /// <summary>
    /// Values of LoginBonusAcquiredKbn; another value counts as a day still to come.
    /// </summary>
    private const short GivenNow = 1,
        GivenBefore = 2;
    private const int WelcomeVoice = 205;

    public required ArtView bannerImage { get; init; }
    protected override string ItemTag => ItemParameter.TAG_LOGIN_BOUNUS_COMEBACK;

    [Screen("ComebackLoginBonus")]
    private static SceneObject View(UiKit ui)
    {
        var banner = ui.Art(BannerWidth, BannerHeight, 34);
        return Build(ui, parts => new ComebackLoginBonus(parts) { bannerImage = banner }, new Head(banner.Owner, BannerHeight));
    }

    /// <summary>Counted from 0; -1 when nothing came today.</summary>
    public static int Today(IReadOnlyList<ComebackLoginBonusItem> bonuses) =>
        bonuses.ToList().FindIndex(static bonus => bonus.LoginBonusAcquiredKbn == GivenNow);

    public void SetComeBack(IReadOnlyList<ComebackLoginBonusItem> bonuses, DialogItemAcquisitionDialog.OverrideEnTankViewParameter? tank)
    {
        Setting(Words.Of(World, Texts.Hom.WelcomeBack), "");
        // The first entry chooses the banner, so an empty list has to be passed over here. It also
        // leaves no days, and Production then goes on without a stamp.
        if (bonuses.Count > 0)
            bannerImage.Show(LoginBonusHolder.GetComebackBannerData(bonuses[0].LoginBonusComebackId));
        // The order of the list is the order of the days, and each entry carries its own state, so
        // no day numbers are compared. Pictures are numbered from 1: index 0 asks for number 1.
        Setup(
            [
                .. bonuses.Select(
                    static (bonus, index) =>
                        new Day(
                            [.. bonus.LoginBonusItemList.Select(static given => ToParam(given.Item))],
                            bonus.LoginBonusAcquiredKbn switch
                            {
                                GivenNow => DayState.Today,
                                GivenBefore => DayState.Taken,
                                _ => DayState.Later,
                            },
                            Picture: LoginBonusHolder.GetComebackItemData(bonus.LoginBonusComebackId, index + 1)
                        )
                ),
            ],
            tank
        );
    }

    /// <summary>Greets on the first day, and asks for a review after the last.</summary>
    protected override void OnStamped(int day)
    {
        if (day == 0)
            General.Sounds.PlaySystemVoice(WelcomeVoice);
        // Index 6 is the last of the seven fields.
        if (day == 6)
            Player.Login.SetReview();
    }
}
