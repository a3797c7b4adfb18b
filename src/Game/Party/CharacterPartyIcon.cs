using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Engine.Drawing;
using Vortan.Game.Equipment;

namespace Vortan.Game.Party;

/// <summary>A place of a party: its member, and below what the member wears. It can be dragged onto another one.</summary>
public sealed class CharacterPartyIcon : Component, IDragHandler
{
    private const float DragAlpha = .5f;

    public required int index { get; init; }
    public required FrameIcon unitIcon { get; init; }

    /// <summary>The rank of each piece.</summary>
    public required Text[] pieces { get; init; }
    public required Image[] slots { get; init; }

    /// <summary>One for each ability that strengthens the member: of others in the party, and of pieces that are worn.</summary>
    public required Image[] abilityImages { get; init; }

    /// <summary>A touch here means the member's equipment.</summary>
    public TouchArea? pieceReach { get; init; }
    public required CanvasGroup group { get; init; }
    public required AnimationContller buffEffect { get; init; }
    public PartyBase? Party { get; set; }

    public int characterId { get; private set; } = PartyMember.Nobody;

    public void Setting(PartyMember member, bool isLocked)
    {
        characterId = member.Fighter;
        if (member.IsEmpty)
            unitIcon.ShowEmpty();
        else
        {
            unitIcon.ShowOwn(characterId, Party is { IsTournament: true });
            if (Party?.Favours.Help(characterId) == true)
                unitIcon.Label(Words.Of(World, Kind.STR, 5015), Tint.Gold);
        }
        unitIcon.look = isLocked ? Surfaces.Cell.Locked : Surfaces.Cell.Normal;
        ShowPieces(
            [.. member.Pieces.Select(static piece => PartyFighters.PieceOf(piece) is { } item ? (item.equipId, item.rank) : default)],
            member.IsEmpty ? 0 : PartyFighters.WearerOf(member.Fighter).Slots
        );
    }

    public void IconSelect(bool isChosen) => unitIcon.look = isChosen ? Surfaces.Cell.Selected : Surfaces.Cell.Normal;

    public void SetAbilityCount(int count)
    {
        foreach (var (i, image) in abilityImages.Index())
            image.Owner.Active = i < count;
    }

    /// <summary>Another member's ability reaches this one.</summary>
    public void AbilityUp() => buffEffect.Play("buff");

    public bool TakesDrag(Vector2 way) => characterId != PartyMember.Nobody && Party is { CanDrag: true };

    public void OnBeginDrag(PointerEvent pointer) => group.Alpha = DragAlpha;

    public void OnDrag(PointerEvent pointer) { }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (group.Alpha == 1)
            return;
        group.Alpha = 1;
        Party?.Drop(index, pointer.Position);
    }

    /// <param name="worn">What lies in each slot, 0 for nothing.</param>
    /// <param name="open">How many slots the fighter has.</param>
    public void ShowPieces(IReadOnlyList<(int Kind, int Rank)> worn, int open)
    {
        for (var i = 0; i < pieces.Length; i++)
        {
            var (kind, rank) = worn.ElementAtOrDefault(i);
            var isUseless = Party is { Mode: var mode } && EquipmentModes.CheckNoEffectEquip(Master, kind, mode);
            slots[i].Color = isUseless ? Style.Color(Tint.Coral) : Color.White.WithAlpha(i < open ? 1 : 0);
            slots[i].Sprite = PartyViews.Slot((int)slots[i].Owner.Rect.Width, isFree: kind == 0);
            pieces[i].Content = kind > 0 ? EquipWords.Rank(World, rank) : "";
        }
    }
}
