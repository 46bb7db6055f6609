using Mox.Manager;

namespace Nerrin.Driving;

partial class Driver
{
    /// <summary>Until the Use button would act on it.</summary>
    public void WalkToPet()
    {
        Until("pet", () => Data.GetPlayerPet(Data.myId) is { CanUseRes: true });
        WalkTo(() => Data.GetPlayerPet(Data.myId)!.LocalPosition, 1);
        Until("choice of the pet", () => GatherMgr.Instance.CurrentPetId != 0);
    }

    public void WalkToVehicle()
    {
        var unit = (ulong)(VehicleManager.Instance.GetVehicleByDBId(1)?.actorId ?? 0);
        Until("vehicle", () => Data.GetPlayerUnit(unit) is { CanUseRes: true });
        WalkTo(() => Data.GetPlayerUnit(unit)!.LocalPosition, 1.3f);
        Until("choice of the vehicle", () => GatherMgr.Instance.CurrentVehicleId == unit);
    }
}
