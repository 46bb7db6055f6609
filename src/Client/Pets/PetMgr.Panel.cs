namespace Mox.Manager;

// Whether the pet's panel may open, and if not, why.
public partial class PetMgr
{
    const int Basket = 10030012;
    internal const int House = 10030061;

    enum Access { Open, NoHouse, NotMovedIn, OutOfReach, Nameless, NoPet }

    /// <returns>0 it may open; 1 no pet furniture at home; 2 no house, or nobody in it; 3 the pet is far away; 4 it has no name; 5 no pet.</returns>
    public int OpenPetPanelStateCheck() => (int)CheckAccess();

    /// <summary>Whether the player can't use his dog yet because it needs a house. A puppy that he hasn't taken in yet doesn't need one.</summary>
    internal bool IsHomeless => Data.myProfile?.mainPetId != TempPetEnemyCfgId && CheckAccess() is Access.NoHouse or Access.NotMovedIn;

    Access CheckAccess()
    {
        var (kind, atHome) = (Data.myProfile?.mainPetId ?? 0, RaidUtils.CheckInHomeRaid(Data.CurrentRaidId));
        if (atHome && FurnitureMgr.Instance.GetFurnitureCount(House) < 1)
            return FurnitureMgr.Instance.GetFurnitureCount(Basket) < 1 ? Access.NoHouse : Access.NotMovedIn;
        if (!atHome && kind < 1) return Access.NoPet;
        if (GetMyPet(kind) is not { } pet)
        {
            if (atHome) LogUtils.Warn("there is a pet house, but the server hasn't sent the pet that lives in it");
            return atHome ? Access.NotMovedIn : Access.NoPet;
        }
        if (RaidUtils.CheckInWorldRaid(Data.CurrentRaidId)) return Access.OutOfReach;
        if (Data.GetPlayerPet(Data.myId) is not PetUnit unit)
        {
            if (atHome) LogUtils.Warn("there is a pet house, but the pet isn't in the scene");
            return Access.OutOfReach;
        }
        if (string.IsNullOrEmpty(pet.name)) return Access.Nameless;
        var isNear = Data.myPlayerUnit is { } me && Vector3.Distance(me.LocalPosition, unit.LocalPosition) <= unit.enemyConfig?.ObjRange;
        return isNear ? Access.Open : Access.OutOfReach;
    }
}
