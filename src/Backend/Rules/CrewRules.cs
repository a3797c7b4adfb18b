/*
 * Carries crews from their founding to their end, and players through asking, joining, leading and
 * leaving. Commands first refuse what isn't allowed, then change the crew from CrewStore and the
 * CrewLife of the players concerned. Board and Ashore do the work of joining and leaving, while
 * Welcome, Promote and End add the news that players hear at their next visit. HearCaptain and
 * LookAfterCrew do what time brings, such as late answers and absent captains, when they are
 * called. Negative ids belong to made-up crews and residents, positive ones to players and their
 * crews.
 */
using System.Security.Cryptography;
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Rules;
using Vortan.Rules.Master;

namespace Vortan.Backend.Rules;

/// <summary>Finding, founding, joining and leading crews.</summary>
internal static class CrewRules
{
    /// <summary>
    /// AnyPolicy in a search, like AnyEntry below, means that the player doesn't mind.
    /// </summary>
    private const int PageSize = 10,
        AnyPolicy = -1;
    /// <summary>
    /// Waits answers a request that the captain has yet to decide. OfName marks a text to be
    /// checked as a crew's name instead of its description.
    /// </summary>
    private const byte Waits = 1,
        AnyEntry = 255,
        OfName = 0;
    /// <summary>
    /// All times here are in milliseconds, as is turn.Now.
    /// </summary>
    private const long ThinkingTime = 20_000,
        Minute = 60_000,
        Hour = 60 * Minute,
        Day = 24 * Hour;

    private static void Answer(SearchGuildRequest request, SearchGuildResponse answer, Turn turn)
    {
        answer.PageSize = PageSize;
        // Gathered once and handed to each card below.
        var players = CrewStore.Players(turn);
        // Forgotten crews are hidden from the moment they count as such, even if nobody has ended
        // them yet. Sorting by falling id puts players' crews before made-up ones, whose ids are
        // negative.
        answer.GuildBasicInfoList =
        [
            .. CrewStore
                .All(turn)
                .Where(id =>
                    CrewStore.Find(turn, id) is { } crew
                    && !IsForgotten(turn, crew)
                    && (request.PolicyId == AnyPolicy || crew.Policy == request.PolicyId)
                    && (request.EntrySetting == AnyEntry || crew.Entry == request.EntrySetting)
                )
                .OrderByDescending(static id => id)
                .Select(id => CrewStore.CardOf(turn, id, players[id])),
        ];
    }

    private static void Answer(SetupGuildRequest request, SetupGuildResponse answer, Turn turn)
    {
        var life = turn.Player.CrewLife;
        var name = request.GuildName.ToString().Trim();
        // Someone who has just left a crew waits until FreeFrom before founding one, just as for
        // joining.
        Refusal.Unless(life.Crew == 0 && life.FreeFrom <= turn.Now, Status.CrewAlready);
        // Every crew makes rankings slower for all, and accounts cost nothing.
        Refusal.Unless(turn.MayHaveCrew());
        CheckName(turn, name);
        // What a crew costs, and how much of it, comes from the settings. Kind and id are kept to
        // tell the player at the end how much is left.
        var (category, item) = ((Category)Setting(turn, "item_type"), Setting(turn, "item_id"));
        turn.Pay(category, item, Setting(turn, "item_num"));
        var crew = New(turn, name);
        Change(turn, crew, request.IconCategory, request.IconId, request.PolicyId, request.DetailText.ToString(), request.EntrySetting);
        // The crew gets its id here, and Board needs that id to make the founder a member.
        var id = CrewStore.Add(turn, crew);
        turn.Board(turn.Player, id);
        turn.Count(MissionCondition.CrewLed);
        (answer.GuildId, answer.GuildCode, answer.ItemNum) = (id, crew.Code, turn.Held(category, item));
    }

    /// <summary>
    /// Times of visits start now, so a new crew is neither forgotten nor without its captain. The
    /// code has 8 characters and leaves out 0, 1, I, L and O.
    /// </summary>
    private static Crew New(Turn turn, string name) =>
        new()
        {
            Name = name,
            Code = RandomNumberGenerator.GetString("23456789ABCDEFGHJKMNPQRSTUVWXYZ", 8),
            Captain = turn.Player.Uid,
            FoundedAt = turn.Now,
            SeenAt = turn.Now,
            CaptainSeenAt = turn.Now,
            FewVisitorsSince = turn.Now,
        };

    /// <summary>The player has led a crew for a month: some who asked are aboard, others wait, and this week's race is known.</summary>
    public static void LeadCrew(this Turn turn)
    {
        const int Mates = 4;
        var (life, crew) = (turn.Player.CrewLife, New(turn, $"Kites {turn.Player.Uid}"));
        // Moved back before the stays are made below, so that the first mates have been aboard
        // since the founding.
        crew.FoundedAt -= 30 * Day;
        // Entry is on request because an open crew has no waiting requests, and some are meant to
        // be left over.
        Change(turn, crew, CrewStore.Fighter, turn.Player.Fighters.All[0].CharacterId, 0, "Nobody rows alone.", CrewStore.OnRequest);
        (life.Crew, life.JoinedAt) = (CrewStore.Add(turn, crew), turn.Now);
        (life.SeasonHeard, life.RivalHeard) = (CrewWeek.Of(turn.Now), life.Crew);
        // Needs the id from Add. The first four visitors get a stay, and any others go on waiting
        // for an answer.
        crew.Stays = [.. CrewStore.Visitors(turn, life.Crew).Take(Mates).Select(who => new CrewStay(who, crew.FoundedAt))];
    }

    /// <summary>When a crew becomes open to all, waiting players join.</summary>
    private static void Answer(UpdateGuildRequest request, UpdateGuildResponse answer, Turn turn)
    {
        var (crew, id) = (turn.Led(), turn.Player.CrewLife.Crew);
        // Read before the change: once the crew is open, Asking yields nobody and those who waited
        // would be missed.
        var asking = turn.Asking();
        // Visitors who came aboard by themselves stay, whatever the rule is now.
        crew.Stays = CrewStore.StaysOf(turn, id);
        Change(turn, crew, request.IconCategory, request.IconId, request.PolicyId, request.DetailText.ToString(), request.EntrySetting);
        if (crew.Entry != CrewStore.Open)
            return;
        // Only players are welcomed, and only as many as there are free places: with 27 members of
        // at most 30, three get in. The rest keep their request, which HearCaptain grants when a
        // place is free.
        foreach (
            var player in asking.Where(static asking => asking > 0).Take(CrewStore.Most(turn) - CrewStore.CardOf(turn, id).MemberCount)
        )
            Welcome(turn, player, id);
    }

    private static void Answer(BreakupGuildRequest request, BreakupGuildResponse answer, Turn turn)
    {
        // The captain knows already and gets no news; the others are told. That also decides who
        // must wait, as Ashore spares only members whose crew was ended for them.
        End(turn, turn.Led(), CrewNews.None, CrewNews.CrewEnded);
    }

    private static void Answer(OptoutGuildRequest request, OptoutGuildResponse answer, Turn turn)
    {
        var id = turn.Player.CrewLife.Crew;
        Refusal.Unless(id != 0, Status.NoCrew);
        // Fetched before going ashore, which clears the player's crew.
        var crew = CrewStore.Find(turn, id);
        turn.Ashore(turn.Player, CrewNews.None);
        // Made-up crews keep their own captain, and a member who didn't lead leaves nothing to
        // settle.
        if (id < 0 || crew == null || crew.Captain != turn.Player.Uid)
            return;
        // A crew needs a captain; without players it ends.
        if (CrewStore.PlayersOf(turn, id).Find(uid => uid != turn.Player.Uid) is > 0 and var next)
            Promote(turn, crew, next);
        else
            (crew.HasEnded, crew.EndedAt) = (true, turn.Now);
    }

    private static void Answer(RequestGuildEntryRequest request, RequestGuildEntryResponse answer, Turn turn)
    {
        var (life, crew) = (turn.Player.CrewLife, CrewStore.Find(turn, request.GuildId));
        Refusal.Unless(turn.MayHaveCrew());
        Refusal.Unless(crew is { HasEnded: false } && !IsForgotten(turn, crew), Status.CrewGone);
        Refusal.Unless(life.Crew == 0 && life.FreeFrom <= turn.Now, Status.CrewAlready);
        Refusal.Unless(HasPlace(turn, request.GuildId), Status.CrewFull);
        // An open crew takes the player at once. Otherwise the wish is only noted, in place of any
        // earlier one, and is answered by ApproveGuildEntry or HearCaptain.
        if (crew!.Entry == CrewStore.Open)
            turn.Board(turn.Player, request.GuildId);
        else
            (life.Asked, life.AskedAt, answer.RequestResult) = (request.GuildId, turn.Now, Waits);
    }

    private static void Answer(CancelGuildEntryRequest request, CancelGuildEntryResponse answer, Turn turn)
    {
        Refusal.Unless(turn.Player.CrewLife.Asked != 0, Status.CrewRequestGone);
        // This alone takes the player off the captain's list, since Asking looks for players by
        // this id.
        turn.Player.CrewLife.Asked = 0;
    }

    private static void Answer(GetGuildPendingUserListRequest request, GetGuildPendingUserListResponse answer, Turn turn)
    {
        var crew = turn.Led();
        // Those for whom no card is found are left out.
        answer.PendingUserList = [.. turn.Asking().Select(turn.CardOf).OfType<UserInfo>()];
        // Residents can't have asked for a place before there was a crew.
        foreach (var resident in answer.PendingUserList.Where(static asking => asking.UserId < 0))
            resident.LastAccess = Math.Max(resident.LastAccess, crew.FoundedAt);
    }

    private static void Answer(ApproveGuildEntryRequest request, ApproveGuildEntryResponse answer, Turn turn)
    {
        var (crew, id) = (turn.Led(), turn.Player.CrewLife.Crew);
        var (asking, isWanted) = (request.ApproveInfo.UserId, request.ApproveInfo.ApproveFlg != 0);
        // Fails as well when the player has withdrawn or joined elsewhere meanwhile, or when the
        // crew is open and so has no requests.
        Refusal.Unless(turn.Asking().Contains(asking), Status.CrewRequestGone);
        // Turning someone down works in a full crew too.
        Refusal.Unless(!isWanted || HasPlace(turn, id), Status.CrewFull);
        // Answers to residents are kept with the crew, as a stay or a refusal. Those to players
        // are kept in their own CrewLife, where they also become news.
        if (asking < 0 && isWanted)
            crew.Stays.Add(new CrewStay(asking, turn.Now));
        else if (asking < 0)
            crew.Refused.Add(asking);
        else if (isWanted)
            Welcome(turn, asking, id);
        else
            (turn.Game.Find(asking).CrewLife.Asked, turn.Game.Find(asking).CrewLife.News) = (0, CrewNews.Denied);
    }

    private static void Answer(ExpelGuildMemberRequest request, ExpelGuildMemberResponse answer, Turn turn)
    {
        var crew = turn.Led();
        // Captains can't remove themselves; they leave or end the crew instead.
        Refusal.Unless(
            request.UserId != turn.Player.Uid && turn.IsAboard(request.UserId, turn.Player.CrewLife.Crew),
            Status.CrewMemberGone
        );
        if (request.UserId > 0)
        {
            turn.Ashore(turn.Game.Find(request.UserId), CrewNews.Removed);
            return;
        }
        // A resident has no CrewLife to change, so the stay is given an end. The list is rebuilt
        // from StaysOf, which writes the other residents' stays back with it.
        crew.Stays =
        [
            .. CrewStore
                .StaysOf(turn, turn.Player.CrewLife.Crew)
                .Select(stay => stay.Who == request.UserId ? stay with { Until = turn.Now } : stay),
        ];
    }

    private static void Answer(ChangeGuildMasterRequest request, ChangeGuildMasterResponse answer, Turn turn)
    {
        var crew = turn.Led();
        Refusal.Unless(turn.IsAboard(request.GuildMasterUserId, turn.Player.CrewLife.Crew), Status.CrewMemberGone);
        // Only a real player can be captain.
        Refusal.Unless(request.GuildMasterUserId > 0, Status.CrewCannotLead);
        // The old captain stays a member and gets no news, having chosen this. LookAfterCrew, in
        // contrast, tells the captain who is replaced.
        Promote(turn, crew, request.GuildMasterUserId);
    }

    private static void Answer(CheckGuildTextRequest request, CheckGuildTextResponse answer, Turn turn)
    {
        // Names are trimmed as they are when a crew is founded, so the check gives the same
        // verdict on the same letters.
        if (request.TextCategory == OfName)
            CheckName(turn, request.Text.ToString().Trim());
        else
            CheckText(request.Text.ToString());
    }

    public static bool MayHaveCrew(this Turn turn) => turn.SkyLevel() >= Setting(turn, "need_z_level");

    /// <summary>
    /// The captains of made-up crews accept after a moment, if there is still a place. Players who found none when their crew opened
    /// to all join when one is free. A crew that has ended, or is due to, accepts no members.
    /// </summary>
    public static void HearCaptain(this Turn turn)
    {
        var life = turn.Player.CrewLife;
        // Only for players' crews. A request to one that is gone, has ended or is forgotten is
        // denied instead of waiting forever.
        if (life.Asked > 0 && (CrewStore.Find(turn, life.Asked) is not { HasEnded: false } asked || IsForgotten(turn, asked)))
            (life.Asked, life.News) = (0, CrewNews.Denied);
        if (life.Asked == 0 || life.Crew != 0 || CrewStore.Find(turn, life.Asked) is not { } crew)
            return;
        var hasPlace = HasPlace(turn, life.Asked);
        // For a crew led by a player the captain decides, so nothing happens here unless the crew
        // has become open and has room.
        if (life.Asked > 0)
        {
            if (hasPlace && crew.Entry == CrewStore.Open)
                Welcome(turn, turn.Player.Uid, life.Asked);
            return;
        }
        // From here on the crew is a made-up one, whose captain takes 20 seconds to answer.
        if (turn.Now < life.AskedAt + ThinkingTime)
            return;
        // The captain is noted as present at the moment of the answer, not at the later moment
        // when the player looks.
        turn.WasThere(crew.Captain, life.AskedAt + ThinkingTime);
        if (hasPlace)
            Welcome(turn, turn.Player.Uid, life.Asked);
        else
            (life.Asked, life.News) = (0, CrewNews.Denied);
    }

    /// <summary>
    /// With a limit of 30, the 29th member still leaves a place and the 30th doesn't.
    /// </summary>
    private static bool HasPlace(Turn turn, long crew) => CrewStore.CardOf(turn, crew).MemberCount < CrewStore.Most(turn);

    /// <summary>A crew without visits ends; one whose captain stays away gets another captain.</summary>
    public static void LookAfterCrew(this Turn turn)
    {
        var life = turn.Player.CrewLife;
        // Made-up crews have negative ids and don't end or change captain here.
        if (life.Crew <= 0 || CrewStore.Find(turn, life.Crew) is not { HasEnded: false } crew)
            return;
        // Once only visits to the crew's pages counted, so nobody knows how long an older crew's members were really away.
        if (crew.FewVisitorsSince == 0)
            (crew.FewVisitorsSince, crew.SeenAt, crew.CaptainSeenAt) = (turn.Now, turn.Now, turn.Now);
        // Has to be asked before SeenAt is set to now, because this very visit would otherwise
        // make the crew look alive.
        if (IsForgotten(turn, crew))
        {
            // The clock may be ahead by mistake: what is still so a day later is true.
            if (crew.ForgottenAt == 0)
                crew.ForgottenAt = turn.Now;
            // The first visit after the time has run out only starts this day of waiting. A visit
            // after it ends the crew, with the same news for all, so that nobody has to wait
            // before joining another.
            if (turn.Now >= crew.ForgottenAt + Day)
                End(turn, crew, CrewNews.ForgottenCrewEnded, CrewNews.ForgottenCrewEnded);
            // SeenAt stays as it was, so that the next visit still finds the crew forgotten.
            return;
        }
        (crew.SeenAt, crew.ForgottenAt) = (turn.Now, 0);
        // A newcomer could be a stranger who wants to end the crew, and waits as long as the others did.
        var (mostHours, waitsSince) = (Setting(turn, "master_auto_change_hour"), Math.Max(crew.CaptainSeenAt, life.JoinedAt));
        // A setting of 0 turns this off. With 72 hours and a captain last seen 80 hours ago, a
        // member of 100 hours takes over, while one who joined 10 hours ago doesn't.
        if (mostHours > 0 && crew.Captain != turn.Player.Uid && turn.Now > waitsSince + mostHours * Hour)
        {
            // Told before Promote, which puts the new captain in the old one's place.
            turn.Game.Find(crew.Captain).CrewLife.News = CrewNews.LostCaptain;
            Promote(turn, crew, turn.Player.Uid);
        }
        // Also true for someone who has just been promoted above.
        if (crew.Captain == turn.Player.Uid)
            crew.CaptainSeenAt = turn.Now;
    }

    /// <summary>No member has visited for the time after which a crew ends.</summary>
    private static bool IsForgotten(Turn turn, Crew crew) =>
        Setting(turn, "dissolution_days") is > 0 and var days && crew.SeenAt > 0 && turn.Now > crew.SeenAt + days * Day;

    /// <summary>
    /// Crew 0 is ruled out first, or all players without a crew would count as being aboard
    /// together. The account is looked up before the player is asked for.
    /// </summary>
    public static bool IsAboard(this Turn turn, long member, long crew) =>
        crew != 0
        && (
            member < 0
                ? CrewStore.ResidentsOf(turn, crew).Contains(member)
                : turn.Game.Accounts.Find(member) != null && turn.Game.Find(member).CrewLife.Crew == crew
        );

    /// <summary>A request is waiting for the player's answer as captain.</summary>
    public static bool HasCrewRequests(this Turn turn) =>
        turn.Player.CrewLife.Crew > 0
        && CrewStore.Find(turn, turn.Player.CrewLife.Crew)?.Captain == turn.Player.Uid
        && turn.Asking().Count > 0
        && HasPlace(turn, turn.Player.CrewLife.Crew);

    /// <summary>The crew whose captain the player is; only the captain can change it.</summary>
    private static Crew Led(this Turn turn)
    {
        Refusal.Unless(turn.Player.CrewLife.Crew != 0, Status.NoCrew);
        var crew = CrewStore.Find(turn, turn.Player.CrewLife.Crew);
        // A crew that isn't found has no captain to compare and is refused here too, so what is
        // returned exists.
        Refusal.Unless(crew?.Captain == turn.Player.Uid, Status.CrewNotCaptain);
        return crew!;
    }

    /// <summary>Requests that the captain answers; a crew that is open to all has none.</summary>
    private static List<long> Asking(this Turn turn)
    {
        var id = turn.Player.CrewLife.Crew;
        // Players count if they have no crew and asked for this one, and visitors are added for
        // residents. Callers tell the two apart by the sign of the id.
        return CrewStore.Find(turn, id)?.Entry == CrewStore.Open
            ? []
            :
            [
                .. CrewStore.Sailors(turn).Where(uid => turn.Game.Find(uid).CrewLife is { Crew: 0 } life && life.Asked == id),
                .. CrewStore.Visitors(turn, id),
            ];
    }

    private static void Welcome(Turn turn, long player, long crew)
    {
        turn.Board(turn.Game.Find(player), crew);
        // Must follow Board, which clears all earlier news.
        turn.Game.Find(player).CrewLife.News = CrewNews.Accepted;
    }

    private static void Promote(Turn turn, Crew crew, long player)
    {
        (crew.Captain, crew.CaptainSeenAt) = (player, turn.Now);
        var captain = turn.Game.Find(player);
        captain.CrewLife.News = CrewNews.IsCaptain;
        // The mission belongs to the new captain, who needn't be the player of this turn, so it is
        // counted in a turn of their own.
        new Turn(captain, turn.Game, turn.Now).Count(MissionCondition.CrewLed);
    }

    private static void End(Turn turn, Crew crew, byte ownNews, byte news)
    {
        (crew.HasEnded, crew.EndedAt) = (true, turn.Now);
        // The members are listed before the first goes ashore, since the loop also clears the crew
        // of the player by whom they are found.
        foreach (var member in CrewStore.PlayersOf(turn, turn.Player.CrewLife.Crew))
            turn.Ashore(turn.Game.Find(member), member == turn.Player.Uid ? ownNews : news);
    }

    private static void Board(this Turn turn, Player player, long crew)
    {
        var life = player.CrewLife;
        // What another crew said before is no news any more.
        (life.Crew, life.JoinedAt, life.Asked, life.News) = (crew, turn.Now, 0, CrewNews.None);
        // The one who joins may be someone other than the player of this turn, for example when a
        // captain approves a request.
        new Turn(player, turn.Game, turn.Now).Count(MissionCondition.CrewJoined);
        // Comes last, when the newcomer already belongs to the crew.
        CrewStore.KeepPlacesForPlayers(turn, crew);
    }

    private static void Ashore(this Turn turn, Player player, byte news)
    {
        var life = player.CrewLife;
        // Needs the id of the crew that is being left, so it runs before that is cleared.
        CrewStore.LetVisitorsReturn(turn, life.Crew);
        (life.Crew, life.News) = (0, news);
        // Members whose crew ends didn't leave it, and may join another one at once.
        if (news is not (CrewNews.CrewEnded or CrewNews.ForgottenCrewEnded))
            life.FreeFrom = turn.Now + Setting(turn, "entry_interval") * Minute;
    }

    private static void Change(Turn turn, Crew crew, byte kind, int emblem, int policy, string text, byte entry)
    {
        // An older text may hold characters that are no longer allowed.
        if (text != crew.Text)
            CheckText(text);
        // Keeps when the crew became open. Saving an open crew again doesn't start that time anew,
        // unless it was never noted. Any entry rule other than Open is stored as OnRequest.
        if (entry == CrewStore.Open && (crew.Entry != CrewStore.Open || crew.OpenSince == 0))
            crew.OpenSince = turn.Now;
        (crew.EmblemKind, crew.Emblem, crew.Policy, crew.Text, crew.Entry) = (
            kind,
            emblem,
            policy,
            text,
            entry == CrewStore.Open ? CrewStore.Open : CrewStore.OnRequest
        );
    }

    private static void CheckName(Turn turn, string name)
    {
        Refusal.Unless(name.Length > 0, Status.CrewTextShort);
        Refusal.Unless(name.Length <= Names.MostLetters, Status.CrewTextLong);
        // Names are compared letter by letter, so two that differ only in capitals are different
        // names.
        Refusal.Unless(Names.IsFit(name) && CrewStore.All(turn).All(id => CrewStore.Find(turn, id)?.Name != name), Status.CrewTextUnusable);
    }

    private static void CheckText(string text)
    {
        // Descriptions have a limit of their own and, unlike names, needn't differ from those of
        // other crews.
        Refusal.Unless(text.Length <= Names.MostWords, Status.CrewTextLong);
        Refusal.Unless(Names.IsFit(text), Status.CrewTextUnusable);
    }

    /// <summary>
    /// Where a setting is a length of time after which something happens to a crew, callers take 0
    /// to mean that it doesn't happen.
    /// </summary>
    private static int Setting(Turn turn, string name) => turn.Master.guild_common_setting.Number(name, 0);
}
