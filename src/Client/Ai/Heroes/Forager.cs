using System.Diagnostics.CodeAnalysis;

namespace Mox.AI;

/// <summary>
/// Chooses which resource a hero gathers while no player controls him: the nearest one. He sticks to it as long as he can gather it and keeps getting
/// nearer.
/// </summary>
/// <param name="suits">Whether he can gather that resource.</param>
sealed class Forager(Unit self, Predicate<GatherRes?> suits)
{
    readonly Attempts attempts = new();
    GatherRes? gatherRes;

    public GatherRes? Chosen => suits(gatherRes) ? gatherRes : null;

    public bool IsInRange => Chosen is { resource.gatherRange: var range } res && SquaredWayTo(res) <= range * range
        && Room.CanReach(self.LocalPosition, res._objTransform!.Position);

    /// <summary>Whether a resource is in the scene, has something left, and is gathered by hand or with a tool.</summary>
    public static bool Yields([NotNullWhen(true)] GatherRes? res) =>
        res is { resource: { type: ResourceKind.Picked or ResourceKind.Worked, hp: > 0 } } && res._objTransform.Alive();

    public bool Choose()
    {
        if (Chosen != null) return true;
        gatherRes = null;
        attempts.BeginAnew();
        foreach (var res in GatherMgr.Instance.ResDicValues)
            if (Yields(res) && (gatherRes == null || SquaredWayTo(res) < SquaredWayTo(gatherRes)) && !attempts.IsLeft(Key(res)) && suits(res)) gatherRes = res;
        return gatherRes != null;
    }

    /// <summary>The place to walk to. Call this in every frame of the way: if the hero gets no nearer, he gives up the resource.</summary>
    public Vector3? Goal()
    {
        if (Chosen is not { } res) return null;
        var goal = res._objTransform!.Position;
        if (attempts.IsWorthTrying(Key(res), self.LocalPosition, goal)) return goal;
        Forget();
        return null;
    }

    static ulong Key(GatherRes res) => (ulong)res.resource.globalId;

    public void Forget() => gatherRes = null;

    float SquaredWayTo(GatherRes res) => Vector3.DistanceSquared(self.LocalPosition, res._objTransform!.Position);
}
