using Vortan.Api;

namespace Vortan.Game.Crews;

/// <summary>Who is aboard, and who would like to be. The captain decides, everybody cheers.</summary>
public sealed class CargoMemberList(PageFrame frame) : MenuPage(frame)
{
    private sealed record Person(long Id, string Name, int Fighter, int Level, GuildMember? Member);

    private readonly List<Person> members = [], asking = [];
    private ThingList<Person> list = null!;

    public required TabButtonGroup tabs { get; init; }

    private static GetGuildHomeInfoResponse? Home => UserDataRoot.Instance.UserData.Cargo.CargoHome.response;

    [Screen("CargoMemberList")]
    private static SceneObject View(UiKit ui)
    {
        CargoMemberList page = null!;
        var tabs = ui.TabGroup(1024, 88, ui.Of(Kind.CARGO, 1005), ui.Of(Kind.CARGO, 1006));
        var list = ui.Rows<Person>((person, row) => page.Fill(person, row), person => page.Run(page.Manage(person)), person => page.Run(page.Act(person)));
        return ui.Page(ui.Of(Kind.CARGO, 1000), frame => page = new CargoMemberList(frame) { tabs = tabs, list = list }, tabs, list);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        tabs.SetOnTabChangeEvent(_ => Show());
    }

    protected override IEnumerator Load()
    {
        yield return CargoFunction.Refresh(Root);
        yield return CargoFunction.Ask(Root, new GetGuildMemberListRequest(0, Home?.GuildId ?? -1, 1), answer =>
        {
            members.Clear();
            members.AddRange(answer.GuildMemberList.OrderByDescending(static member => member.PointOverall)
                .Select(static member => new Person(member.UserId, member.UserName.ToString(), member.CharacterId, member.CharacterLevel, member)));
        });
        if (CargoFunction.IsCaptain)
            yield return CargoFunction.Ask(Root, new GetGuildPendingUserListRequest(0, 1), answer =>
            {
                asking.Clear();
                asking.AddRange(answer.PendingUserList.Select(static user => new Person(user.UserId, user.PlayerName.ToString(), user.CharacterId, user.CharaLevel, null)));
            });
    }

    protected override void Show()
    {
        tabs.Owner.Active = CargoFunction.IsCaptain;
        Arrange();
        var most = DataBaseRoot.Original.guild_common_setting.Number("support_max_num", 3);
        Count = Words.Of(World, Texts.Cargo.CheersLeft, Math.Max(0, most - (Home?.SupportCount ?? 0)));
        list.Show(tabs.currentIndex == 1 ? asking : members, ui.Of(Kind.CARGO, 1021));
    }

    private UiKit ui => Root.Ui;

    private static bool IsOneself(Person person) => person.Id == UserDataRoot.Instance.localSaveData.userData.uid;

    private void Fill(Person person, RowCell row)
    {
        row.Show(person.Name, person.Member is { } known ? Words.Of(World, Texts.Cargo.PointsNow, Numbers.Grouped(known.PointOverall)) : "").Picture(icon => icon.ShowFighter(person.Fighter, person.Level, 0));
        if (person.Member is not { } member) row.Action(Words.Of(World, Texts.Cargo.Accept));
        else
        {
            if (member.MemberAttribute == 1) row.Tag(Words.Of(World, Texts.Cargo.Captain));
            if (!IsOneself(person)) row.Action(Words.Of(World, member.Supported != 0 ? Texts.Cargo.Cheered : Texts.Cargo.Cheer), member.Supported == 0);
        }
    }

    private IEnumerator Act(Person person)
    {
        if (person.Member == null) yield return Decide(person, isWanted: true);
        else
        {
            var isDone = false;
            yield return CargoFunction.Ask(Root, new SupportGuildMemberRequest(0, person.Id, TimeFunction.NowUnixTime), _ => isDone = true);
            if (isDone) yield return Root.Notice(Words.Of(World, Kind.CARGO, 1029, person.Name));
            General.UIHeader.Refresh();
        }
        yield return Again();
    }

    /// <summary>What a captain can do with somebody else.</summary>
    private IEnumerator Manage(Person person)
    {
        if (!CargoFunction.IsCaptain || IsOneself(person)) yield break;
        if (person.Member == null)
        {
            var refuse = Root.Confirm(Words.Of(World, Kind.CARGO, 1028), person.Name);
            yield return refuse;
            if (refuse.IsYes) yield return Decide(person, isWanted: false);
        }
        else
        {
            var pick = Root.Choose(person.Name, [Words.Of(World, Texts.Cargo.MakeCaptain), Words.Of(World, Texts.Cargo.LetGo)]);
            yield return pick;
            if (pick.Index is not { } choice) yield break;
            var question = Root.Confirm(Words.Of(World, Kind.CARGO, choice == 0 ? 1025 : 1024), person.Name);
            yield return question;
            if (!question.IsYes) yield break;
            if (choice == 0) yield return CargoFunction.Ask(Root, new ChangeGuildMasterRequest(0, TimeFunction.NowUnixTime, person.Id));
            else yield return CargoFunction.Ask(Root, new ExpelGuildMemberRequest(0, person.Id, TimeFunction.NowUnixTime));
        }
        yield return Again();
    }

    private IEnumerator Decide(Person person, bool isWanted) =>
        CargoFunction.Ask(Root, new ApproveGuildEntryRequest(0, new GuildApproveInfo(person.Id, (byte)(isWanted ? 1 : 0)), TimeFunction.NowUnixTime));

    private IEnumerator Again()
    {
        yield return Load();
        Show();
    }
}
