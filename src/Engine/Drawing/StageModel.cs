namespace Vortan.Engine.Drawing;

/// <summary>A place to fight in as data: one mesh in plain colours, a panorama, and the air between.</summary>
public sealed record StageModel
{
    /// <summary>A sky fills whatever picture it is in, so it is kept from those of people.</summary>
    public const int Layer = 8;

    private const uint Mark = 0x47_54_53_4F; // "OSTG"
    private const int Version = 7,
        MostParts = 64,
        // Weaker ones show bands in clear skies.
        SkyQuality = 95;

    public required string Name { get; init; }

    /// <summary>What people fight on: it shows their shadows.</summary>
    public required Mesh Ground { get; init; }

    /// <summary>
    /// What stands around, in parts of which a view shows few. Outlines say how far a corner moves, uvs where in the movement it is, and
    /// what moves it: 0 for what rocks by itself, 1 for people, and 2 for cloth, which goes all the way when there is no wind.
    /// </summary>
    public required Mesh[] Surroundings { get; init; } = [];

    /// <summary>The whole circle from left to right, 60 degrees up and down.</summary>
    public required Texture Sky { get; init; }
    public required Color Haze { get; init; }

    /// <summary>Colour of the light that touches edges from behind.</summary>
    public required Color Rim { get; init; }

    /// <summary>What the sun's light, and what is left of it in the shade, make of colours.</summary>
    public Color Sun { get; init; } = Color.White;
    public Color Shade { get; init; } = Daylight;

    /// <summary>The shade at noon: blue from the sky.</summary>
    public static Color Daylight { get; } = new(.66f, .60f, .86f);

    /// <inheritdoc cref="Weather.Wind"/>
    public float Wind { get; init; } = 1;

    /// <summary>From which brightness on things glow, 0 to 1, and how strongly: lamps shine at night, snow does not at noon.</summary>
    public Vector2 Glow { get; init; } = new(.86f, .35f);

    /// <summary>Names the sheet of the sounds that are always there: wind, leaves, chimes. Empty for none.</summary>
    public string AmbientSound { get; init; } = "";

    /// <summary>Names the effect of what is in the air during fights: petals, spray, dust. Empty for none.</summary>
    public string AirEffect { get; init; } = "";

    /// <summary>Degrees around the ring from which the scenery looks best behind a fighter.</summary>
    public float[] Sights { get; init; } = [];

    /// <summary>Builds the objects and gives the world their light. The ring's middle is the origin, its ground at height 0.</summary>
    public SceneObject Build(SceneObject? parent = null)
    {
        var root = new SceneObject(Name, parent);
        root.Add(
            new MeshRenderer
            {
                Mesh = Ground,
                Materials = [new Material("Stage") { Blend = Blend.Opaque, WritesDepth = true }],
                CastsShadow = false,
            }
        );
        BuildSurroundings(root);
        // Last of all solid things, so that it only paints what stayed free.
        var sky = new Material("Sky") { Blend = Blend.Opaque, Queue = 100 }.Set("_MainTex", Sky);
        new SceneObject("Sky", root).Add(new MeshRenderer { Materials = [sky], CastsShadow = false });
        root.SetLayer(Layer);
        root.Add(new Air(this, sky));
        return root;
    }

    /// <summary>Only what stands around, for pieces that join a place.</summary>
    public SceneObject BuildPiece(SceneObject parent)
    {
        var root = new SceneObject(Name, parent);
        BuildSurroundings(root);
        root.SetLayer(Layer);
        return root;
    }

    private void BuildSurroundings(SceneObject root)
    {
        var around = new Material("Surroundings") { Blend = Blend.Opaque, WritesDepth = true };
        foreach (var part in Surroundings)
            new SceneObject(part.Name, root).Add(
                new MeshRenderer
                {
                    Mesh = part,
                    Materials = [around],
                    CastsShadow = false,
                }
            );
        root.Add(new Spectators(around));
        root.Add(new Breeze(around));
        root.Add(new Foreground(around));
    }

    public byte[] ToFile()
    {
        using var file = new PackedWriter(Mark, Version);
        file.Text(Name);
        file.Text(AmbientSound);
        file.Mesh(Ground);
        file.Raw<int>([Surroundings.Length]);
        foreach (var part in Surroundings)
            file.Mesh(part);
        file.Text(Sky.Name);
        file.Raw<byte>(PictureFile.Write(Sky, SkyQuality));
        file.Raw<Color>([Haze, Rim, Sun, Shade]);
        file.Raw<float>([Glow.X, Glow.Y, Wind]);
        file.Raw<float>(Sights);
        file.Text(AirEffect);
        return file.ToArray();
    }

    public static StageModel FromFile(ReadOnlySpan<byte> data)
    {
        var file = new PackedReader(data, Mark, Version, oldest: 6);
        var (name, sound, ground, parts) = (file.Text(), file.Text(), file.Mesh(), file.Raw<int>());
        PackedReader.Check(parts is [>= 0 and <= MostParts]);
        var around = new Mesh[parts[0]];
        for (var i = 0; i < around.Length; i++)
            around[i] = file.Mesh();
        var sky = file.IsOld ? file.Texture() : PictureFile.Read(file.Text(), file.Raw<byte>());
        var (colors, light, sights) = (file.Raw<Color>(), file.Raw<float>(), file.Raw<float>());
        var air = file.Version > 6 ? file.Text() : "";
        PackedReader.Check(colors.Length == 4 && light.Length == 3);
        return new StageModel
        {
            Name = name,
            AmbientSound = sound,
            Ground = ground,
            Surroundings = around,
            Sky = sky,
            Haze = colors[0],
            Rim = colors[1],
            Sun = colors[2],
            Shade = colors[3],
            Glow = new(light[0], light[1]),
            Wind = light[2],
            Sights = sights,
            AirEffect = air,
        };
    }
}
