/*
 * Drives fights through changes of fighter and looks at what the camera shows. One set of stops
 * plays a short fight for each group of three and fails if the opponent is missing from the
 * ordinary picture; the other takes a picture in each place and then has both sides change and the
 * player flick. Both wait for the round to be reached before they touch the teams.
 */
using Vortan.Battle.Btl;
using Vortan.Content.Stages;
using Vortan.Content.World;
using Vortan.Game.Battle;

namespace Vortan.Tour;

public static partial class BattleStops
{
    /// <summary>
    /// Whoever comes into a fight, small or tall, called or after a fall, has a film of his own or stands before his opponent, also on a
    /// machine that draws few frames. With --film as pictures.
    /// </summary>
    public static IEnumerable<Stop> Relieved =>
        from team in Cast.Playable.Chunk(3).Index()
        from change in new[] { "called", "both", "falls", "fells" }
        let name = $"relieved-{team.Index + 1}-{change}"
        select new Stop(name, v => SeeRelieved(v, team.Item, change, name));

    /// <summary>Light and dark clothes on both sides, in every place: whether a fight stands out from what lies behind it.</summary>
    public static IEnumerable<Stop> Grounds =>
        from place in StageDesign.All
        select new Stop(
            $"ground-{place.Id}",
            v =>
            {
                // Two in white, who must not bleach, and then two in black, who must not vanish.
                Enter(v, BattleStart.Between([9000, 8], [6, 18], seed: 5, stage: place.Id) with { ReturnTag = "ComponentSheet" });
                ReachRound(v);
                // A fighter still busy with an action would spoil the picture, so both sides must
                // be at rest first.
                Until(v, b => !b.playerTeam.activeChara.isActionInProgress && !b.enemyTeam.activeChara.isActionInProgress);
                v.Frames(40);
                Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"ground-{place.Id}-{place.Name}.png"));
                foreach (var team in Ring.Battle.Sides())
                {
                    team.status.gauges.ClearCoolTime(1);
                    team.OnClickCharaButton(1);
                }
                v.Frames(70);
                Hand(v).OnFlick(new(200, 0));
                v.Frames(60);
            }
        );

    private static void SeeRelieved(Visitor v, CastMember[] group, string change, string name)
    {
        const int Turns = 3;
        // Seconds between two changes, and seconds the opponent may stay out of the picture
        // without a break before it counts as a fault.
        const float Each = 5.5f,
            LongestAway = .25f;
        Enter(
            v,
            BattleStart.Between([.. group.Select(static one => one.Id)], [22, 4, 14], seed: 5, stage: 2) with
            {
                ReturnTag = "ComponentSheet",
            }
        );
        ReachRound(v);
        var battle = Ring.Battle;
        battle.enemyTeam.inputSource = battle.enemyTeam.aiController;
        battle.playerTeam.inputSource = battle.playerTeam.aiController;
        var faults = new List<string>();
        // The first change comes after about 1 second, the others at 6.5 and 12, which leaves 4.5
        // of the 16.5 seconds to watch the last.
        var (away, next, frame) = (0f, 1f, 0);
        for (var time = 0f; time < Each * Turns && battle.currentFlowRole < FlowRole.Result; time += SlowFrame, frame++)
        {
            if (time >= next)
            {
                next += Each;
                foreach (var team in battle.Sides())
                {
                    var isOwn = team == battle.playerTeam;
                    // One point of health lets the next hit bring the fall: the player's fighter
                    // for "falls", the opponent for "fells". Everybody else gets far too much to
                    // fall by chance.
                    team.status.activeCharaVarStatusRef.health = change == (isOwn ? "falls" : "fells") ? 1 : 99_999_999;
                    // "both" changes both sides and "called" only the player's; the other two wait
                    // for the fall itself.
                    if (change != "both" && (change != "called" || !isOwn))
                        continue;
                    team.status.gauges.ClearCoolTime(1);
                    team.OnClickCharaButton(1);
                }
            }

            v.Host.World.Step(SlowFrame);
            // As next has already moved on, next - Each is the time of the last change, and 2.5
            // seconds from there are filmed.
            if (Guide.IsFilm && time > next - Each && time < next - Each + 2.5f)
                Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{name}-{frame:000}.png"));
            var isUsual = !Ring.Camera.isMotionCameraEnabled && battle.currentFlowRole == FlowRole.Round;
            var isMissing = isUsual && Ring.Enemy is { Body.Active: false, Chara.visible: true };
            // A film or a single good frame sets the count back to 0, while having no opponent at
            // all counts as away.
            away = isUsual && (Ring.Enemy is not { Body.Active: true } enemy || IsLost(enemy)) ? away + SlowFrame : 0;
            if (!isMissing && away <= LongestAway)
                continue;
            // Faults are gathered so that one run reports them all.
            faults.Add($"frame {frame}, {(isMissing ? "left out" : "away")}: {Moment()}");
            Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{name}-{frame:000}-alone.png"));
        }
        if (faults.Count > 0)
            throw new InvalidOperationException($"the opponent is not in the picture: {string.Join("; ", faults)}");
    }
}
