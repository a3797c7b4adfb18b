using Vortan.Bench;

// bench [--quick]: prints lines "name value unit [ratio to the yardstick]".
var quick = args.Contains("--quick");
ProtocolBench.Run(quick);
UiBench.Run(quick);
BattleBench.Run(quick);
