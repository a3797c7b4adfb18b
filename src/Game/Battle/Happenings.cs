using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle;

/// <summary>Tells in a word what numbers do not: who evaded, what was blocked, how much came back.</summary>
public sealed class Happenings
{
    private const uint Good = Tint.LimeHigh,
        Bad = 0xFFB0A0;

    /// <summary>Of the full health.</summary>
    private const float LeastShown = .01f;

    private readonly BattleRing ring;
    private readonly FightWords words;
    private readonly FightLine line;
    private readonly int[] lastDamage = new int[2];
    private double lastSound;
    private int stepsExplained,
        stepsJudged;
    private double steppedAt = double.MinValue,
        slippedAt = double.MinValue;
    private bool isGuardExplained,
        isTwinTold;

    /// <summary>By side: whoever waits is seen there only.</summary>
    public required IReadOnlyDictionary<TeamManager, FighterPlate> Plates { get; init; }

    /// <summary>The player's last card had the shield's colour. Any other is stopped only by a blow, and mostly comes a moment later.</summary>
    public required Func<bool> HasPlayedAgainstShield { private get; init; }

    /// <summary>What the opponent's shield stops, as the player has seen it.</summary>
    public required Func<ArtsType> Shield { private get; init; }

    /// <summary>Where the player looks when something comes at him.</summary>
    public required EvadeSign Evade { private get; init; }

    public Happenings(BattleRing ring, FightWords words, FightLine line)
    {
        (this.ring, this.words, this.line) = (ring, words, line);
        ring.Hit += OnHit;
        var player = ring.Battle.playerTeam;
        player.status.onDisposeRisingRushBall += _ =>
            Say(
                player,
                Words.Of(ring.World, Texts.Btl.FlagStolen, player.status.CountRisingRushBall(), VarTeamStatus.RisingRushBallNum),
                isGood: false
            );
        foreach (var team in new[] { player, ring.Battle.enemyTeam })
        {
            team.status.onReservePhaseProgress_UniqueSpend += (_, _) => SaySlippedAway(team);
            team.status.onChangeStatus += change =>
            {
                // A new combo counts from nothing.
                if (change is { type: SChangeStatusEvent.Type.ComboDamage, after: < 0 })
                    lastDamage[SideOf(team)] = 0;
            };
            team.onInterrupted += () => SayInterrupted(team);
            SayWhen(team, Condition.Dodge, () => PraiseStep(team));
            SayWhen(team, Condition.Drain, () => Say(team, Words.Of(ring.World, Texts.Btl.TakenIn), isGood: true));
            SayWhenFinisherFails(team);
        }
        SayWhen(player, Condition.Damage, JudgeStep);
        SayWhen(player, Condition.AttackFaild, SayWalkedPast);
        player.status.onEndVariation += SayMeetsHimself;
    }

    /// <summary>An attack of the player's was answered by somebody who was on his guard.</summary>
    public event Action? MetGuard;

    /// <summary>The player sees his own card come back to his hand.</summary>
    private void SayInterrupted(TeamManager team)
    {
        if (team != ring.Battle.playerTeam)
            SayAct(team, Texts.Btl.Stopped, isGood: false);
        else if (team.inputSource == null && Threat.HasMetGuard(team) && HasPlayedAgainstShield())
            TellOfGuard();
    }

    private void TellOfGuard()
    {
        // He strikes back as if it had been the shield.
        const double answers = 3;
        if (ring.World.Clock.Time - slippedAt < answers)
            return;
        MetGuard?.Invoke();
        ExplainGuard(Words.Of(ring.World, FightSign.WordsOfShield(Shield())));
    }

    /// <summary>A card that the player has lined up lies in his hand again, and he wants to know why.</summary>
    public void SayFellBack(string card) => ExplainGuard(Words.Of(ring.World, Texts.Btl.FellBack, card));

    /// <summary>Once in a fight, at the moment when it matters: whoever knows why he was struck back plays another colour next.</summary>
    private void ExplainGuard(string text)
    {
        if (isGuardExplained || Mastered.Shields.IsKnown)
            return;
        isGuardExplained = true;
        line.Say(new(text, Notice.Kind.Answer, Tint.White, BattleLooks.Guard(Shield())));
    }

    /// <summary>Somebody whom the player has drawn also fights for others, and no story says why there are two.</summary>
    private void SayMeetsHimself()
    {
        var (own, other) = (ring.Battle.playerTeam.activeChara, ring.Battle.enemyTeam.activeChara);
        if (isTwinTold || ring.Battle.currentFlowRole != FlowRole.Round || own.charaMaster.character_id != other.charaMaster.character_id)
            return;
        isTwinTold = true;
        if (ring.ViewOf(own) is { } view)
            line.Say(new(Words.Of(ring.World, Texts.Btl.MeetsHimself, view.Cast.Name), Notice.Kind.Advice));
    }

    private void PraiseStep(TeamManager team)
    {
        if (!IsByHand(team))
        {
            SayEvaded(team);
            return;
        }
        Evade.Tell(Texts.Btl.SteppedInTime, isGood: true);
        Mastered.Dodging.Show();
        Mastered.Swiping.Show();
    }

    /// <summary>No shield has stopped the blow: he has a store of his own for that, and one sees it run out.</summary>
    private void SaySlippedAway(TeamManager team)
    {
        if (team != ring.Battle.playerTeam)
            slippedAt = ring.World.Clock.Time;
        if (SeenOf(team) is { } view)
            Answer(team, Words.Of(ring.World, Texts.Btl.SlippedAway, view.Cast.Name), isGood: true);
    }

    /// <summary>A mere blow misses whoever just walks aside. Without a word it looked as if it had done nothing.</summary>
    private void SayWalkedPast()
    {
        var (player, other) = (ring.Battle.playerTeam, ring.Battle.enemyTeam);
        if (
            IsByHand(player)
            && player.status.currentConditionFlag.Has(Condition.NormalAttack)
            && other.status.currentConditionFlag.Has(Condition.General)
            && !Threat.MeetsGuard(player)
        )
            SayAct(other, Texts.Btl.WalkedPast, isGood: true);
    }

    private void SayEvaded(TeamManager team)
    {
        if (team != ring.Battle.playerTeam && ring.Battle.playerTeam.inputSource == null && Threat.ShowsGuard(team))
            TellOfGuard();
        else
            SayAct(team, team.isLocalTeam ? Texts.Btl.Evaded : Texts.Btl.TheyEvaded, isGood: true);
    }

    /// <summary>Nobody has to be told when a step evades a blow who has found it out.</summary>
    private bool KnowsWhenToStep => ring.Battle.playerTeam.statsMgr.GetCount(Counter.DodgeSucceeded) > 0 || Mastered.Dodging.IsKnown;

    /// <summary>Whoever has not found out yet when a step evades a blow hears whether it came too early or too late.</summary>
    public void SayWhenToStep(Trigger.Type way)
    {
        const int most = 1;
        var player = ring.Battle.playerTeam;
        if (way is not (Trigger.Type.LeftStep or Trigger.Type.RightStep) || KnowsWhenToStep)
            return;
        if (player.status.currentConditionFlag.Has(Condition.Damage))
        {
            Judge(Texts.Btl.SteppedLate);
            return;
        }
        steppedAt = ring.World.Clock.Time;
        if (!Threat.IsAnnounced(player) && stepsExplained++ < most)
            Answer(player, Words.Of(ring.World, Texts.Btl.SteppedEarly), isGood: false);
    }

    /// <summary>He stands there again when the blow falls.</summary>
    private void JudgeStep()
    {
        const double justBefore = 1.5;
        if (IsByHand(ring.Battle.playerTeam) && ring.World.Clock.Time - steppedAt < justBefore && !KnowsWhenToStep)
            Judge(Texts.Btl.SteppedTooEarly);
    }

    private void Judge(TextId outcome)
    {
        const int most = 2;
        if (!Threat.HasMetGuard(ring.Battle.playerTeam) && stepsJudged++ < most)
            Evade.Tell(outcome, isGood: false);
    }

    /// <summary>How something has ended that had the whole picture for itself.</summary>
    public void SayOutcome(string text, bool isGood) => line.Say(new(text, Notice.Kind.Answer, isGood ? Good : Bad));

    /// <summary>A friend who steps in before somebody takes the whole attack on himself, and it has cost energy.</summary>
    public void SayCover(TeamManager team, FighterView by) =>
        Answer(team, Words.Of(ring.World, Texts.Btl.StepsIn, by.Cast.Name), isGood: true);

    /// <summary>Once each time that it comes true for whoever is in the ring.</summary>
    private static void SayWhen(TeamManager team, Condition condition, Action say)
    {
        var was = false;
        team.status.onEndVariation += () =>
        {
            var isNow = team.status.currentConditionFlag.Has(condition);
            if (isNow && !was)
                say();
            was = isNow;
        };
    }

    /// <summary>It takes all pennants when the opponent steps aside, but not when he is faster.</summary>
    private void SayWhenFinisherFails(TeamManager team)
    {
        var (isUnderWay, hasHit) = (false, false);
        var rush = team.battle.comboModeManager;
        rush.onActivateComboMode += by =>
        {
            hasHit |= by == team;
            if (by == team && IsByHand(team))
                Mastered.Finisher.Show();
        };
        team.status.onEndVariation += () =>
        {
            if (rush.isActive)
                return;
            var isNow = team.status.currentConditionFlag.Has(Condition.RisingRushLaunchAttack) && !Threat.IsOpen(team);
            var hasFailed = isUnderWay && !isNow && !hasHit;
            (isUnderWay, hasHit) = (isNow, hasHit && isNow);
            // It costs seven pennants, or at least a great moment.
            if (hasFailed && SeenOf(team) is { } view)
                SayOf(
                    view,
                    new(Words.Of(ring.World, Failure()), Notice.Kind.Answer, ColorOf(team, isGood: false)) { IsOver = IsTriedAgain }
                );
        };

        TextId Failure() =>
            team.CanUseRisingRush() ? Texts.Btl.FinisherKept
            // Nobody needs advice for what AUTO has done.
            : IsByHand(team) && !Mastered.Finisher.IsKnown ? Texts.Btl.FinisherTooSoon
            : Texts.Btl.FinisherMissed;

        // Pennants that were kept are spent then.
        bool IsTriedAgain() => isUnderWay || rush.isActive;
    }

    /// <summary>Most of what an ability says by itself is that somebody was spared.</summary>
    public void Say(TeamManager team, int charaIndex, Localization.Id text)
    {
        // Beside a blow that has hurt nobody wants to know what it has not done.
        if (text != Localization.Id.AbilityEffectPopup_NoEffect)
            Say(team, charaIndex, Localization.GetLocText(text), isGood: text != Localization.Id.AbilityEffectPopup_AntiExtraCover);
    }

    /// <summary>What keeps the player's fighter from acting is told. All else is seen on whoever has it.</summary>
    public void SayAilment(TeamManager team, int charaIndex, CharacterAilment ailment, int rank)
    {
        if (charaIndex != team.activeCharaIndex)
            Mark(team, charaIndex, isGood: false);
        else if (team == ring.Battle.playerTeam)
            Say(team, charaIndex, Localization.GetAilmentLocText(ailment, rank), isGood: false);
        Sound(CommonHudCue.StatusAilment);
    }

    /// <summary>It leaves a badge, or is seen at once on a bar.</summary>
    public void SayEffect(TeamManager team, int charaIndex, bool isGood)
    {
        if (charaIndex != team.activeCharaIndex)
            Mark(team, charaIndex, isGood);
        Sound(isGood ? CommonHudCue.StatusGood : CommonHudCue.StatusBad);
    }

    private void Mark(TeamManager team, int charaIndex, bool isGood)
    {
        if (Plates.TryGetValue(team, out var plate))
            plate.Mark(charaIndex, isGood ? WaitingMark.Kind.Buff : WaitingMark.Kind.UnBuff);
    }

    /// <summary>Abilities do several things at once; one of them is heard.</summary>
    private void Sound(CommonHudCue cue)
    {
        const double pause = .25;
        if (ring.World.Clock.Time - lastSound < pause)
            return;
        lastSound = ring.World.Clock.Time;
        ring.HudSounds.PlayCommonHudSound(cue);
    }

    public void SayHealth(TeamManager team, int charaIndex, HealthPopUp kind, int value)
    {
        // What comes back drop by drop is seen on the bar.
        if (value < LeastShown * team.status.RevisedOf(charaIndex).status.healthMax)
            return;
        var isGood = kind == HealthPopUp.Recovery;
        if (charaIndex == team.activeCharaIndex)
        {
            if (SeenOf(team) is { } view)
                words.Count(view, value, isGood ? "+" : "-", isGood ? Good : ColorOf(team, isGood), .62f);
        }
        else if (isGood && Plates.TryGetValue(team, out var plate))
            plate.Mark(charaIndex, WaitingMark.Kind.SupportBuff);
    }

    /// <summary>About the one who is in the ring for a team.</summary>
    /// <param name="isGood">For that team.</param>
    public void Say(TeamManager team, string text, bool isGood) => Say(team, team.activeCharaIndex, text, isGood);

    /// <summary>Something great does not come as it was meant to.</summary>
    public void Answer(TeamManager team, string text, bool isGood) => Say(team, team.activeCharaIndex, text, isGood, Notice.Kind.Answer);

    /// <summary>Nobody has to be seen for it, and it may wait for its turn.</summary>
    public void Advise(string text, uint color = Tint.White, Sprite? sign = null) => line.Say(new(text, Notice.Kind.Advice, color, sign));

    /// <summary>The same, about something new: it also waits for whoever looks at his cards meanwhile.</summary>
    /// <param name="isOver">It is no longer true.</param>
    public void Teach(string text, Sprite sign, Func<bool> isOver)
    {
        const float untilHeLooksUp = 3;
        line.Say(new(text, Notice.Kind.Advice, Tint.White, sign) { Longer = untilHeLooksUp, IsOver = isOver });
    }

    private void Say(TeamManager team, int charaIndex, string? text, bool isGood, Notice.Kind weight = Notice.Kind.Event)
    {
        if (text is null or "" || charaIndex != team.activeCharaIndex || SeenOf(team) is not { } view)
            return;
        // One place speaks of everybody.
        var said =
            weight == Notice.Kind.Answer || team == ring.Battle.playerTeam
                ? text
                : Words.Of(ring.World, Texts.Btl.AboutSomebody, view.Cast.Name, text);
        SayOf(view, new(said, weight, ColorOf(team, isGood)));
    }

    /// <param name="words">With his name, if they ask for it.</param>
    private void SayAct(TeamManager team, TextId words, bool isGood)
    {
        if (SeenOf(team) is { } view)
            SayOf(view, new(Words.Of(ring.World, words, view.Cast.Name), Notice.Kind.Event, ColorOf(team, isGood)));
    }

    /// <summary>Words about somebody go with him.</summary>
    private void SayOf(FighterView somebody, Notice notice) =>
        line.Say(
            notice with
            {
                IsOver = () => notice.IsOver() || somebody.Chara.IsDead() || somebody.Chara.teamManager.activeChara != somebody.Chara,
            }
        );

    /// <summary>Whatever happens to whom: the colour says what it means for the player.</summary>
    private static uint ColorOf(TeamManager team, bool isGood) => isGood == (team.side != TeamSide.Enemy) ? Good : Bad;

    private FighterView? SeenOf(TeamManager team) => team.activeChara.visible ? ring.ViewOf(team) : null;

    private static int SideOf(TeamManager team) => team.isLocalTeam ? 0 : 1;

    /// <summary>What the player does himself; AUTO teaches him nothing, and a film shows him what he has not done yet.</summary>
    private bool IsByHand(TeamManager team) => team is { isLocalTeam: true, inputSource: null } && ring.Setting.mode != Mode.BattlePreview;

    private void OnHit(FighterView by, FighterView target, DamageReactionType type, bool isLast)
    {
        var side = SideOf(target.Chara.teamManager);
        var total = Math.Max(0, target.Chara.teamStatus.comboDamage);
        var damage = total - lastDamage[side];
        lastDamage[side] = total;
        if (damage <= 0)
            return;
        var attacker = by.Chara.teamStatus;
        var (isOwn, isGuarded, isCritical) = (
            target.Chara.teamManager.side != TeamSide.Enemy,
            type == DamageReactionType.AutoGuard,
            attacker.revisedTeamStatus.isCriticalMode
        );
        var rise = attacker.activeCharaVarStatusRef.effectivenessRisePer;
        words.Count(
            target,
            damage,
            "",
            isOwn ? 0xFFD0C4
                : isCritical ? 0xFFF0B8
                : Tint.White,
            isOwn ? .72f
                : isCritical ? 1.12f
                : .95f,
            isGuarded ? Words.Of(ring.World, Texts.Btl.Guard)
                : isCritical ? Words.Of(ring.World, Texts.Btl.Critical)
                : "",
            // The player's wind is the stronger one.
            !isOwn && rise > 0
                ? BattleLooks.Wind(rise)
                : null
        );
    }
}
