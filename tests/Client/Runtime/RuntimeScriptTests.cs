using JqClient.Engine;
using Mox.Lua;

namespace Nerrin.Client.Tests.Runtime;

/// <summary>The runtime's services as scripts use them.</summary>
public sealed class RuntimeScriptTests : IDisposable
{
    public RuntimeScriptTests()
    {
        GameLoop.Reset();
        ScriptState.Start();
        new SceneObject("TimeManager").AddComponent<TimeManager>();
    }

    public void Dispose() => Mox.Boot.TakeDown();

    static string? Lua(string text) => ScriptState.Current!.RunText($"return tostring(((function() {text} end)()))")![0] as string;

    [Theory]
    [InlineData("return JqClient.Utils.BaseUnitUtils.FormatAngle(-30)", "330")]
    [InlineData("return JqClient.Utils.BaseUnitUtils.GetSquareAvg({ 3, 4 })", "3")]
    [InlineData("return JqClient.Utils.BaseUnitUtils.IsWASDKey(119)", "true")]
    [InlineData("return select(2, JqClient.Utils.BaseUnitUtils.GetArrayElement('0.5,101;1,102;'))[1]", "102")]
    [InlineData("return JqClient.Utils.LogUtils.Error(nil)", "nil")]
    [InlineData("return JqClient.Utils.LogUtils.Debug('text', 1, true)", "nil")]
    [InlineData("return Mox.Lua.LuaComponent.WriteToFile", "nil")]
    [InlineData("return Engine.Scenes.Clear", "nil")]
    [InlineData("Engine.SceneObject.New('Gate'); return Engine.Scenes.Find('Gate').Name", "Gate")]
    [InlineData("return Engine.Ray.New(Engine.Vector3.Zero, Engine.Vector3.UnitX):At(2).X", "2")]
    [InlineData("return Mox.GUI.Grid.ZrGridBase.CellEvent(function() end, {}) ~= nil", "true")]
    [InlineData("Mox.Utils.LuaUtils.SendServerSkillMastery({ 1, 2, 3 }, { 4, 5, 6 }, {}); return Mox.Engine.GameDataMgr.Instance.myPlayerInfo.InfoSkill.PassiveSkillArray.Length", "0")]
    [InlineData("return JqClient.Constants.LayerConstants.aimLayer", "3584")]
    [InlineData("return Mox.Utils.TimeUtils.GetDDHHMMSS(3725, ':')", "01:02:05")]
    [InlineData("return Mox.Utils.TimeUtils.GetDDHHMMSS(90061)", "1.01:01:01")]
    [InlineData("return Mox.Utils.TimeUtils.GetTimeSymbolDesc(90061)", "25:01:01")]
    [InlineData("return Mox.Utils.ColorUtils.GetStringByColor('x', 255, 0, 16)", "[ff0010]x[-]")]
    [InlineData("local c = Mox.Utils.ColorUtils; return c.ColorToRGBStr(c.HexToColor('0x33cc6680'))", "33CC66")]
    [InlineData("return Mox.Constants.ServerErrorCode.HERO_IS_DEAD", "1403")]
    [InlineData("return Mox.Constants.PlayerPrefsKeyConstants.GUIDE_TIP_KEY", "guidetip_{0}")]
    [InlineData("return Mox.Game.DevelopProfile.New().playCardValue", "5")]
    [InlineData("return Jq.Game.PlayerInfo.New().InfoSkill.PassiveSkillArray.Length", "2")]
    [InlineData("local p = Jq.Game.RankPlayer.New(); p.Pid, p.Value, p.Job = 7, 1.5, 3; return p:Clone()", "7  1.5 0 0 0  3 0")]
    [InlineData("return Jq.Game.MoxItemValueType.EEndure + Jq.Game.EntityType.Trap", "31")]
    [InlineData("return Mox.Manager.TimeManager.Instance:RegisterTimer('a', 'key', 1, 0, true, 214, 0).m_Key", "key")]
    public void Helpers_records_and_constants_work_from_scripts(string script, string expected) => Assert.Equal(expected, Lua(script));

    [Fact]
    public void A_script_can_set_and_cancel_timers()
    {
        Lua("""
            local timers = JqClient.Engine.TimerMgr.Instance
            local function say(word) said = (said or '') .. word end
            timers:Delay(0.01, say, 'kept')
            timers:Cancel(timers:DelayRealTime(0.01, say, 'cancelled'))
            return said
            """);
        GameLoop.RunFrame(0.05f);
        TimerMgr.Instance.OnUpdate();
        Assert.Equal("kept", Lua("return said"));
    }

    [Fact]
    public void A_script_can_combine_and_resolve_waits()
    {
        Assert.Equal("false true", Lua("""
            local a, b = JqClient.Engine.WaitForNetworkResult.New(), JqClient.Engine.WaitForNetworkResult.New()
            a:SetResult(true)
            return tostring((a * b).isDone) .. ' ' .. tostring((a + b).isDone)
            """));
    }
}
