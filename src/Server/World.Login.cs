using System.Collections.Generic;
using common;
using Mox.Network;
using request;
using response;

namespace Nerrin.Server;

partial class World
{
    /// <summary>Both end the client's wish to reconnect. They go under a command without a handler, since a handler would run all the same.</summary>
    const short Refused = 112, LoggedInElsewhere = 115;

    void AddLoginCommands()
    {
        commands[ClientRequestId.CMD_PONG] = commands[ClientRequestId.RECORD_PING_FPS] = (_, _) => { };
        commands[ClientRequestId.CMD_LOGIN_ON] = (session, body) => LogIn(session, Read<LoginReq>(ClientRequestId.CMD_LOGIN_ON, body));
        // Both texts empty: there is no announcement.
        On<IntInfo>(ClientRequestId.SYSTEM_NOTICE, (player, _) => player.Session.Send(ClientRequestId.SYSTEM_NOTICE, new TitleAndContent()));
    }

    void LogIn(Session session, LoginReq request)
    {
        // A client that connected anew within one frame says it for both connections on the second.
        if (session.Player != null) return;
        if (request.uid is < 0 or > Account.MaxUid)
        {
            Dismiss(session, Refused, $"there is no account {request.uid}");
            return;
        }
        if (players.TryGetValue(request.uid, out var earlier))
        {
            Dismiss(earlier.Session, LoggedInElsewhere, $"the account logged in from {session.Name}");
            LogOut(earlier.Session);
        }
        // An unknown number is kept: a client whose server lost its file would otherwise never get in again.
        var account = store.Find(request.uid) ?? Register(request.uid == 0 ? store.NewUid() : request.uid);
        account.Pet ??= FirstPet(account.Uid);
        var player = session.Player = players[account.Uid] = new Player(account, session);
        Log($"{Who(session)} logged in from {session.Name}");
        var reply = Describe(account);
        if (account.Pet != null) reply.userPetList.Add(account.Pet);
        reply.neighborList.AddRange(Neighbors(account));
        session.Send(ClientRequestId.CMD_LOGIN_ON, reply);
        // A client that only lost its connection has thrown its scene away as well.
        var raid = rules.FindRaid(account.RaidId);
        if (raid == null || raid.Neighbor > 0 && Neighbor(account, raid) == null) Put(account, raid = rules.Home);
        Settle(account);
        Enter(player, raid);
    }

    Account Register(long uid)
    {
        var name = $"Survivor {uid}";
        var account = new Account
        {
            Uid = uid,
            Name = name,
            RegisteredAt = (int)Now.ToUnixTimeSeconds(),
            Hero = new UserHero
            {
                heroId = rules.HeroId, userId = uid, name = name, level = 1,
                hp = rules.HeroHp, hunger = rules.HeroHunger, thirst = rules.HeroThirst,
            },
        };
        account.Buildings.AddRange(FirstHouse());
        Put(account, rules.Home);
        store.Add(account);
        return account;
    }

    LoginResponse Describe(Account account) => new()
    {
        gameUid = account.Uid,
        serverTime = (int)Now.ToUnixTimeSeconds(),
        profile = new UserProfile { name = account.Name, mainHeroId = account.Hero.heroId, mainPetId = account.Pet?.petId ?? 0, regTime = account.RegisteredAt },
        userHeroList = { account.Hero },
        userHeroBag = new UserItemsResp { items = account.Bag },
        energyInfo = EnergyOf(account),
    };

    static void Dismiss(Session session, short status, string reason)
    {
        session.SendEmpty(ClientRequestId.CMD_SPR_CLIENTHEART, status);
        session.Close(reason);
    }

    void LogOut(Session session)
    {
        if (session.Player is not { } player || players.GetValueOrDefault(player.Account.Uid) != player) return;
        players.Remove(player.Account.Uid);
        LeavePlace(player);
    }
}
