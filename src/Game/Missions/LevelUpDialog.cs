using Vortan.Game.Items;

namespace Vortan.Game.Missions;

/// <summary>A level has been reached: from where to where, and what it brought.</summary>
public abstract class LevelUpDialog : BoxDialog
{
    protected sealed record Parts(
        Text Levels,
        Text Message,
        ThingList<ItemParamData> Rewards,
        RowCell More,
        ButtonExpansion Close,
        ButtonExpansion Buy,
        Confetti Confetti
    );

    private const int Fanfare = 1002,
        Cheer = 201;

    protected Parts Shown { get; }

    protected LevelUpDialog(BoxFrame frame, Parts parts)
        : base(frame)
    {
        Shown = parts;
        buttons = [parts.Close, parts.Buy];
    }

    protected static SceneObject Build(UiKit ui, TextId title, Func<BoxFrame, Parts, LevelUpDialog> create)
    {
        LevelUpDialog dialog = null!;
        var parts = new Parts(
            ui.BigWord("", UiKit.WordLook.Gold, BoxDialogs.Inner, 132),
            ui.Paragraph("", BoxDialogs.Inner, Style.Body with { Outline = 4 }, Tint.White, align: Align.Center),
            ui.Rewards(),
            ui.RowCell(BoxDialogs.Inner, 150, (_, row) => dialog.FillMore(row)),
            ui.CancelButton(Texts.Com.Close),
            ui.Button(Texts.Mis.FirstClass, width: 400, height: 112),
            ui.Confetti()
        );
        var box = ui.Prize(
            title,
            frame => dialog = create(frame, parts),
            parts.Levels,
            parts.Message,
            parts.Rewards,
            parts.More,
            ui.Row(36, parts.Close, parts.Buy)
        );
        UiKit.At(parts.Confetti, .5f, .5f).Owner.SetParent(dialog.Owner, keepWorld: false);
        return box;
    }

    protected void Show(int from, int to, string message, IReadOnlyList<ItemParamData> rewards)
    {
        Shown.Levels.Content = $"{from} > {to}";
        Shown.Message.Content = message;
        Shown.Message.Owner.Active = message != "";
        Shown.Rewards.Owner.Active = rewards.Count > 0;
        Shown.Rewards.Show(rewards);
    }

    /// <summary>Something beside what came.</summary>
    protected virtual void FillMore(RowCell row) { }

    public override void FadeinStart()
    {
        base.FadeinStart();
        World.FindService<ISystemSound>()?.Play(Fanfare);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Shown.Confetti.Burst();
        World.FindService<ISystemSound>()?.Play(Cheer);
    }
}

/// <summary>The player's own level has risen. Its gifts come with some wind for the tank.</summary>
public sealed class MissionFlarionLevelUpDialog : LevelUpDialog
{
    private int prevZLevel,
        nowZLevel,
        energy;
    private IReadOnlyList<ItemParamData> mItemInsList = [];

    private MissionFlarionLevelUpDialog(BoxFrame frame, Parts parts)
        : base(frame, parts) { }

    [Screen("MissionFlarionLevelUpDialog")]
    private static SceneObject View(UiKit ui) =>
        Build(ui, Texts.Mis.SkyLevel, static (frame, parts) => new MissionFlarionLevelUpDialog(frame, parts));

    /// <param name="energy">By how much the tank was filled.</param>
    public void Setting(IReadOnlyList<ItemParamData> itemInsList, int prevZLv, int nowZLv, int energy) =>
        (mItemInsList, prevZLevel, nowZLevel, this.energy) = (itemInsList, prevZLv, nowZLv, energy);

    protected override void Show()
    {
        Show(prevZLevel, nowZLevel, energy > 0 ? Words.Of(World, Texts.Mis.TankFilled, energy) : "", mItemInsList);
        Shown.More.Owner.Active = Shown.Buy.Owner.Active = false;
    }
}

/// <summary>The voyage has come further. Who does not travel first class sees what that would have brought, too.</summary>
public sealed class MissionPlanRewardGetDialog : LevelUpDialog
{
    private int m_prev_level,
        m_current_level;
    private IReadOnlyList<ItemParamData> m_get_items = [];
    private ItemParamData? premiumItem;

    /// <summary>The player wants to travel first class.</summary>
    public bool isSelectBuy { get; private set; }

    private MissionPlanRewardGetDialog(BoxFrame frame, Parts parts)
        : base(frame, parts) { }

    [Screen("MissionPlanRewardGetDialog")]
    private static SceneObject View(UiKit ui) =>
        Build(ui, Texts.Mis.Voyage, static (frame, parts) => new MissionPlanRewardGetDialog(frame, parts));

    public void Setting(int prev_level, int current_level, IReadOnlyList<ItemParamData> items, ItemParamData? premiumItem) =>
        (m_prev_level, m_current_level, m_get_items, this.premiumItem, isSelectBuy) = (
            prev_level,
            current_level,
            items,
            premiumItem,
            false
        );

    protected override void OnCreate()
    {
        base.OnCreate();
        Shown.Buy.onClick += () => isSelectBuy = true;
    }

    protected override void Show()
    {
        Show(m_prev_level, m_current_level, Words.Of(World, Texts.Mis.FromVoyage), m_get_items);
        Shown.More.Owner.Active = Shown.Buy.Owner.Active = premiumItem != null;
        if (premiumItem == null)
            return;
        Shown.More.UpdateItem(0);
        if (Voyage.IsFirstClassOnSale)
            Shown.Buy.Active(isForce: true);
        else
            Shown.Buy.Disable(isForce: true);
    }

    protected override void FillMore(RowCell row)
    {
        if (premiumItem is { } item)
            row.Show(Words.Of(World, Texts.Mis.FirstClassToo), UserDataRoot.Instance.ItemParameter.GetItemName(item.ItemType, item.ItemId))
                .Picture(icon => icon.ShowItem(item));
    }
}
