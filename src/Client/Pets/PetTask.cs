namespace Mox.Manager;

public sealed class PetTaskSchedule
{
    /// <summary>When the pet experiences this part of the expedition's story, in seconds after the start.</summary>
    public double time;
    public int languageConfigId;
    /// <summary>The item that the pet finds at that time; 0 for none.</summary>
    public int itemConfigid, itemCount;

    /// <summary>Reads one part of the story from the server's record. If the tables don't have it, that is logged, and the result is null.</summary>
    internal static PetTaskSchedule? Of(UserPetQuestExtInfo entry)
    {
        if (PetTaskDescConfig.GetConfig((uint)entry.extInfoCfgId) is not { } row) return Skip($"the table PetTaskDesc has no row {entry.extInfoCfgId}");
        var find = entry.item is { itemId: > 0, itemCount: > 0 } ? entry.item : null;
        var (column, lines) = find == null ? (nameof(row.RollStory), row.RollStory) : (nameof(row.RollStoryReward), row.RollStoryReward);
        if (lines?.ElementAtOrDefault(entry.index) is not { } line) return Skip($"the table PetTaskDesc, row {row.Id}: '{column}' has no line {entry.index}");
        if (!int.TryParse(line, CultureInfo.InvariantCulture, out var text)) return Skip($"the table PetTaskDesc, row {row.Id}: '{line}' isn't the number of a text");
        return new() { time = entry.skipTime / 1000, languageConfigId = text, itemConfigid = find?.itemId ?? 0, itemCount = find?.itemCount ?? 0 };

        static PetTaskSchedule? Skip(string why)
        {
            LogUtils.Error(why);
            return null;
        }
    }
}

/// <summary>An expedition, as the server has last described it.</summary>
public sealed class PetTask
{
    public int petTaskConfigId;
    /// <summary>When the expedition began, in milliseconds since 1970; 0 until then.</summary>
    public double startTime;
    /// <summary>When the expedition ends, in seconds since 1970.</summary>
    public double endTime;
    public List<int> petConfigIdList = [];
    public List<PetTaskSchedule> petTaskScheduleList = [];
    public int resultState;
    public List<ItemSpec> endReward = [];

    /// <summary>The time up to which the player has been told what happened on the expedition.</summary>
    internal double ToldUntil;

    internal PetTaskConfig? Row => PetTaskConfig.GetConfig((uint)petTaskConfigId);

    /// <summary>
    /// Whether the expedition has reached the second <c>time</c> of its story at the moment <paramref name="then"/>. True if the tables lack the
    /// expedition.
    /// </summary>
    internal bool HasReached(double time, double then) => Row is not { } row || time <= row.Time - (endTime - then);

    internal static PetTask Of(UserPetQuestInfo record, double now) => new()
    {
        petTaskConfigId = record.questCfgId, startTime = record.startTs, endTime = record.endTs / 1000, resultState = record.suType,
        petConfigIdList = [.. record.pet],
        endReward = [.. record.suRew.Select(entry => new ItemSpec { itemId = entry.itemId, itemCount = entry.itemCount })],
        petTaskScheduleList = [.. record.extInfo.Select(PetTaskSchedule.Of).OfType<PetTaskSchedule>()],
        ToldUntil = now,
    };
}
