using Vortan.Data.Characters;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;

namespace Vortan.Data.Rules;

// Where masterworks do nothing.
public static partial class EquipFunction
{
    /// <summary>The mode of a battle against another player, or else of a stage of the story.</summary>
    public static BattleMode GetBattleType(OnlineBattleType? against, int storyId = -1) =>
        against switch
        {
            OnlineBattleType.Rating => BattleMode.Rating,
            OnlineBattleType.Casual => BattleMode.Casual,
            OnlineBattleType.Friend => BattleMode.Friend,
            OnlineBattleType.Tournament => BattleMode.Tournament,
            OnlineBattleType.Dop => BattleMode.Dop,
            _ => OfStory(storyId),
        };

    /// <summary>Events have the number of their own mode.</summary>
    private static BattleMode OfStory(int storyId)
    {
        if (storyId < 0)
            return BattleMode.None;
        var stories = StoryFunction.Mine;
        return stories.GetNumber(storyId) switch
        {
            { storyType: StoryType.Main } => BattleMode.MaineStory,
            { storyType: StoryType.Event } number => (BattleMode)(
                stories.GetEventStoryData(number.partId)?.story_event_mode_id ?? (int)BattleMode.None
            ),
            null => BattleMode.None,
            _ => BattleMode.SubStory,
        };
    }

    /// <summary>Kinds of equipment without effect there, with the fighters who wear them.</summary>
    public static IEnumerable<(int Fighter, int Kind)> IdleEquipment(IEnumerable<PartyMember> members, BattleMode mode) =>
        from member in members
        from piece in member.Pieces.Select(PartyFighters.PieceOf)
        where piece != null && EquipmentModes.CheckNoEffectEquip(Here.Master, piece.equipId, mode)
        select (member.Fighter, piece.equipId);
}
