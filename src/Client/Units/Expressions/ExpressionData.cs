namespace JqClient.Expression
{
    /// <summary>A short animation of a face: for each part, the frames at which it changes, and what it shows from then on.</summary>
    public class BaseExpressionConfigData
    {
        public uint Id, TypeId;
        public string? ModelId, LeftEyeModel, RightEyeModel, MouthModel;
        public uint[] LeftEyeFrame = [], LeftEyeFrameData = [], RightEyeFrame = [], RightEyeFrameData = [];
        public uint[] MouthFrame = [], MouthFrameData = [];
    }

    /// <summary>A region of a texture.</summary>
    public class BaseExpressionFrameConfigData
    {
        public uint Id;
        public string Texture = "";
        public float[] uvOffset = [], uvTiling = [];
    }
}

namespace Mox.Expression
{
    using JqClient.Expression;

    public class ExpressionConfigData : BaseExpressionConfigData
    {
        public ExpressionConfigData(ExpressionConfig row) => DataMembers.Copy(row, this);
    }

    public class ExpressionFrameConfigData : BaseExpressionFrameConfigData
    {
        public ExpressionFrameConfigData(ExpressionFrameConfig row) => DataMembers.Copy(row, this);
    }
}
