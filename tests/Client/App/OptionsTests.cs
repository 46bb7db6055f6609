namespace Nerrin.Client.Tests.App;

public sealed class OptionsTests
{
    [Fact]
    public void Unknown_options_are_refused_except_the_process_number_that_a_Mac_adds()
    {
        Assert.Equal(new Options(), Options.Read(["-psn_0_774321"]));
        foreach (var word in (string[])["-psn", "-psn_0", "-psn_0_x", "--psn_0_774321"]) Assert.Throws<FormatException>(() => Options.Read([word]));
    }
}
