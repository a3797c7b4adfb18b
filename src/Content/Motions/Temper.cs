using Vortan.Content.Finales;
using Vortan.Engine.Drawing;
using static Vortan.Content.Motions.AttackPoses;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Motions;

/// <summary>A way of fighting and of standing around: what makes two people move differently.</summary>
public sealed record Temper
{
    public required string Name { get; init; }
    public required Pose Guard { get; init; }

    public required Blows Blows { get; init; }

    /// <summary>The last blow of the strike arts.</summary>
    public required (Pose WindUp, Pose Blow) Finish { get; init; }
    public Stance Stance { get; init; } = new(Feet.OnRight, Arms.LeftOnHip, Gaze.Ahead, Breath.Even, Fidget.LooksAround);
    public Pose Greeting { get; init; } = Wave;
    public Pose Triumph { get; init; } = Victory;
    public Pose TriumphAgain { get; init; } = Cheer;

    /// <summary>The pose while the wind gathers and the fighter grows.</summary>
    public Pose Growing { get; init; } = HandOnHeart;
    public Entrance Entrance { get; init; } = Entrances.Punctual;

    /// <summary>The pose of the fighter's own picture; the arrival pose by default.</summary>
    public Pose Picture
    {
        get => field ?? Entrance.Look;
        init;
    }
    public Pose Shot { get; init; } = EnergyShot;

    /// <summary>The face with which power is gathered: what the camera sees closest.</summary>
    public Expression Resolve { get; init; } = Expression.Grit;

    /// <summary>How special arts end. Each fighter has one; giants and straw men share the plainest.</summary>
    public Finale Finale { get; init; } = new Quake();

    /// <summary>The end of the ultimate art. Without one, the usual end at its largest.</summary>
    public Finale? Climax { get; init; }
    internal IEnumerable<Finale> Finales => Climax == null ? [Finale] : [Finale, Climax];

    /// <summary>How special arts begin.</summary>
    public Opening Special { get; init; } = Openings.Fists;
    public Opening Ultimate { get; init; } = Openings.Eyes;

    /// <summary>What the fighter does after a defeat, besides rubbing the head.</summary>
    public Ending[] Endings { get; init; } = [Ending.SeesStars, Ending.OnKnees, Ending.Laughs];

    /// <summary>While waiting in a fight.</summary>
    public Breath Breath { get; init; } = new(1.3f);

    /// <summary>Factor on the time of wind-ups and recoveries; blows themselves are equally fast for all.</summary>
    public float Weight { get; init; } = 1;

    /// <summary>Boxes by the book.</summary>
    public static readonly Temper Steady = new()
    {
        Name = "Steady",
        Guard = PoseLibrary.Guard,
        Blows = Blows.Fists,
        Finish = (UppercutWindUp, Uppercut),
    };

    /// <summary>Slow to start, hard to stop.</summary>
    public static readonly Temper Heavy = new()
    {
        Name = "Heavy",
        Guard = GuardHeavy,
        Blows = Blows.Heavy,
        Finish = (HammerWindUp, Hammer),
        Entrance = Entrances.Rock,
        Endings = [Ending.SeesStars, Ending.OnKnees, Ending.SpinsRound],
        Stance = new(Feet.Wide, Arms.OnHips, Gaze.Ahead, Breath.Deep, Fidget.RollsShoulders),
        Growing = FistInPalm,
        Breath = new(1.9f, .8f, 1.5f),
        Weight = 1.3f,
    };

    /// <summary>Side on, open hands, no step too many.</summary>
    public static readonly Temper Elegant = new()
    {
        Name = "Elegant",
        Guard = GuardElegant,
        Blows = Blows.Hands,
        Finish = (KickWindUp, Kick),
        Growing = Clasped,
        Greeting = SmallBow,
        Triumph = Proud,
        TriumphAgain = Victory,
        Entrance = Entrances.Courtesy,
        Endings = [Ending.Pouts, Ending.WavesFlag, Ending.SpinsRound],
        Breath = new(1.7f, .6f, .7f),
        Shot = Palm,
        Resolve = Expression.Fierce,
    };

    /// <summary>Never on both feet for long.</summary>
    public static readonly Temper Lively = new()
    {
        Name = "Lively",
        Guard = GuardLively,
        Blows = Blows.Kicks,
        Finish = (Vanish, DropKick),
        Triumph = Cheer,
        TriumphAgain = Victory,
        Growing = Eager with
        {
            // Below the chin: the camera comes near.
            LeftArm = Eager.LeftArm with
            {
                Fist = new(.12f, -.24f, .44f),
            },
            RightArm = Eager.RightArm with { Fist = new(.16f, -.30f, .46f) },
        },
        Entrance = Entrances.Dance,
        Endings = [Ending.Laughs, Ending.SpinsRound, Ending.SeesStars],
        Resolve = Expression.Triumph,
        Breath = new(.8f, 2.6f),
        Weight = .85f,
    };

    /// <summary>From below, from the side, and gone.</summary>
    public static readonly Temper Sly = new()
    {
        Name = "Sly",
        Guard = GuardSly,
        Blows = Blows.Hands,
        Finish = (RakeWindUp, Rake),
        Entrance = Entrances.Whisper,
        Endings = [Ending.WavesFlag, Ending.Pouts, Ending.OnKnees],
        Growing = Explain,
        Resolve = Expression.Triumph,
        Breath = new(1.5f, Sway: 1.8f),
    };
}
