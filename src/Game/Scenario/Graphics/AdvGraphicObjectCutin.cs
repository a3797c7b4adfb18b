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
    private const float Height = 560, Edge = 14, Wider = 2400, FaceSize = 1080, RushTime = .5f;
    private const int RushLength = 1200;

    private SceneObject band = null!;
    private Image ground = null!;
    private FigureView face = null!;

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
        face.Camera.Mask &= ~(1u << StoryDemoStageCamera.StageLayer);
        band = ui.Node("band", Wider, Height, ground, rush, face);
        band.Add(new RectMask());
        var (upper, lower) = (ui.Surface(Surfaces.White((int)Edge), Wider, Edge), ui.Surface(Surfaces.White((int)Edge), Wider, Edge));
        foreach (var part in new[] { band, UiKit.At(upper.Owner, .5f, .5f, 0, Height / 2), UiKit.At(lower.Owner, .5f, .5f, 0, -Height / 2) })
        {
            part.SetParent(Owner, keepWorld: false);
            part.Rect.AnchoredPosition += new Vector2(0, 130);
        }
    }

    protected override void ChangeResourceOnDraw(ScenarioRow graphic, float fadeTime)
    {
        ground.Color = graphic.Color("Color", "#FFFFFF");
        Run(Steps());

        System.Collections.IEnumerator Steps()
        {
            yield return face.Show(graphic.Int("Id"), "Idle", 12);
            if (face.Animator is not { } body || body.Owner.FindDeep("b_C_Head") is not { } head) yield break;
            body.Get<Figure>()?.Mood = (Expression)graphic.Int("FaceNo", 0);
            // One frame later the head is where the motion holds it.
            yield return null;
            var place = head.Transform.Position - body.Transform.Position + new Vector3(0, .09f, 0);
            face.Look(place + new Vector3(0, 0, 2.6f), place, 12.5f);
        }
    }

    /// <summary>The band opens like an eye while the face comes in with the wind, and closes again.</summary>
    public Routine PlayAnimation(bool isIn, float time)
    {
        var (from, to) = isIn ? (0f, 1f) : (1f, 0f);
        return Tween.Run(this, time, t =>
        {
            var share = float.Lerp(from, to, t);
            band.Rect.Height = Height * share;
            face.Owner.Rect.AnchoredPosition = new((share - 1) * 420, 0);
        }, isIn ? Eases.OutCubic : Eases.InCubic);
    }

    private static Sprite Ground => Surfaces.Paint("cutin ground", 8, (int)Height, default, 0, static (p, box) => p.Box(box.Left, box.Top, box.Width, box.Height, (0xFFFFFF, 0xA898CC)));

    private static Sprite Rush => Surfaces.Paint("cutin rush", RushLength, (int)Height, default, 0, static (p, box) =>
    {
        var random = new Random(5);
        for (var i = 0; i < 40; i++)
        {
            var (x, y, length, thick) = (random.NextSingle() * RushLength, random.NextSingle() * Height, 160 + random.NextSingle() * 520, 3 + random.NextSingle() * 13);
            // The end of one length is the beginning of the next.
            foreach (var shift in new[] { 0, -RushLength })
            {
                using var streak = Shapes.Slat(Shapes.Area(x + shift, y, length, thick), 2);
                p.Fill(streak, Tint.White, .12f + random.NextSingle() * .3f);
            }
        }
    });
}
