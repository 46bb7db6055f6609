namespace JqClient.Actions;

/// <summary>One running count of frames, such as that of a skill. The frame clock finds it by its name.</summary>
public class KeyChunk
{
    public int frameCount;
    public int BaseFrameCount;
    public double startTime;
    public float frameRate, frameTime, duration;
    /// <summary>The frame that was last reported; 0 before the first report.</summary>
    public uint frameIndex;
    public float deltaTime;
    public bool playing;
    public string name = "";
    public object? data;
    public int dataType;

    /// <summary>Makes the count last this many seconds longer than planned.</summary>
    internal void Prolong(float seconds)
    {
        frameCount = BaseFrameCount + (int)(frameRate * seconds);
        duration = frameTime * frameCount;
    }
}

public class AnimationKeyEvent : EventArgs
{
    public uint FrameIndex { get; set; }
    public string Name { get; set; } = "";
    public int PlayId { get; set; }
    public object? Data { get; set; }
    public int DataType { get; set; }
}

/// <summary>A unit's frame clock: tells when a skill or a hurt reaction enters a new frame, and when it is over.</summary>
public class AnimationKey
{
    public delegate void keyEventHandler(object sender, AnimationKeyEvent evt);

    const int FramesPerSecond = 30;

    public keyEventHandler? OnKeyFrame, OnFinish, OnAllFinish;

    /// <summary>The same event object is sent for every frame, so a listener must not keep it.</summary>
    readonly AnimationKeyEvent frameEvent = new();
    int finishChunkCount, cancelled;
    readonly List<KeyChunk> chunkList = [];
    readonly Dictionary<string, KeyChunk> chunkMap = [];

    public void Play(string name, float time, object? data, int dataType) =>
        Play((int)(time * FramesPerSecond), FramesPerSecond, name, data, dataType);

    /// <summary>Starts a count of frames, unless one with this name is already running.</summary>
    public void Play(int frameCount, float frameRate, string name, object? data, int dataType)
    {
        if (chunkMap.TryGetValue(name, out var old) && old.playing) return;
        var chunk = new KeyChunk
        {
            BaseFrameCount = frameCount, frameCount = frameCount, frameRate = frameRate, frameTime = 1 / frameRate,
            startTime = Clock.Time, duration = frameCount / frameRate,
            playing = true, name = name, data = data, dataType = dataType,
        };
        chunkList.Add(chunk);
        chunkMap[name] = chunk;
        Check(chunk, 0, 0, 0);
    }

    /// <summary>Stops the count with that name, without an event.</summary>
    public void Cancel(string name)
    {
        if (!chunkMap.TryGetValue(name, out var chunk) || !chunk.playing) return;
        chunk.playing = false;
        cancelled++;
    }

    /// <summary>The count that was last started with this name, whether or not it is still running.</summary>
    public KeyChunk? GetChunk(string name) => chunkMap.GetValueOrDefault(name);

    public void OnUpdate(float deltaTime)
    {
        var count = chunkList.Count;
        if (count == 0) return;
        for (var i = 0; i < count; i++)
        {
            var chunk = chunkList[i];
            if (!chunk.playing) continue;
            chunk.deltaTime += deltaTime;
            Check(chunk, (uint)(chunk.deltaTime / chunk.frameTime) + 1, chunk.deltaTime, i);
        }
        if (finishChunkCount == chunkList.Count)
        {
            OnAllFinish?.Invoke(this, new AnimationKeyEvent());
            chunkList.Clear();
            chunkMap.Clear();
            finishChunkCount = cancelled = 0;
        }
        // Cancelled counts are removed too. Otherwise those of interrupted casts would pile up in the list.
        else if (finishChunkCount + cancelled > chunkList.Count / 2) DropEnded();
    }

    void DropEnded()
    {
        chunkList.RemoveAll(chunk => !chunk.playing);
        chunkMap.Clear();
        foreach (var chunk in chunkList) chunkMap[chunk.name] = chunk;
        finishChunkCount = cancelled = 0;
    }

    void Check(KeyChunk chunk, uint index, float time, int playId)
    {
        if (time >= chunk.duration)
        {
            chunk.playing = false;
            finishChunkCount++;
            OnFinish?.Invoke(this, Fill(new(), chunk, playId));
        }
        else if (index != chunk.frameIndex)
        {
            chunk.frameIndex = index;
            OnKeyFrame?.Invoke(this, Fill(frameEvent, chunk, 0));
        }
    }

    static AnimationKeyEvent Fill(AnimationKeyEvent e, KeyChunk chunk, int playId)
    {
        (e.FrameIndex, e.Name, e.PlayId, e.Data, e.DataType) = (chunk.frameIndex, chunk.name, playId, chunk.data, chunk.dataType);
        return e;
    }
}
