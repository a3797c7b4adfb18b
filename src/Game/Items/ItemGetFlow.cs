/*
 * Plays as one sequence of dialogs and scenes everything recorded under a tag for one answer of
 * the server. Setting must run first, as it stores the tag and what the calling screen has already
 * shown. Steps then reads the record and yields one dialog, scene, notice or request after
 * another, so their order in the code is the order on the screen. It ends with requests for state
 * that the answer may have changed. Dispose clears the record, so the tag serves for one telling
 * only.
 */
using Vortan.Api;
using Vortan.Data.Rules;
using Vortan.Game.Growth;
using Vortan.Game.Profile;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Game.Items;

/// <summary>
/// Tells the player what an answer of the server brought, the best first: the things, new titles, new fighters, those who
/// rose, what became something else, what waits in the present box, and what did not fit. The answer was recorded under
/// the tag before.
/// </summary>
public sealed class ItemGetFlow : FlowScene
{
    /// <summary>
    /// The key for the record of gains, the record of results and the final reset. Steps looks it
    /// up several times, so it must stay as it is until Dispose.
    /// </summary>
    private string itemResultTag = "",
        customDialogMessage = "";
    private DialogItemAcquisitionDialog.OverrideEnTankViewParameter? overrideEnTankViewParameter;
    /// <summary>
    /// Setting makes isShown true whenever isAllShown is, so only three states occur: nothing
    /// shown, things shown, or things and new fighters shown. Titles, rises, changes and refusals
    /// are told in all three.
    /// </summary>
    private bool isShown,
        isAllShown;
    /// <summary>
    /// Null stands for the usual words about the present box.
    /// </summary>
    private TextId? presentBoxWords;
    private SystemCue? sound;
    private Action<int>? onBoards;

    [Screen("ItemGetFlow")]
    private static SceneObject View(UiKit ui) => Build(ui, new ItemGetFlow());

    /// <param name="customDialogMessage">Stands in the dialog in place of the usual message.</param>
    /// <param name="isShown">The screen has shown the things itself.</param>
    /// <param name="isAllShown">The screen has shown new fighters, too.</param>
    public void Setting(
        string itemResultTag,
        string customDialogMessage,
        DialogItemAcquisitionDialog.OverrideEnTankViewParameter? overrideEnTankViewParameter,
        bool isShown,
        bool isAllShown,
        TextId? presentBoxWords,
        SystemCue? sound,
        Action<int>? onBoards
    )
    {
        (this.itemResultTag, this.customDialogMessage, this.overrideEnTankViewParameter) = (
            itemResultTag,
            customDialogMessage,
            overrideEnTankViewParameter
        );
        (this.isShown, this.isAllShown, this.presentBoxWords, this.sound) = (isShown || isAllShown, isAllShown, presentBoxWords, sound);
        this.onBoards = onBoards;
    }

    /// <summary>What has been told is not told again.</summary>
    public override void Dispose()
    {
        // Without a tag there is nothing to reset: Setting has not run, or an earlier Dispose has
        // emptied it.
        if (itemResultTag != "")
            Things.ResetItemInsList(itemResultTag);
        itemResultTag = "";
        // Also when it ends in the middle of a rise.
        if (defalutCanvas is { } canvas)
            General.finalCamera.PlayMenuFadeOut(canvas);
        base.Dispose();
    }

    protected override IEnumerator Steps()
    {
        // Without a record the flow ends here, and the requests at the end are skipped too.
        if (Things.GetItemInsAdd(itemResultTag) is not { } gained)
            yield break;
        if (gained.addItemList.Count > 0 && !isShown)
            yield return Root.Ask<DialogItemAcquisitionDialog>(dialog =>
            {
                dialog.SetOverrideEnTankViewParameter(overrideEnTankViewParameter);
                dialog.SetupAddItem(itemResultTag, customDialogMessage, sound);
            });
        // Runs even if isShown has left out the dialog above, for that dialog does not replace the
        // one for titles.
        yield return TellTitles([.. gained.addItemList.Where(static item => item.category == Category.TITLE)]);
        // True holds the new fighters, false those who rose. A lookup gives an empty group for a
        // missing key, so neither use below needs a check.
        var told = FighterNews.Of(Things.GetItemInsResult(itemResultTag), gained).ToLookup(static one => one.News.IsNew);
        if (!isAllShown)
            foreach (var (fighter, _) in told[true])
                yield return Root.Over<CharacterGetProduction>(
                    page => page.Setting(fighter, UserDataRoot.Instance.characterParameter.GetPlentyRank(fighter) > 0),
                    type: SceneRoot.SceneChangeProductionType.Dissolve
                );
        yield return Root.RiseProc(told[false], defalutCanvas!, onBoards);
        // One dialog for each group, the lowest key first: changes with the keys 2, 1, 2 give a
        // dialog with one entry, then one with two.
        foreach (
            var pins in gained
                .changeItemList.Where(ZMedalConvertDialog.Tells)
                .GroupBy(ZMedalConvertDialog.OrderOf)
                .OrderBy(static group => group.Key)
        )
            yield return Root.Ask<ZMedalConvertDialog>(dialog => dialog.Setting([.. pins]));
        // The exact opposite of the filter above, so each change is told once, here in a dialog of
        // its own.
        foreach (var change in gained.changeItemList.Where(static change => !ZMedalConvertDialog.Tells(change)))
            yield return Root.Ask<DialogItemAcquisitionDialog>(dialog => dialog.SetupChangeItem(change));
        foreach (var name in gained.sendItemList)
            yield return Root.Notice(presentBoxWords ?? Texts.Com.SentToGifts, name);
        // Asked once after all the notices, however many things went to the box.
        if (gained.sendItemList.Count > 0)
            yield return Server.GetNotificationStatus();
        if (gained.equipCountLimitAdd > 0)
            yield return Raised(Texts.Com.MoreRoomForPieces, Things.GetItemCountLimit(Category.EQUIPMENT, -1), gained.equipCountLimitAdd);
        if (gained.presetCountLimitAdd > 0)
            yield return Raised(
                Texts.Com.MorePartyLists,
                Party.CharacterPresetListDialog.PresetPossessionCount,
                gained.presetCountLimitAdd
            );
        // Many shortcuts at once may leave many things behind.
        var coins = gained.overflowItemList.FindAll(static refused => refused.resultCode == ThingResult.CoinsAtLimit);
        // Three refused coins and one other refusal give two notices after a shortcut, the common
        // one and that of the other thing. On another screen they give four.
        var isTogether = coins.Count > 1 && IsAfterShortcut;
        if (isTogether)
            yield return Root.Notice(Texts.Str.NoRoomForSome);
        foreach (var refused in isTogether ? gained.overflowItemList.Except(coins) : gained.overflowItemList)
            yield return Root.Notice(Explain(refused));

        // Only the servers know what such things have opened.
        var kinds = Things.GetItemInsResult(itemResultTag)?.resultItemList.Select(static item => item.category).ToHashSet() ?? [];
        // The set holds categories, not things, so ten results of one category still cause a
        // single request. Without a result it is empty and nothing is asked.
        if (kinds.Contains(Category.DISPATCH))
            yield return Server.GetDispatchInfo(isForce: true, isRecommendable: true);
        if (kinds.Contains(Category.CONTENTS_TRIGGER_KEY))
            yield return Server.GetUserUnlockItem(isRecommendable: true);
    }

    /// <summary>Of each group the best new grade, beside the best of those before.</summary>
    private IEnumerator TellTitles(ItemInsAdd.AddItem[] titles)
    {
        // Titles unknown to the master data drop out. It is a set because the search below asks of
        // each grade whether it is among the new ones.
        var news = titles.Select(static title => Master.item_title_param.GetData(title.itemId)).OfType<item_title_param.Data>().ToHashSet();
        List<(item_title_param.Data After, item_title_param.Data? Before)> rises = [];
        foreach (var group in news.GroupBy(static title => title.title_group_id))
        {
            // The player's titles may already hold the new ones, so these are left out; otherwise
            // a new grade could pass for the former one. The first match wins, so the order of
            // GetGroupParams decides.
            var before = TitlePlateUtility
                .GetGroupParams(group.Key)
                .FirstOrDefault(grade => !news.Contains(grade) && TitlePlateUtility.UserTitleItemIds.Contains(grade.title_id));
            var after = group.MaxBy(static title => title.title_status_rank)!;
            // A grade that is no better than the former one is not told. With rank 1 before and
            // ranks 2 and 3 new, a single dialog goes from 1 to 3.
            if (before == null || before.title_status_rank < after.title_status_rank)
                rises.Add((after, before));
        }
        // The rises are collected first because each dialog also gets the sum of the gains still
        // to come: gains of 5, 3 and 2 pass on 5, 2 and 0.
        foreach (var (i, (after, before)) in rises.Index())
        {
            var later = rises.Skip(i + 1).Sum(static rise => TitlePlateRewardDialog.GainOf(rise.After, rise.Before));
            yield return Root.Ask<TitlePlateRewardDialog>(dialog => dialog.Setup(after, before, later));
        }
    }

    private bool IsAfterShortcut => Root.activeScene is Results.SkipTicketResult;

    /// <summary>
    /// Takes the limit as it is after the rise and works back to the old one: 210 now and 10 more
    /// are told as 200 and 210.
    /// </summary>
    private IEnumerator Raised(TextId words, long now, int more)
    {
        yield return Root.Notice(words, now - more, now);
    }

    /// <summary>
    /// The codes are tested before the screen, so a full purse has its own words even in the
    /// present box. Only codes without an arm of their own reach the last two.
    /// </summary>
    private string Explain(ItemInsAdd.OverFlowItem refused) =>
        refused.resultCode switch
        {
            ThingResult.CoinsAtLimit => IsAfterShortcut
                ? Words.Of(World, Texts.Str.PurseIsFull, refused.itemName)
                : Word(Texts.Com.PurseIsFull, refused.itemName),
            ThingResult.NothingReceived => IsAfterShortcut ? Words.Of(World, Texts.Str.SomeInGifts) : Word(Texts.Com.RestWaitsInGifts),
            ThingResult.RanOut => Words.Of(World, Texts.Prb.GiftRanOut, refused.itemName),
            // There it stays for later.
            _ when Root.activeScene is Presents.PresentBoxScene => Words.Of(World, Texts.Prb.GiftDidNotFit, refused.itemName),
            _ => Word(Texts.Com.NotCollected, refused.itemName),
        };

    private string Word(TextId text, params object[] values) => Words.Of(World, text, values);
}
