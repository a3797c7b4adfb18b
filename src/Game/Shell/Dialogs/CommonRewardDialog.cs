using Vortan.Engine.Animation;

namespace Vortan.Game.Shell;

/// <summary>Good news in large letters. A touch anywhere closes it.</summary>
public sealed class CommonRewardDialog : DialogBase
{
    private const int Fanfare = 1004, TapSound = 14;

    public required SceneObject tapAnimation { get; init; }

    [Screen("CommonRewardDialog")]
    private static SceneObject View(UiKit ui)
    {
        var title = ui.Label("", Style.Name, Tint.LimeHigh, 1000, Align.Center);
        var detail = ui.Label("", new TextStyle(40, 800), Tint.White, 940, Align.Center, 260);
        detail.Overflow = Overflow.Wrap;
        var tap = ui.Label(Texts.Com.TapToGoOn, Style.Kicker, Tint.White, 700, Align.Center).Owner;
        var band = ui.Picture(Surfaces.Paint("reward band", 1080, 700, default, 0, static (p, box) =>
        {
            p.Box(box.Left, box.Top, box.Width, box.Height, (Tint.Night700, Tint.Night900), .9f);
            foreach (var y in new[] { box.Top, box.Bottom - 6 }) p.Box(box.Left, y, box.Width, 6, Tint.Lime);
        }));
        var page = ui.Node("page", 1080, 700, UiKit.At(band, .5f, .5f), UiKit.At(title, .5f, 1, 0, -120),
            UiKit.At(detail, .5f, .5f, 0, 20), UiKit.At(tap, .5f, 0, 0, 76));
        var pulse = tap.Add(new Animator());
        pulse.AddState("wait", Move.Fade(1, .4f, .9f, Eases.InOutSine).Then(Move.Fade(.4f, 1, .9f, Eases.InOutSine)).Repeat());
        pulse.Play("wait");
        return ui.Dialog(page, new CommonRewardDialog { animationContller = ui.DialogStates(page), dialogTitle = title, dialogText = detail, tapAnimation = tap });
    }

    public override void DoneStart()
    {
        base.DoneStart();
        tapAnimation.Active = true;
        World.FindService<ISystemSound>()?.Play(Fanfare);
        Run(this.WaitForTap(() => Root.CloseScene(closeTargetScene: this), TapSound));
    }

    public override void Dispose()
    {
        tapAnimation.Active = false;
        base.Dispose();
    }
}
