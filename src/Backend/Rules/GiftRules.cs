using System.Globalization;
using Vortan.Api;
using Vortan.Core;
using Vortan.Rules.Master;
using Kind = Vortan.Rules.Master.LanguageMasterData.Kind;

namespace Vortan.Backend.Rules;

/// <summary>Why something lies in the present box: the id of its title; its description stands ten further on.</summary>
public enum GiftText
{
    Welcome = 1,
    Overflow = 2,
    CupWins = 3,
    LeftBehind = 4,
    YearOfDays = 5,
}

/// <summary>Titles with a number in them: the ids of their texts.</summary>
public enum GiftTitle
{
    Plain = 0,

    /// <summary>The number holds the cup and its wins.</summary>
    CupWins = 23,

    /// <summary>With the day.</summary>
    Missions = 24,

    /// <summary>With the name of its missions.</summary>
    Voyage = 25,
}

internal static class GiftRules
{
    private const int FromTexts = 1,
        Written = 2,
        MostTaken = 200;

    /// <summary>Clients ask for a written title by its number and keep it for ever: each title has a number of its own in each language.</summary>
    private const int FirstWritten = 1_000_000_000,
        MostNumbers = 1_000_000,
        PerCup = 1000;
    private static readonly TimeSpan kept = TimeSpan.FromDays(30);

    public static int CupNumber(int cup, int wins) => cup * PerCup + wins;

    public static void SendGift(this Turn turn, Item item, GiftText text, GiftTitle title = GiftTitle.Plain, int number = 0)
    {
        var isPlain = title == GiftTitle.Plain;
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
                isPlain ? FromTexts : Written,
                isPlain ? (int)text : FirstWritten + ((int)title * MostNumbers + number) * 2 + (turn.IsJapanese ? 1 : 0),
                FromTexts,
                (int)text + 10,
                turn.Now + (long)kept.TotalMilliseconds
            )
        );
    }

    public static int WaitingGifts(this Turn turn) => turn.Player.Gifts.Waiting.Count(gift => gift.LimitDate > turn.Now);

    private static void Answer(GetCustomMessageRequest request, GetCustomMessageResponse answer, Turn turn)
    {
        // Lower numbers are those of refusals.
        if (request.CustomMessageId < FirstWritten)
        {
            answer.Message = new(turn.Game.Closed.Tell(request.CustomMessageId, turn));
            return;
        }
        var (code, isJapanese) = Math.DivRem(request.CustomMessageId - FirstWritten, 2);
        var (title, number) = Math.DivRem(code, MostNumbers);
        var texts = turn.Game.Content.Texts(isJapanese == 1 ? LanguageKind.Japanese : LanguageKind.English);
        object[] values = (GiftTitle)title switch
        {
            GiftTitle.CupWins => [number % PerCup, NameInText(texts.Text(Kind.TOURNAMENT_NAME, number / PerCup))],
            GiftTitle.Missions =>
            [
                DateTime.UnixEpoch.AddDays(number).ToString(isJapanese == 1 ? "M月d日" : "d MMMM", CultureInfo.InvariantCulture),
            ],
            GiftTitle.Voyage => [texts.Text(Kind.MISSION_SET_NAME, number)],
            _ => [],
        };
        if (values.Length > 0)
            answer.Message = new(LanguageMasterData.Fill(texts.Text(Kind.PRB, title), values));
    }

    /// <summary>"The Lantern Cup" begins with a small letter there.</summary>
    private static string NameInText(string name) => char.ToLowerInvariant(name[0]) + name[1..];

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
