/*
 * Builds the home button of the stamp event and keeps its marks and its countdown current. Make
 * puts the parts together; Setup then shows or hides the button, lights a mark for each stamp held
 * and starts the countdown. The countdown is a routine that rewrites the text once a second.
 * OnEnable starts it again when the button comes back, but only while isInSession is set.
 */
using Vortan.Game.Wishes;

namespace Vortan.Game.Home;

/// <summary>The way to the event of the seven stamps, while it lasts: which stamps the player holds, and how much time is left.</summary>
public sealed class AlignButton : Component
{
    private const int Stamps = 7;
    private const float Step = 14;

    private bool isInSession;

    public required ButtonExpansion button { get; init; }
    public required Text timeText { get; init; }

    /// <summary>One mark for each stamp.</summary>
    public required Image[] balls { get; init; }

    public static AlignButton Make(UiKit ui)
    {
        var button = ui.IconButton("star", accent: Tint.Gold, color: Tint.GoldHigh);
        var (name, time) = (
            ui.Label(Texts.Com.SevenStamps, Style.OnPicture, width: 152, align: Align.Center),
            ui.Label("", Style.OnPicture, Tint.LimeHigh, 150, Align.Center)
        );
        foreach (var (text, y) in new[] { (name, -26), (time, -62) })
        {
            text.Overflow = Overflow.Fit;
            UiKit.At(text, .5f, 0, 0, y).Owner.SetParent(button.Owner);
        }
        var balls = new Image[Stamps];
        for (var i = 0; i < Stamps; i++)
        {
            balls[i] = UiKit.At(ui.Surface(Surfaces.Slat("stamp held", 14, (Tint.LimeHigh, Tint.Lime)), Step, 14), 0, 0, 0, 0);
            // The row is centred on the button: with seven stamps the offsets run from (0 - 3) *
            // 14 = -42 to (6 - 3) * 14 = 42.
            var socket = UiKit.At(
                ui.Surface(Surfaces.Slat("stamp missing", 14, Tint.Night900), Step, 14, balls[i]),
                .5f,
                0,
                (i - Stamps / 2) * Step,
                16
            );
            balls[i].Owner.Rect.Stretch();
            socket.Owner.SetParent(button.Owner);
        }
        return button.Owner.Add(
            new AlignButton
            {
                button = button,
                timeText = time,
                balls = balls,
            }
        );
    }

    public void Setup(bool inSession)
    {
        // isInSession is assigned before Active, so an OnEnable that the activation sets off
        // already reads the new value.
        Owner.Active = isInSession = inSession;
        if (!inSession)
            return;
        foreach (var (stamp, ball) in balls.Index())
            ball.Enabled = Player.Item.GetOtherItemNum(ItemCategory.Type.WISHORB, stamp) > 0;
        // OnEnable may have started a routine just now; without the stop, two countdowns would
        // write the same text.
        StopAll();
        if (IsActiveAndEnabled)
            Run(LimitTimeRoutine());
    }

    protected override void OnEnable()
    {
        if (isInSession)
            Run(LimitTimeRoutine());
    }

    private IEnumerator LimitTimeRoutine()
    {
        if (Player.Align.GetCooperateEvent?.EndDate is not { } end)
            yield break;
        while (true)
        {
            var rest = TimeFunction.FromUnixTime(end) - TimeFunction.NowDateTime;
            timeText.Content = AlignMenuDialog.Parse_hhmmss(World, rest);
            if (rest <= TimeSpan.Zero)
                yield break;
            yield return Wait.Seconds(1);
        }
    }
}
