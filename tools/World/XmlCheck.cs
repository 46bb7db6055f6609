/*
 * Parses a file as XML only to report malformed markup to the job.
 */
using System.Xml;
using System.Xml.Linq;

namespace Nerrin.World;

static class XmlCheck
{
    public static void Run(Job job, string file)
    {
        // I/O errors, such as a missing file, pass to the caller.
        try { XDocument.Load(file); }
        catch (XmlException e) { job.Fault(file, e.LineNumber, e.Message); }
    }
}
