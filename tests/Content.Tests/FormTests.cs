/*
 * Plays one battle of two fighters against one and follows the hero's form and attack through it.
 * The session first runs until the round begins; then the ability gauge is filled, the button
 * pressed, and the session stepped on to three moments after the press.
 */
using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Content;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.World;
using Vortan.Data.Characters;
using Vortan.Tests.Player;

namespace Vortan.Tests;

public sealed class FormTests
{
    private static readonly ContentPack content = new();

    /// <summary>Her button carries her into the form that the player has chosen, and time brings her back as she was.</summary>
    [Theory, InlineData(0), InlineData(1)]
    public void HeroRidesTheWindForAWhile(int chosen)
    {
        using var world = new PlayerWorld(master: content.Master);
        FighterSheet Sheet(int id) => new CharacterMasterProxy(id, 100, 0, 0).ToSheet(chosen);
        var session = BattleSession.Create(new BattleSetting
        {
            playerTeam = new() { randomSeed = 1, battleCharacters = [Sheet(Cast.Avatar), Sheet(Cast.Get("Dax").Id)] }, enemyTeam = new() { randomSeed = 2, battleCharacters = [Sheet(Cast.Get("Rook").Id)] },
            mode = Mode.Ranker, playerInitiative = true, winLossCondition = SWinLossCondition.AllKill(SWinLossCondition.TimeUpJudgement.SentDamage),
        }, MasterContent.Create(content.Master, FighterSequences.Tuning, AbilityBook.AllAssets), new BattleField(sheet => Roster.Get(Cast.All.First(member => member.Id == sheet.character_id).Name).ToBattle()));
        var team = session.Manager.playerTeam;
        while (session.Manager.currentFlowRole != FlowRole.Round) session.Step(BattleManager.TickTime);
        // The attack is noted before the press, as the measure for both the gain and the return.
        // `seconds` counts from here.
        var (attack, seconds) = (team.status.activeCharaStatusRef.status.strikeAtk, 0f);
        team.status.ProgressMainAbilityGauge(0, float.MaxValue);
        team.OnClickMainAbilityButton();

        // Times count from the press, not from the last call, and can only rise: asking for 14
        // after 3 plays about 11 seconds more.
        int FormAfter(float time)
        {
            for (; seconds < time; seconds += BattleManager.TickTime) session.Step(BattleManager.TickTime);
            return team.activeChara.charaMaster.form_id;
        }
        Assert.Equal(chosen, FormAfter(3));
        // Form 0 leaves the attack as it was, form 1 raises it by three tenths: 1000 would become
        // 1300, give or take 10.
        Assert.Equal(attack * (chosen > 0 ? 1.3f : 1), team.status.activeCharaStatusRef.status.strikeAtk, attack * .01f);
        Assert.Equal(chosen, FormAfter(14));
        Assert.Equal(0, FormAfter(20));
        Assert.Equal(attack, team.status.activeCharaStatusRef.status.strikeAtk, attack * .01f);
        Assert.True(team.activeChara is { active: true, visible: true } && team.CanCharaChange(1));
    }
}
