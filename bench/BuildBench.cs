/*
 * Plays a real drag from the build list in an Arena at home and compares the time of its frames
 * before and after the yard is filled with floors and walls. The drag that begins at the first
 * house goes on through both measurements, so the filling happens while the piece is still held.
 */
extern alias client;
using System;
using System.Collections.Generic;
using client::response;
using client::Mox.Build;
using client::Mox.Manager;
using Nerrin.Driving;
using Nerrin.Engine;

namespace Nerrin.Bench;

/// <summary>What dragging a wall costs the game's step as the yard fills. Nothing is drawn.</summary>
static class BuildBench
{
    const int Floor = 40001, Wall = 40011, FirstId = 900_000, Reach = 10;

    public static void Run()
    {
        Log.Lowest = LogLevel.Error;
        using var arena = new Arena(staysHome: true);
        var house = BuildingManager.Instance;
        arena.Play(3);
        arena.Press(Key.B);
        arena.Until("list", () => Scenes.Find("BuildList/Ware2") != null);
        arena.Play(1);
        arena.Grab(arena.Reach("BuildList/Ware2"));
        arena.MoveMouse(Driver.OnScreen(Driver.Hero.LocalPosition));
        // The result of this first round is dropped: it only warms up the code before the round
        // that counts.
        FrameOfADrag();
        var beside = FrameOfADrag();

        var full = new List<PlayerBuilding>();
        for (var x = -Reach; x <= Reach; x++)
        for (var z = -Reach; z <= Reach; z++)
        foreach (var (item, side) in new[] { (Floor, BUILDING_SIDE.BOTTOM), (Wall, BUILDING_SIDE.FRONT) })
            if (Yard.IsFree(x, z, side))
                full.Add(new PlayerBuilding { buildingId = FirstId + full.Count, itemId = item, hp = -1, x = x, z = z, side = (int)side });
        house.SyncBuildingList(full);
        house.ShowAllBuilding();
        arena.Play(10);
        var pieces = house.GetBuildingCount(Floor) + house.GetBuildingCount(Wall);
        Console.WriteLine($"  a frame of a drag among {pieces} pieces compared with one at the first house: {FrameOfADrag() / beside:F2} (aim: 2 or less)");

        double FrameOfADrag()
        {
            var times = new double[400];
            for (var i = 0; i < times.Length; i++)
            {
                // Steps of 40 degrees lead the pointer through nine spots around the hero. Measure
                // runs one frame uncounted before the one it times, so the second frame at each
                // spot counts.
                RawInput.Pointer = Driver.OnScreen(Driver.Hero.LocalPosition + Angles.Direction(i * 40) * 3);
                times[i] = arena.Measure(1).Milliseconds;
            }
            if (!BuildModeMgr.Instance.EnterMoveFurniture) throw new PlayException("nothing is being dragged");
            Array.Sort(times);
            // The lower quartile, entry 100 of 400, leaves out frames that the machine has
            // disturbed.
            return times[times.Length / 4];
        }
    }
}
