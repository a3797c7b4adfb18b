namespace Glyphset.Runtime.Actors;

/// <summary>Whatever can be told something. The call returns at once.</summary>
public interface ActorRef
{
    void Tell(ActorRef? sender, object message);
}

public static class ActorRefExtensions
{
    public static void Tell(this ActorRef self, object message) => self.Tell(null, message);
}

/// <summary>Whether a receiver had a use for a message.</summary>
public enum Matched
{
    Failure,
    Success,
}

public sealed record InnerMessage(ActorRef? Sender, object Message)
{
    // The type only: messages hold tokens and receipts, and this text reaches the log.
    public override string ToString() => $"InnerMessage({Sender?.GetType().Name},{(Message is Enum ? Message : Message.GetType().Name)})";
}

public sealed class ControlMessage(string name)
{
    public override string ToString() => name;
}

public static class ActorControlMessage
{
    /// <summary>Ends an actor once it has handled what came before.</summary>
    public static readonly ControlMessage PoisonPill = new("PoisonPill");
}

public class ActorRefImpl(Mailbox<InnerMessage> mailbox) : ActorRef
{
    protected Mailbox<InnerMessage> Mailbox => mailbox;

    public virtual void Tell(ActorRef? sender, object message) => mailbox.Post(new InnerMessage(sender, message));
}

/// <summary>A mailbox without a thread: its owner takes the messages out, once per frame.</summary>
public sealed class ContextActorRef() : ActorRefImpl(new Mailbox<InnerMessage>())
{
    public InnerMessage? Peek() => Mailbox.Peek();

    public void Freeze(bool f) => Mailbox.Freeze(f);
}

/// <summary>Handles its messages one at a time on a thread of its own.</summary>
public abstract class Actor
{
    private volatile bool _isTerminated;

    public ActorRef Self { get; internal set; } = null!;
    public bool IsTerminated => _isTerminated;

    public void Stop() => _isTerminated = true;

    public virtual void PreStart() { }

    public virtual void PostStop() { }

    public abstract Matched Receive(ActorRef? sender, object msg);
}

public static class ActorSystem
{
    public static ActorRef ActorOf(Actor actor)
    {
        var mailbox = new Mailbox<InnerMessage>();
        actor.Self = new ActorRefImpl(mailbox);
        actor.PreStart();
        new Thread(() => Run(actor, mailbox)) { IsBackground = true, Name = actor.GetType().Name }.Start();
        return actor.Self;
    }

    public static ActorRef ActorOf(Func<ActorRef?, object, Matched> receiver) => ActorOf(new SimpleActor(receiver));

    private static void Run(Actor actor, Mailbox<InnerMessage> mailbox)
    {
        while (!actor.IsTerminated && mailbox.BlockPeek() is { } im)
            if (im.Message == ActorControlMessage.PoisonPill)
                actor.Stop();
            else
                try
                {
                    actor.Receive(im.Sender, im.Message);
                }
                catch (Exception e)
                {
                    Logger.Error(e.ToString());
                }
        mailbox.Freeze(true);
        mailbox.Clear();
        actor.PostStop();
    }

    private sealed class SimpleActor(Func<ActorRef?, object, Matched> receiver) : Actor
    {
        public override Matched Receive(ActorRef? sender, object msg) => receiver(sender, msg);
    }
}
