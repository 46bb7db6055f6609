/*
 * Walks a scene's tree and throws at the first faulty object, naming its path, so one run reports
 * one mistake. Checking starts at an object with a SceneConfigInfo and covers everything below it;
 * objects elsewhere are only searched for one.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text.Json.Nodes;

namespace Nerrin.World.Scenes;

/// <summary>Finds mistakes in a level's rooms and events that would otherwise show up only when someone walks there.</summary>
sealed class LevelCheck(string scripts)
{
    /// <summary>
    /// Filled during the whole walk, so an id must be unique across all levels that one instance
    /// checks.
    /// </summary>
    readonly HashSet<int> roomIds = [];

    /// <param name="path">The path of the object within its level; null outside of a level.</param>
    public void Check(JsonNode node, string? path = null)
    {
        var components = node["components"]?.AsArray().OfType<JsonNode>().ToList() ?? [];
        if (path != null || components.Exists(part => (string?)part["type"] == "SceneConfigInfo"))
        {
            path = $"{path}/{node["name"]}";
            if (Fault(components) is { } fault) throw new InvalidDataException($"'{path}': {fault}");
        }
        foreach (var child in node["children"]?.AsArray() ?? []) Check(child!, path);
    }

    string? Fault(List<JsonNode> components)
    {
        // A room without a roomId counts as 0, so two such rooms clash.
        if (components.Find(part => (string?)part["type"] == "SceneRoom") is { } room && !roomIds.Add((int?)room["roomId"] ?? 0))
            return "another room has the same roomId";
        var files = components.Select(Script).OfType<string>().ToList();
        if (files.Count > 1) return "each event needs an object of its own";
        return files.Find(file => !File.Exists(Path.Combine(scripts, file))) is { } missing ? $"there is no script '{missing}'" : null;
    }

    /// <summary>
    /// Null means that no script is needed. PhasedLoadingEvent must come before the general case,
    /// since its name ends with "Event" too.
    /// </summary>
    static string? Script(JsonNode component) => (string?)component["type"] switch
    {
        "LuaSceneEvent" => (string?)component["luaFile"] ?? "",
        "PhasedLoadingEvent" => null,
        { } kind when kind.EndsWith("Event", StringComparison.Ordinal) => $"Mox/Utils/ZrTool/{kind}.lua",
        _ => null,
    };
}
