using Vortan.Battle.Setting;
using Vortan.Content.World;
using Vortan.Data.Characters;
using Vortan.Tests.Player;
using BoostInfo = Vortan.Data.Player.UserData.UserUnit.UnitInfo.BoostInfo;

namespace Vortan.Tests;

public sealed partial class BalanceTests
{
    /// <summary>
    /// Through the whole story with what its battles bring, and not even a panel opened on the way: whoever reads wins nearly always,
    /// and somebody who is still learning gets on within three tries.
    /// </summary>
    [Theory, InlineData(Hands.Reading, .77f, .92f), InlineData(Hands.Learning, .42f, .75f)]
    public void WhoOnlyPlaysTheStoryGetsThrough(Hands hands, float leastOfStage, float leastOfAll)
    {
        const int rounds = 40;
        using var world = new PlayerWorld(master: content.Master);
        var friends = Cast.Playable.Where(static member => !member.IsAvatar).Select(static member => member.Id).ToArray();
        var experience = 0L;
        var battles = new List<StageBattle>();
        foreach (var episode in content.Master.story_main.data)
        {
            var stage = content.Master.story_master.GetData(episode.story_master_normal_id)!;
            var level = CharacterParameterGenerator.GetLevel(experience, 1);
            for (var round = 0; round < rounds; round++)
            {
                var seed = stage.story_master_id + round * 7919;
                int[] party = [Cast.Avatar, .. new Random(seed).GetItems(friends, 2)];
                var sheets = party.Select(id => new CharacterMasterProxy(id, level, 0, 0, [new BoostInfo(1, id, 0, 0)]).ToSheet());
                battles.Add(new StageBattle(stage.story_master_id, [.. sheets], Opponents(stage), seed, Plan(stage)));
            }
            experience += Members(stage).Sum(static member => member.exp);
        }

        var shares = battles
            .AsParallel()
            .Select(battle => (battle.Stage, Play(battle, hands).Share))
            .ToArray()
            .GroupBy(static battle => battle.Stage, static battle => battle.Share)
            .Select(static stage => (stage.Key, Share: stage.Average()))
            .ToArray();
        Assert.Equal(
            "",
            string.Join(
                ", ",
                shares.Where(stage => stage.Share < leastOfStage).Select(static stage => $"{stage.Key} is won {stage.Share:P0}")
            )
        );
        Assert.InRange(shares.Average(static stage => stage.Share), leastOfAll, 1);
    }
}
