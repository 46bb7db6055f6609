using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using System.Net.NetworkInformation;
using System.Runtime.InteropServices;

namespace Nerrin.Engine;

public enum Reachability { None, Carrier, Local }

/// <summary>
/// What the machine and its services offer besides a window. A desktop has few of them: those that are missing accept calls and do nothing. Another
/// system, or a test, installs its own before the game starts.
/// </summary>
public static partial class Platform
{
    public static IMachine Machine { get; set; } = new Desktop();
    public static INotifications Notifications { get; set; } = new NoNotifications();
    public static IFilms Films { get; set; } = new NoFilms();

    /// <summary>Makes the program write numbers in the same way on every machine, whatever its user's country. Call this first.</summary>
    public static void WriteNumbersAlike()
    {
        _ = Machine.Country; // The user's country is read from the culture, which the next line replaces.
        CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
    }

    /// <summary>The machine, and the language of its user.</summary>
    public interface IMachine
    {
        string Model { get; }
        string System { get; }
        /// <summary>Language and region, such as "en-US".</summary>
        string Language { get; }
        /// <summary>The country as two letters, or an empty text.</summary>
        string Country { get; }
        Reachability Network => NetworkInterface.GetIsNetworkAvailable() ? Reachability.Local : Reachability.None;

        /// <summary>Opens a file with the system's program for it.</summary>
        void Open(string file)
        {
            try { Process.Start(new ProcessStartInfo(file) { UseShellExecute = true })?.Dispose(); }
            catch (Win32Exception e) { Log.Warning($"'{file}' can't be opened: {e.Message}"); }
        }

        /// <summary>Shows a short message over the windows of other programs, if the system can.</summary>
        void Notify(string text) { }
    }

    /// <summary>Short messages that the system shows while the game is closed.</summary>
    public interface INotifications
    {
        /// <summary>Schedules a notification. It replaces a scheduled one with the same id.</summary>
        void Schedule(int id, int seconds, int group, string text, string sound);
        void Cancel(int id);
        void CancelAll();
        /// <summary>The notification that opened the game, until <see cref="ForgetOpened"/> is called; null for none.</summary>
        string? Opened { get; }
        void ForgetOpened();
    }

    /// <summary>Films over the whole screen.</summary>
    public interface IFilms
    {
        /// <summary>Prepares the film while something else is still being shown.</summary>
        IWait Load(string file);
        /// <summary>Starts the film, and returns its length in seconds, or 0 if no film is shown.</summary>
        float Play(string file, Action ended);
        void Stop();
    }

    sealed class Desktop : IMachine
    {
        public string Model => RuntimeInformation.OSArchitecture.ToString();
        public string System => RuntimeInformation.OSDescription;
        public string Language => Named(CultureInfo.CurrentUICulture);
        public void Notify(string text) => DesktopNotice.Show(text);
        public string Country { get; } = Named(CultureInfo.CurrentCulture).Split('-') is [_, .., var region] ? region : "";

        /// <summary>
        /// On Linux the published game does without the system's library of cultures, so the language comes from the environment: "es_MX.UTF-8" is es-MX.
        /// </summary>
        static string Named(CultureInfo culture) => culture.Name != "" ? culture.Name
            : (Environment.GetEnvironmentVariable("LC_ALL") is { Length: > 0 } all ? all : Environment.GetEnvironmentVariable("LANG") ?? "").Split('.')[0].Replace('_', '-');
    }

    sealed class NoNotifications : INotifications
    {
        public void Schedule(int id, int seconds, int group, string text, string sound) =>
            Log.Debug($"no notification in {seconds} s: {text}");
        public void Cancel(int id) { }
        public void CancelAll() { }
        public string? Opened => null;
        public void ForgetOpened() { }
    }

    sealed class NoFilms : IFilms
    {
        public IWait Load(string file) => new WaitSeconds(0);
        public float Play(string file, Action ended) => 0;
        public void Stop() { }
    }
}
