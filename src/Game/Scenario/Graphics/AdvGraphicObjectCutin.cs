using Vortan.Assets.Holders;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Scenario.Graphics;
using Vortan.Scenario.Sheets;

namespace Vortan.Game.Scenario;

/// <summary>
/// A character's face in a band across the whole screen, for a moment that matters. The texture sheet says whose ("Id"), in which mood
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
    private const string Looping = " on";

    /// <summary>A cell of the band: a face or a thing, before a colour of its own.</summary>
    private sealed record Place(SceneObject Mask, Image Ground, FaceView Face, Image Picture)
    {
        public Color Color { get; set; } = Color.White;

        /// <summary>Multiplied into the face; a dark one leaves only its outline.</summary>
        public Color FaceColor { get; set; } = Color.White;

        /// <summary>Of what is seen through the cell, and of the cell itself; 0 for as large as there is room.</summary>
        public Vector2 ImageSize { get; set; }
        public Vector2 MaskSize { get; set; }
        public Vector2 Offset { get; set; }

        /// <summary>What the cell shows now.</summary>
        public SceneObject Content => Picture.Enabled ? Picture.Owner : Face.Owner;
    }

    private readonly List<Place> places = [];
    private SceneObject band = null!,
        inside = null!;
    private Animator wind = null!;
    private Image night = null!;

    /// <summary>How much of it is seen.</summary>
    private float shown = 1;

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

    private int ColumnCount => Columns > 0 ? Math.Min(Columns, places.Count) : places.Count;

    /// <summary>The room of each. At first they share the screen's width and the band's height.</summary>
    public Vector2 CellSize
    {
        get => field != default ? field : new(FaceSize / ColumnCount, Height / ((places.Count + ColumnCount - 1) / ColumnCount));
        set
        {
            field = value;
            Arrange();
        }
    }
    public Vector2 Spacing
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
        foreach (var (state, seconds) in new[] { ("blow", RushTime), ("drift", 6 * RushTime) })
        {
            wind.AddState(state, Move.Slide(default, new(RushLength, 0), seconds, Eases.Linear));
            wind.AddState(state + Looping, Move.Slide(default, new(RushLength, 0), seconds, Eases.Linear).Repeat());
        }
        wind.Play("blow" + Looping);
        places.Add(MakePlace(ui, ground));
        inside = ui.Node("Image", Wider, Height, ground, rush, places[0].Mask);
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
        // Characters behind the band would show above and below it without a head.
        night = ui.Node("night").Add(new Image());
        night.Owner.SetParent(Owner);
        night.Owner.Rect.Stretch();
        Darken();
        band.SetParent(Owner);
        band.Rect.AnchoredPosition += new Vector2(0, 130);
        // The first movement brings it.
        Show(0);
    }

    private static Place MakePlace(UiKit ui, Image ground)
    {
        var (face, picture) = (
            FaceView.Make(ui, FaceSize, Height),
            ui.Node("picture", ThingSize, ThingSize).Add(new Image { Enabled = false })
        );
        var mask = ui.Node("cell", FaceSize, Height, face, picture);
        mask.Add(new RectMask());
        return new(mask, ground, face, picture);
    }

    protected override void ChangeResourceOnDraw(ScenarioRow graphic, float fadeTime) => SetImage(0, graphic);

    protected override void OnEffectColorsChange(Color color)
    {
        foreach (var place in places)
            (place.Ground.Color, place.Face.figure.Picture.Color, place.Picture.Color) = (
                place.Color * color,
                place.FaceColor * color,
                color
            );
        Darken();
    }

    private void Darken() => night.Color = Color.Hex(Tint.Night900, Darkness * shown * CustomColor.A);

    /// <summary>Fills a cell of the band with a fighter, a thing ("Cutin"), or only its colour ("Mask").</summary>
    public void SetImage(int index, ScenarioRow graphic)
    {
        for (var ui = new UiKit(World); places.Count <= index; )
        {
            var place = MakePlace(ui, ui.Picture(Ground, FaceSize, Height));
            place.Ground.Owner.SetParent(inside);
            place.Mask.SetParent(inside);
            places.Add(place);
        }
        var cell = places[index];
        (cell.Color, cell.FaceColor) = (graphic.Color("Color", "#FFFFFF"), graphic.Color("FaceColor", "#FFFFFF"));
        OnEffectColorsChange(CustomColor);
        SetPicture(cell, graphic);
        (cell.MaskSize, cell.ImageSize) = (graphic.Vector2("MaskSize", default), graphic.Vector2("ImageSize", default));
        var offset = graphic.Vector3("ImageOffset", default);
        SetImagePosition(index, new(offset.X, offset.Y));
    }

    /// <summary>Another picture in a cell, of this size for its own.</summary>
    public void SetTexture(int index, ScenarioRow graphic, Vector2 scale)
    {
        var cell = places[index];
        SetPicture(cell, graphic);
        cell.Face.Transform.LocalScale = cell.Picture.Transform.LocalScale = new(scale, 1);
    }

    public void SetImagePosition(int index, Vector2 offset)
    {
        places[index].Offset = offset;
        Arrange();
    }

    /// <summary>Two cells meet at the middle of the band, however much larger than it they are.</summary>
    public void Join(Vector2 size)
    {
        CellSize = size;
        if (places.Count < 2)
            return;
        var offset = (band.Rect.SizeDelta - size) / 2;
        offset = ColumnCount > 1 ? new(offset.X, 0) : new(0, -offset.Y);
        SetImagePosition(0, offset);
        SetImagePosition(1, -offset);
    }

    private void SetPicture(Place place, ScenarioRow graphic)
    {
        if (graphic["FileType"] == "CharaCutin")
        {
            Fill(place, graphic.Int("Id"), graphic.Int("FaceNo", 0));
            return;
        }
        var thing = graphic["FileType"] == "Cutin" ? AssetHolderRoot.Instance.StoryDemoHolder.GetAssetSprite(graphic["Id"])?.sprite : null;
        (place.Picture.Sprite, place.Picture.Enabled, place.Face.Owner.Active) = (thing, thing != null, false);
        if (thing != null)
            place.Picture.SetNativeSize();
    }

    private void Arrange()
    {
        var (columns, size, step) = (ColumnCount, CellSize, CellSize + Spacing);
        var rows = (places.Count + columns - 1) / columns;
        foreach (var (index, cell) in places.Index())
        {
            var place = new Vector2(index % columns - (columns - 1) / 2f, (rows - 1) / 2f - index / columns) * step;
            var room = cell.MaskSize != default ? cell.MaskSize : size;
            var shift =
                !IsStaggered ? 0
                : index == 0 ? -Stagger
                : index == places.Count - 1 ? Stagger
                : 0;
            (cell.Mask.Rect.SizeDelta, cell.Mask.Rect.AnchoredPosition) = (room, place);
            cell.Face.Owner.Rect.SizeDelta =
                cell.ImageSize != default ? cell.ImageSize
                : IsStaggered ? room * new Vector2(1, 1 + 2 * Stagger)
                : room;
            if (cell.ImageSize != default)
                cell.Picture.Owner.Rect.SizeDelta = cell.ImageSize;
            cell.Face.Owner.Rect.AnchoredPosition = cell.Offset + new Vector2(0, shift * room.Y);
            cell.Picture.Owner.Rect.AnchoredPosition = cell.Offset;
            // The first one's ground is that of the whole band.
            if (index > 0)
                (cell.Ground.Owner.Rect.SizeDelta, cell.Ground.Owner.Rect.AnchoredPosition) = (room, place);
        }
    }

    private void Fill(Place place, int characterId, int mood)
    {
        (place.Picture.Enabled, place.Face.Owner.Active) = (false, true);
        place.Face.Show(characterId, (Expression)mood, form: Engine.Params.Get<int?>(StoryDemo.HeroForm));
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
