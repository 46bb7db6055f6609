namespace Mox.AutoHide
{
    [Flags]
    public enum AutoHideUseType { Hero = 1, All = 65535 }
}

namespace Mox.Game
{
    /// <summary>Marks a piece of scenery that is hidden when it is between the camera and the hero.</summary>
    public sealed class AutoHideObject : Component
    {
        public AutoHide.AutoHideUseType type = AutoHide.AutoHideUseType.Hero;
        /// <summary>The boxes that the piece occupies. If there are none, the bounds of its renderers are used.</summary>
        public BoxCollider?[]? cubes;
        /// <summary>The renderers to hide. If there are none, all renderers of the piece are hidden.</summary>
        public Renderer?[]? parts;
    }
}
