using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Data.Characters;
using Vortan.Game.Items;
using Vortan.Rules.Draws;

namespace Vortan.Game.Draws;

/// <summary>Offers, costs and execution of draws, shared by all screens.</summary>
public static class GachaFunction
{
    public enum GachaOpenTriggerType
    {
        CharacterShardCount,
        ItemCount,
        ClearedStory,
    }

    public const int TutorialSeries = 0,
        NoProduction = -1;

    /// <summary>Refusals that lead back to the list of draws instead of the title.</summary>
    private static readonly int[] refusals = [.. Enumerable.Range(18001, 10), 18098, 18099];

    /// <summary>Loads all pages of the current draws. The callback runs only when none failed.</summary>
    public static IEnumerator GetGashaInfo(Action<List<GashaInfo>> onSucceeded, Func<GetGashaInfoResponse, bool>? onFailure = null)
    {
        var (all, isWhole) = (new List<GashaInfo>(), false);
        yield return Server.GetGashaInfo(
            answer =>
            {
                all.AddRange(answer.GashaInfoList);
                isWhole = answer.Page >= answer.LastPage;
            },
            onFailure
        );
        if (isWhole)
            onSucceeded(all);
    }

    public static bool IsInSessionSeries(gasha_series.Data series) => DrawTerms.PeriodOf(series).Contains(TimeFunction.NowUnixTime);

    public static bool IsPlentyGasha(int series) => DrawTerms.AwakenedBy(Master, series).Count > 0;

    /// <summary>The fighter whose gold ribbons the draw brings.</summary>
    public static int GetPlentyGacha(int series) =>
        DrawTerms.AwakenedBy(Master, series) is [var first, ..] ? first.character_id : DrawTerms.Nobody;

    public static bool CanView(int series) =>
        DrawTerms.CanAwaken(
            Master,
            series,
            static fighter =>
                Player.unit.GetUnit(fighter) is not { } unit
                    ? null
                    : (CharacterParameterGenerator.GetRank(unit), CharacterParameterGenerator.GetPlentyRank(unit))
        );

    /// <summary>The draw currently brings more ribbons.</summary>
    public static bool HasGust(GashaInfo pack) => pack.FeverMode == 1 && pack.FeverDurationTo > TimeFunction.NowUnixTime;

    public static int CountOf(GashaInfo pack) => DrawTerms.CountOf(Master, pack.GashaPackId);

    public static string NameOf(World world, GashaInfo pack)
    {
        var table = Master.gasha_table.Rows(static row => row.gasha_pack_id, pack.GashaPackId);
        return table is [{ gasha_table_name_id: not -1 and var name }]
            ? Words.Of(world, Kind.GASHA_BALLOON, name)
            : Words.Of(world, Kind.GASHA_SERIES_NAME, Master.gasha_series.GetData(pack.GashaSeriesId)?.gasha_series_name_id ?? -1);
    }

    /// <summary>Names of the featured fighters. Where a pack has several tables, the last one holds its promise.</summary>
    public static string FeaturedNames(World world, int pack) =>
        string.Join(
            " / ",
            Master
                .gasha_table.Rows(static row => row.gasha_pack_id, pack)
                .TakeLast(1)
                .SelectMany(static table => Master.gasha_table_item.Rows(table.gasha_table_id))
                .Where(static item => item.featured_flag != 0)
                .Select(static item => item.item_id)
                .Distinct()
                .Select(fighter => Words.OfFighter(world, fighter))
        );

    public static ItemParamData PriceOf(GashaInfo pack) =>
        new((ItemCategory.Type)pack.ConsumeItemType, pack.ConsumeItemId, pack.ConsumeItemNum);

    /// <summary>Asks for confirmation, pays, draws, and shows what came.</summary>
    public static IEnumerator Draw(SceneRoot root, GashaInfo pack)
    {
        var (world, price, items, count) = (root.World, PriceOf(pack), Things, CountOf(pack));
        var (name, item) = (NameOf(world, pack), items.GetItemName(price.ItemType, price.ItemId));
        var detail = Words.Of(world, Kind.GASHA_PACK_DETAIL, pack.GashaPackNameId);
        if (price.Count < 1)
        {
            var question = root.ConfirmStart($"{detail}\n\n{Words.Of(world, Texts.Gas.ConfirmFreeDraw, count)}", name);
            yield return question;
            if (!question.IsYes)
                yield break;
        }
        else if (price.ItemType != ItemCategory.Type.STONE && items.GetItemNum(price.ItemType, price.ItemId) < price.Count)
        {
            yield return root.Ask<CommonErrorDialog>(dialog => dialog.SetupNotice(Words.Of(world, Texts.Gas.NotEnough, item)));
            yield break;
        }
        else
        {
            var paying = root.Spend($"{name}\n{detail}\n\n{Words.Of(world, Texts.Gas.ConfirmDraw, item, count)}", price);
            yield return paying;
            if (!paying.IsYes)
                yield break;
        }
        var (result, refusal) = (default(DrawResult), 0);
        // Leaving the page now would lose the result.
        using (root.General.UIRay.ActiveScope())
        {
            // Cover the page now, or it would be seen again for a moment before the draw.
            root.General.UIFade.PlayFadeIn();
            yield return Server.Request(
                new ExecuteGashaRequest(0, pack.GashaPackId, (byte)(HasGust(pack) ? 1 : 0), TimeFunction.NowUnixTime),
                answer => result = DrawResult.Of(pack, answer.GashaRewardList, items.GetItemInsResult(ItemParameter.TAG_GASHA_REWARD)),
                IsForDialog
            );
            if (result != null && Player.Tutorial.isEndFirstTutorial)
                yield return GetGashaInfo(
                    infos =>
                        result = result with
                        {
                            Next = GachaSeries.Of(infos, isTutorial: false).Find(series => series.Id == pack.GashaSeriesId),
                        },
                    IsForDialog
                );
            if (refusal == 0 && result != null)
            {
                Present(root, result);
                yield break;
            }
            // The way to the title uncovers the screen itself.
            if (!root.isChange)
                root.General.UIFade.PlayFadeOut();
            if (refusal == 0)
                yield break;
        }
        yield return root.Ask<CommonErrorDialog>(dialog => dialog.SetupNotice(Words.Of(world, Kind.ERR, refusal)));
        // Loads the draws again.
        root.Open<GachaTop>();

        // The usual error dialog tells all other refusals.
        bool IsForDialog(Response answer)
        {
            if (!refusals.Contains(answer.ResultStatus))
                return true;
            refusal = answer.ResultStatus;
            return false;
        }
    }

    /// <summary>Shows what came, with the production that belongs to the draw.</summary>
    public static void Present(SceneRoot root, DrawResult drawn)
    {
        if (Master.gasha_series.GetData(drawn.Pack.GashaSeriesId) is { gasha_demo_type: not NoProduction })
            root.Open<GachaProduction>(screen => screen.Setting(drawn));
        else
            root.Open<GachaResult>(screen => screen.Setting(drawn));
    }
}
