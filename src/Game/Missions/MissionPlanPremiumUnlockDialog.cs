/*
 * Celebrates the premium course with a lock that shakes and gives way to a crown, over a message
 * and the level strip of the player's plan. The opener sets the words with SetMesasge. Show fills
 * the strip and resets the icons, and DoneStart runs the unlocking, followed by sound and
 * confetti.
 */
using Vortan.Engine.Animation;

namespace Vortan.Game.Missions;

/// <summary>From now on the player travels first class: the lock falls off the better rewards.</summary>
public sealed class MissionPlanPremiumUnlockDialog(BoxFrame frame) : BoxDialog(frame)
{
    public required Text messageText { get; init; }
    public required LevelStrip missionPlanPlate { get; init; }
    public required AnimationContller lockAnimation { get; init; }
    public required Confetti effectParent { get; init; }

    [Screen("MissionPlanPremiumUnlockDialog")]
    private static SceneObject View(UiKit ui)
    {
        const int Size = 260;
        var (shut, crown) = (ui.Icon("lock", Size, Tint.Mist, Tint.Gold), ui.Icon("crown", Size, Tint.Gold, Tint.GoldHigh));
        var sign = ui.Node("sign", BoxDialogs.Inner, Size + 40, shut, crown);
        (shut.Owner.Name, crown.Owner.Name) = ("lock", "crown");
        // On finds the icons by the names given just above. The first state takes no time and just
        // sets which icon is seen. In the second, three turns of .09 seconds make .27; the lock is
        // gone at .43 and the crown full-grown at .67.
        var animation = ui.States(
            sign,
            ("lock", Move.Fade(1, 1, 0).On("lock").With(Move.Fade(0, 0, 0).On("crown"))),
            (
                "unlock",
                Move.Turn(-9, 9, .09f)
                    .On("lock")
                    .Then(Move.Turn(9, -9, .09f).On("lock"))
                    .Then(Move.Turn(-9, 9, .09f).On("lock"))
                    .Then(
                        Move.Fade(1, 0, .16f)
                            .On("lock")
                            .With(Move.Scale(1, 1.5f, .16f).On("lock"))
                            .With(Move.Fade(0, 1, .16f).On("crown"))
                            .With(Move.Scale(.3f, 1, .4f, Eases.OutBack).On("crown"))
                    )
            )
        );
        var words = ui.Paragraph("", BoxDialogs.Inner, Style.Body with { Outline = 4 }, Tint.White, align: Align.Center);
        var plate = LevelStrip.Make(ui, BoxDialogs.Inner);
        var close = ui.Button(Texts.Com.Ok, width: 400, height: 112);
        var confetti = UiKit.At(ui.Confetti(), .5f, .5f);
        // As a child of the sign, the confetti moves with the icons and bursts from their middle.
        confetti.Owner.SetParent(sign);
        return ui.Prize(
            Texts.Mis.FirstClass,
            frame => new MissionPlanPremiumUnlockDialog(frame)
            {
                messageText = words,
                missionPlanPlate = plate,
                lockAnimation = animation,
                effectParent = confetti,
                buttons = [close],
            },
            sign,
            words,
            plate,
            close
        );
    }

    public void SetMesasge(string message) => messageText.Content = message;

    protected override void Show()
    {
        if (UserDataRoot.IsExist)
            missionPlanPlate.Show(RewardTrack.Voyage(World));
        // Both icons share one node, so the crown has to be hidden before the unlocking starts.
        lockAnimation.Play("lock");
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Open());

        IEnumerator Open()
        {
            yield return Wait.Seconds(.2f);
            lockAnimation.Play("unlock");
            // Half a second into the unlocking the lock has faded and the crown is nearly grown,
            // so sound and confetti meet its arrival.
            yield return Wait.Seconds(.5f);
            World.Play(SystemCue.sys_Complete_Fragment);
            effectParent.Burst();
        }
    }
}
