/*
 * Shows fighters' pages, the boards, the form, the workbench and the party in one run of stops.
 * The short ones press on whatever the stop before them left open, while the first stop of a group
 * opens its page anew. Purses are written straight into the player's data by way of Held, so that
 * a stop meets just the poor, full or nearly full purse it is about. Choose and Close help at the
 * workbench; Choose reads the active scene, which must already be EquipPowerup.
 */
using Vortan.Data.Characters;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine.Input;
using Vortan.Game.Equipment;
using Vortan.Game.Fighters;
using Vortan.Game.Growth;
using Vortan.Game.Party;
using Vortan.Game.Shell;
using Vortan.Game.Tutorial;
using Vortan.Game.Widgets;
using Group = Vortan.Data.Player.UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE;

namespace Vortan.Tour;

/// <summary>Fighters' pages on jumps and back, and what players do at the workbench with full and with empty purses.</summary>
internal static class FighterStops
{
    private const int Coins = 3_000_000;

    private static UserData.OwnItemInfo Held => UserDataRoot.Instance.UserData.Item;

    public static IEnumerable<Stop> All =>
        [
            // From what he lacks to his boards, and back to the same line.
            new(
                "jump",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.Open("CharacterListScene");
                    v.Tap(.3f, .6f);
                    v.Reach("CharacterDetailed");
                    OpenStops.Press(v, "Growth");
                }
            ),
            new(
                "jump-boards",
                static v =>
                {
                    v.Tap(.9f, .892f);
                    v.Reach("SoulBoostBoardScene");
                }
            ),
            new(
                "jump-back",
                static v =>
                {
                    OpenStops.Press(v, "backButton");
                    v.Reach("CharacterDetailed");
                }
            ),
            new("jump-list", static v => OpenStops.Press(v, "backButton")),
            // Prisms fill a purse that is too light for a board, too.
            new(
                "board-poor",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.CloseAll();
                    SceneRoot.Instance.Open<SoulBoostBoardScene>();
                    v.Reach("SoulBoostBoardScene");
                    v.Press(((SoulBoostBoardScene)SceneRoot.Instance.activeScene!).view.PlaceOf(1)!.Get<ButtonExpansion>()!);
                    // Set just before the boost is pressed, so the price is weighed against 10 and
                    // the next stop can open what covers the rest.
                    Held.UpdateQuib(10);
                    OpenStops.Press(v, "boostButton");
                }
            ),
            new("board-poor-covers", static v => OpenStops.Press(v, "Open")),
            // The hero in her form, on her page and in the party's summary.
            new(
                "form",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.CloseAll();
                    // Set before the page opens, so that the page comes up with this form already
                    // in the data.
                    UserDataRoot.Instance.UserData.unit.avatarInfo.UpdateFormId(1);
                    SceneRoot.Instance.OpenDetailedScene(CharacterID.Ondri_01_9000);
                    v.Reach("CharacterDetailed");
                    OpenStops.Press(v, "form");
                }
            ),
            new(
                "form-summary",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.Open("CharacterTop");
                    OpenStops.Press(v, "info");
                    OpenStops.Press(v, "After the change");
                }
            ),
            // Ten slots at once.
            new(
                "bench",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    // Fills the purse again, which board-poor set to 10; without this the ten
                    // upgrades would start from a nearly empty one.
                    Held.UpdateQuib(Coins);
                    v.CloseAll();
                    SceneRoot.Instance.Open<EquipPowerup>();
                    v.Reach("EquipPowerup");
                    Choose(10);
                    v.Settle();
                }
            ),
            new("bench-price", static v => OpenStops.Press(v, "decideButton")),
            new("bench-done", static v => OpenStops.Press(v, "Upgrade")),
            new("bench-details", static v => OpenStops.Press(v, "Details")),
            new(
                "bench-again",
                static v =>
                {
                    Close(v, 2);
                    OpenStops.Press(v, "OK");
                }
            ),
            // Prisms fill a purse that is too light.
            new(
                "bench-poor",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    Held.UpdateQuib(10);
                    // Drops the earlier choice, so that one piece alone is priced.
                    OpenStops.Press(v, "Clear");
                    Choose(1);
                    OpenStops.Press(v, "decideButton");
                }
            ),
            new("bench-poor-done", static v => OpenStops.Press(v, "Upgrade")),
            // A purse that is nearly full takes no more than it holds, and says so.
            new(
                "bench-rich",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    Close(v, 1);
                    // Leaves room for just 10: with a limit of 1,000, say, the purse would hold
                    // 990, and selling three pieces runs over if they bring more than 10.
                    Held.UpdateQuib(UserDataRoot.Instance.ItemParameter.GetItemCountLimit(ItemCategory.Type.QUIB, 0) - 10);
                    OpenStops.Press(v, "Sell");
                    // Chosen after Sell, because Choose asks the use current at that moment which
                    // pieces it refuses.
                    Choose(3);
                    OpenStops.Press(v, "decideButton");
                }
            ),
            new("bench-rich-sold", static v => OpenStops.Press(v, "Yes")),
            // Nobody is stronger than the strongest party.
            new(
                "team-best",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.CloseAll();
                    SceneRoot.Instance.Open<CharacterSelect>();
                    // Tests only the scene's type, then gives it 60 frames and closes what has
                    // opened over it; Reach follows on the cleared page, so that Best party is not
                    // pressed under a dialog.
                    v.Until(() => SceneRoot.Instance.activeScene is CharacterSelect, "the party");
                    v.Frames(60);
                    v.CloseAll();
                    v.Reach("CharacterSelect");
                    OpenStops.Press(v, "Best party");
                }
            ),
        ];

    private static void Choose(int count)
    {
        var bench = (EquipPowerup)SceneRoot.Instance.activeScene!;
        // Takes the first pieces in shown order that the current use does not refuse. Without a
        // Refuses check none is refused, as null is not true. Of five shown with the second
        // refused, Choose(3) takes the first, third and fourth; if too few remain, it passes on
        // those there are.
        bench.equipment.Model.Choose(
            bench.equipment.Model.Shown.Where(piece => bench.equipment.Use.Refuses?.Invoke(piece) != true).Take(count)
        );
    }

    private static void Close(Visitor v, int dialogs)
    {
        // Each press closes one dialog, so the count must match what the stops before have left
        // open.
        for (var i = 0; i < dialogs; i++)
            OpenStops.Press(v, "Close");
    }
}
