/*
 * Holds the four dialogs around a Tandem battle: the partner rewards, the tags of favoured
 * fighters, the warning before a giant and the news that one is caught. A static View builds the
 * widgets of each and hands them to the new dialog. Those that depend on a stage or a result take
 * it through Setting, which has to come before the values are read. The reward and caught dialogs
 * follow the same course: DoneStart starts the effects and the wait for a tap, and FadeoutStart
 * takes the tap hint away.
 */
using Vortan.Api;
using Vortan.Battle.Setting;
using Vortan.Engine.Animation;
using Vortan.Game.Items;
using Vortan.Game.Stories;

namespace Vortan.Game.Tandem;

/// <summary>The rewards for fighting with a partner, which are limited per day. A tap closes it.</summary>
public sealed class DopRewardDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Five full rows of the four columns in View. Further rewards are left out of the dialog
    /// without a word.
    /// </summary>
    private const int MostItems = 20;

    private IReadOnlyList<RewardResult> rewards = [];
    /// <summary>
    /// Rewards left today; a negative count means that the server has not told it, and gets a text
    /// of its own.
    /// </summary>
    private int rest;

    public required ThingList<ItemParamData> items { get; init; }
    public required Text restCountToday { get; init; }
    public required Confetti effect { get; init; }
    public required TapHint tap { get; init; }

    /// <summary>
    /// The tap hint is made inside the callback because it needs the frame, which exists only
    /// there. The confetti hangs from the middle of a node one unit high, so it takes up next to no
    /// room below the text.
    /// </summary>
    [Screen("DopRewardDialog")]
    private static SceneObject View(UiKit ui)
    {
        var items = ui.Icons<ItemParamData>(
            static (thing, icon) => icon.ShowItem(thing),
            columns: 4,
            size: 170,
            width: BoxDialogs.Inner,
            areNamed: true,
            sound: ButtonExpansion.SeType.None
        );
        items.Least = 0;
        var rest = ui.Label("", Style.Cell, Tint.Text, BoxDialogs.Inner, Align.Center);
        rest.Overflow = Overflow.Fit;
        var confetti = ui.Confetti();
        return ui.Box(
            Texts.Dop.PartnerReward,
            frame => new DopRewardDialog(frame)
            {
                items = items,
                restCountToday = rest,
                effect = confetti,
                tap = frame.TapHint(ui, Texts.Cargo.TapClose),
            },
            items,
            rest,
            ui.Node("effect", 10, 1, UiKit.At(confetti.Owner, .5f, .5f))
        );
    }

    /// <summary>
    /// Keeps the list itself, not a copy, until Show reads it.
    /// </summary>
    public void Setting(IReadOnlyList<RewardResult> rewards, int rest) => (this.rewards, this.rest) = (rewards, rest);

    /// <summary>
    /// Fills the widgets that View left empty. With 23 rewards after Seen, the first 20 appear.
    /// </summary>
    protected override void Show()
    {
        items.Show(rewards.Seen().Take(MostItems));
        restCountToday.Content = DopUserData.RewardsLeft(World, rest);
    }

    /// <summary>
    /// The wait for a tap begins only here, once the hint has been called up, and runs beside this
    /// method.
    /// </summary>
    public override void DoneStart()
    {
        base.DoneStart();
        World.Play(SystemCue.sys_Complete_Challenge);
        effect.Burst();
        tap.Come();
        Run(this.WaitForTap(() => Close(), SystemCue.sys_tap_xs));
    }

    public override void FadeoutStart()
    {
        tap.Leave();
        base.FadeoutStart();
    }
}

/// <summary>The tags of fighters who are stronger on a Tandem stage.</summary>
public sealed class DopSpecialFeautureTagDialog(BoxFrame frame) : SpecialFeautureTagDialogBase(frame)
{
    private int dopId = -1;

    [Screen("DopSpecialFeautureTagDialog")]
    private static SceneObject View(UiKit ui)
    {
        var (hint, tags, close) = Parts(ui);
        return ui.Box(
            Texts.Str.StrongerHere,
            frame => new DopSpecialFeautureTagDialog(frame)
            {
                hintMessage = hint,
                tagScrollList = tags,
                buttons = [close],
            },
            hint,
            tags,
            close
        );
    }

    /// <summary>
    /// Has to come before GetBoostData, which looks up the favours of whatever stage is set at that
    /// moment.
    /// </summary>
    public void Setting(int dopId) => this.dopId = dopId;

    protected override IReadOnlyList<StageFavour> GetBoostData() => StageFavour.OfTandem(dopId);

    protected override string GetHintText() => "";
}

/// <summary>Says before a battle that a giant needs several. The player can switch it off.</summary>
public sealed class RaidWarningDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// The stage under which the choice not to be warned again is saved.
    /// </summary>
    private int dopId = -1;
    private Action? onYes,
        onHelp;

    public required CheckBoxExpansion checkBox { get; init; }

    [Screen("RaidWarningDialog")]
    private static SceneObject View(UiKit ui)
    {
        // The handlers below capture this variable, not its value. It is filled when ui.Box calls
        // the frame callback, so none of them may run before that.
        RaidWarningDialog dialog = null!;
        var check = ui.Check(Texts.Dop.NotAgain, color: Tint.Text);
        var (no, yes) = (ui.CancelButton(Texts.Com.No), ui.Button(Texts.Com.Yes, width: 400, height: 112));
        // The box asks for silence while the save holds visibility, hence the negation: ticked
        // saves false, unticked saves true. It is saved at once, whichever button the player
        // presses afterwards.
        check.CheckBoxChanged += isOn => Saved.storyCash.UpdateDopRaidBattleCautionVisible(dialog.dopId, !isOn);
        var help = ui.Button(Texts.Str.Help, ButtonLook.Light, 400, 96);
        // The callback is read at the press, not while the view is built, when Setting has not run
        // yet. The No button gets no callback; it is only handed over in buttons.
        yes.onClick += () => dialog.Close(dialog.onYes);
        help.onClick += () => dialog.Close(dialog.onHelp);
        return ui.Box(
            Texts.Dop.ForGiants,
            frame => dialog = new RaidWarningDialog(frame) { buttons = [no], checkBox = check },
            ui.Icon("warn", 96, Tint.Coral),
            ui.Paragraph(Texts.Dop.GiantWarning, BoxDialogs.Inner),
            help,
            check,
            ui.Answers(no, yes)
        );
    }

    public void Setting(int dopId, Action onYes, Action onHelp) => (this.dopId, this.onYes, this.onHelp) = (dopId, onYes, onHelp);
}

/// <summary>A giant is caught.</summary>
public sealed class RaidCompleteDialog : DialogBase
{
    public required TapHint tapAnimation { get; init; }
    public required Confetti effectParent { get; init; }

    [Screen("RaidCompleteDialog")]
    private static SceneObject View(UiKit ui)
    {
        var word = ui.BigWord(Texts.Dop.Caught, UiKit.WordLook.Gold, 1000, 190);
        var text = ui.Paragraph(Texts.Dop.CaughtText, 900, color: Tint.White, align: Align.Center);
        var tap = ui.TapHint(Texts.Com.TapToGoOn);
        var confetti = ui.Confetti(90);
        var band = ui.Band(760, (0x5A1238, Tint.Night900), Tint.Gold);
        var page = ui.Node(
            "page",
            1080,
            760,
            UiKit.At(band, .5f, .5f),
            UiKit.At(word, .5f, 1, 0, -210),
            UiKit.At(text, .5f, .5f, 0, -70),
            UiKit.At(tap, .5f, 0, 0, 80),
            UiKit.At(confetti.Owner, .5f, .5f)
        );
        // The idle movement grows to 1.02 and shrinks back to 1 in 2.4 seconds. It ends at the
        // size where it began, so it can loop without a jump.
        return ui.Dialog(
            page,
            new RaidCompleteDialog
            {
                animationContller = ui.DialogStates(page, ("stay", Move.Scale(1, 1.02f, 1.2f).Then(Move.Scale(1.02f, 1, 1.2f)))),
                tapAnimation = tap,
                effectParent = confetti,
            }
        );
    }

    public override void FadeinStart()
    {
        World.Play(SystemCue.sys_Other_LevelUp_Z);
        base.FadeinStart();
    }

    /// <summary>
    /// Names itself as the scene to close, so the tap is tied to this dialog.
    /// RaidBossAnimationComponent yields on opening it before it plays the end of the giant.
    /// </summary>
    public override void DoneStart()
    {
        base.DoneStart();
        tapAnimation.Come();
        effectParent.Burst();
        animationContller!.Play("stay", isLoop: true);
        Run(this.WaitForTap(() => Root.CloseScene(closeTargetScene: this), SystemCue.sys_tap_xs));
    }

    public override void FadeoutStart()
    {
        tapAnimation.Leave();
        base.FadeoutStart();
    }
}
