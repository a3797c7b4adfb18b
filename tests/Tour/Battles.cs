using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Content.World;
using Vortan.Game.Battle;
using Vortan.Game.Shell;

namespace Vortan.Tour;

/// <summary>Plays battles to a wanted end, or shows one art of a fighter.</summary>
internal static class Battles
{
    private static BattleScene? Scene => SceneRoot.Instance.activeScene as BattleScene;
    private static BattleManager Battle => Scene!.Ring!.Battle;

    /// <summary>What follows the first round of a battle that has been opened.</summary>
    public static Action<Visitor> End(string how) =>
        how switch
        {
            "won" => static v => Win(v, Battle.playerTeam),
            "lost" => static v => Win(v, Battle.enemyTeam),
            "drawn" => Draw,
            "left" => GiveUp,
            "auto" => static _ => LetComputerPlay(Battle.playerTeam, Battle.enemyTeam),
            _ => throw new FormatException("--fight takes won, lost, drawn, left or auto."),
        };

    /// <summary>Past the introduction, to the first round.</summary>
    public static void Begin(Visitor v)
    {
        using var _ = v.Host.World.Enter();
        v.Until(static () => Scene is { isSceneEnable: true, Ring.Session: not null }, "the battle");
        v.Until(
            () =>
            {
                v.Tap(.5f, .5f);
                return Battle.currentFlowRole == FlowRole.Round;
            },
            "the first round"
        );
        v.Frames(60);
    }

    private static void LetComputerPlay(params TeamManager[] teams)
    {
        foreach (var team in teams)
            team.inputSource = team.aiController;
    }

    /// <summary>The ring after a fighter has pressed the ability button.</summary>
    public static Stop Button(string fighter) =>
        new(
            $"{fighter}-button",
            v =>
            {
                using var _ = v.Host.World.Enter();
                var own = Meet(v, Cast.Get(fighter));
                own.status.gauges.ProgressMainAbilityGauge(0, float.MaxValue);
                own.OnClickMainAbilityButton();
                v.Until(() => !own.status.gauges.isActiveCharaMainAbilityReserved, "the ability");
            }
        );

    /// <summary>The others stand there with a last breath and do nothing.</summary>
    private static void Win(Visitor v, TeamManager winner)
    {
        using var _ = v.Host.World.Enter();
        LetComputerPlay(winner);
        winner.OpponentTeam.inputSource = null;
        foreach (var loser in winner.OpponentTeam.status.varCharaStatus)
            loser.health = 1;
        v.Until(static () => Scene == null, "the result");
    }

    /// <summary>Nobody does anything until the time is up, so both have done the same damage.</summary>
    private static void Draw(Visitor v)
    {
        using var _ = v.Host.World.Enter();
        var battle = Battle;
        (battle.playerTeam.inputSource, battle.enemyTeam.inputSource) = (null, null);
        battle.battleSetting.spec.timeLimit = battle.elapsedBattleTime + 1;
        v.Until(
            () =>
            {
                // What was on its way already doesn't count.
                foreach (var team in new[] { battle.playerTeam, battle.enemyTeam })
                    if (battle.currentFlowRole == FlowRole.Round)
                        team.statsMgr.ClearLog();
                return battle.currentFlowRole == FlowRole.Result;
            },
            "the end"
        );
        v.Frames(150);
    }

    private static void GiveUp(Visitor v)
    {
        v.Tap(.5f, .103f);
        v.Reach("StoryBattlePauseDialog");
        v.Press("Give up");
        v.Reach("CommonDialog");
        v.Press("Yes");
        using var _ = v.Host.World.Enter();
        v.Until(static () => Scene == null, "the way out");
        v.Settle();
    }

    /// <summary>
    /// The special and the ultimate art of a fighter, or the named one, from the moment in which they begin. "Wren/Special/last" ends the
    /// fight.
    /// </summary>
    public static IEnumerable<Stop> Arts(string fighter)
    {
        if (fighter.Split('/') is [var name, var art, .. var last])
            return [new($"{name}-{art}", v => Play(v, Cast.Get(name), Enum.Parse<ArtsType>(art), last.Length > 0))];
        var member = Cast.Get(fighter);
        return
        [
            new($"{fighter}-special", v => Play(v, member, ArtsType.Special)),
            new($"{fighter}-ultimate", v => Play(v, member, ArtsType._Ultimate)),
        ];
    }

    /// <summary>The Finisher of a team, led by the first one. The computer chooses its card.</summary>
    public static Stop Finisher(string[] team) =>
        new(
            $"{team[0]}-finisher",
            v =>
            {
                using var _ = v.Host.World.Enter();
                var own = Meet(v, [.. team.Select(Cast.Get)]);
                own.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
                own.OnStartRisingRush();
                v.Until(() => own.activeChara.GetActionName() == "RisingRush", "the Finisher");
                LetComputerPlay(own);
            }
        );

    /// <summary>How a boss comes in before the fight.</summary>
    /// <param name="boss">With an entrance of <see cref="BossEntrances"/> after a slash, or with the usual one.</param>
    public static Stop Boss(string boss) =>
        new(
            boss.Replace('/', '-'),
            v =>
            {
                v.Open("Home");
                using var _ = v.Host.World.Enter();
                var start = BattleStart.Between([Cast.Get("Wren").Id, Cast.Get("Okka").Id], [Cast.Get(boss.Split('/')[0]).Id], 5, stage: 3);
                start.Setting.hasIntroAction = true;
                start.Setting.SetBossIntro(1, boss.Contains('/') ? boss.Split('/')[1] : "", "");
                BattleStart.Run(start with { Next = BackSceneInfo.Home });
                v.Until(
                    static () =>
                        Scene is { isSceneEnable: true, Ring.Session: not null }
                        && Battle.enemyTeam.activeChara.GetActionName() == "BossIntroAction",
                    "the boss"
                );
            }
        );

    private static void Play(Visitor v, CastMember member, ArtsType art, bool isLast = false)
    {
        using var _ = v.Host.World.Enter();
        var own = Meet(v, member);
        own.status.varTeamStatus.artsCardDeckTypeOverridden[0] = art;
        own.status.gauges.AddEnergy(100);
        own.arts.ReserveArtsType(art);
        if (isLast)
            own.OpponentTeam.status.activeCharaVarStatusRef.health = 1;
        v.Until(
            () => art is ArtsType.Strike or ArtsType.Shot or ArtsType.Extra ? own.activeChara.isActionInProgress : Scene!.Ring!.IsShow,
            "the art"
        );
    }

    /// <summary>A team before an opponent who does nothing.</summary>
    private static TeamManager Meet(Visitor v, params CastMember[] members)
    {
        v.Open("Home");
        var other = Cast.Get(members[0].Name == "Kesh" ? "Sela" : "Kesh");
        BattleStart.Run(
            BattleStart.Between(
                [.. members.Select(static member => member.Id)],
                [other.Id],
                seed: 5,
                stage: int.Parse(Environment.GetEnvironmentVariable("STAGE") ?? "3")
            ) with
            {
                Next = BackSceneInfo.Home,
            }
        );
        Begin(v);
        var own = Battle.playerTeam;
        own.OpponentTeam.inputSource = null;
        v.Until(() => !own.activeChara.isActionInProgress && !own.OpponentTeam.activeChara.isActionInProgress, "a quiet moment");
        return own;
    }
}
