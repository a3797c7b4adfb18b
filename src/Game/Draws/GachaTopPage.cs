/*
 * Shows one draw at a time and reuses the same elements for the next. Make builds the elements and
 * ties their clicks to the page; UpdateItem then fills everything from a GachaSeries and may be
 * called again for the same draw, for instance after a change of language. Lead runs a routine
 * that presents the featured fighters one after another, and OnUpdate renews the remaining time
 * once a second from the stored end. A locked draw keeps its page, but gets a panel with the
 * reason, and its draw buttons are given a notice to open instead.
 */
using Vortan.Assets.Holders;
using Vortan.Game.Items;

namespace Vortan.Game.Draws;

/// <summary>One draw with its featured fighters, period, lock and buttons.</summary>
public sealed class GachaTopPage : Component
{
    /// <summary>
    /// Number of icons that are built. Further featured fighters have no icon, but still take their
    /// turn as the large figure.
    /// </summary>
    private const int MostFeatured = 3;
    /// <summary>
    /// Seconds that a fighter stays after the greeting has begun. The other values are places and
    /// heights on a page of 1920: the title stands at TitleTop if steps or a lock need the room
    /// below, else at TitleAlone.
    /// </summary>
    private const float EachLeads = 6,
        TitleTop = 1164,
        TitleAlone = 1322,
        FigureTop = 240,
        FigureHeight = 1140;

    private GachaSeries? series;
    /// <summary>
    /// The fighters of the running presentation. Lead compares them with the next draw's before it
    /// replaces them.
    /// </summary>
    private IReadOnlyList<int> leaders = [];
    /// <summary>
    /// The fighter whose name is on the page, kept so that the name can be written again in another
    /// language.
    /// </summary>
    private int leader;
    private Routine? leading;
    /// <summary>
    /// Seconds since the remaining time was last written.
    /// </summary>
    private float sinceRest;

    /// <summary>The draw's end when the page was set up. Once a gate key has ended, the draw itself names a later one.</summary>
    private long end;

    public required ArtView banner { get; init; }
    public required FigureView figure { get; init; }
    public required SunFlash light { get; init; }
    public required SceneObject title { get; init; }
    public required Text nameText { get; init; }

    /// <summary>Name of the fighter who is shown.</summary>
    public required Text leaderText { get; init; }
    public required Text periodText { get; init; }
    public required UIRestDayView limitText { get; init; }

    /// <summary>The label of a limited draw.</summary>
    public required Text limitedText { get; init; }
    public required SceneObject limitedContext { get; init; }

    /// <summary>Opens the rates and the line-up.</summary>
    public required ButtonExpansion charaListButton { get; init; }
    public required Text charaListButtonText { get; init; }

    /// <summary>Featured fighters.</summary>
    public required FrameIcon[] featured { get; init; }
    public required ButtonExpansion pickupButton { get; init; }
    public required ButtonExpansion stepButton { get; init; }
    public required StepBase stepBase { get; init; }
    public required Image lockPanel { get; init; }
    public required FrameIcon lockIcon { get; init; }
    public required Text lockText { get; init; }
    public required GachaContext context { get; init; }

    /// <summary>A flick to the next (1) or the previous page (-1).</summary>
    public event Action<int>? Turned;

    public GachaSeries? Shown => series;

    private static SceneRoot Root => SceneRoot.Instance;

    public static GachaTopPage Make(UiKit ui)
    {
        const int SideButton = 100;
        // Assigned in the last statement of the method. The handlers read it when they are called,
        // so they may be attached before the page exists.
        GachaTopPage made = null!;
        var page = ui.Node("draw", 1080, 1920);
        void Put(float x, float y, Element element) => UiKit.TopLeft(element, x, y).SetParent(page);

        var banner = ui.Art(300, 164, 24);
        var (light, figure) = (ui.SunFlash(1240), ui.Figure(1080, FigureHeight));
        var touch = ui.Node("flick", 1080, 1000).Add(new TouchArea());
        var flick = touch.Owner.Add(new FlickInput { raycastField = touch, seType = ButtonExpansion.SeType.None });
        // Flicking left brings the next draw, as if the page were pushed away; flicking right
        // brings the one before.
        flick.leftFlick += () => made.Turned?.Invoke(1);
        flick.rightFlick += () => made.Turned?.Invoke(-1);
        var name = ui.Label("", Style.Name with { Size = 70, Outline = 4 }, width: 760);
        name.Overflow = Overflow.Fit;
        var leader = ui.Label("", Style.Caption with { Weight = 900, Outline = 4 }, Tint.LimeHigh, 700);
        var (period, rest) = (ui.Label("", Style.Caption with { Outline = 3 }, Tint.Mist, 500), ui.RestTime());
        var featured = Enumerable.Range(0, MostFeatured).Select(_ => ui.FrameIcon(124)).ToArray();
        foreach (var icon in featured)
            icon.button!.onClick += () => made.OpenPickup();
        ButtonExpansion Side(string icon, Phrase words, Action go)
        {
            var button = ui.IconButton(icon, words, size: SideButton);
            button.onClick += go;
            return button;
        }
        var (pickup, steps) = (
            Side("duel", Texts.Gas.FeaturedTab, () => made.OpenPickup()),
            Side("up", Texts.Gas.StepDetails, () => made.OpenStepUpDetail())
        );
        // Needs no draw, as the notices are the same for all of them. That is why this handler is
        // static and the other side buttons' aren't.
        var laws = Side("shield", Texts.Gas.Notices, static () => Root.Run(OpenNotice()));
        var rates = ui.Button("", out var ratesWords, ButtonLook.Night, 220, 80);
        rates.onClick += () => made.OpenCharaListDialog();
        var (stepBase, context) = (StepBase.Make(ui, 1024), GachaContext.Make(ui));
        var (lockIcon, lockText) = (ui.FrameIcon(96), ui.Paragraph("", 820, Style.Cell, Tint.White));
        var lockPanel = ui.Surface(Surfaces.Glass(28), 1024, 124, UiKit.At(lockIcon, 0, .5f, 74), UiKit.At(lockText, 0, .5f, 560));

        Put(-80, 150, light);
        Put(0, FigureTop, figure);
        Put(0, 230, touch);
        Put(0, 1080, ui.ShadeBelow());
        Put(28, 250, ui.Column(16, [.. featured.Select(static icon => (Element)icon)]));
        Put(28, 690, banner);
        Put(940, 250, laws);
        Put(940, 396, pickup);
        Put(940, 542, steps);
        var title = ui.Node(
            "title",
            1080,
            150,
            UiKit.TopLeft(leader, 40, -40),
            UiKit.TopLeft(name, 36, 0),
            UiKit.TopLeft(period, 40, 94),
            UiKit.TopLeft(rest, 540, 86),
            UiKit.TopLeft(rates, 826, 20)
        );
        var limited = ui.Label("", new TextStyle(28, 900), Tint.Ink, 300, Align.Center);
        limited.Overflow = Overflow.Fit;
        var limitedPlate = ui.Surface(Surfaces.Slat("limited draw", 50, (Tint.GoldHigh, Tint.Gold), shadow: .36f), 340, 50, limited).Owner;
        Put(0, TitleTop, title);
        UiKit.TopLeft(limitedPlate, 40, -104).SetParent(title);
        Put(28, 1322, stepBase);
        Put(28, 1364, lockPanel);
        Put(22, 1560, context);
        return made = page.Add(
            new GachaTopPage
            {
                title = title,
                banner = banner,
                figure = figure,
                light = light,
                nameText = name,
                leaderText = leader,
                periodText = period,
                limitText = rest,
                featured = featured,
                pickupButton = pickup,
                stepButton = steps,
                stepBase = stepBase,
                lockPanel = lockPanel,
                lockIcon = lockIcon,
                lockText = lockText,
                context = context,
                limitedText = limited,
                limitedContext = limitedPlate,
                charaListButton = rates,
                charaListButtonText = ratesWords,
            }
        );
    }

    public void UpdateItem(GachaSeries series)
    {
        // Compared before the field is overwritten. The same draw keeps its picture and its
        // running presentation, so a repeated call causes no flicker.
        var isSame = this.series?.Id == series.Id;
        this.series = series;
        nameText.Content = Words.Of(World, Kind.GASHA_SERIES_NAME, series.Row.gasha_series_name_id);
        var picture = GashaBannerHolder.GetAsset(series.MainPack?.creative_image_id ?? 0);
        // Another draw's picture must not stay until this one has loaded.
        if (isSame)
            banner.Show(picture);
        else
            banner.Replace(picture);
        // ShowRest reads this field, so it must be set first. Between calls it stays fixed, while
        // the remaining time is counted towards it.
        end = series.End;
        ShowRest();
        periodText.Content = GeneralFunction.Until(World, TimeFunction.FromUnixTime(end), TimeFunction.GetShortString(end));
        charaListButton.Owner.Active = series.Row.chara_list_display_flag == 1;
        charaListButtonText.Content = Words.Of(World, series.IsPlenty ? Texts.Gas.ShowGoldRates : Texts.Gas.ShowRates);
        limitedText.Content = Words.Of(World, Texts.Gas.OnlyForHours, series.LimitedHours);
        limitedContext.Active = series.LimitedHours > 0;

        var people = series.Featured;
        // With one featured fighter no icon is shown, with two both are, with five the first
        // three.
        foreach (var (i, icon) in featured.Index())
        {
            // A single featured fighter is already shown large.
            icon.Owner.Active = people.Count > 1 && i < people.Count;
            if (icon.Owner.Active)
                icon.ShowFace(people[i].item_id);
        }
        (pickupButton.Owner.Active, stepButton.Owner.Active) = (people.Count > 0 && !context.isTutorial, series.HasSteps);
        // Steps and locks stand below the title. It moves up for them, and the figure ends above it.
        var closed = series.LockIn(World);
        // The title is at 1164 with steps or a lock, else at 1322.
        var titleTop = closed != null || series.HasSteps ? TitleTop : TitleAlone;
        UiKit.TopLeft(title, 0, titleTop);
        // Takes off as much as the title has moved up: 1140 - (1322 - 1164) = 982, or the full
        // 1140 if the title stands alone. The figure is put in place again below, after its height
        // has changed.
        figure.Owner.Rect.Height = FigureHeight - (TitleAlone - titleTop);
        UiKit.TopLeft(figure, 0, FigureTop);
        // Starting again for the same draw would send the presentation back to the first fighter.
        // Only the name is renewed, and only if there is one: an empty text means that no figure
        // has loaded yet.
        if (!isSame)
            Lead([.. people.Select(static item => item.item_id)]);
        else if (leaderText.Content != "")
            leaderText.Content = NameOf(leader);

        // A locked draw shows its lock where the steps would be. The steps are still set up below,
        // but stay hidden.
        stepBase.Owner.Active = closed == null && series.HasSteps;
        if (series is { HasSteps: true, MainPack: { } now })
            stepBase.Setup(series.Row, now);
        lockPanel.Owner.Active = closed != null;
        banner.Tone = Style.Color(closed == null ? Tint.White : 0x7A68A8);
        context.Setting(series, closed != null);
        // Null gives the draw buttons their usual action back. Without this reset, the notice of a
        // locked draw would stay on the next, open one.
        context.overrideClickEvent = closed == null ? null : () => Root.Run(Root.Notice(closed.Sentence));
        // The lock's text and icon keep their old content here, which nobody sees because the
        // panel is inactive.
        if (closed == null)
            return;
        lockText.Content = closed.Short;
        // Locks such as a stage to clear name no thing, so they have words without an icon.
        lockIcon.Owner.Active = closed.Type != null;
        if (closed.Type is ItemCategory.Type.SHARD)
            lockIcon.ShowFace(closed.Id);
        else if (closed.Type is { } type)
            lockIcon.ShowItem(type, closed.Id);
    }

    protected override void OnUpdate()
    {
        // Time isn't counted until a draw has been set. The sum grows by each frame's time, and
        // below one second nothing is written.
        if (series == null || (sinceRest += World.Clock.Delta) < 1)
            return;
        sinceRest = 0;
        ShowRest();
    }

    /// <summary>
    /// Words are handed over only when the end has been reached, and the very second of the end
    /// counts as ended. Before that, null leaves the text to the view.
    /// </summary>
    private void ShowRest() => limitText.Setup(end, end <= TimeFunction.NowUnixTime ? Words.Of(World, Texts.Gas.Ended) : null);

    /// <summary>Shows the featured fighters in turn.</summary>
    private void Lead(IReadOnlyList<int> fighters)
    {
        // Two routines at once would change figure and name against each other, so the old one
        // ends first.
        Stop(leading);
        // If both draws share a fighter, the old figure may stay while the next one loads. If not,
        // it is taken away at once, so that no fighter stands on a draw that doesn't feature them.
        if (!fighters.Intersect(leaders).Any())
            figure.Empty();
        leaders = fighters;
        figure.Owner.Active = fighters.Count > 0;
        leaderText.Content = "";
        if (fighters.Count == 0)
            return;
        light.PlayStart();
        leading = Run(Steps());

        IEnumerator Steps()
        {
            // Goes round without an end: three fighters come as 0, 1, 2, 0. Stopping the routine
            // or the single-fighter exit below are the ways out.
            for (var i = 0; ; i = (i + 1) % leaders.Count)
            {
                // The name is written after the figure has been shown, so it doesn't run ahead of
                // the picture. Until then the old name stays, or none at the start.
                yield return figure.Show(leaders[i], "HomeIdle", 6);
                leaderText.Content = NameOf(leader = leaders[i]);
                figure.Frame(new(-.35f, 1.2f, 4.6f), new(0, .98f, 0), 27, isWhole: true, "HomeIdle", "HomeGreet");
                yield return Wait.Seconds(.5f);
                figure.Play("HomeGreet", "HomeIdle");
                // A single fighter greets once and then stays. With more, the next one follows 6.5
                // seconds after the figure was framed, plus the time to load.
                if (leaders.Count == 1)
                    yield break;
                yield return Wait.Seconds(EachLeads);
            }
        }
    }

    private string NameOf(int fighter)
    {
        // Without a master row the fighter's own id is used to look up both words.
        var row = Master.character_property_master.GetData(fighter);
        var (name, calling) = (
            Words.Of(World, Kind.CHARACTER_NAME, row?.character_standard_name_id ?? fighter),
            Words.Of(World, Kind.CHARACTER_STATNAME, row?.character_status_name_id ?? fighter)
        );
        return $"{name} · {calling}";
    }

    /// <summary>
    /// During the tutorial the icons lead nowhere, like the hidden button. Draws for which IsPlenty
    /// holds open the details of all featured fighters in a grown form; others open the trial
    /// screen, but not with an empty list.
    /// </summary>
    private void OpenPickup()
    {
        if (series == null || context.isTutorial)
            return;
        var items = series.Featured;
        if (series.IsPlenty)
            Root.Open<Fighters.CharacterDetailPopup>(popup =>
                popup.Setting(items.Select(static item => GachaPickup.Grown(item.item_id, isAwakened: true)))
            );
        else if (items.Count > 0)
            Root.Open<GachaPickup>(screen => screen.Setting(series.Id, items));
    }

    /// <summary>Legal notices about payments.</summary>
    internal static IEnumerator OpenNotice()
    {
        // The index follows the order of the two choices, so they must be changed together with
        // the branches below. Any other index opens nothing.
        var pick = Root.Choose(
            Words.Of(Root.World, Texts.Gas.Notices),
            [Words.Of(Root.World, Texts.Com.AboutShop), Words.Of(Root.World, Texts.Com.AboutPrisms)]
        );
        yield return pick;
        if (pick.Index == 0)
            WebViewPopup.OpenCommercialTransaction();
        else if (pick.Index == 1)
            WebViewPopup.OpenFundSettlement();
    }

    private void OpenStepUpDetail()
    {
        // The dialog needs the main pack, so nothing opens before a draw is set or if its pack has
        // no master row.
        if (series?.MainPack is { } pack)
            Root.Open<GashaStepupDetailDialog>(dialog => dialog.Setting(pack));
    }

    private void OpenCharaListDialog()
    {
        if (series is { } shown)
            Root.Open<GashaCharacterListPopup>(popup => popup.Setting(shown));
    }
}
