namespace Vortan.Game.Shell;

/// <summary>The parts that every dialog has: <c>new BunDialog(frame) { buttons = [no, yes] }</c></summary>
/// <param name="Light">Shines behind something that the player has won.</param>
public sealed record BoxFrame(AnimationContller Animation, SceneObject Box, Text Title, SceneObject[] Parts, SunFlash? Light = null);

/// <summary>A dialog that is as high as its parts need, and sets them below each other.</summary>
public abstract class BoxDialog : DialogBase
{
    private const float Band = 132,
        Margin = 40,
        Highest = 1640;

    private readonly BoxFrame frame;
    private int? mark;

    protected BoxDialog(BoxFrame frame)
    {
        this.frame = frame;
        animationContller = frame.Animation;
        dialogTitle = frame.Title;
    }

    protected string Title
    {
        set => frame.Title.Content = value;
    }

    protected SceneObject Box => frame.Box;

    /// <summary>Asks for what the dialog needs, before it is seen.</summary>
    protected virtual IEnumerator Load()
    {
        yield break;
    }

    protected virtual void Show() { }

    /// <summary>Closes the dialog; what follows happens when it has gone.</summary>
    protected void Close(Action? then = null)
    {
        if (!isSceneEnable)
            return;
        onButtonFinish = then;
        Root.CloseScene(closeTargetScene: this);
    }

    /// <summary>Measures the height again after the things of a list have changed. Other changes need no call.</summary>
    protected void Fit()
    {
        var hasTitle = frame.Title.Content != "";
        frame.Title.Owner.Parent!.Active = hasTitle;
        var top = Margin + (hasTitle ? Band : 0);
        var end = PartColumn.Arrange(frame.Parts, top, Highest - Margin, Margin * .8f);
        if (PartColumn.Spare(frame.Parts) is > 0 and var spare)
            end = PartColumn.Arrange(frame.Parts, top, Highest - Margin - spare, Margin * .8f);
        SetHeight(end + Margin);
        mark = PartColumn.Mark(frame.Parts);
    }

    /// <summary>Opens in the middle. From then on its upper edge stays where it is, with the tabs that were touched.</summary>
    private void SetHeight(float height)
    {
        var box = frame.Box.Rect;
        var top = sceneState == SceneState.Done ? height / 2 : box.AnchoredPosition.Y + box.Height / 2;
        box.Height = height;
        box.AnchoredPosition = new(box.AnchoredPosition.X, Math.Max(top - height / 2, (height - Highest) / 2));
    }

    /// <summary>Whatever a slider or an answer changes in a part, the box keeps all of it inside.</summary>
    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        if (mark is { } former && former != PartColumn.Mark(frame.Parts))
            Fit();
    }

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            yield return Load();
            // A list makes its cells when it is first shown, before its height is known.
            PartColumn.GiveRoom(frame.Parts, Highest);
            Show();
            Fit();
            base.BeforeLoad(loadEvent);
        }
    }

    public override void FadeinStart()
    {
        base.FadeinStart();
        frame.Light?.PlayStart();
    }
}

public static class BoxDialogs
{
    public const float Width = 940,
        Inner = 840;

    /// <summary>A dialog of parts below each other, each at most <see cref="Inner"/> wide. Its buttons are the last part.</summary>
    public static SceneObject Box(this UiKit ui, Phrase title, Func<BoxFrame, BoxDialog> create, params ReadOnlySpan<Element> parts)
    {
        var (box, heading) = ui.DialogBox(Width, 600, parts);
        return Frame(ui, title, create, parts, box, heading);
    }

    /// <summary>The same for something that the player has won: light and a great word instead of a box. Write in white.</summary>
    public static SceneObject Prize(this UiKit ui, Phrase title, Func<BoxFrame, BoxDialog> create, params ReadOnlySpan<Element> parts)
    {
        var (stage, heading, light) = ui.PrizeStage(Width, 600, parts);
        return Frame(ui, title, create, parts, stage, heading, light);
    }

    private static SceneObject Frame(
        UiKit ui,
        Phrase title,
        Func<BoxFrame, BoxDialog> create,
        ReadOnlySpan<Element> parts,
        SceneObject box,
        Text heading,
        SunFlash? light = null
    )
    {
        if (heading is TextExpansion words)
            words.Show(title);
        else
            heading.Content = title;
        var places = new SceneObject[parts.Length];
        for (var i = 0; i < parts.Length; i++)
            places[i] = parts[i].Object;
        return ui.Dialog(box, create(new BoxFrame(ui.DialogStates(box), box, heading, places, light)));
    }

    /// <summary>On the night below the box, where it takes no room from the parts.</summary>
    public static TapHint TapHint(this BoxFrame frame, UiKit ui, Phrase words)
    {
        var tap = ui.TapHint(words);
        UiKit.At(tap, .5f, 0, 0, -56).Owner.SetParent(frame.Box);
        return tap;
    }

    /// <summary>The way out at the left, what the dialog is for at the right.</summary>
    public static SceneObject Answers(this UiKit ui, ButtonExpansion no, ButtonExpansion yes) => ui.Row(36, no, yes);

    public static ButtonExpansion CancelButton(this UiKit ui, Phrase? words = null)
    {
        var cancel = ui.Button(words ?? Texts.Com.Cancel, ButtonLook.Night, 400, 112);
        if (cancel.seType != ButtonExpansion.SeType.Close)
            cancel.seType = ButtonExpansion.SeType.Cancel;
        return cancel;
    }
}
