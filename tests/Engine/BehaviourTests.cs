/*
 * Tests BehaviourTree by parsing small XML trees and running them on a Guard, whose fields show
 * what a run has done. Parse wraps the text in a stream under the name guard.xml, which the error
 * messages then repeat. One test follows the guard's state through several runs; the others check
 * that faulty trees are refused while parsing, with file name and line.
 */
using System.IO;
using System.Text;
using Nerrin.Engine;
using Xunit;

namespace Nerrin.Engine.Tests;

public sealed class BehaviourTests
{
    /// <summary>
    /// The trees refer to these members by name in text, so renaming one shows up when a tree is
    /// parsed, not when the tests are compiled.
    /// </summary>
    public sealed class Guard : BehaviourAgent<Guard>
    {
        public bool Near;
        public string Did = "";

        public bool IsAwake { get; set; }
        public bool IsNear() => Near;
        public void Bark() => Did += "bark ";
        public void Sleep() => Did += "sleep ";
    }

    /// <summary>
    /// The first sequence sends an awake guard to sleep when nobody is near. In the second, the
    /// inner selector succeeds at once if the guard is awake and otherwise wakes it, so Bark
    /// follows in both cases.
    /// </summary>
    const string Tree = """
        <tree>
          <selector>
            <sequence><not method="IsNear"/><is property="IsAwake"/><set property="IsAwake" value="false"/><do method="Sleep"/></sequence>
            <sequence>
              <is method="IsNear"/>
              <selector><is property="IsAwake"/><set property="IsAwake" value="true"/></selector>
              <do method="Bark"/>
            </sequence>
          </selector>
        </tree>
        """;

    static BehaviourTree<Guard> Parse(string xml) => BehaviourTree<Guard>.Parse(new MemoryStream(Encoding.UTF8.GetBytes(xml)), "guard.xml");

    [Fact]
    public void Each_run_starts_at_the_root_and_stops_at_the_first_node_that_fits()
    {
        var tree = Parse(Tree);
        var dog = new Guard();
        // Nobody is near and the guard is asleep: the first sequence stops at IsAwake, the second
        // at IsNear, and nothing is done.
        Assert.Equal((BehaviourStatus.Failure, ""), (tree.Run(dog), dog.Did));
        dog.Near = true;
        Assert.Equal((BehaviourStatus.Success, "bark ", true), (tree.Run(dog), dog.Did, dog.IsAwake));
        dog.Near = false;
        // The first of these runs puts the guard to sleep. The second finds it asleep and fails,
        // so "sleep " is added once.
        tree.Run(dog);
        tree.Run(dog);
        Assert.Equal("bark sleep ", dog.Did);
    }

    /// <summary>
    /// Signatures count as well as names: IsNear returns a value and can't be an action, Bark
    /// returns none and can't be a condition. The tested node stands on the third line, after one
    /// line each for tree and sequence.
    /// </summary>
    [Theory]
    [InlineData("<do method='Purr'/>", "Guard has no action 'Purr'")]
    [InlineData("<do method='IsNear'/>", "Guard has no action 'IsNear'")]
    [InlineData("<is method='Bark'/>", "Guard has no condition 'Bark'")]
    [InlineData("<is property='IsNear'/>", "Guard has no property 'IsNear'")]
    [InlineData("<do method='DestroyNow'/>", "Guard has no action 'DestroyNow'")]
    [InlineData("<set property='IsAwake' value='yes'/>", "'yes' must be true or false")]
    [InlineData("<do/>", "'do' needs a method")]
    [InlineData("<parallel/>", "there is no node 'parallel'")]
    [InlineData("<succeed><succeed/></succeed>", "'succeed' can't hold other nodes")]
    public void A_mistake_is_reported_with_its_line(string node, string fault) =>
        Assert.Equal($"guard.xml(3): {fault}",
            Assert.Throws<InvalidDataException>(() => Parse($"<tree>\n<sequence>\n{node}</sequence></tree>")).Message);

    [Fact]
    public void A_broken_file_is_reported_too()
    {
        // Here the XML itself is broken, and the parser's error must arrive as the same exception
        // type with the same prefix.
        Assert.StartsWith("guard.xml(2): ", Assert.Throws<InvalidDataException>(() => Parse("<tree>\n<selector></tree>")).Message);
        Assert.Contains("one tree, with one node", Assert.Throws<InvalidDataException>(() => Parse("<tree/>")).Message);
    }
}
