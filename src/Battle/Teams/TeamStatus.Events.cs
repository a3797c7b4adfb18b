/*
 * Tells screens what has changed on a team and keeps the list of status icons of each character.
 * Value changes go out through onChangeStatus, and only if the number really differs. The icon
 * methods work on the statusIcons list of the given slot and raise no event themselves. Conditions
 * are found in it by kind and type, buffs by their uid.
 */
namespace Vortan.Battle.Teams;

[Flags]
public enum ArtsCardDrawSituationFlag
{
    OnNormalDraw = 0,
    IgnoreAbilityTrigger = 1,
    SilentSound = 2,
    /// <summary>
    /// From here on the names repeat the values above or join them: 3 is IgnoreAbilityTrigger with
    /// SilentSound. An initial draw, a reload and a silent tutorial draw therefore look the same to
    /// a reader of the flag.
    /// </summary>
    OnTutorial = 1,
    OnNormalDrawByAbility = 2,
    OnReloadByAbility = 2,
    OnInitialDraw = 3,
    OnReload = 3,
    OnTutorialSilent = 3,
}

/// <summary>A value that screens show has changed. The slot is -1 for values of the team.</summary>
public readonly record struct SChangeStatusEvent(SChangeStatusEvent.Type type, int charaIndex, float before, float after)
{
    public enum Type
    {
        Health,
        ChangeCoolTime,
        Effectiveness,
        MainAbilityGauge,
        Energy,
        Vanish,
        ComboCount,
        ComboDamage,
        DopCoverCoolTime,
        DopProvoCoolTime,
        DopCheeringCoolTime,
        Unique,
    }
}

// Events for the display. Listeners must not change the battle.
public sealed partial class TeamStatus
{
    public event Action<SChangeStatusEvent>? onChangeStatus;
    public event Action? onEndVariation;

    public void BroadcastChangeStatusEvent(SChangeStatusEvent.Type type, int charaIndex, float before, float after)
    {
        if (before != after)
            onChangeStatus?.Invoke(new SChangeStatusEvent(type, charaIndex, before, after));
    }

    /// <summary>Conditions have one icon for each kind, buffs one for each of them.</summary>
    internal void AddStatusIcon(int charaIndex, SStatusIcon icon)
    {
        var icons = varCharaStatus[charaIndex].statusIcons;
        // A negative uid means the icon is shared by its kind and type, so the old one goes
        // whatever its rank. Icons with a uid of their own pile up.
        if (icon.uid < 0)
            icons.RemoveAll(other => other.kind == icon.kind && other.type == icon.type);
        icons.Insert(0, icon with { isNew = true });
    }

    internal void RemoveStatusIcon(int charaIndex, StatusIconKind kind, int type, int rank)
    {
        var icons = varCharaStatus[charaIndex].statusIcons;
        // Runs backwards, because RemoveAt moves the later icons down and a forward loop would
        // skip one.
        for (var i = icons.Count - 1; i >= 0; i--)
            if (icons[i].kind == kind && icons[i].type == type && icons[i].rank == rank)
                icons.RemoveAt(i);
    }

    internal void RemoveStatusIcon(int charaIndex, int uid)
    {
        var icons = varCharaStatus[charaIndex].statusIcons;
        for (var i = icons.Count - 1; i >= 0; i--)
            if (icons[i].kind == StatusIconKind.Variation && icons[i].uid == uid)
                icons.RemoveAt(i);
    }

    internal void SetStatusIconCount(int charaIndex, StatusIconKind kind, int type, int count)
    {
        foreach (ref var icon in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(varCharaStatus[charaIndex].statusIcons))
        {
            if (icon.kind != kind || icon.type != type)
                continue;
            // Written through the span, so the change lands in the list's own element. Only the
            // first match is changed.
            icon.count = count;
            return;
        }
    }

    internal void MarkStatusIcon(int charaIndex, int uid, bool isInactive)
    {
        // Icons of conditions have negative uids that are not their own, so a search for one could
        // mark unrelated icons.
        if (uid < 0)
            return;
        foreach (ref var icon in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(varCharaStatus[charaIndex].statusIcons))
            if (icon.uid == uid)
                icon.isInactive = isInactive;
    }
}
