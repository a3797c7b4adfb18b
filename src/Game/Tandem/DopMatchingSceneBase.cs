using Vortan.Matches;
using Vortan.Peer.Link;

namespace Vortan.Game.Tandem;

/// <summary>A screen between invitation and battle. When the other player is lost, it tells the player and leaves.</summary>
public abstract class DopMatchingSceneBase(PageFrame frame) : MenuPage(frame)
{
    private TandemMatch? watched;
    private bool isTelling;

    protected static TandemMatch? Match => TandemMatch.Current;
    protected static bool IsGuest => Match is { IsHost: false };

    /// <summary>The next screen is none of these.</summary>
    private bool IsTurningAway => Root.Screens.TypeOf(Root.nextSceneTag)?.IsAssignableTo(typeof(DopMatchingSceneBase)) != true;

    public override void SceneUpdate()
    {
        base.SceneUpdate();
        if (watched != Match)
        {
            if (watched is { IsAlive: true })
                watched.OnChanged -= Follow;
            watched = Match;
            if (watched != null)
                watched.OnChanged += Follow;
        }
        if (Match is not { State: TandemMatch.eConnectState.Disconnect } match || isTelling || !isSceneBaseDoneStart || Root.isChange)
            return;
        isTelling = true;
        // Questions about a pair that no longer exists lead nowhere.
        StopAll();
        Run(Steps());

        IEnumerator Steps()
        {
            yield return Root.CloseOver(this);
            var reason = match is { IsHost: true, Failure: PeerNetworkManager.NobodyThere }
                ? Words.Of(World, Texts.Com.NoPartnerFound)
                : RoomWays.ReasonOf(World, match.Failure, match.Type, match.IsRoomRefused ? Texts.Dop.NoAnswer : Texts.Dop.PartnerGone);
            if (match.Type == DopType.Raid && RoomWays.IsOver(match.Failure))
                yield return Root.LeaveClosedStage(match.DopId, reason);
            else
            {
                if (!match.IsFailureTold)
                    yield return Root.Notice(reason);
                yield return Lost(match);
            }
            isTelling = false;
        }
    }

    /// <summary>A page below another one is switched off. What lies over it closes, so that it can tell of a lost partner.</summary>
    private void Follow()
    {
        // Show would play the lists' entrance again while the player leaves the page.
        if (!Root.isLeaving)
            Show();
        if (!Enabled && Root.activeScene == this && Match is { State: TandemMatch.eConnectState.Disconnect })
            Root.Run(Root.CloseOver(this));
    }

    /// <summary>Called after the notice that the partner is gone.</summary>
    protected virtual IEnumerator Lost(TandemMatch match)
    {
        match.Leave();
        Root.OpenDopTop(match.DopId);
        yield break;
    }

    /// <summary>Asks before it leaves a partner.</summary>
    protected IEnumerator LeavePartner(Action then)
    {
        if (Match is { State: TandemMatch.eConnectState.MatchBuddy or TandemMatch.eConnectState.Match })
        {
            var question = Root.Warn(Texts.Dop.LeavePartner);
            yield return question;
            if (!question.IsYes || Match is { State: TandemMatch.eConnectState.Disconnect })
                yield break;
        }
        Match?.Leave();
        then();
    }

    /// <summary>A guest who opens another screen leaves the host, who would wait otherwise.</summary>
    public override IEnumerator ChangeSceneCheckProc()
    {
        if (Match is not { IsHost: false, State: not TandemMatch.eConnectState.Go } || !IsTurningAway)
            yield break;
        isChangeSceneEnable = false;
        yield return LeavePartner(() => isChangeSceneEnable = true);
    }

    public override void Dispose()
    {
        if (watched is { IsAlive: true })
            watched.OnChanged -= Follow;
        (watched, isTelling) = (null, false);
        base.Dispose();
    }
}
