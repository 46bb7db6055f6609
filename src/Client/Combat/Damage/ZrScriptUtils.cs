namespace Mox.Utils;

/// <summary>Finds the units in a skill's area, both friends and enemies. Null if the attacker is missing or dead.</summary>
public static class ZrScriptUtils
{
    public static List<BaseUnit>? GetAttackTargetsRound(BaseUnit? myUnit, float radius) => GetAttackTargetsSphere(myUnit, radius, 180);

    /// <param name="angle">Degrees to either side of where the attacker looks.</param>
    public static List<BaseUnit>? GetAttackTargetsSphere(BaseUnit? myUnit, float radius, float angle)
    {
        if (myUnit is not { IsDead: false }) return null;
        var ahead = Angles.Direction(myUnit.LocalEulerAngles.Y);
        List<BaseUnit> targets = [];
        foreach (var other in Data.playerUnits.GetUnits())
        {
            if (other is not BaseUnit { CanUseRes: true, CanBeLocked: true } unit || unit.Pid == myUnit.Pid || GameDataMgr.IsUntouchable(unit)) continue;
            // The distance is measured to the edge of the body, as for every range, since a large unit's centre may be out of reach.
            var (way, reach) = (unit.LocalPosition - myUnit.LocalPosition, radius + unit.BodyRadius);
            if (way.LengthSquared() <= reach * reach && DegreesBetween(ahead, way) <= angle) targets.Add(unit);
        }
        return targets;
    }

    static float DegreesBetween(Vector3 ahead, Vector3 way) =>
        way == Vector3.Zero ? 0 : Math.Min(180, float.RadiansToDegrees(MathF.Acos(Math.Clamp(Vector3.Dot(ahead, Vector3.Normalize(way)), -1, 1))));
}
