extern alias server;
using System.Text.Json.Nodes;
using Mox.Chat;
using Mox.Network;
using Nerrin.Client.Tests.Net;
using request;
using server::Nerrin.Server;

namespace Nerrin.Client.Tests.Social;

/// <summary>A player at home with the gold and the banner for a clan, and other clients on the same server.</summary>
public abstract class SocialGame : IDisposable
{
    protected const int Wood = 1001;

    private protected readonly PlayedGame game = new();
    readonly List<Peer> peers = [];

    protected SocialGame()
    {
        game.Prepare(Rich);
        game.WalkIn();
    }

    protected static ChatController Chat => ChatController.Instance!;
    protected static ClanMgr Clans => ClanMgr.Instance;

    static JsonObject Rich => JsonNode.Parse("""
        { "Saved": { "Bag": { "FreeGold": 150 }, "House": { "Furniture": [ { "furnitureId": 9, "unitId": 5000000009, "itemId": 10030049, "x": 5, "z": -4, "hp": -1 } ] } } }
        """)!.AsObject();

    /// <summary>Everything here waits on the test's own thread, which is the game's.</summary>
    private protected Peer Other(long uid)
    {
        game.Server.PatchAccount(uid, Rich);
        peers.Add(Wait(() => Peer.Enter(game.Server.Port, uid)));
        return peers[^1];
    }

    protected static T Wait<T>(Func<System.Threading.Tasks.Task<T>> work) => System.Threading.Tasks.Task.Run(work).GetAwaiter().GetResult();

    private protected void Send<T>(Peer peer, ClientRequestId command, T request)
    {
        peer.Send(command, request).GetAwaiter().GetResult();
        game.Play(0.1);
    }

    /// <summary>Gives the other player seven wood, and puts him just east of the hero.</summary>
    private protected void Bring(long uid)
    {
        game.OnServer((world, me) =>
        {
            var other = world.Find(uid)!;
            world.Get<Bags>().Give(other, Goods.Of(Wood, 7));
            world.Get<Places>().Enter(other, me.Place.Raid);
            (other.Account.X, other.Account.Z) = (me.Position.X + 1.5f, me.Position.Y);
        });
    }

    /// <summary>Another player joins the hero's clan, if there is one, and comes to the same place.</summary>
    private protected Peer Companion(long uid, int raid)
    {
        var peer = Other(uid);
        if (Clans.MyClanInfo is { } clan) Send(peer, ClientRequestId.CLAN_APPLY, new ClanReq { value = clan.clanId });
        Bring(uid);
        Send(peer, ClientRequestId.SCENE_READY, new map.C2S_ready { raidId = raid });
        game.Until("the companion", () => Mox.Engine.GameDataMgr.Instance.GetPlayerUnit((ulong)uid) is { CanUseRes: true });
        return peer;
    }

    /// <summary>The other player comes to the home where the hero is.</summary>
    /// <param name="loading">How many seconds the guest's client takes to load the place.</param>
    private protected Peer Receive(long uid, double loading = 0)
    {
        var guest = Other(uid);
        var raid = game.Ask((world, me) =>
        {
            var friend = world.Find(uid)!;
            var home = world.Rules.Raids.First(raid => world.Get<Neighbors>().Owner(friend.Account, raid) == me.Place.Owner);
            world.Get<Places>().Enter(friend, home);
            return home.Id;
        });
        game.Play(loading);
        Send(guest, ClientRequestId.SCENE_READY, new map.C2S_ready { raidId = raid });
        game.Until("the guest", () => Mox.Engine.GameDataMgr.Instance.GetPlayerUnit((ulong)uid) is { CanUseRes: true });
        return guest;
    }

    private protected void Say(Peer peer, string text, ClientRequestId channel = ClientRequestId.SEND_CHAT_MESSAGE)
    {
        game.Play(1);
        Send(peer, channel, new StringParam { param = text });
    }

    /// <summary>The code with which the server refuses the request.</summary>
    private protected int Refused<T>(Peer peer, ClientRequestId command, T request)
    {
        Send(peer, command, request);
        return Wait(() => peer.Status(command));
    }

    /// <summary>Notes these events from now on: "6125:1", or "6126" for one without a body.</summary>
    protected static List<string> Hear(params int[] events)
    {
        var heard = new List<string>();
        foreach (var id in events.Cast<EventConstants>()) id.Listen(message => heard.Add($"{(int)id}:{message.Body}".TrimEnd(':')));
        return heard;
    }

    public virtual void Dispose()
    {
        peers.ForEach(peer => peer.Dispose());
        game.Dispose();
        GC.SuppressFinalize(this);
    }
}
