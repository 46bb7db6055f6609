namespace Nerrin.Client.Tests.App;

public sealed class OptionsTests
{
    [Fact]
    public void Of_unknown_words_only_the_number_that_a_Mac_gives_to_a_program_is_passed_over()
    {
        Assert.Equal(new Options(), Options.Read(["-psn_0_774321"]));
        foreach (var word in (string[])["-psn", "-psn_0", "-psn_0_x", "--psn_0_774321"]) Assert.Throws<FormatException>(() => Options.Read([word]));
    }
}
