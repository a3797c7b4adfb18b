using Vortan.Api;
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Equipment;
using Vortan.Game.Growth;
using Vortan.Game.Moments;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Results;

/// <summary>
/// What a fighter can do from a level on. Levels come with nearly every fight; only one that opens something is worth a moment.
/// </summary>
public static class LevelGift
{
    private static UserData Player => UserDataRoot.Instance.UserData;

    /// <summary>In words; null when he has only grown stronger.</summary>
    public static string? Of(World world, ExperienceInfo gain)
    {
        if (Player.unit.GetUnit(gain.Id) is not { } unit)
            return null;
        var (before, now) = Levels(gain);
        bool IsReached(int level) => level > before && level <= now;

        var board = unit.HighestBoard;
        if (board is { Next: not null } && IsReached(board.NeededLevel) && Player.Tutorial.isGameModeUnlockClear(Unlock.SOUL_BOOST))
            return Words.Of(world, Texts.Btl.HighEnoughForBoard, board.Class + 1);
        var wearer = PartyFighters.WearerOf(unit.id);
        var piece = EquipPiece
            .All.Where(piece => piece.Kind is { } kind && IsReached(kind.cond_level) && WearCondition.Allows(kind, wearer))
            .MaxBy(static piece => piece.Rarity);
        return piece == null ? null : Words.Of(world, Texts.Btl.CanWearNow, EquipWords.Name(world, piece.Item.equipId));
    }

    public static (int Before, int Now) Levels(ExperienceInfo gain)
    {
        var rarity = OriginalMasterCharacter.Get_property_master(gain.Id)?.character_rarity ?? 0;
        return (ExpTable.LevelOf(rarity, gain.Experience), ExpTable.LevelOf(rarity, gain.Experience + gain.ExperienceReal));
    }

    /// <summary>All who have reached the same thing stand together. Only the first one's gift is told.</summary>
    public static IEnumerator Celebrate(SceneRoot root, IEnumerable<ExperienceInfo> gains)
    {
        var gifts = gains
            .Select(gain => (Fighter: (int)gain.Id, Level: Levels(gain).Now, Words: Of(root.World, gain)))
            .Where(static gift => gift.Words != null)
            .ToArray();
        if (gifts is not [var first, ..])
            yield break;
        int[] together =
        [
            .. gifts.Where(gift => gift.Level == first.Level && gift.Words == first.Words).Select(static gift => gift.Fighter),
        ];
        yield return root.Open<GreatMoment>(moment =>
            moment.Setting(
                Words.Of(root.World, Texts.Btl.LevelReached, first.Level),
                Words.OfFighters(root.World, together),
                first.Words!,
                fighters: [.. together.Select(static fighter => new Celebrant(fighter))]
            )
        );
    }
}
