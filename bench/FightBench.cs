extern alias client;
using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using client::JqClient.Engine;
using client::Mox.Engine;
using client::Mox.Units;
using Nerrin.Driving;
using Nerrin.Engine;

namespace Nerrin.Bench;

/// <summary>A big fight in the real game, compared with the same figures and particles with only the engine at work.</summary>
static class FightBench
{
    const int Enemies = 60, Effects = 100;
    const uint FireBolt = 53740020, Aura = 53740044, Burning = 53740045;
    const float Long = 600;

    public static void Run()
    {
        Log.Lowest = LogLevel.Warning;
        // The window is tiny, so that the work before the pixels is what counts.
        if (Window.Open("bench", 128, 72)) Window.FrameRate = 0;
        else Console.WriteLine("  no display: nothing is drawn, so the engine's share is smaller than in the game");
        using (var arena = new Arena())
        {
            FirstBlow(arena);
            arena.Holding(Key.Space, () => GreatFight(arena));
        }
        using (var arena = new Arena()) arena.Holding(Key.Space, () => CostPerEnemy(arena));
        Window.Close();
    }

    static void FirstBlow(Arena arena)
    {
        arena.Fill(1);
        var (enemy, read) = (arena.Enemies.First(), new List<string>());
        AssetStore.Sweep();
        AssetStore.Reading += read.Add;
        // The wolf has to bite before the hero strikes: once he hits it, it never gets the chance.
        arena.Until("bite", () => Driver.Hero.ClientData.Hp < Driver.Hero.ClientData.MaxHp);
        arena.HoldUntil(Key.Space, "blow", () => enemy.ClientData.Hp < enemy.ClientData.MaxHp);
        arena.Play(1);
        AssetStore.Reading -= read.Add;
        Console.WriteLine($"  files read at the first blows: {read.Count} (aim: 0) {string.Join(", ", read)}");
    }

    static void GreatFight(Arena arena)
    {
        arena.Fill(Enemies);
        var all = arena.Enemies.ToArray();
        for (var i = 0; i < Effects; i++)
        {
            var enemy = all[i % Enemies];
            if (i < Enemies) EffectMgr.Instance.PlayEffectsForUnit(enemy, i % 2 == 0 ? Aura : Burning, enemy.LocalPosition, false, Long, 0);
            else EffectMgr.Instance.PlayParabolaMoveEffects(FireBolt, enemy.LocalPosition + Vector3.UnitY, Long, 0, Vector3.Zero, 2);
        }
        arena.Play(6);
        var fight = arena.Measure(200);
        Console.WriteLine($"  {Enemies} enemies, {BaseEffectMgr._effectList.Count} live effects");
        Console.WriteLine($"  bytes allocated in the median frame: {fight.UsualBytes} (aim: under 1024); in the mean, with all blows: {fight.MeanBytes}");

        // The game's own components stop. The engine's clips, particles and widgets keep running.
        foreach (var part in Scenes.FindAll<Component>().Where(c => c.GetType().Assembly == typeof(EffectMgr).Assembly).ToArray()) part.Enabled = false;
        Console.WriteLine($"  the whole frame compared with the engine's alone: {fight.Milliseconds / arena.Measure().Milliseconds:F2} (aim: 1.5 or less)");
    }

    /// <summary>
    /// Measures only the game's own work: most of a drawn frame belongs to the graphics card, or to what replaces it, and that grows in jumps. A
    /// quarter of the first hundred enemies walk, and half of the second hundred, since those at the back can't get to the hero; and walking costs
    /// more than striking. The crowds take turns, and the quickest round of each counts, so that nothing else on the machine spoils one of them.
    /// </summary>
    static void CostPerEnemy(Arena arena)
    {
        const int Rounds = 3, Half = 100;
        var (none, half, all) = (double.MaxValue, double.MaxValue, double.MaxValue);
        for (var i = 0; i < Rounds; i++)
        {
            none = Math.Min(none, FrameWith(0));
            half = Math.Min(half, FrameWith(Half));
            all = Math.Min(all, FrameWith(2 * Half));
        }
        Console.WriteLine($"  one of the second {Half} enemies compared with one of the first: {(all - half) / (half - none):F2} (aim: about 1 if as many of them walked)");
        Console.WriteLine($"    walking: {Walkers(arena.Enemies.Take(Half))} of the first, {Walkers(arena.Enemies.Skip(Half))} of the second");

        double FrameWith(int enemies)
        {
            arena.Fill(enemies);
            arena.Play(2);
            return arena.Measure(60, draws: false).Milliseconds;
        }

        static int Walkers(IEnumerable<BaseUnit> enemies) => enemies.Count(enemy => !enemy.Stands);
    }
}
