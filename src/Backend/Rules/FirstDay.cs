/*
 * Sets up a new player. Begin gives everyone the same small start and ten parties; for
 * StartProfile.Ready it goes on to FillUp, which makes an advanced player out of that. FillUp
 * leans on its own order: counted items come before the missions that look for held titles, and
 * fighters and equipment before the parties that use them. Collect shapes a single fighter, Dress
 * hands out equipment, and Members builds the fixed list of places that a party needs. Much is
 * taken from the first rows of the master tables, so their order decides what the player gets.
 */
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Data.Player;
using Vortan.Rules;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;

namespace Vortan.Backend.Rules;

/// <summary>What players own when they begin.</summary>
internal static class FirstDay
{
    public const int Wren = Progress.Hero;
    /// <summary>
    /// Nothing fills places without a fighter and slots without equipment.
    /// </summary>
    private const int PartyCount = 10,
        Nothing = -1;

    public static void Begin(Turn turn, StartProfile start)
    {
        var (player, master) = (turn.Player, turn.Master);
        player.Profile.CreatedAt = turn.Now;
        // Stones and coins are set, not added, so this must stay ahead of the gifts below, which
        // may add to them.
        player.Holdings.FreeStones = 50;
        player.Holdings.Coins = 10_000;
        turn.Give(Category.CREATE_UNIT, Wren, 1);
        // Looping over Take(1) gives the first row, and simply does nothing if the table is empty,
        // where First would throw.
        foreach (var costume in master.item_avatar_costume.data.Take(1))
            turn.Give(Category.AVATAR_COSTUME, player.Profile.Avatar.CostumeId = costume.item_id, 1);
        player.Profile.Avatar.ArtsCharacterId = Nothing;
        foreach (var title in master.item_title.data.Take(1))
            turn.Give(Category.TITLE, player.Profile.Title = title.item_id, 1);
        // Up to three everyday slips for jobs of rank 2 or lower; none if no released job fits.
        turn.Give(turn.NewSlips(3, largest: 2));
        // Enough for the first lessons in the yard.
        foreach (var whistle in master.item_training.data.Take(1))
            turn.Give(Category.TRAINING, whistle.item_id, 5);
        // The first draw belongs to the tutorial, so the player must be able to pay for it.
        foreach (var pack in master.gasha_pack.data.Where(pack => pack.gasha_series_id == 0 && pack.consume_item_num > 0))
            turn.Give((Category)pack.consume_item_type, pack.consume_item_id, pack.consume_item_num);
        // All ten parties exist from the start, since FillUp later reaches them by index. Numbers
        // run from 0 and names from 1, and only the first party has a member.
        player.Parties.All =
        [
            .. Enumerable
                .Range(0, PartyCount)
                .Select(number => new PartyInfo((byte)number, $"Party {number + 1}", Members(number == 0 ? [Wren] : []))),
        ];
        if (start == StartProfile.Ready)
            FillUp(turn);
    }

    /// <summary>A few weeks into the game: every screen is open and has something to show.</summary>
    private static void FillUp(Turn turn)
    {
        var (player, master) = (turn.Player, turn.Master);
        var values = player.Values.All;
        (values[Progress.StageKey], values["capy_status"], values["pvp_match_count"]) = ($"{Progress.Finished}", "0", "2");
        values[Progress.LessonsKey] = values[Progress.ModesKey] = new string('1', Progress.Flags);
        player.Profile.Name = "Courier";
        player.Profile.ReadLetters = [.. turn.Game.Content.Letters.Select(static letter => letter.Id)];
        // The points needed for the twentieth row, or for the last one if there are fewer; an
        // empty table gives 0.
        player.Profile.SkyPoints = master.flarion_point_master.data.Take(20).LastOrDefault()?.need_flarion_point ?? 0;

        // Souls aim at 2000 and other items at 50, but never above the limit: with a limit of 30
        // the player has 30. These are plain assignments, so the special amounts further down must
        // come later.
        foreach (var category in Enum.GetValues<Category>())
        foreach (var id in Shelf(master, category))
            player.Holdings[category, id] = (int)Math.Min(turn.LimitOf(category, id), category == Category.SOUL ? 2000 : 50);
        // Beginner missions are marked as taken, as they would be long done by now.
        foreach (var set in master.mission_set_master.data.Where(static set => set.mission_type == MissionRules.BeginnerType))
        foreach (var mission in master.mission_master.Rows(row => row.mission_set_id, set.mission_set_id))
            player.Missions.All[mission.mission_id] = new MissionState { IsTaken = true };
        // The plan's limit is in hours, turned into milliseconds: 24 become 86,400,000. Without
        // such a plan nothing is set.
        if (master.missionplan_master.data.Find(static plan => plan.missionplan_unlock_type == PlanRules.ChosenByPlayers) is { } voyage)
            (player.Missions.PlanId, player.Missions.PlanEnd) = (
                voyage.missionplan_id,
                turn.Now + voyage.missionplan_limittime * 3_600_000L
            );
        // A title is earned only once.
        foreach (var mission in master.mission_master.data)
            if (mission.reward_item1_category_id == (short)Category.TITLE && turn.Held(Category.TITLE, mission.reward_item1_id) > 0)
                player.Missions.All[mission.mission_id] = new MissionState { IsTaken = true };
        (player.Holdings.FreeStones, player.Holdings.PaidStones, player.Holdings.Coins) = (3000, 500, 5_000_000);
        player.Holdings[Category.ENERGY_TANK, 0] = 30;
        // The number of each fighter in this row steers its rank, level and age in Collect, which
        // gives a varied collection.
        foreach (var (number, fighter) in turn.Collection().Take(40).Index())
            Collect(turn, fighter.character_id, number);
        // Sets the hero whether or not she was among the forty. Number 8 leads to level 300, since
        // 8 % 5 = 3.
        Collect(turn, Wren, 8);
        // The pieces must be in the chest before Dress looks for them.
        foreach (var kind in master.item_equipment.data.Where(kind => kind.release_flag != 0).Take(60))
            turn.AddEquipment(kind.item_id);
        // Two of each, so that what comes back can go out again.
        foreach (var job in master.dispatch_master.data.Where(job => job.release_flag != 0).Take(12))
        {
            // Added directly, so the limit for slips is not asked; twelve jobs make up to 24
            // slips.
            turn.AddSlip(job.dispatch_id);
            turn.AddSlip(job.dispatch_id);
        }
        // Far enough that nothing is shut.
        var last = master
            .game_mode_introduction.data.Where(mode => mode.unlock_condition == (short)UserData.TutorialData.UNLOCK_CONDITION.STORY)
            .Select(mode => mode.mode_unlock_param)
            .DefaultIfEmpty()
            .Max();
        // Main episodes count as cleared up to the highest stage that any mode asks for, or none
        // if no mode asks for the story. Only the first stage of an episode is looked at and
        // recorded.
        foreach (var episode in StoryTables.Of(master).Episodes)
            if (episode is { Type: StoryType.Main, Stages: [> 0 and var stage, ..] } && stage <= last)
                player.Stories.Records[stage] = new StageRecord { Clears = 1 };
        player.Stories.Version = 1;

        // The hero leads, as true sorts before false in descending order; the rest follow by
        // level. The levels must therefore be settled already.
        var team = player
            .Fighters.All.OrderByDescending(fighter => fighter.CharacterId == Wren)
            .ThenByDescending(fighter => fighter.CharaLevel)
            .Select(fighter => fighter.CharacterId)
            .ToList();
        // The three parties begin at positions 0, 3 and 6 of the team, so they share fighters if a
        // party has more than three places. The other parties stay empty.
        for (var number = 0; number < 3; number++)
            player.Parties.All[number].PartyCharacters = Members([.. team.Skip(number * 3).Take(PartyRules.Places)]);
        Dress(turn, player.Parties.All[0].PartyCharacters.Take(PartyDraft.InRing));
        foreach (var gift in turn.Game.Content.DailyOffers.Take(5))
            turn.SendGift(gift, GiftText.Welcome);
        turn.SendGift(new Item((short)Category.STONE, 0, 300), GiftText.Welcome);
        // Today's post is read; tomorrow brings the next.
        (player.Logins.LastDay, player.Logins.Total, player.Logins.InARow) = (turn.Day, 1, 1);
        player.Logins.Offered = DayRules.Offers(turn);
        player.Logins.Chosen = [.. turn.Game.Content.DailyOffers.Take(1)];
        if (turn.Game.StartsInCrews)
            turn.LeadCrew();
    }

    /// <summary>
    /// Gives one fighter a rank, boards and a level that depend on the number, by remainder: number
    /// 7 takes levels[2], which is 120. A fighter already owned is reshaped, not added again.
    /// </summary>
    private static void Collect(Turn turn, int id, int number)
    {
        var (ranks, levels) = (turn.RanksOf(id), new[] { 1, 40, 120, 300, 700 });
        // Without a ribbon a draw takes the fighter for a new one.
        turn.Player.Holdings[Category.SHARD, id] = ranks.Count == 0 ? 1 : Math.Max(1, ranks[number % ranks.Count].shard_num);
        var fighter = turn.Player.Fighters.Find(id) ?? turn.AddFighter(id);
        // Sets the rank from the shards given above, because the test for awakening reads it.
        turn.SetRank(fighter);
        // Some have awakened, and their boards have gold for more.
        if (fighter.CharaRank >= Awakening.NeededRank && Awakening.IsPossible(turn.Master, id))
            turn.Player.Holdings[Category.PLENTY_SHARD, id] = 100 + 100 * (number % 4);
        // Set again, as the shards added for awakening came after the first time.
        turn.SetRank(fighter);
        turn.OpenBoards(fighter, levels[number % levels.Length]);
        // Experience is set first and the level worked out from it, so the two agree.
        fighter.CharaExp = turn.ExperienceFor(id, levels[number % levels.Length]);
        fighter.CharaLevel = turn.LevelAt(id, fighter.CharaExp);
        // Each number lies an hour further back, so the fighters have different times and number 0
        // is the newest.
        fighter.CreateTime = turn.Now - number * 3_600_000L;
    }

    /// <summary>Each puts on the first pieces that fit.</summary>
    private static void Dress(Turn turn, IEnumerable<PartyCharacterEquipmentInfo> members)
    {
        // A copy, so that pieces can be struck off here without leaving the chest.
        var free = turn.Player.Equipment.All.ToList();
        foreach (var member in members)
        {
            // Each member must be an owned fighter; an empty place would have no wearer. The list
            // of worn pieces starts afresh for each.
            var (wearer, worn) = (turn.WearerOf(turn.Player.Fighters.Find(member.CharacterId)!), new List<item_equipment.Data>());
            for (var slot = 0; slot < Math.Min(wearer.Slots, PartyMember.Slots); slot++)
            {
                // If nothing fits this slot, nothing will fit the next, because neither the free
                // pieces nor the worn ones have changed.
                if (free.Find(piece => Fits(turn.Master.item_equipment.GetData(piece.EquipmentId)!)) is not { } fitting)
                    break;
                member.EquipmentInsIds[slot] = fitting.EquipmentInsId;
                worn.Add(turn.Master.item_equipment.GetData(fitting.EquipmentId)!);
                // Struck off so that no one else puts on the same piece. The worn list must also
                // be up to date before the next search, as Fits checks against it.
                free.Remove(fitting);
            }

            bool Fits(item_equipment.Data kind) => WearCondition.Allows(kind, wearer) && WearCondition.IsOnlyOne(kind, worn);
        }
    }

    /// <summary>
    /// Gives exactly as many places as a party has, numbered from 1. Missing fighters become -1 and
    /// surplus ones are dropped; each place starts with three empty equipment slots.
    /// </summary>
    private static List<PartyCharacterEquipmentInfo> Members(List<short> fighters) =>
        [
            .. Enumerable
                .Range(0, PartyRules.Places)
                .Select(place => new PartyCharacterEquipmentInfo(
                    fighters.Count > place ? fighters[place] : (short)Nothing,
                    (byte)(place + 1),
                    [Nothing, Nothing, Nothing]
                )),
        ];

    /// <summary>The items of a category that are simply counted.</summary>
    private static IEnumerable<int> Shelf(OriginalMasterData master, Category category)
    {
        // The rows are only read if one of the cases below passes them on, and Take then stops
        // early.
        var all = ItemTables.Of(master, category).Select(static row => row.item_id);
        return category switch
        {
            // These come in ways of their own.
            Category.SHARD or Category.PLENTY_SHARD or Category.EQUIPMENT or Category.ENERGY_TANK or Category.CONTENTS_TRIGGER_KEY => [],
            Category.BLUEPRINT => master
                .super_equipment_blueprint.data.Where(static row => row.show_flag == 1)
                .Select(static row => row.item_id),
            // The others can still be won.
            Category.TITLE => all.Take(12),
            Category.WISHORB => all.Take(3),
            _ => all,
        };
    }
}
