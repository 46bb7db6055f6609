using JqClient.Engine.Plugin;
using JqClient.Expression;
using Mox.Config;

namespace Mox.Units;

/// <summary>A unit of the game, and the base of all kinds of units. Its constructor calls <see cref="InitReset"/> before theirs run.</summary>
public partial class BaseUnit : Unit
{
    public readonly UnitStateMachine StateMachine;
    public readonly ClientState State;
    public ModelSlot? ModelSlot;
    public readonly Manager.Unit.UnitEffectControl effectControl;
    /// <summary>Removes the body once the unit has been dead for a while.</summary>
    public Effect.PlayerDieBehaviour? dieBehaviour;
    /// <summary>The unit's own table in the Lua scripts, and the scripted object that shows its name and bars.</summary>
    public ScriptTable? luaBaseUnit, hudController;
    /// <summary>Scripts that are stepped together with the unit.</summary>
    public readonly List<IJqBehaviour> scriptList = [];
    /// <summary>Whether this unit can become the hero's target automatically.</summary>
    public bool CanBeLocked = true;
    public bool modelHideForMax, transformationState;
    public ulong lockTargetId;
    /// <summary>The action group that the unit had before it began to ride or sneak.</summary>
    public uint LastActionGroupId;
    public Coroutine? delayAttackEffectiveCo, stiffCo, castEndCo;
    /// <summary>The unit's face, if it has one, and the game time at which it blinks next.</summary>
    public UnitExpression? unitExpression;
    public double unitExpressionCheckTime;
    public uint Mass { get; set; }

    /// <summary>The unit's data. The player's hero gets a new record in every scene, but keeps his states.</summary>
    public ClientUnitData ClientData
    {
        get => (ClientUnitData)baseClientData;
        set
        {
            baseClientData = value;
            value.StateMachine = StateMachine;
        }
    }

    public delegate void OnLoadComplete(BaseUnit sender, EventArgs args);

    /// <summary>Raised when the unit's first model has loaded, after every load, and when a model was loaded only for the cache.</summary>
    public event OnLoadComplete? OnFirstLoadCompleteHandler, OnLoadCompleteHandler, OnCacheCompleteHandler;

    public BaseUnit(ClientUnitData c, UnitStateMachine usm) : base(c)
    {
        luaBaseUnit = ScriptState.Current == null ? null : LuaUtils.CreateLuaBaseUnit(c.Pid);
        effectControl = new Manager.Unit.UnitEffectControl(this);
        base.Motor = PlayerObj.Object.AddComponent<FreeMovementMotor>();
        Motor.tr = PlayerObj;
        Motor.unit = Motor.baseunit = this;
        StateMachine = usm;
        ClientData = c;
        clientState = State = new ClientState(this) { KeyDownDirection = c.direction };
        InitReset(false);

        if (c.ModelId != 0 && GeneralModelConfig.GetConfig(c.ModelId) is { } row)
        {
            ModelCfg = new GeneralModelData(row);
            AnimationControl.modelId = ModelCfg.Model;
            if (ModelCfg.ActionGroup != 0) State.ActionGroupId = ModelCfg.ActionGroup;
        }
        State.MaxIntervalTime = GameConfig.ClientMaxIntervalTime;
        State.MaxSyncIntervalTime = ServerPushInterval;
    }

    public new FreeMovementMotor Motor => (FreeMovementMotor)base.Motor;

    /// <summary>The radius that others use to reach the unit.</summary>
    public override float ColliderRadius =>
        ModelCfg is { BodyRadius: > 0 } ? ModelCfg.BodyRadius * ModelCfg.ZoomRate : CanUseRes ? HitCollider.Radius : 0;

    public virtual DestructibleUnitType GetDestructibleUnitType() => DestructibleUnitType.BaseUnit;
    public virtual float GetBodyRadius() => 0;
    public virtual uint GetCollisionType() => 0;
    public virtual uint GetCurrentNormalSkill() => 0;
    public virtual float GetAttack() => 0;
    public virtual float GetMagicAttack() => 0;
    public virtual float GetDefense() => 0;
    public virtual float GetMagicDefense() => 0;
    public virtual void SetAttacker(BaseUnit? unit) { }

    /// <summary>Whether the unit is chasing or attacking the player's hero.</summary>
    internal virtual bool HuntsHero => false;

    protected T? Agent<T>() where T : Component => PlayerObj.OrNull()?.Object.GetComponent<T>();
    public float BodyRadius => GetBodyRadius();

    /// <summary>The distance that ranges use: from the place, or from the other unit's centre, to the edge of this unit's body.</summary>
    public float DistanceFrom(Vector3 place) => Reach.To(place, LocalPosition, BodyRadius);
    public float DistanceTo(BaseUnit other) => other.DistanceFrom(LocalPosition);

    /// <summary>Puts the unit into the scene. With hasRes it is the player's hero, who comes from another scene with his model.</summary>
    public virtual void InitReset(bool hasRes)
    {
        if (!PlayerObj.Alive())
        {
            LogUtils.Warn($"{this} can't enter the scene, because it no longer exists");
            return;
        }
        PlayerObj.SetParent(Data.UnitLayer.Transform, keepWorld: false);
        PlayerObj.LocalEulerAngles = ClientData.euler;
        Motor.FacingDirection = ClientData.direction;
        Motor.SetMoveData(null);
        IsDestroy = false;
        if (hasRes)
        {
            // If the hero had another shape in the last scene, he changes back.
            if (ClientData.ModelChanged) (ClientData.ModelId, ClientData.ModelChanged) = (NormalModelId, false);
            transformationState = false;
            ResetRenderAnimation();
            State.LeaveDead(true);
            State.ActionGroupId = ActionGroups.Normal;
            LoadModel(ClientData.ModelId, true);
            ResetActionGroupId(false);
            PlayModelCfgEffect();
        }
        Put(ClientData.position);
        IsDead = false;
    }

    internal void TellHud(string function, params object?[] args)
    {
        if (hudController != null) LuaUtils.CallLuaFunctionWithSelf(function, hudController, args);
    }
}

public enum DestructibleUnitType { BaseUnit = 1, BuildingUnit = 2 }
