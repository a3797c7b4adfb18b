/*
 * Starts the test assembly again as a child process, kills it after a random time and starts it
 * anew on the same folder. The child writes lines to its output: one with BusyPlayer.Has tells
 * what the player has, one with BusyPlayer.Begins announces an act. The last whole report before a
 * kill must equal the first one after the next start, unless an act was announced in between.
 */
using System.Diagnostics;
using System.Globalization;

namespace Vortan.Tests;

/// <summary>A whole program that is killed while its player draws, grows, wins and rests.</summary>
public sealed class KillTests : IDisposable
{
    private const int Kills = 2,
        LongestPlay = 1500;

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("killed");

    private readonly List<Process> started = [];

    public void Dispose()
    {
        foreach (var program in started)
        {
            program.Kill();
            program.WaitForExit();
            program.Dispose();
        }
        folder.Delete(recursive: true);
    }

    [Fact]
    public async Task WhatThePlayerWasToldStandsAtTheNextStart()
    {
        var (random, told, isAsking) = (new Random(3), "", false);
        for (var start = 0; start <= Kills; start++)
        {
            var program = Start();
            // Errors are read alongside the output, because a child that fills an unread pipe
            // would block. They become the message if no report came.
            var (isHome, errors) = (false, program.StandardError.ReadToEndAsync());
            while (await program.StandardOutput.ReadLineAsync() is { } line)
            {
                isAsking |= line.StartsWith(BusyPlayer.Begins, StringComparison.Ordinal);
                // The last line may be cut off.
                if (!line.StartsWith(BusyPlayer.Has, StringComparison.Ordinal) || !line.EndsWith(BusyPlayer.End, StringComparison.Ordinal))
                    continue;
                if (!isHome)
                {
                    _ = Task.Delay(random.Next(LongestPlay)).ContinueWith(_ => program.Kill());
                    // What was under way may have happened or not.
                    if (start > 0 && !isAsking)
                        Assert.Equal(told, line);
                }
                (isHome, told, isAsking) = (true, line, false);
            }
            await program.WaitForExitAsync();
            Assert.True(isHome, await errors);
        }
    }

    private Process Start()
    {
        // The invariant culture keeps the number readable whatever language the machine has.
        var ahead = new TurnedClock().Ahead.TotalSeconds.ToString(CultureInfo.InvariantCulture);
        var start = new ProcessStartInfo(
            Environment.ProcessPath!,
            [typeof(KillTests).Assembly.Location, BusyPlayer.Play, folder.FullName, ahead]
        )
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        // Only the dotnet host needs the assembly's path before the program's own arguments.
        if (Path.GetFileNameWithoutExtension(Environment.ProcessPath) != "dotnet")
            start.ArgumentList.RemoveAt(0);
        var program = Process.Start(start)!;
        started.Add(program);
        return program;
    }
}
