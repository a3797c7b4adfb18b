/*
 * Trades blank ribbons for a fighter's own. Two ids, the chosen ribbon and the chosen fighter,
 * drive the whole page: UpdateView derives the upper part and the button from them, and both lists
 * sort, pale and label their cells by them. Touches change an id through Choose, which redraws
 * what is visible; ChangeList switches or refills a list. The button starts
 * ConvertMultiShardToShard, which asks, sends the request, plays the gain, lets awakening have its
 * turn and then clears what can no longer be used.
 */
using Vortan.Api;
using Vortan.Data.Rules;
using Vortan.Data.Save;
using Vortan.Engine.Animation;
using Vortan.Game.Fighters;
using Vortan.Game.Items;
using Vortan.Game.Party;
using Category = Vortan.Rules.Master.ItemCategory.Type;
using SearchParam = Vortan.Game.Growth.MultiZPowerSearchPopup.MultiZPowerSearchPopupParam;
using UnitInfo = Vortan.Game.Fighters.CharacterSelectList.UnitInfo;

namespace Vortan.Game.Growth;

/// <summary>
/// Turns a blank ribbon into ribbons of a fighter. Both choices stand above the list, which shows either ribbons or fighters. A touch on a
/// choice switches the list to it, a second touch clears it.
/// </summary>
public sealed class MultiZPowerUseSelect(PageFrame frame) : MenuPage(frame)
{
    private enum ListMode
    {
        MultiZPower,
        Character,
    }

    /// <summary>
    /// Both ids count as chosen when they are &gt;= 0, so whatever stands for no choice has to be
    /// negative.
    /// </summary>
    private const int Nothing = -1;
    private const float UsedTime = .3f,
        FadeTime = .12f;

    /// <summary>
    /// Starts with the ribbons, the first value of the enum, also when Setup has already named a
    /// fighter.
    /// </summary>
    private ListMode mode;
    private int selectMultiZPowerId = Nothing,
        selectCharacterId = CharacterID.Invalid;
    private SearchParam search = new();

    public required RibbonCharacterView characterView { get; init; }
    public required FrameIcon itemView { get; init; }
    public required Text itemName { get; init; }
    public required Text conditionText { get; init; }
    public required ButtonExpansion detailButton { get; init; }
    public required SceneObject ribbonTools { get; init; }
    public required ThingList<item_multi_shard.Data> ribbons { get; init; }
    public required ListOrder<item_multi_shard.Data>[] orders { get; init; }
    public required Badge filterSign { get; init; }
    public required CharacterSelectList fighters { get; init; }
    public required ButtonExpansion executeButton { get; init; }

    private static long CountOf(item_multi_shard.Data ribbon) => Things.GetItemNum(Category.MULTI_SHARD, ribbon.item_id);

    protected override BackSceneInfo Behind => BackSceneInfo.To<CharacterTop>();

    [Screen("MultiZPowerUseSelect")]
    private static SceneObject View(UiKit ui)
    {
        // Filled by the factory at the end. The handlers capture the variable, so they may run
        // only after the page exists.
        MultiZPowerUseSelect screen = null!;
        var character = RibbonCharacterView.Make(ui, 1024);
        character.icon.SetOnButtonPressEvent(_ => screen.CharacterView_OnClicked());
        character.icon.SetOnLongPressEvent(_ => screen.CharacterView_OnLongPressed());
        var item = ui.FrameIcon(150);
        item.SetOnButtonPressEvent(_ => screen.ItemView_OnClicked());
        item.SetOnLongPressEvent(_ => screen.Explain(screen.selectMultiZPowerId));
        var (name, condition) = (ui.Label("", Style.Cell, Tint.Text, 640), ui.Label("", Style.Caption, Tint.Soft, 640));
        name.Overflow = condition.Overflow = Overflow.Fit;
        var detail = ui.IconButton("info", size: 96);
        detail.onClick += () => screen.Explain(screen.selectMultiZPowerId);
        var info = ui.Surface(
            Surfaces.Paper(),
            1024,
            184,
            UiKit.TopLeft(item, 26, 17),
            UiKit.TopLeft(name, 206, 40),
            UiKit.TopLeft(condition, 206, 96),
            UiKit.TopLeft(detail, 886, 44)
        );
        // Group puts those who can take the chosen ribbon now at 0, those who only lack the right
        // stars at 1, and those it never fits at 2. While no ribbon is chosen, CanTake falls back
        // to CanEverTake, and group 1 stays empty.
        var fighters = ui.Fighters(
            new()
            {
                HidesNews = true,
                Returned = () => screen.UpdateView(),
                Group = unit =>
                    !screen.CanEverTake(unit.Id) ? 2
                    : !screen.CanTake(unit.Id) ? 1
                    : 0,
                Press = unit => screen.Run(screen.SelectCharacter(unit)),
                Labels = unit => screen.CanEverTake(unit.Id) ? [] : [(Words.Of(screen.World, Texts.Imz.NeverFits), Tint.Mist)],
                Mark = (unit, cell) =>
                {
                    // Pale covers both groups that cannot take the ribbon now; the label above
                    // tells the hopeless ones apart.
                    cell.Pale(!screen.CanTake(unit.Id));
                    cell.look = unit.Id == screen.selectCharacterId ? Surfaces.Cell.Selected : Surfaces.Cell.Normal;
                },
            }
        );
        var ribbons = ui.Icons<item_multi_shard.Data>(
            (ribbon, cell) => screen.Fill(ribbon, cell),
            ribbon => screen.Run(screen.SelectMultiZPower(ribbon)),
            ribbon => screen.Explain(ribbon.item_id)
        );
        ribbons.Owner.Add(new FirstFocus());
        // KeepOrder saves the position in this array, so moving an entry changes what an already
        // saved position means.
        ListOrder<item_multi_shard.Data>[] orders =
        [
            new(Texts.Imz.MostOwned, static ribbon => CountOf(ribbon)),
            new(ui.Of(Texts.Imz.MostFighters), static ribbon => TargetsOf(ribbon)),
        ];
        // Ribbons that can be used come first, then those that are there, then those that fit now.
        ribbons.Model.Group = ribbon =>
            (screen.IsUseless(ribbon) ? 4 : 0) + (CountOf(ribbon) == 0 ? 2 : 0) + (screen.FitsNow(ribbon) ? 0 : 1);
        var (sieve, sign) = ui.FilterButton();
        sieve.onClick += () => screen.Run(screen.Search());
        var tools = ui.Row(16, ui.ListTools(ribbons, orders, keep: () => screen.KeepOrder(), width: 924), sieve);
        var execute = ui.Button(Texts.Imz.UseRibbon, width: 640, height: 112, icon: "check");
        execute.onClick += () => screen.Run(screen.ConvertMultiShardToShard());
        return ui.Page(
            PageKind.Actions,
            Texts.Imz.ChooseRibbon,
            frame =>
                screen = new(frame)
                {
                    characterView = character,
                    itemView = item,
                    itemName = name,
                    conditionText = condition,
                    detailButton = detail,
                    ribbonTools = tools,
                    ribbons = ribbons,
                    orders = orders,
                    filterSign = sign,
                    fighters = fighters,
                    executeButton = execute,
                },
            character,
            info,
            tools,
            ribbons,
            fighters,
            execute
        );
    }

    public void Setup(int selectCharacterId) => this.selectCharacterId = selectCharacterId;

    /// <summary>
    /// Counts among the fighters the player owns, each with the present rank, so the number changes
    /// as they gain stars.
    /// </summary>
    private static int TargetsOf(item_multi_shard.Data ribbon) =>
        MultiZPowerFunction.GetTargetCharacterCount(
            Master,
            ribbon,
            Player.unit.unitInfo.Select(static unit => (unit.id, UserDataRoot.Instance.characterParameter.GetRank(unit.id)))
        );

    /// <summary>
    /// Restores order and filter before the list is filled; ChangeList reads both.
    /// </summary>
    protected override IEnumerator Load()
    {
        // A saved position outside the array is pulled to the nearest order: with two orders, 5
        // becomes 1.
        ribbons.Model.Sort(
            orders[Math.Clamp(Saved.multiZPower.sortType, 0, orders.Length - 1)],
            Saved.multiZPower.sortingType == SortingType.Ascending
        );
        // Nothing saved means the default wish, which filters nothing out by ownership or element.
        search = Saved.multiZPower.MultiZPowerSearchPopupParam.Get<SearchParam>() ?? new();
        yield break;
    }

    protected override void Show() => ChangeList(mode);

    /// <summary>
    /// Also serves to refill the current list, by passing the current mode. The lists are switched
    /// first and filled afterwards, and only the visible one is filled.
    /// </summary>
    private void ChangeList(ListMode wanted)
    {
        mode = wanted;
        fighters.Owner.Active = mode == ListMode.Character;
        ribbons.Owner.Active = ribbonTools.Active = mode == ListMode.MultiZPower;
        Arrange();
        // What is hidden cannot load its pictures.
        if (mode == ListMode.Character)
            fighters.Refresh();
        else
        {
            // Compares by value with a fresh wish. The sign says 1 for any filter, however many
            // parts of it are set.
            filterSign.SetNumber(search == new SearchParam() ? 0 : 1);
            ribbons.Show(
                Master.item_multi_shard.data.Where(ribbon => search.Accepts(World, ribbon, CountOf(ribbon))),
                Texts.Cha.NoKindFits
            );
        }
        UpdateView();
    }

    /// <summary>The list fades before the other one takes its place.</summary>
    private IEnumerator TurnTo(ListMode wanted)
    {
        // Taken before the mode changes, so this is the list that is leaving.
        var list = mode == ListMode.Character ? fighters.Owner : ribbons.Owner;
        // The group stays on the list after the first fade and is found again at the next one.
        var group = list.GetOrAdd<CanvasGroup>();
        using (General.UIRay.ActiveScope())
            yield return Tween.Between(this, 1, 0, FadeTime, alpha => group.Alpha = alpha);
        // The chosen ribbon decides who stands first.
        if (wanted == ListMode.Character)
            fighters.Things.Restart();
        ChangeList(wanted);
        // The list that left is hidden by now, but it keeps its alpha. Without this reset it would
        // come back invisible.
        group.Alpha = 1;
    }

    /// <summary>
    /// Redraws all that stands outside the lists. It only reads the state, so it can be called at
    /// any time after a change.
    /// </summary>
    private void UpdateView()
    {
        characterView.SetIcon(selectCharacterId);
        if (selectCharacterId >= 0)
            characterView.icon.Pale(!CanTake(selectCharacterId));
        characterView.icon.look = mode == ListMode.Character ? Surfaces.Cell.Selected : Surfaces.Cell.Normal;
        // Null while nothing is chosen; the lines below treat that as the invitation to choose a
        // ribbon.
        var ribbon = Master.item_multi_shard.GetData(selectMultiZPowerId);
        if (ribbon == null)
            itemView.ShowEmpty();
        else
        {
            itemView.ShowThing(Category.MULTI_SHARD, ribbon.item_id, words: $"×{Numbers.Grouped(CountOf(ribbon))}");
            itemView.Pale(!IsUsable(ribbon));
        }
        itemView.look = mode == ListMode.MultiZPower ? Surfaces.Cell.Selected : Surfaces.Cell.Normal;
        detailButton.Owner.Active = ribbon != null;
        itemName.Content =
            ribbon == null ? Words.Of(World, Texts.Imz.WhichRibbon) : Things.GetItemName(Category.MULTI_SHARD, ribbon.item_id);
        conditionText.Content = ribbon == null ? "" : MultiZPowerDetailDialog.TermsOf(World, ribbon);
        // Needs both choices. IsUsable then covers the rest: one is in stock, it is not out of
        // use, and the fighter has the stars for it now.
        executeButton.Enable(ribbon != null && selectCharacterId >= 0 && IsUsable(ribbon));
    }

    private void CharacterView_OnClicked()
    {
        if (mode != ListMode.Character)
            Run(TurnTo(ListMode.Character));
        else if (selectCharacterId >= 0)
            Choose(() => selectCharacterId = CharacterID.Invalid);
    }

    private void CharacterView_OnLongPressed()
    {
        if (selectCharacterId >= 0)
            Root.OpenDetailedScene(
                selectCharacterId,
                () =>
                {
                    if (mode == ListMode.Character)
                        fighters.Refresh();
                    Refresh();
                }
            );
    }

    private void ItemView_OnClicked()
    {
        if (mode != ListMode.MultiZPower)
            Run(TurnTo(ListMode.MultiZPower));
        else if (selectMultiZPowerId >= 0)
            Choose(() => selectMultiZPowerId = Nothing);
    }

    /// <summary>
    /// A change of one choice alters the cells of the visible list as well as the upper part, so
    /// touches make their change through here and not directly.
    /// </summary>
    private void Choose(Action change)
    {
        change();
        Refresh();
    }

    private void Refresh()
    {
        // The other list is filled when it shows again.
        if (mode == ListMode.Character)
            fighters.Things.Refresh();
        else
            ribbons.Refresh();
        UpdateView();
    }

    private void Fill(item_multi_shard.Data ribbon, FrameIcon icon)
    {
        icon.ShowThing(Category.MULTI_SHARD, ribbon.item_id, words: $"×{Numbers.Grouped(CountOf(ribbon))}");
        icon.look = ribbon.item_id == selectMultiZPowerId ? Surfaces.Cell.Selected : Surfaces.Cell.Normal;
        // Pale means not usable now, the label means never. A ribbon that fits but is out of stock
        // is therefore pale without a label.
        icon.Pale(!IsUsable(ribbon));
        if (IsUseless(ribbon))
            icon.Label(Words.Of(World, Texts.Imz.NeverFits), Tint.Mist);
    }

    /// <summary>
    /// A second touch takes the choice back. Ribbons that are out of use or never fit the chosen
    /// fighter are refused with a notice. One that is out of stock, or that waits for more stars,
    /// can still be chosen; only the execute button stays off.
    /// </summary>
    private IEnumerator SelectMultiZPower(item_multi_shard.Data ribbon)
    {
        if (ribbon.item_id == selectMultiZPowerId)
        {
            Choose(() => selectMultiZPowerId = Nothing);
            yield break;
        }
        if (ribbon.item_disable_flag != 0)
            yield return Root.Notice(Texts.Imz.RibbonIsOutOfUse);
        if (selectCharacterId >= 0 && IsUseless(ribbon))
            yield return Root.Notice(Texts.Imz.CannotUseRibbon);
        if (!IsUseless(ribbon))
            Choose(() => selectMultiZPowerId = ribbon.item_id);
    }

    /// <summary>
    /// The reasons are tried from the general to the particular: no ribbon exists for the fighter's
    /// element, all stars are reached, and last, the chosen ribbon does not fit. With the last test
    /// first, its notice could hide the more exact ones.
    /// </summary>
    private IEnumerator SelectCharacter(UnitInfo unit)
    {
        if (unit.Id == selectCharacterId)
            Choose(() => selectCharacterId = CharacterID.Invalid);
        else if (!Master.item_multi_shard.data.Exists(ribbon => MultiZPowerFunction.FitsElement(Master, ribbon, unit.Id)))
            yield return Root.Notice(Texts.Imz.OnlyForOtherFighters);
        else if (unit.Rank >= MultiZPowerFunction.MaxRank(Master, unit.Id))
            yield return Root.Notice(Texts.Imz.HasAllStars);
        else if (!CanEverTake(unit.Id))
            yield return Root.Notice(Texts.Imz.CannotUseRibbonOnFighter);
        else
            Choose(() => selectCharacterId = unit.Id);
    }

    /// <summary>
    /// The info button and the long press pass the chosen id as it is, so a negative one has to be
    /// ignored here.
    /// </summary>
    private void Explain(int ribbon)
    {
        if (ribbon >= 0)
            Root.Open<MultiZPowerDetailDialog>(dialog => dialog.Setup(ribbon, hasPlaces: true));
    }

    private IEnumerator Search()
    {
        yield return Root.Open<MultiZPowerSearchPopup>(popup =>
            popup.Setting(
                search,
                () =>
                {
                    // Runs only if the wish has changed. The popup made its own copy when it was
                    // shown, so that object can be kept here and saved as it is.
                    Saved.multiZPower.SetMultiZPowerSearchPopupParam(search = popup.EditableParam);
                    ChangeList(ListMode.MultiZPower);
                }
            )
        );
    }

    /// <summary>
    /// The counterpart of Load: the position goes back into orders there, and ascending stands for
    /// the turned order.
    /// </summary>
    private void KeepOrder()
    {
        Saved.multiZPower.UpdateSortType(Array.IndexOf(orders, ribbons.Model.Order));
        Saved.multiZPower.UpdateSortingType(ribbons.Model.IsTurnedRound ? SortingType.Ascending : SortingType.Descending);
    }

    /// <summary>The chosen ribbon, or any while none is chosen.</summary>
    private bool CanEverTake(int fighter) =>
        Master.item_multi_shard.GetData(selectMultiZPowerId) is { } chosen
            ? CanEverTake(chosen, fighter)
            : Master.item_multi_shard.data.Exists(ribbon => CanEverTake(ribbon, fighter));

    /// <summary>The player has the chosen ribbon, and the fighter has the stars for it.</summary>
    private bool CanTake(int fighter) =>
        Master.item_multi_shard.GetData(selectMultiZPowerId) is { } chosen
            ? CountOf(chosen) > 0 && Fits(chosen, fighter)
            : CanEverTake(fighter);

    /// <summary>Nobody can use it, or the chosen fighter never can.</summary>
    private bool IsUseless(item_multi_shard.Data ribbon) =>
        ribbon.item_disable_flag != 0 || selectCharacterId >= 0 && !CanEverTake(ribbon, selectCharacterId);

    /// <summary>
    /// Usable at this moment. If a ribbon asks for 3 stars and the fighter has 2, it may not be
    /// useless, yet FitsNow fails. With no fighter chosen, only the stock and the out-of-use flag
    /// decide.
    /// </summary>
    private bool IsUsable(item_multi_shard.Data ribbon) => CountOf(ribbon) > 0 && !IsUseless(ribbon) && FitsNow(ribbon);

    /// <summary>The chosen fighter has the stars for it.</summary>
    private bool FitsNow(item_multi_shard.Data ribbon) => selectCharacterId < 0 || Fits(ribbon, selectCharacterId);

    /// <summary>
    /// Asks whether the ribbon can fit now or later, where Fits below asks only about the present
    /// rank. Both read the rank afresh, so they are right again after a conversion.
    /// </summary>
    private static bool CanEverTake(item_multi_shard.Data ribbon, int fighter) =>
        MultiZPowerFunction.CanEverTake(Master, ribbon, fighter, UserDataRoot.Instance.characterParameter.GetRank(fighter));

    private static bool Fits(item_multi_shard.Data ribbon, int fighter) =>
        MultiZPowerFunction.IsTargetCharacter(Master, ribbon, fighter, UserDataRoot.Instance.characterParameter.GetRank(fighter));

    /// <summary>One ribbon after each question.</summary>
    private IEnumerator ConvertMultiShardToShard()
    {
        // The pair is copied at the start, so question, request and animation speak of the same
        // fighter and ribbon even if a choice changes meanwhile.
        var (fighter, ribbon, shouldUse, isTaken) = (selectCharacterId, selectMultiZPowerId, false, false);
        // The button is enabled only with a fighter chosen, and that fighter has to be owned,
        // since the null check is waived here.
        var (parameter, unit) = (UserDataRoot.Instance.characterParameter, Player.unit.GetUnit(fighter)!);
        yield return Root.Ask<MultiZpowerUseConfirmationDialog>(
            dialog => dialog.Setup(fighter, ribbon),
            dialog => shouldUse = dialog.ShouldUse
        );
        if (!shouldUse)
            yield break;
        // Must be read before the request. Afterwards the same unit and parameter are asked for
        // the new values, and the old ones could not be recovered.
        var (before, rank) = (unit.shardCount, parameter.GetRank(fighter));
        yield return Server.ConvertMultiShardToShard(
            new ConvertMultiShardToShardRequest(0, ribbon, fighter, TimeFunction.NowUnixTime),
            _ => isTaken = true
        );
        // Set only by the answer's callback. Otherwise the routine ends with both choices kept, so
        // the player can try again.
        if (!isTaken)
            yield break;
        using (General.UIRay.ActiveScope())
        {
            // The ribbon flashes and is counted down, then the gauge fills.
            itemView.ShowThing(Category.MULTI_SHARD, ribbon, words: $"×{Numbers.Grouped(Things.GetItemNum(Category.MULTI_SHARD, ribbon))}");
            // Starts a quarter larger and shrinks to normal size in .3 seconds, with the lowered
            // count already drawn.
            yield return Tween.Between(itemView, 1.25f, 1, UsedTime, size => itemView.Transform.LocalScale = new(size, size, 1));
            yield return characterView.Play(this, before, unit.shardCount);
        }
        // 0 stands for no wish, as AwakeningTutorialProc expects. Otherwise it is the fighter
        // whose boards the player asked for while the gain was told.
        var boards = 0;
        yield return Root.ItemGetProc(
            ItemParameter.TAG_CONVERT_MULTISHARD_TO_SHARD,
            isShown: true,
            onBoards: awakened => boards = awakened
        );
        // Comes after the gain, so that the stars are told before awakening is introduced. It
        // either starts the lesson or goes to the boards asked for.
        yield return Root.AwakeningTutorialProc(boards);
        if (Root.isChange)
            yield break;
        // Compared with the rank from before the request, so it is true only if this ribbon
        // brought a star.
        var isLimitBreaked = parameter.GetRank(fighter) > rank;
        // For example, going from 4 to 5 stars where 5 is the most. A rise from 3 to 4 leaves the
        // fighter chosen for the next ribbon.
        var isFull = isLimitBreaked && parameter.GetRank(fighter) >= MultiZPowerFunction.MaxRank(Master, fighter);
        if (isFull)
            selectCharacterId = CharacterID.Invalid;
        // With some ribbons left and stars still to gain, both choices stay, and the next one can
        // be used at once. The last ribbon used up clears only the ribbon; a full fighter clears
        // both.
        if (isFull || Things.GetItemNum(Category.MULTI_SHARD, ribbon) <= 0)
            selectMultiZPowerId = Nothing;
        // The mode stays the same, but counts, groups and the filter by ownership may give another
        // list now.
        ChangeList(mode);
    }
}

/// <summary>Asks before a blank ribbon becomes those of a fighter.</summary>
public sealed class MultiZpowerUseConfirmationDialog(BoxFrame frame) : BoxDialog(frame)
{
    private int characterId = CharacterID.Ondri_01_9000,
        ribbonId;

    public required FrameIcon fighter { get; init; }
    public required FrameIcon ribbon { get; init; }
    public required Text question { get; init; }
    public required StatRise rises { get; init; }
    /// <summary>
    /// The caller reads it when the dialog closes. Only the yes button sets it, so any other way
    /// out counts as no.
    /// </summary>
    public bool ShouldUse { get; private set; }

    [Screen("MultiZpowerUseConfirmationDialog")]
    private static SceneObject View(UiKit ui)
    {
        MultiZpowerUseConfirmationDialog dialog = null!;
        var (ribbon, fighter) = (ui.FrameIcon(220), ui.FrameIcon(220));
        var (question, rises) = (ui.Paragraph("", BoxDialogs.Inner, align: Align.Center), StatRise.Make(ui, BoxDialogs.Inner, 3));
        var (no, yes) = (ui.CancelButton(), ui.Button(Texts.Imz.UseRibbon, width: 400, height: 112, icon: "check"));
        yes.SetPaying();
        yes.onClick += () => dialog.ShouldUse = true;
        return ui.Box(
            Texts.Imz.ChooseRibbon,
            frame =>
                dialog = new(frame)
                {
                    fighter = fighter,
                    ribbon = ribbon,
                    question = question,
                    rises = rises,
                    buttons = [no, yes],
                },
            ui.Row(40, ribbon, ui.Icon("next", 60, Tint.Soft, Tint.Soft), fighter),
            question,
            rises,
            ui.Answers(no, yes)
        );
    }

    /// <summary>
    /// Only stores the values; Show draws them. The answer is reset, so that an earlier yes cannot
    /// carry over to another question.
    /// </summary>
    public void Setup(int characterId, int multiZPowerItemId) =>
        (this.characterId, ribbonId, ShouldUse) = (characterId, multiZPowerItemId, false);

    private string CardNumber => Master.character_property_master.GetData(characterId)?.character_card_number ?? "";

    protected override void Show()
    {
        // Without Setup there is no ribbon to ask about, and nothing is drawn.
        if (ribbonId == 0)
            return;
        ribbon.ShowThing(Category.MULTI_SHARD, ribbonId);
        fighter.ShowThing(Category.SHARD, characterId);
        question.Content = Words.Of(
            World,
            Texts.Imz.UseRibbonFor,
            Words.Of(World, Texts.Imz.NameAndNumber, Words.Of(World, Kind.CHARACTER_NAME, characterId), CardNumber),
            1,
            Things.GetItemName(Category.MULTI_SHARD, ribbonId)
        );
        var parameter = UserDataRoot.Instance.characterParameter;
        // The star count that a number of ribbons reaches, or 0 if no row matches. Used for before
        // and after alike, so the two are comparable.
        int StarsAt(int ribbons) => parameter.GetShardMasterData(characterId, ribbons, isNext: false)?.chara_rank ?? 0;
        var (held, more) = (Player.unit.GetUnit(characterId)?.shardCount ?? 0, Master.item_multi_shard.GetData(ribbonId)?.power_count ?? 0);
        // The new count goes through Counted and is kept from falling below what is held. If 95
        // are held, the ribbon brings 10 and Counted gives 100, then after is 100.
        var (after, blank) = (
            Math.Max(held, RibbonCharacterView.Counted(characterId, held + more)),
            (int)Things.GetItemNum(Category.MULTI_SHARD, ribbonId)
        );
        // What does not count for the fighter is announced before the player agrees: in the case
        // of 95 + 10 with 100 counted, a surplus of 5.
        if (held + more > after)
            question.Content += $"\n{Words.Of(World, Texts.Imz.SurplusBecomesPins, Numbers.Grouped(held + more - after))}";
        // The last entry is the stock of the blank ribbon itself, which always falls by one,
        // matching the single ribbon named in the question.
        Rise[] changes =
        [
            new(Texts.Imz.RibbonsGained, held, after),
            new(Texts.Com.SortStars, StarsAt(held), StarsAt(after))
            {
                Names = (PlentyFunction.GetRankString(StarsAt(held)), PlentyFunction.GetRankString(StarsAt(after))),
            },
            new(new(Kind.ITEM_MULTI_ZPOWER_NAME, Master.item_multi_shard.GetData(ribbonId)?.name_id ?? ribbonId), blank, blank - 1),
        ];
        // Lines without a change are left out. If no star is gained, the star line goes; if the
        // whole gain is surplus, the ribbon line goes too.
        rises.Show([.. changes.Where(static change => change.Before != change.After)]);
    }
}
