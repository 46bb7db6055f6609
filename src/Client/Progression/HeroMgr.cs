using System.Text;

namespace Mox.Manager;

/// <summary>
/// The records of the player's own heroes, by hero id, and of other players' heroes, by player. New data changes these objects and never replaces
/// them.
/// </summary>
public partial class HeroMgr : Singleton<HeroMgr>
{
    const int MostNameBytes = 14;

    readonly Dictionary<int, UserHero> _userHeroes = [];
    readonly Dictionary<ulong, UserHero> _otherUserHeroes = [];

    public Dictionary<ulong, UserHero> OtherUserHeroes => _otherUserHeroes;
    public UserHero? GetHero(int heroId) => _userHeroes.GetValueOrDefault(heroId);
    public UserHero? GetOtherHero(string pid) => ulong.TryParse(pid, out var id) ? _otherUserHeroes.GetValueOrDefault(id) : null;

    /// <summary>The player's hero; null before the login.</summary>
    public UserHero? MainHero => GetHero(MainHeroId);
    static int MainHeroId => Data.myProfile?.mainHeroId ?? 0;

    /// <summary>The <see cref="MainHero"/>, for callers that need him. If he is missing, that is logged.</summary>
    internal UserHero? RequireMainHero() => Rows.Found(MainHero, MainHeroId);

    public int GetMaxHeroLevel() => _userHeroes.Values.Select(hero => hero.level).DefaultIfEmpty().Max();

    public void LoginReceive(LoginResponse reply)
    {
        _userHeroes.Clear();
        _otherUserHeroes.Clear();
        foreach (var hero in reply.userHeroList)
        {
            _userHeroes[hero.heroId] = hero;
            hero.SyncHeroBuff();
        }
        // The hero's equipment may have changed while the connection was lost.
        if (Data.myPlayerUnit is { CanUseRes: true } me) me.RefreshAvatar();
        TakeRecipes(reply);
        Data.myPlayerInfo.InfoMinor.FightCapacity = 0;
        NoteStrength();
    }

    /// <summary>The other players who have been announced, and where. A look at the map changes neither.</summary>
    readonly HashSet<ulong> announced = [];
    uint announcedIn;

    /// <summary>Notes that another player is here. False if that was already known.</summary>
    internal bool Announce(ulong player)
    {
        if (announcedIn != Data.CurrentRaidId) announced.Clear();
        announcedIn = Data.CurrentRaidId;
        return announced.Add(player);
    }

    /// <summary>Call this when another hero has left the place where the player is.</summary>
    internal void TakeLeave(ulong player)
    {
        announced.Remove(player);
        _otherUserHeroes.Remove(player);
    }

    /// <summary>Forgets the heroes of other players, who belong to the old scene.</summary>
    public void SwitchScene() => _otherUserHeroes.Clear();

    public void SendReviveMessage() =>
        Data.SendData(new map.C2S_askRevive { playerId = MainHeroId }, ClientRequestId.SCENE_ASK_REVIVE);

    public string RemoveEnterLineFeed(string text) => text.Replace("\n", "");

    /// <summary>Whether the name is short enough. If it isn't, the player is told.</summary>
    public bool CheckNameLengthLegal(string name)
    {
        if (Encoding.UTF8.GetByteCount(RemoveEnterLineFeed(name)) <= MostNameBytes) return true;
        GuiMgr.Instance.bubbleMsgPanel?.AddBillBoardMsg((uint)ServerErrorCode.USER_NAME_TOO_LONG);
        return false;
    }

    public void SendChangeNameMessage(string name) =>
        Data.SendData(new BuildingReq { stringParam = new() { param = RemoveEnterLineFeed(name) } }, ClientRequestId.CHANGE_USER_NAME);

    static bool IsOwn(UserHero hero) => (ulong)hero.userId == Data.myId;

    /// <summary>The stored record of a hero that the server has sent.</summary>
    UserHero? Stored(UserHero pushed) => IsOwn(pushed) ? GetHero(pushed.heroId) : _otherUserHeroes.GetValueOrDefault((ulong)pushed.userId);
}
