/*
 * Builds the game's screens, apart from those not meant for players, together with the general
 * bars, and fails on each text that holds a fixed word instead of one from the language tables.
 */
using System.Text.RegularExpressions;
using Vortan.Engine.Text;
using Vortan.Game;
using Vortan.Game.Shell;

namespace Vortan.Tests;

public sealed partial class WordTests
{
    /// <summary>Without tables each of their texts reads as its own number, so that any other word stands out.</summary>
    [Fact]
    public void ScreensTakeTheirWordsFromTheTables()
    {
        string[] notForPlayers =
        [
            "AssetLoadProfile",
            "AudioMovieKitTest",
            "CameraTest",
            "DebugCharacterSelectViewer",
            "DebugCharacterSettingViewer",
            "DebugEquipmentViewer",
            "DebugMenu",
            "DebugSelect",
            "DebugShareTest",
            "DebugTop",
            "GachaProductionKelvo",
            "ImageChangeTest",
            "LogViewer",
            "MatchTest",
            "PurchaseTest",
            "ScreenCapture",
            "StoryDemoTest",
            "TakeoverTest",
            "WebViewTest",
            "WidgetGallery",
        ];
        using var stage = new Stage();
        var screens = Screens.Of(typeof(GameStart).Assembly);
        // Evaluated lazily: the screens are built only while the assertion runs, so the stage has
        // to live until then.
        var trees = screens
            .Tags.Except(notForPlayers)
            .Select(tag => (tag, screens.Build(tag, stage.Ui)))
            .Append(("bars", GeneralRoot.Build(stage.Ui).Owner));
        // Hidden texts count too. The tag before the first colon only names the screen and is cut
        // off. "COM:52" leaves nothing behind, whereas "Close" stays and is reported.
        var constants = trees.SelectMany(tree =>
            tree.Item2.AllInChildren<Text>(inactive: true)
                .Select(text => $"{tree.Item1}: {text.Content}")
                .Where(line => Word().IsMatch(FromTable().Replace(line[(line.IndexOf(':') + 1)..], "")))
        );
        Assert.Equal([], constants.Distinct());
    }

    [GeneratedRegex(@"[A-Z][A-Za-z_]+:\d+")]
    private static partial Regex FromTable();

    /// <summary>
    /// Three Latin letters in a row make a word, so short marks such as "Lv" pass.
    /// </summary>
    [GeneratedRegex("[A-Za-z]{3}")]
    private static partial Regex Word();
}
