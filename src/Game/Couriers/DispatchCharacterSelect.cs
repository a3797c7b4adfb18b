/*
 * Lets the player gather a party for one delivery slip and sends it off. Setting stores the route
 * and slip and makes an empty draft of the right size, and Show then fills the page from them.
 * Taps on the list or the places, and the recommendation, change only that draft, after which
 * ShowParty redraws the page from it. Start asks for payment or consent, sends the draft to the
 * server and leaves the page once the answer has come.
 */
using Vortan.Api;
using Vortan.Game.Fighters;
using Vortan.Game.Items;
using Vortan.Game.Party;

namespace Vortan.Game.Couriers;

/// <summary>Who goes: chosen by the player, or the team that does it best.</summary>
public sealed class DispatchCharacterSelect(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// All five icons are built once; ShowParty hides those beyond the size of the current draft.
    /// </summary>
    private const int MostPlaces = 5;

    private int orderLineId;
    /// <summary>
    /// A DiId of 0 counts as no slip, and Show then leaves the page as it is.
    /// </summary>
    private DispatchItem orderItem = new();
    /// <summary>
    /// Setting puts a new draft here, so handlers must read the field at each press and not keep
    /// the object.
    /// </summary>
    internal PartyDraft draft = new([], 0) { IsForOnce = true };

    /// <summary>What is to be done, price and time, and who suits the delivery.</summary>
    public required SceneObject terms { get; init; }
    public required Text termsText { get; init; }
    public required SuitedFighters suited { get; init; }
    public required FrameIcon[] partyIcons { get; init; }
    public required CharacterSelectList fighters { get; init; }
    public required ButtonExpansion recommendButton { get; init; }
    public required ButtonExpansion dispatchButton { get; init; }

    /// <summary>
    /// Looked up afresh for the current slip. Null when the master data has no size for it, which
    /// means one place and no price.
    /// </summary>
    private dispatch_rank.Data? Size => DeliveryTerms.SizeOf(Master, orderItem.DiId);

    public void Setting(int lineId, DispatchItem slip)
    {
        (orderLineId, orderItem) = (lineId, slip);
        // Size reads orderItem, so the slip has to be stored before this line.
        draft = new([], Size?.dispatch_capacity ?? 1) { IsForOnce = true };
    }

    /// <summary>
    /// Going back opens the list at the route this page was set to.
    /// </summary>
    protected override BackSceneInfo Behind => BackSceneInfo.To<DispatchRequestList>(list => list.Setting(orderLineId));

    [Screen("DispatchCharacterSelect")]
    private static SceneObject View(UiKit ui)
    {
        // The handlers below capture this variable before it has a value. It is set when ui.Page
        // calls the factory at the end, so none of them may run earlier.
        DispatchCharacterSelect page = null!;
        var (words, suited) = (
            ui.Paragraph("-\n-", 880, Style.Caption with { Outline = 4 }, Tint.White),
            SuitedFighters.Make(ui, 880, Tint.White)
        );
        var terms = ui.Column(0, words, suited);
        var about = ui.IconButton("info", size: 96);
        about.onClick += () =>
            page.Root.Open<DispatchRequestInfoDialog>(dialog => dialog.Setting(page.orderItem.DiId, page.orderItem.ExpirationTime));
        var icons = Enumerable.Range(0, MostPlaces).Select(_ => ui.FrameIcon(150)).ToArray();
        var party = ui.Surface(Surfaces.Glass(), 1024, 186, ui.Row(24, [.. icons.Select(static icon => (Element)icon)]));
        // Fighters who are away form group 1, apart from the free ones in group 0. Sorting the
        // list or coming back to it drops a choice that is only half made.
        var fighters = ui.Fighters(
            new()
            {
                Group = static unit => unit.IsAway ? 1 : 0,
                IsTaught = static () => !Player.Tutorial.isStepClear(UserData.TutorialData.TUTORIAL_STEP_TYPE.ADVENTURE_TOP),
                Labels = unit => page.LabelsOf(unit.Id),
                Mark = (unit, icon) => page.Mark(unit, icon),
                Sorted = () => page.Unchoose(),
                Returned = () => page.Unchoose(),
                Press = unit =>
                {
                    // Fighters who are away stay in the list, but a tap on them must not put them
                    // in the draft.
                    if (!unit.IsAway)
                        page.Press(unit.Id);
                },
            }
        );
        var recommend = ui.Button(Texts.Adv.Recommended, ButtonLook.Light, 500, 112, "star");
        var send = ui.Button(Texts.Adv.Send, width: 500, height: 112, icon: "map");
        recommend.onClick += () => page.Run(page.Recommend());
        send.onClick += () => page.Run(page.Start());
        return ui.Page(
            PageKind.Actions,
            Texts.Adv.NobodyChosen,
            frame =>
                page = new DispatchCharacterSelect(frame)
                {
                    terms = terms,
                    termsText = words,
                    suited = suited,
                    partyIcons = icons,
                    fighters = fighters,
                    recommendButton = recommend,
                    dispatchButton = send,
                },
            ui.Row(24, terms, about),
            party,
            fighters,
            ui.Row(24, recommend, send)
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var (i, icon) in partyIcons.Index())
        {
            // PressPlace picks its own sound by what the tap did, so the button's own would be a
            // second one.
            icon.button!.seType = ButtonExpansion.SeType.None;
            icon.button.onClick += () => PressPlace(i);
            icon.button.AddOnLongPressEvent(() =>
            {
                // A long press on an empty place has no fighter to open and does nothing.
                if (!draft.Members[i].IsEmpty)
                    fighters.OpenPage(draft.Members[i].Fighter);
            });
        }
    }

    protected override void Show()
    {
        if (orderItem.DiId == 0)
            return;
        Count = DispatchFunction.NameOf(orderItem.DiId);
        var job = orderItem.DiId;
        termsText.Content = $"{DispatchFunction.TaskOf(World, job)}\n{DispatchFunction.TermsOf(World, job)}";
        suited.Show(job);
        Arrange();
        fighters.Refresh();
        ShowParty();
    }

    /// <summary>
    /// A fighter who is in the party and also suits the job gets both labels, the party's first.
    /// </summary>
    private IEnumerable<(string, uint)> LabelsOf(int fighter)
    {
        if (draft.PlaceOf(fighter) != PartyDraft.NoPlace)
            yield return (Words.Of(World, Texts.Adv.Goes), Tint.Lime);
        if (DeliveryTerms.Fitness(Master, orderItem.DiId, fighter) > 0)
            yield return (Words.Of(World, Texts.Adv.Likes), Tint.Lime);
    }

    private void Mark(CharacterSelectList.UnitInfo unit, FrameIcon icon)
    {
        icon.Pale(unit.IsAway);
        var place = draft.PlaceOf(unit.Id);
        // Marks the fighter who waits for a place and the one in the chosen place. Without the
        // NoPlace test, fighters outside the party would match whenever Chosen is NoPlace as well.
        icon.look =
            unit.Id == draft.Waiting || place != PartyDraft.NoPlace && place == draft.Chosen
                ? Surfaces.Cell.Selected
                : Surfaces.Cell.Normal;
    }

    private void Press(int fighter)
    {
        draft.TapFighter(fighter);
        ShowParty();
    }

    private void Unchoose()
    {
        draft.Unchoose();
        ShowParty();
    }

    private void PressPlace(int place)
    {
        draft.TapPlace(place);
        // Unlike in other parties, only choosing a place sounds like joining. Filling, swapping and emptying one sound like leaving.
        if (draft.Chosen == place)
            PartySounds.Choose(World);
        else
            PartySounds.Unchoose(World);
        ShowParty();
    }

    /// <summary>
    /// Has to follow each change of the draft, since the draft itself redraws nothing.
    /// </summary>
    private void ShowParty()
    {
        foreach (var (i, icon) in partyIcons.Index())
        {
            // With a capacity of 3, places 0 to 2 are shown and 3 and 4 are hidden.
            icon.Owner.Active = i < draft.Members.Count;
            // There can be more icons than places, so the index may lie beyond the draft.
            if (draft.Members.ElementAtOrDefault(i) is { IsEmpty: false, Fighter: var id })
                icon.ShowOwn(id);
            else
                icon.ShowEmpty();
            icon.look = i == draft.Chosen ? Surfaces.Cell.Selected : Surfaces.Cell.Normal;
        }
        // Labels and marks in the list depend on the draft too, so they are refreshed with the
        // places.
        fighters.Things.Refresh();
        // One fighter is enough; the other places may stay empty.
        dispatchButton.Enable(draft.Count > 0);
    }

    /// <summary>The fighters who suit the job best, the stronger first among equals.</summary>
    private PartyMember[] BestTeam() =>
        [
            .. CharacterSelectList
                .All(withMissing: false)
                .Where(static unit => !unit.IsAway)
                .OrderByDescending(unit => DeliveryTerms.Fitness(Master, orderItem.DiId, unit.Id))
                .ThenByDescending(static unit => unit.ValuesWithoutTitles.TotalPower)
                .ThenBy(static unit => unit.Id)
                .Take(draft.Members.Count)
                .Select(static unit => new PartyMember(unit.Id)),
        ];

    private IEnumerator Recommend()
    {
        // Sorted by fitness, then power, then id, which settles ties the same way each time. With
        // three places and two free fighters the result has two members.
        var best = BestTeam();
        if (best.Length == 0)
            yield return Root.Notice(Texts.Adv.NoFightersFree);
        else
            draft.Replace(best);
        ShowParty();
    }

    private IEnumerator Start()
    {
        // Stays 0 unless the price dialog below reports that prisms are used.
        var prisms = 0;
        // Matches only a known size with a price above 0. Free jobs and those without data get the
        // plain question instead.
        if (Size is { cost_quib: > 0 and var coins })
        {
            // Prisms can pay for missing coins.
            var price = Root.Spend<ItemConfirmationDialog>(
                new() { CoversCoins = true },
                Words.Of(World, Texts.Adv.CostsCoins, Numbers.Grouped(coins)),
                new ItemParamData(ItemCategory.Type.QUIB, 0, coins)
            );
            yield return price;
            // A refusal ends here, before anything is sent, and the draft is kept.
            if (!price.IsYes)
                yield break;
            prisms = price.PrismFlag;
        }
        else
        {
            var send = Root.ConfirmStart(Texts.Adv.ConfirmSend);
            yield return send;
            if (!send.IsYes)
                yield break;
        }

        // A second press would send them twice.
        using var held = General.UIRay.ActiveScope();
        // Turns true only in the answer's callback, so a request without an answer counts as not
        // sent. The block on touches lasts until the method ends, on that path too.
        var isSent = false;
        short[] ids = [.. draft.Fighters.Select(static id => (short)id)];
        var start = new StartDispatchInfo((short)orderLineId, orderItem.DiInsId, [.. ids], prisms);
        yield return Server.StartDispatch(new StartDispatchRequest(0, [start], TimeFunction.NowUnixTime), _ => isSent = true);
        // Asked for whether or not the sending worked, so that the check below comes after fresh
        // dispatch data has been requested.
        yield return Server.GetDispatchInfo();
        General.UIHeader.Refresh();
        // The player stays on the page with the same draft and can press again.
        if (!isSent)
            yield break;
        DispatchFunction.ComfirmLocalNotification();
        Root.Open<DispatchTop>();
    }
}
