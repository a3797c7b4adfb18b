/*
 * Plays the messages about a recorded server answer one after another as a coroutine. Run fetches
 * what was recorded under the tag, opens a dialog, page or notice for each sort of gain, then asks
 * the server for whatever state the new things affect. FighterNews supplies the fighters in order,
 * TellTitles picks the titles worth showing, and Explain words the refusals. The record is cleared
 * last, because the steps before it still read from it.
 */
using Vortan.Api;
using Vortan.Data.Rules;
using Vortan.Game.Profile;
using Vortan.Net;
using Category = Vortan.Data.Master.ItemCategory.Type;

namespace Vortan.Game.Items;

/// <summary>
/// Tells the player what an answer of the server brought, the best first: the things, new titles, new fighters, those who
/// rose, what became something else, what waits in the present box, and what did not fit. The answer was recorded under
/// the tag before.
/// </summary>
public sealed class Gains(SceneRoot root, string itemResultTag)
{
    /// <summary>
    /// These are result codes of refused things, and Explain picks its words by them; other codes
    /// get its general message.
    /// </summary>
    private const int NothingReceived = 11014,
        BecameCoins = 11007,
        RanOut = 14006;

    /// <summary>Stands in the dialog in place of the usual message.</summary>
    public string customDialogMessage { get; init; } = "";
    public DialogItemAcquisitionDialog.OverrideEnTankViewParameter? overrideEnTankViewParameter { get; init; }

    /// <summary>The screen has shown things and new fighters itself; only what followed from them is told.</summary>
    public bool IsShown { get; init; }

    private static ItemParameter Items => UserDataRoot.Instance.ItemParameter;

    public IEnumerator Run()
    {
        // Without a record under the tag there is nothing to tell, and the coroutine ends without
        // clearing anything.
        if (Items.GetItemInsAdd(itemResultTag) is not { } gained)
            yield break;
        if (gained.addItemList.Count > 0 && !IsShown)
            yield return root.Ask<DialogItemAcquisitionDialog>(dialog =>
            {
                dialog.SetOverrideEnTankViewParameter(overrideEnTankViewParameter);
                dialog.SetupAddItem(itemResultTag, customDialogMessage);
            });
        // Titles are told even when IsShown is set, since that only holds back the dialog of
        // things and the pages of new fighters.
        yield return TellTitles([.. gained.addItemList.Where(static item => item.category == Category.TITLE)]);
        // Stays true while only new fighters have passed, so exactly the first rise gets true.
        // With news new, rise, rise the two rises get true and then false. This relies on
        // FighterNews.Of putting new fighters first.
        var isFirstRise = true;
        foreach (var (fighter, news) in FighterNews.Of(Items.GetItemInsResult(itemResultTag)))
        {
            if (!news.IsNew)
                yield return root.RiseProc(fighter, news, isFirstRise);
            else if (!IsShown)
                yield return root.Open<CharacterGetProduction>(page => page.Setting(fighter));
            isFirstRise &= news.IsNew;
        }
        // Ribbons that ZMedalConvertDialog knows how to tell are gathered into one dialog; the
        // other changed things get a dialog each below.
        var ribbons = gained.changeItemList.FindAll(ZMedalConvertDialog.Tells);
        if (ribbons.Count > 0)
            yield return root.Ask<ZMedalConvertDialog>(dialog => dialog.Setting(ribbons));
        foreach (var change in gained.changeItemList.Except(ribbons))
            yield return root.Ask<DialogItemAcquisitionDialog>(dialog => dialog.SetupChangeItem(change));
        foreach (var name in gained.sendItemList)
            yield return root.Notice(Word(9028, name));
        // Things were sent elsewhere instead of being added, so the notification status is fetched
        // again, once for all of them.
        if (gained.sendItemList.Count > 0)
            yield return ClientRequest.Instance.GetNotificationStatus();
        if (gained.equipCountLimitAdd > 0)
            yield return root.Notice(Word(7505, Items.GetItemCountLimit(Category.EQUIPMENT, -1)));
        if (gained.presetCountLimitAdd > 0)
            yield return root.Notice(Word(7508, Party.CharacterPresetListDialog.PresetPossessionCount));
        foreach (var refused in gained.overflowItemList)
            yield return root.Notice(Explain(refused));

        // The categories are collected before the record is cleared below; a missing result gives
        // an empty set, and neither request is made.
        var kinds = Items.GetItemInsResult(itemResultTag)?.resultItemList.Select(static item => item.category).ToHashSet() ?? [];
        if (kinds.Contains(Category.DISPATCH))
            yield return ClientRequest.Instance.GetDispatchInfo();
        if (kinds.Contains(Category.CONTENTS_TRIGGER_KEY))
            yield return ClientRequest.Instance.GetUserUnlockItem();
        // Clearing the record keeps a later run with the same tag from telling these gains again.
        Items.ResetItemInsList(itemResultTag);
    }

    /// <summary>Of each group the best new grade, beside the best of those before.</summary>
    private IEnumerator TellTitles(ItemInsAdd.AddItem[] titles)
    {
        // Titles without master data drop out here, and the set keeps a title given twice from
        // counting twice.
        var news = titles
            .Select(static title => DataBaseRoot.Original.item_title_param.GetData(title.itemId))
            .OfType<item_title_param.Data>()
            .ToHashSet();
        foreach (var group in news.GroupBy(static title => title.title_group_id))
        {
            // The titles just won are left out, as they may already be among the player's titles
            // and would then pass for the earlier grade. The first match is taken, so the order of
            // GetGroupParams decides which earlier grade is compared.
            var before = TitlePlateUtility
                .GetGroupParams(group.Key)
                .FirstOrDefault(grade => !news.Contains(grade) && TitlePlateUtility.UserTitleItemIds.Contains(grade.title_id));
            var after = group.MaxBy(static title => title.title_status_rank)!;
            // With rank 1 held and ranks 2 and 3 won, the dialog shows 3 beside 1. With rank 4
            // held, nothing is shown.
            if (before == null || before.title_status_rank < after.title_status_rank)
                yield return root.Ask<TitlePlateRewardDialog>(dialog => dialog.Setup(after, before));
        }
    }

    private string Explain(ItemInsAdd.OverFlowItem refused) =>
        refused.resultCode switch
        {
            BecameCoins => Word(9029, refused.itemName),
            NothingReceived => Word(9033),
            RanOut => Words.Of(root.World, Texts.Prb.GiftsRanOut, refused.itemName),
            _ => Word(9034, refused.itemName),
        };

    private string Word(int id, params object[] values) => Words.Of(root.World, Kind.COM, id, values);
}
