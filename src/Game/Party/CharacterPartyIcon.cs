using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Game.Fighters;

namespace Vortan.Game.Party;

/// <summary>A place of a party: its member, and below what the member wears. It can be dragged onto another one.</summary>
public sealed class CharacterPartyIcon : Component, IDragHandler
{
    private const float DragAlpha = .5f;

    public required int index { get; init; }
    public required FrameIcon unitIcon { get; init; }

    public required PieceMarks? marks { get; init; }

    public required AbilityPips pips { get; init; }

    /// <summary>A touch here means the member's equipment.</summary>
    public TouchArea? pieceReach { get; init; }
    public required CanvasGroup group { get; init; }
    public PartyBase? Party { get; set; }

    public int characterId { get; private set; } = PartyMember.Nobody;
    private int shownTurn;

    /// <param name="turn">The member's number among those who fight; 0 shows none.</param>
    /// <param name="isChange">The player has just changed the party, so numbers come and go with a movement.</param>
    public void Setting(PartyMember member, bool isLocked, int turn, bool isChange)
    {
        characterId = member.Fighter;
        (string, uint)[] labels = [];
        if (member.IsEmpty)
            unitIcon.ShowEmpty();
        else
        {
            unitIcon.ShowOwn(characterId, Party is { IsTournament: true });
            Party?.Number?.Invoke(characterId, unitIcon);
            var isHelped = Party?.Favours.Help(characterId) == true;
            labels =
            [
                .. FighterWords.Errand(World, Player.unit.GetUnit(characterId)),
                .. isHelped ? new[] { (Words.Of(World, Texts.Str.StrongerHere), Tint.Gold) } : [],
            ];
        }
        Label(labels, turn, isChange);
        unitIcon.look = isLocked ? Surfaces.Cell.Locked : Surfaces.Cell.Normal;
        marks?.Show(member, Party?.Mode ?? BattleMode.None);
        // Without places for pieces, the touch is one on the member.
        if (pieceReach?.Get<ButtonExpansion>() is { } dress)
            dress.Enabled = !member.IsEmpty && PartyFighters.WearerOf(characterId).Slots > 0;
    }

    /// <summary>The number in the ring, and other labels that take turns with it.</summary>
    internal void Label(IReadOnlyList<(string, uint)> others, int turn, bool isChange)
    {
        var (before, sign) = (shownTurn, unitIcon.label.Owner);
        shownTurn = turn;
        TurnSign.Rest(sign);
        if (turn == 0 && before > 0 && isChange)
        {
            unitIcon.Labels([($"{before}", Tint.Lime)]);
            TurnSign.Leave(
                sign,
                () =>
                {
                    TurnSign.Rest(sign);
                    unitIcon.Labels(others);
                }
            );
            return;
        }
        unitIcon.Labels(turn > 0 ? [($"{turn}", Tint.Lime), .. others] : others);
        if (turn > 0 && before == 0 && isChange)
            TurnSign.Drop(sign);
    }

    public void IconSelect(bool isChosen) => unitIcon.look = isChosen ? Surfaces.Cell.Selected : Surfaces.Cell.Normal;

    public bool TakesDrag(Vector2 way) => characterId != PartyMember.Nobody && Party is { CanDrag: true };

    /// <summary>An empty place can be dropped onto a member, too.</summary>
    public void OnBeginDrag(PointerEvent pointer) => group.Alpha = Party is { CanDrag: true } ? DragAlpha : 1;

    public void OnDrag(PointerEvent pointer) { }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (group.Alpha == 1)
            return;
        group.Alpha = 1;
        Party?.Drop(index, pointer.Position);
    }
}
