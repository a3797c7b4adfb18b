/*
 * Checks how the sounds of a story scene are addressed. The first test plays sounds by group and
 * label, then by number, and asks after each step what still plays. It needs a world, a mixer
 * service and a registered cue sheet before the sound system can start anything. The second test
 * needs none of that: it imports a single sheet row and compares the number of the sound it finds.
 */
using Vortan.Assets.Sounds;
using Vortan.Engine;
using Vortan.Engine.Sound;
using Vortan.Game.Scenario;
using Vortan.Scenario.Sheets;
using Vortan.Sound;
using static Vortan.Game.Scenario.ScenarioSound.SoundType;

namespace Vortan.Tests;

public sealed class ScenarioSoundTests
{
    [Fact]
    public void LabelsEndByGroupAndNumbersMeanWhatCameLast()
    {
        using var world = new World();
        using var _ = world.Enter();
        var mixer = new Mixer();
        world.AddService<ISoundMixer>(mixer);
        var calls = CueSheets.Voice("calls", "reed");
        foreach (var cue in new[] { 0, 6, 7 })
            calls.Render(cue);
        CueSheetWrapper.RegisterCueSheet(calls);
        var rows = new Dictionary<string, ScenarioSound>
        {
            ["hello"] = new("calls", 6, Voice),
            ["well"] = new("calls", 7, Voice),
            ["wind"] = new("calls", 0, Se),
        };
        // A label that isn't in the table gives null here, so the unknown one below must pass
        // without an error and leave the wind playing.
        var scene = new StoryDemoSoundManagerSystem(new SceneObject("scene").Add(new SoundPlayer()), rows.GetValueOrDefault);

        // Only the page's voice plays, and it ends when the next page begins.
        scene.Play("Voice", "hello");
        scene.Play("Voice", "well");
        scene.Play("Se", "wind");
        scene.Play("Se", "nothing of that name");
        Assert.Equal(
            (false, true, true),
            (scene.IsPlaying("Voice", "hello"), scene.IsPlaying("Voice", "well"), scene.IsPlaying("Se", "wind"))
        );
        scene.StopGroup("Voice");
        Assert.Equal((false, true), (scene.IsPlaying("Voice", "well"), scene.IsPlaying("Se", "wind")));

        // People of a script speak together. One number stops all that was started under it, but awaits only the last.
        scene.PlaySound(rows["hello"], 2);
        scene.PlaySound(rows["well"], 2);
        scene.PlaySound(rows["hello"], 3);
        Assert.Equal((true, true, false), (scene.IsPlayingSound(2), scene.IsPlayingSound(3), scene.IsPlayingSound(4)));
        // Number 2 holds two voices, and both end. The same cue goes on under 3, so sounds are
        // told apart by number and not by cue.
        scene.StopSound(2);
        Assert.Equal((false, true, true), (scene.IsPlayingSound(2), scene.IsPlayingSound(3), scene.IsPlaying("Se", "wind")));
        // Zero ends whatever is left: the voice under 3 and the wind, which was started without a
        // number.
        scene.StopSound(0);
        Assert.False(scene.SoundPlayer.IsPlayingAnything());
    }

    /// <summary>A line's voice can be stopped or awaited by the number in its row.</summary>
    [Theory]
    [InlineData("Label CustomId CueSheet", "hello 7 calls", 7u)]
    [InlineData("Label CueSheet", "hello calls", 0u)]
    [InlineData("Label Voice CueSheet", " hello calls", SoundPlayer.NoCustomId)]
    public void ASoundsRowGivesItsNumber(string columns, string row, uint number)
    {
        // The third case splits into an empty label, "hello" and "calls", so that row is found by
        // its voice.
        var sheet = new ScenarioSheet
        {
            name = ScenarioSettings.SoundSheet,
            columns = [.. columns.Split(' '), "CueId"],
            rows =
            [
                [.. row.Split(' '), "6"],
            ],
        };
        var settings = new ScenarioSettings(new()).Import([new() { books = [new() { sheets = [sheet] }] }]);
        Assert.Equal(new("calls", 6, Se, customId: number), ScenarioSound.Find("hello", settings));
    }
}
