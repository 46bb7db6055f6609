namespace Nerrin.Server;

/// <summary>What a client is told when it has loaded a place.</summary>
sealed class SceneContents
{
    /// <summary>The "state" of a list whose entries the client is to add to those that it knows.</summary>
    public const int Added = 1;

    public ResourceList Resources { get; } = new() { state = Added };
    public GrassList Grass { get; } = new() { state = Added };
    public FurnitureAndBuildingList House { get; } = new();
    public List<ProtoSceneUnit> Units { get; } = [];
}
