/*
 * Ties the names of the game's layers to numbers, and makes bit masks for aiming from them. A
 * layer's number is its place in one array plus 6; registration and lookup both read that array,
 * so they agree. Register has to run before scene files that name these layers are read. The
 * static fields build on each other from top to bottom, so their order matters.
 */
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

    // The number of the game's first layer. The engine itself uses the lower numbers.
    const int First = 6;
    /// <summary>
    /// The order sets the numbers: FLOOR is 6, PLAYER 9 and MOVE, the last, 28. An entry put in the
    /// middle shifts those after it, and an int mask has bits only up to 31.
    /// </summary>
    static readonly string[] own =
    [
        FLOOR, DECORATION, DROP, PLAYER, ENEMY, PET,
        DUMMYWALL, DESTROYABLE, SKILL_EFFECT, ultskillEffect,
        ENEMY_SKILL_EFFECT, ENEMY_DEFEND, ATTACKBOX, OBSERVE, DOOR,
        TEMPRENDER, FrontUI, RAGDOLL, FURNITURE, BUILDING,
        DRAWING, HELP_AIM, MOVE,
    ];

    /// <summary>Lets scene files name the game's layers.</summary>
    internal static void Register()
    {
        for (var i = 0; i < own.Length; i++) Layers.Register(First + i, own[i]);
    }

    /// <summary>
    /// Names missing from the array, such as UI, give -1 here and are looked up in the engine.
    /// </summary>
    static int Number(string name) => Array.IndexOf(own, name) is >= 0 and var i ? First + i : Layers.Number(name);

    public static readonly int Default = 0, IgnoreRaycast = 2;
    /// <summary>
    /// Has to stay below the array, which would otherwise still be null when Number reads it.
    /// </summary>
    public static readonly int Ui = Number(UI), Floor = Number(FLOOR), Decoration = Number(DECORATION),
        Destroyable = Number(DESTROYABLE), Enemy = Number(ENEMY), Skilleffect = Number(SKILL_EFFECT),
        UltskillEffect = Number(ultskillEffect), Pet = Number(PET), Player = Number(PLAYER),
        Ragdoll = Number(RAGDOLL), EnemySkillEffect = Number(ENEMY_SKILL_EFFECT), HelpAim = Number(HELP_AIM),
        Observe = Number(OBSERVE), Furniture = Number(FURNITURE), Building = Number(BUILDING), Drawing = Number(DRAWING);

    /// <summary>
    /// Bits 9, 10 and 11, together 3584. Set before the numbers above, it would be built from
    /// zeros.
    /// </summary>
    public static readonly int aimLayer = 1 << Player | 1 << Enemy | 1 << Pet;
    /// <summary>
    /// Adds floor and decoration but leaves pets out: 512 + 1024 + 64 + 128 = 1728.
    /// </summary>
    public static readonly int aimAllLayer = 1 << Player | 1 << Enemy | 1 << Floor | 1 << Decoration;
}
