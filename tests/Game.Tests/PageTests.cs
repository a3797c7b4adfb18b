/*
 * Checks how simple HTML becomes blocks, how style sheets become looks, and how a web view treats
 * links. The first two call the readers directly. The last shows a view on a stage with Downloads
 * as its source, which answers at once and notes the addresses asked for, so the test can tell a
 * message to the game from a new page.
 */
using Vortan.Data.Files;
using Vortan.Game.Ui;

namespace Vortan.Tests;

public sealed class PageTests
{
    /// <summary>
    /// A block is written as its kind, its words and, if it has one, its address. A hidden field
    /// thus reads with its value as words and its name as address, and a picture has empty words.
    /// </summary>
    [Theory]
    [InlineData("Only words,\nnothing else.", "Text:Only words,\nnothing else.")]
    [InlineData(
        "<style>p{}</style><title>T</title><h1>Rules</h1>\n <p>Be\n  <b>kind</b> &amp; fair.</p><ul><li>One</li></ul>",
        "Title:Rules Text:Be <b>kind</b> & fair. Point:One"
    )]
    [InlineData(
        "<p>Hello<a class='button wide' href=\"bridge:abc=\">I am</a></p><img src=x.png>",
        "Text:Hello Button:I am>bridge:abc= Picture:>x.png"
    )]
    [InlineData(
        "<form action='/in'><input type=hidden name=a value=1><input name=b placeholder=Name><button>Go</button></form><p>End",
        "Hidden:1>a Field:Name>b Submit:Go>/in Text:End"
    )]
    [InlineData("<p>1 < 2<script>if (a<b) steal()</script>", "Text:1 < 2")]
    public void PagesAreReadAsBlocks(string html, string blocks) =>
        Assert.Equal(
            blocks,
            string.Join(" ", Page.Read(html).Select(b => $"{b.Kind}:{b.Words}{(b.Address == "" ? "" : ">" + b.Address)}"))
        );

    /// <summary>Rules for more than a single class are left out, as are properties that the game doesn't know.</summary>
    [Fact]
    public void StyleSheetsSayHowClassesLook()
    {
        var looks = PageLook.Read(
            "body { color: #ffffff; } .date { background: #d4ff3a; font-weight: 900; text-align: center; margin: 4px }\n.old{color:#8a7fa8;font-size:28px} p.old { color: #000000 } .a .b { color: #000000 }"
        );
        // Of the five rules just two names are left: those for body, for p.old and for .a .b are
        // dropped, and the later p.old doesn't overwrite the colour of old.
        Assert.Equal(["date", "old"], looks.Keys);
        Assert.Equal(new PageLook(null, null, 900, Engine.Text.Align.Center, 0xD4FF3A), looks["date"]);
        Assert.Equal(new PageLook(0x8A7FA8, 28, null, null, null), looks["old"]);
        var row = Assert.Single(Page.Read("<tr class=prize><td>1 win</td><td class=count>5 prisms</td></tr>"));
        // Both cells share one string, and Cell is the range of the second. Its start parts them,
        // and Trim removes what separates them.
        Assert.Equal(
            ("prize", "1 win", "5 prisms"),
            (row.Class, row.Words[..row.Cell!.Value.Start].Trim(), row.Words[row.Cell.Value.Start..])
        );
    }

    private sealed class Downloads : IDownloads
    {
        public List<string> Asked { get; } = [];

        public Download Get(string address)
        {
            // The download is ended before it is returned, so the view has to cope with one that
            // is complete from the start.
            Asked.Add(address);
            var download = new Download();
            download.End("<a class=button href='bridge:hello%20there'>Say</a><p>Go <a href='next'>on</a></p>"u8.ToArray());
            return download;
        }
    }

    [Fact]
    public void LinksGoOnInTheViewAndMessagesReachTheGame()
    {
        using var stage = new Stage();
        var downloads = new Downloads();
        stage.World.AddService<IDownloads>(downloads);
        var view = stage.Show(stage.Ui.WebView(800, 1000));
        var messages = new List<string>();
        view.Message += messages.Add;
        view.LoadURL("http://harbour/first");
        stage.Frames(5);
        // Touches go by place, so they depend on the size of the view and on the layout of the
        // page in Downloads. This one meets the button, whose %20 arrives as a space.
        stage.Touch(new(0, 400));
        Assert.Equal(["hello there"], messages);
        // This one meets the link in the text. Its relative address replaces the last part of the
        // page's own.
        stage.Touch(new(-300, 280));
        stage.Frames(5);
        Assert.Equal(["http://harbour/first", "http://harbour/next"], downloads.Asked);

        string? error = null;
        view.Failed += reason => error = reason;
        view.LoadURL("file:///etc/hostname");
        Assert.NotNull(error);
        // The count is still two, so the file address was refused before any download was asked
        // for.
        Assert.Equal(2, downloads.Asked.Count);
    }
}
