using static Vortan.Battle.Btl.CharacterEnhancement;
using static Vortan.Battle.Btl.Localization;

namespace Vortan.Battle.Btl;

public enum CharacterAilment
{
    Paralyze,
    Faint,
    Poison,
    Bleeding,
    Bind,
    Flash,
    BlowFaint,
    _Num,
}

/// <summary>What battles have to know of each ailment.</summary>
/// <param name="Words">Of rank 0. Those of the other ranks follow.</param>
/// <param name="Ranks">How many ranks have words of their own.</param>
/// <param name="Holds">The fighter can't act.</param>
/// <param name="Protection">The enhancement that helps against this ailment alone; _Num when there is none.</param>
/// <param name="CountedProtection">The same for a number of uses.</param>
internal sealed record AilmentKind(Id Words, int Ranks, bool Holds, CharacterEnhancement Protection, CharacterEnhancement CountedProtection)
{
    // With its length written out, this doesn't build until a new ailment has a row.
    private static readonly AilmentKind[] kinds = new AilmentKind[(int)CharacterAilment._Num]
    {
        new(Id.Ailment_Paralyze0, 3, Holds: false, AntiAilment_Paralyze, Count_AntiAilment_Paralyze),
        new(Id.Ailment_Faint, 1, Holds: true, AntiAilment_Faint, Count_AntiAilment_Faint),
        new(Id.Ailment_Poison0, 3, Holds: false, AntiAilment_Poison, Count_AntiAilment_Poison),
        new(Id.Ailment_Bleeding0, 3, Holds: false, AntiAilment_Bleeding, Count_AntiAilment_Bleeding),
        new(Id.Ailment_Bind0, 3, Holds: true, AntiAilment_Bind, Count_AntiAilment_Bind),
        new(Id.Ailment_Flash0, 3, Holds: true, AntiAilment_Flash, Count_AntiAilment_Flash),
        new(Id.Ailment_BlowFaint, 1, Holds: true, AntiAilment_Faint, Count_AntiAilment_Faint),
    };

    /// <summary>The ailments that hold, in the order in which blows end them: both kinds of faint come first.</summary>
    public static CharacterAilment[] Holding { get; } =
    [
        .. kinds
            .Index()
            .Where(static kind => kind.Item.Holds)
            .Select(static kind => (CharacterAilment)kind.Index)
            .OrderBy(static ailment => ailment is not (CharacterAilment.Faint or CharacterAilment.BlowFaint)),
    ];

    /// <summary>Nothing for a number that is no ailment.</summary>
    public static AilmentKind? Of(CharacterAilment ailment) => kinds.ElementAtOrDefault((int)ailment);
}
