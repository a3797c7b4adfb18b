namespace Vortan.Content.Fighters;

/// <summary>Twelve kinds of face, each with its own outline. A fighter uses one and changes some of it.</summary>
internal static class Faces
{
    /// <summary>Heart-shaped and quick, with a small straight nose.</summary>
    public static readonly FaceStyle Swallow = new()
    {
        Head = new()
        {
            Jaw = .94f,
            Chin = .85f,
            Bones = .35f,
            Nose = new(1, .95f, .55f),
        },
        EyeWidth = 5.6f,
        EyeHeight = 4.5f,
        EyeDistance = 4.7f,
        Tilt = .1f,
        Peak = .35f,
        Flat = .6f,
        Lashes = .6f,
        Flicks = .3f,
        BrowThickness = 1.45f,
        BrowArch = .35f,
        BrowEnd = .30f,
        BrowLength = 1.05f,
        MouthWidth = 4.6f,
        Rest = new(.94f, .55f, -.05f, 1, Mouth.Smirk, .08f, Skew: .35f),
    };

    /// <summary>A child: all cheeks, a button for a nose, eyes that miss nothing.</summary>
    public static readonly FaceStyle Apple = new()
    {
        Head = new()
        {
            Length = .92f,
            Jaw = .96f,
            Chin = .9f,
            Cheeks = .7f,
            Ears = 1.15f,
            Nose = new(.72f, 1.05f, .35f),
        },
        EyeWidth = 6.3f,
        EyeHeight = 6.5f,
        EyeDistance = 5.2f,
        EyeLevel = -.1f,
        Tilt = .1f,
        IrisSize = 1.10f,
        BrowThickness = .85f,
        BrowLength = .72f,
        BrowEnd = .5f,
        Blush = .8f,
        Rest = new(.98f, -.3f, .3f, 1.05f, Mouth.Grin),
    };

    /// <summary>A long calm oval: fine nose, heavy lids, a mouth that keeps things to itself.</summary>
    public static readonly FaceStyle Moon = new()
    {
        Head = new()
        {
            Width = .97f,
            Length = 1.07f,
            Jaw = .92f,
            Chin = .95f,
            Nose = new(1.25f, .75f, .75f),
        },
        EyeWidth = 6.9f,
        EyeHeight = 4.0f,
        Tilt = -.1f,
        Peak = -.3f,
        Flat = .2f,
        Under = .7f,
        IrisSize = .92f,
        Fold = 1,
        Lashes = 1,
        BrowThickness = .55f,
        BrowArch = 1.25f,
        BrowLength = 1.05f,
        MouthWidth = 2.2f,
        Fullness = .8f,
        Rest = new(.74f, -.35f, .35f, 1, Mouth.Soft),
        Pride = Mouth.Grin,
    };

    /// <summary>High bones, a broad nose, full lips, a proud look.</summary>
    public static readonly FaceStyle Lion = new()
    {
        Head = new()
        {
            Width = 1.02f,
            Length = 1.06f,
            Jaw = 1.02f,
            Bones = 1,
            Nose = new(1.2f, 1.75f, .85f),
        },
        EyeWidth = 6.0f,
        EyeHeight = 4.0f,
        EyeDistance = 5.2f,
        Tilt = .75f,
        Peak = .4f,
        Flat = .25f,
        Under = .8f,
        IrisSize = .86f,
        Lashes = .6f,
        Flicks = .6f,
        BrowThickness = 1.0f,
        BrowArch = .9f,
        BrowEnd = .1f,
        Blush = .2f,
        MouthWidth = 4.1f,
        Fullness = 1,
        Rest = new(.86f, .2f, .1f, .98f, Mouth.Soft),
    };

    /// <summary>Wide above, pointed below: cat's eyes, a turned-up nose, one brow that knows more.</summary>
    public static readonly FaceStyle Fox = new()
    {
        Head = new()
        {
            Width = 1.02f,
            Length = 1.01f,
            Jaw = .84f,
            Chin = .62f,
            ChinOut = .5f,
            Bones = .8f,
            Ears = 1.1f,
            Nose = new(.82f, .8f, .95f, -.35f),
        },
        EyeWidth = 6.5f,
        EyeHeight = 4.3f,
        EyeDistance = 5.3f,
        Tilt = 1.45f,
        Peak = .75f,
        Under = .85f,
        Lashes = 1.05f,
        Flicks = 1.3f,
        BrowThickness = .8f,
        BrowArch = .7f,
        BrowLength = 1.05f,
        Rest = new(.84f, .55f, .1f, 1, Mouth.Smirk, .12f, Skew: .45f),
        Pride = Mouth.Smirk,
    };

    /// <summary>A square jaw and low brows. Whatever hit this nose lost.</summary>
    public static readonly FaceStyle Anvil = new()
    {
        Head = new()
        {
            Length = 1.05f,
            Jaw = 1.10f,
            Corners = 1,
            Chin = 1.35f,
            ChinOut = .5f,
            Ridge = .8f,
            Ears = 1.1f,
            Nose = new(1.15f, 1.4f, 1.0f, .35f),
        },
        EyeWidth = 5.4f,
        EyeHeight = 3.7f,
        EyeLevel = -.9f,
        Tilt = .1f,
        Flat = .75f,
        Under = .7f,
        IrisSize = .80f,
        Lashes = .55f,
        Flicks = .25f,
        BrowThickness = 1.6f,
        BrowArch = .15f,
        BrowEnd = .75f,
        BrowLength = .95f,
        Blush = .15f,
        MouthWidth = 3.9f,
        Rest = new(.90f, .75f, -.5f, .96f, Mouth.Firm),
    };

    /// <summary>As broad as it is long: a ridge like a cliff, small eyes in its shade, a nose to hang a lamp on.</summary>
    public static readonly FaceStyle Boulder = new()
    {
        Head = new()
        {
            Width = 1.03f,
            Jaw = 1.14f,
            Corners = .8f,
            Chin = 1.4f,
            Cheeks = .3f,
            Ridge = 1.2f,
            Ears = 1.35f,
            Nose = new(.55f, 2.3f, 1.9f),
        },
        EyeWidth = 4.4f,
        EyeHeight = 3.0f,
        EyeDistance = 4.7f,
        EyeLevel = -.5f,
        Tilt = -.1f,
        Flat = .5f,
        Under = .75f,
        IrisSize = .72f,
        Lashes = .45f,
        Flicks = 0,
        BrowThickness = 2.1f,
        BrowArch = .3f,
        BrowEnd = .8f,
        BrowLength = 1.15f,
        Tufts = 1,
        Blush = .3f,
        Years = .6f,
        Rest = new(.92f, .65f, -.5f, .95f, Mouth.Firm),
    };

    /// <summary>A small round face around two enormous eyes.</summary>
    public static readonly FaceStyle Owl = new()
    {
        Head = new()
        {
            Width = 1.01f,
            Length = .95f,
            Jaw = .96f,
            Chin = .7f,
            ChinOut = -.3f,
            Cheeks = .6f,
            Nose = new(.85f, .6f, .45f, .2f),
        },
        EyeWidth = 5.9f,
        EyeHeight = 6.0f,
        EyeDistance = 4.7f,
        EyeLevel = -.3f,
        Tilt = -.55f,
        Peak = -.3f,
        IrisSize = .95f,
        Lashes = .7f,
        Flicks = .5f,
        BrowThickness = .7f,
        BrowArch = .35f,
        BrowLength = .62f,
        BrowEnd = .4f,
        Blush = .6f,
        MouthWidth = 1.9f,
        Rest = new(.92f, -.7f, .35f, .92f, Mouth.Firm),
        Pride = Mouth.Grin,
    };

    /// <summary>Long and narrow, with a nose that arrives first.</summary>
    public static readonly FaceStyle Heron = new()
    {
        Head = new()
        {
            Width = .95f,
            Length = 1.13f,
            Jaw = .90f,
            Chin = .95f,
            ChinOut = .2f,
            Ears = 1.4f,
            Nose = new(1.55f, 1.05f, 1.9f, .1f),
        },
        EyeWidth = 5.0f,
        EyeHeight = 4.6f,
        EyeDistance = 4.4f,
        EyeLevel = -.9f,
        Tilt = -.35f,
        IrisSize = .88f,
        Lashes = .55f,
        Flicks = .25f,
        BrowThickness = 1.15f,
        BrowArch = 1.1f,
        BrowLength = .9f,
        BrowEnd = .35f,
        MouthWidth = 3.9f,
        Rest = new(.92f, -.25f, .4f, 1, Mouth.Smirk, Skew: .25f),
    };

    /// <summary>All edges: a curved nose, eyes like cuts, brows drawn with a ruler.</summary>
    public static readonly FaceStyle Blade = new()
    {
        Head = new()
        {
            Width = .95f,
            Length = 1.11f,
            Jaw = .92f,
            Corners = .3f,
            Chin = .72f,
            ChinOut = .3f,
            Bones = .9f,
            Nose = new(1.35f, .8f, 1.3f, .5f),
        },
        EyeWidth = 6.6f,
        EyeHeight = 3.4f,
        Tilt = 1.0f,
        Peak = .5f,
        Flat = .3f,
        Under = .7f,
        Fold = .6f,
        IrisSize = .84f,
        Lashes = 1.0f,
        Flicks = 1.2f,
        BrowThickness = .6f,
        BrowArch = .25f,
        BrowLength = 1.12f,
        Blush = .15f,
        MouthWidth = 3.3f,
        Fullness = .35f,
        Rest = new(.84f, .55f, .15f, .97f, Mouth.Firm),
        Pride = Mouth.Smirk,
    };

    /// <summary>Soft as dough: round cheeks push the eyes up into two smiles.</summary>
    public static readonly FaceStyle Loaf = new()
    {
        Head = new()
        {
            Width = 1.03f,
            Length = .98f,
            Jaw = 1.14f,
            Chin = 1.5f,
            Cheeks = 1.15f,
            Ears = 1.2f,
            Nose = new(.95f, 2.1f, 1.15f),
        },
        EyeWidth = 5.0f,
        EyeHeight = 3.7f,
        EyeDistance = 5.1f,
        Tilt = -.35f,
        Under = .45f,
        IrisSize = .80f,
        Lashes = .6f,
        Flicks = .4f,
        BrowThickness = 1.3f,
        BrowArch = 1.0f,
        BrowLength = .85f,
        BrowEnd = .5f,
        Blush = .75f,
        MouthWidth = 4.4f,
        Rest = new(.92f, -.35f, .45f, 1, Mouth.Grin, .25f),
    };

    /// <summary>Wide cheekbones, almond eyes and a mouth that is always about to laugh.</summary>
    public static readonly FaceStyle Almond = new()
    {
        Head = new()
        {
            Width = 1.01f,
            Length = 1.0f,
            Jaw = .98f,
            Chin = 1.05f,
            Cheeks = .45f,
            Bones = .7f,
            Nose = new(1.05f, 1.25f, .6f),
        },
        EyeWidth = 6.0f,
        EyeHeight = 4.7f,
        EyeDistance = 5.2f,
        Tilt = .55f,
        Peak = 0,
        Under = .5f,
        IrisSize = .92f,
        BrowThickness = 1.15f,
        BrowArch = 1.0f,
        BrowLength = 1.05f,
        BrowEnd = .05f,
        Blush = .5f,
        MouthWidth = 3.9f,
        Fullness = .5f,
        Marks = FaceMark.Dimples,
        Rest = new(.92f, -.15f, .35f, 1, Mouth.Laugh, .2f),
    };
}
