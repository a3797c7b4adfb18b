/*
 * Turns a fighter's design into the data that a battle runs on. ToBattle asks one FighterActions
 * object for the documents of the arts and for the partners, and FighterSequences for the
 * sequences. The other values are constants, come from the voice and roster lookups, or follow
 * from the design's flags, name, weight and proportions.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Contests;
using Vortan.Battle.Models;
using Vortan.Battle.Sequence;
using Vortan.Content.Fighters;
using Vortan.Content.World;

namespace Vortan.Content.Battle;

/// <summary>
/// Keeps no state: each call of ToBattle builds new actions and new data, so a caller that needs
/// the same object twice must hold on to it.
/// </summary>
public static class BattlePeople
{
    /// <summary>Height of the breastbone of an average fighter.</summary>
    private const float Chest = 1.22f;
    /// <summary>
    /// Goes with the Body_Break effect, and only into a breakable design; for the others the whole
    /// body entry is null.
    /// </summary>
    private const int ClothesBreak = 24;

    /// <summary>The counter value while a fighter is a shade.</summary>
    internal const int Shade = 1;

    /// <summary>
    /// Bram and Wherry get their cover sequences by exact name, so after a rename the switch falls
    /// to the default without an error. A weight below 1 adds the extra combo action: .95 gets it,
    /// 1 doesn't. A height proportion of 1.1 puts the chest at 1.22 * 1.1 = 1.342.
    /// </summary>
    public static BattleCharacterData ToBattle(this FighterDesign design)
    {
        var actions = new FighterActions(design);
        // Each art has a document of its own, which others may borrow.
        var (special, extra, ultimate, form) = (
            actions.Take("SpecialArts"),
            actions.Take("Extra"),
            actions.Take("UltimateArts"),
            actions.Take("Form")
        );
        // Constructor arguments run before the initializer, so this Take follows the four above,
        // and Partners is read after all five. Keep that order, because they all ask the same
        // object.
        return new(FighterSequences.Of(design), [actions.Take("")])
        {
            specialArts = new()
            {
                kelvoDocument = special,
                finishDieReactionStartOnBlowOff = true,
                comboModeFinishAlone = design.FinishesAlone,
                comboModeFinishSkip = design.StrikesAtOnce,
            },
            extraArts = new() { kelvoDocument = extra },
            ultimateArts = new() { kelvoDocument = ultimate },
            formChangeData = new() { kelvoDocument = form },
            comboModeActionOverride = new() { extraActions = design.Temper.Weight < 1 ? [new ResultActions("ComboModeOffenseExtra")] : [] },
            kelvoDocumentsForOpponents = FighterActions.ForOpponents(design),
            kelvoDocumentsForTeammate = FighterActions.ForTeammates(design),
            kelvoDocumentsForPictures = [FighterActions.ForPictures(design)],
            initializers = design.Initializers,
            formModelOrder = design.HasShade ? [new(0), new(Shade) { isShade = true }] : [new()],
            partnerCharacterDataList = actions.Partners,
            coverChangeType = design.Covers,
            extraCoverInfo = design.Name switch
            {
                "Bram" => new()
                {
                    sequenceId = FighterSequences.CoverAndStrike,
                    entryActionName = "CoverInWall",
                    exitActionName = "CoverOutWall",
                },
                "Wherry" => new()
                {
                    sequenceId = FighterSequences.CarryOff,
                    entryActionName = "RescueIn",
                    exitActionName = "RescueOut",
                    isRescueChange = true,
                    dopCoverEntryActionName = "DopRescueIn",
                },
                _ => new(),
            },
            itemNodePaths = design.Items,
            accesory = design.Hat,
            body = design.IsBreakable
                ? new()
                {
                    effectTemplate_1P = "Body_Break",
                    uniqueSoundID = ClothesBreak,
                    targetCategory =
                        AttackInfo.CategoryFlag.SpecialArts | AttackInfo.CategoryFlag.UltimateArts | AttackInfo.CategoryFlag.RisingRush,
                }
                : null,
            isPolished = design.IsPolished,
            turnsToBronze = design.TurnsToBronze,
            afterImage = design.LeavesBehind,
            chestHeight = Chest * design.Proportions.Height,
            armorEffectOffsetZ = design.IsArmed ? .4f : 0,
            shotEffect = "Ball",
            explosionEffect = "Blast",
            uniqueSoundCueSheetName = Voices.Effects(design.Tread),
            // A change of form keeps the voice.
            uniqueVoiceCueSheetName = Voices.Calls(Roster.Get(design.Id).Name),
            element = design.Attribute,
        };
    }
}
