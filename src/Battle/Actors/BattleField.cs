using Vortan.Battle.Actions;
using Vortan.Battle.Sequence;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Actors;

/// <summary>How one fighter fights: what he can do in each situation, and how his body does it.</summary>
public sealed class BattleCharacterData(SequenceInfo sequenceInfo, DocumentHolder[] documents)
{
    private BattleCharacterData()
        : this(new(), []) { }

    public SequenceInfo sequenceInfo { get; } = sequenceInfo;
    public DocumentHolder[] documents { get; } = documents;

    /// <summary>What the bodies of opponents and of his own team do when he has to do with them: whole actions, with numbers of their own.</summary>
    public DocumentHolder[] kelvoDocumentsForOpponents { get; init; } = [];
    public DocumentHolder[] kelvoDocumentsForTeammate { get; init; } = [];

    /// <summary>Their first action is what he does when a picture is taken.</summary>
    public DocumentHolder[] kelvoDocumentsForPictures { get; init; } = [];
    public Btl.CoverChangeType coverChangeType { get; init; }
    public ExtraCoverInfo extraCoverInfo { get; init; } = new();
    public Contests.ResultActionsOverride comboModeActionOverride { get; init; } = new();

    /// <summary>Height of the chest above the ground: where others aim.</summary>
    public float chestHeight { get; init; } = 1.2f;

    /// <summary>The number of the bit by which keys know the form.</summary>
    public int formCondition { get; init; }

    /// <summary>Who is brought down by the special arts flies at once, without reeling first.</summary>
    public bool specialArtsFinishDieReactionStartOnBlowOff { get; init; }
    public Models.CharacterInitializer[] initializers { get; init; } = [];

    /// <summary>What he carries, to be put away while he does something with it.</summary>
    public string[] itemNodePaths { get; init; } = [];

    /// <summary>What becomes of his hat, and what breaks his body. Null when nothing does.</summary>
    public Models.AccesoryFunction? accesory { get; init; }
    public Models.BodyFunction? body { get; init; }

    /// <summary>Whose colours his arts have, by the name of the wind.</summary>
    public string element { get; init; } = "";

    /// <summary>How his shots look, and how they end: for those who catch one.</summary>
    public string shotEffect { get; init; } = "";
    public string explosionEffect { get; init; } = "";
    public string uniqueSoundCueSheetName { get; init; } = "";
    public string uniqueVoiceCueSheetName { get; init; } = "";

    [NonSerialized]
    private KelvoBinaryLoader? loader;

    [NonSerialized]
    private DocumentRoot? lent;

    /// <summary>Begins to read what his body plays: once, however many bodies play it.</summary>
    public KelvoBinaryLoader LoadDocument() => loader ??= new KelvoBinaryLoader(documents);

    /// <exception cref="InvalidDataException">It cannot be read. Battles look before they begin.</exception>
    public DocumentRoot Document =>
        LoadDocument().GetRootObject() ?? throw new InvalidDataException("This fighter's action documents are damaged.");

    /// <summary>What his arts show besides light and sparks.</summary>
    public IEnumerable<string> Things =>
        Document
            .actions.SelectMany(static action => action.timeline.keys)
            .Select(static key => ((key.data as Actions.Keys.Script)?.scriptObject.reference as ShowThing)?.thing)
            .OfType<string>()
            .Distinct();

    /// <summary>The same with what others bring along for him. His own is shared by all bodies that play it and stays as it is.</summary>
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

    /// <summary>The same fighter, who does his special arts as somebody else does his.</summary>
    public BattleCharacterData WithArtsOf(BattleCharacterData lender)
    {
        LoadDocument();
        var borrower = (BattleCharacterData)MemberwiseClone();
        borrower.lent = LentArts.Of(lender);
        return borrower;
    }
}

/// <summary>The bodies of a battle, their blows and shots, and the distance between them.</summary>
public sealed class BattleField(Func<FighterSheet, BattleCharacterData> dataOf, IActorPresentation? shown = null) : IBattleField
{
    public BattleManager battle { get; private set; } = null!;
    public IActorPresentation presentation => battle.isRestoring || shown == null ? NoActorPresentation.Instance : shown;
    public DistanceManager distances { get; private set; } = null!;
    public HitboxManager hits { get; private set; } = null!;
    public ProjectileHitTestManager shots { get; private set; } = null!;

    public bool IsLoaded => true;
    public bool IsHitInProgress => hits.IsHitInProgress();
    public bool IsProjectileInProgress => shots.IsInProgress();

    public void Initialize(BattleManager battle)
    {
        this.battle = battle;
        distances = new DistanceManager(battle);
        hits = new HitboxManager(battle);
        shots = new ProjectileHitTestManager(this);
    }

    public IBattleCharacter CreateCharacter(TeamManager team, int charaIndex, int formIndex, FighterSheet sheet) =>
        new CharacterBase(this, team, charaIndex, sheet, dataOf(sheet));

    internal IKelvoDriver CreateDriver(CharacterBase chara) => shown?.CreateDriver(chara) ?? NoDriver.Instance;

    /// <summary>What everybody in the battle brings along for the bodies of a team.</summary>
    internal IReadOnlyCollection<DocumentHolder> GuestsOf(TeamManager team) =>
        [
            .. With(team.SubTeam, team).SelectMany(static mate => mate.kelvoDocumentsForTeammate),
            .. With(team.OpponentTeam.SubTeam, team.OpponentTeam).SelectMany(static opponent => opponent.kelvoDocumentsForOpponents),
        ];

    private IEnumerable<BattleCharacterData> With(TeamManager? partner, TeamManager team) =>
        team.teamInfo.battleCharaForms.Concat(partner?.teamInfo.battleCharaForms ?? []).Select(dataOf).Distinct();

    public void StepActions(TeamManager team)
    {
        foreach (var chara in team.charaList)
        {
            var engine = ((CharacterBase)chara).kelvoEngine;
            if (chara.active && !engine.oneFrameUpdateSkip)
                engine.Update(team.deltaTime);
        }
    }

    public void StepProjectiles() => shots.Step();

    public void StepHits() => hits.Step();

    public void StepPlaces()
    {
        distances.Step();
        foreach (var team in battle.Sides())
        foreach (var chara in team.charaList)
        {
            ((CharacterBase)chara).kelvoEngine.oneFrameUpdateSkip = false;
            if (chara.active)
                ((CharacterBase)chara).Step();
        }
    }

    public void OnSync() => hits.OnSync();

    public void OnBeginPhase(int phaseCount)
    {
        shots.OnBeginPhase(phaseCount);
        foreach (var team in battle.Sides())
            ((CharacterBase)team.activeChara).OnBeginPhase();
    }

    public void ForceProcessHit(IBattleCharacter owner) => shots.ForceProcessHit((CharacterBase)owner);

    public void SettleHitResult() => shots.SettleHitResult();

    public void ResumeDistanceKeeping() => distances.ResetPauseAdjustDistance();

    public void ShowArmorBreak(IBattleCharacter character) => presentation.OnArmorBroken((CharacterBase)character);

    public void PlaceCharacters() => distances.PlaceCharacters();
}
