/*
 * Loads a calendar of daily gifts page by page, shows one week of it on the fields of the stamp
 * card, and tells the gifts in a separate dialog. Setting stores the bonus, BeforeLoad fills
 * squares from the server, and the tabs then only choose which part of them ShowWeek hands to the
 * base class. The base class plays the stamp and calls Tell, which asks
 * SerialLoginBonusRewardDialog for today and, if tomorrow is special, once more for tomorrow.
 * TargetDay, compared with the day number of a square, decides which day is today.
 */
using System.Globalization;
using Vortan.Api;
using Vortan.Game.Items;

namespace Vortan.Game.LoginBonus;

/// <summary>
/// A login bonus of several weeks, which tabs turn. Each login stamps the next day. The next special day stands above.
/// </summary>
public sealed class SerialLoginBonus : StampCard
{
    private SerialLoginBonus(Parts parts)
        : base(parts) { }

    private const int Week = 7,
        MostWeeks = 5;
    /// <summary>
    /// Values of a square's State. Both count as taken, unless the square is today's.
    /// </summary>
    private const short Given = 2,
        GivenNow = 1;

    /// <summary>
    /// The loaded days in the order of their pages. ShowWeek cuts out weeks by position and numbers
    /// them from there, so this order has to follow the day numbers from 1.
    /// </summary>
    private readonly List<LimitedLoginBonusSquare> squares = [];
    private LimitedLoginBonusResult limitedLoginBonusResult = new();
    private DialogItemAcquisitionDialog.OverrideEnTankViewParameter? tank;

    public required ArtView bannerImage { get; init; }
    public required Text dateText { get; init; }
    public required RowCell goal { get; init; }

    /// <summary>One group for each number of weeks, from two.</summary>
    public required TabButtonGroup[] tabGroups { get; init; }

    /// <summary>
    /// The event's id is part of the tag, which keeps the items of several events apart.
    /// LoginBonusFlow formats the same tag for its tank, so the two have to stay alike.
    /// </summary>
    protected override string ItemTag =>
        string.Format(CultureInfo.InvariantCulture, ItemParameter.TAG_LOGIN_BOUNUS_SERIAL, limitedLoginBonusResult.LoginBonusEventId);
    private int TargetDay => limitedLoginBonusResult.LoginBonusEventDays;
    /// <summary>
    /// Null while nothing is loaded, or when the calendar has no square for TargetDay.
    /// </summary>
    private LimitedLoginBonusSquare? Today => squares.Find(square => square.LoginBonusEventDays == TargetDay);

    [Screen("SerialLoginBonus")]
    private static SceneObject View(UiKit ui)
    {
        const float Width = 940,
            Height = 560;
        // The goal row is made before the card, so its delegate captures this variable. The create
        // delegate below assigns it, and the row must not be filled earlier.
        SerialLoginBonus card = null!;
        var banner = ui.Art(Width, 220, 34);
        var dates = ui.Label("", Style.Caption, Tint.Soft, Width, Align.Center, height: 76);
        dates.Overflow = Overflow.Fit;
        var goal = ui.RowCell(Width, 140, (_, row) => card.FillGoal(row));
        // Four groups, for 2 to 5 weeks, lie on the same spot; BeforeLoad leaves at most one of
        // them active.
        var tabs = Enumerable
            .Range(2, MostWeeks - 1)
            .Select(weeks => ui.TabGroup(Width, 72, [.. Enumerable.Range(1, weeks).Select(week => ui.Of(Texts.Hom.WeekNumber, week))]))
            .ToArray();
        var head = ui.Node(
            "head",
            Width,
            Height,
            [
                UiKit.TopLeft(banner, 0, 0),
                UiKit.TopLeft(dates, 0, 230),
                UiKit.TopLeft(goal, 0, 316),
                .. tabs.Select(static group => (Element)UiKit.TopLeft(group, 0, 472)),
            ]
        );
        // As the days below: Enter goes on as soon as it can.
        head.Add(new LastFocus());
        return Build(
            ui,
            parts =>
                card = new SerialLoginBonus(parts)
                {
                    bannerImage = banner,
                    dateText = dates,
                    goal = goal,
                    tabGroups = tabs,
                },
            new Head(head, Height)
        );
    }

    public void Setting(LimitedLoginBonusResult result, DialogItemAcquisitionDialog.OverrideEnTankViewParameter? tank)
    {
        (limitedLoginBonusResult, this.tank) = (result, tank);
        // The tank values are not handed to the base class, because Tell is replaced here and
        // gives them to the reward dialog itself.
        Setting(Words.Of(World, Texts.Hom.LanternCalendar), "");
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var group in tabGroups)
            group.SetOnTabChangeEvent(ShowWeek);
    }

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            squares.Clear();
            if (limitedLoginBonusResult.LoginBonusEventId > 0)
                yield return LoadSquares();
            goal.Owner.Active = Today != null;
            if (Today != null)
                goal.UpdateItem(0);
            // Weeks are rounded up, and week counts from 0: 28 squares and day 15 give 4 weeks and
            // week 2. A TargetDay of 0 is held at week 0.
            var (weeks, week) = ((squares.Count + Week - 1) / Week, Math.Max(0, TargetDay - 1) / Week);
            // Index 0 has two tabs, so four weeks choose index 2. More than five weeks choose the
            // last group, and a single week chooses none.
            foreach (var (index, group) in tabGroups.Index())
                group.Owner.Active = index + 2 == Math.Min(weeks, MostWeeks);
            if (tabGroups.FirstOrDefault(static group => group.Owner.Active) is { } shown)
                shown.Setup(week);
            // Called directly, because a calendar of one week has no tab group that could lead
            // here.
            ShowWeek(week);
            base.BeforeLoad(loadEvent);
        }
    }

    /// <summary>The calendar comes in pages. When one does not come, which the player has heard, the day's things are told without it.</summary>
    private IEnumerator LoadSquares()
    {
        // last begins at 1, so the first page is requested in any case; each answer then tells how
        // far to go.
        for (var (page, last) = (1, 1); page <= last; page++)
        {
            GetLimitedLoginBonusResponse? answer = null;
            yield return Server.GetLimitedLoginBonus(
                new GetLimitedLoginBonusRequest(0, limitedLoginBonusResult.LoginBonusEventId, page),
                found => answer = found
            );
            if (answer == null)
            {
                // Part of a calendar is not kept. Without squares Today is null, the fields are
                // hidden, and Production takes its branch without a stamp, which still tells the
                // items under ItemTag.
                squares.Clear();
                yield break;
            }
            last = answer.LastPage;
            squares.AddRange(answer.LimitedLoginBonusSquares);
            // Banner and dates are taken from the first page, so later pages only add squares.
            if (page > 1)
                continue;
            bannerImage.Show(PictureBundles.Large(answer.AssetName.ToString()));
            dateText.Content = Words.Of(
                World,
                Texts.Hom.FromTo,
                TimeFunction.GetString(answer.BeginDate),
                TimeFunction.GetString(answer.EndDate)
            );
        }
    }

    /// <summary>
    /// The order matters: the item with the highest SortParam comes first, and that one is drawn on
    /// the field and named in the goal row.
    /// </summary>
    private static List<ItemParamData> ItemsOf(LimitedLoginBonusSquare square) =>
        [.. square.ItemList.OrderByDescending(static item => item.SortParam).Select(static item => ToParam(item.Item))];

    /// <summary>
    /// Today is tested before State, because a square marked as given would otherwise look taken
    /// before the stamp has fallen. Week 1 skips 7 squares and numbers its fields from 8.
    /// </summary>
    private void ShowWeek(int week) =>
        Show(
            [
                .. squares
                    .Skip(week * Week)
                    .Take(Week)
                    .Select(square => new Day(
                        ItemsOf(square),
                        square.LoginBonusEventDays == TargetDay ? DayState.Today
                            : square.State is Given or GivenNow ? DayState.Taken
                            : DayState.Later,
                        square.DayType != 0
                    )),
            ],
            week * Week + 1
        );

    /// <summary>The feast that today's lantern leads to.</summary>
    private void FillGoal(RowCell row)
    {
        // The TargetDay of the square is the day of the feast, while the property of this class is
        // the day of today. Without such a square, or without items in it, the row is not filled.
        if (
            squares.Find(square => square.LoginBonusEventDays == Today?.TargetDay) is not { } feast
            || ItemsOf(feast) is not [var first, ..]
        )
            return;
        row.Show(
                Words.Of(World, Kind.LOGINBONUS_DETAIL, feast.LoginBonusEventDetailId),
                $"{Things.GetItemName(first.ItemType, first.ItemId)} ×{Numbers.Grouped(first.Count)}"
            )
            .Picture(icon => icon.ShowItem(first))
            .Count(Words.Of(World, Texts.Hom.DayNumber, feast.LoginBonusEventDays));
    }

    protected override IEnumerator Tell()
    {
        // Today is not null here: Tell runs only after Production has found a field in state
        // Today, and ShowWeek gives that state only to a square of TargetDay.
        yield return Root.Ask<SerialLoginBonusRewardDialog>(dialog =>
            dialog.Setting(SerialLoginBonusRewardDialog.DayType.Today, ItemsOf(Today!), tank)
        );
        // On day 6 this looks for day 7, and tells of it only when its DayType is not 0. Its
        // energy is not in the tank yet, so no values go along.
        if (squares.Find(square => square.LoginBonusEventDays == TargetDay + 1) is { DayType: not 0 } tomorrow)
            yield return Root.Ask<SerialLoginBonusRewardDialog>(dialog =>
                dialog.Setting(SerialLoginBonusRewardDialog.DayType.Tommorow, ItemsOf(tomorrow), null)
            );
        // The dialog has told the day's items already, and isShown passes that on.
        yield return Root.ItemGetProc(ItemTag, isShown: true);
    }
}

/// <summary>What today's lantern has brought, or what makes tomorrow worth a visit. A touch goes on.</summary>
public sealed class SerialLoginBonusRewardDialog(BoxFrame frame) : BoxDialog(frame)
{
    public enum DayType
    {
        Today,
        Tommorow,
    }

    private const int TankSize = 72;

    private DayType dayType;
    private IReadOnlyList<ItemParamData> itemList = [];
    /// <summary>
    /// Null when today brought no energy, and when the dialog speaks of tomorrow. It then hides the
    /// tank line, and energy is listed with the other items.
    /// </summary>
    private DialogItemAcquisitionDialog.OverrideEnTankViewParameter? tank;

    public required ThingList<ItemParamData> items { get; init; }
    public required Text enTank { get; init; }
    public required ArtView enTankIcon { get; init; }
    public required TapHint tap { get; init; }
    public required Confetti effectParent { get; init; }

    [Screen("SerialLoginBonusRewardDialog")]
    private static SceneObject View(UiKit ui)
    {
        var (items, tank, icon, confetti) = (
            ui.Rewards(),
            ui.Label("", new TextStyle(38, 900) { Outline = 5 }, Tint.White, BoxDialogs.Inner, Align.Center),
            ui.Art(TankSize, TankSize),
            ui.Confetti()
        );
        // Text and icon share this node, so that Show can hide both through the parent of enTank.
        // The text is moved right by half the icon, 36, to keep the pair near the middle.
        var line = ui.Node("tank", BoxDialogs.Inner, TankSize, UiKit.At(tank, .5f, .5f, TankSize / 2f), icon);
        return ui.Prize(
            "",
            frame =>
            {
                UiKit.At(confetti, .5f, .5f).Owner.SetParent(frame.Box);
                return new SerialLoginBonusRewardDialog(frame)
                {
                    items = items,
                    enTank = tank,
                    enTankIcon = icon,
                    effectParent = confetti,
                    tap = frame.TapHint(ui, Texts.Hom.TapToGoOn),
                };
            },
            items,
            line
        );
    }

    public void Setting(
        DayType dayType,
        IReadOnlyList<ItemParamData> itemList,
        DialogItemAcquisitionDialog.OverrideEnTankViewParameter? tank
    ) => (this.dayType, this.itemList, this.tank) = (dayType, itemList, tank);

    protected override void Show()
    {
        Title = Words.Of(World, dayType == DayType.Today ? Texts.Hom.TodayBrings : Texts.Hom.TomorrowBrings);
        // Today's energy is in the tank already, and is told by the line below.
        items.Show(itemList.Where(item => tank == null || item.ItemType != ItemCategory.Type.ENERGY_TANK));
        enTank.Owner.Parent!.Active = tank != null;
        if (tank == null)
            return;
        enTank.Content = Words.Of(World, Texts.Hom.TankRise, Numbers.Grouped(tank.beforeValue), Numbers.Grouped(tank.afterValue));
        enTankIcon.Show(PictureBundles.Icon(ItemCategory.Type.ENERGY_TANK, 0));
        // The width is known only after the text has been set. A text 300 wide begins at -114; the
        // icon's middle goes to -158 and its right edge to -122, which leaves a gap of 8.
        UiKit.At(enTankIcon, .5f, .5f, -enTank.PreferredSize.X / 2 - 8);
    }

    public override void FadeinStart()
    {
        base.FadeinStart();
        World.Play(dayType == DayType.Today ? SystemCue.sys_Complete_Fragment : SystemCue.sys_Other_RatingMuch_SeasonStart);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        if (dayType == DayType.Today)
            effectParent.Burst();
        // Taps are awaited from here on, once the dialog has come in. The tap takes the hint away
        // and closes this dialog, after which Tell can go on.
        tap.Come();
        Run(
            this.WaitForTap(
                () =>
                {
                    tap.Leave();
                    Root.CloseScene(closeTargetScene: this);
                },
                SystemCue.sys_tap_xs
            )
        );
    }
}
