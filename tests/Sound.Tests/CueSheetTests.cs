/*
 * Checks sounds by rendering them and measuring the samples, with no reference recordings. One
 * group writes sheets out, reads them back and compares the two; others measure loop seams, the
 * balance of treble, the harmony at phrase ends and how far warnings rise above blows and music.
 * The last two cover the choice of takes and the answer to an unknown cue. Samples are interleaved
 * in pairs, so a frame i lies at 2i and 2i + 1.
 */
using Vortan.Engine.Sound;
using Vortan.Sound;

namespace Vortan.Tests;

public sealed class CueSheetTests
{
    public static TheoryData<string> Sheets => [.. CueSheets.Music, .. CueSheets.Places];

    [Fact]
    public void ShortCuesSurviveStorageAndAreHeard()
    {
        var lines = new[] { "intro", "meet", "change", "greet", "cover", "rescue" }.Select(line =>
            CueSheets.Line(line, line, "oak", .95, 1)
        );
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
            // Each cue is rendered on its own, so the cues of one sheet share out the processors;
            // a failed assertion in any of them still fails the test.
            Parallel.ForEach(
                sheet.CueIds,
                id =>
                {
                    foreach (var clip in Enumerable.Range(0, read.Takes(id)).Select(take => read.Render(id, take: take)))
                    {
                        // Unit scales the stored samples to the range in which the bounds are
                        // given: the lower one catches silence, the upper one leaves room below
                        // full scale.
                        var peak = clip.Samples.Max(static sample => MathF.Abs(sample)) * SoundClip.Unit;
                        Assert.True(
                            peak is > .02f and <= .9f && clip.Seconds is > .02f and < 6,
                            $"{clip.Name}: peak {peak}, {clip.Seconds} s"
                        );
                    }
                    // Loudness alone would not show a changed sound, so the sheet as built and the
                    // sheet as read must agree sample for sample.
                    Assert.Equal(sheet.Render(id).Samples, read.Render(id).Samples);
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
        // The yardstick is the greatest step between neighbouring frames of the first channel in
        // the last second before the loop's end. LoopEnd must therefore be at least Rate, or the
        // index falls below zero.
        float usual = 0;
        for (var i = 1; i < clip.Rate; i++)
            usual = Math.Max(usual, MathF.Abs(s[(clip.LoopEnd - i) * 2] - s[(clip.LoopEnd - i - 1) * 2]));
        // On looping, frame LoopEnd - 1 is followed by LoopStart. That jump may be no greater than
        // the piece's own steps, or it would be heard as a click.
        Assert.InRange(MathF.Abs(s[clip.LoopStart * 2] - s[(clip.LoopEnd - 1) * 2]), 0, usual);
    }

    public static TheoryData<string> Pieces => [.. CueSheets.Music];

    /// <summary>A pad over a low figure sounded as if it came through a wall.</summary>
    [Theory, MemberData(nameof(Pieces))]
    public void NoPieceIsMuffledOrSharp(string name)
    {
        var clip = CueSheets.OfMusic(name).Render(0);
        // A simple filter that lets pass what lies above 2 kHz.
        const double share = .79;
        // The filter's state and the two sums. Sums do instead of means, since the number of
        // frames cancels out in the ratio.
        double high = 0,
            before = 0,
            powerOfHigh = 0,
            power = 0;
        for (var i = 0; i < clip.Samples.Length; i += 2)
        {
            double now = clip.Samples[i] + clip.Samples[i + 1];
            (high, before) = (share * (high + now - before), now);
            powerOfHigh += high * high;
            power += now * now;
        }
        // The treble must hold between about 5 and 25 per cent of the whole power: -13 dB is a
        // ratio of .05, and -6 dB one of .25.
        Assert.InRange(10 * Math.Log10(powerOfHigh / power), -13, -6);
    }

    /// <summary>The last note of a phrase is long. On a mere colour of its chord it would hang in the air. What follows leads to the next phrase.</summary>
    [Fact]
    public void PhrasesComeToRest()
    {
        // In steps of the meter. Shorter notes at a section's end are taken as leading on and are
        // not judged.
        const int leadsOn = 2;
        // Semitones above the bass: root, minor third, major third and fifth.
        int[] restful = [0, 3, 4, 7];
        foreach (var piece in Sound.Music.Pieces.All)
        {
            // A section is four bars. With 16 steps to a bar it has 64, and the first section's
            // bass note is looked for at step 48, where its last bar begins. A section lacking
            // either note is passed over: a search without a find gives a default note, which the
            // length pattern turns away.
            var (notes, section) = (Sound.Music.Composer.Compose(piece), 4 * piece.Meter.Steps);
            for (var end = section; end <= piece.Form.Length * section; end += section)
                if (
                    notes.LastOrDefault(note => note is { Part: 'l', Length: > leadsOn } && note.Start >= end - section && note.Start < end)
                        is { Length: > 0 } last
                    && notes.Find(note => note.Part == 'b' && note.Start == end - piece.Meter.Steps) is { Length: > 0 } root
                )
                    Assert.True(restful.Contains((last.Pitch - root.Pitch + 120) % 12), $"{piece.Name}, section {end / section}");
        }
    }

    /// <summary>The warning of a great art leaves a moment to get away, also in the middle of a volley.</summary>
    [Fact]
    public void TheWarningOfAGreatArtStandsOutFromBlowsAndMusic()
    {
        const int ownWarning = 11001,
            rivalsWarning = 11004;
        var sheet = CueSheets.BattleCommon();
        // The query is lazy, so these sounds are rendered anew for each of the two warnings.
        var others = Enumerable
            .Range(10, 5)
            .Select(blow => Clear(sheet.Render(blow)))
            .Append(Clear(CueSheets.OfMusic("bgm_btl_npc_norm").Render(0)));
        // A difference of decibels is a ratio of powers: 3 dB above the loudest of the others is
        // about twice its power.
        Assert.All([ownWarning, rivalsWarning], warning => Assert.InRange(Clear(sheet.Render(warning)) - others.Max(), 3, 30));
    }

    /// <summary>The loudest tenth of a second between 800 and 2000 Hz, where calls of warning are told from thumps and hisses, in decibels.</summary>
    private static double Clear(SoundClip clip)
    {
        // The middle is the geometric mean of the band's ends, the root of 800 times 2000, and the
        // width is their difference.
        const double middle = 1265,
            width = 1200;
        var (w, block) = (2 * Math.PI * middle / clip.Rate, clip.Rate / 10);
        // Width over middle is the inverse of the filter's quality, here about 1 / 1.05. The
        // recurrence below is a two-pole band-pass with gain 1 at the middle.
        var alpha = Math.Sin(w) * width / middle / 2;
        double x1 = 0,
            x2 = 0,
            y1 = 0,
            y2 = 0,
            power = 0,
            most = 0;
        for (var i = 0; i < clip.Frames; i++)
        {
            var x = (clip.Samples[i * 2] + clip.Samples[i * 2 + 1]) * SoundClip.Unit / 2;
            var y = (alpha * (x - x2) + 2 * Math.Cos(w) * y1 - (1 - alpha) * y2) / (1 + alpha);
            (x2, x1, y2, y1) = (x1, x, y1, y);
            power += y * y;
            // A block closes on its last frame or on the clip's. A shorter block at the end is
            // still divided by the full length below, so a brief remnant counts as quieter than it
            // is.
            if (i % block != block - 1 && i != clip.Frames - 1)
                continue;
            (most, power) = (Math.Max(most, power), 0);
        }
        return 10 * Math.Log10(most / block);
    }

    [Fact]
    public void NoCryIsRepeatedAtOnce()
    {
        var voice = CueSheets.Voice("wren", "reed", 1.05);
        var cry = voice.CueIds.First(id => voice.Takes(id) > 1);
        foreach (var take in Enumerable.Range(0, voice.Takes(cry)))
            voice.Render(cry, take: take);
        // Seven draws give six neighbouring pairs to compare. As every take must also turn up
        // among them, the cry may have no more than seven takes.
        var heard = Enumerable.Range(0, 7).Select(_ => voice.NextTake(cry)).ToArray();
        Assert.All(heard.Zip(heard[1..]), static pair => Assert.NotEqual(pair.First, pair.Second));
        Assert.Equal(voice.Takes(cry), heard.Distinct().Count());
    }

    /// <summary>
    /// An id that the sheet does not hold must still give a clip that can be played, not an
    /// exception.
    /// </summary>
    [Fact]
    public void AMissingCueIsAShortTone() => Assert.InRange(CueSheets.System().Render(987654).Seconds, .02f, .3f);
}
