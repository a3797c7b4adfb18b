/*
 * Builds the paper panel for spoken lines and keeps it in step with the current page. Make
 * assembles the parts once; after that SetSpeaker sets the name, the colours and the face, and
 * Show sets the text and the waiting sign. SetWaitIcon only stores a flag, which the next Show
 * reads. Faces are kept by character number and at most one is visible. The frame behind a face is
 * checked again in OnUpdate, because a face may become ready after SetSpeaker has returned.
 */
using Vortan.Data.Characters;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Scenario.Play;

namespace Vortan.Game.Scenario;

/// <summary>Where people's words appear: paper, a name in the colour of its owner's wind, and a mark when there is more to read.</summary>
public sealed class MessageWindow : Component
{
    public const float Width = 1012,
        Height = 276;
    /// <summary>
    /// FaceSize includes the edge on both sides, so the face inside is 196 - 2 * 8 = 180 wide and
    /// high.
    /// </summary>
    private const int NameHeight = 76,
        FaceSize = 196,
        FaceEdge = 8;
    private const float Margin = 52;

    /// <summary>All speakers so far, by their number.</summary>
    private readonly Dictionary<int, FaceView> faces = [];
    /// <summary>
    /// Null for narration and for a page whose character has no number; ShowFrame then hides the
    /// face plate.
    /// </summary>
    private FaceView? speaker;
    private bool isLast;

    public required Text body { get; init; }
    public required Text nameText { get; init; }
    public required Image namePlate { get; init; }

    /// <summary>Behind the speaker's face.</summary>
    public required Image facePlate { get; init; }
    public required Image next { get; init; }
    public required Image end { get; init; }

    /// <param name="frame">Other than the usual paper.</param>
    public static MessageWindow Make(UiKit ui, string windowName, Engine.Drawing.Sprite? frame = null)
    {
        var look = new TextStyle(42, 600) { LineHeight = 1.42f, Emoji = StoryDemoAssets.Emoji };
        // Margin counts on both sides, which leaves 1012 - 2 * 52 = 908 for a line before it
        // wraps.
        var body = ui.Label("", look, frame == null ? Tint.Text : 0x3B2A78, Width - 2 * Margin, height: Height - 112);
        (body.Overflow, body.VerticalAlign) = (Overflow.Wrap, 0);
        var name = ui.Label("", new TextStyle(40, 900) { Lean = .14f, Emoji = StoryDemoAssets.Emoji }, width: 400, align: Align.Center);
        var plate = ui.Surface(Plate(null), 320, NameHeight, name);
        var face = ui.Surface(FacePlate(null), FaceSize, FaceSize);
        var (next, end) = (ui.Icon("down", 44, Tint.LimeText), ui.Icon("check", 44, Tint.LimeText));
        // Both signs get the same place, which works because Show enables one of them at most.
        var paper = ui.Surface(
            frame ?? Surfaces.Paper(44),
            Width,
            Height,
            UiKit.TopLeft(body, Margin, 70),
            UiKit.At(next, 1, 0, -56, 50),
            UiKit.At(end, 1, 0, -56, 50),
            UiKit.TopLeft(face, 44, -NameHeight / 2f - FaceSize + 8),
            UiKit.TopLeft(plate, 30, -NameHeight / 2f - 4)
        );
        paper.Owner.Name = windowName;
        foreach (var sign in new[] { next, end })
        {
            var bob = sign.Owner.Add(new Animator());
            // The second slide ends where the first began, so the repeat has no jump; one round
            // takes .9 seconds.
            bob.AddState(
                "wait",
                Move.Slide(new(0, 5), new(0, -5), .45f, Eases.InOutSine)
                    .Then(Move.Slide(new(0, -5), new(0, 5), .45f, Eases.InOutSine))
                    .Repeat()
            );
            bob.Play("wait");
        }
        return paper.Owner.Add(
            new MessageWindow
            {
                body = body,
                nameText = name,
                namePlate = plate,
                facePlate = face,
                next = next,
                end = end,
            }
        );
    }

    /// <summary>
    /// Answers from the signs and not from a page, so it tells the state of the last Show,
    /// including its isBlocked.
    /// </summary>
    public bool IsWaitIcon => next.Enabled || end.Enabled;

    /// <summary>Another sign stands at the last words of a scene.</summary>
    public void SetWaitIcon(bool isLastPage) => isLast = isLastPage;

    /// <summary>A new speaker with a face. Narration has neither.</summary>
    /// <param name="heroForm">The form of the player's own fighter.</param>
    public void SetSpeaker(ScenarioPage page, int? heroForm)
    {
        // The name lies inside the plate, so an empty name hides both.
        namePlate.Owner.Active = page.NameText != "";
        nameText.Content = page.NameText;
        // The number -1 stands for no character. It leads to a hidden face below, and a character
        // without a master entry likewise gets -1 as its attribute.
        var id = page.Character?.Int("CharaId", -1) ?? -1;
        var wind = Emblem.Attribute(OriginalMasterCharacter.Get_property_master(id)?.character_attribute_id ?? -1).Name;
        namePlate.Sprite = Plate(wind);
        facePlate.Sprite = FacePlate(wind);
        UpdateCharacterFace(id, (Expression)(page.Character?.Int("FaceNo", 0) ?? 0), heroForm);
        // Measured only after the new name is in the label. A name 200 wide gives a plate of 200 +
        // 76 * 1.5 = 314.
        var width = nameText.PreferredSize.X + NameHeight * 1.5f;
        // Widen runs as part of the argument, so the plate has its new width before it is placed
        // at its corner again.
        UiKit.TopLeft(namePlate.Owner.Rect.Width == width ? namePlate : Widen(width), 30, -NameHeight / 2f - 4);
    }

    private void UpdateCharacterFace(int who, Expression mood, int? heroForm)
    {
        facePlate.Owner.Active = who >= 0;
        // A face is made the first time its character speaks and is reused afterwards, so a
        // returning speaker needs no second one.
        if (who >= 0 && !faces.ContainsKey(who))
        {
            var face = faces[who] = FaceView.Make(new UiKit(World), FaceSize - 2 * FaceEdge, FaceSize - 2 * FaceEdge);
            face.Owner.SetParent(facePlate.Owner);
        }
        // Negative numbers are not stored, so narration finds null here and the loop below
        // switches off all faces.
        speaker = faces.GetValueOrDefault(who);
        foreach (var face in faces.Values)
            face.Owner.Active = face == speaker;
        // Called for a speaker who stays as well, since the expression can change from page to
        // page.
        speaker?.Show(who, mood, form: heroForm);
        // Done at once, so that the frame of the former speaker does not stay until the next
        // update.
        ShowFrame();
    }

    protected override void OnUpdate() => ShowFrame();

    /// <summary>The frame comes with its face, which may still be loading.</summary>
    private void ShowFrame() => facePlate.Enabled = speaker is { IsPlaced: true };

    public void Show(ScenarioPage page, bool isBlocked)
    {
        (body.Content, body.VisibleEnd) = (page.Text, page.VisibleEnd);
        // A page that waits while something blocks it shows no sign; IsWaitIcon is then false too.
        var isWaiting = page.Status == PageStatus.Waiting && !isBlocked;
        (next.Enabled, end.Enabled) = (isWaiting && !isLast, isWaiting && isLast);
    }

    /// <summary>
    /// Returns the plate so that SetSpeaker can use the call as one branch of an expression.
    /// </summary>
    private Image Widen(float width)
    {
        namePlate.Owner.Rect.Width = width;
        return namePlate;
    }

    private static Engine.Drawing.Sprite FacePlate(string? wind)
    {
        var color = Emblem.GroundOf(wind);
        return Surfaces.Paint(
            $"speaker face {wind}",
            FaceSize,
            FaceSize,
            default,
            0,
            (p, box) =>
            {
                using var kite = Shapes.Kite(box, 12);
                p.Fill(kite, color);
                p.Edge(kite, FaceEdge, Tint.White);
            }
        );
    }

    /// <summary>In the colour of the speaker's wind; violet for people without one.</summary>
    private static Engine.Drawing.Sprite Plate(string? wind)
    {
        var color = Emblem.GroundOf(wind);
        return Surfaces.Slat(
            $"speaker {wind}",
            NameHeight,
            (Tint.Mix(color.Top, color.Bottom, .45f), color.Bottom),
            edge: .8f,
            shadow: .4f
        );
    }
}
