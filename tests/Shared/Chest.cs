using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Backend;
using Vortan.Backend.Players;
using Vortan.Backend.Rules;
using Vortan.Content;
using Vortan.Rules;
using Category = Vortan.Rules.Master.ItemCategory.Type;
using EquipmentKind = Vortan.Rules.Master.item_equipment.Data;

namespace Vortan.Tests;

/// <summary>
/// Gives players what they could have won, by the rules that give it. It works on the servers' accounts from outside, so clients have to
/// load their data again afterwards.
/// </summary>
internal sealed class Chest : IDisposable
{
    private const int Places = 6,
        Slots = 3,
        Nothing = -1;

    private readonly Database database;
    private readonly Backend.Rules.Game game;
    private readonly Random random;

    /// <param name="folder">The servers' folder.</param>
    public Chest(string folder, ContentPack pack, TimeProvider clock, int seed)
    {
        random = new Random(seed);
        database = new Database(Path.Combine(folder, "players.db"));
        var options = new ServerOptions
        {
            Content = Orivane.Create(pack),
            Folder = folder,
            Clock = clock,
            Random = random,
        };
        game = new(database, new Accounts(database, clock), options)
        {
            Matches = new Matchmaker(static (_, _) => { }, static _ => true, static () => Timeout.InfiniteTimeSpan, clock),
        };
    }

    public void Dispose() => database.Dispose();

    /// <summary>Anything else that a test needs. The player may not be busy meanwhile.</summary>
    public void Change(long uid, Action<Turn> what)
    {
        lock (database.Sync)
        {
            what(new Turn(game.Find(uid), game, game.Now));
            // Each command stores what was changed before.
            Assert.Equal(0, Ask(uid, new GetPartyRequest(0)).ResultStatus);
        }
    }

    /// <summary>The answer to a command, whatever its status.</summary>
    public T Ask<T>(long uid, IRequest<T> request)
        where T : Response => (T)game.Answer(uid, (Request)request)!;

    /// <summary>Lets two players find each other. They may open one duel with commands to <see cref="Ask"/>; friends and Tandem, more.</summary>
    public void Introduce(long one, long other)
    {
        foreach (var uid in new[] { one, other })
            game.Matches.Find(uid, room: 0, static (_, _) => { }, static () => { });
    }

    /// <summary>Replaces fighters, equipment, titles, outfits and parties with others, drawn from everything that can be won.</summary>
    /// <param name="isFull">Gives all of it, grown as far as possible.</param>
    public void Fill(long uid, bool isFull = false) =>
        Change(
            uid,
            turn =>
            {
                Clear(turn);
                foreach (var row in turn.Collection().ToArray())
                    if (isFull || row.character_id == FirstDay.Wren || random.Next(4) > 0)
                        Grow(turn, row.character_id, isFull);
                Dress(turn, isFull);
                AddEquipment(turn, isFull);
                for (byte number = 0; number < turn.Player.Parties.All.Count; number++)
                    Arrange(turn, number, isFull);
                FillPurse(turn);
            }
        );

    private static void Clear(Turn turn)
    {
        var player = turn.Player;
        (player.Fighters.All, player.Equipment.All) = ([], []);
        foreach (var category in new[] { Category.SHARD, Category.PLENTY_SHARD, Category.TITLE })
            player.Holdings.Items.Remove(category);
        turn.Give(Category.CREATE_UNIT, FirstDay.Wren, 1);
    }

    private static void FillPurse(Turn turn)
    {
        turn.Player.Holdings.Coins = 900_000_000;
        foreach (var jar in turn.Master.item_soul.data)
            turn.Player.Holdings[Category.SOUL, jar.item_id] = (int)turn.LimitOf(Category.SOUL, jar.item_id);
    }

    /// <summary>Ribbons, then board after board, with the training that each one asks for.</summary>
    private void Grow(Turn turn, int id, bool isFull)
    {
        turn.Give(Category.CREATE_UNIT, id, 1);
        turn.Give(Category.SHARD, id, Step([.. turn.RanksOf(id).Select(static rank => (int)rank.shard_num)]));
        turn.Give(Category.PLENTY_SHARD, id, Step([0, .. Awakening.CostsOf(turn.Master, id)]));
        var fighter = turn.Player.Fighters.Find(id)!;
        var last = UpTo(Levels.BoardsOf(turn.Master, id).Count, isFull);
        for (var number = 1; number == fighter.BoostList.Count; number++)
        {
            FillPurse(turn);
            var isAwakened = fighter.CharaRank >= Awakening.NeededRank && Awakening.IsPossible(turn.Master, id);
            var board = BoardPlan.Of(turn.Master, id, number, 0, isAwakened)!;
            var gold = turn.Held(Category.PLENTY_SHARD, id);
            var panels = board.Order(
                board
                    .Panels.Select(static panel => (int)panel.boost_id)
                    .Where(panel =>
                        panel != BoardPlan.ClassUp
                        && board.PriceOf([panel]).GoldRibbons <= gold
                        && (isFull || number < last || random.Next(3) > 0)
                    )
            );
            if (number < last)
            {
                Train(turn, fighter, board.NeededLevel);
                if (board.With(panels).CanRise(fighter.CharaLevel))
                    panels.Add(BoardPlan.ClassUp);
            }
            if (panels.Count > 0)
                Do(turn, new UnlockBoostPanelRequest(0, id, number, panels, 0, 0));
        }
        Train(turn, fighter, UpTo(turn.LevelCap(fighter), isFull));

        int Step(int[] steps) => steps[UpTo(steps.Length, isFull) - 1];
    }

    private static void Train(Turn turn, CharacterInfo fighter, int level)
    {
        if (turn.ExperienceFor(fighter.CharacterId, level) - fighter.CharaExp is > 0 and var missing)
            turn.Train(fighter, missing);
    }

    /// <summary>Titles and outfits, and the hero in some of them, with an art borrowed from a friend.</summary>
    private void Dress(Turn turn, bool isFull)
    {
        var (player, master) = (turn.Player, turn.Master);
        foreach (var fighter in player.Fighters.All)
            turn.Befriend(fighter, UpTo(10_000, isFull));
        var lenders = player
            .Fighters.All.Where(one => Friendship.LendsArts(master, one.CharacterId, one.FriendshipLapNum, one.FriendshipLevel))
            .Select(static one => (int)one.CharacterId);
        Do(turn, new UpdateUserTitleRequest(0, Win(Category.TITLE, master.item_title.data.Select(static row => row.item_id))));
        var look = new AvatarStatus
        {
            CostumeId = (short)Win(Category.AVATAR_COSTUME, master.item_avatar_costume.data.Select(static row => (int)row.item_id)),
            Accessory2Id = (short)Win(Category.AVATAR_ACCESSORY, master.item_avatar_accessory.data.Select(static row => (int)row.item_id)),
            SynchroCharacterId = (short)Win(Category.FORM_CHANGE, master.avatar_form_change.data.Select(static row => (int)row.ID)),
            ArtsCharacterId = (short)(AnyOrNone([.. lenders]) is > 0 and var lender ? lender : Nothing),
        };
        Do(turn, new UpdateAvatarRequest(0, look));

        int Win(Category category, IEnumerable<int> all)
        {
            int[] won = [.. all.Where(_ => isFull || random.Next(2) == 0)];
            foreach (var id in won)
                turn.Give(category, id, 1);
            return AnyOrNone(won);
        }
    }

    private void AddEquipment(Turn turn, bool isFull)
    {
        foreach (var kind in turn.Master.item_equipment.data.Where(static kind => kind.release_flag != 0))
            for (var count = UpTo(2, isFull); count > 0; count--)
            {
                var piece = turn.AddEquipment(kind.item_id);
                while (EquipmentCosts.NextSlot(kind, piece.SlotsAbilityId) != EquipmentCosts.NoSlot && (isFull || random.Next(3) > 0))
                {
                    FillPurse(turn);
                    Do(turn, new UnlockEquipmentRequest(0, [piece.EquipmentInsId], 0, 0));
                }
            }
    }

    /// <summary>Fighters in any order, often with the hero, and with empty places between them.</summary>
    private void Arrange(Turn turn, byte party, bool isFull)
    {
        var (pieces, fighters) = (Mixed(turn.Player.Equipment.All), Mixed(turn.Player.Fighters.All));
        if (random.Next(2) == 0 && fighters.Find(static one => one.CharacterId == FirstDay.Wren) is { } hero)
        {
            fighters.Remove(hero);
            fighters.Insert(random.Next(Math.Min(Places, fighters.Count + 1)), hero);
        }
        var first = random.Next(Places);
        List<PartyCharacterEquipmentInfo> members =
        [
            .. Enumerable
                .Range(0, Places)
                .Select(place =>
                    place < fighters.Count && (isFull || place == first || random.Next(5) > 0)
                        ? new PartyCharacterEquipmentInfo(fighters[place].CharacterId, (byte)(place + 1), Wear(fighters[place]))
                        : new PartyCharacterEquipmentInfo(Nothing, (byte)(place + 1), [Nothing, Nothing, Nothing])
                ),
        ];
        Do(turn, new UpdatePartyInfoRequest(0, new PartyInfo(party, $"Party {party + 1}", members)));

        List<long> Wear(CharacterInfo fighter)
        {
            var (wearer, worn, slots) = (turn.WearerOf(fighter), new List<EquipmentKind>(), new List<long> { Nothing, Nothing, Nothing });
            for (var slot = 0; slot < Math.Min(wearer.Slots, Slots); slot++)
                if ((isFull || random.Next(5) > 0) && pieces.Find(piece => Fits(KindOf(piece))) is { } fitting)
                {
                    slots[slot] = fitting.EquipmentInsId;
                    worn.Add(KindOf(fitting));
                    pieces.Remove(fitting);
                }
            return slots;

            bool Fits(EquipmentKind kind) => WearCondition.Allows(kind, wearer) && WearCondition.IsOnlyOne(kind, worn);
        }

        EquipmentKind KindOf(EquipmentInfo piece) => turn.Master.item_equipment.GetData(piece.EquipmentId)!;
    }

    /// <summary>A command as the player's own client would send it; the rule refuses what isn't allowed.</summary>
    private static void Do(Turn turn, Request request) =>
        RuleBook.Apply(request, request.EmptyAnswer(new CommonResponse(turn.Now, 0))!, turn);

    /// <summary>Often the most, because much breaks only there.</summary>
    private int UpTo(int most, bool isFull) => isFull || random.Next(3) == 0 ? most : random.Next(most) + 1;

    private int AnyOrNone(IReadOnlyList<int> ids) => ids.Count == 0 || random.Next(4) == 0 ? 0 : ids[random.Next(ids.Count)];

    private List<T> Mixed<T>(IEnumerable<T> all) => [.. all.OrderBy(_ => random.Next())];
}
