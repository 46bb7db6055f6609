namespace Mox.Engine;

/// <summary>He goes to somebody or something, to talk to him or use it.</summary>
sealed class Errand : Activity
{
    /// <summary>People stroll on while he comes.</summary>
    const float Nearer = 0.3f;

    readonly OwnLegs legs = new();
    readonly Func<Vector3?> aim;
    readonly float reach;
    readonly Action act;

    /// <param name="aim">Where it is now; null once it is gone.</param>
    /// <param name="act">What he does there.</param>
    Errand(Func<Vector3?> aim, float reach, Action act) => (this.aim, this.reach, this.act) = (aim, reach, act);

    internal static void GoTo(BaseUnit unit, float reach, Action talk) => GoTo(() => unit.CanUseRes ? unit.LocalPosition : null, reach - Nearer, talk);

    /// <summary>Who steers meanwhile has to come nearer himself.</summary>
    internal static void GoTo(Func<Vector3?> aim, float reach, Action act)
    {
        if (Doing.IsSteered) GuiUtils.ShowMessage(MessageConfig.NoCastSkillAim);
        else Doing.Begin(new Errand(aim, reach, act));
    }

    public override bool Step(PlayerUnit hero)
    {
        if (aim() is not { } place) return false;
        if (BaseUnitUtils.GetXZDistance(hero.LocalPosition, place) >= reach) return legs.WalkTo(place);
        Doing.Stop();
        act();
        return false;
    }
}
