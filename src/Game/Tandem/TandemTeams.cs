using Vortan.Battle.Setting;
using Vortan.Game.Party;
using static Vortan.Rules.AutoTeamingChallengeInfo;

namespace Vortan.Game.Tandem;

/// <summary>What a Tandem stage asks of an automatic team: one fighter, and ten who help from home.</summary>
public static class TandemTeams
{
    /// <param name="stage">The stage, or -1.</param>
    public static AutoTeaming Of(int stage, DopType type, IReadOnlyList<PartyMember> current)
    {
        TeamSwitch[] forStage = stage < 0 ? [] : [TeamSwitch.FeautureTag, TeamSwitch.AdantageAttribute, TeamSwitch.Challenge];
        return new(
            Saved.dopBattleAutoTeamingSetting,
            [TeamSwitch.EditBattleMember, .. forStage, TeamSwitch.EditSupportMember, TeamSwitch.EditEquip],
            wish => wish.For(stage, type)
        )
        {
            Current = current,
            HasPriority = true,
        };
    }

    private static TeamWish For(this TeamWish wish, int stage, DopType type)
    {
        wish = wish with { InRing = 1, InReserve = DopFunction.SUPPORT_MEMBER_COUNT, Dressed = 1 };
        if (Master.coop_level.GetData(stage) is not { } level)
            return wish;
        var units = Player.unit.unitInfo.Select(static unit => unit.id);
        var needed = DopUserData.ConditionsOf(stage, units, isStrict: true)?.Needed ?? [];
        int[] winds = DopUserData.OpponentOf(level) is { } giant ? [giant.attribute_id] : [];
        return wish with
        {
            OneEachOf = needed,
            // Judged as if the needed fighters were in the team, which may be a present one without them.
            Allows = team =>
                DopUserData.ConditionsOf(stage, team.Concat(needed.SelectMany(static choice => choice.Take(1))), isStrict: true)
                    is not { IsClear: false },
            Opponents = winds,
            Favour = StageTeams.FavourOf(StageFavour.OfTandem(stage)),
            Tasks = new(
                Master,
                type == DopType.Raid ? eBattleContentsMode.DopRaid : eBattleContentsMode.Dop,
                StageTeams.OpenTasks(DopUserData.GetChallengeProgress(level))
            ),
        };
    }
}
