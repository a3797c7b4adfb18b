using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Scenario;

/// <summary>A new event's picture sails in on a line of flags, stays for a moment, and sails on.</summary>
public sealed class StoryDemoEventNotice : Component
{
    private const float Width = 1016, Height = 326, loopTime = 2.4f, Way = 1300;

    public required Animator animator { get; init; }
    public required Image storyImage { get; init; }

    public static StoryDemoEventNotice Make(UiKit ui)
    {
        var picture = ui.Node("story", Width, Height).Add(new Image { CoversArea = true });
        picture.Owner.Add(new ImageMask { MaskTexture = Surfaces.Paint("notice mask", (int)Width, (int)Height, default, 0, static (p, box) =>
        {
            using var kite = Shapes.Kite(box, 44);
            p.Fill(kite, Tint.White);
        }).Texture });
        var edge = ui.Picture(Surfaces.Paint("notice edge", (int)Width, (int)Height, default, 30, static (p, box) =>
        {
            using var kite = Shapes.Kite(box, 44);
            p.Edge(kite, 8, Tint.Lime);
        }));
        var words = ui.Label(Texts.Com.NewEvent, new TextStyle(58, 900) { Lean = .2f }, Tint.Ink, align: Align.Center);
        var tag = ui.Surface(Surfaces.Slat("notice tag", 104, (Tint.LimeHigh, Tint.Lime), shadow: .4f), words.Owner.Rect.Width + 130, 104, words);
        var root = ui.Node("event notice", Width, Height + 120, UiKit.At(picture, .5f, 0, 0, Height / 2), UiKit.At(edge, .5f, 0, 0, Height / 2), UiKit.At(tag, .5f, 1, 0, -70));
        var animator = root.Add(new Animator());
        animator.AddState("StoryD_NewEvent_In", Move.Slide(new(-Way, 0), default, .4f, Eases.OutCubic));
        animator.AddState("StoryD_NewEvent_Loop", Move.Slide(default, new(0, 10), 1.2f, Eases.InOutSine).Then(Move.Slide(new(0, 10), default, 1.2f, Eases.InOutSine)).Repeat());
        animator.AddState("StoryD_NewEvent_Out", Move.Slide(default, new(Way, 0), .35f, Eases.InCubic));
        root.Active = false;
        return root.Add(new StoryDemoEventNotice { animator = animator, storyImage = picture });
    }

    public void SetStoryImage(Sprite? sprite) => (storyImage.Sprite, storyImage.Enabled) = (sprite, sprite != null);

    public IEnumerator Play()
    {
        Owner.Active = true;
        yield return State("StoryD_NewEvent_In");
        animator.Play("StoryD_NewEvent_Loop");
        yield return Wait.Seconds(loopTime);
        yield return State("StoryD_NewEvent_Out");
        Owner.Active = false;
    }

    private IEnumerator State(string name)
    {
        animator.Play(name);
        while (!animator.IsOver()) yield return null;
    }
}
