/*
 * Models one piece of equipment with its ability slots, its score and the rank that follows from
 * the score. A piece built from a server record computes both at once, while the constructors that
 * take single values or another piece accept them as given. Open and Close change a slot and
 * compute both again. SetEquipData, AddAbility and RemoveAbility touch only the slots, so
 * UpdateScoreAndRank has to follow them when the score matters.
 */
using Vortan.Data.Characters;
using Vortan.Data.Rules;

namespace Vortan.Data.Player;

public sealed partial class UserData
{
    public sealed partial class OwnItemInfo
    {
        /// <summary>A piece of equipment. It has three slots for abilities.</summary>
        public sealed class EquipItem
        {
            private const int SlotCount = 3;

            public long id;
            public int equipId;
            public bool favorite;
            /// <summary>
            /// None is evaluated once and repeated, so the three slots start with one shared effect
            /// list. Replace a slot as a whole and do not edit its list.
            /// </summary>
            public List<Ability> ability = [.. Enumerable.Repeat(Ability.None, SlotCount)];
            public double score;
            public int rank;
            public bool isEverGiven;

            public struct Ability(int id, IEnumerable<int> effectParam, int highQuality)
            {
                public int ability_id = id;
                public List<int> ability_effect_param = [.. effectParam];
                public int ability_high_quality = highQuality;

                /// <summary>
                /// Empty means an id below 0. A default Ability has id 0 and a null effect list,
                /// and ToBattle would take it for a filled slot.
                /// </summary>
                public static Ability None => new(-1, [], 0);
            }

            public EquipItem() { }

            public EquipItem(
                long id,
                int equipId,
                bool favorite,
                IReadOnlyList<Ability> abilities,
                double score,
                int rank,
                bool isEverGiven
            )
            {
                (this.id, this.equipId, this.favorite, this.score, this.rank, this.isEverGiven) = (
                    id,
                    equipId,
                    favorite,
                    score,
                    rank,
                    isEverGiven
                );
                SetEquipData(abilities);
            }

            /// <summary>
            /// The copy gets a slot list of its own, so filling or emptying a slot leaves the other
            /// piece alone. The effect lists inside the slots are still shared.
            /// </summary>
            public EquipItem(EquipItem other)
                : this(other.id, other.equipId, other.favorite, other.ability, other.score, other.rank, other.isEverGiven) { }

            public EquipItem(Api.EquipmentInfo record)
            {
                (id, equipId, favorite) = (record.EquipmentInsId, record.EquipmentId, record.LockFlag == 1);
                // Zip ends with the shortest of the three lists and nothing is padded, so each
                // must bring three entries for ToBattle to read. Any negative id becomes None,
                // whose -1 is what Open looks for.
                ability =
                [
                    .. record
                        .SlotsAbilityId.Zip(record.SlotsEffectsParam, record.SlotsAbilityLamp)
                        .Select(static slot => slot.First < 0 ? Ability.None : new Ability(slot.First, slot.Second, slot.Third)),
                ];
                UpdateScoreAndRank();
            }

            /// <summary>The piece as it counts in a battle.</summary>
            public SEquipmentInfo ToBattle() => new(equipId, ToBattle(ability[0]), ToBattle(ability[1]), ToBattle(ability[2]), rank);

            private static SEquipmentAbilityInfo ToBattle(Ability ability) =>
                ability.ability_id < 0
                    ? SEquipmentAbilityInfo.None
                    : SEquipmentAbilityInfo.Of(ability.ability_id, ability.ability_effect_param);

            /// <summary>Fills the slots from the first on and empties the others.</summary>
            public void SetEquipData(IReadOnlyList<Ability> abilities) =>
                ability = [.. abilities.Concat(Enumerable.Repeat(Ability.None, SlotCount)).Take(SlotCount)];

            /// <summary>
            /// Replaces the whole struct, because the list's indexer returns a copy whose fields
            /// cannot be set in place. The index runs from 0.
            /// </summary>
            public void AddAbility(int id, List<int> effectParam, int highQuality, int index) =>
                ability[index] = new Ability(id, effectParam, highQuality);

            public void RemoveAbility(int index) => ability[index] = Ability.None;

            /// <summary>A power-up has filled the next slot.</summary>
            public void Open(Api.EquipmentUnlockInfo slot)
            {
                // Slots with the ids 7, -1, -1 give 1. When no slot is empty, the piece and its
                // score stay as they are.
                var free = ability.FindIndex(static known => known.ability_id == -1);
                if (free < 0)
                    return;
                AddAbility(slot.AbilityId, [.. slot.EffectsParam], slot.AbilityLamp, free);
                UpdateScoreAndRank();
            }

            public void Close(int slot)
            {
                RemoveAbility(slot);
                UpdateScoreAndRank();
            }

            /// <summary>Both depend on master data, which changes between two starts.</summary>
            public void UpdateScoreAndRank()
            {
                score = EquipFunction.GetEquipmentScore(
                    new(equipId, [.. ability.Select(a => a.ability_id)], [.. ability.Select(a => a.ability_effect_param)])
                );
                var found = EquipFunction.EquipmentRank(score);
                // Only the rank is limited to the known range. The score keeps its value, and the
                // log names the piece if the limit took effect.
                rank = Math.Clamp(found, (int)EquipRank.RANK_F, (int)EquipRank.RANK_Zplus);
                if (rank != found)
                    Engine.Log.Info($"規定ランク外の装備ですID：{id}");
            }
        }
    }
}
