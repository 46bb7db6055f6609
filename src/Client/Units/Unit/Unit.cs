using JqClient.Config;
using JqClient.Move;
using JqClient.Weapon;

namespace JqClient;

/// <summary>Whatever lives in a scene. Destroyed units never come back, but others may still hold them: ask <see cref="CanUseRes"/>.</summary>
public partial class Unit
{
    /// <summary>The root in the scene; the model and the hit box hang below it.</summary>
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
    /// <summary>Used by scripts only.</summary>
    public Component? character;
    /// <summary>Who dealt the last hit shown on this unit, and with which hurt row.</summary>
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
    /// <summary>An action that is faded out as soon as the unit may move again; scripts set it.</summary>
    public uint ServerActionId;
    public bool EffectSwitchAlplaShader;
    public float NowAlpha;
    public bool isMountUnit;
    public ulong MasterMountPid, MountPid;
    public Unit? MasterMountUnit, MountUnit;
    public uint playEffectMax, playSoundMax;
    /// <summary>Whether the unit stays hidden until it plays the action with which it appears.</summary>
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
    /// <summary>The id as text, under which the unit's sounds are kept.</summary>
    internal string SoundKey => field ??= $"{Pid}";
    public float Speed => baseClientData.Speed;
    public bool IsDead { get; set; }
    public bool IsRideOn => MountUnit != null;
    public bool LoadComplete { get; set; }
    public bool FirstLoadModel { get; set; } = true;
    /// <summary>Whether the unit stays hidden when its model has loaded, until someone shows it.</summary>
    public bool HideOnLoad { get; set; }

    /// <summary>Whether the model is there, so that bones, renderers and colliders may be used.</summary>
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
