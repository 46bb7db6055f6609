/*
 * Keeps only the energy spent and the time from which rest counts; EnergyOf turns the seconds
 * since then into recovered points whenever it is called.
 */
using System;
using Mox.Network;
using response;

namespace Nerrin.Server;

// Running over the map tires, and rest brings the energy back, a point at a time.
partial class World
{
    EnergyInfo EnergyOf(Account account)
    {
        var now = Seconds;
        var points = Math.Max(0, now - account.RestedAt) / rules.RestTime;
        account.SpentEnergy = Math.Max(0, account.SpentEnergy - points);
        // With a RestTime of 60 and 150 seconds gone, 2 points return and RestedAt moves on by
        // 120, so the other 30 still count.
        account.RestedAt = account.SpentEnergy == 0 ? now : account.RestedAt + points * rules.RestTime;
        return new EnergyInfo
        {
            actionEnergy = rules.Energy - account.SpentEnergy, energyMax = rules.Energy,
            energySyncTime = account.RestedAt, energyRestorePoint = 1, energyRestore = rules.RestTime,
        };
    }

    void Spend(Player player, int energy)
    {
        if (energy == 0) return;
        player.Account.SpentEnergy += energy;
        player.Send(ServerPushId.ENERGY_PUSH, EnergyOf(player.Account));
    }
}
