/*
 * Runs actors, a state machine and UDP sockets for real and checks which messages come out and in
 * what order. Handlers put what they see into _heard, and the test takes it out with Next, which
 * waits for it. That something does not happen is shown by a TryTake that finds nothing for a
 * while. xUnit makes a new ActorTests for each test, so _heard starts empty.
 */
using System.Collections.Concurrent;
using System.Net;
using Glyphset.Runtime;
using Glyphset.Runtime.Actors;
using Glyphset.Runtime.IO;

namespace Vortan.Tests;

public sealed class ActorTests
{
    private readonly BlockingCollection<object> _heard = [];

    private object Next() =>
        _heard.TryTake(out var message, TimeSpan.FromSeconds(Patience.MostSeconds)) ? message : throw new TimeoutException();

    [Fact]
    public void AnActorHandlesWhatCameBeforeItsEndAndSurvivesItsOwnErrors()
    {
        var actor = ActorSystem.ActorOf(
            (_, message) =>
            {
                // Added before the throw, so 2 is heard although its handling fails; 3 then shows
                // that the actor goes on.
                _heard.Add(message);
                return message is 2 ? throw new InvalidOperationException() : Matched.Success;
            }
        );
        foreach (var message in new object[] { 1, 2, 3, ActorControlMessage.PoisonPill, 4 })
            actor.Tell(message);
        Assert.Equal([1, 2, 3], [Next(), Next(), Next()]);
        // Neither the 4 sent after the pill nor the pill itself may reach the handler.
        Assert.False(_heard.TryTake(out _, 50));
    }

    [Fact]
    public void AStateMachineReportsEachChangeOnceAndForgetsReplacedTimers()
    {
        var machine = ActorSystem.ActorOf(new Lamp(_heard));
        machine.Tell("press");
        Assert.Equal(["Off>On", "On>Off", "unknown"], [Next(), Next(), Next()]);
        // A surviving first timer would ring after 1000 ms, find the lamp off and be heard as a
        // second "unknown". Twice that time is enough to notice it.
        Assert.False(_heard.TryTake(out _, 2 * Lamp.First));
        machine.Tell(ActorControlMessage.PoisonPill);
    }

    [Fact]
    public void DatagramsFindAFreePortAndTheirSender()
    {
        var ear = ActorSystem.ActorOf(
            (_, message) =>
            {
                _heard.Add(message);
                return Matched.Success;
            }
        );
        var (first, second) = (new Udp(ear), new Udp(ear));
        first.Begin(new IPEndPoint(IPAddress.Loopback, 40000));
        // Port 40000 may be in use, so the port that was really bound is read back. The second
        // socket then asks for one that is surely taken.
        var wanted = (IPEndPoint)first.SocketHandle!.LocalEndPoint!;
        second.Begin(wanted);
        Assert.NotEqual(wanted, second.SocketHandle!.LocalEndPoint);

        // The end point in a datagram is the target when it is sent and the sender when it is
        // received.
        second.Tell(new Datagram(wanted, new ByteString([1, 2])));
        var datagram = Assert.IsType<Datagram>(Next());
        Assert.Equal(second.SocketHandle.LocalEndPoint, datagram.EndPoint);
        Assert.Equal(2, datagram.Bytes.Length);
        first.Stop();
        // Stopping a socket again must report nothing: three calls, two Closed.
        first.Stop();
        second.Stop();
        Assert.Equal([SocketMessage.Closed, SocketMessage.Closed], [Next(), Next()]);
        Assert.False(_heard.TryTake(out _, 50));
    }

    /// <summary>
    /// The names appear in the reports, as in Off&gt;On, so renaming one changes what the test must
    /// expect.
    /// </summary>
    private enum Light
    {
        Off,
        On,
    }

    /// <summary>Goes out by itself; the timer that is set twice rings once.</summary>
    private sealed class Lamp : FSM<Light>
    {
        /// <summary>Milliseconds: long enough that the timer is replaced in time on any machine.</summary>
        public const int First = 1000;

        private readonly BlockingCollection<object> _heard;

        public Lamp(BlockingCollection<object> heard)
        {
            _heard = heard;
            StartWith(Light.Off);
            When(
                Light.Off,
                (_, message) =>
                {
                    // Failure passes the message on to WhenUnhandled, which notes "unknown".
                    if (message is not "press")
                        return Matched.Failure;
                    State = Light.On;
                    SetTimer("out", "first", First, false);
                    // The same name, "out", makes this timer take the place of the one above.
                    SetTimer("out", "out", 20, false);
                    return Matched.Success;
                }
            );
            When(
                Light.On,
                (_, _) =>
                {
                    State = Light.Off;
                    // By the time this is handled the lamp is off, where only "press" is known.
                    Self.Tell("what?");
                    return Matched.Success;
                }
            );
            WhenUnhandled = (_, _) =>
            {
                _heard.Add("unknown");
                return Matched.Success;
            };
        }

        protected override void OnTransition(Light from, Light to) => _heard.Add($"{from}>{to}");
    }
}
