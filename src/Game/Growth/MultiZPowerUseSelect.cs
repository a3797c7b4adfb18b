/*
 * Spends blank ribbons on fighters. The page keeps one selected ribbon id, and a press on a
 * fighter starts Use, which checks the fit, asks in the confirmation dialog, sends the conversion
 * and then tells the gain. Show settles the selection anew from what the player holds, so a change
 * of stock or selection must be followed by it. The dialog knows nothing of the request: it only
 * calls the action it was given, and Use goes on from there.
 */
using Vortan.Api;
using Vortan.Data.Master;
using Vortan.Data.Rules;
using Vortan.Game.Fighters;
using Vortan.Net;
using Category = Vortan.Data.Master.ItemCategory.Type;
using UnitInfo = Vortan.Game.Fighters.CharacterSelectList.UnitInfo;

namespace Vortan.Game.Growth;

/// <summary>Blank ribbons become those of a fighter.</summary>
public sealed class MultiZPowerUseSelect(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// Ribbon ids are tested with &gt;= 0, so -1 stands for no ribbon. wanted carries the fighter
    /// from Setup to DoneStart.
    /// </summary>
    private int selected = -1, wanted = CharacterID.Invalid;

    public required FrameIcon ribbonIcon { get; init; }
    public required Text nameText { get; init; }
    public required Text conditionText { get; init; }
    public required ButtonExpansion changeButton { get; init; }
    public required CharacterSelectList fighters { get; init; }

    private static ItemParameter Items => UserDataRoot.Instance.ItemParameter;
    /// <summary>
    /// Counted anew at each read, in the order of the master table. Take it into a local where an
    /// index has to keep its meaning.
    /// </summary>
    private static int[] Held => [.. DataBaseRoot.Original.item_multi_shard.data.Select(static row => row.item_id).Where(static id => Items.GetItemNum(Category.MULTI_SHARD, id) > 0)];

    [Screen("MultiZPowerUseSelect", CharacterList = true)]
    private static SceneObject View(UiKit ui)
    {
        // The handlers below capture the variable, not its value. It stays null until the factory
        // given to ui.Page has run, so none of them may be called before.
        MultiZPowerUseSelect screen = null!;
        var icon = ui.FrameIcon(150);
        var (name, condition) = (ui.Label("", Style.Cell, Tint.Text, 640), ui.Label("", Style.Caption, Tint.Soft, 640));
        var change = ui.IconButton("swap", size: 96);
        var info = ui.Surface(Surfaces.Paper(), 1024, 184, UiKit.TopLeft(icon, 26, 17), UiKit.TopLeft(name, 206, 40), UiKit.TopLeft(condition, 206, 96), UiKit.TopLeft(change, 886, 44));
        var fighters = ui.Fighters(new() { Press = unit => screen.Run(screen.Use(unit)), Mark = (unit, cell) => screen.Mark(unit, cell) });
        return ui.Page(ui.Of(Kind.IMZ, 1), frame => screen = new(frame) { ribbonIcon = icon, nameText = name, conditionText = condition, changeButton = change, fighters = fighters }, info, fighters);
    }

    /// <summary>Asks at once for this fighter.</summary>
    public void Setup(int selectCharacterId) => wanted = selectCharacterId;

    protected override void OnCreate()
    {
        base.OnCreate();
        changeButton.onClick += () => Run(Change());
    }

    protected override void Show()
    {
        var held = Held;
        // Keeps the choice while one of its kind is left, else takes the first kind held, or -1.
        // With 3 and 7 held and the last 7 used up, 3 is selected.
        if (!held.Contains(selected)) selected = held.FirstOrDefault(-1);
        // With a single kind there is nothing to swap to.
        changeButton.Owner.Active = held.Length > 1;
        ribbonIcon.Owner.Active = selected >= 0;
        if (selected >= 0) ribbonIcon.ShowThing(Category.MULTI_SHARD, selected, words: $"×{Numbers.Grouped(Items.GetItemNum(Category.MULTI_SHARD, selected))}");
        nameText.Content = selected < 0 ? Words.Of(World, Texts.Imz.NoBlankRibbons) : Items.GetItemName(Category.MULTI_SHARD, selected);
        conditionText.Content = selected >= 0 && DataBaseRoot.Original.item_multi_shard.GetData(selected) is { } row ? ConditionOf(row) : "";
        // Comes after the selection is settled, because Mark pales the cells by it.
        fighters.Refresh();
    }

    public override void DoneStart()
    {
        base.DoneStart();
        if (fighters.Model.All.FirstOrDefault(unit => unit.Id == wanted) is { } unit) Run(Use(unit));
        // Cleared whether or not the fighter was found, so that a later DoneStart does not ask
        // again without a new Setup.
        wanted = CharacterID.Invalid;
    }

    /// <summary>
    /// A lower bound of 0 says nothing, but an upper bound of 0 is a real one; only a negative
    /// value lifts it. Parts without words are dropped before the join, so no separator stands
    /// alone.
    /// </summary>
    private string ConditionOf(item_multi_shard.Data row) => string.Join("  ", new[]
    {
        row.need_star_count > 0 ? Words.Of(World, Kind.IMZ, 4, row.need_star_count) : "", row.limit_star_count >= 0 ? Words.Of(World, Kind.IMZ, 23, row.limit_star_count) : "",
        row.non_ignore_flag != 0 ? Words.Of(World, Kind.IMZ, 24) : "",
    }.Where(static words => words != ""));

    private void Mark(UnitInfo unit, FrameIcon icon)
    {
        // A null row means that no further step exists, and the count is left out. Otherwise 12
        // ribbons with the next step at 30 read "12/30".
        var next = UserDataRoot.Instance.characterParameter.GetShardMasterData(unit.Id, unit.Ribbons, isNext: true);
        icon.Numbers(next == null ? "" : $"{unit.Ribbons}/{next.shard_num}", unit.Rank > 0 ? $"<color=#FFC83D>★{unit.Rank}</color>" : "").Pale(!Fits(unit));
    }

    /// <summary>
    /// False for everybody while no ribbon is selected or its row is missing, so the whole list is
    /// pale then.
    /// </summary>
    private bool Fits(UnitInfo unit) =>
        selected >= 0 && DataBaseRoot.Original.item_multi_shard.GetData(selected) is { } row && MultiZPowerFunction.IsTargetCharacter(DataBaseRoot.Original, row, unit.Id, unit.Rank);

    private IEnumerator Change()
    {
        // Names and answer refer to the same copy: index 1 of [3, 7] is ribbon 7, even if the
        // stock changes while the player chooses.
        var held = Held;
        var pick = Root.Choose(Words.Of(World, Kind.IMZ, 1), [.. held.Select(static id => Items.GetItemName(Category.MULTI_SHARD, id))], Array.IndexOf(held, selected));
        yield return pick;
        // Without an index nothing was picked, and the old selection stays.
        if (pick.Index is { } index) selected = held[index];
        Show();
    }

    private IEnumerator Use(UnitInfo unit)
    {
        // Pale fighters can still be pressed, so the refusal is explained here: first that there
        // is no ribbon, then that the fighter has the highest rank, then any other misfit.
        if (selected < 0 || !Fits(unit))
        {
            yield return Root.Notice(selected < 0 ? Words.Of(World, Texts.Imz.NoBlankRibbons)
                : Words.Of(World, Kind.IMZ, unit.Rank >= MultiZPowerFunction.MaxRank(DataBaseRoot.Original, unit.Id) ? 20 : 21));
            yield break;
        }
        var isYes = false;
        yield return Root.Open<MultiZpowerUseConfirmationDialog>(dialog => dialog.Setup(unit.Id, selected, () => isYes = true));
        if (!isYes) yield break;
        var isDone = false;
        yield return ClientRequest.Instance.ConvertMultiShardToShard(new ConvertMultiShardToShardRequest(0, selected, unit.Id, TimeFunction.NowUnixTime), _ => isDone = true);
        // The flag is set only by the answer's callback. Without it nothing is redrawn and no gain
        // is told.
        if (!isDone) yield break;
        // Runs before the gain is told, so the page already has the new count, and another ribbon
        // if that was the last of its kind.
        Show();
        yield return Root.ItemGetProc(ItemParameter.TAG_CONVERT_MULTISHARD_TO_SHARD);
        Show();
    }
}

/// <summary>What a blank ribbon would do for a fighter.</summary>
public sealed class MultiZpowerUseConfirmationDialog(BoxFrame frame) : BoxDialog(frame)
{
    private Action decide = static () => { };

    public required FrameIcon fighter { get; init; }
    public required FrameIcon ribbon { get; init; }
    public required Text question { get; init; }
    public required StatRise rises { get; init; }

    [Screen("MultiZpowerUseConfirmationDialog")]
    private static SceneObject View(UiKit ui)
    {
        MultiZpowerUseConfirmationDialog dialog = null!;
        var (ribbon, fighter) = (ui.FrameIcon(220), ui.FrameIcon(220));
        var question = ui.Label("", Style.Cell, Tint.Text, BoxDialogs.Inner, Align.Center);
        question.Overflow = Overflow.Fit;
        var rises = StatRise.Make(ui, BoxDialogs.Inner, 10);
        var (no, yes) = (ui.CancelButton(), ui.Button(Texts.Imz.UseRibbon, width: 400, height: 112, icon: "check"));
        // Looks up decide at the moment of the press, so it calls the action from Setup and not
        // the empty one that the field starts with.
        yes.onClick += () => dialog.decide();
        return ui.Box(ui.Of(Kind.IMZ, 1), frame => dialog = new(frame) { fighter = fighter, ribbon = ribbon, question = question, rises = rises, buttons = [no, yes] },
            ui.Row(40, ribbon, ui.Icon("next", 60, Tint.Soft, Tint.Soft), fighter), question, rises, ui.Answers(no, yes));
    }

    /// <summary>
    /// The fighter must be one the player owns, since the unit is used without a null check. decide
    /// is called only for a yes.
    /// </summary>
    public void Setup(int characterId, int multiZPowerItemId, Action decide)
    {
        this.decide = decide;
        var (player, unit) = (UserDataRoot.Instance, UserDataRoot.Instance.UserData.unit.GetUnit(characterId)!);
        ribbon.ShowThing(Category.MULTI_SHARD, multiZPowerItemId);
        fighter.ShowFace(characterId);
        question.Content = Words.Of(World, Texts.Imz.UseRibbonFor, Words.Of(World, Kind.CHARACTER_NAME, characterId));
        var held = unit.shardCount;
        var then = held + (DataBaseRoot.Original.item_multi_shard.GetData(multiZPowerItemId)?.power_count ?? 0);
        // The rank that the new total reaches; 0 when there is no row for it, which the comparison
        // below treats as no rise.
        var (rank, nextRank) = (player.characterParameter.GetRank(characterId), player.characterParameter.GetShardMasterData(characterId, then, isNext: false)?.chara_rank ?? 0);
        Rise[] ribbons = [new(Texts.Imz.RibbonsGained, held, then)];
        // Stars and stats are listed only if the rank rises. With 10 ribbons, a power of 5 and no
        // new rank, the single line says 10 to 15.
        rises.Show(nextRank <= rank ? ribbons : [.. ribbons, new(Texts.Imz.StarsGained, rank, nextRank), .. Rise.Between(Rise.Fighter(unit), Rise.Fighter(unit, rank: nextRank))]);
    }
}
