using System.Globalization;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>
/// Numbers and words that leap from whoever is concerned. Quick hits add up in one number instead of covering each other.
/// </summary>
public sealed class DamageNumbers : Component
{
    private const float Life = .95f,
        Joins = .36f,
        Leaves = .14f,
        Softness = 24;

    private const float SignSize = 84;

    /// <summary>From a number to the word below it, and from word to word.</summary>
    private const float BelowNumber = 82,
        Line = 58;

    /// <summary>Shares of the picture's height: words stand under all feet, numbers over them, or over a great word across the picture.</summary>
    private const float HighestWord = .335f,
        LowestNumber = .36f,
        OverGreatWord = .48f;

    private sealed class Number(SceneObject root, Text value, Text kind, Image sign)
    {
        public readonly Image Sign = sign;
        public readonly SceneObject Root = root;
        public readonly Text Value = value,
            Kind = kind;
        public FighterView? Of;
        public Vector3 Place;
        public float Age = Life,
            Size = 1;
        public int Sum,
            Row,
            Turn;
    }

    private readonly Number[] numbers = new Number[10],
        words = new Number[6];

    private float lowest = LowestNumber;
    private int said;

    public required KelvoCamera Camera { get; init; }

    /// <summary>Whether a great word lies across the picture.</summary>
    public Func<bool> HasGreatWord { private get; set; } = static () => false;

    public static DamageNumbers Build(UiKit ui, KelvoCamera camera)
    {
        var root = ui.Node("numbers", 1080, 1920);
        root.Rect.Stretch();
        var all = new DamageNumbers { Camera = camera };
        for (var i = 0; i < all.numbers.Length; i++)
            all.numbers[i] = Make(Color.Hex(0x8A1C3A));
        for (var i = 0; i < all.words.Length; i++)
            all.words[i] = Make(Color.Hex(Tint.Ink));
        return root.Add(all);

        Number Make(Color outline)
        {
            var value = ui.Label(
                "",
                new TextStyle(92, 900)
                {
                    Lean = .2f,
                    Spacing = -.02f,
                    Outline = 9,
                    OutlineColor = outline,
                    Shadow = new(0, 8),
                },
                width: 700,
                align: Align.Center,
                height: 110
            );
            var kind = ui.Label(
                "",
                new TextStyle(38, 900)
                {
                    Lean = .2f,
                    Spacing = .04f,
                    Outline = 6,
                    OutlineColor = outline,
                },
                0xFFE27A,
                400,
                Align.Center
            );
            var number = ui.Node("number", 700, 110, value, UiKit.At(kind, .5f, .5f, 10, 64));
            var sign = ui.Picture(BattleLooks.Wind(1), SignSize, SignSize);
            UiKit.At(sign, .5f, .5f).Owner.SetParent(number, keepWorld: false);
            sign.Enabled = false;
            number.SetParent(root, keepWorld: false);
            number.Active = false;
            return new Number(number, value, kind, sign);
        }
    }

    /// <param name="isFavourable">The player's wind is the stronger one.</param>
    public void Show(FighterView target, int damage, bool isCritical, bool isGuarded, bool isFavourable)
    {
        if (damage <= 0)
            return;
        var number = Array.Find(numbers, n => n.Of == target && n.Age < Joins);
        if (number == null)
        {
            // The one before makes room.
            foreach (var before in numbers)
                if (before.Of == target)
                    before.Age = Math.Max(before.Age, Life - Leaves);
            number = numbers.MaxBy(n => n.Age)!;
            number.Of = target;
            number.Sum = 0;
            // It rises from the hips to the chest: the face tells how much it hurts.
            number.Place =
                target.Chara.chest + new Vector3((World.Random.NextSingle() - .5f) * .4f, -.42f + World.Random.NextSingle() * .15f, 0);
        }
        (number.Age, number.Sum) = (0, number.Sum + damage);
        number.Value.Content = number.Sum.ToString("N0", CultureInfo.InvariantCulture);
        number.Kind.Content =
            isGuarded ? Words.Of(World, Texts.Btl.Guard)
            : isCritical ? Words.Of(World, Texts.Btl.Critical)
            : isFavourable ? Vortan.Battle.Btl.Localization.GetLocText(Vortan.Battle.Btl.Localization.Id.Btl_EffectivenessGood) ?? ""
            : "";
        number.Value.Color =
            isGuarded ? Color.Hex(0xCFEFFF)
            : isCritical ? Color.Hex(0xFFF0B8)
            : Color.White;
        number.Size =
            target.Chara.teamManager.isLocalTeam ? .72f
            : isCritical ? 1.12f
            : .95f;
        number.Root.Active = true;
    }

    /// <summary>A word at somebody's feet, where it covers no face and no count: evaded, blocked, healed.</summary>
    /// <param name="sign">Stands before it.</param>
    public void Say(FighterView of, string text, uint color, Sprite? sign = null)
    {
        var word = words.MaxBy(n => n.Age)!;
        // The highest line where nothing else is to be read.
        var row = 0;
        while (Array.Exists(words, w => w != word && w.Of == of && w.Row == row && w.Root.Active && w.Age < Life - Leaves))
            row++;
        (word.Of, word.Age, word.Size, word.Row, word.Turn) = (of, 0, .55f, row, said++);
        word.Place = of.Chara.chest - new Vector3(0, .8f, 0);
        (word.Value.Content, word.Value.Color) = (text, Color.Hex(color));
        word.Root.Active = true;
        if (word.Sign.Enabled = sign != null)
            (word.Sign.Sprite, word.Sign.Owner.Rect.AnchoredPosition) = (sign, new(-word.Value.PreferredSize.X / 2 - SignSize * .6f, 0));
    }

    protected override void OnLateUpdate()
    {
        lowest = float.Lerp(lowest, HasGreatWord() ? OverGreatWord : LowestNumber, 1 - MathF.Exp(-Softness * World.Clock.Delta));
        foreach (var number in numbers)
            Step(number);
        foreach (var word in words)
        {
            Step(word);
            if (word.Root.Active)
                MakeRoom(word);
        }
        foreach (var word in words)
            if (word.Root.Active)
                StepBelow(word);
    }

    /// <summary>Where two stand close together, the later word goes below the other one's.</summary>
    private void StepBelow(Number word)
    {
        var at = word.Root.Rect.AnchoredPosition;
        foreach (var other in words)
        {
            if (!other.Root.Active || other.Of == word.Of || other.Turn > word.Turn)
                continue;
            var between = other.Root.Rect.AnchoredPosition - at;
            if (MathF.Abs(between.Y) < Line && MathF.Abs(between.X) < HalfWidth(word) + HalfWidth(other))
                at.Y = other.Root.Rect.AnchoredPosition.Y - Line;
        }
        word.Root.Rect.AnchoredPosition = at;

        static float HalfWidth(Number number) =>
            (number.Value.PreferredSize.X / 2 + (number.Sign.Enabled ? SignSize * 1.1f : 0)) * number.Size;
    }

    /// <summary>However near or far somebody is seen, his words stand below his numbers and below each other.</summary>
    private void MakeRoom(Number word)
    {
        var at = word.Root.Rect.AnchoredPosition;
        at.Y = Math.Min(at.Y, (HighestWord - .5f) * Owner.Rect.Size.Y);
        foreach (var number in numbers)
            if (number.Of == word.Of && number.Root.Active)
                at.Y = Math.Min(at.Y, number.Root.Rect.AnchoredPosition.Y - BelowNumber);
        word.Root.Rect.AnchoredPosition = at - new Vector2(0, word.Row * Line);
    }

    private void Step(Number number)
    {
        if (!number.Root.Active)
            return;
        // A close-up of the one who struck leaves nothing to which it would belong.
        if (number.Of is { Body.Active: false })
            number.Age = Math.Max(number.Age, Life - Leaves);
        number.Age += World.Clock.Delta;
        if (number.Age >= Life)
        {
            number.Root.Active = false;
            return;
        }
        var seen = Camera.Place(number.Place);
        var room = Owner.Rect.Size;
        // On the left they stay below the count of hits.
        var x = Math.Clamp(seen.X, .2f, .8f);
        var top = float.Lerp(.6f, .76f, Math.Clamp((seen.X - .35f) * 5, 0, 1));
        number.Root.Rect.AnchoredPosition = new(
            (x - .5f) * room.X,
            (Math.Clamp(seen.Y, lowest, top) - .5f) * room.Y + 90 * MathF.Sqrt(number.Age)
        );
        var pop = number.Age < .1f ? 1.35f - number.Age * 3.5f : 1;
        number.Root.Transform.LocalScale = new(new Vector2(pop * number.Size), 1);
        var alpha = Math.Clamp((Life - number.Age) * 5, 0, 1);
        number.Value.Alpha = number.Kind.Alpha = number.Sign.Alpha = alpha;
    }

    // After the camera has moved, so that numbers stay where they belong.
    public override int Stage => Engine.Stage.Cameras + 1;
}
