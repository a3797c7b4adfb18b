// Most classes start servers and a whole game of their own. More at a time would let each other's lines go quiet.
[assembly: Xunit.v3.Parallelization(MaxThreads = 4)]
