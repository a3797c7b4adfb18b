using Vortan.Api;
using Vortan.Data.Master;
using Vortan.Data.Rules;
using Vortan.Data.Save;
using Vortan.Game.Fighters;
using Vortan.Game.Items;
using Vortan.Net;
using Category = Vortan.Data.Master.ItemCategory.Type;
using SearchParam = Vortan.Game.Growth.MultiZPowerSearchPopup.MultiZPowerSearchPopupParam;
using UnitInfo = Vortan.Game.Fighters.CharacterSelectList.UnitInfo;

namespace Vortan.Game.Growth;

/// <summary>Blank ribbons become those of a fighter: the player chooses one, and then who gets it.</summary>
public sealed class MultiZPowerUseSelect(PageFrame frame) : MenuPage(frame)
{
    private const int Fighters = 0,
        Ribbons = 1;

    /// <summary>The words for a fighter who needs no more ribbons.</summary>
    public const int HasAllStars = 20;

    private int selected = -1,
        wanted = CharacterID.Invalid,
        subject = CharacterID.Invalid;
    private SearchParam search = new();

    public required TabButtonGroup tabs { get; init; }
    public required FrameIcon ribbonIcon { get; init; }
    public required Text nameText { get; init; }
    public required Text conditionText { get; init; }
    public required ButtonExpansion detailButton { get; init; }
    public required SceneObject ribbonTools { get; init; }
    public required ThingList<item_multi_shard.Data> ribbons { get; init; }
    public required ListOrder<item_multi_shard.Data>[] orders { get; init; }
    public required Badge filterSign { get; init; }
    public required CharacterSelectList fighters { get; init; }

    private static ItemParameter Items => UserDataRoot.Instance.ItemParameter;

    private static long CountOf(item_multi_shard.Data ribbon) => Items.GetItemNum(Category.MULTI_SHARD, ribbon.item_id);

    public static bool HasRibbons => DataBaseRoot.Original.item_multi_shard.data.Exists(static ribbon => CountOf(ribbon) > 0);

    [Screen("MultiZPowerUseSelect")]
    private static SceneObject View(UiKit ui)
    {
        MultiZPowerUseSelect screen = null!;
        var icon = ui.FrameIcon(150);
        var (name, condition) = (ui.Label("", Style.Cell, Tint.Text, 640), ui.Label("", Style.Caption, Tint.Soft, 640));
        foreach (var line in new[] { name, condition })
            line.Overflow = Overflow.Fit;
        var detail = ui.IconButton("info", size: 96);
        detail.onClick += () => screen.Explain(screen.selected);
        var info = ui.Surface(
            Surfaces.Paper(),
            1024,
            184,
            UiKit.TopLeft(icon, 26, 17),
            UiKit.TopLeft(name, 206, 40),
            UiKit.TopLeft(condition, 206, 96),
            UiKit.TopLeft(detail, 886, 44)
        );
        var tabs = ui.TabGroup(1024, 84, Texts.Imz.ForWhom, ui.Of(Kind.IMZ, 1));
        tabs.SetOnTabChangeEvent(tab => screen.Turn(tab));
        var fighters = ui.Fighters(
            new()
            {
                WithParty = true,
                Group = unit => screen.Fits(unit) ? 0 : 1,
                Press = unit => screen.Run(screen.Use(unit)),
                Mark = (unit, cell) => screen.Mark(unit, cell),
            }
        );
        var ribbons = ui.Icons<item_multi_shard.Data>(
            (ribbon, cell) => screen.Fill(ribbon, cell),
            ribbon => screen.Select(ribbon),
            ribbon => screen.Explain(ribbon.item_id)
        );
        ListOrder<item_multi_shard.Data>[] orders =
        [
            new(Texts.Imz.MostOwned, static ribbon => CountOf(ribbon)),
            new(ui.Of(Kind.IMZ, 9), static ribbon => TargetsOf(ribbon)),
        ];
        // What can be used comes first, whatever the order.
        ribbons.Model.Group = static ribbon =>
            ribbon.item_disable_flag != 0 ? 2
            : CountOf(ribbon) == 0 ? 1
            : 0;
        var (sieve, sign) = ui.FilterButton();
        sieve.onClick += () => screen.Run(screen.Search());
        var tools = ui.Row(16, ui.ListTools(ribbons, orders, keep: () => screen.KeepOrder(), width: 924), sieve);
        return ui.Page(
            Texts.Imz.ChooseRibbon,
            frame =>
                screen = new(frame)
                {
                    tabs = tabs,
                    ribbonIcon = icon,
                    nameText = name,
                    conditionText = condition,
                    detailButton = detail,
                    ribbonTools = tools,
                    ribbons = ribbons,
                    orders = orders,
                    filterSign = sign,
                    fighters = fighters,
                },
            info,
            tabs,
            tools,
            ribbons,
            fighters
        );
    }

    /// <summary>Asks at once for this fighter.</summary>
    public void Setup(int selectCharacterId) => wanted = subject = selectCharacterId;

    public override int Subject => subject;

    private static LocalSaveData.MultiZPower Saved => UserDataRoot.Instance.localSaveData.multiZPower;

    private static int TargetsOf(item_multi_shard.Data ribbon) =>
        MultiZPowerFunction.GetTargetCharacterCount(
            DataBaseRoot.Original,
            ribbon,
            UserDataRoot.Instance.UserData.unit.unitInfo.Select(static unit =>
                (unit.id, UserDataRoot.Instance.characterParameter.GetRank(unit.id))
            )
        );

    protected override IEnumerator Load()
    {
        ribbons.Model.Sort(orders[Math.Clamp(Saved.sortType, 0, orders.Length - 1)], Saved.sortingType == SortingType.Ascending);
        yield break;
    }

    protected override void Show()
    {
        search = Saved.MultiZPowerSearchPopupParam.Get<SearchParam>() ?? new();
        var held = DataBaseRoot.Original.item_multi_shard.data.FindAll(static ribbon => CountOf(ribbon) > 0);
        // Whoever is asked for wants a ribbon that he can take, and of these one that brings him his next star.
        if (wanted != CharacterID.Invalid && held.Where(ribbon => Fits(ribbon, wanted)).MaxBy(ribbon => Reaches(ribbon, wanted)) is { } his)
            selected = his.item_id;
        else if (!held.Exists(ribbon => ribbon.item_id == selected))
            selected = held.FirstOrDefault()?.item_id ?? -1;
        ShowChoice();
        Turn(selected < 0 ? Ribbons : tabs.currentIndex);
    }

    private void ShowChoice()
    {
        ribbonIcon.Owner.Active = detailButton.Owner.Active = tabs.Owner.Active = selected >= 0;
        foreach (var line in new[] { nameText, conditionText })
            UiKit.TopLeft(line, selected >= 0 ? 206 : 40, line == nameText ? 40 : 96);
        if (selected >= 0)
            ribbonIcon.ShowThing(
                Category.MULTI_SHARD,
                selected,
                words: $"×{Numbers.Grouped(Items.GetItemNum(Category.MULTI_SHARD, selected))}"
            );
        nameText.Content = selected < 0 ? Words.Of(World, Texts.Imz.NoBlankRibbons) : Items.GetItemName(Category.MULTI_SHARD, selected);
        conditionText.Content =
            selected >= 0 && DataBaseRoot.Original.item_multi_shard.GetData(selected) is { } row
                ? MultiZPowerDetailDialog.TermsOf(World, row)
                : Words.Of(World, Texts.Imz.WhatRibbonsDo);
    }

    private void Turn(int tab)
    {
        tabs.Setup(tab);
        (fighters.Owner.Active, ribbons.Owner.Active, ribbonTools.Active) = (
            tab == Fighters,
            tab == Ribbons,
            tab == Ribbons && selected >= 0
        );
        Arrange();
        // What is hidden cannot load its pictures.
        if (tab == Fighters)
            fighters.Refresh();
        else
        {
            filterSign.SetNumber(search == new SearchParam() ? 0 : 1);
            if (selected < 0)
                ribbons.Show([], Texts.Imz.WhereRibbonsComeFrom);
            else
                ribbons.Show(
                    DataBaseRoot.Original.item_multi_shard.data.Where(ribbon => search.Accepts(World, ribbon, CountOf(ribbon))),
                    Texts.Cha.NoKindFits
                );
        }
    }

    public override void DoneStart()
    {
        base.DoneStart();
        if (fighters.Model.All.FirstOrDefault(unit => unit.Id == wanted) is { } unit)
            Run(Use(unit));
        wanted = CharacterID.Invalid;
    }

    private void Fill(item_multi_shard.Data ribbon, FrameIcon icon)
    {
        var count = CountOf(ribbon);
        icon.ShowThing(Category.MULTI_SHARD, ribbon.item_id, words: $"×{Numbers.Grouped(count)}");
        icon.look = ribbon.item_id == selected ? Surfaces.Cell.Selected : Surfaces.Cell.Normal;
        icon.Pale(count == 0 || ribbon.item_disable_flag != 0);
    }

    /// <summary>A ribbon that the player has leads on to those who can take it.</summary>
    private void Select(item_multi_shard.Data ribbon)
    {
        if (ribbon.item_disable_flag != 0)
        {
            Run(Notice(18));
            return;
        }
        if (CountOf(ribbon) == 0)
        {
            Explain(ribbon.item_id);
            return;
        }
        selected = ribbon.item_id;
        ShowChoice();
        Turn(Fighters);
    }

    private void Explain(int ribbon) => Root.Open<MultiZPowerDetailDialog>(dialog => dialog.Setup(ribbon));

    private IEnumerator Notice(int words)
    {
        yield return Root.Notice(Words.Of(World, Kind.IMZ, words));
    }

    private IEnumerator Search()
    {
        yield return Root.Open<MultiZPowerSearchPopup>(popup =>
            popup.Setting(
                search,
                () =>
                {
                    Saved.SetMultiZPowerSearchPopupParam(search = popup.EditableParam);
                    Turn(Ribbons);
                }
            )
        );
    }

    private void KeepOrder()
    {
        Saved.UpdateSortType(Array.IndexOf(orders, ribbons.Model.Order));
        Saved.UpdateSortingType(ribbons.Model.IsTurnedRound ? SortingType.Ascending : SortingType.Descending);
    }

    private void Mark(UnitInfo unit, FrameIcon icon)
    {
        // So many of the chosen ribbon bring the next star.
        var fits = Fits(unit);
        icon.Numbers(
                fits ? $"×{MultiZpowerUseConfirmationDialog.ForNextStar(unit.Id, selected)}" : "",
                $"<color=#FFC83D>★{unit.Rank}</color>"
            )
            .Pale(!fits);
    }

    private bool Fits(UnitInfo unit) =>
        selected >= 0 && DataBaseRoot.Original.item_multi_shard.GetData(selected) is { } row && Fits(row, unit.Id);

    /// <summary>One kind of blank ribbons is enough for him.</summary>
    internal static bool CanReach(int fighter) =>
        DataBaseRoot.Original.item_multi_shard.data.Exists(ribbon =>
            ribbon.item_disable_flag == 0 && Reaches(ribbon, fighter) && Fits(ribbon, fighter)
        );

    /// <summary>There are enough of it for his next star.</summary>
    private static bool Reaches(item_multi_shard.Data ribbon, int fighter) =>
        UserDataRoot.Instance.UserData.unit.GetUnit(fighter) is { } unit
        && UserDataRoot.Instance.characterParameter.NextStar(fighter, unit.shardCount) is { } next
        && CountOf(ribbon) * ribbon.power_count >= next.shard_num - unit.shardCount;

    private static bool Fits(item_multi_shard.Data ribbon, int fighter) =>
        MultiZPowerFunction.IsTargetCharacter(
            DataBaseRoot.Original,
            ribbon,
            fighter,
            UserDataRoot.Instance.characterParameter.GetRank(fighter)
        );

    /// <summary>Not for him at all, his stars are complete, or he has too few or too many of them.</summary>
    private int Refusal(OriginalMasterData master, UnitInfo unit) =>
        !MultiZPowerFunction.FitsElement(master, master.item_multi_shard.GetData(selected)!, unit.Id) ? 19
        : unit.Rank >= MultiZPowerFunction.MaxRank(master, unit.Id) ? HasAllStars
        : 21;

    private IEnumerator Use(UnitInfo unit)
    {
        if (selected < 0)
        {
            Explain(DataBaseRoot.Original.item_multi_shard.data[0].item_id);
            yield break;
        }
        if (!Fits(unit))
        {
            yield return Root.Notice(Words.Of(World, Kind.IMZ, Refusal(DataBaseRoot.Original, unit)));
            yield break;
        }
        var wished = 0;
        yield return Root.Open<MultiZpowerUseConfirmationDialog>(dialog => dialog.Setup(unit.Id, selected, count => wished = count));
        var (used, before) = (0, unit.Owned!.shardCount);
        // The server takes them one by one. What it has taken counts, whatever happens to the rest.
        for (var isTaken = true; isTaken && used < wished; )
        {
            isTaken = false;
            yield return ClientRequest.Instance.ConvertMultiShardToShard(
                new ConvertMultiShardToShardRequest(0, selected, unit.Id, TimeFunction.NowUnixTime),
                _ => isTaken = true,
                // "Nothing was paid" would be untrue after the first one.
                _ => used == 0
            );
            used += isTaken ? 1 : 0;
        }
        if (used == 0)
            yield break;
        yield return Root.Open<RibbonGauge>(dialog =>
            dialog.Setting(unit.Id, before, UserDataRoot.Instance.UserData.unit.GetUnit(unit.Id)!.shardCount)
        );
        yield return Root.ItemGetProc(ItemParameter.TAG_CONVERT_MULTISHARD_TO_SHARD, isShown: true);
        // Whoever came for this fighter has what he wanted, and without ribbons there is nothing more to do here.
        if (unit.Id == subject || !HasRibbons)
            GoBack();
        else
            Show();
    }
}

/// <summary>What a blank ribbon would do for a fighter.</summary>
public sealed class MultiZpowerUseConfirmationDialog(BoxFrame frame) : BoxDialog(frame)
{
    private Action<int> decide = static _ => { };
    private int characterId,
        ribbonId,
        most;

    public required FrameIcon fighter { get; init; }
    public required FrameIcon ribbon { get; init; }
    public required Text question { get; init; }

    /// <summary>How many of them, where more than one can be used.</summary>
    public required Slider countSlider { get; init; }
    public required StatRise rises { get; init; }

    private int Count => (int)MathF.Round(countSlider.Value);

    [Screen("MultiZpowerUseConfirmationDialog")]
    private static SceneObject View(UiKit ui)
    {
        MultiZpowerUseConfirmationDialog dialog = null!;
        var (ribbon, fighter) = (ui.FrameIcon(220), ui.FrameIcon(220));
        var question = ui.Paragraph("", BoxDialogs.Inner, align: Align.Center);
        var count = ui.Slider(BoxDialogs.Inner, 1, 2, wholeNumbers: true);
        var rises = StatRise.Make(ui, BoxDialogs.Inner, 10);
        var (no, yes) = (ui.CancelButton(), ui.Button(Texts.Imz.UseRibbon, width: 400, height: 112, icon: "check"));
        yes.isPaying = true;
        yes.onClick += () => dialog.decide(dialog.Count);
        return ui.Box(
            Texts.Imz.ChooseRibbon,
            frame =>
                dialog = new(frame)
                {
                    fighter = fighter,
                    ribbon = ribbon,
                    question = question,
                    countSlider = count.Slider,
                    rises = rises,
                    buttons = [no, yes],
                },
            ui.Row(40, ribbon, ui.Icon("next", 60, Tint.Soft, Tint.Soft), fighter),
            question,
            count.Root,
            rises,
            ui.Answers(no, yes)
        );
    }

    public void Setup(int characterId, int multiZPowerItemId, Action<int> decide)
    {
        (this.characterId, ribbonId, this.decide) = (characterId, multiZPowerItemId, decide);
        most = MostFor(characterId, multiZPowerItemId);
        countSlider.Max = Math.Max(2, most);
        // The next star is what the player comes for.
        countSlider.Value = ForNextStar(characterId, multiZPowerItemId) is var wanted && wanted <= most ? wanted : 1;
        countSlider.Owner.Parent!.Active = most > 1;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        countSlider.Changed += _ => Show();
    }

    /// <summary>So many does the player have, and so many does the fighter still take.</summary>
    private static int MostFor(int characterId, int ribbon)
    {
        var (items, master) = (UserDataRoot.Instance.ItemParameter, DataBaseRoot.Original);
        var takes = master.item_multi_shard.GetData(ribbon) is { } row
            ? MultiZPowerFunction.MostFor(master, row, characterId, items.GetItemNum(Category.SHARD, characterId))
            : 0;
        return (int)Math.Min(items.GetItemNum(Category.MULTI_SHARD, ribbon), takes);
    }

    /// <summary>So many of these ribbons bring him his next star.</summary>
    internal static int ForNextStar(int characterId, int ribbon)
    {
        var held = UserDataRoot.Instance.UserData.unit.GetUnit(characterId)?.shardCount ?? 0;
        var next = UserDataRoot.Instance.characterParameter.NextStar(characterId, held);
        var each = Math.Max(1, PowerOf(ribbon));
        return Math.Max(1, ((next?.shard_num ?? held) - held + each - 1) / each);
    }

    private static int PowerOf(int ribbon) => DataBaseRoot.Original.item_multi_shard.GetData(ribbon)?.power_count ?? 0;

    protected override void Show()
    {
        if (UserDataRoot.Instance.UserData.unit.GetUnit(characterId) is not { } unit)
            return;
        var player = UserDataRoot.Instance;
        ribbon.ShowThing(Category.MULTI_SHARD, ribbonId, words: $"×{Count}");
        fighter.ShowFace(characterId);
        var reached = unit.shardCount + PowerOf(ribbonId) * Count;
        var missing = UserDataRoot.Instance.characterParameter.NextStar(characterId, unit.shardCount)?.shard_num - reached;
        var now = Rise.Fighter(unit);
        int RankWith(int count) =>
            player
                .characterParameter.GetShardMasterData(characterId, unit.shardCount + PowerOf(ribbonId) * count, isNext: false)
                ?.chara_rank
            ?? now.rank;
        // Some stars bring no higher value.
        var star =
            missing > 0 ? Texts.Imz.ShortOfStar
            : SkillWords.IsAbilityRank(now.rank, RankWith(Count)) ? Texts.Imz.BringsStarAndAbility
            : Texts.Imz.BringsStar;
        question.Content =
            Words.Of(
                World,
                Texts.Imz.UseRibbonFor,
                Words.Of(World, Kind.CHARACTER_NAME, characterId),
                Count,
                player.ItemParameter.GetItemName(Category.MULTI_SHARD, ribbonId)
            ) + (missing == null ? "" : $"\n{Words.Of(World, star, missing)}");
        var chosen = Rise.Between(now, Rise.Fighter(unit, rank: RankWith(Count)));
        // All that the ribbons could change stays in sight, also while so few of them do not change it yet.
        rises.Show([
            new(Texts.Imz.RibbonsGained, unit.shardCount, unit.shardCount + PowerOf(ribbonId) * Count),
            new(Texts.Imz.StarsGained, now.rank, RankWith(Count)),
            .. Rise.Between(now, Rise.Fighter(unit, rank: RankWith(most)))
                .Select(stat => chosen.Where(rise => rise.Name == stat.Name).DefaultIfEmpty(stat with { After = stat.Before }).First()),
        ]);
    }
}
