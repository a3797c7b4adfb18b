using System.Globalization;

namespace Vortan.Game.Widgets;

/// <summary>A number whose changed digits fall into place: chains, timers. It is on the same object as its text.</summary>
public class NumberSprite : Component, IMeshEffect
{
    public enum VariableNumberStatus
    {
        Normal,

        /// <summary>As many digits as there are slots, zeros first.</summary>
        RisingRushTimer,

        /// <summary>With marks between the thousands. Its digits don't fall.</summary>
        BattleCharaHP,
    }

    private const float DropTime = .1f,
        DropHeight = 25;

    // For each letter the time that is left of its fall.
    private float[] falling = [];

    public VariableNumberStatus variableNumberState { get; init; }
    public int slots { get; init; } = 3;

    /// <summary>Changed digits fall.</summary>
    public bool isAnimation { get; set; } = true;
    public bool isAnimating => Array.Exists(falling, t => t > 0);

    public long value
    {
        get;
        set
        {
            field = Math.Max(0, value);
            Setting();
        }
    }

    public void Setting()
    {
        if (!IsAttached || Get<Text>() is not { } text)
            return;
        var (before, now) = (
            text.Content,
            variableNumberState switch
            {
                VariableNumberStatus.RisingRushTimer => value.ToString("D" + slots, CultureInfo.InvariantCulture),
                VariableNumberStatus.BattleCharaHP => Numbers.Grouped(value),
                _ => value.ToString(CultureInfo.InvariantCulture),
            }
        );
        if (before == now)
            return;
        var canFall = HasStarted && isAnimation && variableNumberState != VariableNumberStatus.BattleCharaHP;
        // Ones compare with ones, whatever the length.
        Array.Resize(ref falling, now.Length);
        for (var i = 1; i <= now.Length; i++)
            falling[^i] = canFall && (i > before.Length || before[^i] != now[^i]) ? DropTime : 0;
        text.Content = now;
    }

    protected override void OnCreate()
    {
        Get<Text>()?.AddEffect(this);
        Setting();
    }

    protected override void OnDisable() => Array.Clear(falling);

    protected override void OnUpdate()
    {
        if (!isAnimating)
            return;
        for (var i = 0; i < falling.Length; i++)
            falling[i] = Math.Max(0, falling[i] - World.Clock.Delta);
        Get<Text>()?.MarkMesh();
    }

    void IMeshEffect.Modify(UiMesh mesh, Box area)
    {
        if (!isAnimating)
            return;
        var corners = mesh.Vertices;
        var letters = corners.Length / 4 / mesh.Layers;
        for (var i = 0; i < corners.Length; i++)
            if (i / 4 % letters is var letter && letter < falling.Length)
                corners[i].Position.Y += DropHeight * falling[letter] / DropTime;
    }
}
