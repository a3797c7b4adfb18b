using System.Reflection;
using SkiaSharp;
using Vortan.Content;
using Vortan.Data.Master;
using Vortan.Engine.Text;

namespace Vortan.Tests;

public sealed class TextTests
{
    /// <summary>The names come from the build, the texts from the book: both read the same lines.</summary>
    [Fact]
    public void EveryNamedTextStandsInTheBook()
    {
        var named = typeof(Texts).GetNestedTypes().SelectMany(static kind => kind.GetFields(BindingFlags.Static | BindingFlags.Public)).ToArray();
        Assert.NotEmpty(named);
        Assert.Empty(named.Where(static field => field.GetValue(null) is not TextId text || !ContentPack.Book.Has(text.Kind, text.Id)).Select(static field => $"{field.DeclaringType!.Name}.{field.Name}"));
        Assert.Equal("Close", ContentPack.Texts(Core.LanguageKind.English).Text(Texts.Com.Close));
    }

    /// <summary>A sign without a picture shows as a box.</summary>
    [Theory, InlineData(Core.LanguageKind.English), InlineData(Core.LanguageKind.Japanese)]
    public void EverySignHasAPicture(Core.LanguageKind language)
    {
        var texts = ContentPack.Texts(language);
        var signs = texts.Kinds.SelectMany(kind => texts.GetData(kind).info).SelectMany(static entry => FontFamily.Main.InKnownSigns(entry.text)).ToHashSet();
        Assert.Equal("", string.Concat(signs.Where(static sign => !char.IsWhiteSpace(sign) && new SKFont(FontFamily.Main.For(sign, 700)).GetGlyph(sign) == 0)));
    }

    /// <summary>Client and servers of different builds know a text by this number.</summary>
    [Fact]
    public void TheNumberOfANameNeverChanges() => Assert.Equal(1_448_155_331, TextId.NumberOf("Close"));
}
