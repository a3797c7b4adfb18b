using Vortan.Data.Characters;
using Vortan.Engine.Drawing;
using Vortan.Game.Equipment;

namespace Vortan.Game.Party;

/// <summary>What a fighter wears: a small place for each slot, with the rank of the piece that lies there.</summary>
public sealed class PieceMarks : Component
{
    /// <summary>The servers don't tell the ranks of other players' pieces.</summary>
    public const int UnknownRank = -1;

    private const int Gap = 3;
    private const float ClosedAlpha = .45f;

    private int size;

    public required Image[] slots { get; init; }
    public required Text[] pieces { get; init; }

    /// <param name="width">Of all places together.</param>
    public static PieceMarks Make(UiKit ui, float width)
    {
        var size = (int)(width - Gap * (PartyMember.Slots - 1)) / PartyMember.Slots;
        Text[] pieces =
        [
            .. Enumerable
                .Range(0, PartyMember.Slots)
                .Select(_ => ui.Label("", new TextStyle(MathF.Max(Style.Least, size * .56f), 900), Tint.White, size, Align.Center)),
        ];
        Image[] slots = [.. pieces.Select(piece => ui.Surface(Slot(size, null), size, size, UiKit.At(piece, .5f, .5f)))];
        return ui.Row(Gap, [.. slots.Select(static slot => (Element)slot)])
            .Add(
                new PieceMarks
                {
                    size = size,
                    slots = slots,
                    pieces = pieces,
                }
            );
    }

    /// <param name="mode">Pieces that do nothing there lie in a red slot.</param>
    /// <param name="limitedBy">The stage whose limit holds, or -1. Slots that only the limit closes are grey.</param>
    public void Show(PartyMember member, BattleMode mode, int limitedBy = -1)
    {
        var own = member.IsEmpty ? 0 : PartyFighters.WearerOf(member.Fighter).Slots;
        var open = limitedBy < 0 || member.IsEmpty ? own : PartyFighters.SlotsAt(member.Fighter, limitedBy);
        Show(WornIn(member.Pieces), own, mode);
        for (var i = open; i < own; i++)
            (slots[i].Color, pieces[i].Alpha) = (Style.Color(Tint.Mist, ClosedAlpha), ClosedAlpha);
    }

    /// <param name="slots">Ids of the player's pieces, slot by slot.</param>
    public static (int Kind, int Rank)[] WornIn(IEnumerable<long> slots) =>
        [.. slots.Select(static piece => PartyFighters.PieceOf(piece) is { } item ? (item.equipId, item.rank) : default)];

    /// <param name="worn">What lies in each slot, 0 for nothing.</param>
    /// <param name="open">How many slots the fighter has.</param>
    public void Show(IReadOnlyList<(int Kind, int Rank)> worn, int open, BattleMode mode)
    {
        for (var i = 0; i < pieces.Length; i++)
        {
            var (kind, rank) = worn.ElementAtOrDefault(i);
            var isUseless = EquipmentModes.CheckNoEffectEquip(Master, kind, mode);
            slots[i].Color = isUseless ? Style.Color(Tint.Coral) : Color.White.WithAlpha(i < open ? 1 : 0);
            slots[i].Sprite = Slot(
                size,
                kind == 0 ? "ring"
                    : rank == UnknownRank ? "check"
                    : null
            );
            pieces[i].Alpha = 1;
            pieces[i].Content = kind > 0 && rank != UnknownRank ? EquipWords.Rank(World, rank) : "";
        }
    }

    /// <summary>A free place shows what belongs there, and does not look like a button.</summary>
    private static Sprite Slot(int size, string? sign) =>
        Surfaces.Paint(
            $"party slot {size} {sign}",
            size,
            size,
            default,
            2,
            (p, box) =>
            {
                using var shape = Shapes.Kite(box, 10);
                var isFree = sign == "ring";
                p.Fill(shape, isFree ? Tint.Night900 : Tint.Night700, isFree ? .5f : .9f);
                if (!isFree)
                    p.Edge(shape, 2, Tint.White, .3f);
                var color = isFree ? Tint.Night500 : Tint.White;
                if (sign != null)
                    p.Icon(sign, box.MidX, box.MidY, size * .62f, color, color);
            }
        );
}
