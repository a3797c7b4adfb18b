/*
 * Puts the missions a crew shares into words, and shows one of them with its progress, its prizes
 * and a way to where it is done. A GuildMissionInfo carries the state, while GoalOf finds the
 * master row with the target and the parameters that the rest works from. TextOf builds the
 * sentence from ParamsOf and About. The dialog needs Setting before Show, and its go button closes
 * it with Go, which jumps by the same parameters.
 */
using Vortan.Api;
using Vortan.Game.Items;
using Vortan.Game.Missions;

namespace Vortan.Game.Crews;

/// <summary>The words of what a crew works for together.</summary>
internal static class CargoMissions
{
    /// <summary>
    /// Null when the master data has no such mission. IsOver then counts it as over, TextOf gives
    /// an empty text, and the dialog neither fills itself nor jumps.
    /// </summary>
    public static guild_mission.Data? GoalOf(GuildMissionInfo mission) =>
        Master.guild_mission.data.Find(row => row.mission_id == mission.MissionId);

    /// <summary>
    /// Open is a mission status: while it holds, IsOver is false even when the count has reached
    /// the target. Sentences is how many texts a condition takes. The last two are kinds of
    /// stories, as found in the first parameter without a type.
    /// </summary>
    private const int Open = 0,
        Sentences = 2,
        MainStory = 0,
        EventStory = 2;

    /// <summary>Reached and paid, or waiting to be paid.</summary>
    public static bool IsOver(GuildMissionInfo mission) =>
        GoalOf(mission) is not { } goal || mission.MissionStatus != Open && mission.MissionCurrentCount >= goal.param1_value;

    public static string TextOf(World world, GuildMissionInfo mission)
    {
        if (GoalOf(mission) is not { } goal)
            return "";
        // A mission with its own detail text uses that. Only -1 leads on to the sentence built
        // from parameters.
        if (goal.mission_detail_id != -1)
            return Words.Of(world, Kind.MISSION_DETAIL, goal.mission_detail_id);
        // About can give fewer than two texts, or none. The two empty ones behind make sure that
        // about[0] and about[1] exist: a single text becomes that text and two empty ones.
        var about = About(world, ParamsOf(goal)).Take(Sentences).Concat(["", ""]).ToArray();
        return Words.Of(
            world,
            Kind.MISSION_CONDITION,
            goal.mission_condition_text_id,
            Numbers.Grouped(goal.param1_value),
            about[0],
            about[1]
        );
    }

    /// <summary>
    /// The first parameter is missing because it is the target count. Go takes the first three of
    /// these by position, so their order must stay.
    /// </summary>
    public static (MissionParamType Type, int Value)[] ParamsOf(guild_mission.Data goal) =>
        [
            ((MissionParamType)goal.param2_type, goal.param2_value),
            ((MissionParamType)goal.param3_type, goal.param3_value),
            ((MissionParamType)goal.param4_type, goal.param4_value),
            ((MissionParamType)goal.param5_type, goal.param5_value),
            ((MissionParamType)goal.param6_type, goal.param6_value),
        ];

    /// <summary>What the parameters name. Those without a type are a kind of stories, and then a story.</summary>
    private static IEnumerable<string> About(World world, (MissionParamType Type, int Value)[] parameters)
    {
        // An item's name needs its category too, wherever the two stand. The text is given at the
        // category's place and the item is passed over, so an item without a category gives no
        // text.
        var item = Array.FindIndex(parameters, static one => one.Type == MissionParamType.ITEM_ID);
        var category = Array.FindIndex(parameters, static one => one.Type == MissionParamType.ITEM_CATEGORY_ID);
        // The first value without a type is only remembered here, and later ones are read by it.
        // Values 0 and then 3 give part 3 of the main story, while 2 and then 5 give the name of
        // story group 5. A negative value is skipped before that.
        var stories = -1;
        foreach (var (i, (type, value)) in parameters.Index())
            if (value < 0 || i == item)
                continue;
            else if (type < 0 && stories < 0)
                stories = value;
            else if (type < 0)
                yield return stories switch
                {
                    MainStory => Words.Of(world, Texts.Str.PartN, value),
                    EventStory => Words.Of(world, Kind.STORY_GROUP_NAME, value),
                    _ => "",
                };
            else if (i == category && item >= 0)
                yield return Things.GetItemName((ItemCategory.Type)value, parameters[item].Value);
            else
                yield return MissionFunction.GetParamTypeText(world, type, value);
    }
}

/// <summary>One of them: how far all are, what it gives, and where to go for it.</summary>
public sealed class CargoMissionDetailDialog(BoxFrame frame) : BoxDialog(frame)
{
    private GuildMissionInfo? mission;
    private List<ItemParamData> prizes = [];

    public required Text words { get; init; }
    public required CommonGage gauge { get; init; }
    public required Text points { get; init; }
    public required ItemShelf items { get; init; }

    public void Setting(GuildMissionInfo shown, List<ItemParamData> given) => (mission, prizes) = (shown, given);

    [Screen("CargoMissionDetailDialog")]
    private static SceneObject View(UiKit ui)
    {
        CargoMissionDetailDialog dialog = null!;
        var words = ui.Paragraph("", BoxDialogs.Inner, Style.Cell, Tint.Text, Align.Center);
        var gauge = ui.GaugeBar(760, 34, (Tint.LimeHigh, Tint.Lime));
        var points = ui.Paragraph("", BoxDialogs.Inner, Style.Body, Tint.LimeText, Align.Center);
        var items = ItemShelf.Make(ui);
        var (close, go) = (ui.CancelButton(Texts.Com.Close), ui.Button(Texts.Cargo.GoThere, width: 400, height: 112));
        // Go is handed to Close instead of being called here. This button therefore closes the box
        // itself, and only the other one is listed in buttons.
        go.onClick += () => dialog.Close(dialog.Go);
        return ui.Box(
            Texts.Cargo.Tasks,
            frame =>
                dialog = new CargoMissionDetailDialog(frame)
                {
                    words = words,
                    gauge = gauge,
                    points = points,
                    items = items,
                    buttons = [close],
                },
            words,
            gauge,
            points,
            items,
            ui.Answers(close, go)
        );
    }

    protected override void Show()
    {
        if (mission == null || CargoMissions.GoalOf(mission) is not { } goal)
            return;
        var (count, target) = (Numbers.Grouped(mission.MissionCurrentCount), Numbers.Grouped(goal.param1_value));
        words.Content = $"{CargoMissions.TextOf(World, mission)}\n{count} / {target}";
        // Without the cast, whole numbers would be divided and 3 of 10 would give 0 instead of
        // 0.3. A target of 0 is taken as 1 to avoid dividing by zero.
        gauge.Setup((float)mission.MissionCurrentCount / Math.Max(1, goal.param1_value));
        points.Content = Words.Of(World, Texts.Cargo.SeasonPointsGained, Numbers.Grouped(goal.reward_guild_point));
        items.Show(prizes);
        // The shelf's height follows the number of prizes, so it is set again whenever they are
        // shown.
        items.Owner.Rect.Height = ItemShelf.HeightOf(prizes.Count);
    }

    /// <summary>
    /// Runs on Root and not on the dialog, which is closing. The jump gets only the second to
    /// fourth parameters of the goal.
    /// </summary>
    private void Go()
    {
        if (mission != null && CargoMissions.GoalOf(mission) is { } goal)
            Root.Run(Root.MissionJump((MissionJumpScene)goal.jump_type, goal.jump_param, CargoMissions.ParamsOf(goal)[..3]));
    }
}
