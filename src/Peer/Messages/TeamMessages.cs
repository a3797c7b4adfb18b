/*
 * Protobuf records that carry a team between the two machines, inside MatchingSyncMessage or
 * DopMatchingSyncMessage. They nest: a team holds characters, a character holds boosts and
 * equipment, and a piece of equipment holds its abilities. PeerSerializer writes and reads them by
 * the number in ProtoMember, not by name or order, so both sides must agree on number and type. A
 * number of zero is not sent and reads back as zero.
 */
using ProtoBuf;

namespace Vortan.Peer.Messages;

// A team as its owner sends it. What it claims is checked before it fights.

[ProtoContract]
public struct TeamInfoMessage
{
    /// <summary>
    /// A null and an empty array are both sent as nothing, so an empty one arrives as null and
    /// readers have to expect that.
    /// </summary>
    [ProtoMember(1)]
    public CharacterMasterMessage[]? battleCharacters;

    [ProtoMember(2)]
    public CharacterMasterMessage[]? backupCharacters;

    [ProtoMember(3)]
    public string? name;

    [ProtoMember(4)]
    public long ratingPoint;

    [ProtoMember(5)]
    public int ratingRank;

    /// <summary>
    /// Unpacked, each id travels with its own field number: 5, 0, 7 become three fields, and the
    /// zero in the middle keeps its place.
    /// </summary>
    [ProtoMember(6, IsPacked = false)]
    public int[]? avatarPartsIds;

    [ProtoMember(7)]
    public int avatarInheritedArtsId;

    [ProtoMember(8)]
    public int avatarFormChangeId;

    [ProtoMember(9)]
    public int avatarBattleStyle;

    [ProtoMember(10)]
    public int randomSeed;

    [ProtoMember(11)]
    public int partyPower;

    [ProtoMember(12)]
    public int goodPointCategoryId;

    [ProtoMember(13)]
    public int goodPointValue;

    [ProtoMember(14)]
    public int titleItemId;

    [ProtoMember(15)]
    public int artsCardSleeveID;

    [ProtoMember(16)]
    public long cargoId;
}

/// <summary>The team of a player who fights at another's side.</summary>
[ProtoContract]
public struct DopTeamInfoMessage
{
    [ProtoMember(1)]
    public CharacterMasterMessage[]? battleCharacters;

    [ProtoMember(2)]
    public DopBackupCharacterMasterMessage[]? backupCharacters;

    [ProtoMember(3)]
    public string? name;

    /// <summary>
    /// From here on the numbers part from those of TeamInfoMessage, where 4 is ratingPoint. Bytes
    /// of one record must not be read as the other.
    /// </summary>
    [ProtoMember(4, IsPacked = false)]
    public int[]? avatarPartsIds;

    [ProtoMember(5)]
    public int avatarInheritedArtsId;

    [ProtoMember(6)]
    public int avatarFormChangeId;

    [ProtoMember(7)]
    public int avatarBattleStyle;

    [ProtoMember(8)]
    public int randomSeed;

    [ProtoMember(9)]
    public int partyPower;

    [ProtoMember(10)]
    public int goodPointCategoryId;

    [ProtoMember(11)]
    public int goodPointValue;

    [ProtoMember(12)]
    public int titleItemId;

    [ProtoMember(13)]
    public float abillityBonus;

    [ProtoMember(14)]
    public int artsCardSleeveID;

    [ProtoMember(15)]
    public LinkBonusRisePermyriadMessage linkBonusRisePermyriad;
}

[ProtoContract]
public struct CharacterMasterMessage
{
    [ProtoMember(1)]
    public int id;

    [ProtoMember(2)]
    public int level;

    [ProtoMember(3)]
    public int rank;

    [ProtoMember(4)]
    public BoostInfoMessage[]? boostSkills;

    [ProtoMember(5)]
    public EquipmentInfoMessage[]? equipments;

    [ProtoMember(6)]
    public int equipTitleId;

    /// <summary>
    /// A struct cannot be null: when the field is missing, all its values are zero, just as if
    /// zeros had been sent.
    /// </summary>
    [ProtoMember(7)]
    public HoldTitleStatusMessage holdTitleStatus;

    [ProtoMember(8)]
    public int plentyRank;

    [ProtoMember(9)]
    public int externalRankBonusRateAddend;
}

/// <summary>
/// Shorter than CharacterMasterMessage and numbered differently: 2 is rank here but level there,
/// and plentyRank is 3 instead of 8.
/// </summary>
[ProtoContract]
public struct DopBackupCharacterMasterMessage
{
    [ProtoMember(1)]
    public int id;

    [ProtoMember(2)]
    public int rank;

    [ProtoMember(3)]
    public int plentyRank;
}

[ProtoContract]
public struct BoostInfoMessage
{
    [ProtoMember(1)]
    public int boardId;

    /// <summary>
    /// Two words of 64 bits give room for 128 flags; each half has its own field number.
    /// </summary>
    [ProtoMember(2)]
    public ulong releaseFlags_Low;

    [ProtoMember(3)]
    public ulong releaseFlags_Hight;
}

[ProtoContract]
public struct EquipmentInfoMessage
{
    [ProtoMember(1)]
    public int equipmentId;

    /// <summary>
    /// Each ability has its own number instead of a place in a list, so an empty first one does not
    /// move the second.
    /// </summary>
    [ProtoMember(2)]
    public EquipmentAbilityInfoMessage ability1;

    [ProtoMember(3)]
    public EquipmentAbilityInfoMessage ability2;

    [ProtoMember(4)]
    public EquipmentAbilityInfoMessage ability3;
}

[ProtoContract]
public struct EquipmentAbilityInfoMessage
{
    [ProtoMember(1)]
    public int abilityId;

    /// <summary>Without those at the end that are missing.</summary>
    [ProtoMember(2, IsPacked = false)]
    public int[]? effectLevel;
}

[ProtoContract]
public struct HoldTitleStatusMessage
{
    [ProtoMember(1)]
    public int health;

    [ProtoMember(2)]
    public int strike_atk;

    [ProtoMember(3)]
    public int shot_atk;

    [ProtoMember(4)]
    public int strike_def;

    [ProtoMember(5)]
    public int shot_def;

    [ProtoMember(6)]
    public int cri;

    [ProtoMember(7)]
    public int energy_gauge_recovery;
}

/// <summary>
/// Numbers 1 to 7 match HoldTitleStatusMessage; only 8 is added.
/// </summary>
[ProtoContract]
public struct LinkBonusRisePermyriadMessage
{
    [ProtoMember(1)]
    public int health;

    [ProtoMember(2)]
    public int strike_atk;

    [ProtoMember(3)]
    public int shot_atk;

    [ProtoMember(4)]
    public int strike_def;

    [ProtoMember(5)]
    public int shot_def;

    [ProtoMember(6)]
    public int cri;

    [ProtoMember(7)]
    public int energy_gauge_recovery;

    [ProtoMember(8)]
    public int vanish_gauge_recovery;
}
