/*
 * Shows one event as a map of episode panels and leads the player from a press to the episode.
 * Setting names the event and difficulty, Load fetches the story list, the layouts and the giant,
 * and Show turns them into panels for StoryMapView, which draws them. A press comes back from the
 * view through its press callback to Choose, which refuses, asks or opens. MapCursors is fetched
 * through Root.State, not held by the page, and keeps the chosen panel of each map and the scale
 * and offset at which the player left. Show must have run before Choose or the steps of DoneStart,
 * as they read what it stores.
 */
using Vortan.Assets;
using Vortan.Assets.Holders;
using Vortan.Engine.Animation;
using Vortan.Game.Growth;
using Vortan.Game.Items;
using Vortan.Game.Scenario;
using Vortan.Game.Tandem;

namespace Vortan.Game.Stories;

/// <summary>An event whose episodes lie on a map. Where the way forks, the player chooses once.</summary>
public sealed class SelectionStory(PageFrame frame) : MenuPage(frame), IBannerTarget
{
    /// <summary>
    /// While this is zero no event is set, and IsClosed stays false.
    /// </summary>
    private int groupId;
    /// <summary>
    /// At first the difficulty that was asked for; Show replaces it with the one that the tabs
    /// settle on.
    /// </summary>
    private DifficultyType difficulty;
    /// <summary>
    /// Taken afresh by each Show; Choose, WhyShut and the steps of DoneStart rely on it.
    /// </summary>
    private StoryFunction stories = null!;
    /// <summary>
    /// Filled by LoadLayouts. A difficulty without an entry reaches CreateMap with a null layout.
    /// </summary>
    private readonly Dictionary<DifficultyType, SelectionStoryLayoutData?> layouts = [];

    public required EventHeader header { get; init; }
    public required UIDifficultyTab difficulties { get; init; }
    public required StoryMapView map { get; init; }
    public required RaidBossAnimationComponent giant { get; init; }

    protected override BackSceneInfo Behind => BackSceneInfo.To<StoryList>(list => list.SettingEventsAt(groupId));

    [Screen("SelectionStory")]
    private static SceneObject View(UiKit ui)
    {
        // The map and the giant need their callbacks before the page exists, so the callbacks
        // capture this variable and the page factory below fills it.
        SelectionStory screen = null!;
        var header = EventHeader.Build(ui);
        var difficulties = ui.Difficulties(1024);
        var map = StoryMapView.Build(ui, panel => screen.Run(screen.Choose(panel)));
        var giant = RaidBossAnimationComponent.Make(ui);
        // A press on the giant counts as a press on the panel of its stage and passes the same
        // checks in Choose. Without a place, or without a panel for that stage, nothing happens.
        giant.button.onClick += () =>
        {
            if (screen.map.Find(panel => panel.Episode.storyMasterId == giant.Place?.Stage) is { } panel)
                screen.Run(screen.Choose(panel));
        };
        return ui.Page(
            [ui.Backdrop(Grounds.Indoors)],
            PageKind.Menu,
            Texts.GameModeName.Events,
            frame =>
                screen = new SelectionStory(frame)
                {
                    bgmState = (int)MenuSounds.BgmState.Skip,
                    header = header,
                    difficulties = difficulties,
                    giant = giant,
                    map = map,
                },
            header,
            difficulties,
            giant,
            map
        );
    }

    /// <summary>
    /// Only stores the values. Load and Show read them, so this has to come first.
    /// </summary>
    public void Setting(int eventGroupId, DifficultyType difficulty) => (groupId, this.difficulty) = (eventGroupId, difficulty);

    /// <param name="place">The event, then the difficulty.</param>
    public void Setting(string[] place)
    {
        // ["12", "2"] gives group 12 and the difficulty with value 2; ["12"] or ["12", "x"] gives
        // group 12 and NORMAL. If the first part is missing or no number, both fields stay as they
        // were.
        if (int.TryParse(place.FirstOrDefault(), out var group))
            Setting(group, int.TryParse(place.ElementAtOrDefault(1), out var level) ? (DifficultyType)level : DifficultyType.NORMAL);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // The order matters: Show builds the panels of the new difficulty, then Reset centres the
        // one that Show selected and TellStates plays the movements that Show collected.
        difficulties.SetOnTabChangeEvent(chosen =>
        {
            difficulty = chosen;
            Show();
            map.Reset();
            map.TellStates();
        });
    }

    public override void FadeinStart()
    {
        base.FadeinStart();
        // Show only collects the movements of shut panels; they start here, with the fade.
        map.TellStates();
    }

    protected override IEnumerator Load()
    {
        // Show filters this list for the difficulties on offer, and reads the layouts and the
        // giant's place that the later steps load.
        yield return Root.DownloadStoryInfoList(StoryType.Event);
        General.Sounds.PlayStoryMusic(Here);
        yield return LoadLayouts();
        yield return giant.Load(groupId);
    }

    private IEnumerator LoadLayouts()
    {
        // Otherwise a difficulty that has no map data now would keep the layout of an earlier
        // load.
        layouts.Clear();
        // Loads the layouts of all difficulties at once, because a change of tab calls Show
        // directly and can't wait for a download. The loop variable hides the field of the same
        // name, which stays unchanged.
        foreach (var difficulty in Enum.GetValues<DifficultyType>())
            if (StoryFunction.Mine.GetStoryEventMapData(groupId, difficulty) is { table: [var first, ..] })
            {
                // The first row of the table names the layout for the whole map; a difficulty with
                // no table or an empty one was skipped by the pattern above.
                var loading = AssetLoader.Take<SelectionStoryLayoutData>(SelectionStoryLayoutData.BundleOf(first.layout_id));
                yield return loading;
                layouts[difficulty] = loading.Result;
            }
    }

    protected override void Show()
    {
        stories = StoryFunction.Mine;
        // The partId of an event's number is its group, so this leaves one event out of the whole
        // list.
        var offered = stories
            .GetEventNumbers(Player.Story.GetStoryInfoList(StoryType.Event), isCheckUnlock: true, isCheckClear: false)
            .FindAll(number => number.partId == groupId);
        // The tabs get the wanted difficulty and answer with the one to show. Map, layout and
        // cursor below go by that answer, so this comes before them.
        difficulty = difficulties.Setup(offered, difficulty);
        header.Setting(stories, groupId, stories.UsageOf(groupId).TodayWithinTotal(), offered.Select(stories.GetStoryMasterId));
        giant.Owner.Active = giant.IsThere;
        // Comes after header.Setting, so that nothing done there can replace the giant's picture.
        // At zero health the header is left alone.
        if (giant.Place is { Health: > 0 } standing)
            header.picture.Show(StoryHolder.GetTopRaidBossSpriteAsset(standing.Stage));
        // Has to come before map.Show, which measures the window to size and centre its content.
        Arrange();
        // The lookup of the cursor can also write: if the remembered panel no longer holds, Find
        // stores the latest one in its place.
        map.Show(
            stories.CreateMap(groupId, difficulty, layouts.GetValueOrDefault(difficulty), giant.Place),
            Root.State<MapCursors>().Find(stories, groupId, difficulty)
        );
        // When it ends while the player looks, no notice comes that leads on.
        if (sceneState != SceneState.Wait)
            ShowContents(!IsClosed);
    }

    /// <summary>Only the notice about it is seen: the event is over, or waits for something that the player doesn't have.</summary>
    private bool IsClosed => groupId > 0 && (map.IsEmpty || stories.GetPlayableType(groupId) != StoryFunction.PlayableType.Archived);

    /// <summary>The map is in its place before it is seen.</summary>
    public override void BeforeLoad(Action loadEvent) =>
        base.BeforeLoad(() =>
        {
            // The old view comes back only on the way from StoryDetail and only for the same map.
            // If the player left group 7 on NORMAL and another difficulty is shown now, the map is
            // centred on its cursor instead.
            if (
                Root.beforeSceneTag == "StoryDetail"
                && Root.State<MapCursors>().Left is var (group, level, scale, offset)
                && (group, level) == (groupId, difficulty)
            )
                (map.pinch.Scale, map.scroll.Offset) = (scale, offset);
            else
                map.Reset();
            loadEvent();
        });

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            // A closed event ends here: after the notice the story list opens, and the steps for
            // rewards and the giant don't run.
            if (IsClosed)
            {
                yield return stories.GetPlayableType(groupId) == StoryFunction.PlayableType.NotArchivedSpecialCondition
                    ? Root.Open<StorySpecialConditionsNotAchieved>(dialog => dialog.Setup(groupId))
                    : Root.Notice(Texts.Str.ClosedNow);
                Root.Open<StoryList>(static list => list.Setting(StoryType.Event));
                yield break;
            }
            // Rewards and caps come before the giant. If isChange is set once they are done, the
            // giant's step is dropped.
            yield return Root.ItemGetProc(ItemParameter.TAG_STORY_REWARD);
            yield return Root.CappedProc();
            if (Root.isChange)
                yield break;
            yield return giant.DoneStartProc();
        }
    }

    /// <summary>
    /// Load uses this for the music before Show has settled the difficulty, so it carries the one
    /// that Setting or an earlier Show left.
    /// </summary>
    private StoryFunction.Number Here => StoryFunction.Number.CreateEvent(groupId, 1, difficulty);

    /// <summary>
    /// Handles presses on a panel and on the giant. The ban is tested before the lock, so a panel
    /// with both gets only the notice about the other way; the question at a fork comes only for a
    /// panel with neither.
    /// </summary>
    private IEnumerator Choose(StoryMapPanel panel)
    {
        var episode = panel.Episode;
        if (panel.IsBan)
            yield return Root.Notice(Texts.Str.OtherWay);
        else if (panel.Lock != StoryMapLock.None)
        {
            // For a lock that WhyShut has no words for, the press does nothing at all.
            if (WhyShut(panel) is { } reason)
                yield return Root.Notice(reason);
        }
        else
        {
            // Asked before anything is stored, so a refusal leaves the cursor and the remembered
            // panel as they were.
            if (panel.IsBranch)
            {
                var question = Root.Confirm(Texts.Str.ChooseWay, episode.titleName);
                yield return question;
                if (!question.IsYes)
                    yield break;
            }
            // The callback of the demo story runs after the story, so it gets copies and returns
            // to the map that was pressed, whatever the fields hold by then.
            var (group, level) = (groupId, difficulty);
            // Select moves the cursor on this page, Set remembers it for the next Show. Set also
            // notes how many panels are cleared before the episode is played; that is how Find
            // later sees that something new was cleared.
            map.Select(panel.PanelId);
            Root.State<MapCursors>().Set(stories, group, level, panel.PanelId);
            // A story without a battle opens the map anew through the callback, so Left isn't
            // written for it.
            if (episode.isDemoStory)
                yield return new StoryDemoPlayHelper(Root).PlayNoBattleStory(
                    Master.story_master.GetData(episode.storyMasterId)!,
                    _ => Root.Open<SelectionStory>(map => map.Setting(group, level))
                );
            else
            {
                // BeforeLoad reads this when the player comes back from StoryDetail, to put the
                // map where it was.
                Root.State<MapCursors>().Left = (group, level, map.pinch.Scale, map.scroll.Offset);
                yield return Root.OpenEpisode(episode);
            }
        }
    }

    /// <summary>
    /// Gives an empty text if the episode has no number or no group data; the notice then shows the
    /// title with an empty line below.
    /// </summary>
    private string BeginOf(StoryMapPanel panel) =>
        panel.Episode.number is { } number && stories.GetEventStoryGroupData(number.partId, number.episodeId) is { } episode
            ? stories.DateText(episode.begin_date)
            : "";

    /// <summary>Null where the panel says it already.</summary>
    private string? WhyShut(StoryMapPanel panel) =>
        panel.Lock switch
        {
            StoryMapLock.NotPlayable => new StoryPlayableConditionFunction(stories).GetPlayableConditionNameForDialog(
                StoryPlayableConditionFunction.eDialogMode.SelectionStory,
                panel.Episode.storyMasterId
            ),
            StoryMapLock.OutPeriod => Words.Of(World, Texts.Str.Announced, $"{panel.Episode.titleName}\n{BeginOf(panel)}"),
            StoryMapLock.RaidBossComplete => Words.Of(World, Texts.Str.GiantIsCaught),
            _ => null,
        };
}

/// <summary>The panel that was chosen last on each map. It is forgotten when the player has cleared something there.</summary>
public sealed class MapCursors
{
    /// <summary>
    /// Clears is the count of cleared panels on that map at the moment when the panel was stored.
    /// </summary>
    private readonly Dictionary<(int Group, DifficultyType Difficulty), (int Panel, int Clears)> panels = [];

    /// <summary>How the player left a map for a stage.</summary>
    public (int Group, DifficultyType Difficulty, float Scale, Vector2 Offset)? Left { get; set; }

    /// <summary>
    /// The remembered panel counts only if nothing was cleared since, the map still has it and its
    /// story can be played there. With panel 5 stored at 3 clears, a count of 3 gives 5 again; at 4
    /// the test 3 &gt;= 4 fails and the latest episode's panel is taken.
    /// </summary>
    public int Find(StoryFunction stories, int group, DifficultyType difficulty)
    {
        if (
            panels.TryGetValue((group, difficulty), out var last)
            && last.Clears >= ClearsOf(stories, group, difficulty)
            && stories.GetStoryEventMapData(group, difficulty)?.table.Find(panel => panel.panel_id == last.Panel) is { } place
            && stories.GetNumber(place.story_master_id) is { } number
            && stories.IsPlayableOnMap(number)
        )
            return last.Panel;
        // The fallback is stored with the present count, so it stays the cursor until the next
        // clear or choice.
        var latest = stories.GetLatestEpisodePanelID(group, difficulty);
        Set(stories, group, difficulty, latest);
        return latest;
    }

    /// <summary>
    /// Replaces the entry of this map and counts the clears now, so it must be called before the
    /// chosen episode is played. Called afterwards, it would hide the new clear from Find.
    /// </summary>
    public void Set(StoryFunction stories, int group, DifficultyType difficulty, int panel) =>
        panels[(group, difficulty)] = (panel, ClearsOf(stories, group, difficulty));

    /// <summary>
    /// Counts rows of the map's table, so two panels with the same story count twice, both when
    /// stored and when compared. A map without data counts 0.
    /// </summary>
    private static int ClearsOf(StoryFunction stories, int group, DifficultyType difficulty) =>
        stories.GetStoryEventMapData(group, difficulty)?.table.Count(panel => stories.IsCleared(panel.story_master_id)) ?? 0;
}

/// <summary>Episodes and the ways between them. It can be dragged, scrolled and pinched.</summary>
public sealed class StoryMapView : Component, IFillsRoom, IChoice
{
    private const float Width = 1024,
        GroundHeight = 1080,
        HazeHeight = 72,
        // Room around the panels, below also for the button that brings the map back.
        Side = 210,
        Above = 200,
        Below = 300,
        IconSize = 176;
    private const int FeaturedSize = 72,
        CursorSize = 72,
        CursorRise = 116;

    /// <summary>
    /// What Add has put into the content, the cursor included. Show destroys these parts before it
    /// builds the next map.
    /// </summary>
    private readonly List<SceneObject> shown = [];
    /// <summary>
    /// Keyed by panel id. Select indexes it for each panel without a test, so Episode must have run
    /// for all of them first.
    /// </summary>
    private readonly Dictionary<int, FrameIcon> icons = [];
    /// <summary>
    /// Movements of the panels that aren't open, collected by Episode and played by TellStates.
    /// They belong to parts that Show destroys, so the list is cleared together with them.
    /// </summary>
    private readonly List<(AnimationContller Panel, string State)> states = [];
    private IReadOnlyList<StoryMapPanel> panels = [];
    /// <summary>
    /// A panel id, not an index. On an empty map it may name a panel that isn't there.
    /// </summary>
    private int selected;

    /// <summary>Of the map's own measure, in that of its panels.</summary>
    private Vector2 corner;

    /// <summary>Points at the panel that was chosen last.</summary>
    private SceneObject cursorObject = null!;

    public required UiKit Ui { get; init; }
    public required ArtView ground { get; init; }
    public required SceneObject content { get; init; }
    public required ScrollView scroll { get; init; }
    public required PinchControll pinch { get; init; }
    public required Action<StoryMapPanel> press { get; init; }

    public static StoryMapView Build(UiKit ui, Action<StoryMapPanel> press)
    {
        var content = ui.Node("map", Width, 800);
        // Held by its upper left corner, the point from which PlaceOf measures. Show replaces the
        // size with that of the real map.
        content.Rect.Pin(new(0, 1), default, new(Width, 800));
        var ground = ui.Art(Width, GroundHeight);
        // The ground and both hazes are children of the window, not of the content, so they stay
        // in place while the panels scroll. Later children lie over earlier ones.
        var window = ui.Node(
            "map window",
            Width,
            800,
            UiKit.At(ground, .5f, 1, 0, -GroundHeight / 2),
            content,
            UiKit.At(Haze(ui, 0x432888, 1, 0), .5f, 1, 0, -HazeHeight / 2),
            UiKit.At(Haze(ui, 0x784EB4, 0, .7f), .5f, 0, 0, HazeHeight / 2)
        );
        window.Add(new TouchArea());
        window.Add(new RectMask());
        window.Add(new FirstFocus());
        var scroll = window.Add(new ScrollView { Content = content.Rect, Horizontal = true });
        var pinch = window.Add(
            new PinchControll
            {
                target = content.Transform,
                Scroll = scroll,
                zoomMin = .6f,
                zoomMax = 1.6f,
                zoomRate = .004f,
            }
        );
        // A child of the window as well, so the button keeps its corner while the map is dragged.
        // Its press is wired at the end, once the view exists.
        var home = ui.IconButton("map", size: 92);
        UiKit.At(home, 1, 0, -66, 66).Owner.SetParent(window);
        var map = window.Add(
            new StoryMapView
            {
                Ui = ui,
                ground = ground,
                content = content,
                scroll = scroll,
                pinch = pinch,
                press = press,
            }
        );
        home.onClick += map.Reset;
        return map;
    }

    /// <summary>What scrolls away fades into the page.</summary>
    private static Image Haze(UiKit ui, uint color, float above, float below) =>
        ui.Picture(
            Surfaces.Paint(
                $"map haze {color:X6}",
                (int)Width,
                (int)HazeHeight,
                default,
                0,
                (p, box) => p.Box(box.Left, box.Top, box.Width, box.Height, (color, color), above, below)
            )
        );

    /// <summary>
    /// Also true before the first Show. The page takes an empty map of a set event as closed.
    /// </summary>
    public bool IsEmpty => panels.Count == 0;

    /// <summary>The panel with the cursor.</summary>
    public SceneObject? Chosen => icons.GetValueOrDefault(selected)?.button?.Owner;

    /// <summary>
    /// Gives the first match in the order of the list, or null.
    /// </summary>
    public StoryMapPanel? Find(Func<StoryMapPanel, bool> isMeant) => panels.FirstOrDefault(isMeant);

    /// <summary>
    /// Show measures this height, so a change after it reaches the content's size only with the
    /// next Show.
    /// </summary>
    public void SetHeight(float height) => Owner.Rect.Height = height;

    /// <param name="selected">The panel with the cursor. While nothing can be played, that is the first one.</param>
    public void Show(IReadOnlyList<StoryMapPanel> panels, int selected)
    {
        // Stored before anything is built, as Find and Select below read the field.
        this.panels = panels;
        foreach (var part in shown)
            part.Destroy();
        shown.Clear();
        icons.Clear();
        states.Clear();
        // Aggregate without a seed throws on an empty sequence, so a map without panels gets a
        // single place at the origin.
        var places = panels.Select(static panel => panel.Place).DefaultIfEmpty().ToArray();
        var (low, high) = (places.Aggregate(Vector2.Min), places.Aggregate(Vector2.Max));
        var (before, after) = (new Vector2(Side, Above), new Vector2(Side, Below));
        var needed = high - low + before + after;
        // At least as large as the window in both directions. What exceeds the need is shared out
        // evenly on both sides below.
        content.Rect.Size = Vector2.Max(Owner.Rect.Size, needed);
        // A small map lies in the middle.
        before += (content.Rect.Size - needed) / 2;
        // In the panels' measure y grows upwards, so the upper left corner is the lowest x and the
        // highest y. Panels at (0, 0) and (600, -400) need 1020 by 900; in a window of 1024 by 800
        // the content is 1024 by 900, the left margin grows from 210 to 212 and the corner is
        // (-212, 200).
        corner = new(low.X - before.X, high.Y + before.Y);
        // Ways first, so that the episodes stand on them.
        foreach (var panel in panels)
        foreach (var (id, direction) in panel.Before)
            if (Find(other => other.PanelId == id) is { } from)
                Add(Way(from, panel, direction));
        foreach (var panel in panels)
            Add(Episode(panel));
        // Added after the episodes, so that the cursor lies over them.
        var arrow = Ui.Icon("map", CursorSize, Tint.GoldHigh, Tint.Night900);
        Add(cursorObject = Ui.Node("cursor", CursorSize, CursorSize, arrow));
        Ui.States(arrow.Owner, ("wait", Move.Scale(.8f, 1.1f, .5f).Then(Move.Scale(1.1f, .8f, .5f)).Repeat())).Play("wait", isLoop: true);
        // An id that isn't on the map gives way to the first panel. Without panels the id is kept
        // and Select hides the cursor. This runs last because it needs the icons and the cursor
        // object.
        Select(Find(panel => panel.PanelId == selected)?.PanelId ?? panels.FirstOrDefault()?.PanelId ?? selected);
    }

    /// <summary>A single panel needs no way around the map, and below a dialog it stands still.</summary>
    protected override void OnUpdate()
    {
        var canMove = panels.Count > 1 && SceneRoot.Instance.piledScene == null;
        // Only the pinch is compared, so pinch and scroll must be switched together here, or the
        // scroll could stay in the wrong state unnoticed.
        if (pinch.Enabled == canMove)
            return;
        pinch.Enabled = scroll.Enabled = canMove;
    }

    /// <summary>Puts the cursor on a panel, before the place where its episode is fought.</summary>
    public void Select(int panelId)
    {
        selected = panelId;
        // The selected look wins over the locked one, so a shut panel under the cursor looks
        // selected.
        foreach (var panel in panels)
            icons[panel.PanelId].look =
                panel.PanelId == panelId ? Surfaces.Cell.Selected
                : panel.IsOpen ? Surfaces.Cell.Normal
                : Surfaces.Cell.Locked;
        var chosen = Find(panel => panel.PanelId == panelId);
        cursorObject.Active = chosen != null;
        if (chosen == null)
            return;
        var place = PlaceOf(chosen);
        // PlaceOf counts downwards and the anchor upwards: for a panel 400 below the top, y is 116
        // - 400 = -284, which is 116 above the panel's place.
        UiKit.At(cursorObject, 0, 1, place.X, CursorRise - place.Y);
        // A story without data counts as stage 0, and the ground then keeps its present picture.
        if (StageOf(chosen) is > 0 and var stage)
            ground.Show(StoryHolder.GetMapSpriteAsset(stage));
    }

    /// <summary>Shows the map in its own size, with the cursor in the middle.</summary>
    public void Reset()
    {
        // The sums below are in the map's own size, so the scale is put back first. That happens
        // even if no panel is selected.
        pinch.Default();
        if (Find(panel => panel.PanelId == selected) is not { } chosen)
            return;
        // Stops the scroll first, so that a movement under way doesn't carry the map off from the
        // new offset.
        scroll.Halt();
        // The wanted offset puts the panel in the middle, but the clamp keeps the view inside the
        // map. In a window of 1024 by 800, a panel at (212, 200) would need (-300, -200) and gets
        // (0, 0), so it isn't centred. One at (1500, 900) needs (988, 500), and the content moves
        // left and up: (-988, 500).
        var offset = Vector2.Clamp(PlaceOf(chosen) - Owner.Rect.Size / 2, Vector2.Zero, scroll.Room);
        scroll.Offset = new(-offset.X, offset.Y);
    }

    /// <summary>Panels that can't be played say why in one short movement. All move at once.</summary>
    public void TellStates()
    {
        foreach (var (panel, state) in states)
            panel.Play(state);
    }

    private static int StageOf(StoryMapPanel panel) => Master.story_master.GetData(panel.Episode.storyMasterId)?.battle_stage_id ?? 0;

    /// <summary>From the upper left corner of the map.</summary>
    private Vector2 PlaceOf(StoryMapPanel panel) => (panel.Place - corner) * new Vector2(1, -1);

    /// <summary>
    /// The length and the middle come from the two places, the angle from the direction, so these
    /// must agree: from (0, 0) to (0, 300) the line is 300 long and needs Up.
    /// </summary>
    private SceneObject Way(StoryMapPanel from, StoryMapPanel to, MapDirection direction)
    {
        // Counted anticlockwise from the right. A direction that isn't listed gives 0, a level
        // line.
        float degrees = direction switch
        {
            MapDirection.Up => 90,
            MapDirection.RightUp => 45,
            MapDirection.RightDown => -45,
            MapDirection.Down => -90,
            MapDirection.LeftDown => -135,
            MapDirection.LeftUp => 135,
            MapDirection.Left => 180,
            _ => 0,
        };
        // The colour goes by the panel where the way ends, and a ban there outweighs a clear.
        var line = Ui.Node("way", Vector2.Distance(from.Place, to.Place), 12)
            .Add(
                new Image
                {
                    Color =
                        to.IsBan ? Style.Color(Tint.Night500, .6f)
                        : to.Episode.isClear ? Style.Color(Tint.Lime)
                        : Style.Color(Tint.White, .5f),
                }
            );
        var middle = (PlaceOf(from) + PlaceOf(to)) / 2;
        UiKit.At(line, 0, 1, middle.X, -middle.Y);
        line.Owner.Transform.LocalRotation = Turn.Degrees(0, 0, degrees);
        return line.Owner;
    }

    /// <summary>
    /// Besides building the node this fills icons, which Select needs, and states, which TellStates
    /// plays.
    /// </summary>
    private SceneObject Episode(StoryMapPanel panel)
    {
        var episode = panel.Episode;
        var icon = icons[panel.PanelId] = Ui.FrameIcon((int)IconSize);
        icon.ShowFace(panel.Face);
        icon.Labels([.. LabelsOf(panel)]);
        icon.New(panel.HasMarks && episode.isNew);
        if (!panel.IsOpen)
            states.Add(StateOf(panel, icon));
        var challenge = UIStoryPanelChallenge.Make(Ui);
        challenge.Setup(episode.challengeClearCount, panel.IsOpen ? episode.challengeMax : 0, isViewChallengeCount: false);
        // Shut panels can be pressed as well; Choose then tells the reason.
        icon.SetOnButtonPressEvent(_ => press(panel));
        // A shut panel keeps its name back but still shows the limits of its use.
        var name = Ui.Label(
            StoryWords.Line(panel.IsOpen ? panel.Name : "", StoryWords.LimitsOf(World, episode.usageLimit)),
            Style.OnPicture,
            panel.IsOpen ? Tint.White : Tint.Mist,
            320,
            Align.Center
        );
        name.Overflow = Overflow.Fit;
        var featured = Ui.Row(
            8,
            [
                .. (panel.IsOpen ? panel.Featured : []).Select(thing =>
                {
                    var small = Ui.FrameIcon(FeaturedSize);
                    small.ShowItem((ItemCategory.Type)thing.CategoryId, thing.ItemId);
                    // A small icon leads to the list of rewards instead of going through press.
                    small.SetOnButtonPressEvent(_ =>
                        SceneRoot.Instance.Open<SelectionStoryRewardList>(list => list.Setting(episode.storyMasterId))
                    );
                    return (Element)small;
                }),
            ]
        );
        var place = PlaceOf(panel);
        // The node is placed by its middle, 30 below the panel's place. Its top is then 120 - 30 =
        // 90 above the place and the icon's middle 88 below that top, so the icon sits within 2
        // units of the point where the ways meet.
        return UiKit.At(
            Ui.Node(
                "episode",
                320,
                240,
                UiKit.At(Halo(panel), .5f, 1, 0, -IconSize / 2),
                UiKit.TopLeft(icon, (320 - IconSize) / 2, 0),
                UiKit.TopLeft(challenge, (320 + IconSize) / 2 + 6, 4),
                UiKit.TopLeft(name, 0, 188),
                UiKit.At(featured, .5f, 0, 0, -FeaturedSize / 2 + 4)
            ),
            0,
            1,
            place.X,
            -place.Y - 30
        );
    }

    /// <summary>At the end of each movement the panel looks as it did before.</summary>
    private (AnimationContller Panel, string State) StateOf(StoryMapPanel panel, FrameIcon icon)
    {
        const float Half = IconSize / 2;
        // Tested before the lock, in the same order as in Choose, so that the movement and the
        // notice give the same reason.
        if (panel.IsBan)
            return (
                Ui.States(icon.Owner, ("ban", Move.Turn(0, -16, .16f, Eases.OutCubic).Then(Move.Turn(-16, 0, .3f, Eases.OutBack)))),
                "ban"
            );
        if (panel.Lock == StoryMapLock.RaidBossComplete)
        {
            var stamp = UiKit.At(Ui.Icon("check", (int)Half, Tint.Gold, Tint.Night900), .5f, .5f).Owner;
            // The stamp stays invisible until its movement is played, which also ends with a fade
            // to 0.
            stamp.Add(new CanvasGroup()).Alpha = 0;
            stamp.SetParent(icon.Owner);
            return (
                Ui.States(
                    stamp,
                    ("raid_done", Move.Fade(0, 1, .1f).With(Move.Scale(2.4f, 1, .2f, Eases.InCubic)).Then(Move.Fade(1, 0, .2f).After(.08f)))
                ),
                "raid_done"
            );
        }
        // Each leaf is 88 wide and rests 44 to the left or right of the middle, so the two
        // together cover the icon's 176.
        SceneObject Leaf(string name, float side) =>
            UiKit
                .At(Ui.Node(name, Half, IconSize).Add(new Image { Color = Style.Color(Tint.Night800) }), .5f, .5f, side * Half / 2, 0)
                .Owner;
        var door = UiKit.At(Ui.Node("door", IconSize, IconSize, Leaf("left", -1), Leaf("right", 1)), .5f, .5f);
        // The leaves start 88 outside their resting places; the mask hides what lies beyond the
        // icon.
        door.Add(new RectMask());
        door.Add(new CanvasGroup()).Alpha = 0;
        door.SetParent(icon.Owner);
        // The first fade makes the door visible at once, as its alpha is 0 at rest. On finds the
        // leaves by name, so "left" and "right" must match the names given to Leaf.
        return (
            Ui.States(
                door,
                (
                    "lock",
                    Move.Fade(1, 1, .01f)
                        .With(Move.Slide(new(-Half, 0), default, .22f, Eases.InCubic).On("left"))
                        .With(Move.Slide(new(Half, 0), default, .22f, Eases.InCubic).On("right"))
                        .Then(Move.Fade(1, 0, .2f))
                )
            ),
            "lock"
        );
    }

    /// <summary>
    /// A banned panel can still be marked as done, but never as caught or as the player's choice.
    /// </summary>
    private IEnumerable<(string Words, uint Color)> LabelsOf(StoryMapPanel panel)
    {
        if (panel.IsBan)
            yield return (Words.Of(World, Texts.Str.ClosedWay), Tint.Mist);
        if (panel.HasMarks && panel.Episode.isClear)
            yield return (Words.Of(World, Texts.Str.Done), Tint.Lime);
        if (panel is { Lock: StoryMapLock.RaidBossComplete, IsBan: false })
            yield return (Words.Of(World, Texts.Str.Caught), Tint.Gold);
        if (panel is { IsBranch: true, IsBan: false })
            yield return (Words.Of(World, Texts.Str.YourChoice), Tint.Gold);
    }

    /// <summary>Tells by its colour what waits there.</summary>
    private SceneObject Halo(StoryMapPanel panel)
    {
        const int Size = 300;
        var color = panel.Look switch
        {
            StoryMapLook.BossTop => Tint.Coral,
            StoryMapLook.BossMiddle => Tint.CoralDeep,
            StoryMapLook.DopRaid => Tint.Gold,
            StoryMapLook.DopAI => Tint.Lime,
            StoryMapLook.Normal2 => Tint.Aqua,
            StoryMapLook.Scenario => Tint.Mist,
            _ => Tint.Night500,
        };
        // Colour, strength and ring all follow from Look, so a name made from Look tells the
        // pictures apart. Anything else that came to change the drawing would have to enter the
        // name too.
        var halo = Ui.Picture(
            Surfaces.Paint(
                $"map halo {panel.Look}",
                Size,
                Size,
                default,
                0,
                (p, box) =>
                {
                    var (x, y) = (box.MidX, box.MidY);
                    // The disc has a radius of 126 and the ring one of 138, both within the 150
                    // that half the picture allows.
                    p.Disc(x, y, Size * .42f, color, panel.Look == StoryMapLook.Normal ? .35f : .6f);
                    if (panel.Look is StoryMapLook.BossTop or StoryMapLook.BossMiddle or StoryMapLook.DopRaid)
                        p.Ring(x, y, Size * .46f, 8, Tint.White, .8f);
                }
            )
        );
        if (panel.HasEffect)
            Ui.States(halo.Owner, ("wait", Move.Scale(.92f, 1.06f, .7f).Then(Move.Scale(1.06f, .92f, .7f)).Repeat()))
                .Play("wait", isLoop: true);
        return halo.Owner;
    }

    /// <summary>
    /// Parts of the map must go through here: Show destroys only what is in shown, so a part put
    /// into the content by another way would stay on the next map.
    /// </summary>
    private void Add(SceneObject part)
    {
        part.SetParent(content);
        shown.Add(part);
    }
}
