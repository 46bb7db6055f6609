/// <summary>Turns a renderer into a mirror. A second camera draws the reflection, and the renderer's materials get that picture as "_Ref".</summary>
public sealed class Mirror2 : Component
{
    /// <summary>The layer of all mirrors. Mirrors don't show other mirrors.</summary>
    const int WaterLayer = 4;
    const string Picture = "_Ref";

    internal const string Shader = "Mox/Effect/Mirror", Fragment = """
        in vec3 vWorld;
        out vec4 color;
        uniform sampler2D _Ref;
        uniform vec4 _Color = vec4(1);
        uniform float _Waves = 0.0;
        void main()
        {
            vec2 waves = vec2(sin(vWorld.z * 5.0 + uTime.x * 1.7), sin(vWorld.x * 4.0 + uTime.x * 1.3)) * _Waves;
            color = vec4(texture(_Ref, gl_FragCoord.xy * uScreen.zw + waves).rgb, 1) * _Color;
        }
        """;

    static bool s_InsideRendering;

    public bool m_DisablePixelLights = true;
    public int m_TextureSize = 256;
    /// <summary>How far the mirror's plane is moved along its normal, in metres, so that nothing behind the mirror is visible at its edge.</summary>
    public float m_ClipPlaneOffset = 0.07f;
    /// <summary>If true, the mirror lies flat, and its normal is the object's up axis. If false, it always faces the viewer.</summary>
    public bool m_IsFlatMirror = true;
    public int m_ReflectLayers = -1;

    readonly Dictionary<Camera, Camera> m_ReflectionCameras = [];
    RenderTexture? m_ReflectionTexture;
    /// <summary>The materials that show the reflection. They outlive the scene, so the picture has to be removed from them at the end.</summary>
    Material[] materials = [];

    public override void OnEnable() => Camera.BeforeDrawing += Reflect;

    public override void OnDisable()
    {
        Camera.BeforeDrawing -= Reflect;
        DropTexture();
        foreach (var camera in m_ReflectionCameras.Values) camera.OrNull()?.Object.DestroyNow();
        m_ReflectionCameras.Clear();
    }

    void DropTexture()
    {
        if (m_ReflectionTexture == null) return;
        m_ReflectionTexture.Release();
        m_ReflectionTexture = null;
        HandOver();
    }

    void Reflect(Camera viewer)
    {
        if (s_InsideRendering || GetComponent<Renderer>() is not { Enabled: true, SharedMaterials.Length: > 0 } renderer || !viewer.Sees(renderer)) return;
        s_InsideRendering = true;
        var lights = ShaderValues.Get(JqPointLightManager.Keyword);
        try
        {
            if (m_DisablePixelLights) ShaderValues.Set(JqPointLightManager.Keyword, 0);
            CreateMirrorObjects(viewer, out var camera);
            Aim(camera, viewer);
            camera.OnlyBehind = renderer.Bounds;
            camera.Render();
            materials = renderer.SharedMaterials;
            HandOver();
        }
        finally
        {
            ShaderValues.Set(JqPointLightManager.Keyword, lights);
            s_InsideRendering = false;
        }
    }

    void HandOver()
    {
        foreach (var material in materials)
            if (material.Has(Picture) || material.Shader == Shader) material.Set(Picture, m_ReflectionTexture);
    }

    public void CreateMirrorObjects(Camera currentCamera, out Camera reflectionCamera)
    {
        if (m_ReflectionTexture?.Width != m_TextureSize)
        {
            DropTexture();
            m_ReflectionTexture = new RenderTexture(m_TextureSize, m_TextureSize, $"__MirrorReflection{InstanceId}");
        }
        if (m_ReflectionCameras.TryGetValue(currentCamera, out reflectionCamera!)) return;
        var holder = new SceneObject($"Mirror Refl Camera id{InstanceId} for {currentCamera.InstanceId}");
        // The mirror's camera is switched off, since it only draws on request.
        holder.SetActive(false);
        m_ReflectionCameras[currentCamera] = reflectionCamera = holder.AddComponent<Camera>();
    }

    void Aim(Camera camera, Camera viewer)
    {
        var pos = Transform.Position;
        var normal = m_IsFlatMirror ? Transform.Up : Vector3.Normalize(pos - viewer.Transform.Position);
        UpdateCameraModes(viewer, camera);
        Matrix4x4 reflection = default, projection = viewer.ProjectionMatrix;
        CalculateReflectionMatrix(ref reflection, new Vector4(normal, -Vector3.Dot(normal, pos) - m_ClipPlaneOffset));
        camera.WorldToCameraMatrix = reflection * viewer.WorldToCameraMatrix;
        CalculateObliqueMatrix(ref projection, CameraSpacePlane(camera, pos, normal, 1));
        camera.ProjectionMatrix = projection;
        camera.CullingMask = m_ReflectLayers & ~(1 << WaterLayer);
        camera.Target = m_ReflectionTexture;
    }

    public void UpdateCameraModes(Camera src, Camera? dest)
    {
        if (dest == null) return;
        (dest.Clear, dest.Background, dest.Near, dest.Far) = (src.Clear, src.Background, src.Near, src.Far);
        (dest.Orthographic, dest.OrthographicSize, dest.FieldOfView) = (src.Orthographic, src.OrthographicSize, src.FieldOfView);
    }

    public static void CalculateReflectionMatrix(ref Matrix4x4 reflectionMat, Vector4 plane) =>
        reflectionMat = Matrix4x4.CreateReflection(new Plane(plane));

    public Vector4 CameraSpacePlane(Camera cam, Vector3 pos, Vector3 normal, float sideSign)
    {
        var toCamera = cam.WorldToCameraMatrix;
        var at = Vector3.Transform(pos + normal * m_ClipPlaneOffset, toCamera);
        var facing = Vector3.Normalize(Vector3.TransformNormal(normal, toCamera)) * sideSign;
        return new Vector4(facing, -Vector3.Dot(at, facing));
    }

    /// <summary>
    /// Changes a projection so that nothing on the near side of a plane is drawn. Matrices here are multiplied with row vectors, so depth is in the third
    /// column.
    /// </summary>
    public static void CalculateObliqueMatrix(ref Matrix4x4 projection, Vector4 clipPlane)
    {
        Matrix4x4.Invert(projection, out var inverse);
        var corner = Vector4.Transform(new Vector4(sgn(clipPlane.X), sgn(clipPlane.Y), 1, 1), inverse);
        var scaled = clipPlane * (2 / Vector4.Dot(clipPlane, corner));
        for (var row = 0; row < 4; row++) projection[row, 2] = scaled[row] - projection[row, 3];
    }

    public static float sgn(float a) => a > 0 ? 1 : a < 0 ? -1 : 0;
}
