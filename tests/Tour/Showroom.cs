using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Content.Stages;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle;
using Vortan.Look;
using Camera = Vortan.Engine.Drawing.Camera;

namespace Vortan.Tour;

/// <summary>Fighters, motions and stages as the game's own renderer shows them, without a battle around them.</summary>
public static class Showroom
{
    private static readonly Lazy<Fighter[]> people = new(() => [.. Roster.All.AsParallel().AsOrdered().Select(d => d.Build())]);

    public static IEnumerable<Stop> Stops =>
        [
            new("fighters", v => Show(v, LineUp)),
            new("fighters-second-side", v => Show(v, () => LineUp(1))),
            new("hero-forms", v => Show(v, HeroForms)),
            new("fighter-faces", v => Show(v, Faces)),
            .. Enumerable.Range(0, 2).Select(static half => new Stop($"fighter-moods-{half + 1}", v => Show(v, () => Moods(half * 12)))),
            new("fighter-poses", v => Show(v, Poses)),
            new("fighter-motions", v => Show(v, Strips)),
            new("fighter-blows", v => Show(v, PlainBlows)),
            new("hits", v => Show(v, Hits)),
            new("fighter-coats", v => Show(v, Coats)),
            new("fighter-coats-crouch", v => Show(v, () => FromThreeSides("ChangeIn", .45f), 90)),
            new("fighter-coats-lie", v => Show(v, () => FromThreeSides("Die", 1), 180)),
            new("fighter-sleeves", v => Show(v, Sleeves)),
            new(
                "fighter-coats-rush",
                v => Show(v, () => Rush(coats, "StrikeArts", [.12f, .28f, .33f, .38f], 25, new(-1.6f, 1.5f, -4.4f)), 129)
            ),
            new("fighter-coats-fly", v => Show(v, () => Rush(coats, "FinishDie", [.12f, .4f, .8f, 1.1f], -8, new(6f, 2.2f, 1.5f)), 129)),
            new(
                "fighter-hair-fly",
                v => Show(v, () => Rush(manes, "DamageBlow", [.1f, .25f, .4f, .6f, .8f], -4, new(-1f, 1.7f, -3.2f)), 129)
            ),
            new("fighter-hair-rises", v => Show(v, () => Rush(manes, "GetUp", [.1f, .2f, .3f, .4f, .6f], 0, new(-1f, 1.7f, -3.2f)), 129)),
            new("fighter-heads", v => Show(v, Heads)),
            new("fighter-shouts", v => Show(v, () => Heads([.. people.Value.Select(static one => (one, Expression.Shout))], 4, 6))),
            .. near.Select(m => new Stop($"near-{m.Motion}-{m.At}", v => Show(v, () => Near(m.Motion, m.At)))),
            .. ((string[])["Wren", "Maro", "Bram"]).Select(static name => new Stop($"hands-{name}", v => Show(v, () => Hands(name)))),
            .. Roster.All.SelectMany(static design =>
                (design.Name == "Wren" ? [0, 2, 3, 4] : (int[])[0]).Select(outfit => new Stop(
                    outfit > 0 ? $"behind-{design.Name}-{outfit}" : $"behind-{design.Name}",
                    v => Show(v, () => Behind(design, outfit), 240)
                ))
            ),
            new("bursts", v => Show(v, Bursts)),
            .. moments.Select(m => new Stop($"everybody-{m.Name}", v => Show(v, () => Everybody(m.Motion, m.At, 20), 180))),
            .. moments.Select(m => new Stop($"everybody-behind-{m.Name}", v => Show(v, () => Everybody(m.Motion, m.At, 200), 180))),
            .. StageDesign.All.Select(
                (stage, i) =>
                    new Stop(
                        $"stage-{stage.Id}-{stage.Name}",
                        v => Show(v, () => Duel(stage, people.Value[i * 2], people.Value[i * 2 + 1]))
                    )
            ),
            .. StageDesign.All.Select(static stage => new Stop($"around-{stage.Id}-{stage.Name}", v => Show(v, () => LookAround(stage)))),
        ];

    /// <summary>What a body and its clothes go through in a fight, as a share of each motion.</summary>
    private static readonly (string Name, string Motion, float At)[] moments =
    [
        ("guards", "Idle", .3f),
        ("runs", "Run", .99f),
        ("strikes", "Attack3", .45f),
        ("shoots", "AttackShot", .5f),
        ("begins", "UltimateOpening", .9f),
        ("ends", "Finale", .55f),
        ("is-hurt", "DamageHF", .4f),
        ("flies", "DamageBlow", .3f),
        ("falls", "Die", .4f),
        ("lies", "Die", 1),
        ("cheers", "DemoWin", .6f),
        ("greets", "HomeGreet", .5f),
        ("enters", "DemoStart", .14f),
        ("arrives", "DemoStart", .8f),
        ("crouches", "ChangeIn", .45f),
    ];

    /// <summary>Everything else is switched off while the objects of the scene are looked at.</summary>
    private static void Show(Visitor visitor, Action build, int frames = 60)
    {
        using var scope = visitor.Host.World.Enter();
        foreach (var old in visitor.Host.World.Scenes.Active.Roots.ToArray())
            old.Destroy();
        visitor.HideInterface();
        visitor.Frames(1);
        build();
        // Cloth needs a second to hang as it should; nobody has to watch.
        for (var i = 0; i < frames; i++)
            visitor.Host.World.Step(1 / 60f);
        visitor.Frames(1);
    }

    private static void LineUp() => LineUp(0);

    private static void LineUp(int side)
    {
        Look(new Vector3(0, 2.3f, 24), new Vector3(0, 2.0f, 0), 27);
        for (var i = 0; i < people.Value.Length; i++)
            Place(people.Value[i], new Vector3((i % 7 - 3) * 1.08f, 5.2f - i / 7 * 2.2f, 0), 20, "HomeIdle", side);
    }

    /// <summary>The hero in each form: from the front, from behind, as she fights, and in an outfit that the player has chosen.</summary>
    private static void HeroForms()
    {
        Look(new Vector3(0, 1.9f, 18), new Vector3(0, 1.75f, 0), 24);
        var forms = Roster.Forms.Prepend(Roster.Get("Wren")).Select(static design => design.Build()).ToArray();
        (float Turn, string Motion, int Palette)[] views =
        [
            (20, "HomeIdle", 0),
            (200, "HomeIdle", 0),
            (60, "Idle", 0),
            (20, "HomeIdle", 3),
        ];
        foreach (var (i, form) in forms.Index())
        foreach (var (k, view) in views.Index())
            Place(form, new Vector3((k - 1.5f) * 1.15f, 3.1f - i * 2.3f, 0), view.Turn, view.Motion, view.Palette);
    }

    /// <summary>All expressions of three people.</summary>
    private static void Faces()
    {
        var faces = Enum.GetValues<Expression>();
        Heads([.. Enumerable.Range(0, 3).SelectMany(i => faces.Select(face => (people.Value[i * 6], face)))], 4, 9);
    }

    /// <summary>What a fight does to the faces of twelve people, a row each.</summary>
    private static void Moods(int first)
    {
        Expression[] faces = [Expression.Calm, Expression.Fierce, Expression.Grit, Expression.Shout, Expression.Pain, Expression.Triumph];
        Heads([.. people.Value.Skip(first).Take(12).SelectMany(person => faces.Select(face => (person, face)))], faces.Length, 12);
    }

    /// <summary>Each head has a camera of its own in a cell of the picture.</summary>
    private static void Heads((Fighter Fighter, Expression Face)[] heads, int columns, int rows)
    {
        foreach (var (i, (fighter, face)) in heads.Index())
        {
            var figure = Place(fighter, new Vector3(i * 4, 0, 0), 12, null, 0);
            figure.Get<Animator>()!.Enabled = false;
            figure.Get<Figure>()!.Expression = face;
            var head = figure.FindDeep("g_C_Head")!.Transform.Position;
            Look(head + new Vector3(0, 0, 3), head, 11).Viewport = new Box(
                i % columns / (float)columns,
                1 - (i / columns + 1f) / rows,
                1f / columns,
                1f / rows
            );
        }
    }

    private static void Poses()
    {
        Look(new Vector3(0, 2.3f, 24), new Vector3(0, 2.0f, 0), 27);
        string[] motions =
        [
            "Idle",
            "Attack1",
            "Attack2",
            "Attack3",
            "StrikeArts",
            "AttackShot",
            "Charge",
            "AutoGuardSuccess",
            "DamageHF",
            "DamageBF",
            "DamageBlow",
            "DmgStatusFaint",
            "ChangeIn",
            "CoverIn",
            "MoveFront",
            "Run",
            "FrontStep",
            "LeftStep",
            "HomeGreet",
            "DemoWin",
            "DemoLose",
            "Die",
            "UltimateOpening",
            "GetUp",
        ];
        for (var i = 0; i < motions.Length; i++)
            Place(people.Value[i], new Vector3((i % 6 - 2.5f) * 1.08f, 4.6f - i / 6 * 2.35f, 0), 60, motions[i], 0, stopAt: .4f);
    }

    /// <summary>Eight moments of a motion in each row, by people of different tempers.</summary>
    private static void Strips()
    {
        Look(new Vector3(0, 2.3f, 24), new Vector3(0, 2.0f, 0), 27);
        (string Motion, string Person)[] rows =
        [
            ("Idle", "Wren"),
            ("MoveFront", "Sumac"),
            ("Attack1", "Bram"),
            ("Attack3", "Tovi"),
            ("DamageBlow", "Joss"),
            ("DemoWin", "Sela"),
        ];
        for (var i = 0; i < rows.Length * 8; i++)
            Place(
                people.Value.First(f => f.Design.Name == rows[i / 8].Person),
                new Vector3((i % 8 - 3.5f) * .80f, 5.4f - i / 8 * 1.60f, 0),
                62,
                rows[i / 8].Motion,
                0,
                stopAt: i % 8 / 7f * .999f
            ).Transform.LocalScale = new Vector3(.68f);
    }

    /// <summary>A row for each chain of plain blows: drawn back and landed.</summary>
    private static void PlainBlows()
    {
        Look(new Vector3(0, 2.3f, 24), new Vector3(0, 2.3f, 0), 20);
        foreach (var (row, name) in ((string[])["Wren", "Ione", "Sela", "Bram", "Cob"]).Index())
            for (var i = 0; i < 6; i++)
            {
                var fighter = people.Value.First(f => f.Design.Name == name);
                var motion = MotionLibrary.For(fighter.Design.Temper).First(m => m.Name == $"Attack{i / 2 + 1}");
                var at = motion.Blows.First() + (i % 2 == 0 ? -.07f : .01f);
                var place = new Vector3((i - 2.5f) * 1.35f, 4.9f - row * 1.62f, 0);
                var figure = Place(fighter, place, 62, motion.Name, 0, stopAt: at / motion.Length);
                figure.Transform.LocalScale = new Vector3(.68f);
                if (fighter.Design.IsArmed)
                    TakeInHand(figure, fighter.Model);
            }
    }

    private static void TakeInHand(SceneObject figure, FigureModel model)
    {
        var hand = new SceneObject("grip", figure.FindDeep("g_R_HandGUN")!).Transform;
        (hand.LocalPosition, hand.LocalRotation) = (model.Grip.Position, model.Grip.Rotation);
        var weapon = figure.FindDeep(nameof(FigurePart.Weapon))!.Get<SkinnedMeshRenderer>()!;
        weapon.Bones = [.. weapon.Bones.Select(_ => hand)];
    }

    /// <summary>A light and a heavy hit of each wind, twice each, and last those without a wind.</summary>
    private static void Hits()
    {
        (string Name, float At)[] moments = [("Hit_Light", .05f), ("Hit_Light", .14f), ("Hit_Heavy", .08f), ("Hit_Heavy", .22f)];
        var effects = new BattleEffects(new SceneObject("effects"), static () => 0);
        for (var i = 0; i < (elements.Length + 1) * moments.Length; i++)
        {
            var (row, column) = (i / moments.Length, i % moments.Length);
            var place = new Vector3(i * 40, 0, 0);
            Place(people.Value[row], place, 20, "DamageHF", 0, .3f);
            var color = row < elements.Length ? Color.Hex(Emblem.Attributes[elements[row]].Top) : Color.White;
            var shown = effects.Play(moments[column].Name, color, place + new Vector3(.1f, 1.2f, .2f), Quaternion.Identity)!;
            BattleEffects.Skip(shown, moments[column].At);
            Look(place + new Vector3(0, 1.3f, 5), place + new Vector3(.1f, 1.2f, 0), 20).Viewport = new Box(
                (float)column / moments.Length,
                1 - (row + 1f) / (elements.Length + 1),
                1f / moments.Length,
                1f / (elements.Length + 1)
            );
        }
    }

    /// <summary>Long coats from behind, as players see their own: in guard, walking, crouching, striking, struck and falling.</summary>
    private static void Coats()
    {
        Look(new Vector3(0, 2.3f, 24), new Vector3(0, 2.0f, 0), 27);
        string[] rows = ["Wren", "Sabeth", "Lull", "Kesh"];
        (string Motion, float At)[] moments =
        [
            ("Idle", .3f),
            ("MoveFront", .4f),
            ("Charge", .5f),
            ("Attack1", .4f),
            ("Attack3", .4f),
            ("DamageHF", .3f),
            ("Die", .4f),
        ];
        for (var i = 0; i < rows.Length * moments.Length; i++)
        {
            var (person, (motion, at)) = (rows[i / moments.Length], moments[i % moments.Length]);
            var place = new Vector3((i % moments.Length - 3) * .92f, 4.9f - i / moments.Length * 2.35f, 0);
            Place(people.Value.First(f => f.Design.Name == person), place, 160, motion, 0, at);
        }
    }

    private static readonly string[] coats = ["Maro", "Wren", "Kesh", "Alder"],
        manes = ["Maro", "Wren", "Ione", "Tovi", "Sela", "Neri", "Sabeth", "Lull"];

    /// <summary>Coats and hair of people who move fast, each in a cell of its own with an eye that flies along.</summary>
    private static void Rush(string[] rows, string motion, float[] seconds, float speed, Vector3 eye)
    {
        var columns = seconds.Length;
        for (var i = 0; i < rows.Length * columns; i++)
        {
            var fighter = people.Value.First(f => f.Design.Name == rows[i / columns]);
            var figure = Place(fighter, new Vector3(i * 30, 0, 0), 0, motion, 0, 0);
            var length = MotionLibrary.For(fighter.Design.Temper).First(m => m.Name == motion).Length;
            var at = seconds[i % columns];
            figure.Add(new Late(figure.Get<Animator>()!, at / length, 128 - (int)(at * 60), speed));
            var camera = Look(default, Vector3.UnitZ, 30);
            camera.Viewport = new Box((float)(i % columns) / columns, 1 - (i / columns + 1f) / rows.Length, 1f / columns, 1f / rows.Length);
            camera.Owner.SetParent(figure);
            camera.Transform.LocalPosition = eye;
            camera.Transform.LookAt(figure.Transform.Position + new Vector3(0, .9f, 0));
        }
    }

    /// <summary>Long coats, skirts and aprons about bent knees, from the front, the side and behind.</summary>
    private static void FromThreeSides(string motion, float at)
    {
        string[] rows = ["Maro", "Ione", "Neri", "Cob", "Alder", "Wren", "Hester", "Kesh"];
        float[] turns = [15, 100, 195];
        for (var i = 0; i < rows.Length * turns.Length; i++)
        {
            var place = new Vector3(i * 30, 0, 0);
            var figure = Place(people.Value.First(f => f.Design.Name == rows[i / 3]), place, turns[i % 3], motion, 0, 0);
            figure.Add(new Late(figure.Get<Animator>()!, at));
            var box = new Box(i % 3 / 3f, 1 - (i / 3 + 1) / 8f, 1 / 3f, 1 / 8f);
            Look(place + new Vector3(0, 1.1f, 6), place + new Vector3(0, .62f, 0), 15).Viewport = box;
        }
    }

    /// <summary>Wide sleeves about bent arms, from as near as entrances show them.</summary>
    private static void Sleeves()
    {
        string[] rows = ["Maro", "Ione", "Neri", "Alder"];
        (string Motion, float At)[] moments = [("HomeIdle", .3f), ("Idle", .3f), ("Charge", .5f)];
        for (var i = 0; i < rows.Length * moments.Length; i++)
        {
            var (person, (motion, at)) = (rows[i / moments.Length], moments[i % moments.Length]);
            var place = new Vector3(i * 4, 0, 0);
            var figure = Place(people.Value.First(f => f.Design.Name == person), place, 12, motion, 0, at);
            var chest = figure.FindDeep("b_C_Chest")!.Transform.Position with { X = place.X };
            var box = new Box(i % 3 / 3f, 1 - (i / 3 + 1) / 4f, 1 / 3f, 1 / 4f);
            Look(chest + new Vector3(0, 0, 5), chest, 14).Viewport = box;
        }
    }

    /// <summary>All in the same moment, with cloth that has come there by itself.</summary>
    private static void Everybody(string motion, float at, float yaw)
    {
        Look(new Vector3(0, 8.2f, 23.3f), new Vector3(0, 2.0f, 0), 27);
        for (var i = 0; i < people.Value.Length; i++)
        {
            var place = new Vector3((i % 5 - 2) * 1.28f, 5.3f - i / 5 * 2.1f, 0);
            var figure = Place(people.Value[i], place, yaw, motion, 0, 0);
            figure.Add(new Late(figure.Get<Animator>()!, at));
        }
    }

    /// <summary>Moves so late that the wanted moment is there when the picture is taken.</summary>
    private sealed class Late(Animator animator, float at, int start = 20, float speed = 0) : Component
    {
        private int frames;
        private float seconds;

        protected override void OnUpdate()
        {
            animator.Speed = animator.NormalizedTime() < at && frames++ >= start ? 1 : 0;
            if (speed < 0 || seconds < .26f)
                Transform.LocalPosition += new Vector3(0, 0, speed * animator.Speed / 60);
            seconds += animator.Speed / 60;
        }
    }

    private static readonly string[] elements = ["RED", "YEL", "PUR", "GRN", "BLU", "LGT", "DRK"];

    /// <summary>What fills the picture in great arts, in the colour of each element, before somebody who must stay to be seen.</summary>
    private static void Bursts()
    {
        (string Name, float At)[] kinds = [("BlastHuge", .08f), ("BlastHuge", .3f), ("Pillar", .2f)];
        var effects = new BattleEffects(new SceneObject("effects"), static () => 0);
        for (var i = 0; i < elements.Length * kinds.Length; i++)
        {
            var (row, column) = (i / kinds.Length, i % kinds.Length);
            var place = new Vector3(i * 40, 0, 0);
            Place(people.Value[row], place, 20, "Idle", 0, .3f);
            var color = Color.Hex(Emblem.Attributes[elements[row]].Top);
            var shown = effects.Play(
                kinds[column].Name,
                color,
                place + Vector3.UnitY * (kinds[column].Name == "Pillar" ? 0 : 1),
                Quaternion.Identity
            )!;
            BattleEffects.Skip(shown, kinds[column].At);
            Look(place + new Vector3(0, 1.3f, 7), place + new Vector3(0, 1, 0), 44).Viewport = new Box(
                (float)column / kinds.Length,
                1 - (row + 1f) / elements.Length,
                1f / kinds.Length,
                1f / elements.Length
            );
        }
    }

    /// <summary>Who is who, at the size that a party's page shows.</summary>
    private static void Heads()
    {
        for (var i = 0; i < people.Value.Length; i++)
        {
            var figure = Place(people.Value[i], new Vector3(i * 4, 0, 0), 12, null, 0);
            figure.Get<Animator>()!.Enabled = false;
            var head = figure.FindDeep("g_C_Head")!.Transform.Position;
            Look(head + new Vector3(0, 0, 3), head, 9).Viewport = new Box(i % 5 * .2f, 1 - (i / 5 + 1) / 7f, .2f, 1 / 7f);
        }
    }

    /// <summary>Somebody as his own player sees him through a whole fight: from behind and from half behind, four in a row.</summary>
    private static void Behind(FighterDesign design, int outfit)
    {
        (string Motion, float At)[] seen =
        [
            ("Idle", .3f),
            ("Attack1", .45f),
            ("Attack2", .45f),
            ("Attack3", .45f),
            ("StrikeArts", .8f),
            ("SpecialArts", .6f),
            ("UltimateOpening", .9f),
            ("Charge", .5f),
            ("LeftStep", .5f),
            ("DamageHF", .4f),
            ("DamageBlow", .3f),
            ("Die", .4f),
        ];
        const int Columns = 4;
        var rows = seen.Length * 2 / Columns;
        var fighter = (outfit > 0 ? design.In(new(outfit, HeroLook.Usual)) : design).Build();
        for (var i = 0; i < seen.Length * 2; i++)
        {
            var (motion, at) = seen[i / 2];
            var place = new Vector3(i * 30, 0, 0);
            var turn = (i % 4) switch
            {
                1 => 222,
                3 => 138,
                _ => 180,
            };
            var figure = Place(fighter, place, turn, motion, 0, 0);
            figure.Add(new Late(figure.Get<Animator>()!, at));
            Look(place + new Vector3(0, 2.2f, 6), place + new Vector3(0, .92f, 0), 17.5f).Viewport = new Box(
                i % Columns / (float)Columns,
                1 - (i / Columns + 1f) / rows,
                1f / Columns,
                1f / rows
            );
        }
    }

    /// <summary>Faces, collars, shoulders and hands, as near as stories and arrivals show them.</summary>
    private static readonly (string Motion, float At)[] near =
    [
        ("HomeIdle", .3f),
        ("HomeGreet", .5f),
        ("HomeCheer", .5f),
        ("DemoWin", .6f),
        ("DemoWin", .9f),
        ("Arrived", .5f),
        ("HomeTalk", .5f),
        ("Grow", .5f),
        ("Portrait", 0),
        ("TalkHappy", .5f),
        ("TalkHurt", .5f),
    ];

    /// <summary>Anybody in any moment, as near as wanted, three in a row.</summary>
    /// <param name="cells">"Wren,DemoWin,.6,30,-.1,9;...": who, motion and share of it, turn, metres above the middle of the head (=.1: above the ground), degrees that are seen; 1 = in the second colours, -1 = torn; metres to the right of the head; metres by which one looks down.</param>
    public static Stop Closer(string cells) => new("closer", v => Show(v, () => Closer(cells.Split(';')), 360));

    private static void Closer(string[] cells)
    {
        var columns = Math.Min(cells.Length, 3);
        var rows = (cells.Length + columns - 1) / columns;
        // Whoever is alone has ground under him, and a shadow.
        if (cells.Length == 1)
            StageDesign.All[0].ToModel().Build();
        foreach (var (i, cell) in cells.Index())
        {
            if (cell.Split(',') is not [var name, var motion, .. var numbers])
                throw new ArgumentException(cell);
            var isAbsolute = numbers[2].StartsWith('=');
            var (at, turn, up, field) = (
                float.Parse(numbers[0]),
                float.Parse(numbers[1]),
                float.Parse(numbers[2].TrimStart('=')),
                float.Parse(numbers[3])
            );
            var side = numbers.Length > 4 ? int.Parse(numbers[4]) : 0;
            // "Wren/2" wears the second outfit.
            var fighter = name.Split('/') is [var who, var outfit]
                ? Roster.Get(who).In(new(int.Parse(outfit), HeroLook.Usual)).Build()
                : people.Value.FirstOrDefault(f => f.Design.Name == name) ?? Roster.Get(name).Build();
            var figure = Place(fighter, new Vector3(i * 8, 0, 0), turn, motion, side, 0);
            figure.Add(new Late(figure.Get<Animator>()!, at));
            var aside = numbers.Length > 5 ? float.Parse(numbers[5]) : 0;
            var middle = figure.FindDeep("g_C_Head")!.Transform.Position with { X = i * 8 } + new Vector3(aside, up, 0);
            if (isAbsolute)
                middle.Y = up;
            var above = numbers.Length > 6 ? float.Parse(numbers[6]) : 0;
            Look(middle + new Vector3(0, above, 6), middle, field).Viewport = new Box(
                i % columns / (float)columns,
                1 - (i / columns + 1f) / rows,
                1f / columns,
                1f / rows
            );
        }
    }

    /// <summary>Open, flat, resting, half closed and a fist: from the back, from the thumb's side and from the palm.</summary>
    private static void Hands(string name)
    {
        const int Columns = 3;
        float[] grips = [.06f, .26f, .4f, .55f, 1];
        var fighter = people.Value.First(f => f.Design.Name == name);
        for (var i = 0; i < grips.Length * Columns; i++)
        {
            var pose = PoseLibrary.Stand;
            pose = pose with
            {
                LeftArm = pose.LeftArm with { Fist = new(.5f, -.1f, .8f), Palm = -Vector3.UnitY, Grip = grips[i / Columns] },
            };
            var figure = fighter.Model.Build();
            figure.Transform.LocalPosition = new Vector3(i * 8, 0, 0);
            var clip = MotionBaker.Bake(new Motion("Hand", [new(0, pose, default), new(1, pose, default)]), fighter.Rig);
            figure.Add(new Animator()).AddState(clip.Name, clip).Play(clip.Name);

            var way = (i % 3) switch
            {
                0 => Vector3.UnitY,
                1 => Vector3.UnitZ,
                _ => -Vector3.UnitY,
            };
            var camera = Look(default, Vector3.UnitZ, 5.4f);
            camera.Owner.SetParent(figure.FindDeep("b_L_Hand")!);
            camera.Transform.LocalPosition = new Vector3(.10f, 0, .01f) + way * 3;
            camera.Transform.LocalRotation = FighterBuilder.TurnTo(Vector3.UnitX, -way);
            camera.Viewport = new Box(i % Columns / (float)Columns, 1 - (i / Columns + 1f) / grips.Length, 1f / Columns, 1f / grips.Length);
        }
    }

    private static void Near(string motion, float at)
    {
        foreach (var (i, fighter) in people.Value.Index())
        {
            var figure = Place(fighter, new Vector3(i * 6, 0, 0), 12, motion, 0, at);
            var head = figure.FindDeep("g_C_Head")!.Transform.Position - new Vector3(0, .2f, 0);
            Look(head + new Vector3(0, 0, 5), head, 13).Viewport = new Box(i % 5 * .2f, 1 - (i / 5 + 1) / 7f, .2f, 1 / 7f);
        }
    }

    private static void Duel(StageDesign stage, Fighter left, Fighter right)
    {
        stage.ToModel().Build();
        Look(new Vector3(.4f, 1.25f, 6.4f), new Vector3(0, 1.25f, 0), 42);
        Place(left, new Vector3(-.85f, 0, .2f), 78, "Idle", 0);
        Place(right, new Vector3(.85f, 0, -.4f), -78, "Idle", 1);
    }

    /// <summary>What stands behind an opponent, whichever way a fight turns: four directions beside each other.</summary>
    private static void LookAround(StageDesign stage)
    {
        var people = stage.ToModel().Build().Get<Spectators>()!;
        new SceneObject("fans").Add(new Fans(people));
        for (var i = 0; i < 4; i++)
        {
            var way = Vector3.Transform(-Vector3.UnitZ, Turn.Degrees(0, i * 90, 0));
            Look(-way * 5 + new Vector3(0, 1.9f, 0), way * 5 + new Vector3(0, 1.4f, 0), 44).Viewport = new Box(
                i % 2 * .5f,
                i / 2 * .5f,
                .5f,
                .5f
            );
        }
    }

    private sealed class Fans(Spectators people) : Component
    {
        protected override void OnUpdate() => people.Cheer(1);
    }

    private static SceneObject Torn(FigureModel model)
    {
        var root = model.BuildBody(null, model.Palettes[0], isBroken: true);
        for (var part = FigurePart.Face; part <= FigurePart.Weapon; part++)
            model.BuildPart(part, root, model.Palettes[0]);
        root.Add(new Figure());
        return root;
    }

    private static Camera Look(Vector3 from, Vector3 at, float fieldOfView)
    {
        var camera = new SceneObject("Camera").Add(new Camera { FieldOfView = fieldOfView, Background = Color.Hex(0xA8B8E8) });
        camera.Transform.LocalPosition = from;
        camera.Transform.LookAt(at);
        return camera;
    }

    private static SceneObject Place(Fighter fighter, Vector3 position, float yaw, string? motion, int side, float? stopAt = null)
    {
        var figure = side < 0 ? Torn(fighter.Model) : fighter.Model.Build(side: side);
        figure.Transform.LocalPosition = position;
        figure.Transform.LocalRotation = Turn.Degrees(0, yaw, 0);
        var animator = figure.Add(new Animator());
        var clip = MotionBaker.Bake(MotionLibrary.For(fighter.Design.Temper).First(m => m.Name == (motion ?? "Portrait")), fighter.Rig);
        animator.AddState(clip.Name, clip).Play(clip.Name, normalizedTime: stopAt ?? 0);
        if (stopAt != null)
            animator.Speed = 0;
        return figure;
    }
}
