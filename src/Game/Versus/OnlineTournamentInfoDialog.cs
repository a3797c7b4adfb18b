using Vortan.Api;
using Vortan.Game.Items;

namespace Vortan.Game.Versus;

/// <summary>A cup has begun, or entries for it have come.</summary>
public sealed class OnlineTournamentInfoDialog(CommonRewardDialog.Band band, FrameIcon[] gifts) : GiftsDialog(band, gifts)
{
    protected override int Fanfare => 1600;

    [Screen("OnlineTournamentInfoDialog")]
    private static SceneObject View(UiKit ui) => Build(ui, static (band, gifts) => new OnlineTournamentInfoDialog(band, gifts));

    public void Setting(GetTournamentTopInfoResponse cup)
    {
        var row = DataBaseRoot.Original.tournament_set_master.GetData(cup.TournamentSetId);
        string[] lines =
        [
            row == null ? "" : Words.Of(World, Kind.TOURNAMENT_NAME, row.name_id),
            Words.Of(World, Texts.Onl.FromTo, TimeFunction.GetShortString(cup.StartDate), TimeFunction.GetShortString(cup.EndDate)),
            row == null || cup.NewTournament == 0 ? "" : Words.Of(World, Kind.TOURNAMENT_DETAIL, row.detail_id),
        ];
        Setting(
            Words.Of(World, cup.NewTournament != 0 ? Texts.Onl.CupBegins : Texts.Onl.Cup),
            string.Join("\n", lines).Trim(),
            cup.GivenCostItemList.Things()
        );
    }

    /// <summary>What the cup has to tell, once.</summary>
    public static IEnumerator Tell(SceneRoot root)
    {
        if (
            UserDataRoot.Instance.UserData.Rating.TournamentTopInfo is not { TournamentSetId: >= 0 } cup
            || cup is { NewTournament: 0, GivenCostItemList.Count: 0 }
        )
            yield break;
        yield return root.Open<OnlineTournamentInfoDialog>(moment => moment.Setting(cup));
        cup.NewTournament = 0;
        if (cup.GivenCostItemList.Count == 0)
            yield break;
        cup.GivenCostItemList.Clear();
        yield return root.ItemGetProc(ItemParameter.TAG_TOURNAMENT_REWARD, isShown: true);
    }
}
