/*
 * Builds tour stops that empty the world, set fighters, stages or effects out in it and let them
 * settle. The stops go through Show, which destroys the old scene roots, runs one build method,
 * lets frames pass and then throws the first error that was logged meanwhile. The build methods
 * share Place, which puts a posed fighter into the scene, Look, which adds a camera, and Cell,
 * which gives that camera its part of the screen. Where figures stand alone in their cells, they
 * are set far apart in one world instead of being built in worlds of their own.
 */
using System.Globalization;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Content.Stages;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle;
using Vortan.Game.Debug;
using Vortan.Look;
using Camera = Vortan.Engine.Drawing.Camera;

namespace Vortan.Tour;

/// <summary>Fighters, stages and effects as the game draws them, in a world that holds nothing else.</summary>
internal static class Showroom
{
    public static IEnumerable<Stop> Stops =>
        [
            new("fighters", static v => Show(v, LineUp)),
            new("hero-forms", static v => Show(v, HeroForms)),
            new("hits", static v => Show(v, Hits)),
            new("ailments", static v => Show(v, Ailments)),
            new("filters", static v => Show(v, () => Filters(v.Host.World))),
            .. StageDesign.All.Select(static stage => new Stop($"stage-{stage.Name}", v => Show(v, () => LookAround(stage)))),
        ];

    /// <param name="cells">"Wren,DemoWin,.6,30,-.1,9;…", three in a row; <c>--help</c> explains them.</param>
    public static Stop Closer(string cells) => new("closer", v => Show(v, () => Closer(cells.Split(';')), frames: 360));

    /// <param name="frames">Cloth needs a second to hang as it should.</param>
    private static void Show(Visitor visitor, Action build, int frames = 60)
    {
        // The build methods make scene objects without naming a world, so it has to stay entered
        // until the last frame has passed.
        using var _ = visitor.Host.World.Enter();
        // The roots are copied first, because destroying one may change the list that the loop
        // walks through.
        foreach (var old in visitor.Host.World.Scenes.Active.Roots.ToArray())
            old.Destroy();
        // Comes before Listen is attached, so an error logged while the old objects go does not
        // fail the new stop.
        visitor.Frames(1);
        // A broken shader is only logged, and another one takes its place.
        string? error = null;
        // Keeps the first error alone and does not throw from inside the logging call; the stop
        // runs to its end and reports it there.
        void Listen(LogLevel level, string text)
        {
            if (level == LogLevel.Error)
                error ??= text;
        }
        Log.Written += Listen;
        try
        {
            build();
            for (var i = 0; i < frames; i++)
                visitor.Pass();
            visitor.Frames(1);
        }
        finally
        {
            // The handler belongs to a static event and would outlive the stop, so it is taken off
            // even when building fails.
            Log.Written -= Listen;
        }
        if (error != null)
            throw new InvalidOperationException(error);
    }

    private static void LineUp()
    {
        Look(new Vector3(0, 2.3f, 24), new Vector3(0, 2.0f, 0), 27);
        // Designs are built in parallel, but AsOrdered keeps the roster's order and ToArray
        // finishes them before any is placed. Seven stand in a row: number 9 has column 9 % 7 - 3
        // = -1, so x is -1.08, and row 9 / 7 = 1, so y is 5.2 - 2.2 = 3.
        foreach (var (i, fighter) in Roster.All.AsParallel().AsOrdered().Select(static design => design.Build()).ToArray().Index())
            Place(fighter, new Vector3((i % 7 - 3) * 1.08f, 5.2f - i / 7 * 2.2f, 0), 20, "HomeIdle");
    }

    /// <summary>The hero in each form: from the front, from behind, as she fights, and in an outfit that the player has chosen.</summary>
    private static void HeroForms()
    {
        Look(new Vector3(0, 1.9f, 18), new Vector3(0, 1.75f, 0), 24);
        (float Turn, string Motion, int Outfit)[] views = [(20, "HomeIdle", 0), (200, "HomeIdle", 0), (60, "Idle", 0), (20, "HomeIdle", 3)];
        // The usual hero is put before her forms and takes the top row. Each form is built once
        // and placed four times; subtracting 1.5 centres the four views, at x from -1.725 to
        // 1.725.
        foreach (var (i, form) in Roster.Forms.Prepend(Roster.Get("Wren")).Select(static design => design.Build()).Index())
        foreach (var (k, view) in views.Index())
            Place(form, new Vector3((k - 1.5f) * 1.15f, 3.1f - i * 2.3f, 0), view.Turn, view.Motion, view.Outfit);
    }

    /// <summary>A light and a heavy hit of each wind, in two moments, and last those without a wind.</summary>
    private static void Hits()
    {
        string?[] winds = ["RED", "YEL", "PUR", "GRN", "BLU", "LGT", "DRK", null];
        (string Name, float At)[] moments = [("Hit_Light", .05f), ("Hit_Light", .14f), ("Hit_Heavy", .08f), ("Hit_Heavy", .22f)];
        var (effects, fighter) = (new BattleEffects(new SceneObject("effects"), static () => 0), Roster.Get("Wren").Build());
        foreach (var (row, wind) in winds.Index())
        foreach (var (column, (name, at)) in moments.Index())
        {
            // Forty units between neighbours keep them out of each other's narrow view. Row 2,
            // column 1 stands at (2 * 4 + 1) * 40 = 360.
            var place = new Vector3((row * moments.Length + column) * 40, 0, 0);
            // Stopping the animator before a frame has passed holds the body in the pose it starts
            // with.
            Place(fighter, place, 20, "DamageHF").Get<Animator>()!.Speed = 0;
            // The last row has no wind to look up, so it takes white.
            var color = wind != null ? Color.Hex(Emblem.Attributes[wind].Top) : Color.White;
            var shown = effects.Play(name, color, place + new Vector3(.1f, 1.2f, .2f), Quaternion.Identity)!;
            BattleEffects.Skip(shown, at);
            Look(place + new Vector3(0, 1.3f, 5), place + new Vector3(.1f, 1.2f, 0), 20).Viewport = Cell(
                column,
                moments.Length,
                row,
                winds.Length
            );
        }
    }

    /// <summary>The mark of each ailment on the body.</summary>
    private static void Ailments()
    {
        // Room for eight marks. A ninth would get row 2, and Cell would put it at 1 - 3 / 2 = -.5,
        // below the screen.
        const int Columns = 4,
            Rows = 2;
        var (effects, fighter) = (new BattleEffects(new SceneObject("effects"), static () => 0), Roster.Get("Wren").Build());
        foreach (var (i, look) in AilmentLook.All.Index())
        {
            var place = new Vector3(i * 40, 0, 0);
            Place(fighter, place, 20, "DmgStatusFaint");
            // An ailment without a mark still gets its figure and its cell, so the places of the
            // others do not shift.
            if (look.Mark != null)
                BattleEffects.Skip(
                    effects.Play(look.Mark, Color.White, place + new Vector3(0, 1.2f + look.Height, 0), Quaternion.Identity)!,
                    .6f
                );
            Look(place + new Vector3(0, 1.1f, 5), place + new Vector3(0, 1.1f, 0), 26).Viewport = Cell(
                i % Columns,
                Columns,
                i / Columns,
                Rows
            );
        }
    }

    /// <summary>One fight, seen by a camera for each filter.</summary>
    private static void Filters(World world)
    {
        const int Columns = 2;
        var (fight, filters) = (new TestFight(world, "Sela", "Dax"), WidgetGallery.Filters);
        // The fight's own camera would draw over the cells.
        fight.Camera.Enabled = false;
        // The last one shows a ghost of the other fighter.
        var rows = (filters.Length + Columns) / Columns;
        // Runs one step past the filters, for the ghost. Five filters give (5 + 2) / 2 = 3 rows
        // with all six cells used; four give 3 rows too, with one cell left empty.
        for (var i = 0; i <= filters.Length; i++)
        {
            var camera = fight.AddCamera(Cell(i % Columns, Columns, i / Columns, rows));
            if (i < filters.Length)
            {
                // Make may give null, and then this cell shows the fight without a filter.
                if (filters[i].Make() is { } filter)
                    camera.Owner.Add(filter);
                continue;
            }
            // Draws into the ghost's target and not onto the screen, so its box is the whole of
            // that target and no cell.
            var watcher = fight.AddCamera(new Box(0, 0, 1, 1));
            (watcher.Depth, watcher.Target, watcher.Mask) = (-5, new RenderTarget("ghost", 540, 480), 1u << 5);
            camera.Owner.Add(WidgetGallery.Ghost(watcher, fight.Defender.Owner, TestFight.Bone(fight.Defender, "b_C_Chest")));
        }
    }

    /// <summary>What is behind an opponent when a fight turns: four directions, with cheering people.</summary>
    private static void LookAround(StageDesign stage)
    {
        // The stage has to have spectators: Fans calls them at each update without asking.
        var people = stage.ToModel().Build().Get<Spectators>()!;
        new SceneObject("fans").Add(new Fans(people));
        for (var i = 0; i < 4; i++)
        {
            // The camera stands five units behind the middle and looks through it. For i = 0 the
            // way is (0, 0, -1), so it stands at z = 5 and looks at z = -5.
            var way = Vector3.Transform(-Vector3.UnitZ, Turn.Degrees(0, i * 90, 0));
            Look(-way * 5 + new Vector3(0, 1.9f, 0), way * 5 + new Vector3(0, 1.4f, 0), 44).Viewport = Cell(i % 2, 2, i / 2, 2);
        }
    }

    private sealed class Fans(Spectators people) : Component
    {
        protected override void OnUpdate() => people.Cheer(1);
    }

    /// <summary>
    /// Reads a cell as name, motion, moment, turn, height and field of view, and after these, if
    /// given, outfit, shift to the side and rise of the camera.
    /// </summary>
    private static void Closer(string[] cells)
    {
        // Split gives at least one cell, so columns is not 0. Five cells make 3 columns and (5 +
        // 2) / 3 = 2 rows.
        var columns = Math.Min(cells.Length, 3);
        var rows = (cells.Length + columns - 1) / columns;
        // One fighter alone has ground under their feet, and a shadow.
        if (cells.Length == 1)
            StageDesign.All[0].ToModel().Build();
        foreach (var (i, cell) in cells.Index())
        {
            if (cell.Split(',') is not [var name, var motion, var at, var turn, var height, var field, .. var more])
                throw new FormatException($"A cell needs a name, a motion and four numbers: {cell}");
            // The invariant culture reads ".6" the same on every machine; a decimal comma would
            // clash with the commas between the values.
            float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
            float Further(int index) => index < more.Length ? Number(more[index]) : 0;

            // "Wren/3" puts the design itself into outfit 3, unlike the optional outfit number,
            // which goes to Place. A name without exactly one slash is looked up whole.
            var design = name.Split('/') is [var who, var outfit]
                ? Roster.Get(who).In(new(int.Parse(outfit), HeroLook.Usual))
                : Roster.Get(name);
            var figure = Place(design.Build(), new Vector3(i * 8, 0, 0), Number(turn), motion, (int)Further(0));
            figure.Add(new Halt(figure.Get<Animator>()!, Number(at)));
            // Read once, before the motion runs, so the camera does not follow the head. X comes
            // from the cell: cell 2 with a shift of .1 looks at 16.1.
            var middle = figure.FindDeep("g_C_Head")!.Transform.Position with { X = i * 8 + Further(1) };
            // "=1.2" aims at exactly 1.2, while "-.1" aims a little below the head.
            middle.Y = height is ['=', .. var aboveGround] ? Number(aboveGround) : middle.Y + Number(height);
            // The rise lifts only the camera, not the point it looks at, so it looks down on the
            // figure.
            Look(middle + new Vector3(0, Further(2), 6), middle, Number(field)).Viewport = Cell(i % columns, columns, i / columns, rows);
        }
    }

    /// <summary>Plays a motion up to a moment, after a while in its first pose, so that cloth moves as it does in the game.</summary>
    private sealed class Halt(Animator animator, float at) : Component
    {
        private const int Start = 20;
        private int frames;

        /// <summary>
        /// The count goes up only while the moment is still ahead. The first 20 updates see 0 to 19
        /// and hold the pose, the 21st starts the motion. It stops at the first update that finds
        /// the moment reached, so it can overshoot by a frame; a moment of 0 does not start it at
        /// all.
        /// </summary>
        protected override void OnUpdate() => animator.Speed = animator.NormalizedTime() < at && frames++ >= Start ? 1 : 0;
    }

    /// <summary>
    /// Row 0 is at the top, where the box's y is greatest. Column 1 of 4 in row 0 of 2 gives x .25,
    /// y .5, width .25 and height .5.
    /// </summary>
    private static Box Cell(int column, int columns, int row, int rows) =>
        new((float)column / columns, 1 - (row + 1f) / rows, 1f / columns, 1f / rows);

    private static Camera Look(Vector3 from, Vector3 at, float fieldOfView)
    {
        var camera = new SceneObject("Camera").Add(new Camera { FieldOfView = fieldOfView, Background = Color.Hex(0xA8B8E8) });
        // The position is set before LookAt, because the direction depends on where the camera
        // stands.
        camera.Transform.LocalPosition = from;
        camera.Transform.LookAt(at);
        return camera;
    }

    /// <param name="outfit">1 for the second colours, -1 for torn clothes.</param>
    private static SceneObject Place(Fighter fighter, Vector3 position, float turn, string motion, int outfit = 0)
    {
        var figure = outfit < 0 ? Torn(fighter.Model) : fighter.Model.Build(side: outfit);
        figure.Transform.LocalPosition = position;
        figure.Transform.LocalRotation = Turn.Degrees(0, turn, 0);
        // Motions are looked up by the fighter's temper, so one name can mean different movements.
        // First throws when that temper has no motion of this name.
        var clip = MotionBaker.Bake(MotionLibrary.For(fighter.Design.Temper).First(m => m.Name == motion), fighter.Rig);
        figure.Add(new Animator()).AddState(clip.Name, clip).Play(clip.Name);
        return figure;
    }

    private static SceneObject Torn(FigureModel model)
    {
        var root = model.BuildBody(null, model.Palettes[0], isBroken: true);
        // Walks the enum's numbers, so the parts from Face to Weapon have to stay next to each
        // other in FigurePart.
        for (var part = FigurePart.Face; part <= FigurePart.Weapon; part++)
            model.BuildPart(part, root, model.Palettes[0]);
        root.Add(new Figure());
        return root;
    }
}
