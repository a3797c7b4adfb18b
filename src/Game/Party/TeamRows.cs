using Vortan.Api;
using Vortan.Data.Characters;

namespace Vortan.Game.Party;

/// <summary>Teams of other players, as the servers and their own machines tell them.</summary>
internal static class TeamRows
{
    private const float UsualWidth = 1006;

    /// <param name="press">Called for a tap. Without it, a tap opens the fighter's page, as holding does.</param>
    /// <param name="hasPieces">Shows equipment below each member. The servers don't tell it of past battles.</param>
    public static PartyBase TeamRow(
        this UiKit ui,
        Action<int>? press = null,
        float width = UsualWidth,
        Action<int>? hold = null,
        bool hasPieces = true
    ) => ui.PartyRow(press, hold, width, hasPower: false, hasPieces);

    public static void Show(
        this PartyBase team,
        IReadOnlyList<CharacterMasterProxy> members,
        IReadOnlyList<int>? chosen = null,
        IReadOnlyList<(int Kind, int Rank)[]>? pieces = null,
        AvatarChoice? hero = null
    ) =>
        team.Show(
            [.. members.Select(static member => (member.character_id, member.level, member.rank, member.plentyRank))],
            chosen,
            members,
            pieces,
            hero
        );

    public static void Show(this PartyBase team, IReadOnlyList<BattleCharacterInfo> members) =>
        team.Show(
            [
                .. members.Select(static member =>
                    ((int)member.CharacterId, member.CharaLevel, (int)member.CharaRank, (int)member.CharaAwakenRank)
                ),
            ],
            pieces:
            [
                .. members.Select(static member =>
                    member.EquipmentIds.Select(static id => (Math.Max(id, 0), PieceMarks.UnknownRank)).ToArray()
                ),
            ],
            // The servers don't tell how that player has dressed her.
            hero: new AvatarChoice()
        );

    /// <param name="hero">Another player's; without it she wears what she wears here.</param>
    public static void Show(this PartyBase team, IReadOnlyList<CharacterInfoMinimum> members, AvatarChoice? hero = null) =>
        team.Show(
            [
                .. members
                    .Where(static member => member.CharacterId >= 0)
                    .Select(static member =>
                        ((int)member.CharacterId, member.CharaLevel, (int)member.CharaRank, (int)member.CharaAwakenRank)
                    ),
            ],
            hero: hero
        );
}
