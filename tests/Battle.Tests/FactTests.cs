/*
 * Evaluates a table of facts against one battle whose state is set by hand. The table is built
 * before any battle exists, because a fact reads nothing until Holds is given a Viewpoint. The
 * single test prepares teams and statuses to suit the table, compares the answers, and repeats
 * this with facts that went through JSON. Table and preparation belong together: a changed number
 * in one usually needs a change in the other.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Conditions;
using Vortan.Battle.Facts;
using Vortan.Battle.Tests.Plain;
using Vortan.Core;
using static Vortan.Battle.Facts.FactWords;

namespace Vortan.Battle.Tests;

public class FactTests
{
    /// <summary>
    /// Tags given to fighters through elementIds and looked up by the table. They only have to
    /// differ from each other.
    /// </summary>
    private const int Harbour = 5,
        Courier = 7;

    /// <summary>
    /// The comparisons and the operators &amp; and ! build Fact objects here, not truth values. A
    /// comparison about someone absent fails even where any number would pass, as with a buddy
    /// count of at least 0, so its negation holds. Equality has a small tolerance: a pool of
    /// 3.00005 passes as 3, one of 3.0002 does not.
    /// </summary>
    private static readonly (string Name, Fact Fact, bool Holds)[] cases =
    [
        ("one of three is down", AliveCharaCount <= 2, true),
        ("the other side is whole", AliveCharaCount.Of(Another) >= 3, true),
        ("there is no partner", !(AliveCharaCount.Of(Buddy) >= 0), true),
        ("he has a third of his health", HealthRate <= .34f & HealthRate > .32f, true),
        ("he has less than the other", HealthLead < 0, true),
        ("nobody carries an effect of the team itself", HealthRate.OfHolder >= 0, false),
        ("a pool is nearly three", PooledValue.Is(Sign.Equal, 3), true),
        ("a pool of 3.0002 is not three", PooledValue.Of(Another).Is(Sign.Equal, 3), false),
        ("he is dizzy", Suffers(CharacterAilment.Faint), true),
        ("one of both teams cannot change", new TeamAiling(TeamAilment.ForbiddenChange, Both), true),
        ("he uses strike arts, and so arts", Does(Condition.Arts) & !Does(Condition.ArtsShot), true),
        ("he is of the harbour", Has(Own, 1, Harbour), true),
        ("the other one is not", Has(Another, Harbour), false),
        ("a teammate of the harbour lives", TeammatesWith(Harbour), false),
        (
            "one of the harbour waits, dead or alive",
            new Crowd(Among.Waiting, new FighterKind(Tags.All(Harbour, Courier)), Sign.Equal, 1, life: TargetCondition.Both),
            true
        ),
        (
            "a good courier stands behind the team",
            new Crowd(Among.Backup, new FighterKind(Tags.All(Courier), rank: 4), Sign.GreaterEqual, 1),
            true
        ),
        ("this is between players", new BattleIs(BattleCategory.Pvp | BattleCategory.Story), false),
    ];

    [Fact]
    public void FactsAreReadFromTheBattleAndSurviveBeingStored()
    {
        var (first, second) = (PlainFighters.Team(1), PlainFighters.Team(2));
        // Tags and rank are changed before the session is created from these teams. The second
        // fighter alone carries both tags.
        first.battleCharacters[0] = first.battleCharacters[0] with { elementIds = [Harbour] };
        first.battleCharacters[1] = first.battleCharacters[1] with { elementIds = [Harbour, Courier] };
        first.backupCharacters.Add(PlainFighters.Sheet(9) with { elementIds = [Courier], rank = 4 });
        var battle = BattleSession.Create(PlainFighters.Versus(first, second), PlainFighters.Content, new PlainField()).Manager;
        var (own, other) = (battle.playerTeam.status, battle.enemyTeam.status);
        // The second fighter falls, which leaves two of three alive. No living teammate has the
        // harbour tag now, yet a crowd that counts the dead still finds one.
        own.varCharaStatus[1].deathCause = DeathCause.NormalDamage;
        // A third lies between the .32 and .34 of the table, and the full health of the other side
        // makes the lead negative.
        own.varCharaStatus[0].health = own.RevisedOf(0).status.healthMax / 3;
        other.varCharaStatus[0].health = other.RevisedOf(0).status.healthMax;
        (own.varCharaStatus[0].valuePool, other.varCharaStatus[0].valuePool) = (3.00005f, 3.0002f);
        own.condVariationMgr.AddAilment(CharacterAilment.Faint, new ConditionElement(0, 9), 0);
        // Only the enemy team gets this ailment, so the case with Both shows that either side is
        // enough.
        other.condVariationMgr.AddAilment(TeamAilment.ForbiddenChange, new ConditionElement(0, 9));
        // Only the strike bit is written. That the fighter uses arts at all has to follow from it.
        own.SetConditionFlag(ConditionFlag.Bit(Condition.ArtsStrike));

        // The view is that of the player's first fighter. The -1 names no fighter as holder, which
        // is why the fact about OfHolder fails.
        var from = new Viewpoint(battle.playerTeam, 0, battle.playerTeam, -1);
        // Names are compared along with the answers, so a mismatch shows which case it is.
        Assert.Equal(cases.Select(static c => (c.Name, c.Holds)), cases.Select(c => (c.Name, c.Fact.Holds(from))));
        Assert.Equal(
            cases.Select(static c => (c.Name, c.Holds)),
            cases.Select(c => (c.Name, StoredFields.FromJson<Stored>(StoredFields.ToJson(new Stored { fact = c.Fact })).fact!.Holds(from)))
        );
    }

    /// <summary>
    /// The field has the base type Fact, so the stored text must also bring back the concrete kind,
    /// such as Crowd or TeamAiling.
    /// </summary>
    private sealed class Stored
    {
        public Fact? fact;
    }
}
