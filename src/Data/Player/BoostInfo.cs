/*
 * Keeps which panels of a boost board are released, as one bit per panel in two 64-bit fields, and
 * compares a fighter's released panels with what its boards offer. A BoostInfo is built from a
 * server record, from full or usual progress, or as a copy, and its class number is turned into a
 * board id on the way. UnitInfo holds these boards in boost, where the position stands for the
 * class. The rows from ClassesOf link both sides: they give the board ids, the unlock levels and
 * the mark of the last class.
 */
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Rules.Master;

namespace Vortan.Data.Player;

public sealed partial class UserData
{
    public sealed partial class UserUnit
    {
        public sealed partial class UnitInfo
        {
            /// <summary>A boost board with the panels that the player has released.</summary>
            public sealed class BoostInfo
            {
                /// <summary>
                /// Panels per field. Panels 0 to 63 are in the low field and 64 to 127 in the high
                /// one, at the bit index % 64.
                /// </summary>
                public const int RELEASE_FLAG_LIMIT = 64;

                /// <summary>Panels from 61 on belong to the awakening.</summary>
                private const ulong NormalPanels = (1UL << 61) - 1;

                /// <summary>
                /// The id in boost_panel_master, not the class number, once a constructor or
                /// UpdateBoardId has looked it up.
                /// </summary>
                public int boardId;
                /// <summary>
                /// Bit i of the low field is panel i, bit i of the high field is panel 64 + i.
                /// </summary>
                public ulong releaseFlags_Low,
                    releaseFlags_Hight;

                public BoostInfo() { }

                /// <summary>
                /// The record's board number goes through the next constructor, which needs the
                /// character to find the board for it.
                /// </summary>
                public BoostInfo(Api.CharacterBoostInfo record, int charaId)
                    : this(record.BoostBoardId, charaId, (ulong)record.BoostFlag0, (ulong)record.BoostFlag1) { }

                public BoostInfo(int boardId, int charaId, ulong releaseFlags_Low, ulong releaseFlags_Hight) =>
                    (this.boardId, this.releaseFlags_Low, this.releaseFlags_Hight) = (
                        GetBoostMasterID(charaId, boardId),
                        releaseFlags_Low,
                        releaseFlags_Hight
                    );

                /// <summary>
                /// allBoostMax wins over basicBoostMax. The bits are set without asking which
                /// panels the board has, so the released count is 128 for all, 61 for basic and 0
                /// for neither.
                /// </summary>
                public BoostInfo(int boardId, int charaId, bool basicBoostMax, bool allBoostMax)
                    : this(
                        boardId,
                        charaId,
                        allBoostMax ? ulong.MaxValue
                            : basicBoostMax ? NormalPanels
                            : 0,
                        allBoostMax ? ulong.MaxValue : 0
                    ) { }

                /// <summary>
                /// Copies the board id as it is, without another lookup. The flags are plain
                /// numbers, so later changes to one board don't reach the other.
                /// </summary>
                public BoostInfo(BoostInfo info) =>
                    (boardId, releaseFlags_Low, releaseFlags_Hight) = (info.boardId, info.releaseFlags_Low, info.releaseFlags_Hight);

                /// <summary>What a fighter of this level has usually opened. The servers don't send the panels of other players' fighters.</summary>
                public static List<BoostInfo> Usual(int charaId, int level)
                {
                    // Added to the unlock condition before the shift, as + binds tighter than <<.
                    // Condition 30 gives (2 << 40) - 1, panels 0 to 40. The last board's -1 gives
                    // (2 << 9) - 2, panels 1 to 9 without the core at 0. Conditions up to 50 stay
                    // below the awakening's panels.
                    const int MoreThanNeeded = 10;
                    // Stops at the first board whose unlock level is not exceeded, so the rows
                    // must come in rising order. A board with unlock level 1000 is included from
                    // level 1001.
                    List<BoostInfo> boards =
                    [
                        .. ClassesOf(charaId)
                            .TakeWhile(row => level > row.base_unlock_level)
                            .Select(row => new BoostInfo(
                                row.character_class_id,
                                charaId,
                                // The core of the last board leads nowhere.
                                (2UL << row.base_unlock_condition + MoreThanNeeded) - (row.base_unlock_condition < 0 ? 2UL : 1UL),
                                0
                            )),
                    ];
                    // A fighter always gets at least one board: that of class 1 with nothing
                    // released.
                    return boards.Count > 0 ? boards : [new(1, charaId, 0, 0)];
                }

                /// <summary>To which level the last of a character's boards can lead.</summary>
                public static int HighestLevel(int charaId) =>
                    ClassesOf(charaId) is [.., var last] ? Math.Max(1, (int)last.boost_status1_param) : 1;

                /// <summary>
                /// The high field is the upper half, so panel i is bit i of the whole number.
                /// </summary>
                public UInt128 Released => new(releaseFlags_Hight, releaseFlags_Low);

                /// <summary>
                /// Panel 70 is bit 6 of the high field. The index must be from 0 to 127, as the
                /// remainder would bring 128 to the same bit as 64.
                /// </summary>
                public bool IsReleased(int index) =>
                    ((index < RELEASE_FLAG_LIMIT ? releaseFlags_Low : releaseFlags_Hight) >> (index % RELEASE_FLAG_LIMIT) & 1) != 0;

                /// <summary>
                /// Setting a bit twice changes nothing, so a panel may be released again without
                /// upsetting the counts.
                /// </summary>
                public void AddReleaseFlag(int index)
                {
                    var flag = 1UL << (index % RELEASE_FLAG_LIMIT);
                    if (index < RELEASE_FLAG_LIMIT)
                        releaseFlags_Low |= flag;
                    else
                        releaseFlags_Hight |= flag;
                }

                public void AddReleaseFlag(IEnumerable<int> indexes)
                {
                    foreach (var index in indexes)
                        AddReleaseFlag(index);
                }

                /// <summary>
                /// Clears just this panel's bit; a panel that was not released stays so.
                /// </summary>
                public void RemoveReleaseFlag(int index)
                {
                    var flag = 1UL << (index % RELEASE_FLAG_LIMIT);
                    if (index < RELEASE_FLAG_LIMIT)
                        releaseFlags_Low &= ~flag;
                    else
                        releaseFlags_Hight &= ~flag;
                }

                public int GetReleaseFlagCount() => BitOperations.PopCount(releaseFlags_Low) + BitOperations.PopCount(releaseFlags_Hight);

                /// <summary>
                /// The out value counts panels 0 to 60, the result counts all. Their difference is
                /// the number of released awakening panels.
                /// </summary>
                public int GetReleaseFlagCount(out int normalPanelReleaseCount)
                {
                    normalPanelReleaseCount = BitOperations.PopCount(releaseFlags_Low & NormalPanels);
                    return GetReleaseFlagCount();
                }

                /// <summary>Takes back the panels of the awakening.</summary>
                /// <returns>There were some.</returns>
                public bool RemovePlentyFlag()
                {
                    // Bits are only cleared below, so a changed count is proof that some panel was
                    // taken back.
                    var before = GetReleaseFlagCount();
                    releaseFlags_Low &= NormalPanels;
                    releaseFlags_Hight = 0;
                    return GetReleaseFlagCount() != before;
                }

                /// <summary>
                /// Looks up the stored number as if it were a class; one that matches no class of
                /// the character stays unchanged.
                /// </summary>
                public void UpdateBoardId(int charaId) => boardId = GetBoostMasterID(charaId, boardId);

                /// <summary>The board of a character's class. A number that is no class stays as it is.</summary>
                public static int GetBoostMasterID(int CharaId, int classId) =>
                    ClassesOf(CharaId).FirstOrDefault(row => row.character_class_id == classId)?.boost_panel_master_id ?? classId;
            }

            /// <summary>The highest board reached, without the panels of the awakening.</summary>
            public BoardPlan? HighestBoard => BoardPlan.Of(Here.Master, id, boost.Count, boost[^1].Released, isAwakened: false);

            public int totalBoostReleaseCount => boost.Sum(static board => board.GetReleaseFlagCount());
            /// <summary>
            /// At least, not exactly: boards built with all flags set count 128 each, more than
            /// their tables may hold.
            /// </summary>
            public bool isBoostMax => totalBoostReleaseCount >= totalBoostMaxCount(isAll: true);

            public void UpdateBoost()
            {
                foreach (var board in boost)
                    board.UpdateBoardId(id);
            }

            /// <summary>The panels that can be released on the boards reached so far, or on all boards.</summary>
            public int totalBoostMaxCount(bool isAll)
            {
                var master = Here.Master;
                var classes = ClassesOf(id);
                // A missing spec or table ends in an empty list, and then no class-up panel is
                // subtracted below.
                var parameters =
                    master
                        .boost_param_master.GetData(OriginalMasterCharacter.Get_character_spec_master(id)?.boost_param_master_id ?? -1)
                        ?.table
                    ?? [];
                // Both must hold, the character's awakening and the rank for it. Otherwise panels
                // with show_condition 1 are left out of the sum.
                var isAwakening = PlentyFunction.IsPlentySettingChara(id) && PlentyFunction.IsAvailablePlentyRank(this);
                var sum = 0;
                // Without isAll the loop covers the boards in boost, so these must be in class
                // order from 1 without gaps. With isAll it runs to the highest class number, or
                // not at all when there are no classes.
                for (
                    var classId = 1;
                    classId <= (isAll ? classes.Max(static row => (int?)row.character_class_id) ?? 0 : boost.Count);
                    classId++
                )
                {
                    var row = classes.FirstOrDefault(row => row.character_class_id == classId);
                    var board = isAll ? row?.boost_panel_master_id ?? -1 : boost[classId - 1].boardId;
                    // A board without a table adds nothing.
                    sum += master.boost_panel_master.GetData(board)?.table.Count(panel => isAwakening || panel.show_condition != 1) ?? 0;
                    // The last class has a panel for a next step that doesn't exist.
                    if (
                        row?.base_unlock_condition == -1
                        && parameters.Exists(panel =>
                            panel.character_class_id == classId && panel.boost_status1_id == (int)BoostFunction.ParamType.Classup
                        )
                    )
                        sum--;
                }
                // For example, boards of 30 and 40 panels, the second being the last class with a
                // class-up panel, give 30 + 39 = 69.
                return sum;
            }

            /// <summary>
            /// Callers rely on the order of the rows: Usual stops at the first board out of reach,
            /// and HighestLevel reads the last row.
            /// </summary>
            private static IReadOnlyList<boost_class_up_master.Table> ClassesOf(int charaId) => Levels.BoardsOf(Here.Master, charaId);
        }
    }
}
