using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Party;
using Vortan.Game.Stories;

namespace Vortan.Game.Selection;

/// <summary>
/// What the player's fighters are worth against certain opponents: strength, equipment, winds and what the place lends them, together.
/// Whoever advises him about a fight asks here, so that no two pieces of advice contradict each other.
/// </summary>
/// <param name="Winds">Those of the opponents.</param>
public sealed record Matchup(IReadOnlyCollection<int> Winds)
{
    /// <summary>Of the other side's strength. Whoever is worth so much is as strong as they are.</summary>
    private const float AsStrong = .95f;

    /// <summary>Nobody gives way to somebody who is hardly better.</summary>
    private const float Clearly = 1.15f;

    /// <summary>How strong somebody is there, with what he wears; as strong as at home when it is left out.</summary>
    public Func<PartyMember, int> PowerOf { get; init; } = static member => PartyPower.Of([member]).Power;

    /// <summary>Whom the place lends an ability.</summary>
    public Func<int, bool> IsFavoured { get; init; } = static _ => false;

    /// <param name="isLevelLimit">Everybody sinks to the level of the stage.</param>
    public static Matchup At(story_master.Data stage, bool isLevelLimit = false)
    {
        var favour = StageTeams.FavourOf(StageFavour.OfStory(stage.story_master_id));
        var matchup = new Matchup([.. StoryBattle.OpponentsOf(stage).Take(PartyDraft.InRing).Select(static row => (int)row.attribute_id)])
        {
            IsFavoured = fighter => UserDataRoot.Instance.UserData.unit.GetUnit(fighter) is { } unit && favour(unit) > 0,
        };
        return isLevelLimit ? matchup with { PowerOf = LimitedPower } : matchup;

        int LimitedPower(PartyMember member)
        {
            var fighter = PartyFighters.Own(member.Fighter, member.Pieces);
            fighter.ApplyLimitedBattle(OriginalMasterCharacter.SynchronizationType.LevelLimit, stage.story_master_id);
            return WornStats.Of(fighter, fighter.equipments).Power;
        }
    }

    public static bool IsTooWeak(int worth, int wanted) => worth < wanted * AsStrong;

    public float WorthOf(PartyMember member) => PowerOf(member) * AdvantageOf(member.Fighter);

    public int WorthOf(IEnumerable<PartyMember> ring) => (int)MathF.Round(ring.Sum(WorthOf));

    /// <summary>Without his pieces, which can change hands. Whoever stands in the ring already has to be clearly outdone.</summary>
    public float PromiseOf(int fighter, bool isInRing) => WorthOf(new PartyMember(fighter)) * (isInRing ? Clearly : 1);

    /// <summary>The same ring, but for each who is clearly outdone by somebody who stands by.</summary>
    /// <param name="isNeeded">Nobody takes his place.</param>
    public PartyMember[] Better(IEnumerable<PartyMember> chosen, IEnumerable<PartyMember> others, Func<PartyMember, bool> isNeeded)
    {
        PartyMember[] ring = [.. chosen];
        foreach (var member in others.Except(ring).OrderByDescending(WorthOf).ToArray())
        {
            var weakest = ring.Where(one => !isNeeded(one)).MinBy(WorthOf);
            if (weakest == null || WorthOf(member) < WorthOf(weakest) * Clearly)
                break;
            // Otherwise it is only his equipment, and the next party that somebody builds would send him back.
            if (PromiseOf(member.Fighter, isInRing: false) > PromiseOf(weakest.Fighter, isInRing: false))
                ring[Array.IndexOf(ring, weakest)] = member;
        }
        return ring;
    }

    /// <summary>
    /// Strength is more than its blows: in simulated fights the right wind helps as much as 14 % more of it, and the wrong one costs as much,
    /// which is the third root of what both sides' blows gain by it.
    /// </summary>
    private float AdvantageOf(int fighter)
    {
        const float Favour = .2f;
        var wind = OriginalMasterCharacter.Get_property_master(fighter)?.character_attribute_id ?? -1;
        var winds =
            Winds.Count == 0 ? 1 : Winds.Average(other => MathF.Cbrt((float)TeamMaker.Damage(wind, other) / TeamMaker.Damage(other, wind)));
        return winds + (IsFavoured(fighter) ? Favour : 0);
    }
}
