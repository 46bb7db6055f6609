using static Mox.Constants.ServerErrorCode;
using static Mox.Network.ServerPushId;
using static Nerrin.Server.Refusals;

namespace Nerrin.Server;

/// <summary>Founding a clan, its page, and the ways out of it. <see cref="ClanApplications"/> are the way in.</summary>
sealed class Clans : Feature
{
    const int PaidWithItem = 2;

    /// <summary>The furniture that a founder must have at home. Other members need none.</summary>
    const int Banner = 10030049;

    public ClanRoll Roll => World.Saved<ClanRoll>();

    public override void Start()
    {
        On<ClanReq>(ClientRequestId.CLAN_CREATE, Found);
        On<ClanReq>(ClientRequestId.CLAN_MOD_DESC, Introduce);
        On<ClanReq>(ClientRequestId.CLAN_MOD_JT, SetEntry);
        On<ClanReq>(ClientRequestId.CLAN_KICK, Kick);
        On(ClientRequestId.CLAN_QUIT, player => Remove(Own(player), player.Uid, USER_QUIT_CLAN));
        On(ClientRequestId.CLAN_DISMISS, player => Dissolve(Led(player), USER_CLAN_DISMISS));
        Listen<LevelGained>(gain => TellFellows(gain.Player));
        Listen<HomeChanged>(change => TellBanner(change.Player));
        Listen<Renamed>(renamed => TellFellows(renamed.Player));
    }

    public override void AfterLogin(Player player)
    {
        TellBanner(player);
        if (Of(player.Uid) is { } clan) player.Send(SYNC_CLAN_DATA, Whole(clan, player));
        else if (player.Account.Saved<ClanParting>().Told is { } parting) player.Send(parting, new IntInfo());
    }

    static bool HasBanner(Player player) => Furnishings.Of(player.Account).Exists(thing => thing.itemId == Banner);

    static void TellBanner(Player player) => player.Send(CLAN_FURNITURE_FLAG, new BoolInfo { value = HasBanner(player) });

    public Clan? Of(long uid) => Roll.Clans.Find(clan => clan.Has(uid));

    /// <summary>The player's clan. Refuses the request when he has none.</summary>
    public Clan Own(Player player) => Of(player.Uid) ?? throw new Refusal(InNoClan);

    /// <summary>The clan that the player is president of. Refuses the request if there is none.</summary>
    public Clan Led(Player player) => Own(player) is var clan && clan.President == player.Uid ? clan : throw new Refusal(ALLIANCE_PERMISSION_NOT_ENOUGH);

    public IEnumerable<Player> Present(Clan clan) => clan.Members.Select(member => World.Find(member.Uid)).OfType<Player>();

    void Found(Player player, ClanReq request)
    {
        var name = Typed.Tidy(request.clanName);
        Require(Of(player.Uid) == null, InAClan);
        Require(HasBanner(player), NoBanner);
        Require(name != "", NothingSaid);
        Require(IsWithin(GameConfig.ClanNameLimit, name.Length), USER_NAME_TOO_LONG);
        Require(!Roll.Clans.Exists(other => other.Name.Equals(name, StringComparison.OrdinalIgnoreCase)), USER_NAME_REPEAT);
        Get<Bags>().Pay(player, GameConfig.ClanCreateCostType == PaidWithItem ? Goods.Parse(GameConfig.ClanCreateItem) : new() { Gold = GameConfig.ClanCreateDiamond });
        var clan = new Clan { Id = ++Roll.LastClan, Name = name, Introduction = Typed.Tidy(request.clanDesc), OnRequest = request.value == 1 };
        Roll.Clans.Add(clan);
        Admit(clan, player.Uid, CLAN_CREATE_OK);
    }

    /// <summary>Makes a player a member without checking whether he may be one. All his applications end, here and elsewhere.</summary>
    public void Admit(Clan clan, long uid, ServerPushId welcome)
    {
        Get<ClanApplications>().Withdraw(uid);
        var seat = new ClanSeat(uid, Seconds);
        Tell(clan, ADD_CLAN_MEMBER, new ClanResp { member = { Record(seat, presides: false) } });
        clan.Members.Add(seat);
        if (World.Find(uid) is not { } player) return;
        player.Send(welcome, Whole(clan, player));
        Announce(new ClanJoined(player, clan));
    }

    void Introduce(Player player, ClanReq request)
    {
        var clan = Led(player);
        clan.Introduction = Typed.Tidy(request.clanDesc);
        Tell(clan, UPD_CLAN_DESC, Page(clan, player.Uid));
    }

    void SetEntry(Player player, ClanReq request)
    {
        var clan = Led(player);
        clan.OnRequest = request.value == 1;
        Tell(clan, UPD_CLAN_JT, new IntInfo { value = clan.OnRequest ? 1 : 0 });
    }

    void Kick(Player player, ClanReq request)
    {
        var clan = Led(player);
        Require(request.uid != player.Uid && clan.Has(request.uid), USER_NOT_EXIST);
        Remove(clan, request.uid, CLAN_USER_KICKED);
    }

    /// <summary>Removes a member from the clan. If he was the president, the next member takes over; if he was the last member, the clan ends.</summary>
    void Remove(Clan clan, long uid, ServerPushId parting)
    {
        if (clan.Members.Count == 1)
        {
            Dissolve(clan, parting);
            return;
        }
        var presided = clan.President == uid;
        clan.Members.RemoveAll(member => member.Uid == uid);
        Part(uid, parting);
        Tell(clan, REM_CLAN_MEMBER, new LongInfo { value = uid });
        if (presided) TellAll(clan);
    }

    void Dissolve(Clan clan, ServerPushId parting)
    {
        Get<ClanApplications>().TurnAway(clan, [.. clan.Applications]);
        Roll.Clans.Remove(clan);
        foreach (var member in clan.Members) Part(member.Uid, parting);
    }

    void Part(long uid, ServerPushId parting)
    {
        World.FindAccount(uid)?.Saved<ClanParting>().Told = parting;
        if (World.Find(uid) is not { } player) return;
        player.Send(parting, new IntInfo());
        Announce(new ClanLeft(player));
    }

    void Tell<T>(Clan clan, ServerPushId news, T record)
    {
        foreach (var member in Present(clan)) member.Send(news, record);
    }

    void TellFellows(Player changed)
    {
        if (Of(changed.Uid) is { } clan) TellAll(clan);
    }

    void TellAll(Clan clan)
    {
        foreach (var member in Present(clan)) member.Send(SYNC_CLAN_DATA, Whole(clan, member));
    }

    /// <summary>What any player may know about the clan.</summary>
    public static ClanResp Page(Clan clan, long reader) => new()
    {
        clanId = clan.Id, clanName = clan.Name, clanDesc = clan.Introduction, joinType = clan.OnRequest ? 1 : 0,
        numOfMember = clan.Members.Count, applyFlag = clan.IsAskedBy(reader),
    };

    ClanResp Whole(Clan clan, Player reader)
    {
        var record = Page(clan, reader.Uid);
        record.member.AddRange(clan.Members.Select(seat => Record(seat, seat.Uid == clan.President)));
        if (reader.Uid == clan.President) record.apply.AddRange(clan.Applications.Select(Get<ClanApplications>().Record));
        return record;
    }

    ClanMemberResp Record(ClanSeat seat, bool presides) => new()
    {
        uid = seat.Uid, joinTs = seat.Since, privileges = presides ? 1 : 0,
        uname = World.Store.FindCard(seat.Uid)?.Name ?? "", ulevel = World.Store.FindCard(seat.Uid)?.Level ?? 0,
    };
}
