using System.Text.RegularExpressions;
using Glyphset.Runtime;

namespace Vortan.Net;

/// <summary>What the log tells of a message: its JSON without secrets, and only the beginning of a long one.</summary>
internal static partial class MessageText
{
    private const int MostLetters = 2000;

    [GeneratedRegex("pass|pwd|key|token|secret|code", RegexOptions.IgnoreCase)]
    private static partial Regex Secret { get; }

    public static string Of(Request message)
    {
        var text = WithoutSecrets(message.ToJValue()).ToJsonString();
        return text.Length > MostLetters ? $"{text[..MostLetters]}…" : text;
    }

    /// <summary>Numbers such as resultCode hold no secret.</summary>
    private static JValue WithoutSecrets(JValue value) =>
        value switch
        {
            JObject group => new JObject([
                .. group.Fields.Select(static field => new JField(
                    field.Name,
                    field.Value is JString or JArray && Secret.IsMatch(field.Name) ? new JString("***") : WithoutSecrets(field.Value)
                )),
            ]),
            JArray list => new JArray([.. list.Values.Select(WithoutSecrets)]),
            _ => value,
        };
}
