/*
 * Gathers the names of effects from the actions, node appearances and bodies of all fighters in
 * the roster, and plays each name once. A name that yields no effect fails the test, so a misspelt
 * one is found here and not in a fight.
 */
using Vortan.Battle.Models;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle;
using Keys = Vortan.Battle.Actions.Keys;

namespace Vortan.Tests;

public sealed class BattleEffectTests
{
    /// <summary>The content's check of fighters cannot see the effects: they are made here.</summary>
    [Fact]
    public void EffectsThatFightersNameExist()
    {
        using var world = new World();
        using var _ = world.Enter();
        var place = new SceneObject("place");
        var effects = new BattleEffects(place, static () => 1 / 60f);
        var people = Roster.All.Select(static design => design.ToBattle()).ToArray();
        // Effects outside the timelines: those of nodes that appear or vanish, and the one on the
        // body, which is null for a fighter without a body.
        var worn = people.SelectMany(static data =>
            data.initializers.OfType<SetNodeAppearanceEffectByNodePath>()
                .SelectMany(static item => (string[])[item.effectOnAppear, item.effectOnDisappear])
                .Append(data.body?.effectTemplate_1P)
        );
        // Null and empty names mean no effect. OfType drops the nulls, Where the empty ones.
        var named = people
            .SelectMany(static data => data.Document.actions)
            .SelectMany(static action => action.timeline.keys)
            .SelectMany(static key =>
                key.data switch
                {
                    Keys.Effect effect => [effect.template.reference],
                    Keys.Hitbox blow => [blow.damageEffect.reference],
                    Keys.Projectile shot => [shot.damageEffect.reference, shot.lastDamageEffect.reference],
                    _ => Array.Empty<string?>(),
                }
            )
            .Concat(worn)
            .OfType<string>()
            .Where(static name => name != "")
            .Distinct()
            .ToArray();
        // Without this an empty list would pass the next check.
        Assert.True(named.Length > 5);
        Assert.DoesNotContain(named, name => effects.Play(name, Color.White, default, Quaternion.Identity, place) == null);
    }
}
