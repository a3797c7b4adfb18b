using Category = Vortan.Data.Master.ItemCategory.Type;

namespace Vortan.Rules.Stories;

// What a player has a use for.
public sealed partial class StoryFunction
{
    /// <summary>The place that takes each kind of thing. All others are of use from the beginning.</summary>
    private static readonly Dictionary<Category, int> takers = new()
    {
        [Category.DISPATCH] = GameModes.Deliveries,
        [Category.TRAINING] = GameModes.Yard,
        [Category.EQUIPMENT] = GameModes.Equipment,
        [Category.GENERAL] = GameModes.Equipment,
        [Category.AVATAR_COSTUME] = GameModes.Outfits,
        [Category.AVATAR_ACCESSORY] = GameModes.Outfits,
        [Category.BLUEPRINT] = GameModes.Workshop,
        [Category.PIECE] = GameModes.Workshop,
        [Category.SOUL] = GameModes.Boards,
        [Category.PVP_MESSAGE] = GameModes.Versus,
    };

    /// <summary>Nobody finds, buys or is shown a thing before the place that takes it is open. A beginner has enough to get to know.</summary>
    public bool IsOfUse(Category type) => !takers.TryGetValue(type, out var mode) || facts.IsModeOpen(mode);

    /// <summary>The stall of an event has the event's number, and opens with it.</summary>
    public bool IsStallOpen(int stall) =>
        GetEventStoryData(stall) is not { } run || GetClosedEventMode(run.story_event_tab_group_id) == null;
}
