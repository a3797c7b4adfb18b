using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Vortan.Scenario.Play;

/// <summary>
/// Turns written words into those that are shown: &lt;localize=key&gt; and &lt;language=kind:id&gt; are looked up by the program,
/// &lt;param=name&gt; shows a value. Marks for colour and weight stay, because the text renderer reads them.
/// </summary>
public sealed partial class ScenarioWords(ScenarioParams values)
{
    /// <summary>The parameter with the reader's own language.</summary>
    public const string OwnLanguage = "language";

    public string CurrentLanguage { get; set; } = "English";

    /// <summary>A scene has changed to another language than the reader's.</summary>
    public bool IsForeign => values.Get<string>(OwnLanguage) is { } own && own != CurrentLanguage;

    /// <summary>Back to the reader's language.</summary>
    public void ResetLanguage() => CurrentLanguage = values.Get<string>(OwnLanguage) ?? CurrentLanguage;

    /// <summary>Finds a line of the scene in the reader's language.</summary>
    public Func<string, string> ExchangeLocalize { get; set; } = static key => key;

    /// <summary>Finds one of the game's own texts.</summary>
    public Func<string, string> ExchangeLanguage { get; set; } = static key => key;

    public string Expand(string text) =>
        LookUp()
            .Replace(
                text,
                match =>
                    match.Groups[1].Value switch
                    {
                        "localize" => Expand(ExchangeLocalize(match.Groups[2].Value)),
                        "language" => ExchangeLanguage(match.Groups[2].Value),
                        _ => Convert.ToString(values.Get<object>(match.Groups[2].Value), CultureInfo.InvariantCulture) ?? "",
                    }
            );

    /// <summary>Words that stand there themselves, or the key of a line.</summary>
    public string Localized(string text) => Expand(ExchangeLocalize(text));

    /// <summary>For places that show no marks.</summary>
    public string Plain(string text) => AnyMark().Replace(Expand(text), "");

    /// <summary>For the log, which stays in the reader's language and shows pictures among the words.</summary>
    public string Spoken(string text)
    {
        var shown = CurrentLanguage;
        ResetLanguage();
        var words = MarkOfLook().Replace(Expand(text), "");
        CurrentLanguage = shown;
        return words;
    }

    [GeneratedRegex("<(?!emoji=)[^>]*>")]
    private static partial Regex MarkOfLook();

    [GeneratedRegex("<(localize|language|param)=([^>]*)>")]
    private static partial Regex LookUp();

    [GeneratedRegex("<[^>]*>")]
    private static partial Regex AnyMark();
}

/// <summary>Words that appear letter by letter. A &lt;wait=0.5&gt; lets the speaker draw breath, and so do commas and stops.</summary>
public sealed partial class TypedText
{
    private const string Emoji = "<emoji=";
    private const float Comma = .07f,
        Stop = .16f;

    private readonly Dictionary<int, float> pauses = [];

    public TypedText(string text)
    {
        var shown = new StringBuilder();
        var from = 0;
        foreach (Match mark in Breath().Matches(text))
        {
            shown.Append(text, from, mark.Index - from);
            pauses[shown.Length] = float.Parse(mark.Groups[1].Value, CultureInfo.InvariantCulture);
            from = mark.Index + mark.Length;
        }
        Text = shown.Append(text, from, text.Length - from).ToString();
    }

    public string Text { get; }
    public int Visible { get; private set; }
    public bool IsComplete => Visible >= Text.Length;
    private float time;

    public void Complete() => Visible = Text.Length;

    public void Advance(float seconds, float lettersPerSecond)
    {
        for (time += seconds; time > 0 && !IsComplete; Visible++)
        {
            // Marks are no letters.
            if (Text[Visible] == '<' && Text.IndexOf('>', Visible) is > 0 and var end)
            {
                // A picture among the words is one.
                time -= string.CompareOrdinal(Text, Visible, Emoji, 0, Emoji.Length) == 0 ? 1 / lettersPerSecond : 0;
                Visible = end;
                continue;
            }
            time -= 1 / lettersPerSecond;
            if (Visible + 1 >= Text.Length)
                continue;
            time -= Text[Visible] switch
            {
                ',' or '、' or ':' or ';' => Comma,
                '.' or '?' or '!' or '…' or '。' or '？' or '！' => Stop,
                _ => 0,
            };
            time -= pauses.GetValueOrDefault(Visible + 1);
        }
    }

    [GeneratedRegex(@"<wait=(\d*\.?\d+)>")]
    private static partial Regex Breath();
}
