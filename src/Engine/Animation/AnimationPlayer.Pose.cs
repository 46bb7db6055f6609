namespace Nerrin.Engine;

public sealed partial class AnimationPlayer
{
    /// <summary>The enabled states, those of the highest layer first.</summary>
    readonly List<AnimState> running = [];
    readonly List<(int Bone, Quaternion Turn)> turns = [];
    BoneList? bones;
    bool changed = true;
    float? reach;

    internal void StatesChanged() => changed = true;

    /// <summary>
    /// Turns a bone about the world's axes, now and in all further poses, until another turn is set; the identity ends it. Turns are applied in the
    /// order in which their bones were first named, so parents have to be named first.
    /// </summary>
    public void SetTurn(Transform bone, Quaternion turn)
    {
        var index = Bones.Add(bone);
        var at = 0;
        while (at < turns.Count && turns[at].Bone != index) at++;
        if (at == turns.Count) turns.Add((index, Quaternion.Identity));
        // The bone may already have been turned in this frame. That turn is undone before the new one is applied.
        bone.Rotation = Quaternion.Normalize(turn * Quaternion.Conjugate(turns[at].Turn) * bone.Rotation);
        turns[at] = (index, turn);
    }

    /// <summary>Poses the bones for this moment, without waiting for the frame's animation step.</summary>
    public void Sample()
    {
        Collect();
        for (var i = 0; i < running.Count; i++) running[i].Bind(Bones);
        for (var i = 0; i < Bones.Count; i++) PoseBone(i);
        for (var i = running.Count - 1; i >= 0; i--) running[i].Dye();
        foreach (var (bone, turn) in turns)
            if (!turn.IsIdentity && Bones[bone].Transform is { IsDestroyed: false } t) t.Rotation = turn * t.Rotation;
    }

    BoneList Bones => bones ??= new BoneList(Transform);

    /// <summary>The radius around the object, before its scale, that the model stays within in any usual pose; 0 if it has nothing to show.</summary>
    internal float Reach => reach ??= MeasureReach();

    float MeasureReach()
    {
        var at = Transform.Position;
        var far = 0f;
        foreach (var renderer in Object.GetComponentsInChildren<Renderer>(includeInactive: true))
            if (renderer is MeshRenderer or SkinnedRenderer)
                far = Math.Max(far, Vector3.Distance(renderer.Bounds.Center, at) + renderer.Bounds.Size.Length() / 2);
        // The renderers were measured at rest. The limbs of a moving model reach farther.
        return far == 0 ? 0 : far / Math.Max(0.001f, Transform.LargestScale) * 1.5f + 1;
    }

    /// <returns>False if no clip is running. The bones then stay as they are, free for anything else to move.</returns>
    internal bool Advance(float seconds)
    {
        Collect();
        for (var i = 0; i < running.Count; i++) running[i].Advance(seconds);
        return running.Count > 0;
    }

    void Collect()
    {
        if (!changed) return;
        changed = false;
        running.Clear();
        foreach (var state in states.Values)
        {
            if (!state.Enabled) continue;
            var at = running.Count;
            while (at > 0 && running[at - 1].Layer < state.Layer) at--;
            running.Insert(at, state);
        }
    }

    void PoseBone(int index)
    {
        var bone = Bones[index];
        if (bone.Transform.IsDestroyed) return;
        Mix position = new(), rotation = new(), scale = new();
        for (int from = 0, to; from < running.Count; from = to)
        {
            // The clips in a layer share the weight that the layers above have left over.
            float p = 0, r = 0, s = 0;
            for (to = from; to < running.Count && running[to].Layer == running[from].Layer; to++)
            {
                if (Mixed(running[to], index) is not ({ } track, var weight)) continue;
                if (track.Position != null) p += weight;
                if (track.Rotation != null) r += weight;
                if (track.Scale != null) s += weight;
            }
            if (p + r + s == 0) continue;
            position.Share(p);
            rotation.Share(r);
            scale.Share(s);
            for (var i = from; i < to; i++)
            {
                if (Mixed(running[i], index) is not ({ } track, var weight)) continue;
                var time = running[i].KeyTime;
                if (track.Position != null) position.Add(track.Position.At(time), weight);
                if (track.Rotation != null) rotation.Add(track.Rotation.At(time), weight);
                if (track.Scale != null) scale.Add(track.Scale.At(time), weight);
            }
        }
        SetWithAdditives(index, position.Vector(bone.Position), rotation.Rotation(bone.Rotation), scale.Vector(bone.Scale));
    }

    /// <summary>Sets the bone's pose, and adds to it what additive clips have changed since their first keys.</summary>
    void SetWithAdditives(int bone, Vector3 position, Quaternion rotation, Vector3 scale)
    {
        for (var i = 0; i < running.Count; i++)
        {
            if (running[i] is not { Blend: BlendMode.Additive, Weight: > 0 } state || state.On(bone) is not ({ } track, var weight)) continue;
            if (track.Position is { } places) position += (places.At(state.KeyTime) - places.Values[0]) * weight;
            if (track.Scale is { } sizes) scale += (sizes.At(state.KeyTime) - sizes.Values[0]) * weight;
            if (track.Rotation is not { } angles) continue;
            var turn = Quaternion.Conjugate(angles.Values[0]) * angles.At(state.KeyTime);
            rotation *= Quaternion.Slerp(Quaternion.Identity, turn, weight);
        }
        Bones[bone].Transform.SetLocal(position, rotation, scale);
    }

    static (Track?, float) Mixed(AnimState state, int bone) => state is { Blend: BlendMode.Normal, Weight: > 0 } ? state.On(bone) : default;

    /// <summary>
    /// A weighted mean of the clips' values, layer by layer, until the weights add up to 1. If they never do, the rest pose makes up the difference.
    /// </summary>
    struct Mix()
    {
        float left = 1, share;
        Vector4 sum;

        public void Share(float weights)
        {
            share = weights > 1 ? left / weights : left;
            left -= share * weights;
        }

        public void Add(Vector3 value, float weight) => sum += new Vector4(value, 0) * (weight * share);

        public void Add(Quaternion value, float weight)
        {
            var v = new Vector4(value.X, value.Y, value.Z, value.W);
            // q and -q are the same turn. To be averaged, all of them have to be on the same side.
            sum += v * (Vector4.Dot(sum, v) < 0 ? -weight * share : weight * share);
        }

        public Vector3 Vector(Vector3 rest) => new Vector3(sum.X, sum.Y, sum.Z) + rest * Math.Max(0, left);

        public Quaternion Rotation(Quaternion rest)
        {
            if (left > 0.0001f) { share = left; Add(rest, 1); }
            return Quaternion.Normalize(new Quaternion(sum.X, sum.Y, sum.Z, sum.W));
        }
    }
}
