using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle;

/// <summary>Tells in a word what numbers do not: who evaded, what was blocked, how much came back.</summary>
public sealed class Happenings
{
    private const uint Good = Tint.LimeHigh,
        Bad = 0xFFB0A0,
        Plain = 0xE6DCFF;

    private readonly BattleRing ring;
    private readonly DamageNumbers numbers;
    private readonly int[] lastDamage = new int[2];
    private double lastSound;

    /// <summary>By side: whoever waits is seen there only.</summary>
    public required IReadOnlyDictionary<TeamManager, FighterPlate> Plates { get; init; }

    public Happenings(BattleRing ring, DamageNumbers numbers)
    {
        (this.ring, this.numbers) = (ring, numbers);
        ring.Hit += OnHit;
        var player = ring.Battle.playerTeam;
        player.status.onChangeStatus += change =>
        {
            if (
                change.type == SChangeStatusEvent.Type.Effectiveness
                && change.charaIndex == player.activeCharaIndex
                && player.battle.currentFlowRole == FlowRole.Round
            )
                SayWind((int)change.after);
        };
        player.onChangeActiveChara += (_, _, _) => SayWind();
        foreach (var team in new[] { player, ring.Battle.enemyTeam })
        {
            team.status.onReservePhaseProgress_UniqueSpend += (slot, _) =>
                Say(team, slot, Words.Of(ring.World, Texts.Btl.SlippedAway), team.isLocalTeam ? Good : Plain);
            team.status.onChangeStatus += change =>
            {
                // A new combo counts from nothing.
                if (change is { type: SChangeStatusEvent.Type.ComboDamage, after: < 0 })
                    lastDamage[SideOf(team)] = 0;
            };
            SayWhen(team, Condition.Dodge, Texts.Btl.Evaded);
            SayWhen(team, Condition.Drain, Texts.Btl.TakenIn);
            SayWhenFinisherFails(team);
        }
    }

    /// <summary>Once each time that it comes true for whoever is in the ring.</summary>
    private void SayWhen(TeamManager team, Condition condition, TextId words)
    {
        var was = false;
        team.status.onEndVariation += () =>
        {
            var isNow = team.status.currentConditionFlag.Has(condition);
            if (isNow && !was)
                Say(team, team.activeCharaIndex, Words.Of(ring.World, words), team.isLocalTeam ? Good : Plain);
            was = isNow;
        };
    }

    /// <summary>It takes all pennants, also when the opponent is faster or steps aside.</summary>
    private void SayWhenFinisherFails(TeamManager team)
    {
        var (begun, isUnderWay) = (0, false);
        var rush = team.battle.comboModeManager;
        rush.onActivateComboMode += by => isUnderWay &= by != team;
        rush.onDeactivateComboMode += (_, _) =>
        {
            // Who has guessed the card keeps his last breath, whatever the numbers say.
            if (team.status.activeCharaVarStatusRef is { isDead: false, health: <= 1 })
                Say(team, team.activeCharaIndex, Words.Of(ring.World, Texts.Btl.HoldsOn), Plain);
        };
        team.status.onEndVariation += () =>
        {
            var now = team.statsMgr.GetCount(Vortan.Battle.Stats.Counter.RisingRushStart);
            if (now > begun)
                (begun, isUnderWay) = (now, true);
            else if (isUnderWay && !rush.isActive && !team.status.currentConditionFlag.Has(Condition.RisingRushLaunchAttack))
            {
                isUnderWay = false;
                Say(team, team.activeCharaIndex, Words.Of(ring.World, Texts.Btl.FinisherMissed), team.isLocalTeam ? Bad : Plain);
            }
        };
    }

    /// <summary>Whether the player's wind is the stronger one against whom he meets now.</summary>
    public void SayWind() => SayWind(ring.Battle.playerTeam.status.activeCharaVarStatusRef.effectivenessRisePer);

    private void SayWind(int rise)
    {
        var player = ring.Battle.playerTeam;
        if (rise != 0)
            Say(
                player,
                player.activeCharaIndex,
                Words.Of(ring.World, rise > 0 ? Texts.Btl.Favourable : Texts.Btl.Unfavourable),
                rise > 0 ? Good : Bad,
                BattleLooks.Wind(rise)
            );
    }

    public void Say(TeamManager team, int charaIndex, Localization.Id text) => Say(team, charaIndex, Localization.GetLocText(text), Plain);

    public void SayAilment(TeamManager team, int charaIndex, CharacterAilment ailment, int rank)
    {
        Say(
            team,
            charaIndex,
            Localization.GetAilmentLocText(ailment, rank),
            Bad,
            BattleLooks.Status(new(StatusIconKind.Ailment, (int)ailment, rank))
        );
        Sound(CommonHudCue.StatusAilment);
    }

    /// <param name="icon">What is left beside him; a plain arrow when nothing is.</param>
    public void SayEffect(TeamManager team, int charaIndex, int effectNameId, bool isGood, SStatusIcon? icon)
    {
        var sign = icon is { } left ? BattleLooks.Status(left) : BattleLooks.Wind(isGood ? 1 : -1);
        Say(team, charaIndex, Words.Of(ring.World, Kind.EFFECT_NAME, effectNameId), isGood ? Good : Bad, sign);
        Sound(isGood ? CommonHudCue.StatusGood : CommonHudCue.StatusBad);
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
        if (value > 0 && charaIndex != team.activeCharaIndex && kind == HealthPopUp.Recovery && Plates.TryGetValue(team, out var plate))
            plate.Mark(charaIndex, WaitingMark.Kind.SupportBuff);
        else if (value > 0)
            Say(
                team,
                charaIndex,
                (kind == HealthPopUp.Recovery ? "+" : "-") + value.ToString("N0", System.Globalization.CultureInfo.InvariantCulture),
                kind == HealthPopUp.Recovery ? 0xA8FF9A : Bad
            );
    }

    /// <summary>Above the one who is in the ring for a team.</summary>
    public void Say(TeamManager team, string text, uint color) => Say(team, team.activeCharaIndex, text, color);

    /// <param name="sign">What kind of thing it is, if it changes a fighter.</param>
    private void Say(TeamManager team, int charaIndex, string? text, uint color, Sprite? sign = null)
    {
        if (text is null or "")
            return;
        if (charaIndex == team.activeCharaIndex)
        {
            if (team.activeChara.visible && ring.ViewOf(team) is { } view)
                numbers.Say(view, text, color, sign);
        }
        else if (sign != null && Plates.TryGetValue(team, out var plate))
            plate.Mark(charaIndex, color == Good ? WaitingMark.Kind.Buff : WaitingMark.Kind.UnBuff);
    }

    private static int SideOf(TeamManager team) => team.isLocalTeam ? 0 : 1;

    private void OnHit(FighterView by, FighterView target, DamageReactionType type, bool isLast)
    {
        var side = SideOf(target.Chara.teamManager);
        var total = Math.Max(0, target.Chara.teamStatus.comboDamage);
        var damage = total - lastDamage[side];
        lastDamage[side] = total;
        var attacker = by.Chara.teamStatus;
        var isFavourable = by.Chara.teamManager.isLocalTeam && attacker.activeCharaVarStatusRef.effectivenessRisePer > 0;
        numbers.Show(target, damage, attacker.revisedTeamStatus.isCriticalMode, type == DamageReactionType.AutoGuard, isFavourable);
    }
}
