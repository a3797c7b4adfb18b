/*
 * Puts into words what a mission asks for. GetMissionDetail returns the mission's own text if it
 * has one. Otherwise it names up to three typed parameters and sets them into the sentence of the
 * condition, after the count where that sentence has a place for it. GetParamTypeText finds the
 * name for a single type and value, through text ids, master rows or the stories. An item is the
 * exception: its name needs the category from another parameter, so GetMissionDetail joins the two
 * itself.
 */
using Vortan.Game.Equipment;

namespace Vortan.Game.Missions;

/// <summary>What the second to fourth parameter of a mission names.</summary>
public enum MissionParamType
{
    /// <summary>
    /// The type numbers of the mission data are cast straight to this enum, so the place of a
    /// member is its number: this one is 0, CHARACTER_ID is 4. New members belong at the end,
    /// because one put in between would shift the meaning of all that follow.
    /// </summary>
    GAME_MODE_ID,
    MISSION_SET_ID,
    ITEM_CATEGORY_ID,
    /// <summary>
    /// GetParamTypeText gives an empty text for this type, as an id alone doesn't tell the
    /// category.
    /// </summary>
    ITEM_ID,
    CHARACTER_ID,
    CHARACTER_ATTRIBUTE_ID,
    CHARACTER_RARITY_ID,
    EQUIP_RARITY_ID,
    STORY_MASTER_ID,
    CHARACTER_GROUP_ID,
    CHARACTER_BATTLESTYLE_ID,
    CHARACTER_TRIBE_ID,
    AVATAR_COSTUME_ID,
    AVATAR_ACCESSORY_ID,
    MEDAL_SHOP_ID,
    GASHA_SERIES_ID,
    TRAINING_ID,
    DISPATCH_ID,
    DISPATCH_CATEGORY_ID,
    DISPATCH_MISSION_ID,
    DISPATCH_PLACE_ID,
    ARTS_GROUP_ID,
    ARTS_TYPE_ID,
    CHARACTER_AILMENT,
    TEAM_AILMENT,
    CHARACTER_ELEMENT_ID,
    CHARACTER_CLASS_ID,
    EVENT_STORY_MASTER_ID,
    RANKER_CHALLENGE_SEASON_ID,
    BOSS_BATTLE_STORY_ID,
    EQUIP_RANK_ID,
    GOOD_POINT,
    EVENT_STORY_MODE,
    TOTAL_BATTLE_LEVEL,
    TOTAL_BATTLE_POINT,
    COND_LIMIT_BREAK,
    INVITE_EVENT,
}

/// <summary>What a mission asks for, in words: its own text, or a sentence made of its condition and its parameters.</summary>
public static class MissionFunction
{
    /// <summary>
    /// Values up to this one are shown as they are, higher ones as what exceeds it with a plus: 7
    /// gives "7", 8 gives "1+".
    /// </summary>
    private const int COND_LIMIT_MAX = 7;

    /// <summary>The sentences of these conditions have no place for a count.</summary>
    private static readonly HashSet<int> NoneTitleCountIdList = [2, 16, .. Enumerable.Range(20, 12), .. Enumerable.Range(41, 9), 76];

    public static string GetMissionDetail(World world, mission_master.Data mission)
    {
        // The value -1 means that the mission has no text of its own.
        if (mission.mission_detail_id != -1)
            return Words.Of(world, Kind.MISSION_DETAIL, mission.mission_detail_id);
        (MissionParamType Type, int Value)[] slots =
        [
            ((MissionParamType)mission.param2_type, mission.param2_value),
            ((MissionParamType)mission.param3_type, mission.param3_value),
            ((MissionParamType)mission.param4_type, mission.param4_value),
        ];
        // Both places are looked up before any naming, because the text in the category's slot
        // depends on the item's slot. Each is -1 when no slot has that type.
        var (item, category) = (
            Array.FindIndex(slots, static slot => slot.Type == MissionParamType.ITEM_ID),
            Array.FindIndex(slots, static slot => slot.Type == MissionParamType.ITEM_CATEGORY_ID)
        );
        // Each slot keeps its place and becomes an empty text instead of being removed, so that
        // later values still meet their places in the sentence. With the category first and the
        // item second, the result starts with the item's name, then an empty text. A negative type
        // with a valid value shows the bare number.
        var about = slots.Select(
            (slot, i) =>
                slot.Value < 0 || i == item ? ""
                : slot.Type < 0 ? $"{slot.Value}"
                : item >= 0 && i == category ? NameOf((ItemCategory.Type)slot.Value, slots[item].Value)
                : GetParamTypeText(world, slot.Type, slot.Value)
        );
        // Whether a condition is in the set shifts all places by one: the parameters start at
        // place 0 without a count and at 1 after it. The ranges in the set cover 20 to 31 and 41
        // to 49.
        object[] values = NoneTitleCountIdList.Contains(mission.mission_condition_id)
            ? [.. about]
            : [Numbers.Grouped(mission.param1_value), .. about];
        var condition = Master.mission_condition.GetData(mission.mission_condition_id);
        // A condition without a master row is looked up with text id -1.
        return Words.Of(world, Kind.MISSION_CONDITION, condition?.mission_condition_text_id ?? -1, values);
    }

    public static string GetParamTypeText(World world, MissionParamType type, int value)
    {
        var stories = StoryFunction.Mine;
        // A null id gives an empty text. That serves the lookups below: a missing row makes the
        // whole id null, even where an offset such as 10,000 is added to it.
        string Text(Kind kind, int? id, params object[] values) => id is { } known ? Words.Of(world, kind, known, values) : "";
        // The arms are tried from the top, so the guarded ones must stay above the arms that throw
        // for the same type. Arts types 0 to 3 become texts 2300 to 2303 and 100 becomes 2304;
        // ailments 0 to 4 become 2500 to 2504, and team ailments 0 to 3 become 2505 to 2508. Other
        // values of these three types throw. A story type whose stage isn't found falls through to
        // the last arm and gives an empty text.
        return type switch
        {
            MissionParamType.GAME_MODE_ID => "未対応",
            MissionParamType.MISSION_SET_ID => Text(Kind.MISSION_SET_NAME, value),
            MissionParamType.ITEM_CATEGORY_ID => Text(Kind.COM, Master.item_category.GetData((short)value)?.item_category_name_id + 10_000),
            MissionParamType.CHARACTER_ID => Words.Of(
                world,
                Texts.Mis.Both,
                Text(Kind.CHARACTER_NAME, Master.character_property_master.GetData(value)?.character_standard_name_id),
                Master.character_property_master.GetData(value)?.character_card_number ?? ""
            ),
            MissionParamType.CHARACTER_ATTRIBUTE_ID => Text(
                Kind.ELEMENT_NAME,
                Master.character_attribute_master.GetData(value)?.attribute_name_id + 15_000
            ),
            MissionParamType.CHARACTER_RARITY_ID => Text(Kind.ELEMENT_NAME, 12_000 + value),
            MissionParamType.EQUIP_RARITY_ID => EquipWords.Rarity(world, value),
            MissionParamType.STORY_MASTER_ID when stories.GetNumber(value) is { } stage => Words.Of(
                world,
                Texts.Mis.StageName,
                stage.partId,
                stage.chapterId,
                stage.episodeId,
                stories.GetDifficultyName(stage.difficulty)
            ),
            MissionParamType.EVENT_STORY_MASTER_ID when stories.GetNumber(value) is { } stage => Words.Of(
                world,
                Texts.Mis.EventStageName,
                stories.GetPartTitleName(stage),
                stories.GetEpisodeNumberName(stage),
                stories.GetDifficultyName(stage.difficulty)
            ),
            MissionParamType.BOSS_BATTLE_STORY_ID when stories.GetNumber(value) is { } stage => Words.Of(
                world,
                Texts.Mis.Both,
                stories.GetPartTitleName(stage),
                stories.GetDifficultyName(stage.difficulty)
            ),
            MissionParamType.CHARACTER_GROUP_ID => Text(Kind.CHARACTER_GROUPNAME, value),
            MissionParamType.CHARACTER_BATTLESTYLE_ID => Text(Kind.ELEMENT_NAME, 13_000 + value),
            MissionParamType.CHARACTER_TRIBE_ID => Text(Kind.ELEMENT_NAME, 20_000 + value),
            MissionParamType.AVATAR_COSTUME_ID => NameOf(ItemCategory.Type.AVATAR_COSTUME, value),
            MissionParamType.AVATAR_ACCESSORY_ID => NameOf(ItemCategory.Type.AVATAR_ACCESSORY, value),
            MissionParamType.GASHA_SERIES_ID => Text(Kind.GASHA_SERIES_NAME, Master.gasha_series.GetData(value)?.gasha_series_name_id),
            MissionParamType.TRAINING_ID => Text(
                Kind.TRAIN_SPOT_NAME,
                Master.training_master.data.Find(row => row.training_group_id == value)?.training_spot_name_id
            ),
            MissionParamType.DISPATCH_ID => NameOf(ItemCategory.Type.DISPATCH, value),
            MissionParamType.DISPATCH_CATEGORY_ID => Text(Kind.ADV_CATEGORY_NAME, value),
            MissionParamType.DISPATCH_MISSION_ID => Text(Kind.ADV_TYPE_NAME, value),
            MissionParamType.DISPATCH_PLACE_ID => Text(Kind.ADV_PLACE_NAME, Master.dispatch_place.GetData(value)?.place_name),
            MissionParamType.ARTS_GROUP_ID => Text(
                Kind.ARTS_NAME,
                Master.character_arts_spec_master.data.Find(row => row.arts_group_id == value)?.arts_name_id
            ),
            MissionParamType.ARTS_TYPE_ID when value is (>= 0 and <= 3) or 100 => Text(Kind.COM, value == 100 ? 2304 : 2300 + value),
            MissionParamType.ARTS_TYPE_ID => throw new InvalidDataException($"想定外のarts_type:{value}"),
            MissionParamType.CHARACTER_AILMENT when value is >= 0 and <= 4 => Text(Kind.COM, 2500 + value),
            MissionParamType.TEAM_AILMENT when value is >= 0 and <= 3 => Text(Kind.COM, 2505 + value),
            MissionParamType.CHARACTER_AILMENT or MissionParamType.TEAM_AILMENT => throw new InvalidDataException(
                $"想定外の状態異常:{value}"
            ),
            MissionParamType.CHARACTER_ELEMENT_ID => Text(
                Kind.ELEMENT_NAME,
                Master.character_element_master.GetData(value)?.element_name_id
            ),
            MissionParamType.CHARACTER_CLASS_ID => stories.GetClassName(value),
            MissionParamType.RANKER_CHALLENGE_SEASON_ID => Text(Kind.SEASON_NAME, value),
            MissionParamType.EQUIP_RANK_ID => EquipWords.Rank(world, value),
            MissionParamType.GOOD_POINT => Text(Kind.MISSION_CATEGORY_NAME, value),
            MissionParamType.EVENT_STORY_MODE or MissionParamType.TOTAL_BATTLE_LEVEL or MissionParamType.TOTAL_BATTLE_POINT => Text(
                Kind.MESSAGE_CATEGORY,
                value
            ),
            MissionParamType.COND_LIMIT_BREAK => value <= COND_LIMIT_MAX ? $"{value}" : $"{value - COND_LIMIT_MAX}+",
            MissionParamType.INVITE_EVENT => Text(Kind.MISSION_SET_NAME, Master.invite_event.GetData(value)?.special_mission_set_id),
            _ => "",
        };
    }

    /// <summary>
    /// An id is named only together with a category. The avatar and dispatch arms pass a fixed one,
    /// while GetMissionDetail passes the one found in the mission's category slot.
    /// </summary>
    private static string NameOf(ItemCategory.Type category, int id) => Things.GetItemName(category, id);
}
