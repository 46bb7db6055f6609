using Jq.ConfigGen;
using Mox.Engine;
using Mox.Lua;

namespace Nerrin.Client.Tests.Tables;

public sealed class ConfigMgrTests : IDisposable
{
    public ConfigMgrTests()
    {
        ScriptState.Start().RunText("JqConfig = {}");
        ConfigMgr.Instance.Reload();
    }

    public void Dispose() => Singletons.Reset();

    [Fact]
    public void Scripts_and_client_read_the_same_rows()
    {
        var camera = CameraParameterConfig.GetConfig(CameraParameterConfig.Default)!;
        Assert.Equal((double)camera.VsFov[1], Convert.ToDouble(Lua($"return Config.CameraParameter[{camera.Id}].VsFov[2]"), null));
        Assert.Equal(LanguageConfig.GetConfig(111000266)!.Content, Lua("return Config.Language[111000266].Content"));
        Assert.Equal(true, Lua("local none = Config.Item[4294967295]; return none == nil"));
    }

    [Fact]
    public void A_bag_slot_holds_as_many_items_as_its_weight_limit_allows() => Assert.Empty(Enumerable.Range(0, ItemConfig.count)
        .Select(row => ConfigLoader.GetItemConfigByIndex(row)).Where(item => item.Weight > 0 && item.StackNum != GameConfig.StandardWeight / item.Weight).Select(item => item.Id));

    [Fact]
    public void Cells_reach_the_scripts_as_their_own_types()
    {
        Assert.Equal($"table 3 {(int)ActionConfig.GetConfig(1100)!.Velocity.Z}", Lua("""
            JqConfig.TableLoadTable('ActionConfig')
            local columns = require('Mox/Generated/Columns').Action
            local v = JqConfig.TableGetValue(columns.Velocity[1], columns.Velocity[2], JqConfig.TableGetIndex(1100))
            return type(v) .. ' ' .. select('#', v.x, v.y, v.z) .. ' ' .. math.floor(v.z)
            """));
        Assert.Equal("table 0", Lua("local f = Config.Building[40001].Formula; return type(f) .. ' ' .. #f"));
        var route = ConfigLoader.GetWayPointsConfigByIndex(0);
        Assert.Equal(route.Points[1].Z, Convert.ToSingle(Lua($"return Config.WayPoints[{route.Id}].Points[2].z"), null));
        Assert.Null(Lua("return JqConfig.TableLoadTable('NoConfig')"));
        Assert.Contains("no table is selected", Assert.Throws<ScriptException>(() => Lua("return JqConfig.TableGetIndex(1)")).Message);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(4)]
    [InlineData(13)]
    [InlineData(99)]
    public void A_type_that_scripts_cannot_read_gives_nil_and_counts_as_an_error(int type)
    {
        var before = LogUtils.errorCount;
        Assert.Null(Lua($"JqConfig.TableLoadTable('ActionConfig'); return JqConfig.TableGetValue({type}, 0, 0)"));
        Assert.Equal(before + 1, LogUtils.errorCount);
    }

    [Fact]
    public void Each_scene_builds_its_records_again()
    {
        var before = GeneralModelConfig.GetConfig(GeneralModelConfig.Me)!;
        Assert.Same(before, GeneralModelConfig.GetConfig(before.Id));
        Lua($"model = Config.GeneralModel[{before.Id}]");

        ConfigMgr.Instance.ResetCache();

        var after = GeneralModelConfig.GetConfig(before.Id)!;
        Assert.NotSame(before, after);
        Assert.Equal(before.Model, after.Model);
        Assert.Equal(false, Lua($"return model == Config.GeneralModel[{before.Id}]"));
    }

    private static object? Lua(string text) => ScriptState.Current!.RunText(text)?[0];
}
