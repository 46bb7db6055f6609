using System;
using System.Globalization;
using System.Linq;
using common;
using map;
using Mox.Network;

namespace Nerrin.Server;

partial class World
{
    void AddMoveCommands()
    {
        On<C2S_moveAction>(ClientRequestId.SCENE_MOVE, (player, move) => Move(player, move.x, move.y, move.angle, move.onMove));
        On<MoveActionEnd>(ClientRequestId.SCENE_MOVE_END, (player, move) => Move(player, move.x, move.z, move.angle, false));
        On<PosInfoArray>(ClientRequestId.CHANGE_POS, KeepPosition);
    }

    void Move(Player player, float x, float z, float angle, bool walking)
    {
        if (!float.IsFinite(x + z + angle)) throw new BadPacketException("it moved to nowhere");
        // Sent before it learned that it is elsewhere now.
        if (!player.IsReady) return;
        var (account, edge) = (player.Account, player.Place!.Raid.Edge);
        (account.X, account.Z, account.Angle) = (Math.Clamp(x, -edge, edge), Math.Clamp(z, -edge, edge), angle);
        player.IsWalking = walking;
        player.HasMoved = true;
    }

    /// <summary>The client tells where all its units are before it leaves a scene; only its own hero is ours to remember.</summary>
    void KeepPosition(Player player, PosInfoArray positions)
    {
        if (positions.array.Find(info => info.unitId == player.Account.Uid) is not { } own) return;
        var numbers = own.pos.Split(',').Select(text => float.TryParse(text, CultureInfo.InvariantCulture, out var n) ? n : float.NaN).ToArray();
        if (numbers.Length != 3) throw new BadPacketException("a position has three numbers");
        Move(player, numbers[0], numbers[2], player.Account.Angle, false);
    }

    void PushMoves()
    {
        foreach (var player in players.Values.Where(player => player.HasMoved))
        {
            player.HasMoved = false;
            if (player.Place!.Raid.Shared) PushPet(player);
            var account = player.Account;
            foreach (var other in Others(player))
                other.Session.Send(ServerPushId.SCENE_MOVE, new S2C_moveAction
                {
                    actorId = account.Uid, x = account.X, y = account.Z, angle = account.Angle, onMove = player.IsWalking,
                });
        }
    }
}
