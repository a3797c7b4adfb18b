using Vortan.Tests;
using Xunit.Runner.InProc.SystemConsole;

if (args is not [BusyPlayer.Play, var folder, var clock])
    return await ConsoleRunner.Run(args);

BusyPlayer.Run(folder, TimeSpan.FromSeconds(double.Parse(clock, System.Globalization.CultureInfo.InvariantCulture)));
return 0;
