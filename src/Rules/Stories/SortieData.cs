/*
 * Judges a party against the entry conditions of a stage or co-op level, and works out which
 * members those conditions leave over. The GetSortieData overloads turn table columns into slots,
 * GetSortieOrData judges each slot into lines of text plus the ids that meet it, and slots of one
 * kind become a group. The constructor of SortieData then weighs the groups against each other and
 * can turn their lines back to unmet. Its properties are worked out from lines and ids at each
 * read, so a changed line shows at once, while the ids stay as first judged.
 */
using Vortan.Rules.Master;
using Kind = Vortan.Rules.Master.LanguageMasterData.Kind;

namespace Vortan.Rules.Stories;

public sealed partial class StoryFunction
{
    /// <summary>
    /// Who may come along: all groups have to be met, of a group one slot, and of a slot every line. Without a party to judge, all
    /// lines count as met.
    /// </summary>
    public sealed class SortieData
    {
        /// <summary>One line that the player reads.</summary>
        public sealed class Param(string sortieText, bool isClear)
        {
            public string SortieText { get; } = sortieText;
            /// <summary>
            /// Can change after the line was judged: a met group lifts its failed alternatives, and
            /// the constructor of SortieData can fail lines that were met alone.
            /// </summary>
            public bool IsClear { get; private set; } = isClear;

            public void SetIsClear(bool isClear) => IsClear = isClear;
        }

        public sealed class Group(int sortieId, IReadOnlyList<Group.Or> orList, string title)
        {
            /// <summary>
            /// One slot. Its id is the number of a SortieCondition and equals that of its group,
            /// because groups are gathered by that number.
            /// </summary>
            public sealed class Or(int sortieId, IReadOnlyList<Param> paramList, params int[][] needed)
            {
                public int SortieId { get; } = sortieId;
                public IReadOnlyList<Param> ParamList { get; } = paramList;

                /// <summary>The members who meet the slot's condition, in lists of which it asks for one each.</summary>
                public IReadOnlyList<int[]> Needed { get; } = needed;
                /// <summary>
                /// All lists of Needed in one, each id once and in order of first appearance.
                /// [[10], [20]] becomes [10, 20], and AddFirst relies on that order.
                /// </summary>
                public IReadOnlyList<int> ForceCharaList { get; } = [.. needed.SelectMany(static list => list).Distinct()];
                /// <summary>
                /// A slot without lines counts as met, since nothing in it can fail. That is how
                /// kinds beyond the known ones pass.
                /// </summary>
                public bool IsClear => ParamList.All(static line => line.IsClear);
            }

            public int SortieId { get; } = sortieId;
            public IReadOnlyList<Or> OrList { get; } = orList;
            public bool IsClear => OrList.Any(static slot => slot.IsClear);

            public string GetSortieTitleText() => title;

            /// <summary>
            /// Writes to the lines alone; the states of slot and group follow because they are
            /// computed from them. A slot without lines stays met whatever is passed.
            /// </summary>
            internal void Mark(bool isClear)
            {
                foreach (var line in OrList.SelectMany(static slot => slot.ParamList))
                    line.SetIsClear(isClear);
            }
        }

        internal SortieData(Param? partyLimit, Param? battleLimit, IReadOnlyList<Group> groups, bool isSelectParty)
        {
            // These four have to be set before IsClear is read below, because its getter works on
            // them.
            SortiePartyLimitData = partyLimit;
            SortieBattleLimitData = battleLimit;
            GroupList = groups;
            this.isSelectParty = isSelectParty;
            // Each group is met, but no member meets them all.
            var isNobodyLeft = !IsClear && partyLimit is not { IsClear: false } && groups.All(static group => group.IsClear);
            if (!isNobodyLeft)
                return;
            // Example: one group admits only holders of a tag, which member 1 has, and the next
            // lets character 1 only help, which member 2 satisfies. Both groups are met, but [1]
            // and [2] share nobody, so every line turns to unmet and the player sees why the party
            // is refused.
            foreach (var group in groups)
                group.Mark(isClear: false);
        }

        /// <summary>
        /// True when a party was handed in, even an empty one.
        /// </summary>
        private readonly bool isSelectParty;

        public Param? SortiePartyLimitData { get; }
        public Param? SortieBattleLimitData { get; }
        public IReadOnlyList<Group> GroupList { get; }
        public bool IsEmpty => SortiePartyLimitData == null && SortieBattleLimitData == null && GroupList.Count == 0;

        /// <summary>Whether other members can join the required ones.</summary>
        public bool IsOtherFree =>
            !GroupList.Any(static group =>
                (SortieCondition)group.SortieId
                    is SortieCondition.OnlyWithTags
                        or SortieCondition.OnlyWithoutCharacters
                        or SortieCondition.OnlyWithoutTags
            );

        public bool IsClear
        {
            get
            {
                // Leaving early matters here: without a party no slot has ids, so the last check
                // would refuse each stage that limits who can join, and the constructor would mark
                // its lines as unmet.
                if (!isSelectParty)
                    return true;
                if (SortiePartyLimitData is { IsClear: false } || SortieBattleLimitData is { IsClear: false })
                    return false;
                if (GroupList.Any(static group => !group.IsClear))
                    return false;
                // Where others can't join, met groups are not enough: somebody must remain in the
                // first list, which holds those left after the groups were combined.
                return IsOtherFree || ForceCharaList is not [var first, ..] || first.Length > 0;
            }
        }

        /// <summary>Up to three lists of fighters, of each of which one must join.</summary>
        public IReadOnlyList<int[]> ForceCharaList
        {
            get
            {
                // Without groups there are no lists at all. Otherwise the result has three, and
                // any of them may be empty.
                if (GroupList.Count == 0)
                    return [];
                List<int>[] lists =
                [
                    [],
                    [],
                    [],
                ];
                // The first group alone can fill the second and third list; later groups change
                // only the first.
                AddFirst(GroupList[0], lists);
                foreach (var group in GroupList.Skip(1))
                {
                    // Not this group: the second one also decides for the third.
                    if (!IsForcing(GroupList[1]))
                        continue;
                    // Slots are alternatives, so the ids of all slots in the group are pooled
                    // before they meet the first list.
                    var forced = group.OrList.SelectMany(static slot => slot.ForceCharaList).Distinct().ToList();
                    // If the first group forces somebody, the lists are cut: [1, 2] with [2, 3]
                    // leaves [2]. If it doesn't, its list is empty and cutting would lose
                    // everyone, so ids are added instead.
                    lists[0] = IsForcing(GroupList[0]) ? forced.FindAll(lists[0].Contains) : [.. lists[0].Union(forced)];
                }
                return Array.ConvertAll(lists, static list => list.ToArray());
            }
        }

        private static void AddFirst(Group group, List<int>[] lists)
        {
            // With several slots of forbidden tags, only a member found in the list of each slot
            // remains. Lists [1, 2] and [2, 3] give [2], whereas the loop below would pool them to
            // [1, 2, 3].
            if ((SortieCondition)group.SortieId == SortieCondition.OnlyWithoutTags && group.OrList.Count >= 2)
            {
                lists[0] = [.. group.OrList[^1].ForceCharaList.Where(id => group.OrList.All(slot => slot.ForceCharaList.Contains(id)))];
                return;
            }
            foreach (var slot in group.OrList)
                for (var i = 0; i < slot.ForceCharaList.Count; i++)
                {
                    // Required characters are spread by their place in the slot, and from the
                    // third on they share the last list: 10, 20, 30, 40 become [10], [20], [30,
                    // 40]. A second slot with 11 adds it to the first list as an alternative to
                    // 10. Other kinds use the first list only.
                    var list =
                        (SortieCondition)slot.SortieId == SortieCondition.Characters ? lists[Math.Min(i, lists.Length - 1)] : lists[0];
                    if (!list.Contains(slot.ForceCharaList[i]))
                        list.Add(slot.ForceCharaList[i]);
                }
        }

        /// <summary>What an automatic team needs in the ring: one fighter of each list.</summary>
        public IReadOnlyList<int[]> Needed =>
            [
                .. GroupList.SelectMany<Group, int[]>(static group =>
                    (SortieCondition)group.SortieId switch
                    {
                        SortieCondition.Characters => group.OrList.SelectMany(static slot => slot.Needed),
                        SortieCondition.OneWithTags or SortieCondition.CharacterGroups => NeededBy(group),
                        _ => [],
                    }
                ),
            ];

        /// <summary>Slots with a single value are alternatives. Those with several have to be met.</summary>
        private static IEnumerable<int[]> NeededBy(Group group)
        {
            // Example: slots with tags A, B and C+D give one list of the members who hold both C
            // and D, then one list of those who hold A or B. Slots without values fall among the
            // others but add no list.
            var single = group.OrList.Where(static slot => slot.ParamList.Count == 1).ToArray();
            foreach (var needed in group.OrList.Except(single).SelectMany(static slot => slot.Needed))
                yield return needed;
            // The pooled list is returned even when it is empty, which tells the caller that
            // nobody in the party fits any of the single slots.
            if (single.Length > 0)
                yield return [.. single.SelectMany(static slot => slot.ForceCharaList).Distinct()];
        }

        /// <summary>The only members who can enter the ring; null where everyone can.</summary>
        public IReadOnlySet<int>? Admitted =>
            IsOtherFree
                ? null
                : GroupList
                    .SelectMany<Group, IEnumerable<int>>(static group =>
                        (SortieCondition)group.SortieId switch
                        {
                            SortieCondition.OnlyWithTags => [Members(group)],
                            SortieCondition.OnlyWithoutCharacters or SortieCondition.OnlyWithoutTags => group.OrList.Select(static slot =>
                                slot.ForceCharaList
                            ),
                            _ => [],
                        }
                    )
                    .Aggregate(static (all, some) => all.Intersect(some))
                    .ToHashSet();

        /// <summary>A member may not take part, by level, tag or name, whatever the rest of the party is.</summary>
        public bool BarsSomebody =>
            GroupList.Any(static group =>
                !group.IsClear
                && (SortieCondition)group.SortieId
                    is <= SortieCondition.AllWithTags
                        or SortieCondition.NotCharacters
                        or SortieCondition.NoneWithTags
            );

        /// <summary>
        /// Pooled, not intersected: a member who fits one slot of the group is enough of a match.
        /// </summary>
        private static IEnumerable<int> Members(Group group) => group.OrList.SelectMany(static slot => slot.ForceCharaList).Distinct();

        /// <summary>
        /// The same kinds for which Forced in GetSortieOrData can name members. Both lists have to
        /// change together, or ForceCharaList would cut by ids that were never collected.
        /// </summary>
        private static bool IsForcing(Group group) =>
            (SortieCondition)group.SortieId
                is SortieCondition.OneWithTags
                    or SortieCondition.Characters
                    or SortieCondition.CharacterGroups
                    or SortieCondition.OnlyWithTags
                    or SortieCondition.OnlyWithoutCharacters
                    or SortieCondition.OnlyWithoutTags;
    }

    /// <summary>One condition of a stage, as its tables hold it.</summary>
    public readonly record struct SortieSlot(int Kind, int[] Columns)
    {
        /// <summary>
        /// Negative columns are unused places and are dropped, so positions here can differ from
        /// those in Columns.
        /// </summary>
        public int[] Params => Array.FindAll(Columns, static param => param >= 0);
        /// <summary>
        /// Read by position and without the filter of Params, as a level range needs its lower and
        /// upper bound in fixed places. Columns must hold at least two entries for that.
        /// </summary>
        public int Param1 => Columns[0];
        public int Param2 => Columns[1];

        /// <summary>
        /// Pairs the two arrays by position and stops at the end of the shorter one.
        /// </summary>
        public static SortieSlot[] Of(int[] kinds, int[][] parameters) =>
            [.. kinds.Zip(parameters, static (kind, own) => new SortieSlot(kind, own))];
    }

    /// <summary>
    /// The first number is where the tags for awakenings start. The second is the highest party
    /// limit that counts as one.
    /// </summary>
    private const int FirstAwakeningTag = 16000,
        MostPartyLimit = 5;

    /// <param name="party">The members to judge, in their order; nothing to read the conditions only.</param>
    /// <param name="isStrict">
    /// For automatic teams, which leave out holders of any forbidden tag. A stage only refuses those who hold all tags of a slot.
    /// </param>
    public SortieData? GetSortieData(int storyId, IReadOnlyList<StoryFighter>? party = null, bool isStrict = false)
    {
        // Null means that the stage is unknown. A stage without conditions still gives a result,
        // whose IsEmpty is true.
        if (StageRow(storyId) is not { } stage)
            return null;
        var slots = SortieSlot.Of(stage.story_sorties_id, stage.story_sorties_params);
        return GetSortieData(slots, stage.party_entry_person_limit, stage.battle_entry_person_limit, party, GuestsOf(stage), isStrict);
    }

    /// <summary>
    /// Counts the filled places of the allied party. Without such a party the count is 0.
    /// </summary>
    private int GuestsOf(story_master.Data stage) =>
        Master.story_party.GetData(stage.ally_story_party_id)?.story_party_story_characters_id.Count(static id => id >= 0) ?? 0;

    /// <summary>
    /// A co-op level brings only slots. None for both limits leaves out their lines, and without a
    /// battle limit the number of guests has no effect.
    /// </summary>
    public SortieData? GetDopSortieData(int dop_id, IReadOnlyList<StoryFighter> party, bool isStrict = false) =>
        dop_id < 0 || Master.coop_level.GetData(dop_id) is not { } level
            ? null
            : GetSortieData(SortieSlot.Of(level.coop_sorties_id, level.coop_sorties_params), None, None, party, 0, isStrict);

    /// <summary>
    /// Needs at least two slots, as the second is read to decide on merging; unused ones have a
    /// negative kind.
    /// </summary>
    public SortieData GetSortieData(
        SortieSlot[] slots,
        int partyLimit,
        int battleLimit,
        IReadOnlyList<StoryFighter>? party,
        int npcNum,
        bool isStrict = false
    )
    {
        // Tags are gathered once for each member here, because several slots may ask for them.
        // Null stays null and means that only the texts are wanted.
        var members = party?.Select(member => new Member(member, TagsOf(member))).ToArray();
        const int tags = (int)SortieCondition.AllWithTags;
        var tagSlots = Array.FindAll(slots, static slot => slot.Kind == tags);
        // Each member must fit a slot of its own.
        var isMerged = slots[1].Kind == tags && tagSlots.Length > 1;
        // Several slots of this kind are judged as one: each member has to carry all tags of some
        // slot, and two members may use the same one. With slots A and B, a holder of A beside a
        // holder of B passes, though neither slot alone fits the whole party.
        var isMixed = isMerged && (members == null || Array.TrueForAll(members, member => Array.Exists(tagSlots, member.Carries)));
        var judged = slots
            .Where(static slot => slot.Kind >= 0)
            .Select(slot =>
                isMerged && slot.Kind == tags
                    ? new SortieData.Group.Or(tags, Lines(slot, _ => isMixed))
                    : GetSortieOrData(slot, members, isStrict)
            )
            .ToList();

        var groups = new List<SortieData.Group>();
        // Groups keep the order in which their kinds first appear among the slots. ForceCharaList
        // depends on it, since its first two groups decide how ids are combined.
        foreach (var kind in judged.GroupBy(static slot => slot.SortieId))
        {
            var group = new SortieData.Group(kind.Key, [.. kind], TitleOf(kind.Key));
            // One met slot suffices, so the lines of failed alternatives are shown as met too.
            // This has to come before the constructor below, which may take it back for all
            // groups.
            if (group.IsClear)
                group.Mark(isClear: true);
            groups.Add(group);
        }
        return new SortieData(
            GetSortiePartyLimitData(partyLimit, members?.Length),
            GetSortieBattleLimitData(battleLimit, npcNum),
            groups,
            party != null
        );
    }

    /// <summary>
    /// The order of the cases matters: the range near the end takes the kinds left over by those
    /// above it, which are the ones about tags. Only a level range uses the second parameter.
    /// </summary>
    public string GetSortieConditionName(int sortieId, int sortieParam, int sortieParam2 = None) =>
        (SortieCondition)sortieId switch
        {
            SortieCondition.LevelOrMore => Word(Texts.Str.LevelOrMore, sortieParam),
            SortieCondition.LevelOrLess => Word(Texts.Str.LevelOrLess, sortieParam),
            SortieCondition.LevelBetween => Word(Texts.Str.LevelBetween, sortieParam, sortieParam2),
            SortieCondition.Characters or SortieCondition.NotCharacters or SortieCondition.OnlyWithoutCharacters => NameOf(sortieParam),
            SortieCondition.CharacterGroups => Word(Kind.CHARACTER_GROUPNAME, sortieParam),
            <= SortieCondition.OnlyWithoutTags => Word(Kind.ELEMENT_NAME, sortieParam),
            _ => "",
        };

    /// <summary>
    /// A fighter with the tags already looked up, so that judging a slot needs no further table
    /// reads for them.
    /// </summary>
    private readonly record struct Member(StoryFighter Fighter, HashSet<int> Tags)
    {
        public int Id => Fighter.CharacterId;

        /// <summary>
        /// All tags of the slot are required. A fighter without tags carries nothing, not even a
        /// slot that lists no values.
        /// </summary>
        public bool Carries(SortieSlot slot) => Tags.Count > 0 && Array.TrueForAll(slot.Params, Tags.Contains);

        /// <summary>Of a fighter without tags nothing can be said.</summary>
        public bool Lacks(SortieSlot slot, bool isStrict) => Tags.Count > 0 && !(isStrict ? slot.Params.Any(Tags.Contains) : Carries(slot));
    }

    private SortieData.Group.Or GetSortieOrData(SortieSlot slot, Member[]? members, bool isStrict)
    {
        var kind = (SortieCondition)slot.Kind;
        // An unknown kind gives a slot without lines, which counts as met and so never blocks a
        // party.
        if (kind > SortieCondition.OnlyWithoutTags)
            return new(slot.Kind, []);
        if (kind <= SortieCondition.LevelBetween)
        {
            // Levels give a single line for the slot, because both bounds of a range belong in one
            // text. Other kinds get a line for each value.
            var text = GetSortieConditionName(slot.Kind, slot.Param1, slot.Param2);
            // Everyone in the party has to satisfy the level, so an empty party passes.
            return new(slot.Kind, [new SortieData.Param(text, members == null || Array.TrueForAll(members, HasLevel))]);
        }
        if (members == null)
            return new(slot.Kind, Lines(slot, static _ => true));

        // Tag conditions judge the slot as a whole, so its lines share one state; characters and
        // groups are judged line by line. If 10 and 20 may only help, a party of 10 alone fails
        // the line of 10, while 10 with 30 meets both lines.
        var lines = Lines(
            slot,
            param =>
                kind switch
                {
                    SortieCondition.AllWithTags => Array.TrueForAll(members, member => member.Carries(slot)),
                    SortieCondition.OneWithTags or SortieCondition.OnlyWithTags => Array.Exists(members, member => member.Carries(slot)),
                    SortieCondition.Characters => Array.Exists(members, member => member.Id == param),
                    SortieCondition.CharacterGroups => Array.Exists(members, member => GroupOf(member.Id) == param),
                    SortieCondition.NotCharacters => !Array.Exists(members, member => member.Id == param),
                    SortieCondition.NoneWithTags => Array.TrueForAll(members, member => member.Lacks(slot, isStrict)),
                    SortieCondition.OnlyWithoutCharacters => !Array.Exists(members, member => member.Id == param)
                        || Array.Exists(members, IsOther),
                    _ => Array.Exists(members, member => member.Lacks(slot, isStrict)),
                }
        );
        // Forced reads the finished lines, so it can run only after they are judged.
        return new(slot.Kind, lines, Forced());

        bool HasLevel(Member member) =>
            kind switch
            {
                SortieCondition.LevelOrMore => member.Fighter.Level >= slot.Param1,
                SortieCondition.LevelOrLess => member.Fighter.Level <= slot.Param1,
                _ => member.Fighter.Level >= slot.Param1 && member.Fighter.Level <= slot.Param2,
            };

        bool IsOther(Member member) => !slot.Params.Contains(member.Id);

        int[][] Forced()
        {
            // Required characters and groups name members only when the whole slot is met. With 10
            // and 20 required and 20 missing, no list comes out; with both there, it is [10] and
            // [20]. The case for characters who may only help stands before the check for no
            // lines, so that an empty slot admits the whole party.
            var isMet = lines.TrueForAll(static line => line.IsClear);
            return kind switch
            {
                SortieCondition.OnlyWithoutCharacters => [Ids(IsOther)],
                _ when lines.Count == 0 => [],
                SortieCondition.OneWithTags or SortieCondition.OnlyWithTags => [Ids(member => member.Carries(slot))],
                SortieCondition.Characters when isMet => [.. slot.Params.Select(static id => new[] { id })],
                SortieCondition.CharacterGroups when isMet => [.. slot.Params.Select(group => Ids(member => GroupOf(member.Id) == group))],
                SortieCondition.OnlyWithoutTags => [Ids(member => member.Lacks(slot, isStrict))],
                _ => [],
            };
        }

        // Keeps the order of the party. It runs only past the return for a missing party, so
        // members is set here.
        int[] Ids(Func<Member, bool> isWanted) => [.. members.Where(isWanted).Select(static member => member.Id)];
    }

    /// <summary>
    /// Each value is judged once, when the line is made.
    /// </summary>
    private List<SortieData.Param> Lines(SortieSlot slot, Func<int, bool> isClear) =>
        [.. slot.Params.Select(param => new SortieData.Param(GetSortieConditionName(slot.Kind, param), isClear(param)))];

    /// <summary>
    /// Limits from 0 to 5 count and others mean no line. Four members against a limit of 3 leave
    /// the line unmet, and SortieData then refuses the party.
    /// </summary>
    private SortieData.Param? GetSortiePartyLimitData(int limit, int? members) =>
        limit is < 0 or > MostPartyLimit ? null : new(Word(Texts.Str.UpToFighters, limit), members == null || members <= limit);

    /// <summary>
    /// Information only, as the line is met from the start. Guests take up places: a limit of 3
    /// with one guest is shown as 2 from the party.
    /// </summary>
    private SortieData.Param? GetSortieBattleLimitData(int limit, int guests) =>
        limit < 0 ? null : new(limit == 0 ? Word(Texts.Str.OnlyGuests) : Word(Texts.Str.FromParty, limit - guests), isClear: true);

    private string TitleOf(int kind) =>
        (SortieCondition)kind switch
        {
            >= SortieCondition.LevelOrMore and <= SortieCondition.AllWithTags => Word(Texts.Str.EveryFighter),
            SortieCondition.OneWithTags or SortieCondition.Characters => Word(Texts.Str.MustJoin),
            SortieCondition.CharacterGroups => Word(Texts.Str.OneMustJoin),
            SortieCondition.OnlyWithTags => Word(Texts.Str.CanJoin),
            SortieCondition.NotCharacters or SortieCondition.NoneWithTags => Word(Texts.Str.CantJoin),
            SortieCondition.OnlyWithoutCharacters or SortieCondition.OnlyWithoutTags => Word(Texts.Str.CanOnlyHelp),
            _ => "",
        };

    private string NameOf(int character) =>
        Master.character_property_master.GetData(character) is { } row
            ? Word(
                Texts.Str.ThreeTogether,
                Word(Kind.CHARACTER_STATNAME, row.character_status_name_id),
                Word(Kind.CHARACTER_NAME, character),
                row.character_card_number
            )
            : "";

    /// <summary>
    /// Null for an unknown character, which equals no group number, so such a member never meets a
    /// group condition.
    /// </summary>
    private int? GroupOf(int character) => Master.character_property_master.GetData(character)?.character_group_id;

    /// <summary>A fighter's tags, and one more for each awakening.</summary>
    private HashSet<int> TagsOf(StoryFighter fighter)
    {
        var rows = Master.character_element_correlation_master.Rows(static row => row.character_id, fighter.CharacterId);
        // Only rows with form 0 count as the fighter's own tags. Awakening 2 adds 16000 and 16001,
        // and 0 adds none, so a condition can ask for an awakening like for any other tag.
        return
        [
            .. rows.Where(static row => row.form_id == 0).Select(static row => row.element_id),
            .. Enumerable.Range(FirstAwakeningTag, fighter.Awakening),
        ];
    }
}
