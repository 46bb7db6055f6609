using System.Globalization;
using System.Linq;
using common;
using Mox.Network;

namespace Nerrin.Server;

/// <summary>On the map, a place where players meet shows how many are there, and how long its present round of an hour lasts.</summary>
sealed class RaidTimers : Feature
{
    const int Round = 3600;

    /// <summary>What his map shows.</summary>
    sealed class Shown
    {
        public (int End, string Counts) State;
    }

    public override void Leave(Player player) => player.Forget<Shown>();

    public override void Tick()
    {
        foreach (var player in World.Players.Where(Get<Marches>().IsOnMap))
        {
            var start = Seconds / Round * Round;
            var timers = new TimerList();
            timers.timer.AddRange(Rules.Raids.Where(raid => raid is { Shared: true, IsNeighborHome: false }).Select(raid => new Timer
            {
                id = raid.Id, start = start, end = start + Round,
                para1 = World.Players.Count(other => other.Place?.Raid == raid).ToString(CultureInfo.InvariantCulture),
            }));
            var state = (start + Round, string.Join(',', timers.timer.Select(timer => timer.para1)));
            if (player.Note<Shown>().State == state) continue;
            player.Note<Shown>().State = state;
            player.Send(ServerPushId.SYNC_RAID_TIME, timers);
        }
    }
}
