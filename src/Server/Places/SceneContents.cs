namespace Nerrin.Server;

/// <summary>What a client is told when it has loaded a place.</summary>
sealed class SceneContents
{
    /// <summary>The "state" of a list whose entries are added to those that the client already has.</summary>
    public const int Added = 1;

    public ResourceList Resources { get; } = new() { state = Added };
    public GrassList Grass { get; } = new() { state = Added };
    public FurnitureAndBuildingList House { get; } = new();
    public List<ProtoSceneUnit> Units { get; } = [];
}
