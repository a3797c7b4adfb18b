namespace Vortan.Game.Party;

/// <summary>A fighter joins a party, or leaves it.</summary>
internal static class PartySounds
{
    /// <summary>A fighter joins, or a place is chosen for the next one.</summary>
    public static void Choose(World world) => world.Play(SystemCue.sys_chara_icon_choose);

    /// <summary>A fighter leaves, or an empty place is given up.</summary>
    public static void Unchoose(World world) => world.Play(SystemCue.sys_chara_icon_unchoose);

    /// <summary>A team is ready for the battle.</summary>
    public static void Ready(World world) => world.Play(SystemCue.sys_63_button_ready);

    /// <summary>Taps a place, with its sound. Fighters in the list have the list's own.</summary>
    public static PartyChange TapPlace(World world, PartyDraft draft, int place)
    {
        var (before, change) = (draft.Count, draft.TapPlace(place));
        if (change == PartyChange.None ? draft.Chosen == PartyDraft.NoPlace : draft.Count < before)
            Unchoose(world);
        else if (change != PartyChange.Refused)
            Choose(world);
        return change;
    }
}
