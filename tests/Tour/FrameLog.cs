using System.Diagnostics;
using Vortan.Desktop;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle;
using Vortan.Game.Draws;
using Vortan.Game.Scenario;
using Vortan.Game.Shell;

namespace Vortan.Tour;

/// <summary>
/// Keeps every frame of a stop, and names those that are unlike the frames before and after them: something flashed up there, or was gone
/// for a moment.
/// </summary>
internal sealed class FrameLog(GameHost host, string folder)
{
    /// <summary>Frames are compared by squares, so many in a row.</summary>
    private const int Columns = 54;

    /// <summary>How far a square's colour must change to be noticed, of 255.</summary>
    private const int Noticed = 24;

    /// <summary>In frames. A view that ends sooner, or a part of the picture that changes and is back sooner, is reported.</summary>
    private const int ShortestView = 12,
        LongestBlink = 30;

    /// <summary>Shares of the picture that have to change to be reported: as another view, and as a part that changes for a moment.</summary>
    private const float Cut = .25f,
        Blink = .003f;

    private static readonly (int Width, int Height) sheetSize = (2160, 1920);

    private readonly List<byte[]> frames = [];

    /// <summary>Frames of fights, draws and stories, which always move, and change their view on purpose.</summary>
    private readonly HashSet<int> films = [];
    private string stop = "";
    private Texture? sheet;
    private long last;

    public void Begin(string name)
    {
        frames.Clear();
        films.Clear();
        stop = name;
    }

    /// <param name="isDrawn">Otherwise the frame is only drawn for this.</param>
    public void Add(bool isDrawn)
    {
        if (!isDrawn)
            host.Renderer.Render(host.World, host.Window.Picture, host.Window.Size);
        var picture = host.TakePicture();
        using (host.World.Enter())
            if (SceneRoot.IsExist && SceneRoot.Instance.activeScene is BattleScene or GachaProduction or StoryDemo)
                films.Add(frames.Count);
        Paste(picture);
        frames.Add(Shrink(picture));
        // Servers and other threads take as many frames as in the game.
        if (TimeSpan.FromSeconds(1 / 60.0) - Stopwatch.GetElapsedTime(last) is { Ticks: > 0 } rest)
            Thread.Sleep(rest);
        last = Stopwatch.GetTimestamp();
    }

    /// <summary>Prints what was found, and saves the last frames.</summary>
    public void End()
    {
        SaveSheet();
        Console.WriteLine($"{stop}: {frames.Count} frames{string.Concat(Faults().Select(static fault => $"\n  {fault}"))}");
    }

    /// <summary>All frames stand in rows, so that a frame's place tells its number.</summary>
    private void Paste(Texture picture)
    {
        var (columns, rows) = (Math.Max(1, sheetSize.Width / picture.Width), Math.Max(1, sheetSize.Height / picture.Height));
        var place = frames.Count % (columns * rows);
        if (place == 0)
            SaveSheet();
        sheet ??= new Texture($"{stop}.frames{frames.Count:00000}", columns * picture.Width, rows * picture.Height);
        var corner = place / columns * picture.Height * sheet.Width + place % columns * picture.Width;
        for (var row = 0; row < picture.Height; row++)
            picture.Pixels.AsSpan(row * picture.Width * 4, picture.Width * 4).CopyTo(sheet.Pixels.AsSpan((corner + row * sheet.Width) * 4));
    }

    private void SaveSheet()
    {
        sheet?.SavePng(Path.Combine(folder, $"{sheet.Name}.png"));
        sheet = null;
    }

    /// <summary>The mean colour of each square.</summary>
    private static byte[] Shrink(Texture picture)
    {
        var (pixels, side) = (picture.Pixels, picture.Width / Columns);
        var rows = picture.Height / side;
        var sums = new int[Columns * rows * 3];
        for (var y = 0; y < rows * side; y++)
        for (var x = 0; x < Columns * side; x++)
        for (var color = 0; color < 3; color++)
            sums[(y / side * Columns + x / side) * 3 + color] += pixels[(y * picture.Width + x) * 4 + color];
        return Array.ConvertAll(sums, sum => (byte)(sum / (side * side)));
    }

    private IEnumerable<string> Faults()
    {
        var before = 0;
        for (var frame = 1; frame < frames.Count; frame++)
        {
            var (squares, cut, blink, views) = (frames[frame].Length / 3, 0, 0, new int[ShortestView]);
            for (var square = 0; square < squares; square++)
            {
                var change = Change(frame - 1, frame, square);
                // What moves, comes to light or fades changes in several frames.
                bool IsCalm(int at) => Change(at - 1, at, square) <= change / 3;
                bool IsBack(int at) => at < frames.Count && Change(frame - 1, at, square) <= change / 3;
                if (change < Noticed || !IsCalm(frame - 1))
                    continue;
                var length = Enumerable.Range(1, ShortestView - 1).FirstOrDefault(length => !IsCalm(frame + length));
                if (IsCalm(frame + length + 1))
                    views[length]++;
                if (!IsCalm(frame + 1) && !IsBack(frame + 1))
                    continue;
                cut++;
                if (Enumerable.Range(frame + 1, LongestBlink).Any(IsBack))
                    blink++;
            }
            if (films.Contains(frame))
            {
                if (Array.FindIndex(views, 1, count => count > squares * Cut) is > 0 and var length)
                    yield return $"frame {frame}: another view for {length}";
            }
            else if (cut > squares * Cut)
                yield return $"frame {frame}: the picture changes at once";
            else if (blink > squares * Blink && blink > 3 * before)
                yield return $"frame {frame}: {(float)blink / squares:0.0%} of the picture changes for a moment";
            before = blink;
        }
    }

    /// <summary>How far apart a square's colours are in two frames.</summary>
    private int Change(int from, int to, int square)
    {
        if (from < 0 || to >= frames.Count)
            return 0;
        var most = 0;
        for (var i = square * 3; i < square * 3 + 3; i++)
            most = Math.Max(most, Math.Abs(frames[from][i] - frames[to][i]));
        return most;
    }
}
