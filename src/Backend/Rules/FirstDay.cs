using Vortan.Backend.Players;

namespace Vortan.Backend.Rules;

/// <summary>What players own when they begin.</summary>
static class FirstDay
{
    public static void Begin(Turn turn, StartProfile start)
    {
        var profile = turn.Player.Profile;
        profile.CreatedAt = turn.Now;
        if (start == StartProfile.Ready)
        {
            var values = turn.Player.Values.All;
            (values["tutorial_first"], values["capy_status"]) = ("18", "0");
            values["tutorial_end_flag"] = values["introduction_end_flag"] = new string('1', 100);
        }
    }
}
