namespace Mox.AutoHide
{
    [Flags]
    public enum AutoHideUseType { Hero = 1, All = 65535 }
}

namespace Mox.Game
{
    /// <summary>Marks a piece of scenery that gives way when it hides the hero.</summary>
    public sealed class AutoHideObject : Component
    {
        public AutoHide.AutoHideUseType type = AutoHide.AutoHideUseType.Hero;
        /// <summary>What counts as the piece; without any, the bounds of its renderers.</summary>
        public BoxCollider?[]? cubes;
        /// <summary>What gives way; without any, all renderers of the piece.</summary>
        public Renderer?[]? parts;
    }
}
