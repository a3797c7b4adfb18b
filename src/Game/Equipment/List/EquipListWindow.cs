using Vortan.Data;
using Vortan.Data.Rules;
using Vortan.Data.Save;
using Vortan.Game.Fighters;
using EquipItem = Vortan.Data.Player.UserData.OwnItemInfo.EquipItem;

namespace Vortan.Game.Equipment;

/// <summary>A piece of the player's equipment as lists know it. It is the same piece as long as its number is the same.</summary>
public sealed class EquipPiece(EquipItem item)
{
    public EquipItem Item => item;
    public long Id => item.id;
    public item_equipment.Data? Kind { get; } = Master.item_equipment.GetData(item.equipId);
    public int Rarity => Kind?.rarity ?? 0;

    /// <summary>The slots that hold an ability.</summary>
    public int Abilities => item.ability.Count(static ability => ability.ability_id != -1);

    /// <summary>The slot that a power-up opens next.</summary>
    public int NextSlot =>
        Kind == null
            ? EquipmentCosts.NoSlot
            : EquipmentCosts.NextSlot(Kind, [.. item.ability.Select(static ability => ability.ability_id)]);
    public int Slots => Kind is { } kind ? EquipFunction.SlotStates(kind).Count(static slot => slot != -1) : 0;

    /// <summary>What all of them bring when they are sold.</summary>
    public static long WorthOf(IEnumerable<EquipPiece> pieces) => pieces.Sum(static piece => (long)(piece.Kind?.exchange_quib ?? 0));

    public override bool Equals(object? other) => other is EquipPiece piece && piece.Id == Id;

    public override int GetHashCode() => Id.GetHashCode();

    public static IEnumerable<EquipPiece> All => Player.Item.equipItems.Select(static item => new EquipPiece(item));
}

/// <summary>What a screen wants of the list of equipment. Order and filter belong to the player.</summary>
public sealed record EquipListUse
{
    /// <summary>A touch on a piece. Without one its page opens, as it does when it is held.</summary>
    public Action<EquipPiece>? Press { get; init; }

    /// <summary>What stands in the list in place of the player's own pieces. No filter hides it.</summary>
    public Func<IReadOnlyList<EquipPiece>?>? Lent { get; init; }

    /// <summary>What can stand in this list at all.</summary>
    public Func<EquipPiece, bool>? Accepts { get; init; }

    /// <summary>Whether pieces that are only worn in Tandem are marked, too.</summary>
    public Func<bool> WithTandem { get; init; } = static () => true;

    /// <summary>What the screen says across an icon, in turn with the list's own words.</summary>
    public Func<EquipPiece, IEnumerable<(string Words, uint Color)>>? Labels { get; init; }

    /// <summary>The screen's other marks on an icon, after the list's own.</summary>
    public Action<EquipPiece, FrameIcon>? Mark { get; init; }

    /// <summary>Whether a piece counts as worn on its page. Without it, the stored parties decide.</summary>
    public Func<EquipPiece, bool>? IsWorn { get; init; }

    /// <summary>Whether another touch would take the piece back from where it lies. Lists in which several are chosen know it themselves.</summary>
    public Func<EquipPiece, bool>? IsTaken { get; init; }

    /// <summary>How many can be chosen; a touch then chooses.</summary>
    public int MostChosen { get; init; }

    /// <summary>What cannot be chosen, and is pale.</summary>
    public Func<EquipPiece, bool>? Refuses { get; init; }

    /// <summary>Says why, when such a piece is touched.</summary>
    public Action<EquipPiece>? Refused { get; init; }

    /// <summary>Whether the button on the piece's page is shut.</summary>
    public Func<EquipPiece, bool>? IsShut { get; init; }

    /// <summary>A piece's page can lock it.</summary>
    public bool CanLock { get; init; } = true;

    /// <summary>A piece's page leads to the workbench.</summary>
    public Func<bool> CanImprove { get; init; } = static () => true;

    /// <summary>Pieces are chosen to be sold.</summary>
    public Func<bool> IsSale { get; init; } = static () => false;

    /// <summary>Pieces are also chosen on their own pages.</summary>
    public bool ChoosesOnPage { get; init; } = true;

    /// <summary>Pieces of a higher group stand behind the others in any order.</summary>
    public Func<EquipPiece, int>? Group { get; init; }
}

/// <summary>
/// The player's equipment, as all screens with a choice of pieces show it:
/// <c>var pieces = ui.Equipment(new() { Press = piece => … });</c>, and <c>pieces.Refresh()</c> when the page shows itself.
/// </summary>
public sealed class EquipListWindow : Component, IFillsRoom
{
    /// <summary>The number of a piece that is the guide's own.</summary>
    public const long LentPiece = -1;
    private const float ToolsHeight = 84,
        Gap = 16;

    private HashSet<long> worn = [];

    /// <summary>The player's filter and order as this list shows them. Each list of equipment can change them for all.</summary>
    private (LocalSaveData.Equip.FilterParam? Filter, int Order, SortingType Direction)? applied;

    public required EquipListUse Use { get; init; }
    public required ThingList<EquipPiece> Things { get; init; }
    public required SceneObject Tools { get; init; }
    public required ListOrder<EquipPiece>[] Orders { get; init; }
    public required Badge FilterSign { get; init; }

    private static (LocalSaveData.Equip.FilterParam? Filter, int Order, SortingType Direction) Wanted =>
        (Saved.equip.filterParams is { } filter ? filter with { } : null, Saved.equip.sortType, Saved.equip.orderType);

    public ListModel<EquipPiece> Model => Things.Model;

    /// <summary>Whether a touch does more than look.</summary>
    public bool CanChoose => Use.MostChosen > 0 || Use.Press != null;

    /// <summary>How many pieces the player has, and how many there is room for.</summary>
    public string Held => $"{Model.All.Count} / {Here.Things.GetItemCountLimit(ItemCategory.Type.EQUIPMENT, -1)}";

    internal bool IsTaken(EquipPiece piece) => Use.IsTaken?.Invoke(piece) ?? Model.IsChosen(piece);

    /// <summary>All pieces that fighters of the stored parties wear.</summary>
    public static HashSet<long> WornPieces(bool withTandem = true) =>
        [
            .. Player
                .party.partyInfo.SelectMany(static party => party.characters)
                .SelectMany(static member => member.equips)
                .Concat(withTandem ? Player.Dop.Wearers.SelectMany(static member => member.Pieces) : [])
                .Where(static id => id != -1),
        ];

    /// <summary>Reads the player's equipment again. The list keeps its place.</summary>
    public void Refresh()
    {
        worn = WornPieces(Use.WithTandem());
        if (Use.Lent?.Invoke() is { } lent)
        {
            Model.Accept(null);
            Things.Show(lent);
            return;
        }
        var pieces = EquipPiece.All.Where(Use.Accepts ?? (static _ => true));
        if (applied == Wanted)
        {
            Things.Update(pieces);
            return;
        }
        if (applied == null && !CharacterSearch.KeepsWords)
            Saved.equip.filterParams?.ResetRegular();
        Accept(Saved.equip.filterParams);
        Model.Sort(Orders[Math.Clamp(Saved.equip.sortType, 0, Orders.Length - 1)], Saved.equip.orderType == SortingType.Ascending);
        Things.Show(pieces);
        applied = Wanted;
    }

    public void SetHeight(float height)
    {
        Owner.Rect.Height = height;
        Things.SetHeight(height - ToolsHeight - Gap);
        UiKit.TopLeft(Tools, 28, 0);
        UiKit.TopLeft(Things, 0, ToolsHeight + Gap);
    }

    internal void Press(EquipPiece piece)
    {
        if (Player.Item.newEquipoItemIds.Remove(piece.Id))
            Things.Refresh();
        if (Use.MostChosen > 0)
        {
            if (Use.Refuses?.Invoke(piece) == true)
                Use.Refused?.Invoke(piece);
            else if (Model.Choose(piece))
                Use.Press?.Invoke(piece);
        }
        else if (Use.Press != null)
            Use.Press(piece);
        else
            OpenPage(piece);
    }

    /// <param name="isAlone">The page doesn't lead on to other pieces.</param>
    internal void OpenPage(EquipPiece piece, Action? onClosed = null, bool isAlone = false)
    {
        if (piece.Id == LentPiece)
            return;
        SceneRoot.Instance.Run(Steps());

        IEnumerator Steps()
        {
            yield return SceneRoot.Instance.Open<EquipDetailDialog>(dialog => dialog.Setting(piece.Item, this, isAlone: isAlone));
            Things.Refresh();
            onClosed?.Invoke();
        }
    }

    /// <summary>Removes pieces from the choice that have been locked since.</summary>
    internal void DropRefused()
    {
        if (Use.Refuses is { } refuses)
            Model.Choose([.. Model.Chosen.Where(chosen => !refuses(chosen))]);
    }

    internal void Fill(EquipPiece piece, FrameIcon icon)
    {
        icon.ShowPiece(piece.Item).New(Player.Item.newEquipoItemIds.Contains(piece.Id)).Tick(piece.Id, Model.IsChosen(piece));
        (string, uint)[] own = worn.Contains(piece.Id) ? [(Words.Of(World, Texts.Cha.Worn), Tint.Aqua)] : [];
        icon.Labels([.. own, .. Use.Labels?.Invoke(piece) ?? []]);
        if (Use.Refuses?.Invoke(piece) == true)
            icon.Pale(true);
        Use.Mark?.Invoke(piece, icon);
    }

    internal void ChooseFilter() =>
        SceneRoot.Instance.Open<EquipFilterPopup>(popup =>
            popup.Setup(
                Saved.equip.filterParams ?? new(),
                chosen =>
                {
                    Saved.equip.UpdateFilterParam((LocalSaveData.Equip.FilterParam)chosen);
                    Accept(Saved.equip.filterParams);
                    applied = Wanted;
                }
            )
        );

    private void Accept(LocalSaveData.Equip.FilterParam? filter)
    {
        var isAll = filter is null or { isDefault: true };
        FilterSign.SetNumber(isAll ? 0 : 1);
        Things.Empty.Content = Words.Of(World, isAll ? Texts.Cha.NoPieceFits : Texts.Cha.NoKindFits);
        Things.Restart();
        Model.Accept(isAll ? null : EquipFilter.Of(World, filter!));
    }

    internal void Keep()
    {
        Saved.equip.UpdateSortType(Array.IndexOf(Orders, Model.Order));
        Saved.equip.UpdateOrderType(Model.IsTurnedRound ? SortingType.Ascending : SortingType.Descending);
        applied = Wanted;
    }
}

public static class EquipLists
{
    /// <summary>The list with its order and filter above it. On a page it takes the room that is left.</summary>
    public static EquipListWindow Equipment(this UiKit ui, EquipListUse use)
    {
        EquipListWindow list = null!;
        var things = ui.Icons<EquipPiece>(
            (piece, icon) => list.Fill(piece, icon),
            piece => list.Press(piece),
            piece => list.OpenPage(piece)
        );
        (things.Model.MostChosen, things.Model.Group) = (use.MostChosen, use.Group);
        // In the order of their stored numbers.
        ListOrder<EquipPiece>[] orders =
        [
            new(Texts.Com.SortNewest, static piece => piece.Id),
            new(Texts.Com.SortRarity, static piece => (piece.Rarity, piece.Item.equipId)),
            // Ascending, locked pieces come first.
            new(Texts.Cha.LockedPieces, static piece => (!piece.Item.favorite, piece.Item.equipId)),
            new(Texts.Cha.Abilities, static piece => (piece.Abilities, piece.Item.equipId)),
            new(Texts.Cha.Quality, static piece => (piece.Item.rank, piece.Item.equipId, piece.Item.score)),
        ];
        var (sieve, sign) = ui.FilterButton();
        sieve.onClick += () => list.ChooseFilter();
        var tools = ui.Row(16, ui.ListTools(things, orders, keep: () => list.Keep(), width: 924), sieve);
        return list = ui.Node("equipment", 1080, 1000, tools, things)
            .Add(
                new EquipListWindow
                {
                    Use = use,
                    Things = things,
                    Tools = tools,
                    Orders = orders,
                    FilterSign = sign,
                }
            );
    }
}

/// <summary>How equipment looks and what it is called, everywhere.</summary>
public static class EquipWords
{
    public const int Rarities = 6;
    private const int FirstRarity = 7300,
        FirstRank = 7413;

    public static string Rank(World world, int rank) =>
        Words.Of(world, Kind.CHA, FirstRank + Math.Clamp(rank, 0, (int)EquipRank.RANK_Zplus));

    /// <summary>The two best ranks have colours of their own.</summary>
    public static string RankBadge(World world, int rank) =>
        (EquipRank)rank switch
        {
            >= EquipRank.RANK_Zplus => $"<color=#FF8A78>{Rank(world, rank)}</color>",
            EquipRank.RANK_Z => $"<color=#FFC83D>{Rank(world, rank)}</color>",
            _ => Rank(world, rank),
        };

    /// <summary>The better of them shines faster.</summary>
    public static float ShineOf(int rank) =>
        (EquipRank)rank switch
        {
            >= EquipRank.RANK_Zplus => .9f,
            EquipRank.RANK_Z => 1.6f,
            _ => 0,
        };

    public static string Rarity(World world, int rarity) => Words.Of(world, Kind.CHA, FirstRarity + rarity);

    /// <summary>Words about an ability that was drawn well.</summary>
    public static string Shine(string words, int lamp) =>
        lamp switch
        {
            EquipmentScore.BestLamp => $"<color=#FF8A78>{words}</color>",
            EquipmentScore.FineLamp => $"<color=#FFC83D>{words}</color>",
            _ => words,
        };

    /// <summary>A mark for each slot: pale while it is closed, and coloured by how well its ability was drawn.</summary>
    public static string Slots(EquipItem piece, int slots) =>
        string.Concat(
            piece
                .ability.Take(slots)
                .Select(static ability =>
                    ability.ability_id == -1
                        ? "<color=#7D6FA0>•</color>"
                        : Shine("<color=#D6FF6B>•</color>", "•", ability.ability_high_quality)
                )
        );

    private static string Shine(string plain, string words, int lamp) => Shine(words, lamp) is var shone && shone != words ? shone : plain;

    /// <summary>The title of a slot, with a word for an ability that was drawn well.</summary>
    public static string Slot(World world, int slot, int lamp = 0)
    {
        var title = Words.Of(world, Texts.Cha.SlotNumber, slot + 1);
        return lamp switch
        {
            EquipmentScore.BestLamp => $"<color=#7D6FA0>{title}</color>  <color=#C22F5B>{Words.Of(world, Texts.Cha.BestDraw)}</color>",
            EquipmentScore.FineLamp => $"<color=#7D6FA0>{title}</color>  <color=#B36B00>{Words.Of(world, Texts.Cha.FineDraw)}</color>",
            _ => $"<color=#7D6FA0>{title}</color>",
        };
    }

    /// <summary>The name of a mode in which masterworks may do nothing.</summary>
    public static string Mode(World world, BattleMode mode) =>
        mode switch
        {
            BattleMode.Rating => Words.Of(world, Texts.Com.Ranked),
            BattleMode.Casual => Words.Of(world, Texts.Com.OpenRing),
            BattleMode.Friend => Words.Of(world, Texts.Com.FriendlyBattles),
            BattleMode.Tournament => Words.Of(world, Texts.Com.CupButton),
            BattleMode.MaineStory => Words.Of(world, Texts.Com.StoryButton),
            BattleMode.SubStory => Words.Of(world, Texts.Com.SideStories),
            BattleMode.SubEvent => Words.Of(world, Texts.Com.Specials),
            BattleMode.Dop => Words.Of(world, Texts.Com.TandemMode),
            _ => Words.Of(world, Kind.COM, 1070 + mode - BattleMode.OriginalStory),
        };

    public static string Name(World world, int kind) =>
        Words.Of(world, Kind.ITEM_EQUIPMENT_NAME, Master.item_equipment.GetData(kind)?.name_id ?? kind);

    /// <summary>A piece with its slots and its rank.</summary>
    public static FrameIcon ShowPiece(this FrameIcon icon, EquipItem piece)
    {
        icon.ShowThing(ItemCategory.Type.EQUIPMENT, piece.equipId);
        return icon.Numbers(Slots(piece, new EquipPiece(piece).Slots), RankBadge(icon.World, piece.rank))
            .Shine(ShineOf(piece.rank))
            .Kept(piece.favorite);
    }

    /// <summary>A plan looks like the masterwork that it makes, and bears its number.</summary>
    public static FrameIcon ShowPlan(this FrameIcon icon, super_equipment_blueprint.Data plan)
    {
        icon.ShowThing(ItemCategory.Type.EQUIPMENT, plan.super_equipment_item_id);
        return icon.Numbers($"{plan.number_id}");
    }

    /// <summary>A kind of equipment, of which the player may have no piece.</summary>
    public static FrameIcon ShowKind(this FrameIcon icon, item_equipment.Data kind)
    {
        icon.ShowThing(ItemCategory.Type.EQUIPMENT, kind.item_id);
        return icon;
    }
}
