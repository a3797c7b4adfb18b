namespace Vortan.Rules.Master;

/// <summary>A set of tables that travels as one file.</summary>
public abstract class MasterGroupBase
{
    public abstract string Name { get; }
    public abstract MasterTables Tables { get; }

    /// <summary>The group's file has not been read since it was last changed.</summary>
    public bool isUpdate { get; private set; }

    public void Initialize() => isUpdate = true;

    public void SetUpdate() => isUpdate = false;

    /// <summary>A new holder with the tables of a stored graph. Nothing changes in the group before <see cref="Replace"/>.</summary>
    /// <exception cref="InvalidDataException"/>
    public abstract MasterTables Read(byte[] graph);
    public abstract void Replace(MasterTables tables);
}

/// <summary>The tables of one group. Reading replaces the whole holder, so it is never seen half filled.</summary>
public abstract class MasterTables
{
    public IReadOnlyList<MasterSaveBase> All => field ??= List();

    protected abstract MasterSaveBase[] List();
}

public abstract class MasterGroup<TData> : MasterGroupBase
    where TData : MasterTables, new()
{
    private volatile TData current = new();

    public TData data => current;
    public override MasterTables Tables => current;

    public override MasterTables Read(byte[] graph)
    {
        var tables = new TData();
        MasterGraph.ReadGroup(graph, Name, tables);
        return tables;
    }

    public override void Replace(MasterTables tables) => current = (TData)tables;
}
