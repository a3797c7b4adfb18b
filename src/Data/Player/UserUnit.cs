/*
 * Keeps the player's characters in memory with their experience, level, boards and friendship,
 * beside the avatar. Downloaded records wait in a buffer that AddUnits fills page by page;
 * UpdateUnits then turns them into characters in one go and replaces the former list.
 * UserData.UpdateNeedMasterUserData chooses between that and UpdateBoost. Answers about experience
 * or friendship change the characters in place. Stats are kept by CharacterParameter, so a new
 * level or a character added through AddUnit also drops the stats kept for that id.
 */
using Vortan.Core;
using Vortan.Data.Characters;

namespace Vortan.Data.Player;

/// <summary>Characters with a part of their own in the game.</summary>
public static class CharacterID
{
    /// <summary>
    /// Stands for no character: a card sleeve that no fighter gives has this as its character_id.
    /// </summary>
    public const int Invalid = -1;

    /// <summary>The player's own fighter.</summary>
    public const int Ondri_01_9000 = Vortan.Rules.Progress.Hero;
    public const int TavrinZeth1_03_9003 = 9003,
        DessimZeth1_01_9005 = 9005,
        Dummyman_01_9999 = 9999;
}

public sealed partial class UserData
{
    /// <summary>The player's characters, and the avatar.</summary>
    public sealed partial class UserUnit
    {
        private readonly List<UnitInfo> unitInfo_ = [];
        private readonly AvatarInfo avatarInfo_ = new();

        /// <summary>Pages of characters that wait for the last one, see <see cref="UpdateUnits"/>.</summary>
        [NonSerialized]
        private readonly List<Api.CharacterInfo> characterInfos = [];

        /// <summary>
        /// The live list, not a copy: a caller that holds it sees it emptied and refilled by
        /// UpdateUnits, and adding a character while looping over it makes the loop throw.
        /// </summary>
        public IReadOnlyList<UnitInfo> unitInfo => unitInfo_;
        public AvatarInfo avatarInfo => avatarInfo_;

        /// <summary>
        /// Gives the live object, so changing it changes the player's character; null when the
        /// player doesn't have it.
        /// </summary>
        public UnitInfo? GetUnit(int id)
        {
            foreach (var unit in unitInfo_)
                if (unit.id == id)
                    return unit;
            return null;
        }

        /// <summary>
        /// Only buffers the page; unitInfo stays as it is until UpdateUnits runs. Pass isFirst with
        /// the first page, or pages left from an unfinished download are mixed in.
        /// </summary>
        public void AddUnits(IEnumerable<Api.CharacterInfo> characterInfos, bool isFirst = false)
        {
            if (isFirst)
                this.characterInfos.Clear();
            this.characterInfos.AddRange(characterInfos);
        }

        /// <summary>Makes characters of all pages that have arrived.</summary>
        public void UpdateUnits()
        {
            // Nothing was downloaded, so the present characters stay; going on would empty the
            // list.
            if (characterInfos.Count == 0)
                return;
            unitInfo_.Clear();
            unitInfo_.AddRange(characterInfos.Select(record => new UnitInfo(record)));
            characterInfos.Clear();
        }

        public void ClearUnits()
        {
            unitInfo_.Clear();
            // Waiting pages go too, or the next UpdateUnits would bring their characters back.
            characterInfos.Clear();
        }

        /// <summary>The player got a character.</summary>
        public void AddUnit(int id)
        {
            // Keeps the progress already made; a second entry with the same id would never be
            // found by GetUnit.
            if (GetUnit(id) != null)
                return;
            unitInfo_.Add(new UnitInfo(id, Levels.OfNewcomer(Here.Master)));
            // The stats of a character that was not there yet may have been asked for.
            UserDataRoot.Instance.characterParameter.RemoveCashParams(id);
        }

        /// <summary>Boards may have other numbers in the present master data.</summary>
        public void UpdateBoost()
        {
            foreach (var unit in unitInfo_)
                unit.UpdateBoost();
        }

        /// <summary>
        /// The sum of both parts replaces the character's experience and is not added to it: 1000
        /// and 200 make it 1200, whatever it was before.
        /// </summary>
        public void UpdateUnitExp(IEnumerable<Api.ExperienceInfo> results)
        {
            foreach (var result in results)
                UpdateExp(result.Id, result.Experience + result.ExperienceReal);
        }

        public void UpdateUnitExp(IEnumerable<Api.TrainingExperienceInfo> results)
        {
            foreach (var result in results)
                UpdateExp(result.CharacterId, result.AfterExp);
        }

        public void UpdateUnitFriendshipPoint(IEnumerable<Api.FriendshipPointStatus> results)
        {
            foreach (var result in results)
                if (GetUnit(result.CharacterId) is { } unit)
                    (unit.friendshipPoint, unit.friendshipLevel, unit.friendshipLap) = (result.Point, result.Level, result.LapNum);
        }

        private void UpdateExp(int id, long exp)
        {
            // Results for characters that the player doesn't have are ignored.
            if (GetUnit(id) is not { } unit)
                return;
            unit.exp = exp;
            var before = unit.level;
            unit.level = CharacterParameterGenerator.GetLevel(unit);
            // Experience gained within a level leaves the kept stats alone; only a change of level
            // drops them.
            if (unit.level != before)
                UserDataRoot.Instance.characterParameter.RemoveCashParams(id);
        }

        /// <summary>A character of the player.</summary>
        public sealed partial class UnitInfo
        {
            public int id;
            public long exp;
            /// <summary>
            /// Comes with the server's record, or is derived from exp for a new character and after
            /// each gain, so don't set exp alone.
            /// </summary>
            public int level;
            public bool isTraining,
                isDispatch;

            /// <summary>One for each class that the character has reached, in order.</summary>
            public List<BoostInfo> boost = [];
            public long createTime;
            public int friendshipPoint,
                friendshipLevel,
                friendshipLap;

            public UnitInfo() { }

            public UnitInfo(Api.CharacterInfo record)
            {
                (id, exp, level) = (record.CharacterId, record.CharaExp, record.CharaLevel);
                (isTraining, isDispatch) = (record.TrainingFlag != 0, record.DispatchFlag != 0);
                // Uses the id assigned above, so this has to stay below that assignment.
                boost = [.. record.BoostList.Select(board => new BoostInfo(board, id))];
                createTime = record.CreateTime;
                (friendshipPoint, friendshipLevel, friendshipLap) = (
                    record.FriendshipPoint,
                    record.FriendshipLevel,
                    record.FriendshipLapNum
                );
            }

            public UnitInfo(int id, long exp, long createTime = 0)
            {
                (this.id, this.exp) = (id, exp);
                // Needs id first: reality looks up the rarity by it, and gives 0 when there is no
                // row.
                level = CharacterParameterGenerator.GetLevel(exp, reality);
                // Starts with one board, as the number of boards decides Wind and the equipment
                // slots.
                boost = [new BoostInfo(1, id, 0, 0)];
                this.createTime = createTime != 0 ? createTime : TimeFunction.NowUnixTime;
                friendshipLap = 1;
                // Reads the lap set just above and points that are still 0, so this is the level
                // at the very start of the first lap, or 0 without a row.
                friendshipLevel =
                    UserDataRoot
                        .Instance.characterParameter.GetFriendshipPointData(id, friendshipLap, friendshipPoint, isNext: false)
                        ?.friendship_level
                    ?? 0;
            }

            /// <summary>As strong as the boards have made it.</summary>
            public int Wind => Levels.WindOf(Here.Master, id, boost.Count);

            /// <summary>The wind as every fighter of this kind begins with it.</summary>
            public int attribute => OriginalMasterCharacter.Get_property_master(id)?.character_attribute_id ?? 0;
            public int reality => OriginalMasterCharacter.Get_property_master(id)?.character_rarity ?? 0;
            public int shardCount => Data.Item.GetShard(id)?.count ?? 0;
            public int plentyShardCount => Data.Item.GetPlentyShard(id)?.count ?? 0;

            /// <summary>Its present stats.</summary>
            public CharacterParameter.Param Parameter =>
                UserDataRoot.Instance.characterParameter.GetUserUnitParameter(id, isTournament: false);
            public int totalPower => Parameter.TotalPower;

            /// <summary>At its present rank, or at another one.</summary>
            public int z_ability_id(int? rank = null) =>
                OriginalMasterCharacter.GetZAbilityId(id, rank ?? CharacterParameterGenerator.GetRank(this), Data.unit.avatarInfo.FormId);

            public int p_ability_id(int? plentyRank = null) =>
                OriginalMasterCharacter.GetPAbilityId(id, plentyRank ?? CharacterParameterGenerator.GetPlentyRank(this));

            public int GetEquipSlotCount() => WearCondition.SlotsOf(Here.Master, id, boost.Count);

            /// <summary>
            /// Goes to the present player, not to the list that holds this character, so shards and
            /// the avatar's form are that player's even for a UnitInfo made elsewhere.
            /// </summary>
            private static UserData Data => Here.Player;
        }
    }
}
