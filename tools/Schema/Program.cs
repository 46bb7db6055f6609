using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using Nerrin.Schema;

// Writes the C# of the tables: Nerrin.Schema <schema file> <folder>
try
{
    var schema = SchemaFile.Read(args[0]);
    var files = new Dictionary<string, Code>();
    foreach (var table in schema.Tables) files[$"{table.FullName}.g.cs"] = RecordWriter.Table(schema, table);
    foreach (var record in schema.Bases) files[$"{record.Name}Config.g.cs"] = RecordWriter.Base(schema, record);
    foreach (var type in schema.Enums.Where(e => !e.IsNested)) files[$"{type.Name}.g.cs"] = RecordWriter.Enum(type);
    files["ConfigLoader.g.cs"] = LoaderWriter.Write(schema);

    Directory.CreateDirectory(args[1]);
    foreach (var old in Directory.GetFiles(args[1], "*.g.cs").Where(f => !files.ContainsKey(Path.GetFileName(f)))) File.Delete(old);
    foreach (var (name, code) in files) Replace(Path.Combine(args[1], name), code.ToString());
    Console.WriteLine($"tables: {schema.Tables.Count}, columns: {schema.Tables.Sum(t => t.Columns.Count)}");
    return 0;
}
catch (FormatException e)
{
    Console.Error.WriteLine(e.Message);
    return 1;
}

// Replaces a file in one step, so that a compiler running at the same time never reads half of it.
static void Replace(string path, string text)
{
    if (File.Exists(path) && File.ReadAllText(path) == text) return;
    var temporary = $"{path}.{Environment.ProcessId}";
    File.WriteAllText(temporary, text);
    File.Move(temporary, path, overwrite: true);
}
