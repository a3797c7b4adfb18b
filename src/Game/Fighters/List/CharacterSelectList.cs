using Vortan.Data.Characters;
using Vortan.Data.Save;
using Unit = Vortan.Data.Player.UserData.UserUnit.UnitInfo;

namespace Vortan.Game.Fighters;

/// <summary>What a screen wants of the list of fighters. Everything else, order and filter above all, belongs to the player.</summary>
public sealed record CharacterListUse
{
    /// <summary>A touch on a fighter. Without it, the fighter's page opens.</summary>
    public Action<CharacterSelectList.UnitInfo>? Press { get; init; }

    /// <summary>Fighters that the player doesn't have yet stand at the end, with their ribbons.</summary>
    public bool WithMissing { get; init; }

    /// <summary>Holding a fighter doesn't open the fighter's page.</summary>
    public bool IgnoresHolding { get; init; }

    /// <summary>New fighters have no mark here, and stay new when they are touched.</summary>
    public bool HidesNews { get; init; }

    /// <summary>Groups that stand one after the other in any order, the lowest first: the party, then the rest.</summary>
    public Func<CharacterSelectList.UnitInfo, int>? Group { get; init; }

    /// <summary>Fighters who keep the order of their cards whatever the player chooses.</summary>
    public Func<CharacterSelectList.UnitInfo, bool>? IsUnsorted { get; init; }

    /// <summary>Whether fighters have the values of the cup.</summary>
    public Func<bool>? IsTournament { get; init; }

    /// <summary>What the screen says across an icon, in turn with what the fighter is busy with.</summary>
    public Func<CharacterSelectList.UnitInfo, IEnumerable<(string Words, uint Color)>>? Labels { get; init; }

    /// <summary>The screen's other marks on an icon, after the list's own.</summary>
    public Action<CharacterSelectList.UnitInfo, FrameIcon>? Mark { get; init; }

    /// <summary>The player has chosen another order or filter.</summary>
    public Action? Sorted { get; init; }

    /// <summary>The player comes back from a fighter's page.</summary>
    public Action? Returned { get; init; }

    /// <summary>While the guide teaches, the list has no filter and is sorted by the day on which fighters joined.</summary>
    public Func<bool>? IsTaught { get; init; }
}

/// <summary>
/// The player's fighters, as all screens with a choice of fighters show them:
/// <c>var fighters = ui.Fighters(new() { Press = unit => Choose(unit.Id) });</c>, and <c>fighters.Refresh()</c> when the page shows itself.
/// Order and filter are the player's own and the same everywhere.
/// </summary>
public sealed class CharacterSelectList : Component, IFillsRoom
{
    /// <summary>A fighter in a list. Values that are read often are computed once.</summary>
    public sealed class UnitInfo(character_property_master.Data master, bool isTournament = false)
    {
        private CharacterParameter.Param? values;
        private CharacterMasterProxy? withTitles;

        public character_property_master.Data Row => master;
        public int Id => master.character_id;

        /// <summary>Null while the player doesn't have the fighter.</summary>
        public Unit? Owned { get; } = Player.unit.GetUnit(master.character_id);

        public int Level => Owned?.level ?? 0;
        public int Rank => Owned == null ? 0 : UserDataRoot.Instance.characterParameter.GetRank(Id);

        /// <summary>How many panels of the boards are open, and how many there are. In a cup, all players have the same ones open.</summary>
        public (int Open, int All) Panels
        {
            get
            {
                if (!isTournament)
                    return (Owned?.totalBoostReleaseCount ?? 0, Owned?.totalBoostMaxCount(isAll: true) ?? 0);
                var count = OriginalMasterCharacter.GetTornamentBoostReleaseCount(Id);
                return (count, count);
            }
        }

        public int AwakeningRank => Owned == null ? 0 : UserDataRoot.Instance.characterParameter.GetPlentyRank(Id);

        /// <summary>
        /// Lists sort by these values and show them, and a party's power adds them up. Fighters that the player doesn't own have those
        /// of level 1.
        /// </summary>
        public CharacterParameter.Param ValuesWithoutTitles =>
            values ??=
                Owned == null
                    ? UserDataRoot.Instance.characterParameter.GetUnitParameter(Id, 1, 0, 0, Unit.BoostInfo.Usual(Id, 1))
                    : UserDataRoot.Instance.characterParameter.GetUserUnitParameter(Id, isTournament);

        /// <summary>As on the fighter's page. A search by words compares these values.</summary>
        public CharacterMasterProxy WithTitles => withTitles ??= PartyFighters.OwnOrNew(Id);

        public character_spec_master.Data? Spec { get; } = Master.character_spec_master.GetData(master.character_id);

        /// <summary>Only available at times.</summary>
        public bool IsLimited => master.mythara_limited_flag == 1;

        /// <summary>Friends lend the hero their special art. The hero's own is always there.</summary>
        public bool LendsArts =>
            Id == CharacterID.Ondri_01_9000
            || Owned != null && Friendship.LendsArts(Master, Id, Owned.friendshipLap, Owned.friendshipLevel);

        /// <summary>Also in its stronger kind.</summary>
        public bool IsOfWind(int wind) =>
            master.character_attribute_id == wind || master.character_attribute_id == wind + (wind < 70 ? 10 : 1);

        /// <summary>On the road or in the yard.</summary>
        public bool IsAway => Owned is { isDispatch: true } or { isTraining: true };

        public int Ribbons => Player.Item.GetShard(Id)?.count ?? 0;
        public int RibbonsNeeded => UserDataRoot.Instance.characterParameter.GetMinShardMasterData(Id)?.shard_num ?? 0;

        // Equal by fighter, also after the list was loaded again.
        public override bool Equals(object? other) => other is UnitInfo unit && unit.Id == Id;

        public override int GetHashCode() => Id;
    }

    private const float ToolsHeight = 84,
        Gap = 16;

    /// <summary>The order and filter that it shows. Another screen may have changed the player's since.</summary>
    private (int, SortingType, CharacterSearchParam)? applied;

    /// <summary>The player's visit to the page in which words were written.</summary>
    private int? visit = -1;

    public required CharacterListUse Use { get; init; }
    public required ThingList<UnitInfo> Things { get; init; }
    public required SceneObject Tools { get; init; }
    public required ListOrder<UnitInfo>[] Orders { get; init; }

    /// <summary>Shows that the filter leaves fighters out.</summary>
    public required Badge FilterSign { get; init; }

    public ListModel<UnitInfo> Model => Things.Model;

    /// <summary>How many of all fighters the player has, or how many the filter finds.</summary>
    public string Found =>
        Words.Of(
            World,
            Texts.Com.WithYou,
            Model.Filter == null ? Model.All.Count(static unit => unit.Owned != null) : Model.Shown.Count,
            DataBaseRoot.Instance.MasterData.ReleaseCharacterProperyList.Count
        );

    private (int Order, SortingType Direction, CharacterSearchParam Search) Wished =>
        Use.IsTaught?.Invoke() == true
            ? ((int)CharacterSorting.SortingCondition.DateOffset, SortingType.Ascending, new())
            : (Saved.party.sortType, Saved.party.sortingType, Saved.party.searchParam);

    public static UnitInfo[] All(bool withMissing, bool isTournament = false) =>
        [
            .. DataBaseRoot
                .Instance.MasterData.ReleaseCharacterProperyList.OrderBy(
                    static row => row.character_card_number,
                    StringComparer.CurrentCulture
                )
                // Some are kept secret until their day.
                .Where(static row =>
                    row.show_flag != 1 || TimeFunction.NowDateTime >= TimeFunction.GetUnixDateDateTime(row.begin_date, true)
                )
                .Select(row => new UnitInfo(row, isTournament))
                .Where(unit => withMissing || unit.Owned != null),
        ];

    /// <summary>Loads the player's fighters again. The list keeps its place.</summary>
    public void Refresh()
    {
        var isVisit = Owner.GetInParents<MenuPage>()?.Visits is var now && now != visit;
        visit = now;
        if (isVisit && !CharacterSearch.KeepsWords)
            Saved.party.UpdateSearchParam(
                Saved.party.searchParam with
                {
                    regularText = Saved.party.searchParam.regularText with { text = "" },
                }
            );
        if (applied == Wished)
        {
            Things.Update(Units());
            return;
        }
        Model.Sort(Orders[CharacterSorting.IndexOf(Wished.Order)], Wished.Direction == SortingType.Ascending);
        Accept();
        Things.Show(Units(), Texts.Com.NobodyFits);
    }

    public void SetHeight(float height)
    {
        Owner.Rect.Height = height;
        Things.SetHeight(height - ToolsHeight - Gap);
        UiKit.TopLeft(Tools, 28, 0);
        UiKit.TopLeft(Things, 0, ToolsHeight + Gap);
    }

    internal void Press(UnitInfo unit)
    {
        Look(unit.Id);
        if (Use.Press != null)
            Use.Press(unit);
        else
            OpenPage(unit.Id);
    }

    /// <summary>While the guide teaches, holding a fighter does nothing: it would lead away.</summary>
    internal void Hold(UnitInfo unit)
    {
        if (!Use.IgnoresHolding && SceneRoot.Instance.activeScene is not { isTaught: true })
            OpenPage(unit.Id);
    }

    /// <summary>Opens a fighter's page, on which the fighter may grow.</summary>
    internal void OpenPage(int fighter)
    {
        Look(fighter);
        SceneRoot.Instance.OpenDetailedScene(fighter, Return, isTournament: Use.IsTournament?.Invoke() == true);

        void Return()
        {
            Refresh();
            Use.Returned?.Invoke();
        }
    }

    /// <summary>A touched fighter is no longer new.</summary>
    private void Look(int fighter)
    {
        var news = Player.Item.newParam;
        if (Use.HidesNews || !news.unitIds.Contains(fighter))
            return;
        news.RemoveUnitId(fighter);
        Things.Refresh();
    }

    internal void Fill(UnitInfo unit, FrameIcon icon)
    {
        icon.ShowOwn(unit.Id, Use.IsTournament?.Invoke() == true);
        if (unit.Owned == null && unit.RibbonsNeeded > 0)
            icon.Joins(unit.Ribbons, unit.RibbonsNeeded);
        else if (unit.Owned == null)
            icon.Numbers("").Pale(true);
        else
        {
            Number(unit, icon);
            icon.New(!Use.HidesNews && Player.Item.newParam.unitIds.Contains(unit.Id));
            icon.Labels([.. FighterWords.Errand(World, unit.Owned), .. Use.Labels?.Invoke(unit) ?? []]);
        }
        Use.Mark?.Invoke(unit, icon);
    }

    /// <summary>Shows by what the list is sorted, where that isn't the level. The party above the list says the same.</summary>
    private void Number(UnitInfo unit, FrameIcon icon) => CharacterLists.Number(Model, Orders, unit, icon);

    internal void Number(int fighter, FrameIcon icon)
    {
        if (Model.All.FirstOrDefault(unit => unit.Id == fighter) is { } unit)
            Number(unit, icon);
    }

    internal void Keep()
    {
        CharacterLists.KeepOrder(Model, Orders);
        applied = Wished;
        Things.Refresh();
        Use.Sorted?.Invoke();
    }

    internal void Search() =>
        SceneRoot.Instance.Open<CharacterSearchPopup>(dialog =>
            dialog.Setup(
                Saved.party.searchParam,
                Use.WithMissing,
                param =>
                {
                    Saved.party.UpdateSearchParam((CharacterSearchParam)param);
                    Accept();
                    Things.View.NormalizedPosition = default;
                    Use.Sorted?.Invoke();
                }
            )
        );

    private void Accept()
    {
        var param = Wished.Search;
        var isAll = Use.WithMissing ? param.isListDefault : param.isEtcDefault;
        FilterSign.SetNumber(isAll ? 0 : 1);
        Model.Accept(isAll ? null : CharacterSearch.Accepts(World, param, Use.WithMissing));
        applied = Wished;
    }

    private IEnumerable<UnitInfo> Units() => All(Use.WithMissing, Use.IsTournament?.Invoke() == true);
}

public static class CharacterLists
{
    /// <summary>Behind all fighters that the player has.</summary>
    private const int Missing = 100_000;

    private static readonly ListOrder<int>[] ordersOfNumbers =
    [
        .. CharacterSorting.Menu.Select(static key => new ListOrder<int>(
            key.Words,
            id => Of(id) is { LendsArts: true } unit ? key.Value(unit) : 0
        )),
    ];

    /// <summary>All lists of fighters share the player's order.</summary>
    internal static void KeepOrder<T>(ListModel<T> model, ListOrder<T>[] orders)
        where T : notnull
    {
        Saved.party.UpdateSortType((int)CharacterSorting.Menu[Array.IndexOf(orders, model.Order)].Condition);
        Saved.party.UpdateSortingType(model.IsTurnedRound ? SortingType.Ascending : SortingType.Descending);
    }

    internal static void TakeOrder<T>(ListModel<T> model, ListOrder<T>[] orders)
        where T : notnull =>
        model.Sort(orders[CharacterSorting.IndexOf(Saved.party.sortType)], Saved.party.sortingType == SortingType.Ascending);

    internal static void Number<T>(ListModel<T> model, ListOrder<T>[] orders, CharacterSelectList.UnitInfo unit, FrameIcon icon)
        where T : notnull
    {
        if (CharacterSorting.Menu[Array.IndexOf(orders, model.Order)].Shows is { } shows)
            icon.Value(shows(unit));
    }

    /// <summary>Shows by what a list with <see cref="FighterTools"/> is sorted.</summary>
    public static void Number(ThingList<int> list, int fighter, FrameIcon icon) => Number(list.Model, ordersOfNumbers, Of(fighter), icon);

    /// <summary>The list with its order and filter above it. On a page it takes the room that is left.</summary>
    public static CharacterSelectList Fighters(this UiKit ui, CharacterListUse use)
    {
        CharacterSelectList list = null!;
        var things = ui.Icons<CharacterSelectList.UnitInfo>(
            (unit, icon) => list.Fill(unit, icon),
            unit => list.Press(unit),
            unit => list.Hold(unit),
            sound: ButtonExpansion.SeType.Fighter
        );
        // Missing fighters come last, those with the most ribbons first.
        things.Model.Group = unit =>
            unit.Owned == null
                ? Missing - Math.Min(999, unit.Ribbons * 999 / Math.Max(1, unit.RibbonsNeeded))
                : use.Group?.Invoke(unit) ?? 0;
        ListOrder<CharacterSelectList.UnitInfo>[] orders =
        [
            // Missing fighters are equal in every order, so that they keep that of their cards.
            .. CharacterSorting.Menu.Select(key => new ListOrder<CharacterSelectList.UnitInfo>(
                key.Words,
                unit => unit.Owned == null || use.IsUnsorted?.Invoke(unit) == true ? 0 : key.Value(unit)
            )),
        ];
        var (tools, sign) = Tools(ui, things, orders, () => list.Keep(), () => list.Search());
        return list = ui.Node("fighters", 1080, 1000, tools, things)
            .Add(
                new CharacterSelectList
                {
                    Use = use,
                    Things = things,
                    Tools = tools,
                    Orders = orders,
                    FilterSign = sign,
                }
            );
    }

    /// <summary>The same above a list that names fighters by their numbers. It has a search of its own, which is kept as well.</summary>
    /// <param name="show">Fills the list again, from <see cref="Wanted"/>.</param>
    public static SceneObject FighterTools(this UiKit ui, ThingList<int> list, Action show)
    {
        // Fighters who don't lend their art yet come last.
        list.Model.Group = static id => Of(id).LendsArts ? 0 : 1;
        Badge sign = null!;
        (var tools, sign) = Tools(
            ui,
            list,
            ordersOfNumbers,
            () =>
            {
                KeepOrder(list.Model, ordersOfNumbers);
                list.View.NormalizedPosition = default;
            },
            () =>
                SceneRoot.Instance.Open<CharacterArtsSearchPopup>(dialog =>
                    dialog.Setup(
                        Saved.party.artsSearchParam,
                        withMissing: false,
                        param =>
                        {
                            Saved.party.UpdateArtsSearchParam((CharacterArtsSearchParam)param);
                            show();
                        }
                    )
                )
        );
        list.Model.Changed += ShowSign;
        return tools;

        // Screens are also built without a player.
        void ShowSign() => sign.SetNumber(!UserDataRoot.IsExist || Saved.party.artsSearchParam.isDefault ? 0 : 1);
    }

    /// <summary>The fighters that the search finds, the best friends first.</summary>
    public static IEnumerable<int> Wanted(World world, IEnumerable<int> fighters) =>
        fighters
            .Select(Of)
            .Where(CharacterSearch.Accepts(world, Saved.party.artsSearchParam, withMissing: false))
            .OrderByDescending(static unit => (unit.Owned?.friendshipLap, unit.Owned?.friendshipLevel, unit.Owned?.friendshipPoint))
            .ThenBy(static unit => unit.Id)
            .Select(static unit => unit.Id);

    /// <summary>For a screen that opens with <see cref="FighterTools"/>.</summary>
    public static void TakeWishes(ThingList<int> list)
    {
        if (!UserDataRoot.IsExist)
            return;
        TakeOrder(list.Model, ordersOfNumbers);
        if (!CharacterSearch.KeepsWords)
            Saved.party.UpdateArtsSearchParam(
                Saved.party.artsSearchParam with
                {
                    regularText = Saved.party.artsSearchParam.regularText with { text = "" },
                }
            );
    }

    private static CharacterSelectList.UnitInfo Of(int id) => new(Master.character_property_master.GetData(id)!);

    /// <summary>Order, direction, and what is left out.</summary>
    private static (SceneObject Tools, Badge Sign) Tools<T>(UiKit ui, ThingList<T> things, ListOrder<T>[] orders, Action keep, Action open)
        where T : notnull
    {
        var (sieve, sign) = ui.FilterButton();
        sieve.onClick += open;
        return (ui.Row(16, ui.ListTools(things, orders, keep: keep, width: 924), sieve), sign);
    }
}
