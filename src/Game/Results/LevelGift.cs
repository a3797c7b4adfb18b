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

        var board = BoardPlan.Of(DataBaseRoot.Original, unit.id, unit.boost.Count, unit.boost[^1].Released, isAwakened: false);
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

    /// <summary>All who have reached such a level stand together. The first one's gift is told.</summary>
    public static IEnumerator Celebrate(SceneRoot root, IEnumerable<ExperienceInfo> gains)
    {
        (ExperienceInfo Gain, string Gift)[] gifts =
        [
            .. gains.Select(gain => (gain, Of(root.World, gain)!)).Where(static risen => risen.Item2 != null),
        ];
        if (gifts.Length == 0)
            yield break;
        var (first, gift) = gifts[0];
        int[] same = [.. gifts.Where(risen => risen.Gift == gift).Select(static risen => (int)risen.Gain.Id)];
        yield return root.Open<GreatMoment>(moment =>
            moment.Setting(
                Words.Of(root.World, Texts.Btl.LevelReached, Levels(first).Now),
                Words.OfFighters(root.World, same),
                gift,
                fighters: [.. same.Select(static fighter => new Celebrant(fighter))]
            )
        );
    }
}
