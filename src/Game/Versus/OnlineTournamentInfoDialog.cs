using Vortan.Api;
using Vortan.Data.Rules;
using Vortan.Game.Items;

namespace Vortan.Game.Versus;

/// <summary>Tells of a cup that has begun, or of the tickets that came for it.</summary>
public sealed class OnlineTournamentInfoDialog(BoxFrame frame) : BoxDialog(frame)
{
    private const int CupBegins = 1600,
        TicketsCome = 1004;

    private GetTournamentTopInfoResponse? cup;
    private Item? ticket;

    public required Text tournamentTitleText { get; init; }
    public required Text tournamentDetailText { get; init; }
    public required Text tournamentTimeText { get; init; }
    public required FrameIcon itemIcon { get; init; }

    [Screen("OnlineTournamentInfoDialog")]
    private static SceneObject View(UiKit ui)
    {
        var name = ui.Label("", Style.Name, Tint.LimeText, BoxDialogs.Inner, Align.Center);
        name.Overflow = Overflow.Fit;
        var (detail, time) = (
            ui.Paragraph("", BoxDialogs.Inner, align: Align.Center),
            ui.Label("", Style.Caption, Tint.Soft, BoxDialogs.Inner, Align.Center)
        );
        var (icon, close) = (ui.FrameIcon(220), ui.CloseButton());
        return ui.Box(
            Texts.Onl.Cup,
            frame => new OnlineTournamentInfoDialog(frame)
            {
                tournamentTitleText = name,
                tournamentDetailText = detail,
                tournamentTimeText = time,
                itemIcon = icon,
                buttons = [close],
            },
            name,
            icon,
            detail,
            time,
            close
        );
    }

    public void SettingTournamentStartInfo(GetTournamentTopInfoResponse cup) => (this.cup, ticket) = (cup, null);

    public void SettingDistributionInfo(Item ticket) => (cup, this.ticket) = (null, ticket);

    protected override void Show()
    {
        itemIcon.Owner.Active = ticket != null;
        tournamentTitleText.Owner.Active = tournamentTimeText.Owner.Active = cup != null;
        if (ticket != null)
        {
            itemIcon.ShowItem(new ItemParamData((ItemCategory.Type)ticket.CategoryId, ticket.ItemId, ticket.ItemCount));
            tournamentDetailText.Content = Words.Of(
                World,
                Texts.Onl.TicketsCame,
                UserDataRoot.Instance.ItemParameter.GetItemName(ItemCategory.Type.TOURNAMENT_TICKET, ticket.ItemId),
                ticket.ItemCount
            );
        }
        if (cup == null)
            return;
        Title = Words.Of(World, Texts.Onl.CupBegins);
        var row = DataBaseRoot.Original.tournament_set_master.GetData(cup.TournamentSetId);
        tournamentTitleText.Content = row == null ? Words.Of(World, Texts.Onl.Cup) : Words.Of(World, Kind.TOURNAMENT_NAME, row.name_id);
        tournamentDetailText.Content = row == null ? "" : Words.Of(World, Kind.TOURNAMENT_DETAIL, row.detail_id);
        tournamentTimeText.Content = Words.Of(
            World,
            Texts.Onl.FromTo,
            TimeFunction.GetShortString(cup.StartDate),
            TimeFunction.GetShortString(cup.EndDate)
        );
    }

    /// <summary>What the cup has to tell, once: that it has begun, and what tickets have come.</summary>
    public static IEnumerator Tell(SceneRoot root)
    {
        if (UserDataRoot.Instance.UserData.Rating.TournamentTopInfo is not { TournamentSetId: >= 0 } cup)
            yield break;
        if (cup.NewTournament != 0)
            yield return root.Ask<OnlineTournamentInfoDialog>(dialog => dialog.SettingTournamentStartInfo(cup));
        cup.NewTournament = 0;
        if (cup.GivenCostItemList.Count == 0)
            yield break;
        foreach (var ticket in cup.GivenCostItemList.ToArray())
            yield return root.Ask<OnlineTournamentInfoDialog>(dialog => dialog.SettingDistributionInfo(ticket.Item));
        cup.GivenCostItemList.Clear();
        yield return root.ItemGetProc(ItemParameter.TAG_TOURNAMENT_REWARD, isShown: true);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        General.Sounds.Play(cup != null ? CupBegins : TicketsCome);
    }
}
