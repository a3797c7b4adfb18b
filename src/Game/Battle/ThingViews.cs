/*
 * Shows, moves and hides the models that belong to a fighter's arts. Show is given the seconds of
 * the art and places the model anew on each call; Hide only switches it off, so that the next Show
 * can use it again. Both go through SetShown, which also tells the ring when a sky comes or goes.
 */
using Vortan.Assets.Holders;
using Vortan.Battle.Actions;
using Vortan.Battle.Actors;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>The solid things that a fighter's arts bring into the ring. Each is built once and comes again with its art.</summary>
internal sealed class ThingViews(BattleRing ring, FighterView view)
{
    /// <summary>
    /// Place and Turn are taken when the thing appears and hold until it is hidden and shown again.
    /// </summary>
    private readonly record struct View(SceneObject Built, Vector3 Place, Quaternion Turn);

    private readonly Dictionary<ShowThing, View> known = [];

    public void Show(ShowThing thing, float seconds)
    {
        var chara = view.Chara;
        // Without a target, or without a view of it, the thing falls back to the fighter's own
        // place.
        var of = thing.fromOpponent && chara.GetTargetChara() is { } target ? ring.ViewOf(target) ?? view : view;
        // This holds at the first call, after Hide and when the object no longer exists. Only then
        // are place and turn taken anew.
        if (!known.TryGetValue(thing, out var shown) || !shown.Built.Exists() || !shown.Built.Active)
        {
            // A hidden object is used again. A failed build is not remembered, so the next call
            // tries once more.
            var built = shown.Built.Exists() ? shown.Built : Build(thing);
            if (built == null)
                return;
            // The opponent may turn and fall: what comes for him keeps its front.
            known[thing] = shown = new(built, of.Chara.position with { Y = 0 }, chara.rotation);
            SetShown(thing, built, true);
        }
        // A thing tied to a node follows it on every call; without a node, or if the model lacks
        // it, the remembered place on the floor serves.
        var place = thing.node == CharacterNode.Id.Null ? shown.Place : of.Model.GetNodeTransform(thing.node)?.Position ?? shown.Place;
        var transform = shown.Built.Transform;
        // The offset is turned with the fighter, so an offset to the front stays in front
        // whichever way he faced at the start.
        transform.Position = place + Vector3.Transform(thing.PlaceAt(seconds), shown.Turn);
        transform.Rotation = shown.Turn * thing.TurnAt(seconds);
        transform.LocalScale = thing.SizeAt(seconds);
    }

    public void Hide(ShowThing thing)
    {
        // Only a thing that is still shown is switched off, so repeated calls do not tell the ring
        // again that a sky has gone.
        if (known.TryGetValue(thing, out var shown) && shown.Built.Exists() && shown.Built.Active)
            SetShown(thing, shown.Built, false);
    }

    private void SetShown(ShowThing thing, SceneObject built, bool isShown)
    {
        built.Active = isShown;
        if (thing.isSky)
            ring.SetOtherWorld(isShown);
    }

    private SceneObject? Build(ShowThing thing)
    {
        if (AssetHolderRoot.Instance.characterModelHolder.GetThing(thing.thing) is not { } model)
        {
            Log.Warning($"There is no thing '{thing.thing}'.");
            return null;
        }
        var built = model.Build(ring.Owner);
        built.Active = false;
        // The root has just been switched off, so the search must include inactive objects.
        foreach (var renderer in built.AllInChildren<Renderer>(inactive: true))
            renderer.CastsShadow = !thing.isSky;
        return built;
    }
}
