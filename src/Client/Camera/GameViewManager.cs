namespace Mox.Manager;

/// <summary>Keeps the orientation of the view and hands the camera settings of a scene to the camera.</summary>
public partial class GameViewManager : Component;
