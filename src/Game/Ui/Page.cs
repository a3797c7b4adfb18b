/*
 * Turns the HTML of a web page into a flat list of blocks: words, pictures, buttons and form
 * fields. Parts cuts the source into comments, unseen elements, tags and text; Onwards only
 * searches these for a meta refresh, while Read walks them once, in order. Read gathers words in
 * one buffer, and a tag that starts or ends a block flushes it through EndBlock, which first
 * closes an open link through EndLink. Mark reads the attributes of a tag for both. No state
 * outlives a call.
 */
using System.Net;
using System.Text;
using System.Text.RegularExpressions;

namespace Vortan.Game.Ui;

/// <summary>What a page of the web says, without how its author wanted it to look.</summary>
public static partial class Page
{
    /// <summary>
    /// The kind decides how Words and Address of a Block are read: a Field keeps its hint in Words
    /// and its name in Address, a Submit its label and the action of its form.
    /// </summary>
    public enum BlockKind
    {
        Text,
        Title,
        Heading,
        Point,
        Picture,
        Button,

        /// <summary>A less prominent button.</summary>
        QuietButton,

        /// <summary>A line to type into: its hint, and the name of what is typed.</summary>
        Field,
        SecretField,

        /// <summary>A value that goes with the form: the value, and its name.</summary>
        Hidden,

        /// <summary>Sends everything that has a name.</summary>
        Submit,
    }

    /// <summary>A stretch of a block's words that leads somewhere.</summary>
    public readonly record struct Link(int Start, int End, string Address);

    /// <param name="Address">Of a picture, or where a button leads.</param>
    public sealed record Block(BlockKind Kind, string Words, string Address, IReadOnlyList<Link> Links)
    {
        /// <summary>The class that its author gave it.</summary>
        public string Class { get; init; } = "";

        /// <summary>Where a cell with a class of its own begins, the last one of a line.</summary>
        public (int Start, string Class)? Cell { get; init; }
    }

    /// <summary>
    /// Closes the tags of LinkBegin in reverse order, so the two have to change together.
    /// </summary>
    private const string LinkEnd = "</b></color>";
    private static readonly string LinkBegin = $"<color=#{Tint.LimeText:X6}><b>";

    // What stands between the tags of these is not for readers.
    [GeneratedRegex(
        @"<!--.*?-->|<(?<unseen>style|script|title|noscript)\b.*?</\k<unseen>\s*>|<!?(?<end>/?)(?<tag>[a-z][a-z0-9]*)(?<marks>[^>]*)>|[^<]+|<",
        RegexOptions.IgnoreCase | RegexOptions.Singleline
    )]
    private static partial Regex Parts();

    /// <summary>
    /// Matches no-break spaces too, so one decoded from an entity collapses like any other.
    /// </summary>
    [GeneratedRegex(@"\s+")]
    private static partial Regex Spaces();

    /// <summary>Where a page leads by itself; null for one that stays.</summary>
    public static string? Onwards(string html) =>
        Parts()
            .Matches(html)
            .Where(static part => part.Groups["tag"].ValueSpan.Equals("meta", StringComparison.OrdinalIgnoreCase))
            .Where(static part => Mark(part, "http-equiv").Equals("refresh", StringComparison.OrdinalIgnoreCase))
            .Select(static part => Mark(part, "content").Split("url=") is [_, var address] ? address : null)
            .FirstOrDefault();

    /// <summary>
    /// Tags without a case below are dropped, but their words stay. A block tag flushes what came
    /// before it, whether or not the earlier element was closed. An empty source gives an empty
    /// list.
    /// </summary>
    public static List<Block> Read(string html)
    {
        var (blocks, links, words) = (new List<Block>(), new List<Link>(), new StringBuilder());
        // The kind of the words now being gathered, not of the block added last.
        var kind = BlockKind.Text;
        (int Start, string Address, BlockKind Kind)? link = null;
        // A source without any tag is plain text, so Add keeps its line breaks and runs of spaces.
        var (isPlain, form) = (!html.Contains('<'), "");
        var name = "";
        (int Start, string Class)? cell = null;

        foreach (Match part in Parts().Matches(html))
        {
            if (part.Groups["unseen"].Success || part.Value.StartsWith("<!--", StringComparison.Ordinal))
                continue;
            // Either text or a lone less-than sign that begins no tag, which is kept as a
            // character.
            if (!part.Groups["tag"].Success)
            {
                Add(part.Value);
                continue;
            }
            var isEnd = part.Groups["end"].Length > 0;
            switch (part.Groups["tag"].Value.ToLowerInvariant())
            {
                case "br":
                    words.Append('\n');
                    break;
                case "b" or "strong":
                    words.Append(isEnd ? "</b>" : "<b>");
                    break;
                case "a" when isEnd:
                    EndLink();
                    break;
                // Links don't nest, so a second one closes the first. An anchor without an address
                // matches no case, and its words stay ordinary text.
                case "a" when Mark(part, "href") is { Length: > 0 } address:
                    EndLink();
                    var look = Mark(part, "class").Split(' ');
                    var isButton = look.Contains("button");
                    // The flush empties the buffer, so the label of the button starts at 0 and
                    // EndLink can cut it out whole.
                    if (isButton)
                        EndBlock(BlockKind.Text);
                    link = (
                        words.Length,
                        address,
                        !isButton ? BlockKind.Text
                        : look.Contains("quiet") ? BlockKind.QuietButton
                        : BlockKind.Button
                    );
                    if (!isButton)
                        words.Append(LinkBegin);
                    break;
                case "form":
                    EndBlock(BlockKind.Text);
                    // Remembered until the form ends, because each Submit inside takes it as its
                    // Address.
                    form = isEnd ? "" : Mark(part, "action");
                    break;
                case "input" when Mark(part, "name") is { Length: > 0 } field:
                    EndBlock(BlockKind.Text);
                    blocks.Add(
                        Mark(part, "type") switch
                        {
                            "hidden" => new Block(BlockKind.Hidden, Mark(part, "value"), field, []),
                            "password" => new Block(BlockKind.SecretField, Mark(part, "placeholder"), field, []),
                            _ => new Block(BlockKind.Field, Mark(part, "placeholder"), field, []),
                        }
                    );
                    break;
                case "button" when !isEnd:
                    EndBlock(BlockKind.Text);
                    link = (0, form, BlockKind.Submit);
                    break;
                case "button":
                    EndLink();
                    break;
                case "img" when Mark(part, "src") is { Length: > 0 } source:
                    // Passing the current kind on lets a heading continue after the picture, as a
                    // second Heading block.
                    EndBlock(kind);
                    blocks.Add(new Block(BlockKind.Picture, Mark(part, "alt"), source, []));
                    break;
                case "h1":
                    EndBlock(isEnd ? BlockKind.Text : BlockKind.Title);
                    break;
                case "h2" or "h3" or "h4" or "h5" or "h6":
                    EndBlock(isEnd ? BlockKind.Text : BlockKind.Heading);
                    break;
                case "li":
                    EndBlock(isEnd ? BlockKind.Text : BlockKind.Point);
                    break;
                case "p"
                or "div"
                or "ul"
                or "ol"
                or "main"
                or "section"
                or "header"
                or "footer"
                or "article"
                or "table"
                or "tr"
                or "hr"
                or "body":
                    EndBlock(BlockKind.Text);
                    // Set only after EndBlock, which stamps the finished block with the old class.
                    // Headings and points don't set it, so they carry the one last set here.
                    name = isEnd ? "" : Mark(part, "class");
                    break;
                case "td" or "th":
                    // A row becomes one block, and this keeps its cells apart. Cells A and 5, the
                    // second with a class, give a space, A, two spaces and 5, with a Cell that
                    // starts at 4.
                    words.Append(' ');
                    if (!isEnd && Mark(part, "class") is { Length: > 0 } own)
                        cell = (words.Length, own);
                    break;
            }
        }
        // Words after the last block tag, or a link left open, would be lost without this.
        EndBlock(BlockKind.Text);
        return blocks;

        void Add(string text)
        {
            // Decoded only after the source was cut into parts, so an escaped less-than sign can't
            // begin a tag.
            text = WebUtility.HtmlDecode(text);
            if (!isPlain)
            {
                text = Spaces().Replace(text, " ");
                // Spaces collapse across parts as well: after "a " the text " b" adds only "b".
                if (words.Length == 0 || char.IsWhiteSpace(words[^1]))
                    text = text.TrimStart();
            }
            words.Append(text);
        }

        void EndLink()
        {
            if (link is not { } open)
                return;
            link = null;
            // The label of a button leaves the buffer and becomes a block of its own, even when it
            // is empty.
            if (open.Kind != BlockKind.Text)
            {
                blocks.Add(new Block(open.Kind, words.ToString(open.Start, words.Length - open.Start).Trim(), open.Address, []));
                words.Length = open.Start;
                return;
            }
            // Positions count the inserted markup: the range takes in LinkBegin but not LinkEnd.
            // For "See here", with "here" as the link and a colour of six digits, Start is 4 and
            // End is 26.
            links.Add(new Link(open.Start, words.Length, open.Address));
            words.Append(LinkEnd);
        }

        void EndBlock(BlockKind next)
        {
            // Has to come before the text is copied, so that the link is listed and its closing
            // tags are in the words.
            EndLink();
            // Only the end is trimmed, since links and cells count their positions from the start.
            var text = words.ToString().TrimEnd();
            if (text.Length > 0)
                blocks.Add(new Block(kind, text, "", [.. links]) { Class = name, Cell = cell });
            cell = null;
            words.Clear();
            links.Clear();
            kind = next;
        }
    }

    private static string Mark(Match tag, string name)
    {
        // The look-behind keeps "data-src" from passing for "src". The name goes into the pattern
        // unescaped, so it must hold no regex signs.
        var found = Regex.Match(
            tag.Groups["marks"].Value,
            $@"(?<![\w-]){name}\s*=\s*(?:""(?<value>[^""]*)""|'(?<value>[^']*)'|(?<value>[^\s>]+))",
            RegexOptions.IgnoreCase
        );
        // A missing attribute gives an empty string, just like an empty one; callers test only the
        // length.
        return WebUtility.HtmlDecode(found.Groups["value"].Value).Trim();
    }
}
