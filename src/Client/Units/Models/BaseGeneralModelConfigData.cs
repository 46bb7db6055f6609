namespace JqClient.Config;

/// <summary>The model row of a unit. Each unit has its own copy, which a buff or a transformation may change.</summary>
public class BaseGeneralModelConfigData
{
    public uint ActionGroup, ActiveActionGroup, BattleActionGroup;
    public uint[] BloodCritEffect = [], BloodNormalEffect = [];
    public float BodyHeight, BodyRadius;
    public uint BodySize, DeadAction;
    public float DeadExplosionForce;
    public uint[] DeathEffect = [];
    public float[] DeathEffectDelay = [];
    public uint DeathScreenEffect, DissolveType;
    public uint[] Effect = [];
    public float ExplodeChance;
    public uint[] ExplodeEffect = [];
    public uint FootSound;
    public bool HasCommonHurtAction, HasTurnAction;
    public uint Id, IdleSound;
    public uint[] IdleRandomAction = [];
    public bool IgnoreCollider;
    public float InteractiveColliderScale;
    public uint[] IntoFightEffect = [];
    public bool IsEmptyAction;
    public uint[] LeaveFightEffect = [];
    public float MassRate;
    public uint MaterialType;
    public string Model = "", ModelLow = "", WeaponModel = "";
    public Zr.Game.Vector3 WeaponModelAngle;
    public string BagModel = "";
    public Zr.Game.Vector3 BagModelAngle;
    public uint[] ModelChangeEffectIds = [];
    public float[] ModelChangeForHps = [];
    public uint[] ModelChangeIds = [];
    public float NameboardHeight;
    public bool NoShowFlash, OnDeathActionForPhysics, OnlyUpBodyRotation;
    public float RunSpeed;
    public uint[] RunRandomAction = [], SceneSoundEffect = [];
    public uint SceneSoundEffectParm;
    public float ShowBlood, ShowBloodInterval, TimeBeforePhysical, TurningSmoothing;
    public bool TwoBodyFace;
    public float VanishTime, ZoomRate;
    public bool IsHurtBlur;
    public float ShadowSize, FlashRimPower;
    public uint[] DeadModels = [];
    public bool IsFlyModel;
    /// <summary>The table has a column with this name too, but its value isn't copied here.</summary>
    [NotData] public bool IsBuildingModel;
    public string[] ItemNames = [];
}
