namespace JqClient.Actions;

/// <summary>One playable action of a model. All models that its table row names share the record: change nothing in it.</summary>
public class BaseActionConfigData
{
    public uint Id;
    public uint[]? ActionEffect;
    /// <summary>Seconds before each effect starts; null starts all at once.</summary>
    public float[]? ActionEffectFrames;
    /// <summary>The name of the clip; an action without one shows nothing.</summary>
    public string? AniName, OriginalAniName;
    /// <summary>The walking speed that the clip is made for.</summary>
    public float BaseSpeed;
    public string? BlendMode;
    /// <summary>The clip runs from the start, unseen or at full weight, while <see cref="Group"/> and <see cref="Equip"/> are the unit's.</summary>
    public bool Enable;
    public uint Equip, Group;
    public bool NoFolCrossfade, NoPreCrossfade;
    /// <summary>Only layers 4, 5 and 6 can fade out.</summary>
    public uint Layer;
    public float MaxSpeedPer, MinSpeedPer;
    public string[]? OnlyBone;
    public bool OnlyBoneWhenMove;
    public string[]? OnlyBreakBone;
    public float Speed;
    public uint Type;
    public Zr.Game.Vector3 Velocity;
    public uint WrapMode;
    public uint[]? FootEffectIds;
    /// <summary>When the feet come down, as parts of the clip: left from and to, right from and to.</summary>
    public float[]? FootPlayPer;

    string? copyName;

    /// <summary>The key under which the record stands among its model's actions.</summary>
    internal uint Key => AnimationUtil.GetActionType(Type, Group, Equip);

    /// <summary>The name of this action's own copy of a clip that another action of the model plays too.</summary>
    public string GetAnimClipName() => copyName ??= $"{Type}_{Equip}_{Group}_{OriginalAniName}";

    public override string ToString() => string.Create(System.Globalization.CultureInfo.InvariantCulture,
        $"ActionEffect={ActionEffect} ActionEffectFrames={ActionEffectFrames} AniName={AniName} OriginalAniName={OriginalAniName}"
        + $" BaseSpeed={BaseSpeed} BlendMode={BlendMode} Enable={Enable}Equip={Equip} Group={Group} NoFolCrossfade={NoFolCrossfade}"
        + $" Layer={Layer} MaxSpeedPer={MaxSpeedPer} MinSpeedPer={MinSpeedPer} OnlyBone={OnlyBone} OnlyBoneWhenMove={OnlyBoneWhenMove}"
        + $" OnlyBreakBone={OnlyBreakBone} Speed={Speed} Type={Type} Velocity={Velocity} WrapMode={WrapMode}");
}
