using System.Collections;
using Vortan.Engine;

namespace Vortan.Data.Save;

/// <summary>
/// What the client keeps about the player on this device and the server does not: the account, the options, and what single
/// screens remember. Each section has a file of its own.
/// </summary>
public sealed partial class LocalSaveData : Component
{
    /// <summary>The account. Loaded and saved on its own, and never touched by what handles all sections.</summary>
    public UserData userData { get; } = new();

    public Common common { get; } = new();
    public NewParam newParam { get; } = new();
    public ReviewCash reviewCash { get; } = new();
    public VersionCash versionCash { get; } = new();
    public SNSCach snsCach { get; } = new();
    public OtherCash otherCash { get; } = new();

    /// <summary>All sections but the account, in the order in which they are loaded.</summary>
    public IReadOnlyList<LocalSaveBase> saveTargetList => field ??= [common, newParam, reviewCash, versionCash, snsCach, otherCash];

    /// <summary>Saves what has changed.</summary>
    public void Save(Action? onFinished) => LocalSave.Current.Then(WriteAll(), onFinished);

    public IEnumerator Save()
    {
        var writes = WriteAll();
        if (!writes.IsCompleted) yield return writes;
    }

    public IEnumerator Load()
    {
        foreach (var section in saveTargetList) yield return section.LoadProc();
    }

    public void Delete()
    {
        foreach (var section in saveTargetList) section.Delete();
    }

    private Task WriteAll() => Task.WhenAll(saveTargetList.Select(static section => section.Write()));
}
