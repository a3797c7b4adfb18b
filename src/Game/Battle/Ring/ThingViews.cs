using Vortan.Assets.Holders;
using Vortan.Battle.Actions;
using Vortan.Battle.Actors;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>The solid things that a fighter's arts bring into the ring. What was there once waits to be used again.</summary>
internal sealed class ThingViews(BattleRing ring, FighterView view)
{
    private readonly record struct View(SceneObject Built, ShowThing Thing, Vector3 Place, Quaternion Turn);

    private sealed record Keepsake(SceneObject Built, ShowThing Thing, FighterView On)
    {
        /// <summary>Metres from the head joint to the thing's place.</summary>
        public float Height { get; } = On.Cast.Model.TopOver(nameof(CharacterNode.Id.b_C_Head)) * On.Chara.size;
        public bool HasLanded { get; set; }
    }

    private readonly Dictionary<int, View> shown = [];
    private readonly Dictionary<string, Stack<SceneObject>> resting = [];
    private readonly List<(string, SceneObject)> rehearsing = [];
    private int last;
    private bool isFilmed;

    /// <summary>What the last great art leaves on a knocked-out target.</summary>
    private Keepsake? keepsake;

    public int Bring(ShowThing thing)
    {
        if (thing.keepsakeCueId >= 0)
        {
            TakeBack();
            keepsake = new(Take(thing.thing), thing, WhoseOf(thing));
            keepsake.Built.Active = false;
            return 0;
        }
        var built = Take(thing.thing);
        foreach (var renderer in built.AllInChildren<Renderer>())
            renderer.CastsShadow = !thing.isSky;
        // The thing keeps its direction when the opponent turns or falls.
        shown[++last] = new(built, thing, WhoseOf(thing).Chara.position with { Y = 0 }, view.Chara.rotation);
        built.Active = false;
        if (isFilmed)
            Reveal(shown[last], isSeen: true);
        return last;
    }

    public void Move(ShowThing thing, int number, float seconds)
    {
        if (!shown.TryGetValue(number, out var now))
            return;
        var place =
            thing.node == CharacterNode.Id.Null ? now.Place : WhoseOf(thing).Model.GetNodeTransform(thing.node)?.Position ?? now.Place;
        Put(
            now.Built,
            place + Vector3.Transform(thing.PlaceAt(seconds), now.Turn),
            now.Turn * thing.TurnAt(seconds),
            thing.SizeAt(seconds)
        );
    }

    public void Remove(ShowThing thing, int number)
    {
        if (!shown.Remove(number, out var now))
            return;
        Reveal(now, isSeen: false);
        Rest(thing.thing, now.Built);
    }

    private FighterView WhoseOf(ShowThing thing) =>
        thing.fromOpponent && view.Chara.GetTargetChara() is { } target ? ring.ViewOf(target) ?? view : view;

    /// <summary>Each once and small before the camera: what is drawn for the first time takes long.</summary>
    public void Rehearse(Vector3 place)
    {
        const float Size = .05f;
        foreach (var name in view.Cast.Data.Things)
        {
            // Some are light and sparks, which have no model.
            if (AssetHolderRoot.Instance.characterModelHolder.GetThing(name) is not { Parts.Length: > 0 })
                continue;
            var built = Take(name);
            Put(built, place, Quaternion.Identity, new(Size));
            rehearsing.Add((name, built));
        }
    }

    public void EndRehearsal()
    {
        foreach (var (name, built) in rehearsing)
            Rest(name, built);
        rehearsing.Clear();
    }

    /// <summary>Some grow out of nothing. A body of no size has no directions either, and is nowhere.</summary>
    private static void Put(SceneObject built, Vector3 place, Quaternion turn, Vector3 size) =>
        (built.Transform.Position, built.Transform.Rotation, built.Transform.LocalScale) = (place, turn, Vector3.Max(size, new(.001f)));

    /// <summary>
    /// Things are only visible in the films of their own art. In other views, for example after a guard or a knock-out, they would be in the way.
    /// </summary>
    public void LateUpdate()
    {
        if (keepsake != null)
            Balance(keepsake);
        var isNow = ring.Camera.IsFilmOf(view);
        if (isNow == isFilmed)
            return;
        isFilmed = isNow;
        foreach (var (_, thing) in shown)
            Reveal(thing, isNow);
    }

    /// <summary>It lands when the target sits up, and then moves with the head.</summary>
    private void Balance(Keepsake left)
    {
        const float Fall = .24f,
            High = 1.5f,
            Squash = .35f;
        if (!left.On.Chara.IsDead())
        {
            // The target has survived.
            if (!view.Chara.isActionInProgress)
                TakeBack();
            return;
        }
        var seconds = left.On.SecondsAtRest + Fall;
        left.Built.Active = seconds > 0 && left.On.Body.Active;
        if (!left.Built.Active)
            return;
        var (head, landed) = (left.On.Model.GetNodeTransform(CharacterNode.Id.b_C_Head)!, seconds - Fall);
        var above = High * (1 - MathF.Pow(Math.Min(1, seconds / Fall), 2));
        var flat = landed < 0 ? 0 : Squash * MathF.Exp(-9 * landed) * MathF.Cos(24 * landed);
        var size = left.Thing.SizeAt(0) * new Vector3(1 + flat / 2, 1 - flat, 1 + flat / 2);
        Put(
            left.Built,
            head.Position + head.Up * (left.Height + left.Thing.PlaceAt(0).Y * (1 - flat)) + Vector3.UnitY * above,
            head.Rotation * left.Thing.TurnAt(0),
            size
        );
        if (landed < 0 || left.HasLanded)
            return;
        left.HasLanded = true;
        left.On.Sounds.PlayCommonSound(left.Thing.keepsakeCueId);
    }

    private void TakeBack()
    {
        if (keepsake is { } left)
            Rest(left.Thing.thing, left.Built);
        keepsake = null;
    }

    private void Reveal(in View one, bool isSeen)
    {
        if (one.Built.Active == isSeen)
            return;
        one.Built.Active = isSeen;
        if (one.Thing.isSky && one.Built.Children.Count > 0)
            ring.SetOtherWorld(isSeen);
    }

    private SceneObject Take(string name)
    {
        if (!resting.TryGetValue(name, out var those))
            resting[name] = those = [];
        if (those.TryPop(out var built))
            built.Active = true;
        return built ?? Build(name);
    }

    private void Rest(string name, SceneObject built)
    {
        built.Active = false;
        resting[name].Push(built);
    }

    private SceneObject Build(string name)
    {
        if (AssetHolderRoot.Instance.characterModelHolder.GetThing(name) is { Parts.Length: > 0 } model)
        {
            var built = model.Build(ring.Owner);
            if (model.IsPolished)
                foreach (var surface in built.AllInChildren<Renderer>())
                    surface.Owner.Add(new EnvelopMap());
            return built;
        }
        Log.Warning($"There is no thing '{name}': nothing is seen in its place.");
        return new SceneObject(name, ring.Owner);
    }
}
