namespace Mox.Build;

/// <summary>All homes share one scene. This shows its object either in the home of the guide Mara, or in all players' homes, which look the same to owner and guest.</summary>
public sealed class HomeOf : Component
{
    public bool Mara;

    public override void Awake() => Object.SetActive(Mara == WorldMapMgr.Instance.GetOwnerOfHome(Data.CurrentRaidId) is SharedUserInfo.Mara);
}
