using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text.Json;
using System.Text.Json.Nodes;
using Nerrin.World.Models;

namespace Nerrin.World.Scenes;

/// <summary>
/// Removes meshes, clips and the values of materials from everything below an object that says "detach", and leaves references through which the
/// client gets them later: with "start" while the scene loads, with "later" when a RegionLoader or a PhasedLoadingEvent asks. Models with several
/// meshes and other templates stay whole; below a RegionLoader, each is represented by a placeholder.
/// </summary>
sealed class Detacher(Job job)
{
    const string Folder = "Res/Models/", Material = "Res/Material/Scenery.mat", Shader = "Mox/Player/Diffuse";

    readonly JsonArray atStart = [];
    Dictionary<string, int> names = [];

    public void Detach(JsonObject scene)
    {
        names = Names(scene).CountBy(name => name).ToDictionary();
        Walk(scene, when: null, isRegion: false);
        if (atStart.Count > 0) Append(scene, "children", Object("ComponentRefSlot", new JsonObject { ["type"] = "ComponentRefSlot", ["compRefs"] = atStart }));
    }

    static IEnumerable<string> Names(JsonObject node) => Entries(node, "children").SelectMany(Names).Append((string?)node["name"] ?? "");
    static List<JsonObject> Entries(JsonObject node, string list) => [.. node[list]?.AsArray().OfType<JsonObject>() ?? []];
    static void Append(JsonObject node, string list, JsonNode entry) => (node[list] ??= new JsonArray()).AsArray().Add(entry);
    static JsonObject Object(string name, params JsonNode[] components) => new() { ["name"] = name, ["components"] = new JsonArray(components) };
    static JsonObject Reference(string type) => new() { ["type"] = type, ["hasData"] = true };

    void Walk(JsonObject node, string? when, bool isRegion)
    {
        when = (string?)node["detach"] ?? when;
        node.Remove("detach");
        if (when is not (null or "start" or "later")) throw new InvalidDataException($"'{node["name"]}': \"detach\" must be \"start\" or \"later\"");
        isRegion |= Entries(node, "components").Exists(part => (string?)part["type"] == "RegionLoader");
        foreach (var child in Entries(node, "children")) Walk(child, when, isRegion);
        if (when == null) return;

        var places = TakeModel(node, isRegion);
        if (Entries(node, "components").Select(ReferenceFor).FirstOrDefault(found => found != null) is { } own)
        {
            if (places.Contains("")) throw new InvalidDataException($"'{node["name"]}': a detached model needs an object of its own");
            Append(node, "components", own);
            places.Add("");
        }
        if (when != "start" || places.Count == 0) return;
        // The client finds the object that gets the model by its name, so no two may share one.
        if (names[(string?)node["name"] ?? ""] > 1 || node["name"] == null) node["name"] = $"{node["name"]}#{atStart.Count}";
        foreach (var place in places) atStart.Add((JsonNode)$"/{node["name"]}{place}");
    }

    /// <summary>Returns the paths below the object where references were left.</summary>
    List<string> TakeModel(JsonObject node, bool isRegion)
    {
        if ((string?)node["template"] is not { } template) return [];
        var model = Folder + Path.GetFileNameWithoutExtension(template);
        var recipe = template == model + ".glb" ? Recipe.Read(Path.Combine(job.Source, "models", model[Folder.Length..] + ".json"), palette: []) : null;
        if (recipe is not { Parts.Count: 1, Ground: null } || recipe.Parts.Values.Single().Any(shape => GlbWriter.LookOf(shape) != GlbWriter.Look.Lit))
        {
            if (!isRegion) return [];
            node.Remove("template");
            Append(node, "children", Object("model", new JsonObject { ["type"] = "PrefabRef", ["bundlePath"] = template }));
            return [];
        }
        node.Remove("template");
        if (recipe.Bones.Count > 0) return TakeFigure(node, model, recipe);
        foreach (var part in Mesh("MeshRenderer", "MeshFilterRef", "filter", model, recipe)) Append(node, "components", part);
        return [""];
    }

    static JsonNode[] Mesh(string renderer, string kind, string member, string model, Recipe recipe)
    {
        var reference = Reference(kind);
        (reference[member], reference["meshPath"]) = (".", model + ".mesh");
        reference["shaderSlotArray"] = new JsonArray(new JsonObject { ["mat"] = Material, ["shaderName"] = Shader });
        return [new JsonObject { ["type"] = renderer, ["sharedMaterials"] = new JsonArray(Material), ["castsShadow"] = recipe.CastsShadow }, reference];
    }

    /// <summary>Removes the mesh from a figure with bones. The bones keep their names and their order from the model's file, since its clips rely on them.</summary>
    static List<string> TakeFigure(JsonObject node, string model, Recipe recipe)
    {
        var animator = Reference("AnimatorRef");
        (animator["animator"], animator["avatarPath"]) = ("..", model + ".glb");
        var top = Object("model", animator);
        top["scale"] = recipe.Scale;
        var skin = Mesh("SkinnedRenderer", "SkinnedMeshRendererRef", "skinnedRenderer", model, recipe);
        skin[1]["meshName"] = recipe.Parts.Keys.Single();
        Append(top, "children", Object("skin", skin));
        Dictionary<string, JsonObject> bones = new() { [""] = top };
        foreach (var (name, bone) in recipe.Bones)
        {
            var from = recipe.Bones.GetValueOrDefault(bone.Parent)?.At ?? [0, 0, 0];
            bones[name] = new() { ["name"] = name, ["position"] = new JsonArray([.. bone.At.Zip(from, (at, start) => (JsonNode)(at - start))]) };
            Append(bones[bone.Parent], "children", bones[name]);
        }
        Append(node, "children", top);
        if (!Entries(node, "components").Exists(part => (string?)part["type"] == "AnimationPlayer")) Append(node, "components", new JsonObject { ["type"] = "AnimationPlayer" });

        // If asked for a clip, a model's file provides its first one. If there are several, the client gets them as a set.
        if (recipe.Clips.Count > 1) animator["controllerPath"] = model + ".glb";
        if (recipe.Clips.Keys.ToArray() is not [var clip]) return ["/model", "/model/skin"];
        var clips = Reference("AnimationRef");
        (clips["aniPathArray"], clips["aniNameArray"], clips["defaultAniName"]) = (new JsonArray(model + ".anim"), new JsonArray(clip), clip);
        Append(node, "components", clips);
        return ["/model", "/model/skin", ""];
    }

    JsonObject? ReferenceFor(JsonObject component) => (string?)component["type"] switch
    {
        "ParticleSystem" or "TrailRenderer" when component["sharedMaterials"] is JsonArray list => WithMaterials($"{component["type"]}Ref", [.. list.OfType<JsonNode>()]),
        "Sunlight" when component["skybox"] is { } sky => WithMaterials("RenderSettingsRef", [sky]),
        "LightSettings" or "ModelSlot" => Reference($"{component["type"]}Ref"),
        _ => null,
    };

    /// <summary>Replaces each material with an empty one, and writes the values from its file into the reference.</summary>
    JsonObject WithMaterials(string kind, JsonNode[] paths)
    {
        var reference = Reference(kind);
        foreach (var path in paths)
        {
            var bare = Path.ChangeExtension((string)path!, ".bare.mat");
            var slot = new JsonObject { ["mat"] = bare, ["shaderName"] = "Lit", ["renderQueue"] = -1 };
            var values = JsonNode.Parse(File.ReadAllText(Path.Combine(job.Source, "assets", (string)path!)), documentOptions: JsonCheck.Relaxed)!;
            foreach (var (name, value) in values.AsObject()) Record(slot, name, value!.DeepClone());
            job.Write(AssetStep.Packed(bare), "{}");
            path.ReplaceWith(bare);
            Append(reference, "shaderSlotArray", slot);
        }
        return reference;
    }

    static void Record(JsonObject slot, string name, JsonNode value)
    {
        var kind = value.GetValueKind();
        if (name switch { "shader" => "shaderName", "queue" => "renderQueue", "keywords" => "keywaords", _ => null } is { } member) slot[member] = value;
        else if (kind == JsonValueKind.String && ((string)value!).Contains('/')) Append(slot, "texArray", new JsonObject { ["name"] = name, ["texPath"] = value });
        else Append(slot, kind == JsonValueKind.Number ? "floatArray" : "colorArray", new JsonObject { ["name"] = name, ["value"] = value });
    }
}
