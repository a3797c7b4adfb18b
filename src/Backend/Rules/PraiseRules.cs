/*
 * Carries a phrase and a praise from one player to the opponent of a finished battle.
 * SendBattleMessage checks them, notes them on the sender's battle and passes them to Hear, which
 * puts them in the opponent's Versus data. GetBattleMessage reads them there later.
 * MessagesShownAt links the last two: 0 means that the waiting messages were not shown yet.
 */
using Vortan.Api;
using Vortan.Backend.Players;

namespace Vortan.Backend.Rules;

/// <summary>A few words and a praise for the opponent after a battle.</summary>
internal static class PraiseRules
{
    private const int None = -1,
        MostMessages = 50,
        ForEverybody = 0,
        HasToBeWon = 1;
    private const long ShownAgain = 60_000;

    private static void Answer(SendBattleMessageRequest request, SendBattleMessageResponse answer, Turn turn)
    {
        var fought = turn.FindBattle(request.UserOnlineBattleId);
        // One message is allowed for each battle.
        Refusal.Unless(!fought.IsMessageSent, Status.AlreadyExists);
        Refusal.Unless(turn.MaySay(request.MessageId), Status.InvalidParameter);
        Refusal.Unless(
            request.PraiseCategoryId == None || turn.Master.message_category.GetData(request.PraiseCategoryId) != null,
            Status.InvalidParameter
        );
        (fought.IsMessageSent, fought.SentMessage, fought.SentPraise) = (true, request.MessageId, request.PraiseCategoryId);
        // Residents have negative ids and no inbox, so the message is only noted on the sender's
        // side.
        if (fought.Battle.Enemy < 0)
            return;
        var opponent = turn.Game.Find(fought.Battle.Enemy);
        // The opponent has an own record of the battle, found by the shared id. If there is none,
        // Hear still delivers the message.
        opponent.Hear(
            new BattleMessage(turn.Player.Profile.Name, request.MessageId, request.PraiseCategoryId),
            opponent.Versus.Battles.Find(other => other.Battle.SharedId == fought.Battle.SharedId)
        );
    }

    /// <summary>Phrases open to all, and those the player has won.</summary>
    public static bool MaySay(this Turn turn, int words) =>
        turn.Master.message_content.GetData(words)?.message_type switch
        {
            ForEverybody => true,
            HasToBeWon => turn.Held(Category.PVP_MESSAGE, words) > 0,
            _ => false,
        };

    /// <summary>Read once, and a little longer in case the answer gets lost.</summary>
    private static void Answer(GetBattleMessageRequest request, GetBattleMessageResponse answer, Turn turn)
    {
        var versus = turn.Player.Versus;
        // Messages first shown at 100,000 are repeated up to 160,000 and cleared by a request
        // after that.
        if (versus.MessagesShownAt != 0 && turn.Now - versus.MessagesShownAt > ShownAgain)
        {
            versus.Messages.Clear();
            versus.MessagesShownAt = 0;
        }
        answer.BattleMessageList = [.. versus.Messages];
        // The time is set at the first showing only; otherwise each repeated request would keep
        // the messages longer.
        if (versus.Messages.Count > 0 && versus.MessagesShownAt == 0)
            versus.MessagesShownAt = turn.Now;
    }

    public static void Hear(this Player player, BattleMessage words, FoughtVersus? fought)
    {
        var versus = player.Versus;
        // What was shown already has been read by now.
        if (versus.MessagesShownAt != 0)
        {
            versus.Messages.Clear();
            versus.MessagesShownAt = 0;
        }
        // When 50 messages are waiting, a further one is dropped, but its praise is still counted
        // and noted on the battle.
        if (versus.Messages.Count < MostMessages)
            versus.Messages.Add(words);
        if (words.PraiseCategoryId != None)
            versus.Praise[words.PraiseCategoryId] = versus.Praise.GetValueOrDefault(words.PraiseCategoryId) + 1;
        if (fought != null)
            (fought.Message, fought.Praise) = (words.MessageId, words.PraiseCategoryId);
    }
}
