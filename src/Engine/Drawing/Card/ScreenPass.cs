/*
 * Covers the image with a material by drawing three vertices without any vertex data, then turns
 * culling and depth testing on again, whatever they were before.
 */
using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>Draws a material over the whole image with one large triangle.</summary>
static class ScreenPass
{
    /// <summary>
    /// Stays without attributes, so the vertex shader has to place the corners.
    /// </summary>
    static uint array;

    public static void Draw(Material material, Texture? picture = null, bool behind = false)
    {
        if (array == 0) array = Rlgl.LoadVertexArray();
        if (!behind) Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        Blending.Set(material.State.Blend);
        material.Program.Use();
        material.Program.Apply(material, picture);
        Rlgl.EnableVertexArray(array);
        Rlgl.DrawVertexArray(0, 3);
        Rlgl.EnableBackfaceCulling();
        Rlgl.EnableDepthTest();
    }
}
