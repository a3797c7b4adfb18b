/*
 * Tests that codes can be drawn, read back from good and bad pictures, and followed to the episode
 * they name. The first test runs a whole game with servers in a temporary folder and shows a text
 * to the scanning page. The others need no game: they hand textures to QRCodeManager and compare
 * the text, or NoCode where nothing can be read.
 */
using System.Collections;
using Vortan.Engine.Drawing;
using Vortan.Game.Friends;
using Vortan.Game.Shell;
using Vortan.Game.Stories;

namespace Vortan.Tests;

public sealed class CodeTests
{
    /// <summary>Pasted with the words around it. Back from there, the player finds the other episodes of the postcard.</summary>
    [Fact]
    public async Task APostcardOpensItsEpisode()
    {
        var folder = Directory.CreateTempSubdirectory("postcard");
        // The game is disposed before the servers, and both before the folder is deleted, as they
        // work with files in it.
        await using (var servers = RunningGame.Open(folder.FullName))
        using (var game = new RunningGame(servers, Path.Combine(folder.FullName, "player"), "QRCodeScanTop"))
        {
            game.Reach("QRCodeScanTop");
            const int Group = 107,
                Stage = 50010701;
            ((QRCodeScanTop)SceneRoot.Instance.activeScene!).codeCamera.Show(
                $"Look at this: {QRCodeAnalyzer.CreateQRCodeStr(QRCodeAnalyzer.ContentTypeID.QRCodeStory, $"{Group}", $"{Stage}")}\n"
            );
            game.Reach("StoryDetail");
            game.Press<StoryDetail>(static page => page.backButton);
            game.Reach("QRCodeStoryList");

            // Its time runs out while the player looks: the way back stays.
            var list = (QRCodeStoryList)SceneRoot.Instance.activeScene!;
            list.Setting(101);
            list.LanguageChanged();
            Assert.True(list.backButton.Owner.ActiveInHierarchy);
        }
        folder.Delete(recursive: true);
    }

    /// <summary>Photos of screens are turned, grey and have something over the middle.</summary>
    [Fact]
    public void APictureOfACodeSaysWhatWasWritten()
    {
        const string Text = "4,abcdefgh,wmsykkwrmbtph";
        var drawn = QRCodeManager.Create(Text, 9);
        Assert.Equal(Text, QRCodeManager.Read(drawn));
        Assert.Equal(Text, QRCodeManager.Read(CodeView.Card(new SharedCode(Text, ""))));

        // The photo is larger than the code by 60 pixels of wall on each side.
        var (size, photo) = (drawn.Width + 120, new Texture("photo", drawn.Width + 120, drawn.Width + 120));
        for (var at = 0; at < size * size; at++)
        {
            // A quarter turn, on a lilac wall.
            var (x, y) = (at / size - 60, size - 61 - at % size);
            // Rows of the photo run along x of the code, and columns run backwards along its y:
            // column 60 is the code's last row, column size - 61 its row 0.
            var isInside = x >= 0 && y >= 0 && x < drawn.Width && y < drawn.Width;
            // A square around the middle, 16% of the width on each side, is painted over. The
            // reader has to make up for the modules lost there.
            var isSign = Math.Abs(x - drawn.Width / 2) < drawn.Width * .08f && Math.Abs(y - drawn.Width / 2) < drawn.Width * .08f;
            // Black becomes 40 and white 40 + 180 = 220, so the contrast is weaker than drawn. The
            // wall's 150 lies between the two.
            var light =
                !isInside ? 150
                : isSign ? 200
                : 40 + drawn.Pixels[(y * drawn.Width + x) * 4] * 180 / 255;
            photo.Pixels.AsSpan(at * 4, 3).Fill((byte)light);
            photo.Pixels[at * 4 + 3] = 255;
        }
        Assert.Equal(Text, QRCodeManager.Read(photo));
        // A picture without a code and no picture at all give the same answer, and neither throws.
        Assert.Equal(QRCodeManager.NoCode, QRCodeManager.Read(new Texture("wall", 64, 64)));
        Assert.Equal(QRCodeManager.NoCode, QRCodeManager.Read(null));
    }

    /// <summary>A code in an alphabet that doesn't exist: 33 rows of 33 modules, the lowest bit first.</summary>
    [Fact]
    public void ACodeWithNonsenseInsideIsNone()
    {
        const int Modules = 33,
            Scale = 4,
            Size = Modules * Scale;
        var bits = new BitArray(
            Convert.FromBase64String(
                "AAAAAAAAAAAAAAAAAAAAAAB/gP0BgooIAnTt1AXoeq0L0LVXFyColSDAX1V/AAC3AADkYfsAaupUAnxlvQAIVUkLQH1mEABBDwTAczsoAIAiNgBv8L8BAOZiAPyVVgQIao0M0KX2GaAL7CZAV4NJgCBk2AB/3lUBAAAAAAAAAAAAAAAAAAAAAAA="
            )
        );
        var picture = new Texture("nonsense", Size, Size);
        // This also makes the picture opaque. Dark modules clear just the three colour bytes, so
        // their alpha stays 255.
        picture.Pixels.AsSpan().Fill(byte.MaxValue);
        // Each module is a square of 4 by 4 pixels. Pixel 530 is in row 4 and column 2, so it
        // belongs to module row 1, column 0, which is bit 33.
        for (var at = 0; at < Size * Size; at++)
            if (bits[at / Size / Scale * Modules + at % Size / Scale])
                picture.Pixels.AsSpan(at * 4, 3).Clear();
        Assert.Equal(QRCodeManager.NoCode, QRCodeManager.Read(picture));
    }
}
