using Vortan.Engine.Drawing;
using Vortan.Game.Results;

namespace Vortan.Game.Venue;

/// <summary>After a fight at an event: who has won.</summary>
public sealed class ConventionResultPlayerName : SingletonBehaviour<ConventionResultPlayerName>
{
    public required CanvasGroup canvasGroup { get; init; }
    public required Text nameText { get; init; }

    public void SetText(string _text) => nameText.Content = _text;

    /// <param name="invisible">True shows it, in spite of the name.</param>
    public void SetInvisible(bool invisible) => (canvasGroup.BlocksTouches, canvasGroup.Alpha) = (invisible, invisible ? 1 : 0);
}

/// <summary>Lets the next visitor begin.</summary>
public sealed class ConventionResultEndButton : SingletonBehaviour<ConventionResultEndButton>
{
    public required CanvasGroup canvasGroup { get; init; }
    public required ButtonExpansion battleStartButton { get; init; }
    public bool isConventionResultEnd { get; private set; }

    protected override void OnCreate()
    {
        base.OnCreate();
        battleStartButton.onClick += OnButtonTouch;
    }

    /// <summary>The screen may be used again for the next fight.</summary>
    protected override void OnEnable() => isConventionResultEnd = false;

    public void OnButtonTouch()
    {
        isConventionResultEnd = true;
        SetInvisible(false);
    }

    /// <param name="invisible">True shows it, in spite of the name.</param>
    public void SetInvisible(bool invisible) => (canvasGroup.BlocksTouches, canvasGroup.Alpha) = (invisible, invisible ? 1 : 0);
}

/// <summary>The last picture of the ring stays with the winner's name until the button is touched.</summary>
public sealed record VenueResult(Image Ground, ConventionResultPlayerName Winner, ConventionResultEndButton End)
{
    public static VenueResult Make(UiKit ui)
    {
        var ground = ui.Backdrop(Grounds.Indoors);
        ground.Enabled = false;
        var name = ui.BigWord("", UiKit.WordLook.Gold, size: 130);
        var button = ui.Button(Texts.Com.VenueNext, width: 640, height: 132);
        var (winner, end) = (
            UiKit.At(ui.Node("winner", 1080, 300, name), .5f, .5f, 0, 200),
            UiKit.At(ui.Node("end", 640, 132, button), .5f, 0, 0, 260)
        );
        return new VenueResult(
            ground,
            winner.Add(new ConventionResultPlayerName { canvasGroup = Hidden(winner), nameText = name }),
            end.Add(new ConventionResultEndButton { canvasGroup = Hidden(end), battleStartButton = button })
        );

        static CanvasGroup Hidden(SceneObject part) => part.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false });
    }

    public IEnumerator Show(SceneRoot root, string winner)
    {
        root.State<LastFrame>().Show(Ground);
        Ground.Enabled = true;
        Winner.SetText(winner);
        Winner.SetInvisible(true);
        End.SetInvisible(true);
        while (!End.isConventionResultEnd)
            yield return null;
    }
}
