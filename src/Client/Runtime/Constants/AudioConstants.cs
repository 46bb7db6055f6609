/*
 * Gives names to entries of the sound table, in one class for shared sounds and one for zombies. A
 * sound is found by the constant's value, which has to match its entry in the table to the letter.
 * Several occasions have two entries, a plain one and one that begins with "voice_", and the
 * constants' names don't always show which is which.
 */
namespace Mox.Constants;

/// <summary>Sounds that several screens share, by their names in the sound table.</summary>
public static class CommonAudioConstants
{
    public const string TREE_FALL = "tree_fall";
    public const string TOOLS_BREAK = "tools_break";
    public const string ITEM_DRAG = "drag";
    public const string ITEM_DROP = "drop";
    public const string UI_CRAFT_SUCCESS = "craft_success";
    /// <summary>
    /// The plain sound; PLAYER_FULL_BAG_AND_PUTIN_ITEM holds the "voice_" entry for the same
    /// occasion.
    /// </summary>
    public const string FULL_BAG_AND_PUTIN_ITEM = "inventory_full";
    public const string CHARACTER_RELAXATION = "voice_relaxation";
    public const string PLAYER_REVIVE = "voice_revive";
    public const string HEAL_HP = "voice_heal";
    public const string HIT = "hit";
    public const string ATTACK = "voice_attack";
    public const string START_WALK = "voice_start_walk";
    public const string PLAYER_LEVEL_UP = "voice_levelup";
    public const string ENTER_HOME = "voice_enter_home";
    public const string ENTER_RAID = "voice_enter_raid";
    public const string PLAYER_CLOTHES_BREAK = "voice_clothes_break";
    /// <summary>
    /// The value speaks of a workstation, so search the sound table by it and not by the constant's
    /// name.
    /// </summary>
    public const string PLAYER_ITEM_DROP_FAILED = "voice_workstation_error";
    public const string OPEN_HERO_PANEL = "voice_equip";
    public const string PLAYER_FULL_BAG_AND_PUTIN_ITEM = "voice_inventory_full";
    public const string PLAYER_CRAFT_SUCCESS = "voice_craft_success";
    /// <summary>
    /// Another entry than PLAYER_LEVEL_UP, which is "voice_levelup".
    /// </summary>
    public const string LEVEL_UP = "character_level_up";
    public const string BUILD_SUCCESS = "build_success";
    public const string BUILD_LEVEL_UP_SUCCEED = "build_upgrade";
    public const string OTHER_CLOTHES_BREAK = "character_clothes_break";
    public const string OTHER_WEAPON_BREAK = "character_weapon_break";
    public const string SURVIVAL_HURT = "character_survival_hurt";
    public const string SKETCH_MODULE_SUCCESS = "sketch_module_success";
    public const string SKETCH_MODULE_FAIL = "sketch_module_fail";
    public const string SKETCH_WHOLE_SUCCESS = "sketch_whole_success";
    public const string OPEN_BOX = "character_open_box";
}

public static class MonsterAudioConstants
{
    /// <summary>
    /// The number stands inside the value, not at its end as in the constant's name.
    /// </summary>
    public const string AGGRESSIVE_ZOMBIE1 = "zombie1_aggressive";
    public const string AGGRESSIVE_ZOMBIE2 = "zombie2_aggressive";
    public const string AGGRESSIVE_ZOMBIE3 = "zombie3_aggressive";
}
