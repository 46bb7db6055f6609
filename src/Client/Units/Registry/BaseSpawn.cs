namespace JqClient.Utils;

/// <summary>The base class for the ways in which a unit can appear in the scene.</summary>
public class BaseSpawn : Component;
