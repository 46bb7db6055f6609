using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Mox.Share;
using Mox.Units;
using Nerrin.Engine;

namespace Nerrin.Play;

/// <summary>
/// Notices when somebody alive moves in a way that nobody could. One fault is a jump, which players see even if it lasts for a single frame: only <see cref="BaseUnit.Put"/> may
/// make one. The other is skating: someone glides over the ground without taking a step.
/// </summary>
sealed class MotionWatch
{
    /// <summary>The highest speed of anybody's hips, in metres a second: 0.3 m in a fiftieth.</summary>
    const float Fastest = 15;

    /// <summary>Somebody skates if he covers this many metres without taking a step, at this speed or faster (in metres a second).</summary>
    const float LongestSlide = 0.5f, SlideSpeed = 0.8f;

    /// <summary>
    /// How many degrees the angle between the thighs changes for each metre when somebody takes a step. It isn't enough that the thighs move: both do when he straightens
    /// up while gliding.
    /// </summary>
    const float LeastStep = 25;

    /// <param name="Legs">The angle between the thighs, in degrees; null for anyone who doesn't walk on two legs.</param>
    /// <param name="Slid">How many metres the unit has covered since it last moved its legs.</param>
    readonly record struct Stance(Vector3 Feet, Quaternion Turn, Vector3 Hips, float? Legs, float Slid = 0);

    Dictionary<BaseUnit, Stance> before = [], now = [];

    /// <summary>Describes the first fault; null if there hasn't been any.</summary>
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
            if (unit is not { CanUseRes: true, IsDead: false, NoHideALLRender: true, ModelSlot: { downBody: { } hips, action: { } player } model } || !AnimationStep.Poses(player)) continue;
            var stance = new Stance(unit.PlayerObj.Position, unit.PlayerObj.Rotation, hips.Position, LegsOf(model));
            if (before.TryGetValue(unit, out var last) && Clock.Frame - unit.PutAt > 1)
            {
                if (Jump(last, stance) is var jump && jump > Fastest * Clock.Delta) Find("jumped", jump);
                stance = stance with { Slid = Slide(unit, last, stance) };
                if (stance.Slid > LongestSlide) Find("skated", stance.Slid);
            }
            now[unit] = stance;

            void Find(string what, float way) => Found ??= FormattableString.Invariant(
                $"{unit.ClientData.Name} ({unit.GetType().Name}) {what} {way:F2} m until frame {Clock.Frame}, last from {last.Hips:F2} to {stance.Hips:F2}, while playing ")
                + string.Join(", ", player.States.Where(clip => clip.Enabled).Select(clip => clip.Name));
        }
    }

    static float Jump(Stance last, Stance now)
    {
        // Hips that are ahead of the feet swing round when the body turns at once, which isn't a jump.
        var turned = last.Feet + Vector3.Transform(last.Hips - last.Feet, now.Turn * Quaternion.Conjugate(last.Turn));
        return MathF.Min(Vector3.Distance(last.Hips, now.Hips), Vector3.Distance(turned, now.Hips));
    }

    static float Slide(BaseUnit unit, Stance last, Stance now)
    {
        var way = Vector3.Distance(last.Feet, now.Feet);
        var isCarried = unit is { MountUnit: not null } or { Motor.MoveData: not null } || unit.PlayerObj.Parent != Mox.Engine.GameDataMgr.Instance.UnitLayer.Transform;
        // In a longer step, only the unit itself has moved, and its model follows: when an enemy lets go of the hero, for example.
        var walks = way >= SlideSpeed * Clock.Delta && way <= Fastest * Clock.Delta && !isCarried;
        return walks && MathF.Abs(now.Legs - last.Legs ?? float.MaxValue) < LeastStep * way ? last.Slid + way : 0;
    }

    static float? LegsOf(ModelSlot model)
    {
        if (model is not { leftThigh: { } left, rightThigh: { } right, root: { } root }) return null;
        return Swing(left) - Swing(right);

        // How far the thigh is swung forward: the next bone is the knee.
        float Swing(Transform thigh)
        {
            var down = Vector3.Transform(thigh.GetChild(0).Position - thigh.Position, Quaternion.Conjugate(root.Rotation));
            return MathF.Atan2(down.Z, -down.Y) * Angles.ToDegrees;
        }
    }
}
