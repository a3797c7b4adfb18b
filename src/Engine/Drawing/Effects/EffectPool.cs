/*
 * Keeps cloned scene objects in slots that go from idle to used and back. Spawn takes an idle slot
 * of the same template or clones a new one, then starts its effects. End and EndAll merely stop
 * effects; it is Update that finds slots where nothing plays any more, makes them idle and reports
 * to Finished. Without Update no slot comes back.
 */
namespace Vortan.Engine.Drawing.Effects;

/// <summary>Shows copies of effect templates and uses them again when they have ended: a fight does not build objects.</summary>
public sealed class EffectPool(SceneObject root, int slots = 128)
{
    private readonly List<Slot> all = [];

    private sealed class Slot(SceneObject template, SceneObject copy)
    {
        public readonly SceneObject Template = template, Copy = copy;
        public readonly Effect[] Effects = [.. copy.AllInChildren<Effect>(inactive: true)];
        public object? Owner;
        public Action? Finished;
        public bool IsUsed;
    }

    public int Playing => all.Count(s => s.IsUsed);

    /// <summary>Null when all places are taken: a missing spark is better than a slow fight.</summary>
    public SceneObject? Spawn(SceneObject template, Vector3 position, Quaternion rotation, SceneObject? parent = null, object? owner = null, DeltaTime? clock = null, Action? finished = null)
    {
        // A destroyed copy is passed over here; its slot stays in the list until Update removes
        // it.
        var slot = all.Find(s => !s.IsUsed && s.Template == template && s.Copy.IsAlive);
        if (slot == null)
        {
            if (all.Count >= slots && !GiveUpOne()) return null;
            all.Add(slot = new Slot(template, template.Clone(root)));
        }
        (slot.IsUsed, slot.Owner, slot.Finished) = (true, owner, finished);
        slot.Copy.SetParent(parent ?? root, keepWorld: false);
        (slot.Copy.Transform.Position, slot.Copy.Transform.Rotation) = (position, rotation);
        slot.Copy.Active = true;
        foreach (var effect in slot.Effects)
        {
            effect.Clock = clock;
            // Play does nothing while an effect runs, so it is cleared first to begin at Time 0.
            effect.Stop(clear: true);
            effect.Play();
        }
        return slot.Copy;
    }

    /// <summary>Takes back what has ended. Called once per frame.</summary>
    public void Update()
    {
        // Backwards, so that RemoveAt doesn't shift slots still to be visited.
        for (var i = all.Count - 1; i >= 0; i--)
        {
            var slot = all[i];
            // Its parent was destroyed, and it with it.
            if (!slot.Copy.IsAlive) { all.RemoveAt(i); slot.Finished?.Invoke(); continue; }
            // A copy without effects counts as ended and goes back at the next Update.
            if (slot.IsUsed && !Array.Exists(slot.Effects, static e => e.IsPlaying)) Release(slot);
        }
    }

    public void End(SceneObject instance, bool clear = false) => End(s => s.Copy == instance, clear);
    public void EndAll(object owner, bool clear = false) => End(s => Equals(s.Owner, owner), clear);

    private void End(Predicate<Slot> chosen, bool clear)
    {
        foreach (var slot in all)
        {
            if (!slot.IsUsed || !chosen(slot)) continue;
            foreach (var effect in slot.Effects) effect.Stop(clear);
        }
    }

    private void Release(Slot slot)
    {
        slot.IsUsed = false;
        slot.Copy.Active = false;
        slot.Copy.SetParent(root, keepWorld: false);
        // Held back and called last: the callback may Spawn into this very slot, and clearing
        // afterwards would wipe its new owner.
        var finished = slot.Finished;
        (slot.Finished, slot.Owner) = (null, null);
        finished?.Invoke();
    }

    private bool GiveUpOne()
    {
        // With every slot in use nothing is given up, and Spawn returns null.
        if (all.Find(s => !s.IsUsed) is not { } idle) return false;
        idle.Copy.Destroy();
        return all.Remove(idle);
    }
}
