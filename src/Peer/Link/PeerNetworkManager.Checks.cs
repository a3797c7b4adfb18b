/*
 * Coroutines that judge a link while its status is Checking, together with the handler for the
 * messages they exchange. Each coroutine sends and then waits on fields that OnRecvCheck fills in
 * when the opponent's messages arrive, so the verdicts live in those shared fields and a coroutine
 * that ends has not necessarily succeeded. Leaving the Checking state ends the waits. ResetChecks
 * has to clear the fields before another link is judged, or old verdicts would count for it.
 */
using System.Buffers.Binary;
using System.Collections;
using Vortan.Data;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Peer.Ice;
using Vortan.Peer.Messages;
using Vortan.Rules.Master;

namespace Vortan.Peer.Link;

// Before a way is used: is it fast enough, is the game the same on both ends, and does either player run away from cups?
public sealed partial class PeerNetworkManager
{
    private const int pingCount = 10,
        pingBorder = 1000,
        MostTold = 20;
    private const uint Repetition = 1000;

    private readonly List<int> pings = [];
    private bool measurePing,
        pingResult;
    /// <summary>
    /// Null means that no verdict has arrived yet, which the waiting loops tell apart from false.
    /// </summary>
    private bool? opponentVersionMatch,
        ownUnjustResult,
        opponentUnjustResult;

    /// <summary>0 when both play the same game.</summary>
    private short? versionFault;

    private static VersionCheckMessage OwnVersion
    {
        get
        {
            var version = Player.Version;
            return new VersionCheckMessage
            {
                binary = AppVersion.Text,
                assetBundle = version.AssetBundleVersion(),
                master = UserData.VersionData.MasterVersion,
            };
        }
    }

    private bool IsControlling => iceLink is { IsControlling: true };

    private void ResetChecks()
    {
        // Stopped first, so that a running check does not go on with cleared fields.
        causeCheck?.Stop();
        pingResult = measurePing = false;
        versionFault = null;
        opponentVersionMatch = ownUnjustResult = opponentUnjustResult = null;
    }

    /// <summary>The side that chose the way measures it, and the other one echoes.</summary>
    private IEnumerator CheckPing()
    {
        if (!IsControlling)
        {
            // The echoes are sent by OnRecvCheck; this side only waits to be told the result.
            while (p2pConnection == ConnectionStatus.Checking && !pingResult)
                yield return null;
            yield break;
        }
        pings.Clear();
        measurePing = true;
        while (p2pConnection == ConnectionStatus.Checking && measurePing)
        {
            var now = new byte[4];
            // The stamp is this side's own clock in seconds. It comes back unchanged, so the two
            // clocks need not agree.
            BinaryPrimitives.WriteSingleLittleEndian(now, Counter.Delta / 1000f);
            Send(MsgType.Ping, now);
            yield return null;
        }
        // The loop can also end because the status changed, perhaps without a single sample, and
        // the median needs one.
        if (p2pConnection != ConnectionStatus.Checking)
            yield break;
        pings.Sort();
        // Of ten sorted samples this takes the sixth, so a few slow packets do not decide.
        var median = pings[pings.Count / 2];
        // Too slow: pingResult stays false, and nothing is sent to the other side.
        if (median >= Master.matching_setting.Number("ping_border", pingBorder))
            yield break;
        while (p2pConnection == ConnectionStatus.Checking && !pingResult)
        {
            // Sent every frame until the response sets pingResult here too, so a lost message does
            // no harm.
            Send(MsgType.PingSucceeded, []);
            yield return null;
        }
    }

    private void ReceivePing(float sent)
    {
        if (!measurePing || !float.IsFinite(sent))
            return;
        // With a stamp of 12.5 and a counter of 12580, the round trip is 80 ms.
        pings.Add((int)(Counter.Delta - sent * 1000));
        measurePing = pings.Count < pingCount;
    }

    private IEnumerator CheckVersion()
    {
        // Two verdicts are needed: the opponent's on this version, then this side's on theirs.
        yield return Repeat(() => opponentVersionMatch == null, () => Send(MsgType.Version, PeerSerializer.ToByteArray(OwnVersion)));
        while (p2pConnection == ConnectionStatus.Checking && versionFault == null)
            yield return null;
    }

    private IEnumerator CheckUnjust()
    {
        var count = new byte[4];
        BinaryPrimitives.WriteInt32LittleEndian(count, UnjustCount);
        yield return Repeat(() => opponentUnjustResult == null, () => Send(MsgType.UnjustCheck, count));
        while (p2pConnection == ConnectionStatus.Checking && ownUnjustResult == null)
            yield return null;
    }

    private static int UnjustCount => Saved.eliminationCash.UnjustCount;

    private IEnumerator Repeat(Func<bool> isOpen, Action send)
    {
        // Set one interval back, so that the first message leaves at once.
        var last = Counter.Delta - Repetition;
        while (p2pConnection is ConnectionStatus.Checking or ConnectionStatus.Connected && isOpen())
        {
            // The unchecked difference stays right when the counter wraps round.
            if (unchecked(Counter.Delta - last) >= Repetition)
            {
                last = Counter.Delta;
                send();
            }
            yield return null;
        }
    }

    /// <summary>
    /// Why two programs can't play with each other, or 0. The last part of the version may differ where the settings allow it; the data
    /// never.
    /// </summary>
    public static short Compare(VersionCheckMessage own, VersionCheckMessage other, bool ignoresSmallest)
    {
        // With two parts, 1.4.2 and 1.4.7 match; with three they do not.
        var parts = ignoresSmallest ? 2 : 3;
        var (ours, theirs) = ((own.binary ?? "").Split('.'), (other.binary ?? "").Split('.'));
        // A version text that can't be parsed counts as older.
        if (ours.Length < parts || theirs.Length < parts || !ours[..parts].SequenceEqual(theirs[..parts]))
            return Version.TryParse(other.binary, out var version) && version > Version.Parse(own.binary!) ? NewerGame : OlderGame;
        return own.assetBundle == other.assetBundle && own.master == other.master ? (short)0 : OtherData;
    }

    /// <summary>The opponent's own words, without what a terminal would take for commands.</summary>
    private static string Told(string? text) => string.Concat((text ?? "").Where(static sign => !char.IsControl(sign)).Take(MostTold));

    private void OnRecvCheck(MsgType type, byte[] body)
    {
        switch (type)
        {
            case MsgType.Ping when body.Length >= 4 && IsControlling:
                ReceivePing(BinaryPrimitives.ReadSingleLittleEndian(body));
                break;
            case MsgType.Ping when p2pConnection == ConnectionStatus.Checking:
                Send(MsgType.Ping, body);
                break;
            case MsgType.PingSucceeded:
                pingResult = true;
                Send(MsgType.PingSucceededResponse, []);
                break;
            case MsgType.PingSucceededResponse:
                pingResult = true;
                break;
            case MsgType.Version when PeerSerializer.FromByteArray<VersionCheckMessage>(body, out var version):
                var fault = Compare(OwnVersion, version, Master.matching_setting.Number("ignore_matching_miner") != 0);
                // The opponent repeats its version until answered; only the first mismatch is
                // logged.
                if (fault != 0 && versionFault == null)
                    Log.Warning($"The opponent plays another version: {Told(version.binary)}, {version.assetBundle}, {version.master}");
                versionFault = fault;
                Send(MsgType.VersionResult, [(byte)(fault == 0 ? 1 : 0)]);
                break;
            case MsgType.VersionResult when body.Length >= 1:
                opponentVersionMatch = body[0] != 0;
                break;
            case MsgType.UnjustCheck when body.Length >= 4:
                // Fails only if both counts are at least 1: 2 against 0 passes, 2 against 1 does
                // not.
                ownUnjustResult = BinaryPrimitives.ReadInt32LittleEndian(body) < 1 || UnjustCount < 1;
                Send(MsgType.UnjustResponse, [(byte)(ownUnjustResult.Value ? 1 : 0)]);
                break;
            case MsgType.UnjustResponse when body.Length >= 1:
                opponentUnjustResult = body[0] != 0;
                break;
        }
    }
}
