/*
 * Shows a party as one row of six icons that are built once and refilled by each Show. Icons
 * beyond the number of members are hidden, and members beyond the sixth have no icon. Presses come
 * back through OnPress as a place counted from 0, so a listener must look up the member in the
 * list it passed in.
 */
using Vortan.Api;
using Vortan.Data.Characters;

namespace Vortan.Game.Versus;

/// <summary>A team of up to six at a glance. Its members can be chosen where somebody listens.</summary>
public sealed class TeamStrip : Component
{
    private const int Places = 6, Size = 156;

    public required FrameIcon[] Icons { get; init; }
    public event Action<int>? OnPress;

    public static TeamStrip Make(UiKit ui)
    {
        var icons = Enumerable.Range(0, Places).Select(_ => ui.FrameIcon(Size)).ToArray();
        var strip = ui.Row(14, [.. icons.Select(static icon => (Element)icon)]).Add(new TeamStrip { Icons = icons });
        // OnPress is read at the press, so listeners may join after Make. Without one a press does
        // nothing.
        foreach (var (place, icon) in icons.Index()) icon.button!.onClick += () => strip.OnPress?.Invoke(place);
        return strip;
    }

    /// <param name="chosen">Places in the order in which they fight; they are numbered.</param>
    public void Show(IReadOnlyList<CharacterMasterProxy> members, IReadOnlyList<int>? chosen = null)
    {
        foreach (var (place, icon) in Icons.Index())
        {
            icon.Owner.Active = place < members.Count;
            if (place >= members.Count) continue;
            var member = members[place];
            icon.ShowFighter(member.character_id, member.level, member.rank);
            icon.Awakened(member.plentyRank);
            // With chosen = [3, 0], place 3 is labelled 1 and place 0 is labelled 2. Other places
            // get -1, thus the normal look and no number.
            var turn = chosen == null ? -1 : chosen.ToList().IndexOf(place);
            icon.look = turn >= 0 ? Surfaces.Cell.Selected : Surfaces.Cell.Normal;
            icon.Label(turn >= 0 ? $"{turn + 1}" : "");
        }
    }

    /// <summary>Somebody else's team, as the servers tell it.</summary>
    public void Show(IReadOnlyList<BattleCharacterInfo> members) =>
        Show([.. members.Select(static member => (member.CharacterId, member.CharaLevel, (int)member.CharaRank))]);

    public void Show(IReadOnlyList<CharacterInfoMinimum> members) =>
        Show([.. members.Select(static member => (member.CharacterId, member.CharaLevel, (int)member.CharaRank))]);

    /// <summary>
    /// Sets just fighter, level and rank; look, label and awakening stay as they were.
    /// </summary>
    private void Show((short Id, int Level, int Rank)[] members)
    {
        foreach (var (place, icon) in Icons.Index())
        {
            icon.Owner.Active = place < members.Length;
            if (icon.Owner.Active) icon.ShowFighter(members[place].Id, members[place].Level, members[place].Rank);
        }
    }
}
