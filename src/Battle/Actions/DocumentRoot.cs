/*
 * Holds the in-memory model of a body's action document and turns its keys to and from their
 * stored form. Saving and loading both walk from the root through actions and timelines to the
 * keys, where the typed data is written to plain lists or rebuilt from them. The root must have
 * its reference holder in place during that walk, because keys put references there and resolve
 * them through it. Merging a later document works on shallow copies, so merged and source
 * documents share keys, labels and data objects that nobody should edit in place.
 */
using Vortan.Core.Dom;

namespace Vortan.Battle.Actions;

/// <summary>What one body can do: a list of actions, each a timeline of keys and named stretches, in frames of 1/60 s.</summary>
public sealed partial class DocumentRoot : Root
{
    public Setting setting;
    public List<Action> actions = [];

    public DocumentRoot() => setting = new Setting();

    public override void OnSerialize()
    {
        // Starts with an empty holder so that entries from an earlier save don't pile up; the keys
        // then fill it, and the caller takes it only after this call.
        referenceHolder = new ReferenceHolder();
        foreach (var action in actions)
            action.OnSerializeReference(this);
    }

    public override void OnDeserialize()
    {
        foreach (var action in actions)
            action.OnDeserializeReference(this);
    }

    public bool HasInheritAction => actions.Exists(static action => action.timeline.HasInheritKey);

    /// <summary>A later document adds actions, replaces those of the same id, or only single keys of them.</summary>
    public bool OverrideActions(DocumentRoot? src)
    {
        // False means only that there was no list to merge; an empty list still gives true.
        if (src?.actions == null)
            return false;
        foreach (var action in src.actions)
        {
            var known = actions.FindIndex(a => a.id == action.id);
            if (known < 0)
            {
                // A Key action without a partner is kept as it is, so that a full action of the
                // same id arriving later can still take up its data.
                actions.Add(action);
                continue;
            }
            var before = actions[known];
            if (action.overrideMethod != Action.OverrideMethod.All)
            {
                // Only key data is taken from the later action; its name, loop, frame count and
                // labels are ignored.
                actions[known] = before.With(action.timeline);
                continue;
            }
            // Handles a patch that came before the action it patches. If action 5 is first seen as
            // Key and then as All, the full one is taken with the earlier patch's data laid over
            // it. If both are All, the later one simply wins.
            actions[known] = before.overrideMethod == Action.OverrideMethod.Key ? action.With(before.timeline) : action;
        }
        return true;
    }
}

public sealed class Setting : Base<DocumentRoot>
{
    /// <summary>Chooses the keys that are written.</summary>
    [NonSerialized]
    public SKeyFilter.Flag keyFilter = SKeyFilter.Flag.All;
}

public sealed class Action : ReferableBase<DocumentRoot>
{
    public enum OverrideMethod
    {
        All,
        Key,
    }

    public int id = -1;
    public string? name;

    /// <summary>What happens at its end: 0 leads to idling, 1 begins again, 2 stops.</summary>
    public byte loop;
    public Timeline timeline = new();

    /// <summary>An action whose keys play along.</summary>
    public string importActionName = "";
    public OverrideMethod overrideMethod;

    public override void OnSerializeReference(DocumentRoot root) => timeline.OnSerializeReference(root);

    public override void OnDeserializeReference(DocumentRoot root) => timeline.OnDeserializeReference(root);

    /// <summary>A copy with other data in some keys. Bodies share their documents, so the original stays as it is.</summary>
    internal Action With(Timeline other)
    {
        var copy = (Action)MemberwiseClone();
        copy.timeline = timeline.With(other);
        return copy;
    }

    public override string ToString() => $"{id} : {name}";
}

public sealed class Timeline : Base<DocumentRoot>
{
    public uint frameCount = 60;
    public List<TimelineLabel> labels = [];
    public List<TimelineKey> keys = [];

    public override void OnSerializeReference(DocumentRoot root)
    {
        // A key that the filter leaves out keeps the type name and lists of its last save or load,
        // since nothing refreshes them here.
        foreach (var key in keys)
            if (key.outputFilter.CheckFilter(root.setting.keyFilter))
                key.OnSerializeReference(root);
    }

    public override void OnDeserializeReference(DocumentRoot root)
    {
        foreach (var key in keys)
            key.OnDeserializeReference(root);
    }

    /// <summary>Some keys only run when another action borrows this one.</summary>
    public bool HasInheritKey => keys.Exists(static key => !key.outputFilter.CheckFilter(SKeyFilter.Flag.Original));

    public void AddKey(TimelineKey? key)
    {
        if (key != null)
            keys.Add(key);
    }

    public void RemoveKey(TimelineKey key) => keys.Remove(key);

    public void RemoveKey(int index)
    {
        if (index >= 0 && index < keys.Count)
            keys.RemoveAt(index);
    }

    /// <param name="indexes">Sorted by this call.</param>
    public void RemoveKey(int[] indexes)
    {
        Array.Sort(indexes);
        // Goes from the highest index down, because each removal shifts the keys behind it and
        // would make the larger indexes wrong.
        for (var i = indexes.Length - 1; i >= 0; i--)
            RemoveKey(indexes[i]);
    }

    public void AddLabel(TimelineLabel? label)
    {
        if (label != null)
            labels.Add(label);
    }

    public void RemoveLabel(int index)
    {
        if (index >= 0 && index < labels.Count)
            labels.RemoveAt(index);
    }

    /// <summary>Leaves only what the action's owner plays.</summary>
    public void DeleteAllInheritKey()
    {
        for (var i = keys.Count - 1; i >= 0; i--)
        {
            // The filter is a struct, so it is taken by reference; otherwise the new flag below
            // would be set on a copy and lost.
            ref var filter = ref keys[i].outputFilter;
            if (filter.flag == SKeyFilter.Flag.All)
                continue;
            if (filter.CheckFilter(SKeyFilter.Flag.Inherit))
                keys.RemoveAt(i);
            else if (filter.CheckFilter(SKeyFilter.Flag.Original))
                filter.flag = SKeyFilter.Flag.All;
        }
    }

    /// <summary>Only what a key says changes; when and under which conditions it says it stays.</summary>
    internal Timeline With(Timeline other)
    {
        // Walks the existing keys, so a key found only in the other timeline is not added. If
        // several match, the last one wins. The key list is new, but the labels and unmatched keys
        // are the same objects as before.
        return new()
        {
            frameCount = frameCount,
            labels = labels,
            keys = [.. keys.Select(key => other.keys.FindLast(later => Replaces(later, key)) is { } found ? key.With(found.data) : key)],
        };

        // Opponent and Lock keys keep their data even when id and type match.
        static bool Replaces(TimelineKey later, TimelineKey key) =>
            later.overrideId == key.overrideId
            && later.type == key.type
            && key.type is not (TimelineKey.Type.Opponent or TimelineKey.Type.Lock);
    }
}

public sealed class TimelineLabel : Base<DocumentRoot>
{
    /// <summary>What play does inside: nothing special, repeat it, stop at its end, or leave it out.</summary>
    public enum Method
    {
        None,
        Loop,
        Stop,
        Skip,
    }

    public string name = "";
    public SIntRange frameRange;
    public Method method;
    public bool forDevelop;

    public override string ToString() => name ?? "";
}

public sealed class TimelineKey : Base<DocumentRoot>
{
    /// <summary>
    /// Documents store the member's name, not its number, so a renamed member turns keys already
    /// stored under the old name into Invalid ones.
    /// </summary>
    public enum Type
    {
        Invalid = -1,
        Motion,
        State,
        Camera,
        Effect,
        Projectile,
        Filter,
        Sound,
        Material,
        Wind,
        Hitbox,
        Position,
        Evaluator,
        Branch,
        Opponent,
        Lock,
        Script,
        _Num,
    }

    public enum EvaluationMethod
    {
        None,
        Include,
        Exclude,
    }

    public enum TerminationTrigger
    {
        KeyEnd,
        ChangeAction,
    }

    public enum OperatableSide
    {
        All,
        PlayerOnly,
        OpponentAndPlayerSub,
        PlayerAndPlayerSub,
        OpponentOnly,
        PlayerAndOpponent,
        WorldOrgTeamOnly = 10,
        WorldOrgTeamsSubAndOpponent,
        WorldOrgTeamAndSub,
        WorldOrgTeamsOpponentOnly,
        WorldOrgTeamAndOpponent,
    }

    public int slot;
    public SIntRange frameRange = new(0, 1);

    /// <summary>
    /// Not stored itself: saving writes its name to typeName, and loading parses it back from
    /// there.
    /// </summary>
    [NonSerialized]
    public Type type;
    public string typeName = "";
    public EvaluationMethod evaluationMethod;
    public int evaluatorId;
    public bool onceOnly;
    public TerminationTrigger terminationTrigger;
    public OperatableSide operatableSide;
    public int overrideId = -1;
    public int customConditionFlag;
    public bool forDevelop,
        forDevelopInvisible;
    public SKeyFilter outputFilter;
    public string comment = "";
    public List<string> _keyList = [];
    public List<float> _valueList = [];
    public List<string> _strValueList = [];

    /// <summary>What the key does, by its type. Stored as the lists above.</summary>
    [NonSerialized]
    public Keys.KeyImplBase? data;

    public TimelineKey()
        : this(Type.Invalid) { }

    public TimelineKey(Type type)
    {
        this.type = type;
        data = Keys.KeyImplBase.Create(type);
        // These two kinds outlast their own key by default, until the action changes; loading may
        // replace this with the stored value.
        if (type is Type.Projectile or Type.Evaluator)
            terminationTrigger = TerminationTrigger.ChangeAction;
    }

    internal TimelineKey With(Keys.KeyImplBase? data)
    {
        // The copy shares the stored lists with the original. That does no harm on saving, which
        // assigns new lists instead of clearing the old ones.
        var copy = (TimelineKey)MemberwiseClone();
        copy.data = data;
        return copy;
    }

    public bool terminateOnChangeAction => terminationTrigger == TerminationTrigger.ChangeAction;

    public override void OnSerializeReference(DocumentRoot root)
    {
        typeName = type.ToString();
        (_keyList, _valueList, _strValueList) = ([], [], []);
        if (data != null)
            KeyValues.Write(data, this, root.referenceHolder);
    }

    public override void OnDeserializeReference(DocumentRoot root)
    {
        // An empty name leaves the type as it was, which is Invalid for a key made without one.
        if (typeName.Length > 0 && !Enum.TryParse(typeName, out type))
        {
            Engine.Log.Error($"There is no kind of key named {typeName}.");
            // Needed because a failed parse sets the type to 0, which would be Motion.
            type = Type.Invalid;
        }
        // The type has to be settled first, since it decides which data object is created for the
        // stored values to fill.
        data = Keys.KeyImplBase.Create(type);
        if (data != null)
            KeyValues.Read(data, this, root);
    }

    public override string ToString() => data?.ToString() ?? "";
}

/// <summary>Frames from start up to, but without, end.</summary>
public record struct SIntRange(int start, int end)
{
    public SIntRange(int start)
        : this(start, start + 1) { }

    public int length
    {
        readonly get => end - start;
        // Moves the end and keeps the start: 10 to 15 with length 8 becomes 10 to 18.
        set => end = start + value;
    }

    /// <summary>
    /// Both limits are excluded, so ranges that merely touch, such as 0 to 10 and 10 to 20, don't
    /// hit each other in HitTest.
    /// </summary>
    public readonly bool Contains(float frame) => start < frame && frame < end;

    public readonly bool IsValidRange(bool allowingZeroLength) => start >= 0 && start <= end && (start < end || allowingZeroLength);

    /// <summary>
    /// Equality is tested separately because neither of two equal ranges has a limit strictly
    /// inside the other.
    /// </summary>
    public readonly bool HitTest(SIntRange other) =>
        this == other || Contains(other.start) || Contains(other.end) || other.Contains(start) || other.Contains(end);
}

/// <summary>The outputs that include a key. Zeroes mean all of them.</summary>
public struct SKeyFilter
{
    [Flags]
    public enum Flag
    {
        All = -1,
        Original = 1,
        Inherit = 2,
    }

    /// <summary>
    /// Holds the flag plus one, so that a default struct reads as All: 0 gives -1, 2 gives Original
    /// and 3 gives Inherit. Go through the property instead of using this number directly.
    /// </summary>
    private int _flag;

    public Flag flag
    {
        readonly get => (Flag)(_flag - 1);
        set => _flag = (int)value + 1;
    }

    /// <summary>
    /// One shared bit is enough. All has every bit set and so passes for Original and Inherit
    /// alike, while Original against Inherit is 1 &amp; 2 = 0 and fails.
    /// </summary>
    public readonly bool CheckFilter(Flag f) => (flag & f) != 0;
}
