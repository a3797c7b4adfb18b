using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;

namespace Vortan.Game.Battle;

/// <summary>The best that the player has done in a fight himself, and what it brought. Whatever AUTO does for him is not counted.</summary>
public sealed class OwnHand
{
    /// <summary>The best one last. A blow is told with its damage, everything else by how often it was done.</summary>
    private static readonly (Counter What, TextId Words, bool IsBlow)[] deeds =
    [
        (Counter.DodgeSucceeded, Texts.Btl.HandDodges, false),
        (Counter.DokabakiWin, Texts.Btl.HandClashes, true),
        (Counter.UltimateArtsAttack, Texts.Btl.HandGoldCards, true),
        (Counter.RisingRushFinish, Texts.Btl.HandFinishers, true),
        (Counter.RisingRushFinishDefense, Texts.Btl.HandParries, false),
    ];

    private static readonly Counter[] cards =
    [
        Counter.StrikeArtsStart,
        Counter.ShotArtsStart,
        Counter.SpecialArtsStart,
        Counter.ExtraArtsStart,
        Counter.UltimateArtsStart,
    ];

    /// <summary>Seconds: whoever needs more for a card on average has hardly fought.</summary>
    private const int LongestForCard = 7;

    /// <summary>Of a hundred cards. Anybody overlooks a shield now and then.</summary>
    private const int MostAnswered = 25;

    private readonly TeamManager team;
    private readonly int[] own = new int[deeds.Length],
        all;
    private readonly Tally played,
        evaded;
    private int damage,
        phases,
        stopped;

    /// <summary>A number that grows during the fight, and the player's part in it.</summary>
    private sealed class Tally(Func<int> total)
    {
        private int seen = total();

        public int Own { get; private set; }

        public void Count(bool isPlaying)
        {
            var now = total();
            if (isPlaying)
                Own += now - seen;
            seen = now;
        }
    }

    /// <summary>What a fight that is taken up again has seen before is nobody's any more: who did it isn't written down.</summary>
    public OwnHand(TeamManager team)
    {
        this.team = team;
        (all, damage) = ([.. deeds.Select(deed => team.statsMgr.GetCount(deed.What))], Done);
        played = new(() => cards.Sum(card => team.statsMgr.GetCount(card)));
        evaded = new(() => team.OpponentTeam.statsMgr.GetCount(Counter.DodgeSucceeded));
        team.battle.sequenceManager.onBeginPhase += _ =>
        {
            phases += IsPlaying ? 1 : 0;
            Count();
        };
        team.onInterrupted += () => stopped += IsPlaying && Threat.HasMetGuard(team) ? 1 : 0;
    }

    private bool IsPlaying => team.inputSource == null;

    /// <summary>What the fight has shown, also where the last blow was far more than its target had left.</summary>
    private int Done => team.OpponentTeam.statsMgr.GetCount(Counter.ReceivedHitDamage);

    /// <summary>What would have helped most in this fight. Nothing for whoever has only watched, or done all of it.</summary>
    public Lesson? Learn(World world)
    {
        Count();
        // No more than the page says that the fight has lasted.
        var seconds = Math.Min(phases / Constants.PhaseCountPerSecond, team.battle.elapsedBattleTime);
        var answered = stopped + evaded.Own;
        if (seconds < LongestForCard)
            return null;
        if (played.Own * LongestForCard < seconds)
            return new(
                "fast",
                Words.Of(world, Texts.Btl.LearnCards),
                Words.Of(world, Texts.Btl.LearnCardsWhy, played.Own, seconds),
                IsGrave: true
            );
        if (answered * 100 > played.Own * MostAnswered && Threat.ShowsGuard(team.OpponentTeam))
            return new("shield", Words.Of(world, Texts.Btl.LearnGuard), Words.Of(world, Texts.Btl.LearnGuardWhy, answered), IsGrave: true);
        if (team.statsMgr.GetCount(Counter.DodgeSucceeded) == 0)
            return new("swap", Words.Of(world, Texts.Btl.LearnDodge), Words.Of(world, Texts.Btl.LearnDodgeWhy));
        if (team.statsMgr.GetCount(Counter.RisingRushStart) == 0)
            return new("burst", Words.Of(world, Texts.Btl.LearnFinisher), Words.Of(world, Texts.Btl.LearnFinisherWhy));
        return null;
    }

    /// <param name="Sign">The name of an icon.</param>
    /// <param name="Why">What has happened in this fight.</param>
    /// <param name="IsGrave">No strength makes up for it.</param>
    public sealed record Lesson(string Sign, string Title, string Why, bool IsGrave = false);

    /// <summary>Nothing where there is nothing to tell.</summary>
    public string Tell(World world)
    {
        Count();
        var best = Array.FindLastIndex(own, static worth => worth > 0);
        if (best < 0)
            return "";
        var (what, words, isBlow) = deeds[best];
        // It consists of many blows. Its own page has told what they came to.
        var worth = what == Counter.RisingRushFinish ? team.statsMgr.risingRushSentDamageMax : own[best];
        return Words.Of(world, words, isBlow ? $"{worth:N0}" : worth);
    }

    private void Count()
    {
        var done = Done;
        for (var i = 0; i < deeds.Length; i++)
        {
            var now = team.statsMgr.GetCount(deeds[i].What);
            if (IsPlaying && now > all[i])
                own[i] += deeds[i] is { IsBlow: true, What: not Counter.RisingRushFinish } ? done - damage : now - all[i];
            all[i] = now;
        }
        damage = done;
        played.Count(IsPlaying);
        evaded.Count(IsPlaying);
    }
}
