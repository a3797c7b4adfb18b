using System.Globalization;
using Vortan.Api;
using Vortan.Data.Rules;
using Vortan.Data.Save;
using Vortan.Net;

namespace Vortan.Game.Versus;

/// <summary>The cup: when it is open, what a battle takes, and what the wins bring.</summary>
public sealed class OnlineTournamentTop(PageFrame frame) : MenuPage(frame)
{
    private const int None = -1;

    private GetTournamentTopInfoResponse? cup;
    private List<TournamentReward> rewards = [];

    public required Text stateText { get; init; }
    public required Text recordText { get; init; }
    public required Text costText { get; init; }
    public required FrameIcon[] barred { get; init; }
    public required ButtonExpansion termsButton { get; init; }
    public required ThingList<TournamentReward> list { get; init; }
    public required ButtonExpansion fightButton { get; init; }

    private static ClientRequest Server => ClientRequest.Instance;
    private static UserData.RatingData Rating => UserDataRoot.Instance.UserData.Rating;

    [Screen("OnlineTournamentTop")]
    private static SceneObject View(UiKit ui)
    {
        OnlineTournamentTop page = null!;
        var state = ui.Label("", Style.Cell, Tint.Lime, 960);
        var record = ui.Label("", Style.Cell, Tint.White, 960);
        var cost = ui.Label("", Style.Caption, Tint.Mist, 960);
        foreach (var text in new[] { state, record, cost })
            text.Overflow = Overflow.Fit;
        var status = ui.Surface(
            Surfaces.Glass(),
            1024,
            188,
            UiKit.TopLeft(state, 32, 22),
            UiKit.TopLeft(record, 32, 76),
            UiKit.TopLeft(cost, 32, 130)
        );
        var barred = Enumerable.Range(0, 5).Select(_ => ui.FrameIcon(120)).ToArray();
        var away = ui.Row(20, [.. barred.Select(static icon => (Element)icon)]);
        var list = ui.Rows<TournamentReward>((reward, row) => page.Fill(reward, row), height: 120);
        var fight = ui.Button(Texts.Onl.CupFight, width: 640, height: 116, icon: "trophy");
        fight.onClick += () => page.Run(page.Fight());
        foreach (var icon in barred)
            icon.button!.onClick += () => page.ShowBarred();
        var terms = ui.Button(Texts.Onl.EqualTermsTitle, ButtonLook.Night, 640, 96, "info");
        terms.onClick += () =>
            page.Root.Open<OnlineTournamentRuleDialog>(dialog =>
                dialog.SettingCustom(Words.Of(page.World, Texts.Onl.EqualTermsTitle), page.Sync!)
            );
        return ui.Page(
            Texts.Onl.Cup,
            frame =>
                page = new OnlineTournamentTop(frame)
                {
                    stateText = state,
                    recordText = record,
                    costText = cost,
                    barred = barred,
                    termsButton = terms,
                    list = list,
                    fightButton = fight,
                },
            status,
            ui.Heading(Texts.Onl.WhoStaysHome, 1024),
            away,
            terms,
            ui.Heading(Texts.Onl.CupRewards, 1024),
            list,
            fight
        );
    }

    protected override IEnumerator Load()
    {
        yield return Server.GetTournamentTopInfo(new GetTournamentTopInfoRequest(0, 0), answer => cup = answer, static _ => false);
        if (cup is not { TournamentSetId: not None })
            yield break;
        Rating.UpdateTournamentTopInfo(cup);
        yield return Server.GetTournamentRewardList(
            new GetTournamentRewardListRequest(0, 1, cup.TournamentSetId),
            answer => rewards = answer.TournamentRewardList
        );
    }

    protected override void Show()
    {
        var isOn = cup is { TournamentSetId: not None };
        var isOpen = isOn && Window() is { IsOpen: true };
        list.Show(isOn ? rewards : [], Texts.Onl.CupClosed);
        if (isOpen)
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
        stateText.Content =
            !isOn ? Words.Of(World, Texts.Onl.CupClosed)
            : isOpen ? Words.Of(World, Texts.Onl.CupOpenNow)
            : Words.Of(World, Texts.Onl.CupNext, Window().Next);
        if (!isOn)
            return;
        Count = Words.Of(World, Texts.Onl.FromTo, TimeFunction.GetShortString(cup!.StartDate), TimeFunction.GetShortString(cup.EndDate));
        recordText.Content = Words.Of(World, Texts.Onl.CupRecord, cup.TotalBattleCount, cup.TotalWinCount, cup.MaxStreakCount);
        var ticket = UserDataRoot.Instance.ItemParameter.GetItemName((ItemCategory.Type)cup.CostItemType, cup.CostItemId);
        costText.Content = Words.Of(World, Texts.Onl.CupCost, ticket, cup.CostItemNum, cup.CurrentCostItemNum);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        if (cup is { TournamentSetId: not None })
            Run(Tell(cup));

        IEnumerator Tell(GetTournamentTopInfoResponse cup)
        {
            if (cup.NewTournament != 0)
                yield return Root.Ask<OnlineTournamentInfoDialog>(dialog => dialog.SettingTournamentStartInfo(cup));
            foreach (var ticket in cup.GivenCostItemList)
                yield return Root.Ask<OnlineTournamentInfoDialog>(dialog => dialog.SettingDistributionInfo(ticket.Item));
            if (cup.GivenCostItemList.Count > 0)
                yield return Root.ItemGetProc(ItemParameter.TAG_TOURNAMENT_REWARD, isShown: true);
            cup.NewTournament = 0;
            cup.GivenCostItemList.Clear();
        }
    }

    /// <summary>What this cup makes equal; most leave everybody as he is.</summary>
    private CustomSettingData? Sync =>
        DataBaseRoot.Original.tournament_set_master.GetData(cup?.TournamentSetId ?? None) is { } row
        && CustomSettingData.CreateSync(World, row.sync_level, row.sync_class, row.sync_rank, Words.Of(World, Texts.Onl.EqualTerms))
            is { contents.Count: > 0 } sync
            ? sync
            : null;

    /// <summary>Whoever wears pieces that do nothing here is told first.</summary>
    private IEnumerator Fight()
    {
        var isReady = false;
        yield return Root.AskAboutEquipment(BattleMode.Tournament, isYes => isReady = isYes);
        if (isReady)
            Root.Open<MatchingCutin>(static match => match.Setting(OnlineBattleType.Tournament));
    }

    private void ShowBarred() =>
        Root.Open<OnlineTournamentRuleDialog>(dialog =>
            dialog.SettingCharacterList(Words.Of(World, Texts.Onl.WhoMayNotCome), cup?.UnusableCharacterIdList ?? [])
        );

    /// <summary>Whether the ring is open, and when it opens next, in the player's own time.</summary>
    private (bool IsOpen, string Next) Window()
    {
        var now = DateTime.UtcNow + (TimeFunction.NowDateTime.ToUniversalTime() - DateTime.UtcNow);
        var day = now.Date;
        foreach (var window in cup!.TournamentScheduleList.OrderBy(static window => window.StartTime.ToString(), StringComparer.Ordinal))
        {
            var start = day + TimeSpan.Parse($"{window.StartTime}", CultureInfo.InvariantCulture);
            var end = day + TimeSpan.Parse($"{window.EndTime}", CultureInfo.InvariantCulture);
            if (now < start)
                return (false, start.ToLocalTime().ToString("t", CultureInfo.CurrentCulture));
            if (now < end)
                return (true, "");
        }
        var first = cup.TournamentScheduleList.Min(static window => window.StartTime.ToString());
        return (
            false,
            (day.AddDays(1) + TimeSpan.Parse(first ?? "0:0", CultureInfo.InvariantCulture))
                .ToLocalTime()
                .ToString("t", CultureInfo.CurrentCulture)
        );
    }

    private void Fill(TournamentReward reward, RowCell row)
    {
        var things = reward.RewardList.Select(item => RewardWords.Of((ItemCategory.Type)item.CategoryId, item.ItemId, item.ItemCount));
        row.Show(
            Words.Of(World, Texts.Onl.WinsN, reward.WinFloorCount),
            string.Join("   ", things),
            cup!.TotalWinCount >= reward.WinFloorCount ? Surfaces.Cell.Selected : Surfaces.Cell.Normal
        );
    }
}
