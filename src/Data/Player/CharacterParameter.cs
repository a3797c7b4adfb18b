using Vortan.Data.Characters;
using Vortan.Engine;
using Vortan.Rules.Master;
using BoostInfo = Vortan.Data.Player.UserData.UserUnit.UnitInfo.BoostInfo;

namespace Vortan.Data.Player;

/// <summary>Stats and growth of the player's own characters, as screens ask for them.</summary>
public sealed partial class CharacterParameter : Component
{
    private readonly Dictionary<int, Param> cashUserParams = [],
        cashTournamentUserParams = [];
    private character_spec_master? cashMaster;

    /// <summary>The stats by which lists sort fighters and party power counts them: without titles, which only their pages and battles add.</summary>
    public readonly struct Param(int level, int vanish_gauge_recovery, in SCharacterParameter parameter)
    {
        public int Health { get; } = parameter.health;
        public int HitAttack { get; } = parameter.strike_atk;
        public int SpiritAttack { get; } = parameter.shot_atk;
        public int HitDefence { get; } = parameter.strike_def;
        public int SpiritDefence { get; } = parameter.shot_def;
        public int Luck { get; } = parameter.cri;
        public int EnergyRecovery { get; } = parameter.energy_gauge_recovery;

        /// <summary>The highest level that the boards allow so far.</summary>
        public int LevelMax { get; } = parameter.level_max;
        public int TotalPower { get; } =
            CharacterParameterGenerator.GetTotalPower(
                level,
                parameter.health,
                parameter.strike_atk,
                parameter.shot_atk,
                parameter.strike_def,
                parameter.shot_def,
                parameter.cri,
                parameter.energy_gauge_recovery,
                vanish_gauge_recovery
            );
    }

    public int GetLevel(int characterId) => CharacterParameterGenerator.GetLevel(Here.Player.unit.GetUnit(characterId));

    public int GetRank(int characterId) => CharacterParameterGenerator.GetRank(Here.Player.unit.GetUnit(characterId));

    public int GetPlentyRank(int characterId) => CharacterParameterGenerator.GetPlentyRank(Here.Player.unit.GetUnit(characterId));

    /// <summary>Stats of a character of the player; all are 0 when the player does not have it.</summary>
    public Param GetUserUnitParameter(int characterId, bool isTournament)
    {
        if (cashMaster != Here.Master.character_spec_master)
        {
            ClearCashParams();
            cashMaster = Here.Master.character_spec_master;
        }
        var cash = isTournament ? cashTournamentUserParams : cashUserParams;
        if (cash.TryGetValue(characterId, out var known))
            return known;
        if (Here.Player.unit.GetUnit(characterId) is not { } unit)
            return default;

        var (level, rank, boost) = (unit.level, GetRank(characterId), unit.boost);
        if (isTournament)
        {
            if (OriginalMasterCharacter.TornamentLevel is var syncLevel and not -1)
                level = syncLevel;
            if (OriginalMasterCharacter.TornamentRank is var syncRank and not -1)
                rank = syncRank;
            if (OriginalMasterCharacter.isSyncTournamentBoost)
                boost = OriginalMasterCharacter.GetTornamentBoost(characterId);
        }
        return cash[characterId] = GetUnitParameter(characterId, level, rank, GetPlentyRank(characterId), boost);
    }

    /// <summary>Stats at any state of growth.</summary>
    public Param GetUnitParameter(int characterId, int level, int rank, int plentyRank, IReadOnlyList<BoostInfo>? boost)
    {
        var parameter = CharacterParameterGenerator.Parameter(new(level, rank, plentyRank, boost), characterId);
        return new Param(level, OriginalMasterCharacter.Get_character_spec_master(characterId)!.vanish_gauge_recovery, parameter);
    }

    /// <summary>The character has grown.</summary>
    public void RemoveCashParams(int characterId)
    {
        cashUserParams.Remove(characterId);
        // A cup need not set everything of a fighter to the same.
        cashTournamentUserParams.Remove(characterId);
    }

    public void ClearCashParams()
    {
        cashUserParams.Clear();
        cashTournamentUserParams.Clear();
    }

    /// <summary>How strong fighters are together, without equipment: the more there are, the less each counts.</summary>
    public int GetPartyPower(IReadOnlyCollection<int> fighters, bool isTournament) =>
        GetPartyPower(fighters.Sum(id => GetUserUnitParameter(id, isTournament).TotalPower), fighters.Count);

    /// <param name="basePower">The sum of the members' power.</param>
    public int GetPartyPower(float basePower, float setCount) =>
        (int)(
            basePower
            / (
                setCount switch
                {
                    <= 3 => 1f,
                    4 => 1.3f,
                    5 => 1.6f,
                    6 => 2f,
                    _ => setCount,
                }
            )
        );
}
