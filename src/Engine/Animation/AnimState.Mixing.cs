namespace Nerrin.Engine;

public sealed partial class AnimState
{
    /// <summary>How many seconds a running clip takes to spread to other bones or to leave them. The body would snap if it did so at once.</summary>
    const float SpreadTime = 0.15f;

    List<(Transform Bone, bool Recursive)>? mixing;
    Track?[] trackOfBone = [];
    /// <summary>How much each bone follows the clip, from 0 to 1: now, and once the clip has finished spreading.</summary>
    float[] shares = [], limits = [];
    (Renderer Renderer, Track Track)[] surfaces = [];
    bool bound, spreads;
    /// <summary>How many seconds the clip has had to spread since the bones were last posed. A clip that has just started moves all its bones right away.</summary>
    float unposed;

    /// <summary>
    /// Limits the clip to this bone, alone or with all bones below it. Can be called for several bones. Without a limit, the clip moves all its bones.
    /// </summary>
    public void AddMixing(Transform bone, bool recursive = true)
    {
        mixing ??= [];
        mixing.RemoveAll(m => m.Bone == bone);
        mixing.Add((bone, recursive));
        bound = false;
    }

    public void RemoveMixing(Transform bone)
    {
        if (mixing?.RemoveAll(m => m.Bone == bone) > 0) bound = false;
    }

    bool Moves(Transform bone)
    {
        if (mixing == null || mixing.Count == 0) return true;
        foreach (var (at, recursive) in mixing)
            for (var t = bone; t != null; t = recursive ? t.Parent : null)
                if (t == at) return true;
        return false;
    }

    internal void Bind(BoneList bones)
    {
        if (!bound) FindBones(bones);
        if (spreads) Spread(unposed);
        unposed = 0;
    }

    /// <summary>Finds the clip's bones on the model: once, and again after their limits have changed.</summary>
    void FindBones(BoneList bones)
    {
        bound = spreads = true;
        foreach (var track in Clip.Tracks) bones.Add(track.Path);
        trackOfBone = new Track?[bones.Count];
        limits = new float[bones.Count];
        foreach (var track in Clip.Tracks)
            if (bones.Add(track.Path) is >= 0 and var i) (trackOfBone[i], limits[i]) = (track, Moves(bones[i].Transform) ? 1 : 0);
        Array.Resize(ref shares, bones.Count);
        surfaces = [.. Surfaces(bones)];
    }

    void Spread(float seconds)
    {
        spreads = false;
        for (var i = 0; i < shares.Length; i++)
        {
            shares[i] += Math.Clamp(limits[i] - shares[i], -seconds / SpreadTime, seconds / SpreadTime);
            spreads |= shares[i] != limits[i];
        }
    }

    IEnumerable<(Renderer, Track)> Surfaces(BoneList bones)
    {
        foreach (var track in Clip.Tracks)
            if ((track.Color ?? track.Offset) != null && bones.Add(track.Path) is >= 0 and var i)
                foreach (var renderer in bones[i].Transform.Object.GetComponents<Renderer>()) yield return (renderer, track);
    }

    /// <summary>Changes the materials that the clip has keys for. Such changes aren't mixed: the last clip wins.</summary>
    internal void Dye()
    {
        if (Weight == 0) return;
        foreach (var (renderer, track) in surfaces)
            foreach (var material in renderer.Alive() ? renderer.Materials : [])
            {
                if (track.Color?.At(KeyTime) is { } c) material.Color = new Color(c.X, c.Y, c.Z, material.Color.A);
                if (track.Offset?.At(KeyTime) is { } o) material.TextureOffset = new Vector2(o.X, o.Y);
            }
    }

    /// <summary>The clip's keys for a bone, and how strongly they show there.</summary>
    internal (Track? Track, float Weight) On(int bone) => bone < shares.Length && shares[bone] > 0 ? (trackOfBone[bone], weight * shares[bone]) : default;
}
