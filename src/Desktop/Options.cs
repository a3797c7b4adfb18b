/*
 * Turns the command line into one immutable record and derives from it the folder that holds a
 * profile's files. Parse starts from the defaults and replaces the record with a changed copy for
 * each option, while Name and the range checks reject bad values with a FormatException, whose
 * message Program prints. DataFolder then combines the profile with Connect or With, so that each
 * pairing of player and servers keeps its own files.
 */
using System.Globalization;
using Vortan.Backend;

namespace Vortan.Desktop;

/// <summary>What the command line asks for.</summary>
public sealed record Options
{
    public const string Help = """
        ./play [options]
          --profile NAME      another player beside the first one
          --with NAME         play in the world of another profile that is open now, to meet its player
          --start new|ready   how a profile begins: from the prologue, or with a collection and everything open
          --connect LINE      play on servers that run by themselves; LINE is what they print
          --open TAG          begin in this screen, as a player for whom everything is open
          --ahead HOURS       the local servers' clock runs ahead, to see tomorrow today
          --venue             a kiosk for an event; ORIVANE_STAFF_PASSWORD holds the staff's pass word
          --size WxH          window size; without it, the window opens as it was left
          --picture FILE      where a picture of the window is kept when there is no display
        """;

    public string Profile { get; init; } = "player";
    /// <summary>
    /// LocalWorld parses this as a StartProfile by name, ignoring case, so each value accepted here
    /// must also be a member of that enum.
    /// </summary>
    public string Start { get; init; } = "new";
    public ServerAddresses? Connect { get; init; }
    /// <summary>
    /// DataFolder looks at this only when Connect is null. Profile bob with anna gets the folder
    /// "bob with anna", which no plain profile can share, because Name refuses spaces.
    /// </summary>
    public string? With { get; init; }
    public string? Open { get; init; }
    public (int Width, int Height)? Size { get; init; }
    public string Picture { get; init; } = "orivane.png";
    public bool IsVenue { get; init; }

    /// <summary>Not an option of the command line, which other users of the machine can read.</summary>
    public static string StaffPassword => Environment.GetEnvironmentVariable("ORIVANE_STAFF_PASSWORD") ?? "";
    /// <summary>
    /// Parse does not stop at --help: a wrong option after it still throws, and Program then prints
    /// that error in place of the help.
    /// </summary>
    public bool IsHelp { get; init; }

    /// <summary>The clock of the local servers; tours turn it to see another day.</summary>
    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>This profile's files. An account belongs to its servers, so other servers have another folder, wherever they are now.</summary>
    public string DataFolder =>
        Path.Combine(
            Home,
            Connect != null ? $"{Profile} at {Connect.Mark}"
                : With != null ? $"{Profile} with {With}"
                : Profile
        );

    /// <summary>Where the servers of a profile keep what they know.</summary>
    public static string ServersOf(string profile) => Path.Combine(Home, profile, "servers");

    /// <summary>
    /// DoNotVerify gives the path even when the folder does not exist yet. Without it the result
    /// would be empty then, and the files would land relative to the working directory.
    /// </summary>
    private static string Home { get; } =
        Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
            "Orivane"
        );

    /// <summary>
    /// Options apply from left to right and a later one wins: "--open X --start new" ends with new,
    /// the other order with ready. --open and --venue change the profile only while it still has
    /// its default name, so "--profile bob --venue" stays with bob.
    /// </summary>
    public static Options Parse(string[] args)
    {
        var options = new Options();
        for (var i = 0; i < args.Length; i++)
        {
            // Moves i on to the value, so the loop does not take it for an option. After the step,
            // args[i - 1] is the option itself, which the message names.
            string Next() => ++i < args.Length ? args[i] : throw new FormatException($"{args[i - 1]} needs a value.");
            options = args[i] switch
            {
                "--help" or "-h" => options with { IsHelp = true },
                "--profile" => options with { Profile = Name(Next()) },
                "--start" => options with
                {
                    Start = Next() is "new" or "ready" ? args[i] : throw new FormatException("--start takes new or ready."),
                },
                "--with" => options with { With = Name(Next()) },
                "--connect" => options with { Connect = ServerAddresses.Parse(Next()) },
                "--open" => options with
                {
                    Open = Next(),
                    Start = "ready",
                    Profile = options.Profile == new Options().Profile ? "ready" : options.Profile,
                },
                "--venue" => options with
                {
                    IsVenue = true,
                    Open = "ConventionTop",
                    Start = "ready",
                    Profile = options.Profile == new Options().Profile ? "venue" : options.Profile,
                },
                "--ahead" => options with
                {
                    Clock =
                        double.TryParse(Next(), CultureInfo.InvariantCulture, out var hours) && Math.Abs(hours) <= MostAhead
                            ? new AheadClock(TimeSpan.FromHours(hours))
                            : throw new FormatException("--ahead takes hours, for example 24."),
                },
                "--size" => options with
                {
                    Size =
                        Next().Split('x') is [var w, var h] && int.TryParse(w, out var width) && int.TryParse(h, out var height)
                            ? (width, height)
                            : throw new FormatException("--size takes a width and a height, for example 540x960."),
                },
                "--picture" => options with { Picture = Next() },
                var unknown => throw new FormatException($"There is no option {unknown}. --help lists them."),
            };
        }
        return options;
    }

    /// <summary>A year.</summary>
    private const double MostAhead = 366 * 24;

    /// <summary>
    /// Shifts the wall clock only. Timers and timestamps come from the base class and run at their
    /// usual pace. The shift may be negative: --ahead -24 shows yesterday.
    /// </summary>
    private sealed class AheadClock(TimeSpan ahead) : TimeProvider
    {
        public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + ahead;
    }

    // A profile is a folder's name: nothing that leads elsewhere.
    private static string Name(string text) =>
        text.Length is > 0 and <= 40 && text.All(c => char.IsLetterOrDigit(c) || c is '-' or '_')
            ? text
            : throw new FormatException("A profile's name has letters, digits, - and _ only.");
}
