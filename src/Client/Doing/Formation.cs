namespace Mox.Engine;

/// <summary>Where heroes stand while they attack the same target, so that none of them hides another on the screen.</summary>
static class Formation
{
    /// <summary>How far round the target a hero goes for a free place, in degrees. He tries these in turn.</summary>
    static readonly float[] turns = [0, 20, -20, 40, -40, 60, -60, 80, -80, 100, -100];

    /// <summary>
    /// Where the hero should go in order to attack the target from that distance. The other heroes keep moving, too, so this has to be called in every
    /// frame. If a wall is in the way, he goes straight to the target instead of round the wall.
    /// </summary>
    internal static Vector3 PlaceFor(PlayerUnit hero, BaseUnit target, float distance)
    {
        const float Near = 5;
        var middle = target.LocalPosition;
        var taken = Data.playerUnits.GetUnits().OfType<PlayerUnit>().Where(other => !other.IsDead && other != hero && other != target
            && Vector3.Distance(other.LocalPosition, middle) < distance + Near).Select(PlaceOf).ToList();
        var heading = Angles.Heading(hero.LocalPosition - middle);
        foreach (var turn in turns)
        {
            var place = middle + Angles.Direction(heading + turn) * distance;
            if (taken.Exists(other => Hides(other, place))) continue;
            if (turn == 0) break;
            if (HeroWalker.MayGo(new(hero.LocalPosition.X, hero.LocalPosition.Z), new(place.X, place.Z))) return place;
        }
        return middle;

        // Another hero who is still walking is probably coming for the same target.
        Vector3 PlaceOf(BaseUnit other) => other.Stands || Vector3.Distance(other.LocalPosition, middle) < distance ? other.LocalPosition
            : middle + Vector3.Normalize(other.LocalPosition - middle) * distance;
    }

    /// <summary>Whether a hero at one of these places would hide a hero at the other from the player.</summary>
    static bool Hides(Vector3 one, Vector3 other)
    {
        const float Width = 0.8f, Depth = 2;
        if (Data.MainCamera?.Transform is not { } eye) return false;
        var (way, right) = ((other - one) with { Y = 0 }, Vector3.Normalize(eye.Right with { Y = 0 }));
        var aside = Vector3.Dot(way, right);
        return MathF.Abs(aside) < Width && (way - right * aside).Length() < Depth;
    }
}
