using common;
using response;
using Mox.Network;

namespace Mox.Manager;

/// <summary>
/// The hero records: the player's own by hero id, those of others in the scene by their user id.
/// What the server pushes is merged into the same objects, so a reference to one stays good.
/// </summary>
public partial class HeroMgr : Singleton<HeroMgr>
{
    readonly Dictionary<int, UserHero> _userHeroes = [];
    readonly Dictionary<ulong, UserHero> _otherUserHeroes = [];

    static GameDataMgr Data => GameDataMgr.Instance;

    public Dictionary<ulong, UserHero> OtherUserHeroes => _otherUserHeroes;
    public UserHero? GetHero(int heroId) => _userHeroes.GetValueOrDefault(heroId);
    public UserHero? GetOtherHero(string pid) => ulong.TryParse(pid, out var id) ? _otherUserHeroes.GetValueOrDefault(id) : null;

    public int GetMaxHeroLevel()
    {
        var highest = 0;
        foreach (var hero in _userHeroes.Values) highest = Math.Max(highest, hero.level);
        return highest;
    }

    public void LoginReceive(LoginResponse reply)
    {
        _userHeroes.Clear();
        _otherUserHeroes.Clear();
        foreach (var hero in reply.userHeroList)
        {
            _userHeroes[hero.heroId] = hero;
            hero.SyncHeroBuff();
        }
        // TODO HeroMgr: the blueprint lists
    }

    /// <summary>Others stay behind with their scene.</summary>
    public void SwitchScene() => _otherUserHeroes.Clear();

    public void PutonEquipment(int heroId, int pos, int equipId, int itemSource, int optType) =>
        Data.SendData(new request.EquipReq { heroId = heroId, position = pos, equipmentId = equipId, itemSource = itemSource, optType = optType }, ClientRequestId.PUTON_EQUIPMENT);
        // TODO AudioManager.PlayPlayerAudio: the item's UseAudios

    public void TakeoffEquipment(int heroId, int pos, int equipId) =>
        Data.SendData(new request.EquipReq { heroId = heroId, position = pos, equipmentId = equipId }, ClientRequestId.TAKEOFF_EQUIPMENT);

    public void SwapEquipment(int heroId, int equipId) =>
        Data.SendData(new request.EquipReq { heroId = heroId, equipmentId = equipId }, ClientRequestId.SWAP_EQUIPMENT);

    public void SendReviveMessage() =>
        Data.SendData(new map.C2S_askRevive { playerId = Data.myProfile?.mainHeroId ?? 0 }, ClientRequestId.SCENE_ASK_REVIVE);
}
