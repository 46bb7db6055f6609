/*
 * Changes one coordinate of a transform's position: the getter's vector is copied with that
 * coordinate replaced and assigned back whole, so the others keep their values.
 */
namespace Mox.Utils;

public static class TransformExtension
{
    public static void SetPositionX(this Transform transform, float x) => transform.Position = transform.Position with { X = x };
    public static void SetPositionY(this Transform transform, float y) => transform.Position = transform.Position with { Y = y };

    public static void SetLocalPositionX(this Transform transform, float x) =>
        transform.LocalPosition = transform.LocalPosition with { X = x };
}
