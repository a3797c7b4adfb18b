namespace Vortan.Rules.Draws.Production;

/// <summary>One named value that steers a production: where it plays, which wind blows, what the sky promises.</summary>
public readonly record struct GachaGimicParam(string name, int value);

/// <summary>What is special about a draw.</summary>
[Flags]
public enum ProductionSwitchFlag : uint
{
    MultiFlarion = 1,
    FeaturedFlag = 2,
    FeaturedFlarion = 4,
    NewFlarion = 8,
    MytharaLimited = 16,
}

/// <summary>The rows of weights that belong to special draws. They follow those of the rarities.</summary>
public enum ProductionSwitchType
{
    None,
    MultiFlarion,
    FeaturedFlag,
    NewFlarion,
    MultiFeaturedFlarion,
    MytharaLimited,
}

/// <summary>One weight for each value; -1 leaves it to a more general row.</summary>
public sealed class GimicRate
{
    public int[] rate = [];

    public static int DrawLots(ReadOnlySpan<int> weights, Random random)
    {
        var sum = 0;
        foreach (var weight in weights)
            sum += weight;
        var left = sum > 0 ? random.Next(sum) : 0;
        for (var value = 0; value < weights.Length; value++)
            if ((left -= weights[value]) < 0)
                return value;
        return 0;
    }
}

/// <summary>The weights of one value, by rarity and by what is special.</summary>
public sealed class GimicRateInfo
{
    private const int FirstSwitchRow = 2;

    public string name = "";
    public GimicRate[] rates = [];

    public int DrawLots(int rarity, ProductionSwitchFlag flags, Random random)
    {
        if (rates.Length == 0)
            return 0;
        Span<int> weights = stackalloc int[rates[0].rate.Length];
        foreach (var (value, _) in rates[0].rate.Index())
        foreach (var type in GachaProductionFunction.GetPsTypeList(flags))
        {
            var row = type == ProductionSwitchType.None ? rarity : (int)type + FirstSwitchRow;
            if (row >= rates.Length)
                return 0;
            if (rates[row].rate[value] is not (>= 0 and var weight))
                continue;
            weights[value] = weight;
            break;
        }
        return GimicRate.DrawLots(weights, random);
    }
}

/// <summary>Draws the values of a production, and takes out what does not go together.</summary>
public sealed class GachaGimicParamGenerator
{
    public GimicRateInfo[] gimicRateInfo = [];

    /// <summary>The rarity shown at first. A better one may follow.</summary>
    public GimicRateInfo gradeUpRateInfo = new();

    public void Generate(List<GachaGimicParam> list, int maxRarity, ProductionSwitchFlag flags, Random random)
    {
        if (gimicRateInfo.Length == 0)
            return;
        list.Clear();
        var shown = gradeUpRateInfo.DrawLots(maxRarity, flags, random);
        list.Add(new(gradeUpRateInfo.name, shown));
        // While a lower rarity is shown, the other signs must not give away the real one.
        foreach (var info in gimicRateInfo)
            list.Add(new(info.name, info.DrawLots(shown, shown == maxRarity ? flags : 0, random)));
        ParametorControl(list);
    }

    public static void ParametorControl(List<GachaGimicParam> list)
    {
        int Value(string name) => GachaProductionFunction.ValueOf(list, name);
        void Set(string name, int value)
        {
            if (list.FindIndex(param => param.name == name) is >= 0 and var at)
                list[at] = new(name, value);
        }

        if (Value("Form") == 3 && (Value("Torvik") == 2 || Value("FirstBattle") == 6))
            Set("Form", 0);
        if (Value("Form") == 3)
        {
            if (Value("Torvik") == 1)
                Set("Torvik", 0);
            if (Value("FirstBattle") > 3)
                Set("FirstBattle", 3);
            if (Value("Skyflare") == 1)
                Set("Skyflare", 0);
            if (Value("Text") == 0)
                Set("Text", 4);
            Set("SecondBattle", Value("SecondBattleOverride"));
        }
        if (Value("Torvik") > 0 && Value("Form") <= 2)
            Set("Form", 0);
        if (Value("Form") == 1 && (Value("FirstBattle") == 6 || Value("Skyflare") == 1 || Value("Text") == 0))
            Set("Form", 0);
    }
}
