using Xunit.Sdk;
using Xunit.v3;

// The client's managers and the engine are one per process.
[assembly: Parallelization(Mode = ParallelMode.None)]
