using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>A few words or a figure that rise over a fighter, one after the other: the name of an effect, or health lost or regained.</summary>
public sealed class PopUps : Component
{
    public sealed record Entry(string Text, uint Color, Sprite? Icon = null);

    private const int Pool = 4,
        Height = 76,
        FigureHeight = 56,
        IconSize = 56,
        Gap = 10;

    /// <summary>Units of the picture from its middle. A head beyond them has its pop-ups at the top.</summary>
    private const float Highest = 460,
        AboveHead = 70;

    private sealed record Word(SceneObject Root, Image Plate, Image Icon, Text Text, Animator Rising);

    private readonly BattleRing ring;
    private readonly TeamManager team;
    private readonly Vector2? place;
    private readonly bool hasPlate;
    private readonly float pause;
    private readonly Word[] words = new Word[Pool];
    private readonly Queue<Entry> queue = [];
    private float delay;

    private PopUps(BattleRing ring, TeamManager team, Vector2? place, float pause, bool hasPlate) =>
        (this.ring, this.team, this.place, this.pause, this.hasPlate) = (ring, team, place, pause, hasPlate);

    /// <param name="place">From the picture's middle; without one they follow the fighter's head.</param>
    /// <param name="pause">Seconds between two of them.</param>
    public static PopUps Build(UiKit ui, BattleRing ring, TeamManager team, float pause, bool hasPlate, Vector2? place = null)
    {
        var root = ui.Node("pop-ups");
        var all = root.Add(new PopUps(ring, team, place, pause, hasPlate));
        for (var i = 0; i < Pool; i++)
        {
            var text = ui.Label("", new TextStyle(hasPlate ? 40 : 72, 900) { Lean = .14f, Outline = 6 }, width: 560, align: Align.Center);
            text.Overflow = Overflow.Fit;
            var plate = ui.Surface(Surfaces.Slat("pop-up", Height, (Tint.Night600, Tint.Night900), alpha: .85f, edge: .5f), 100, Height);
            plate.Enabled = hasPlate;
            var icon = ui.Picture(Surfaces.Icon("star", IconSize), IconSize, IconSize);
            var word = ui.Node("pop-up", 560, Height, UiKit.At(plate, .5f, .5f), UiKit.At(icon, .5f, .5f), UiKit.At(text, .5f, .5f));
            word.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false });
            word.SetParent(root);
            // Seconds. Names of effects take longer to read than numbers, and a plate rises far enough for the next one. A number is gone
            // before slow poison or recovery brings the next one; numbers that come together stand one below the other.
            var rises = hasPlate ? 1.8f : .95f;
            if (!hasPlate)
                word.Rect.AnchoredPosition = new(0, -i * FigureHeight);
            var rising = word.Add(new Animator { DeltaTime = all.Delta });
            rising.AddState(
                "rise",
                (
                    hasPlate
                        ? Move.Slide(default, new(0, Height * rises / pause), rises, Eases.Linear)
                        : Move.Slide(new(0, -20), default, rises, Eases.OutCubic)
                ).With(Move.Fade(0, 1, .1f).Then(Move.Hold(rises - .35f)).Then(Move.Fade(1, 0, .25f)))
            );
            all.words[i] = new(word, plate, icon, text, rising);
        }
        return all;
    }

    /// <summary>They rest with the display.</summary>
    private float Delta() => CutIn.Delta(team.battle, World);

    private bool IsIdle => queue.Count == 0 && Array.TrueForAll(words, static word => word.Rising.IsOver());

    public void Add(Entry entry)
    {
        if (entry.Text == "")
            return;
        if (IsIdle)
            delay = 0;
        queue.Enqueue(entry);
    }

    protected override void OnLateUpdate()
    {
        if (IsIdle)
            return;
        Owner.Rect.AnchoredPosition = place ?? AboveFighter();
        delay -= Delta();
        if (delay > 0 || queue.Count == 0 || Array.Find(words, static word => word.Rising.IsOver()) is not { } free)
            return;
        delay = pause;
        Show(free, queue.Dequeue());
    }

    private static void Show(Word word, Entry entry)
    {
        (word.Text.Content, word.Text.Color) = (entry.Text, Color.Hex(entry.Color));
        float length = MathF.Min(word.Text.PreferredSize.X, word.Text.Owner.Rect.Width),
            before = entry.Icon == null ? 0 : IconSize + Gap;
        if (word.Icon.Enabled = entry.Icon != null)
            word.Icon.Sprite = entry.Icon!;
        word.Icon.Owner.Rect.AnchoredPosition = new(-(length + before + Gap) / 2, 0);
        word.Plate.Owner.Rect.SizeDelta = new(length + before + 60, Height);
        word.Plate.Owner.Rect.AnchoredPosition = new(-before / 2, 0);
        word.Root.SiblingIndex = Pool - 1;
        word.Rising.Play("rise");
    }

    private Vector2 AboveFighter()
    {
        var half = Owner.Parent!.Rect.Size / 2;
        var seen = ring.ViewOf(team) is { } view ? ring.Camera.Place(view.Crown) : default;
        var (x, y) = ((seen.X * 2 - 1) * half.X, (seen.Y * 2 - 1) * half.Y + AboveHead);
        // Nothing leaves the picture. A head below its middle has its pop-ups at the top: figures above it, plates in the middle.
        // Plates stay clear of the sail with an ability's name, which lies below the middle.
        var most = MathF.Max(0, half.X - 280);
        var (isAhead, isLow) = (seen.Z > 0, y <= (hasPlate ? Height / 2 : 0));
        // Plates begin above the figures.
        var (start, top) = hasPlate ? (y + Height, Highest) : (y, Highest - Height);
        return new(isAhead && !(isLow && hasPlate) ? Math.Clamp(x, -most, most) : 0, isAhead && !isLow ? MathF.Min(start, top) : top);
    }

    // After the camera has moved.
    public override int Stage => Engine.Stage.Cameras + 1;
}
