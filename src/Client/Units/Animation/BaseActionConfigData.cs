namespace JqClient.Actions;

/// <summary>One playable action of a model. All models named in its table row share this record, so never change it.</summary>
public class BaseActionConfigData
{
    public uint Id;
    public uint[]? ActionEffect;
    /// <summary>Seconds before each effect starts; null starts all at once.</summary>
    public float[]? ActionEffectFrames;
    /// <summary>The name of the clip; an action without one shows nothing.</summary>
    public string? AniName, OriginalAniName;
    /// <summary>The walking speed that the clip was made for.</summary>
    public float BaseSpeed;
    public string? BlendMode;
    /// <summary>Whether the clip always runs, even unseen, as long as the unit has this <see cref="Group"/> and <see cref="Equip"/>.</summary>
    public bool Enable;
    public uint Equip, Group;
    public bool NoFolCrossfade, NoPreCrossfade;
    /// <summary>The animation layer in which the clip plays. Only clips in layers 4, 5 and 6 can fade out.</summary>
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
    /// <summary>When each foot touches the ground, as shares of the clip from 0 to 1: start and end for the left foot, then for the right one.</summary>
    public float[]? FootPlayPer;

    string? copyName;

    /// <summary>The key of the record among its model's actions.</summary>
    internal uint Key => AnimationUtil.GetActionType(Type, Group, Equip);

    /// <summary>The name of this action's own copy of a clip that another action of the model also plays.</summary>
    public string GetAnimClipName() => copyName ??= $"{Type}_{Equip}_{Group}_{OriginalAniName}";

    public override string ToString() => string.Create(System.Globalization.CultureInfo.InvariantCulture,
        $"ActionEffect={ActionEffect} ActionEffectFrames={ActionEffectFrames} AniName={AniName} OriginalAniName={OriginalAniName}"
        + $" BaseSpeed={BaseSpeed} BlendMode={BlendMode} Enable={Enable}Equip={Equip} Group={Group} NoFolCrossfade={NoFolCrossfade}"
        + $" Layer={Layer} MaxSpeedPer={MaxSpeedPer} MinSpeedPer={MinSpeedPer} OnlyBone={OnlyBone} OnlyBoneWhenMove={OnlyBoneWhenMove}"
        + $" OnlyBreakBone={OnlyBreakBone} Speed={Speed} Type={Type} Velocity={Velocity} WrapMode={WrapMode}");
}
