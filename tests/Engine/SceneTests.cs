/*
 * Checks scene objects, from angles and parents to templates, component life cycles and
 * viewpoints. Follower and Scout write their life-cycle calls into Seen, so a test can compare the
 * order as one string. Objects are built in code or from text by SceneText.Build, and
 * GameLoop.RunFrame moves them on. The game loop is shared state, so Dispose resets it after each
 * test.
 */
using System.Collections.Generic;
using System.Numerics;
using Nerrin.Engine;
using Xunit;

namespace Nerrin.Engine.Tests;

public sealed class SceneTests : System.IDisposable
{
    public void Dispose() => GameLoop.Reset();

    public sealed class Follower : Component
    {
        public SceneObject? Target;
        public Transform[] Marks = [];
        public List<Stop> Stops = [];
        public Vector3 Offset;
        public float Speed = 1;
        public Curve? Way;
        [NotData] public string Seen = "";

        public override void Awake() => Seen += $"awake {Target?.Name} ";
        public override void Start() => Seen += "start ";
        public override void FrameStep() => Seen += "step ";
        public override void OnDestroy() => Seen += "gone ";
    }

    [Data] public sealed class Stop { public Transform? At; public float Seconds; }

    struct Ticket { public string? Holder; public float Seconds; public int At; }

    /// <summary>
    /// Runs before the first test, so that the component types here are registered before a text
    /// names them.
    /// </summary>
    static SceneTests() => DataMembers.Register(typeof(SceneTests).Assembly);

    [Theory]
    [InlineData(0, 0, 0, 0, 0, 1)]
    [InlineData(0, 90, 0, 1, 0, 0)]
    [InlineData(90, 0, 0, 0, -1, 0)]
    [InlineData(-45, 180, 0, 0, 0.7071f, -0.7071f)]
    public void Forward_follows_the_angles(float x, float y, float z, float fx, float fy, float fz)
    {
        // Positive X tips the view down and positive Y turns it from +Z towards +X. With -45 and
        // 180 it looks up and backwards, hence 0.7071 and -0.7071.
        var forward = Vector3.Transform(Vector3.UnitZ, Angles.FromEuler(x, y, z));
        Assert.True(Vector3.Distance(forward, new Vector3(fx, fy, fz)) < 1e-3f, $"{forward}");
    }

    [Theory]
    [InlineData(10, 20, 30)]
    [InlineData(-80, 300, 170)]
    [InlineData(90, 40, 0)]
    [InlineData(0, 359, 1)]
    public void Angles_survive_a_conversion_there_and_back(float x, float y, float z)
    {
        var q = Angles.FromEuler(x, y, z);
        var back = Angles.FromEuler(Angles.ToEuler(q));
        // The angles may come back different, as -80 and 280 are the same turn, so rotations are
        // compared instead. The sign of the dot product is dropped because q and -q turn alike.
        Assert.True(System.MathF.Abs(Quaternion.Dot(q, back)) > 0.9999f, $"{Angles.ToEuler(q)}");
    }

    [Fact]
    public void Look_points_forward_at_the_target_and_stays_upright()
    {
        var q = Angles.Look(new Vector3(3, 1, -2), Vector3.UnitY);
        Assert.True(Vector3.Distance(Vector3.Transform(Vector3.UnitZ, q), Vector3.Normalize(new Vector3(3, 1, -2))) < 1e-4f);
        Assert.True(Vector3.Transform(Vector3.UnitY, q).Y > 0.9f);
    }

    [Fact]
    public void A_child_keeps_its_place_in_the_world_under_a_new_parent()
    {
        var parent = new SceneObject("parent");
        parent.Transform.LocalPosition = new Vector3(5, 0, 1);
        parent.Transform.LocalEulerAngles = new Vector3(0, 90, 0);
        parent.Transform.LocalScale = new Vector3(2);
        var child = new SceneObject("child");
        child.Transform.Position = new Vector3(1, 2, 3);
        child.Transform.SetParent(parent.Transform);
        // The new parent must not move the child, so its local values have to change: (1, 2, 3) in
        // the world becomes (-1, 1, -2) under this parent, and the local scale becomes 0.5.
        Assert.True(Vector3.Distance(child.Transform.Position, new Vector3(1, 2, 3)) < 1e-4f);
        Assert.True(Vector3.Distance(child.Transform.Scale, Vector3.One) < 1e-4f);
        Assert.True(Vector3.Distance(parent.Transform.ToWorld(child.Transform.LocalPosition), new Vector3(1, 2, 3)) < 1e-4f);
    }

    /// <summary>
    /// Paths start at the object holding the component, and "." is that object itself. The dot in
    /// eye.l is part of the name, and the comment inside the text must not stop the reader.
    /// </summary>
    const string Template = """
        { "name": "Guard", "layer": "UI", "position": [1, 2, 3], // where he stands
          "components": [ { "type": "Follower", "target": "head/eye.l", "marks": ["head", "."], "offset": [0, 1, 0], "speed": 2.5,
                              "stops": [ { "at": "head", "seconds": 2 } ] } ],
          "children": [ { "name": "head", "children": [ { "name": "eye.l", "active": false } ] } ] }
        """;

    [Fact]
    public void A_template_wakes_only_as_a_copy_and_the_copy_refers_to_its_own_parts()
    {
        var template = SceneText.Build(Template, "test", (_, _) => new SceneObject("stand-in"));
        Assert.Equal("", template.GetComponent<Follower>()!.Seen);

        var copy = template.Clone();
        var follower = copy.GetComponent<Follower>()!;
        Assert.Same(copy.Transform.FindChild("head/eye.l")!.Object, follower.Target);
        Assert.Same(copy.Transform, follower.Marks[1]);
        Assert.Equal((copy.Transform.FindChild("head"), 2f), (follower.Stops[0].At, follower.Stops[0].Seconds));
        Assert.Equal((2.5f, new Vector3(0, 1, 0)), (follower.Speed, follower.Offset));
        Assert.False(copy.Transform.FindChild("head/eye.l")!.Object.ActiveSelf);

        GameLoop.RunFrame(0.016f);
        copy.Destroy();
        GameLoop.RunFrame(0.016f);
        // Clone wakes the copy at once, and the first frame starts and steps it. Destroy waits:
        // the object still gets its step in the second frame before it's gone.
        Assert.Equal("awake eye.l start step step gone ", follower.Seen);
        Assert.False(follower.Alive());
        Assert.True(template.Alive());
    }

    [Fact]
    public void A_curve_can_be_read_from_a_file_even_next_to_a_component_without_a_type()
    {
        var o = SceneText.Build("""
            { "components": [ { "speed": 2 }, { "type": "Follower", "way": { "keys": [ { "value": 1 }, { "time": 2, "value": 3 } ] } } ] }
            """, "a.prefab", (_, _) => null);
        // The first key leaves out its time, which counts as 0, so the curve runs from 1 at 0 to 3
        // at 2 and is 2 halfway.
        Assert.Equal(2, o.GetComponent<Follower>()!.Way!.Evaluate(1));
    }

    [Fact]
    public void Wrong_values_are_reported_with_their_place_and_the_rest_is_still_built()
    {
        var complaints = new List<string>();
        void Listen(LogLevel level, string text, System.Exception? e) { if (level == LogLevel.Error) complaints.Add(text); }
        Log.Written += Listen;
        var o = SceneText.Build("""
            { "name": "A", "components": [ { "type": "Follower", "sped": 1, "speed": "fast", "target": "nowhere" }, { "type": "Nothing" } ],
              "children": [ { "name": "B" } ] }
            """, "a.scene", (_, _) => null, asTemplate: false);
        // The handler comes off before the assertions, since a failed one would leave it attached
        // for later tests.
        Log.Written -= Listen;
        // One each for the unknown member sped, the text given for a number, the target path that
        // leads nowhere and the unknown type Nothing.
        Assert.Equal(4, complaints.Count);
        Assert.All(complaints, c => Assert.StartsWith("a.scene: 'A': ", c));
        Assert.NotNull(o.Transform.FindChild("B"));
    }

    /// <summary>Looks around as it wakes, and does something at every stage of its life.</summary>
    public sealed class Scout : Component
    {
        [NotData] public string Seen = "";
        [NotData] public bool Waited;

        public override void Awake()
        {
            Seen = $"{Object.GetComponentsInChildren<Scout>().Count} {Scenes.Find("late")?.Name} ";
            StartRoutine(Wait());
        }

        System.Collections.IEnumerator Wait() { yield return null; Waited = true; }

        public override void Start() => Seen += "start ";
        public override void FrameStep() { if (Name == "early") new SceneObject("newcomer").AddComponent<Scout>(); }
        public override void LateStep() => Seen += "late ";
        /// <summary>
        /// Destroys its object again while it's already being destroyed, which must not lead to a
        /// second "gone".
        /// </summary>
        public override void OnDestroy() { Seen += "gone "; Object.DestroyNow(); }
    }

    [Fact]
    public void Components_that_wake_together_can_find_each_other()
    {
        var template = SceneText.Build("""
            { "children": [ { "name": "early", "components": [ { "type": "Scout" } ],
                              "children": [ { "components": [ { "type": "Scout" } ] } ] },
                            { "name": "late" } ] }
            """, "test", (_, _) => null);
        Scenes.Open(template, "test");
        GameLoop.RunFrame(0.01f);
        // The scout on early sees its child's scout, and also late, which comes after it in the
        // text. So these objects must all exist before the first Awake runs.
        Assert.StartsWith("2 late ", Scenes.Find("early")!.GetComponent<Scout>()!.Seen);
    }

    [Fact]
    public void A_component_added_during_a_frame_starts_before_its_first_step_and_ends_once()
    {
        new SceneObject("early").AddComponent<Scout>();
        GameLoop.RunFrame(0.01f);
        var newcomer = Scenes.Find("newcomer")!;
        var scout = newcomer.GetComponent<Scout>()!;
        newcomer.DestroyNow();
        // Awake finds one scout and no object called late, hence the two spaces. The newcomer was
        // made in the middle of a frame, yet it starts before its LateStep in that same frame.
        Assert.Equal("1  start late gone ", scout.Seen);
    }

    [Fact]
    public void Switching_an_object_off_ends_its_routines()
    {
        var scout = new SceneObject("a").AddComponent<Scout>();
        scout.Object.SetActive(false);
        scout.Object.SetActive(true);
        GameLoop.RunFrame(0.01f);
        GameLoop.RunFrame(0.01f);
        // A routine still alive would have passed its single yield within two frames. Awake must
        // not run again either, as it would start a new one.
        Assert.False(scout.Waited);
    }

    [Fact]
    public void Values_are_copied_to_another_record_by_name_and_type()
    {
        // Copy writes into this one box. A struct variable would be boxed anew for the call, and
        // the copied values would be lost.
        object ticket = new Ticket { Holder = "Bert", At = 3 };
        DataMembers.Copy(new Stop { At = new SceneObject("gate").Transform, Seconds = 5 }, ticket);
        DataMembers.Copy(new Ticket { Seconds = 5, At = 3 }, ticket);
        // The At of Stop is a Transform, not a number, so it's passed over. Holder is null in the
        // second source, and a null leaves Bert in place.
        Assert.Equal(new Ticket { Holder = "Bert", Seconds = 5, At = 3 }, ticket);
    }

    [Fact]
    public void A_scene_change_spares_the_survivors()
    {
        var root = new SceneObject("root");
        var deep = new SceneObject("deep", root.Transform);
        deep.KeepAcrossScenes();
        var prop = new SceneObject("prop");
        Scenes.Clear();
        Assert.True(deep.Alive());
        Assert.False(prop.Alive());
    }

    [Fact]
    public void After_a_film_the_title_is_seen_from_its_own_viewpoint_again()
    {
        var camera = new SceneObject("camera") { Tag = "MainCamera" }.AddComponent<Camera>();
        var title = new SceneObject("title").AddComponent<Viewpoint>();
        GameLoop.RunFrame(0.01f);
        // Turns isn't set on title, so it must not overwrite this rotation in the next frame.
        camera.Transform.Rotation = Angles.FromEuler(0, 1, 0);
        GameLoop.RunFrame(0.01f);
        Assert.Equal(1, camera.Transform.EulerAngles.Y, 0.01f); // the player looks around

        var film = new SceneObject("film").AddComponent<Viewpoint>();
        film.Turns = true;
        film.Transform.Rotation = Angles.FromEuler(0, 90, 0);
        GameLoop.RunFrame(0.01f);
        Assert.Equal(90, camera.Transform.EulerAngles.Y, 0.01f);
        film.Object.Destroy();
        // Two frames, because Destroy takes effect late in the first. Then the view goes back to
        // title, whose own rotation is 0, not the 1 set by hand.
        GameLoop.RunFrame(0.01f);
        GameLoop.RunFrame(0.01f);
        Assert.Equal(0, camera.Transform.EulerAngles.Y, 0.01f);

        title.Object.SetActive(false);
        camera.Transform.Rotation = Angles.FromEuler(0, 90, 0);
        title.Object.SetActive(true);
        GameLoop.RunFrame(0.01f);
        Assert.Equal(0, camera.Transform.EulerAngles.Y, 0.01f);
    }
}
