using JqClient.Engine;
using JqClient.Expression;
using Mox.Engine;

namespace Nerrin.Client.Tests.Units;

public sealed class ExpressionTests : IDisposable
{
    readonly SceneObject model = new("model");
    readonly UnitExpression face;

    public ExpressionTests()
    {
        foreach (var part in new[] { "default", "left", "wink", "right", "mouth" })
            new SceneObject(part, model.Transform).AddComponent<MeshRenderer>().SharedMaterials = [new Material("Lit")];
        face = new SceneObject("unit").AddComponent<UnitExpression>();
        face.Init("hero", model);
        face.SetExpressionFrameData(new() { [1] = Frame(0.1f, 0), [2] = Frame(0.2f, 0), [3] = Frame(0.3f) });
        face.SetExpressionData(new()
        {
            [1000] = Expression("left", [0], [1]),
            [1001] = Expression("wink", [0, 3], [1, 2]),
            [1002] = Expression("left", [0, 1], [1, 3]),
        });
    }

    public void Dispose()
    {
        GameLoop.Reset();
        Singletons.Reset();
    }

    static BaseExpressionFrameConfigData Frame(params float[] offset) => new() { uvOffset = offset, uvTiling = [1, 1] };

    static BaseExpressionConfigData Expression(string leftEye, uint[] frames, uint[] data) => new()
    {
        LeftEyeModel = leftEye, RightEyeModel = "right", MouthModel = "mouth",
        LeftEyeFrame = frames, LeftEyeFrameData = data, RightEyeFrame = [0], RightEyeFrameData = [1], MouthFrame = [0], MouthFrameData = [1],
    };

    SceneObject Part(string name) => model.Transform.FindChild(name)!.Object;
    float Offset(string part) => Part(part).GetComponent<MeshRenderer>()!.Materials[0].TextureOffset.X;

    [Fact]
    public void An_expression_plays_at_30_frames_a_second_at_any_frame_rate_and_keeps_its_last_look()
    {
        face.Play(1001);
        Assert.False(Part("default").ActiveSelf);
        face.OnUpdate(0.001f);
        Assert.Equal(0.1f, Offset("wink"));
        for (var i = 0; i < 7; i++) face.OnUpdate(1 / 60f); // frame 3 comes at a tenth of a second
        Assert.Equal((0.2f, 0u), (Offset("wink"), face.CurrentPlayId));
        face.Play(1000);
        Assert.Equal((false, true), (Part("wink").ActiveSelf, Part("left").ActiveSelf));
    }

    [Fact]
    public void The_next_model_gets_its_own_face()
    {
        var next = model.Clone();
        face.Play(1001);
        face.Init("other", next);
        face.Play(1001);
        face.OnUpdate(0.001f);
        Assert.False(next.Transform.FindChild("default")!.Object.ActiveSelf);
        Assert.Equal(0.1f, next.Transform.FindChild("mouth")!.Object.GetComponent<MeshRenderer>()!.Materials[0].TextureOffset.X);
    }

    [Fact]
    public void Faulty_data_is_named_in_the_log_and_puts_the_face_to_rest()
    {
        var faults = new List<string>();
        void Listen(LogLevel level, string text, Exception? e) { if (level == LogLevel.Error) faults.Add(text); }
        Log.Written += Listen;
        face.Play(1002);
        for (var i = 0; i < 3; i++) face.OnUpdate(1 / 30f);
        Log.Written -= Listen;
        Assert.Equal(["expression 1002, left eye"], faults.ConvertAll(f => f.Split(':')[0]));
        Assert.Equal(0.1f, Offset("left"));
    }
}
