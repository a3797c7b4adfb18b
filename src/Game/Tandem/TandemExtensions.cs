using Vortan.Data.Characters;
using Vortan.Game.Equipment;
using Vortan.Game.Home;
using Vortan.Game.Menus;
using Vortan.Game.Party;
using Vortan.Game.Stories;
using Vortan.Game.Versus;
using Vortan.Matches;
using Vortan.Peer.Link;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Tandem;

/// <summary>Joining another player's Tandem room from any screen.</summary>
public static class TandemExtensions
{
    /// <summary>The player chooses among several events. Lessons begin in the list of stages.</summary>
    internal static bool HasChoice => DopMenuTutorial.IsTutorialDone(DopType.Normal) && DopUserData.Rounds.GetStoryEventList().Count > 1;

    /// <summary>The running events, or the stages of the only one.</summary>
    private static BackSceneInfo TandemTop() =>
        HasChoice ? BackSceneInfo.To<DopHub>() : BackSceneInfo.To<DopEpisodeList>(static list => list.Setting());

    /// <summary>Where stages like this one are chosen: the map of its giant, or the list of its event.</summary>
    internal static BackSceneInfo TandemTop(int dopId)
    {
        var rounds = DopUserData.Rounds;
        if (rounds.LevelOf(dopId) is not { } level || level.coop_room_id < 0)
            return TandemTop();
        if (!rounds.IsInSession(dopId))
            return BackSceneInfo.To<StoryList>(static list => list.Setting(StoryType.Event));
        return rounds.RaidStageOf(dopId) is { } giant && StoryFunction.Mine.GetNumber(giant.story_master_id) is { } number
            ? BackSceneInfo.To<SelectionStory>(map => map.Setting(number.partId, number.difficulty))
            : BackSceneInfo.To<DopEpisodeList>(list => list.Setting(level.coop_level_id, (DifficultyType)level.difficulty_type));
    }

    extension(SceneRoot root)
    {
        /// <summary>Goes to a room by its code or an invitation. Ends at the page of its stage, or with the reason why not.</summary>
        /// <param name="dopId">What the host wants to play, if the player was told.</param>
        /// <param name="isTyped">The player typed the code.</param>
        public IEnumerator JoinRoom(string token, DopType type, int dopId = -1, bool isTyped = false)
        {
            void Forget() =>
                PeerNetworkManager.Instance.RemoveInvitations(invite => token.Equals(invite.token, StringComparison.OrdinalIgnoreCase));
            // Giants belong to events, which have locks of their own.
            var mode =
                type == DopType.Normal ? Unlock.DOP
                : DopUserData.Rounds.LevelOf(dopId) is { } giant && StoryFunction.Mine.GetEventStoryData(giant.coop_level_id) is { } row
                    ? (Unlock?)StoryFunction.Mine.GetClosedEventMode(row.story_event_tab_group_id)
                : null;
            if (mode is { } locked && !Player.Tutorial.isGameModeUnlockClear(locked))
            {
                yield return root.OpenUnlockDialog(locked);
                Forget();
                yield break;
            }
            if (!DopMenuTutorial.IsTutorialDone(type))
            {
                Forget();
                yield return root.Notice(Texts.Dop.LessonsFirst);
                yield break;
            }
            var hasRoom = false;
            yield return root.AskForChestRoom(isFree => hasRoom = isFree);
            if (!hasRoom)
                yield break;
            yield return DopUserData.UpdateOwnPlayerInfo(type);
            yield return root.DownloadStoryInfoList(StoryType.Event);
            if (RoomWays.WhatOpens(dopId) is { } early)
            {
                yield return root.Notice(early);
                Forget();
                yield break;
            }
            var match = TandemMatch.Join(token.ToUpperInvariant(), type, dopId);
            match.HasTypedCode = isTyped;
            using (GeneralRoot.Instance.UILoading.Hold())
                while (
                    match
                        is { State: TandemMatch.eConnectState.WaitMatch }
                            or { State: TandemMatch.eConnectState.MatchBuddy, HasArrived: false }
                )
                    yield return null;
            var hasJoined = match.State == TandemMatch.eConnectState.MatchBuddy;
            Forget();
            if (!hasJoined)
            {
                var reason = RoomWays.ReasonOf(root.World, match.Failure, type, Texts.Dop.NoAnswer);
                match.Leave();
                yield return root.Notice(reason);
                yield break;
            }
            // A code does not tell where it leads.
            if (RoomWays.WhatOpens(match.DopId) is { } closed)
            {
                match.Leave();
                yield return root.Notice(closed);
                yield break;
            }
            root.Open<DopBattleDetail>(page => page.Setting(match.DopId));
        }

        /// <summary>Explains Tandem, or opens the notice of a stage.</summary>
        public void ExplainTandem(int notice)
        {
            if (notice >= 0)
                root.Run(root.OpenInformationDetail(notice));
            else
                root.Open<CommonTextScrollDialog>(static dialog =>
                    dialog.Setting(Kind.DOP, Texts.Dop.About.Id, Kind.DOP, Texts.Dop.HowItGoes.Id)
                );
        }

        /// <summary>The fighter's equipment, and the abilities that reach the fighter.</summary>
        public void ShowTandemParty(IEnumerable<PartyMember> members, int dopId)
        {
            PartyMember[] party = [.. members.Select(static member => member.Copy())];
            root.Open<PartyEquipDetailDialog>(dialog =>
                dialog.Setting(
                    party,
                    canChange: false,
                    isAlone: true,
                    limited: new DopPlayerInfo(party).FightersAt(dopId) is { Count: > 0 } fighters ? fighters : null
                )
            );
        }

        public void OpenDopTop() => root.Go(TandemTop());

        public IEnumerator LeaveClosedTandem()
        {
            yield return root.Notice(Texts.Dop.Over);
            root.GoHome();
        }

        /// <summary>Where stages like this one are chosen: the map of its giant, or the list of its event.</summary>
        public void OpenDopTop(int dopId) => root.Go(TandemTop(dopId));

        /// <summary>A stage is closed: tells why, leaves the partner, and goes where others like it are chosen.</summary>
        public IEnumerator LeaveClosedStage(int dopId, string reason)
        {
            yield return root.Notice(reason);
            TandemMatch.Current?.Leave();
            root.OpenDopTop(dopId);
        }
    }
}

internal static class RoomWays
{
    /// <summary>The stage is closed.</summary>
    public static bool IsOver(short status) => status is TandemMatch.GiantCaught or TandemMatch.StageOver;

    /// <summary>What unlocks this giant; null if it is unlocked.</summary>
    public static string? WhatOpens(int dopId) =>
        DopUserData.Rounds.RaidStageOf(dopId) is { } giant
        && StoryFunction.Mine.GetNumber(giant.story_master_id) is { } number
        && !StoryFunction.Mine.GetIsUnlock(number, enableDateCheck: false)
            ? StoryWords.WhatOpens(StoryFunction.Mine, giant.story_master_id)
            : null;

    /// <summary>What a player can make of a refusal.</summary>
    /// <param name="other">For every other status.</param>
    public static string ReasonOf(World world, short status, DopType type, TextId other) =>
        status switch
        {
            RoomEntry.Denied => Words.Of(world, Texts.Onl.RoomBusy),
            RoomEntry.NotFound => Words.Of(world, Texts.Onl.RoomGone),
            RoomEntry.InvalidParameter => Words.Of(world, Texts.Onl.WrongCode),
            PeerNetworkManager.NobodyThere => Words.Of(world, Texts.Dop.NoAnswer),
            TandemMatch.StageOver => type == DopType.Raid ? Words.Of(world, Kind.ERR, status) : Words.Of(world, Texts.Dop.Over),
            TandemMatch.GiantCaught => Words.Of(world, Texts.Dop.GiantGone),
            _ => Words.Of(world, RoomEntry.VersionAdvice(status) ?? other),
        };
}
