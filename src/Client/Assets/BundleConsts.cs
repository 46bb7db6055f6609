using System.Text.RegularExpressions;

namespace Mox.Engine;

/// <summary>The paths of packed assets. Names from the tables replace {0} and {1}.</summary>
public static partial class BundleConsts
{
    public const string BUNDLE_FILE_EXT = ".bundle";
    public const string ASSET_FOLDER_NAME = "Assets/";
    public const string BUNDLE_FOLDER_NAME = "/StreamingAssets";
    public const string PATH_SPLITTOR = "/";
    public const string SCENE_BUNDLE_PATH_FORMATTER = "res/scenes/{0}/scene/{0}.scene{1}";
    public const string SCENE_NAME_SUFFIX = "_Main";
    public const string SCENE_COMP_REF_SLOT_NODE = "ComponentRefSlot";
    public const string STATIC_OBJ_ROOT_NAME = "EnvStaticObjects";

    public const string BUILDING_BUNDLE_PATH_FORMATTER = "Res/Prefab/Building/{0}.prefab";
    public const string FURNITURE_SELECT_BUNDLE_PATH = "Res/Prefab/Building/prb_FurnitureSelect.prefab";
    public const string BUILDING_BROKEN_BUNDLE_PATH_FORMATTER = "Res/Prefab/BuildingBroke/{0}.prefab";
    public const string CHARACTER_BUNDLE_PATH_FORMATTER = "Res/Prefab/Character/{0}.prefab";
    public const string EFFECT_BUNDLE_PATH_FORMATTER = "Res/Prefab/Effect/{0}/{1}.prefab";
    public const string ITEM_BUNDLE_PATH_FORMATTER = "Res/Prefab/Item/{0}.prefab";
    public const string ANIMATION_BUNDLE_PATH_FORMATTER = "Res/Prefab/Animation/{0}.anim";
    public const string DESTROYABLE_BUNDLE_PATH_FORMATTER = "Res/Destroyable/Prefab/{0}.prefab";
    public const string LOOT_BUNDLE_PATH_FORMATTER = "Res/Prefab/Loot/{0}.prefab";
    public const string Projector_BUNDLE_PATH_FORMATTER = "Res/Prefab/Projector/{0}.prefab";
    public const string WEAPON_BUNDLE_PATH_FORMATTER = "Res/Prefab/Weapon/{0}.prefab";
    public const string CHARACTER_AVATAR_BUNDLE_PATH_FORMATTER = "Res/Prefab/Character/Avatar/{0}.prefab";
    public const string EFFECT_MATERIAL_BUNDLE_PATH_FORMATTER = "Res/Prefab/Effect/MaterialCube/{0}.prefab";
    public const string GATHER_BUNDLE_PATH_FORMATTER = "Res/Prefab/Gahter/{0}.prefab";
    public const string WORLD_BUNDLE_PATH_FORMATTER = "Res/Prefab/World/{0}.prefab";
    public const string WORLD_SELECT_BUNDLE_PATH = "Res/Prefab/World/prb_WorldSelect.prefab";
    public const string WORLD_PICK_BODY_LIGHT_BUNDLE_PATH = "Res/Prefab/Effect/Common/Prb_Effect_WorldLight.prefab";
    public const string DRAWING_BUNDLE_PATH_FORMATTER = "Res/Prefab/Drawing/{0}.prefab";
    public const string LUOTO_SHOWER_MAT_PATH = "Res/Material/HeroMaterial/mat_luoti_Showerall.mat";
    public const string LUOTO_REVIEW_MAT_PATH = "Res/Material/HeroMaterial/mat_luoti02_all.mat";
    public const string LUOTO_SLEEP_MAT_PATH = "Res/Material/HeroMaterial/mat_luoti_all.mat";
    public const string CHARACTER_DEFAULT_MATERIAL_PATH = "Res/Models/Characters/Heroes/DefaultHero/Model/Materials";

    public const string PREFAB_SUFFIX = ".prefab", SCENE_SUFFIX = ".scene", ANIMATION_SUFFIX = ".anim";
    public const string TEXTURE_SUFFIX = ".tex", MESH_SUFFIX = ".mesh", MATERIAL_SUFFIX = ".mat";
    /// <summary>The extension of a scene file before it is packed.</summary>
    public const string SCENE_FILE_EXT = ".json";

    /// <summary>Maps the extension of a source file to that of the packed asset. All other extensions stay as they are.</summary>
    public static readonly Dictionary<string, string> EXT_SUFFIX_DICT = new()
    {
        [SCENE_FILE_EXT] = SCENE_SUFFIX,
        [".jpg"] = TEXTURE_SUFFIX, [".jpeg"] = TEXTURE_SUFFIX, [".tga"] = TEXTURE_SUFFIX, [".bmp"] = TEXTURE_SUFFIX,
        [".png"] = TEXTURE_SUFFIX, [".tiff"] = TEXTURE_SUFFIX, [".gif"] = TEXTURE_SUFFIX,
    };

    [GeneratedRegex(@"\s+")]
    public static partial Regex WHITE_SPACE_REGEX { get; }
}
