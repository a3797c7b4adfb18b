/*
 * Packs the actions into one byte array and reads them back. ConvertToBinary walks the actions and
 * gathers their keys and labels in two shared lists, while each action record notes where its run
 * starts and how long it is. The blocks follow as header, actions, keys and labels, and
 * ConvertFromBinary must take them in that order. Records are copied as raw memory, so the order,
 * types and packing of the struct fields are the format itself: changing one makes stored data
 * unreadable.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Vortan.Core.Dom;

namespace Vortan.Battle.Actions;

// The compact form: three counts, then records of fixed size, all little-endian. Actions name their keys and labels by place and number.
public sealed partial class DocumentRoot
{
    /// <summary>
    /// FirstValue is the number of fixed slots that Store writes ahead of the values. Another fixed
    /// slot means raising it, which also changes the size of the record.
    /// </summary>
    private const int MostValues = 40,
        FirstValue = 11;

    /// <summary>
    /// Holds 64 UTF-16 units, 128 bytes. Shorter text is followed by zeros; text that fills it has
    /// no end mark.
    /// </summary>
    [InlineArray(64)]
    private struct Name64
    {
        private char first;
    }

    [InlineArray(32)]
    private struct Name32
    {
        private char first;
    }

    /// <summary>
    /// A key is 51 floats, 204 bytes, whatever the number of its values.
    /// </summary>
    [InlineArray(FirstValue + MostValues)]
    private struct TimelineKeyBinary
    {
        private float slot;
    }

    [StructLayout(LayoutKind.Sequential, Pack = 4)]
    private struct HeaderBinary
    {
        public int actionCount,
            keyCount,
            labelCount;
    }

    /// <summary>
    /// Takes 288 bytes: three bytes of padding follow loop, so the six integers start at byte 8 and
    /// the two names at byte 32.
    /// </summary>
    [StructLayout(LayoutKind.Sequential, Pack = 4)]
    private struct ActionBinary
    {
        public int id;
        public byte loop;
        public int frameCount,
            keyStartIndex,
            keyCount,
            labelStartIndex,
            labelCount,
            overrideMethod;
        public Name64 name,
            importActionName;
    }

    [StructLayout(LayoutKind.Sequential, Pack = 4)]
    private struct TimelineLabelBinary
    {
        public int start,
            end,
            method;
        public Name32 name;
    }

    public byte[] ConvertToBinary()
    {
        var (allActions, allKeys, allLabels) = (new List<ActionBinary>(), new List<TimelineKeyBinary>(), new List<TimelineLabelBinary>());
        foreach (var action in actions)
        {
            // The start indexes are the list lengths before this action adds anything.
            var record = new ActionBinary
            {
                id = action.id,
                loop = action.loop,
                frameCount = (int)action.timeline.frameCount,
                overrideMethod = (int)action.overrideMethod,
                keyStartIndex = allKeys.Count,
                labelStartIndex = allLabels.Count,
            };
            Put(action.name, record.name);
            Put(action.importActionName, record.importActionName);
            // Keys left out here are lost to the stored form, so reading it back doesn't restore
            // the full document. Labels are checked for forDevelop only.
            foreach (var key in action.timeline.keys)
                if (!key.forDevelop && key.outputFilter.CheckFilter(setting.keyFilter))
                    allKeys.Add(Store(key));
            foreach (var label in action.timeline.labels)
            {
                if (label.forDevelop)
                    continue;
                var stored = new TimelineLabelBinary
                {
                    start = label.frameRange.start,
                    end = label.frameRange.end,
                    method = (int)label.method,
                };
                Put(label.name, stored.name);
                allLabels.Add(stored);
            }
            (record.keyCount, record.labelCount) = (allKeys.Count - record.keyStartIndex, allLabels.Count - record.labelStartIndex);
            // The list receives a copy of the struct, so names and counts must be filled in before
            // this. The counts are the growth of the lists: from 5 keys to 8 gives a start of 5
            // and a count of 3.
            allActions.Add(record);
        }
        ReadOnlySpan<HeaderBinary> header =
        [
            new()
            {
                actionCount = allActions.Count,
                keyCount = allKeys.Count,
                labelCount = allLabels.Count,
            },
        ];
        return
        [
            .. MemoryMarshal.AsBytes(header),
            .. MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(allActions)),
            .. MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(allKeys)),
            .. MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(allLabels)),
        ];
    }

    /// <summary>Appends what is stored. The keys' records are made by <see cref="OnDeserialize"/>.</summary>
    /// <exception cref="InvalidDataException">Counts or places lead outside the data.</exception>
    public void ConvertFromBinary(ReadOnlySpan<byte> bytes, ReferenceHolder referenceHolder)
    {
        this.referenceHolder = referenceHolder;
        // Each Take moves bytes past what it returns, so the order of these four calls matters.
        // Bytes after the labels are ignored.
        var header = Take<HeaderBinary>(ref bytes, 1)[0];
        var allActions = Take<ActionBinary>(ref bytes, header.actionCount);
        var allKeys = Take<TimelineKeyBinary>(ref bytes, header.keyCount);
        var allLabels = Take<TimelineLabelBinary>(ref bytes, header.labelCount);
        foreach (ref readonly var record in allActions)
        {
            var action = new Action
            {
                id = record.id,
                name = Text(record.name),
                importActionName = Text(record.importActionName),
                loop = record.loop,
                overrideMethod = (Action.OverrideMethod)record.overrideMethod,
            };
            action.timeline.frameCount = (uint)record.frameCount;
            foreach (ref readonly var key in Part(allKeys, record.keyStartIndex, record.keyCount))
                action.timeline.keys.Add(Restore(key));
            foreach (ref readonly var label in Part(allLabels, record.labelStartIndex, record.labelCount))
                action.timeline.labels.Add(
                    new TimelineLabel
                    {
                        name = Text(label.name),
                        frameRange = new(label.start, label.end),
                        method = (TimelineLabel.Method)label.method,
                    }
                );
            // An action joins the document only after its keys and labels have been read. If a
            // later one throws, those before it remain.
            actions.Add(action);
        }
    }

    /// <summary>
    /// Everything becomes a float, which holds whole numbers exactly only up to 16,777,216. The
    /// order of the head must match the indexes in Restore.
    /// </summary>
    private static TimelineKeyBinary Store(TimelineKey key)
    {
        var record = new TimelineKeyBinary();
        ReadOnlySpan<float> head =
        [
            key.slot,
            key.frameRange.start,
            key.frameRange.end,
            (int)key.type,
            (int)key.evaluationMethod,
            key.evaluatorId,
            key.onceOnly ? 1 : 0,
            (int)key.terminationTrigger,
            (int)key.operatableSide,
            key.overrideId,
            key.customConditionFlag,
        ];
        head.CopyTo(record);
        var values = CollectionsMarshal.AsSpan(key._valueList);
        // Values past the fortieth are dropped; unused places stay 0.
        values[..Math.Min(values.Length, MostValues)].CopyTo(record[FirstValue..]);
        return record;
    }

    /// <summary>
    /// The list always comes back with 40 values: a key stored with 3 returns those and 37 zeros,
    /// so its length no longer tells how many were given.
    /// </summary>
    private static TimelineKey Restore(in TimelineKeyBinary record) =>
        new((TimelineKey.Type)record[3])
        {
            slot = (int)record[0],
            frameRange = new((int)record[1], (int)record[2]),
            evaluationMethod = (TimelineKey.EvaluationMethod)record[4],
            evaluatorId = (int)record[5],
            onceOnly = (int)record[6] == 1,
            terminationTrigger = (TimelineKey.TerminationTrigger)record[7],
            operatableSide = (TimelineKey.OperatableSide)record[8],
            overrideId = (int)record[9],
            customConditionFlag = (int)record[10],
            _valueList = [.. record[FirstValue..]],
        };

    /// <summary>
    /// Null writes nothing and later reads as an empty string. Longer text is cut, so 70 characters
    /// in a Name64 keep the first 64.
    /// </summary>
    private static void Put(string? text, Span<char> into) => text.AsSpan(0, Math.Min(text?.Length ?? 0, into.Length)).CopyTo(into);

    private static string Text(ReadOnlySpan<char> name) =>
        name.IndexOf('\0') is >= 0 and var end ? name[..end].ToString() : name.ToString();

    private static ReadOnlySpan<T> Take<T>(ref ReadOnlySpan<byte> bytes, int count)
        where T : unmanaged
    {
        // Reckoned in long, because a count from the data can exceed int once multiplied:
        // 20,000,000 actions of 288 bytes would. The cast below is reached only when the size fits
        // the data.
        var size = (long)count * Unsafe.SizeOf<T>();
        if (count < 0 || size > bytes.Length)
            throw new InvalidDataException($"An action document ends within its {count} {typeof(T).Name} records.");
        // The result is a view of the caller's bytes, not a copy.
        var taken = MemoryMarshal.Cast<byte, T>(bytes[..(int)size]);
        bytes = bytes[(int)size..];
        return taken;
    }

    /// <summary>
    /// Subtracting count avoids the overflow that start + count could bring. Of 10 records, a count
    /// of 3 allows starts up to 7; a count of 0 allows 10, which an action without keys at the end
    /// of the list has.
    /// </summary>
    private static ReadOnlySpan<T> Part<T>(ReadOnlySpan<T> all, int start, int count) =>
        start >= 0 && count >= 0 && start <= all.Length - count
            ? all.Slice(start, count)
            : throw new InvalidDataException($"An action names {typeof(T).Name} records {start} to {start + count} of {all.Length}.");
}
