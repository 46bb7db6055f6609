/*
 * Offers steps that control the local server, wait for the connection, and prepare or check
 * account data. The waits poll through Until. Account checks share one path: Value reads the
 * account as text, and Compare sets it against the wanted text. "note account" must come before a
 * "wait account" that says "noted".
 */
using System;
using System.Collections.Generic;
using System.Globalization;
using System.IO;
using System.Numerics;
using System.Text.Json;
using System.Text.Json.Nodes;
using Nerrin.Driving;
using Nerrin.Engine;

namespace Nerrin.Play;

// Steps that change the local server or query it.
partial class Player
{
    /// <summary>
    /// Keyed by account path; noting a path again replaces its text.
    /// </summary>
    readonly Dictionary<string, string> notedValues = [];
    /// <summary>
    /// Starts true only if NERRIN_PLAIN is exactly "1"; "server plain" sets it together with the
    /// server's own flag.
    /// </summary>
    bool isPlain = Environment.GetEnvironmentVariable("NERRIN_PLAIN") == "1";

    [Step("server stop")]
    void StopServer() => Server.Stop();

    [Step("server start")]
    void StartServer() => Server.Restart();

    [Step("server drop")]
    void CutLine() => Server.Drop(Data.LoginUid);

    [Step("server hurry")]
    void HurryMarches() => Server.MarchPace = double.PositiveInfinity;

    [Step("server plain")]
    void KeepToProtocol() => Server.IsPlain = isPlain = true;

    [Step("server announces")]
    void Announce(string text) => Server.Announce(text);

    [Step("server break")]
    void PlanBreak(double seconds) => Server.PlanBreak(TimeSpan.FromSeconds(seconds));

    [Step("skip")]
    void SkipTime(double seconds) => Skip(seconds);

    [Step("leave alone")]
    void GoAway(double seconds) => LeaveAlone(seconds);

    [Step("wait online")]
    void WaitOnline(double seconds = Patience) => Until("connection", () => Data.tcpClient.Connected, seconds);

    [Step("wait offline")]
    void WaitOffline(double seconds = Patience) => Until(() => !Data.tcpClient.Connected, () => "the connection is still up", seconds);

    /// <summary>Checks that the server knows the hero's place to within half a step.</summary>
    [Step("expect agreement")]
    void ExpectAgreement(double seconds = Patience) => Until(
        () => Server.Where(Data.LoginUid) is { } there && Vector3.Distance(new(there.X, 0, there.Z), Hero.LocalPosition with { Y = 0 }) < 0.5f,
        () => FormattableString.Invariant($"the server has the hero at {Server.Where(Data.LoginUid)}, the client at {Hero.LocalPosition}"), seconds);

    [Step("newcomer")]
    void AsNewcomer() => BeNewcomer();

    [Step("prepare")]
    void PrepareFrom(string file) => Prepare(File.ReadAllText(Beside(file)));

    /// <param name="value">The new value, as JSON or else as a plain text.</param>
    [Step("prepare")]
    void PrepareValue(string path, string value)
    {
        // Text that isn't valid JSON is kept as a string: 12 becomes a number, but Anna fails to
        // parse and becomes the text "Anna".
        JsonNode? node;
        try { node = JsonNode.Parse(value); }
        catch (JsonException) { node = value; }
        Prepare(JsonPath.Around(path, node));
    }

    /// <summary>Prints part of the account, for people who are writing a play and want to see what there is.</summary>
    [Step("show account")]
    void ShowAccount(string path = "") => Log.Info(Value(path));

    [Step("note account")]
    void NoteAccount(string path) => notedValues[path] = Value(path);

    /// <param name="wanted">The value to wait for; "noted" means the one that the step "note account" has stored for this path.</param>
    [Step("wait account")]
    void WaitAccount(string path, string comparison, string wanted)
    {
        // Looked up once, before the wait, so that the target stays fixed while the account
        // changes.
        if (wanted == "noted") wanted = notedValues.GetValueOrDefault(path) ?? throw new PlayException("no value has been noted for it");
        Until(() => Compare(Value(path), comparison, wanted), () => $"the server has {Value(path)}, against {wanted},");
    }

    /// <summary>
    /// Strings come without quotes, so that a play can compare them with plain words. Null becomes
    /// the word "null"; objects and arrays become JSON.
    /// </summary>
    string Value(string path) => Account(path) switch
    {
        null => "null",
        JsonValue plain => plain.ToString(),
        var whole => whole.ToJsonString(),
    };

    /// <summary>
    /// Equality goes by text, so 1.0 is not = 1. The signs &lt; and &gt; go by number, so 9 &lt; 10
    /// holds, though as text 9 sorts after 10.
    /// </summary>
    static bool Compare(string value, string comparison, string wanted) => comparison switch
    {
        "=" => value == wanted,
        "!=" => value != wanted,
        "has" => value.Contains(wanted, StringComparison.Ordinal),
        "lacks" => !value.Contains(wanted, StringComparison.Ordinal),
        "<" => Number(value) < Number(wanted),
        "<=" => Number(value) <= Number(wanted),
        ">" => Number(value) > Number(wanted),
        ">=" => Number(value) >= Number(wanted),
        _ => throw new PlayException("values are compared with =, !=, <, <=, >, >=, has or lacks"),
    };

    /// <summary>
    /// Text that is no number gives NaN, for which &lt;, &lt;=, &gt; and &gt;= are all false, so a
    /// wait goes on instead of throwing.
    /// </summary>
    static double Number(string text) => double.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : double.NaN;
}
