using System.Globalization;

namespace Nerrin.Engine;

/// <summary>The pixels of a sprite at one height, from one of them on. Points are in the outline's units.</summary>
readonly record struct PixelRow(float Y, float Step, int First)
{
    /// <summary>The middle of a pixel.</summary>
    public Vector2 this[int i] => new((First + i + 0.5f) * Step, Y);

    /// <summary>The number of the pixel at that distance from the left edge. It may lie outside the sprite.</summary>
    public int At(float x) => (int)MathF.Floor(x / Step) - First;
}

/// <summary>
/// The outline of a shape, which gives the distance of any point from it: negative inside. This keeps the shape sharp at every size, and allows soft
/// edges. Coordinates are measured from the top left, as in drawing programs.
/// </summary>
abstract class ShapeOutline
{
    /// <summary>The corners of a box around the outline.</summary>
    public abstract (Vector2 Min, Vector2 Max) Bounds { get; }

    /// <summary>Measures how far each pixel is from the outline. Distances greater than the reach needn't be exact, but mustn't fall below it.</summary>
    public abstract void Measure(in PixelRow row, float reach, Span<float> distances);

    public sealed class Box(float x, float y, float width, float height, float radius) : ShapeOutline
    {
        readonly Vector2 center = new(x + width / 2, y + height / 2), half = new Vector2(width, height) / 2 - new Vector2(radius);

        public override (Vector2 Min, Vector2 Max) Bounds => (new(x, y), new(x + width, y + height));

        public override void Measure(in PixelRow row, float reach, Span<float> distances)
        {
            for (var i = 0; i < distances.Length; i++)
            {
                var q = Vector2.Abs(row[i] - center) - half;
                distances[i] = Vector2.Max(q, Vector2.Zero).Length() + Math.Min(Math.Max(q.X, q.Y), 0) - radius;
            }
        }
    }

    public sealed class Circle(float x, float y, float radius) : ShapeOutline
    {
        readonly Vector2 center = new(x, y);

        public override (Vector2 Min, Vector2 Max) Bounds => (center - new Vector2(radius), center + new Vector2(radius));

        public override void Measure(in PixelRow row, float reach, Span<float> distances)
        {
            for (var i = 0; i < distances.Length; i++) distances[i] = Vector2.Distance(row[i], center) - radius;
        }
    }

    /// <summary>An outline of lines and curves, written as in vector drawings: M L H V C Q Z, lower case for relative points. Inner rings are holes.</summary>
    public sealed class Path : ShapeOutline
    {
        readonly List<(Vector2 From, Vector2 To, bool Closing)> lines = [];
        readonly bool filled;

        public Path(string text, bool filled)
        {
            this.filled = filled;
            new Reader(text, lines).Read();
            var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
            foreach (var (a, b, _) in lines) (min, max) = (Vector2.Min(min, Vector2.Min(a, b)), Vector2.Max(max, Vector2.Max(a, b)));
            Bounds = (min, max);
        }

        public override (Vector2 Min, Vector2 Max) Bounds { get; }

        public override void Measure(in PixelRow row, float reach, Span<float> distances)
        {
            distances.Fill(float.MaxValue);
            foreach (var (a, b, closing) in lines) if (filled || !closing) Approach(a, b, row, reach, distances);
            foreach (ref var distance in distances) distance = MathF.Sqrt(distance);
            if (!filled) return;
            // A pixel is inside if an odd number of lines cross its row to the right of it.
            foreach (var (a, b, _) in lines)
            {
                if (a.Y > row.Y == b.Y > row.Y) continue;
                var crossing = a.X + (row.Y - a.Y) / (b.Y - a.Y) * (b - a).X;
                for (var i = 0; i < distances.Length && row[i].X < crossing; i++) distances[i] = -distances[i];
            }
        }

        /// <summary>Lowers the squared distance of each pixel that this line might be within reach of.</summary>
        static void Approach(Vector2 a, Vector2 b, in PixelRow row, float reach, Span<float> squares)
        {
            var (top, bottom) = a.Y < b.Y ? (a, b) : (b, a);
            if (top.Y > row.Y + reach || bottom.Y < row.Y - reach) return;
            var (left, right) = (Across(row.Y - reach), Across(row.Y + reach));
            if (left > right) (left, right) = (right, left);
            var ab = b - a;
            var square = Math.Max(ab.LengthSquared(), 1e-9f);
            var end = Math.Min(squares.Length, row.At(right + reach) + 1);
            for (var i = Math.Max(0, row.At(left - reach)); i < end; i++)
            {
                var p = row[i];
                var t = Math.Clamp(Vector2.Dot(p - a, ab) / square, 0, 1);
                squares[i] = Math.Min(squares[i], Vector2.DistanceSquared(p, a + ab * t));
            }

            // Where the line is at that height, or else its nearer end.
            float Across(float height) => height <= top.Y ? top.X : height >= bottom.Y ? bottom.X : top.X + (height - top.Y) / (bottom.Y - top.Y) * (bottom.X - top.X);
        }

        sealed class Reader(string text, List<(Vector2, Vector2, bool)> lines)
        {
            int at;
            Vector2 pen, start;

            public void Read()
            {
                var command = 'M';
                while (Skip())
                {
                    if (char.IsLetter(text[at])) command = text[at++];
                    Run(command);
                    if (command is 'M' or 'm') command = command == 'M' ? 'L' : 'l';
                }
                Close(drawn: false);
            }

            void Run(char command)
            {
                var origin = char.IsLower(command) ? pen : Vector2.Zero;
                switch (char.ToUpperInvariant(command))
                {
                    case 'M': Close(drawn: false); pen = start = origin + Point(); break;
                    case 'L': LineTo(origin + Point()); break;
                    case 'H': LineTo(new Vector2(origin.X + Number(), pen.Y)); break;
                    case 'V': LineTo(new Vector2(pen.X, origin.Y + Number())); break;
                    case 'Q': Bend(origin + Point(), origin + Point()); break;
                    case 'C': Curve(pen, origin + Point(), origin + Point(), origin + Point()); break;
                    case 'Z': Close(drawn: true); break;
                    default: throw new FormatException($"'{command}' in '{text}' isn't a drawing command");
                }
            }

            void LineTo(Vector2 to)
            {
                lines.Add((pen, to, false));
                pen = to;
            }

            void Close(bool drawn)
            {
                if (pen != start) lines.Add((pen, start, !drawn));
                pen = start;
            }

            void Bend(Vector2 towards, Vector2 to) => Curve(pen, pen + (towards - pen) * 2 / 3, to + (towards - to) * 2 / 3, to);

            void Curve(Vector2 a, Vector2 b, Vector2 c, Vector2 d)
            {
                const int steps = 10;
                for (var i = 1; i <= steps; i++)
                {
                    var (t, u) = (i / (float)steps, 1 - i / (float)steps);
                    LineTo(a * u * u * u + b * 3 * u * u * t + c * 3 * u * t * t + d * t * t * t);
                }
            }

            Vector2 Point() => new(Number(), Number());

            float Number()
            {
                if (!Skip()) throw new FormatException($"'{text}' stops halfway");
                var from = at;
                if (text[at] is '-' or '+') at++;
                while (at < text.Length && (char.IsAsciiDigit(text[at]) || text[at] == '.')) at++;
                return float.Parse(text.AsSpan(from, at - from), NumberStyles.Float, CultureInfo.InvariantCulture);
            }

            bool Skip()
            {
                while (at < text.Length && text[at] is ' ' or ',' or '\n') at++;
                return at < text.Length;
            }
        }
    }
}
