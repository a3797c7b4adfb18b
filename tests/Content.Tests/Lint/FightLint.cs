/*
 * Checks one fighter's data for names and numbers that lead nowhere. The constructor gathers what
 * exists: his actions, motions, cameras, things and sounds. Check then walks the keys of his
 * actions, of those he lends to opponents and teammates and of those for pictures, then his rising
 * rush, his items' nodes and his sequences. The Need methods compare each name with the gathered
 * sets and add a line to gaps when it is missing, so the walk goes on after a fault.
 */
using Vortan.Battle.Actions;
using Vortan.Battle.Actors;
using Vortan.Battle.Sequence;
using Vortan.Content;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Sound;
using CueSheetType = Vortan.Battle.Actions.Keys.Sound.CueSheetType;
using Keys = Vortan.Battle.Actions.Keys;

namespace Vortan.Tests.Lint;

/// <summary>Checks that everything exists that a fighter's way of fighting names: an action without its label leaves a battle waiting.</summary>
public sealed class FightLint
{
    /// <summary>Actions that the rules start by themselves.</summary>
    private static readonly string[] needed =
    [
        "Idle",
        "Die",
        "FinishDie",
        "ChangeIn",
        "ChangeOut",
        "ForceChangeOut",
        "DemoStart",
        "DemoWin",
        "DmgStatusFaint",
        "AutoGuardSuccess",
        "AutoGuardLastSuccess",
        "AutoGuardEnd",
        "DogHF1",
        "DogHL1",
        "DogHR1",
        "DogBF1",
        "DogBlow",
        "DogBlowOnly",
        "LeftVanish",
        "RightVanish",
        "FrontStep",
        "BackStep",
        "LeftStep",
        "RightStep",
        "CoverInWall",
        "CoverOutWall",
        "NormalAttackCrashA",
        "NormalAttackCrashB",
        "DokabakiStartA",
        "DokabakiStartB",
        "DokabakiShot",
        "DokabakiA",
        "DokabakiB",
        "DokabakiAttackWin",
        "DmgSkillDokabakiAttack",
        "DokabakiShotWin",
        "DokabakiShotLose",
        "FormChangeIn",
        "FormChangeOut",
        "FormReturnIn",
        "FormReturnOut",
        "ComboModeOffenseShot",
        "ComboModeOffenseSpecial",
        "ComboModeOffenseExtraGiantSwing",
        "ComboModeOffenseExtraFrankensteiner",
        "ComboModeOffenseStrikeLaunchSideA",
        "ComboModeOffenseStrikeBlowDownD",
        "ComboModeOffenseChase",
        "ComboModeDefenseChase",
        "ComboModeOffenseCharge",
        "ComboModeOffenseGather",
        "ComboModeOffenseFinish",
        "ComboModeOffenseBlow",
        "ComboModeOffenseBlowMulti",
        "ComboModeOffenseEscape",
        "ComboModeDefenseEscape",
    ];

    /// <summary>
    /// Shared by the checks of all fighters and only read after it is built.
    /// </summary>
    private static readonly HashSet<int> commonSounds = [.. CueSheets.BattleCommon().CueIds];

    private readonly FighterDesign design;
    private readonly BattleCharacterData data;
    /// <summary>
    /// His own actions by name. Those lent to opponents are kept apart in forOpponents, because
    /// only an Opponent key may name them.
    /// </summary>
    private readonly Dictionary<string, Vortan.Battle.Actions.Action> actions;
    private readonly Vortan.Battle.Actions.Action[] forOpponents;
    private readonly HashSet<string> clips,
        cameras,
        things;
    private readonly HashSet<int> sounds,
        calls;
    /// <summary>
    /// Has to be set by an initializer: the constructor body already adds to it through Cues.
    /// </summary>
    private readonly SortedSet<string> gaps = new(StringComparer.Ordinal);

    private FightLint(FighterDesign design, BattleCharacterData data)
    {
        (this.design, this.data) = (design, data);
        // ToDictionary throws on a repeated name, so only the first action of a name is kept here;
        // Check compares the counts and turns the difference into a gap.
        actions = data.Document.actions.DistinctBy(action => action.name).ToDictionary(action => action.name!);
        forOpponents = [.. data.kelvoDocumentsForOpponents.SelectMany(static document => document.Read().actions)];
        clips = [.. MotionLibrary.For(design.Temper).Select(motion => motion.Name)];
        cameras = [.. CameraMotions.For(design.Temper).Select(camera => camera.Name)];
        things = [.. design.Temper.Finales.SelectMany(static end => end.Things).Select(thing => thing.Name)];
        (sounds, calls) = (Cues(data.uniqueSoundCueSheetName), Cues(data.uniqueVoiceCueSheetName));
    }

    /// <returns>One line for each gap, without repetitions.</returns>
    public static IReadOnlyCollection<string> Check(FighterDesign design, BattleCharacterData data)
    {
        var lint = new FightLint(design, data);
        foreach (var name in needed)
            lint.NeedAction(name, "the rules");
        // Distinct numbers are counted against distinct names: the numbers 1, 2, 2 under the names
        // A, B, C give 2 against 3, which is a gap.
        lint.Need(
            data.Document.actions.Select(action => action.id).Distinct().Count() == lint.actions.Count,
            "two actions have one number or name"
        );
        var forTeammates = data.kelvoDocumentsForTeammate.SelectMany(static document => document.Read().actions).ToArray();
        // The numbers are held against this fighter's own actions, not against those of each
        // possible opponent or teammate.
        lint.Need(
            !lint.forOpponents.Concat(forTeammates).Any(guest => data.Document.actions.Exists(own => own.id == guest.id)),
            "an action for others has the number of one that they have already"
        );
        // At least one action for pictures must have the number 0.
        lint.Need(
            data.kelvoDocumentsForPictures.SelectMany(static document => document.Read().actions).Any(static action => action.id == 0),
            "nothing that he does for a picture"
        );
        // Keys of lent and picture actions go through the same lookups as his own, so an action or
        // label that they name must be in his own document.
        foreach (
            var action in data
                .Document.actions.Concat(lint.forOpponents)
                .Concat(forTeammates)
                .Concat(data.kelvoDocumentsForPictures.SelectMany(static document => document.Read().actions))
        )
        foreach (var key in action.timeline.keys)
            lint.CheckKey($"action {action.name}", key.data);
        foreach (var strike in data.comboModeActionOverride.strikeActions.Concat(data.comboModeActionOverride.extraActions))
            lint.NeedAction(strike.offenseAction, "his rising rush");
        // Only the last part of a path is compared, so "Root/Arm/Hand" needs a node Hand. Without
        // a slash LastIndexOf gives -1 and the whole path is taken.
        foreach (var path in data.itemNodePaths)
            lint.Need(Rig.Names.Contains(path[(path.LastIndexOf('/') + 1)..]), $"no node {path}, which his items name");
        lint.CheckSequences();
        return lint.gaps;
    }

    /// <summary>
    /// A missing sheet is a gap by itself and leaves an empty set, so the cues used from it are
    /// reported as well.
    /// </summary>
    private HashSet<int> Cues(string sheet)
    {
        if (ContentPack.CueSheets.TryGetValue(sheet, out var create))
            return [.. create().CueIds];
        gaps.Add($"{design.Name}: no cue sheet {sheet}");
        return [];
    }

    /// <summary>
    /// The fighter's name leads the line, and the set drops a gap that is found again in the same
    /// place.
    /// </summary>
    private void Need(bool isThere, string gap)
    {
        if (!isThere)
            gaps.Add($"{design.Name}: {gap}");
    }

    /// <summary>
    /// A null or empty name is a gap too, unless an action bears it; callers for which an empty
    /// name is allowed test for it first.
    /// </summary>
    private void NeedAction(string? name, string by) =>
        Need(name != null && actions.ContainsKey(name), $"no action {name}, which {by} names");

    /// <summary>
    /// Null and None stand for no node and pass.
    /// </summary>
    private void NeedNode(CharacterNode.Id node, string by) =>
        Need(
            node is CharacterNode.Id.Null or CharacterNode.Id.None || Rig.Names.Contains(node.ToString()),
            $"no node {node}, which {by} names"
        );

    /// <summary>
    /// A negative id means that no sound is played.
    /// </summary>
    private void NeedCue(HashSet<int> cues, int id, string by) => Need(id < 0 || cues.Contains(id), $"no sound {id}, which {by} names");

    private void CheckKey(string by, Keys.KeyImplBase? key)
    {
        // Null and key types without a case here match nothing and pass.
        switch (key)
        {
            case Keys.Motion motion:
                Need(clips.Contains(motion.animationClip.reference!), $"no motion {motion.animationClip.reference}, which {by} names");
                break;
            case Keys.State state:
                Need(clips.Contains(state.stateName), $"no motion {state.stateName}, which {by} names");
                break;
            case Keys.Camera camera:
                foreach (var film in camera.Films.Where(static film => film.reference != null))
                    Need(cameras.Contains(film.reference!), $"no camera {film.reference}, which {by} names");
                break;
            case Keys.Effect effect:
                NeedNode(effect.launcherNode.nodeId, by);
                NeedNode(effect.positionParentNode.nodeId, by);
                break;
            case Keys.Hitbox blow:
                CheckHit(by, HitReaction.Of(blow));
                break;
            case Keys.Projectile shot:
                NeedNode(shot.launcherNode.nodeId, by);
                CheckHit(by, HitReaction.Of(shot));
                // The name of the last damage action counts only when the shot overrides it;
                // otherwise it may be anything.
                if (shot.overrideLastDamage)
                    NeedAction(shot.lastDamageStateName, by);
                break;
            case Keys.Sound sound:
                NeedCue(
                    sound.cueSheetType switch
                    {
                        CueSheetType.Common => commonSounds,
                        CueSheetType.UniqueVoice => calls,
                        _ => sounds,
                    },
                    sound.cueId,
                    by
                );
                break;
            // Only SetAction is checked, as its stringValue is then the name of an action. It is
            // sought among the actions lent to opponents, not among his own.
            case Keys.Opponent { method: Keys.Opponent.Method.SetAction } opponent:
                Need(
                    Array.Exists(forOpponents, action => action.name == opponent.stringValue),
                    $"no action {opponent.stringValue} for the opponent, whom {by} leads"
                );
                break;
            case Keys.Script { scriptObject.reference: ShowThing shown }:
                Need(things.Contains(shown.thing), $"no thing {shown.thing}, which {by} shows");
                NeedNode(shown.node, by);
                break;
            case Keys.Script { scriptObject.reference: PlayPartnerAction shown }:
                // An index outside the partner list gives null and so a gap, not an exception. The
                // partner's documents are merged before the search, so the action may stand in any
                // of them.
                Need(
                    data.partnerCharacterDataList.ElementAtOrDefault(shown.partnerIndex) is { } partner
                        && DocumentHolder.Merge(partner.kelvoDocuments).actions.Exists(action => action.name == shown.actionName),
                    $"no action {shown.actionName} for the partner whom {by} shows"
                );
                break;
            case Keys.Branch branch:
                NeedAction(branch.action.actionName, by);
                // The label matters only when the branch jumps to one. A null label becomes empty,
                // which NeedLabel lets pass.
                if (branch.frameFactor == Keys.Branch.FrameFactor.Label)
                    NeedLabel(branch.action.actionName, branch.label ?? "", by);
                break;
        }
    }

    /// <summary>What a hit sends to its target: all fighters have the same reactions, so they can be checked here.</summary>
    private void CheckHit(string by, HitReaction reaction)
    {
        NeedAction(reaction.action, by);
        NeedCue(commonSounds, reaction.seCueId, by);
        NeedCue(calls, reaction.voiceCueId, by);
    }

    /// <summary>
    /// An empty label asks for nothing. If the action itself is missing, a label in it is reported
    /// besides the action.
    /// </summary>
    private void NeedLabel(string action, string label, string by) =>
        Need(
            label == "" || (actions.TryGetValue(action, out var found) && found.timeline.labels.Exists(known => known.name == label)),
            $"no label {label} in {action}, which {by} names"
        );

    private void CheckSequences()
    {
        // The ids are gathered before the walk, so a sequence may lead to one that stands later in
        // the list.
        var ids = data.sequenceInfo.sequenceList.Select(sequence => sequence.id).ToHashSet();
        void NeedSequence(Candidate candidate, string by) =>
            Need(ids.Contains(candidate.sequenceId), $"no sequence {candidate.sequenceId}, which {by} names");

        // The place in the candidate table is the number of the CandidateType: the list at index 0
        // belongs to the type with the value 0.
        foreach (var (type, candidates) in data.sequenceInfo.candidateTable.Index())
        foreach (var candidate in candidates)
            NeedSequence(candidate, $"{(CandidateType)type}");
        foreach (var sequence in data.sequenceInfo.sequenceList)
        {
            // Playing holds the action that runs on from phase to phase. After a phase with action
            // A and label x, one with no action and label y has y looked up in A.
            var (by, playing) = ($"sequence {sequence.id}", "");
            foreach (var phase in sequence.phaseAction)
            {
                // The assignment inside the call comes first, so the label check below already
                // uses the new action.
                if (phase.actionName != "")
                    NeedAction(playing = phase.actionName, by);
                if (playing != "")
                    NeedLabel(playing, phase.labelName, by);
                // An attacking phase needs a Hitbox or Projectile somewhere in the timeline of the
                // running action, not just after the phase's label. With no action running yet,
                // this is a gap as well.
                if (phase.actionType == PhaseAction.ActionType.Attack)
                    Need(
                        actions.TryGetValue(playing, out var attack)
                            && attack.timeline.keys.Exists(key => key.data is Keys.Hitbox or Keys.Projectile),
                        $"{playing} never hits, but {by} attacks with it"
                    );
                // The pattern also passes over a missing defenseInfo and an empty override, which
                // name no action.
                if (phase.defenseInfo is { overrideActionName.Length: > 0 } defense)
                    NeedAction(defense.overrideActionName, by);
                foreach (var candidate in phase.branchInfo.SelectMany(branch => branch.candidateTable))
                    NeedSequence(candidate, by);
            }
        }
    }
}
