using System.Reflection;
using Glyphset.Runtime;
using Vortan.Api;

namespace Vortan.Backend.Rules;

/// <summary>
/// Finds the rule of each command: any static method <c>Answer(request, answer, turn)</c> in this project. It fills in the command's
/// empty answer, changes what the player owns, or throws a <see cref="Refusal"/>. Commands without an answer have a method
/// <c>Hear(request, turn)</c>.
/// </summary>
internal static class RuleBook
{
    private delegate void Rule(Request request, Response answer, Turn turn);

    private static readonly Dictionary<Type, Rule> rules = typeof(RuleBook)
        .Assembly.GetTypes()
        .SelectMany(type => type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic))
        .Where(method => method.Name == "Answer" && method.GetParameters() is [_, _, { ParameterType: var last }] && last == typeof(Turn))
        .ToDictionary(method => method.GetParameters()[0].ParameterType, Bind);

    private static readonly Dictionary<Type, MethodInfo> unanswered = typeof(RuleBook)
        .Assembly.GetTypes()
        .SelectMany(type => type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic))
        .Where(method => method.Name == "Hear" && method.GetParameters() is [_, { ParameterType: var last }] && last == typeof(Turn))
        .ToDictionary(method => method.GetParameters()[0].ParameterType);

    private static readonly Dictionary<Type, Func<Request, long>> nonces = typeof(Request)
        .Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(Request)) && type.GetProperty("Nonce") != null)
        .ToDictionary(type => type, type => Read(type.GetProperty("Nonce")!));

    /// <summary>Commands whose empty answer is the truth: there is nothing of the kind yet. A rule takes their place.</summary>
    private static readonly HashSet<Type> empty = [typeof(LoginUserRequest)];

    public static void Hear(Request request, Turn turn)
    {
        if (unanswered.TryGetValue(request.GetType(), out var rule))
            rule.Invoke(null, BindingFlags.DoNotWrapExceptions, null, [request, turn], null);
    }

    /// <summary>A command without a rule is refused: its empty answer would report a success that never was.</summary>
    public static void Apply(Request request, Response answer, Turn turn)
    {
        turn.Game.Closed.Check(request, turn);
        if (rules.TryGetValue(request.GetType(), out var rule))
            rule(request, answer, turn);
        else
            Refusal.Unless(empty.Contains(request.GetType()), Status.NoRule);
    }

    public static bool Knows(Type request) => rules.ContainsKey(request) || unanswered.ContainsKey(request) || empty.Contains(request);

    /// <summary>The mark by which a repeated request is known; 0 for commands that may be repeated.</summary>
    public static long NonceOf(Request request) => nonces.TryGetValue(request.GetType(), out var read) ? read(request) : 0;

    private static Rule Bind(MethodInfo method)
    {
        var types = method.GetParameters().Select(parameter => parameter.ParameterType).ToArray();
        return (Rule)
            typeof(RuleBook)
                .GetMethod(nameof(Typed), BindingFlags.Static | BindingFlags.NonPublic)!
                .MakeGenericMethod(types[0], types[1])
                .Invoke(null, [method])!;
    }

    private static Rule Typed<TRequest, TResponse>(MethodInfo method)
        where TRequest : Request
        where TResponse : Response
    {
        var rule = method.CreateDelegate<Action<TRequest, TResponse, Turn>>();
        return (request, answer, turn) => rule((TRequest)request, (TResponse)answer, turn);
    }

    private static Func<Request, long> Read(PropertyInfo property) => request => (long)property.GetValue(request)!;
}
