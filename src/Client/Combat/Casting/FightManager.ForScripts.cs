namespace Mox.Engine;

// The casts and checks in the form that scripts call. They take more values than the game uses.
public partial class FightManager
{
    public static void ClientCastSkill(ulong unitId, uint skillconfigId, Vector3 rotate, Vector3 location, bool checkInPeaceArea, bool isAttackTarget,
        uint hotKey, bool comboSkill, bool noChangeDir) => ClientCastSkill(unitId, skillconfigId, rotate, location, isAttackTarget, hotKey, noChangeDir);

    public static void DoActionState(ulong unitId, uint skillconfigId, Vector3 rotate, Vector3 location, bool checkInPeaceArea, bool isAttackTarget,
        uint hotKey, bool comboSkill, bool noChangeDir) => DoActionState(unitId, skillconfigId, rotate, location, isAttackTarget, hotKey, noChangeDir);

    public static bool CheckSkill(uint skillId, ClientState state, Vector3 aim, uint hotkey, bool noSetAim, bool noCheckCasting, ulong skillForItemId,
        bool checkNormalAttack, uint cardId) => CheckSkill(skillId, state, aim, hotkey, noSetAim, cardId);

    public static bool CheckSendSkill(uint skillId, ClientState state, Vector3 aim, uint hotkey, bool checkHardness, bool noSetAim, bool noCheckCasting,
        ulong skillForItemId, uint cardId) => CheckSendSkill(skillId, state, aim, hotkey, noSetAim, cardId);

    public static bool SendServerCastSkill(ulong casterId, uint skillId, Vector3 aim, uint hotkey, bool noSetAim, bool noCheckCasting, ulong skillForItemId,
        uint cardId) => SendServerCastSkill(casterId, skillId, aim, hotkey, noSetAim, cardId);
}
