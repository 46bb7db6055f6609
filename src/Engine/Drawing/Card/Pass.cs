using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>Draws the part of the list that one view shows: culled, sorted, and equal meshes with equal materials at once.</summary>
static unsafe class Pass
{
    static ulong[] keys = new ulong[1024];
    static int[] order = new int[1024];
    static Instance[] instances = new Instance[1024];
    static readonly List<(uint Buffer, int Room)> buffers = [];
    static int passes, count;

    /// <summary>Items and draw calls of the last frame.</summary>
    public static (int Items, int Calls) Cost { get; private set; }

    /// <summary>For all items of the view that is being drawn.</summary>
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
            // Transparent things go from far to near, and in the order of the list where they are equally far.
            // The others are grouped by what they need.
            if (transparent) Add(i, queue | Nearness(item, eye, forward) << 16 | (ushort)i);
            else Add(i, queue | Rank(item) << 46 | (ulong)(item.Material.InstanceId & 0x3FFFFF) << 24 | SameMesh(item));
        }
        Submit(items, shadow: false);
    }

    static bool IsTransparent(in DrawItem item) => item.Material.Queue >= Queues.FirstSorted;

    // The bits of positive floats sort as the numbers do.
    static ulong Nearness(in DrawItem item, Vector3 eye, Vector3 forward) =>
        (uint)(int.MaxValue - BitConverter.SingleToInt32Bits(Math.Max(0, Vector3.Dot(item.Bounds.Center - eye, forward))));

    // What shows through walls must be compared with the scenery alone, or a figure would shine through itself.
    // What casts no shadow is mostly the ground: drawn last, it needs no light where something stands on it.
    static ulong Rank(in DrawItem item) => item.Material.State.WhereHidden ? 1u : item.Pose > 0 ? 2u : item.CastsShadow ? 0u : 3u;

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
            instances[i] = new Instance(item.World, item.Pose, item.ReceivesShadow);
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
            item.Mesh.OnCard.Draw(item.Mesh, item.Part, buffer, i, end - i);
        }
        Cost = (Cost.Items + count, Cost.Calls + calls);
        Rlgl.DisableVertexArray();
        Gpu.DrawHidden(false);
        Rlgl.EnableDepthMask();
        Rlgl.EnableBackfaceCulling();
    }

    /// <summary>Both can be drawn in one call. For a shadow, only the holes in a material count.</summary>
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

    // A buffer for each pass: changing one that the card still reads would make it wait.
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
