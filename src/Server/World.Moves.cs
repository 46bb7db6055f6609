using System;
using System.Globalization;
using common;
using map;
using Mox.Network;

namespace Nerrin.Server;

// Where heroes stand, and what the others see of it.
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
        if (!float.IsFinite(x + z + angle)) throw new BadPacketException("it moved to a place that is no number");
        // Sent before the client learned that it is elsewhere now.
        if (!player.IsReady) return;
        var edge = player.Place!.Raid.Edge;
        player.Account.X = Math.Clamp(x, -edge, edge);
        player.Account.Z = Math.Clamp(z, -edge, edge);
        player.Account.Angle = angle;
        player.IsWalking = walking;
        player.HasMoved = true;
        // Passed on at once, the steps keep their even rhythm. What comes too fast waits for the next tick, and only the last counts.
        if (Now - player.MoveToldAt >= rules.PushInterval / 2) TellMove(player);
    }

    /// <summary>The client tells where all its units are; only its own hero is ours to remember.</summary>
    void KeepPosition(Player player, PosInfoArray positions)
    {
        if (positions.array.Find(info => info.unitId == player.Account.Uid) is not { } own) return;
        if (own.pos.Split(',') is not [var x, _, var z]) throw new BadPacketException("a position has three numbers");
        Move(player, Number(x), Number(z), player.Account.Angle, false);

        static float Number(string text) => float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : float.NaN;
    }

    void TellMove(Player player)
    {
        player.HasMoved = false;
        player.MoveToldAt = Now;
        if (player.Place is not { Raid.Shared: true } place) return;
        LeadPet(player);
        var account = player.Account;
        place.Tell(ServerPushId.SCENE_MOVE, except: player, record: new S2C_moveAction
        {
            actorId = account.Uid, x = account.X, y = account.Z, angle = account.Angle, onMove = player.IsWalking,
        });
    }
}
