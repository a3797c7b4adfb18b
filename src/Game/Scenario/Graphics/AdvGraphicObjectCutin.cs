using Vortan.Assets.Holders;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Scenario.Graphics;
using Vortan.Scenario.Sheets;

namespace Vortan.Game.Scenario;

/// <summary>
/// Somebody's face in a band across the whole screen, for a moment that matters. The texture sheet says whose ("Id"), in which mood
/// ("FaceNo"), and the "Color" of the band. Others may look out of the same band.
/// </summary>
public sealed partial class AdvGraphicObjectCutin : GraphicObject
{
    private const float Height = 560,
        Edge = 14,
        Wider = 2400,
        FaceSize = 1080,
        ThingSize = 400,
        RushTime = .5f,
        Stagger = .1f,
        Darkness = .94f;
    private const int RushLength = 1200;

    /// <summary>One who looks out of the band, or a thing, before a colour of its own.</summary>
    private sealed record Place(Image Ground, FaceView Face, Image Picture)
    {
        public Color Color { get; set; } = Color.White;
    }

    private readonly List<Place> places = [];
    private SceneObject band = null!,
        inside = null!;
    private Animator wind = null!;
    private Image night = null!;

    /// <summary>How far the band has opened.</summary>
    private float opened = 1;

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
        get => field > 0 ? field : FaceSize / Math.Max(1, Columns > 0 ? Columns : places.Count);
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

    /// <summary>The first looks out a little lower than the others, the last a little higher.</summary>
    public bool IsStaggered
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
        var ground = ui.Picture(Ground, Wider, Height);
        // What flies by is long enough to begin again unseen.
        var rush = ui.Picture(Rush, 2 * Wider, Height, ImageType.Tiled);
        wind = rush.Owner.Add(new Animator());
        wind.AddState("blow", Move.Slide(default, new(RushLength, 0), RushTime, Eases.Linear).Repeat());
        wind.AddState("drift", Move.Slide(default, new(RushLength, 0), 6 * RushTime, Eases.Linear).Repeat());
        wind.Play("blow");
        places.Add(MakePlace(ui, ground, FaceSize));
        inside = ui.Node("Image", Wider, Height, ground, rush, places[0].Face, places[0].Picture);
        var (upper, lower) = (ui.Surface(Surfaces.White((int)Edge), Wider, Edge), ui.Surface(Surfaces.White((int)Edge), Wider, Edge));
        band = ui.Node(
            "Mask",
            Wider,
            Height,
            inside,
            UiKit.At(upper.Owner, .5f, 1, 0, -Edge / 2),
            UiKit.At(lower.Owner, .5f, 0, 0, Edge / 2)
        );
        band.Add(new RectMask());
        // Whoever stands behind it would look out above and below without a head.
        night = ui.Node("night").Add(new Image());
        night.Owner.SetParent(Owner, keepWorld: false);
        night.Owner.Rect.Stretch();
        Darken();
        band.SetParent(Owner, keepWorld: false);
        band.Rect.AnchoredPosition += new Vector2(0, 130);
    }

    private static Place MakePlace(UiKit ui, Image ground, float width) =>
        new(ground, FaceView.Make(ui, width, Height), ui.Node("picture", ThingSize, ThingSize).Add(new Image { Enabled = false }));

    protected override void ChangeResourceOnDraw(ScenarioRow graphic, float fadeTime) => SetImage(0, graphic);

    protected override void OnEffectColorsChange(Color color)
    {
        foreach (var place in places)
            (place.Ground.Color, place.Face.figure.Picture.Color, place.Picture.Color) = (place.Color * color, color, color);
        Darken();
    }

    private void Darken() => night.Color = Color.Hex(Tint.Night900, Darkness * opened * CustomColor.A);

    /// <summary>Fills a place of the band with a fighter, a thing ("Cutin"), or only its colour ("Mask").</summary>
    public void SetImage(int index, ScenarioRow graphic, float scale = 1)
    {
        for (var ui = new UiKit(World); places.Count <= index; )
        {
            var place = MakePlace(ui, ui.Picture(Ground, CellWidth, Height), CellWidth);
            foreach (var part in new[] { place.Ground.Owner, place.Face.Owner, place.Picture.Owner })
                part.SetParent(inside, keepWorld: false);
            places.Add(place);
        }
        var (shown, type) = (places[index], graphic["FileType"]);
        shown.Color = graphic.Color("Color", "#FFFFFF");
        OnEffectColorsChange(CustomColor);
        shown.Face.Owner.Active = type == "CharaCutin";
        if (type == "CharaCutin")
            Fill(shown, graphic.Int("Id"), graphic.Int("FaceNo", 0), scale);
        var thing = type == "Cutin" ? AssetHolderRoot.Instance.StoryDemoHolder.GetAssetSprite(graphic["Id"])?.sprite : null;
        (shown.Picture.Sprite, shown.Picture.Enabled) = (thing, thing != null);
        Arrange();
    }

    private void Arrange()
    {
        if (places.Count < 2)
            return;
        var (columns, step) = (Columns > 0 ? Math.Min(Columns, places.Count) : places.Count, CellWidth + Spacing);
        var rows = (places.Count + columns - 1) / columns;
        var size = new Vector2(CellWidth, Height / rows);
        foreach (var (index, (ground, face, picture)) in places.Index())
        {
            var place = new Vector2((index % columns - (columns - 1) / 2f) * step, ((rows - 1) / 2f - index / columns) * size.Y);
            var shift =
                !IsStaggered ? 0
                : index == 0 ? -Stagger
                : index == places.Count - 1 ? Stagger
                : 0;
            face.Owner.Rect.SizeDelta = IsStaggered ? size * new Vector2(1, 1 + 2 * Stagger) : size;
            face.Owner.Rect.AnchoredPosition = place + new Vector2(0, shift * size.Y);
            picture.Owner.Rect.AnchoredPosition = place;
            // The first one's ground is that of the whole band.
            if (index > 0)
                (ground.Owner.Rect.SizeDelta, ground.Owner.Rect.AnchoredPosition) = (size, place);
        }
    }

    private void Fill(Place place, int characterId, int mood, float scale = 1) =>
        place.Face.Show(characterId, (Expression)mood, scale, Engine.Params.Get<int?>(StoryDemo.HeroForm));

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
