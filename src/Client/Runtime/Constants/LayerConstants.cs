namespace JqClient.Constants;

/// <summary>The layers of scene objects: names, and their numbers as the engine knows them.</summary>
public static class LayerConstants
{
    public const string DEFAULT = "Default";
    public const string FLOOR = "floor";
    public const string DECORATION = "decoration";
    public const string DROP = "drop";
    public const string DUMMYWALL = "dummywall";
    public const string DESTROYABLE = "destroyable";
    public const string ENEMY = "enemy";
    public const string PET = "pet";
    public const string PLAYER = "player";
    public const string SKILL_EFFECT = "skilleffect";
    public const string ultskillEffect = "ultskillEffect";
    public const string ENEMY_SKILL_EFFECT = "enemySkillEffect";
    public const string ENEMY_DEFEND = "enemyDefend";
    public const string ATTACKBOX = "attackbox";
    public const string TransparentFX = "TransparentFX";
    public const string OBSERVE = "Observe";
    public const string DOOR = "door";
    public const string TEMPRENDER = "temprender";
    public const string UI = "UI";
    public const string FrontUI = "frontUI";
    public const string RAGDOLL = "ragdoll";
    public const string FURNITURE = "furniture";
    public const string BUILDING = "building";
    public const string DRAWING = "drawing";
    public const string HELP_AIM = "helpAim";
    public const string MOVE = "move";

    public static readonly int Default = 0, IgnoreRaycast = 2;
    public static readonly int Ui = Layers.Number(UI), Floor = Layers.Number(FLOOR), Decoration = Layers.Number(DECORATION),
        Destroyable = Layers.Number(DESTROYABLE), Enemy = Layers.Number(ENEMY), Skilleffect = Layers.Number(SKILL_EFFECT),
        UltskillEffect = Layers.Number(ultskillEffect), Pet = Layers.Number(PET), Player = Layers.Number(PLAYER),
        Ragdoll = Layers.Number(RAGDOLL), EnemySkillEffect = Layers.Number(ENEMY_SKILL_EFFECT), HelpAim = Layers.Number(HELP_AIM),
        Observe = Layers.Number(OBSERVE), Furniture = Layers.Number(FURNITURE), Building = Layers.Number(BUILDING), Drawing = Layers.Number(DRAWING);

    public static readonly int aimLayer = 1 << Player | 1 << Enemy | 1 << Pet;
    public static readonly int aimAllLayer = 1 << Player | 1 << Enemy | 1 << Floor | 1 << Decoration;
}
