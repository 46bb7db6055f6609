using System.Text.RegularExpressions;

namespace Mox.Engine;

// Names and rules for tools that pack other worlds. Ours is packed by tools/World, which doesn't need them.
partial class BundleConsts
{
    // Names and endings of the packer's files.
    public const string BUNDLE_DEP_FILE_EXT = ".dep", META_FILE_EXT = ".meta", SCRIPT_SUFFIX = ".cs", SVN_FILE_SUFFIX = ".svn";
    public const string TEMP_PREFAB_SUFFIX = ".temp.prefab", TEMP_MATERIAL_SUFFIX = "_clone.mat";
    public const string TEMP_SCENE_SUFFIX = SCENE_NAME_SUFFIX + SCENE_FILE_EXT;
    public const string MAC_USELESS_FILE_PREFIX = ".";
    public const string SHADER_BUNDLE_NAME = "Shaders.bundle", SCENE_ROOT_NAME = "SceneRoot";
    public const string USELESS_RENDERER_ROOT_NAME = "scene", USELESS_RENDERER_ROOT_NAME_1 = "Scene";
    public const string LOG_FILE_NAME = "build.log", LOG_TIME_FORMATTER = "yyyy-MM-dd hh:mm:ss";
    public const string BUILT_IN_SHADER_FILE = "built_in_shader.log";

    // Which files are packed.
    public const string SCENE_FILE_SEARCH_PATTERN = "*" + SCENE_FILE_EXT, PREFAB_FILE_SEARCH_PATTERN = "*.prefab";
    public const string ASSET_FILE_SEARCH_PATTERN = "*.*", SHADER_FILE_SEARCH_PATTERN = "*.shader", MATERIAL_FILE_SEARCH_PATTERN = "*.mat";
    public static readonly HashSet<string> IGNORE_SUFFIX_SET = [".cs", ".shader", ".controller", ".dll", ".giparams"];
    public static readonly string[] BUILT_IN_MESH_NAME = [".asset", "Font Material"];

    [GeneratedRegex(@"[\u4E00-\u9FA5]")]
    public static partial Regex CHINESE_REGEX { get; }

    // How the packer finds the files that have changed since the last packing.
    public const string CHECK_SVN_SCRIPT = "check_svn_status.bat", CHECK_SVN_OUTPUT = "svn_status.xml";
    public const string STATUS_ENTRY_XPATH = "status/target/entry", STATUS_XPATH = "wc-status";
    public static readonly HashSet<string> CHECK_SVN_SUFFIX_SET = [".mat", ".fbx", ".anim", ".wav"];
    public static readonly HashSet<string> REBUILD_STATUS_SET = ["added", "unversioned", "modified"];

    // The folders whose files are packed.
    public const string UI_PREFAB_PATH = "Assets/Res/Prefab/GUI", UI_FONT_PATH = "Assets/Res/Font", UI_ATLAS_PATH = "Assets/Res/Atlas/UI";
    public static readonly HashSet<string> SHADER_FOLDER_SET = ["Res/Shaders"];

    public static readonly HashSet<string> SCENE_PATH_SET = Below("Res/Scenes/",
        "Base", "Biochemical", "Desert", "Desert2", "Farm", "home", "home2", "home3", "home4", "Maples", "Parkinglot", "Snow",
        "ThreeLevelResources", "ThreeStone", "ThreeStone2", "world");

    public static readonly HashSet<string> PREFAB_PATH_SET =
    [
        .. Below("Assets/Res/Prefab/", "Building", "Character", "Effect/", "Gahter/", "Weapon/", "World/", "BuildingBroke/", "Drawing/"),
        UI_PREFAB_PATH, UI_FONT_PATH, UI_ATLAS_PATH,
    ];

    public static readonly HashSet<string> OTHER_ASSET_PATH_SET =
    [
        .. Below("Res/Textures/", "EffectTextures", "HeroTextures", "UI/Loading", "UI/Login", "UI/Content/MiniMap/Map", "UI/Bg", "Default"),
        "Res/Sprite", "Res/Material", "Res/Models/Characters/Heroes/DefaultHero/Model/shizhuang01_skin.fbm", CHARACTER_DEFAULT_MATERIAL_PATH,
    ];

    // How the packer detaches references from templates, which are linked again after loading.
    public const int MAX_DETACH_DEPTH = 0;
    public const string NEED_ANIMATOR_PATH = "Assets/Res/Prefab/Character", NO_DETACH_ANIMATION_PATH = NEED_ANIMATOR_PATH;
    public const string GUID_START_STR = "guid:", MONO_START_STR = "m_Script:", MONO_END_STR = "--- !u!";
    public static readonly string[] NO_DETACH_PREFAB_NAME = ["DestroyableObjs", "scene_config"];
    public static readonly HashSet<string> NO_DETACH_DEP_SET = ["uiatlas.cs", "uifont.cs"];

    /// <summary>Replaces each standard shader that a source file may name with one of the game's own.</summary>
    public static readonly Dictionary<string, string> BUILTIN_QV2_SHADER_MAP = new()
    {
        ["Standard"] = "Mox/Scene/Environment_Simple",
        ["Particles/Additive"] = "Mox/Effect/Particles/Additive",
        ["Particles/Additive (Soft)"] = "Mox/Effect/Particles/Additive",
        ["Particles/Alpha Blended"] = "Mox/Effect/Particles/Alpha Blended",
        ["Particles/Alpha Blended Premultiply"] = "Mox/Effect/Particles/Alpha Blended Premultiply",
        ["Mobile/Particles/Alpha Blended"] = "Mox/Effect/Particles/Alpha Blended",
    };

    static HashSet<string> Below(string folder, params string[] names) => [.. Array.ConvertAll(names, name => folder + name)];
}
