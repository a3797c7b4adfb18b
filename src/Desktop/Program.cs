using System.Runtime.InteropServices;
using Vortan.Desktop;
using Vortan.Engine.Desktop;
using Vortan.Engine.Drawing;
using Vortan.Game.StartUp;

try
{
    var options = Options.Parse(args);
    if (options.IsHelp)
    {
        Console.WriteLine(Options.Help);
        return 0;
    }
    Window? window = null;
    // Ctrl+C, or the end of the terminal or the session: everything is saved, as when the window is closed. Terminals and sessions send
    // several signals, so only a second Ctrl+C ends the game at once. Registered before the host, because that saves when it is disposed.
    var interrupts = 0;
    void Close(PosixSignalContext signal)
    {
        signal.Cancel = window is { IsTelling: false } && (signal.Signal != PosixSignal.SIGINT || interrupts++ == 0);
        window?.Close();
    }
    using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Close);
    using var ended = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Close);
    using var left = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Close);
    // Two windows would overwrite each other's copy of the player. Claimed before the host, because that saves when it is disposed.
    using var only = Claim(options.DataFolder, out var failure);
    using var host = new GameHost(options);
    window = host.Window;
    if (failure != null)
    {
        host.Window.Tell(WorldMaking.FailureOf(host.World, failure));
        return 1;
    }
    host.Start(options);
    if (host.Window.HasDisplay)
    {
        host.Run();
        return 0;
    }

    Console.WriteLine($"There is no display here: the game runs unseen, and {options.Picture} shows its window.");
    var shown = DateTime.MinValue;
    host.Run(() =>
    {
        if ((DateTime.Now - shown).TotalSeconds > 1)
        {
            SavePicture(host.TakePicture(), options.Picture);
            shown = DateTime.Now;
        }
        return false;
    });
    return 0;
}
catch (Exception error) when (error is FormatException or WindowException)
{
    Console.Error.WriteLine(error.Message);
    return 1;
}

static FileStream? Claim(string folder, out string? failure)
{
    failure = null;
    // Another program holds the file: EAGAIN on Linux and on a Mac, ERROR_SHARING_VIOLATION on Windows.
    const int held = 11,
        heldOnMac = 35,
        heldOnWindows = unchecked((int)0x80070020);
    try
    {
        Directory.CreateDirectory(folder);
        return new FileStream(Path.Combine(folder, "window"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
    }
    catch (IOException error) when (error.HResult is held or heldOnMac or heldOnWindows)
    {
        throw new WindowException("This player's game is open in another window. --profile NAME begins beside it with another one.");
    }
    catch (Exception error) when (error is IOException or UnauthorizedAccessException)
    {
        failure = error.Message;
        return null;
    }
}

static void SavePicture(Texture picture, string file)
{
    try
    {
        picture.SavePng(file);
    }
    catch (Exception error) when (error is IOException or UnauthorizedAccessException)
    {
        throw new WindowException($"{error.Message} --picture FILE keeps the picture elsewhere.");
    }
}
