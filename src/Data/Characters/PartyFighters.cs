using Vortan.Core;
using Vortan.Data.Player;
using Vortan.Data.Rules;
using Vortan.Data.Save;

namespace Vortan.Data.Characters;

/// <summary>Members of parties as they are fielded: with growth, awakening, equipment and titles.</summary>
public static class PartyFighters
{
    /// <summary>A fighter of the player.</summary>
    /// <param name="pieces">Ids of the equipment. Locked slots and missing pieces don't count.</param>
    /// <param name="against">The kind of battle against another player, if it is one.</param>
    /// <param name="storyId">The stage, if it is one: some pieces have no effect in some places.</param>
    public static CharacterMasterProxy Own(
        int id,
        IEnumerable<long>? pieces = null,
        OnlineBattleType? against = null,
        int storyId = -1,
        bool hasTitles = true
    )
    {
        var parameters = UserDataRoot.Instance.characterParameter;
        var unit = Here.Player.unit.GetUnit(id) ?? throw new InvalidDataException($"The player has no fighter {id}.");
        var mode = EquipFunction.GetBattleType(against, storyId);
        // At the cup titles do not count.
        hasTitles &= against != OnlineBattleType.Tournament;
        var fighter = new CharacterMasterProxy(
            id,
            unit.level,
            parameters.GetRank(id),
            parameters.GetPlentyRank(id),
            unit.boost,
            (pieces ?? [])
                .Take(unit.GetEquipSlotCount())
                .Select(PieceOf)
                .OfType<UserData.OwnItemInfo.EquipItem>()
                .Where(piece => !EquipmentModes.CheckNoEffectEquip(Here.Master, piece.equipId, mode))
                .Select(static piece => piece.ToBattle()),
            hasTitles ? OriginalMasterCharacter.ValidTitleItemsByUserData : null,
            hasTitles ? OriginalMasterCharacter.EquipTitleId : -1,
            externalPvpBonusStatusAddend: against is { } type ? new SPermyriad(OriginalMasterCharacter.GetPvpBonusParam(id, type)) : default
        );
        fighter.Dress(Here.Player.unit.avatarInfo.FormId, Here.Player.unit.avatarInfo.InheritedArtsId);
        return fighter;
    }

    /// <summary>A fighter of the player, or one who would join now.</summary>
    public static CharacterMasterProxy OwnOrNew(int id) =>
        Here.Player.unit.GetUnit(id) == null ? new CharacterMasterProxy(id, level: 1, rank: 0, plentyRank: 0, [new(1, id, 0, 0)]) : Own(id);

    /// <summary>What equipment asks about one of the player's fighters.</summary>
    public static Wearer WearerOf(int id) =>
        Here.Player.unit.GetUnit(id) is not { } unit
            ? new Wearer(0, 0, 0, [])
            : new Wearer(unit.GetEquipSlotCount(), unit.level, CharacterParameterGenerator.GetRank(unit), ElementsOf(id));

    /// <summary>The slots that stay open to a fighter of the player where a stage limits levels and boards.</summary>
    public static int SlotsAt(int id, int storyId) =>
        Here.Player.unit.GetUnit(id) is { } unit
            ? WearCondition.SlotsOf(Here.Master, id, OriginalMasterCharacter.GetTmpLevelLimitBoost(unit.boost, storyId).Count)
            : 0;

    /// <summary>What becomes of a fighter of the player in the middle of a battle.</summary>
    /// <param name="heroForm">The form that the hero takes; the worn one if it is left out.</param>
    public static CharacterMasterProxy? InForm(this CharacterMasterProxy fighter, int? heroForm = null)
    {
        var next =
            fighter.character_id == CharacterID.Ondri_01_9000
                ? Here.Master.avatar_form_change.GetData(heroForm ?? Here.Player.unit.avatarInfo.FormId)?.next_form_id ?? -1
                : fighter.next_form_id;
        return next > 0 && OriginalMasterCharacter.Get_form_spec_master(fighter.character_id, next) is { } row
            ? new CharacterMasterProxy(fighter, row)
            : null;
    }

    /// <summary>What a draft of equipment has to know of the player.</summary>
    public static EquipFacts Facts =>
        new(static piece => PieceOf(piece) is { } item ? Here.Master.item_equipment.GetData(item.equipId) : null, WearerOf);

    public static UserData.OwnItemInfo.EquipItem? PieceOf(long id) =>
        id < 0 ? null : Here.Player.Item.equipItems.Find(item => item.id == id);

    /// <summary>The tags of a fighter, in the first form or another one.</summary>
    public static HashSet<int> ElementsOf(int id, int form = 0) =>
        [
            .. Here
                .Master.character_element_correlation_master.Rows(static row => row.character_id, id)
                .Where(row => row.form_id == form)
                .Select(static row => row.element_id),
        ];

    /// <summary>
    /// The tags by which a stage can favour a fighter: of all forms, and one for each awakening. Of the hero's forms, only the worn
    /// one counts beside the first.
    /// </summary>
    /// <param name="isOneForm">As the Tower counts: only the first form, and of the hero only the worn one.</param>
    public static HashSet<int> FavourTags(int id, bool isOneForm = false) =>
        [
            .. isOneForm
                ? ElementsOf(id, id == CharacterID.Ondri_01_9000 ? Here.Player.unit.avatarInfo.FormId : 0)
                : Here
                    .Master.character_element_correlation_master.Rows(static row => row.character_id, id)
                    .Where(row => id != CharacterID.Ondri_01_9000 || row.form_id == 0 || row.form_id == Here.Player.unit.avatarInfo.FormId)
                    .Select(static row => row.element_id),
            .. CharacterMasterProxy.AwakeningTagsOf(UserDataRoot.Instance.characterParameter.GetPlentyRank(id)),
        ];

    /// <summary>
    /// A stored party as an editor takes it. Fighters that this account does not have leave their places empty. Lists on this machine
    /// may come from another account, whose pieces had the same numbers: what does not fit stays in the chest.
    /// </summary>
    public static PartyDraft ToDraft(this UserData.Party.PartyInfo party) => new(party.characters.Select(ToMember));

    public static PartyMember ToMember(UserData.Party.PartyCharacter member) =>
        Here.Player.unit.GetUnit(member.characterId) == null
            ? new PartyMember()
            : new PartyMember(
                member.characterId,
                WearCondition
                    .Fitting(
                        member.equips.Select(PieceOf),
                        static piece => Here.Master.item_equipment.GetData(piece.equipId),
                        WearerOf(member.characterId)
                    )
                    .Select(static piece => piece?.id ?? PartyMember.Nothing)
            );
}
