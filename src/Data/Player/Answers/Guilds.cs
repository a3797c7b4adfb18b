/*
 * Keeps the player's membership and what is stored about the guild in step with the server. Few of
 * these answers say what has changed, so most handlers go to ChangeGuild, which forgets the
 * guild's data and the home request to have them loaded again. The guild's number itself is stored
 * when home is loaded or a guild is set up, and LeaveGuild resets it.
 */
using Vortan.Api;

namespace Vortan.Data.Player;

public static partial class Answers
{
    /// <summary>
    /// Stored in place of a guild's number for a player without a membership.
    /// </summary>
    private const int NoGuild = -1;

    private static void AddGuilds()
    {
        On<GetGuildHomeInfoResponse>(answer =>
        {
            // A waiting request also gets the guild's number, but isn't a membership yet.
            Data.common.UpdateCargoId((JOIN_STATUS)answer.GuildEntryStatus == JOIN_STATUS.ENTRY_WAIT ? NoGuild : answer.GuildId);
            ForgetBadge();
            // Without an addition the tank is left as it is.
            if (answer.SubtankAddCount > 0)
                Data.common.stamina.UpdateTank(answer.SubtankCurrent);
        });
        On<SetupGuildResponse>(answer =>
        {
            Data.common.UpdateCargoId(answer.GuildId);
            ChangeGuild();
        });
        On<BreakupGuildResponse>(_ => LeaveGuild());
        On<OptoutGuildResponse>(_ => LeaveGuild());
        On<SupportGuildMemberResponse>(answer =>
        {
            Data.common.stamina.UpdateTank(answer.SubtankCurrent);
            ChangeGuild();
        });
        On<UpdateGuildResponse>(_ => ChangeGuild());
        On<ApproveGuildEntryResponse>(_ => ChangeGuild());
        On<ExpelGuildMemberResponse>(_ => ChangeGuild());
        On<ChangeGuildMasterResponse>(_ => ChangeGuild());
        On<RequestGuildEntryResponse>(_ => ChangeGuild());
        On<CancelGuildEntryResponse>(_ => ChangeGuild());
        On<ReceiveGuildMissionRewardResponse>(answer =>
        {
            ChangeGuild();
            GrantAny(ItemParameter.TAG_CARGO_MISSION_REWARD, answer.GuildMissionRewards.Rewards);
        });
        // Six rankings are joined into one grant, so that they share a tag and none replaces
        // another; an empty one adds nothing.
        On<ReceiveGuildRewardResponse>(answer =>
            Items.Grant(
                ItemParameter.TAG_CARGO_SEASON_REWARD,
                [
                    .. answer.TotalRankingRewards.Rewards,
                    .. answer.BattleCategoryRankingRewards.Rewards,
                    .. answer.ActiveCategoryRankingRewards.Rewards,
                    .. answer.CollectorCategoryRankingRewards.Rewards,
                    .. answer.RankingMatchRewards.Rewards,
                    .. answer.ContributeRewards.Rewards,
                ]
            )
        );
    }

    /// <summary>
    /// The number is reset first, so that whatever loads the guild anew no longer finds the old
    /// membership.
    /// </summary>
    private static void LeaveGuild()
    {
        Data.common.UpdateCargoId(NoGuild);
        ChangeGuild();
    }

    private static void ChangeGuild()
    {
        Data.Cargo.Forget();
        ForgetBadge();
    }

    /// <summary>Home shows whether the crew has news, and asks again after each change.</summary>
    private static void ForgetBadge() => Data.RemoveApiRequest<GetHomeInfoRequest>();
}
