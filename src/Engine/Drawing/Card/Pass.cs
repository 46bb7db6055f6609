using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>Draws the part of the list that a camera sees, sorted. Equal meshes with equal materials are drawn in one call.</summary>
static unsafe class Pass
{
    static ulong[] keys = new ulong[1024];
    static int[] order = new int[1024];
    static Instance[] instances = new Instance[1024];
    static readonly List<(uint Buffer, int Room)> buffers = [];
    static int passes, count;

    /// <summary>How many things the last frame drew, and in how many calls.</summary>
    public static (int Items, int Calls) Cost { get; private set; }

    /// <summary>A material that replaces those of everything that the current camera draws.</summary>
    public static Material? Replacement { get; set; }

    public static void BeginFrame() { passes = 0; Cost = default; }

    public static void Shadow(DrawList list, in Matrix4x4 view)
    {
        ShaderValues.Set(CameraPass.ViewProjection, view);
        var frustum = new Frustum(view);
        var items = list.Span;
        Begin(items.Length);
        for (var i = 0; i < items.Length; i++)
        {
            ref readonly var item = ref items[i];
            if (item.CastsShadow && !IsTransparent(item) && !item.Material.State.WhereHidden && frustum.Sees(item.Bounds))
                Add(i, SameMesh(item));
        }
        Rlgl.DisableBackfaceCulling();
        Submit(items, shadow: true);
        Rlgl.EnableBackfaceCulling();
    }

    public static void World(DrawList list, in Frustum frustum, int mask, Vector3 eye, Vector3 forward, bool transparent)
    {
        var items = list.Span;
        Begin(items.Length);
        for (var i = 0; i < items.Length; i++)
        {
            ref readonly var item = ref items[i];
            if ((mask >> item.Layer & 1) == 0 || IsTransparent(item) != transparent || !frustum.Sees(item.Bounds)) continue;
            var queue = (ulong)Math.Clamp(item.Material.Queue, 0, 0xFFFF) << 48;
            // Transparent things are drawn from far to near, and in the order of the list if they are equally far. All others are grouped by mesh and material.
            if (transparent) Add(i, queue | Nearness(item, eye, forward) << 16 | (ushort)i);
            else Add(i, queue | Rank(item) << 46 | (ulong)(item.Material.InstanceId & 0x3FFFFF) << 24 | SameMesh(item));
        }
        Submit(items, shadow: false);
    }

    static bool IsTransparent(in DrawItem item) => item.Material.Queue >= Queues.FirstSorted;

    // The bits of positive floats have the same order as the numbers themselves.
    static ulong Nearness(in DrawItem item, Vector3 eye, Vector3 forward) =>
        (uint)(int.MaxValue - BitConverter.SingleToInt32Bits(Math.Max(0, Vector3.Dot(item.Bounds.Center - eye, forward))));

    // Things that show through walls are drawn before figures and whatever else moves about, or they would show through that, too. Things without a
    // shadow are mostly ground. They come last, since no light has to be calculated where something covers them.
    static ulong Rank(in DrawItem item) => item.Material.State.WhereHidden ? 1u : item.Pose > 0 || item.HidesAll ? 2u : item.CastsShadow ? 0u : 3u;

    static ulong SameMesh(in DrawItem item) => (ulong)(item.Mesh.InstanceId * 8 + item.Part & 0xFFFFFF);

    static void Begin(int most)
    {
        count = 0;
        if (keys.Length >= most) return;
        var room = Math.Max(most, keys.Length * 2);
        (keys, order, instances) = (new ulong[room], new int[room], new Instance[room]);
    }

    static void Add(int item, ulong key)
    {
        keys[count] = key;
        order[count++] = item;
    }

    static void Submit(ReadOnlySpan<DrawItem> items, bool shadow)
    {
        if (count == 0) return;
        Array.Sort(keys, order, 0, count);
        for (var i = 0; i < count; i++)
        {
            ref readonly var item = ref items[order[i]];
            instances[i] = new Instance(item.World, item.Pose, item.ReceivesShadow, item.Lightmap);
        }
        var buffer = Upload();
        var calls = 0;
        for (int i = 0, end; i < count; i = end, calls++)
        {
            ref readonly var item = ref items[order[i]];
            end = i + 1;
            while (end < count && Same(item, items[order[end]], shadow)) end++;
            var material = Replacement ?? item.Material;
            if (!shadow) SetState(material);
            var program = shadow ? Shaders.Program("Shadow", material.Variant) : material.Program;
            program.Use();
            program.Apply(material, Replacement == null ? null : item.Material.MainTexture);
            if (!shadow && material.ClearsSolid)
            {
                Rlgl.EnableDepthMask();
                Rlgl.ColorMask(false, false, false, false);
                item.Mesh.OnCard.Draw(item.Mesh, item.Part, buffer, i, end - i);
                Rlgl.ColorMask(true, true, true, true);
                Rlgl.DisableDepthMask();
            }
            item.Mesh.OnCard.Draw(item.Mesh, item.Part, buffer, i, end - i);
        }
        Cost = (Cost.Items + count, Cost.Calls + calls);
        Rlgl.DisableVertexArray();
        Gpu.DrawHidden(false);
        Rlgl.EnableDepthMask();
        Rlgl.EnableBackfaceCulling();
    }

    /// <summary>Whether both things can be drawn in one call. For shadows, all materials without holes are treated alike.</summary>
    static bool Same(in DrawItem a, in DrawItem b, bool shadow) =>
        a.Mesh == b.Mesh && a.Part == b.Part && (a.Material == b.Material || shadow && !a.Material.HasHoles && !b.Material.HasHoles);

    static void SetState(Material material)
    {
        var (blend, writes, twoSided, hidden) = material.State;
        Blending.Set(blend);
        if (writes) Rlgl.EnableDepthMask(); else Rlgl.DisableDepthMask();
        if (twoSided) Rlgl.DisableBackfaceCulling(); else Rlgl.EnableBackfaceCulling();
        Gpu.DrawHidden(hidden);
    }

    // Each camera has its own buffer: the card may still be reading that of the last camera, and writing to it would mean waiting.
    static uint Upload()
    {
        if (passes == buffers.Count) buffers.Add(default);
        var (buffer, room) = buffers[passes];
        if (room < count)
        {
            if (buffer != 0) Rlgl.UnloadVertexBuffer(buffer);
            buffer = Rlgl.LoadVertexBuffer(null, (room = Math.Max(256, count * 2)) * sizeof(Instance), true);
            buffers[passes] = (buffer, room);
        }
        passes++;
        fixed (Instance* p = instances) Rlgl.UpdateVertexBuffer(buffer, p, count * sizeof(Instance), 0);
        return buffer;
    }
}
