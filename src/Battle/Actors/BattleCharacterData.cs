using Vortan.Battle.Actions;
using Vortan.Battle.Sequence;

namespace Vortan.Battle.Actors;

/// <summary>What belongs to one of a fighter's arts. Another fighter may borrow it.</summary>
public sealed record BattleArtsData
{
    public DocumentHolder kelvoDocument { get; init; } = new();

    /// <summary>In a Finisher this fighter strikes alone, before the others strike together.</summary>
    public bool comboModeFinishAlone { get; init; }

    /// <summary>The last blow of a Finisher begins with the blow itself.</summary>
    public bool comboModeFinishSkip { get; init; }

    /// <summary>A knocked-out target is blown away at once, without reeling first.</summary>
    public bool finishDieReactionStartOnBlowOff { get; init; }
}

/// <summary>What a fighter does to take another form and to come back.</summary>
public sealed record BattleMainAbilityData
{
    public DocumentHolder kelvoDocument { get; init; } = new();
}

/// <summary>A fighter's sequences and the action documents that play them.</summary>
public sealed class BattleCharacterData(SequenceInfo sequenceInfo, DocumentHolder[] kelvoDocuments)
{
    private BattleCharacterData()
        : this(new(), []) { }

    public SequenceInfo sequenceInfo { get; } = sequenceInfo;
    public DocumentHolder[] kelvoDocuments { get; } = kelvoDocuments;
    public BattleArtsData? specialArts { get; init; }
    public BattleArtsData? extraArts { get; init; }
    public BattleArtsData? ultimateArts { get; init; }
    public BattleMainAbilityData? formChangeData { get; init; }

    /// <summary>Actions that this fighter's attacks play on opponents and teammates.</summary>
    public DocumentHolder[] kelvoDocumentsForOpponents { get; init; } = [];
    public DocumentHolder[] kelvoDocumentsForTeammate { get; init; } = [];

    /// <summary>The first action is the pose for pictures.</summary>
    public DocumentHolder[] kelvoDocumentsForPictures { get; init; } = [];
    public Btl.CoverChangeType coverChangeType { get; init; }
    public ExtraCoverInfo extraCoverInfo { get; init; } = new();
    public Contests.ResultActionsOverride comboModeActionOverride { get; init; } = new();

    /// <summary>Height of the chest above the ground: where others aim.</summary>
    public float chestHeight { get; init; } = 1.2f;

    /// <summary>Metres by which the glow of armour floats before the chest, so that large weapons don't hide it.</summary>
    public float armorEffectOffsetZ { get; init; }

    /// <summary>The models of the body.</summary>
    public Models.FormModelOrderValues[] formModelOrder { get; init; } = [new()];

    public Models.CharacterInitializer[] initializers { get; init; } = [];
    public PartnerCharacterData[] partnerCharacterDataList { get; init; } = [];

    /// <summary>Props that actions can hide.</summary>
    public string[] itemNodePaths { get; init; } = [];

    /// <summary>What happens to a hat or comes out of it, and what breaks the body. Null if nothing does.</summary>
    public Models.AccesoryFunction? accesory { get; init; }
    public Models.BodyFunction? body { get; init; }

    /// <summary>Metal on the body mirrors a picture; and the last blow of a battle turns all of the body into bronze.</summary>
    public bool isPolished { get; init; }
    public bool turnsToBronze { get; init; }

    /// <summary>A thing that quick steps leave on the ground in place of after-images. Empty for most fighters.</summary>
    public string afterImage { get; init; } = "";

    /// <summary>The wind whose colours the arts have.</summary>
    public string element { get; init; } = "";

    /// <summary>How shots look and end. The target needs it, too.</summary>
    public string shotEffect { get; init; } = "";
    public string explosionEffect { get; init; } = "";
    public string uniqueSoundCueSheetName { get; init; } = "";
    public string uniqueVoiceCueSheetName { get; init; } = "";

    [NonSerialized]
    private KelvoBinaryLoader? loader;

    [NonSerialized]
    private DocumentRoot? lent;

    [NonSerialized]
    private BattleArtsData? lentArts;

    /// <summary>The special arts that this fighter plays: its own, or borrowed ones.</summary>
    public BattleArtsData? PlayedSpecialArts => lentArts ?? specialArts;

    /// <summary>Starts reading the action document, once for all bodies that share it.</summary>
    public KelvoBinaryLoader LoadDocument() =>
        loader ??= new KelvoBinaryLoader([
            .. kelvoDocuments,
            .. new[]
            {
                specialArts?.kelvoDocument,
                extraArts?.kelvoDocument,
                ultimateArts?.kelvoDocument,
                formChangeData?.kelvoDocument,
            }.OfType<DocumentHolder>(),
        ]);

    /// <exception cref="InvalidDataException">It cannot be read. Battles look before they begin.</exception>
    public DocumentRoot Document =>
        LoadDocument().GetRootObject() ?? throw new InvalidDataException("This fighter's action documents are damaged.");

    /// <summary>What the arts bring besides light and sparks, and what the body itself shows for a moment.</summary>
    public IEnumerable<string> Things =>
        Document
            .actions.SelectMany(static action => action.timeline.keys)
            .Select(static key => ((key.data as Actions.Keys.Script)?.scriptObject.reference as ShowThing)?.thing)
            .OfType<string>()
            .Concat([afterImage, accesory?.thing ?? ""])
            .Where(static name => name != "")
            .Distinct();

    /// <summary>A copy with added actions. The original is shared by all bodies that play it.</summary>
    public DocumentRoot DocumentWith(IReadOnlyCollection<DocumentHolder> guests)
    {
        if (guests.Count == 0 && lent == null)
            return Document;
        var whole = new DocumentRoot { actions = [.. Document.actions] };
        whole.OverrideActions(lent);
        foreach (var guest in guests)
            whole.OverrideActions(guest.Read());
        return whole;
    }

    /// <summary>The same fighter with another fighter's special arts.</summary>
    public BattleCharacterData WithArtsOf(BattleCharacterData lender)
    {
        if (lender.specialArts is not { } arts)
            return this;
        LoadDocument();
        var borrower = (BattleCharacterData)MemberwiseClone();
        (borrower.lent, borrower.lentArts) = (LentArts.Of(arts), arts);
        return borrower;
    }
}
