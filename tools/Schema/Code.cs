/*
 * Collects generated lines: the constructor writes the header, Line indents by the current depth,
 * and Block deepens it while its body runs.
 */
using System;
using System.Text;

namespace Nerrin.Schema;

/// <summary>The text of a C# file that is being written, with its indentation.</summary>
internal sealed class Code
{
    private readonly StringBuilder text = new();
    private int depth;

    public Code(string inNamespace, params string[] usings)
    {
        Line("// Written from src/Tables/Tables.schema by tools/Schema at each build: change those, not this file.");
        Line("#nullable enable");
        foreach (var used in usings) Line($"using {used};");
        Line($"namespace {inNamespace};");
        Line();
    }

    /// <summary>
    /// Ends lines with \n on every platform and puts no spaces on empty ones.
    /// </summary>
    public void Line(string line = "") => text.Append(' ', line == "" ? 0 : 4 * depth).Append(line).Append('\n');

    /// <summary>
    /// The body must write to this same object to be indented.
    /// </summary>
    public void Block(string head, Action body, string open = "{", string close = "}")
    {
        Line(head);
        Line(open);
        depth++;
        body();
        depth--;
        Line(close);
    }

    public override string ToString() => text.ToString();
}
