using System.Globalization;
using Vortan.Assets;
using Vortan.Assets.Bundles;
using Vortan.Assets.Holders;

namespace Vortan.Game.Ui;

/// <summary>Texts in the player's language.</summary>
public static class Words
{
    private static readonly TextBook builtIn = new(typeof(Words).Assembly);

    /// <summary>The program brings words along, so that it can speak before it has reached any server.</summary>
    public static void UseBuiltIn(World world, LanguageKind language) => world.AddService(builtIn.Texts(language));

    /// <summary>The same in the device's language, for players who haven't chosen one.</summary>
    public static void UseBuiltIn(World world) =>
        UseBuiltIn(world, CultureInfo.CurrentUICulture.TwoLetterISOLanguageName == "ja" ? LanguageKind.Japanese : LanguageKind.English);

    /// <summary>
    /// Takes the words of the data server, in the language that the bundle manager's variants ask for. Older servers lack some, which
    /// this program has.
    /// </summary>
    public static IEnumerator Load(World world)
    {
        var loading = AssetLoader.Take<LanguageMasterData>(CommonHolder.langageDataPath);
        yield return loading;
        if (loading is not { IsCompletedSuccessfully: true, Result: { } words })
            yield break;
        words.AddMissing(builtIn.Texts(AssetBundleManagerVortan.Instance.language));
        world.AddService(words);
    }

    public static string Of(World world, Kind kind, int id, params object[] values) =>
        LanguageMasterData.Fill(world.FindService<LanguageMasterData>()?.Text(kind, id) ?? $"{kind}:{id}", values);

    public static string Of(World world, TextId text, params object[] values) => Of(world, text.Kind, text.Id, values);

    /// <summary>Short terms beside each other. Lines end only between two of them.</summary>
    public static string Terms(params IEnumerable<string> terms) =>
        string.Join(" · ", terms.Select(static term => term.Replace(' ', '\u00A0')));

    /// <summary>The servers' own words for a refusal, if they have any.</summary>
    public static string? OfRefusal(World world, int? status) =>
        world.FindService<LanguageMasterData>()?.GetData(Kind.ERR).info.FirstOrDefault(text => text.id == status)
            is { text.Length: > 0 } own
            ? own.text
            : null;

    public static string OfFighter(World world, int id) =>
        Of(world, Kind.CHARACTER_NAME, Master.character_property_master.GetData(id)?.character_standard_name_id ?? -1);

    public static string OfFighters(World world, IEnumerable<int> ids) => Together(world, [.. ids.Select(id => OfFighter(world, id))]);

    /// <summary>Names in a sentence: commas, and a word before the last.</summary>
    public static string Together(World world, IReadOnlyList<string> names) =>
        names.Count < 2 ? string.Concat(names) : Of(world, Texts.Com.NamesTogether, Listed(world, names.Take(names.Count - 1)), names[^1]);

    /// <summary>Words with commas between them.</summary>
    public static string Listed(World world, IEnumerable<string> words) =>
        words.DefaultIfEmpty("").Aggregate((all, next) => Of(world, Texts.Com.NamesBefore, all, next));

    /// <summary>A colon between a name and what belongs to it.</summary>
    public static string Named(World world, Phrase name, string value) => Of(world, Texts.Com.NameAndValue, name.Now(world), value);

    /// <summary>For the parts of a builder, which then follow the player's language.</summary>
    public static Phrase Of(this UiKit ui, Kind kind, int id, params object[] values) =>
        new(Of(ui.World, kind, id, values), kind, id, values);

    public static Phrase Of(this UiKit ui, TextId text, params object[] values) => ui.Of(text.Kind, text.Id, values);
}

/// <summary>Words for a part of a screen. Those of the tables know where they come from, so that another language replaces them at once.</summary>
public sealed record Phrase(string Text, Kind Kind = Kind.None, int Id = 0, params object[] Values)
{
    public static implicit operator Phrase(string words) => new(words);

    public static implicit operator Phrase(TextId text) => new(Words.Of(World.Current, text), text.Kind, text.Id);

    public static implicit operator string(Phrase phrase) => phrase.Text;

    public override string ToString() => Text;

    /// <summary>In the language that the player has chosen by now.</summary>
    public string Now(World world) => Id > 0 ? Words.Of(world, Kind, Id, Values) : Text;
}
