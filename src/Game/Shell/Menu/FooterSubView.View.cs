using Vortan.Game.Draws;
using Vortan.Game.Stories;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Shell;

public sealed partial class FooterSubView
{
    private const int Columns = 4;
    private const float Width = 1000, TileWidth = 238, TileHeight = 196, Gap = (Width - Columns * TileWidth) / (Columns - 1);

    [Screen("FooterSubView")]
    private static SceneObject View(UiKit ui)
    {
        var places = new List<Place>();
        Place Add(string icon, string sceneTag, Kind kind, int wordsId, Func<Unlock>? guard = null, bool isPiled = false, Func<int>? count = null, BuffFunction.GameMode? bonus = null, Func<bool>? isNew = null)
        {
            var sign = UiKit.At(ui.Icon(icon, 88), .5f, 1, 0, -74);
            var words = UiKit.At(ui.Label(kind, wordsId, new TextStyle(28, 800), width: TileWidth - 20, align: Align.Center), .5f, 0, 0, 38);
            words.Overflow = Overflow.Fit;
            var tile = ui.Surface(Surfaces.Glass(30, .9f), TileWidth, TileHeight, sign, words);
            var button = ui.Pressable(tile);
            var number = ui.Badge("0", 44);
            UiKit.At(number, 1, 1, -18, -12).Owner.SetParent(tile.Owner, keepWorld: false);
            var lockSign = UiKit.At(ui.Icon("lock", 44, Tint.Mist, Tint.Night800), 1, 1, -36, -36);
            lockSign.Owner.SetParent(tile.Owner, keepWorld: false);
            var bonusSign = UiKit.At(ui.Icon("up", 44, Tint.Gold, Tint.GoldHigh), 0, 1, 36, -36);
            bonusSign.Owner.SetParent(tile.Owner, keepWorld: false);
            var newTag = UiKit.At(ui.Tag(ui.Of(Kind.COM, 20006), (0xFFF3B0, Tint.Gold), height: 44), 1, 1, -46, -14).Owner;
            newTag.SetParent(tile.Owner, keepWorld: false);
            var place = new Place(sceneTag, button, sign, words, lockSign, number.Owner.Add(new Badge { numberText = number.Owner.GetInChildren<Text>()! }), bonusSign, newTag)
            {
                Guard = guard, IsPiled = isPiled, Count = count, Bonus = bonus, IsNew = isNew,
            };
            places.Add(place);
            return place;
        }

        SceneObject Group(int titleId, params ReadOnlySpan<Place> tiles)
        {
            var lines = (tiles.Length + Columns - 1) / Columns;
            var group = ui.Node("group", Width, 56 + lines * (TileHeight + Gap), UiKit.TopLeft(ui.Heading(ui.Of(Kind.COM, titleId), Width), 0, 0));
            foreach (var (i, tile) in tiles.ToArray().Index())
                UiKit.TopLeft(tile.Button, i % Columns * (TileWidth + Gap), 56 + i / Columns * (TileHeight + Gap)).SetParent(group, keepWorld: false);
            return group;
        }

        var content = ui.Column(22,
            Group(20060,
                Add("book", "StoryList", Kind.COM, 20063, bonus: BuffFunction.GameMode.MainStory), Add("calendar", "StoryList_2", Kind.GAME_MODE_NAME, 10, StoryFunction.GetEventFastestUnlockTab, bonus: BuffFunction.GameMode.EventStory),
                Add("duel", "OnlineBattleTop", Kind.ONL, 0, static () => Unlock.PVP_BATTLE, bonus: BuffFunction.GameMode.RatingBattle), Add("party", "DopTop", Kind.GAME_MODE_NAME, 19, static () => Unlock.DOP),
                Add("fist", "TrainingFieldSelect", Kind.GAME_MODE_NAME, 2, static () => Unlock.TRAINING_NORMAL, count: static () => Player.Training.field.doneBadgeCount, bonus: BuffFunction.GameMode.Training),
                Add("map", "DispatchTop", Kind.GAME_MODE_NAME, 1, static () => Unlock.DISPATCH, count: static () => Player.Dispatch.doneSlotCount, bonus: BuffFunction.GameMode.Dispatch),
                Add("mission", "MissionList", Kind.MIS, 19, count: static () => Player.Notification.NotificationStatus.MissionCount), Add("kite", "GachaTop", Kind.COM, 8504, isNew: static () => NewDraws.Exist)),
            Group(20061,
                Add("fighter", "CharacterTop", Kind.COM, 10103), Add("chest", "ItemBoxCategoryList", Kind.COM, 6010, isPiled: true), Add("cloak", "AvatorCustomizeTop", Kind.GAME_MODE_NAME, 12, static () => Unlock.AVATOR_CUSTOMIZE),
                Add("gift", "PresentBoxScene", Kind.COM, 20010, count: static () => Player.Notification.PresentBadge), Add("bag", "Shop", Kind.COM, 5424, isNew: static () => !UserDataRoot.Instance.localSaveData.rectangleBanner.IsSaleChecked), Add("charm", "ExchangeShopTop", Kind.COM, 1043),
                Add("heart", "PlayerInfo", Kind.COM, 1052, isPiled: true), Add("search", "QRCodeScanTop", Kind.COM, 20064)),
            Group(20062,
                Add("friends", "FriendListScene", Kind.GAME_MODE_NAME, 4, static () => Unlock.FRIEND_LIST, count: static () => Player.Notification.NotificationStatus.FriendCount), Add("guild", "Guild", Kind.GAME_MODE_NAME, 20, static () => Unlock.CARGO),
                Add("info", "InformationList", Kind.COM, 6020, isPiled: true), Add("gear", "OtherMenuScene", Kind.COM, 20065, isPiled: true)));
        var close = ui.CloseButton();
        var invite = ui.Button("", out var invitation, ButtonLook.Primary, 620, 96);
        var page = ui.Node("places", 1080, 1920, UiKit.At(content, .5f, .5f, 0, 70), UiKit.At(invite, .5f, 0, 0, 262), UiKit.At(close, .5f, 0, 0, 120));
        return ui.Dialog(page, new FooterSubView { animationContller = ui.DialogStates(page), buttons = [close], places = [.. places], inviteButton = invite, invitationText = invitation });
    }
}
