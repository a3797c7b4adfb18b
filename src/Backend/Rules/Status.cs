namespace Vortan.Backend.Rules;

/// <summary>Why a command was refused. Clients have words of their own for most of these.</summary>
public enum Status : short
{
    AuthorizationFailure = 503,
    InternalServerError = 1001,
    AlreadyExists = 1002,
    NotFound = 1003,
    InvalidParameter = 1004,
    InvalidRequest = 1006,
    PlaysElsewhere = 32758,
}

/// <summary>Ends a command; nothing of it remains.</summary>
public sealed class Refusal(Status status) : Exception($"Refused: {status}")
{
    public Status Status => status;

    public static void Unless(bool condition, Status status = Status.InvalidRequest)
    {
        if (!condition) throw new Refusal(status);
    }
}
