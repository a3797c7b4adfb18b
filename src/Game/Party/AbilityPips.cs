using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Party;

/// <summary>On a member's picture: a pip for each ability that strengthens the member, and a light when a new one does.</summary>
public sealed class AbilityPips : Component
{
    private const int Most = 9,
        Size = 10;

    public required Image[] pips { get; init; }
    public required AnimationContller light { get; init; }

    /// <summary>Puts them on the picture.</summary>
    public static AbilityPips Make(UiKit ui, FrameIcon icon)
    {
        var size = icon.size;
        var light = ui.Surface(
            Surfaces.Paint(
                $"party help {size}",
                size,
                size,
                default,
                16,
                (p, box) =>
                {
                    using var shape = Shapes.Kite(box, size * .2f, size * .06f);
                    p.Glow(shape, 14, Tint.LimeHigh, .4f);
                    p.Edge(shape, 8, Tint.LimeHigh);
                }
            ),
            size,
            size
        );
        light.Owner.SetParent(icon.Owner);
        light.Owner.Add(new CanvasGroup { Alpha = 0 });
        var states = ui.States(
            light.Owner,
            ("buff", Move.Fade(0, 1, .12f).With(Move.Scale(1.3f, 1, .28f, Eases.OutBack)).Then(Move.Fade(1, 0, .45f)))
        );
        Image[] pips = [.. Enumerable.Range(0, Most).Select(_ => ui.Surface(Pip, Size, Size))];
        // They end above the level and the stars.
        var step = Math.Min(12, (size * .72f - 15) / Most);
        foreach (var (i, pip) in pips.Index())
        {
            UiKit.At(pip, 1, 1, -14, -15 - i * step).Owner.SetParent(icon.Owner);
            pip.Owner.Active = false;
        }
        return icon.Owner.Add(new AbilityPips { pips = pips, light = states });
    }

    /// <param name="count">Abilities of others in the party, and pieces that are worn.</param>
    public void Show(int count)
    {
        foreach (var (i, pip) in pips.Index())
            pip.Owner.Active = i < count;
    }

    /// <summary>Whether a member is reached by a new ability. Fewer abilities than before are no reason to light up.</summary>
    /// <param name="before">Whose abilities reached the member before; null for a new member.</param>
    public static bool IsHelpedAnew(IReadOnlySet<int> now, IReadOnlySet<int>? before) =>
        now.Count >= (before?.Count ?? 0) && now.Any(owner => before?.Contains(owner) != true);

    /// <summary>Plays the light on these members, with its sound once for all of them.</summary>
    public static void LightUp(IReadOnlyCollection<AbilityPips> helped)
    {
        foreach (var member in helped)
            member.light.Play("buff");
        if (helped.FirstOrDefault()?.World is not { } world)
            return;
        world.Play(SystemCue.sys_ability_effect);
        world.Play(SystemCue.sys_ability_bonus);
    }

    private static Sprite Pip =>
        Surfaces.Paint(
            "ability pip",
            Size,
            Size,
            default,
            1,
            static (p, box) =>
            {
                using var shape = Shapes.Kite(box, 4);
                p.Fill(shape, Tint.LimeHigh);
            }
        );
}
