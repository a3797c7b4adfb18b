namespace Vortan.Battle.Setting;

/// <summary>The fighters of one side and the seed of its random numbers. It holds no battle state.</summary>
public sealed class TeamInfo
{
    [NonSerialized]
    private List<FighterSheet>? forms;

    [NonSerialized]
    private List<int>? map;

    /// <summary>The members in team order: the index is the character's slot.</summary>
    public List<FighterSheet> battleCharacters { get; init; } = [];

    /// <summary>The helpers of the team: only their abilities take part.</summary>
    public List<FighterSheet> backupCharacters { get; init; } = [];
    public string name { get; set; } = "";
    public int randomSeed { get; set; }

    /// <summary>Behaviour data of a side that the computer plays; empty for a person.</summary>
    public string aiDataAssetName { get; set; } = "";

    /// <summary>What this team gains beside its partner.</summary>
    public SLinkBonusRisePermyriad linkBonusRisePermyriad { get; init; }

    /// <summary>What the player's own fighter wears. Empty for the usual.</summary>
    public List<int> avatarPartsIds { get; init; } = [];

    /// <summary>The sleeve on this team's cards; -1 for the usual look.</summary>
    public int artsCardSleeveID { get; set; } = -1;

    /// <summary>Every form of every member, slot after slot.</summary>
    public IReadOnlyList<FighterSheet> battleCharaForms
    {
        get
        {
            UpdateCharacterForm();
            return forms!;
        }
    }

    /// <summary>The slot of each entry of <see cref="battleCharaForms"/>.</summary>
    public IReadOnlyList<int> formCharaIndexMap
    {
        get
        {
            UpdateCharacterForm();
            return map!;
        }
    }

    /// <summary>Fighters who look the same as one on the other side wear the second colours here.</summary>
    internal void TellApartFrom(TeamInfo other)
    {
        for (var i = 0; i < battleCharacters.Count; i++)
            battleCharacters[i] = TellApart(battleCharacters[i]) with
            {
                furtherForms = [.. battleCharacters[i].furtherForms.Select(TellApart)],
            };
        forms = null;

        FighterSheet TellApart(FighterSheet fighter) =>
            fighter with
            {
                clothes = fighter.clothes with
                {
                    IsOpposite = other.battleCharaForms.Any(form =>
                        form.character_id == fighter.character_id && form.clothes.IsSameOutfit(fighter.clothes)
                    ),
                },
            };
    }

    private void UpdateCharacterForm()
    {
        if (forms != null)
            return;
        forms = [];
        map = [];
        for (var slot = 0; slot < battleCharacters.Count; slot++)
        {
            forms.Add(battleCharacters[slot]);
            forms.AddRange(battleCharacters[slot].furtherForms);
            while (map.Count < forms.Count)
                map.Add(slot);
        }
    }
}

public readonly record struct SLinkBonusRisePermyriad(
    int health,
    int strikeAtk,
    int shotAtk,
    int strikeDef,
    int shotDef,
    int cri,
    int energyRecovery,
    int vanishRecovery
);
