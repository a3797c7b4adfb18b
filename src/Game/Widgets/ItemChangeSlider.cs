namespace Vortan.Game.Widgets;

/// <summary>Chooses how often something is exchanged, and shows what the player will have and what it costs.</summary>
public sealed class ItemChangeSlider : Component
{
    public const int PictureSize = 52,
        Margin = 36;

    /// <summary>What is won by one exchange. A tradable count of 0 or less is no limit. Shards name their fighter.</summary>
    public readonly record struct ChangingItemData(
        long Owned,
        long Limit,
        int changingCount = 1,
        int tradableCount = -1,
        int tradedCount = 0,
        int shardsOf = 0,
        int? mostAtOnce = null,
        PictureKey? Picture = null
    );

    /// <summary>What one exchange costs.</summary>
    public readonly record struct UsingItemData(long Owned, int needCount, PictureKey? Picture = null);

    private ChangingItemData changingItem;
    private UsingItemData usingItem;

    public required SceneObject sliderViewObject { get; init; }
    public required Slider slider { get; init; }
    public required ButtonExpansion sliderLeftButton { get; init; }
    public required ButtonExpansion sliderRightButton { get; init; }
    public required Text tradeSelectCountText { get; init; }

    /// <summary>Stand at the ends of the slider.</summary>
    public required Text tradeMinCountText { get; init; }
    public required Text tradeMaxCountText { get; init; }
    public required Text changingItemNumText { get; init; }
    public required Text usingItemNumText { get; init; }

    /// <summary>Before the numbers, where the question names no single thing.</summary>
    public required ArtView changingItemImage { get; init; }
    public required ArtView usingItemImage { get; init; }

    /// <summary>Says that the player can't hold that many, or what the shards do for their fighter.</summary>
    public required Text shardNotificationText { get; init; }
    public event Action<int>? Changed;

    public int TradeSelectCount => (int)slider.Value;

    /// <summary>How often the player can exchange: the last time may exceed the limit of what they can hold.</summary>
    public static int MostOf(in ChangingItemData gain, in UsingItemData cost)
    {
        var most = Math.Min(999_999_999, Math.Max(0, (gain.Limit - gain.Owned + gain.changingCount - 1) / Math.Max(1, gain.changingCount)));
        if (cost.needCount > 0)
            most = Math.Min(most, cost.Owned / cost.needCount);
        if (gain.tradableCount > 0)
            most = Math.Min(most, gain.tradableCount - gain.tradedCount);
        return (int)Math.Clamp(most, 0, gain.mostAtOnce ?? int.MaxValue);
    }

    public void Setup(in ChangingItemData gain, in UsingItemData cost)
    {
        (changingItem, usingItem) = (gain, cost);
        var most = Math.Max(1, MostOf(gain, cost));
        // With a single choice there is nothing to slide.
        sliderViewObject.Active = most > 1;
        (slider.Min, slider.Max) = (1, most);
        (tradeMinCountText.Content, tradeMaxCountText.Content) = (Number(1), Number(most));
        slider.Value = 1;
        foreach (var (view, picture) in new[] { (changingItemImage, gain.Picture), (usingItemImage, cost.Picture) })
        {
            view.Owner.Active = picture != null;
            if (picture is { } key)
                view.Show(key);
        }
        Show();
    }

    protected override void OnCreate() => slider.Changed += _ => Show();

    private void Show()
    {
        var count = TradeSelectCount;
        var (total, cost) = (changingItem.Owned + (long)changingItem.changingCount * count, (long)usingItem.needCount * count);
        sliderLeftButton.Enable(count > slider.Min);
        sliderRightButton.Enable(count < slider.Max);
        tradeSelectCountText.Content = Number(count);
        var (notice, most) = Ribbons(total);
        Write(changingItemNumText, changingItemImage, changingItem.Owned, most ?? total, total > changingItem.Limit);
        Write(usingItemNumText, usingItemImage, usingItem.Owned, usingItem.Owned - cost, cost > usingItem.Owned);
        var gain = notice is { } id ? Style.Colored(Words.Of(World, id), Tint.LimeText) : "";
        shardNotificationText.Content = total > changingItem.Limit ? $"{Words.Of(World, Texts.Exc.NoRoom)} {gain}".Trim() : gain;
        Changed?.Invoke(count);
    }

    /// <summary>The first ribbons give the fighter, more of them raise the rank. With the highest rank, no more than it needs are shown.</summary>
    private (TextId? Notice, int? Most) Ribbons(long total)
    {
        if (changingItem.shardsOf == 0 || !UserDataRoot.IsExist)
            return default;
        var table = UserDataRoot.Instance.characterParameter;
        if (table.GetMinShardMasterData(changingItem.shardsOf) is not { } first || total < first.shard_num)
            return default;
        var (before, after) = (RankAt(changingItem.Owned), RankAt(total));
        return (
            before?.chara_rank < after?.chara_rank ? Texts.Com.GetsStar
            : changingItem.Owned < first.shard_num ? Texts.Com.GetsFighter
            : null,
            after?.chara_rank == RankAt(int.MaxValue)?.chara_rank ? after?.shard_num : null
        );

        shard_master.Data? RankAt(long shards) =>
            table.GetShardMasterData(changingItem.shardsOf, (int)Math.Min(shards, int.MaxValue), isNext: false);
    }

    private static void Write(Text text, ArtView thing, long before, long after, bool isTooMuch)
    {
        text.Content = $"{Number(before)} → {Number(after)}";
        text.Color = Style.Color(isTooMuch ? Tint.CoralDeep : Tint.Text);
        UiKit.At(thing, 1, .5f, -Margin - text.PreferredSize.X - 10 - PictureSize / 2f);
    }

    private static string Number(long value) => Numbers.Grouped(value);
}
