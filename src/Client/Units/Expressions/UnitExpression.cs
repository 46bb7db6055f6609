namespace JqClient.Expression;

/// <summary>Plays one expression at a time on a face with two eyes and a mouth, at 30 frames a second.</summary>
public class UnitExpression : Component
{
    const float FrameTime = 1 / 30f;
    const uint AtRest = 1000;
    /// <summary>The part of the face that a model shows before its first expression.</summary>
    const string DefaultNode = "default";

    protected sealed class FacePart(string name, bool switches)
    {
        /// <summary>The part's name in log messages.</summary>
        public string Name => name;
        /// <summary>Whether expressions can swap the object that shows this part. Otherwise the first one stays.</summary>
        public bool Switches => switches;
        public string LastModel = DefaultNode, LastTexture = "";
        public Renderer? Renderer;

        public void Forget()
        {
            LastModel = DefaultNode;
            LastTexture = "";
            Renderer = null;
        }
    }

    /// <summary>The left eye, the right eye and the mouth.</summary>
    protected readonly FacePart[] parts = [new("left eye", true), new("right eye", false), new("mouth", false)];

    protected string? modelId;
    protected SceneObject? unitModel;
    protected Dictionary<uint, BaseExpressionConfigData>? expressionData;
    protected Dictionary<uint, BaseExpressionFrameConfigData>? expressionFrameData;
    uint currentPlayId, currentFrame;
    float waited;

    /// <summary>The expression that is playing; 0 if none.</summary>
    public uint CurrentPlayId => currentPlayId;
    /// <summary>Seconds between two blinks.</summary>
    public float RandomExpressionDelay { get; set; }

    /// <summary>
    /// Prepares the face of a model. This is called again when the unit gets another model, so everything about the last one is forgotten.
    /// </summary>
    public virtual void Init(string modelId, SceneObject model)
    {
        this.modelId = modelId;
        unitModel = model;
        ForgetFace();
    }

    void ForgetFace()
    {
        currentPlayId = currentFrame = 0;
        foreach (var part in parts) part.Forget();
    }

    public virtual void SetExpressionData(Dictionary<uint, BaseExpressionConfigData>? data) => expressionData = data;
    public virtual void SetExpressionFrameData(Dictionary<uint, BaseExpressionFrameConfigData>? data) => expressionFrameData = data;

    static (string? Model, uint[] Frames, uint[] Data) Row(BaseExpressionConfigData e, int part) => part switch
    {
        0 => (e.LeftEyeModel, e.LeftEyeFrame, e.LeftEyeFrameData),
        1 => (e.RightEyeModel, e.RightEyeFrame, e.RightEyeFrameData),
        _ => (e.MouthModel, e.MouthFrame, e.MouthFrameData),
    };

    public virtual void Play(uint expressionId)
    {
        if (expressionData?.GetValueOrDefault(expressionId) is not { } expression || !unitModel.Alive()) return;
        var complete = true;
        for (var i = 0; i < parts.Length; i++)
        {
            FindNode(parts[i], Row(expression, i).Model ?? "", unitModel);
            complete &= parts[i].Renderer.Alive();
        }
        if (!complete)
        {
            LogUtils.Error($"{modelId} can't change its expression, because part of its face is missing");
            return;
        }
        foreach (var part in parts) part.Renderer!.Object.SetActive(true);
        currentPlayId = expressionId;
        currentFrame = 0;
        waited = FrameTime;
    }

    void FindNode(FacePart part, string path, SceneObject model)
    {
        if (part.Renderer.Alive() && !(part.Switches && path != part.LastModel)) return;
        if (model.Transform.FindChild(path)?.Object.GetComponent<Renderer>() is not { } found)
        {
            LogUtils.Error($"{modelId}: there is no '{path}' for the {part.Name}");
            return;
        }
        if (part.LastModel != path) model.Transform.FindChild(part.LastModel)?.Object.SetActive(false);
        part.Renderer = found;
        part.LastModel = path;
    }

    /// <summary>Loads a part's texture and shows it; this base class does nothing.</summary>
    /// <param name="pattern">0 left eye, 1 right eye, 2 mouth.</param>
    public virtual IEnumerator LoadTexture(string path, uint pattern) { yield return null; }

    /// <summary>Returns the face to rest, if the model has a face.</summary>
    public virtual void Stop()
    {
        currentPlayId = currentFrame = 0;
        Play(AtRest);
    }

    public virtual void OnUpdate(float dt)
    {
        if (currentPlayId == 0) return;
        // After the game has stopped for a while, the face skips the frames that it has missed.
        waited = Math.Min(waited + dt, 2 * FrameTime);
        while (currentPlayId != 0 && waited >= FrameTime - 0.0001f)
        {
            waited -= FrameTime;
            StepFrame();
        }
    }

    void StepFrame()
    {
        if (expressionData?.GetValueOrDefault(currentPlayId) is not { } expression)
        {
            currentPlayId = 0;
            return;
        }
        uint end = 0;
        for (var i = 0; i < parts.Length; i++)
        {
            var (_, frames, data) = Row(expression, i);
            if (Fault(frames, data) is { } fault)
            {
                LogUtils.Error($"expression {currentPlayId}, {parts[i].Name}: {fault}");
                // After a faulty expression, the face returns to rest. If the face at rest is itself the faulty one, nothing is played, or it would
                // restart for ever.
                if (currentPlayId == AtRest) currentPlayId = 0;
                else Stop();
                return;
            }
            for (var k = 0; k < frames.Length; k++)
                if (frames[k] == currentFrame) Show(parts[i], (uint)i, expressionFrameData![data[k]]);
            if (frames.Length > 0) end = Math.Max(end, frames[^1]);
        }
        if (currentFrame < end) currentFrame++;
        else currentPlayId = currentFrame = 0;
    }

    string? Fault(uint[] frames, uint[] data)
    {
        if (frames.Length != data.Length) return $"it names {frames.Length} frames, but {data.Length} rows of the table ExpressionFrame";
        for (var k = 0; k < frames.Length; k++)
            if (frames[k] == currentFrame
                && expressionFrameData?.GetValueOrDefault(data[k]) is not { uvOffset.Length: >= 2, uvTiling.Length: >= 2 })
                return $"the table ExpressionFrame needs a row {data[k]}, with two numbers each in 'uvOffset' and 'uvTiling'";
        return null;
    }

    void Show(FacePart part, uint pattern, BaseExpressionFrameConfigData frame)
    {
        if (frame.Texture != "") CoroutineMgr.Instance.StartCoroutine(LoadTexture(frame.Texture, pattern));
        if (!part.Renderer.Alive() || part.Renderer.Materials is not [var material, ..]) return;
        material.TextureOffset = new Vector2(frame.uvOffset[0], frame.uvOffset[1]);
        material.TextureScale = new Vector2(frame.uvTiling[0], frame.uvTiling[1]);
    }

    /// <summary>Drops the model. The component itself stays.</summary>
    public new virtual void Destroy()
    {
        unitModel = null;
        expressionData = null;
        expressionFrameData = null;
        ForgetFace();
    }
}
