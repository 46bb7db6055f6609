using JqClient.Config;
using JqClient.Move;
using JqClient.Weapon;

namespace JqClient;

/// <summary>
/// Anything that lives in a scene. Destroyed units never come back, but other objects may still refer to them, so check <see cref="CanUseRes"/>.
/// </summary>
public partial class Unit
{
    /// <summary>The unit's root in the scene, above the model and the hit box.</summary>
    public Transform PlayerObj;
    public BaseFreeMovementMotor Motor = null!;
    public bool ChangeMaterial;
    public SceneObject? ModelBox;
    public BaseClientUnitData baseClientData;
    public uint GeneralModelId;
    public BaseClientState clientState = null!;
    public bool IsDestroy;
    public BaseGeneralModelConfigData? ModelCfg;
    public SceneObject HitBox;
    public float modelHeight = 2;
    /// <summary>For scripts of other worlds.</summary>
    public Component? character;
    /// <summary>The unit that dealt the last hit shown on this one, and the row of that hit.</summary>
    public ulong AttackedId;
    public uint AttackHurtId;
    public List<Transform> DestroyList = [];
    public bool isBoss, isMonster;
    public List<Renderer> SkinMeshRenders = [];
    public bool NoHideALLRender = true;
    public string? BaseModelRes;
    /// <summary>Whether the unit exists only to load its model into the cache. It is then destroyed as soon as the model has loaded.</summary>
    public bool LoadCompleteToCache;
    public float VanishTime;
    /// <summary>An action to fade out as soon as the unit can move again. Scripts of other worlds may set it.</summary>
    public uint ServerActionId;
    public bool EffectSwitchAlplaShader;
    public float NowAlpha;
    public bool isMountUnit;
    public ulong MasterMountPid, MountPid;
    public Unit? MasterMountUnit, MountUnit;
    public uint playEffectMax, playSoundMax;
    /// <summary>Whether the unit stays hidden until it plays its entrance.</summary>
    public bool HasOccurAction;
    public Dictionary<string, UnitResLoadData> LoadList = [];
    public bool HasAvatarPart;
    public uint NormalModelId;

    public List<ItemSlot> ItemSlotList { get; set; } = [];
    /// <summary>The frame clock of skills and hurts; null until the first <see cref="AddKeyEvent"/>.</summary>
    public AnimationKey? KeyEvent;

    public Unit(BaseClientUnitData c)
    {
        baseClientData = c;
        PlayerObj = new SceneObject($"{c.Name}_{c.Pid}").Transform;
        HitBox = new SceneObject("HitBox", PlayerObj) { Tag = "HitBox" };
        HitCollider = HitBox.AddComponent<CapsuleCollider>();
        HitCollider.Radius = 0.5f;
        HitCollider.IsTrigger = true;
        HitCollider.Enabled = false;
    }

    public ulong Pid => baseClientData.Pid;
    public ulong Id => baseClientData.Pid;
    /// <summary>How the log names the unit. Not every unit has a name.</summary>
    public override string ToString() => string.IsNullOrEmpty(baseClientData.Name) ? $"unit {Pid}" : $"{baseClientData.Name} ({Pid})";
    /// <summary>The id as text. The unit's sounds are stored by it.</summary>
    internal string SoundKey => field ??= $"{Pid}";
    public float Speed => baseClientData.Speed;
    public bool IsDead { get; set; }
    public bool IsRideOn => MountUnit != null;
    public bool LoadComplete { get; set; }
    public bool FirstLoadModel { get; set; } = true;
    /// <summary>Whether the unit stays hidden after its model has loaded, until something shows it.</summary>
    public bool HideOnLoad { get; set; }

    /// <summary>Whether the model has loaded, so that bones, renderers and colliders can be used.</summary>
    public bool CanUseRes => !IsDestroy && LoadComplete;

    public bool IsJump { get; set; }
    public Zr.Game.Vector3 JumpStartXZSpeed { get; set; }
    public void OnStartJump() => IsJump = true;
    public void OnStopJump() => IsJump = false;

    public Dictionary<ulong, uint> CreationHits { get; set; } = [];
    public Dictionary<ulong, double> CreationHitIntervalTimes { get; set; } = [];

    public virtual float ColliderRadius => 0;
    public virtual bool IgnoreAutoGetAim => false;
    public virtual bool IsMinion => false;
    public virtual void OnProbe(bool forceSetPos, Vector3 from, Vector3 to) { }
    public virtual void LoadModel(uint modelId, bool saveModel) { }
    public virtual void PlayModelCfgEffect() { }
    public virtual void AddKeyEvent() { }
    public virtual void SetJumpY(float jumpY) { }
    public virtual void SpawnActionComplete() { }
    public virtual void OnUpdate(float deltaTime) { }
    public virtual void OnLateUpdate(float deltaTime) { }
    public virtual void OnFixedUpdate(float deltaTime) { }
    public virtual void DestroyUnit(bool noClearData) { }
    public virtual void OnHit() { }
    public virtual void ShowClickEffect(bool isShow) { }
}
