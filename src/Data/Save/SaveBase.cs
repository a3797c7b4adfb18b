using System.Collections;
using Vortan.Core;
using Vortan.Data.Files;

namespace Vortan.Data.Save;

/// <summary>
/// An object that is kept in a file of its own. Its stored fields are its file's content, see <see cref="StoredFields"/>.
/// All callbacks run on the main thread.
/// </summary>
public abstract class SaveBase
{
    /// <summary>The class with its outer classes, for example "LocalSaveData+Common".</summary>
    public virtual string LogicalName => GetType().FullName!.Split('.')[^1];

    public string Hash => FileCodec.GetHash(LogicalName);

    /// <summary>Takes the values of a stored text.</summary>
    /// <exception cref="System.Text.Json.JsonException">The text does not fit; nothing has changed.</exception>
    public void Setting(string json) => Setting(StoredFields.FromJson(json, GetType()));

    /// <summary>Takes the values of an object of the same class that was read from a file.</summary>
    public virtual void Setting(object stored) => StoredFields.Copy(stored, this);

    public void Load(Action? onFinished = null)
    {
        var read = LocalSave.Current.Read(this);
        LocalSave.Current.Then(
            read,
            () =>
            {
                Take(read.Result);
                onFinished?.Invoke();
            }
        );
    }

    public void Save(Action? onFinished = null) => LocalSave.Current.Then(Write(), onFinished);

    /// <summary>Ends at once when there is no file.</summary>
    public IEnumerator LoadProc()
    {
        var read = LocalSave.Current.Read(this);
        if (!read.IsCompleted)
            yield return read;
        Take(read.Result);
    }

    public virtual IEnumerator SaveProc()
    {
        var write = Write();
        if (!write.IsCompleted)
            yield return write;
    }

    public virtual void Delete() => LocalSave.Current.Delete(Hash);

    /// <summary>Takes the content now and writes it later. The task never fails; its result tells whether the file holds the content.</summary>
    public virtual Task<bool> Write() => LocalSave.Current.Write(this, ToText());

    protected virtual string ToText() => StoredFields.ToJson(this);

    protected internal virtual void Take(object? stored)
    {
        if (stored != null)
            Setting(stored);
    }
}

/// <summary>A section of the local save, which is written only when it changed.</summary>
public abstract class LocalSaveBase : SaveBase
{
    [NonSerialized]
    private volatile bool isDirty_;

    public bool isDirty => isDirty_;

    public void SetDirty() => isDirty_ = true;

    public override Task<bool> Write()
    {
        if (!isDirty_)
            return Task.FromResult(true);
        // Cleared before the content is taken: what changes from now on belongs to the next write.
        isDirty_ = false;
        var write = base.Write();
        return write.ContinueWith(
            static (done, section) =>
            {
                if (!done.Result)
                    ((LocalSaveBase)section!).isDirty_ = true;
                return done.Result;
            },
            this,
            TaskContinuationOptions.ExecuteSynchronously
        );
    }

    /// <summary>In memory it is as in a game that has just been installed, too.</summary>
    public override void Delete()
    {
        StoredFields.Copy(Activator.CreateInstance(GetType(), nonPublic: true)!, this);
        isDirty_ = false;
        base.Delete();
    }

    /// <summary>Writes even if nothing is known to have changed.</summary>
    public override IEnumerator SaveProc()
    {
        SetDirty();
        return base.SaveProc();
    }

    protected internal override void Take(object? stored)
    {
        base.Take(stored);
        isDirty_ = false;
    }

    protected void Set<T>(ref T field, T value)
    {
        field = value;
        isDirty_ = true;
    }
}
