/*
 * Follows a piece of equipment through unlocking, removing an ability, composing and selling, and
 * checks that each request takes effect once even if it is sent again after a restart. The tests
 * share one temporary folder per instance and enter with the same guid, so a player lives on from
 * one harbour to the next. Extend adds the master data the requests rely on and has to be passed
 * at each start; StateOf reads the purse and the pieces that are compared before and after.
 */
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Rules.Master;

namespace Vortan.Tests;

public sealed class EquipmentTests : IDisposable
{
    private const int Plan = 5,
        Fee = 30,
        SlotMission = 50;

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("equipment");

    public void Dispose() => folder.Delete(true);

    [Fact]
    public void OtherPiecesAreAnotherWish()
    {
        // Gives 300 × 300 = 90,000 pairs, and each must have a nonce of its own. Order counts as
        // well: (1, 2) and (2, 1) are two different wishes.
        long[] pieces = [.. Enumerable.Range(1, 300)];
        var marks = pieces.SelectMany(one => pieces.Select(other => Of(one, other).Nonce)).ToHashSet();
        Assert.Equal(pieces.Length * pieces.Length, marks.Count);

        static ComposeEquipmentRequest Of(long one, long other) => new(0, Plan, [one, other], [], [], [], [], [], [], [], [], []);
    }

    /// <summary>The answer got lost, the servers restarted, and the same request comes again.</summary>
    [Fact]
    public async Task EachWorkOnAPieceHappensOnce()
    {
        var guid = new byte[16];
        // The state after the last step; Twice compares with it and then replaces it.
        var (coins, prisms, pieces) = (0L, 0, Array.Empty<long>());

        var piece = await With(client =>
        {
            client.Ask(new CreateUserRequest());
            return client.Ask(new GetUserEquipmentRequest(0, 1)).Items.Single();
        });
        await Twice(
            new UnlockEquipmentRequest(0, [piece.EquipmentInsId], 0, 11),
            static answer => answer.EquipmentUnlockInfoList.Count == 1
        );
        // Missions about opened slots count it once, and one that asks for another rank doesn't.
        var counts = await With(static client =>
            client
                .Ask(new GetMissionInfoRequest(0, [1], 1))
                .MissionInfoList.Where(static mission => mission.MissionId >= SlotMission)
                .Select(static mission => mission.MissionClearCurrent)
                .ToArray()
        );
        // The mission without a rank counts 1 although the unlocking was asked twice; the one that
        // wants rank 3 stays at 0.
        Assert.Equal([1, 0], counts);
        // Slot 2 can be cleared because Extend sets its flag and adds a cost row for it.
        await Twice(new RemoveEquipmentAbilityRequest(0, piece.EquipmentInsId, 2, 0, 12), static answer => answer.AfterStone > 0);
        await Twice(
            new ComposeEquipmentRequest(0, Plan, [piece.EquipmentInsId], [], [], [], [], [], [], [], [], []),
            static answer => answer.ConsumedQuib == Fee
        );
        // Composing used up the old piece and made one with a new ID, which is the one sold next.
        Assert.DoesNotContain(piece.EquipmentInsId, pieces);
        await Twice(new SellEquipmentRequest(0, [pieces.Single()], 13), static answer => answer.TotalQuib == 150);
        Assert.Empty(pieces);

        // Sends the request in two separate runs of the servers. Both answers must be right, the
        // first must change the state, and the second must leave it as the first made it. The IDs
        // are joined to text because arrays inside a tuple are compared by reference.
        async Task Twice<T>(IRequest<T> request, Func<T, bool> isRight)
            where T : Response
        {
            var first = await With(client => (Answer: client.Ask(request), State: StateOf(client)));
            Assert.Equal((0, true), ((int)first.Answer.ResultStatus, isRight(first.Answer)));
            Assert.NotEqual(
                (coins, prisms, string.Join(' ', pieces)),
                (first.State.Coins, first.State.Prisms, string.Join(' ', first.State.Pieces))
            );
            var second = await With(client => (Answer: client.Ask(request), State: StateOf(client)));
            Assert.Equal((0, true), ((int)second.Answer.ResultStatus, isRight(second.Answer)));
            Assert.Equal(
                (first.State.Coins, first.State.Prisms, string.Join(' ', first.State.Pieces)),
                (second.State.Coins, second.State.Prisms, string.Join(' ', second.State.Pieces))
            );
            (coins, prisms, pieces) = second.State;
        }

        // Opens and closes a harbour around each call, so two calls in a row always have a restart
        // between them.
        async Task<T> With<T>(Func<Client, T> play)
        {
            await using var harbour = await Harbour.Open(folder: folder, extend: Extend);
            using var client = harbour.Enter(guid);
            return play(client);
        }
    }

    /// <summary>
    /// The limit becomes the player's coins plus the room. With 1000 coins, a room of 50 sets it to
    /// 1050 and the sale stops there; a room of -50 sets it to 950, and the purse keeps its 1000.
    /// </summary>
    [Theory]
    [InlineData(50, 50)]
    [InlineData(-50, 0)]
    public async Task ASaleFillsThePurseAndNoMore(int room, int gained)
    {
        var (guid, coins, piece) = (new byte[16], 0L, 0L);
        await using (var harbour = await Harbour.Open(folder: folder, extend: Extend))
        {
            using var client = harbour.Enter(guid);
            client.Ask(new CreateUserRequest());
            var party = client.Ask(new GetPartyRequest()).PartyInfos[0];
            // Puts -1 in all three places of each member of the first party, so that none of them
            // wears the piece when it is sold.
            client.Ask(
                new ChangeEquipmentRequest(
                    0,
                    party.PartyId,
                    [
                        .. party.PartyCharacters.Select(static member => new PartyCharacterEquipmentInfo(
                            member.CharacterId,
                            member.PartyMemberId,
                            [-1, -1, -1]
                        )),
                    ]
                )
            );
            (coins, _, var pieces) = StateOf(client);
            piece = pieces.Single();
        }
        // The limit depends on the coins the player turned out to have, so a second start is
        // needed to set it.
        await using var later = await Harbour.Open(
            folder: folder,
            extend: master =>
            {
                Extend(master);
                var settings = master.common_setting.data;
                settings[settings.FindIndex(static row => row.keyname == "quib_limit")] = new("quib_limit") { value = $"{coins + room}" };
            }
        );
        using var again = later.Enter(guid);
        var sold = again.Ask(new SellEquipmentRequest(0, [piece], 13));
        Assert.Equal((0, coins + gained, coins + gained), ((int)sold.ResultStatus, sold.CurrentQuib, StateOf(again).Coins));
        // The piece is gone even when the sale brought nothing.
        Assert.Empty(StateOf(again).Pieces);
    }

    /// <summary>The guide pays for a player's first masterwork, and for no other one.</summary>
    [Fact]
    public async Task TheFirstMasterworkComesOnce()
    {
        await using var harbour = await Harbour.Open(folder: folder, extend: Extend);
        using var client = harbour.Enter(new byte[16]);
        client.Ask(new CreateUserRequest());
        client.Ask(new SetValueRequest(0, "tutorial_end_flag", new string('0', 100)));
        var before = StateOf(client);
        // Also when the first answer got lost.
        for (var ask = 0; ask < 2; ask++)
            Assert.Equal(
                0,
                client.Ask(new ComposeEquipmentRequest(0, Blueprints.FirstPlan, [], [], [], [], [], [], [], [], [], [])).ResultStatus
            );
        var after = StateOf(client);
        // The plan has a fee, yet coins and prisms stay the same, and two requests brought one
        // piece.
        Assert.Equal((before.Coins, before.Prisms, before.Pieces.Length + 1), (after.Coins, after.Prisms, after.Pieces.Length));
        // Naming a piece makes this another wish than the one before, so it isn't answered as a
        // repeat but refused.
        Assert.NotEqual(
            0,
            client
                .Ask(new ComposeEquipmentRequest(0, Blueprints.FirstPlan, [after.Pieces[0]], [], [], [], [], [], [], [], [], []))
                .ResultStatus
        );
    }

    /// <summary>
    /// Asks the servers instead of looking into their files, so it shows what a client would see.
    /// </summary>
    private static (long Coins, int Prisms, long[] Pieces) StateOf(Client client) =>
        (
            client.Ask(new GetUserItemAndPointRequest()).Quib,
            client.Ask(new GetBalanceRequest()).StoneStatus.FreeStone,
            [.. client.Ask(new GetUserEquipmentRequest(0, 1)).Items.Select(static piece => piece.EquipmentInsId)]
        );

    private static void Extend(OriginalMasterData master)
    {
        // Two missions that differ only in the rank: -1 accepts any, while 3 isn't met by the
        // unlocked piece.
        foreach (var (id, rank) in new[] { (SlotMission, -1), (SlotMission + 1, 3) })
            master.mission_master.data.Add(
                new(id)
                {
                    mission_set_id = 1,
                    mission_condition_id = (int)MissionCondition.PieceRank,
                    param1_value = 5,
                    param2_value = rank,
                }
            );
        Column.Set(master.item_equipment.data[0], "slot2_remove_enable_flag", 1);
        Column.Set(master.item_equipment.data[0], "remove_cost_id", 1);
        master.equipment_remove_cost.data.Add(
            new()
            {
                cost_id = 1,
                target_slot = 2,
                step_num = 1,
                step_stone_cost = 5,
                step_quib_cost = 10,
            }
        );
        // Takes one piece of any kind and rank, and the fee.
        var plan = new super_equipment_blueprint.Data
        {
            item_id = Plan,
            super_equipment_item_id = 1,
            consume_quib = Fee,
            material_id = -1,
            blueprint_item_ids = [-1],
            blueprint_rank_ids = [-1],
            blueprint_nums = [1],
        };
        master.super_equipment_blueprint.data.Add(plan);
        // Lists no pieces but has the same fee, so an unchanged purse proves that the player
        // didn't pay.
        master.super_equipment_blueprint.data.Add(
            new()
            {
                item_id = Blueprints.FirstPlan,
                super_equipment_item_id = 1,
                consume_quib = Fee,
                material_id = -1,
            }
        );
    }
}
