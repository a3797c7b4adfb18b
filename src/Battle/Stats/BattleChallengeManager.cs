/*
 * Decides whether a goal of a stage is reached, by comparing a number from the statistics or the
 * line-up with the goal's target. Result is for a running battle: it answers false until both
 * teams have statistics, and for goals that only the end can settle. Otherwise it goes on to
 * ChallengeCheck, whose short overload takes the player's team as the own side and whose long one
 * holds the rule for each TaskKind. Nothing is stored here, so each call judges the counters as
 * they stand.
 */
using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Engine;
using Vortan.Rules.Master;

namespace Vortan.Battle.Stats;

/// <summary>Judges the challenges of a stage, such as winning without a knock-out, by the statistics of both teams.</summary>
public static class BattleChallengeManager
{
    /// <summary>
    /// Must stay above ATTACK_FLG: static initializers run in the order of the text, and the
    /// property folds this array into one mask. A counter added here also counts for the goals
    /// about the first hit, colours and tags.
    /// </summary>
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

    /// <summary>Goals that can still be missed, or that are about the whole battle.</summary>
    private static readonly TaskKind[] IsResultOnly =
    [
        TaskKind.LoseNobody,
        TaskKind.TakeNoDamage,
        TaskKind.BringPerson,
        TaskKind.BringAtMost,
        TaskKind.BringAtLeast,
        TaskKind.SufferNoAilment,
        TaskKind.WinInTime,
        TaskKind.LimitDamage,
        TaskKind.BringOnlyTagged,
        TaskKind.UseNoFinisher,
        TaskKind.WinClashesTogether,
    ];

    /// <summary>Whether the player's team has reached a goal while the battle still runs.</summary>
    public static bool Result(BattleManager? battle, int id, int target, int param) =>
        battle is { playerTeam.statsMgr: not null, enemyTeam.statsMgr: not null }
        && !IsResultOnly.Contains((TaskKind)id)
        && ChallengeCheck(battle, id, target, param);

    /// <summary>For the player's team.</summary>
    public static bool ChallengeCheck(BattleManager battle, int id, int target, int param)
    {
        // Both teams need their statistics by now. Result checks that before it calls, and any
        // other caller has to do the same.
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
        // One entry per member against one per form. A member with two forms counts once in
        // charas, which the goals about team size use, but appears twice in forms. The position in
        // forms is also the number by which the statistics tell forms apart.
        var (charas, forms) = (team.battleCharacters, team.battleCharaForms);
        // Several situations are joined into one mask; with none given, the mask is 0.
        int Count(Counter counter, params ReadOnlySpan<Situation> situations) => manager.GetCount(counter, Flags(situations));
        // Adds up all forms that belong to the person in param, so two different cards of the same
        // person count together.
        int ByPerson(Counter counter, params ReadOnlySpan<Situation> situations) =>
            ByForms(manager, forms, fighter => GroupOf(fighter) == param, Manager.MakeFlag((int)counter), Flags(situations));

        // The cast accepts any number, and the switch below has no default, so an undefined value
        // would throw there. It has to be caught before.
        var kind = (TaskKind)id;
        if (!Enum.IsDefined(kind))
        {
            // An unknown task in a newer table must not spoil a victory.
            Log.Error($"想定外のチャレンジ{id}");
            return false;
        }
#pragma warning disable CS8524 // Without a default, the build asks for each new task.
        // Limits differ at the edge: with a target of 3000, damage of exactly 3000 misses
        // LimitDamage, while a time equal to the target still meets WinInTime. BeatEveryOpponent
        // compares knock-outs with members, not forms. For colours, the distance from the first
        // goal of the group is the index into colors, so each group of seven must keep consecutive
        // values in that order; a distance of 5 means attributes 70 and 71.
        return kind switch
        {
            TaskKind.BeatEveryOpponent => opponentManager.GetCount(Counter.Down) >= opponents.battleCharacters.Count,
            TaskKind.LoseNobody => Count(Counter.Down) < 1,
            TaskKind.HitFirst => manager.GetCount(ATTACK_FLG, Flags(Situation.FirstAttack)) > 0,
            TaskKind.HitWithStrikes => Count(Counter.StrikeArtsAttack, Situation.InNormalMode) >= target,
            TaskKind.HitWithShots => Count(Counter.ShotArtsAttack, Situation.InNormalMode) >= target,
            TaskKind.HitWithSpecials => Count(Counter.SpecialArtsAttack, Situation.InNormalMode) >= target,
            TaskKind.UseExtras => Count(Counter.ExtraArtsAttack, Situation.InNormalMode) >= target,
            TaskKind.HitWithUltimates => Count(Counter.UltimateArtsAttack, Situation.InNormalMode) >= target,
            TaskKind.UseAbilities => Count(Counter.MainAbility) >= target,
            TaskKind.LandFinishers => Count(Counter.RisingRushFinish) >= target,
            TaskKind.Switch => Count(Counter.CharaChange) >= target,
            TaskKind.Dodge => Count(Counter.DodgeSucceeded) >= target,
            TaskKind.TakeNoDamage => Count(Counter.ReceivedDamage) < 1,
            TaskKind.BeatWithFinisher => Count(Counter.RisingRushFinish, Situation.OpponentDown) > 0,
            TaskKind.BringEmber
            or TaskKind.BringSpark
            or TaskKind.BringSwirl
            or TaskKind.BringLeaf
            or TaskKind.BringTide
            or TaskKind.BringDawn
            or TaskKind.BringDusk => charas.Count(fighter => HasColor(fighter, kind - TaskKind.BringEmber)) >= target,
            TaskKind.HitWithEmber
            or TaskKind.HitWithSpark
            or TaskKind.HitWithSwirl
            or TaskKind.HitWithLeaf
            or TaskKind.HitWithTide
            or TaskKind.HitWithDawn
            or TaskKind.HitWithDusk => ByForms(manager, forms, fighter => HasColor(fighter, kind - TaskKind.HitWithEmber), ATTACK_FLG)
                >= target,
            TaskKind.BringPerson => forms.Any(fighter => GroupOf(fighter) == param),
            TaskKind.BringAtMost => charas.Count <= target,
            TaskKind.BringAtLeast => charas.Count >= target,
            TaskKind.SufferNoAilment => Count(Counter.ReceivedCharacterAilment) + Count(Counter.ReceivedTeamAilment) < 1,
            TaskKind.WinInTime => Count(Counter.ProgressedTimeCount) <= target,
            TaskKind.BeatPerson => opponents
                .battleCharaForms.Index()
                .Any(form => GroupOf(form.Item) == param && opponentManager.GetCount(Counter.Down, Form(form.Index)) > 0),
            TaskKind.LimitDamage => Count(Counter.ReceivedDamage) < target,
            TaskKind.UseAbilityOf => ByPerson(Counter.MainAbility) > 0,
            TaskKind.HitWithSpecialsOf => ByPerson(Counter.SpecialArtsAttack, Situation.InNormalMode) >= target,
            TaskKind.UseExtrasOf => ByPerson(Counter.ExtraArtsAttack, Situation.InNormalMode) >= target,
            TaskKind.BringTagged => charas.Count(fighter => fighter.elementIds.Contains(param)) >= target,
            TaskKind.HitWithTagged => ByForms(manager, forms, fighter => fighter.elementIds.Contains(param), ATTACK_FLG) >= target,
            TaskKind.BringOnlyTagged => charas.Count == target && charas.All(fighter => fighter.elementIds.Contains(param)),
            TaskKind.Cover => Count(Counter.CoverChange) >= target,
            TaskKind.UseNoFinisher => Count(Counter.RisingRushStart) == 0,
            TaskKind.LandStrongFinisher => manager.risingRushSentDamageMax >= target,
            TaskKind.WinClashesTogether => Count(Counter.DopDokabakiFinish) >= target,
        };
#pragma warning restore CS8524
    }

    /// <summary>The sum over the matching forms.</summary>
    private static int ByForms(
        Manager manager,
        IReadOnlyList<FighterSheet> forms,
        Func<FighterSheet, bool> isMeant,
        ulong counters,
        ulong situations = 0
    ) => forms.Index().Where(form => isMeant(form.Item)).Sum(form => manager.GetCount(counters, situations | Form(form.Index)));

    /// <summary>
    /// Takes an index into colors, from 0 to 6, not an attribute id. Index 1 matches attributes 1
    /// and 11.
    /// </summary>
    private static bool HasColor(FighterSheet fighter, int color) =>
        fighter.character_attribute_id == colors[color].Plain || fighter.character_attribute_id == colors[color].Plus;

    /// <summary>
    /// Looks the person up in the master table by character id rather than reading the sheet's own
    /// character_group_id. Without a row it gives -1.
    /// </summary>
    private static int GroupOf(FighterSheet fighter) =>
        OriginalMasterCharacter.Get_property_master(fighter.character_id)?.character_group_id ?? -1;

    /// <summary>
    /// Turns a position in battleCharaForms into its situation flag, which needs ten consecutive
    /// values from OwnTeamCharaForm0 on. Positions from 9 up share the last one: 11 gives the same
    /// flag as 9.
    /// </summary>
    private static ulong Form(int index) => Manager.MakeFlag((int)Situation.OwnTeamCharaForm0 + Math.Min(index, 9));

    private static ulong Flags(params ReadOnlySpan<Situation> situations)
    {
        // Starting from 0 lets a call without situations return an empty mask, and each flag is
        // then added by OR, so naming a situation twice changes nothing.
        var flags = 0UL;
        foreach (var situation in situations)
            flags |= Manager.MakeFlag((int)situation);
        return flags;
    }
}
