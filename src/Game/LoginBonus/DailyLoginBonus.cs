/*
 * Shows up to six rewards for the next login and sends the player's choice to the server. Setting
 * brings the data and BeforeLoad fills the cells. Unless an earlier choice is being changed,
 * FadeinStart hides the page and DoneStart runs ShowToday, which presents today's gift or a
 * tutorial first. A touch reaches OnSelectItem: a single wish goes straight to Decide, while
 * several are ticked in selectItemList until decideButton passes them on. Decide asks for
 * confirmation, calls the server and closes the page.
 */
using Vortan.Api;
using Vortan.Assets.Holders;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Items;
using Vortan.Game.Tutorial;

namespace Vortan.Game.LoginBonus;

/// <summary>
/// Brings the reward that the player chose yesterday, and asks what the next day shall bring. It closes only with a choice: one reward with a
/// touch, several by ticking as many as there are to choose.
/// </summary>
public sealed class DailyLoginBonus : DialogBase
{
    /// <summary>
    /// The parts of one reward's field that later code changes. Root switches the whole field on or
    /// off, Check.Owner only its tick.
    /// </summary>
    public sealed record Cell(
        SceneObject Root,
        Image Field,
        FrameIcon Icon,
        Text Name,
        Image Tag,
        Text TagText,
        AnimationContller Check,
        ButtonExpansion Button
    );

    /// <summary>
    /// The values serve as indexes into kinds, so a new member needs an entry there at the same
    /// position.
    /// </summary>
    private enum BonusType : short
    {
        Normal,
        Special,
        Event,
    }

    private const int Cells = 6,
        CellWidth = 300,
        CellHeight = 330,
        Gap = 16;
    /// <summary>
    /// The SelectType for which IsLocked asks whether the player has the unit.
    /// </summary>
    private const short NeedsFighter = 1;

    /// <summary>Colours of the fields and their tags, by kind of reward.</summary>
    private static readonly (uint Panel, Blend2 Tag)[] kinds =
    [
        (Tint.White, (0xFFF3B0, Tint.Gold)),
        (0xFFEFC0, (0xFFF3B0, Tint.Gold)),
        (0xD4F3FF, (0xC9F4FF, 0x6CC7E8)),
    ];

    /// <summary>
    /// Positions in LoginBonusItemList, which are also the positions of the cells, in the order of
    /// ticking.
    /// </summary>
    private readonly List<int> selectItemList = [];
    /// <summary>
    /// Its LoginBonusItemSelectCount is the base of WishCount. With a pass the larger number wins:
    /// 1 here and a select_vip of 3 allow 3 wishes.
    /// </summary>
    private NextLoginBonusItem nextLoginBonusItemList = new();
    /// <summary>
    /// Kept only to be handed to the display of today's gift in ShowToday.
    /// </summary>
    private DialogItemAcquisitionDialog.OverrideEnTankViewParameter? tank;
    private bool isResetting;

    public required ArtView bannerImage { get; init; }
    public required Cell[] dailyLoginBonusItems { get; init; }
    public required ButtonExpansion decideButton { get; init; }

    /// <summary>A pass that was bought since the morning brings more.</summary>
    private int WishCount =>
        Player.Vip.Available.Count == 0
            ? nextLoginBonusItemList.LoginBonusItemSelectCount
            : Math.Max(
                nextLoginBonusItemList.LoginBonusItemSelectCount,
                Master.login_bonus_daily_master.data.Find(static row => TimeFunction.IsNow(row.begin_date, row.end_date))?.select_vip ?? 0
            );

    [Screen("DailyLoginBonus")]
    private static SceneObject View(UiKit ui)
    {
        const float Width = 1000,
            BannerHeight = 180,
            Height = 960 + BannerHeight;
        var banner = ui.Art(Width - 60, BannerHeight, 34);
        var cells = Enumerable.Range(0, Cells).Select(_ => MakeCell(ui)).ToArray();
        cells[0].Root.Add(new FirstFocus());
        var message = ui.Label("", Style.Body, Tint.Text, Width - 100, Align.Center);
        var (box, title) = ui.DialogBox(
            Width,
            Height,
            UiKit.At(banner, .5f, 1, 0, -142 - BannerHeight / 2),
            UiKit.At(message, .5f, 1, 0, -184 - BannerHeight)
        );
        // Places the cells in rows of three, measured from the top of the box. The remainder gives
        // column -1, 0 or 1, the whole-number division the row. For i = 4, x is 0 and y is -244 -
        // 180 - 165 - 346 = -935, the middle of the second row.
        for (var i = 0; i < Cells; i++)
            UiKit
                .At(
                    cells[i].Root,
                    .5f,
                    1,
                    (i % 3 - 1) * (CellWidth + Gap),
                    -244 - BannerHeight - CellHeight / 2f - i / 3 * (CellHeight + Gap)
                )
                .SetParent(box);
        var decide = UiKit.At(ui.Button(Texts.Com.Choose, width: 560, height: 112), .5f, 0, 0, 110);
        var content = ui.Node("content", 0, 0, UiKit.At(box, .5f, 0, 0, Height / 2 + 200), decide);
        content.Rect.Stretch();
        return ui.Dialog(
            content,
            new DailyLoginBonus
            {
                animationContller = ui.DialogStates(box),
                dialogTitle = title,
                dialogText = message,
                bannerImage = banner,
                dailyLoginBonusItems = cells,
                decideButton = decide,
                isFadePanelEnable = false,
            }
        );
    }

    /// <summary>The screen has another name where several rewards are chosen.</summary>
    [Screen("MultiDailyLoginBonus")]
    private static SceneObject MultiView(UiKit ui) => View(ui);

    private static Cell MakeCell(UiKit ui)
    {
        var field = ui.Surface(Surfaces.ListCell(Surfaces.Cell.Normal), CellWidth, CellHeight);
        var (icon, name, word) = (
            ui.FrameIcon(190),
            ui.Label("", new TextStyle(28, 800), Tint.Text, CellWidth - 28, Align.Center, 76),
            ui.Label("", new TextStyle(24, 900), Tint.Ink, 130, Align.Center)
        );
        name.Overflow = Overflow.Wrap;
        // Only a first look; BeforeLoad sets sprite, text and visibility by the reward's own type.
        var tag = ui.Surface(TagOf(BonusType.Special), 160, 42, word);
        var check = ui.Picture(
            Surfaces.Paint(
                "wish check",
                76,
                76,
                default,
                6,
                static (p, box) =>
                {
                    p.Disc(box.MidX, box.MidY, 38, Tint.Lime);
                    p.Icon("check", box.MidX, box.MidY, 52, Tint.Ink);
                }
            )
        );
        // The second state only shrinks the tick to nothing and leaves its object active.
        var ticking = ui.States(check.Owner, ("in", Move.Scale(0, 1, .2f, Eases.OutBack)), ("out", Move.Scale(1, 0, .12f, Eases.InCubic)));
        foreach (
            var (part, x, y) in new (Element, float, float)[]
            {
                (icon, 0, -120),
                (name, 0, -270),
                (tag, -CellWidth / 2f + 92, -14),
                (check, CellWidth / 2f - 44, -40),
            }
        )
            UiKit.At(part.Object, .5f, 1, x, y).SetParent(field.Owner);
        // The whole field is the button.
        icon.surface?.IsTouchTarget = false;
        icon.button!.raycastField!.IsTouchTarget = false;
        var button = ui.Pressable(field);
        button.SetStarting();
        // The icon takes no touches itself, so the field passes a long press on to it.
        button.AddOnLongPressEvent(() => icon.Hold?.Invoke());
        return new Cell(field.Owner, field, icon, name, tag, word, ticking, button);
    }

    /// <summary>
    /// The type is part of the name as well, so that slats of different colours don't go by the
    /// same one.
    /// </summary>
    private static Sprite TagOf(BonusType type) => Surfaces.Slat($"post tag {type}", 42, kinds[(int)type].Tag);

    /// <param name="isResetting">The player only changes an earlier choice.</param>
    /// <param name="tank">The stamina tank before and after today's reward.</param>
    public void Setting(NextLoginBonusItem next, bool isResetting, DialogItemAcquisitionDialog.OverrideEnTankViewParameter? tank)
    {
        (nextLoginBonusItemList, this.isResetting, this.tank) = (next, isResetting, tank);
        // The old positions would point into the new list, so they must go before ShowChoice or
        // decideButton uses them.
        selectItemList.Clear();
        bannerImage.Show(LoginBonusHolder.GetBannerData(next.LoginBonusBannerId));
        // With several wishes, ShowChoice later replaces this text by the number still to choose.
        Setting(Words.Of(World, Texts.Hom.TomorrowsPost), Words.Of(World, Texts.LoginbonusDetail.ChooseWhatPostBrings));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Each handler keeps its own index but looks the reward up at the touch, so it also fits a
        // list that Setting brings later.
        foreach (var (index, cell) in dailyLoginBonusItems.Index())
            cell.Button.onClick += () => OnSelectItem(index);
        // The ticked positions become rewards only at the click, from the list as it is then.
        decideButton.onClick += () => Run(Decide([.. selectItemList.Select(i => nextLoginBonusItemList.LoginBonusItemList[i])]));
    }

    public override void BeforeLoad(Action loadEvent)
    {
        for (var i = 0; i < dailyLoginBonusItems.Length; i++)
        {
            // The loop runs over the cells, so with 4 rewards the cells at 4 and 5 are switched
            // off. Ticks are hidden on all of them, matching the list that Setting cleared.
            var (cell, isThere) = (dailyLoginBonusItems[i], i < nextLoginBonusItemList.LoginBonusItemList.Count);
            (cell.Root.Active, cell.Check.Owner.Active) = (isThere, false);
            if (!isThere)
                continue;
            var item = nextLoginBonusItemList.LoginBonusItemList[i];
            // Must be 0, 1 or 2: it picks the colours from kinds below, and another value would
            // throw there.
            var type = (BonusType)item.BonusType;
            cell.Icon.ShowItem(new ItemParamData((ItemCategory.Type)item.CategoryId, item.ItemId, item.ItemCount));
            cell.Icon.look =
                (ItemCategory.Type)item.CategoryId == ItemCategory.Type.SHARD && IsLocked(item)
                    ? Surfaces.Cell.Locked
                    : Surfaces.Cell.Normal;
            cell.Field.Color = Style.Color(kinds[(int)type].Panel);
            cell.Name.Content = NameOf(item);
            cell.Tag.Owner.Active = type != BonusType.Normal;
            cell.Tag.Sprite = TagOf(type);
            cell.TagText.Content = Words.Of(World, type == BonusType.Event ? Texts.Com.EventBonus : Texts.Com.SpecialBonus);
        }
        // Sets the sprites of the fields, the colour of the names and the button, which the loop
        // leaves alone.
        ShowChoice();
        base.BeforeLoad(loadEvent);
    }

    /// <summary>Today's gift comes first. The choice for tomorrow would only flash up before it.</summary>
    public override void FadeinStart()
    {
        base.FadeinStart();
        if (!isResetting)
            defaultGroup!.Alpha = 0;
    }

    public override void DoneStart()
    {
        base.DoneStart();
        // The same condition as in FadeinStart, because ShowToday is what brings the hidden page
        // back. The two must change together, or the page could stay invisible.
        if (!isResetting)
            Run(ShowToday());
    }

    /// <summary>On the first day nothing was chosen before, so the choice is explained instead.</summary>
    private IEnumerator ShowToday()
    {
        // A record under the daily tag means that there is a gift to show. The page stays hidden
        // until whichever display was chosen is over.
        yield return Things.GetItemInsAdd(ItemParameter.TAG_LOGIN_BOUNUS_DAILY) != null
            ? Root.ItemGetProc(ItemParameter.TAG_LOGIN_BOUNUS_DAILY, overrideEnTankViewParameter: tank)
            : TutorialFunction.OpenTutorialDialog(TutorialFunction.eTutorialCategory.LoginBonus);
        // A scene of today's gift has shown this page already as it closed.
        if (!IsSeen)
        {
            // The first entrance ran while the page was invisible, so it is played again once it
            // can be seen.
            defaultGroup!.Alpha = 1;
            animationContller!.Play(sceneAnimationInCommand);
        }
        World.BeginPage();
    }

    /// <summary>Neither the back key nor a touch beside it closes the dialog.</summary>
    protected override bool CanClose => false;

    private void OnSelectItem(int index)
    {
        var item = nextLoginBonusItemList.LoginBonusItemList[index];
        // Comes before the number of wishes is looked at, so a locked reward is neither ticked nor
        // sent, whichever way of choosing applies.
        if (IsLocked(item))
            Run(Root.Notice(Texts.Hom.NeedsFighterFirst, NameOf(item)));
        else if (WishCount < 2)
            Run(Decide([item]));
        else
        {
            // Remove both tests and unticks, as it returns true only for a position that was in
            // the list. With 2 wishes and cells 0 and 3 ticked, a touch on 5 adds nothing, while a
            // touch on 3 frees a place.
            if (selectItemList.Remove(index))
                dailyLoginBonusItems[index].Check.Play("out");
            else if (selectItemList.Count < WishCount)
            {
                selectItemList.Add(index);
                // BeforeLoad switched the tick off, so it has to be active before its animation
                // can be seen.
                dailyLoginBonusItems[index].Check.Owner.Active = true;
                dailyLoginBonusItems[index].Check.Play("in");
            }
            ShowChoice();
        }
    }

    private void ShowChoice()
    {
        // Places still free. With 3 wishes and 1 tick, rest is 2 and the other cells look normal;
        // with 3 ticks it is 0, and the unticked ones look locked.
        var rest = WishCount - selectItemList.Count;
        foreach (var (index, cell) in dailyLoginBonusItems.Index())
        {
            var isChosen = selectItemList.Contains(index);
            cell.Field.Sprite = Surfaces.ListCell(
                isChosen ? Surfaces.Cell.Selected
                : rest == 0 ? Surfaces.Cell.Locked
                : Surfaces.Cell.Normal
            );
            cell.Name.Color = Style.Color(!isChosen && rest == 0 ? Tint.White : Tint.Text);
        }
        // A single wish is decided by the touch itself, so the button is hidden and the text from
        // Setting stays.
        decideButton.Owner.Active = WishCount > 1;
        if (WishCount < 2)
            return;
        // WishCount is worked out anew at each reading and can shrink when a pass ends, so rest
        // may fall below 0 and the button must still work.
        decideButton.Enable(rest <= 0);
        dialogText!.Content = rest > 0 ? Words.Of(World, Texts.Hom.ChooseMore, rest) : Words.Of(World, Texts.Hom.SeeYouTomorrow);
    }

    /// <summary>Asks once more, and then tells the post office.</summary>
    private IEnumerator Decide(List<LoginBonusItem> wishes)
    {
        // Only the confirming callback sets this. Closing the question in another way ends the
        // method, and the ticks remain for another try.
        var isDecided = false;
        yield return Root.Ask<DialogItemAcquisitionDialog>(dialog =>
        {
            dialog.SetUniquItem(
                [.. wishes.Select(static wish => new ItemParamData((ItemCategory.Type)wish.CategoryId, wish.ItemId, wish.ItemCount))],
                Words.Of(World, Texts.Hom.ComesWithPost, TimeFunction.NextDayTime),
                Words.Of(World, Texts.Hom.TomorrowsPost),
                isCancel: true
            );
            dialog.SetDecideButton(() => isDecided = true);
            // Hide this page before the question closes, or it would be seen again for a moment. The callback above runs too late.
            dialog.decideButton.onClick += () => defaultGroup!.Alpha = 0;
        });
        if (!isDecided)
            yield break;
        // The player's own record is updated in the success callback, with the same wishes that
        // were sent.
        yield return Server.SetNextLoginBonusItem(
            new SetNextLoginBonusItemRequest(
                0,
                [.. wishes.Select(static wish => new Item(wish.CategoryId, wish.ItemId, wish.ItemCount))],
                TimeFunction.NowUnixTime
            ),
            _ => Player.Login.UpdateSelectItems(wishes)
        );
        // CanClose bars the player's own ways out, so the page has to be closed from here.
        Root.CloseScene(closeTargetScene: this);
    }

    /// <summary>
    /// The first test also guards the second: ItemId is taken for a unit's id only where SelectType
    /// asks for a fighter.
    /// </summary>
    private static bool IsLocked(LoginBonusItem item) => item.SelectType == NeedsFighter && Player.unit.GetUnit(item.ItemId) == null;

    private static string NameOf(LoginBonusItem item) => Things.GetItemName((ItemCategory.Type)item.CategoryId, item.ItemId);
}
