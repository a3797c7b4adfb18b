using Vortan.Api;
using Vortan.Core;
using Vortan.Data;
using Vortan.Rules.Master;

namespace Vortan.Backend;

/// <summary>What the servers offer: the tables by which they judge, and the files that players download.</summary>
public sealed class WorldContent
{
    public OriginalMasterData Master { get; init; } = new();
    public int MasterVersion { get; init; } = 1;
    public int AssetVersion { get; init; } = 1;

    /// <summary>The oldest program that may play.</summary>
    public int ProgramVersion { get; init; } = AppVersion.Number;

    /// <summary>Offers for tomorrow's morning post.</summary>
    public List<Item> DailyOffers { get; init; } = [];

    /// <summary>Ribbons of one fighter each, which take the place of an offer in turn.</summary>
    public List<Item> DailyRibbons { get; init; } = [];

    /// <summary>The lantern calendar, day by day.</summary>
    public List<List<Item>> Calendar { get; init; } = [];

    /// <summary>What each offer of the pin stall gives; the tables hold only its price.</summary>
    public Dictionary<int, Item> MedalGoods { get; init; } = [];

    /// <summary>Draws that players have only in their first days.</summary>
    public IReadOnlyCollection<int> NewcomerDraws { get; init; } = [];

    /// <summary>The shop's products. Created for each player, because the remaining number differs.</summary>
    public Func<List<ShopProduct>> Products { get; init; } = static () => [];

    /// <summary>The announcement of what a stage puts into the shop, by the number there.</summary>
    public Dictionary<int, int> ShopBanners { get; init; } = [];

    /// <summary>The stage after which players hear of something that the shop had before, by the number there.</summary>
    public Dictionary<int, int> ShopNews { get; init; } = [];

    /// <summary>What the store asks for each thing that it knows, also for those that the shop now sells for less.</summary>
    public IReadOnlyDictionary<string, int> StorePrices { get; init; } = new Dictionary<string, int>();

    /// <summary>What the harbour writes to every player.</summary>
    public List<Letter> Letters { get; init; } = [];

    /// <summary>What players who fight others get for each cup. {0} is the cup's end, in Japan time.</summary>
    public Letter? CupLetter { get; init; }

    /// <summary>For what the servers write themselves.</summary>
    public Func<LanguageKind, LanguageMasterData> Texts { get; init; } = static _ => new();

    /// <summary>A bundle by its hashed file name, or null.</summary>
    public Func<string, Stream?> Bundle { get; init; } = _ => null;

    /// <summary>A notice, its pictures or its style by path ("en/information_en.json") at this time, or null.</summary>
    public Func<string, DateTimeOffset, byte[]?> Information { get; init; } = (_, _) => null;
}

/// <param name="MustConfirm">The player must confirm having read it.</param>
public sealed record Letter(long Id, bool MustConfirm, string English, string Japanese)
{
    /// <summary>It comes each day until the player declines it. Others come once.</summary>
    public bool IsDaily { get; init; }

    /// <summary>Of all days on which a player has played. A letter for a later day comes alone.</summary>
    public int FromDay { get; init; } = 1;

    /// <summary>A page on the web that says more, in each language.</summary>
    public (string English, string Japanese) Page { get; init; } = ("", "");
}
