using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using Nerrin.Tests;
using Xunit;
using Xunit.Sdk;
using Xunit.v3;

// The engine and the client's managers are one per process.
[assembly: Parallelization(Mode = ParallelMode.None)]
[assembly: TestCollectionOrderer<FixedOrder>, TestMethodOrderer<FixedOrder>, TestCaseOrderer<FixedOrder>]

namespace Nerrin.Tests;

/// <summary>
/// The same order in every clone, so that what fails in one fails in all; the runner's own goes by the folder's path.
/// NERRIN_ORDER=1, 2, … shuffles it, to find a test that leaves something behind.
/// </summary>
public sealed class FixedOrder : ITestCollectionOrderer, ITestMethodOrderer, ITestCaseOrderer
{
    static readonly string? Shuffle = Environment.GetEnvironmentVariable("NERRIN_ORDER");

    public IReadOnlyCollection<T> OrderTestCollections<T>(IReadOnlyCollection<T> all) where T : ITestCollection =>
        Order(all, collection => collection.TestCollectionDisplayName);

    public IReadOnlyCollection<T?> OrderTestMethods<T>(IReadOnlyCollection<T?> all) where T : notnull, ITestMethod => Order(all, method => method?.MethodName);

    public IReadOnlyCollection<T> OrderTestCases<T>(IReadOnlyCollection<T> all) where T : notnull, ITestCase => Order(all, test => test.TestCaseDisplayName);

    static T[] Order<T>(IEnumerable<T> all, Func<T, string?> name)
    {
        var ordered = all.OrderBy(name, StringComparer.Ordinal).ToArray();
        if (Shuffle != null) new Random(int.Parse(Shuffle, CultureInfo.InvariantCulture)).Shuffle(ordered);
        return ordered;
    }
}
