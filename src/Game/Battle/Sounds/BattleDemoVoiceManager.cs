using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Row = Vortan.Rules.Master.character_voice_correlation_master.Data;

namespace Vortan.Game.Battle.Sounds;

/// <summary>
/// What the player's fighters say when a battle begins and when one takes another's place. A line may be meant for a certain
/// person or for people of a kind; without a special line, a fighter says a general one.
/// </summary>
public sealed class BattleDemoVoiceManager
{
    public enum VoiceCategory
    {
        ChangeVoice,
        IntroVoice,
        CoverChangeVoice,
        ExtraCoverChangeVoice,
    }

    private const int Anybody = -1;

    private readonly World world;
    private readonly Dictionary<(VoiceCategory Category, int Speaker, int Form, int Addressed), string[]> lines = [];

    public BattleDemoVoiceManager(World world, BattleSetting setting, BattleCueSheetManager sheets)
    {
        this.world = world;
        var own = setting.playerTeam.battleCharaForms;
        var opponents = setting.enemyTeam.battleCharaForms;
        // Beside a partner, only the partner's fighters have lines of their own.
        var partners = setting.playerSubTeam.battleCharaForms;
        if (own.Count > 0 && opponents.Count > 0)
            Find(VoiceCategory.IntroVoice, own[0], [opponents[0]]);
        foreach (var category in new[] { VoiceCategory.ChangeVoice, VoiceCategory.CoverChangeVoice, VoiceCategory.ExtraCoverChangeVoice })
        foreach (var speaker in own)
        foreach (var before in own.Concat(partners).GroupBy(static form => form.character_id))
            Find(
                category,
                speaker,
                [.. before],
                isGeneral: before.Key == speaker.character_id || partners.Count > 0 && partners.All(form => form.character_id != before.Key)
            );
        foreach (var sheet in lines.Values.SelectMany(static sheets => sheets))
            sheets.Register(sheet);
    }

    /// <summary>The sheet of a line for the beginning; empty when there is none.</summary>
    public string IntroVoice(FighterSheet speaker, FighterSheet opponent) => Choose(VoiceCategory.IntroVoice, speaker, opponent);

    /// <summary>The sheet of a line for a fighter who replaces another. Covers have special lines, if any.</summary>
    public string ChangeVoice(FighterSheet speaker, FighterSheet before, ChangeType type)
    {
        if (type == ChangeType.ExtraCover && Choose(VoiceCategory.ExtraCoverChangeVoice, speaker, before) is { Length: > 0 } extra)
            return extra;
        if (
            type is ChangeType.Cover or ChangeType.ExtraCover
            && Choose(VoiceCategory.CoverChangeVoice, speaker, before) is { Length: > 0 } cover
        )
            return cover;
        return Choose(VoiceCategory.ChangeVoice, speaker, before);
    }

    private string Choose(VoiceCategory category, FighterSheet speaker, FighterSheet addressed) =>
        lines.GetValueOrDefault((category, speaker.character_id, speaker.form_id, addressed.character_id)) is { Length: > 0 } found
            ? found[world.Random.Next(found.Length)]
            : "";

    /// <param name="addressed">All forms of one character: a line for any of them will do.</param>
    /// <param name="isGeneral">Only the general line is wanted.</param>
    private void Find(VoiceCategory category, FighterSheet speaker, FighterSheet[] addressed, bool isGeneral = false)
    {
        var own = ElementsOf(speaker);
        var others = addressed.Select(ElementsOf).ToArray();
        var group = GroupOf(addressed[0]);
        var rows = Master
            .character_voice_correlation_master.Rows(static row => row.character_group_id, GroupOf(speaker))
            .Where(row => row.category == (int)category && HasAnyElements(Speakers(row), own))
            .ToArray();
        var meant = isGeneral
            ? []
            : rows.Where(row =>
                    !IsGeneral(row)
                    && (row.target_character_group_id == group || row.target_character_group_id == Anybody)
                    && others.Any(elements => HasAnyElements(Targets(row), elements))
                )
                .ToArray();
        lines[(category, speaker.character_id, speaker.form_id, addressed[0].character_id)] =
        [
            .. (meant.Length > 0 ? meant : rows.Where(IsGeneral).Take(1)).Select(static row => row.voice_asset_name),
        ];
    }

    private static int GroupOf(FighterSheet fighter) =>
        OriginalMasterCharacter.Get_property_master(fighter.character_id)?.character_group_id ?? 0;

    private static HashSet<int> ElementsOf(FighterSheet fighter) =>
        [
            .. Master
                .character_element_correlation_master.Rows(static row => row.character_id, fighter.character_id)
                .Where(row => row.form_id == fighter.form_id)
                .Select(static row => row.element_id),
        ];

    private static bool IsGeneral(Row row) => row.target_character_group_id == Anybody && Targets(row).All(static id => id < 0);

    private static int[] Speakers(Row row) => [.. row.cond_element_id_a, .. row.cond_element_id_b, .. row.cond_element_id_c];

    private static int[] Targets(Row row) =>
        [.. row.target_cond_element_id_a, .. row.target_cond_element_id_b, .. row.target_cond_element_id_c];

    /// <summary>Three groups of three: of each group that names elements at all, one must be there.</summary>
    private static bool HasAnyElements(int[] wanted, HashSet<int> elements) =>
        wanted.Chunk(3).All(group => group.All(static id => id < 0) || group.Any(elements.Contains));
}
