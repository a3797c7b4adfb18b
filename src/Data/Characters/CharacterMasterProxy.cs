using Vortan.Core;
using Vortan.Data.Player;
using Vortan.Data.Rules;
using Vortan.Rules.Master;
using BoostInfo = Vortan.Data.Player.UserData.UserUnit.UnitInfo.BoostInfo;

namespace Vortan.Data.Characters;

/// <summary>Where the fighters of the computer come from.</summary>
public enum NpcTable
{
    Story,
    TotalBattle,
    Dop,
}

/// <summary>
/// A fighter as it is fielded now: the one view of its master rows, growth, form, boards and titles. Fighters of the computer
/// go by the same names.
/// </summary>
public sealed partial class CharacterMasterProxy
{
    private const int FullGauge = 10000,
        AwakeningTags = 16000;

    private readonly NpcTable npcTable;
    private readonly int storyCharacterId = -1,
        storyFormId;
    private readonly character_form_spec.Data? fs;
    private int _id,
        _level,
        _rank,
        _plentyRank;

    // Found by Initialize.
    private character_property_master.Data p = null!;
    private character_spec_master.Data c = null!;
    private character_plenty_spec.Data? plys;
    private INpcRow? npc;
    private SCharacterParameter unitParameter = new(),
        boostParameter = new(),
        noneboostParameter = new();
    private STitleStatus titleStatus;

    /// <summary>A character of the player.</summary>
    public CharacterMasterProxy(int id, UserData.UserUnit.UnitInfo unitInfo, int rank, int plentyRank)
        : this(id, unitInfo.level, rank, plentyRank, unitInfo.boost) { }

    public CharacterMasterProxy(
        int id,
        int level,
        int rank,
        int plentyRank,
        IEnumerable<BoostInfo>? boostList = null,
        IEnumerable<SEquipmentInfo>? equipments = null,
        IReadOnlyList<int>? holdTitleIds = null,
        int equipTitleId = -1,
        int initialHealthRate = -1,
        int miasmaType = -1,
        SPermyriad externalPvpBonusStatusAddend = default,
        STitleStatus? holdTitleStatus = null
    )
    {
        (_id, _level, _rank, _plentyRank) = (id, level, rank, plentyRank);
        boostSkills = Copy(boostList);
        this.equipments = [.. equipments ?? []];
        (this.holdTitleStatus, this.equipTitleId) = (holdTitleStatus ?? STitleStatus.GenerateHoldTitleStatus(holdTitleIds), equipTitleId);
        (this.initialHealthRate, this.miasmaType, this.externalPvpBonusStatusAddend) = (
            initialHealthRate,
            miasmaType,
            externalPvpBonusStatusAddend
        );
        Initialize();
    }

    /// <summary>A fighter of the computer. When there is no such row it becomes an ordinary character.</summary>
    public CharacterMasterProxy(NpcTable table, int npcId, int npcFormId, int initialHealthRate = -1)
    {
        var forms = NpcForms(table, npcId).ToArray();
        if (forms.FirstOrDefault(row => row.form_id == npcFormId) is { } found)
            (npc, npcTable, storyCharacterId, storyFormId, _id, _level, _rank, miasmaType) = (
                found,
                table,
                npcId,
                npcFormId,
                found.base_character_id,
                found.level,
                found.rank,
                found.miasma_type
            );
        else
            Engine.Log.Warning($"NPC data not found. {table} {npcId}, form {npcFormId}");
        // One that changes its form when a gauge is empty has a gauge for each form.
        this.initialHealthRate =
            initialHealthRate >= 0 ? initialHealthRate
            : forms.Any(static row => row.form_change_condition == 1) ? forms.Length * FullGauge
            : FullGauge;
        Initialize();
    }

    /// <summary>The same fighter in another form, or a copy.</summary>
    public CharacterMasterProxy(CharacterMasterProxy baseProxy, character_form_spec.Data? formSpec = null)
    {
        (npc, npcTable, storyCharacterId, storyFormId) = (
            baseProxy.npc,
            baseProxy.npcTable,
            baseProxy.storyCharacterId,
            baseProxy.storyFormId
        );
        (_id, _level, _rank, _plentyRank, fs) = (
            baseProxy._id,
            baseProxy._level,
            baseProxy._rank,
            baseProxy._plentyRank,
            formSpec ?? baseProxy.fs
        );
        boostSkills = Copy(baseProxy.boostSkills);
        equipments = [.. baseProxy.equipments];
        bonusBuffAbilities = [.. baseProxy.bonusBuffAbilities];
        (holdTitleStatus, equipTitleId) = (baseProxy.holdTitleStatus, baseProxy.equipTitleId);
        (initialHealthRate, miasmaType, externalPvpBonusStatusAddend) = (
            baseProxy.initialHealthRate,
            baseProxy.miasmaType,
            baseProxy.externalPvpBonusStatusAddend
        );
        DressLike(baseProxy);
        Initialize();
    }

    public List<BoostInfo> boostSkills { get; private set; } = [];
    public List<SEquipmentInfo> equipments { get; } = [];

    /// <summary>Abilities that the battle adds for its own reasons.</summary>
    public List<SEquipmentAbilityInfo> bonusBuffAbilities { get; } = [];
    public STitleStatus holdTitleStatus { get; private set; }
    public int equipTitleId { get; private set; } = -1;

    /// <summary>Health at the start, in ten-thousandths of a gauge.</summary>
    public int initialHealthRate { get; private set; } = -1;
    public SPermyriad externalPvpBonusStatusAddend { get; set; }

    /// <summary>Tags by which abilities and rules choose fighters.</summary>
    public IReadOnlyList<int> elementIds { get; private set; } = [];

    /// <summary>Forms of the avatar bring abilities of their own, -1 for none.</summary>
    public int overrideMainAbilityId { get; set; } = -1;
    public int[] overrideZAbilityIds { get; } = [-1, -1, -1, -1];

    /// <summary>The great art that the avatar has borrowed, -1 for none.</summary>
    public int overrideSpecialArtsId { get; set; } = -1;

    private int miasmaType { get; } = -1;

    /// <summary>Gives the avatar the abilities of the form that it wears, and the great art that it has borrowed.</summary>
    /// <param name="formId">0 for none.</param>
    /// <param name="inheritedArtsId">0 for its own.</param>
    public void Dress(int formId, int inheritedArtsId)
    {
        if (character_id != CharacterID.Ondri_01_9000)
            return;
        (overrideSpecialArtsId, overrideMainAbilityId) = (-1, -1);
        Array.Fill(overrideZAbilityIds, -1);
        if (Here.Master.inherit_arts_master.GetData(inheritedArtsId) is { } lent && inheritedArtsId > 0)
            overrideSpecialArtsId = lent.arts_id;
        if (formId <= 0 || Here.Master.avatar_form_change.GetData(formId) is not { } form)
            return;
        overrideMainAbilityId = form.main_ability_id;
        form.z_ability_ids.CopyTo(overrideZAbilityIds, 0);
    }

    /// <summary>Gives the avatar what another one has of its form and its borrowed art.</summary>
    public void DressLike(CharacterMasterProxy other)
    {
        (overrideSpecialArtsId, overrideMainAbilityId) = (other.overrideSpecialArtsId, other.overrideMainAbilityId);
        other.overrideZAbilityIds.CopyTo(overrideZAbilityIds, 0);
    }

    /// <summary>Puts the limits of a battle on the fighter.</summary>
    /// <param name="storyId">The stage, also one for two; without it the one that the player has gone to.</param>
    public void ApplyLimitedBattle(OriginalMasterCharacter.SynchronizationType syncType, int storyId = -1)
    {
        switch (syncType)
        {
            case OriginalMasterCharacter.SynchronizationType.Rating:
                (_level, _rank) = (OriginalMasterCharacter.GetTmpLevel(_level, true), OriginalMasterCharacter.GetTmpRank(_rank, true));
                boostSkills = Copy(OriginalMasterCharacter.GetTmpBoost(_id, boostSkills, true, _plentyRank));
                break;
            case OriginalMasterCharacter.SynchronizationType.Dop
                when Here.Master.coop_level.GetData(storyId >= 0 ? storyId : Here.Player.Dop.DopId) is { } dop:
                if (dop.sync_level != -1)
                    _level = dop.sync_level;
                if (dop.sync_rank != -1)
                    _rank = dop.sync_rank;
                if (dop.sync_class != -1)
                    boostSkills = OriginalMasterCharacter.GetSyncedBoost(_id, dop.sync_class, _plentyRank);
                break;
            case OriginalMasterCharacter.SynchronizationType.Casual when OriginalMasterCharacter.isCasualSyncEnable:
                (_level, _rank) = (OriginalMasterCharacter.CasualSyncLevel, OriginalMasterCharacter.CasualSyncRank);
                boostSkills = OriginalMasterCharacter.GetCasualSyncBoost(_id, _plentyRank);
                break;
            case OriginalMasterCharacter.SynchronizationType.Tournament:
                // At the cup titles don't count.
                (holdTitleStatus, equipTitleId) = (STitleStatus.GenerateHoldTitleStatus(null), -1);
                if (OriginalMasterCharacter.TornamentLevel is var level and not -1)
                    _level = level;
                if (OriginalMasterCharacter.TornamentRank is var rank and not -1)
                    _rank = rank;
                if (OriginalMasterCharacter.isSyncTournamentBoost)
                    boostSkills = OriginalMasterCharacter.GetTornamentBoost(_id, _plentyRank);
                break;
            case OriginalMasterCharacter.SynchronizationType.LevelLimit:
                _level = OriginalMasterCharacter.GetTmpLevelLimitLevel(_level, storyId);
                boostSkills = Copy(OriginalMasterCharacter.GetTmpLevelLimitBoost(boostSkills, storyId));
                break;
            default:
                return;
        }
        Initialize();
        // With fewer boards, a fighter has fewer places for equipment.
        if (syncType == OriginalMasterCharacter.SynchronizationType.Dop && !isNpcChara && equipments.Count > equipment_count)
            equipments.RemoveRange(equipment_count, equipments.Count - equipment_count);
    }

    /// <summary>The fighter with no boards and titles: the difference is what these bring, with what stars make of it.</summary>
    public CharacterMasterProxy WithoutBoards()
    {
        var plain = new CharacterMasterProxy(this)
        {
            boostSkills = [],
            holdTitleStatus = default,
            equipTitleId = -1,
        };
        plain.Initialize();
        return plain;
    }

    /// <summary>Finds the rows and computes the stats. A master row that is missing is an error: nothing can be said of such a fighter.</summary>
    /// <exception cref="InvalidDataException"/>
    private void Initialize()
    {
        _level = Math.Clamp(_level, 1, CharacterParameterGenerator.LevelMax);
        if (initialHealthRate < 0)
            initialHealthRate = FullGauge;
        if (!PlentyFunction.IsAvailablePlentyRank(_rank))
            _plentyRank = 0;

        p =
            OriginalMasterCharacter.Get_property_master(character_id)
            ?? throw new InvalidDataException($"想定外のキャラクターID:{character_id}");
        c =
            OriginalMasterCharacter.Get_character_spec_master(character_id)
            ?? throw new InvalidDataException($"想定外のキャラクターID:{character_id}");
        plys = !isNpcChara && _plentyRank > 0 ? PlentyFunction.GetCharacterPlentyMasterData(character_id, form_id) : null;
        for (var i = Math.Max(plentyRank, 0); i < boostSkills.Count; i++)
            boostSkills[i].RemovePlentyFlag();

        if (!isNpcChara)
        {
            unitParameter = CharacterParameterGenerator.Parameter(
                new(_level, _rank, _plentyRank, boostSkills, c),
                out boostParameter,
                out noneboostParameter,
                form_id: form_id
            );
            titleStatus = holdTitleStatus + STitleStatus.GetEquipTitleStatus(equipTitleId);
        }
        elementIds = [.. Elements()];
    }

    internal static IEnumerable<int> AwakeningTagsOf(int plentyRank) =>
        Enumerable.Range(AwakeningTags, Math.Clamp(plentyRank, 0, PlentyFunction.PLENTY_RANK_MAX));

    private IEnumerable<int> Elements()
    {
        var own = AwakeningTagsOf(plentyRank)
            .Concat(
                Here.Master.character_element_correlation_master.Rows(static row => row.character_id, character_id)
                    .Where(row => row.form_id == form_id)
                    .Select(static row => row.element_id)
            );
        if (npc == null)
            return own;
        // The row may give the fighter another attribute.
        own = own.Where(static id => !CharacterInfo.IsAttribute(id))
            .Append(CharacterInfo.CharacterAttributeToElementId((CharacterAttribute)character_attribute_id));
        return npc.element_id >= 0 ? own.Append(npc.element_id) : own;
    }

    private static IEnumerable<INpcRow> NpcForms(NpcTable table, int npcId) =>
        table switch
        {
            NpcTable.Dop => Here.Master.coop_character.Rows(npcId),
            NpcTable.TotalBattle => Here.Master.total_battle_character.Rows(npcId),
            _ => Here.Master.story_character_master.Rows(npcId),
        };

    private static List<BoostInfo> Copy(IEnumerable<BoostInfo>? boards) => [.. (boards ?? []).Select(static board => new BoostInfo(board))];
}
