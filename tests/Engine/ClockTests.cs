/*
 * Checks that OnwardClock does not follow its source backwards, using a TimeProvider whose time
 * the test sets by hand.
 */
using System;
using Xunit;

namespace Nerrin.Engine.Tests;

public sealed class ClockTests
{
    sealed class SetClock : TimeProvider
    {
        public DateTimeOffset Now = new(2030, 1, 1, 0, 0, 0, TimeSpan.Zero);
        public override DateTimeOffset GetUtcNow() => Now;
    }

    [Fact]
    public void A_clock_that_is_set_back_continues_from_where_it_was()
    {
        var computer = new SetClock();
        var clock = new OnwardClock(computer);
        var ahead = clock.GetUtcNow();
        // The jump back by a year is swallowed. From there the source's steps count again, so 5
        // seconds and then a day are added to the old reading.
        computer.Now = computer.Now.AddYears(-1);
        Assert.Equal(ahead, clock.GetUtcNow());
        computer.Now = computer.Now.AddSeconds(5);
        Assert.Equal(ahead.AddSeconds(5), clock.GetUtcNow());
        computer.Now = computer.Now.AddDays(1);
        Assert.Equal(ahead.AddSeconds(5).AddDays(1), clock.GetUtcNow());
    }
}
