/*
 * Packs a figure's motion clips into bytes and builds them again from there. Write and ReadClip go
 * through the same fields in the same order, so a change to one needs its match in the other. The
 * number of frames has no field of its own: it is the length of the hips' track, which therefore
 * comes before the bones.
 */
using Vortan.Engine.Drawing;

namespace Vortan.Engine.Animation;

/// <summary>The stored form of all motions of one figure.</summary>
public static class MotionFile
{
    private const uint Mark = 0x54_4F_4D_4F; // "OMOT"
    private const int Version = 2;

    public static byte[] Write(IReadOnlyList<MotionClip> clips)
    {
        using var file = new PackedWriter(Mark, Version);
        file.Number(clips.Count);
        foreach (var clip in clips)
        {
            file.Text(clip.Name);
            file.Flag(clip.Loops);
            file.Float(clip.LoopsFrom);
            file.Float(clip.Rate);
            file.Vectors<Vector3>([.. Enumerable.Range(0, clip.Frames).Select(clip.Hips)]);
            file.Number(clip.Bones.Count);
            for (var bone = 0; bone < clip.Bones.Count; bone++)
            {
                file.Text(clip.Bones[bone]);
                // Equality is exact here, so the slightest change in one frame stores the whole
                // track, while a still bone takes a single turn.
                Quaternion[] turns = [.. Enumerable.Range(0, clip.Frames).Select(f => clip.Rotation(f, bone))];
                // Fingers and toes often keep still.
                file.Vectors<Quaternion>(turns.All(t => t == turns[0]) ? turns[..1] : turns);
            }
            file.Number(clip.Events.Count);
            foreach (var item in clip.Events)
            {
                file.Float(item.Time);
                file.Text(item.Name);
                // Only an Expression is kept as argument. Anything else is stored as -1 and comes
                // back as null.
                file.Number(item.Argument is Expression face ? (int)face : -1);
            }
        }
        return file.ToArray();
    }

    public static IReadOnlyList<MotionClip> Read(ReadOnlySpan<byte> data)
    {
        var file = new PackedReader(data, Mark, Version);
        var clips = new MotionClip[file.Count()];
        for (var i = 0; i < clips.Length; i++)
            clips[i] = ReadClip(file);
        return clips;
    }

    private static MotionClip ReadClip(PackedReader file)
    {
        var (name, loops, loopsFrom, rate, hips) = (file.Text(), file.Flag(), file.Float(), file.Float(), file.Vectors<Vector3>());
        // The start of the loop times the rate is a frame and must lie inside the clip: with 30
        // frames at rate 15, 1.5 gives 22.5 and passes, 2 gives 30 and does not. NaN fails too.
        PackedReader.Check(hips.Length > 0 && rate > 0 && loopsFrom >= 0 && loopsFrom * rate < hips.Length);
        var bones = new string[file.Count()];
        var rotations = new Quaternion[hips.Length * bones.Length];
        for (var bone = 0; bone < bones.Length; bone++)
        {
            bones[bone] = file.Text();
            var turns = file.Vectors<Quaternion>();
            PackedReader.Check(turns.Length == 1 || turns.Length == hips.Length);
            // Turns are stored bone by bone but laid out frame by frame: with 3 bones, bone 1 of
            // frame 2 lands at 2 * 3 + 1 = 7.
            for (var frame = 0; frame < hips.Length; frame++)
                rotations[frame * bones.Length + bone] = Quaternion.Normalize(turns[turns.Length == 1 ? 0 : frame]);
        }
        var events = new ClipEvent[file.Count()];
        for (var i = 0; i < events.Length; i++)
        {
            var (time, label, face) = (file.Float(), file.Text(), file.Number());
            events[i] = new ClipEvent(time, label, face < 0 ? null : (Expression)face);
        }
        return new MotionClip(name, bones, rotations, hips, rate)
        {
            Loops = loops,
            LoopsFrom = loopsFrom,
            Events = events,
        };
    }
}
