using Vortan.Api;
using Vortan.Rules;

namespace Vortan.Backend.Rules;

internal static class AccountRules
{
    /// <summary>How far the player has come with the guide.</summary>
    public static Progress HowFar(this Turn turn) => new(key => turn.Player.Values.All.GetValueOrDefault(key));

    private static void Answer(CreateUserRequest request, CreateUserResponse answer, Turn turn)
    {
        // A client whose answer got lost asks again; the player exists by then.
        if (turn.Player.Profile.CreatedAt == 0)
            FirstDay.Begin(turn, turn.Game.StartOn($"{request.PlatformUserId}"));
    }

    private static void Answer(GetVersionRequest request, GetVersionResponse answer, Turn turn)
    {
        var content = turn.Game.Content;
        (answer.MasterCdnVersion, answer.AssetVersion) = (content.MasterVersion, content.AssetVersion);
        answer.AndroidRomVersion = answer.IosRomVersion = content.ProgramVersion;
        // The first question of a start. Older versions didn't store awakenings, and fighters joined with fewer ribbons.
        foreach (var fighter in turn.Player.Fighters.All)
        {
            turn.FillUpRibbons(fighter.CharacterId);
            turn.SetRank(fighter);
        }
    }

    private static void Answer(GetUserCodeRequest request, GetUserCodeResponse answer, Turn turn)
    {
        var account = turn.Game.Accounts.Find(turn.Player.Uid)!;
        (answer.PlayerId, answer.FriendCode) = (account.PlayerCode, account.FriendCode);
    }

    private static void Answer(SetOptionsRequest request, SetOptionsResponse answer, Turn turn) =>
        turn.Player.Profile.Language = request.UserSetting.LanguageId;

    private static void Answer(GetValueRequest request, GetValueResponse answer, Turn turn)
    {
        var values = turn.Player.Values.All;
        foreach (var key in request.Keys.Select(key => key.ToString()).Distinct())
            if (values.TryGetValue(key, out var value))
                answer.EntryList.Add(new KvsEntry(key, value));
    }

    private static void Answer(SetValueRequest request, SetValueResponse answer, Turn turn)
    {
        var (values, key, value) = (turn.Player.Values.All, request.Keyname.ToString(), request.Value.ToString());
        Refusal.Unless(key != "" && (values.ContainsKey(key) || values.Count < 500), Status.InvalidParameter);
        // A first run writes its first step again after an interruption, and a player with a full collection never goes back.
        if (key == Progress.StageKey && turn.HowFar().Stage > Progress.StageOf(value))
            return;
        values[key] = value;
    }
}
