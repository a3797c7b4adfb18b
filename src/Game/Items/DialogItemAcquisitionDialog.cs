/*
 * Lists items in a dialog, for a recorded gain, for one thing turned into another, or for any list
 * given with a message. One of the three setup methods stores the items and texts first;
 * BeforeLoad then picks shelf or scrolling list, shows the parts in use and sets the height of the
 * box from them. FadeinStart plays the sound and, for gifts, the light and the unpacking. The
 * fields carry this state from one step to the next, and Dispose empties them.
 */
namespace Vortan.Game.Items;

/// <summary>Lists what the player has just received, or is about to choose.</summary>
public sealed class DialogItemAcquisitionDialog : DialogBase
{
    /// <summary>Stamina with the tank, before and after, where the player's own is ahead of what is being told.</summary>
    public sealed record OverrideEnTankViewParameter(int beforeValue, int afterValue);

    private const int Width = 960,
        Columns = 4,
        ListHeight = 660;

    /// <summary>Title band, message, and buttons with their room.</summary>
    private const float Band = 132,
        MessageHeight = 116,
        ButtonRoom = 212,
        TankHeight = 100;

    /// <summary>What stands over the items of a source.</summary>
    private static readonly Dictionary<string, TextId> messages = new()
    {
        [ItemParameter.TAG_GASHA_OMAKE] = Texts.Gas.CameWithDraw,
        [ItemParameter.TAG_LOGIN_BOUNUS_BEGINER] = Texts.Hom.WelcomePost,
        [ItemParameter.TAG_LOGIN_BOUNUS_COMEBACK] = Texts.Hom.WelcomeBack,
        [ItemParameter.TAG_LOGIN_BOUNUS_DAILY] = Texts.Hom.MorningPost,
        [ItemParameter.TAG_RANKING_REWARD] = Texts.Onl.SeasonRewards,
        [ItemParameter.TAG_VIP_REWARD] = Texts.Shp.FromPass,
    };

    /// <summary>
    /// What is shown now. The scrolling list reads it by index whenever it fills an icon, so it
    /// must stay in step with the count given to Fill.
    /// </summary>
    private IReadOnlyList<ItemParamData> presentItemList = [];
    /// <summary>
    /// Null means that the stamina line is hidden and takes no room.
    /// </summary>
    private OverrideEnTankViewParameter? tank;
    /// <summary>
    /// isGift turns on light, unpacking and confetti; isCancel shows the cancel button. Only
    /// SetUniquItem can set isCancel.
    /// </summary>
    private bool isGift,
        isCancel;
    private SystemCue? sound;
    private Action? mCancelEvent,
        mDecideEvent;

    public required SceneObject box { get; init; }
    public required SunFlash light { get; init; }
    public required ItemShelf items { get; init; }
    public required SceneObject listView { get; init; }
    public required IconScrollList iconScrollList { get; init; }
    public required SceneObject enTank { get; init; }
    public required Text tankText { get; init; }
    public required Confetti confetti { get; init; }
    public required ButtonExpansion cancelButton { get; init; }
    public required ButtonExpansion decideButton { get; init; }

    [Screen("DialogItemAcquisitionDialog")]
    private static SceneObject View(UiKit ui)
    {
        // Declared ahead because the icon callback below needs the dialog, which is only made at
        // the end. The callback must not run before that.
        DialogItemAcquisitionDialog dialog = null!;
        var message = ui.Label("", Style.Body with { Weight = 900, Outline = 5 }, Tint.White, Width - 120, Align.Center, MessageHeight);
        message.Overflow = Overflow.Wrap;
        var shelf = ItemShelf.Make(ui, Tint.White);
        // Four icons of 180 with three gaps of 24 take 792 of the 920 in width.
        var (view, list) = ui.List(
            Width - 40,
            ListHeight,
            () =>
            {
                var icon = ui.FrameIcon(180, (i, icon) => icon.ShowItem(dialog.presentItemList[i]));
                icon.button!.raycastField!.IsTouchTarget = false;
                return icon;
            },
            Columns,
            gap: 24
        );
        var words = ui.Label("", new TextStyle(38, 900), Tint.White, 520);
        var tank = ui.Surface(
            Surfaces.Glass(28),
            640,
            84,
            UiKit.At(ui.Icon("bolt", 52, Tint.Gold, Tint.Gold), 0, .5f, 54),
            UiKit.At(words, .5f, .5f, 44)
        );
        var (cancel, decide) = (
            ui.Button(Texts.Com.Cancel, ButtonLook.Night, 400, 112),
            ui.Button(Texts.Com.Ok, ButtonLook.Primary, 400, 112)
        );
        cancel.seType = ButtonExpansion.SeType.Cancel;
        var choices = UiKit.At(ui.Row(36, cancel, decide), .5f, 0, 0, 112);
        var confetti = UiKit.At(ui.Confetti(), .5f, .5f);
        // The height of 800 is only a start; BeforeLoad sets the real one and moves message, items
        // and tank to their places.
        var (box, title, light) = ui.PrizeStage(Width, 800, message, shelf, view, tank, choices, confetti);
        return ui.Dialog(
            box,
            dialog = new DialogItemAcquisitionDialog
            {
                animationContller = ui.DialogStates(box),
                dialogTitle = title,
                dialogText = message,
                buttons = [cancel, decide],
                box = box,
                light = light,
                items = shelf,
                listView = view.Owner,
                iconScrollList = list,
                enTank = tank.Owner,
                tankText = words,
                confetti = confetti,
                cancelButton = cancel,
                decideButton = decide,
            }
        );
    }

    /// <summary>Everything that was recorded under a tag.</summary>
    /// <param name="sound">Comes with the dialog.</param>
    public void SetupAddItem(string itemTag, string customDialogMessage = "", SystemCue? sound = null)
    {
        this.sound = sound;
        var added = Things.GetItemInsAdd(itemTag)?.addItemList ?? [];
        // Energy tanks are summed for the stamina line and left out of the items below.
        var filled = added.Where(static item => item.category == ItemCategory.Type.ENERGY_TANK).Sum(static item => item.addItemNum);
        var shown = added
            .Where(static item => item.category != ItemCategory.Type.ENERGY_TANK)
            .Select(static item => new ItemParamData(item.category, item.itemId, item.addItemNum, item.insId))
            .ToList();
        // Merges entries of the same item within shown, which is a new list with new entries, so
        // the record under the tag keeps its own.
        ItemParamFunction.SummarizeSameItem(shown);
        (presentItemList, isGift) = (shown, true);
        if (filled > 0)
        {
            var stamina = Player.common.stamina;
            // The gain is already part of the player's stamina here, so the value before it is
            // found by subtraction: with 130 now and 50 filled, the line tells of a rise from 80
            // to 130.
            var now = stamina.GetCurrentStaminaValue() + stamina.tankValue;
            // A value from SetOverrideEnTankViewParameter wins if it was set before. Without any
            // filled tank it is dropped again below.
            tank ??= new(now - filled, now);
        }
        else
            tank = null;

        // A single present brings its own title and text. Otherwise the text gives the number of
        // presents, counted before merging and with energy tanks. Other tags take their line from
        // messages, and an unknown tag has none.
        var (title, text) =
            itemTag == ItemParameter.TAG_PRESENT
                ? added.Count == 1
                    ? Things.message
                    : ("", Words.Of(World, Texts.Prb.GiftsCollected, added.Count))
                : ("", messages.TryGetValue(itemTag, out var known) ? Words.Of(World, known) : "");
        Setting(title != "" ? title : Words.Of(World, Texts.Hom.ForYou), customDialogMessage != "" ? customDialogMessage : text);
        // BeforeLoad looks at this content to decide whether the message needs room, so it has to
        // be truly empty when there is nothing to say.
        if (customDialogMessage == "" && text == "")
            dialogText!.Content = "";
    }

    /// <summary>One thing that arrived as another.</summary>
    public void SetupChangeItem(ItemInsAdd.ChangeItem change)
    {
        (presentItemList, tank, isGift) = ([new ItemParamData(change.category, change.itemId, change.addItemNum)], null, false);
        // The name is that of the thing which was replaced; the list and the amount show what came
        // instead.
        var name = Things.GetItemName(change.baseCategory, change.baseItemId);
        Setting(
            Words.Of(World, Texts.Hom.ForYou),
            Words.Of(
                World,
                change.category == ItemCategory.Type.QUIB ? Texts.Com.BecameCoins : Texts.Com.BecamePins,
                name,
                Numbers.Grouped(change.addItemNum)
            )
        );
    }

    /// <summary>Any list, also as a question.</summary>
    /// <param name="isGift">The player has just received it.</param>
    public void SetUniquItem(
        IReadOnlyList<ItemParamData> list,
        string message,
        string title = "",
        bool isCancel = false,
        bool isGift = false
    )
    {
        (presentItemList, tank, this.isGift, this.isCancel) = (list, null, isGift, isCancel);
        Setting(title, message);
    }

    /// <summary>
    /// Call it after SetupChangeItem or SetUniquItem, since both clear the tank. Before
    /// SetupAddItem it takes the place of the computed values, provided that a tank was filled.
    /// </summary>
    public void SetOverrideEnTankViewParameter(OverrideEnTankViewParameter? parameter) => tank = parameter;

    public void SetDecideButton(Action callback) => mDecideEvent = callback;

    protected override void OnCreate()
    {
        base.OnCreate();
        // The callbacks are read at the click, not here, so SetDecideButton may still be called
        // after OnCreate.
        cancelButton.onClick += () => onButtonFinish = mCancelEvent;
        decideButton.onClick += () => onButtonFinish = mDecideEvent;
    }

    public override void BeforeLoad(Action loadEvent)
    {
        // Up to MostItems things lie on the shelf, whose height follows their number. More go into
        // the scrolling list, which keeps its height of 660.
        var isList = presentItemList.Count > ItemShelf.MostItems;
        var message = dialogText!.Content == "" ? 0 : MessageHeight;
        var shelf =
            presentItemList.Count == 0 ? 0
            : isList ? ListHeight
            : ItemShelf.HeightOf(presentItemList.Count);
        var tankRoom = tank == null ? 0 : TankHeight;
        cancelButton.Owner.Active = isCancel;
        enTank.Active = tank != null;
        if (tank != null)
            tankText.Content = Words.Of(World, Texts.Hom.TankRise, Numbers.Grouped(tank.beforeValue), Numbers.Grouped(tank.afterValue));
        items.Owner.Active = !isList;
        listView.Active = isList;
        if (isList)
            iconScrollList.Fill(presentItemList.Count);
        else
            items.Show(presentItemList);

        // From the top: band, message, things, tank, buttons.
        var top = Band + 28;
        // A scrolling list alone gives 132 + 28 + 660 + 212 = 1032. A message adds 116 and the
        // tank 100, which makes 1248.
        box.Rect.Height = top + message + shelf + tankRoom + ButtonRoom;
        // Takes the distance from the top of the box to the top of the part, and adds half the
        // height because At places the centre.
        void Put(SceneObject part, float height, float from) => UiKit.At(part, .5f, 1, 0, -from - height / 2);
        Put(dialogText.Owner, MessageHeight, top);
        // Without a message the things move up to its place, since its height then counts as 0.
        Put(isList ? listView : items.Owner, shelf, top + message);
        Put(enTank, TankHeight, top + message + shelf - 10);
        base.BeforeLoad(loadEvent);
    }

    public override void FadeinStart()
    {
        base.FadeinStart();
        // Played once and then forgotten, so that showing the dialog again doesn't repeat it. It
        // doesn't depend on isGift.
        if (sound is { } cue)
            General.Sounds.Play(cue);
        sound = null;
        if (!isGift)
            return;
        light.PlayStart();
        // Only the shelf is unpacked piece by piece; a scrolling list or an empty one gets the
        // light alone.
        if (presentItemList.Count is > 0 and <= ItemShelf.MostItems)
            Run(Unpack());

        IEnumerator Unpack()
        {
            // Waits until the things have come, so that the confetti ends the show.
            yield return items.Come(SystemCue.sys_result_pve_get);
            confetti.Burst(new(0, 60));
        }
    }

    /// <summary>
    /// Sets the fields back, so that neither the items nor a question's cancel button and callbacks
    /// carry over, and lets go of what the callbacks hold.
    /// </summary>
    public override void Dispose()
    {
        (presentItemList, tank, isGift, isCancel, mCancelEvent, mDecideEvent) = ([], null, false, false, null, null);
        base.Dispose();
    }
}
