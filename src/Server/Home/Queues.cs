using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

sealed class TimedJobs
{
    public List<UserQueueResp> Running { get; init; } = [];
    public int Begun { get; set; }
}

/// <summary>A job's time is up. Announced while the player is there, so that the feature that began the job can finish it.</summary>
sealed record JobDone(Player Player, UserQueueResp Job);

/// <summary>
/// Jobs that take a while, whether the player is there or not. His client reports when one has ended; if it doesn't, the job ends a little later by itself.
/// </summary>
sealed class Queues : Feature
{
    public const int UpgradeBuilding = 1;

    /// <summary>Cancels a job. Clients send this number, though it isn't in their own list of requests.</summary>
    public const ClientRequestId Cancel = (ClientRequestId)2333;

    /// <summary>Seconds by which the client's clock may be wrong.</summary>
    const int Leeway = 2;
    /// <summary>The state that tells the client to keep the job.</summary>
    const int Keep = 1;

    public override void Start() => On<IntInfo>(ClientRequestId.QUEUE_FREE_SPEED_UP, Reported);

    public static List<UserQueueResp> Of(Player player) => player.Account.Saved<TimedJobs>().Running;

    public override void FillLogin(Player player, LoginResponse reply) => reply.queues.AddRange(Of(player));

    /// <param name="subject">What the job is done to, for example a furniture's id. Only the feature that begins the job uses it.</param>
    public UserQueueResp Begin(Player player, int type, int item, int subject, int seconds)
    {
        var job = new UserQueueResp
        {
            qid = ++player.Account.Saved<TimedJobs>().Begun, type = type, itemId = item, @params = subject,
            startTime = Seconds, lastTime = seconds, endTime = Seconds + seconds, pushState = Keep,
        };
        Of(player).Add(job);
        player.Send(ServerPushId.QUEUE_INFO, job);
        return job;
    }

    /// <summary>The client reports that a job's time is up. If the job has already ended, there is nothing to do.</summary>
    void Reported(Player player, IntInfo id)
    {
        if (Of(player).Find(job => job.qid == id.value) is not { } job) return;
        Require(Seconds + Leeway >= job.endTime, QUEUE_IS_NOT_FREE_SPEED_UP);
        End(player, job);
    }

    public override void Tick()
    {
        foreach (var player in World.Players.Where(player => player.HasArrived))
            foreach (var job in Of(player).FindAll(job => Seconds > job.endTime + Leeway)) End(player, job);
    }

    void End(Player player, UserQueueResp job)
    {
        Of(player).Remove(job);
        Announce(new JobDone(player, job));
    }
}
