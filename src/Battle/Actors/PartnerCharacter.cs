/*
 * Gives a fighter's companion a body and an engine of its own, while its team and the height of
 * its chest are read from the leader.
 */
using Vortan.Battle.Actions;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Actors;

/// <summary>A companion that only a fighter's actions show. The rules don't know it.</summary>
public sealed record PartnerCharacterData
{
    /// <summary>The fighter whose body the partner has.</summary>
    public int characterId { get; init; }
    public int bodySizeNum { get; init; } = 2;
    public string uniqueSoundCueSheet { get; init; } = "";
    public string uniqueVoiceCueSheet { get; init; } = "";
    public DocumentHolder[] kelvoDocuments { get; init; } = [];
    public Models.CharacterInitializer[] initializers { get; init; } = [];
}

public sealed class PartnerCharacter : IActionBody
{
    public PartnerCharacter(CharacterBase leader, PartnerCharacterData data)
    {
        (this.leader, this.data) = (leader, data);
        // The leader and data are set first because this object is handed out here, to the
        // driver's maker and the engine, while its own kelvoEngine is still null.
        kelvoEngine = new KelvoEngine(DocumentHolder.Merge(data.kelvoDocuments), leader.field.CreateDriver(this), this);
    }

    public CharacterBase leader { get; }
    public PartnerCharacterData data { get; }
    public TeamManager teamManager => leader.teamManager;
    public KelvoEngine kelvoEngine { get; }
    public Vector3 position { get; set; }
    public Quaternion rotation { get; set; } = Quaternion.Identity;
    public bool visible { get; set; }
    /// <summary>
    /// Borrows the leader's offset unturned: with the leader at (2, 0, 0), his chest at (2, 1, 0)
    /// and the partner at (5, 0, 0), this gives (5, 1, 0).
    /// </summary>
    public Vector3 chest => position + (leader.chest - leader.position);
}
