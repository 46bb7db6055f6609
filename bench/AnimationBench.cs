/*
 * Times animation on crowds cloned from one template figure, and prints two ratios from
 * Best.Ratio: the cost of a figure in a large crowd against one in a small crowd, and advancing
 * alone against advancing and posing. Frames drives the players directly instead of running the
 * game loop, so nothing but their own work is timed.
 */
using System;
using System.Numerics;
using Nerrin.Engine;

namespace Nerrin.Bench;

/// <summary>What a crowd of moving figures costs: 20 bones, 40 clips each, three of them running.</summary>
static class AnimationBench
{
    const int Bones = 20, Clips = 40;

    public static void Run()
    {
        var template = Figure();
        var few = Crowd(template, 10);
        var many = Crowd(template, 200);
        // Both sides do 1000 figure steps, 200 x 5 and 10 x 100, so the ratio is already per
        // figure, and 1 means that a figure costs the same in either crowd.
        Console.WriteLine($"  one figure among 200 compared with one among 10: {Best.Ratio(() => Frames(many, 5), () => Frames(few, 100)):F2}");
        var unseen = Best.Ratio(() => Frames(many, 100, pose: false), () => Frames(many, 100));
        Console.WriteLine($"  out of sight compared with in sight: {unseen:F3}");
        GameLoop.Reset();
    }

    static void Frames(AnimationPlayer[] crowd, int frames, bool pose = true)
    {
        for (var i = 0; i < frames; i++)
            foreach (var player in crowd)
            {
                player.Advance(0.016f);
                if (pose) player.Sample();
            }
    }

    static SceneObject Figure()
    {
        var root = new SceneObject("figure");
        var tracks = new Track[Bones];
        var (at, path) = (root.Transform, "");
        for (var b = 0; b < Bones; b++)
        {
            // Chains of five, like limbs.
            if (b % 5 == 0) (at, path) = (root.Transform, "");
            at = new SceneObject("b" + b, at).Transform;
            // The path is relative to the root and has to match the chain of objects: bone 6 hangs
            // under bone 5 and gets "b5/b6".
            path = path == "" ? at.Name : path + "/" + at.Name;
            var (times, turns) = (new float[30], new Quaternion[30]);
            for (var k = 0; k < 30; k++) (times[k], turns[k]) = (k / 30f, Angles.FromEuler(k * 3, b, 0));
            tracks[b] = new Track { Path = path, Rotation = new(times, turns), Position = new([0], [Vector3.UnitY]) };
        }
        var player = root.AddComponent<AnimationPlayer>();
        // All the clips share one array of tracks, so they differ only in name.
        for (var c = 0; c < Clips; c++)
            player.AddClip(new Clip { Name = "c" + c, Length = 1, Wrap = WrapMode.Loop, Tracks = tracks }, "c" + c);
        return root;
    }

    static AnimationPlayer[] Crowd(SceneObject template, int count)
    {
        var crowd = new AnimationPlayer[count];
        for (var i = 0; i < count; i++)
        {
            var player = crowd[i] = template.Clone().GetComponent<AnimationPlayer>()!;
            // Clips c0 to c2 run on layers 0 to 2, each at half weight.
            for (var layer = 0; layer < 3; layer++)
            {
                var state = player["c" + layer]!;
                state.Layer = layer;
                state.Enabled = true;
                state.Weight = 0.5f;
            }
        }
        return crowd;
    }
}
