using System;
using System.Globalization;
using System.IO;

namespace Nerrin;

/// <summary>What the command line asks for.</summary>
sealed record Options
{
    public const string Help = """
        Nerrin [options]
          --profile NAME        keeps this player's settings and login apart (default: "default")
          --server HOST[:PORT]  plays on that server instead of starting one here
          --port PORT           of the server started here (default: 9933)
          --world FOLDER        packed game data (default: beside the program)
          --size WIDTHxHEIGHT   of the window (default: 1280x720)
          --play FILE           plays the steps in the file, then quits
          --shots FOLDER        where pictures taken by steps go (default: here)
          --verbose             also logs what is of interest to developers
          --help                shows this
        """;

    public string Profile { get; private set; } = "default";
    public (string Host, int Port)? Server { get; private set; }
    public int Port { get; private set; } = 9933;
    public string World { get; private set; } = Path.Combine(AppContext.BaseDirectory, "world");
    public (int Width, int Height) Size { get; private set; } = (1280, 720);
    public string? Play { get; private set; }
    public string Shots { get; private set; } = ".";
    public bool Verbose { get; private set; }
    public bool WantsHelp { get; private set; }

    /// <summary>Everything that lasts: one folder per profile, and the server's own.</summary>
    public static string Home => Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "nerrin");

    public string ProfileFolder => Path.Combine(Home, "profiles", Profile);

    /// <exception cref="FormatException">Says which argument is wrong.</exception>
    public static Options Read(string[] args)
    {
        var options = new Options();
        for (var i = 0; i < args.Length; i++)
        {
            var name = args[i];
            switch (name)
            {
                case "--help" or "-h": options.WantsHelp = true; break;
                case "--verbose": options.Verbose = true; break;
                case "--profile": options.Profile = ProfileName(Value()); break;
                case "--server": options.Server = Address(Value()); break;
                case "--port": options.Port = Number(Value()) is > 0 and < 65536 and var port ? port : throw new FormatException("--port wants a number from 1 to 65535"); break;
                case "--world": options.World = Path.GetFullPath(Value()); break;
                case "--size": options.Size = Value().Split('x') is [var w, var h] ? (Number(w), Number(h)) : throw new FormatException("--size wants a size such as 1280x720"); break;
                case "--play": options.Play = File.Exists(Value()) ? Path.GetFullPath(args[i]) : throw new FormatException($"there is no file '{args[i]}'"); break;
                case "--shots": options.Shots = Path.GetFullPath(Value()); break;
                default: throw new FormatException($"unknown option '{name}'; --help shows all");
            }

            string Value() => ++i < args.Length ? args[i] : throw new FormatException($"{name} wants a value");
            int Number(string text) => int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var n) ? n : throw new FormatException($"{name}: '{text}' is no number");
            (string, int) Address(string text) => text.LastIndexOf(':') is > 0 and var colon ? (text[..colon], Number(text[(colon + 1)..])) : (text, 9933);
            string ProfileName(string text) =>
                text != "" && text.IndexOfAny(Path.GetInvalidFileNameChars()) < 0 && text.Trim('.') != "" ? text : throw new FormatException($"'{text}' can't name a profile");
        }
        return options;
    }
}
