/*
 * Stops a command by exception: Unless throws when its condition is false, and the status tells
 * the reason.
 */
using Vortan.Api;

namespace Vortan.Backend.Rules;

/// <summary>Ends a command; nothing of it remains.</summary>
public sealed class Refusal(Status status) : Exception($"Refused: {status}")
{
    public Status Status => status;

    public static void Unless(bool condition, Status status = Status.InvalidRequest)
    {
        if (!condition)
            throw new Refusal(status);
    }
}
