using Vortan.Rules.Master;

namespace Vortan.Rules.Stories;

/// <summary>The health of opponents in the Tower: each bar counts for 10,000.</summary>
public static class TowerHealth
{
    public const int Bar = 10_000;
    private const int NextBar = 1;

    /// <summary>Bars beyond the first: an opponent who changes form has one for each further form.</summary>
    public static int FurtherBarsOf(OriginalMasterData master, int opponent) =>
        master.total_battle_character.Rows(opponent) is var forms && forms.Any(static form => form.form_change_condition == NextBar)
            ? forms.Count() - 1
            : 0;

    public static int FullOf(OriginalMasterData master, int opponent) => Bar * (1 + FurtherBarsOf(master, opponent));
}
