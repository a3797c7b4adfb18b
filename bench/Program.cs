using System.Reflection;

// dotnet run -c Release --project bench -- [--quick] [--only NAME]
// Each class "XBench" with a method Run(bool quick) is one group. It prints lines "name value unit", with "ratio" where there is a yardstick.
var only = Array.IndexOf(args, "--only") is >= 0 and var at && at + 1 < args.Length ? args[at + 1] : "";
var groups = Assembly
    .GetExecutingAssembly()
    .GetTypes()
    .Where(t => t.Name.EndsWith("Bench") && t.Name.StartsWith(only, StringComparison.OrdinalIgnoreCase))
    .Select(t => t.GetMethod("Run", [typeof(bool)]))
    .OfType<MethodInfo>()
    .ToArray();
if (groups.Length == 0)
{
    Console.Error.WriteLine($"There is no group '{only}'.");
    return 1;
}
foreach (var run in groups)
    run.Invoke(null, [args.Contains("--quick")]);
return 0;
