/*
 * Fixes how the text of a cell becomes a value in Utils, and how Vector3 and Quaternion compare,
 * normalise and turn into angles. The tests share no state, and each row stands for one edge case.
 * Error messages are compared in full, so a change of their wording fails here.
 */
using System;
using JqConfig;
using Xunit;

namespace Nerrin.Tables.Tests;

using Quaternion = Zr.Game.Quaternion;
using Vector3 = Zr.Game.Vector3;

public sealed class ValueTests
{
    /// <summary>
    /// Halves go to the even neighbour, so 2.5 gives 2 and 3.5 gives 4, and values out of range
    /// stop at 0 or the maximum. Plain digits stay exact, but 16777217.0 passes through a float,
    /// which cannot hold 2^24 + 1.
    /// </summary>
    [Theory]
    [InlineData("", 0u)]
    [InlineData(" 42\u3000", 42u)]
    [InlineData("2.5", 2u)]
    [InlineData("3.5", 4u)]
    [InlineData("1e3", 1000u)]
    [InlineData("-1", 0u)]
    [InlineData("4294967296", uint.MaxValue)]
    [InlineData("16777217", 16777217u)]
    [InlineData("16777217.0", 16777216u)]
    public void Whole_numbers_are_rounded_and_kept_in_range(string text, uint expected) =>
        Assert.Equal(expected, Utils.ParseUInt(null, text));

    [Theory]
    [InlineData("0x10")]
    [InlineData("Infinity")]
    [InlineData("NaN")]
    public void Text_that_is_not_a_number_is_quoted_in_the_error(string text)
    {
        Assert.Equal($"uint 格式不正确: [{text}]", Assert.Throws<Error>(() => Utils.ParseUInt(null, text)).Message);
        // ParseFloat throws a FormatException instead of an Error, and refuses Infinity and NaN,
        // which float.Parse would take.
        Assert.Throws<FormatException>(() => Utils.ParseFloat(null, text));
    }

    [Fact]
    public void Lists_accept_three_separators_and_skip_blanks()
    {
        Assert.Equal([1u, 2u, 3u, 4u], Utils.ParseUIntArray(null, "1, 2;;3|4"));
        Assert.Equal(["a", "b"], Utils.ParseStrArray(null, "a| b | "));
        // In a list the comma separates, so "1,000" is 1 and 0; in a single number it groups
        // thousands.
        Assert.Equal([1f, 0f], Utils.ParseFloatArray(null, "1,000"));
        Assert.Equal(1000f, Utils.ParseFloat(null, "1,000"));
        // The message quotes the faulty item and not the whole list.
        Assert.Equal("uint 格式不正确: [x]", Assert.Throws<Error>(() => Utils.ParseUIntArray(null, "1,x")).Message);
    }

    /// <summary>
    /// A null stands for an expected error. Flags are not trimmed, so " true" is refused, unlike
    /// numbers with blanks around them.
    /// </summary>
    [Theory]
    [InlineData("True", true)]
    [InlineData("n", false)]
    [InlineData("", false)]
    [InlineData(" true", null)]
    [InlineData("yes", null)]
    public void Flags_are_y_true_n_or_false(string text, bool? expected)
    {
        if (expected != null) Assert.Equal(expected, Utils.ParseBool(null, text));
        else Assert.Equal("bool 输入格式不正确: " + text, Assert.Throws<Error>(() => Utils.ParseBool(null, text)).Message);
    }

    [Fact]
    public void Vectors_are_equal_within_a_millimetre()
    {
        Assert.True(new Vector3(1, 2, 3) == new Vector3(1, 2, 3.0009f));
        Assert.False(new Vector3(1, 2, 3) == new Vector3(1, 2, 3.0011f));
        // The length comes from x and z alone, here 5, but y is divided by it too: 10 becomes 2.
        Assert.Equal(new Vector3(0.6f, 2, 0.8f), new Vector3(3, 10, 4).XZNormalize());
        // A vector this short becomes zero and is not stretched to length 1.
        Assert.Equal(Vector3.Zero, new Vector3(0.0005f, 0, 0).Normalized);
    }

    [Theory]
    [InlineData(0, 1, 0)]
    [InlineData(1, 0, 90)]
    [InlineData(0, -1, 180)]
    [InlineData(-1, 0, 270)]
    [InlineData(0, 0, 0)]
    public void Headings_turn_from_z_to_x(float x, float z, float expected) =>
        Assert.Equal(expected, new Vector3(x, 5, z).GetAngleY(), 0.001f);

    /// <summary>
    /// Both ends of the range occur: positive multiples of 360 end at 360, negative ones at 0.
    /// </summary>
    [Theory]
    [InlineData(-30f, 330f)]
    [InlineData(725f, 5f)]
    [InlineData(360f, 360f)]
    [InlineData(720f, 360f)]
    [InlineData(-360f, 0f)]
    public void Angles_are_brought_between_0_and_360(float angle, float expected) =>
        Assert.Equal(expected, Quaternion.NormalizeAngle(angle), 0.001f);

    [Fact]
    public void Even_a_huge_or_infinite_angle_does_not_hang()
    {
        // Floats of this size lie much further apart than 360, so a loop that subtracts 360 would
        // never move.
        Assert.InRange(Quaternion.NormalizeAngle(1e30f), 0, 360);
        Assert.Equal(float.PositiveInfinity, Quaternion.NormalizeAngle(float.PositiveInfinity));
    }

    [Fact]
    public void Rotations_give_the_right_angles_even_straight_up()
    {
        // This is a quarter turn about x, where the other two angles are no longer unique; they
        // must come out as 0.
        Assert.Equal(new Vector3(90, 0, 0), new Quaternion(0.7071068f, 0, 0, 0.7071068f).ToEulerAngles());
        var turned = (Quaternion)System.Numerics.Quaternion.CreateFromYawPitchRoll(MathF.PI / 2, 0, 0);
        Assert.Equal(90, turned.ToEulerAngles().Y, 0.001f);
    }
}
