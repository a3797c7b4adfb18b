/*
 * Queues completed missions and shows them one at a time on a banner at the top of the screen.
 * PoolItem fills the queue; OnUpdate measures how long the screen has been free and then starts
 * Notice for the first mission waiting. Notice is a routine that fills in the banner, slides it
 * in, lets it rest and slides it out, and the next one starts only after it is done. The two share
 * the field quiet, which OnUpdate writes and Notice reads again after loading a picture. ForceStop
 * ends the banner and drops the queue.
 */
using Vortan.Assets.Holders;
using Vortan.Engine.Animation;
using Vortan.Game.Draws;
using Vortan.Game.Versus;

namespace Vortan.Game.Missions;

/// <summary>Tells of completed missions over every screen but battles, one after the other.</summary>
public sealed class MissionNotice : Component
{
    private const float BANNER_WAIT_TIME = 3,
        Moves = .3f,
        Silence = .6f,
        Below = 8;
    private const int Width = 1000,
        Height = 160;

    private readonly Queue<mission_master.Data> mPoolMissionid = [];
    private Routine? run;
    /// <summary>
    /// Seconds for which the screen has been free without a break. One frame that isn't free sets
    /// it back to 0.
    /// </summary>
    private float quiet;

    /// <summary>On pages, also on those that lie over others, but not on dialogs, scenes, great moments and the results of a draw.</summary>
    internal static bool IsWelcome =>
        SceneRoot.Instance
            is {
                // A null scene fails this pattern as well, so OnUpdate may read currentScene
                // without a check once IsWelcome holds.
                isChange: false,
                currentScene: { isDialog: false, sceneType: not (SceneType.Battle or SceneType.Loading) } and not (IGreat or GachaResult)
            };

    public bool isPlaying => run is { IsDone: false };

    public required SceneObject MainGroup { get; init; }
    public required AnimationContller MainAnimation { get; init; }
    public required Text kind { get; init; }
    public required Text TitleText { get; init; }

    /// <summary>Missions of events and plans show their picture.</summary>
    public required SceneObject eventGround { get; init; }
    public required ArtView EventImage { get; init; }

    /// <summary>The reward waits until the mission's set has been paid for.</summary>
    public required Image lockSign { get; init; }

    public static MissionNotice Make(UiKit ui)
    {
        var (picture, shade) = (ui.Art(Width, Height, 40), ui.Picture(Tiles.PictureShade(Width, Height)));
        var ground = ui.Node("event", Width, Height, UiKit.TopLeft(picture, 0, 0), UiKit.TopLeft(shade, 0, 0));
        var (kind, title) = (
            ui.Label("", new TextStyle(30, 800) { Outline = 3 }, Tint.Lime, Width - 220),
            ui.Label("", new TextStyle(42, 900) { Outline = 3 }, Tint.White, Width - 220)
        );
        title.Overflow = Overflow.Fit;
        var sign = ui.Icon("lock", 72, Tint.Mist, Tint.Night800);
        var banner = ui.Surface(
            Surfaces.Slat("mission done", Height, (Tint.Night700, Tint.Night900), 1, edge: .28f, shadow: .3f),
            Width,
            Height,
            UiKit.TopLeft(ground, 0, 0),
            UiKit.TopLeft(ui.Icon("check", 92, Tint.Lime, Tint.Ink), 44, 34),
            UiKit.TopLeft(kind, 170, 26),
            UiKit.TopLeft(title, 170, 72),
            UiKit.At(sign, 1, .5f, -84)
        ).Owner;
        // Notice plays these by name, so the names must match there. The slides of 1080 exceed the
        // width of 1000 and so begin or end clear of the resting place.
        var moves = ui.States(
            banner,
            ("in", Move.Slide(new(-1080, 0), default, Moves, Eases.OutCubic)),
            ("limited_in", Move.Slide(new(-1080, 0), default, Moves, Eases.OutCubic).With(Move.Scale(1.12f, 1, Moves, Eases.OutBack))),
            ("limited_locked_in", Move.Slide(new(0, -300), default, Moves, Eases.OutCubic)),
            ("out", Move.Slide(default, new(1080, 0), Moves, Eases.InCubic))
        );
        banner.Active = false;
        var notice = UiKit
            .At(ui.Node("mission notice", Width, Height, banner), .5f, 1, 0, -Below - Height / 2f)
            .Add(
                new MissionNotice
                {
                    MainGroup = banner,
                    MainAnimation = moves,
                    kind = kind,
                    TitleText = title,
                    eventGround = ground,
                    EventImage = picture,
                    lockSign = sign,
                }
            );
        ui.World.AddService(notice);
        return notice;
    }

    public void PoolItem(IEnumerable<mission_master.Data> completeList)
    {
        // Missions join at the end and aren't compared with those waiting: one that is handed in
        // twice is shown twice.
        foreach (var mission in completeList)
            mPoolMissionid.Enqueue(mission);
    }

    public void ForceStop()
    {
        // Stopping cuts Notice off before its last line, which would hide the banner, so it is
        // hidden here.
        StopAll();
        mPoolMissionid.Clear();
        MainGroup.Active = false;
    }

    protected override void OnUpdate()
    {
        // Lessons of a page begin first.
        var isFree = GeneralRoot.Instance is { uiTutorial.isShow: false } && IsWelcome && SceneRoot.Instance.currentScene!.isSceneEnable;
        quiet = isFree ? quiet + World.Clock.Delta : 0;
        // A running banner doesn't reset quiet, so the next mission can follow as soon as it is
        // done. A world without a PvpMessageNotice doesn't hold the banner back.
        if (quiet > Silence && mPoolMissionid.Count > 0 && !isPlaying && World.FindService<PvpMessageNotice>() is not { IsPool: true })
            run = Run(Notice(mPoolMissionid.Dequeue()));
    }

    private IEnumerator Notice(mission_master.Data mission)
    {
        // A mission whose set isn't found gets -1 here. Types without a case below have no set
        // name, and TrimEnd then takes away the two spaces before it.
        var type = (MissionType)(Master.mission_set_master.GetData(mission.mission_set_id)?.mission_type ?? -1);
        var set = type switch
        {
            MissionType.Beginner => Words.Of(World, Texts.Mis.FirstFlight),
            MissionType.Normal => Words.Of(World, Texts.Mis.MissionsTab),
            MissionType.Event => Words.Of(World, Texts.Mis.Event),
            MissionType.MissionPlan => Words.Of(World, Texts.Mis.Missions),
            MissionType.Daily => Words.Of(World, Texts.MissionSetName.Daily),
            _ => "",
        };
        (kind.Content, TitleText.Content) = (
            $"{Words.Of(World, Texts.Mis.JustDone)}  {set}".TrimEnd(),
            MissionFunction.GetMissionDetail(World, mission)
        );
        eventGround.Active = type is MissionType.Event or MissionType.MissionPlan;
        if (eventGround.Active)
        {
            yield return EventImage.Show(MissionHolder.GetBannerData(mission.banner_id));
            // A battle or a lesson may have begun meanwhile.
            while (quiet <= Silence)
                yield return null;
        }
        // A set missing from the list counts as None, which gives the plain slide and no lock.
        var payment =
            MissionManager
                .Instance.MissionInfoList.FirstOrDefault(one => one.Mission.mission_set_id == mission.mission_set_id)
                ?.stoneConsumeStatus
            ?? StoneConsumeStatus.None;
        lockSign.Enabled = payment == StoneConsumeStatus.Unused;
        // Pages without a header have their title and the way back at the top.
        var top = SceneRoot.Instance.currentScene is { sceneType: SceneType.Info } ? MenuPage.TopOf(PageKind.Over) : Below;
        // The page may differ from that of the last banner, so the place is set anew each time:
        // with 8 above it, the offset is -8 - 80 = -88.
        UiKit.At(Owner, .5f, 1, 0, -top - Height / 2f);
        MainGroup.Active = true;
        MainAnimation.Play(
            payment switch
            {
                StoneConsumeStatus.Used => "limited_in",
                StoneConsumeStatus.Unused => "limited_locked_in",
                _ => "in",
            }
        );
        // The waits go by the clock and not by the animation's end: .3 + 3 seconds here, then .3
        // for the way out. As the states are built from Moves too, both stay in step when it
        // changes.
        yield return Wait.Seconds(Moves + BANNER_WAIT_TIME);
        MainAnimation.Play("out");
        yield return Wait.Seconds(Moves);
        MainGroup.Active = false;
    }
}
