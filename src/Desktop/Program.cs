using Vortan.Desktop;
using Vortan.Engine.Desktop;
using Vortan.Engine.Drawing;

try
{
    var options = Options.Parse(args);
    if (options.IsHelp)
    {
        Console.WriteLine(Options.Help);
        return 0;
    }
    using var host = new GameHost(options);
    Directory.CreateDirectory(options.DataFolder);
    // Two windows would overwrite each other's copy of the player.
    using var only = Claim(Path.Combine(options.DataFolder, "window"));
    host.Start(options);
    if (host.Window.HasDisplay)
    {
        host.Run();
        return 0;
    }

    Console.WriteLine($"There is no display here: the game runs unseen, and {options.Picture} shows its window.");
    var shown = DateTime.MinValue;
    using var stop = new CancellationTokenSource();
    Console.CancelKeyPress += (_, e) =>
    {
        e.Cancel = true;
        stop.Cancel();
    };
    host.Run(() =>
    {
        if ((DateTime.Now - shown).TotalSeconds > 1)
        {
            host.TakePicture().SavePng(options.Picture);
            shown = DateTime.Now;
        }
        return stop.IsCancellationRequested;
    });
    return 0;
}
catch (Exception error) when (error is FormatException or WindowException)
{
    Console.Error.WriteLine(error.Message);
    return 1;
}

static FileStream Claim(string file)
{
    try
    {
        return new FileStream(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
    }
    catch (IOException)
    {
        throw new WindowException("This player's game is open in another window. --profile NAME begins beside it with another one.");
    }
}
