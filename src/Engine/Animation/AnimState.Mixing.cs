namespace Nerrin.Engine;

public sealed partial class AnimState
{
    List<(Transform Bone, bool Recursive)>? mixing;
    Track?[] trackOfBone = [];
    (Renderer Renderer, Track Track)[] surfaces = [];
    bool bound;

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

    /// <summary>Finds the clip's bones on the model: once, and again after their limits have changed.</summary>
    internal void Bind(BoneList bones)
    {
        if (bound) return;
        bound = true;
        foreach (var track in Clip.Tracks) bones.Add(track.Path);
        trackOfBone = new Track?[bones.Count];
        foreach (var track in Clip.Tracks)
            if (bones.Add(track.Path) is >= 0 and var i && Moves(bones[i].Transform)) trackOfBone[i] = track;
        surfaces = [.. Surfaces(bones)];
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

    internal Track? TrackOf(int bone) => bone < trackOfBone.Length ? trackOfBone[bone] : null;
}
