using System.Globalization;
using Jq.ConfigGen;
using JqClient.Actions;
using Mox.Actions;

namespace Nerrin.Client.Tests.Units;

public sealed class ActionTests : IDisposable
{
    public void Dispose() => GameLoop.Reset();

    [Theory]
    // The keys of the records, then the requested type, group and equipment, then the key that is found.
    [InlineData("30000102 3000", 3000, 1, 2, 30000102)]
    [InlineData("30000102 3000", 3000, 1, 3, 3000)]
    [InlineData("30000002 30000100", 3000, 1, 2, 30000002)]
    [InlineData("30000100", 3000, 1, 2, 30000100)]
    [InlineData("30000100", 3000, 2, 2, 0)]
    [InlineData("60060005", 6006, 3, 5, 60060005)]
    [InlineData("0 3000", 0, 0, 0, 0)]
    public void The_best_record_for_posture_and_weapon_is_found(string keys, uint type, uint group, uint equip, uint found)
    {
        var records = keys.Split(' ').ToDictionary(uint.Parse, _ => new BaseActionConfigData());
        Assert.Equal(found, AnimationUtil.GetActionType(type, "hero", group, equip, records));
    }

    [Fact]
    public void The_frame_clock_reports_each_frame_once_and_then_the_end()
    {
        var clock = new AnimationKey();
        var seen = new List<string>();
        clock.OnKeyFrame += (_, e) => seen.Add($"{e.FrameIndex}");
        clock.OnFinish += (_, e) => seen.Add($"end {e.Name} {e.Data}");
        clock.OnAllFinish += (_, _) => seen.Add("all");
        clock.Play("4", 0.2f, "cast", 1);
        clock.Play("4", 9, "ignored", 1);
        clock.OnUpdate(0.02f);
        clock.OnUpdate(0.005f);
        clock.OnUpdate(0.1f);
        clock.GetChunk("4")!.duration = 0.3f;
        clock.OnUpdate(0.1f);
        clock.OnUpdate(0.1f);
        clock.Play("3", 0.02f, "short", 2);
        Assert.Equal("1 4 7 end 4 cast all end 3 short", string.Join(' ', seen));
    }

    [Fact]
    public void Cancelled_casts_do_not_pile_up()
    {
        var clock = new AnimationKey();
        var ended = 0;
        clock.OnFinish += (_, _) => ended++;
        clock.Play("3", 1, null, 2);
        for (var i = 0; i < 100; i++)
        {
            clock.Play("4", 5, null, 1);
            clock.Cancel("4");
            clock.OnUpdate(0.001f);
        }
        clock.OnUpdate(1);
        Assert.Equal((1, null), (ended, clock.GetChunk("4")));
    }

    [Theory]
    [InlineData("0.4", 0.4f, 0)]
    [InlineData("0.4 0.6", 9, 1)] // movetime replaces the first time
    [InlineData("", 5, 0)]
    public void A_stagger_takes_its_times_from_its_row(string times, float now, int queued)
    {
        var hurt = new BeAttackData();
        var row = new HurtStiffConfig { ActionList = [6006, 6001], ActionTimes = [.. times.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(t => float.Parse(t, CultureInfo.InvariantCulture))] };
        hurt.SetActionIds(row, movetime: 9, nomoveTime: 5);
        Assert.Equal((6006u, now, queued), (hurt.NowActionId, hurt.NowActionTime, hurt.ActionListTimes!.Count));
        hurt.GetNowAction();
        Assert.Equal(6001u, hurt.NowActionId);
    }

    [Fact]
    public void A_cast_of_open_length_keeps_the_length_of_its_first_and_last_step()
    {
        var cast = new CastActionStateData(7);
        cast.SetActionIds([1, 2, 3], [0.2f, 0.5f, 0.3f], 1);
        cast.DynamicSetActionTime(default, 2);
        Assert.Equal([1.5f, 0.3f], cast.ActionListTimes!.Select(t => MathF.Round(t, 4)));
        Assert.Equal((2, 1.7f), (cast.ActionTime, cast.ActionEffectTime));
    }

    [Fact]
    public void A_key_on_a_straight_line_can_be_removed()
    {
        Keyframe a = new(0, 0, 2, 2), c = new(2, 4, 2, 2);
        Assert.True(AnimationUtils.IsStraightLinePoint(a, new Keyframe(1, 2, 2, 2), c));
        Assert.False(AnimationUtils.IsStraightLinePoint(a, new Keyframe(1, 2.1f, 2, 2), c));
        Assert.False(AnimationUtils.IsStraightLinePoint(a, new Keyframe(1, 2, 0, 0), c));
    }
}
