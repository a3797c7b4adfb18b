using Vortan.Battle.Btl;
using Vortan.Battle.Setting;

namespace Vortan.Game.Battle;

/// <summary>Guest fighters, which a stage of the story lends to the player. They gain no experience.</summary>
internal static class Guests
{
    public static bool IsGuest(BattleSetting setting, int fighter) =>
        UserDataRoot.IsExist
        && setting is { mode: Mode.Story, replayMode: not ReplayMode.Play }
        && setting.playerTeam.battleCharacters.Exists(member => member.character_id == fighter)
        && Player.unit.GetUnit(fighter) == null;
}
