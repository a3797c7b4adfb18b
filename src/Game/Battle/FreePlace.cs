namespace Vortan.Game.Battle;

/// <summary>Finds room between things that must not be covered.</summary>
internal static class FreePlace
{
    /// <summary>The middle of the nearest room of this size; null when there is none.</summary>
    /// <param name="inside">It doesn't leave this.</param>
    public static Vector2? Near(Vector2 wish, Vector2 size, Box inside, IReadOnlyList<Box> taken)
    {
        var (least, most) = (inside.Min + size / 2, Vector2.Max(inside.Min, inside.Max - size / 2));
        wish = Vector2.Max(least, Vector2.Min(wish, most));
        if (IsFree(wish))
            return wish;
        // The nearest one touches what is in the way, with one side or with two.
        List<float> columns = [wish.X],
            rows = [wish.Y];
        foreach (var box in taken)
        {
            columns.AddRange(box.Min.X - size.X / 2, box.Max.X + size.X / 2);
            rows.AddRange(box.Min.Y - size.Y / 2, box.Max.Y + size.Y / 2);
        }
        var (best, way) = ((Vector2?)null, float.MaxValue);
        foreach (var x in columns)
        foreach (var y in rows)
        {
            var place = new Vector2(x, y);
            var distance = Vector2.DistanceSquared(place, wish);
            if (distance < way && place == Vector2.Clamp(place, least, most) && IsFree(place))
                (best, way) = (place, distance);
        }
        return best;

        bool IsFree(Vector2 place)
        {
            // Touching is allowed.
            var half = size / 2 - new Vector2(.01f);
            foreach (var box in taken)
                if (
                    MathF.Abs(box.Center.X - place.X) < half.X + box.Width / 2
                    && MathF.Abs(box.Center.Y - place.Y) < half.Y + box.Height / 2
                )
                    return false;
            return true;
        }
    }
}
