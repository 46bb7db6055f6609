using System;
using System.Numerics;
using Nerrin.Engine;

namespace Nerrin.Driving;

// Walking with W, A, S and D. The hero gets round a tree or a rock by himself, but not round a house. There, walk to each corner in turn.
partial class Driver
{
    /// <summary>How close the hero has to come to a thing, or to a place, to have reached it, in metres.</summary>
    public const float NearThing = 1.5f, NearPlace = 0.4f;

    const double LongestWalk = 60;

    public void WalkTo(string name, float near = NearThing) => WalkTo(Find(name), near);

    /// <summary>Walks up to a thing, even if it moves.</summary>
    public void WalkTo(SceneObject target, float near = NearThing) =>
        WalkTo(() => target.OrNull()?.Transform.Position ?? throw new PlayException($"'{target.Name}' has gone"), near);

    public void WalkTo(Vector3 place, float near = NearPlace) => WalkTo(() => place, near);

    public void WalkTo(Func<Vector3> goal, float near)
    {
        var way = new Way();
        Until(() =>
        {
            var rest = (goal() - Hero.LocalPosition) with { Y = 0 };
            var isThere = rest.Length() <= near;
            Steer(isThere ? null : way.Heading(rest));
            return isThere;
        }, () => FormattableString.Invariant($"the hero is at {Hero.LocalPosition:F1}, not at {goal():F1},"), LongestWalk);
        Frame();
    }

    /// <param name="yaw">The direction to walk in, in radians from the world's z; null releases the keys.</param>
    static void Steer(float? yaw)
    {
        // W, A, S and D, alone or in pairs, walk in eight directions on the screen. This is the sine of half the angle between two of them.
        const float HalfEighth = 0.383f;
        var eye = Camera.Main!.Transform.Forward;
        var (right, up) = yaw is { } heading ? MathF.SinCos(heading - MathF.Atan2(eye.X, eye.Z)) : default;
        Keys.Feed(Key.D, right > HalfEighth);
        Keys.Feed(Key.A, right < -HalfEighth);
        Keys.Feed(Key.W, up > HalfEighth);
        Keys.Feed(Key.S, up < -HalfEighth);
    }

    /// <summary>Leads the hero straight to his goal. If he gets no closer, he tries either side in turn, longer each time.</summary>
    sealed class Way
    {
        const double Stuck = 0.6, Sidestep = 0.35;
        const float Progress = 0.2f;

        float nearest = float.MaxValue;
        double lastProgress, asideUntil;
        int detours;

        public float Heading(Vector3 rest)
        {
            var (now, straight) = (Clock.Time, MathF.Atan2(rest.X, rest.Z));
            if (now < asideUntil) return straight + (detours % 2 == 0 ? 1 : -1) * MathF.PI / 2;
            if (rest.Length() < nearest - Progress) (nearest, lastProgress) = (rest.Length(), now);
            else if (now - lastProgress > Stuck) (nearest, asideUntil) = (float.MaxValue, now + Sidestep * ++detours);
            return straight;
        }
    }
}
