/*
 * Tells the player what the last cup answer brought: first that a new cup has begun, then, with
 * one dialog per item, which entry items came. Tell reads the stored TournamentTopInfo, opens the
 * dialogs in turn and wipes each kind of news once it has been shown. HasNews looks at the same
 * fields without changing them, so it has to be asked before Tell runs.
 */
using Vortan.Api;
using Vortan.Game.Items;

namespace Vortan.Game.Versus;

/// <summary>A cup has begun, or an entry for it has come.</summary>
public sealed class OnlineTournamentInfoDialog(CommonRewardDialog.Band band, GiftsDialog.Gifts gifts) : GiftsDialog(band, gifts)
{
    /// <summary>
    /// Set by each of the two Setting methods before it calls Setting, because one dialog class
    /// serves both kinds of news.
    /// </summary>
    private SystemCue sound;

    protected override SystemCue Fanfare => sound;

    [Screen("OnlineTournamentInfoDialog")]
    private static SceneObject View(UiKit ui) => Build(ui, static (band, gifts) => new OnlineTournamentInfoDialog(band, gifts));

    public void SettingTournamentStartInfo(GetTournamentTopInfoResponse cup)
    {
        sound = SystemCue.sys_Qualifying_Tournament_Beging;
        // Without a master row for this cup, the dialog falls back to a general title and shows
        // the dates alone.
        var row = Master.tournament_set_master.GetData(cup.TournamentSetId);
        var dates = VersusTimes.PeriodInLines(World, cup.StartDate, cup.EndDate);
        Setting(
            row == null ? Words.Of(World, Texts.Onl.CupBegins) : Words.Of(World, Kind.TOURNAMENT_NAME, row.name_id),
            row == null ? dates : $"{Words.Of(World, Kind.TOURNAMENT_DETAIL, row.detail_id)}\n{dates}",
            [],
            isGreat: true
        );
    }

    public void SettingDistributionInfo(ItemParamData item)
    {
        sound = SystemCue.sys_Other_RatingMuch_SeasonStart;
        var name = Things.GetItemName(item.ItemType, item.ItemId);
        Setting(Words.Of(World, Texts.Onl.Cup), Words.Of(World, Texts.Onl.CupEntryCame, name, item.Count), [item]);
    }

    /// <summary>The servers tell it only once, so a new day must not lead away from the page before the player has read it.</summary>
    public static bool HasNews => Player.Rating.TournamentTopInfo is { NewTournament: 1 } or { GivenCostItemList.Count: > 0 };

    /// <summary>What the cup has to tell, once.</summary>
    public static IEnumerator Tell(SceneRoot root)
    {
        if (Player.Rating.TournamentTopInfo is not { TournamentSetId: >= 0 } cup)
            yield break;
        if (cup.NewTournament != 0)
            yield return root.Open<OnlineTournamentInfoDialog>(dialog => dialog.SettingTournamentStartInfo(cup));
        // Cleared only after the dialog's yield, so a Tell that is cut short there leaves the news
        // standing.
        cup.NewTournament = 0;
        if (cup.GivenCostItemList.Count == 0)
            yield break;
        // The loop spans several dialogs, so it walks a copy; the list itself is emptied only
        // after the last one.
        foreach (var item in cup.GivenCostItemList.Things().ToArray())
            yield return root.Open<OnlineTournamentInfoDialog>(dialog => dialog.SettingDistributionInfo(item));
        cup.GivenCostItemList.Clear();
        yield return root.ItemGetProc(ItemParameter.TAG_TOURNAMENT_REWARD, isShown: true);
    }
}
