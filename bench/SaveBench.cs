/*
 * Starts two real servers that differ only in their number of accounts, logs the same number of
 * players into each, and compares both the time of a save and the wait of a request during one.
 * Town does the work: Save changes every player who is present and writes the state, while
 * LongestWait keeps asking over a player's connection as a save runs on another task. Since
 * equally many players change in both towns, a ratio above 1 comes from the accounts that haven't
 * changed.
 */
extern alias server;
using System;
using System.Collections.Generic;
using System.Diagnostics;
using System.IO;
using System.Linq;
using System.Net.Sockets;
using System.Text.Json.Nodes;
using System.Threading.Tasks;
using server::common;
using server::Mox.Network;
using server::Nerrin.Server;
using server::request;
using static server::Mox.Network.ClientRequestId;

namespace Nerrin.Bench;

/// <summary>What it costs to save the changes of twenty players, and how long others wait for it.</summary>
static class SaveBench
{
    const int Few = 20, Many = 2000, Present = 20, Rounds = 200;

    public static void Run()
    {
        using var village = new Town(Few);
        using var city = new Town(Many);
        Console.WriteLine($"  a save with {Many} accounts compared with one with {Few}: {Best.Ratio(city.Save, village.Save):F2} (aim: 2 or less)");
        // Both towns are measured in every round, so that a slow spell of the machine touches
        // both.
        var waits = Enumerable.Range(0, Rounds).Select(_ => (City: city.LongestWait(), Village: village.LongestWait())).ToArray();
        var (many, few) = (Usual(waits.Select(wait => wait.City)), Usual(waits.Select(wait => wait.Village)));
        Console.WriteLine($"  the longest wait of a request meanwhile, {many:F1} ms compared with {few:F1} ms: {many / few:F2} (aim: 2 or less)");

        // The median, so that single slow rounds don't count.
        static double Usual(IEnumerable<double> times) => times.Order().ElementAt(Rounds / 2);
    }

    /// <summary>A server with that many accounts, each as full as after a long game.</summary>
    sealed class Town : IDisposable
    {
        readonly string folder = Directory.CreateTempSubdirectory("nerrin").FullName;
        /// <summary>
        /// The connection at index i belongs to the player with uid i + 1.
        /// </summary>
        readonly List<TcpClient> lines = [];
        readonly GameServer server;
        int asker;

        public Town(int accounts)
        {
            var options = new ServerOptions
            {
                Port = 0, Rules = GameRules.FromTables(Path.Combine(TableBench.Root, "artifacts/world")), StateFile = Path.Combine(folder, "server.db"), Log = _ => { },
            };
            var felled = new JsonObject();
            // The same 150 spots go to every account. Each gets a deep clone, because a JSON node
            // can have only one parent.
            for (var i = 0; i < 150; i++) felled[$"{i} 12.5 -7.5"] = new JsonObject { ["Hp"] = 0, ["Items"] = "", ["GrowsAt"] = 2000000000 };
            // This server only writes the accounts. It has to be disposed before the next one
            // starts on the same state file.
            using (var founder = GameServer.Start(options))
                for (var uid = 1; uid <= accounts; uid++)
                    founder.PatchAccount(uid, new() { ["Saved"] = new JsonObject { ["Harvests"] = new JsonObject { ["Spots"] = felled.DeepClone() } } });
            server = GameServer.Start(options);
            for (var uid = 1; uid <= Present; uid++)
            {
                lines.Add(new TcpClient("127.0.0.1", server.Port));
                Send(lines[^1], CMD_LOGIN_ON, new LoginReq { uid = uid });
            }
            // Waits until the server has taken in all the logins, since Save changes only the
            // players it finds in the world.
            while (server.World.Ask(() => server.World.Players.Count) < Present) { }
            // Gets the first save over with, so that the measured ones have only the changes made
            // since.
            Save();
        }

        public void Save()
        {
            // The changes are made inside Ask, on the server's side, and come before the save so
            // that it always has something to write for each player.
            server.World.Ask(() =>
            {
                foreach (var player in server.World.Players) (player.Account.X, Bags.Of(player).FreeGold) = (player.Account.X + 1, Bags.Of(player).FreeGold + 1);
                return true;
            });
            if (!server.World.Save()) throw new IOException("the disk has failed");
        }

        /// <summary>The longest time that a request has waited for its answer while the server was saving, in milliseconds.</summary>
        public double LongestWait()
        {
            // The players ask in turn, since the server slows down anyone who asks too often. Anything that has already arrived for the player is read first.
            asker = (asker + 1) % Present;
            // Not timed: by reading up to its own answer, it clears whatever was waiting on the
            // connection, which would otherwise count as part of the first wait.
            Ask();
            var saving = Task.Run(Save);
            var longest = 0.0;
            // Asks at least once, even if the save is already over. The last request may outlast
            // the save, and its wait still counts.
            do
            {
                var start = Stopwatch.GetTimestamp();
                Ask();
                longest = Math.Max(longest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            }
            while (!saving.IsCompleted);
            return longest;
        }

        /// <summary>
        /// Sends a small request and reads until its answer comes. Messages with other commands are
        /// skipped, but their bodies have to be read as well, or the next header would be taken
        /// from the middle of one.
        /// </summary>
        void Ask()
        {
            Send(lines[asker], SYSTEM_NOTICE, new IntInfo());
            var head = new byte[FrameHeader.ReplyLength];
            FrameHeader answer;
            do
            {
                lines[asker].GetStream().ReadExactly(head);
                answer = FrameHeader.ReadReply(head);
                lines[asker].GetStream().ReadExactly(new byte[answer.BodyLength]);
            }
            while (answer.Command != (int)SYSTEM_NOTICE);
        }

        /// <summary>
        /// The header carries the length of the body as sent, after any compression, and a flag
        /// that tells whether it was compressed. Header and body go out in one write.
        /// </summary>
        static void Send<T>(TcpClient line, ClientRequestId command, T request)
        {
            var body = DataHelper.ObjectToBytes(request, out var zipped);
            var frame = new byte[FrameHeader.RequestLength + body.Length];
            new FrameHeader((short)command, body.Length, zipped ? FrameHeader.Compressed : (byte)0).WriteRequest(frame);
            body.CopyTo(frame, FrameHeader.RequestLength);
            line.GetStream().Write(frame);
        }

        public void Dispose()
        {
            // The server goes first, since its state file lies in the folder that is deleted last.
            server.Dispose();
            lines.ForEach(line => line.Dispose());
            Directory.Delete(folder, recursive: true);
        }
    }
}
