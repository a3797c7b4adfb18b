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
