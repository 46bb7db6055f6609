using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Mox.Units;
using Nerrin.Engine;

namespace Nerrin.Play;

/// <summary>
/// Notices when somebody alive jumps, which players see even if it lasts for a single frame: his hips then move farther than anybody can in that time.
/// Only <see cref="BaseUnit.Put"/> may do that.
/// </summary>
sealed class JumpWatch
{
    /// <summary>In metres a second: 0.3 m in a fiftieth.</summary>
    const float Fastest = 15;

    readonly record struct Stance(Vector3 Feet, Quaternion Turn, Vector3 Hips);

    Dictionary<BaseUnit, Stance> before = [], now = [];

    /// <summary>Describes the first jump; null if nobody has jumped.</summary>
    public string? Found { get; private set; }

    /// <summary>To be called after each frame.</summary>
    public void Look()
    {
        (before, now) = (now, before);
        now.Clear();
        if (Mox.Engine.GameDataMgr.Instance is not { playerUnits: { } units }) return;
        foreach (var unit in units.GetUnits().OfType<BaseUnit>().Concat(Mox.Engine.GameMgr.Instance.NpcMgr.FindMgr))
        {
            // While no camera sees a body, its bones aren't posed. They catch up when one does. A plate hides the hero while it carries him off.
            if (unit is not { CanUseRes: true, IsDead: false, NoHideALLRender: true, ModelSlot: { downBody: { } hips, action: { } player } } || !AnimationStep.Poses(player)) continue;
            var stance = now[unit] = new(unit.PlayerObj.Position, unit.PlayerObj.Rotation, hips.Position);
            if (!before.TryGetValue(unit, out var last) || Clock.Frame - unit.PutAt <= 1) continue;
            // Hips that are ahead of the feet swing round when the body turns at once, which isn't a jump.
            var turned = last.Feet + Vector3.Transform(last.Hips - last.Feet, stance.Turn * Quaternion.Conjugate(last.Turn));
            var way = MathF.Min(Vector3.Distance(last.Hips, stance.Hips), Vector3.Distance(turned, stance.Hips));
            if (way > Fastest * Clock.Delta)
                Found ??= FormattableString.Invariant($"{unit.ClientData.Name} ({unit.GetType().Name}) jumped {way:F2} m in frame {Clock.Frame}, from {last.Hips:F2} to {stance.Hips:F2}");
        }
    }
}
