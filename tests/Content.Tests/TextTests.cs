/*
 * Holds the game's texts against the data they speak of: names against the book, signs against the
 * fonts, words of tasks, places and packs against the master tables and offers. Most tests run
 * once in English and once in Japanese, and take their words from ContentPack.Texts. They share no
 * state, so the order of the tests does not matter. Where a test walks through many entries it
 * gathers the faults and asserts once, so that one run shows them together.
 */
using System.Reflection;
using System.Text.RegularExpressions;
using SkiaSharp;
using Vortan.Content;
using Vortan.Content.News;
using Vortan.Content.World;
using Vortan.Engine.Text;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;
using Vortan.Tests.Lint;

namespace Vortan.Tests;

public sealed class TextTests
{
    /// <summary>The names come from the build, the texts from the book: both read the same lines.</summary>
    [Fact]
    public void EveryNamedTextStandsInTheBook()
    {
        // Reflection finds the names, so a new public static field in a nested type of Texts is
        // tested without a change here.
        var named = typeof(Texts)
            .GetNestedTypes()
            .SelectMany(static kind => kind.GetFields(BindingFlags.Static | BindingFlags.Public))
            .ToArray();
        // Without this, a search that finds no fields would pass, since an empty list has no
        // faults.
        Assert.NotEmpty(named);
        // A field fails if it holds something other than a TextId, or if the book lacks its kind
        // and number. The select turns it into a name like Com.Close for the message.
        Assert.Empty(
            named
                .Where(static field => field.GetValue(null) is not TextId text || !ContentPack.Book.Has(text.Kind, text.Id))
                .Select(static field => $"{field.DeclaringType!.Name}.{field.Name}")
        );
        // One name is followed to its words, as the check above only asks whether an entry exists.
        Assert.Equal("Close", ContentPack.Texts(Core.LanguageKind.English).Text(Texts.Com.Close));
    }

    /// <summary>A sign without a picture shows as a box.</summary>
    [Theory, InlineData(Core.LanguageKind.English), InlineData(Core.LanguageKind.Japanese)]
    public void EverySignHasAPicture(Core.LanguageKind language)
    {
        var texts = ContentPack.Texts(language);
        // A set, so each sign is looked up once however many texts use it.
        var signs = texts
            .Kinds.SelectMany(kind => texts.GetData(kind).info)
            .SelectMany(static entry => FontFamily.Main.InKnownSigns(entry.text))
            .ToHashSet();
        // Glyph 0 is what a font gives for a sign it lacks. White space needs no picture and is
        // left out. Comparing joined signs with an empty text makes the failure print the missing
        // ones.
        Assert.Equal(
            "",
            string.Concat(
                signs.Where(static sign => !char.IsWhiteSpace(sign) && new SKFont(FontFamily.Main.For(sign, 700)).GetGlyph(sign) == 0)
            )
        );
    }

    /// <summary>Also of those that no stage asks for yet.</summary>
    [Theory, InlineData(Core.LanguageKind.English), InlineData(Core.LanguageKind.Japanese)]
    public void EveryTaskHasWords(Core.LanguageKind language)
    {
        const int Times = 3;
        var master = new ContentPack().Master;
        // The second argument is null here, so this test works only as long as making a name does
        // not need it.
        var stories = new StoryFunction(StoryTables.Of(master), null!, 0) { Dictionary = ContentPack.Texts(language) };
        foreach (var task in Enum.GetValues<TaskKind>())
        {
            // A brace that is left in the words means that a placeholder was not filled in.
            var words = stories.GetChallengeName((int)task, Times, master.character_element_master.data[0].element_id);
            // Without its line, a text reads as its kind and number.
            Assert.False(words.StartsWith("CHALLENGE-NAME:", StringComparison.Ordinal) || words.Contains('{'), $"{task}: \"{words}\"");
        }
    }

    /// <summary>An announcement names what is new.</summary>
    [Theory, InlineData(Core.LanguageKind.English), InlineData(Core.LanguageKind.Japanese)]
    public void EveryNewPlaceSaysWhatItIs(Core.LanguageKind language)
    {
        // A mode counts as announced if its unlock_type is 1. Its description stands 100 above its
        // name: name 3 is described by text 103.
        const int Told = 1,
            WhatItIs = 100;
        var texts = ContentPack.Texts(language);
        var announced = new ContentPack().Master.game_mode_introduction.data.Where(static mode => mode.unlock_type == Told);
        // Assert.All passes on an empty list, so there must be at least one announced mode.
        Assert.NotEmpty(announced);
        // First throws if the description has no entry, so a missing text fails just as an empty
        // one does.
        Assert.All(
            announced,
            mode =>
                Assert.NotEmpty(
                    texts
                        .GetData(LanguageMasterData.Kind.GAME_MODE_NAME)
                        .info.First(text => text.id == WhatItIs + mode.game_mode_name_id)
                        .text
                )
        );
    }

    /// <summary>What a pack promises in words is what the servers hand over: each number and each thing.</summary>
    [Theory, InlineData(Core.LanguageKind.English), InlineData(Core.LanguageKind.Japanese)]
    public void APackHoldsWhatItsWordsSay(Core.LanguageKind language)
    {
        const int Myriad = 10_000;
        var texts = ContentPack.Texts(language);
        var faults = new List<string>();
        // Passes and voyages are left out; the rest must list their goods in words.
        foreach (var product in Offers.Products.Where(static product => product is { Pass: 0, IsVoyage: false }))
        {
            var words = texts.GetData(LanguageMasterData.Kind.SHOP_ITEM_DETAIL).info.First(text => text.id == product.Id).text;
            // Commas go first, so that "1,200" reads as 1200 and not as 1 and 200. A number before
            // 万 counts ten thousands: "3万" becomes 30000.
            var told = Regex
                .Matches(words.Replace(",", ""), @"(\d+)(万?)")
                .Select(static number => int.Parse(number.Groups[1].Value) * (number.Groups[2].Length > 0 ? Myriad : 1));
            // Of a single thing the article says enough.
            var given = product.Extras.Select(static goods => goods.Count).Prepend(product.Prisms).Where(static count => count > 1);
            if (!told.SequenceEqual(given))
                faults.Add($"{words}: {string.Join(", ", given)}");
            // Prisms count as one thing, whatever their number, and as none if there are none.
            var things = product.Extras.Count + (product.Prisms > 0 ? 1 : 0);
            // Splits at a comma with a space or at the Japanese comma. "1,200" stays whole, as no
            // space follows its comma.
            if (Regex.Split(words, ", |、").Length != things)
                faults.Add($"{words}: {things} things");
        }
        Assert.Empty(faults);
    }

    /// <summary>Players take two names for two things.</summary>
    [Theory, InlineData(Core.LanguageKind.English), InlineData(Core.LanguageKind.Japanese)]
    public void EachThingHasOneName(Core.LanguageKind language)
    {
        var (texts, lint) = (ContentPack.Texts(language), WordLint.OfTheGame());
        // The notices are read from the finished file of the language, so they are checked in the
        // form in which Bulletin gives them out.
        var notices = System.Text.Encoding.UTF8.GetString(
            new Bulletin(null).File(
                language == Core.LanguageKind.Japanese ? "ja/information_ja.json" : "en/information_en.json",
                DateTimeOffset.UnixEpoch
            )!
        );
        using var list = System.Text.Json.JsonDocument.Parse(notices);
        // Faults from the tables carry kind and number, those from the notices only the fault
        // itself.
        var found = string.Join(
            '\n',
            texts
                .Kinds.SelectMany(kind =>
                    texts
                        .GetData(kind)
                        .info.SelectMany(text => lint.Check(language, text.text).Select(fault => $"{kind} {text.id}: {fault}"))
                )
                .Concat(
                    list.RootElement.EnumerateArray()
                        .SelectMany(notice =>
                            new[] { "simpleTitle", "simpleText", "detailText" }.SelectMany(part =>
                                lint.Check(language, notice.GetProperty(part).GetString()!)
                            )
                        )
                )
        );
        // The faults are also the message, so a failure lists them all.
        Assert.True(found == "", found);
    }

    /// <summary>
    /// Tries the lint on a list of one row. "Arts" is found although the list writes it small,
    /// while "smart start" must pass.
    /// </summary>
    [Theory]
    [InlineData(Core.LanguageKind.English, "Two Arts, one card", true), InlineData(Core.LanguageKind.English, "A smart start", false)]
    [InlineData(Core.LanguageKind.Japanese, "打撃アーツ", true), InlineData(Core.LanguageKind.Japanese, "打撃カード", false)]
    public void AnotherNameIsFound(Core.LanguageKind language, string text, bool isWrong)
    {
        // Each row gives a thing, its English name, the English words not to use, and then the
        // same two for Japanese.
        const string List =
            "| Thing | English | never | Japanese | never |\n|---|---|---|---|---|\n| a blow | card | arts | カード | アーツ |";
        Assert.Equal(isWrong, new WordLint(List).Check(language, text).Any());
    }

    /// <summary>Client and servers of different builds know a text by this number.</summary>
    [Fact]
    public void TheNumberOfANameNeverChanges() => Assert.Equal(1_448_155_331, TextId.NumberOf("Close"));
}
