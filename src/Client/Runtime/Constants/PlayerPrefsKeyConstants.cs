/*
 * Holds the names under which the client stores settings, login data, prices and marks of what has
 * already happened. A value is found only by its exact key, so changing a string here loses what
 * is stored under the old one. Keys with placeholders need as many arguments as they have places,
 * or string.Format throws. The others are the same whichever player is logged in.
 */
namespace Mox.Constants;

/// <summary>The keys of the stored settings. Placeholders such as {0} are filled in, for example with the player's id.</summary>
public static class PlayerPrefsKeyConstants
{
    public const string LoginIP = "LoginIP";
    public const string LoginPort = "LoginPort";
    public const string LoginZone = "LoginZone";
    public const string GameUserId = "GameUserId";
    public const string ServerId = "ServerId";
    public const string GDPRPassed = "GDPRPassed";
    /// <summary>
    /// The underscore keeps pairs apart: 1 and 23 give "equiptip1_23", while 12 and 3 give
    /// "equiptip12_3".
    /// </summary>
    public const string EQUIP_TIP_KEY = "equiptip{0}_{1}";
    public const string PlayerVolume = "PlayerVolume";
    public const string AudioVolume = "AudioVolume";
    public const string MusicVolume = "MusicVolume";
    /// <summary>
    /// The stored key differs from the constant's name, so look for the value when inspecting
    /// stored settings.
    /// </summary>
    public const string OffLineTime_Key = "Tav_Off_Line_Time_Key";
    public const string KEY_PREFERRED_LANGUAGE = "PREFERRED_LANGUAGE";
    public const string GRAPHIC_QUALITY_SETTING = "GRAPHIC_QUALITY_SETTING";
    public const string CACHE_PURCHASE_LIST = "CACHE_PURCHASE_LIST";
    /// <summary>
    /// Takes one argument: 7 gives "guidetip_7".
    /// </summary>
    public const string GUIDE_TIP_KEY = "guidetip_{0}";
    public const string PAY_PRICE_SYMBOLE = "price_symbole";
    public const string PAY_PRICE_EXCHANGE_RATE = "price_exchange_rate";
    /// <summary>
    /// A key of its own, though it begins with the whole of PAY_PRICE_SYMBOLE; a search by prefix
    /// would find both.
    /// </summary>
    public const string PAY_PRICE_SYMBOLE_BACK = "price_symbole_back";
    public const string CHAT_BUBBLE_SHOWED_KEY = "chatbubble_{0}_{1}";
    public const string WORLD_TIMING_RAID_TIP = "worldTimingRaidTip{0}_{1}";
    /// <summary>
    /// Unlike WORLD_TIMING_RAID_TIP it has no placeholder, so there is one entry whatever the raid.
    /// </summary>
    public const string WORLD_OPENING_RAID_TIP = "worldPvpRaidTip";
    public const string WORLD_PVP_WARNING_PANEL = "worldPvpWaringPanel";
    public const string SHOP_OB_NEW_KEY = "shopOpenBoxNew_{0}_{1}";
    public const string LOGIN_ACT_FIRST_TIP = "LoginActFirstTip";
    public const string LOGIN_ACT_PUSH_INIT = "LoginActPushInit";
    public const string NEWER_GIFT_PUSH_INIT = "NewerGiftPushInit";
    public const string PUSH_GIFT_PUSH_INIT = "PushGiftPushInit";
    public const string NEWER_GUIDE_WORLD_MAP_TIP = "NewerGuideWorldMapTip";
    public const string HOME_ZOMBIE_TIP_KEY = "homezombie_{0}";
    public const string VERSION_NOTICE = "VersionNotice";
    public const string PICKUP_FIRST_PET = "PickupFirstPet";
    public const string IS_DEATH_ED = "IsDeathed";
    public const string FIRST_GO_TO_HOME2 = "GoToHome2";
    public const string FIRST_TAKE_ALL = "first_take_all_button_animation";
    public const string FIRST_GET_DEER_MEAT = "first_get_deer_meat";
    public const string ADJUST_EVENT_MOVE = "adjustEventMove";
    public const string ADJUST_EVENT_PICK_UP = "adjustEventPickUp";
    /// <summary>
    /// Separate from ADJUST_EVENT_MOVE, so a value stored for one service doesn't count for the
    /// other.
    /// </summary>
    public const string APPSFLYER_EVENT_MOVE = "appsFlyerEventMove";
    public const string APPSFLYER_EVENT_PICK_UP = "appsFlyerEventPickUp";
    public const string CANCEL_ENERGY_MANDATORY = "cancelEnergyMandatory";
    public const string OPENING_CINEMATIC_COMPLETE = "openingCinematicComplete";
    public const string SEVEN_DAYS_REWARD_PANEL_SKIP = "sevenDaysRewardPanelSkip";
    public const string PLAYER_FIRST_GOTO_WORLD = "player_first_goto_world";
    public const string TUTORIAL_STEP_RECORD = "tutorial_step_record";
}
