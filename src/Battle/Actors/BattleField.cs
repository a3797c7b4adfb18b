/*
 * Creates the bodies of a battle, steps them, and hands blows, shots and distances to three
 * managers. Initialize must run first, since it creates the managers and the presentation reads
 * the battle it stores. StepActions advances the timelines, StepHits and StepProjectiles pass the
 * tick on, and StepPlaces corrects the distances and then steps the active bodies. GuestsOf
 * gathers the documents that a body's constructor merges with its own.
 */
using Vortan.Battle.Actions;
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Actors;

/// <summary>The bodies of a battle, their blows and shots, and the distance between them.</summary>
public sealed class BattleField(Func<FighterSheet, BattleCharacterData> dataOf, IActorPresentation? shown = null) : IBattleField
{
    public BattleManager battle { get; private set; } = null!;
    /// <summary>
    /// The choice is made at each read, so a reference that is kept would miss the switch when
    /// restoring begins or ends.
    /// </summary>
    public IActorPresentation presentation => battle.isRestoring || shown == null ? NoActorPresentation.Instance : shown;
    public DistanceManager distances { get; private set; } = null!;
    public HitboxManager hits { get; private set; } = null!;
    public ProjectileHitTestManager shots { get; private set; } = null!;

    public bool IsLoaded => true;
    public bool IsHitInProgress => hits.IsHitInProgress();
    public bool IsProjectileInProgress => shots.IsInProgress();

    public void Initialize(BattleManager battle)
    {
        // The battle is stored first, because the shot manager gets this field and not the battle
        // itself.
        this.battle = battle;
        distances = new DistanceManager(battle);
        hits = new HitboxManager(battle);
        shots = new ProjectileHitTestManager(this);
    }

    public IBattleCharacter CreateCharacter(TeamManager team, int charaIndex, int formIndex, FighterSheet sheet) =>
        new CharacterBase(this, team, charaIndex, sheet, dataOf(sheet));

    /// <summary>
    /// Asks shown and not presentation: a body gets its driver once, in its constructor, so one
    /// that is created during a restore must still get the real driver.
    /// </summary>
    internal IKelvoDriver CreateDriver(CharacterBase chara) => shown?.CreateDriver(chara) ?? NoDriver.Instance;

    internal IKelvoDriver CreateDriver(PartnerCharacter partner) => shown?.CreateDriver(partner) ?? NoDriver.Instance;

    /// <summary>Documents that the stage and the other fighters add to the bodies of a team.</summary>
    internal IReadOnlyCollection<DocumentHolder> GuestsOf(TeamManager team) =>
        [
            .. battle.risingKoParam.kelvoDocuments,
            .. (team.side == TeamSide.Enemy ? battle.bossIntro?.bossAction : battle.bossIntro?.cameraAction) is { } entrance
                ? [entrance]
                : (DocumentHolder[])[],
            .. With(team.SubTeam, team).SelectMany(static mate => mate.kelvoDocumentsForTeammate),
            .. With(team.OpponentTeam.SubTeam, team.OpponentTeam).SelectMany(static opponent => opponent.kelvoDocumentsForOpponents),
        ];

    /// <summary>
    /// Forms that share one data object count once, so its documents aren't added twice. A null
    /// partner adds nobody.
    /// </summary>
    private IEnumerable<BattleCharacterData> With(TeamManager? partner, TeamManager team) =>
        team.teamInfo.battleCharaForms.Concat(partner?.teamInfo.battleCharaForms ?? []).Select(dataOf).Distinct();

    public void StepActions(TeamManager team)
    {
        foreach (var chara in team.charaList)
        {
            var engine = ((CharacterBase)chara).kelvoEngine;
            // A skipped engine stands still until StepPlaces clears its flag. Companions heed
            // neither that flag nor the fighter's active; a visible one advances anyway.
            if (chara.active && !engine.oneFrameUpdateSkip)
                engine.Update(team.deltaTime);
            foreach (var partner in ((CharacterBase)chara).partnerKelvoList)
                if (partner.body!.visible)
                    partner.Update(team.deltaTime);
        }
    }

    public void StepProjectiles() => shots.Step();

    public void StepHits() => hits.Step();

    public void StepPlaces()
    {
        // Distances come first, so that the bodies turn towards corrected places. The skip flag is
        // cleared for inactive bodies too, or one that is swapped in later would still miss a
        // tick.
        distances.Step();
        foreach (var team in battle.Sides())
        foreach (var chara in team.charaList)
        {
            ((CharacterBase)chara).kelvoEngine.oneFrameUpdateSkip = false;
            if (chara.active)
                ((CharacterBase)chara).Step();
        }
    }

    public void OnSync() => hits.OnSync();

    public void OnBeginPhase(int phaseCount)
    {
        shots.OnBeginPhase(phaseCount);
        // A fighter who isn't active keeps the armour glow value it had.
        foreach (var team in battle.Sides())
            ((CharacterBase)team.activeChara).OnBeginPhase();
    }

    public void ForceProcessHit(IBattleCharacter owner) => shots.ForceProcessHit((CharacterBase)owner);

    public void SettleHitResult() => shots.SettleHitResult();

    public void ForgetHits(IBattleCharacter owner)
    {
        // Shots are reset for this body, but blows for its whole team.
        shots.ResetHitResult((CharacterBase)owner);
        hits.RemoveHitContext(owner.teamManager);
    }

    public void ResumeDistanceKeeping() => distances.ResetPauseAdjustDistance();

    public void ShowArmorBreak(IBattleCharacter character) => presentation.OnArmorBroken((CharacterBase)character);

    public void ResetEnemyPosition() => distances.ResetEnemyPosition();

    public void UpdatePosition(bool isForcePosition) => distances.UpdatePosition(subPositionUpdateImmediately: true, isForcePosition);

    public void UpdateRotationImmediately()
    {
        foreach (var team in battle.Sides())
            ((CharacterBase)team.activeChara).UpdateRotationImmediately();
    }
}
