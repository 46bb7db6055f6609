namespace Mox.Constants;

/// <summary>The two camps of a fight between players, and their icons.</summary>
public static class LuaFightConstants
{
    public static readonly uint PVP_CAMP_Huxiao = 1, PVP_CAMP_Longyin = 2;
    public static readonly string PVPBattle_huxiao_Icon = "sign_Arena_01";
    public static readonly string PVPBattle_longyin_enemy_Icon = "sign_Arena_02";
    public static readonly string PVPBattle_longyin_Icon = "sign_Arena_04";
    public static readonly string PVPBattle_huxiao_enemy_Icon = "sign_Arena_05";
    public static readonly string Meihuo_Icon = "icon_meihuo";
}
