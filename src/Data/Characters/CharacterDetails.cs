using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Rules;

namespace Vortan.Data.Characters;

/// <summary>All that a screen with details of a character shows.</summary>
/// <param name="formChange_proxy">The character in the form that was chosen, if any.</param>
/// <param name="shard">Shards for the gauge of the rank.</param>
public sealed record StatusData(
    CharacterMasterProxy chara_proxy,
    CharacterMasterProxy? formChange_proxy,
    long exp,
    int shard,
    int plentyShard,
    int boost_count,
    int friendshipPoint = 0,
    int friendshipLevel = 0,
    int friendshipLap = 0
);

public static partial class CharacterParameterGenerator
{
    /// <summary>Somebody as he will be with all boards, stars and awakenings.</summary>
    public static CharacterMasterProxy FullyGrown(int id)
    {
        const int LastClass = 7;
        var awakening = PlentyFunction.IsPlentySettingChara(id) ? PlentyFunction.PLENTY_RANK_MAX : 0;
        CharacterMasterProxy At(int level) =>
            new(id, level, PlentyFunction.Z_RANK_MAX, awakening, OriginalMasterCharacter.GetSyncedBoost(id, LastClass, awakening));
        return At(At(1).level_max);
    }

    /// <param name="isCustomCharacter">A preview, for which nothing of the player's data counts.</param>
    /// <param name="isSync">Show the shards that belong to the rank instead of those that the player has.</param>
    /// <param name="forceNotPlenty">Show the character before its awakening.</param>
    public static StatusData CreateMasterProxy(
        in UserData.UserUnit.ViewParameter view,
        bool isCustomCharacter,
        bool isSync = false,
        bool forceNotPlenty = false
    )
    {
        var (id, rank) = (view.id, view.rank);
        var rarity = OriginalMasterCharacter.Get_property_master(id)?.character_rarity ?? 0;
        int ShardsOfRank() =>
            OriginalMasterCharacter.Get_shard_master(rarity).FirstOrDefault(row => row.chara_rank == rank)?.shard_num ?? 0;

        var data = UserDataRoot.Instance.UserData;
        var unit = isCustomCharacter ? null : data.unit.GetUnit(id);
        var (exp, shard, plentyShard) = (unit?.exp ?? 0, 0, 0);
        if (!isCustomCharacter)
        {
            if (view.isTournament && data.Rating.isTounamentPlaying && OriginalMasterCharacter.TornamentRank != -1)
                (shard, plentyShard) = (ShardsOfRank(), PlentyFunction.GetRequiredPlentyShard(id, view.plentyRank));
            else
            {
                if (data.Item.GetShard(id) is { } own)
                    shard = isSync ? ShardsOfRank() : own.count;
                plentyShard = data.Item.GetPlentyShard(id)?.count ?? 0;
            }
            if (unit != null && view.isTournament && OriginalMasterCharacter.TornamentLevel != -1)
                exp = ExpTable.RowOf(rarity, view.level)?.exp_num ?? 0;
        }

        // In a tournament all players are equal, so titles do not count.
        var hasTitles = unit != null && !view.isTournament;
        var proxy = new CharacterMasterProxy(
            id,
            view.level,
            rank,
            forceNotPlenty ? 0 : view.plentyRank,
            view.boostSkills,
            holdTitleIds: hasTitles ? OriginalMasterCharacter.ValidTitleItemsByUserData : null,
            equipTitleId: hasTitles ? OriginalMasterCharacter.EquipTitleId : -1
        );
        var form = view.formId > 0 ? new CharacterMasterProxy(proxy, OriginalMasterCharacter.Get_form_spec_master(id, view.formId)) : null;
        return new StatusData(
            proxy,
            form,
            exp,
            shard,
            plentyShard,
            view.boostSkills?.Count ?? 0,
            unit?.friendshipPoint ?? 0,
            unit?.friendshipLevel ?? 0,
            unit?.friendshipLap ?? 0
        );
    }
}
