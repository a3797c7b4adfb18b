using Vortan.Battle.Setting;
using Vortan.Core;
using Vortan.Data.Characters;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Rules;
using Vortan.Game.Shell;
using Vortan.Game.Stories;
using Vortan.Game.Tandem;
using Vortan.Rules.Stories;

namespace Vortan.Tour;

/// <summary>Long ways around the equipment, each to its end.</summary>
internal static class GearStops
{
    /// <summary>Ties blank ribbons to one fighter until he has so many stars, through all that comes up meanwhile.</summary>
    private static void Tie(Visitor v, int fighter, int stars)
    {
        using var _ = v.Host.World.Enter();
        var root = SceneRoot.Instance;
        while (UserDataRoot.Instance.characterParameter.GetRank(fighter) < stars)
        {
            root.Open<Vortan.Game.Growth.MultiZPowerUseSelect>(page => page.Setup(fighter));
            v.Reach("MultiZpowerUseConfirmationDialog");
            StartStops.Press(v, "Use it");
            v.Until(
                () =>
                {
                    if (root.currentScene is { isSceneEnable: true } scene)
                    {
                        if (scene.sceneTag == "MultiZPowerUseSelect")
                            return true;
                        v.Tap(.5f, .1f);
                    }
                    return false;
                },
                "the ribbons",
                60
            );
        }
    }

    private static UserData.OwnItemInfo Held => UserDataRoot.Instance.UserData.Item;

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
                    Tie(v, UserDataRoot.Instance.UserData.unit.unitInfo.First(unit => parameter.GetRank(unit.id) == 0).id, stars: 2);
                }
            ),
            // The chest is full before a battle: room is made, and the same battle goes on.
            new(
                "gear-full",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.CloseAll();
                    // Pieces that only this machine knows of; the oldest, so that nobody tries to sell them.
                    var pieces = UserDataRoot.Instance.UserData.Item.equipItems;
                    var limit = UserDataRoot.Instance.ItemParameter.GetItemCountLimit(ItemCategory.Type.EQUIPMENT, -1);
                    for (var id = -10L; pieces.Count < limit; id--)
                        pieces.Add(new(id, 1, false, [], 0, 0, true));
                    SceneRoot.Instance.Open<StoryDetail>(page =>
                        page.Setting(DataBaseRoot.Original.story_main.data[0].story_master_normal_id)
                    );
                    v.Reach("StoryDetail");
                    StartStops.Press(v, "battleButton");
                    v.Frames(60);
                }
            ),
            new(
                "gear-full-list",
                v =>
                {
                    StartStops.Press(v, "Yes");
                    v.Reach("EquipListAndSale");
                    v.Frames(40);
                }
            ),
            new(
                "gear-full-sale",
                v =>
                {
                    StartStops.Press(v, "Sell");
                    v.Reach("EquipPowerup");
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
                    foreach (var tag in new[] { "EquipListAndSale", "StoryDetail" })
                    {
                        StartStops.Press(v, "backButton");
                        v.Reach(tag);
                    }
                    v.Frames(40);
                }
            ),
            new(
                "gear-full-fight",
                v =>
                {
                    StartStops.Press(v, "battleButton");
                    v.Reach("Select6_3");
                    v.Frames(30);
                }
            ),
            // A stage for two asks for somebody whom the team lacks: the player reads whom, and the game finds him.
            new(
                "gear-tandem",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.CloseAll();
                    var level = DataBaseRoot.Original.coop_level.data.First(static row => row.coop_sorty1_id >= 0);
                    var strangers = UserDataRoot
                        .Instance.UserData.unit.unitInfo.Select(static unit => unit.id)
                        .Where(id => !PartyFighters.ElementsOf(id).Contains(level.coop_sorty1_param1))
                        .Select(static id => new PartyMember(id));
                    var saving = SceneRoot.Instance.Run(DopUserData.SavePlayerInfo(DopType.Normal, new(strangers)));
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
                    StartStops.Press(v, "Auto team");
                    v.Reach("CommonAutoTeamingDialog");
                    StartStops.Press(v, "buildButton");
                    v.Reach("DopCharacterSelect");
                    v.Frames(60);
                }
            ),
            // Too few coins at the workshop: he is told where more come from, and goes on with everything that he has picked.
            new(
                "gear-poor-make",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.CloseAll();
                    Held.UpdateQuib(100);
                    SceneRoot.Instance.Open<Vortan.Game.Equipment.SyntheticEquipmentSelect>();
                    v.Reach("SyntheticEquipmentSelect");
                    foreach (var words in new[] { "Nine-Wind Kite", "AutoButton", "OK", "DecideButton" })
                        OpenStops.Press(v, words);
                }
            ),
            new("gear-poor-more", static v => OpenStops.Press(v, "Find more")),
            new(
                "gear-poor-again",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    Held.UpdateQuib(1_000_000);
                    OpenStops.Press(v, "Close");
                }
            ),
            new("gear-poor-confirm", static v => OpenStops.Press(v, "Pay")),
            new(
                "gear-poor-made",
                static v =>
                {
                    OpenStops.Press(v, "SyntheticButton");
                    OpenStops.Press(v, "Yes");
                    v.Wait(3);
                }
            ),
            // The same when an ability shall be taken out of a piece.
            new(
                "gear-poor-remove",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.CloseAll();
                    Held.UpdateQuib(100);
                    var piece = Held.equipItems.First(static piece =>
                        piece.ability[1].ability_id != -1 && piece.ability[2].ability_id == -1
                    );
                    SceneRoot.Instance.Open<Vortan.Game.Equipment.EquipPowerup>(screen =>
                        screen.Setting(Vortan.Game.Equipment.EquipWork.Remove, piece.id)
                    );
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
                    Held.UpdateQuib(1_000_000);
                    OpenStops.Press(v, "Close");
                }
            ),
            new("gear-poor-remove-last", static v => OpenStops.Press(v, "Pay")),
            new("gear-poor-removed", static v => OpenStops.Press(v, "Take out")),
            // A stage asks for somebody from the harbour, and the game finds a team that may go.
            new(
                "gear-terms",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.CloseAll();
                    var stage = DataBaseRoot.Original.story_master.data.First(static row => row.story_sorty1_id == 4);
                    var strangers = UserDataRoot
                        .Instance.UserData.unit.unitInfo.Select(static unit => unit.id)
                        .Where(id => !PartyFighters.ElementsOf(id).Contains(stage.story_sorty1_param1))
                        .Select(static id => new PartyMember(id))
                        .Take(6)
                        .ToArray();
                    var parties = UserDataRoot.Instance.UserData.party;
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
                    v.Reach("TutorialImagePopupDialog");
                    OpenStops.Press(v, "Close");
                }
            ),
            new("gear-terms-wishes", static v => OpenStops.Press(v, "Auto team")),
            new("gear-terms-team", static v => OpenStops.Press(v, "Build")),
            new("gear-terms-taken", static v => OpenStops.Press(v, "Yes")),
            new("gear-terms-back", static v => OpenStops.Press(v, "Save")),
        ];
}
