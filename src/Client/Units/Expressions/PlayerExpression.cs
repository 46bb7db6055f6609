using JqClient.Expression;

namespace Mox.Expression
{
    public class PlayerExpression : UnitExpression
    {
        public override IEnumerator LoadTexture(string path, uint pattern)
        {
            if (pattern >= parts.Length || parts[pattern] is not { } part || path == part.LastTexture || !part.Renderer.Alive()) yield break;
            part.LastTexture = path;
            var load = ResourceMgr.Instance.Load<Texture>(path, true);
            yield return load;
            if (part.LastTexture == path && part.Renderer.Alive() && part.Renderer.Materials is [var material, ..])
                material.MainTexture = load.Resource as Texture;
        }
    }
}

namespace Mox.Units
{
    using Mox.Expression;

    public partial class PlayerUnit
    {
        const uint Blink = 1001, Asleep = 1002;

        /// <summary>Sets up the expressions of a new model's face, if it has any.</summary>
        public override void AddUnitExpression()
        {
            if (ExpressionConfig.count == 0) return;
            unitExpression ??= PlayerObj.Object.AddComponent<PlayerExpression>();
            unitExpression.Init(ModelCfg!.Model, ModelBox!);
            unitExpression.SetExpressionData(GameDataMgr.GetExpressionDictByModelId(ModelCfg.Model));
            unitExpression.SetExpressionFrameData(GameDataMgr.GetExpressionFrameData());
            unitExpression.RandomExpressionDelay = GameConfig.RandomExpressionDelay;
        }

        public override void OnLateUpdate(float deltaTime)
        {
            base.OnLateUpdate(deltaTime);
            PlayRandomExpression();
        }

        public void PlayRandomExpression()
        {
            // A blink would end with open eyes.
            if (unitExpression == null || Clock.Time < unitExpressionCheckTime || HasShutEyes) return;
            unitExpression.Play(Blink);
            unitExpressionCheckTime = Clock.Time + unitExpression.RandomExpressionDelay;
        }

        internal bool HasShutEyes
        {
            get;
            set
            {
                field = value;
                if (value) unitExpression?.Play(Asleep);
                else unitExpression?.Stop();
            }
        }

        public void PlayAutoExpression() => unitExpression?.Play(Blink);
    }
}
