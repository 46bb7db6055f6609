namespace Mox.Effect;

/// <summary>The shade under a projectile, which stays on the ground however high the projectile flies.</summary>
public sealed class BulletShadow : BaseBulletShadow
{
    const float Lift = 0.05f;

    public override void checkToLand()
    {
        base.checkToLand();
        Transform.Position = Bullet!.Position with { Y = Lift };
    }
}
