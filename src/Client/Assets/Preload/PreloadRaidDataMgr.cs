using System.Text;

namespace Mox.Engine;

/// <summary>What one raid will show: the models of its enemies and its effects.</summary>
public sealed class PreloadRaidDataEntry(uint raidId)
{
    const char LINE_SPLITTOR = '\n', ID_SPLITTOR = ',', PAIR_SPLITTOR = '|';

    public readonly uint raidId = raidId;
    public readonly Dictionary<uint, uint> enemyModelIdDict = [];
    public readonly HashSet<uint> effectIdSet = [];
    /// <summary>The table rows that <see cref="PreloadUtils"/> has followed already. They are not saved with the list.</summary>
    public readonly HashSet<uint> creationIdSet = [], buffIdSet = [], comsumableIdSet = [];

    public void Clear()
    {
        enemyModelIdDict.Clear();
        effectIdSet.Clear();
        comsumableIdSet.Clear();
        creationIdSet.Clear();
    }

    /// <summary>
    /// Writes three lines: the raid's id, pairs of enemy and model, and effects. The last two end with a comma, to distinguish them from a raid's id.
    /// </summary>
    public override string ToString()
    {
        var text = new StringBuilder().Append(raidId).Append(LINE_SPLITTOR);
        foreach (var (enemy, model) in enemyModelIdDict) text.Append(enemy).Append(PAIR_SPLITTOR).Append(model).Append(ID_SPLITTOR);
        text.Append(LINE_SPLITTOR);
        foreach (var effect in effectIdSet) text.Append(effect).Append(ID_SPLITTOR);
        return text.Append(LINE_SPLITTOR).ToString();
    }

    internal void Read(string pairs, string effects)
    {
        foreach (var piece in pairs.Split(ID_SPLITTOR))
            if (piece.Split(PAIR_SPLITTOR) is [var first, var second] && Id(first) is { } enemy && Id(second) is { } model)
                enemyModelIdDict.TryAdd(enemy, model);
        foreach (var piece in effects.Split(ID_SPLITTOR))
            if (Id(piece) is { } effect) effectIdSet.Add(effect);
    }

    internal static uint? Id(string text) => uint.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var id) ? id : null;
}

/// <summary>The preload lists of all raids, from one packaged file.</summary>
public sealed class PreloadRaidDataMgr : Singleton<PreloadRaidDataMgr>
{
    readonly Dictionary<uint, PreloadRaidDataEntry> raidDataDict = [];

    /// <summary>Whether the file with the lists has been read.</summary>
    public bool IsInitialized { get; set; }

    /// <summary>The preload list of a raid. A raid without a list gets an empty one.</summary>
    public PreloadRaidDataEntry GetRaidData(uint raidId) =>
        raidDataDict.TryGetValue(raidId, out var entry) ? entry : raidDataDict[raidId] = new PreloadRaidDataEntry(raidId);

    /// <summary>Adds a raid's list, unless the raid has one already.</summary>
    public void AddRaidData(uint raidId, PreloadRaidDataEntry entry) => raidDataDict.TryAdd(raidId, entry);

    public void ClearRaid(uint raidId) { if (raidDataDict.TryGetValue(raidId, out var entry)) entry.Clear(); }
    public List<PreloadRaidDataEntry> GetAllRaidDatas() => [.. raidDataDict.Values];

    public void Clear()
    {
        raidDataDict.Clear();
        IsInitialized = false;
    }

    internal void Read(string[] lines)
    {
        for (var i = 0; i < lines.Length - 2; i++)
        {
            if (PreloadRaidDataEntry.Id(lines[i]) is not { } raid) continue;
            var entry = new PreloadRaidDataEntry(raid);
            entry.Read(lines[i + 1], lines[i + 2]);
            AddRaidData(raid, entry);
        }
        IsInitialized = true;
    }
}
