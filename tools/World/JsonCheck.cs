using System.IO;
using System.Text.Json;

namespace Nerrin.World;

/// <summary>Finds mistakes in a JSON source when it is packed, not just when the game opens it.</summary>
static class JsonCheck
{
    public static readonly JsonDocumentOptions Relaxed = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    public static void Run(Job job, string file)
    {
        try { using var _ = JsonDocument.Parse(File.ReadAllText(file), Relaxed); }
        catch (JsonException e) { job.Fault(file, (int)(e.LineNumber ?? 0) + 1, e.Message); }
    }
}
