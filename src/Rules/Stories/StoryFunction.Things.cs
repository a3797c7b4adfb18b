using Category = Vortan.Data.Master.ItemCategory.Type;

namespace Vortan.Rules.Stories;

// What a player has a use for.
public sealed partial class StoryFunction
{
    private const int DeliveriesMode = 1,
        YardMode = 2,
        EquipmentMode = 7,
        OutfitsMode = 12,
        WorkshopMode = 14,
        BoardsMode = 18,
        VersusMode = 24;

    /// <summary>The place that takes each kind of thing. All others are of use from the beginning.</summary>
    private static readonly Dictionary<Category, int> takers = new()
    {
        [Category.DISPATCH] = DeliveriesMode,
        [Category.TRAINING] = YardMode,
        [Category.EQUIPMENT] = EquipmentMode,
        [Category.GENERAL] = EquipmentMode,
        [Category.AVATAR_COSTUME] = OutfitsMode,
        [Category.AVATAR_ACCESSORY] = OutfitsMode,
        [Category.BLUEPRINT] = WorkshopMode,
        [Category.PIECE] = WorkshopMode,
        [Category.SOUL] = BoardsMode,
        [Category.PVP_MESSAGE] = VersusMode,
    };

    /// <summary>Nobody finds, buys or is shown a thing before the place that takes it is open. A beginner has enough to get to know.</summary>
    public bool IsOfUse(Category type) => !takers.TryGetValue(type, out var mode) || facts.IsModeOpen(mode);

    /// <summary>The stall of an event has the event's number, and opens with it.</summary>
    public bool IsStallOpen(int stall) =>
        GetEventStoryData(stall) is not { } run || GetClosedEventMode(run.story_event_tab_group_id) == null;
}
