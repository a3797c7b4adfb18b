/*
 * Builds and redraws one touchable panel of a board. Make stacks a see-through touch area, a face
 * with its text, a cursor and, for cores, a ring, and prepares the named clips. After that Show is
 * the main entry: it repaints the face, compares the new state with the stored one to choose a
 * clip, and reports whether the panel has just become openable. Fill moves only the ring and is
 * independent of the state. The sprites are painted by the static methods at the end, which share
 * one outline.
 */
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using ParamType = Vortan.Data.Rules.BoostFunction.ParamType;

namespace Vortan.Game.Growth;

/// <summary>One panel of a board: the sign and the value of its effect, in colours that tell whether it is open.</summary>
public sealed class SoulBoostPanel : Component
{
    /// <summary>
    /// The names double as clip names, through nameof and ToString, so they must match the clips
    /// listed in Make. The first value is also the state of a new panel.
    /// </summary>
    public enum StateType
    {
        inactive,
        active,
        completed,
        selected,
    }

    public const int Size = 86,
        CoreSize = 176;
    private const uint Orange = 0xF08A24,
        Purple = 0x9A4FD0;

    /// <summary>
    /// Kept so that the next Fill can stop a run that is still going.
    /// </summary>
    private Routine? filling;
    /// <summary>
    /// Made when an awakening panel first shows an ability, then only switched on and off.
    /// </summary>
    private PanelSparks? sparks;

    public required UiKit Kit { get; init; }
    public required Image field { get; init; }

    /// <summary>Marks the panel that was touched last.</summary>
    public required Image cursor { get; init; }
    public required AnimationContller cursorAnimation { get; init; }
    public required Text count { get; init; }

    /// <summary>Around cores: the share of what opens them.</summary>
    public required (Image Way, Image Filled)? ring { get; init; }
    public required int size { get; init; }

    /// <summary>Open panels of the awakening have a golden edge.</summary>
    public required bool isPlenty { get; init; }
    public required AnimationContller states { get; init; }
    public required ButtonExpansion button { get; init; }
    public bool IsTouchable
    {
        // Only decides whether touches land; the look of the panel stays as it is.
        set => button.raycastField!.IsTouchTarget = value;
    }
    /// <summary>
    /// Written by Show alone. It begins as inactive, so a new panel whose first Show is active and
    /// not still counts as opening up.
    /// </summary>
    public StateType state { get; private set; }

    /// <summary>Chooses how the awakening core opens: 0 to 3, and anything else is the usual way.</summary>
    public int effectPattern { get; set; } = -1;

    public static SoulBoostPanel Make(UiKit ui, int panel, Action<int> press)
    {
        // Gives 176 for the class core, 116 for the awakening core and 86 for the rest.
        var size =
            panel == BoardPlan.ClassUp ? CoreSize
            : panel == BoardPlan.AwakeningCore ? Size + 30
            : Size;
        var field = ui.Node("face", size, size).Add(new Image());
        var isCore = panel is BoardPlan.ClassUp or BoardPlan.AwakeningCore;
        var count = ui.Label("", new TextStyle(isCore ? 32 : 21, 900) { Outline = 4 }, Tint.White, size, Align.Center);
        count.Overflow = Overflow.Fit;
        // A child of the face, so the text scales and turns with it.
        UiKit.At(count, .5f, 0, 0, isCore ? 26 : 12).Owner.SetParent(field.Owner);
        var cursor = ui.Node("cursor", size + 24, size + 24).Add(new Image { Sprite = Cursor(size + 24), Enabled = false });
        var cursorAnimation = ui.States(
            cursor.Owner,
            ("loop", Move.Scale(1, 1.08f, .45f, Eases.InOutSine).Then(Move.Scale(1.08f, 1, .45f, Eases.InOutSine)).Repeat())
        );
        // The clips move the face, not the touch area, so the target keeps its size meanwhile.
        // "inactive" takes no time and puts the face back to scale 1 without a turn, which is how
        // Show ends the endless "selected" pulse. The other clips run once and also end at scale 1
        // and turn 0, so the next one starts from rest. LimitChange_3, for example, takes three
        // swings of .14 and a beat of .38, .8 seconds together.
        var states = ui.States(
            field.Owner,
            ("inactive", Move.Scale(1, 1, 0).With(Move.Turn(0, 0, 0))),
            ("active", Move.Scale(.6f, 1, .3f, Eases.OutBack)),
            ("completed", Move.Scale(1.7f, 1, .45f, Eases.OutBack)),
            ("selected", Move.Scale(1, 1.09f, .5f, Eases.InOutSine).Then(Move.Scale(1.09f, 1, .5f, Eases.InOutSine)).Repeat()),
            ("LimitChange_0", Move.Turn(-360, 0, .7f, Eases.OutCubic).With(Move.Scale(.3f, 1, .7f, Eases.OutBack))),
            ("LimitChange_1", Beat(1.5f).Then(Beat(1.9f))),
            ("LimitChange_2", Move.Scale(3, 1, .6f, Eases.OutCubic).With(Move.Turn(90, 0, .6f, Eases.OutCubic))),
            ("LimitChange_3", Swing(0, 24).Then(Swing(24, -24)).Then(Swing(-24, 0)).Then(Beat(1.7f)))
        );
        (Image Way, Image Filled)? ring = isCore ? (Ring(Tint.Night900), Ring(panel == BoardPlan.ClassUp ? Tint.Lime : Tint.Gold)) : null;
        // The radial type is what lets FillAmount draw the upper ring as a sweep over the dimmer
        // full one.
        if (ring is { } parts)
            (parts.Way.Alpha, parts.Filled.Type, parts.Filled.FillMethod) = (.6f, ImageType.Filled, FillMethod.Radial360);
        Element[] signs = ring is { } around ? [around.Way, around.Filled] : [];
        // Alpha 0 hides this image, yet it is the one that takes touches.
        var touch = ui.Node($"panel {panel}", size, size, [.. signs, cursor, field])
            .Add(new Image { Color = Color.White.WithAlpha(0), IsTouchTarget = true });
        var button = ui.Pressable(touch);
        button.seType = (ButtonExpansion.SeType)SystemCue.sys_soulboost_paneltouch;
        button.onClick += () => press(panel);
        return touch.Owner.Add(
            new SoulBoostPanel
            {
                Kit = ui,
                field = field,
                cursor = cursor,
                cursorAnimation = cursorAnimation,
                count = count,
                ring = ring,
                size = size,
                isPlenty = panel >= BoardPlan.AwakeningCore,
                states = states,
                button = button,
            }
        );

        // Reaches 22 beyond the core on each side: 220 for the class core, 160 for the awakening
        // core.
        Image Ring(uint color) => ui.Picture(RingAround(size + 44, color), size + 44, size + 44);
    }

    /// <summary>
    /// Swells to the given scale and settles back at 1, in .38 seconds.
    /// </summary>
    private static Move Beat(float most) => Move.Scale(1, most, .14f, Eases.OutCubic).Then(Move.Scale(most, 1, .24f, Eases.OutBack));

    private static Move Swing(float from, float to) => Move.Turn(from, to, .14f, Eases.InOutSine);

    /// <param name="isLooked">It was touched last.</param>
    /// <param name="isStill">Another board is shown now, so nothing moves.</param>
    /// <returns>It can be opened now, and could not before.</returns>
    public bool Show(ParamType kind, StateType state, string words, bool isLooked, bool isStill)
    {
        // Started only when the cursor appears, so repeated calls don't jerk the pulse back to its
        // start. The test must come before Enabled is set.
        if (isLooked && !cursor.Enabled)
            cursorAnimation.Play("loop", isLoop: true);
        cursor.Enabled = isLooked;
        var (icon, color) = Sign(kind);
        field.Sprite = Face(size, icon, color, state, isPlenty);
        count.Content = words;
        if (kind == ParamType.UniqueAbility && isPlenty)
            ShowAbility(state != StateType.inactive);
        // Compares with the old state, so it has to come before the assignment below. A selected
        // panel plays its pulse on each call, even when still; any other still panel is put to
        // rest; an unchanged one keeps its running clip. effectPattern is read only on a moving
        // change to completed, so it must be set before that call, and it works on whichever panel
        // carries it.
        var isMoving = !isStill && this.state != state;
        // A panel that is only no longer chosen doesn't play its opening.
        if (isMoving || state == StateType.selected)
            states.Play(
                state switch
                {
                    StateType.active when this.state == StateType.selected => nameof(StateType.inactive),
                    StateType.completed when effectPattern is >= 0 and <= 3 => $"LimitChange_{effectPattern}",
                    _ => state.ToString(),
                },
                isLoop: state == StateType.selected
            );
        else if (isStill)
            states.Play(nameof(StateType.inactive));
        // Only inactive to active counts. Going back from selected to active doesn't, and neither
        // does a change on a still call. That change is stored all the same, so it isn't reported
        // later either.
        var opensUp = isMoving && (this.state, state) == (StateType.inactive, StateType.active);
        this.state = state;
        return opensUp;
    }

    /// <summary>Its name stands below the panel, where it has room.</summary>
    private void ShowAbility(bool canOpen)
    {
        const float Width = 168;
        count.Owner.Rect.Width = Width;
        // Make put the text 12 above the lower edge, or 26 on a core; this moves it 16 below.
        UiKit.At(count, .5f, 0, 0, -16);
        if (sparks == null)
        {
            sparks = PanelSparks.Make(Kit, size);
            sparks.Owner.SetParent(Owner);
        }
        sparks.Owner.Active = canOpen;
    }

    /// <summary>Shows how much of what a core needs is there.</summary>
    /// <param name="share">Null hides the ring: nothing is needed any more.</param>
    public void Fill(float? share, bool isStill)
    {
        const float Time = .3f;
        if (ring is not { } parts)
            return;
        // Must come first, or the old run would go on writing FillAmount over the new value.
        Stop(filling);
        parts.Way.Enabled = parts.Filled.Enabled = share != null;
        // A still call jumps to the share. Otherwise the ring runs from what it shows at this
        // moment, so a fill from .2 to .5 that is cut off at .3 goes on from .3. An equal share
        // starts nothing.
        if (isStill)
            parts.Filled.FillAmount = share ?? 0;
        else if (share is { } now && now != parts.Filled.FillAmount)
            filling = Tween.Between(this, parts.Filled.FillAmount, now, Time, shown => parts.Filled.FillAmount = shown);
    }

    /// <summary>The core can be opened from now on. It looks the same before.</summary>
    public void OpenUp() => states.Play(nameof(StateType.active));

    /// <summary>What a panel raises, as it stands on the panel.</summary>
    public static Sprite SignOf(ParamType kind, int size)
    {
        // Taken from the same table as the face, so a sign shown elsewhere matches its panel.
        var (icon, color) = Sign(kind);
        return Surfaces.Icon(icon, size, color, color);
    }

    /// <summary>
    /// The name spells out size and colour, all that the drawing depends on. Anything new that
    /// changes the picture belongs in the name too.
    /// </summary>
    private static Sprite RingAround(int size, uint color) =>
        Surfaces.Paint(
            $"board ring {size} {color:X6}",
            size,
            size,
            default,
            4,
            (p, box) =>
            {
                using var shape = Shapes.Kite(box, size * .26f, size * .08f);
                p.Edge(shape, 9, color);
            }
        );

    private static Sprite Cursor(int size) =>
        Surfaces.Paint(
            $"board cursor {size}",
            size,
            size,
            default,
            8,
            (p, box) =>
            {
                using var shape = Shapes.Kite(box, size * .26f, size * .08f);
                p.Edge(shape, 5, Tint.White);
            }
        );

    /// <summary>
    /// Icon and colour tell a kind only together: "shot" is yellow for attack and purple for arts,
    /// and "shield" serves both defence and guarding. The two guard chances look the same. A kind
    /// without a line of its own gets the "up" sign.
    /// </summary>
    private static (string Icon, uint Color) Sign(ParamType kind) =>
        kind switch
        {
            ParamType.Health => ("heart", Orange),
            ParamType.StrikeAtk => ("fist", 0xE0322C),
            ParamType.ShotAtk => ("shot", 0xE8C020),
            ParamType.StrikeDef => ("shield", 0x2F6BFF),
            ParamType.ShotDef => ("cloak", 0x24C4E0),
            ParamType.Critical => ("burst", 0x24B36C),
            ParamType.EnergyGaugeRecovery => ("bolt", 0xE0A020),
            ParamType.StrikeArts => ("strike", Purple),
            ParamType.ShotArts => ("shot", Purple),
            ParamType.ExtraArts => ("extra", Purple),
            ParamType.SpecialArts => ("special", Purple),
            ParamType.UltimateArts => ("ultimate", Purple),
            ParamType.GuardStrikeProb or ParamType.GuardShotProb => ("shield", 0x0E9A90),
            ParamType.UniqueAbility => ("power", 0x0E9A90),
            ParamType.ExtraPanel => ("crown", 0xD08A10),
            _ => ("up", 0x7A4FD0),
        };

    /// <summary>
    /// Its name holds all five arguments, so faces that differ in any of them have different names.
    /// </summary>
    private static Sprite Face(int size, string icon, uint color, StateType state, bool isPlenty) =>
        Surfaces.Paint(
            $"board panel {size} {icon} {color:X6} {state} {isPlenty}",
            size,
            size,
            default,
            18,
            (p, box) =>
            {
                using var shape = Shapes.Kite(box, size * .26f, size * .08f);
                switch (state)
                {
                    case StateType.completed:
                        p.Glow(shape, 10, color, .5f);
                        p.Fill(shape, color);
                        if (isPlenty)
                            p.Edge(shape, 7, (Tint.GoldHigh, Tint.GoldLow));
                        else
                            p.Edge(shape, 5, Tint.White, .95f, .6f);
                        break;
                    case StateType.selected:
                        p.Glow(shape, 14, Tint.Lime, .8f);
                        p.Fill(shape, (Tint.LimeHigh, Tint.Lime));
                        p.Edge(shape, 5, Tint.White);
                        break;
                    // Dark inside, with the kind's colour kept for the edge and the icon's second
                    // tint; a completed panel is filled with that colour instead.
                    case StateType.active:
                        p.Fill(shape, (Tint.Night500, Tint.Night700));
                        p.Edge(shape, 5, color);
                        break;
                    default:
                        p.Fill(shape, Tint.Mix(color, Tint.Night800, .72f), .92f, .92f);
                        p.Edge(shape, 3, Tint.Mix(color, Tint.White, .3f), .55f, .3f);
                        break;
                }
                // Dark on the bright lime of a selected panel, pale on the dimmed inactive one,
                // white on the others.
                var sign = state switch
                {
                    StateType.selected => Tint.Ink,
                    StateType.inactive => Tint.Mix(color, Tint.White, .45f),
                    _ => Tint.White,
                };
                p.Icon(icon, box.MidX, box.MidY, size * .58f, sign, state == StateType.active ? color : sign);
            }
        );
}
