/*
 * Builds the menu of places as a dialog: three titled groups of tiles, an invitation button, the
 * coins and a close button. View makes each tile through Add, which collects it in a list, and
 * Group sets the tiles in rows of four. Nothing about the player is read while building: counts
 * and conditions are handed on as functions, which ShowMarks calls before the menu loads and again
 * after a place was chosen.
 */
using Vortan.Engine.Animation;
using Vortan.Game.Couriers;
using Vortan.Game.Draws;
using Vortan.Game.Friends;
using Vortan.Game.Tandem;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Shell;

public sealed partial class FooterSubView
{
    private const int Columns = 4;
    /// <summary>
    /// Gap is what four tiles leave of the width, shared by the three spaces between them: (1000 -
    /// 4 * 238) / 3 = 16. It separates the lines as well.
    /// </summary>
    private const float Width = 1000,
        TileWidth = 238,
        TileHeight = 196,
        Gap = (Width - Columns * TileWidth) / (Columns - 1);

    [Screen("FooterSubView")]
    private static SceneObject View(UiKit ui)
    {
        var places = new List<Place>();
        // Puts the tile in the list from which OnCreate attaches clicks and ShowMarks sets marks;
        // a tile made in another way would have neither. Without count, isNew or isReady that mark
        // stays away, but without isThere the tile is always there, and without isTaught bonuses
        // count.
        Place Add(
            string icon,
            string sceneTag,
            Phrase name,
            bool isPiled = false,
            Func<int>? count = null,
            BuffFunction.GameMode? bonus = null,
            Func<bool>? isTaught = null,
            Func<bool>? isNew = null,
            Func<bool>? isReady = null,
            Func<bool>? isThere = null
        )
        {
            var sign = UiKit.At(ui.Icon(icon, 88), .5f, 1, 0, -74);
            var words = UiKit.At(ui.Label(name, new TextStyle(28, 800), width: TileWidth - 20, align: Align.Center), .5f, 0, 0, 38);
            words.Overflow = Overflow.Fit;
            var tile = ui.Surface(Surfaces.Glass(30, .9f), TileWidth, TileHeight, sign, words);
            var button = ui.Pressable(tile);
            // Number, lock and new tag share the top right corner. ShowMarks gives locked places
            // neither of the other two, and no tile below has both count and isNew: one that did
            // could show them on top of each other.
            var number = ui.Badge("0", 44);
            UiKit.At(number, 1, 1, -18, -12).Owner.SetParent(tile.Owner);
            var lockSign = UiKit.At(ui.Icon("lock", 44, Tint.Mist, Tint.Night800), 1, 1, -36, -36);
            lockSign.Owner.SetParent(tile.Owner);
            // The bonus has the left corner and the ready tag the middle, so Deliveries can show
            // both beside its number.
            var bonusSign = UiKit.At(ui.Icon("up", 44, Tint.Gold, Tint.GoldHigh), 0, 1, 36, -36);
            bonusSign.Owner.SetParent(tile.Owner);
            var newTag = UiKit.At(ui.Tag(Texts.Com.New, (0xFFF3B0, Tint.Gold), height: 44), 1, 1, -46, -14).Owner;
            newTag.SetParent(tile.Owner);
            var readyTag = UiKit.At(ui.Tag(Texts.Adv.CanLeave, (Tint.LimeHigh, Tint.Lime), height: 44), .5f, 1, 0, -4).Owner;
            readyTag.SetParent(tile.Owner);
            var place = new Place(
                sceneTag,
                button,
                sign,
                words,
                lockSign,
                number.Owner.Add(new Badge { numberText = number.Owner.GetInChildren<Text>()! }),
                bonusSign,
                newTag,
                readyTag
            )
            {
                IsPiled = isPiled,
                Count = count,
                Bonus = bonus,
                IsTaught = isTaught,
                IsNew = isNew,
                IsReady = isReady,
                IsThere = isThere,
            };
            places.Add(place);
            return place;
        }

        // Positions are fixed here: a tile that ShowMarks hides leaves its spot empty, and those
        // after it don't move up.
        SceneObject Group(TextId title, params ReadOnlySpan<Place> tiles)
        {
            // Rounds up, so that a begun line counts: 7 tiles give (7 + 3) / 4 = 2, and 9 would
            // give 3. Two lines make the group 56 + 2 * 212 = 480 high.
            var lines = (tiles.Length + Columns - 1) / Columns;
            var group = ui.Node("group", Width, 56 + lines * (TileHeight + Gap), UiKit.TopLeft(ui.Heading(title, Width), 0, 0));
            foreach (var (i, tile) in tiles.ToArray().Index())
                UiKit.TopLeft(tile.Button, i % Columns * (TileWidth + Gap), 56 + i / Columns * (TileHeight + Gap)).SetParent(group);
            return group;
        }

        // Made ahead of its group because the banner has to hang on its button. It comes last in
        // the last group, so that its absence leaves no hole between other tiles.
        var campaign = Add("plus", "InviteTop", Texts.Inv.Invite, isThere: static () => InviteFunction.GetActiveInviteEventData() != null);
        var banner = UiKit.At(ui.Art(TileWidth - 20, TileHeight - 76, 24), .5f, 1, 0, -70);
        banner.Owner.SetParent(campaign.Button.Owner);
        var content = ui.Column(
            22,
            Group(
                Texts.Com.PlacesToPlay,
                Add("book", "StoryList_10", Texts.Com.Story, bonus: BuffFunction.GameMode.MainStory),
                Add("calendar", "StoryList_2", Texts.GameModeName.Events, bonus: BuffFunction.GameMode.EventStory),
                Add("duel", "OnlineBattleTop", Texts.Onl.Versus, bonus: BuffFunction.GameMode.RatingBattle),
                Add(
                    "party",
                    "DopHub",
                    Texts.GameModeName.Tandem,
                    bonus: BuffFunction.GameMode.EventStory,
                    isTaught: static () => !DopMenuTutorial.IsTutorialDone(DopType.Normal)
                ),
                Add(
                    "fist",
                    "TrainingFieldSelect",
                    Texts.GameModeName.Yard,
                    count: static () => Player.Training.DoneCount,
                    bonus: BuffFunction.GameMode.Training
                ),
                Add(
                    "map",
                    "DispatchTop",
                    Texts.GameModeName.Deliveries,
                    count: static () => Player.Dispatch.doneSlotCount,
                    bonus: BuffFunction.GameMode.Dispatch,
                    isReady: static () => DispatchFunction.IsPlayableDispatch()
                ),
                Add("mission", "MissionList", Texts.Mis.Missions2, count: static () => Player.Notification.NotificationStatus.MissionCount)
            ),
            Group(
                Texts.Com.WhatIsYours,
                Add("fighter", "CharacterTop", Texts.Com.Fighters),
                Add("chest", "ItemBoxCategoryList", Texts.Com.Items, isPiled: true),
                Add(
                    "cloak",
                    "AvatorCustomizeTop",
                    Texts.GameModeName.WrensOutfits,
                    isNew: static () => Player.Tutorial.isRequireTutorial((int)Unlock.AVATOR_FORMSELECT)
                ),
                Add("gift", "PresentBoxScene", Texts.Com.Gifts, count: static () => Player.Notification.PresentBadge),
                Add("kite", "GachaTop", Texts.Com.Draws, isNew: static () => NewDraws.Exist),
                Add("bag", "Shop", Texts.Com.Shop, isNew: static () => !Saved.rectangleBanner.IsSaleChecked),
                Add("charm", "ExchangeShopTop", Texts.Com.PinStall),
                Add("heart", "PlayerInfo", Texts.Com.YourCard, isPiled: true)
            ),
            Group(
                Texts.Com.PlacesToMeet,
                Add("home", "Home", Texts.Com.HomeName),
                Add(
                    "friends",
                    "FriendListScene",
                    Texts.GameModeName.Friends,
                    count: static () => Player.Notification.NotificationStatus.FriendCount
                ),
                Add("guild", "Guild", Texts.GameModeName.Crew, count: static () => Player.Cargo.Home.HasNews ? 1 : 0),
                Add("search", "QRCodeScanTop", Texts.Com.Scan),
                Add("info", "InformationList", Texts.Com.News, isPiled: true),
                Add("gear", "OtherMenuScene", Texts.Com.More, isPiled: true),
                campaign
            )
        );
        var close = ui.CloseButton();
        var (coins, coinCount, _) = ui.Currency("coin", "0", 300, canBuy: false);
        var invite = ui.Button("", out var invitation, ButtonLook.Primary, 620, 88);
        var call = UiKit.At(ui.Icon("duel", 56, Tint.Ink, Tint.Night700), 0, .5f, 64).Owner;
        call.SetParent(invite.Owner);
        // Grows and shrinks within .8 seconds. It ends at the size with which it begins, so the
        // loop doesn't jump, and it scales the sign alone, not the button.
        ui.States(call, ("call", Move.Scale(.9f, 1.15f, .4f, Eases.InOutSine).Then(Move.Scale(1.15f, .9f, .4f, Eases.InOutSine)).Repeat()))
            .Play("call", isLoop: true);
        // The groups are 1000 wide, which leaves 40 on each side of the page; the coins end in
        // line with them, at 740 + 300 = 1040.
        var page = ui.Node(
            "places",
            1080,
            1920,
            UiKit.At(content, .5f, .5f, 0, 70),
            UiKit.TopLeft(coins, 740, 40),
            UiKit.At(invite, .5f, 0, 0, 244),
            UiKit.At(close, .5f, 0, 0, 120)
        );
        // The list is copied after the groups were built, since their arguments fill it. The base
        // dialog gets the close button alone; tiles and invitation get their clicks in OnCreate.
        return ui.Dialog(
            page,
            new FooterSubView
            {
                animationContller = ui.DialogStates(page),
                buttons = [close],
                places = [.. places],
                campaignBanner = banner,
                inviteButton = invite,
                invitationText = invitation,
                quibText = coinCount,
            }
        );
    }
}
