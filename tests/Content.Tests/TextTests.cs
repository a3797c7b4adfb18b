using System.Reflection;
using Vortan.Content;
using Vortan.Data.Master;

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

    /// <summary>Client and servers of different builds know a text by this number.</summary>
    [Fact]
    public void TheNumberOfANameNeverChanges() => Assert.Equal(1_448_155_331, TextId.NumberOf("Close"));
}
