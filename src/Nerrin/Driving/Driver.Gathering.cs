using System.Linq;
using System.Numerics;
using Mox.Gather;
using Mox.Manager;

namespace Nerrin.Driving;

partial class Driver
{
    /// <summary>The resource of that name (table Gather) that is nearest to the hero and can still be used.</summary>
    public static GatherRes Resource(string name) =>
        GatherMgr.Instance.ResDicValues.Where(res => res.resource.Row?.Name == name && res.CanOpt())
            .MinBy(res => Vector3.Distance(res._objTransform!.Position, Hero.LocalPosition)) ?? throw new PlayException($"there is no '{name}' to gather");

    /// <summary>Walks up to that resource until the Use button would act on it.</summary>
    public GatherRes Approach(string name)
    {
        const float Near = 2;
        var res = Resource(name);
        WalkTo(res._objTransform!.Position, Near);
        Until($"choice of '{name}'", () => GatherMgr.Instance.CurrentGatherId == res.resource.globalId);
        return res;
    }
}
