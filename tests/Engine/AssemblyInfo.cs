using Xunit.Sdk;
using Xunit.v3;

// The engine is one per process.
[assembly: Parallelization(Mode = ParallelMode.None)]
