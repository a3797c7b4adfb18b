/*
 * Tests how a match chooses its room, how ghost teams are built and how a team message from
 * another player is checked. xUnit makes one OnePlayer for the class, and the tests work inside
 * Player.In, so they share one player's data. A test that depends on a rank, a match count or a
 * list therefore sets it first. PeerTeam is at the centre: OfGhost builds a team from sent
 * characters, while OfPlayer makes a message that is altered and then given to Read.
 */
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Peer.Link;
using Vortan.Peer.Messages;
using BattleCharacterInfo = Vortan.Api.BattleCharacterInfo;

namespace Vortan.Tests;

/// <summary>What one player sends to others, and what is made of ghosts.</summary>
public sealed class TeamTests(TeamTests.OnePlayer shared) : IClassFixture<TeamTests.OnePlayer>
{
    /// <summary>None of these tests depends on what another one leaves behind.</summary>
    public sealed class OnePlayer : MatchWorld
    {
        /// <summary>
        /// Runs once, when the fixture is made; what a case writes to this player's data is still
        /// there for the next one.
        /// </summary>
        public OnePlayer() => Player = Enter();

        internal PlayerMachine Player { get; }
    }

    /// <summary>After five tries the next lower room opens, unless the season's limits lie between. No rank is left without a room.</summary>
    [Theory]
    [InlineData(0, 0, 0, 11)]
    [InlineData(12, 0, 4, 3)]
    [InlineData(12, 0, 5, 2)]
    [InlineData(12, 10, 5, 3)]
    [InlineData(1, 1, 5, 1)]
    public void RanksHaveRoomsOfTheirOwn(int rank, int limitedFrom, int tries, int room) =>
        shared.Player.In(() =>
        {
            // Milliseconds in a day. The limit below runs from a day before now to a day after it,
            // so it is in force whenever the test runs.
            const long Day = 86_400_000;
            var (player, now) = (UserDataRoot.Instance.UserData, TimeFunction.NowUnixTime);
            player.common.UpdateRatingParam(rank, 0);
            player.Rating.UpdateRatingInfo(
                new()
                {
                    Rank = (short)rank,
                    BattleLimit = limitedFrom > 0 ? [new(300, -1, now - Day, now + Day, limitedFrom, 50, -1, 0)] : [],
                }
            );
            // At rank 12, four tries still give room 3 and five give room 2. With a limit from
            // rank 10, five tries stay at 3.
            Assert.Equal(room, MatchingParameters.GetRoomId(MatchingType.Rating, tries));
            // A fixed room goes before the computed one, whatever tries is. Afterwards -1 is put
            // back, so that 7 doesn't stay for later cases.
            PeerNetworkManager.Instance.fixedRoomId = 7;
            Assert.Equal(7, MatchingParameters.GetRoomId(MatchingType.Elimination, tries));
            PeerNetworkManager.Instance.fixedRoomId = -1;
            return true;
        });

    /// <summary>A beginner's first ghosts are a little weaker than the player; later ones have boards, too.</summary>
    [Theory]
    [InlineData(0, 175, 184, false)]
    [InlineData(50, 180, 240, true)]
    public void GhostsAreAboutAsStrongAsThePlayer(int battles, int least, int most, bool hasBoards)
    {
        // The strength handed to OfGhost, against which the table is measured: 175 to 184 lies
        // wholly below 200, while 180 to 240 is 90 to 120 percent of it.
        const int Own = 200;
        var ghost = shared.Player.In(() =>
        {
            var player = UserDataRoot.Instance.UserData;
            player.Rating.UpdatePvpMatchCount(battles);
            // Only the ids come from the player's units. The other numbers are 0 or 1, so levels
            // near 200 must be OfGhost's own work.
            var team = player.unit.unitInfo.Take(4).Select(static unit => new BattleCharacterInfo((short)unit.id, 0, 1, 0, 0, 0, []));
            return PeerTeam.OfGhost(-7, new() { BattleCharacterList = [.. team] }, Own, OnlineBattleType.Friend);
        });
        Assert.Equal(4, ghost.Members.Count);
        Assert.All(ghost.Members, member => Assert.InRange(member.level, least, most));
        Assert.All(ghost.Members, member => Assert.Equal(hasBoards, member.boostSkills.Exists(static board => board.Released != 0)));
    }

    /// <summary>
    /// Three of the player's characters and a barred one are sent. The tournament drops the barred
    /// one, which leaves 3; a friend match keeps all 4.
    /// </summary>
    [Theory, InlineData(OnlineBattleType.Tournament, 3), InlineData(OnlineBattleType.Friend, 4)]
    public void GhostsObeyTheCupsList(OnlineBattleType type, int members) =>
        shared.Player.In(() =>
        {
            // The barred character must not be among the player's first three, or the tournament
            // would drop two entries and leave 2.
            var (player, barred) = (UserDataRoot.Instance.UserData, DataBaseRoot.Original.character_property_master.data[^1].character_id);
            player.Rating.UpdateTournamentTopInfo(new() { UnusableCharacterIdList = [barred] });
            var team = player
                .unit.unitInfo.Take(3)
                .Select(static unit => unit.id)
                .Append(barred)
                .Select(static id => new BattleCharacterInfo((short)id, 0, 1, 0, 0, 0, []));
            Assert.Equal(members, PeerTeam.OfGhost(-7, new() { BattleCharacterList = [.. team] }, 200, type).Members.Count);
            return 0;
        });

    /// <summary>
    /// The points are drawn at random, so 100 draws are checked for each of three values: the
    /// bottom of the rank, its middle and its top.
    /// </summary>
    [Fact]
    public void GhostsHaveAboutTheirRatingPointsAndStayInTheirRank() =>
        shared.Player.In(() =>
        {
            const int Rank = 5;
            var ranks = DataBaseRoot.Original.rating_battle_rank;
            // Both bounds are inclusive. The upper one is taken from the next rank, so the table
            // needs a row for rank 6 as well.
            var (least, most) = (ranks.GetData(Rank)!.rank_down_point - 1, ranks.GetData(Rank + 1)!.rank_up_point - 1);
            long Draw(int points) =>
                PeerTeam
                    .OfGhost(
                        -7,
                        new()
                        {
                            PlayerRank = Rank,
                            RatingPoint = points,
                            BattleCharacterList = [],
                        },
                        1,
                        OnlineBattleType.Rating
                    )
                    .RatingPoint;
            foreach (var points in new[] { least, (least + most) / 2, most })
            {
                var drawn = Enumerable.Range(0, 100).Select(_ => Draw(points)).ToArray();
                Assert.True(drawn.Distinct().Count() > 1);
                // Five percent either way in whole numbers, cut off at the rank's bounds: 1000
                // points allow 950 to 1050, but a ghost at the top can't go above most.
                Assert.All(drawn, one => Assert.InRange(one, Math.Max(least, points * 95 / 100), Math.Min(most, points * 105 / 100)));
            }
            return 0;
        });

    /// <summary>Changed programs send impossible teams.</summary>
    [Theory]
    [InlineData(OnlineBattleType.Rating)]
    [InlineData(OnlineBattleType.Tournament)]
    public void ATeamThatCannotBeIsFound(OnlineBattleType type) =>
        shared.Player.In(() =>
        {
            // Null means a team without fault. A message that Read turns down counts as a fault,
            // too, so the checks below accept either kind of refusal.
            string? Fault(Action<CharacterMasterMessage[]> change)
            {
                var team = PeerTeam.OfPlayer(type);
                change(team.battleCharacters!);
                return PeerTeam.Read(team) is { } read ? read.At(type).FindFault(type) : "unreadable";
            }
            // The unchanged team has to pass first, or the faults below would prove nothing about
            // the changes.
            Assert.Null(Fault(static _ => { }));
            Assert.NotNull(Fault(static team => team[0].equipments = [Piece(effect: 100_000)]));
            // Puts each board in twice, which changes something only if the first member has a
            // board.
            Assert.NotNull(Fault(static team => team[0].boostSkills = [.. team[0].boostSkills!, .. team[0].boostSkills!]));
            // The cup makes all equal, whatever they say.
            Assert.Equal(type == OnlineBattleType.Tournament, Fault(static team => (team[0].level, team[0].rank) = (99_999, 99)) == null);
            return 0;
        });

    /// <summary>Without a body for them, this machine couldn't load the battle.</summary>
    [Theory, InlineData(77, 0), InlineData(1, 77), InlineData(65536 + 2, 1), InlineData(-3, 0)]
    public void ClothesThatDontExistAreTheUsualOnes(int costume, int accessory) =>
        shared.Player.In(() =>
        {
            AvatarChoice? Read(int costume, int accessory)
            {
                var team = PeerTeam.OfPlayer(OnlineBattleType.Casual);
                team.avatarPartsIds = [0, costume, 0, accessory];
                return PeerTeam.Read(team)?.Avatar;
            }
            // An existing pair comes through, so the zeros below aren't just what Read gives for
            // everything. One bad number resets both: 1 and 77 lose costume 1 as well. Cut to 16
            // bits, 65536 + 2 would pass as the valid 2.
            Assert.Equal((2, 2), (Read(2, 2)?.Clothes.Costume, Read(2, 2)?.Clothes.Accessory));
            Assert.True(Read(costume, accessory)?.Clothes is { Costume: 0, Accessory: 0 });
            return 0;
        });

    /// <summary>
    /// Both ids are taken from the tables and so exist; the effect is the one number that the
    /// caller makes up.
    /// </summary>
    private static EquipmentInfoMessage Piece(int effect)
    {
        var tables = DataBaseRoot.Original;
        var row = tables.equipment_ability_table.data[0].table[0];
        return new()
        {
            equipmentId = tables.item_equipment.data[0].item_id,
            ability1 = new() { abilityId = row.equipment_ability_id, effectLevel = [effect] },
        };
    }
}
