using Vortan.Engine;
using Vortan.Engine.Text;
using Vortan.Engine.UI;
using Vortan.Game.Shell;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;
using Vortan.Tests;

namespace Vortan.Tour;

/// <summary>Finds words that are hard to read where they stand: too small, cut off, covered, or run into something else.</summary>
internal sealed class Misfits
{
    /// <summary>Below this share of their size words look squeezed beside others.</summary>
    private const float LeastShrink = .72f;

    /// <summary>Letters are drawn for their own size, so that larger ones are soft.</summary>
    private const float MostStretch = 1.03f;

    /// <summary>Outlines and soft edges may touch.</summary>
    private const float Play = 3;

    /// <summary>Nearer than a space is wide, two texts read as one.</summary>
    private const float Gap = 12;

    /// <summary>What several lines leave free above and below, since letters go deeper than capitals.</summary>
    private const float Rim = 14;

    /// <param name="Areas">Of words, one for each line.</param>
    /// <param name="List">What scrolls it. Within one list also that counts which is out of sight now.</param>
    private sealed record Thing(Graphic Graphic, Box[] Areas, Box Window, ScrollView? List, int Order)
    {
        public SceneObject At => Graphic.Owner;
        public Box Whole { get; } = Areas.Aggregate(static (a, b) => Box.Between(Vector2.Min(a.Min, b.Min), Vector2.Max(a.Max, b.Max)));

        /// <param name="room">To be left beside the other.</param>
        public bool Meets(Thing other, float room = 0) =>
            Areas.Any(area =>
                other.Areas.Any(next =>
                {
                    var both = (area with { X = area.X - room, Width = area.Width + 2 * room }).Intersect(next);
                    if (List != other.List)
                        both = both.Intersect(Window).Intersect(other.Window);
                    return both.Width > Play && both.Height > Play;
                })
            );

        public bool Holds(Thing other) => !IsCut(other.Whole, Whole);
    }

    private readonly List<Thing> words = [],
        pictures = [];
    private readonly Box screen;
    private int order;

    private Misfits(World world)
    {
        foreach (var canvas in CanvasList.Of(world).InOrder)
        {
            screen = canvas.Owner.Rect.Box;
            // What lies behind a dialog is only a colour.
            if (canvas.Owner.GetInParents<SceneBase>() is { sceneType: SceneType.Dialog, IsSeen: true })
                Clear();
            Look(canvas.Owner, canvas, screen, null, 1);
        }
    }

    /// <summary>One line for each fault.</summary>
    public static IEnumerable<string> On(World world)
    {
        var page = new Misfits(world);
        return page.words.SelectMany(word => page.FaultsOf(word, (Text)word.Graphic).Select(fault => $"{fault}: {Describe(word)}"));
    }

    private void Look(SceneObject at, Canvas canvas, Box window, ScrollView? list, float alpha)
    {
        const float Faint = .3f;
        if (!at.ActiveInHierarchy || at != canvas.Owner && at.Get<Canvas>() != null)
            return;
        foreach (var part in at.Components)
            if (part is CanvasGroup group)
                alpha *= group.Alpha;
            else if (part is RectMask { IsActiveAndEnabled: true })
                (window, list) = (window.Intersect(at.Rect.Area), at.GetInParents<ScrollView>() ?? list);
        if (alpha < Faint)
            return;
        foreach (var part in at.Components)
            if (part is Graphic { IsActiveAndEnabled: true } graphic and not TouchArea && graphic.Alpha * alpha > Faint)
                Add(graphic, window, list);
        foreach (var child in at.Children)
            Look(child, canvas, window, list, alpha);
    }

    private void Add(Graphic graphic, Box window, ScrollView? list)
    {
        var rect = graphic.Owner.Rect;
        if (graphic is Text text)
        {
            if (text.Content.Length > 0)
                words.Add(new(text, [.. text.Lines.Select(line => AreaOf(rect, line))], window, list, order++));
            return;
        }
        // A page's ground, or one page over another.
        if (!IsCut(screen, rect.Area.Intersect(window)))
        {
            Clear();
            return;
        }
        pictures.Add(new(graphic, [rect.Area], window, list, order++));
    }

    private void Clear()
    {
        words.Clear();
        pictures.Clear();
    }

    private IEnumerable<string> FaultsOf(Thing word, Text text)
    {
        // Bars that this page has no use for wait outside.
        if (word.List == null && IsApart(word.Whole, word.Window))
            yield break;
        var scale = MathF.Abs(text.Owner.Rect.WorldMatrix.M11);
        var size = text.Style.Size * text.Shrink * scale;
        if (size < Style.Least - .5f)
            yield return $"small {size:0}";
        if (text.Shrink < LeastShrink)
            yield return $"squeezed {text.Shrink:0.00}";
        if (scale > MostStretch * text.Enlarged)
            yield return $"blurred {scale:0.00}";
        if (word.List == null && IsCut(word.Whole, word.Window))
            yield return "cut off";
        // Captions stand below their picture on purpose.
        if (
            FrameOf(word.At)?.Rect.Area is { } frame
            && frame.Contains(word.Whole.Center)
            && (
                IsCut(word.Whole, frame)
                || word.Areas.Length > 1 && IsCut(word.Whole, frame with { Y = frame.Y + Rim, Height = frame.Height - 2 * Rim })
            )
        )
            yield return "beyond its frame";
        // What lies between two words keeps them apart.
        var ground = pictures.FindLast(picture => picture.Order < word.Order && picture.Holds(word))?.Order ?? 0;
        foreach (var other in words.Where(other => other.Order > ground && other.Order < word.Order && other.Meets(word, Gap)))
            yield return $"meets {Describe(other)}";
        var touched = pictures
            .Where(picture => picture.Order > ground && picture.Meets(word))
            .ToLookup(picture => picture.Order > word.Order);
        if (touched[true].FirstOrDefault(picture => !picture.Holds(word)) is { } cover)
            yield return $"under {Finger.PathOf(cover.At)}";
        var own = word.At.GetInParents<ButtonExpansion>();
        if (
            touched[false].FirstOrDefault(picture => picture.At.GetInParents<ButtonExpansion>() is { } button && button != own) is
            { } stranger
        )
            yield return $"meets button {Finger.PathOf(stranger.At)}";
    }

    private static SceneObject? FrameOf(SceneObject at)
    {
        for (var above = at.Parent; above != null; above = above.Parent)
            if (above.Get<Image>() is { IsActiveAndEnabled: true, Alpha: > .1f })
                return above;
        return null;
    }

    private static bool IsApart(Box a, Box b) => a.Intersect(b) is { Width: 0 } or { Height: 0 };

    private static bool IsCut(Box box, Box by) =>
        box.X < by.X - Play || box.Y < by.Y - Play || box.Max.X > by.Max.X + Play || box.Max.Y > by.Max.Y + Play;

    private static Box AreaOf(RectTransform rect, Box local)
    {
        Vector3 a = rect.TransformPoint(new(local.Min, 0)),
            b = rect.TransformPoint(new(local.Max, 0));
        return Box.Between(new(Math.Min(a.X, b.X), Math.Min(a.Y, b.Y)), new(Math.Max(a.X, b.X), Math.Max(a.Y, b.Y)));
    }

    private static string Describe(Thing word) => $"\"{((Text)word.Graphic).Content}\" {Finger.PathOf(word.At)}";
}
