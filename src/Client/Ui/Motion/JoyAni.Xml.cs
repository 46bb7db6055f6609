/*
 * Fills the four lists of segments and the anchor from XML. LoadXML walks the children of the
 * first joyanimation element and has Segment turn each child of a line element into one segment.
 * Only when all are read are they sorted by command into the lists that Play follows. Vector and
 * Number do the parsing and throw on faulty text.
 */
using System.Xml;

partial class JoyAni
{
    /// <summary>Reads the animation from XML. If the text is faulty, the animation doesn't change, except for an anchor that has already been read.</summary>
    public void LoadXML(string xmlContent)
    {
        var document = new XmlDocument();
        document.LoadXml(xmlContent);
        var animation = document.SelectSingleNode("//joyanimation") ?? throw new FormatException("there is no element 'joyanimation'");
        List<Tween> segments = [];
        foreach (XmlNode node in animation.ChildNodes)
        {
            Command? line = node.Name switch { "pan" => Command.Pan, "rotate" => Command.Rotate, "scale" => Command.Scale, "color" => Command.Color, _ => null };
            if (line is { } command) segments.AddRange(node.ChildNodes.Cast<XmlNode>().Select(child => Segment(command, child)));
            else if (node.Name == "anchor") anchor = Vector(node);
        }
        (panLine, rotLine, scaleLine, colorLine) = (Line(Command.Pan), Line(Command.Rotate), Line(Command.Scale), Line(Command.Color));

        // Keeps the document's order, so two pan elements make one list, the second following on
        // from the first.
        Tween[] Line(Command command) => [.. segments.Where(segment => segment.command == command)];
    }

    static Tween Segment(Command command, XmlNode node)
    {
        // What the XML leaves out stays zero. With a time of 0, GetValue passes over the segment
        // and jumps to its end value.
        var segment = new Tween { command = command };
        foreach (XmlNode child in node.ChildNodes)
        {
            if (child.Name == "time") segment.time = Number(child);
            else if (child.Name == "from") segment.from = Vector(child);
            else if (child.Name == "to") segment.to = Vector(child);
        }
        return segment;
    }

    /// <summary>
    /// Takes the first four children in order as X, Y, Z and W, whatever their names, and ignores
    /// the rest.
    /// </summary>
    static Vector4 Vector(XmlNode node) => node.ChildNodes.Count >= 4
        ? new Vector4([.. node.ChildNodes.Cast<XmlNode>().Take(4).Select(Number)])
        : throw new FormatException($"'{node.Name}' needs four numbers");

    static float Number(XmlNode node) => float.Parse(node.InnerText, CultureInfo.InvariantCulture);
}
