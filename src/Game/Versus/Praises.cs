/*
 * Fetches and shows the praise that waits for the player, and sends praise for a past battle. In
 * both coroutines a request hands its answer to a callback that fills a local variable. Without an
 * answer the variable keeps its first value, and the coroutine ends without a notice.
 */
using Vortan.Api;
using Vortan.Net;

namespace Vortan.Game.Versus;

/// <summary>Kind words between those who have fought each other.</summary>
internal static class Praises
{
    private const int NoPraise = -1;

    /// <summary>Words that wait for the player, one after the other.</summary>
    public static IEnumerator Tell(SceneBase screen)
    {
        List<BattleMessage> messages = [];
        yield return ClientRequest.Instance.GetBattleMessage(new GetBattleMessageRequest(0, 1), answer => messages = answer.BattleMessageList, static _ => false);
        foreach (var message in messages)
            yield return SceneRoot.Instance.Notice(TextOf(screen.World, message.MessageId), Words.Of(screen.World, Texts.Onl.PraiseFrom, message.EnemyPlayerName));
    }

    /// <summary>Lets the player choose among the words that he has.</summary>
    public static IEnumerator Send(SceneBase screen, Vortan.Api.OnlineBattleHistory battle)
    {
        var root = SceneRoot.Instance;
        List<int> owned = [];
        yield return ClientRequest.Instance.GetUserBattleMessage(answer => owned = answer.MessageId);
        // Covers a player without messages as well as a request without an answer.
        if (owned.Count == 0) yield break;
        var pick = root.Choose(Words.Of(screen.World, Texts.Onl.ChooseWords), [.. owned.Select(id => TextOf(screen.World, id))]);
        yield return pick;
        // No index means that nothing was picked. Otherwise it is a place in owned, because the
        // choices were built in that order.
        if (pick.Index is not { } index) yield break;
        var isSent = false;
        yield return ClientRequest.Instance.SendBattleMessage(new SendBattleMessageRequest(0, battle.UserOnlineBattleId, owned[index], NoPraise, TimeFunction.NowUnixTime), _ => isSent = true);
        // The battle is marked as praised only after the server has answered, so a failed sending
        // leaves it unmarked.
        if (!isSent) yield break;
        battle.BattleMessageSendFlg = 1;
        yield return root.Notice(Words.Of(screen.World, Texts.Onl.Praised));
    }

    private static string TextOf(World world, int id) => Words.Of(world, Kind.MESSAGE_CONTENT, DataBaseRoot.Original.message_content.GetData(id)?.message_content_name_id ?? id);
}
