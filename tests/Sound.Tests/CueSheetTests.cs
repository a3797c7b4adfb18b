using Vortan.Engine.Sound;
using Vortan.Sound;

namespace Vortan.Tests;

public sealed class CueSheetTests
{
    public static TheoryData<string> Sheets => [.. CueSheets.Music, .. CueSheets.Places];

    [Fact]
    public void ShortCuesSurviveStorageAndAreHeard()
    {
        var lines = new[] { "intro", "change", "greet", "cover" }.Select(line => CueSheets.Line(line, line, "oak", .95, 1));
        foreach (
            var sheet in lines.Concat([
                CueSheets.System(),
                CueSheets.BattleCommon(),
                CueSheets.FighterEffects("fx"),
                CueSheets.Voice("wren", "reed", 1.05),
            ])
        )
        {
            var read = CueSheet.Read(sheet.Write());
            Assert.Equal(sheet.CueIds, read.CueIds);
            Parallel.ForEach(
                sheet.CueIds,
                id =>
                {
                    var clip = read.Render(id);
                    var peak = clip.Samples.Max(static sample => MathF.Abs(sample)) * SoundClip.Unit;
                    Assert.True(peak is > .02f and <= .9f && clip.Seconds is > .02f and < 6, $"{clip.Name}: peak {peak}, {clip.Seconds} s");
                    Assert.Equal(sheet.Render(id).Samples, clip.Samples);
                }
            );
        }
    }

    [Theory, MemberData(nameof(Sheets))]
    public void LoopsCloseWithoutAStep(string name)
    {
        var sheet = CueSheets.Music.Contains(name) ? CueSheets.OfMusic(name) : CueSheets.OfPlace(name);
        var clip = CueSheet.Read(sheet.Write()).Render(0);
        var s = Array.ConvertAll(clip.Samples, static sample => (float)sample);
        float usual = 0;
        for (var i = 1; i < clip.Rate; i++)
            usual = Math.Max(usual, MathF.Abs(s[(clip.LoopEnd - i) * 2] - s[(clip.LoopEnd - i - 1) * 2]));
        Assert.InRange(MathF.Abs(s[clip.LoopStart * 2] - s[(clip.LoopEnd - 1) * 2]), 0, usual);
    }

    [Fact]
    public void AMissingCueIsAShortTone() => Assert.InRange(CueSheets.System().Render(987654).Seconds, .02f, .3f);
}
