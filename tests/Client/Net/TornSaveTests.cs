extern alias server;
using System.IO;
using System.Text.Json.Nodes;
using System.Threading;
using System.Threading.Tasks;
using Microsoft.Data.Sqlite;
using server::Nerrin.Server;

namespace Nerrin.Client.Tests.Net;

/// <summary>Several saves at once, as when somebody pays while the server saves by itself.</summary>
public sealed class TornSaveTests : IDisposable
{
    const int Wood = 1001, All = 1_000_000;
    readonly string folder = Directory.CreateTempSubdirectory("nerrin").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public async Task No_save_holds_only_half_of_a_transfer_between_two_players()
    {
        var path = Path.Combine(folder, "server.db");
        using var server = GameServer.Start(new() { Port = 0, Rules = PlayedGame.Rules, StateFile = path, Log = _ => { } });
        foreach (var uid in new[] { 7, 8 }) server.PatchAccount(uid, JsonNode.Parse($$"""{ "Saved": { "Bag": { "Items": "{{Wood}},{{All}}" } } }""")!.AsObject());
        server.World.Save();
        using var end = new CancellationTokenSource(TimeSpan.FromSeconds(4));
        var savers = Enumerable.Range(0, 3).Select(_ => Task.Run(() =>
        {
            while (!end.IsCancellationRequested)
            {
                server.World.Ask(() =>
                {
                    var (one, other) = (server.World.FindAccount(7)!.Saved<Bag>(), server.World.FindAccount(8)!.Saved<Bag>());
                    (one.Items, other.Items) = (ItemText.Change(one.Items, Wood, -1), ItemText.Change(other.Items, Wood, 1));
                    return true;
                });
                server.World.Save();
            }
        })).ToArray();
        var sums = new HashSet<int>();
        using (var file = new SqliteConnection($"Data Source={path};Pooling=False;Mode=ReadOnly"))
        {
            file.Open();
            while (!end.IsCancellationRequested)
            {
                using var command = file.CreateCommand();
                command.CommandText = "SELECT Text FROM Entry WHERE Name = 'Bag' AND Owner IN (7, 8)";
                using var rows = command.ExecuteReader();
                var sum = 0;
                while (rows.Read()) sum += ItemText.Count((string)JsonNode.Parse(rows.GetString(0))!["Items"]!, Wood);
                sums.Add(sum);
            }
        }
        await Task.WhenAll(savers);
        Assert.Equal([2 * All], sums);
    }
}
