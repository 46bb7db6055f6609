extern alias server;
using Mox.Network;
using static Mox.Network.ClientRequestId;

namespace Nerrin.Client.Tests.Net;

public sealed class CommandTests
{
    /// <summary>The protocol has a number for these, but no code of the client sends them.</summary>
    static readonly ClientRequestId[] NeverSent =
    [
        CMD_SPR_CLIENTHEART, GET_SERVER_TIME, BUY_PUSHGIFT, MAIL_INFO, MAIL_DROP, MAIL_FAVORITE, MAIL_READ, MAIL_SEND, OPERATE_STOREHOUSE_ITEM,
        SCENE_QUIT_RAID, SCENE_UNIT_AUTO, SCENE_FURNITURE_OPT_OVER, CMD_GET_PUSH_INFO, CHECK_USER_NAME_REPEAT, CHANGE_USER_NICK_NAME,
        GET_CHAT_SESSION, PAYMENT_IOS, CMD_COMMON_CMD_MAX,
    ];

    /// <summary>A request that no feature serves gets no answer, and its button just does nothing.</summary>
    [Fact]
    public void The_server_serves_every_request_that_the_client_can_send()
    {
        using var game = new PlayedGame();
        var unserved = Enum.GetValues<ClientRequestId>().Except(NeverSent).Where(command => !game.Server.World.Serves((server::Mox.Network.ClientRequestId)command));
        Assert.Equal("", string.Join(' ', unserved));
    }
}
