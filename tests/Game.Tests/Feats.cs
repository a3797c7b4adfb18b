/*
 * Sends the requests of one story battle from start to result, with the given feats uploaded as
 * mission progress in between. Report is an iterator, so the caller has to run it to its end, and
 * each request is made when the enumeration reaches it. It needs a user with an active party and
 * loaded master data.
 */
using System.Collections;
using Vortan.Api;
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Net;

namespace Vortan.Tests;

/// <summary>Reports feats with a battle of the first stage, as missions count them.</summary>
public static class Feats
{
    public static IEnumerator Report(params (int Condition, int Count)[] feats)
    {
        const int Nobody = -1;
        const byte Undecided = 2;
        // Party and stage are read at the first MoveNext, not when Report is called, so a later
        // change of party still counts.
        var (server, parties) = (ClientRequest.Instance, UserDataRoot.Instance.UserData.party);
        var party = parties.partyInfo[parties.activePartyIndex];
        var stage = DataBaseRoot.Original.story_main.data[0].story_master_normal_id;
        yield return server.PlayStoryBattle(
            new PlayStoryBattleRequest(
                0,
                stage,
                (byte)party.id,
                party.characters[0].characterId,
                Nobody,
                Nobody,
                Nobody,
                Nobody,
                Nobody,
                0,
                0,
                TimeFunction.NowUnixTime
            )
        );
        yield return server.UploadMissionProgressBulk(
            new UploadMissionProgressBulkRequest(
                0,
                1,
                stage,
                [.. feats.Select(static feat => new MissionProgressBulk(feat.Condition, feat.Count, -1, -1, -1))]
            )
        );
        yield return server.GetResultStoryBattle(
            new GetResultStoryBattleRequest(0, Undecided, 0, UserDataRoot.Instance.sessionInfo, 1, TimeFunction.NowUnixTime)
        );
    }
}
