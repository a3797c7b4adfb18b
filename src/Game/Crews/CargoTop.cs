using Vortan.Api;
using Vortan.Data.Items;
using Vortan.Data.Rules;

namespace Vortan.Game.Crews;

/// <summary>The crew's home: how its race stands, and what all members work for together.</summary>
public sealed class CargoTop(PageFrame frame) : MenuPage(frame)
{
    private const int CurrentSeason = -1;
    private const byte Done = 1, Taken = 2;

    private GetGuildInfoResponse own = new(), rival = new();
    private List<GuildMissionInfo> missions = [];

    public required FrameIcon emblem { get; init; }
    public required Text raceText { get; init; }
    public required CommonGage gauge { get; init; }
    public required ThingList<GuildMissionInfo> list { get; init; }

    private static GetGuildHomeInfoResponse? Home => UserDataRoot.Instance.UserData.Cargo.CargoHome.response;

    [Screen("CargoTop")]
    private static SceneObject View(UiKit ui)
    {
        CargoTop page = null!;
        var emblem = UiKit.At(ui.FrameIcon(190), 0, .5f, 130);
        var race = UiKit.At(ui.Label("", Style.Caption, Tint.White, 740, Align.Left, 140), 1, .5f, -400, 24);
        race.Overflow = Overflow.Wrap;
        var gauge = UiKit.At(ui.GaugeBar(720, 26, (Tint.LimeHigh, Tint.Lime)), 1, .5f, -400, -78);
        var panel = ui.Surface(Surfaces.Glass(), 1024, 250, emblem, race, gauge);
        var doors = ui.Row(16, Door(ui.Of(Kind.CARGO, 1000), () => page.Root.Open<CargoMemberList>()), Door(Texts.Cargo.LogTitle, () => page.Root.Open<CargoLog>()),
            Door(Texts.Cargo.Ranking, () => page.Root.Open<CargoRankingDetail>()), Door(ui.Of(Kind.CARGO, 504), () => page.Root.Open<CargoSetting>()));
        var list = ui.Rows<GuildMissionInfo>((mission, row) => page.Fill(mission, row), action: mission => page.Run(page.Collect(mission)), height: 150);
        return ui.Page(ui.Of(Kind.CARGO, 0), frame => page = new CargoTop(frame) { emblem = emblem, raceText = race, gauge = gauge, list = list }, panel, doors, list);

        ButtonExpansion Door(Phrase words, Action open)
        {
            var door = ui.Button(words, ButtonLook.Light, 244, 92);
            door.onClick += open;
            return door;
        }
    }

    protected override IEnumerator Load()
    {
        yield return CargoFunction.Refresh(Root);
        if (Home is not { GuildId: not (0 or -1) } home) yield break;
        yield return CargoFunction.Ask(Root, new GetGuildInfoRequest(0, home.GuildId, "", CurrentSeason), answer => own = answer);
        if (home.RivalGuildId != 0) yield return CargoFunction.Ask(Root, new GetGuildInfoRequest(0, home.RivalGuildId, "", CurrentSeason), answer => rival = answer);
        yield return CargoFunction.Ask(Root, new GetGuildMissionInfoRequest(0, 1), answer => missions = answer.GuildMissionList);
    }

    protected override void Show()
    {
        Title = own.GuildBasicInfo.GuildName.ToString();
        Count = CargoFunction.Describe(World, own.GuildBasicInfo).Split('\n')[0];
        CargoFunction.ShowEmblem(emblem, own.GuildBasicInfo.IconId);
        var rest = TimeSpan.FromMilliseconds(CrewWeek.End(CrewWeek.Of(TimeFunction.NowUnixTime)) - TimeFunction.NowUnixTime);
        var place = own.RankingOverall > 0 ? Words.Of(World, Texts.Cargo.PlaceNow, own.RankingOverall) : Words.Of(World, Kind.CARGO, 6307);
        raceText.Content = $"{place}\n{Words.Of(World, Texts.Cargo.Race, Numbers.Grouped(own.PointOverall), $"{Numbers.Grouped(rival.PointOverall)} ({rival.GuildBasicInfo.GuildName})")}\n"
            + Words.Of(World, Texts.Cargo.RaceEnds, GeneralFunction.MakeTimeSpanText(World, rest, GeneralFunction.TimeSpanTextOption.DispatchLimit));
        gauge.Setup(own.PointOverall + rival.PointOverall == 0 ? .5f : (float)own.PointOverall / (own.PointOverall + rival.PointOverall));
        list.Update(missions);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            if (Home is not { } home) yield break;
            if (CargoFunction.NewsOf(home) is { } news) yield return Root.Notice(Words.Of(World, Kind.CARGO, news));
            if (!UserDataRoot.Instance.UserData.Cargo.CargoHome.isJoined)
            {
                Root.Open<CargoSearch>();
                yield break;
            }
            if (home.ReceivedSupportCount > 0) yield return Root.Notice(Words.Of(World, Kind.CARGO, 508));
            if (home.SeasonAggregateStatus == Done) yield return Root.Open<CargoSeasonResultDialog>();
            General.UIHeader.Refresh();
        }
    }

    private void Fill(GuildMissionInfo mission, RowCell row)
    {
        var goal = DataBaseRoot.Original.guild_mission.data.Find(data => data.mission_id == mission.MissionId);
        var target = Math.Max(1, goal?.param1_value ?? 1);
        row.Show($"{Words.Of(World, Kind.CARGO, 6200 + (goal?.mission_condition_id ?? 0))}: {Words.Of(World, Texts.Cargo.AllOfUs, Numbers.Grouped(target))}").Share((float)mission.MissionCurrentCount / target)
            .Picture(icon => icon.ShowThing(ItemCategory.Type.STONE, 0, 2, $"×{goal?.reward_guild_point}"));
        if (mission.MissionStatus == Done) row.Action(Words.Of(World, Texts.Com.Collect));
        else if (mission.MissionStatus == Taken) row.Tag(Words.Of(World, Texts.Total.Won));
        else row.Note($"{Numbers.Grouped(mission.MissionCurrentCount)}/{Numbers.Grouped(target)}");
    }

    private IEnumerator Collect(GuildMissionInfo mission)
    {
        yield return CargoFunction.Ask(Root, new ReceiveGuildMissionRewardRequest(0, [mission.MissionId], TimeFunction.NowUnixTime));
        yield return Root.ItemGetProc(ItemParameter.TAG_CARGO_MISSION_REWARD);
        yield return CargoFunction.Ask(Root, new GetGuildMissionInfoRequest(0, 1), answer => missions = answer.GuildMissionList);
        Show();
    }
}
