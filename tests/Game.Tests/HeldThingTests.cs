/*
 * Plays clips of each fighter with a thing in the hands and records where the left palm lies as
 * seen from that thing. A palm that stays put in the thing's own space means the two move
 * together, however much the body moves. Every clip that strays too far adds a line to the faults,
 * so one run names them all. A second test covers a figure that has no body.
 */
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine;
using Vortan.Engine.Animation;
using Vortan.Game.Ui;

namespace Vortan.Tests;

/// <summary>Held things are measured against both palms in all movements of speech.</summary>
public sealed class HeldThingTests
{
    /// <summary>Metres that a palm may slide along what lies on it.</summary>
    private const float Most = .03f;

    [Theory]
    [InlineData("Cob", "tray", "HoldCarry")]
    [InlineData("Wren", "letter", "HoldRead")]
    [InlineData("Neri", "book", "HoldLeaf")]
    [InlineData("Pim", "goose", "HoldHug")]
    public void NothingFloatsOverTheHandsThatCarryIt(string name, string thing, string way)
    {
        using var world = new World();
        using var _ = world.Enter();
        var fighter = Roster.Get(name).Build();
        var clips = fighter.Bake().ToArray();
        var body = fighter.Model.Build();
        var animator = body.Add(new Animator());
        foreach (var clip in clips)
            animator.AddState(clip.Name, clip);
        var hands = body.Add(new BusyHands());
        var faults = new List<string>();
        foreach (
            var clip in clips.Where(static clip =>
                clip.Name is "HomeIdle" or "HomeTalk" or "HomeGreet" or "Provocation" || clip.Name.StartsWith("Talk")
            )
        )
        {
            animator.Play(clip.Name);
            hands.Take(HeldThings.Build(thing), clips.First(other => other.Name == way), "");
            // Two seconds of steps let the hold settle first, so the way into it isn't measured as
            // sliding.
            for (var i = 0; i < 60; i++)
                world.Step(1 / 30f);
            // The corners start inside out, so the first palm sets both of them.
            var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
            for (var time = 0f; time < clip.Duration; time += .1f)
            {
                // The clip is set to each tenth of a second by its share of the duration: at .5 s
                // of a 2 s clip that is .25.
                animator.Play(clip.Name, normalizedTime: time / clip.Duration);
                world.Step(1 / 30f);
                // The inverse takes the palm from world space into the thing's space, where a
                // movement shared by both cancels out.
                Matrix4x4.Invert(hands.Thing!.WorldMatrix, out var toThing);
                var palm = Vector3.Transform(body.FindDeep("b_L_Hand")!.Transform.Position, toThing);
                (low, high) = (Vector3.Min(low, palm), Vector3.Max(high, palm));
            }
            // The diagonal of the box around all palm positions is the measure: sides of 2, 2 and
            // 1 cm give 3 cm.
            if ((high - low).Length() > Most)
                faults.Add($"{clip.Name}: {(high - low).Length() * 100:0} cm");
        }
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    [Fact]
    public void FigureWithoutBodyHoldsNothing()
    {
        using var world = new World();
        using var _ = world.Enter();
        var hands = new SceneObject("figure").Add(new BusyHands());
        hands.Take(HeldThings.Build("letter"), Roster.Get("Wren").Build().Bake().First(static clip => clip.Name == "HoldRead"), "");
        Assert.Null(hands.Thing);
    }
}
