using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Engine;

namespace Vortan.Battle.Stats;

/// <summary>Judges the challenges of a stage, such as winning without a knock-out, by the statistics of both teams.</summary>
public static class BattleChallengeManager
{
    private static readonly Counter[] attacks =
    [
        Counter.NormalAttack,
        Counter.StrikeArtsAttack,
        Counter.ShotArtsAttack,
        Counter.SpecialArtsAttack,
        Counter.ExtraArtsAttack,
        Counter.UltimateArtsAttack,
        Counter.DokabakiWin,
    ];

    /// <summary>Every kind of hit.</summary>
    public static ulong ATTACK_FLG { get; } = attacks.Aggregate(0UL, static (flags, counter) => flags | Manager.MakeFlag((int)counter));

    /// <summary>The colours in the order in which the goals name them; each has a stronger variant.</summary>
    private static readonly (int Plain, int Plus)[] colors = [(0, 10), (1, 11), (2, 12), (3, 13), (4, 14), (70, 71), (72, 73)];

    /// <summary>For the player's team.</summary>
    public static bool ChallengeCheck(BattleManager battle, int id, int target, int param)
    {
        var (own, others) = (battle.playerTeam, battle.enemyTeam);
        return ChallengeCheck(id, target, param, own.statsMgr, others.statsMgr, own.teamInfo, others.teamInfo);
    }

    /// <param name="target">How often, or how many.</param>
    /// <param name="param">What the challenge is about: a tag or a person.</param>
    public static bool ChallengeCheck(
        int id,
        int target,
        int param,
        Manager manager,
        Manager opponentManager,
        TeamInfo team,
        TeamInfo opponents
    )
    {
        var (charas, forms) = (team.battleCharacters, team.battleCharaForms);
        int Count(Counter counter, params ReadOnlySpan<Situation> situations) => manager.GetCount(counter, Flags(situations));
        int ByPerson(Counter counter, params ReadOnlySpan<Situation> situations) =>
            ByForms(manager, forms, fighter => GroupOf(fighter) == param, Manager.MakeFlag((int)counter), Flags(situations));

        switch (id)
        {
            case 0:
                return opponentManager.GetCount(Counter.Down) >= opponents.battleCharacters.Count;
            case 1:
                return Count(Counter.Down) < 1;
            case 2:
                return manager.GetCount(ATTACK_FLG, Flags(Situation.FirstAttack)) > 0;
            case 3:
                return Count(Counter.StrikeArtsAttack, Situation.InNormalMode) >= target;
            case 4:
                return Count(Counter.ShotArtsAttack, Situation.InNormalMode) >= target;
            case 5:
                return Count(Counter.SpecialArtsAttack, Situation.InNormalMode) >= target;
            case 6:
                return Count(Counter.ExtraArtsAttack, Situation.InNormalMode) >= target;
            case 7:
                return Count(Counter.UltimateArtsAttack, Situation.InNormalMode) >= target;
            case 8:
                return Count(Counter.MainAbility) >= target;
            case 9:
                return Count(Counter.RisingRushFinish) >= target;
            case 10:
                return Count(Counter.CharaChange) >= target;
            case 11:
                return Count(Counter.DodgeSucceeded) >= target;
            case 12:
                return Count(Counter.ReceivedDamage) < 1;
            case 13:
                return Count(Counter.RisingRushFinish, Situation.OpponentDown) > 0;
            case >= 14 and <= 20:
                return charas.Count(fighter => HasColor(fighter, id - 14)) >= target;
            case >= 21 and <= 27:
                return ByForms(manager, forms, fighter => HasColor(fighter, id - 21), ATTACK_FLG) >= target;
            case 28:
                return forms.Any(fighter => GroupOf(fighter) == param);
            case 29:
                return charas.Count <= target;
            case 30:
                return charas.Count >= target;
            case 31:
                return Count(Counter.ReceivedCharacterAilment) + Count(Counter.ReceivedTeamAilment) < 1;
            case 32:
                return Count(Counter.ProgressedTimeCount) <= target;
            case 33:
                return opponents
                    .battleCharaForms.Index()
                    .Any(form => GroupOf(form.Item) == param && opponentManager.GetCount(Counter.Down, Form(form.Index)) > 0);
            case 34:
                return Count(Counter.ReceivedDamage) < target;
            case 35:
                return ByPerson(Counter.MainAbility) > 0;
            case 36:
                return ByPerson(Counter.SpecialArtsAttack, Situation.InNormalMode) >= target;
            case 37:
                return ByPerson(Counter.ExtraArtsAttack, Situation.InNormalMode) >= target;
            case 38:
                return charas.Count(fighter => fighter.elementIds.Contains(param)) >= target;
            case 39:
                return ByForms(manager, forms, fighter => fighter.elementIds.Contains(param), ATTACK_FLG) >= target;
            case 40:
                return charas.Count == target && charas.All(fighter => fighter.elementIds.Contains(param));
            case 41:
                return Count(Counter.CoverChange) >= target;
            case 42:
                return Count(Counter.RisingRushStart) == 0;
            case 43:
                return manager.risingRushSentDamageMax >= target;
            case 44:
                return Count(Counter.DopDokabakiFinish) >= target;
            default:
                // An unknown challenge in a newer table must not spoil a victory.
                Log.Error($"想定外のチャレンジ{id}");
                return false;
        }
    }

    /// <summary>The sum over the matching forms.</summary>
    private static int ByForms(
        Manager manager,
        IReadOnlyList<FighterSheet> forms,
        Func<FighterSheet, bool> isMeant,
        ulong counters,
        ulong situations = 0
    ) => forms.Index().Where(form => isMeant(form.Item)).Sum(form => manager.GetCount(counters, situations | Form(form.Index)));

    private static bool HasColor(FighterSheet fighter, int color) =>
        fighter.character_attribute_id == colors[color].Plain || fighter.character_attribute_id == colors[color].Plus;

    private static int GroupOf(FighterSheet fighter) =>
        OriginalMasterCharacter.Get_property_master(fighter.character_id)?.character_group_id ?? -1;

    private static ulong Form(int index) => Manager.MakeFlag((int)Situation.OwnTeamCharaForm0 + Math.Min(index, 9));

    private static ulong Flags(params ReadOnlySpan<Situation> situations)
    {
        var flags = 0UL;
        foreach (var situation in situations)
            flags |= Manager.MakeFlag((int)situation);
        return flags;
    }
}
