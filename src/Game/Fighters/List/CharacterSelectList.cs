using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Data.Save;
using Unit = Vortan.Data.Player.UserData.UserUnit.UnitInfo;

namespace Vortan.Game.Fighters;

/// <summary>What a screen wants of the list of fighters. Everything else, order and filter above all, belongs to the player.</summary>
public sealed record CharacterListUse
{
    /// <summary>A touch on somebody. Without one his page opens.</summary>
    public Action<CharacterSelectList.UnitInfo>? Press { get; init; }

    /// <summary>Fighters whom the player does not have yet stand at the end, with their ribbons.</summary>
    public bool WithMissing { get; init; }

    /// <summary>Icons say who belongs to the party in use. Screens that put teams together have marks of their own.</summary>
    public bool WithParty { get; init; }

    /// <summary>Who can stand in this list at all.</summary>
    public Func<CharacterSelectList.UnitInfo, bool>? Accepts { get; init; }

    /// <summary>Groups that stand one after the other in any order, the lowest first: the party, then the rest.</summary>
    public Func<CharacterSelectList.UnitInfo, int>? Group { get; init; }

    /// <summary>Whether everybody counts as strong as the cup makes him.</summary>
    public Func<bool>? IsTournament { get; init; }

    /// <summary>The screen's own marks on an icon, after the list's own.</summary>
    public Action<CharacterSelectList.UnitInfo, FrameIcon>? Mark { get; init; }

    /// <summary>How many can be chosen; a touch then chooses, and holding opens the page.</summary>
    public int MostChosen { get; init; }
}

/// <summary>
/// The player's fighters, as every screen shows them that lets him look for somebody:
/// <c>var fighters = ui.Fighters(new() { MostChosen = 3, Accepts = unit => !unit.IsAway });</c>, and <c>fighters.Refresh()</c> when the page shows itself.
/// Order and filter are the player's own and the same everywhere.
/// </summary>
public sealed class CharacterSelectList : Component, IFillsRoom
{
    /// <summary>A fighter as lists know him. What is asked for often is computed once.</summary>
    public sealed class UnitInfo(character_property_master.Data master, bool isTournament = false)
    {
        private CharacterParameter.Param? values;

        public character_property_master.Data Master => master;
        public int Id => master.character_id;

        /// <summary>Null while the player does not have him.</summary>
        public Unit? Owned { get; } = UserDataRoot.Instance.UserData.unit.GetUnit(master.character_id);

        public int Level => Owned?.level ?? 0;
        public int Rank => Owned == null ? 0 : UserDataRoot.Instance.characterParameter.GetRank(Id);
        public int AwakeningRank => Owned == null ? 0 : UserDataRoot.Instance.characterParameter.GetPlentyRank(Id);
        public CharacterParameter.Param Values =>
            values ??= UserDataRoot.Instance.characterParameter.GetUserUnitParameter(Id, isTournament);

        /// <summary>On the road or in the yard.</summary>
        public bool IsAway => Owned is { isDispatch: true } or { isTraining: true };

        public int Ribbons => UserDataRoot.Instance.UserData.Item.GetShard(Id)?.count ?? 0;
        public int RibbonsNeeded => UserDataRoot.Instance.characterParameter.GetMinShardMasterData(Id)?.shard_num ?? 0;

        // The same fighter is the same thing, also after the list was made anew.
        public override bool Equals(object? other) => other is UnitInfo unit && unit.Id == Id;

        public override int GetHashCode() => Id;
    }

    /// <summary>What the player looks for in all lists of fighters: a bit for each wish of each section, and words.</summary>
    public sealed record SearchParam
    {
        public ulong[] wishes = [];
        public string text = "";
    }

    private const float ToolsHeight = 84,
        Gap = 16;

    private bool isSortedAsPlayerWants;

    public required CharacterListUse Use { get; init; }
    public required ThingList<UnitInfo> Things { get; init; }
    public required SceneObject Tools { get; init; }
    public required ListOrder<UnitInfo>[] Orders { get; init; }
    public required FilterTable<UnitInfo> Filter { get; init; }

    /// <summary>Says that words narrow the list.</summary>
    public required Badge SearchSign { get; init; }

    public ListModel<UnitInfo> Model => Things.Model;
    public IEnumerable<int> ChosenIds => Model.Chosen.Select(static unit => unit.Id);

    private static LocalSaveData.Party Saved => UserDataRoot.Instance.localSaveData.party;

    /// <summary>Screens are also built without a player.</summary>
    internal static SearchParam Wanted => UserDataRoot.IsExist ? Saved.searchParam.Get<SearchParam>() ?? new() : new();

    public static UnitInfo[] All(bool withMissing, bool isTournament = false) =>
        [
            .. DataBaseRoot
                .Instance.MasterData.ReleaseCharacterProperyList.Select(row => new UnitInfo(row, isTournament))
                .Where(unit => withMissing || unit.Owned != null),
        ];

    /// <summary>Looks at the player's fighters anew. He stays at his place in the list.</summary>
    public void Refresh()
    {
        if (!isSortedAsPlayerWants)
        {
            isSortedAsPlayerWants = true;
            Model.Sort(Orders[CharacterSorting.IndexOf(Saved.sortType)], Saved.sortingType == SortingType.Ascending);
            Model.Accept(Filter.Count == 0 ? null : Filter.Accepts);
            Things.Show(Units(), Texts.Com.NobodyFits);
        }
        else
            Things.Update(Units());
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
        if (Use.MostChosen > 0)
        {
            if (!Model.Choose(unit))
                return;
            Use.Press?.Invoke(unit);
        }
        else if (Use.Press != null)
            Use.Press(unit);
        else
            OpenPage(unit);
    }

    internal void OpenPage(UnitInfo unit)
    {
        UserDataRoot.Instance.UserData.Item.newParam.RemoveUnitId(unit.Id);
        SceneRoot.Instance.OpenDetailedScene(unit.Id, Things.Refresh, [.. Model.Shown.Select(static shown => shown.Id)]);
    }

    internal void Fill(UnitInfo unit, FrameIcon icon)
    {
        icon.ShowFighter(unit.Id, unit.Level, unit.Rank);
        if (unit.Owned == null)
            icon.Numbers(unit.RibbonsNeeded > 0 ? $"{unit.Ribbons}/{unit.RibbonsNeeded}" : "").Pale(true);
        else
        {
            if (CharacterSorting.Menu[CharacterSorting.IndexOf(Saved.sortType)].Shows is { } shows)
                icon.Numbers(shows(unit));
            else
                icon.AtLimit(unit.Values.LevelMax is > 0 and var most && unit.Level >= most);
            icon.New(UserDataRoot.Instance.UserData.Item.newParam.unitIds.Contains(unit.Id)).Awakened(unit.AwakeningRank);
            if (unit.Owned.isDispatch)
                icon.Label(Words.Of(World, Texts.Com.OnTheRoad), Tint.Aqua);
            else if (unit.Owned.isTraining)
                icon.Label(Words.Of(World, Texts.Com.InTheYard), Tint.Gold);
            else if (Use.WithParty && IsInParty(unit.Id))
                icon.Label(Words.Of(World, Texts.Cha.InParty));
        }
        Use.Mark?.Invoke(unit, icon);
    }

    private static bool IsInParty(int fighter) =>
        UserDataRoot.Instance.UserData.party is var parties
        && parties.partyInfo.ElementAtOrDefault(parties.activePartyIndex)?.Has(fighter) == true;

    internal void Keep()
    {
        // A list without the last sections leaves what was chosen there.
        Saved.UpdateSearchParam(Wanted with { wishes = [.. Filter.Chosen, .. Wanted.wishes.Skip(Filter.Chosen.Length)] });
        Saved.UpdateSortType((int)CharacterSorting.Menu[Array.IndexOf(Orders, Model.Order)].Condition);
        Saved.UpdateSortingType(Model.IsTurnedRound ? SortingType.Ascending : SortingType.Descending);
        Things.Refresh();
    }

    internal void Search() =>
        SceneRoot.Instance.Open<CharacterSearchPopup>(dialog =>
            dialog.Setting(
                Wanted.text,
                text =>
                {
                    Saved.UpdateSearchParam(Wanted with { text = text });
                    Refresh();
                }
            )
        );

    /// <summary>Whoever is chosen stays in sight whatever the player looks for next.</summary>
    private IEnumerable<UnitInfo> Units()
    {
        var query = Wanted.text;
        SearchSign.SetNumber(query.Trim() == "" ? 0 : 1);
        var isWanted = CharacterQuery.Parse(World, query);
        return All(Use.WithMissing, Use.IsTournament?.Invoke() == true)
            .Where(Use.Accepts ?? (static _ => true))
            .Where(unit => Model.IsChosen(unit) || isWanted(unit));
    }
}

public static class CharacterLists
{
    /// <summary>The list with its order and filter above it. On a page it takes the room that is left.</summary>
    public static CharacterSelectList Fighters(this UiKit ui, CharacterListUse use)
    {
        CharacterSelectList list = null!;
        var things = ui.Icons<CharacterSelectList.UnitInfo>(
            (unit, icon) => list.Fill(unit, icon),
            unit => list.Press(unit),
            unit => list.OpenPage(unit)
        );
        things.Model.MostChosen = use.MostChosen;
        // Whoever is missing stays behind all others, the nearest to joining first.
        things.Model.Group = unit =>
            unit.Owned == null ? 1000 - Math.Min(999, unit.Ribbons * 999 / Math.Max(1, unit.RibbonsNeeded)) : use.Group?.Invoke(unit) ?? 0;
        ListOrder<CharacterSelectList.UnitInfo>[] orders =
        [
            .. CharacterSorting.Menu.Select(static key => new ListOrder<CharacterSelectList.UnitInfo>(key.Words, key.Value)),
        ];
        var (search, sign) = SearchButton(ui);
        search.onClick += () => list.Search();
        var filter = Filters(ui, use.WithMissing);
        filter.Choose(CharacterSelectList.Wanted.wishes);
        var tools = ui.Row(16, ui.ListTools(things, orders, filter, () => list.Keep(), 924), search);
        return list = ui.Node("fighters", 1080, 1000, tools, things)
            .Add(
                new CharacterSelectList
                {
                    Use = use,
                    Things = things,
                    Tools = tools,
                    Orders = orders,
                    Filter = filter,
                    SearchSign = sign,
                }
            );
    }

    /// <summary>The same above a list that names fighters by their numbers. It has a search of its own, which is kept as well.</summary>
    /// <param name="show">Fills the list anew, from <see cref="Wanted"/>.</param>
    public static SceneObject FighterTools(this UiKit ui, ThingList<int> list, Action show, params FilterSection<int>[] more)
    {
        static CharacterSelectList.UnitInfo Of(int id) => new(DataBaseRoot.Original.character_property_master.GetData(id)!);
        ListOrder<int>[] orders = [.. CharacterSorting.Menu.Select(static key => new ListOrder<int>(key.Words, id => key.Value(Of(id))))];
        var filter = new FilterTable<int>([
            .. more,
            .. Filters(ui, withMissing: false)
                .Sections.Select(static section => new FilterSection<int>(
                    section.Title,
                    [.. section.Options.Select(static option => new FilterOption<int>(option.Words, id => option.Accepts(Of(id))))]
                )),
        ]);
        filter.Choose(ArtsParam.wishes);
        if (filter.Count > 0)
            list.Model.Accept(filter.Accepts);
        var (search, sign) = SearchButton(ui);
        sign.SetNumber(ArtsParam.text.Trim() == "" ? 0 : 1);
        search.onClick += () =>
            SceneRoot.Instance.Open<CharacterSearchPopup>(dialog =>
                dialog.Setting(
                    ArtsParam.text,
                    text =>
                    {
                        Saved.UpdateArtsSearchParam(ArtsParam with { text = text });
                        sign.SetNumber(text.Trim() == "" ? 0 : 1);
                        show();
                    }
                )
            );
        return ui.Row(
            16,
            ui.ListTools(list, orders, filter, () => Saved.UpdateArtsSearchParam(ArtsParam with { wishes = filter.Chosen }), 924),
            search
        );
    }

    /// <summary>Those whom the words of that search find.</summary>
    public static IEnumerable<int> Wanted(World world, IEnumerable<int> fighters)
    {
        var isWanted = CharacterQuery.Parse(world, ArtsParam.text);
        return fighters.Where(id => isWanted(new(DataBaseRoot.Original.character_property_master.GetData(id)!)));
    }

    private static LocalSaveData.Party Saved => UserDataRoot.Instance.localSaveData.party;
    private static CharacterSelectList.SearchParam ArtsParam =>
        UserDataRoot.IsExist ? Saved.artsSearchParam.Get<CharacterSelectList.SearchParam>() ?? new() : new();

    /// <summary>Leads to a search by words, and says that there is one.</summary>
    private static (ButtonExpansion Button, Badge Sign) SearchButton(UiKit ui)
    {
        var search = ui.IconButton("search", size: 84);
        var sign = UiKit.At(ui.Badge("1", 40), 1, 1, -8, -8);
        sign.Owner.SetParent(search.Owner, keepWorld: false);
        var badge = sign.Owner.Add(new Badge { numberText = sign.Owner.GetInChildren<Text>()! });
        badge.SetNumber(0);
        return (search, badge);
    }

    private static FilterTable<CharacterSelectList.UnitInfo> Filters(UiKit ui, bool withMissing)
    {
        const int FirstRarityName = 12000,
            FirstStyleName = 13000,
            PlusWind = 10;
        (TextId Words, int Wind)[] winds =
        [
            (Texts.Com.Ember, 0),
            (Texts.Com.Spark, 1),
            (Texts.Com.Swirl, 2),
            (Texts.Com.Leaf, 3),
            (Texts.Com.Tide, 4),
            (Texts.Com.Sun, 70),
            (Texts.Com.Moon, 72),
        ];
        FilterSection<CharacterSelectList.UnitInfo>[] sections =
        [
            new(
                Texts.Com.SortWind,
                [
                    .. winds.Select(static wind =>
                        Option(
                            wind.Words,
                            unit =>
                                unit.Master.character_attribute_id == wind.Wind
                                || unit.Master.character_attribute_id == wind.Wind + (wind.Wind < 70 ? PlusWind : 1)
                        )
                    ),
                ]
            ),
            new(
                Texts.Com.SortRarity,
                [
                    .. Enumerable
                        .Range(0, 3)
                        .Select(rarity =>
                            Option(ui.Of(Kind.ELEMENT_NAME, FirstRarityName + rarity), unit => unit.Master.character_rarity == rarity)
                        ),
                ]
            ),
            new(
                Texts.Com.BattleStyle,
                [
                    .. Enumerable
                        .Range(0, 4)
                        .Select(style =>
                            Option(ui.Of(Kind.ELEMENT_NAME, FirstStyleName + style), unit => unit.Master.character_battlestyle == style)
                        ),
                ]
            ),
            new(
                Texts.Com.HomeAndTrade,
                [
                    .. Tags()
                        .Select(tag =>
                            Option(
                                ui.Of(Kind.ELEMENT_NAME, tag.element_name_id),
                                unit => PartyFighters.ElementsOf(unit.Id).Contains(tag.element_id)
                            )
                        ),
                ]
            ),
            new(
                Texts.Com.SortAwakening,
                Option(Texts.Cha.HasAwakened, static unit => unit.AwakeningRank > 0),
                Option(
                    Texts.Cha.CanAwaken,
                    static unit =>
                        unit.AwakeningRank == 0
                        && PlentyFunction.IsPlentySettingChara(unit.Id)
                        && PlentyFunction.IsAvailablePlentyRank(unit.Rank)
                ),
                Option(
                    Texts.Cha.CannotAwaken,
                    static unit =>
                        unit.AwakeningRank == 0
                        && !(PlentyFunction.IsPlentySettingChara(unit.Id) && PlentyFunction.IsAvailablePlentyRank(unit.Rank))
                )
            ),
        ];
        return new(
            withMissing
                ?
                [
                    .. sections,
                    new(
                        Texts.Com.Fighters,
                        Option(Texts.Cha.WithMe, static unit => unit.Owned != null),
                        Option(Texts.Cha.NotYetWithMe, static unit => unit.Owned == null)
                    ),
                ]
                : sections
        );

        // Screens are also looked at without the servers' tables.
        static IEnumerable<character_element_master.Data> Tags() =>
            DataBaseRoot.IsExist
                ? DataBaseRoot
                    .Original.character_element_master.data.Where(static tag => tag.show_flag != 0)
                    .OrderBy(static tag => tag.sort_param)
                : [];

        static FilterOption<CharacterSelectList.UnitInfo> Option(Phrase words, Func<CharacterSelectList.UnitInfo, bool> accepts) =>
            new(words, accepts);
    }
}
