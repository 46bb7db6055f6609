using System;
using System.Collections;
using System.Collections.Generic;
using Xunit;

namespace Nerrin.Engine.Tests;

/// <summary>Components that change the scene just as they wake, step or end.</summary>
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

    /// <summary>An actor that notes its steps.</summary>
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
    public void A_component_that_leaves_while_waking_or_starting_takes_no_step_and_lets_the_others_wake()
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
    public void The_order_of_steps_holds_when_components_come_and_go_within_a_frame()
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
    public void A_child_moved_out_while_its_parent_is_destroyed_survives_and_the_parent_stays_dead()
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
    public void A_routine_that_waits_for_the_end_of_the_frame_runs_once_per_frame()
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
