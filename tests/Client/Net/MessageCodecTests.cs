using System.IO;
using System.Runtime;
using System.Threading.Tasks;
using common;
using map;
using Mox.Network;
using request;
using response;

namespace Nerrin.Client.Tests.Net;

public class MessageCodecTests
{
    [Theory]
    [InlineData("", 0)]
    [InlineData("0805", 5)]
    [InlineData("08FFFFFFFFFFFFFFFFFF01", -1)]
    public void Integers_are_varints_and_zero_stays_off_the_wire(string hex, int value)
    {
        Assert.Equal(hex, Hex(new IntInfo { value = value }));
        Assert.Equal(value, FromHex<IntInfo>(hex).value);
    }

    [Fact]
    public void A_repeated_scalar_takes_its_last_value() => Assert.Equal(7, FromHex<IntInfo>("08050807").value);

    [Fact]
    public void Lists_are_written_one_by_one_and_can_be_read_packed()
    {
        var unit = new ProtoSceneUnit();
        unit.state.AddRange([1, 2, 3]);
        Assert.Equal("480148024803", Hex(unit));
        Assert.Equal([1, 2, 3], FromHex<ProtoSceneUnit>("4A03010203").state);
    }

    [Fact]
    public void Floats_leave_out_both_zeros_but_not_nan()
    {
        Assert.Equal("", Hex(new C2S_moveAction { x = -0f }));
        Assert.Equal("0D0000C07F", Hex(new C2S_moveAction { x = BitConverter.Int32BitsToSingle(0x7FC00000) }));
    }

    [Fact]
    public void An_empty_nested_record_is_kept_and_an_empty_text_is_not()
    {
        Assert.Equal("2200", Hex(new ProtoSceneUnit { mainHero = new UserHero { name = "" } }));
        Assert.Equal("", FromHex<ProtoSceneUnit>("2200").mainHero!.name);
        Assert.Null(FromHex<ProtoSceneUnit>("").mainHero);
    }

    [Fact]
    public void Unknown_fields_are_kept_behind_the_known_ones() =>
        Assert.Equal("08057A0161", Hex(FromHex<IntInfo>("7A01610805")));

    [Fact]
    public void Our_own_additions_can_be_taken_out_of_a_message_and_its_records()
    {
        void Leaves<T>(T rest, T message)
        {
            AdditionAttribute.TakeOutOf(message!);
            Assert.Equal(Hex(rest), Hex(message));
        }
        Leaves(new S2C_sceneInfo { x = 1 }, new S2C_sceneInfo { x = 1, hasStayed = true, raidTracks = { new RaidTrack { stars = 2 } } });
        Leaves(new OtherWorldMoveResp { move = { new() { uid = 3 } } }, new OtherWorldMoveResp { move = { new() { uid = 3, otherEndRaidId = 5 } } });
    }

    [Theory]
    [InlineData("08FF")]
    [InlineData("0A0105")]
    [InlineData("1205")]
    [InlineData("789C0102")]
    public void A_malformed_body_is_refused(string hex) => Assert.ThrowsAny<Exception>(() => FromHex<IntInfo>(hex));

    [Fact]
    public void Long_bodies_are_compressed_when_that_helps()
    {
        // A text of 253 letters makes a body of 256 bytes.
        foreach (var (length, zipped) in new[] { (253, false), (254, true) })
        {
            var text = new string('a', length);
            var body = DataHelper.ObjectToBytes(new StringParam { param = text }, out var zip);
            Assert.Equal(zipped, zip);
            Assert.Equal(zipped, body.AsSpan().StartsWith(new byte[] { 0x78, 0x9C }));
            Assert.Equal(text, DataHelper.BytesToObject<StringParam>(body, 0, body.Length)!.param);
        }
    }

    [Fact]
    public void A_small_body_cannot_fill_the_memory()
    {
        var bomb = DataHelper.Compress(new byte[DataHelper.MaxInflatedSize + 1]);
        Assert.True(bomb.Length < FrameHeader.MaxBodyLength);
        Assert.Throws<TooLongException>(() => DataHelper.Uncompress(bomb));
        Assert.Throws<InvalidDataException>(() => DataHelper.Uncompress(DataHelper.Compress(new byte[50])[..^6]));
    }

    [Fact]
    public void Only_an_empty_array_gives_no_record()
    {
        Assert.Null(DataHelper.BytesToObject<IntInfo>([], 0, 0));
        Assert.Equal(0, DataHelper.BytesToObject<IntInfo>(new byte[100], 0, 0)!.value);
    }

    [Fact]
    public async Task Messages_compiled_ahead_need_no_more_compiling()
    {
        await Mox.Boot.CompileMessages();
        FromHex<IntInfo>(Hex(new IntInfo()));
        var before = JitInfo.GetCompiledMethodCount(currentThread: true);
        FromHex<ExchangeInfo>(Hex(new ExchangeInfo()));
        Assert.Equal(before, JitInfo.GetCompiledMethodCount(currentThread: true));
    }

    static string Hex<T>(T record) => Convert.ToHexString(DataHelper.ObjectToBytes(record, out _));

    // The array is longer than the body, as it is when a frame arrives.
    static T FromHex<T>(string hex) where T : class =>
        DataHelper.BytesToObject<T>([.. Convert.FromHexString(hex), 0xEE], 0, hex.Length / 2)!;
}
