namespace JqClient.Expression
{
    /// <summary>A short play of a face: for each part the frames at which it changes, and what it shows from then on.</summary>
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
        public ExpressionConfigData(ExpressionConfig row)
        {
            (Id, TypeId, ModelId) = (row.Id, row.TypeId, row.ModelId);
            (LeftEyeModel, LeftEyeFrame, LeftEyeFrameData) = (row.LeftEyeModel, row.LeftEyeFrame, row.LeftEyeFrameData);
            (RightEyeModel, RightEyeFrame, RightEyeFrameData) = (row.RightEyeModel, row.RightEyeFrame, row.RightEyeFrameData);
            (MouthModel, MouthFrame, MouthFrameData) = (row.MouthModel, row.MouthFrame, row.MouthFrameData);
        }
    }

    public class ExpressionFrameConfigData : BaseExpressionFrameConfigData
    {
        public ExpressionFrameConfigData(ExpressionFrameConfig row) =>
            (Id, Texture, uvOffset, uvTiling) = (row.Id, row.Texture ?? "", row.uvOffset, row.uvTiling);
    }
}
