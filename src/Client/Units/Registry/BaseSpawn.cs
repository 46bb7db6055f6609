namespace JqClient.Utils;

/// <summary>The way in which a unit appears; each way derives from it.</summary>
public class BaseSpawn : Component;
