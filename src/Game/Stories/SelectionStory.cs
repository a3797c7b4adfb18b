using Vortan.Assets.Holders;
using Vortan.Data.Save;
using Vortan.Engine.Drawing;
using Vortan.Game.Items;
using Vortan.Game.Scenario;
using Vortan.Game.Tandem;

namespace Vortan.Game.Stories;

/// <summary>An event whose episodes lie on a map. Where the way forks, the player chooses once.</summary>
public sealed class SelectionStory(PageFrame frame) : MenuPage(frame), IBannerTarget
{
    private int groupId;
    private DifficultyType difficulty;
    private StoryFunction stories = null!;
    private bool isReturning;

    public required EventHeader header { get; init; }
    public required UIDifficultyTab difficulties { get; init; }
    public required StoryMapView map { get; init; }
    public required RaidBossAnimationComponent giant { get; init; }

    [Screen("SelectionStory")]
    private static SceneObject View(UiKit ui)
    {
        SelectionStory screen = null!;
        var header = EventHeader.Build(ui);
        var difficulties = ui.Difficulties(1024);
        var map = StoryMapView.Build(ui, panel => screen.Run(screen.Choose(panel)));
        var giant = RaidBossAnimationComponent.Make(ui);
        giant.button.onClick += () =>
        {
            if (screen.map.Find(panel => giant.IsAt(panel.Episode.storyMasterId)) is { } panel)
                screen.Run(screen.Choose(panel));
        };
        return ui.Page(
            Texts.GameModeName.Events,
            frame =>
                screen = new SelectionStory(frame)
                {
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

    public void Setting(int eventGroupId, DifficultyType difficulty)
    {
        groupId = eventGroupId;
        this.difficulty = difficulty;
    }

    /// <param name="place">The event.</param>
    public void Setting(string[] place)
    {
        if (int.TryParse(place.FirstOrDefault(), out var group))
            Setting(group, DifficultyType.NORMAL);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        difficulties.SetOnTabChangeEvent(chosen =>
        {
            difficulty = chosen;
            Show();
            map.ShowNext();
            PlayMusic();
        });
    }

    protected override IEnumerator Load()
    {
        isReturning = Root.IsReturning;
        yield return Root.DownloadStoryInfoList(StoryType.Event);
        yield return giant.Load(groupId);
    }

    protected override void Show()
    {
        stories = StoryFunction.Mine;
        header.Setting(stories, groupId);
        giant.Owner.Active = giant.IsThere;
        if (giant.StageOfStanding is >= 0 and var standing)
            header.picture.Show(StoryHolder.GetTopRaidBossSpriteAsset(standing));
        var offered = stories
            .GetEventNumbers(
                UserDataRoot.Instance.UserData.Story.GetStoryInfoList(StoryType.Event),
                isCheckUnlock: true,
                isCheckClear: false
            )
            .Where(number => number.partId == groupId);
        difficulty = difficulties.Setup(offered, difficulty);
        header.difficulty.ChangeDifficulty(difficulty);
        Arrange();
        map.Show(stories.CreateMap(groupId, difficulty, giant.StageOfStanding));
    }

    public override void DoneStart()
    {
        base.DoneStart();
        if (!isReturning)
            map.ShowNext();
        PlayMusic();
        Run(Steps());

        IEnumerator Steps()
        {
            if (groupId > 0 && map.IsEmpty)
            {
                yield return Root.Notice(Words.Of(World, Texts.Str.ClosedNow));
                Root.Open<StoryList>(static list => list.Setting(StoryType.Event));
                yield break;
            }
            yield return Root.ItemGetProc(ItemParameter.TAG_STORY_REWARD);
            yield return giant.DoneStartProc();
        }
    }

    private void PlayMusic()
    {
        if (stories.GetMapMusic(groupId, difficulty) is { } tune)
            General.Sounds.PlayBgm(tune);
    }

    protected override void GoBack() =>
        Root.Open<StoryList>(list =>
        {
            if (stories.GetEventStoryData(groupId) is { } tale)
                list.SettingEventCategory((EventCategory)tale.story_event_tab_group_id);
        });

    private IEnumerator Choose(StoryMapPanel panel)
    {
        var episode = panel.Episode;
        if (panel.IsBan)
            yield return Root.Notice(Words.Of(World, Texts.Str.OtherWay));
        else if (giant.IsCaught(episode.storyMasterId))
            yield return Root.Notice(Words.Of(World, Texts.Str.GiantIsCaught));
        else if (!panel.IsReached)
            yield return Root.Notice(
                episode.isLock ? episode.playableCondition.Trim() : StoryWords.WhatOpens(stories, episode.storyMasterId)
            );
        else if (episode.isLock)
            yield return Root.Notice(
                new StoryPlayableConditionFunction(stories).GetPlayableConditionNameForDialog(
                    StoryPlayableConditionFunction.eDialogMode.SelectionStory,
                    episode.storyMasterId
                )
            );
        else if (!episode.isLimitOver)
        {
            if (panel.IsBranch)
            {
                var question = Root.Confirm(Texts.Str.ChooseWay, episode.titleName);
                yield return question;
                if (!question.IsYes)
                    yield break;
            }
            var (group, level) = (groupId, difficulty);
            if (episode.isDemoStory)
                yield return new StoryDemoPlayHelper(Root).PlayNoBattleStory(
                    DataBaseRoot.Original.story_master.GetData(episode.storyMasterId)!,
                    _ => Root.Open<SelectionStory>(map => map.Setting(group, level))
                );
            else
                yield return Root.OpenEpisode(episode);
        }
    }
}

/// <summary>Episodes and the ways between them. It can be dragged, scrolled and pinched.</summary>
public sealed class StoryMapView : Component, IFillsRoom
{
    private const float Width = 1024,
        GroundHeight = 1080,
        HazeHeight = 72,
        StepHeight = 330,
        Side = 300,
        IconSize = 176;
    private const int FeaturedSize = 72;

    private readonly List<SceneObject> shown = [];
    private IReadOnlyList<StoryMapPanel> panels = [];

    public required UiKit Ui { get; init; }
    public required ArtView ground { get; init; }
    public required SceneObject content { get; init; }
    public required ScrollView scroll { get; init; }
    public required PinchControll pinch { get; init; }
    public required Action<StoryMapPanel> press { get; init; }

    public static StoryMapView Build(UiKit ui, Action<StoryMapPanel> press)
    {
        var content = ui.Node("map", Width, 800);
        content.Rect.Pin(new(0, 1), default, new(Width, 800));
        var ground = ui.Art(Width, GroundHeight);
        var window = ui.Node(
            "map window",
            Width,
            800,
            UiKit.At(ground, .5f, 1, 0, -GroundHeight / 2),
            content,
            UiKit.At(Haze(ui, 0x2E1E59, 1, 0), .5f, 1, 0, -HazeHeight / 2),
            UiKit.At(Haze(ui, 0x34246A, 0, .7f), .5f, 0, 0, HazeHeight / 2)
        );
        window.Add(new TouchArea());
        window.Add(new RectMask());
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
        var home = ui.IconButton("map", size: 92);
        UiKit.At(home, 1, 0, -66, 66).Owner.SetParent(window, keepWorld: false);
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
        home.onClick += () =>
        {
            pinch.Default();
            map.ShowNext();
        };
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

    public bool IsEmpty => panels.Count == 0;

    public StoryMapPanel? Find(Func<StoryMapPanel, bool> isMeant) => panels.FirstOrDefault(isMeant);

    public void SetHeight(float height) => Owner.Rect.Height = height;

    public void Show(IReadOnlyList<StoryMapPanel> panels)
    {
        this.panels = panels;
        foreach (var part in shown)
            part.Destroy();
        shown.Clear();
        if (panels.Select(StageOf).FirstOrDefault(static stage => stage > 0) is > 0 and var stage)
            ground.Show(StoryHolder.GetMapSpriteAsset(stage));
        var steps = panels.Select(static panel => panel.Step + 1).DefaultIfEmpty().Max();
        content.Rect.Size = new(Width, Math.Max(Owner.Rect.Height, steps * StepHeight + 40));
        // Ways first, so that the episodes stand on them.
        foreach (var panel in panels)
        foreach (var before in panels.Where(other => panel.Before.Contains(other.PanelId)))
            Add(Way(before, panel));
        foreach (var panel in panels)
            Add(Episode(panel));
    }

    /// <summary>Brings what can be done next into sight.</summary>
    public void ShowNext()
    {
        if (panels.FirstOrDefault(static panel => panel is { IsReached: true, IsBan: false, Episode.isClear: false }) is not { } next)
            return;
        var room = scroll.Room;
        scroll.Halt();
        scroll.Offset = new(0, Math.Clamp(PlaceOf(next).Y - Owner.Rect.Height / 2, 0, room.Y));
    }

    private static int StageOf(StoryMapPanel panel) =>
        DataBaseRoot.Original.story_master.GetData(panel.Episode.storyMasterId)?.battle_stage_id ?? 0;

    /// <summary>From the upper left corner of the map.</summary>
    private static Vector2 PlaceOf(StoryMapPanel panel) => new(Width / 2 + panel.Place * Side, panel.Step * StepHeight + 140);

    private SceneObject Way(StoryMapPanel from, StoryMapPanel to)
    {
        var (begin, end) = (PlaceOf(from), PlaceOf(to));
        var way = end - begin;
        var line = Ui.Node("way", way.Length(), 12)
            .Add(
                new Image
                {
                    Color =
                        to.IsBan ? Style.Color(Tint.Night500, .6f)
                        : to.Episode.isClear ? Style.Color(Tint.Lime)
                        : Style.Color(Tint.White, .5f),
                }
            );
        var middle = (begin + end) / 2;
        UiKit.At(line, 0, 1, middle.X, -middle.Y);
        line.Owner.Transform.LocalRotation = Turn.Degrees(0, 0, -MathF.Atan2(way.Y, way.X) * 180 / MathF.PI);
        return line.Owner;
    }

    private SceneObject Episode(StoryMapPanel panel)
    {
        var episode = panel.Episode;
        var isOpen = panel.IsReached && !panel.IsBan && !episode.isLock;
        var icon = Ui.FrameIcon((int)IconSize);
        icon.ShowFace(episode.opponentId);
        icon.look =
            !isOpen ? Surfaces.Cell.Locked
            : episode.isClear ? Surfaces.Cell.Normal
            : Surfaces.Cell.Selected;
        icon.Label(episode.isClear ? Words.Of(World, Texts.Str.Done) : "");
        if (panel.IsBranch)
            icon.Label(Words.Of(World, Texts.Str.YourChoice), Tint.Gold);
        icon.New(isOpen && episode.isNew);
        if (isOpen && episode.challengeMax > 0)
            icon.Numbers("", $"{episode.challengeClearCount}/{episode.challengeMax}");
        icon.SetOnButtonPressEvent(_ => press(panel));
        var name = Ui.Label(
            $"{episode.numberName} {episode.titleName}",
            Style.OnPicture,
            isOpen ? Tint.White : Tint.Mist,
            320,
            Align.Center
        );
        name.Overflow = Overflow.Fit;
        void ShowRewards() => SceneRoot.Instance.Open<SelectionStoryRewardList>(list => list.Setting(episode.storyMasterId));
        var gifts = Ui.IconButton("gift", size: 72);
        gifts.AddOnClickEvent(ShowRewards);
        var featured = Ui.Row(
            8,
            [
                .. (isOpen ? panel.Featured : []).Select(thing =>
                {
                    var small = Ui.FrameIcon(FeaturedSize);
                    small.ShowItem((ItemCategory.Type)thing.CategoryId, thing.ItemId);
                    small.SetOnButtonPressEvent(_ => ShowRewards());
                    return (Element)small;
                }),
            ]
        );
        var place = PlaceOf(panel);
        return UiKit.At(
            Ui.Node(
                "episode",
                320,
                240,
                UiKit.TopLeft(gifts, 250, 100),
                UiKit.TopLeft(icon, (320 - IconSize) / 2, 0),
                UiKit.TopLeft(name, 0, 188),
                UiKit.At(featured, .5f, 0, 0, -FeaturedSize / 2 + 4)
            ),
            0,
            1,
            place.X,
            -place.Y - 30
        );
    }

    private void Add(SceneObject part)
    {
        part.SetParent(content, keepWorld: false);
        shown.Add(part);
    }
}
