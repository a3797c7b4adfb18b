using Vortan.Api;
using Vortan.Data.Player;
using Vortan.Data.Rules;
using Vortan.Data.Save;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;

namespace Vortan.Data.Characters;

/// <summary>Strength of a Tandem party.</summary>
/// <param name="Power">Of the fighter, with help from home.</param>
/// <param name="Support">Of the helpers at home.</param>
/// <param name="Ability">What equipment and abilities add, in percent.</param>
/// <param name="Link">The row of <c>coop_link_boost</c> that the helpers have reached.</param>
/// <param name="Helpers">Whose abilities reach the fighter.</param>
public sealed record DopPower(int Power, int Support, float Ability, coop_link_boost.Table? Link, IReadOnlySet<int> Helpers)
{
    /// <summary>Bonus from the helpers: the sum of all rises, in percent.</summary>
    public float LinkBonus => Link == null ? 0 : RatesOf(Link).Sum(static rate => Math.Max(0, rate)) * .01f;

    /// <summary>The strength of a fighter with help from home.</summary>
    /// <param name="rates">By how much it raises each value, as in <see cref="RatesOf"/>.</param>
    public static int Of(CharacterMasterProxy fighter, IReadOnlyList<int> rates)
    {
        int Raised(int value, int place) => (int)(value * (1 + Math.Max(0, rates[place]) * .0001f));
        return CharacterParameterGenerator.GetTotalPower(
            fighter.level,
            Raised(fighter.health, 0),
            Raised(fighter.strike_atk, 1),
            Raised(fighter.shot_atk, 2),
            Raised(fighter.strike_def, 3),
            Raised(fighter.shot_def, 4),
            Raised(fighter.cri, 5),
            Raised(fighter.energy_gauge_recovery, 6),
            Raised(fighter.vanish_gauge_recovery, 7)
        );
    }

    internal static int[] RatesOf(coop_link_boost.Table link) =>
        [
            link.health_param,
            link.strike_atk_param,
            link.shot_atk_param,
            link.strike_def_param,
            link.shot_def_param,
            link.luck_param,
            link.energy_gauge_recovery_param,
            link.vanish_gauge_recovery_param,
        ];
}

/// <summary>A player's party for Tandem: one fighter, and up to ten helpers at home.</summary>
public sealed class DopPlayerInfo(IEnumerable<PartyMember> members)
{
    private const int None = -1;

    /// <summary>The one who goes stands first.</summary>
    public IReadOnlyList<PartyMember> Members { get; } =
    [
        .. members
            .Concat(Enumerable.Repeat(new PartyMember(), DopFunction.SUPPORT_MEMBER_COUNT + 1))
            .Take(DopFunction.SUPPORT_MEMBER_COUNT + 1),
    ];

    public PartyMember Main => Members[0];
    public IEnumerable<int> Support => Members.Skip(1).Select(static member => member.Fighter);

    /// <summary>
    /// From a message of the server, or to it; null when no party was kept yet. Fighters who are gone leave their places empty.
    /// </summary>
    public static DopPlayerInfo? Of(ITandemTeam message) =>
        message.BattleCharacterId == None
            ? null
            : new([
                new PartyMember(message.BattleCharacterId, message.BattleCharacterEquipmentsInsId),
                .. message.SubCharactersId.Select(static id => new PartyMember(Known(id))),
            ]);

    /// <summary>Without equipment that the player has no more, or for which the fighter has no slot. The same party if nothing is lost.</summary>
    public DopPlayerInfo WithoutLostPieces()
    {
        var slots = Here.Player.unit.GetUnit(Main.Fighter)?.GetEquipSlotCount() ?? 0;
        var kept = new PartyMember(
            Main.Fighter,
            Main.Pieces.Take(slots).Select(static id => PartyFighters.PieceOf(id)?.id ?? PartyMember.Nothing)
        );
        return kept.IsSameAs(Main) ? this : new([kept, .. Members.Skip(1)]);
    }

    /// <summary>The first party: the leader of the active party, without helpers.</summary>
    public static DopPlayerInfo First() =>
        new([new PartyMember(Here.Player.party.Fighters.FirstOrDefault(static id => Known(id) != None, None))]);

    public UpdateCooperatePartyInfoRequest ToRequest() => Fill(new UpdateCooperatePartyInfoRequest());

    public UpdateCoopRaidPartyInfoRequest ToRaidRequest() => Fill(new UpdateCoopRaidPartyInfoRequest());

    /// <summary>The fighter under the rules of a stage: some make all fighters equal. Null while none is chosen.</summary>
    public CharacterMasterProxy? FighterAt(int dopId) => Main.IsEmpty ? null : At(dopId, Main.Fighter, Main.Pieces);

    /// <summary>All members under the rules of a stage, helpers without equipment.</summary>
    public IReadOnlyList<CharacterMasterProxy> FightersAt(int dopId) =>
        [
            .. Members
                .Where(static member => !member.IsEmpty)
                .Select(member => At(dopId, member.Fighter, member == Main ? member.Pieces : [])),
        ];

    /// <param name="dopId">The stage, which says how much those at home can help.</param>
    public DopPower PowerAt(int dopId)
    {
        var master = Here.Master;
        var support = Support.Where(static id => id != None).Sum(id => PowerOf(At(dopId, id, [])));
        var link = DopFunction.LinkOf(
            master.coop_link_boost.GetData(master.coop_level.GetData(dopId)?.coop_link_boost_id ?? None),
            support
        );
        if (Main.IsEmpty)
            return new(0, support, 0, link, new HashSet<int>());
        var sheet = At(dopId, Main.Fighter, [], hasTitles: false);
        UserData.OwnItemInfo.EquipItem[] worn =
        [
            .. Main.Pieces.Select(PartyFighters.PieceOf).OfType<UserData.OwnItemInfo.EquipItem>().Take(sheet.equipment_count),
        ];
        var fighters = Members.Where(static member => !member.IsEmpty).Select(static member => member.Fighter).ToArray();
        int? rank = master.coop_level.GetData(dopId)?.sync_rank is { } given and not None ? given : null;
        var reaches = PartyPower.Reaches(fighters, rank: rank).Where(reach => reach.TargetId == Main.Fighter).ToArray();
        var bonus = reaches.Sum(static reach => reach.Percent) + worn.Sum(static piece => EquipFunction.GetEquipBuff(piece.ToBattle()));
        var helpers = reaches.Select(static reach => reach.OwnerId).ToHashSet();
        return new(link == null ? PowerOf(sheet) : DopPower.Of(sheet, DopPower.RatesOf(link)), support, bonus, link, helpers);
    }

    private TRequest Fill<TRequest>(TRequest request)
        where TRequest : ITandemTeam
    {
        request.BattleCharacterId = (short)Main.Fighter;
        request.BattleCharacterEquipmentsInsId = [.. Main.Pieces];
        request.SubCharactersId = [.. Support];
        return request;
    }

    private static CharacterMasterProxy At(int dopId, int fighter, IEnumerable<long> pieces, bool hasTitles = true)
    {
        var sheet = PartyFighters.Own(fighter, pieces, OnlineBattleType.Dop, hasTitles: hasTitles);
        if (dopId >= 0)
            sheet.ApplyLimitedBattle(OriginalMasterCharacter.SynchronizationType.Dop, dopId);
        return sheet;
    }

    private static int PowerOf(CharacterMasterProxy fighter) =>
        UserDataRoot
            .Instance.characterParameter.GetUnitParameter(
                fighter.character_id,
                fighter.level,
                fighter.rank,
                fighter.plentyRank,
                fighter.boostSkills
            )
            .TotalPower;

    private static int Known(int fighter) => Here.Player.unit.GetUnit(fighter) == null ? None : fighter;
}
