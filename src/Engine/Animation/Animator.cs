namespace Vortan.Engine.Animation;

/// <summary>How one state takes over from another.</summary>
/// <param name="Curve">A weight over the time of the change; evenly when null.</param>
/// <param name="IsOfOld">The weight belongs to the state that goes.</param>
public readonly record struct PoseBlend(Curve? Curve, bool IsOfOld = false)
{
    public float At(float share) =>
        Curve == null ? share
        : IsOfOld ? 1 - Curve.Evaluate(share)
        : Curve.Evaluate(share);
}

/// <summary>
/// Plays named states in layers. A state that is missing or has ended reads as time 1, so nothing waits for ever; a missing one is
/// logged once.
/// </summary>
public class Animator : Component
{
    private readonly List<Layer> layers = [];
    private readonly Dictionary<string, float> floats = [];
    private readonly HashSet<string> missing = [];

    /// <summary>Factor on the time that passes; a very large one skips to the end.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Which clock drives it; the world's when null.</summary>
    public Func<float>? DeltaTime { get; set; }

    public event Action<ClipEvent>? Event;

    public override int Stage => Engine.Stage.Animators;

    public Animator AddState(string name, Clip clip, int layer = 0)
    {
        LayerAt(layer).States[name] = new State(name, clip);
        return this;
    }

    public Clip? Find(string state, int layer = 0) => layer < layers.Count ? layers[layer].States.GetValueOrDefault(state)?.Clip : null;

    public bool Has(string state, int layer = 0) => layer < layers.Count && layers[layer].States.ContainsKey(state);

    /// <summary>Starts a state and shows its first picture at once.</summary>
    public void Play(string state, int layer = 0, float normalizedTime = 0) => Start(state, layer, normalizedTime, 0);

    /// <summary>Blends from what plays now to the state.</summary>
    public void CrossFade(string state, float seconds, int layer = 0, float startSeconds = 0, PoseBlend blend = default)
    {
        var duration = layer < layers.Count && layers[layer].States.GetValueOrDefault(state)?.Clip.Duration is > 0 and var d ? d : 1;
        Start(state, layer, startSeconds / duration, seconds);
        layers[layer].Blend = blend;
    }

    public void StopState(int layer = 0)
    {
        if (layer < layers.Count)
            (layers[layer].Current, layers[layer].Before) = (null, null);
    }

    public int LayerCount => layers.Count;

    public void SetLayerWeight(int layer, float weight) => layers[layer].Weight = weight;

    public string? StateName(int layer = 0) => layer < layers.Count ? layers[layer].Current?.Name : null;

    /// <summary>Played part of the state; it goes on beyond 1 in a loop. 1 when nothing plays.</summary>
    public float NormalizedTime(int layer = 0) =>
        layer < layers.Count && layers[layer] is { Current: { } state } at ? at.Time / Math.Max(state.Clip.Duration, 1e-6f) : 1;

    public bool IsOver(int layer = 0) => NormalizedTime(layer) >= 1;

    public void SetFloat(string name, float value) => floats[name] = value;

    public float GetFloat(string name) => floats.GetValueOrDefault(name);

    /// <summary>Finds the moved objects again after the tree below has changed, and brings them to where the old ones were.</summary>
    public void Rebind()
    {
        foreach (var layer in layers)
        {
            foreach (var state in layer.States.Values)
                state.Bound = null;
            layer.Current?.Apply(this, layer.Time, layer.Weight);
        }
    }

    /// <summary>Binds all states now. Those that move an element from its own place learn that place while it still stands there.</summary>
    public void Bind()
    {
        foreach (var layer in layers)
        foreach (var state in layer.States.Values)
            state.Bound ??= state.Clip.Bind(Owner);
    }

    protected internal override void OnUpdate() => Advance(DeltaTime?.Invoke() ?? World.Clock.Delta);

    public void Advance(float seconds)
    {
        seconds *= Speed;
        for (var i = 0; i < layers.Count; i++)
            layers[i].Advance(this, seconds);
    }

    private void Start(string name, int index, float normalizedTime, float fade)
    {
        var layer = LayerAt(index);
        if (!layer.States.TryGetValue(name, out var state))
        {
            if (missing.Add(name))
                Log.Warning($"{this} has no state '{name}'.");
            layer.Current = null;
            return;
        }
        (layer.Before, layer.BeforeTime) = fade > 0 ? (layer.Current, layer.Time) : (null, 0);
        (layer.Current, layer.Time, layer.Fade, layer.FadeTime) = (state, normalizedTime * state.Clip.Duration, fade, 0);
        if (LastSet(index) is { } set)
            Event?.Invoke(set);
        layer.Advance(this, 0);
    }

    /// <summary>What an event sets, like a face, stays until the next one: an animator or listener that starts later finds it set.</summary>
    public ClipEvent? LastSet(int layer = 0) =>
        layer < layers.Count && layers[layer] is { Current: { } state } at
            ? state.Clip.Events.LastOrDefault(item => item.Argument != null && item.Time < at.Time)
            : null;

    private Layer LayerAt(int index)
    {
        while (layers.Count <= index)
            layers.Add(new Layer());
        return layers[index];
    }

    private sealed class State(string name, Clip clip)
    {
        public readonly string Name = name;
        public readonly Clip Clip = clip;
        public IBoundClip? Bound;

        public void Apply(Animator animator, float time, float weight)
        {
            Bound ??= Clip.Bind(animator.Owner);
            if (time >= Clip.Duration)
                time = Clip.Loops ? Clip.LoopsFrom + (time - Clip.LoopsFrom) % Clip.Round : Clip.Duration;
            Bound.Apply(time, weight);
        }
    }

    private sealed class Layer
    {
        public readonly Dictionary<string, State> States = [];
        public State? Current,
            Before;
        public float Time,
            BeforeTime,
            Fade,
            FadeTime;
        public float Weight = 1;
        public PoseBlend Blend;

        public void Advance(Animator animator, float seconds)
        {
            if (Current is not { } state)
                return;
            var from = Time;
            var isOver = !state.Clip.Loops && from > state.Clip.Duration;
            Time += seconds;
            FadeTime += seconds;
            if (isOver && FadeTime - seconds >= Fade)
                return;
            if (Before is { } before && FadeTime < Fade)
            {
                before.Apply(animator, BeforeTime += seconds, Weight);
                state.Apply(animator, Time, Blend.At(FadeTime / Fade) * Weight);
            }
            else
                state.Apply(animator, Time, Weight);
            Raise(animator, state, from);
        }

        private void Raise(Animator animator, State state, float from)
        {
            if (state.Clip.Events.Count == 0)
                return;
            var round = state.Clip.Round;
            for (var i = 0; i < state.Clip.Events.Count; i++)
            {
                var item = state.Clip.Events[i];
                // In a loop the event comes once a round, also when one step covers several.
                var at = item.Time;
                if (state.Clip.Loops && round > 0 && at >= state.Clip.LoopsFrom && at < from)
                    at += MathF.Ceiling((from - at) / round) * round;
                if (at >= from && at < Time)
                    animator.Event?.Invoke(item);
                if (Current != state)
                    return;
            }
        }
    }
}
