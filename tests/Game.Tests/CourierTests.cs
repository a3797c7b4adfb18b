/*
 * Tests deliveries in a running game with its servers. One test starts two of them by request,
 * turns the clock until they are back, and sends them out again from the result page; the routes,
 * fighters and slips are then compared with the first start. The other fills a party, puts a
 * recording sound service into the world, and compares the cues of four presses.
 */
using Vortan.Api;
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Game.Couriers;
using Vortan.Game.Shell;
using Vortan.Game.Widgets;
using Vortan.Net;
using Vortan.Sound;

namespace Vortan.Tests;

/// <summary>Deliveries from the road to the next ones.</summary>
public sealed class CourierTests : GameTests
{
    /// <summary>Several come back together, are unpacked once, and go out again with the same fighters.</summary>
    [Fact]
    public void WhatComesBackGoesOutAgain()
    {
        game.Enter();
        // The answer is awaited before slips and lines are read below.
        Ask(ClientRequest.Instance.GetDispatchInfo(isForce: true)!);
        var fighters = UserDataRoot
            .Instance.UserData.unit.unitInfo.Where(static unit => unit is { isDispatch: false, isTraining: false })
            .Select(static unit => (short)unit.id)
            .Take(2)
            .ToList();
        // Those that can be sent twice.
        var slips = DispatchFunction
            .FreeSlips.GroupBy(static slip => slip.DiId)
            .Where(static alike => alike.Count() > 1)
            .Take(2)
            .Select(static alike => alike.First())
            .ToList();
        // Status 1 marks the routes that are used for a start here; the same routes are looked for
        // under status 2 once they are away.
        var routes = DispatchFunction.Lines.Where(static line => line.DlStatus == 1).Select(static line => line.DlId).ToList();
        // Route, slip and fighter are paired by index, so two of each are needed for two slips.
        List<StartDispatchInfo> starts = [.. slips.Select((slip, i) => new StartDispatchInfo(routes[i], slip.DiInsId, [fighters[i]], 0))];
        Ask(ClientRequest.Instance.StartDispatch(new StartDispatchRequest(0, starts, TimeFunction.NowUnixTime)));
        // Counted after the first start, so the difference at the end is what the second start
        // used up: one slip for each delivery.
        var slipsBefore = UserDataRoot.Instance.UserData.Dispatch.DispatchInfo!.DiList.Count;

        // The time passes before the page opens, so both deliveries are back by then and the
        // result comes up instead of the routes.
        clock.Ahead += TimeSpan.FromHours(8);
        SceneRoot.Instance.Open<DispatchTop>();
        game.Reach("DispatchResultBulk");
        // The page is there before its answers are, so the press has to wait for IsOffered.
        game.Wait(static () => SceneRoot.Instance.currentScene is DispatchResultBulk { answers.IsOffered: true }, "what they brought");
        game.Press<DispatchResultBulk>(static page => page.answers.again);
        game.Wait(static () => SceneRoot.Instance.currentScene is DispatchTop { isSceneEnable: true }, "the routes");

        var away = DispatchFunction.Lines.Where(static line => line.DlStatus == 2).ToList();
        Assert.Equal(
            starts.Select(static start => (start.DlId, start.CharacterList.Single())),
            away.Select(static line => (line.DlId, line.CharacterList.Single()))
        );
        // The kind of slip is compared, not DiInsId: the first slips are spent, and others of the
        // same kind go out. That is why kinds with more than one slip were picked.
        Assert.Equal(slips.Select(static slip => slip.DiId), away.Select(static line => line.DiId));
        Assert.Equal(DispatchFunction.Lines, ((DispatchTop)SceneRoot.Instance.currentScene!).lines.Model.Shown);
        Assert.Equal(slipsBefore - starts.Count, UserDataRoot.Instance.UserData.Dispatch.DispatchInfo!.DiList.Count);

        void Ask(IWait command) => game.Wait(() => command.IsDone, "the servers");
    }

    [Fact]
    public void OnlyAChosenPlaceSoundsLikeJoining()
    {
        game.Enter();
        // The slip with the most room is taken, as the test presses two places of the party.
        var slip = DispatchFunction.FreeSlips.MaxBy(static slip =>
            DeliveryTerms.SizeOf(DataBaseRoot.Original, slip.DiId)?.dispatch_capacity
        );
        SceneRoot.Instance.Open<DispatchCharacterSelect>(page => page.Setting(1, slip!));
        game.Reach("DispatchCharacterSelect");
        game.Press<DispatchCharacterSelect>(static page => page.recommendButton);
        var sounds = new HeardSounds();
        // Replaced after the recommendation was pressed, so the sounds of that press aren't in the
        // list.
        game.World.AddService<ISystemSound>(sounds);
        // Place 1 ends the choice of place 0 by a swap. The last two presses hit the same place,
        // and the second one empties it.
        foreach (var place in new[] { 0, 1, 0, 0 })
            game.Press<DispatchCharacterSelect>(page => page.partyIcons[place].button!);
        // Chosen, swapped, chosen, emptied.
        Assert.Equal(
            [
                SystemCue.sys_chara_icon_choose,
                SystemCue.sys_chara_icon_unchoose,
                SystemCue.sys_chara_icon_choose,
                SystemCue.sys_chara_icon_unchoose,
            ],
            sounds.Cues
        );
    }

    /// <summary>
    /// Keeps the cues in the order in which they were played. Stops leave no trace.
    /// </summary>
    private sealed class HeardSounds : ISystemSound
    {
        public List<SystemCue> Cues { get; } = [];

        public void Play(SystemCue cue) => Cues.Add(cue);

        public void Stop(SystemCue cue) { }
    }
}
