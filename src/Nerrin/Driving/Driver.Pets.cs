using Nerrin.Engine;
using Mox.Manager;

namespace Nerrin.Driving;

partial class Driver
{
    /// <summary>
    /// Walks up to the pet until the Use button would act on it. If a bush is next to the pet, the button acts on the bush instead; the hero then
    /// walks on, and the pet follows.
    /// </summary>
    public void WalkToPet()
    {
        Until("pet", () => Data.GetPlayerPet(Data.myId) is { CanUseRes: true });
        // The last two walks are longer, or the hero would only circle the bush.
        foreach (var (away, seconds) in ((Key, double)[])[(Key.S, 0.8), (Key.D, 0.8), (Key.W, 1.6), (Key.A, 1.6)])
        {
            WalkTo(() => Data.GetPlayerPet(Data.myId)!.LocalPosition, 1);
            Play(0.2);
            if (GatherMgr.Instance.CurrentPetId != 0) return;
            Hold(away, seconds);
            Play(1.5);
        }
        throw new PlayException("something is always closer than the pet");
    }

    public void WalkToVehicle()
    {
        var unit = (ulong)(VehicleManager.Instance.GetVehicleByDBId(1)?.actorId ?? 0);
        Until("vehicle", () => Data.GetPlayerUnit(unit) is { CanUseRes: true });
        WalkTo(() => Data.GetPlayerUnit(unit)!.LocalPosition, 1.3f);
        Until("choice of the vehicle", () => GatherMgr.Instance.CurrentVehicleId == unit);
    }
}
