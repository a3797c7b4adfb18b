/*
 * Asks whether to pay for locked missions, and celebrates once they have opened. The asking dialog
 * gets its content through Setup, which must come before Show because Show draws from the fields
 * that Setup fills; the caller reads IsYes as the dialog closes. The celebrating dialog needs no
 * input: DoneStart runs a timed coroutine that plays animation, sound and confetti, then closes
 * the dialog.
 */
using Vortan.Engine.Animation;
using Vortan.Game.Items;

namespace Vortan.Game.Missions;

/// <summary>Asks for the price of locked missions, and shows all their rewards.</summary>
public sealed class MissionItemConfirmationDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Kept from Setup until Show draws them. The price is null until Setup has run, and FillPrice
    /// then leaves its row alone.
    /// </summary>
    private IReadOnlyList<ItemParamData> rewards = [];
    private ItemParamData? price;

    public required Text message { get; init; }

    /// <summary>The missions as their list shows them.</summary>
    public required ArtView missionListTypeItem { get; init; }
    public required ThingList<ItemParamData> iconScrollList { get; init; }
    public required RowCell needItem { get; init; }
    public required ButtonExpansion executeButton { get; init; }
    public bool IsYes { get; private set; }

    [Screen("MissionItemConfirmationDialog")]
    private static SceneObject View(UiKit ui)
    {
        // The price row's callback captures this variable, which is null until ui.Box has called
        // the factory below. The row must not be filled before that.
        MissionItemConfirmationDialog dialog = null!;
        var message = ui.Paragraph("", BoxDialogs.Inner, align: Align.Center);
        var picture = ui.Art(BoxDialogs.Inner, 170, 34);
        var rewards = ui.Icons<ItemParamData>(static (item, icon) => icon.ShowItem(item), columns: 4, size: 170, width: BoxDialogs.Inner);
        rewards.Least = 0;
        var price = ui.RowCell(BoxDialogs.Inner, 150, (_, row) => dialog.FillPrice(row));
        var (no, yes) = (ui.CancelButton(Texts.Com.Cancel), ui.Button(Texts.Mis.Open, width: 400, height: 112));
        yes.SetPaying();
        return ui.Box(
            Texts.Mis.Missions,
            frame =>
                dialog = new MissionItemConfirmationDialog(frame)
                {
                    message = message,
                    missionListTypeItem = picture,
                    iconScrollList = rewards,
                    needItem = price,
                    executeButton = yes,
                    buttons = [no, yes],
                },
            message,
            picture,
            rewards,
            price,
            ui.Answers(no, yes)
        );
    }

    /// <summary>
    /// Clears the last answer while storing the new question, so a yes from an earlier use cannot
    /// count for this one.
    /// </summary>
    public void Setup(string message, PictureKey picture, IReadOnlyList<ItemParamData> rewards, ItemParamData price)
    {
        missionListTypeItem.Show(picture);
        (this.rewards, this.price, IsYes) = (rewards, price, false);
        this.message.Content = message;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        executeButton.onClick += () => IsYes = true;
    }

    protected override void Show()
    {
        iconScrollList.Show(rewards);
        needItem.UpdateItem(0);
    }

    /// <summary>
    /// Sets the price beside what the player owns: with a price of 300 and 1200 in hand, the second
    /// text is built from 1200 and the count from 300. The two are not compared here.
    /// </summary>
    private void FillPrice(RowCell row)
    {
        if (price is not { } need)
            return;
        row.Show(
                Things.GetItemName(need.ItemType, need.ItemId),
                Words.Of(World, Texts.Com.YouHaveCount, Numbers.Grouped(Things.GetItemNum(need.ItemType, need.ItemId)))
            )
            .Picture(icon => icon.ShowItem(need.ItemType, need.ItemId))
            .Count(Numbers.Grouped(need.Count));
    }
}

/// <summary>Shows that a set of missions has opened. It closes by itself, or at a touch after a moment.</summary>
public sealed class MissionLimitedUnlockDialog : DialogBase
{
    /// <summary>
    /// Used in two halves of .45 seconds: sound and confetti come after the first, and a tap counts
    /// only after the second. The lock shakes for three moves of .1, so the first half ends while
    /// lock and word change places.
    /// </summary>
    private const float skipWaitSec = .9f;

    public required AnimationContller unlockAnimator { get; init; }
    public required Confetti effect { get; init; }

    [Screen("MissionLimitedUnlockDialog")]
    private static SceneObject View(UiKit ui)
    {
        var (sign, word) = (ui.Icon("lock", 320, Tint.White, Tint.Gold), ui.BigWord(Texts.Mis.Open, UiKit.WordLook.Gold, 1000));
        (sign.Owner.Name, word.Owner.Name) = ("lock", "word");
        var confetti = ui.Confetti();
        var page = ui.Node(
            "page",
            1080,
            760,
            UiKit.At(sign, .5f, .5f, 0, 40),
            UiKit.At(word, .5f, .5f),
            UiKit.At(ui.Label(Texts.Com.TapToGoOn, Style.Kicker, Tint.White, 700, Align.Center), .5f, 0, 0, 80),
            UiKit.At(confetti, .5f, .5f)
        );
        // The moves find their targets by the names set above, so a name must be changed in both
        // places. The last fade goes from 1 to 1: it only holds the word, which keeps the
        // animation playing and the dialog open.
        var fall = ui.States(
            page,
            (
                "in",
                Move.Fade(0, 0, 0)
                    .On("word")
                    .With(Move.Turn(-9, 9, .1f).On("lock"))
                    .Then(Move.Turn(9, -9, .1f).On("lock"))
                    .Then(Move.Turn(-9, 0, .1f).On("lock"))
                    .Then(
                        Move.Fade(1, 0, .2f)
                            .On("lock")
                            .With(Move.Scale(1, 1.6f, .2f).On("lock"))
                            .With(Move.Fade(0, 1, .2f).On("word"))
                            .With(Move.Scale(2, 1, .3f, Eases.OutBack).On("word"))
                    )
                    .Then(Move.Fade(1, 1, 2).On("word"))
            )
        );
        var content = ui.Node("content", 1080, 760, page);
        return ui.Dialog(
            content,
            new MissionLimitedUnlockDialog
            {
                animationContller = ui.DialogStates(content),
                unlockAnimator = fall,
                effect = confetti,
            }
        );
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            unlockAnimator.Play("in");
            yield return Wait.Seconds(skipWaitSec / 2);
            World.Play(SystemCue.sys_Complete_Fragment);
            effect.Burst();
            yield return Wait.Seconds(skipWaitSec / 2);
            // The tap runs beside the loop below, and whichever ends first closes the dialog.
            Run(this.WaitForTap(Close, SystemCue.sys_tap_xs));
            while (unlockAnimator.animatorIsPlaying)
                yield return null;
            Close();
        }

        void Close()
        {
            // Both the tap and the end of the animation come here. The check keeps the later call
            // from closing a scene that is no longer enabled.
            if (isSceneEnable)
                Root.CloseScene(closeTargetScene: this);
        }
    }
}
