/*
 * Shows the player's name, title, card faces, next login rewards and records, and leads to the
 * dialogs and pages that change them. View builds the elements and wires the buttons, Load fetches
 * the status from the server, and Show fills the page from player data, saved settings and that
 * status. Coming back from the title or card page runs Show again without a new request, so the
 * records keep the status from Load. The bonus switch redraws its own line alone, and Rename loops
 * through input, question and server answer until it succeeds or is given up.
 */
using Vortan.Api;
using Vortan.Data.Rules;
using Vortan.Game.Growth;
using Vortan.Game.Items;
using Vortan.Game.LoginBonus;
using Vortan.Game.StartUp;

namespace Vortan.Game.Profile;

/// <summary>The player's own card: name, title and records.</summary>
public sealed class PlayerInfo(PageFrame frame) : OverPage(frame)
{
    /// <summary>
    /// One line of the records. Sign names a picture in the Cheers bundle; null leaves the line
    /// without one.
    /// </summary>
    private sealed record Fact(TextId Words, string Value, string? Sign = null);

    /// <summary>
    /// The number of reward icons built in advance; Show hides those that have no reward.
    /// </summary>
    private const int MostRewards = 3;

    /// <summary>
    /// Stays null until the server has answered. Show then fills all but the records.
    /// </summary>
    private GetPlayerStatusResponse? status;

    public required Text nameText { get; init; }
    public required Cmn_TitlePlate titlePlate { get; init; }
    public required TextCopyComponent code { get; init; }
    public required CardHand hand { get; init; }
    public required Text plentySleeveNameText { get; init; }

    /// <summary>The fighter whose awakening has given the card faces in use.</summary>
    public required FrameIcon sleeveCharaIcon { get; init; }

    /// <summary>What the next login bonus brings, and when.</summary>
    public required FrameIcon[] loginBonusItems { get; init; }
    public required Text loginBonusWhiteText { get; init; }
    public required SceneObject loginBonus { get; init; }
    public required ThingList<object> facts { get; init; }
    public required CheckBoxExpansion bonusSwitch { get; init; }
    public required Text titlePlateToggleText { get; init; }
    public required Text titlePlateBonusText { get; init; }
    public required ButtonExpansion titlePlateBonusInfoButton { get; init; }

    [Screen("PlayerInfo")]
    private static SceneObject View(UiKit ui)
    {
        // The handlers below capture this variable and read it when they run. It is null until the
        // page factory has assigned it, so none of them may fire while the view is being built.
        PlayerInfo page = null!;
        var (name, title) = (ui.Label("", Style.Name, Tint.White, 460), Cmn_TitlePlate.Make(ui, 460));
        name.Overflow = Overflow.Fit;
        var (rename, retitle) = (
            ui.IconButton("gear", Texts.Com.NameSign, size: 96),
            ui.IconButton("crown", Texts.Com.TitleSign, size: 96)
        );
        rename.onClick += () => page.Run(page.Rename());
        retitle.onClick += () => page.Run(page.ChangeTitle());
        var card = ui.Surface(
            Surfaces.Glass(),
            1024,
            320,
            UiKit.TopLeft(name, 40, 64),
            UiKit.TopLeft(title, 34, 178),
            UiKit.TopLeft(rename, 884, 16),
            UiKit.TopLeft(retitle, 884, 164)
        );
        var code = ui.CopyText("", 1024, 100);
        var hand = CardHand.Make(ui, 640);
        var faces = ui.Button(Texts.Cha.CardFaces, ButtonLook.Night, 290, 96);
        faces.onClick += () => page.Run(page.ChangeCards());
        var (faceName, faceOwner) = (ui.Label("", Style.Cell, Tint.White, 530), ui.FrameIcon(84));
        faceName.Overflow = Overflow.Fit;
        var cards = ui.Surface(
            Surfaces.Glass(),
            1024,
            270,
            UiKit.TopLeft(hand, 30, 20),
            UiKit.TopLeft(faceName, 30, 196),
            UiKit.TopLeft(faceOwner, 586, 172),
            UiKit.TopLeft(faces, 702, 87)
        );
        var (post, next) = (
            Enumerable.Range(0, MostRewards).Select(_ => ui.FrameIcon(112)).ToArray(),
            ui.Label("", Style.Cell, Tint.White, 340)
        );
        next.Overflow = Overflow.Wrap;
        var change = ui.Button(Texts.Pls.ChangeReward, ButtonLook.Night, 250, 92);
        change.onClick += () => page.ChangeDailyLogin();
        // Icons of 112 start every 124 units from 30, at 30, 154 and 278. The label's place here
        // is provisional, as Show moves it to follow the last icon in use.
        var rewards = ui.Surface(
            Surfaces.Glass(),
            1024,
            140,
            [
                .. post.Select(static (icon, i) => (Element)UiKit.TopLeft(icon, 30 + i * 124, 14)),
                UiKit.At(next, 0, .5f, 582),
                UiKit.TopLeft(change, 756, 24),
            ]
        );
        var (bonus, bonusWords, total) = (
            ui.Switch(),
            ui.Label("", Style.Cell, Tint.White, 270),
            ui.Label("", Style.Cell, Tint.White, 134, Align.Right)
        );
        bonusWords.Overflow = total.Overflow = Overflow.Fit;
        var (catalog, details) = (
            ui.Button(Texts.Pls.Catalog, ButtonLook.Night, 250, 92),
            ui.Button(Texts.Pls.Bonuses, ButtonLook.Night, 200, 92)
        );
        bonus.CheckBoxChanged += isOn => page.SwitchBonus(isOn);
        bonus.Owner.Add(new LastFocus());
        catalog.onClick += () => page.Root.Open<TitlePlateCatalog>();
        details.onClick += () => page.Root.Open<TitlePlateBonusDetail>();
        // Fact is private and cannot appear in the type of the public list, so rows travel as
        // object and are cast back here. Anything but a Fact in the list would fail at this cast.
        var facts = ui.Rows<object>((fact, row) => Fill((Fact)fact, row), height: 116);
        return ui.Page(
            PageKind.Over,
            Texts.Com.YourCard,
            frame =>
                page = new PlayerInfo(frame)
                {
                    nameText = name,
                    titlePlate = title,
                    code = code,
                    hand = hand,
                    plentySleeveNameText = faceName,
                    sleeveCharaIcon = faceOwner,
                    loginBonusItems = post,
                    loginBonusWhiteText = next,
                    loginBonus = rewards.Owner,
                    facts = facts,
                    bonusSwitch = bonus,
                    titlePlateToggleText = bonusWords,
                    titlePlateBonusText = total,
                    titlePlateBonusInfoButton = details,
                },
            card,
            ui.Row(16, bonus, bonusWords, total, details, catalog),
            ui.Heading(Texts.Pls.PlayerId, 1024),
            code,
            cards,
            rewards,
            facts
        );
    }

    private static void Fill(Fact fact, RowCell row)
    {
        row.Show(Words.Of(row.World, fact.Words)).Count(fact.Value);
        if (fact.Sign != null)
            row.Picture(icon => icon.ShowPicture(new(PictureBundles.Cheers, fact.Sign)));
    }

    protected override IEnumerator Load()
    {
        yield return Server.GetPlayerStatus(answer => status = answer);
    }

    /// <summary>
    /// Runs again after a title or card change, so each part that can be hidden is set in both
    /// directions, not just switched on.
    /// </summary>
    protected override void Show()
    {
        nameText.Content = Player.common.name;
        titlePlate.Setup(Player.common.titleItemId);
        // Setup leaves the name empty when there is no title to show, and the placeholder goes in
        // afterwards so that Setup cannot overwrite it.
        if (titlePlate.titleNameText.Content == "")
            titlePlate.titleNameText.Content = Words.Of(World, Texts.Com.NoTitle);
        ShowBonus();
        var rewards = Player.Login.SelectLoginBonusItem;
        loginBonus.Active = rewards.Count > 0;
        loginBonusWhiteText.Content = Words.Of(World, Texts.Pls.NewAt, TimeFunction.NextDayTime);
        // The label fills the space between the last icon and the change button, with its right
        // edge fixed at 744, 12 short of the button at 756. With 2 rewards it starts at 40 + 248 =
        // 288, is 744 - 288 = 456 wide and has its middle at 288 + 228 = 516, the value that the
        // anchored position takes.
        var (place, left) = (loginBonusWhiteText.Owner.Rect, 40 + 124 * rewards.Count);
        place.Width = 744 - left;
        place.AnchoredPosition = new(left + place.Width / 2, place.AnchoredPosition.Y);
        foreach (var (i, icon) in loginBonusItems.Index())
        {
            // Icons past the end of the rewards are hidden and skipped, since rewards[i] would be
            // out of range for them.
            icon.Owner.Active = i < rewards.Count;
            if (icon.Owner.Active)
                icon.ShowItem(new ItemParamData((ItemCategory.Type)rewards[i].CategoryId, rewards[i].ItemId, rewards[i].ItemCount));
        }
        code.textExpansion.Content = Saved.userData.GetAddedRegionCodePlayerId();
        // The result may be null. The name is then empty and the face hidden, as it also is for a
        // sleeve whose character_id is not above 0.
        var sleeve = ArtsCardSleeveFunction.CreateSleeveDataList(ArtsCardSleeveFunction.Chosen);
        hand.Show(sleeve);
        plentySleeveNameText.Content = sleeve?.name ?? "";
        sleeveCharaIcon.Owner.Active = sleeve is { character_id: > 0 };
        if (sleeve is { character_id: > 0 and var giver })
            sleeveCharaIcon.ShowFace(giver);
        // Everything above comes from data already at hand; the records below need the server's
        // answer.
        if (status == null)
            return;
        // Hands the count over twice, first grouped for reading and then as the plain number, so
        // the text entry can use either.
        string Counted(TextId words, int count) => Words.Of(World, words, Numbers.Grouped(count), count);
        // Six fixed records come first, then one line for each praise category in order of its id.
        // The categories come from the master table, not from the answer, so one without points
        // from the server is still listed, with 0.
        facts.Show([
            new Fact(Texts.Com.FactDays, Counted(Texts.Pls.CountedDays, status.TotalLoginCount)),
            new Fact(Texts.Com.FactFighters, Counted(Texts.Pls.CountedFighters, Player.unit.unitInfo.Count)),
            new Fact(Texts.Com.FactRank, $"{status.MaxBattleRank}"),
            new Fact(Texts.Com.FactPoints, Numbers.Grouped(status.MaxRatingPoint)),
            new Fact(Texts.Com.FactWins, Counted(Texts.Pls.CountedWins, status.TotalWinCount)),
            new Fact(Texts.Com.FactStories, Numbers.Grouped(status.TotalClearStories)),
            .. Master
                .message_category.data.OrderBy(static praise => praise.message_category_id)
                .Select(praise => new Fact(
                    new(Kind.MESSAGE_CATEGORY, praise.message_category_name_id),
                    Numbers.Grouped(
                        status.GoodFightPointList.Find(given => given.PraiseCategoryId == praise.message_category_id)?.Point ?? 0
                    ),
                    praise.message_category_icon
                )),
        ]);
    }

    /// <summary>Opens the choice of the next login bonus, which ends at home.</summary>
    private void ChangeDailyLogin() => Root.Open<LoginBonusFlow>(static page => page.Setting(isAllreadyCheck: true, isResetting: true));

    /// <summary>
    /// The setting is stored first because ShowBonus reads it back from Saved.common; redrawing
    /// earlier would show the old state. The character parameters are cleared before the redraw
    /// too, so the total is not read ahead of that.
    /// </summary>
    private void SwitchBonus(bool isOn)
    {
        Saved.common.UpdateEnabledTitleBonus(isOn);
        UserDataRoot.Instance.characterParameter.ClearCashParams();
        ShowBonus();
    }

    /// <summary>
    /// Asks for a name, has it confirmed and sends it. A cancelled input, a success or a refusal
    /// that a new name cannot help ends the loop; a No or another refusal listed by the dialog
    /// leads back to the input.
    /// </summary>
    private IEnumerator Rename()
    {
        var hours = Master.common_setting.Number("player_name_time_limit");
        while (true)
        {
            // Emptied on each round, so that a cancel after a refused name is not taken for that
            // name again. The decide button alone fills it, and an empty value therefore ends the
            // loop.
            var name = "";
            yield return Root.Ask<NameInputDialog>(dialog =>
            {
                dialog.SetupTopMessage(Texts.Tit.AskName);
                dialog.SetupInputText("", Names.MostLetters);
                dialog.SetupBottomMessage(Texts.Tit.NameRules, hours);
                dialog.SetupCancelButton(Texts.Com.Cancel);
                dialog.SetupDecideButton(Texts.Com.Ok, decided => name = decided);
            });
            if (name == "")
                yield break;
            // Kept in a variable because the answer is read from it once the dialog has closed.
            var question = Root.Confirm(Texts.Tit.NameQuestion, name, hours);
            yield return question;
            if (!question.IsYes)
                continue;
            // 0 means that there is nothing to tell here: the name was accepted, or the error is
            // not one of the listed codes. Both end the loop.
            var refusal = 0;
            yield return Server.UpdateUserName(
                new UpdateUserNameRequest(0, new String10(name)),
                _ => nameText.Content = name,
                answer =>
                {
                    // A listed code is remembered for the notice below, and the handler returns
                    // false for it. For any other code it returns true and leaves refusal at 0, so
                    // this method shows no notice of its own.
                    var isToldHere = NameInputDialog.INPUT_ERROR_CODE_LIST.Contains(answer.ResultStatus);
                    refusal = isToldHere ? answer.ResultStatus : 0;
                    return !isToldHere;
                }
            );
            if (refusal == 0)
                yield break;
            // The code serves twice: as the id of the error text and as the first value put into
            // it, followed by the hours.
            yield return Root.Ask<CommonErrorDialog>(dialog => dialog.SetupNotice(Words.Of(World, Kind.ERR, refusal, refusal, hours)));
            // The waiting time applies whatever the name is, so asking for another would bring the
            // same refusal.
            if (refusal == NameInputDialog.ERROR_PLAYER_NAME_NOT_OVER_UPDATE_TIME)
                yield break;
        }
    }

    private IEnumerator ChangeCards()
    {
        // The choice is made on the opened page, so Show must wait until that has ended to read
        // the new sleeve.
        yield return Root.Open<PlentySleeveSelect>();
        facts.Stay();
        Show();
    }

    private IEnumerator ChangeTitle()
    {
        // As with the cards, the new title is in the player data only after the opened page has
        // ended.
        yield return Root.Open<TitlePlateSetup>();
        facts.Stay();
        Show();
    }

    /// <summary>
    /// Used by Show and by the switch. Box and caption follow the saved setting, while figure,
    /// colour and details button follow the total alone.
    /// </summary>
    private void ShowBonus()
    {
        var (isOn, total) = (Saved.common.other.enabledTitleBonus_, TitlePlateUtility.GetBonusTotalValue());
        bonusSwitch.SetupCheckBox(isOn);
        titlePlateToggleText.Content = Words.Of(World, isOn ? Texts.Pls.TitleBonusOn : Texts.Pls.TitleBonusOff);
        // A plus is added above zero only: 250 becomes +250, while 0 stays bare and a negative
        // total gets no prefix.
        titlePlateBonusText.Content = $"{(total > 0 ? "+" : "")}{Numbers.Grouped(total)}";
        // Teal above zero, grey at exactly zero, red below.
        titlePlateBonusText.Color = Style.Color(
            total > 0 ? 0x27DAD4u
            : total == 0 ? 0xBEBEBEu
            : 0xFF3F3Fu
        );
        // A total of zero or less leaves the details button disabled.
        titlePlateBonusInfoButton.Enable(total > 0);
    }
}
