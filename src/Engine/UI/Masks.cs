/*
 * Cuts away parts of images through shader materials. CircleMask keeps a colour, an alpha and, for
 * each hole, a position, an offset and a size, and its setters write every change straight to its
 * own material. PlayAnimation reads a script command and goes through those same setters, either
 * once or on each step of a tween, so both ways end in the same state. The size of the covered
 * area is sent separately in each late update. ImageMask only swaps its image's material, when it
 * is created and when its texture changes.
 */
using System.Globalization;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Engine.UI;

/// <summary>
/// A coloured cover with up to three round holes, as a spotlight in a story. Places and sizes are units from the
/// middle of its image. Scripts move it with commands such as "MoveTo-1".
/// </summary>
public sealed class CircleMask : Component
{
    private const int Holes = 3;
    /// <summary>
    /// Endings of the shader's property names, by hole: hole 0 writes "_PosX" and "_Size", hole 1
    /// "_Pos1X" and "_Size1". There must be one for each hole.
    /// </summary>
    private static readonly string[] numbers = ["", "1", "2"];

    private readonly Vector2[] positions = new Vector2[Holes],
        offsets = new Vector2[Holes];
    private readonly float[] sizes = new float[Holes];
    private readonly Material material = new("CircleMask");

    /// <summary>Movements with an end, for which a script may wait.</summary>
    private readonly List<Routine> movements = [];

    public Color Color
    {
        get;
        set
        {
            field = value;
            material.Set("_Color", value);
        }
    } = Color.Black;
    public float Alpha
    {
        get;
        set
        {
            field = value;
            material.Set("_Alpha", value);
        }
    } = 1;

    /// <summary>Open, black and with one hole, from which a picture can close.</summary>
    public void Reset()
    {
        // Stopped first, so that no running movement overwrites the values set below.
        Tween.Stop(Owner);
        (Owner.Active, Color, Alpha) = (false, Color.Black, 1);
        // Half the diagonal is the way from the middle to a corner. An area of 1920 by 1080 gives
        // about 1101, so the minimum of 1200 counts; 2560 by 1080 gives about 1389. The other
        // holes get size 0.
        for (var hole = 0; hole < Holes; hole++)
        {
            SetPosition(hole, default);
            // Around the whole picture.
            SetSize(hole, hole == 0 ? MathF.Max(1200, Area.Length() / 2) : 0);
        }
    }

    /// <summary>
    /// Looping movements are not in the list, so a script that waits on this is not held up by
    /// them.
    /// </summary>
    public bool IsAnimation => movements.Exists(static movement => !movement.IsDone);

    public Vector2 GetPosition(int index) => IsHole(index) ? positions[index] : default;

    public Vector2 GetOffset(int index) => IsHole(index) ? offsets[index] : default;

    public float GetSize(int index) => IsHole(index) ? sizes[index] : 0;

    public void SetPosition(int index, Vector2 value)
    {
        if (IsHole(index))
        {
            positions[index] = value;
            Show(index);
        }
    }

    public void SetOffset(int index, Vector2 value)
    {
        if (IsHole(index))
        {
            offsets[index] = value;
            Show(index);
        }
    }

    public void SetSize(int index, float value)
    {
        if (IsHole(index))
        {
            sizes[index] = value;
            Show(index);
        }
    }

    /// <summary>Runs one command of a script; at once without a time. A number that cannot be read changes nothing.</summary>
    public void PlayAnimation(string animationName, float time, string param, Ease ease, WrapMode loop = WrapMode.Clamp)
    {
        // "MoveTo-1" becomes the command "MoveTo" for hole 1. Without a dash, or with an
        // unreadable number behind it, hole 0 is meant. A number such as 7 is kept, and the
        // setters then ignore it.
        var dash = animationName.IndexOf('-');
        var command = dash < 0 ? animationName : animationName[..dash];
        var hole = dash >= 0 && int.TryParse(animationName.AsSpan(dash + 1), out var number) ? number : 0;
        var isPair = TryPair(param, out var pair);
        var value = pair.X;
        // From the middle to the lower edge. With a height of 1080 this is -540: the two-number
        // commands add it, so a y of 100 becomes -440, while the Y commands subtract it, so 100
        // becomes 640.
        var below = new Vector2(0, -Owner.Rect.Height / 2);
        switch (command)
        {
            case "ColorTo" when Color.Parse(param) is { } color:
                To(Color, color, Color.Lerp, c => Color = c);
                break;
            case "FadeTo" when isPair:
                // Changes the alpha inside the colour, while AlphaTo changes the separate
                // "_Alpha". It writes the whole colour on each step, as ColorTo does, so the two
                // overwrite each other when they run together.
                To(Color, Color.WithAlpha(value), Color.Lerp, c => Color = c);
                break;
            case "AlphaTo" when isPair:
                To(Alpha, value, float.Lerp, a => Alpha = a);
                break;
            case "SizeTo" when isPair:
                To(GetSize(hole), value, float.Lerp, s => SetSize(hole, s));
                break;
            case "MoveTo" when isPair:
                Move(pair);
                break;
            case "MoveToBottom" when isPair:
                Move(pair + below);
                break;
            case "MoveXTo" when isPair:
                // Reads the position anew on each step and replaces only X, so a movement of Y can
                // run at the same time.
                To(GetPosition(hole).X, value, float.Lerp, x => SetPosition(hole, GetPosition(hole) with { X = x }));
                break;
            case "MoveYTo" when isPair:
                MoveY(value);
                break;
            // Counted from below, where the two-number commands count from above.
            case "MoveYToBottom" when isPair:
                MoveY(value - below.Y);
                break;
            case "MoveOffsetTo" when isPair:
                Shift(pair);
                break;
            case "MoveOffsetToBottom" when isPair:
                Shift(pair + below);
                break;
            case "MoveOffsetXTo" when isPair:
                To(GetOffset(hole).X, value, float.Lerp, x => SetOffset(hole, GetOffset(hole) with { X = x }));
                break;
            case "MoveOffsetYTo" when isPair:
                ShiftY(value);
                break;
            case "MoveOffsetYToBottom" when isPair:
                ShiftY(value - below.Y);
                break;
            // All movements here change a value. Scripts may end other kinds, which there are none of.
            case "Stop" when "valueto".StartsWith(param, StringComparison.OrdinalIgnoreCase):
                // Any beginning of "valueto" gets here, in upper or lower case, also an empty
                // parameter.
                Tween.Stop(Owner);
                break;
            case "StopByName" when param.Length > 0:
                // Movements are named after the command without its hole, so the parameter is
                // "MoveTo", not "MoveTo-1".
                Tween.Stop(Owner, param);
                break;
        }

        void Move(Vector2 to) => To(GetPosition(hole), to, Vector2.Lerp, p => SetPosition(hole, p));
        void MoveY(float to) => To(GetPosition(hole).Y, to, float.Lerp, y => SetPosition(hole, GetPosition(hole) with { Y = y }));
        void ShiftY(float to) => To(GetOffset(hole).Y, to, float.Lerp, y => SetOffset(hole, GetOffset(hole) with { Y = y }));
        void Shift(Vector2 to) => To(GetOffset(hole), to, Vector2.Lerp, p => SetOffset(hole, p));

        void To<T>(T from, T to, Func<T, T, float, T> mix, Action<T> set)
        {
            // Without a time the value is set directly and the object is not switched on, so a
            // cover hidden by Reset stays hidden.
            if (time <= 0)
            {
                set(to);
                return;
            }
            Owner.Active = true;
            var movement = Tween.Run(this, time, t => set(mix(from, to, t)), ease, wrap: loop, name: command);
            // Finished movements are dropped here, which keeps the list from growing with each
            // command.
            movements.RemoveAll(static earlier => earlier.IsDone);
            if (loop == WrapMode.Clamp)
                movements.Add(movement);
        }
    }

    protected internal override void OnCreate()
    {
        if (Get<Image>() is { } image)
            image.Material = material;
        // The property's initial value goes into its field without running the setter, so the
        // material must get the first colour here.
        material.Set("_Color", Color);
    }

    /// <summary>
    /// Sent every frame, because the rectangle and the canvas's spread can change without a call to
    /// this component.
    /// </summary>
    protected internal override void OnLateUpdate() => material.Set("_Area", new Vector4(Area, 0, 0));

    /// <summary>In a wide window the cover goes on to both edges.</summary>
    private Vector2 Area => Owner.Rect.Size * new Vector2(Owner.GetInParents<Canvas>()?.Spread ?? 1, 1);

    private void Show(int hole)
    {
        var (place, number) = (positions[hole] + offsets[hole], numbers[hole]);
        material.Set($"_Pos{number}X", place.X).Set($"_Pos{number}Y", place.Y).Set("_Size" + number, sizes[hole]);
    }

    /// <summary>
    /// As an unsigned number a negative index is huge, so one comparison rejects both ends.
    /// </summary>
    private static bool IsHole(int index) => (uint)index < Holes;

    /// <summary>One number counts for both.</summary>
    private static bool TryPair(string text, out Vector2 pair)
    {
        // "(3, 4)" and "x=3 y=4" give 3 and 4, and "5" gives 5 and 5. Empty text or an unreadable
        // first or second number returns false; further parts are ignored.
        pair = default;
        var parts = text.Trim('(', ')', ' ').Split([',', ' '], StringSplitOptions.RemoveEmptyEntries);
        if (parts.Length == 0 || !Number(parts[0], out pair.X))
            return false;
        pair.Y = pair.X;
        return parts.Length == 1 || Number(parts[1].Replace("y=", ""), out pair.Y);

        // The decimal sign is a point whatever the system's language, and NaN and infinity are
        // refused, so they never reach the material.
        static bool Number(string text, out float value) =>
            float.TryParse(text.Replace("x=", ""), CultureInfo.InvariantCulture, out value) && float.IsFinite(value);
    }
}

/// <summary>Shows an image only where the mask's picture is opaque.</summary>
public sealed class ImageMask : Component
{
    public Texture? MaskTexture
    {
        get;
        set
        {
            field = value;
            Initialize();
        }
    }

    public void Initialize()
    {
        // The texture may be set before the component is attached; nothing happens then, and
        // OnCreate calls this again. A null texture takes the image's material away.
        if (IsAttached && Get<Image>() is { } image)
            image.Material = MaskTexture == null ? null : new Material("ImageMask").Set("_MaskTex", MaskTexture);
    }

    protected internal override void OnCreate() => Initialize();
}
