/*
 * Shows what a draw gave, up to twelve cards, then tells about the extras and offers the next
 * draw. Setting must hand over the result first; BeforeLoad decides on the buttons, then fills and
 * arranges the cards, and DoneStart runs FlowPopup. That routine brings in the cards, fills their
 * gauges and, outside the tutorial, reports items and awakenings before it ends. The tutorial
 * waits for the same routine through coming and then leads the player on by the footer. Each step
 * accepts a missing result, in which case no cards are shown.
 */
using Vortan.Data;
using Vortan.Engine.Animation;
using Vortan.Game.Fighters;
using Vortan.Game.Growth;
using Vortan.Game.Items;
using Vortan.Game.Tutorial;

namespace Vortan.Game.Draws;

/// <summary>The results of a draw with their rank gauges, its extras, and the buttons to draw again.</summary>
public sealed class GachaResult : SceneBase
{
    /// <summary>
    /// As many cards as View creates. RowsOf has no layout for more, so a higher number needs new
    /// rows there too.
    /// </summary>
    private const int MostCards = 12;
    /// <summary>
    /// Step is both the distance between the arrivals of the cards and the wait between their
    /// sounds, so the two stay together. Top and the three Above values are heights measured down
    /// from the top of the page, between which Arrange fits the cards.
    /// </summary>
    private const float Step = .13f,
        Gap = 24,
        Top = 226,
        DeckWidth = 1036,
        AboveClose = 1510,
        AboveDraws = 1500,
        AboveSteps = 1334;

    private DrawResult? param;
    /// <summary>
    /// The running FlowPopup, kept so that the tutorial can wait for its end.
    /// </summary>
    private Routine? coming;
    private bool isTold;

    public required DrawCard[] icons { get; init; }

    /// <summary>The area of the cards.</summary>
    public required SceneObject deck { get; init; }
    public required Text nameText { get; init; }

    public required ButtonExpansion closeButton { get; init; }
    public required ButtonExpansion backButton { get; init; }
    public required ButtonExpansion charaListButton { get; init; }

    public required GachaContext context { get; init; }
    public required StepBase stepBase { get; init; }
    public required Confetti confetti { get; init; }

    /// <summary>All buttons. They appear after the results have been shown.</summary>
    public required AnimationContller ways { get; init; }

    public IReadOnlyList<Drawn> Things => param?.Things ?? [];

    /// <summary>
    /// The cards in use. Take stops at the end of icons, so a result with more than twelve things
    /// still gives twelve.
    /// </summary>
    private IEnumerable<DrawCard> Shown => icons.Take(param?.Things.Count ?? 0);

    public void Setting(DrawResult param) => this.param = param;

    /// <summary>
    /// The result is read when the way back is taken; without one the series is -1.
    /// </summary>
    protected override BackSceneInfo Behind =>
        BackSceneInfo.To<GachaTop>(top =>
        {
            top.CashSetting();
            top.SetSeriesId(param?.Pack.GashaSeriesId ?? -1);
        });

    [Screen("GachaResult", Header = Header.Type.Stone)]
    private static SceneObject View(UiKit ui)
    {
        GachaResult screen = null!;
        var cards = new DrawCard[MostCards];
        for (var i = 0; i < MostCards; i++)
        {
            // A copy for each card. The lambdas would otherwise share i and all ask for place 12
            // after the loop.
            var place = i;
            // The second value grows by Step from card to card: .01, .14, .27 and so on to 1.44
            // for the twelfth. FlowPopup can therefore call Come on all of them at once.
            cards[i] = DrawCard.Make(ui, .01f + Step * i);
            cards[i].button.onClick += () => screen.OpenFighter(place);
        }
        var deck = ui.Node("deck");
        var (name, confetti) = (ui.Label("", Style.Caption, Tint.Mist, 1000, Align.Center), ui.Confetti(60));
        name.Overflow = Overflow.Fit;
        var close = ui.Button(Texts.Com.Ok, width: 480, height: 120);
        var (back, rates) = (ui.WayBack(), ui.IconButton("info", size: 96));
        var notices = ui.IconButton("shield", size: 96);
        notices.onClick += static () => SceneRoot.Instance.Run(GachaTopPage.OpenNotice());
        // After a draw, Enter looks at the fighters, not at what explains draws.
        foreach (var aside in new[] { rates, notices })
            aside.Owner.Add(new LastFocus());
        close.seType = ButtonExpansion.SeType.Back;
        var (context, steps) = (GachaContext.Make(ui), StepBase.Make(ui, 1024));
        // All buttons hang under one node, so that a single animation hides them and fades them
        // in.
        var ways = ui.Node(
            "ways",
            1080,
            1920,
            back,
            UiKit.TopLeft(rates, 956, 44),
            UiKit.TopLeft(notices, 840, 44),
            UiKit.TopLeft(steps, 28, 1346),
            // In the same place as on the page of draws.
            UiKit.TopLeft(context, 22, 1560),
            // Above the footer's mark for new draws.
            UiKit.At(close, .5f, 0, 0, 290)
        );
        // The cards are placed beside deck and not inside it, so Arrange has to position and size
        // both.
        var page = ui.Node(
            "page",
            1080,
            1920,
            [
                UiKit.TopLeft(ui.Label(Texts.Com.DrawResults, Style.Name, width: 760, align: Align.Center), 160, 40),
                UiKit.TopLeft(name, 40, 146),
                deck,
                .. cards.Select(static card => (Element)card),
                UiKit.At(confetti, .5f, .6f),
                UiKit.TopLeft(ways, 0, 0),
            ]
        );
        return ui.Screen(
            animation =>
                screen = new GachaResult
                {
                    bgmState = (int)MenuSounds.BgmState.GachaResult,
                    animationContller = animation,
                    icons = cards,
                    deck = deck,
                    nameText = name,
                    closeButton = close,
                    backButton = back,
                    charaListButton = rates,
                    context = context,
                    stepBase = steps,
                    confetti = confetti,
                    ways = ui.States(ways, ("away", Move.Fade(0, 0, 0)), ("button_in", Move.Fade(0, 1, .2f))),
                },
            ui.Backdrop(Grounds.Night),
            page
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Both do the same. ShowNext leaves one of them visible: the way back if another draw is
        // offered, and otherwise the OK button.
        foreach (var button in new[] { closeButton, backButton })
            button.onClick += () => Root.Back();
    }

    public override void BeforeLoad(Action loadEvent)
    {
        (sceneType, isCheckReturnTitle) = (SceneType.Etc, false);
        // Must come before Fill, because Arrange asks which of these buttons are active to find
        // how far down the cards may reach.
        ShowNext(param?.Next);
        Fill();
        base.BeforeLoad(loadEvent);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        if (param != null)
            coming = Run(FlowPopup());
    }

    /// <summary>The tutorial continues on the page of fighters, to which only the footer leads.</summary>
    protected override IEnumerator TutorialProc()
    {
        yield return Root.UpdateTutorialGroupProc((int)UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE.PARTY);
        // In the tutorial FlowPopup ends right after the cards, so the guide speaks only once they
        // are all in place.
        yield return coming;
        yield return TutorialFunction.PlayNavi(Texts.Trl.AllOnYourSide, UIMenuMask.Navi.PositionType.Center);
        yield return TutorialFunction.OpenTutorialDialog(TutorialFunction.eTutorialCategory.GasyaCharactorRarity);
        // FlowPopup leaves before it shows the footer when the tutorial runs, so it is shown here;
        // the mask below points to one of its buttons.
        General.UIFooter.FooterActive(sceneTag);
        yield return TutorialFunction.PlayNaviAndMask(
            Texts.Trl.SeeWhoTheyAre,
            () => General.UIFooter.keys.First(static key => key.SceneTag == "CharacterTop").Button.Owner.Rect,
            UIMenuMask.Navi.PositionType.Center,
            () => Root.nextSceneTag != sceneTag
        );
    }

    /// <summary>Shows the buttons to draw again; hidden if the draw is locked or over.</summary>
    private void ShowNext(GachaSeries? next)
    {
        // A locked draw is treated like none at all, so the rest of the method needs only one
        // check.
        if (next?.LockIn(World) != null)
            next = null;
        context.Setting(next);
        (context.Owner.Active, closeButton.Owner.Active) = (next != null, next == null);
        backButton.Owner.Active = next != null;
        // Steps and the list of fighters appear only for a series with steps and a main pack.
        // BottomOfDeck depends on this: active steps always mean that context is active too.
        stepBase.Owner.Active = charaListButton.Owner.Active = next is { HasSteps: true, MainPack: not null };
        if (next is { HasSteps: true, MainPack: { } now })
            stepBase.Setup(next.Row, now);
        // Cleared first, so that a second call replaces the handler and one click doesn't open two
        // popups.
        if (next != null)
            charaListButton.AddOnClickEvent(() => Root.Open<GashaCharacterListPopup>(popup => popup.Setting(next)), clear: true);
    }

    /// <summary>
    /// A tap ends every wait below but skips no result: the cards are still brought to their final
    /// state, and the items and awakenings are still told.
    /// </summary>
    private IEnumerator FlowPopup()
    {
        var isTapped = false;
        using (General.SubCast.ActiveScope())
        {
            var watch = Run(this.WaitForTap(() => isTapped = true));
            foreach (var card in Shown)
                card.Come();
            foreach (var (place, _) in Shown.Index())
            {
                if (isTapped)
                    break;
                // Cues follow one another by number, and the cap of 11 keeps the sum within the
                // first twelve.
                World.Play(SystemCue.sys_gasha_card_1 + Math.Min(place, 11));
                for (var time = 0f; time < Step && !isTapped; time += World.Clock.Delta)
                    yield return null;
            }
            // Checked after the cards have come or been tapped through, so a tap doesn't cost the
            // player the confetti for rarity 2.
            if (Shown.Any(static card => card.rarity == 2))
                confetti.Burst(strength: 1.3f);
            foreach (var card in Shown)
            {
                if (isTapped)
                    break;
                // One gauge after the other. Present may return null, and then the next card
                // follows without a wait.
                var filling = card.Present();
                while (filling is { IsDone: false } && !isTapped)
                    yield return null;
            }
            // The watch for taps ends with the show, before the popups that follow.
            Stop(watch);
            foreach (var card in Shown)
            {
                // Without a tap, a single card may still be arriving.
                if (isTapped)
                    card.animation.Skip();
                card.AnimationEnd();
            }
        }
        // The tutorial tells nothing more here.
        if (isTaught)
        {
            General.Sounds.SetNextBlock(1);
            // The buttons stay hidden, and isTold stays false. TutorialProc, which waits for this
            // end, takes over from here.
            yield break;
        }
        // Collected from both the rewards and the extras. Distinct makes a fighter that awakened
        // more than once appear a single time, and ToArray fixes the list now, before the popups
        // run.
        var awakened = new[] { ItemParameter.TAG_GASHA_REWARD, ItemParameter.TAG_GASHA_OMAKE }
            .SelectMany(static tag => Items.FighterNews.Of(Here.Things.GetItemInsResult(tag)))
            .Where(static told => told.News.IsAwakened)
            .Select(static told => told.Fighter)
            .Distinct()
            .ToArray();
        // As a routine of its own: the buttons appear even if it fails.
        yield return Run(Tell());
        ways.Play("button_in");
        // The footer comes with the buttons, and comes back when a page over this one closes.
        sceneType = SceneType.MenuOnly;
        General.UIFooter.FooterActive(sceneTag);
        General.Sounds.SetNextBlock(1);
        if (param != null)
            PlayerEvents.Current.Raise(new DrawMade(param.Pack.GashaPackId));
        // The lesson about awakening leads to the boards itself.
        yield return Root.AwakeningTutorialProc();
        // If the lesson has already started a change of page, showing the awakenings here would
        // get in its way.
        if (!Root.isChange)
            yield return Root.AwakenedProc(awakened);
        isTold = true;
    }

    /// <summary>Advice comes after everything about the draw has been told.</summary>
    public override bool isRecommedPopCheck => isTold;
    public override bool isRecommendPopAtTop => true;

    private IEnumerator Tell()
    {
        yield return Root.ItemGetProc(ItemParameter.TAG_GASHA_REWARD, isAllShown: true);
        yield return Root.ItemGetProc(ItemParameter.TAG_GASHA_OMAKE);
    }

    private void OpenFighter(int place)
    {
        // Hidden cards, things that aren't fighters and ids of 0 or below open nothing. The
        // pattern also gives fighter its value for the lines after the return.
        if (param == null || place >= param.Things.Count || param.Things[place].Fighter is not (> 0 and var fighter))
            return;
        // Their pages lead to modes that are still locked.
        if (isTaught)
        {
            Root.Over<CharacterModelViewer>(page => page.Setting(fighter));
            return;
        }
        Root.OpenDetailedScene(fighter);
    }

    private void Fill()
    {
        if (param == null)
            return;
        // A series without a row in the table is looked up by its own id.
        nameText.Content = Words.Of(
            World,
            Kind.GASHA_SERIES_NAME,
            Master.gasha_series.GetData(param.Pack.GashaSeriesId)?.gasha_series_name_id ?? param.Pack.GashaSeriesId
        );
        // Hides the buttons before the page is seen; FlowPopup fades them in after everything has
        // been told.
        ways.Play("away");
        foreach (var (i, card) in icons.Index())
        {
            card.Owner.Active = i < param.Things.Count;
            if (!card.Owner.Active)
                continue;
            var thing = param.Things[i];
            // True for the last card with the same fighter and the same IsGold. If A, B and A are
            // drawn, the first A gets false, and B and the second A get true.
            card.Show(
                thing,
                param.IsFever,
                isLast: !param.Things.Skip(i + 1).Any(later => (later.Fighter, later.IsGold) == (thing.Fighter, thing.IsGold))
            );
            // The cards appear one by one after the page has opened.
            card.animation.Play("away");
        }
        Arrange(RowsOf(Math.Min(param.Things.Count, MostCards)), BottomOfDeck);
    }

    /// <summary>
    /// The steps are checked first because they lie higher than the draw buttons and are active
    /// only together with them.
    /// </summary>
    private float BottomOfDeck =>
        stepBase.Owner.Active ? AboveSteps
        : context.Owner.Active ? AboveDraws
        : AboveClose;

    /// <summary>Rows of up to four; the fewer in a row, the larger they are.</summary>
    private void Arrange(int[] rows, float bottom)
    {
        static float Scale(int length) =>
            length switch
            {
                1 => 2,
                2 => 1.38f,
                3 => 1,
                _ => .74f,
            };
        // Height of all rows at their wished scale, with a gap between each two: three rows have
        // two gaps, 48 in all.
        var needed = rows.Sum(static row => Scale(row) * DrawCard.Height) + Gap * (rows.Length - 1);
        // Only ever shrinks. With 1284 of room, from 226 to 1510, a needed height of 1605 gives
        // .8, while 1000 stays at 1.
        var fit = Math.Min(1, (bottom - Top) / needed);
        // Half of the room left over goes above the first row, which centres the block: with 1000
        // needed of 1284, y starts at 226 + 142 = 368.
        var (index, y) = (0, Top + (bottom - Top - needed * fit) / 2);
        // Reaches one gap above the first row and one below the last.
        deck.Rect.SizeDelta = new(DeckWidth, needed * fit + Gap * 2);
        UiKit.At(deck, .5f, 1, 0, -y - needed * fit / 2);
        foreach (var length in rows)
        {
            var scale = Scale(length) * fit;
            var (way, height) = (scale * DrawCard.Width + (length > 3 ? 14 : 18), scale * DrawCard.Height);
            for (var i = 0; i < length; i++)
            {
                var card = icons[index++].Owner;
                // Centres the row on the page: four cards stand at -1.5, -.5, .5 and 1.5 times
                // way, three at -1, 0 and 1. Heights are negative because they count down from the
                // top edge.
                UiKit.At(card, .5f, 1, (i - (length - 1) / 2f) * way, -y - height / 2);
                card.Transform.LocalScale = new(scale);
                // Each text on the card is told the scale, which changes with the number of cards
                // in its row and with fit.
                foreach (var words in card.AllInChildren<Text>())
                    words.Enlarged = scale;
            }
            y += height + Gap * fit;
        }
    }

    /// <summary>
    /// The lengths must add up to count, because Arrange takes one icon for each place in them.
    /// Shorter rows come first, so with seven cards the first three are the larger ones. Anything
    /// above 11 gives twelve places, which is why Fill limits the count.
    /// </summary>
    private static int[] RowsOf(int count) =>
        count switch
        {
            0 => [],
            <= 3 => [count],
            4 => [2, 2],
            5 => [2, 3],
            6 => [3, 3],
            7 => [3, 4],
            8 => [4, 4],
            9 => [3, 3, 3],
            10 => [3, 3, 4],
            11 => [3, 4, 4],
            _ => [4, 4, 4],
        };
}
