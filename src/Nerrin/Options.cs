using System;
using System.Collections.Generic;
using System.Globalization;
using System.IO;
using System.Text.RegularExpressions;
using Mox;

namespace Nerrin;

/// <summary>What the command line asks for.</summary>
sealed record Options
{
    public const string Help = """
        Nerrin [options]
          --profile NAME        keeps settings and login apart from those of other profiles (default: "default")
          --server HOST[:PORT]  joins that server instead of starting one here
          --port PORT           port of the server started here (default: 9933)
          --announce TEXT       message that this server shows to everyone who logs in
          --download ADDRESS    where this server sends players whose game is too old
          --break SECONDS       this server counts down to maintenance, then disconnects everyone once
          --world FOLDER        packed game data (default: beside the program)
          --size WIDTHxHEIGHT   size of the window (default: 1280x720)
          --play FILE           plays the steps in the file, then quits
          --leader PIPE         used by a play that starts a second window: connects it to the first one's clock
          --shots FOLDER        where a play saves its pictures (default: here)
          --developer           makes this profile a developer's for good: comma opens the GM panel, and
                                the console says what took each key press, or why nothing did
          --quick RAID[:ID]     goes straight into that raid, as the player with that ID (default: this
                                profile's own player, or else a new one)
          --verbose             also logs details for developers
          --help                shows this
        """;

    const int MostSeconds = 86400;

    public string Profile { get; private set; } = "default";
    public (string Host, int Port)? Server { get; private set; }
    public int Port { get; private set; } = MoxMain.DefaultPort;
    public string Announcement { get; private set; } = "";
    public string Download { get; private set; } = "";
    public TimeSpan? BreakAfter { get; private set; }
    public string World { get; private set; } = WorldBesideProgram;
    public (int Width, int Height) Size { get; private set; } = (1280, 720);
    public string? Play { get; private set; }
    public string? Leader { get; private set; }
    public string Shots { get; private set; } = ".";
    public bool IsDeveloper { get; private set; }
    /// <summary>The raid to start in and the player; 0 stands for the profile's own player.</summary>
    public (uint Raid, int User)? Quick { get; private set; }
    public bool Verbose { get; private set; }
    public bool WantsHelp { get; private set; }

    /// <summary>The folder for everything that is kept between runs: one folder for each profile, and one for the server.</summary>
    public static string Home => Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "nerrin");

    public static string WorldBesideProgram => Path.Combine(AppContext.BaseDirectory, "world");

    public string ProfileFolder => Path.Combine(Home, "profiles", Profile);

    /// <exception cref="FormatException">Says which argument is wrong.</exception>
    public static Options Read(string[] args)
    {
        var options = new Options();
        for (var rest = new Queue<string>(args); rest.TryDequeue(out var name);)
        {
            switch (name)
            {
                case "--help" or "-h": options.WantsHelp = true; break;
                case "--verbose": options.Verbose = true; break;
                case "--developer": options.IsDeveloper = true; break;
                case "--quick": options.Quick = QuickStart(Value()); break;
                case "--profile": options.Profile = ProfileName(Value()); break;
                case "--server": options.Server = Address(Value()); break;
                case "--port": options.Port = PortNumber(Value()); break;
                case "--announce": options.Announcement = Value(); break;
                case "--download": options.Download = Value(); break;
                case "--break": options.BreakAfter = Seconds(Value()); break;
                case "--world": options.World = Path.GetFullPath(Value()); break;
                case "--size": options.Size = WindowSize(Value()); break;
                case "--play": options.Play = ExistingFile(Value()); break;
                case "--leader": options.Leader = Value(); break;
                case "--shots": options.Shots = Path.GetFullPath(Value()); break;
                // macOS may add the number that it has given to the program.
                case var _ when Regex.IsMatch(name, "^-psn_[0-9]+_[0-9]+$"): break;
                default: throw new FormatException($"unknown option '{name}'; --help lists them all");
            }

            string Value() => rest.TryDequeue(out var value) && value != "" ? value : throw new FormatException($"{name} needs a value");
        }
        return options;
    }

    /// <summary>The profile's name is also its folder's, so it must not lead outside the folder that contains all profiles.</summary>
    static string ProfileName(string text) => text.IndexOfAny(Path.GetInvalidFileNameChars()) < 0 && text.Trim('.') != ""
        ? text
        : throw new FormatException($"'{text}' can't be the name of a profile");

    static (string Host, int Port) Address(string text) =>
        text.LastIndexOf(':') is > 0 and var colon ? (text[..colon], PortNumber(text[(colon + 1)..])) : (text, MoxMain.DefaultPort);

    static (uint Raid, int User) QuickStart(string text) =>
        text.Split(':', 2) is var parts && Positive(parts[0]) is { } raid && (parts.Length == 1 ? 0 : Positive(parts[1])) is { } user
        ? ((uint)raid, user)
        : throw new FormatException("--quick needs the ID of a raid, such as 23000104");

    static TimeSpan Seconds(string text) => Positive(text) is <= MostSeconds and int seconds
        ? TimeSpan.FromSeconds(seconds)
        : throw new FormatException($"--break needs a number of seconds, {MostSeconds} at most");

    static int PortNumber(string text) =>
        Positive(text) is <= ushort.MaxValue and int port ? port : throw new FormatException($"'{text}' isn't a port: ports go from 1 to 65535");

    static (int Width, int Height) WindowSize(string text) =>
        text.Split('x') is [var across, var down] && Positive(across) is { } width && Positive(down) is { } height
            ? (width, height)
            : throw new FormatException("--size needs a size such as 1280x720");

    static string ExistingFile(string path) =>
        File.Exists(path) ? Path.GetFullPath(path) : throw new FormatException($"there is no file '{path}'");

    static int? Positive(string text) => int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var n) && n > 0 ? n : null;
}
