using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>
/// The one place for sentences over a fight: below the bars, where the camera keeps both fighters' heads away from what is to be read. They
/// come one after another, what matters most first. Figures leap from the fighters instead, see <see cref="FightWords"/>.
/// </summary>
public sealed class FightLine : Component
{
    private const int Width = 760,
        Height = 68,
        TwoLines = 116,
        Edge = 20;

    /// <summary>Units from the upper edge: below the counts of hits.</summary>
    private const float Top = 396;
    private const float SignSize = 54,
        Side = 34,
        Comes = .1f,
        Leaves = .2f;

    private readonly Notices notices = new();
    private readonly Image slat,
        sign;
    private readonly Text words;
    private Notice? shown;
    private float age,
        lives;

    private FightLine(Image slat, Image sign, Text words) => (this.slat, this.sign, this.words) = (slat, sign, words);

    /// <summary>Something greater is being said or shown.</summary>
    public Func<bool>? IsTaken { private get; set; }

    public static FightLine Build(UiKit ui)
    {
        var words = ui.Label("", new TextStyle(38, 800) { LineHeight = 1.25f }, Tint.White, Width, Align.Center);
        words.Overflow = Overflow.Wrap;
        var sign = ui.Picture(BattleLooks.Wind(1), SignSize, SignSize);
        var slat = ui.Surface(GroundOf(Height), Width, Height, UiKit.At(sign, 0, .5f, Side + SignSize / 2), UiKit.At(words, .5f, .5f));
        slat.Owner.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false });
        return slat.Owner.Add(new FightLine(slat, sign, words));
    }

    /// <summary>A sentence stands there that is longer than a call.</summary>
    public bool IsRead => shown is { Weight: not Notice.Kind.Event } && age < lives;

    public void Say(Notice notice) => notices.Add(notice, World.Clock.Time);

    protected override void OnUpdate()
    {
        var isTaken = IsTaken?.Invoke() == true;
        if (notices.Next(World.Clock.Time, isTaken) is { } notice)
            Write(notice);
        if (isTaken || shown?.IsOver() == true)
            age = MathF.Max(age, lives - Leaves);
        age += World.Clock.Delta;
        Owner.Get<CanvasGroup>()!.Alpha = Math.Clamp(MathF.Min(age / Comes, (lives - age) / Leaves), 0, 1);
    }

    private void Write(Notice notice)
    {
        var before = notice.Sign == null ? 0 : SignSize + 10;
        var room = Width - 2 * Side - before;
        (words.Content, words.Color, sign.Enabled) = (notice.Text, Color.Hex(notice.Color), notice.Sign != null);
        if (notice.Sign != null)
            sign.Sprite = notice.Sign;
        // As wide as it has to be, so that it hides no more of who fights behind it.
        var isLong = words.PreferredSize.X > room;
        var width = isLong ? Width : words.PreferredSize.X + 2 * Side + before;
        // Names in it may need a third line.
        var height = isLong ? Math.Max(TwoLines, (int)words.PreferredHeight(room) + Edge) : Height;
        slat.Sprite = GroundOf(height);
        slat.Owner.Rect.SizeDelta = new(width, height);
        UiKit.At(slat, .5f, 1, 0, -Top - height / 2f);
        words.Owner.Rect.SizeDelta = new(width - 2 * Side - before + 2, height);
        words.Owner.Rect.AnchoredPosition = new(before / 2, 0);
        (shown, age, lives) = (notice, 0, notice.Seconds);
    }

    private static Sprite GroundOf(int height) =>
        height == Height
            ? Surfaces.Slat("fight line", Height, (Tint.Night600, Tint.Night900), alpha: .88f, edge: .5f)
            : Surfaces.Slat("fight line", height, (Tint.Night600, Tint.Night900), alpha: .88f, edge: .5f, radius: .12f);
}
