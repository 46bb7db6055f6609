using System;
using System.IO;
using System.Linq;
using System.Text.Json.Nodes;
using Nerrin.World.Models;

namespace Nerrin.World.Scenes;

/// <summary>
/// Takes the meshes off the models below an object that says "detach", and leaves references by which the client gets them later:
/// with "start" while the scene loads, with "later" when a RegionLoader or a PhasedLoadingEvent asks. Models of several meshes stay whole.
/// </summary>
sealed class Detacher(Func<string, Recipe> recipeOf)
{
    const string Folder = "Res/Models/", Material = "Res/Material/Scenery.mat", Shader = "Mox/Player/Diffuse";

    readonly JsonArray atStart = [];
    int detached;

    public void Detach(JsonObject scene)
    {
        Walk(scene, when: null);
        if (atStart.Count == 0) return;
        scene["children"]!.AsArray().Add((JsonNode)new JsonObject
        {
            ["name"] = "ComponentRefSlot",
            ["components"] = new JsonArray(new JsonObject { ["type"] = "ComponentRefSlot", ["compRefs"] = atStart }),
        });
    }

    void Walk(JsonObject node, string? when)
    {
        when = (string?)node["detach"] ?? when;
        node.Remove("detach");
        if (when is not (null or "start" or "later")) throw new InvalidDataException($"'{node["name"]}': \"detach\" is \"start\" or \"later\"");
        if (when != null && (string?)node["template"] is { } template && template.StartsWith(Folder, StringComparison.Ordinal))
        {
            var model = Path.GetFileNameWithoutExtension(template);
            if (recipeOf(model) is var recipe && IsOneMesh(recipe)) Replace(node, model, recipe, when == "start");
        }
        foreach (var child in node["children"]?.AsArray() ?? []) Walk(child!.AsObject(), when);
    }

    static bool IsOneMesh(Recipe recipe) =>
        recipe is { Parts.Count: 1, Bones.Count: 0, Ground: null } && recipe.Parts.Values.Single().All(shape => !shape.Glow && shape.Disc == null);

    void Replace(JsonObject node, string model, Recipe recipe, bool isNeededAtStart)
    {
        node.Remove("template");
        var components = (node["components"] ??= new JsonArray()).AsArray();
        components.Add((JsonNode)new JsonObject { ["type"] = "MeshRenderer", ["sharedMaterials"] = new JsonArray(Material), ["castsShadow"] = recipe.CastsShadow });
        components.Add((JsonNode)new JsonObject
        {
            ["type"] = "MeshFilterRef", ["hasData"] = true, ["filter"] = ".", ["meshPath"] = $"{Folder}{model}.mesh",
            ["shaderSlotArray"] = new JsonArray(new JsonObject { ["mat"] = Material, ["shaderName"] = Shader }),
        });
        if (!isNeededAtStart) return;
        // The slot finds each by its name.
        node["name"] = $"{node["name"]}#{++detached}";
        atStart.Add((JsonNode)$"/{node["name"]}");
    }
}
