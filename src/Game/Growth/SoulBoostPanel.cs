using Vortan.Data.Rules;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using ParamType = Vortan.Data.Rules.BoostFunction.ParamType;

namespace Vortan.Game.Growth;

/// <summary>
/// One panel of a board: its sign says what it raises, its colours whether it is open. It moves when that changes, and breathes
/// while it is chosen.
/// </summary>
public sealed class SoulBoostPanel : Component
{
    public enum StateType
    {
        inactive,
        active,
        completed,
        selected,
    }

    public const int Size = 86,
        CoreSize = 176;
    private const int TouchSound = 700;

    public required Image field { get; init; }
    public required Text count { get; init; }
    public required int size { get; init; }
    public required AnimationContller states { get; init; }
    public StateType state { get; private set; }

    public static SoulBoostPanel Make(UiKit ui, int panel, Action<int> press)
    {
        var size =
            panel == BoardPlan.ClassUp ? CoreSize
            : panel == BoardPlan.AwakeningCore ? Size + 30
            : Size;
        var field = ui.Node("face", size, size).Add(new Image());
        var count = ui.Label("", new TextStyle(32, 900) { Outline = 4 }, Tint.White, size, Align.Center);
        UiKit.At(count, .5f, 0, 0, 26).Owner.SetParent(field.Owner, keepWorld: false);
        var states = ui.States(
            field.Owner,
            ("inactive", Move.Scale(1, 1, 0)),
            ("active", Move.Scale(.6f, 1, .3f, Eases.OutBack)),
            ("completed", Move.Scale(1.7f, 1, .45f, Eases.OutBack)),
            ("selected", Move.Scale(1, 1.09f, .5f, Eases.InOutSine).Then(Move.Scale(1.09f, 1, .5f, Eases.InOutSine)).Repeat())
        );
        var touch = ui.Node($"panel {panel}", size, size, field).Add(new Image { Color = Color.White.WithAlpha(0), IsTouchTarget = true });
        var button = ui.Pressable(touch);
        button.seType = (ButtonExpansion.SeType)TouchSound;
        button.onClick += () => press(panel);
        return touch.Owner.Add(
            new SoulBoostPanel
            {
                field = field,
                count = count,
                size = size,
                states = states,
            }
        );
    }

    /// <param name="isStill">It only looks so: another board is shown now.</param>
    /// <returns>Whether it has changed before the player's eyes.</returns>
    public bool Show(ParamType kind, StateType state, string words, bool isStill)
    {
        var (icon, color) = Sign(kind);
        field.Sprite = Face(size, icon, color, state);
        count.Content = words;
        var isMoving = !isStill && this.state != state;
        // Whoever was chosen and is free again needs no welcome.
        if (isMoving || state == StateType.selected)
            states.Play(
                (this.state == StateType.selected && state == StateType.active ? StateType.inactive : state).ToString(),
                isLoop: state == StateType.selected
            );
        else if (isStill)
            states.Play(nameof(StateType.inactive));
        this.state = state;
        return isMoving;
    }

    private static (string Icon, uint Color) Sign(ParamType kind) =>
        kind switch
        {
            ParamType.Health => ("heart", 0x24B36C),
            ParamType.StrikeAtk => ("fist", 0xF0562E),
            ParamType.StrikeDef => ("shield", 0xE0A020),
            ParamType.ShotAtk => ("shot", 0x2F9BFF),
            ParamType.ShotDef => ("cloak", 0x7A4FD0),
            ParamType.Critical => ("burst", 0xE04070),
            ParamType.EnergyGaugeRecovery => ("bolt", 0xE0A020),
            ParamType.StrikeArts => ("strike", 0xC8402A),
            ParamType.ShotArts => ("shot", 0x1F6FD0),
            ParamType.ExtraArts => ("extra", 0x0E9A90),
            ParamType.SpecialArts => ("special", 0xB03AC0),
            ParamType.UltimateArts => ("ultimate", 0xD08A10),
            ParamType.GuardStrikeProb or ParamType.GuardShotProb => ("shield", 0x0E9A90),
            ParamType.UniqueAbility => ("power", 0x0E9A90),
            ParamType.ExtraPanel => ("crown", 0xD08A10),
            _ => ("up", 0x7A4FD0),
        };

    private static Sprite Face(int size, string icon, uint color, StateType state) =>
        Surfaces.Paint(
            $"board panel {size} {icon} {color:X6} {state}",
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
                        p.Edge(shape, 5, Tint.White, .95f, .6f);
                        break;
                    case StateType.selected:
                        p.Glow(shape, 14, Tint.Lime, .8f);
                        p.Fill(shape, (Tint.LimeHigh, Tint.Lime));
                        p.Edge(shape, 5, Tint.White);
                        break;
                    case StateType.active:
                        p.Fill(shape, (Tint.Night500, Tint.Night700));
                        p.Edge(shape, 5, color);
                        break;
                    default:
                        p.Fill(shape, Tint.Mix(color, Tint.Night800, .72f), .92f, .92f);
                        p.Edge(shape, 3, Tint.Mix(color, Tint.White, .3f), .55f, .3f);
                        break;
                }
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
