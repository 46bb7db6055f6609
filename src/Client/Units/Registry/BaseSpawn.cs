namespace JqClient.Utils;

/// <summary>How a unit appears; the kinds of appearance derive from it.</summary>
public class BaseSpawn : Component;
