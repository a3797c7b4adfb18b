/*
 * Carries out scripted changes to a cut-in, one for each call of PlayAnimation. Part turns the
 * part's name into a scene object and an index into places; some cases act on the one, some on the
 * other. Measured fills in screen lengths, then the case chosen by name sets a value at once or
 * starts a tween through To. An unknown name, or text that a guarded case refuses, only leaves the
 * cut-in active. To keeps the number of tweens that will end in animationCount, from which
 * IsAnimation is read.
 */
using System.Globalization;
using Vortan.Assets.Holders;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Scenario.Sheets;

namespace Vortan.Game.Scenario;

/// <summary>What scripts do to a cut-in and to its parts.</summary>
public sealed partial class AdvGraphicObjectCutin
{
    private int animationCount;
    /// <summary>
    /// Set by the first PlayAnimation, which makes the band fully opaque; later calls leave its
    /// alpha to the cases.
    /// </summary>
    private bool hasMoved;

    /// <summary>Something moves that will end by itself.</summary>
    public bool IsAnimation => animationCount > 0;

    /// <summary>
    /// IsAnimation turns false at once, even if tweens have not reported their end.
    /// </summary>
    protected override void OnDisable() => animationCount = 0;

    /// <summary>Lengths of the screen stand in cells by name.</summary>
    public string Measured(string text)
    {
        var screen = Engine.Owner.Rect.Size;
        return text.Replace("#HEIGHT#", Number(screen.Y))
            .Replace("#WIDTH#", Number(screen.X))
            .Replace("#HEIGHT/2#", Number(screen.Y / 2))
            .Replace("#WIDTH/2#", Number(screen.X / 2));

        // Invariant, because the text is parsed that way later and a decimal comma would split one
        // length in two: half of 1081 must read 540.5.
        static string Number(float length) => length.ToString(CultureInfo.InvariantCulture);
    }

    /// <param name="part">"Mask" is the band, "Bg" its ground, "Image1" the second face; any other name means all that is in the band.</param>
    public void PlayAnimation(string part, string name, float time, string param, Ease ease, WrapMode loop)
    {
        var (target, index) = Part(part);
        var place = target.Rect;
        var text = Measured(param);
        if (!hasMoved)
            Show(1);
        hasMoved = true;
        // Comes before the object is activated below, so that "false" can switch it off. Text
        // other than true or false throws.
        if (name == "Active")
        {
            Owner.Active = bool.Parse(text);
            return;
        }
        Owner.Active = true;
        switch (name)
        {
            case "ActiveCutin":
                places[index].Mask.Active = bool.Parse(text);
                // The first one's ground is that of the whole band.
                if (index > 0)
                    places[index].Ground.Owner.Active = places[index].Mask.Active;
                break;
            // A state and two optional flags: loop, and start again even if that state is playing.
            // A missing or unreadable flag counts as false. Has is asked before Looping is
            // appended.
            case "FrameAnimation" when text.Split(',') is [var state, .. var flags] && wind.Has(state):
                bool Flag(int index) => bool.TryParse(flags.ElementAtOrDefault(index), out var flag) && flag;
                if (Flag(0))
                    state += Looping;
                if (Flag(1) || wind.StateName() != state)
                    wind.Play(state);
                break;
            // For "Mask" and "Bg" the index is 0, so this sets the first place's content, while
            // FadeTo changes the named object itself.
            case "Fade":
                places[index].Content.GetOrAdd<CanvasGroup>().Alpha = Value();
                break;
            case "FadeTo":
                var veil = target.GetOrAdd<CanvasGroup>();
                To(veil.Alpha, Value(), float.Lerp, alpha => veil.Alpha = alpha);
                break;
            // Fades the whole band, whatever part is named, and starts from 0 instead of the
            // present alpha.
            case "FadeIn":
                To(0f, 1, float.Lerp, Show);
                break;
            case "FadeOut":
                To(1f, 0, float.Lerp, Show);
                break;
            case "Color" when Cells.Color(text) is { } color:
                CustomColor = color;
                break;
            case "ColorTo" when Cells.Color(text) is { } color:
                To(CustomColor, color, Color.Lerp, now => CustomColor = now);
                break;
            case "Position":
                place.AnchoredPosition = Plane();
                break;
            case "Scale":
                place.LocalScale = Space();
                break;
            case "Rotate":
                place.LocalRotation = Angle();
                break;
            case "Size":
                place.SizeDelta = Plane();
                break;
            case "MoveTo":
                To(place.AnchoredPosition, Plane(), Vector2.Lerp, now => place.AnchoredPosition = now);
                break;
            case "MoveFrom":
                To(Plane(), place.AnchoredPosition, Vector2.Lerp, now => place.AnchoredPosition = now);
                break;
            case "ScaleTo":
                To(place.LocalScale, Space(), Vector3.Lerp, now => place.LocalScale = now);
                break;
            case "RotateTo":
                To(place.LocalRotation, Angle(), Quaternion.Slerp, now => place.LocalRotation = now);
                break;
            case "SizeTo":
                To(place.SizeDelta, Plane(), Vector2.Lerp, now => place.SizeDelta = now);
                break;
            case "Shake":
                // The swing narrows as left falls from 1 to 0. 50 radians make about eight swings,
                // and at 0 nothing is added, so the part ends at home.
                var (home, way) = (place.AnchoredPosition, Plane());
                To(1f, 0, float.Lerp, left => place.AnchoredPosition = home + way * left * MathF.Sin(left * 50));
                break;
            case "Punch":
                var (size, more) = (place.LocalScale, new Vector3(Plane(), 0));
                // Must precede To, which reads loop: a punch plays once and is waited for, even if
                // a repeat was asked for.
                loop = WrapMode.Clamp;
                // Swells twice: nothing is added when left is 1, .5 or 0, three quarters of more
                // at .75, and one quarter at .25.
                To(1f, 0, float.Lerp, left => place.LocalScale = size + more * left * MathF.Abs(MathF.Sin(left * MathF.Tau)));
                break;
            case "SetBg"
                when Engine.Settings.Texture(text) is { } texture
                    && AssetHolderRoot.Instance.StoryDemoHolder.GetAssetBg(texture["Id"])?.texture is { } background:
                target.Get<Image>()?.Sprite = background;
                // It keeps its shape, and fills the screen's height.
                place.SizeDelta = new Vector2(place.Width / place.Height, 1) * Engine.Owner.Rect.Height;
                break;
            // Needs exactly two whole numbers, such as "12,3"; with anything else the faces stay.
            case "SetChara"
                when text.Split(',') is [var who, var face]
                    && int.TryParse(who, NumberStyles.Integer, CultureInfo.InvariantCulture, out var characterId)
                    && int.TryParse(face, NumberStyles.Integer, CultureInfo.InvariantCulture, out var mood):
                Fill(places[index], characterId, mood);
                break;
        }

        float Value() => float.Parse(text, CultureInfo.InvariantCulture);
        Vector2 Plane() => Cells.Vector2(text, default);
        Vector3 Space() => Cells.Vector3(text, default);
        // The pattern always matches; it only names the vector, so that the text is read once.
        Quaternion Angle() => Space() is var by ? Turn.Degrees(by.X, by.Y, by.Z) : default;

        void To<T>(T from, T to, Func<T, T, float, T> mix, Action<T> set)
        {
            // Repeated movements never end, so they aren't waited for.
            var counts = loop == WrapMode.Clamp ? 1 : 0;
            // The end callback takes off the same captured number, so a repeated movement adds and
            // removes 0.
            animationCount += counts;
            Tween.Run(this, time, t => set(mix(from, to, t)), ease, () => animationCount -= counts, wrap: loop, name: name);
        }
    }

    /// <summary>
    /// "Image1" gives index 1. As uint, -1 becomes huge, so one comparison refuses both negative
    /// and too large numbers, which then mean inside, as does "Image" alone.
    /// </summary>
    private (SceneObject Target, int Index) Part(string name) =>
        name switch
        {
            "Mask" => (band, 0),
            "Bg" => (places[0].Ground.Owner, 0),
            _ when name.Contains("Image") && int.TryParse(name.Replace("Image", ""), out var index) && (uint)index < places.Count => (
                places[index].Content,
                index
            ),
            _ => (inside, 0),
        };

    /// <summary>
    /// Keeps shown equal to the alpha it sets, and runs Darken after each step of a fade.
    /// </summary>
    private void Show(float share)
    {
        shown = band.GetOrAdd<CanvasGroup>().Alpha = share;
        Darken();
    }
}
