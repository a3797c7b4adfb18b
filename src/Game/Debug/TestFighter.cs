using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Data.Characters;
using Vortan.Data.Rules;

namespace Vortan.Game.Debug;

/// <summary>A fighter in a test battle, with any strength and abilities.</summary>
public sealed record TestFighter(int Id)
{
    /// <summary>The first form of the hero's wardrobe.</summary>
    private const int Windborne = 1;
    private const int HighestLevel = 9999;

    public int Level { get; init; } = 100;
    public int Stars { get; init; }
    public int Awakening { get; init; }

    /// <summary>Boards on which the basic panels are open.</summary>
    public int Boards { get; init; }

    /// <summary>How many of them have every panel open.</summary>
    public int FullBoards { get; init; }
    public IReadOnlyList<SEquipmentInfo> Pieces { get; init; } = [];

    /// <summary>Kind of shade; 0 for none.</summary>
    public int Shade { get; init; }

    /// <summary>Replace the fighter's own abilities if there are any.</summary>
    public IReadOnlyList<int> Typed { get; init; } = [];

    /// <summary>Disabled abilities, each in one form.</summary>
    public IReadOnlyCollection<(int Id, int Form)> Without { get; init; } = [];

    public CharacterMasterProxy Proxy =>
        new(Id, Level, Stars, Awakening, OriginalMasterCharacter.GetSyncedBoost(Id, Boards, FullBoards), Pieces);

    /// <summary>The first form, and each that follows.</summary>
    public IEnumerable<CharacterMasterProxy> Forms
    {
        get
        {
            var first = Proxy;
            yield return first;
            var seen = new HashSet<int> { first.form_id };
            for (
                var next = first.next_form_id;
                next > 0 && seen.Add(next) && OriginalMasterCharacter.Get_form_spec_master(Id, next) is { } row;

            )
            {
                var form = new CharacterMasterProxy(first, row);
                yield return form;
                next = form.next_form_id;
            }
        }
    }

    /// <summary>Takes the values of <see cref="TestFields"/>. Texts that aren't numbers count as 0.</summary>
    public TestFighter With(string[] wanted)
    {
        int Read(int place, int least, int most) => Math.Clamp(int.TryParse(wanted[place], out var number) ? number : 0, least, most);
        var full = Read(4, 0, PlentyFunction.PLENTY_RANK_MAX);
        return this with
        {
            Level = Read(0, 1, HighestLevel),
            Stars = Read(1, 0, PlentyFunction.Z_RANK_MAX),
            Awakening = Read(2, 0, PlentyFunction.PLENTY_RANK_MAX),
            Boards = Read(3, full, PlentyFunction.PLENTY_RANK_MAX),
            FullBoards = full,
            Shade = Read(5, int.MinValue, int.MaxValue),
        };
    }

    public FighterSheet ToSheet()
    {
        var sheet = Proxy.ToSheet(Id == CharacterID.Ondri_01_9000 ? Windborne : 0);
        // The hero starts in her first form, so that the change can be seen.
        return Limit(sheet) with { body_form_id = 0, furtherForms = [.. sheet.furtherForms.Select(Limit)] };
    }

    private FighterSheet Limit(FighterSheet sheet)
    {
        sheet = sheet with { miasma_type = Shade };
        if (Typed.Count > 0)
            return sheet with
            {
                main_ability_id = -1,
                support_ability_id = -1,
                z_ability_id = -1,
                p_ability_id = -1,
                unique_ability_list = [.. Typed.Select(static ability => new SUniqueAbilityInfo(ability, -1))],
                boost_ability_list = [],
            };
        bool IsOff(int ability) => Without.Contains((ability, sheet.form_id));
        int Left(int ability) => IsOff(ability) ? -1 : ability;
        SArtsParams Arts(SArtsParams arts) => arts with { abilityId = Left(arts.abilityId) };
        return sheet with
        {
            main_ability_id = Left(sheet.main_ability_id),
            support_ability_id = Left(sheet.support_ability_id),
            z_ability_id = Left(sheet.z_ability_id),
            p_ability_id = Left(sheet.p_ability_id),
            unique_ability_list = [.. sheet.unique_ability_list.Where(ability => !IsOff(ability.abilityId))],
            boost_ability_list = [.. sheet.boost_ability_list.Where(ability => !IsOff(ability))],
            strikeArts = Arts(sheet.strikeArts),
            shotArts = Arts(sheet.shotArts),
            specialArts = Arts(sheet.specialArts),
            extraArts = Arts(sheet.extraArts),
            ultimateArts = Arts(sheet.ultimateArts),
        };
    }
}
