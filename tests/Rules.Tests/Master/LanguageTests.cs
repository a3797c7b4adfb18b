/*
 * Checks how texts are stored, looked up and filled with values. A table is written to a stream
 * and read back, so the look-ups run on what survives the file format. The rest covers the
 * built-in texts, the merging of two tables, and the placeholders that Fill replaces.
 */
using Vortan.Rules.Master;
using static Vortan.Rules.Master.LanguageMasterData;

namespace Vortan.Tests.Master;

public class LanguageTests
{
    [Fact]
    public void TextsAreFoundAndMissingOnesShowWhatIsMissing()
    {
        var written = new LanguageMasterData();
        // Number 1 comes twice and the first text wins; the empty text of number 2 counts as
        // missing, so "COM:2" is shown.
        written.AddData(new LanguageData(Kind.COM, [new(1, "Yes ✓"), new(1, "No"), new(2, "")]));
        written.AddData(new LanguageData(Kind.CHARACTER_STATNAME, [new(1, "")]));
        var file = new MemoryStream();
        written.Write(file);
        // Writing leaves the stream at its end, so reading must start over.
        file.Position = 0;
        var texts = LanguageMasterData.Read(file);

        Assert.Equal("Yes ✓", texts.Text(Kind.COM, 1));
        Assert.Equal("COM:2", texts.Text(Kind.COM, 2));
        Assert.Equal("9000", texts.GetData(Kind.COM).GetInfo(9000, isMainThread: false).text);
        // This kind stays blank for a missing number instead of showing its name.
        Assert.Equal("", texts.Text(Kind.CHARACTER_STATNAME, 5));
        Assert.Equal("ITEM-SOUL-NAME:3", texts.Text(Kind.ITEM_SOUL_NAME, 3));
        Assert.Throws<InvalidDataException>(() => LanguageMasterData.Read(new MemoryStream(file.ToArray(), 0, 15)));

        texts.LocalLangage = new LanguageMasterData();
        texts.LocalLangage.AddData(new LanguageData(Kind.COM, [new(1, "built in")]));
        // While this is false, texts come from the built-in table, even though the one that was
        // read has number 1 as well.
        texts.isLocalizeDataInitialize = false;
        Assert.Equal("built in", texts.Text(Kind.COM, 1));
    }

    /// <summary>Older servers don't know all words of a newer program.</summary>
    [Fact]
    public void OnlyMissingTextsAreAdded()
    {
        var (texts, others) = (new LanguageMasterData(), new LanguageMasterData());
        texts.AddData(new LanguageData(Kind.COM, [new(1, "Yes")]));
        others.AddData(new LanguageData(Kind.COM, [new(1, "Yes!"), new(2, "No")]));
        others.AddData(new LanguageData(Kind.TIT, [new(1, "Title")]));
        texts.AddMissing(others);
        Assert.Equal(("Yes", "No", "Title"), (texts.Text(Kind.COM, 1), texts.Text(Kind.COM, 2), texts.Text(Kind.TIT, 1)));
    }

    /// <summary>
    /// The value 1 picks the first word, another value such as "Wren" the second, and placeholders
    /// inside the chosen word are filled too. Without a value for {2|x|{1}} the outer braces stay,
    /// but {1} inside them still becomes Wren.
    /// </summary>
    [Theory]
    [InlineData("{0} {0|day|days} for {1}", "1 day for Wren")]
    [InlineData("{1}: {0|one|many} {0|battle|battles} {2}", "Wren: one battle {2}")]
    [InlineData("{0|once|{0} times}, {2|x|{1}}", "once, {2|x|Wren}")]
    [InlineData("{1|once|{1}, {0} {0|try|tries}}", "Wren, 1 try")]
    public void ValuesChooseTheirWords(string text, string expected) => Assert.Equal(expected, Fill(text, [1, "Wren"]));

    /// <summary>Players may put braces into their names.</summary>
    [Fact]
    public void BracesInAValueAreNoPlaceholders() => Assert.Equal("{1} and {0|a|b} {2", Fill("{0} and {1} {2", ["{1}", "{0|a|b}"]));
}
