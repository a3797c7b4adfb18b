using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>Parts of the display that leave and come back by themselves.</summary>
[Flags]
public enum HudGroup
{
    None,
    OwnHealth = 1,
    OpponentsHealth = 2,
    PartnersHealth = 4,
    Clock = 8,
    Counts = 16,
    Hand = 32,
    Finisher = 64,
    Health = OwnHealth | OpponentsHealth | PartnersHealth,
    All = Health | Clock | Counts | Hand | Finisher,
}

/// <summary>Which parts of the display stay visible. If several apply, the last one of this list counts.</summary>
public enum VisibleKind
{
    Show,
    RisingRush_PlayerGaugeShow,
    RisingRush_EnemyGaugeShow,
    RisingRush_BuddyGaugeShow,
    DopDokabaki,
    HideSpecialArts,

    /// <summary>The partner begins a Finisher.</summary>
    RisingRush_CutIn_SubPlayer_Out,
    Hide,
}

/// <summary>
/// Holds the display at the edges of the picture, however high the window is. Hidden parts slide out over the nearer edge.
/// </summary>
public sealed class HudFrame(UiKit ui, SceneObject root) : Component
{
    private const float Softness = 16,
        Way = 90,
        Arrived = .004f;

    /// <summary>Seconds before a part comes back, so that it doesn't flicker between two parts of an attack.</summary>
    private const float ComesBackAfter = .2f;

    private sealed record Part(HudGroup Groups, SceneObject Root, SceneObject Head, CanvasGroup Look, bool IsAbove)
    {
        public float SinceWanted { get; set; }
    }

    private readonly List<Part> parts = [];
    private readonly List<(Image Picture, Func<bool, Sprite> Look)> bands = [];
    private bool isWide;

    public HudGroup Shown { get; set; }

    public static HudGroup GroupsOf(VisibleKind kind) =>
        kind switch
        {
            VisibleKind.Show => HudGroup.All,
            VisibleKind.RisingRush_PlayerGaugeShow => HudGroup.OwnHealth,
            VisibleKind.RisingRush_EnemyGaugeShow => HudGroup.OpponentsHealth,
            VisibleKind.RisingRush_BuddyGaugeShow => HudGroup.PartnersHealth,
            VisibleKind.DopDokabaki => HudGroup.Health | HudGroup.Hand,
            VisibleKind.HideSpecialArts => HudGroup.Health,
            VisibleKind.RisingRush_CutIn_SubPlayer_Out => HudGroup.Finisher,
            _ => HudGroup.None,
        };

    /// <summary>Adds an element below the upper edge, in units from the left and from the top.</summary>
    public void Head(HudGroup group, Element element, float x, float y)
    {
        UiKit.TopLeft(element, x, y);
        element.Object.SetParent(PartOf(group, isAbove: true).Head);
    }

    /// <summary>Adds an element above the lower edge, in units from the middle and from below.</summary>
    public void Foot(HudGroup group, Element element, float x, float fromBelow)
    {
        element.Object.SetParent(PartOf(group, isAbove: false).Root);
        UiKit.At(element.Object, .5f, 0, x, fromBelow);
    }

    /// <summary>A dark background for elements at an edge, visible while one of them is.</summary>
    public void Band(HudGroup groups, Func<bool, Sprite> look, bool isAbove, float height)
    {
        var picture = ui.Picture(look(isWide));
        bands.Add((picture, look));
        var band = picture.Owner;
        band.SetParent(PartOf(groups, isAbove).Root);
        (band.Rect.AnchorMin, band.Rect.AnchorMax) = (new(0, isAbove ? 1 : 0), new(1, isAbove ? 1 : 0));
        (band.Rect.SizeDelta, band.Rect.AnchoredPosition) = (new(0, height), new(0, isAbove ? -height / 2 : height / 2));
    }

    private Part PartOf(HudGroup groups, bool isAbove)
    {
        if (parts.Find(part => part.Groups == groups && part.IsAbove == isAbove) is { } known)
            return known;
        SceneObject node = ui.Node($"{groups}", 0, 0),
            head = ui.Node("head", 1080, 10);
        node.SetParent(root);
        node.Rect.Stretch();
        head.SetParent(node);
        UiKit.At(head, .5f, 1, 0, -5);
        parts.Add(new(groups, node, head, node.Add(new CanvasGroup { Alpha = 0 }), isAbove));
        return parts[^1];
    }

    protected override void OnUpdate()
    {
        if (isWide != SceneView.Of(World).IsWide)
        {
            isWide = !isWide;
            foreach (var (picture, look) in bands)
                picture.Sprite = look(isWide);
        }
        var delta = World.Clock.Delta;
        foreach (var part in parts)
        {
            part.SinceWanted = (part.Groups & Shown) != 0 ? part.SinceWanted + delta : 0;
            var (now, wanted) = (part.Look.Alpha, part.SinceWanted > ComesBackAfter ? 1 : 0);
            if (now == wanted)
                continue;
            now += (wanted - now) * (1 - MathF.Exp(-Softness * delta));
            part.Look.Alpha = MathF.Abs(wanted - now) < Arrived ? wanted : now;
            part.Root.Rect.AnchoredPosition = new(0, (1 - part.Look.Alpha) * (part.IsAbove ? Way : -Way));
        }
    }
}
