using Jq.ConfigGen;
using JqClient.Actions;
using Mox.Actions;

namespace Nerrin.Client.Tests.Units;

/// <summary>What the shipped models show while their units stand, walk, strike and fall.</summary>
public sealed class AnimationTests : IDisposable
{
    const uint Villager = 2001, Zombie = 3001, Wolf = 3002, Dog = 4001, BarrowKing = 5301;

    readonly Stage stage = new();
    public void Dispose() => stage.Dispose();

    /// <summary>Walks straight ahead, as the stick or a behaviour tree would drive a unit.</summary>
    void Walk(BaseUnit unit, float speed, float seconds, Action? everyFrame = null, float frame = 1 / 50f) => stage.Run(seconds, () =>
    {
        unit.UpdateMoveData(true, 0, unit.LocalPosition.Z + speed * unit.ServerPushInterval, 0);
        everyFrame?.Invoke();
    }, frame);

    /// <summary>The visible clips, from the highest layer down.</summary>
    static string Seen(BaseUnit unit) => string.Join(" ", unit.ModelSlot!.action!.States
        .Where(s => s is { Enabled: true, Weight: > 0.5f, Length: > 0 }).OrderByDescending(s => s.Layer).Select(s => s.Name));

    static Transform Bone(BaseUnit unit, string name) => BaseUnitUtils.GetAllChild(unit.ModelBox!.Transform).Single(t => t.Name == name);

    [Theory]
    [InlineData(ActionGroups.Normal, "idle")]
    [InlineData(ActionGroups.Skill, "guard")] // walks and runs as usual
    public void The_hero_breathes_walks_and_runs(uint posture, string stands)
    {
        var hero = stage.LoadedHero();
        hero.SetActionGroupId(posture, false);
        stage.Run(0.5f);
        Assert.Equal(stands, Seen(hero));
        Walk(hero, hero.Speed, 1);
        Assert.Equal("run", Seen(hero));
        hero.ClientData.Speed = 1.5f;
        Walk(hero, hero.Speed, 1);
        Assert.Equal("walk", Seen(hero));
        stage.Run(1.2f);
        Assert.StartsWith(stands, Seen(hero));
        // The walk goes on underneath, and no limb may follow it.
        Assert.True(stands != "idle" || Quaternion.Dot(Quaternion.Identity, Bone(hero, "hips").LocalRotation) > 0.9999f);
    }

    [Fact]
    public void An_archer_stays_ready_after_a_shot_until_he_changes_weapon_or_the_fight_is_over()
    {
        const uint Ready = 1002, Bow = 4, Sword = 0;
        var hero = stage.LoadedHero();
        string Stands(uint posture, uint weapon)
        {
            hero.State.ActionEquipId = weapon;
            hero.SetActionGroupId(posture, false);
            stage.Run(0.5f);
            return Seen(hero);
        }
        hero.ChangeIdleActionAnim(Ready);
        Assert.Equal(["nock", "guard", "idle"], [Stands(ActionGroups.Skill, Bow), Stands(ActionGroups.Skill, Sword), Stands(ActionGroups.Normal, Bow)]);
    }

    [Fact]
    public void A_posture_that_lasts_no_longer_than_a_frame_leaves_the_hero_standing_still()
    {
        var hero = stage.LoadedHero();
        stage.Run(0.5f);
        hero.SetActionGroupId(ActionGroups.Skill, true);
        hero.SetActionGroupId(ActionGroups.Normal, true);
        stage.Run(0.5f, () => Assert.Equal("idle", Seen(hero)));
    }

    // The speeds come from the tables: the unit's own, and the one at which it is driven.
    [Theory]
    [InlineData(Stage.HeroModel, "foot.l", 5.6f, 5.6f)]
    [InlineData(Stage.HeroModel, "foot.l", 2.8f, 2.8f)]
    [InlineData(Villager, "foot.l", 1.3f, 1.3f / BaseUnit.Arrival)]
    [InlineData(Zombie, "foot.l", 1, 1)]
    [InlineData(Zombie, "foot.l", 1, 3.5f)]
    [InlineData(Wolf, "paw.l", 2, 2)]
    [InlineData(Wolf, "paw.l", 2, 5.5f)]
    [InlineData(Dog, "paw.l", 2, 2)]
    [InlineData(Dog, "paw.l", 2, 6)]
    public void A_foot_on_the_ground_hardly_slides(uint model, string foot, float ownSpeed, float speed)
    {
        var unit = model == Stage.HeroModel ? stage.LoadedHero() : stage.Figure(model);
        unit.ClientData.Speed = ownSpeed;
        var bone = Bone(unit, foot);
        var sole = new SceneObject("sole", bone).Transform;
        sole.Position = bone.Position with { Y = 0 };
        Walk(unit, speed, 1);

        const float frame = 0.01f;
        var path = new List<Vector3>();
        Walk(unit, speed, 4, () => path.Add(sole.Position), frame);
        var lowest = path.Zip(path.Skip(1)).OrderBy(step => step.First.Y).Take(path.Count / 6);
        var slips = lowest.Select(step => (step.Second.Z - step.First.Z) / frame / unit.CurrentSpeed).Order().ToArray();
        var slip = slips[slips.Length / 2];
        Assert.True(Math.Abs(slip) < 0.2f, $"the foot slides at {slip:P0} of the unit's speed; see Velocity in Action.json");
    }

    [Theory]
    [InlineData(30)]
    [InlineData(240)]
    public void A_creature_that_stops_comes_to_rest_at_any_frame_rate(int framesPerSecond)
    {
        var wolf = stage.Figure(Wolf);
        wolf.ClientData.Speed = 2;
        Walk(wolf, 5.5f, 1, frame: 1f / framesPerSecond);
        Assert.Equal("run", Seen(wolf));
        stage.Run(1, frame: 1f / framesPerSecond);
        Assert.InRange(wolf.ModelSlot!.action!["idle"]!.Weight, 0.99f, 1);
    }

    [Fact]
    public void An_attack_fades_out_and_leaves_the_legs_to_the_walk()
    {
        var hero = stage.LoadedHero();
        Walk(hero, hero.Speed, 0.3f);
        hero.AnimationControl.Play(3000, true, 0.1f, false, false);
        Walk(hero, hero.Speed, 0.2f);
        Assert.StartsWith("attack", Seen(hero));
        hero.AnimationControl.FadeOrStopAction(3000, 0.2f, false);
        Walk(hero, hero.Speed, 0.1f);
        Assert.InRange(hero.ModelSlot!.action!["attack"]!.Weight, 0.3f, 0.7f);
        Walk(hero, hero.Speed, 0.2f);
        Assert.Equal("run", Seen(hero));
    }

    [Theory]
    [InlineData(Zombie, 3100)]
    [InlineData(Zombie, 6006)]
    [InlineData(BarrowKing, 5310)]
    public void An_action_fades_out_when_its_clip_is_over_even_if_nothing_ends_it(uint model, uint action)
    {
        var unit = stage.Figure(model);
        var (hand, places) = (Bone(unit, "hand.r"), new List<Vector3>());
        unit.AnimationControl.FadeIn(action);
        stage.Run(unit.AnimationControl.GetAnimationTime(action) - 0.04f);
        stage.Run(0.3f, () => places.Add(hand.Position));
        Assert.False(unit.AnimationControl.IsPlaying(action));
        Assert.InRange(places.Zip(places.Skip(1), Vector3.Distance).Max(), 0, 0.08f);
    }

    [Fact]
    public void A_hero_who_is_hit_while_he_attacks_can_still_move_his_legs()
    {
        var hero = stage.LoadedHero();
        hero.AnimationControl.Play(3000, true, 0.1f, false, false);
        stage.Run(0.1f);
        hero.AnimationControl.CheckClientIdleHurtAction(true);
        Walk(hero, hero.Speed, 0.2f);
        var (foot, stride) = (Bone(hero, "foot.l"), new List<float>());
        Walk(hero, hero.Speed, 0.4f, () => stride.Add(foot.Position.Z - hero.LocalPosition.Z));
        Assert.InRange(stride.Max() - stride.Min(), 0.5f, 2);
    }

    [Fact]
    public void A_stagger_plays_its_actions_in_turn_pauses_during_a_freeze_and_ends()
    {
        var hero = stage.LoadedHero();
        var hurt = new BeAttackData { ActionTime = 0.6f, NoControlTime = 0.6f };
        hurt.SetActionIds(new HurtStiffConfig { ActionList = [ActionTypes.Flinch, 6006], ActionTimes = [0, 0.4f] }, movetime: 0.2f, 0);
        hero.CastHurtState(hurt);
        stage.Run(0.16f);
        Assert.StartsWith("flinch", Seen(hero));
        Assert.False(hero.State.CanMove(false) || hero.State.CanIdle());
        stage.Run(0.2f);
        Assert.StartsWith("hurt", Seen(hero));

        hero.SetBuffIsFreezeAction(1);
        stage.Run(1);
        Assert.StartsWith("hurt", Seen(hero));
        Assert.True(hero.State.InHurt());
        stage.Run(0.6f);
        Assert.Equal("idle", Seen(hero));
        Assert.True(hero.State is { BeAttack: null } && hero.State.CanIdle());
    }

    [Fact]
    public void A_zombie_falls_lies_still_and_can_get_up_again()
    {
        var floor = new SceneObject("floor").AddComponent<BoxCollider>();
        (floor.Size, floor.Center) = (new Vector3(50, 1, 50), new Vector3(0, -0.5f, 0));
        var zombie = stage.Figure(Zombie);
        var (root, head) = (zombie.ModelSlot!.root!, zombie.ModelSlot.head!);
        stage.Run(0.3f);
        var standing = head.Position;

        zombie.Ragdoll!.RagdollEnable = true;
        zombie.Ragdoll.AddForce(new Vector3(0, 2, 3), Vector3.UnitX);
        stage.Run(3.2f);
        Assert.InRange(head.Position.Y, -0.05f, 0.4f);
        Assert.True(Vector3.Distance(head.Position, standing) > 0.8f);
        var lying = head.Position;
        stage.Run(0.5f);
        Assert.Equal(0, Vector3.Distance(lying, head.Position), 0.001f);

        zombie.Ragdoll.RagdollEnable = false;
        stage.Run(0.5f);
        Assert.Equal(standing.Y, head.Position.Y, 0.05f);
        Assert.Empty(root.Object.GetComponentsInChildren<RigidBody>(true));
    }
}
