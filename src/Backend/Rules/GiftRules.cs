using Vortan.Api;

namespace Vortan.Backend.Rules;

/// <summary>Why something lies in the present box: the id of its title; its description stands ten further on.</summary>
public enum GiftText
{
    Welcome = 1,
    Overflow = 2,
    CupWins = 3,
    LeftBehind = 4,
}

internal static class GiftRules
{
    private const int FromTexts = 1,
        MostTaken = 200;
    private static readonly TimeSpan kept = TimeSpan.FromDays(30);

    public static void SendGift(this Turn turn, Item item, GiftText text)
    {
        var gifts = turn.Player.Gifts;
        // Expired gifts stay as long again, in case the clock was wrong.
        gifts.Waiting.RemoveAll(old => old.LimitDate + kept.TotalMilliseconds <= turn.Now);
        gifts.Waiting.Insert(
            0,
            new PresentBox(
                ++gifts.LastId,
                item.CategoryId,
                item.ItemId,
                item.ItemCount,
                FromTexts,
                (int)text,
                FromTexts,
                (int)text + 10,
                turn.Now + (long)kept.TotalMilliseconds
            )
        );
    }

    public static int WaitingGifts(this Turn turn) => turn.Player.Gifts.Waiting.Count(gift => gift.LimitDate > turn.Now);

    private static void Answer(GetPresentBoxRequest request, GetPresentBoxResponse answer, Turn turn) =>
        answer.PresentBoxList = turn.Player.Gifts.Waiting.FindAll(gift => gift.LimitDate > turn.Now);

    private static void Answer(GetPresentBoxHistoryRequest request, GetPresentBoxHistoryResponse answer, Turn turn) =>
        answer.PresentBoxList = [.. turn.Player.Gifts.Taken];

    private static void Answer(ReceivePresentBoxRequest request, ReceivePresentBoxResponse answer, Turn turn)
    {
        var gifts = turn.Player.Gifts;
        Refusal.Unless(request.PresentBoxIds.Distinct().Count() == request.PresentBoxIds.Count, Status.InvalidParameter);
        var before = gifts.Given;
        gifts.Given = [];
        foreach (var id in request.PresentBoxIds)
        {
            if (gifts.Waiting.Find(gift => gift.PresentBoxId == id && gift.LimitDate > turn.Now) is not { } gift)
            {
                // A repeated request gets the same answer: the first one may have been lost.
                if (before.Find(result => result.PresentBoxId == id) is { } given)
                {
                    answer.GivenItemList.Add(new PbRewardResult(given.ResultCode, id, given.Item, turn.Again(given.ItemInsList)));
                    gifts.Given.Add(given);
                }
                continue;
            }
            var item = new Item(gift.ItemType, gift.ItemId, gift.ItemNum);
            var (code, changes) = turn.Put(item);
            var result = new PbRewardResult(code, id, item, changes);
            answer.GivenItemList.Add(result);
            if (code == ThingResult.TooMany)
                continue;
            gifts.Given.Add(result);
            gifts.Waiting.Remove(gift);
            gift.LimitDate = turn.Now;
            gifts.Taken.Insert(0, gift);
        }
        if (gifts.Taken.Count > MostTaken)
            gifts.Taken.RemoveRange(MostTaken, gifts.Taken.Count - MostTaken);
        answer.NotReceiveFlag = (byte)(answer.GivenItemList.Exists(result => result.ResultCode == ThingResult.TooMany) ? 1 : 0);
        answer.Quib = turn.Player.Holdings.Coins;
    }
}
