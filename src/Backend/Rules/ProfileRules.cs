/*
 * Changes and reports how a player appears to others: name, title, avatar and battle styles, all
 * kept in turn.Player.Profile. The updates check first that the player may use what was asked for,
 * through Held, the fighters or the stories, and write only after that. GetPlayerStatus gathers
 * figures from battles, logins and stories.
 */
using Vortan.Api;
using Vortan.Rules;
using Vortan.Rules.Master;

namespace Vortan.Backend.Rules;

/// <summary>Name, title and looks.</summary>
internal static class ProfileRules
{
    private static void Answer(UpdateUserNameRequest request, UpdateUserNameResponse answer, Turn turn)
    {
        // Trimmed first, so a name of nothing but spaces is refused as empty and outer spaces
        // don't count as letters.
        var (profile, name) = (turn.Player.Profile, request.PlayerName.ToString().Trim());
        Refusal.Unless(name != "", Status.NameEmpty);
        Refusal.Unless(name.Length <= Names.MostLetters, Status.NameTooLong);
        Refusal.Unless(Names.IsFit(name), Status.NameUnusable);
        var hours = turn.Master.common_setting.Number("player_name_time_limit");
        // The first name and an unchanged one need no wait. With a limit of 24 hours, another name
        // is possible 86,400,000 ms after NamedAt.
        Refusal.Unless(profile.Name == "" || profile.Name == name || turn.Now >= profile.NamedAt + hours * 3_600_000L, Status.NameTooSoon);
        // Sending the same name again must not start the wait anew.
        if (profile.Name != name)
            (profile.Name, profile.NamedAt) = (name, turn.Now);
    }

    private static void Answer(UpdateUserTitleRequest request, UpdateUserTitleResponse answer, Turn turn)
    {
        var isFree = turn.Master.item_title.data.Exists(title => title.item_id == request.TitleItemId && title.title_type == 0);
        // An id of 0 or below takes the title off. Titles of type 0 are open to everybody; others
        // have to be held.
        Refusal.Unless(request.TitleItemId <= 0 || isFree || turn.Held(Category.TITLE, request.TitleItemId) > 0, Status.TitleNotHeld);
        turn.Player.Profile.Title = request.TitleItemId;
    }

    private static void Answer(GetAvatarRequest request, GetAvatarResponse answer, Turn turn)
    {
        answer.AvatarStatus = turn.Player.Profile.Avatar;
        answer.SynchroCharacterIds = [.. turn.Player.Holdings.Of(Category.FORM_CHANGE).Select(form => (short)form.ItemId)];
    }

    private static void Answer(UpdateAvatarRequest request, UpdateAvatarResponse answer, Turn turn)
    {
        var look = request.AvatarStatus;
        // An id of 0 or below means that nothing is worn there, which needs no ownership.
        bool Owns(Category category, short id) => id <= 0 || turn.Held(category, id) > 0;
        Refusal.Unless(
            Owns(Category.AVATAR_COSTUME, look.CostumeId)
                && Owns(Category.AVATAR_ACCESSORY, look.Accessory1Id)
                && Owns(Category.AVATAR_ACCESSORY, look.Accessory2Id),
            Status.NotFound
        );
        // A form is available when it is held as an item or when the stories have opened it. One
        // without master data is refused.
        Refusal.Unless(
            look.SynchroCharacterId <= 0
                || turn.Master.avatar_form_change.GetData(look.SynchroCharacterId) is { } form
                    && (turn.Held(Category.FORM_CHANGE, form.ID) > 0 || turn.Stories().IsOpen(form)),
            Status.NotFound
        );
        // An art that is already borrowed stays available.
        Refusal.Unless(
            look.ArtsCharacterId <= 0
                || look.ArtsCharacterId == turn.Player.Profile.Avatar.ArtsCharacterId
                || turn.Player.Fighters.Find(look.ArtsCharacterId) is { } lender
                    && Friendship.LendsArts(turn.Master, lender.CharacterId, lender.FriendshipLapNum, lender.FriendshipLevel),
            Status.NotFound
        );
        // The look is stored as a whole, so parts left empty in the request are taken off.
        turn.Player.Profile.Avatar = look;
    }

    private static void Answer(SetAvatarBattleStyleRequest request, SetAvatarBattleStyleResponse answer, Turn turn)
    {
        Refusal.Unless(turn.Player.Fighters.Find(request.CharacterId) != null, Status.NotFound);
        turn.Player.Profile.BattleStyles[request.CharacterId] = request.BattleStyle;
    }

    /// <summary>
    /// The style the player has set comes first, then the fighter's usual one from the master data,
    /// and 0 for an unknown fighter.
    /// </summary>
    private static void Answer(GetAvatarBattleStyleRequest request, GetAvatarBattleStyleResponse answer, Turn turn) =>
        answer.BattleStyle = turn.Player.Profile.BattleStyles.TryGetValue(request.CharacterId, out var style)
            ? style
            : turn.Master.character_property_master.GetData(request.CharacterId)?.character_battlestyle ?? 0;

    private static void Answer(GetPlayerStatusRequest request, GetPlayerStatusResponse answer, Turn turn)
    {
        var versus = turn.Player.Versus;
        answer.MaxBattleRank = versus.BestRank;
        answer.MaxRatingPoint = versus.BestPoints;
        answer.TotalWinCount = versus.Wins;
        answer.GoodFightPointList = versus.PraisePoints;
        answer.TotalLoginCount = turn.Player.Logins.Total;
        answer.TotalPlayCount = (int)versus.LastBattle;
        // Stories that were begun but never cleared have a record too, so the clears are checked.
        answer.TotalClearStories = (short)turn.Player.Stories.Records.Values.Count(record => record.Clears > 0);
    }
}
