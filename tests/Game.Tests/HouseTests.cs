using System.Text.RegularExpressions;
using System.Xml.Linq;
using Vortan.Game;
using Vortan.Game.Shell;

namespace Vortan.Tests;

/// <summary>Projects and folders use only those that they may use.</summary>
public sealed class HouseTests
{
    private static readonly string home = FindHome();

    /// <summary>For other tests that read the code.</summary>
    internal static string Source => Path.Combine(home, "src");

    private static string FindHome()
    {
        var folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "ARCHITECTURE.md")))
            folder = Path.GetDirectoryName(folder)!;
        return folder;
    }

    [Fact]
    public void ProjectsReferToThoseThatTheMapNames()
    {
        var map = File.ReadLines(Path.Combine(home, "ARCHITECTURE.md"))
            .Select(static line => line.Split('|'))
            .Where(static cells => cells.Length == 5 && cells[1].Contains('`'));
        var allowed = map.SelectMany(static cells =>
                Regex.Matches(cells[1], "`([^`]+)`").Select(name => (Name: name.Groups[1].Value, Uses: cells[3]))
            )
            .ToDictionary(static row => row.Name, static row => row.Uses);
        foreach (var project in Directory.GetFiles(Path.Combine(home, "src"), "*.csproj", SearchOption.AllDirectories))
        {
            var name = Path.GetFileNameWithoutExtension(project);
            foreach (
                var reference in XDocument
                    .Load(project)
                    .Descendants("ProjectReference")
                    .Select(static node => Path.GetFileNameWithoutExtension(node.Attribute("Include")!.Value.Replace('\\', '/')))
            )
                Assert.True(
                    reference == "Generators" || Reaches(name, reference),
                    $"{name} refers to {reference}, which ARCHITECTURE.md does not allow."
                );
        }

        // A project may use all that its own projects use.
        bool Reaches(string from, string to) =>
            allowed[from]
                .Split(", ")
                .Select(static name => name.Trim())
                .Any(name => name == to || allowed.ContainsKey(name) && Reaches(name, to));
    }

    // Otherwise every new feature edits the rooms that all share.
    [Fact]
    public void SharedRoomsNameNoFeature()
    {
        var game = Path.Combine(home, "src", "Game");
        string[] shared = ["Shell", "Ui", "Widgets"];
        var features = Directory
            .GetDirectories(game)
            .Select(static folder => Path.GetFileName(folder))
            .Where(name => !shared.Contains(name) && name is not ("bin" or "obj"));
        var naming = new Regex(
            $@"\busing (\w+ = )?Vortan\.Game\.({string.Join('|', features)})\b|(?<![.\w])(StartUp|Tutorial|Menus|Stories|Draws)\.[A-Z]"
        );
        // The bar and the menu know all places, and some class must put the parts together.
        var files = shared
            .SelectMany(folder => Directory.GetFiles(Path.Combine(game, folder), "*.cs", SearchOption.AllDirectories))
            .Where(static file =>
                !file.Contains($"{Path.DirectorySeparatorChar}Menu{Path.DirectorySeparatorChar}")
                && !Path.GetFileName(file).StartsWith("GeneralRoot", StringComparison.Ordinal)
            );
        Assert.Empty(files.Where(file => naming.IsMatch(File.ReadAllText(file))).Select(Path.GetFileName));

        // Features add their ways to SceneRoot as extension methods, which a shared folder can only call with a using.
        var inShell = new Regex(@"\bnamespace Vortan\.Game\.Shell\b");
        Assert.Empty(
            Directory
                .GetFiles(game, "*.cs", SearchOption.AllDirectories)
                .Where(static file => !file.Contains($"{Path.DirectorySeparatorChar}Shell{Path.DirectorySeparatorChar}"))
                .Where(file => inShell.IsMatch(File.ReadAllText(file)))
                .Select(Path.GetFileName)
        );
    }

    // Player, Saved, Things, Master and Server come from Vortan.Data.Here and Vortan.Net.ServerDoor.
    [Fact]
    public void PagesShareOneNameForWhatTheyAsk()
    {
        var longForm = new Regex(
            @"\b(UserDataRoot\s*\.Instance\s*\.(UserData|localSaveData|ItemParameter)|DataBaseRoot\s*\.Original|ClientRequest\s*\.Instance)\b"
        );
        var files = Directory.GetFiles(Path.Combine(Source, "Game"), "*.cs", SearchOption.AllDirectories);
        Assert.Empty(files.Where(file => longForm.IsMatch(File.ReadAllText(file))).Select(Path.GetFileName));
    }

    // A misspelt name or a set-up of another screen would only fail in front of a player.
    [Fact]
    public void CodeOpensScreensByTheirType()
    {
        var byText = new Regex(@"\.(OpenScene|ChangeScene|Go|Visit|WhyShut|IsShut|ForceBack)\(\s*""");
        var files = Directory.GetFiles(Path.Combine(Source, "Game"), "*.cs", SearchOption.AllDirectories);
        Assert.Empty(
            files
                .Where(static file => !file.Contains($"{Path.DirectorySeparatorChar}Shell{Path.DirectorySeparatorChar}"))
                .Where(file => byText.IsMatch(File.ReadAllText(file)))
                .Select(Path.GetFileName)
        );
    }

    // These files name screens in every text with a capital, others where they ask which screen it is. A misspelt one would never be met.
    [Fact]
    public void ScreensNamedByTextExist()
    {
        string[] pages =
        [
            "Home/Home.View.cs",
            "Shell/Menu/Footer.View.cs",
            "Shell/Menu/FooterSubView.View.cs",
            "Items/ItemIcons.cs",
            "Menus/OtherMenuScene.cs",
            "Battle/Start/OnlineBattle.cs",
        ];
        const string Name = "\"([A-Z][A-Za-z]+)(_[0-9]+)?\"";
        var asked = new Regex($@"SceneTag\s*(?:==|!=|is(?:\s+not)?)\s*\(?\s*{Name}(?:\s+or\s+{Name})*");
        var named = pages
            .SelectMany(static page => Regex.Matches(File.ReadAllText(Path.Combine(Source, "Game", page)), Name))
            .Concat(
                Directory
                    .GetFiles(Path.Combine(Source, "Game"), "*.cs", SearchOption.AllDirectories)
                    .SelectMany(file => asked.Matches(File.ReadAllText(file)))
                    .SelectMany(static question => Regex.Matches(question.Value, Name))
            )
            .Select(static name => name.Groups[1].Value)
            // An action, which leads to a page of crews.
            .Except(["Guild"])
            .ToArray();
        Assert.True(named.Length > 60);
        Assert.Empty(named.Except(Screens.Of(typeof(GameStart).Assembly).Names));
    }

    // A text has a name in the text files. A wrong number would only be seen by a player.
    [Fact]
    public void CodeNamesTextsInsteadOfNumberingThem()
    {
        var byNumber = new Regex(@"Kind\.[A-Z_]+,\s*(?:\d+\s*[,)]|[^;,]*\? \d+ : \d+\s*[,)])");
        Assert.Empty(
            Directory
                .GetFiles(Path.Combine(Source, "Game"), "*.cs", SearchOption.AllDirectories)
                .Where(file => File.ReadAllText(file) is var code && (byNumber.IsMatch(code) || ByConstant(code)))
                .Select(Path.GetFileName)
        );

        static bool ByConstant(string code) =>
            Regex
                .Matches(code, @"Kind\.[A-Z_]+,\s*(\w+)\s*[,)]")
                .Any(use => Regex.IsMatch(code, $@"\bconst int [^;]*\b{use.Groups[1].Value} = \d"));
    }

    // An engineer copies what a guide shows. Methods and texts that it names exist.
    [Fact]
    public void GuidesCallWhatExists()
    {
        HashSet<string> known = [];
        foreach (var file in Files("*.cs"))
            known.UnionWith(
                Regex.Matches(Regex.Replace(File.ReadAllText(file), @"//.*", ""), @"\b[A-Za-z_]\w*").Select(static word => word.Value)
            );
        foreach (var file in Files("*.txt"))
            known.UnionWith(
                Regex
                    .Matches(File.ReadAllText(file), @"^(?:\d+ )?([A-Z]\w+)\t", RegexOptions.Multiline)
                    .Select(static name => $"Texts.{name.Groups[1]}")
            );

        var code = new Regex(@"```csharp(.*?)```|`([^`\n]+)`", RegexOptions.Singleline);
        var call = new Regex(@"\b(\w+)(?=\(|<\w+>\()|\b(Texts\.)\w+\.(\w+)");
        Assert.Empty(
            from file in Files("*.md")
            from Match part in code.Matches(File.ReadAllText(file))
            from Match use in call.Matches(Regex.Replace(part.Value, @"//.*", ""))
            let name = string.Concat(use.Groups.Values.Skip(1))
            where !known.Contains(name)
            select $"{Path.GetFileName(Path.GetDirectoryName(file))}: {name}"
        );

        static IEnumerable<string> Files(string pattern) =>
            Directory
                .GetFiles(Source, pattern, SearchOption.AllDirectories)
                .Where(static file => !file.Contains($"{Path.DirectorySeparatorChar}obj{Path.DirectorySeparatorChar}"));
    }
}
