using System;
using System.Collections;
using System.Collections.Generic;
using Xunit;

namespace Nerrin.Engine.Tests;

/// <summary>Components that change the scene in the very moment in which they wake, step or end.</summary>
public sealed class LifecycleTests : IDisposable
{
    readonly List<string> steps = [];

    public void Dispose() => GameLoop.Reset();

    public sealed class Actor : Component
    {
        public Action<Actor>? Waking, Starting, Stepping, Leaving;
        public int Order;

        public override int StepOrder => Order;
        public override void Awake() => Waking?.Invoke(this);
        public override void Start() => Starting?.Invoke(this);
        public override void FrameStep() => Stepping?.Invoke(this);
        public override void OnDestroy() => Leaving?.Invoke(this);
    }

    /// <summary>One that notes its steps.</summary>
    Actor Add(string name, SceneObject below)
    {
        var actor = new SceneObject(name, below.Transform).AddComponent<Actor>();
        actor.Stepping = a => steps.Add(a.Name);
        return actor;
    }

    static SceneObject Asleep()
    {
        var o = new SceneObject("root");
        o.SetActive(false);
        return o;
    }

    [Fact]
    public void Who_leaves_as_he_wakes_or_starts_takes_no_step_and_keeps_nobody_asleep()
    {
        var root = Asleep();
        Add("hides", root).Waking = a => a.Object.SetActive(false);
        Add("ends", root).Waking = a => a.Object.DestroyNow();
        Add("moves", root).Waking = a => a.Transform.SetParent(null);
        Add("stays", root);
        Add("rests", root).Starting = a => a.Enabled = false;
        root.SetActive(true);
        GameLoop.RunFrame(0.01f);
        Assert.Equal(["moves", "stays"], steps);
    }

    [Fact]
    public void The_order_of_steps_holds_when_some_come_and_go_within_a_frame()
    {
        var root = Asleep();
        var (first, camera, last, newcomer) = (Add("first", root), Add("camera", root), Add("last", root), Add("newcomer", root));
        (camera.Order, last.Order, newcomer.Enabled) = (5, 9, false);
        first.Stepping = _ =>
        {
            last.Enabled = false;
            newcomer.Enabled = true;
        };
        root.SetActive(true);
        GameLoop.RunFrame(0.01f);
        steps.Clear();
        GameLoop.RunFrame(0.01f);
        Assert.Equal(["newcomer", "camera"], steps);
    }

    [Fact]
    public void A_child_that_is_taken_away_during_the_end_lives_on_and_the_dead_stay_dead()
    {
        var root = new SceneObject("root");
        var (car, rider) = (Add("car", root), Add("rider", root));
        car.Leaving = _ => rider.Transform.SetParent(null);
        root.DestroyNow();
        car.Transform.SetParent(null);
        Assert.Equal([rider.Object], Scenes.Roots);
        Assert.True(rider.Alive());
    }

    [Fact]
    public void A_routine_that_waits_for_the_end_of_every_frame_runs_once_in_each()
    {
        var rounds = 0;
        Add("host", new SceneObject()).StartRoutine(Steps());
        for (var i = 0; i < 3; i++) GameLoop.RunFrame(0.01f);
        Assert.Equal(3, rounds);

        IEnumerator Steps()
        {
            for (; rounds < 100; rounds++) yield return new WaitEndOfFrame();
        }
    }
}
