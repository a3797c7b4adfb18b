/*
 * Keeps pattern outlines as SVG path data, one constant string each, which pattern callbacks such
 * as the one in Outfits.Robe hand to Shape with a colour, a place and a small size. The commands
 * are all uppercase, so every coordinate is absolute on the field, and a motif of several pieces,
 * such as Sun, is a row of closed runs from M to Z in one string.
 */
namespace Vortan.Content.Fighters;

/// <summary>Outlines for patterns on clothes, on a field from -1 to 1 with y downwards.</summary>
internal static class Motifs
{
    /// <summary>
    /// Two bars with the same slant, each .4 wide and .5 further right at the top than at the
    /// bottom. The second is the first moved by .7, which leaves a gap of .3. Its corner at 1.05
    /// goes a little past the field, as Wave does on both sides.
    /// </summary>
    public const string Slats = "M -.55 1 L -.05 -1 L .35 -1 L -.15 1 Z M .15 1 L .65 -1 L 1.05 -1 L .55 1 Z",
        Wave = "M -1.05 1 Q -1.05 -.2 -.3 -.8 Q .5 -1.2 .75 -.4 Q .4 -.5 .2 -.1 Q .1 .7 1.05 1 Z",
        Leaf = "M 0 -1 Q .9 -.2 0 1 Q -.9 -.2 0 -1 Z",
        Petal = "M 0 -1 C .8 -.6 .8 .5 0 1 C -.8 .5 -.8 -.6 0 -1 Z",
        Point = "M -1 1 L 0 -1 L 1 1 Z",
        Diamond = "M 0 -1 L .62 0 L 0 1 L -.62 0 Z",
        Drop = "M 0 -1 Q .8 .1 .6 .5 Q 0 1.3 -.6 .5 Q -.8 .1 0 -1 Z",
        Bolt = "M .3 -1 L -.6 .15 L -.05 .15 L -.3 1 L .65 -.25 L .1 -.25 Z",
        Moon = "M .35 -.95 A 1 1 0 1 0 .35 .95 A .8 .95 0 1 1 .35 -.95 Z",
        Star = "M 0 -1 L .22 -.22 L 1 0 L .22 .22 L 0 1 L -.22 .22 L -1 0 L -.22 -.22 Z",
        Sun =
            "M 0 -.5 A .5 .5 0 1 1 -.01 -.5 Z M -.1 -.65 L 0 -1 L .1 -.65 Z M .65 -.1 L 1 0 L .65 .1 Z M -.1 .65 L 0 1 L .1 .65 Z M -.65 -.1 L -1 0 L -.65 .1 Z",
        Letter = "M -1 -.65 L 1 -.65 L 1 .65 L -1 .65 Z M -.78 -.42 L 0 .22 L .78 -.42 L .62 -.48 L 0 .02 L -.62 -.48 Z",
        Flame = "M 0 1 Q -1 .7 -.6 -.1 Q -.4 .2 -.25 .2 Q -.45 -.6 .2 -1 Q .1 -.5 .5 -.1 Q .95 .6 0 1 Z",
        Curl =
            "M -.9 .35 A .9 .9 0 1 1 .7 .55 A .62 .62 0 1 1 -.25 -.35 A .42 .42 0 1 1 .2 .28 L .05 .12 A .2 .2 0 1 0 -.1 -.15 A .40 .40 0 1 0 .5 .42 A .68 .68 0 1 0 -.68 .30 Z",
        Gash = "M -1 .12 L -.55 -.10 L -.15 -.03 L .35 -.20 L 1 -.12 L .45 .03 L .1 .17 L -.4 .09 Z",
        Block = "M -.92 -.8 L .92 -.8 L .92 .8 L -.92 .8 Z";
}
