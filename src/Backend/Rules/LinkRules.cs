using Vortan.Api;
using Vortan.Rules.Master;

namespace Vortan.Backend.Rules;

/// <summary>Players tie their account to a sign-in service, to fetch it to another device later.</summary>
internal static class LinkRules
{
    private static void Answer(RegisterSnsIdRequest request, RegisterSnsIdResponse answer, Turn turn) =>
        turn.Link(request.SnsT, request.Token.ToString(), request.TokenSecret.ToString());

    private static void Answer(RegisterHlIdRequest request, RegisterHlIdResponse answer, Turn turn) =>
        turn.Link(SnsType.Hl, request.Code.ToString(), "");

    /// <summary>Asked again after a lost answer, it is done already.</summary>
    private static void Answer(UnregisterHlIdRequest request, UnregisterHlIdResponse answer, Turn turn) =>
        turn.Game.Accounts.Links.Unbind(turn.Player.Uid, (int)SnsType.Hl);

    private static void Link(this Turn turn, SnsType service, string token, string secret)
    {
        var person = turn.Game.Accounts.SignIns.Redeem((int)service, token, secret) ?? throw new Refusal(Status.InvalidParameter);
        Refusal.Unless(turn.Game.Accounts.Links.Bind(turn.Player.Uid, (int)service, person), Status.AlreadyLinked);
        turn.Count(MissionCondition.AccountLinked);
    }
}
