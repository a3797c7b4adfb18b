namespace Vortan.Content.Fighters;

public enum Mouth
{
    Soft,
    Firm,
    Smirk,
    Grin,
    Shout,
    Grit,
    Ache,
    Round,
    Frown,
    Laugh,
    Askew,
    Open,

    /// <summary>A broad smile that shows all teeth.</summary>
    Beam,
}

[Flags]
public enum FaceMark
{
    None,
    Freckles = 1,
    Stubble = 2,
    Plaster = 4,
    Scar = 8,
    Mole = 16,
    Gap = 32,
    Dimples = 64,
    Cleft = 128,

    /// <summary>On the nose, where an inky finger has rubbed it. People speak of it.</summary>
    Ink = 256,
}

/// <summary>
/// How an expression bends the drawing. Open = lids, BrowSlant > 0 = angry, BrowRaise > 0 = up, Skew = one brow higher than the
/// other, Glance = where the eyes wander to.
/// </summary>
public record FaceMotion(
    float Open,
    float BrowSlant,
    float BrowRaise,
    float Pupil,
    Mouth Mouth,
    float LowerLid = 0,
    float Skew = 0,
    float Glance = 0
);

public enum EyeKind
{
    Drawn,

    /// <summary>Dark and shining all over, like those of a young animal.</summary>
    Buttons,

    /// <summary>With a pupil that stands upright.</summary>
    Cat,

    /// <summary>Closed into two smiles for as long as nothing happens.</summary>
    Beaming,
}

/// <summary>1 is a small straight nose; Out and Hook are centimetres.</summary>
public record NoseShape(float Length = 1, float Width = 1, float Out = .3f, float Hook = 0);

/// <summary>The bones under a face, as factors on the standard head, or from 0 to 1 where 0 is the default.</summary>
public record HeadShape
{
    public float Width = 1; // of the skull
    public float Length = 1; // from the eyes to the chin
    public float Jaw = 1;
    public float Corners; // a square jaw
    public float Chin = 1;
    public float ChinOut; // centimetres; below 0 it recedes
    public float Cheeks; // round and low
    public float Bones; // cheekbones, high and wide
    public float Ridge; // over the eyes
    public float Ears = 1;
    public NoseShape Nose = new();

    /// <summary>Heights in centimetres below the middle of the face picture, so that bones and drawing agree.</summary>
    public float NoseLevel => -100 * (NoseTip + FighterBuilder.FaceDrop);
    public float MouthLevel => Geometry.Maths.Mix(NoseLevel, ChinLevel, .345f);
    public float ChinLevel => 10.6f * Length + 1.2f + 1.3f * Chin - 100 * FighterBuilder.FaceDrop;

    /// <summary>In head metres above the middle of the skull.</summary>
    public float NoseTip => -.036f - .020f * Nose.Length;
}

/// <summary>Everything that is drawn on a head, and the head itself.</summary>
public record FaceStyle
{
    public HeadShape Head = new();

    public uint Iris = 0x2E8C8A;
    public uint Lash; // 0 = as dark as the hair allows
    public uint Brow = 0x3A2436;
    public uint Skin = 0xF2C6A0;
    public uint Mark; // two painted stripes on the left cheek, 0 = none

    // Eyes: all lengths in cm on a head of factor 1.
    public float EyeWidth = 6.1f;
    public float EyeHeight = 5.2f;
    public float EyeDistance = 5.0f; // from the middle
    public float EyeLevel = -.7f;
    public float Tilt = .35f; // outer corner up
    public float Peak; // where the upper lid is highest: -1 at the nose, 1 outside
    public float Flat; // 1 = the upper lid is a straight line
    public float Under = 1; // how round the lower lid is
    public float Fold; // a heavy upper lid
    public uint Shadow; // colour on that lid, 0 = skin
    public float IrisSize = 1;
    public float Lashes = .85f;
    public float Flicks = 1; // how far the lashes reach out
    public EyeKind Eyes;

    public float BrowThickness = .95f;
    public float BrowArch = .8f;
    public float BrowLength = 1;
    public float BrowEnd; // thickness at the outer end
    public float Tufts; // hairs that stand up

    public float Blush = .4f;
    public float MouthWidth = 3.2f;
    public float Fullness; // of the lips
    public uint Lips; // painted, 0 = bare
    public FaceMark Marks;

    /// <summary>Lines of laughter and weather, 0 to 1.</summary>
    public float Years;

    /// <summary>Triangles of the hair in front of the face, which throw a shadow on it.</summary>
    public Vector2[] Locks = [];

    /// <summary>Face at rest: gives every fighter a temper of their own, which shows through all other expressions.</summary>
    public FaceMotion Rest = new(.90f, .15f, 0, 1, Mouth.Soft);

    /// <summary>How a happy fighter looks: with open eyes and all teeth, or with shut eyes and an open mouth.</summary>
    public bool LaughsWithOpenEyes;

    /// <summary>The smile after a victory.</summary>
    public Mouth Pride = Mouth.Laugh;

    /// <summary>Sewn on: two crosses and a row of stitches.</summary>
    public bool IsSack;

    /// <summary>Helmets carry a visor with two lit shapes instead of a face.</summary>
    public uint VisorGlow;
    public uint VisorColor = 0x1B1530;

    /// <summary>To breathe and to speak through; a beak does both.</summary>
    public bool HasSlots = true;
}
