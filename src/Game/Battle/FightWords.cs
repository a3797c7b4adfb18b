using System.Globalization;
using Vortan.Battle.Actors;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>
/// Figures that leap from whoever is hurt or healed. Each takes the free place that is nearest to its fighter, the large ones first, so
/// that nothing covers another one, a face, or a part of the display. Sentences have a place of their own, see <see cref="FightLine"/>.
/// </summary>
public sealed class FightWords : Component
{
    private const float Life = .95f,
        Leaves = .2f,
        Joins = .36f,
        ComesBack = 7;

    /// <summary>How much larger a figure begins, and how much each further blow of a row lets it grow again.</summary>
    private const float Leap = .3f,
        Nudge = .08f;

    /// <summary>Units: from the picture's edge, between two of them, and how far from their fighter they still belong to him.</summary>
    private const float Margin = 24,
        Gap = 8,
        Farthest = 460;

    /// <summary>Metres: between the hips and the chest, as the face tells how much it hurts.</summary>
    private const float BelowChest = -.35f;

    /// <summary>Metres around the middle of a head.</summary>
    private const float Face = .2f;

    /// <summary>Units of a face whose body is no larger than a figure.</summary>
    private const float SmallFace = 230;
    private const float Letters = 102,
        KindLetters = 44,
        SignSize = 84;

    private static readonly TextStyle figure = new(92, 900)
    {
        Lean = .2f,
        Spacing = -.02f,
        Outline = 9,
        OutlineColor = Color.Hex(0x8A1C3A),
        Shadow = new(0, 8),
    };
    private static readonly TextStyle plain = figure with { OutlineColor = Color.Hex(Tint.Ink) };

    private sealed class Word(SceneObject root, Text value, Text kind, Image sign)
    {
        public readonly SceneObject Root = root;
        public readonly Text Value = value,
            Kind = kind;
        public readonly Image Sign = sign;
        public FighterView? Of;

        /// <summary>The sign before it.</summary>
        public string Key = "";
        public Vector2 Place,
            Size;

        /// <summary>From there to where it stands. It comes back gently, or it would jump from side to side.</summary>
        public Vector2 Aside;
        public float Age = Life,
            Scale = 1,
            Leap;
        public int Sum,
            Turn;

        public float Grown => Scale * (1 + Leap * Math.Max(0, 1 - Age * 10));
        public Box Area => Around(Place, Size * Grown);
    }

    private readonly Word[] words = new Word[12];
    private readonly List<Box> taken = [];
    private int said;

    /// <summary>What the great art that is being shown has done so far.</summary>
    private (FighterView? Of, int Sum) film;

    public required BattleRing Ring { get; init; }

    /// <summary>What somebody explains meanwhile, over the display.</summary>
    public SceneObject? Hint { private get; set; }

    public static FightWords Build(UiKit ui, BattleRing ring)
    {
        var root = ui.Node("words", 1080, 1920);
        root.Rect.Stretch();
        var all = new FightWords { Ring = ring };
        for (var i = 0; i < all.words.Length; i++)
        {
            var value = ui.Label("", plain, width: 900, align: Align.Center, height: 110);
            var kind = ui.Label("", plain with { Size = 38, Outline = 6, Spacing = .04f }, 0xFFE27A, 400, Align.Center);
            var sign = ui.Picture(BattleLooks.Wind(1), SignSize, SignSize);
            var word = ui.Node("word", 900, 110, UiKit.At(value, .5f, .5f), UiKit.At(kind, .5f, .5f), UiKit.At(sign, .5f, .5f));
            word.SetParent(root, keepWorld: false);
            word.Active = false;
            all.words[i] = new(word, value, kind, sign);
        }
        return root.Add(all);
    }

    /// <summary>Adds to the figure that the last blow has left, if it was just now.</summary>
    /// <param name="sign">Stands before the figure: nothing for blows.</param>
    /// <param name="kind">What was special about it.</param>
    public void Count(FighterView of, int amount, string sign, uint color, float scale, string kind = "", Sprite? wind = null)
    {
        var word = Take(of, sign);
        var isJoined = word.Age < Joins;
        word.Sum = amount + (isJoined ? word.Sum : 0);
        // However long a great art waits for its last blow: at the end one reads what all of it has done.
        if (Ring.IsShow && sign == "")
        {
            film = (of, amount + (film.Of == of ? film.Sum : 0));
            word.Sum = film.Sum;
        }
        word.Value.Style = sign == "" ? figure : plain;
        word.Leap = isJoined ? Nudge : Leap;
        Show(word, sign + word.Sum.ToString("N0", CultureInfo.InvariantCulture), color, scale, kind, wind);
    }

    /// <summary>Who counts on does it in the same figure; otherwise the oldest one is over.</summary>
    private Word Take(FighterView of, string key)
    {
        var word = Array.Find(words, w => w.Root.Active && w.Of == of && w.Key == key) ?? words.MaxBy(static w => w.Age)!;
        if (word.Of != of || word.Key != key)
            (word.Of, word.Key, word.Age) = (of, key, Life);
        return word;
    }

    private void Show(Word word, string text, uint color, float scale, string kind, Sprite? sign)
    {
        (word.Value.Content, word.Value.Color, word.Kind.Content) = (text, Color.Hex(color), kind);
        var line = word.Value.PreferredSize;
        float before = sign == null ? 0 : SignSize,
            above = kind == "" ? 0 : KindLetters;
        word.Size = new(Math.Max(line.X + before, word.Kind.PreferredSize.X) + 2 * Gap, Letters + above);
        word.Value.Owner.Rect.AnchoredPosition = new(before / 2, -above / 2);
        word.Kind.Owner.Rect.AnchoredPosition = new(0, Letters / 2);
        word.Sign.Owner.Rect.AnchoredPosition = new(-line.X / 2, 0);
        if (word.Sign.Enabled = sign != null)
            word.Sign.Sprite = sign;
        (word.Age, word.Scale, word.Turn, word.Root.Active) = (0, scale, said++, true);
        word.Aside = default;
    }

    protected override void OnLateUpdate()
    {
        if (!Ring.IsShow)
            film = default;
        if (!Array.Exists(words, static word => word.Root.Active))
            return;
        taken.Clear();
        foreach (var part in Owner.Parent!.Children)
            Avoid(part);
        if (Hint != null)
            Avoid(Hint);
        foreach (var fighter in Ring.Seen)
            AvoidFace(fighter);
        // Who already stands there stays.
        Array.Sort(words, static (a, b) => (b.Scale, a.Turn).CompareTo((a.Scale, b.Turn)));
        foreach (var word in words)
            if (word.Root.Active)
                Step(word);
    }

    private void Step(Word word)
    {
        word.Age += World.Clock.Delta;
        // The picture that turns to the fallen is for his face.
        word.Root.Active = word.Age < Life && !Ring.Camera.IsAtFallen;
        // It belongs to nothing while a close-up shows only the one who struck, and comes back with whom it is about.
        var wish = word.Of!.Body.Active ? PlaceOf(word.Of.Chara.chest + new Vector3(0, BelowChest, 0)) : null;
        var free = wish is { } near
            ? FreePlace.Near(near + word.Aside * MathF.Exp(-ComesBack * World.Clock.Delta), word.Area.Size, Inside, taken)
            : null;
        // A film of one fighter is for his face, and whoever goes down is to be seen: the count of hits tells what it took.
        var isSeen =
            word.Root.Active
            && free != null
            && Vector2.Distance(free.Value, wish!.Value) < Farthest
            && (word.Key == "" || !Ring.Camera.IsFilmOf(word.Of))
            && (Ring.IsShow || !word.Of.Chara.IsDead());
        word.Value.Alpha = word.Kind.Alpha = word.Sign.Alpha = isSeen ? Math.Clamp((Life - word.Age) / Leaves, 0, 1) : 0;
        if (!isSeen)
            return;
        (word.Place, word.Aside) = (free!.Value, free.Value - wish!.Value);
        taken.Add(word.Area);
        word.Root.Rect.AnchoredPosition = word.Place;
        word.Root.Transform.LocalScale = new(new Vector2(word.Grown), 1);
    }

    private Box Inside => Around(default, Owner.Rect.Size - new Vector2(2 * Margin));

    private static Box Around(Vector2 middle, Vector2 size) => Box.Between(middle - size / 2, middle + size / 2);

    /// <summary>Nowhere for what lies behind the camera.</summary>
    private Vector2? PlaceOf(Vector3 point) =>
        Ring.Camera.Place(point) is { Z: > 0 } seen ? (new Vector2(seen.X, seen.Y) - new Vector2(.5f)) * Owner.Rect.Size : null;

    private void AvoidFace(FighterView fighter)
    {
        var middle = (fighter.Chara.GetNodePosition(CharacterNode.Id.b_C_Head) + fighter.Crown) / 2;
        if (PlaceOf(middle) is not { } place || PlaceOf(middle + Ring.Camera.sceneCamera.Transform.Up * Face) is not { } top)
            return;
        var size = new Vector2(2 * Vector2.Distance(place, top));
        taken.Add(Around(place, size));
        // In a film of both, a figure would hide the one whom it is about.
        if (Ring.IsShow && size.Y < SmallFace && PlaceOf(fighter.Chara.GetNodePosition(CharacterNode.Id.b_C_Pelvis)) is { } hips)
            taken.Add(Around(hips, size with { Y = 2 * Vector2.Distance(place, hips) }));
    }

    /// <summary>Whatever is to be read or touched now. What fills the picture's whole width is only ground.</summary>
    private void Avoid(SceneObject part)
    {
        if (!part.Active || part == Owner || part.Get<TouchArea>() != null || part.Get<CanvasGroup>() is { Alpha: <= 0 })
            return;
        var isThing = part.Get<Graphic>() switch
        {
            // It only keeps a place.
            null => part.Children.Count == 0,
            Text { Content: "" } => false,
            var picture => picture.Enabled,
        };
        if (isThing && part.Rect.Area is var area && area.Width < Owner.Rect.Width)
        {
            taken.Add(area);
            return;
        }
        foreach (var child in part.Children)
            Avoid(child);
    }

    // After the camera has moved, so that words stay where they belong.
    public override int Stage => Engine.Stage.Cameras + 1;
}
