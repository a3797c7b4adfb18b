/*
 * Offers the game's cut-scenes in four lists and plays one by a pressed row or a typed number.
 * SetUpScene builds the lists from the master tables and calls Init, which restores the chosen
 * list and scene. Rows, the list's caption and the play button all depend on nowType,
 * playStoryDemo and the text field. Both ways of playing meet in OnDemoStart, where the current
 * list decides how the scene is run and how control comes back.
 */
using System.Globalization;
using Vortan.Game.Scenario;
using Vortan.Game.StartUp;

namespace Vortan.Game.Debug;

/// <summary>
/// Plays any cut-scene, from lists or by its number. The last list plays it as in the story, through <see cref="MainDemoPlay"/>, and
/// returns here.
/// </summary>
public sealed class StoryDemoTest : SceneBase
{
    /// <summary>
    /// Index of the last entry in both typeNames and demoList; move it along if a list is added or
    /// reordered.
    /// </summary>
    private const int AsPlayersDo = 3;

    private static readonly string[] typeNames = ["メイン", "イベント", "検証", "ストーリー\n想定"];

    /// <summary>
    /// The outer index is nowType. It stays empty until SetUpScene has run, and ShowList indexes
    /// it, so Init must come after that.
    /// </summary>
    private (int Id, string Title)[][] demoList = [];
    /// <summary>
    /// The scene last asked for, kept as text, because Show compares it with each row's id to mark
    /// the selected one.
    /// </summary>
    private string playStoryDemo = "";
    private int nowType;

    public required InputField inputField { get; init; }
    public required ButtonExpansion playDemoButton { get; init; }
    public required IconScrollList iconScrollList { get; init; }
    public required Text typeText { get; init; }

    [Screen("StoryDemoTest")]
    private static SceneObject View(UiKit ui)
    {
        StoryDemoTest screen = null!;
        var type = ui.Button(typeNames[0], out var typeText, ButtonLook.Night, 300, 108);
        var (field, play) = (ui.Field("Number", 260, 108), ui.Button("Play", ButtonLook.Primary, 240, 108, "play"));
        var title = ui.Button("Title", ButtonLook.Light, 200, 108);
        var (view, list) = ui.List(
            1052,
            1700,
            () =>
            {
                var cell = ui.RowCell(1020, 112, (i, row) => screen.Show(i, row));
                cell.onPress = true;
                // The list is looked up at the time of the press, so the same cells serve
                // whichever list is shown.
                cell.SetOnButtonPressEvent(i =>
                    screen.OnDemoStart(screen.demoList[screen.nowType][i].Id.ToString(CultureInfo.InvariantCulture))
                );
                return cell;
            }
        );
        var page = ui.Node(
            "page",
            1080,
            1920,
            UiKit.TopLeft(type, 20, 30),
            UiKit.TopLeft(field, 330, 30),
            UiKit.TopLeft(play, 602, 30),
            UiKit.TopLeft(title, 854, 30),
            UiKit.TopLeft(view, 14, 180)
        );
        type.onClick += () => screen.OnChangeType();
        play.onClick += () => screen.OnDemoStart(field.Text);
        title.onClick += () => screen.Root.Open<Title>();
        field.Changed += _ => screen.InputText();
        return ui.Screen(
            animation =>
                screen = new StoryDemoTest
                {
                    sceneType = SceneType.Etc,
                    animationContller = animation,
                    inputField = field,
                    playDemoButton = play,
                    iconScrollList = list,
                    typeText = typeText,
                },
            ui.Backdrop(Grounds.Indoors),
            page
        );
    }

    /// <summary>
    /// Around gives a stage's scenes before and after the battle. Negative ids mean no scene and
    /// are dropped: 12 before and -1 after leave a single entry. A stage without a master row adds
    /// nothing.
    /// </summary>
    public override void SetUpScene()
    {
        base.SetUpScene();
        (int, string)[] Around(int stage, string name) =>
            Master.story_master.GetData(stage) is { } row
                ?
                [
                    .. new[] { (row.before_story_demo_id, $"{name}, before"), (row.after_story_demo_id, $"{name}, after") }.Where(
                        static scene => scene.Item1 >= 0
                    ),
                ]
                : [];
        (int, string)[] main =
        [
            .. Master.story_main.data.SelectMany(row =>
                Around(
                    row.story_master_normal_id,
                    $"{row.story_chapter_id}-{row.story_episode_id} {Words.Of(World, Kind.STORY_EPISODE_NAME, row.story_episode_name_id)}"
                )
            ),
        ];
        (int, string)[] events =
        [
            .. Master
                .story_event.data.Where(static row => row.story_event_notice_demo_id >= 0)
                .Select(row => (row.story_event_notice_demo_id, Words.Of(World, Kind.STORY_GROUP_NAME, row.story_event_group_name_id))),
        ];
        // The order must match typeNames, as one index serves both. The last list joins the first
        // two, leaving out the one by version.
        demoList =
        [
            main,
            events,
            [.. Master.story_demo.data.Select(static row => (row.demo_id, $"Version {row.demo_version}"))],
            [.. main, .. events],
        ];
        Init(nowType, playStoryDemo);
    }

    /// <summary>Chooses a list and a scene.</summary>
    public void Init(int type, string playDemoid)
    {
        (playStoryDemo, inputField.Text) = (playDemoid, playDemoid);
        // playStoryDemo is set before this, since rows drawn for the filled list compare their ids
        // with it.
        ShowList(type);
        InputText();
    }

    /// <summary>
    /// Steps through the lists in a ring: after 3 comes (3 + 1) % 4 = 0.
    /// </summary>
    public void OnChangeType() => ShowList((nowType + 1) % typeNames.Length);

    private void ShowList(int type)
    {
        // Must change before the list is filled: Show looks rows up by nowType, and an old value
        // would give the wrong list's entries or run past its end.
        nowType = type;
        typeText.Content = typeNames[type];
        iconScrollList.Fill(demoList[type].Length);
    }

    private void InputText()
    {
        // Tests only that the text is a whole number, not that such a scene exists.
        if (int.TryParse(inputField.Text, out _))
            playDemoButton.Active();
        else
            playDemoButton.Disable();
    }

    private void Show(int count, RowCell row)
    {
        var (id, title) = demoList[nowType][count];
        // The eight digits are for display only: id 42 reads 00000042 but is compared as "42", the
        // same form that a pressed row hands to OnDemoStart.
        row.Show(title, $"{id:D8}", $"{id}" == playStoryDemo ? Surfaces.Cell.Selected : Surfaces.Cell.Normal);
    }

    private void OnDemoStart(string demo)
    {
        // The text is stored before it is parsed, so it is remembered even when it isn't a number
        // and nothing plays.
        if (!int.TryParse(playStoryDemo = demo, out var id))
            return;
        // The callback outlives this screen: it opens a new StoryDemoTest, and these captured
        // values let Init bring back the same list and scene. The other lists play through
        // StoryDemo, whose callback works on this screen's own list.
        var type = nowType;
        if (type == AsPlayersDo)
            MainDemoPlay.Play(Root, id, () => Root.Open<StoryDemoTest>(page => page.Init(type, demo)));
        else
            StoryDemo.Open(Root, [id], _ => iconScrollList.ItemSetup(false));
    }
}
