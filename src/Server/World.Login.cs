using System.Collections.Generic;
using System.Linq;
using common;
using Mox.Network;
using request;
using response;

namespace Nerrin.Server;

// Nothing proves who logs in: any number is taken, and 0 asks for a new one.
partial class World
{
    /// <summary>After either status the client does not reconnect by itself.</summary>
    const short Refused = 112, LoggedInElsewhere = 115;

    void AddLoginCommands()
    {
        // Signs of life and reports that need no answer.
        commands[ClientRequestId.CMD_PONG] = commands[ClientRequestId.RECORD_PING_FPS] = (_, _) => { };
        commands[ClientRequestId.CMD_LOGIN_ON] = (session, body) => LogIn(session, Read<LoginReq>(ClientRequestId.CMD_LOGIN_ON, body));
        // Both texts empty: there is no announcement.
        On<IntInfo>(ClientRequestId.SYSTEM_NOTICE, (player, _) => player.Send(ClientRequestId.SYSTEM_NOTICE, new TitleAndContent()));
    }

    void LogIn(Session session, LoginReq request)
    {
        // A client that connected twice within one frame sends both logins over the second connection.
        if (session.Player != null) return;
        if (request.uid is < 0 or > UnitIds.LastPlayer)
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
        SendAccount(player);
        // Also after a mere loss of the connection: the client has thrown its scene away.
        if (FindRaid(account, account.RaidId) is not { } raid)
        {
            raid = rules.Home;
            account.PutAtEntrance(raid);
        }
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
            RegisteredAt = Seconds,
            Hero = new UserHero
            {
                heroId = rules.HeroId, userId = uid, name = name, level = 1, bornTime = Seconds,
                hp = rules.HeroHp, hunger = rules.HeroHunger, thirst = rules.HeroThirst,
            },
        };
        BuildFirstHouse(account);
        account.PutAtEntrance(rules.Home);
        store.Add(account);
        return account;
    }

    /// <summary>The client takes it any number of times, as after a reconnect. A scene has to follow.</summary>
    void SendAccount(Player player)
    {
        var account = player.Account;
        var reply = new LoginResponse
        {
            gameUid = account.Uid,
            serverTime = Seconds,
            profile = new UserProfile
            {
                name = account.Name, regTime = account.RegisteredAt, mainHeroId = account.Hero.heroId, mainPetId = account.Pet?.petId ?? 0,
            },
            userHeroList = { account.Hero },
            userHeroBag = new UserItemsResp { items = account.Bag },
            energyInfo = EnergyOf(account),
        };
        if (account.Pet != null) reply.userPetList.Add(account.Pet);
        reply.neighborList.AddRange(Neighbors(account));
        player.KnownNeighbors = [.. reply.neighborList.Select(neighbor => neighbor.uid)];
        player.Send(ClientRequestId.CMD_LOGIN_ON, reply);
    }

    /// <summary>The status goes under a command without a handler: the client runs a handler whatever the status is.</summary>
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
