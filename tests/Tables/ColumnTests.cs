/*
 * Compares the column names that the schema declares with the words in the C# sources, Lua scripts
 * and trees, and fails if a JSON table sets a column whose name is in none of them. It searches
 * plain text with regular expressions, so a name counts as read wherever it occurs as a word, even
 * in a comment.
 */
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text.RegularExpressions;
using Xunit;

namespace Nerrin.Tables.Tests;

public sealed partial class ColumnTests
{
    [GeneratedRegex(@"[A-Za-z_]\w*")]
    private static partial Regex Word { get; }

    /// <summary>
    /// The lookahead asks for a colon and a type letter but leaves them out of the match, so "Id:u"
    /// gives "Id".
    /// </summary>
    [GeneratedRegex(@"\w+(?=:[a-zA-Z])")]
    private static partial Regex Column { get; }

    [GeneratedRegex(@"^\s*//.*$", RegexOptions.Multiline)]
    private static partial Regex Comment { get; }

    /// <summary>
    /// A colon must follow the closing quote directly, which keeps out string values. Keys such as
    /// "$like" don't match because of their first sign.
    /// </summary>
    [GeneratedRegex("""(?<=")[A-Za-z]\w*(?=":)""")]
    private static partial Regex Key { get; }

    /// <summary>If nothing reads a column, changing its value does nothing in the game.</summary>
    [Fact]
    public void No_row_sets_a_column_that_nothing_reads()
    {
        var read = Words("src", "*.cs").Concat(Words("world/scripts", "*.lua")).Concat(Words("world/trees", "*")).ToHashSet();
        // A note tells readers of the table which row it is.
        var columns = Column.Matches(File.ReadAllText(Repo.Schema)).Select(name => name.Value).Where(name => !name.EndsWith("Note")).ToHashSet();
        var unread =
            from file in Files("world/tables", "*.json")
            from key in Key.Matches(Comment.Replace(File.ReadAllText(file), "")).Select(key => key.Value).Distinct()
            where columns.Contains(key) && !read.Contains(key)
            select $"{Path.GetFileName(file)}: {key}";
        Assert.Empty(unread);
    }

    static IEnumerable<string> Files(string folder, string pattern) =>
        Directory.EnumerateFiles(Path.Combine(Repo.Root, folder), pattern, SearchOption.AllDirectories);

    static IEnumerable<string> Words(string folder, string pattern) =>
        Files(folder, pattern).SelectMany(file => Word.Matches(File.ReadAllText(file)).Select(word => word.Value));
}
