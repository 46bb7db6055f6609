extern alias server;
using System.Reflection;
using Jq.ConfigGen;
using server::Nerrin.Server;

namespace Nerrin.Client.Tests.Net;

/// <summary>Lists beside the server's classes, where an entry is easily forgotten.</summary>
public sealed class ServerListTests : PlayedTests
{
    [Fact]
    public void Every_feature_is_listed()
    {
        game.WalkIn();
        var listed = Features.For(game.Ask((world, _) => world.Rules)).Select(feature => feature.GetType()).ToHashSet();
        var written = typeof(Feature).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(Feature)) && !type.IsAbstract);
        Assert.Equal([], written.Except(listed));
    }

    [Fact]
    public void Every_refusal_has_a_message()
    {
        game.WalkIn();
        var codes = typeof(Refusals).GetFields(BindingFlags.Static | BindingFlags.Public);
        Assert.NotEmpty(codes);
        Assert.All(codes, code => Assert.True(ErrorCodeConfig.GetConfig(Convert.ToUInt32(code.GetRawConstantValue())) != null, $"ErrorCode lacks a row for {code.Name}"));
    }
}
