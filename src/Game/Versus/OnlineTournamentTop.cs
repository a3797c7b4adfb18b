using Vortan.Api;
using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Data.Rules;
using Vortan.Data.Save;
using Vortan.Game.Items;
using Vortan.Game.Party;
using Vortan.Matches;
using Vortan.Net;

namespace Vortan.Game.Versus;

/// <summary>The cup: when it is open, who goes, what a battle takes, and what the wins bring.</summary>
public sealed class OnlineTournamentTop(PageFrame frame) : MenuPage(frame)
{
    private const int None = -1,
        MostCounted = 999,
        MostPoints = 99_999,
        LaterTimes = 2;

    private GetTournamentTopInfoResponse? cup;
    private List<TournamentReward> rewards = [];

    public required Text titleText { get; init; }
    public required Text tpNum { get; init; }
    public required Text stateText { get; init; }
    public required Text otherTimeSchedules { get; init; }
    public required Text recordText { get; init; }
    public required Text costText { get; init; }
    public required PartyPages party { get; init; }
    public required FrameIcon[] barred { get; init; }
    public required ButtonExpansion termsButton { get; init; }
    public required ThingList<TournamentReward> list { get; init; }

    /// <summary>What there is only while a cup runs.</summary>
    public required SceneObject[] enableScheduleObjects { get; init; }
    public required ButtonExpansion fightButton { get; init; }

    /// <summary>What there is between two cups.</summary>
    public required SceneObject sky { get; init; }

    /// <summary>How long the player still has to wait.</summary>
    public required Text daysText { get; init; }

    private static ClientRequest Server => ClientRequest.Instance;
    private static UserData Player => UserDataRoot.Instance.UserData;

    [Screen("OnlineTournamentTop")]
    private static SceneObject View(UiKit ui)
    {
        OnlineTournamentTop page = null!;
        var (title, points) = (ui.Label("", Style.Name, Tint.White, 620), ui.Label("", Style.Cell, Tint.Gold, 320, Align.Right));
        var (state, record) = (ui.Label("", Style.Cell, Tint.Lime, 960), ui.Label("", Style.Cell, Tint.White, 960));
        var (later, cost) = (ui.Label("", Style.Caption, Tint.Mist, 960), ui.Label("", Style.Caption, Tint.Mist, 960));
        foreach (var text in new[] { title, points, state, later, record, cost })
            text.Overflow = Overflow.Fit;
        var status = ui.Surface(
            Surfaces.Glass(),
            1024,
            284,
            UiKit.TopLeft(title, 32, 10),
            UiKit.TopLeft(points, 672, 26),
            UiKit.TopLeft(state, 32, 94),
            UiKit.TopLeft(later, 32, 144),
            UiKit.TopLeft(record, 32, 184),
            UiKit.TopLeft(cost, 32, 234)
        );
        var parties = ui.PartyPages(_ => page.Root.Go("CharacterSelect"), hasPower: false);
        var barred = Enumerable.Range(0, 5).Select(_ => ui.FrameIcon(110)).ToArray();
        var away = ui.Row(20, [.. barred.Select(static icon => (Element)icon)]);
        var list = ui.Rows<TournamentReward>((reward, row) => page.Fill(reward, row), height: 110);
        var fight = ui.Button(Texts.Onl.CupFight, width: 640, height: 116, icon: "trophy");
        fight.onClick += () => page.Run(page.Root.EnterRing(OnlineBattleType.Tournament));
        foreach (var icon in barred)
            icon.button!.onClick += () => page.ShowBarred();
        var terms = ui.Button(Texts.Onl.EqualTermsTitle, ButtonLook.Night, 640, 96, "info");
        terms.onClick += () =>
            page.Root.Open<OnlineTournamentRuleDialog>(dialog =>
                dialog.SettingCustom(Words.Of(page.World, Texts.Onl.EqualTermsTitle), page.Sync!)
            );
        SceneObject[] headings = [ui.Heading(Texts.Onl.WhoStaysHome, 1024), ui.Heading(Texts.Onl.CupRewards, 1024)];
        var days = ui.Label("", Style.Name, Tint.White, 960, Align.Center);
        days.Overflow = Overflow.Fit;
        var sky = ui.Node(
                "sky",
                1024,
                900,
                UiKit.At(ui.SunFlash(1400), .5f, .5f, 0, 60),
                UiKit.At(ui.Icon("trophy", 380, Tint.Gold, Tint.GoldHigh), .5f, .5f, 0, 60),
                UiKit.At(days, .5f, .5f, 0, -220),
                UiKit.At(ui.Note(Texts.Onl.CupInvites, width: 900), .5f, .5f, 0, -330)
            )
            .Add(new OpenSky())
            .Owner;
        return ui.Page(
            Texts.Onl.Cup,
            frame =>
                page = new OnlineTournamentTop(frame)
                {
                    titleText = title,
                    tpNum = points,
                    stateText = state,
                    otherTimeSchedules = later,
                    recordText = record,
                    costText = cost,
                    party = parties,
                    barred = barred,
                    termsButton = terms,
                    list = list,
                    enableScheduleObjects = [.. headings, parties.Owner, away, list.Owner, fight.Owner],
                    sky = sky,
                    daysText = days,
                    fightButton = fight,
                },
            status,
            parties,
            headings[0],
            away,
            terms,
            headings[1],
            list,
            sky,
            fight
        );
    }

    protected override IEnumerator Load()
    {
        yield return OnlineMatch.Recover(told => lateResult = told);
        yield return Server.GetTournamentTopInfo();
        cup = Player.Rating.TournamentTopInfo;
        if (cup is not { TournamentSetId: not None })
            yield break;
        yield return Server.GetTournamentRewardList(
            new GetTournamentRewardListRequest(0, 1, cup.TournamentSetId),
            answer => rewards = answer.TournamentRewardList
        );
    }

    private Result? lateResult;

    private tournament_set_master.Data? Row => DataBaseRoot.Original.tournament_set_master.GetData(cup?.TournamentSetId ?? None);

    protected override void Show()
    {
        party.Show(BattleMode.Tournament, isTournament: true);
        var isOn = cup is { TournamentSetId: not None };
        foreach (var part in enableScheduleObjects)
            part.Active = isOn;
        sky.Active = !isOn;
        list.Show(isOn ? rewards : [], "");
        // Whether the ring is open is asked at the touch: whoever reads the hours here may wait for it.
        if (isOn && cup!.CurrentCostItemNum >= cup.CostItemNum)
            fightButton.Active(isForce: true);
        else
            fightButton.Disable(isForce: true);
        foreach (var (i, icon) in barred.Index())
        {
            icon.Owner.Active = isOn && i < cup!.UnusableCharacterIdList.Count;
            if (icon.Owner.Active)
                icon.ShowFace(cup!.UnusableCharacterIdList[i]);
        }
        termsButton.Owner.Active = Sync != null;
        Arrange();
        if (isOn)
        {
            ShowStatus(cup!);
            return;
        }
        stateText.Content = Words.Of(World, Texts.Onl.CupClosed);
        // Some servers tell when the next one comes.
        daysText.Content = cup is { StartDate: > 0 }
            ? GeneralFunction.MakeTimeSpanText(
                World,
                TimeFunction.FromUnixTime(cup.StartDate) - TimeFunction.NowDateTime,
                GeneralFunction.TimeSpanTextOption.Before
            )
            : "";
        otherTimeSchedules.Content = cup is { StartDate: > 0 } ? $"{Words.Of(World, Texts.Onl.NextTime)} {DaysOf(cup)}" : "";
    }

    private string DaysOf(GetTournamentTopInfoResponse cup) =>
        Words.Of(World, Texts.Onl.FromTo, TimeFunction.GetShortString(cup.StartDate), TimeFunction.GetShortString(cup.EndDate));

    private void ShowStatus(GetTournamentTopInfoResponse cup)
    {
        Count = DaysOf(cup);
        titleText.Content = Row is { } row ? Words.Of(World, Kind.TOURNAMENT_NAME, row.name_id) : "";
        tpNum.Content = Words.Of(World, Texts.Onl.PointsN, Numbers.Grouped(Math.Min(cup.TotalTp, MostPoints)));
        string[] times = [.. CupTimes.Of(World, cup)];
        stateText.Content = times.Length > 0 ? times[0] : Words.Of(World, Texts.Onl.CupHasEnded);
        otherTimeSchedules.Content = string.Join("   ", times.Skip(1).Take(LaterTimes));
        recordText.Content = Words.Of(
            World,
            Texts.Onl.CupRecord,
            Math.Min(cup.TotalBattleCount, MostCounted),
            Math.Min(cup.TotalWinCount, MostCounted),
            cup.MaxStreakCount
        );
        var ticket = UserDataRoot.Instance.ItemParameter.GetItemName((ItemCategory.Type)cup.CostItemType, cup.CostItemId);
        costText.Content = Words.Of(World, Texts.Onl.CupCost, ticket, cup.CostItemNum, cup.CurrentCostItemNum);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            yield return Root.TellLateResult(lateResult);
            lateResult = null;
            yield return OnlineTournamentInfoDialog.Tell(Root);
        }
    }

    /// <summary>What this cup makes equal; most leave everybody as he is.</summary>
    private CustomSettingData? Sync =>
        Row is { } row
        && CustomSettingData.CreateSync(World, row.sync_level, row.sync_class, row.sync_rank, Words.Of(World, Texts.Onl.EqualTerms))
            is { contents.Count: > 0 } sync
            ? sync
            : null;

    private void ShowBarred() =>
        Root.Open<OnlineTournamentRuleDialog>(dialog =>
            dialog.SettingCharacterList(Words.Of(World, Texts.Onl.WhoMayNotCome), cup?.UnusableCharacterIdList ?? [])
        );

    private void Fill(TournamentReward reward, RowCell row)
    {
        var things = reward.RewardList.Select(item => RewardWords.Of((ItemCategory.Type)item.CategoryId, item.ItemId, item.ItemCount));
        row.Show(
            Words.Of(World, Texts.Onl.WinsN, reward.WinFloorCount),
            string.Join("   ", things),
            cup!.TotalWinCount >= reward.WinFloorCount ? Surfaces.Cell.Selected : Surfaces.Cell.Normal
        );
        if (reward.RewardList is [var first, ..])
            row.Picture(icon => icon.ShowThing((ItemCategory.Type)first.CategoryId, first.ItemId));
    }
}
