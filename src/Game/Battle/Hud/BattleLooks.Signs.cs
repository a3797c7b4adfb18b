/*
 * Paints the signs that show how the fight stands: pennants, the frame for further lives, wind
 * arrows and the effects on a fighter. ShowWind takes a percentage and puts on an Image one of
 * four arrows, which are painted ahead and kept in winds. It doesn't ask IsWindShown, so a caller
 * who cares about side and phase must do so itself. Status first turns an effect's kind and type
 * into the name of a sign, then paints that sign on a ground that tells good from bad, and gives
 * null where there is no sign.
 */
using SkiaSharp;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

// What tells without words how the fight stands.
internal static partial class BattleLooks
{
    /// <summary>One of the seven that make the finisher ready.</summary>
    public static Sprite Pennant(bool isThere) =>
        Surfaces.Paint(
            $"battle pennant {isThere}",
            26,
            24,
            default,
            10,
            (p, r) =>
            {
                using var key = Shapes.Slat(r, 7);
                // A pennant that is there shines, while a missing one is dark and slightly
                // see-through, so the row can be counted at a glance.
                if (isThere)
                    p.Glow(key, 8, Tint.Gold, .8f);
                else
                    p.Shadow(key, 2, 4, .4f);
                p.Fill(key, isThere ? (0xFFF4B0, 0xFF9A1E) : (Tint.Night600, Tint.Night900), isThere ? 1 : .85f);
                p.Edge(key, 2.5f, Tint.White, isThere ? 1 : .4f, isThere ? .8f : .2f);
            }
        );

    /// <summary>Around the health of a fighter with further lives.</summary>
    public static Sprite StockFrame(int width, int height) =>
        Surfaces.Paint(
            "battle stock frame",
            width,
            height,
            default,
            14,
            (p, r) =>
            {
                // A division of whole numbers: a height of 34 gives 6, and one below 5 gives 0.
                using var frame = Shapes.Slat(r, height / 5);
                p.Canvas.Save();
                // Keeps the glow off the inside of the frame, where the health is shown.
                p.Canvas.ClipPath(frame, SKClipOperation.Difference, antialias: true);
                p.Glow(frame, 8, Tint.Gold);
                p.Canvas.Restore();
                // After Restore, or the clip would take away the inner half of the line.
                p.Line(frame, 5, (Tint.GoldHigh, Tint.Gold));
            }
        );

    /// <summary>An arrow up for the stronger wind, down for the weaker one; two where it decides the fight.</summary>
    /// <param name="rise">Percent of damage more, or less.</param>
    public static Sprite Wind(int rise) => winds[(rise > 0 ? 0 : 2) + (Math.Abs(rise) > Decisive ? 1 : 0)];

    /// <summary>Only the player's fighters show their advantage, from the fight on. In taught battles it is there at once.</summary>
    public static bool IsWindShown(this TeamManager team) =>
        team.isLocalTeam
        && team.battle.currentFlowRole
            >= (team.battle.battleSetting.mode is Mode.Tutorial or Mode.DopTutorial ? FlowRole.Fadein : FlowRole.Fight);

    /// <summary>Shows how a fighter's colour stands against the opponent's; nothing where neither is the stronger.</summary>
    public static void ShowWind(this Image sign, int rise)
    {
        // Zero must not reach Wind, which would take it for a fall and give the arrow down. The
        // image is switched off instead and keeps its former sprite.
        if (sign.Enabled = rise != 0)
            sign.Sprite = Wind(rise);
    }

    /// <summary>
    /// The limit itself doesn't count as decisive: 50 gives one arrow, 51 gives two, and the same
    /// holds below zero.
    /// </summary>
    private const int Decisive = 50;
    /// <summary>
    /// Wind counts on this order, up before down and single before double: 30 gives place 0, 80
    /// place 1, -30 place 2 and -80 place 3. They are painted when the static fields of the class
    /// are set up, so PaintWind should not read static fields from the class's other files, whose
    /// order of setting up is not fixed.
    /// </summary>
    private static readonly Sprite[] winds =
    [
        PaintWind(true, false),
        PaintWind(true, true),
        PaintWind(false, false),
        PaintWind(false, true),
    ];

    private static Sprite PaintWind(bool isUp, bool isDecisive) =>
        Surfaces.Paint(
            $"battle wind {isUp} {isDecisive}",
            46,
            46,
            default,
            8,
            (p, r) =>
            {
                using var disc = Shapes.Circle(r.MidX, r.MidY, 21);
                p.Shadow(disc, 2, 4, .5f);
                p.Fill(disc, isUp ? (Tint.LimeHigh, Tint.Lime) : (0xFF8C84, Tint.CoralDeep));
                p.Edge(disc, 3, Tint.Ink);
                // Y grows downwards, so -1 turns the arrow up. The shapes below are written once,
                // with the tip at a positive distance along the way.
                var way = isUp ? -1 : 1;
                // Two arrows lie one above the other, a single one in the middle. The offset is
                // not turned by way. Pointing up, the upper arrow covers -15 to -4 and the lower
                // one -2 to 9, so a gap of 2 parts them.
                foreach (var at in isDecisive ? [-6f, 7f] : new[] { 0f })
                {
                    SKPoint Point(float x, float along) => new(r.MidX + x, r.MidY + at + along * way);
                    using var arrow = isDecisive
                        ? Shapes.Polygon(2, Point(0, 9), Point(12, -2), Point(0, 2), Point(-12, -2))
                        : Shapes.Polygon(
                            2,
                            Point(0, 12),
                            Point(12, 0),
                            Point(5, 0),
                            Point(5, -10),
                            Point(-5, -10),
                            Point(-5, 0),
                            Point(-12, 0)
                        );
                    p.Fill(arrow, isUp ? Tint.Ink : Tint.White);
                }
            }
        );

    /// <summary>An effect on a fighter. Colour and arrow show whether it is good or bad. Null for one without a sign.</summary>
    public static Sprite? Status(SStatusIcon icon)
    {
        Blend2 gain = (0x4FD8B0, 0x0E7A78),
            loss = (0xFF8A6A, 0xB02A4A),
            illness = (0xD070F0, 0x6A1E9A);
        // The distance between the two numbers of such a pair: 7 and 10,007 both give 7. Only a
        // Variation is folded like this; the other kinds keep their number.
        const int twin = 10_000;
        // What makes a value fall shows the same thing as what makes it rise.
        var sign = (icon.kind, icon.kind == StatusIconKind.Variation ? icon.type % twin : icon.type) switch
        {
            (StatusIconKind.Ailment, var ailment) => AilmentLook.All[ailment].Sign,
            (
                StatusIconKind.Enhancement,
                (int)CharacterEnhancement.Regeneration
                    or (int)CharacterEnhancement.HealthDrain
                    or (int)CharacterEnhancement.HealthGain_Special
            ) => "heart",
            (StatusIconKind.Enhancement, (int)CharacterEnhancement.EnergyDrain) => "bolt",
            (StatusIconKind.Enhancement, (int)CharacterEnhancement.IgnoreDisadvantage) => "kite",
            (StatusIconKind.Enhancement, (int)CharacterEnhancement.AntiExtraCover) => "swap",
            (StatusIconKind.Enhancement, (int)CharacterEnhancement.Count_Immortal) => "crown",
            (StatusIconKind.Enhancement, _) => "star",
            (_, (int)StatusIconType.StrikeAtkUp) => "fist",
            (_, (int)StatusIconType.ShotAtkUp) => "shot",
            (_, (int)StatusIconType.AtkUp) => "up",
            (_, (int)StatusIconType.CriticalProbUp or (int)StatusIconType.CriticalDmgUp) => "burst",
            (_, (int)StatusIconType.EffectiveDmgUp) => "kite",
            (_, (int)StatusIconType.ArtsCostDown_Shot) => "card",
            (_, (int)StatusIconType.ArtsFaintAttachProbUp_Special) => "special",
            // Ability buttons fill sooner.
            (_, (int)StatusIconType.TemporaryGoodIcon0) => "clock",
            (_, (int)StatusIconType.SendingDmgUp) => "duel",
            (_, (int)StatusIconType.EnergyRecoveryUp) => "bolt",
            (_, (int)StatusIconType.VanishRecoveryUp) => "cloak",
            (_, (int)StatusIconType.ArtsCardDrawSpeedUp) => "fast",
            (_, (int)StatusIconType.ReceivingHealthRecoveryUp) => "heart",
            (
                _,
                (int)StatusIconType.DefUp
                    or (int)StatusIconType.StrikeDefUp
                    or (int)StatusIconType.ShotDefUp
                    or (int)StatusIconType.ReceivingDmgDown
            ) => "shield",
            _ => null,
        };
        // Not reached by an enhancement, as those not listed get "star" above. Types of the
        // remaining kinds that the table doesn't know end here, so callers must be ready for null.
        if (sign == null)
            return null;
        var (isGood, isChange) = (icon.isGood, icon.kind == StatusIconKind.Variation);
        // Cards that cost less are good.
        var isRise = isGood != (sign == "card");
        // The name holds all that the callback depends on, as isRise follows from sign and isGood.
        // Effects with the same sign share a picture: DefUp and ShotDefUp are both a "shield".
        return Surfaces.Paint(
            $"battle status {sign} {isGood} {isChange}",
            56,
            56,
            default,
            12,
            (p, r) =>
            {
                using var cell = Shapes.Kite(r, 15, 4);
                p.Shadow(cell, 4, 6, .45f);
                // Good comes first, whatever the kind. What is bad is red if it changes a value,
                // and violet otherwise.
                p.Fill(
                    cell,
                    isGood ? gain
                        : isChange ? loss
                        : illness
                );
                // Moved 4 to the left where an arrow takes up the right side.
                p.Icon(sign, r.MidX - (isChange ? 4 : 0), r.MidY - 3, 38, Tint.White, Tint.White);
                if (isChange)
                {
                    // A good "shield" points up and a bad one down; a good "card" points down, as
                    // isRise is turned round for it. Pointing up, the tip lies 9 above y and the
                    // base 7 below; up as -1 mirrors both.
                    var (x, y, up) = (r.Right - 12, r.MidY - 8, isRise ? 1 : -1);
                    using var arrow = Shapes.Polygon(2, new(x - 10, y + 7 * up), new(x, y - 9 * up), new(x + 10, y + 7 * up));
                    p.Fill(arrow, isGood ? Tint.LimeHigh : Tint.Gold);
                    // A dark line around the arrow, which parts it from the ground and from the
                    // sign it may touch.
                    p.Line(arrow, 2.5f, Tint.Night900, .8f);
                }
                p.Edge(cell, 3, Tint.White, .9f, .4f);
            }
        );
    }
}
