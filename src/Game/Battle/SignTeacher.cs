using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Teams;
using Vortan.Data.Save;

namespace Vortan.Game.Battle;

/// <summary>
/// Tells what a sign means while the player sees it: two in each fight, most of them once, and none that he has understood by himself.
/// Remembers which he has met, for the page that explains them.
/// </summary>
public sealed class SignTeacher : Component
{
    /// <summary>Seconds in which he looks at whom he meets, and at his cards.</summary>
    private const float Settles = 2;

    /// <summary>Seconds in which he tries what he has read.</summary>
    private const float Tries = 12;
    private const int MostTold = 2;

    private readonly BattleScene scene;
    private readonly HashSet<FightSign> told = [];
    private float waits = Settles;
    private bool hasClashed,
        isWarned;

    private SignTeacher(BattleScene scene) => this.scene = scene;

    /// <summary>For <see cref="BattleOrder.OnBegin"/>.</summary>
    public static void Join(BattleScene scene) => scene.content.Add(new SignTeacher(scene));

    private static LocalSaveData.ToldTips Told => UserDataRoot.Instance.localSaveData.toldTips;

    /// <summary>Those that he has met, for whoever has forgotten what they mean.</summary>
    public static IEnumerable<FightSign> Met => FightSign.All.Where(static sign => Told.IsTold(sign.Name.Id));

    protected override void OnUpdate()
    {
        if (scene.Ring is not { Session: not null } ring || ring.Battle is not { currentFlowRole: FlowRole.Round, playerTeam: var player })
            return;
        // A clash explains itself, and is enough for one fight.
        hasClashed |= ring.Battle.dokabakiManager.isActive;
        // Nobody learns from watching, nor reads two things at a time.
        if (player.inputSource != null || !scene.Hud.IsHandShown || ring.Camera.HasGoals)
            return;
        foreach (var sign in FightSign.All)
            if (!Told.IsTold(sign.Name.Id) && sign.IsSeen(player))
                Told.Add(sign.Name.Id);
        NoteDone(player);
        Warn(player);
        waits -= World.Clock.Delta;
        if (hasClashed || waits > 0 || told.Count == MostTold)
            return;
        var next = FightSign.All.FirstOrDefault(sign =>
            IsOpen(sign) && !told.Contains(sign) && (sign.IsAhead(player) || sign.IsSeen(player))
        );
        if (next?.IsSeen(player) != true)
            return;
        told.Add(next);
        waits = Tries;
        Told.Count(next.Words.Id, next.Tellings);
        var (words, look) = next.ToldTo(player);
        scene.Hud.Happenings.Teach(Words.Of(World, words), look, () => !next.IsOfUse(player));
    }

    /// <summary>Opponents let him read and think, but not for ever.</summary>
    private void Warn(TeamManager player)
    {
        if (Threat.LosesPatience(player) == isWarned)
            return;
        isWarned = !isWarned;
        if (isWarned && scene.Ring!.ViewOf(player.OpponentTeam) is { } opponent)
            scene.Hud.Happenings.Answer(player.OpponentTeam, Words.Of(World, Texts.Btl.LosesPatience, opponent.Cast.Name), isGood: true);
    }

    private static bool IsOpen(FightSign sign) => !Told.IsToldOften(sign.Words.Id, sign.Tellings);

    /// <summary>What he has done in this fight he knows, and is not told any more.</summary>
    public static void NoteDone(TeamManager player)
    {
        foreach (var sign in FightSign.All)
            if (IsOpen(sign) && sign.Ways.Any(way => player.statsMgr.GetCount(way) > 0))
                Told.Finish(sign.Words.Id, sign.Tellings);
    }
}
