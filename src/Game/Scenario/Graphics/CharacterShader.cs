/*
 * Play turns a command with comma-separated arguments into values stored by property name, at once
 * or through a tween that keeps rewriting them. OnLateUpdate mixes the stored values with Base and
 * Talk, and writes colour, position, material values and animation speed to the view. The two meet
 * only in the dictionaries, so a property that OnLateUpdate does not read is stored without
 * changing the picture.
 */
using System.Globalization;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Scenario.Sheets;

namespace Vortan.Game.Scenario;

/// <summary>Effects on a character's picture: stone, a noisy line, shadow, a colour. Scripts may keep values of their own here.</summary>
public sealed class CharacterShader : Component
{
    private const string Noise = "_RGBNoise",
        Stone = "_StoneVal",
        ShadowStart = "_ShadowValStart",
        ShadowEnd = "_ShadowValEnd",
        AddColor = "_AddColor";
    private const int Slots = 5;
    /// <summary>
    /// Share of the dark colour mixed in when Talk is 0; at Talk .5 it is .05.
    /// </summary>
    private const float TalkDepth = .1f;

    private static readonly Color pale = Color.Hex(0xC4C0CC),
        dark = Color.Hex(0x241A3A);

    private readonly Dictionary<string, float> numbers = [];
    /// <summary>
    /// A missing colour skips its step in OnLateUpdate, while a missing number counts as 0.
    /// </summary>
    private readonly Dictionary<string, Color> colors = [];

    public required FigureView view { get; init; }

    /// <summary>The colour that the layer gives, before anything of this.</summary>
    public Color Base { get; set; } = Color.White;

    /// <summary>Brightness of the speaker's light, from 0 to 1.</summary>
    public float Talk { get; set; } = 1;

    /// <summary>Movements that will end by themselves.</summary>
    public int Count { get; private set; }

    public float this[string property] => numbers.GetValueOrDefault(property);

    /// <param name="onSound">Told to stop the sounds of this number when stone has grown.</param>
    public void Play(string name, float time, string param, Ease ease, WrapMode loop, Action<uint> onSound)
    {
        var items = param.Split(',', StringSplitOptions.TrimEntries);
        // Name and number of arguments must both fit; anything else falls through and changes
        // nothing.
        switch (name, items)
        {
            case ("NoiseTo", [var value]):
                To(Noise, value);
                break;
            case ("StoneTo", [var value]):
                To(Stone, value);
                break;
            case ("StoneTo", [var value, var sound]):
                // The sound is told when the tween ends, or at once without time. A value that is
                // no number ends To early, so the sound is not told either.
                To(
                    Stone,
                    value,
                    () =>
                    {
                        if (uint.TryParse(sound, out var id) && id > 0)
                            onSound(id);
                    }
                );
                break;
            case ("ShadowStartTo", [var value]):
                To(ShadowStart, value);
                break;
            case ("ShadowEndTo", [var value]):
                To(ShadowEnd, value);
                break;
            case ("AddColorTo", [var value]):
                ColorTo(AddColor, value);
                break;
            // The slot is only checked to be 0 to 4; the value is stored by property name alone,
            // so "2,_StoneVal,1" moves the same number as StoneTo.
            case ("floatTo", [var slot, var property, var value]) when IsSlot(slot):
                To(property, value);
                break;
            case ("colorTo", [var slot, var property, var value]) when IsSlot(slot):
                ColorTo(property, value);
                break;
            // Set at once, whatever the time; an "int" is kept as a float too.
            case ("float" or "int", [var property, var value]) when Number(value) is { } number:
                numbers[property] = number;
                break;
            case ("color", [var property, var value]) when Cells.Color(value) is { } color:
                colors[property] = color;
                break;
        }

        static bool IsSlot(string text) => int.TryParse(text, out var slot) && slot is >= 0 and < Slots;

        void To(string property, string text, Action? done = null)
        {
            // Leaving before Begin keeps Count balanced when the text can't be read.
            if (Number(text) is not { } value)
                return;
            if (time <= 0)
            {
                numbers[property] = value;
                done?.Invoke();
                return;
            }
            Begin();
            Tween.Between(this, this[property], value, time, now => numbers[property] = now, ease, loop, property, () => End(done));
        }

        void ColorTo(string property, string text)
        {
            if (Cells.Color(text) is not { } value)
                return;
            if (time <= 0)
            {
                colors[property] = value;
                return;
            }
            Begin();
            Tween.Between(
                this,
                colors.GetValueOrDefault(property, value.WithAlpha(0)),
                value,
                time,
                now => colors[property] = now,
                ease,
                loop,
                property,
                () => End(null)
            );
        }

        // Repeated changes never end, so they aren't waited for.
        void Begin()
        {
            if (loop == WrapMode.Clamp)
                Count++;
        }
        void End(Action? done)
        {
            // Lowered before the callback, which therefore no longer finds this movement in Count.
            if (loop == WrapMode.Clamp)
                Count--;
            done?.Invoke();
        }
    }

    private static float? Number(string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : null;

    protected override void OnLateUpdate()
    {
        var (stone, noise) = (Math.Clamp(this[Stone], 0, 1), Math.Clamp(this[Noise], 0, 1));
        var color = Mix(Color.White, pale, stone);
        // Alpha is the strength here: red at alpha .5 over white gives (1, .5, .5).
        if (colors.TryGetValue(AddColor, out var added))
            color = Mix(color, added.WithAlpha(1), added.A);
        if (colors.TryGetValue("_Color", out var whole))
            color *= whole;
        color = Mix(color, dark, (1 - Talk) * TalkDepth);
        view.Picture.Material?.Set("_Gray", stone).Set(ShadowStart, this[ShadowStart]).Set(ShadowEnd, this[ShadowEnd]);
        // Noise flickers anew each frame: at 1 the alpha lies between .5 and 1. WithAlpha replaces
        // the alpha mixed so far, so only noise and Base decide it.
        view.Picture.Color = Base * color.WithAlpha(noise > 0 ? 1 - noise * .5f * World.Random.NextSingle() : 1);
        // At noise 1 it jumps up to 20 to either side. Without noise it returns to the default, so
        // a position set elsewhere does not last.
        view.Owner.Rect.AnchoredPosition = noise > 0 ? new((World.Random.NextSingle() - .5f) * 40 * noise, 0) : default;
        // Stone does not breathe.
        if (view.Animator is { } body && body.Exists())
            body.Speed = 1 - stone;
    }

    /// <summary>
    /// Keeps the alpha of the first colour; a share of 0 gives from, 1 gives the hue of to.
    /// </summary>
    private static Color Mix(Color from, Color to, float share) =>
        new(float.Lerp(from.R, to.R, share), float.Lerp(from.G, to.G, share), float.Lerp(from.B, to.B, share), from.A);
}
