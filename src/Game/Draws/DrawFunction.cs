using Vortan.Api;
using Vortan.Net;

namespace Vortan.Game.Draws;

/// <summary>How a draw is offered, paid for and made, wherever the player asks for it.</summary>
public static class DrawFunction
{
    /// <param name="known">The fighters that were with the player before.</param>
    public sealed record Drawn(GashaInfo pack, IReadOnlyList<RewardResult> rewards, IReadOnlySet<int> known);

    /// <summary>Some draws can be made only so many times.</summary>
    public static bool IsOpen(GashaInfo pack) => pack.LimitDrawCount <= 0 || pack.CurrentDrawCount < pack.LimitDrawCount;

    public static int CountOf(GashaInfo pack) => DataBaseRoot.Original.gasha_table.Rows(static row => row.gasha_pack_id, pack.GashaPackId).Sum(static row => row.lottery_num);

    /// <summary>The words on the button.</summary>
    public static string Offer(World world, GashaInfo pack) => Words.Of(world, Texts.Com.DrawCountAndPrice, CountOf(pack), Price(world, pack));

    /// <summary>Asks first, as nothing can be given back. Who says no, or cannot pay, has drawn nothing.</summary>
    public static IEnumerator Draw(SceneRoot root, GashaInfo pack, Action<Drawn> onDrawn)
    {
        if (pack.ConsumeItemNum <= 0)
        {
            var free = root.Confirm(Words.Of(root.World, Texts.Gas.FreeDrawQuestion, CountOf(pack)), Words.Of(root.World, Kind.GASHA_SERIES_NAME, pack.GashaSeriesId));
            yield return free;
            if (!free.IsYes) yield break;
        }
        else
        {
            var price = root.Spend(Words.Of(root.World, Texts.Gas.DrawQuestion, Price(root.World, pack), CountOf(pack)), new ItemParamData((ItemCategory.Type)pack.ConsumeItemType, pack.ConsumeItemId, pack.ConsumeItemNum));
            yield return price;
            if (!price.IsYes) yield break;
        }
        var known = UserDataRoot.Instance.UserData.unit.unitInfo.Select(static unit => unit.id).ToHashSet();
        yield return ClientRequest.Instance.ExecuteGasha(new ExecuteGashaRequest(0, pack.GashaPackId, 0, TimeFunction.NowUnixTime), answer => onDrawn(new Drawn(pack, answer.GashaRewardList, known)));
    }

    private static string Price(World world, GashaInfo pack) =>
        pack.ConsumeItemNum <= 0 ? Words.Of(world, Texts.Com.Free) : $"{Numbers.Grouped(pack.ConsumeItemNum)} {UserDataRoot.Instance.ItemParameter.GetItemName((ItemCategory.Type)pack.ConsumeItemType, pack.ConsumeItemId)}";
}
