using System.Globalization;

namespace Nerrin.Engine;

/// <summary>
/// The outline of a shape, which gives the distance of any point from it: negative inside. This keeps the shape sharp at every size, and allows soft
/// edges. Coordinates are measured from the top left, as in drawing programs.
/// </summary>
abstract class ShapeOutline
{
    public abstract float Distance(Vector2 p);

    public sealed class Box(float x, float y, float width, float height, float radius) : ShapeOutline
    {
        readonly Vector2 center = new(x + width / 2, y + height / 2), half = new Vector2(width, height) / 2 - new Vector2(radius);

        public override float Distance(Vector2 p)
        {
            var q = Vector2.Abs(p - center) - half;
            return Vector2.Max(q, Vector2.Zero).Length() + Math.Min(Math.Max(q.X, q.Y), 0) - radius;
        }
    }

    public sealed class Circle(float x, float y, float radius) : ShapeOutline
    {
        public override float Distance(Vector2 p) => Vector2.Distance(p, new Vector2(x, y)) - radius;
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
        }

        public override float Distance(Vector2 p)
        {
            var nearest = float.MaxValue;
            var inside = false;
            foreach (var (a, b, closing) in lines)
            {
                if (!filled && closing) continue;
                var ab = b - a;
                var t = Math.Clamp(Vector2.Dot(p - a, ab) / Math.Max(ab.LengthSquared(), 1e-9f), 0, 1);
                nearest = Math.Min(nearest, Vector2.DistanceSquared(p, a + ab * t));
                if (a.Y > p.Y != b.Y > p.Y && p.X < a.X + (p.Y - a.Y) / (b.Y - a.Y) * ab.X) inside = !inside;
            }
            return MathF.Sqrt(nearest) * (filled && inside ? -1 : 1);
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
