namespace Mox.GUI.HUD;

/// <summary>
/// Arranges widgets in five rows of three columns. Row r has the slots 3r, 3r + 1 and 3r + 2. Only widgets in the middle column make a row taller.
/// </summary>
public class HUDLayout : Component
{
    const int Rows = 5, Columns = 3;

    public struct Dimension
    {
        public float x, y, width, height;

        public readonly float YMax => y + height / 2;

        public void Up(float width, float height)
        {
            this.width = Math.Max(this.width, width);
            this.height += height;
            y += height / 2;
        }
    }

    public abstract class Entry
    {
        public int anchor;
        public Transform? target;
        public virtual Dimension Dim => default;
    }

    public class WidgetEntry : Entry
    {
        public Widget? widget;

        /// <summary>The space that the widget occupies: none if the widget itself is hidden. If only its layer is hidden, it keeps its space.</summary>
        public override Dimension Dim => widget.Alive() && widget.Enabled && widget.Object.ActiveSelf
            ? new Dimension { x = widget.Width / 2f, y = widget.Height / 2f, width = widget.Width, height = widget.Height }
            : default;
    }

    public readonly List<Entry> items = [];

    public void Add(Widget widget, int anchor) =>
        items.Add(new WidgetEntry { widget = widget, target = widget.Transform, anchor = anchor });

    public void AutoLayout()
    {
        items.RemoveAll(i => !i.target.Alive());
        var stack = new Dimension();
        for (var middle = 1; middle < Rows * Columns; middle += Columns)
        {
            stack = new Dimension { y = stack.YMax };
            foreach (var item in items)
            {
                if (item.anchor != middle) continue;
                var size = item.Dim;
                item.target!.LocalPosition = new Vector3(stack.x, stack.YMax + size.height / 2, 0);
                stack.Up(size.width, size.height);
            }
            Beside(middle - 1, -1);
            Beside(middle + 1, 1);
        }

        void Beside(int anchor, int side)
        {
            var x = side * stack.width / 2;
            foreach (var item in items)
            {
                if (item.anchor != anchor) continue;
                var width = item.Dim.width;
                item.target!.LocalPosition = new Vector3(x + side * width / 2, stack.y, 0);
                x += side * width;
            }
        }
    }
}
