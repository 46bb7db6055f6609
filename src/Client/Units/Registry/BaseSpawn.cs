namespace JqClient.Utils;

/// <summary>The base class of a unit's possible entrances into the scene.</summary>
public class BaseSpawn : Component;
