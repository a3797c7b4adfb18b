using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Scenario.Graphics;
using Vortan.Scenario.Sheets;

namespace Vortan.Game.Scenario;

/// <summary>
/// Somebody's face in a band across the whole screen, for a moment that matters. The texture sheet says whose ("Id"), in which mood
/// ("FaceNo"), and the "Color" of the band.
/// </summary>
public sealed class AdvGraphicObjectCutin : GraphicObject
{
    private const float Height = 560,
        Edge = 14,
        Wider = 2400,
        FaceSize = 1080,
        RushTime = .5f;
    private const int RushLength = 1200;

    private SceneObject band = null!;
    private Image ground = null!;
    private FigureView face = null!;

    /// <summary>Others who look out of the same band, each before a colour of his own.</summary>
    private readonly List<(Image Ground, FigureView Face)> others = [];

    /// <summary>How many stand beside each other; all when 0.</summary>
    public int Columns
    {
        get;
        set
        {
            field = value;
            Arrange();
        }
    }

    /// <summary>The room of each. At first they share the width of the screen.</summary>
    public float CellWidth
    {
        get => field > 0 ? field : FaceSize / Math.Max(1, Columns > 0 ? Columns : others.Count + 1);
        set
        {
            field = value;
            Arrange();
        }
    }
    public float Spacing
    {
        get;
        set
        {
            field = value;
            Arrange();
        }
    }

    protected override void AddGraphicComponentOnInit()
    {
        var ui = new UiKit(World);
        Owner.Rect.Stretch();
        ground = ui.Picture(Ground, Wider, Height);
        // What flies by is long enough to begin again unseen.
        var rush = ui.Picture(Rush, 2 * Wider, Height, ImageType.Tiled);
        var wind = rush.Owner.Add(new Animator());
        wind.AddState("blow", Move.Slide(default, new(RushLength, 0), RushTime, Eases.Linear).Repeat());
        wind.Play("blow");
        face = ui.Figure(FaceSize, Height);
        face.Camera.Mask &= ~(1u << StageModel.Layer);
        band = ui.Node("band", Wider, Height, ground, rush, face);
        band.Add(new RectMask());
        var (upper, lower) = (ui.Surface(Surfaces.White((int)Edge), Wider, Edge), ui.Surface(Surfaces.White((int)Edge), Wider, Edge));
        foreach (
            var part in new[] { band, UiKit.At(upper.Owner, .5f, .5f, 0, Height / 2), UiKit.At(lower.Owner, .5f, .5f, 0, -Height / 2) }
        )
        {
            part.SetParent(Owner, keepWorld: false);
            part.Rect.AnchoredPosition += new Vector2(0, 130);
        }
    }

    protected override void ChangeResourceOnDraw(ScenarioRow graphic, float fadeTime)
    {
        ground.Color = graphic.Color("Color", "#FFFFFF");
        Fill(face, graphic);
    }

    /// <summary>Gives a place of the band to somebody.</summary>
    public void SetImage(int index, ScenarioRow graphic, float scale = 1)
    {
        for (var ui = new UiKit(World); others.Count < index; )
        {
            var (back, figure) = (ui.Picture(Ground, CellWidth, Height), ui.Figure(CellWidth, Height));
            figure.Camera.Mask &= ~(1u << StageModel.Layer);
            foreach (var part in new[] { back.Owner, figure.Owner })
                part.SetParent(band, keepWorld: false);
            others.Add((back, figure));
        }
        (index == 0 ? ground : others[index - 1].Ground).Color = graphic.Color("Color", "#FFFFFF");
        Fill(index == 0 ? face : others[index - 1].Face, graphic, scale);
        Arrange();
    }

    private void Arrange()
    {
        if (others.Count == 0)
            return;
        var (columns, step) = (Columns > 0 ? Math.Min(Columns, others.Count + 1) : others.Count + 1, CellWidth + Spacing);
        var rows = (others.Count + columns) / columns;
        foreach (var (index, (back, figure)) in others.Prepend((ground, face)).Index())
        {
            var place = new Vector2((index % columns - (columns - 1) / 2f) * step, ((rows - 1) / 2f - index / columns) * Height / rows);
            figure.Owner.Rect.SizeDelta = new(CellWidth, Height / rows);
            figure.Owner.Rect.AnchoredPosition = place;
            if (index == 0)
                continue;
            (back.Owner.Rect.SizeDelta, back.Owner.Rect.AnchoredPosition) = (figure.Owner.Rect.SizeDelta, place);
        }
    }

    private void Fill(FigureView face, ScenarioRow graphic, float scale = 1)
    {
        Run(Steps());

        System.Collections.IEnumerator Steps()
        {
            yield return face.Show(graphic.Int("Id"), "Idle", 12);
            if (face.Animator is not { } body || body.Owner.FindDeep("b_C_Head") is not { } head)
                yield break;
            body.Get<Figure>()?.Mood = (Expression)graphic.Int("FaceNo", 0);
            // One frame later the head is where the motion holds it.
            yield return null;
            var place = head.Transform.Position - body.Transform.Position + new Vector3(0, .09f, 0);
            face.Look(place + new Vector3(0, 0, 2.6f), place, 12.5f / Math.Max(.1f, scale));
        }
    }

    /// <summary>The band opens like an eye while the face comes in with the wind, and closes again.</summary>
    public Routine PlayAnimation(bool isIn, float time)
    {
        var (from, to) = isIn ? (0f, 1f) : (1f, 0f);
        return Tween.Run(
            this,
            time,
            t =>
            {
                var share = float.Lerp(from, to, t);
                band.Rect.Height = Height * share;
                if (others.Count == 0)
                    face.Owner.Rect.AnchoredPosition = new((share - 1) * 420, 0);
            },
            isIn ? Eases.OutCubic : Eases.InCubic
        );
    }

    private static Sprite Ground =>
        Surfaces.Paint(
            "cutin ground",
            8,
            (int)Height,
            default,
            0,
            static (p, box) => p.Box(box.Left, box.Top, box.Width, box.Height, (0xFFFFFF, 0xA898CC))
        );

    private static Sprite Rush =>
        Surfaces.Paint(
            "cutin rush",
            RushLength,
            (int)Height,
            default,
            0,
            static (p, box) =>
            {
                var random = new Random(5);
                for (var i = 0; i < 40; i++)
                {
                    var (x, y, length, thick) = (
                        random.NextSingle() * RushLength,
                        random.NextSingle() * Height,
                        160 + random.NextSingle() * 520,
                        3 + random.NextSingle() * 13
                    );
                    // The end of one length is the beginning of the next.
                    foreach (var shift in new[] { 0, -RushLength })
                    {
                        using var streak = Shapes.Slat(Shapes.Area(x + shift, y, length, thick), 2);
                        p.Fill(streak, Tint.White, .12f + random.NextSingle() * .3f);
                    }
                }
            }
        );
}
