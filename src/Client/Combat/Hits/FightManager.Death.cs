namespace Mox.Engine;

// The death of a unit: it bursts, plays a death action or falls; then its body lies for a while and disappears.
public partial class FightManager
{
    /// <summary>A body without a death action takes at most this many seconds to disappear.</summary>
    const float LongestFade = 3;

    /// <summary>Shows the death of a unit. May be called twice for one death, as for a unit that is killed in the air and lands later.</summary>
    public static void UnitDeadEffect(BaseUnit? unit)
    {
        if (unit == null || Data.IsReviewPkg || unit.deathShown) return;
        unit.StopBodyEffect(false);
        StopSkillEffect(unit.Pid);
        unit.IsDead = true;
        if (!unit.CanUseRes || unit.ModelCfg is not { } model) return;
        unit.ClearActionEffect();
        unit.ClearModelEffect();
        if (!IsCreature(unit) || model.ExplodeChance == 0 || Dice.Shared.NextSingle() > model.ExplodeChance)
        {
            NormalDie(unit, Data.GetPlayerUnit(unit.AttackedId));
            return;
        }
        foreach (var id in model.ExplodeEffect) EffectMgr.Instance.PlayEffects(id, unit.LocalPosition);
        unit.DestroyUnit(false);
    }

    static bool IsCreature(BaseUnit unit) => unit.ClientData.Type == EntityType.Enemy || unit.isMountUnit;

    public static void NormalDie(BaseUnit unit, BaseUnit? casterUnit)
    {
        unit.IsDead = unit.deathShown = true;
        unit.CanBeLocked = false;
        if (unit.ModelCfg is not { } model) return;
        unit.LetGo();
        unit.LeaveGrip();
        var force = Vector3.Zero;
        if (IsCreature(unit)) force = KillCreature(unit, casterUnit);
        else if (unit.ClientData.Type == EntityType.Robot)
        {
            unit.HitBox.Layer = LayerConstants.IgnoreRaycast;
            LeaveBody(unit);
        }
        else if (unit.ClientData.Type == EntityType.Player && model.DeadAction != 0) unit.AnimationControl.FadeIn(model.DeadAction);
        else if (unit.ClientData.Type == EntityType.Trap)
            foreach (var part in unit.ModelSlot?.body?.Children ?? []) part.Object.SetActive(part.Name == "Ground");
        unit.DropAllItems(force);
    }

    static Vector3 KillCreature(BaseUnit unit, BaseUnit? killer)
    {
        var model = unit.ModelCfg!;
        LeaveBody(unit);
        if (killer?.Pid == Data.myId) Game.Yields.Instance.Add(unit.PlayerObj);
        foreach (var id in model.DeathEffect)
            if (id != 0) PlayOnVictim(unit, id, unit.LocalPosition, WoundOf(unit));

        var force = Vector3.Zero;
        if (model.TimeBeforePhysical > 0)
        {
            force = openRagdoll(unit, killer, onlyGetForce: true, null);
            TimerMgr.Instance.Delay(model.TimeBeforePhysical, DelayOpenRagdoll, new object?[] { unit, killer, force });
        }
        else if (model.DeadAction == 0) force = openRagdoll(unit, killer, onlyGetForce: false, null);

        if (!unit.isBoss && !unit.isMountUnit) CountBody(unit);
        if (model.DeathScreenEffect != 0) SplashScreen(unit, model.DeathScreenEffect);
        return force;
    }

    /// <summary>Plays an effect that flies from the body to the camera, and stays there.</summary>
    static void SplashScreen(BaseUnit unit, uint effectId)
    {
        if (Data.MainCamera?.Transform is not { } eye || GameConfig.CameraEffectFlySpeed <= 0) return;
        var seconds = Vector3.Distance(unit.LocalPosition, eye.Position) / GameConfig.CameraEffectFlySpeed;
        EffectMgr.Instance.PlayUnitBindEffects(Data.myId, effectId, eye, unit.LocalPosition, seconds, delayTime: 0, movetype: 3, moveheight: 0, curveB: -1)
            ?.moveCompleteBindCamera = true;
    }

    static void LeaveBody(BaseUnit unit)
    {
        var (model, root) = (unit.ModelCfg!, unit.PlayerObj.Object);
        var body = unit.dieBehaviour ??= unit.isMountUnit ? root.AddComponent<MountDieBehaviour>() : root.AddComponent<PlayerDieBehaviour>();
        body.DissolveType = (DeadType)model.DissolveType;
        body.Init(unit);
        (body.remainLife, body.disappear) = (model.VanishTime, Math.Min(model.VanishTime, LongestFade));
        if (model.DeadAction == 0) return;
        unit.HitBox.Layer = LayerConstants.IgnoreRaycast;
        (body.remainLife, body.disappear) = (unit.AnimationControl.GetAnimationTime(model.DeadAction) + model.VanishTime, model.VanishTime);
        unit.AnimationControl.FadeIn(model.DeadAction);
    }

    /// <summary>Counts the bodies on the ground. If there are too many, the oldest is removed at once.</summary>
    static void CountBody(BaseUnit unit)
    {
        Data.deathUnit.Add(unit.Pid, unit);
        if (++Data.deathBodyVisiableCount < Data.deathBodyVisiableMax || Data.deathUnit.Dequeue() is not { } oldest) return;
        // The body is off the list, so removing it won't reduce the number of visible bodies: that is done here.
        Data.deathBodyVisiableCount--;
        oldest.dieBehaviour?.DestroyNow = true;
    }

    /// <summary>Colours the body, but not any frost on it. The materials are copied first, so that the unit can look normal again.</summary>
    public static void ChangeUnitDestroyMaterialColor(BaseUnit unit)
    {
        if (unit.isBoss || !unit.CanUseRes) return;
        var grey = new Color(GameConfig.DeathGrayColor_R, GameConfig.DeathGrayColor_G, GameConfig.DeathGrayColor_B, GameConfig.DeathGrayColor_A);
        foreach (var renderer in unit.ModelSlot?.rendererList ?? [])
            renderer.OrNull()?.Materials = Array.ConvertAll(renderer.SharedMaterials, source =>
            {
                if (source.Queue >= Queues.Transparent) return source;
                var copy = source.Clone();
                copy.Color = grey;
                return copy;
            });
    }
}
