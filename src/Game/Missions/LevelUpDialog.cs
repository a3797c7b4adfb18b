/*
 * Shows a risen level in a dialog with both levels, a message, the rewards and confetti, once for
 * the player's level and once for the plan's. The base class makes the common parts in Build,
 * which each View calls with its own title, factory and extra elements. The data comes in through
 * the public Setting of each dialog, which chooses the message and passes it to the base Setting.
 * The plan's dialog also keeps a premium item for its Show and notes in isSelectBuy whether the
 * buy button was pressed.
 */
using Vortan.Game.Items;

namespace Vortan.Game.Missions;

/// <summary>A level has risen: from where to where, and what that brings.</summary>
public abstract class LevelRewardDialog : BoxDialog
{
    protected sealed record Parts(Text Levels, Text Message, ThingList<ItemParamData> Rewards, Confetti Confetti);

    private const int Cheer = 201;

    private readonly Parts parts;

    protected LevelRewardDialog(BoxFrame frame, Parts parts)
        : base(frame) => this.parts = parts;

    /// <param name="below">What stands below the rewards.</param>
    protected static SceneObject Build(
        UiKit ui,
        Phrase title,
        Func<BoxFrame, Parts, LevelRewardDialog> create,
        params ReadOnlySpan<Element> below
    )
    {
        // Made before the dialog, because the factory takes them and the box lists three of them
        // among its contents.
        var parts = new Parts(
            ui.BigWord("", UiKit.WordLook.Gold, BoxDialogs.Inner, 132),
            ui.Paragraph("", BoxDialogs.Inner, Style.Body with { Outline = 4 }, Tint.White, align: Align.Center),
            ui.Rewards(),
            ui.Confetti()
        );
        // Set inside the factory, so ui.Prize has to run that factory before it returns: the
        // confetti step reads the variable.
        LevelRewardDialog dialog = null!;
        var box = ui.Prize(title, frame => dialog = create(frame, parts), [parts.Levels, parts.Message, parts.Rewards, .. below]);
        // The confetti is centred on the dialog itself and is not one of the contents of the box.
        UiKit.At(parts.Confetti, .5f, .5f).Owner.SetParent(dialog.Owner);
        return box;
    }

    protected void Setting(int before, int now, string message, IReadOnlyList<ItemParamData> gifts)
    {
        (parts.Levels.Content, parts.Message.Content) = ($"{before} → {now}", message);
        // Without gifts the whole list is hidden, so no empty space for rewards is shown as
        // active.
        parts.Rewards.Owner.Active = gifts.Count > 0;
        parts.Rewards.Show(gifts);
    }

    public override void FadeinStart()
    {
        base.FadeinStart();
        World.Play(SystemCue.sys_Other_LevelUp_Z);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        parts.Confetti.Burst();
        General.Sounds.PlaySystemVoice(Cheer);
    }
}

/// <summary>The player's own level has risen, by one or by several. Each level also fills the stamina tank.</summary>
public sealed class MissionFlarionLevelUpDialog : LevelRewardDialog
{
    private MissionFlarionLevelUpDialog(BoxFrame frame, Parts parts)
        : base(frame, parts) { }

    [Screen("MissionFlarionLevelUpDialog")]
    private static SceneObject View(UiKit ui)
    {
        var close = ui.Button(Texts.Com.Ok, width: 400, height: 112);
        // The close button is passed twice: in buttons for the dialog to know it, and as an
        // element to give it a place in the box.
        return Build(ui, Texts.Mis.SkyLevel, (frame, parts) => new MissionFlarionLevelUpDialog(frame, parts) { buttons = [close] }, close);
    }

    public void Setting(int before, int now, IReadOnlyList<ItemParamData> gifts)
    {
        var settings = Master.common_setting;
        // The amount for one level times the levels gained: at 50 a level, a rise from 7 to 10
        // gives 150.
        var energy = settings.Number("st_lvup_recovery_num", 0) * (now - before);
        // Below 1 the message stays empty, so the dialog never tells of a gain of nothing. The
        // string in third place selects the base Setting.
        Setting(
            before,
            now,
            energy < 1
                ? ""
                : Words.Of(World, Texts.Mis.SpareStamina, Numbers.Grouped(energy), Numbers.Grouped(settings.Number("st_tank_limit", 0))),
            gifts
        );
    }
}

/// <summary>The level of the plan has risen. Without the premium course, its reward for the level is shown with an offer.</summary>
public sealed class MissionPlanRewardGetDialog : LevelRewardDialog
{
    /// <summary>
    /// Null when there is nothing to offer. Setting must store it before Show and FillPremium read
    /// it.
    /// </summary>
    private ItemParamData? premiumItem;

    public required RowCell premium { get; init; }
    public required ButtonExpansion buyButton { get; init; }

    /// <summary>The player wants to buy the premium course.</summary>
    public bool isSelectBuy { get; private set; }

    private MissionPlanRewardGetDialog(BoxFrame frame, Parts parts)
        : base(frame, parts) { }

    [Screen("MissionPlanRewardGetDialog")]
    private static SceneObject View(UiKit ui)
    {
        // The row's filler and the click handler capture this variable, not its value, so they can
        // be made before the dialog exists. Neither may run until the factory below has set it.
        MissionPlanRewardGetDialog dialog = null!;
        var premium = ui.RowCell(BoxDialogs.Inner, 150, (_, row) => dialog.FillPremium(row));
        var (close, buy) = (ui.CancelButton(Texts.Com.Close), ui.Button(Texts.Mis.FirstClass, width: 400, height: 112));
        buy.onClick += () => dialog.isSelectBuy = true;
        return Build(
            ui,
            Texts.Mis.Voyage,
            (frame, parts) =>
                dialog = new MissionPlanRewardGetDialog(frame, parts)
                {
                    premium = premium,
                    buyButton = buy,
                    buttons = [close, buy],
                },
            premium,
            ui.Row(36, close, buy)
        );
    }

    public void Setting(int before, int now, IReadOnlyList<ItemParamData> items, ItemParamData? premiumItem)
    {
        (this.premiumItem, isSelectBuy) = (premiumItem, false);
        // The string in third place leads to the base overload. This class's own Setting takes a
        // list there, so it doesn't call itself.
        Setting(before, now, Words.Of(World, Texts.Mis.FromVoyage), items);
    }

    protected override void Show()
    {
        // Row and button appear or vanish together, since an offer without its item would say
        // nothing.
        premium.Owner.Active = buyButton.Owner.Active = premiumItem != null;
        if (premiumItem == null)
            return;
        premium.UpdateItem(0);
        // When the course isn't on sale, the row with the item still shows, but the button can't
        // be used.
        buyButton.Enable(Voyage.IsFirstClassOnSale);
    }

    private void FillPremium(RowCell row)
    {
        if (premiumItem is { } item)
            row.Show(Words.Of(World, Texts.Mis.FirstClassToo), Things.GetItemName(item.ItemType, item.ItemId))
                .Picture(icon => icon.ShowItem(item));
    }
}
