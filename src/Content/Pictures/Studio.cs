using System.Collections.Concurrent;
using SkiaSharp;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Content.Portraits;
using Vortan.Content.Stages;
using Vortan.Content.World;
using Vortan.Engine.Drawing;
using Vortan.Look;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Pictures;

/// <summary>
/// Fighters and places as they appear in several pictures. Each is drawn when first needed; the latest are held until the studio
/// is cleared, because together they fill some hundred megabytes.
/// </summary>
internal static class Studio
{
    private const int BustWidth = 1100,
        BustHeight = 700,
        SceneWidth = 1016,
        SceneHeight = 640,
        Held = 60;

    /// <summary>Where the camera stands in each place and where it looks, in degrees around the ring; at any hour the same.</summary>
    public static readonly IReadOnlyDictionary<string, (float Around, float Height, float Pitch)> Views = AtAnyHour(
        new()
        {
            ["OldQuay"] = (200, 3.0f, -6),
            ["MillMeadow"] = (160, 2.6f, 2),
            ["FestivalRing"] = (4, 2.8f, 0),
            ["SingingQuarry"] = (182, 3.0f, 6),
            ["LanternPier"] = (196, 2.6f, 0),
            ["FrostStairs"] = (60, 2.8f, 3),
            ["GaleGate"] = (180, 2.8f, 4),
            ["SunkenMill"] = (150, 2.6f, 3),
            ["SilentMill"] = (150, 2.6f, 3),
            ["LastBridge"] = (18, 2.4f, -7),
            ["FortyIslands"] = (185, 2.8f, 5),
            ["FestivalEve"] = (185, 2.8f, 5),
        }
    );

    private static readonly ConcurrentDictionary<string, Lazy<Fighter>> fighters = new();
    private static readonly ConcurrentDictionary<string, WeakReference<Texture>> pictures = new();
    private static readonly Queue<Texture> latest = new();

    /// <summary>Drawing a figure takes about a hundred megabytes, so only a few are at work at once.</summary>
    private static readonly SemaphoreSlim easels = new(4);

    private static Dictionary<string, (float Around, float Height, float Pitch)> AtAnyHour(
        Dictionary<string, (float Around, float Height, float Pitch)> views
    )
    {
        foreach (var stage in StageDesign.All.Where(static stage => stage.Place != stage.Id))
            views.Add(stage.Name, views[StageDesign.All.First(place => place.Id == stage.Place).Name]);
        return views;
    }

    public static Fighter Fighter(string name) => fighters.GetOrAdd(name, key => new(() => Roster.Get(key).Build())).Value;

    public static Texture Bust(string name, Expression expression = Expression.Calm) =>
        Once($"{name} {expression}", () => Fighter(name).Bust(BustWidth, BustHeight, expression));

    public static Texture Card(string name, float share, float middle) =>
        Once($"{name} card {share} {middle}", () => Fighter(name).Card(600, 840, share, middle));

    public static Texture Face(string name) => Once($"{name} face", () => Fighter(name).Icon(200));

    public static Texture Clothes(string name) => Once($"{name} clothes", () => Fighter(name).Clothes(200));

    public static Texture Full(string name) => Once($"{name} full", () => Fighter(name).FullBody(864, 1200, PoseLibrary.Proud));

    public static Texture Scene(string place) => Once(place, () => Seen(place, SceneWidth, SceneHeight, 52));

    /// <summary>
    /// The place from its ground up to the sky. Lists begin in the sky: below a short one the houses are seen, and not a bare floor.
    /// </summary>
    public static Texture Tall(string place, int width, int height) => Seen(place, width, height, 74, pitch: 12);

    /// <summary>All islands, from high above.</summary>
    public static Texture Country(int width, int height) =>
        new Landscape(FilmSets.FortyIslands.ToModel()).Draw(new PictureCamera(Vec(6, 26, 40), Vec(0, -3, -14), 52), width, height);

    private static Texture Seen(string place, int width, int height, float fieldOfView, float? pitch = null)
    {
        var (around, eyeHeight, usual) = Views[place];
        var stage = StageDesign.All.First(design => design.Name == place).ToModel();
        var (sin, cos) = MathF.SinCos(around * Degree);
        var eye = Vec(sin * -5.5f, eyeHeight, cos * -5.5f);
        return new Landscape(stage).Draw(
            new PictureCamera(eye, eye + Vec(sin, MathF.Tan((pitch ?? usual) * Degree), cos), fieldOfView),
            width,
            height
        );
    }

    /// <summary>Fills an area with a place, cut at its edges like a photograph.</summary>
    public static void Scene(this Painter p, string place, SKRect area, float from = .5f)
    {
        var scene = Scene(place);
        var scale = Math.Max(area.Width / scene.Width, area.Height / scene.Height);
        p.Canvas.Save();
        p.Canvas.ClipRect(area);
        p.Picture(
            scene,
            Shapes.Area(
                area.Left + (area.Width - scene.Width * scale) / 2,
                area.Top + (area.Height - scene.Height * scale) * from,
                scene.Width * scale,
                scene.Height * scale
            )
        );
        p.Canvas.Restore();
    }

    public static uint Light(string fighter) => Emblem.Attributes[Cast.Code(Cast.Get(fighter).Wind)].Top;

    public static uint Deep(string fighter) => Emblem.Attributes[Cast.Code(Cast.Get(fighter).Wind)].Bottom;

    public static void Clear()
    {
        fighters.Clear();
        DepthBuffer.Clear();
        lock (latest)
            latest.Clear();
    }

    private static Texture Once(string name, Func<Texture> draw)
    {
        var place = pictures.GetOrAdd(name, _ => new WeakReference<Texture>(null!));
        lock (place)
        {
            if (!place.TryGetTarget(out var picture))
            {
                easels.Wait();
                try
                {
                    place.SetTarget(picture = draw());
                }
                finally
                {
                    easels.Release();
                }
            }
            lock (latest)
            {
                latest.Enqueue(picture);
                if (latest.Count > Held)
                    latest.Dequeue();
            }
            return picture;
        }
    }
}
