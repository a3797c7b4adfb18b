/*
 * Paints a sheet of small white shapes once per request to Surfaces and builds the particle
 * systems that use it. AddBeside is called by Make after a template has its own parts, and hangs
 * further objects under it for a few names, so that clones of the template carry them too. Pattern
 * picks a row of the sheet by the wind that its colour stands for, and Heat borrows the row of
 * flames. The row numbers in the painter and in Pattern must therefore agree.
 */
using SkiaSharp;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;
using Vortan.Look;
using Chance = Vortan.Engine.Drawing.Effects.Chance;

namespace Vortan.Game.Battle;

// Pictures in which a wind shows its pattern, pale and few.
public sealed partial class BattleEffects
{
    /// <summary>
    /// The sheet is square: 4 cells of 128 pixels make 512 a side. Cells also serves as the count
    /// of rows, so a fifth row would need more than a new arm in the painter.
    /// </summary>
    private const int Cells = 4,
        CellSize = 128;

    /// <summary>One row for flames, water, leaves and sparks each, with four different cells. White, for any colour.</summary>
    private static Texture Patterns =>
        Surfaces
            .Paint(
                "patterns of winds",
                Cells * CellSize,
                Cells * CellSize,
                default,
                0,
                static (p, _) =>
                {
                    // Nine shapes go into each of the 16 cells, 144 in all.
                    for (var row = 0; row < Cells; row++)
                    for (var column = 0; column < Cells; column++)
                    for (var i = 0; i < 9; i++)
                    {
                        // The cell number, 0 to 15, and the index within it name a draw. The step
                        // of 5 keeps shapes apart: shape 0 uses 0 to 2, shape 1 uses 5 to 7. A
                        // shape may have up to five draws before it runs into the next one's.
                        float Any(int what) => Chance.At(row * Cells + column, i * 5 + what);
                        // The margins hold the centres inside the cell. For draws between 0 and 1,
                        // x lies 16 to 112 and y 26 to 102 pixels into it, and size runs from .6
                        // to 1.3.
                        var (x, y, size) = (column * CellSize + 16 + 96 * Any(0), row * CellSize + 26 + 76 * Any(1), .6f + .7f * Any(2));
                        // The order of the arms is the order of the rows that Pattern asks for: 0
                        // for RED, 1 for BLU, 2 for GRN, 3 for the rest.
                        p.Fill(
                            row switch
                            {
                                0 => Blade(x, y, 9 * size, 24 * size),
                                1 => Shapes.Circle(x, y, 7 * size),
                                2 => Shapes.Kite(Shapes.Area(x - 11 * size, y - 8 * size, 22 * size, 16 * size), 14 * size, 1),
                                _ => Blade(x, y, 2.5f, 20 * size),
                            },
                            Tint.White,
                            .85f,
                            row == 0 ? .2f : .85f
                        );
                    }
                }
            )
            .Texture;

    /// <summary>
    /// A diamond around (x, y), twice half wide and twice high tall. A spark with half 2.5 is 5
    /// pixels wide and 40 tall at size 1.
    /// </summary>
    private static SKPath Blade(float x, float y, float half, float high) =>
        Shapes.Polygon(half / 2, new(x, y - high), new(x + half, y), new(x, y + high), new(x - half, y));

    /// <summary>Runs upwards in a pillar of light.</summary>
    private static ParticleSystem Pattern(Color color) =>
        new()
        {
            Burst = 7,
            MostParticles = 7,
            Duration = .05f,
            Life = new(.7f, .9f),
            // Its object looks up.
            Spread = 0,
            StartSpeed = new(0, 18),
            Drag = 3,
            StartSize = new(1.5f, 1.9f),
            Edge = Edge.Hard,
            Light = .5f,
            StartColor = Color.Lerp(color, Color.White, .6f).WithAlpha(.7f),
            ColorOverLife = vanishes,
            Sheet = SheetOf(
                WindOf(color) switch
                {
                    "RED" => 0,
                    "BLU" => 1,
                    "GRN" => 2,
                    _ => 3,
                }
            ),
        };

    /// <summary>The air above a fire.</summary>
    private static ParticleSystem Heat() =>
        new()
        {
            Clear = BeforeFace,
            Rate = 4,
            MostParticles = 5,
            Duration = 3,
            Loops = true,
            Life = new(.9f, 1.3f),
            Spread = .1f,
            StartSpeed = new(1, 1.6f),
            StartSize = new(1, 1.4f),
            Edge = Edge.Hard,
            StartColor = Color.Hex(0xFFE0B8, .22f),
            ColorOverLife = new(Color.White.WithAlpha(0), Color.White, Color.White.WithAlpha(0)),
            Sheet = SheetOf(0),
        };

    /// <summary>
    /// Row must lie between 0 and Cells - 1. The sheet is split into as many columns as rows.
    /// </summary>
    private static TextureSheet SheetOf(int row) => new(Patterns, Cells, Cells, row, Place: 0);

    /// <summary>Those parts of an effect that have an object of their own: it looks up, or grows.</summary>
    private void AddBeside(SceneObject template, string name, Color color)
    {
        // Make calls AddBeside again for "Air", but that name matches nothing here, so it goes one
        // level deep. Make must know "Air", since its result is used without a test for null.
        if (name == "Crater")
            Make("Air", color)!.SetParent(template);
        // Pattern has no spread, so its direction comes wholly from the object it sits on. That is
        // why it needs one that is turned upwards.
        if (name == "Pillar")
            Above([Pattern(color), new PSMatInitializer_PMapScroll { Speed = new(0, 1.6f) }]);
        // Wavering pictures cost too much without a graphics card.
        if (name == "Element_RED" && !SceneView.Of(template.World).IsSoftware)
            Above([
                Heat(),
                new PSMatInitializer_PMapScroll { Speed = new(0, .5f) },
                new DistortionParticleController
                {
                    curveScrollSpeedU = Curve.Constant(.3f),
                    curveScrollSpeedV = Curve.Constant(1.6f),
                    curveIntensity = Curve.Constant(.4f),
                },
            ]);

        // Puts the parts on a child, because a turn of the template itself would turn its other
        // parts along with it.
        void Above(Component[] parts)
        {
            var above = new SceneObject("above", template);
            above.Transform.LocalRotation = Turn.Degrees(-90, 0, 0);
            foreach (var part in parts)
                above.Add(part);
        }
    }
}
