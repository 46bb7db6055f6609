using System;
using System.Numerics;
using Nerrin.Driving;
using Nerrin.Engine;

namespace Nerrin.Play;

// Steps for a player who looks only at the mini-map.
partial class Player
{
    const float NextLook = 5;

    /// <summary>Walks towards a sign on the mini-map, and checks it again every few metres.</summary>
    [Step("follow")]
    void Follow(string sign, float near = 2)
    {
        var map = Find("MiniMap/Land/Chart").GetComponent<Chart>()!;
        Until(() => map.Find(sign) != null, () => $"the mini-map shows no '{sign}'");
        while (map.Find(sign) is { } way && way.Length() > near)
        {
            var leg = way * Math.Min(1, NextLook / way.Length());
            WalkTo(Hero.LocalPosition + new Vector3(leg.X, 0, leg.Y), NearThing);
        }
    }
}
