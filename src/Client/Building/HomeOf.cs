namespace Mox.Build;

/// <summary>All homes share one scene. This shows its object either at the player's own home or at those of his neighbours, so that he sees where he is.</summary>
public sealed class HomeOf : Component
{
    public bool Neighbour;

    public override void Awake() => Object.SetActive(Neighbour == WorldMapMgr.Instance.IsInNeighborHome());
}
