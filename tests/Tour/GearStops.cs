/*
 * Walks through the equipment pages in groups of stops. The first stop of a group closes what is
 * open, puts the player's data into the state it needs and opens a page; the stops after it press
 * on from whatever page and data the one before left behind. A follower therefore can't run alone,
 * and the order within a group must be kept. Data set by one stop, such as the quib, the saved
 * team or a filled chest, is not put back at its end, so a group sets what it depends on itself.
 * The small helpers at the end open the bench, choose pieces, hold a finger still and close the
 * lesson.
 */
using Vortan.Battle.Setting;
using Vortan.Core;
using Vortan.Data.Characters;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Rules;
using Vortan.Game.Equipment;
using Vortan.Game.Shell;
using Vortan.Game.Stories;
using Vortan.Game.Tandem;
using Vortan.Game.Widgets;
using Vortan.Rules.Stories;
using Vortan.Tests;

namespace Vortan.Tour;

/// <summary>Long ways around the equipment, each to its end.</summary>
internal static class GearStops
{
    /// <summary>The plan's number.</summary>
    private const int NineWindKite = 2;

    /// <summary>Uses blank ribbons until a fighter has the given stars, and closes every dialog on the way.</summary>
    private static void Tie(Visitor v, int fighter, int stars)
    {
        // The stop that calls this has already entered the world, so Enter has to allow nesting.
        using var _ = v.Host.World.Enter();
        var root = SceneRoot.Instance;
        // The rank is read again in each round, so only a star that the game has really given ends
        // the loop. From 0 to 2 stars the page is opened twice if each use gives one star; a
        // fighter who already has enough stars opens nothing.
        while (UserDataRoot.Instance.characterParameter.GetRank(fighter) < stars)
        {
            root.Open<Vortan.Game.Growth.MultiZPowerUseSelect>(page => page.Setup(fighter));
            v.Reach("MultiZPowerUseSelect");
            // The cast needs the page to be the active scene, which is why Reach comes before it.
            var page = (Vortan.Game.Growth.MultiZPowerUseSelect)root.activeScene!;
            // Takes the first ribbon on show and presses the button of its cell. Shown is asked
            // anew in each round, since the ribbon of the last round may be used up. With no
            // ribbon to show there is no element 0, so the player needs one for each round.
            v.Press(((IconSelectableBase)page.ribbons.CellOf(page.ribbons.Model.Shown[0])).button!);
            v.Press(page.executeButton);
            v.Reach("MultiZpowerUseConfirmationDialog");
            StartStops.Press(v, "Use it");
            // Asked again and again until the page below is also the scene on top. What comes up
            // in between are dialogs over the page, and their number needn't be known here.
            v.Until(
                () =>
                {
                    // While a scene is missing or not yet enabled nothing is tapped, and the
                    // question is simply asked again later.
                    if (root.currentScene is { isSceneEnable: true } scene)
                    {
                        // It leads back by itself.
                        if (scene == root.activeScene)
                            return true;
                        // Some other scene lies on top. The tap closes it or moves it on, and the
                        // next round looks at what is there then.
                        v.Tap(.5f, .1f);
                    }
                    return false;
                },
                "the way back",
                60
            );
        }
    }

    /// <summary>
    /// A property and not a field, so that each stop gets the item data the player has at that
    /// moment, not what was there when the class was first used.
    /// </summary>
    private static UserData.OwnItemInfo Held => UserDataRoot.Instance.UserData.Item;

    /// <summary>
    /// Player data is looked up only inside the lambdas, so the list can be built before any of it
    /// exists. Each read makes new stops.
    /// </summary>
    public static IEnumerable<Stop> All =>
        [
            // Two stars by hand, one ribbon after the other.
            new(
                "gear-ribbons",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.CloseAll();
                    var parameter = UserDataRoot.Instance.characterParameter;
                    // Needs a fighter without stars; First throws if the player has none left.
                    Tie(v, UserDataRoot.Instance.UserData.unit.unitInfo.First(unit => parameter.GetRank(unit.id) == 0).id, stars: 2);
                }
            ),
            // A Tandem stage needs a fighter that isn't in the team. The game says so, and the automatic team has one.
            new(
                "gear-tandem",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.CloseAll();
                    // Negative ids are passed over, so the level found has a first condition for
                    // the team to miss.
                    var level = DataBaseRoot.Original.coop_level.data.First(static row => row.coop_sorty1_id >= 0);
                    // Leaves out each fighter whose elements contain the one the level asks for.
                    // If coop_sorty1_param1 is 5, a fighter with elements 2 and 5 is dropped and
                    // one with 2 and 3 stays, so no member of the saved team can meet the
                    // condition.
                    var strangers = UserDataRoot
                        .Instance.UserData.unit.unitInfo.Select(static unit => unit.id)
                        .Where(id => !PartyFighters.ElementsOf(id).Contains(level.coop_sorty1_param1))
                        .Select(static id => new PartyMember(id));
                    var saving = SceneRoot.Instance.Run(DopUserData.SavePlayerInfo(DopType.Normal, new(strangers)));
                    // The page is opened only after the save has ended, because it must find the
                    // new team and not the one before.
                    v.Until(() => saving.IsDone, "the saved team");
                    SceneRoot.Instance.Open<DopBattleDetail>(page => page.Setting(level.id));
                    v.Reach("DopBattleDetail");
                    v.Frames(40);
                }
            ),
            new(
                "gear-tandem-terms",
                v =>
                {
                    // The dialog comes up only because gear-tandem saved a team that misses the
                    // condition. With a fitting team this Reach would wait in vain.
                    StartStops.Press(v, "DecideButton");
                    v.Reach("StorySorticInsufficientDialog");
                    v.Frames(30);
                }
            ),
            new(
                "gear-tandem-team",
                v =>
                {
                    StartStops.Press(v, "yesButton");
                    v.Reach("DopCharacterSelect");
                    StartStops.Press(v, "Best party");
                    v.Reach("CommonAutoTeamingDialog");
                    StartStops.Press(v, "buildButton");
                    // The same page is waited for a second time: first as the place to ask for a
                    // team, now as the place that shows the one just built.
                    v.Reach("DopCharacterSelect");
                    v.Frames(60);
                }
            ),
            new("gear-tandem-back", static v => OpenStops.Press(v, "Save")),
            // A masterwork of pieces that the game has chosen.
            new(
                "gear-make",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.CloseAll();
                    Held.UpdateQuib(1_000_000);
                    // The party wears what other plans ask for.
                    var kite = DataBaseRoot.Original.super_equipment_blueprint.data.Find(static plan => plan.item_id == NineWindKite)!;
                    SceneRoot.Instance.Open<SyntheticEquipmentEdit>(page => page.Setting(kite));
                    v.Reach("SyntheticEquipmentEdit");
                    // The game picks the pieces here, so the stop needn't know which ones the
                    // player holds. Yes accepts its choice, and gear-make-confirm goes on from
                    // there.
                    OpenStops.Press(v, "AutoButton");
                    OpenStops.Press(v, "Yes");
                }
            ),
            new(
                "gear-make-confirm",
                static v =>
                {
                    OpenStops.Press(v, "OK");
                    OpenStops.Press(v, "DecideButton");
                }
            ),
            new(
                "gear-made",
                static v =>
                {
                    OpenStops.Press(v, "SyntheticButton");
                    OpenStops.Press(v, "Yes");
                    // No page is named that could be waited for after the making, so the stop
                    // lasts a fixed time and its frames show the result.
                    v.Wait(3);
                }
            ),
            // A new piece is marked until its page was opened.
            new(
                "gear-made-new",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    // Closes the result that gear-made has left open, which is why there is no
                    // CloseAll here. The list is then opened without a visit to the piece's own
                    // page, so its mark is still to be seen.
                    OpenStops.Press(v, "Close");
                    SceneRoot.Instance.Open<EquipListAndSale>();
                    v.Reach("EquipListAndSale");
                    v.Settle();
                }
            ),
            // The same when an ability shall be taken out of a piece.
            new(
                "gear-poor-remove",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.CloseAll();
                    // Too little for the price, so that the stops after this one get to the offer
                    // to find more.
                    Held.UpdateQuib(100);
                    // Looks for a piece whose second slot is filled and whose third is empty, -1
                    // being an empty slot. Abilities 7, 9, -1 fit; 7, -1, -1 and 7, 9, 4 don't.
                    // Each piece looked at must have three slots, and First throws if none fits.
                    var piece = Held.equipItems.First(static piece =>
                        piece.ability[1].ability_id != -1 && piece.ability[2].ability_id == -1
                    );
                    SceneRoot.Instance.Open<EquipPowerup>(screen => screen.Setting(EquipWork.Remove, piece.id));
                    v.Reach("EquipPowerup");
                    OpenStops.Press(v, "decideButton");
                }
            ),
            new("gear-poor-remove-price", static v => OpenStops.Press(v, "Choose")),
            new("gear-poor-remove-more", static v => OpenStops.Press(v, "Find more")),
            new(
                "gear-poor-remove-again",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    // The quib grows while the dialogs are still open. After Close the same
                    // removal must be payable, without being chosen again.
                    Held.UpdateQuib(1_000_000);
                    OpenStops.Press(v, "Close");
                }
            ),
            new("gear-poor-remove-last", static v => OpenStops.Press(v, "Pay")),
            new("gear-poor-removed", static v => OpenStops.Press(v, "Take out")),
            // The workbench says what is missing.
            new(
                "gear-poor-bench",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.CloseAll();
                    Held.UpdateQuib(5_000);
                    OpenBench(v);
                    v.Settle();
                }
            ),
            new(
                "gear-poor-power",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    // The bench stays open from gear-poor-bench while the quib falls from 5,000 to
                    // 100. The piece is tapped only afterwards, so it is chosen with the smaller
                    // amount.
                    Held.UpdateQuib(100);
                    v.Tap(.1f, .36f);
                    v.Settle();
                }
            ),
            new(
                "gear-many-power",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.CloseAll();
                    Held.UpdateQuib(1_000_000);
                    OpenBench(v);
                    // Ends with the question on show, which gear-many-power-done answers. The
                    // million set above has to cover all eight pieces.
                    Upgrade(v, 8);
                }
            ),
            new(
                "gear-many-power-done",
                static v =>
                {
                    OpenStops.Press(v, "Upgrade");
                    v.Wait(3);
                }
            ),
            // The chest is full before a battle: room is made, and the same battle goes on.
            new(
                "gear-full",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.CloseAll();
                    v.Open("Home");
                    // Pieces that only this machine knows of; the oldest, so that nobody tries to sell them.
                    var pieces = UserDataRoot.Instance.UserData.Item.equipItems;
                    var limit = UserDataRoot.Instance.ItemParameter.GetItemCountLimit(ItemCategory.Type.EQUIPMENT, -1);
                    // Fills the chest exactly to its limit. With 497 pieces and a limit of 500,
                    // the ids -10, -11 and -12 are added; a full chest gets none. This is the
                    // player's own list, so the pieces stay in it for the stops that follow.
                    for (var id = -10L; pieces.Count < limit; id--)
                        pieces.Add(new(id, 1, false, [], 0, 0, true));
                    SceneRoot.Instance.Open<StoryDetail>(page =>
                        page.Setting(DataBaseRoot.Original.story_main.data[0].story_master_normal_id)
                    );
                    v.Until(static () => OpenStops.IsOpen("StoryDetail"), "StoryDetail");
                    v.Settle();
                    // The full chest holds the battle up with a question. It is left open here,
                    // and gear-full-list answers it.
                    StartStops.Press(v, "battleButton");
                    v.Frames(60);
                }
            ),
            new(
                "gear-full-list",
                v =>
                {
                    StartStops.Press(v, "Yes");
                    v.Reach("EquipPowerup");
                    v.Frames(40);
                }
            ),
            new(
                "gear-full-sale",
                v =>
                {
                    // Chooses three neighbours in one row, with some frames between the taps so
                    // that each counts on its own. Sold from a chest of 500, they leave 497, which
                    // is room enough for the battle.
                    foreach (var x in new[] { .5f, .7f, .9f })
                    {
                        v.Tap(x, .36f);
                        v.Frames(10);
                    }
                    StartStops.Press(v, "decideButton");
                    v.Reach("CommonDialog");
                    StartStops.Press(v, "Yes");
                    v.Reach("EquipPowerup");
                    v.Frames(40);
                }
            ),
            new(
                "gear-full-back",
                v =>
                {
                    StartStops.Press(v, "backButton");
                    // The way back must end at the stage from which the battle was begun, not at
                    // the home page.
                    v.Reach("StoryDetail");
                    v.Frames(40);
                }
            ),
            new(
                "gear-full-fight",
                v =>
                {
                    StartStops.Press(v, "ringButton");
                    v.Reach("Select6_3");
                    v.Frames(30);
                }
            ),
            new(
                "gear-full-summary",
                static v =>
                {
                    StartStops.Press(v, "equipButton");
                    v.Reach("PartyEquipDetailDialog");
                    v.Frames(30);
                }
            ),
            // A stage needs a fighter with a certain tag. The automatic team has one.
            new(
                "gear-terms",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.CloseAll();
                    // Only conditions of kind 4 are taken, as their parameter is compared with the
                    // elements of a fighter below.
                    var stage = DataBaseRoot.Original.story_master.data.First(static row => row.story_sorty1_id == 4);
                    // The first six fighters without the wanted tag, or fewer if the player hasn't
                    // as many. One fighter with the tag would meet the condition and spoil the
                    // stops after this one.
                    var strangers = UserDataRoot
                        .Instance.UserData.unit.unitInfo.Select(static unit => unit.id)
                        .Where(id => !PartyFighters.ElementsOf(id).Contains(stage.story_sorty1_param1))
                        .Select(static id => new PartyMember(id))
                        .Take(6)
                        .ToArray();
                    var parties = UserDataRoot.Instance.UserData.party;
                    // Overwrites the party in use, which keeps these fighters until
                    // gear-terms-back saves the automatic team.
                    var saving = SceneRoot.Instance.Run(
                        Vortan.Game.Party.PartySave.Save(SceneRoot.Instance, parties.activePartyIndex, strangers, "", static () => { })
                    );
                    v.Until(() => saving.IsDone, "the saved party");
                    SceneRoot.Instance.Open<StoryDetail>(page => page.Setting(stage.story_master_id));
                    v.Reach("StoryDetail");
                    v.Settle();
                }
            ),
            new(
                "gear-terms-party",
                static v =>
                {
                    OpenStops.Press(v, "Edit");
                    CloseLesson(v);
                }
            ),
            new("gear-terms-best", static v => OpenStops.Press(v, "Best party")),
            new("gear-terms-wishes", static v => OpenStops.Press(v, "Change")),
            new("gear-terms-team", static v => OpenStops.Press(v, "Build")),
            new("gear-terms-taken", static v => OpenStops.Press(v, "Use")),
            new("gear-terms-back", static v => OpenStops.Press(v, "Save")),
            // An event strengthens some fighters. The party page marks them.
            new(
                "gear-favour",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.CloseAll();
                    // An event may favour fighters whom the player doesn't have, and then nothing
                    // would be marked. So the stage must favour at least one for whom GetUnit
                    // finds a unit; First throws if there is no such stage.
                    var stage = DataBaseRoot.Original.story_master.data.First(static row =>
                        StageFavour
                            .OfStory(row.story_master_id)
                            .Any(static favour => UserDataRoot.Instance.UserData.unit.GetUnit(favour.Fighter) != null)
                    );
                    SceneRoot.Instance.Open<StoryDetail>(page => page.Setting(stage.story_master_id));
                    v.Reach("StoryDetail");
                    v.Settle();
                }
            ),
            new(
                "gear-favour-party",
                static v =>
                {
                    OpenStops.Press(v, "Edit");
                    CloseLesson(v);
                }
            ),
            // From a fighter's equipment to the workbench, where pieces are sold, and back.
            new(
                "gear-worn",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.CloseAll();
                    SceneRoot.Instance.Open<Vortan.Game.Party.EquipChangeSelect>(static page => page.Setting(0));
                    v.Reach("EquipChangeSelect");
                    v.Tap(.1f, .54f);
                    // The tap may bring up a question, so the page has to come to rest before the
                    // scene on top is looked at. Asked too early, the question would be missed and
                    // would lie over the page in gear-worn-page.
                    v.Settle();
                    // A friend may wear it.
                    if (SceneRoot.Instance.currentScene?.sceneTag == "CommonDialog")
                        OpenStops.Press(v, "Yes");
                }
            ),
            new("gear-worn-page", static v => Hold(v, .3f, .54f)),
            new(
                "gear-worn-leave",
                static v =>
                {
                    // Closes the page that the long press of gear-worn-page has opened. Upgrade
                    // then asks before it leaves, and gear-worn-bench says Yes.
                    OpenStops.Press(v, "Close");
                    OpenStops.Press(v, "Upgrade");
                }
            ),
            new("gear-worn-bench", static v => OpenStops.Press(v, "Yes")),
            new(
                "gear-worn-sale",
                static v =>
                {
                    OpenStops.Press(v, "Sell");
                    // The taps only choose pieces. Nothing is sold before gear-worn-question and
                    // gear-worn-sold have pressed on.
                    foreach (var x in new[] { .1f, .3f, .5f })
                        v.Tap(x, .37f);
                    v.Settle();
                }
            ),
            new("gear-worn-question", static v => OpenStops.Press(v, "decideButton")),
            new("gear-worn-sold", static v => OpenStops.Press(v, "Yes")),
            new("gear-worn-back", static v => OpenStops.Press(v, "backButton")),
            // Worn by a friend, and twice of a kind.
            new(
                "gear-worn-friend",
                static v =>
                {
                    v.Tap(.25f, .18f);
                    v.Settle();
                    // Scrolls the list. The next stop taps a fixed place, so the length of this
                    // drag decides which piece it hits there.
                    v.Drag(.5f, .85f, .5f, .2f, 12);
                    v.Settle();
                }
            ),
            new(
                "gear-worn-taken",
                static v =>
                {
                    v.Tap(.9f, .78f);
                    v.Settle();
                }
            ),
            // While a cup runs, a party can be looked at as strong as it is there.
            new(
                "gear-cup",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.CloseAll();
                    var (now, cup) = (TimeFunction.NowUnixTime, DataBaseRoot.Original.tournament_set_master.data[0]);
                    // Changes the loaded master row itself, so the cup keeps this level and rank
                    // for whatever runs later.
                    Column.Set(cup, "sync_level", 500);
                    Column.Set(cup, "sync_rank", 7);
                    // The cup has begun 1,000 before now and ends 10,000,000 after it, so it is
                    // running however long the tour takes to get here.
                    UserDataRoot.Instance.UserData.Rating.UpdateTournametInfo(cup.ID, now - 1000, now + 10_000_000);
                    SceneRoot.Instance.Open<Vortan.Game.Party.CharacterSelect>();
                    CloseLesson(v);
                }
            ),
            new("gear-cup-on", static v => OpenStops.Press(v, "Strength at the cup")),
        ];

    /// <summary>The party page explains itself on the first visit only.</summary>
    private static void CloseLesson(Visitor v)
    {
        // The lesson comes up some time after the page, so an immediate look would miss it. On
        // later visits another scene is on top, and nothing is pressed.
        v.Wait(2);
        if (SceneRoot.Instance.currentScene?.sceneTag == "TutorialImagePopupDialog")
            OpenStops.Press(v, "Close");
    }

    /// <summary>A finger that stays where it is.</summary>
    private static void Hold(Visitor v, float x, float y)
    {
        // Start and end are the same, so all that is left of the drag is its length of 60, against
        // 12 for the one that scrolls. The game takes it as a long press.
        v.Drag(x, y, x, y, 60);
        v.Settle();
    }

    /// <summary>
    /// Returns once the bench is there; Upgrade relies on this, as it casts the active scene.
    /// </summary>
    private static void OpenBench(Visitor v)
    {
        SceneRoot.Instance.Open<EquipPowerup>(static screen => screen.Setting(EquipWork.PowerUp));
        v.Reach("EquipPowerup");
    }

    /// <summary>Upgrades the first pieces that can be upgraded.</summary>
    private static void Upgrade(Visitor v, int pieces)
    {
        var bench = ((EquipPowerup)SceneRoot.Instance.activeScene!).equipment;
        // Chooses through the model instead of by taps, so it doesn't matter where the pieces lie
        // or whether they are in view. A bench without a Refuses rule gives null, which is not
        // true, so its pieces pass. Of A, B and C with B refused, two pieces are A and C; if fewer
        // can be upgraded, fewer are chosen.
        bench.Model.Choose(bench.Model.Shown.Where(piece => bench.Use.Refuses?.Invoke(piece) != true).Take(pieces));
        OpenStops.Press(v, "decideButton");
    }
}
