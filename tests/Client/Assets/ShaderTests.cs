using System.Globalization;
using System.IO;
using System.Text.RegularExpressions;

namespace Nerrin.Client.Tests.Assets;

public sealed partial class ShaderTests
{
    /// <summary>GLSL leaves the result undefined if the first edge is the higher one, so some cards would draw nothing.</summary>
    [Fact]
    public void No_smoothstep_has_its_edges_swapped() => Assert.Empty(
        from file in Directory.EnumerateFiles(Repo.File("src"), "*", SearchOption.AllDirectories)
        where Path.GetExtension(file) is ".cs" or ".frag" or ".vert" or ".glsl"
        from Match call in Smoothstep().Matches(File.ReadAllText(file))
        where Edge(call, 1) >= Edge(call, 2)
        select $"{Path.GetFileName(file)}: {call}");

    static float Edge(Match call, int which) => float.Parse(call.Groups[which].Value, CultureInfo.InvariantCulture);

    [GeneratedRegex(@"smoothstep\((?:vec\d\()?([\d.]+)\)?, (?:vec\d\()?([\d.]+)\)?,")]
    private static partial Regex Smoothstep();
}
