using Vortan.Game.Items;
using Vortan.Game.Moments;

namespace Vortan.Game.Missions;

/// <summary>The player's own level has risen, by one or by several. Its gifts are shown, and what he can look forward to.</summary>
public sealed class MissionFlarionLevelUpDialog(GreatMoment.Parts parts) : GreatMoment(parts)
{
    protected override MomentPlace Place => MomentPlace.Islands;

    [Screen("MissionFlarionLevelUpDialog")]
    private static SceneObject View(UiKit ui) => Build(ui, static parts => new MissionFlarionLevelUpDialog(parts));

    /// <param name="energy">By how much the tank was filled.</param>
    public void Setting(IEnumerable<ItemParamData> gifts, int level, int energy) =>
        Setting(Words.Of(World, Texts.Mis.SkyLevelN, level), detail: energy > 0 && IsTired ? Filled(energy) : Ahead(), things: gifts);

    /// <summary>With a full gauge nobody cares for the tank.</summary>
    private static bool IsTired =>
        UserDataRoot.Instance.UserData.common.stamina is var stamina && stamina.GetCurrentStaminaValue() < stamina.GetMaxStaminaValue();

    private string Filled(int energy) => Words.Of(World, Texts.Mis.TankFilled, energy);

    private string Ahead() =>
        RewardTrack.SkyLevel(World).Goal is { Reward: var reward, Level: var level }
            ? Words.Of(
                World,
                Texts.Mis.LevelBrings,
                level,
                UserDataRoot.Instance.ItemParameter.GetItemName(reward.ItemType, reward.ItemId),
                Shell.Numbers.Grouped(reward.Count)
            )
            : "";
}

/// <summary>The voyage has come further. Who does not travel first class sees what that would have brought, too.</summary>
public sealed class MissionPlanRewardGetDialog : BoxDialog
{
    private const int Fanfare = 1002,
        Cheer = 201;

    private int m_prev_level,
        m_current_level;
    private IReadOnlyList<ItemParamData> m_get_items = [];
    private ItemParamData? premiumItem;

    public required Text levels { get; init; }
    public required ThingList<ItemParamData> rewards { get; init; }
    public required RowCell premium { get; init; }
    public required ButtonExpansion buyButton { get; init; }
    public required Text buyWords { get; init; }
    public required Confetti confetti { get; init; }

    /// <summary>The player wants to travel first class.</summary>
    public bool isSelectBuy { get; private set; }

    private MissionPlanRewardGetDialog(BoxFrame frame)
        : base(frame) { }

    [Screen("MissionPlanRewardGetDialog")]
    private static SceneObject View(UiKit ui)
    {
        MissionPlanRewardGetDialog dialog = null!;
        var levels = ui.BigWord("", UiKit.WordLook.Gold, BoxDialogs.Inner, 132);
        var message = ui.Paragraph(
            Texts.Mis.FromVoyage,
            BoxDialogs.Inner,
            Style.Body with
            {
                Outline = 4,
            },
            Tint.White,
            align: Align.Center
        );
        var (rewards, premium) = (ui.Rewards(), ui.RowCell(BoxDialogs.Inner, 150, (_, row) => dialog.FillPremium(row)));
        var (close, buy) = (ui.CancelButton(Texts.Com.Close), ui.Button("", out var buyWords, width: 400, height: 112));
        var confetti = ui.Confetti();
        buy.onClick += () => dialog.isSelectBuy = true;
        var box = ui.Prize(
            Texts.Mis.Voyage,
            frame =>
                dialog = new MissionPlanRewardGetDialog(frame)
                {
                    levels = levels,
                    rewards = rewards,
                    premium = premium,
                    buyButton = buy,
                    buyWords = buyWords,
                    confetti = confetti,
                    buttons = [close, buy],
                },
            levels,
            message,
            rewards,
            premium,
            ui.Row(36, close, buy)
        );
        UiKit.At(confetti, .5f, .5f).Owner.SetParent(dialog.Owner, keepWorld: false);
        return box;
    }

    public void Setting(int prev_level, int current_level, IReadOnlyList<ItemParamData> items, ItemParamData? premiumItem) =>
        (m_prev_level, m_current_level, m_get_items, this.premiumItem, isSelectBuy) = (
            prev_level,
            current_level,
            items,
            premiumItem,
            false
        );

    protected override void Show()
    {
        levels.Content = $"{m_prev_level} > {m_current_level}";
        rewards.Owner.Active = m_get_items.Count > 0;
        rewards.Show(m_get_items);
        premium.Owner.Active = buyButton.Owner.Active = premiumItem != null;
        if (premiumItem == null)
            return;
        premium.UpdateItem(0);
        Voyage.ShowSale(buyButton, buyWords);
    }

    private void FillPremium(RowCell row)
    {
        if (premiumItem is { } item)
            row.Show(Words.Of(World, Texts.Mis.FirstClassToo), UserDataRoot.Instance.ItemParameter.GetItemName(item.ItemType, item.ItemId))
                .Picture(icon => icon.ShowItem(item));
    }

    public override void FadeinStart()
    {
        base.FadeinStart();
        World.FindService<ISystemSound>()?.Play(Fanfare);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        confetti.Burst();
        World.FindService<ISystemSound>()?.Play(Cheer);
    }
}
