/*
 * Checks how taps turn into changes of a party and of the equipment its members wear. PartyDraft
 * holds the members, the chosen place and a fighter waiting for one; EquipDraft works on the same
 * PartyDraft and keeps its own chosen slot and waiting piece. What a tap does therefore depends on
 * those before it, and the tests play short sequences and look at the members afterwards.
 * WearCondition, which decides what a fighter may wear, is also tested alone.
 */
using Vortan.Rules.Master;

namespace Vortan.Tests.Rules;

public sealed class PartyDraftTests
{
    private const int Nobody = PartyMember.Nobody;

    /// <summary>"p2" touches a place, "f7" a fighter.</summary>
    [Theory]
    [InlineData("f3", new[] { 1, 2, 3, Nobody, Nobody, Nobody })]
    [InlineData("p0 f3", new[] { 3, 2, Nobody, Nobody, Nobody, Nobody })]
    [InlineData("p0 f2", new[] { 2, 1, Nobody, Nobody, Nobody, Nobody })]
    [InlineData("p4 f2", new[] { 1, Nobody, Nobody, Nobody, 2, Nobody })]
    [InlineData("p0 p0", new[] { Nobody, 2, Nobody, Nobody, Nobody, Nobody })]
    [InlineData("f2 f2", new[] { 1, Nobody, Nobody, Nobody, Nobody, Nobody })]
    [InlineData("p0 p1", new[] { 1, 2, Nobody, Nobody, Nobody, Nobody })]
    [InlineData("p0 p0 p1 p1", new[] { Nobody, 2, Nobody, Nobody, Nobody, Nobody })]
    [InlineData("f3 f4 f5 f6 f7 p1", new[] { 1, 7, 3, 4, 5, 6 })]
    [InlineData("f3 f4 f5 f6 f7 f7 p1", new[] { 1, 2, 3, 4, 5, 6 })]
    public void TouchesMoveFighters(string touches, int[] expected)
    {
        // Without a chosen place a new fighter takes the first free one; with one he replaces
        // whoever is there, and a member who is tapped moves there or swaps. A second tap on a
        // chosen member takes him out, but the last one stays, as in "p0 p0 p1 p1". In a full
        // party fighter 7 waits for a place until he is tapped again.
        var draft = new PartyDraft([new(1), new(2)]);
        foreach (var touch in touches.Split(' '))
            if (touch[0] == 'p')
                draft.TapPlace(touch[1] - '0');
            else
                draft.TapFighter(touch[1] - '0');
        Assert.Equal(expected, draft.Members.Select(static member => member.Fighter));
    }

    /// <summary>In a Tandem party tapping two places swaps them, and only the first member wears equipment.</summary>
    /// <summary>A team for one journey may leave places empty, and two touched places swap.</summary>
    [Fact]
    public void ATeamForOnceHasGaps()
    {
        var draft = new PartyDraft([], 4) { IsForOnce = true };
        draft.TapPlace(2);
        draft.TapFighter(7);
        Assert.Equal([-1, -1, 7, -1], draft.Members.Select(static member => member.Fighter));
        // Putting fighter 7 in has ended the choice, so this tap chooses place 2 again and the
        // next one swaps it with the empty place 0.
        draft.TapPlace(2);
        draft.TapPlace(0);
        Assert.Equal([7, -1, -1, -1], draft.Members.Select(static member => member.Fighter));
        // The swap has ended the choice too, so the first tap chooses and the second takes out.
        // Unlike a usual party, this one may become empty.
        draft.TapPlace(0);
        Assert.Equal(PartyChange.Changed, draft.TapPlace(0));
        Assert.Equal(0, draft.Count);
    }

    /// <summary>
    /// Fighter 1 moves from place 0 to place 1 and loses piece 11 on the way, because only the
    /// first member may wear equipment here.
    /// </summary>
    [Fact]
    public void TandemMembersSwapByTappingTheirPlaces()
    {
        var draft = new PartyDraft([new(1, [11]), new(2)]) { NeedsFirst = true };
        draft.TapPlace(1);
        Assert.Equal(PartyChange.Changed, draft.TapPlace(0));
        Assert.Equal((2, 1, PartyMember.Nothing), (draft.Members[0].Fighter, draft.Members[1].Fighter, draft.Members[1].Pieces[0]));
    }

    [Fact]
    public void EquipmentStaysWithItsFighter()
    {
        var draft = new PartyDraft([new(1, [11]), new(2, [12])]);
        draft.Swap(0, 5);
        Assert.Equal(11, draft.Members[5].Pieces[0]);
        Assert.True(draft.IsChanged);
        // Fighter 3 pushes out fighter 1 together with piece 11, so fighter 1 comes back with
        // nothing on.
        draft.Put(3, 5);
        draft.Put(1, 4);
        Assert.Equal(PartyMember.Nothing, draft.Members[4].Pieces[0]);
        draft.SetSaved();
        Assert.False(draft.IsChanged);
    }

    /// <summary>
    /// With -1 in all nine columns no element is asked for, so only the level, the group and the
    /// other wearers can stand in the way. The flag of 1 forbids a second piece of the same group.
    /// </summary>
    private static item_equipment.Data Kind(int group, int level = 0) =>
        new()
        {
            group_id = group,
            unique_flag = 1,
            cond_level = level,
            cond_element_id_a1 = -1,
            cond_element_id_a2 = -1,
            cond_element_id_a3 = -1,
            cond_element_id_b1 = -1,
            cond_element_id_b2 = -1,
            cond_element_id_b3 = -1,
            cond_element_id_c1 = -1,
            cond_element_id_c2 = -1,
            cond_element_id_c3 = -1,
        };

    [Fact]
    public void EquipmentMovesToAnOpenSlot()
    {
        var party = new PartyDraft([new(1), new(2)]);
        // The draft gets two look-ups: from a piece to its kind, null for an empty slot, and from
        // a fighter to slots, level and elements. Here fighter 1 has three slots and the others
        // have two.
        var draft = new EquipDraft(
            party,
            new(static piece => piece > 0 ? Kind(1) : null, static id => new Wearer(id == 1 ? 3 : 2, 10, 0, []))
        );
        draft.Show(0);
        draft.TapSlot(2);
        // Slot 2 was chosen for fighter 1, but fighter 3, who now stands there, has only slots 0
        // and 1. The piece must land in slot 1, not in one that is closed.
        party.Put(3, 0);
        draft.Choose(11);
        Assert.Equal([PartyMember.Nothing, 11, PartyMember.Nothing], party.Members[0].Pieces);
    }

    /// <summary>
    /// "s0" taps a slot, "11" a piece, "!" takes it from another member. Pieces 11 and 12 are of one group, 13 is only for fighter 2, who
    /// wears 14. The first slot is chosen from the start.
    /// </summary>
    [Theory]
    [InlineData("s0 11", EquipResult.Changed, 11, -1)]
    [InlineData("11 s1", EquipResult.None, 11, -1)]
    [InlineData("s1 11 11", EquipResult.Changed, -1, -1)]
    [InlineData("s2 11", EquipResult.Changed, 11, -1)]
    [InlineData("s0 11 s0", EquipResult.Changed, -1, -1)]
    [InlineData("s0 11 s1 12", EquipResult.SameGroup, 11, -1)]
    [InlineData("s0 11 12", EquipResult.Changed, 12, -1)]
    [InlineData("s0 13", EquipResult.Unfit, -1, -1)]
    [InlineData("s0 14", EquipResult.WornByOther, -1, -1)]
    [InlineData("s0 14 14!", EquipResult.Changed, 14, -1)]
    public void PiecesGoWhereTheyMay(string touches, EquipResult last, long first, long second)
    {
        var kinds = new Dictionary<long, item_equipment.Data>
        {
            [11] = Kind(1),
            [12] = Kind(1),
            [13] = Kind(2, level: 50),
            [14] = Kind(3),
        };
        // Each fighter has two slots, so "s2" chooses nothing and 11 goes into the first one.
        // Tapping a worn piece or its chosen slot takes it off. Piece 12 may replace 11 in the
        // same slot, but not join it in the next. Piece 13 asks for level 50, and the wearer has
        // 10.
        var party = new PartyDraft([new(1), new(2, [14])]);
        var draft = new EquipDraft(party, new(kinds.GetValueOrDefault, static id => new Wearer(2, id == 2 ? 50 : 10, 0, [])));
        draft.Show(0);
        var result = EquipResult.None;
        foreach (var touch in touches.Split(' '))
            result = touch[0] switch
            {
                's' => draft.TapSlot(touch[1] - '0'),
                _ => draft.Choose(long.Parse(touch.TrimEnd('!')), touch[^1] == '!'),
            };
        Assert.Equal(last, result);
        Assert.Equal([first, second, -1], party.Members[0].Pieces);
        // Fighter 2 loses piece 14 only when the tap with "!" succeeds; a refusal must leave both
        // members as they were.
        Assert.Equal(last == EquipResult.Changed && touches.Contains('!') ? -1 : 14, party.Members[1].Pieces[0]);
    }

    /// <summary>A piece tapped for a member without slots goes into the next tapped slot.</summary>
    [Fact]
    public void APieceWaitsForASlot()
    {
        var party = new PartyDraft([new(1), new(2)]);
        var draft = new EquipDraft(
            party,
            new(static piece => piece > 0 ? Kind(1) : null, static id => new Wearer(id == 1 ? 0 : 2, 10, 0, []))
        );
        draft.Show(0);
        // Fighter 1 has no slots, so nothing changes yet, but the piece is remembered even when
        // another member is shown.
        Assert.Equal(EquipResult.None, draft.Choose(11));
        draft.Show(1);
        Assert.Equal(EquipResult.Changed, draft.TapSlot(1));
        Assert.Equal([PartyMember.Nothing, 11, PartyMember.Nothing], party.Members[1].Pieces);
    }

    /// <summary>
    /// Element 10 fulfils the first group alone, while the second needs both 20 and 21. The third
    /// group is all -1 and must not count as fulfilled, or a fighter without elements would be let
    /// in.
    /// </summary>
    [Theory]
    [InlineData(new[] { 10 }, true)]
    [InlineData(new[] { 20 }, false)]
    [InlineData(new[] { 20, 21 }, true)]
    [InlineData(new int[0], false)]
    public void OneGroupOfTagsSufficesButAllOfIt(int[] elements, bool isAllowed)
    {
        var kind = new item_equipment.Data
        {
            cond_element_id_a1 = 10,
            cond_element_id_a2 = -1,
            cond_element_id_a3 = -1,
            cond_element_id_b1 = 20,
            cond_element_id_b2 = 21,
            cond_element_id_b3 = -1,
            cond_element_id_c1 = -1,
            cond_element_id_c2 = -1,
            cond_element_id_c3 = -1,
        };
        Assert.Equal(isAllowed, WearCondition.Allows(kind, new Wearer(1, 1, 0, elements)));
    }

    /// <summary>Slot by slot: what another account wore may be too heavy, twice of a kind, or in a slot that is closed here.</summary>
    [Fact]
    public void OnlyWhatFitsComesFromAForeignList()
    {
        static item_equipment.Data Kind(int id, int level, short unique) =>
            new()
            {
                item_id = id,
                group_id = id,
                cond_level = level,
                unique_flag = unique,
                cond_element_id_a = [-1, -1, -1],
                cond_element_id_b = [-1, -1, -1],
                cond_element_id_c = [-1, -1, -1],
            };
        var (plain, heavy, onlyOne) = (Kind(1, 0, 0), Kind(2, 50, 0), Kind(3, 0, 1));
        (item_equipment.Data?[] Pieces, int Slots, int[] Left)[] cases =
        [
            ([plain, heavy, onlyOne], 3, [1, 0, 3]),
            ([onlyOne, onlyOne, null], 3, [3, 0, 0]),
            ([plain, plain, plain], 1, [1, 0, 0]),
        ];
        foreach (var (pieces, slots, left) in cases)
            Assert.Equal(
                left,
                WearCondition.Fitting(pieces, static kind => kind, new Wearer(slots, 10, 0, [])).Select(static kind => kind?.item_id ?? 0)
            );
    }
}
