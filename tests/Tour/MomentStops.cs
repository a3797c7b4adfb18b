/*
 * Builds stops that show rare moments at once, by handing dialogs made-up results or by changing
 * player data and raising the event that leads there. Moment opens one scene type and fills it,
 * while Advice raises an event on a given screen and lets the game respond. The remaining stops
 * are written out in All because they need steps of their own. They share the live player data and
 * event hub of the running game, so what one stop changes there can still be seen by a later one.
 */
using Vortan.Api;
using Vortan.Content.World;
using Vortan.Data.Items;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Game.Growth;
using Vortan.Game.Items;
using Vortan.Game.Missions;
using Vortan.Game.Shell;
using Vortan.Game.Tutorial;
using Vortan.Game.Ui;
using Vortan.Game.Versus;
using Vortan.Net;
using Vortan.Tests;

namespace Vortan.Tour;

/// <summary>Great moments as players have them, without the way there.</summary>
internal static class MomentStops
{
    /// <summary>
    /// Form ids count from 1, so four forms would give 1, 2, 3 and 4.
    /// </summary>
    private static IEnumerable<int> Forms => Enumerable.Range(1, Content.Battle.Windborne.Forms.Count);

    public static IEnumerable<Stop> All =>
        [
            new(
                "moment-mission",
                static v =>
                {
                    // The screen is opened before the world is entered here, as in the other stops
                    // that use v.Open.
                    v.Open("Home");
                    using var _ = v.Host.World.Enter();
                    // Three victories.
                    var report = SceneRoot.Instance.Run(Feats.Report((145, 3)));
                    // The check is raised only after the report has finished, so that it comes
                    // when the victories have been told.
                    v.Until(() => report.IsDone, "the servers");
                    PlayerEvents.Current.Raise(new MissionCheckDue());
                    v.Wait(2);
                }
            ),
            Moment<CommonRewardDialog>(
                "moment-reward",
                static (dialog, world) => dialog.Setting("Beginner missions done!", "All missions done.")
            ),
            Moment<MissionFlarionLevelUpDialog>(
                "moment-level",
                static (dialog, _) => dialog.Setting(4, 6, [new(ItemCategory.Type.STONE, 0, 30), new(ItemCategory.Type.QUIB, 0, 20000)])
            ),
            .. Forms.Select(static form => new Stop(
                $"page-form-{form}",
                v =>
                {
                    // The page would ask about a form that has changed under it.
                    v.Open("Home");
                    // The form is changed between two screens: home is already open, and the form
                    // page is opened only afterwards and so starts with the new one.
                    using (v.Host.World.Enter())
                        UserDataRoot.Instance.UserData.unit.avatarInfo.UpdateFormId(form);
                    v.Open("AvatorFormSelect");
                    v.Wait(2);
                }
            )),
            Moment<OnlineBattleSeasonRewardDialog>("moment-season", static (moment, _) => moment.SettingBattleRank(LastSeason())),
            Moment<OnlineBattleSeasonRewardDialog>("moment-place", static (moment, _) => moment.SettingRankIn(LastSeason())),
            Advice("advice-home", "Home", new CharacterRankUpped(9000, 3)),
            Advice("advice-list", "StoryList", new CharacterGrown(9000)),
            new(
                "new-place",
                static v =>
                {
                    v.Open("Home");
                    using var _ = v.Host.World.Enter();
                    // Written before SettingFlow is called, so that the flow begins with this
                    // value and not with what the player's data held until then.
                    UserDataRoot.Instance.UserData.Tutorial.UpdateTutorialAndGameModeUnlockKVSList([
                        new(UserData.TutorialData.GAMEMODE_INTRODUCTION_END_KEY, new string('0', 100)),
                    ]);
                    GameModeLockFlow.SettingFlow(null, isHome: true);
                    // The flow opens its dialog some time after the call, so the stop waits for it
                    // by name before it lets a last second pass.
                    v.Reach("CommonRewardDialog");
                    v.Wait(1);
                }
            ),
            Moment<CharacterGetProduction>("moment-friend", static (moment, _) => moment.Setting(Cast.Get("Maro").Id, isPlenty: false)),
            Moment<RankUp>("moment-star", static (moment, _) => moment.Setting(Cast.Get("Bram").Id, new(false, 5, 6, 0, 0))),
            Moment<PlentyRewardDialog>("moment-awakened", static (moment, _) => moment.Setting(Cast.Get("Ione").Id, 0, 1)),
            Moment<BoostDoneDialog>(
                "moment-board",
                static (moment, _) =>
                {
                    // The player must own Bram, since a missing unit would fail here. Both
                    // fighters are made from this one unit and differ only in rank, 5 before and 6
                    // after, whatever rank the player has reached.
                    var unit = UserDataRoot.Instance.UserData.unit.GetUnit(Cast.Get("Bram").Id)!;
                    moment.Setting(Rise.Fighter(unit, rank: 5, awakening: 0), Rise.Fighter(unit, rank: 6, awakening: 0), newBoard: 2);
                }
            ),
            new(
                "moment-name",
                static v =>
                {
                    using (v.Host.World.Enter())
                        SceneRoot.Instance.ChangeScene("NameInput");
                    // Only the scene's tag is asked for, not whether the scene is enabled, so the
                    // stop can end while the change is still under way.
                    v.Until(static () => SceneRoot.Instance.activeScene is { sceneTag: "NameInput" }, "her jump", 60);
                }
            ),
        ];

    /// <summary>
    /// A made-up result that serves both season dialogs, each with a fresh copy. The season id
    /// comes from the first row of the master table, so that it belongs to a season the data knows;
    /// the table must not be empty.
    /// </summary>
    private static RatingTopInfoResponse LastSeason()
    {
        // Category goes in as a short, as the item's constructor takes it, and the list at the end
        // stays empty.
        RewardResult Of(ItemCategory.Type category, int id, int count) => new(0, new((short)category, id, count), []);
        return new()
        {
            PrevSeasonId = (short)DataBaseRoot.Original.rating_battle_season.data[0].season_id,
            PrevRank = 23,
            PrevSeasonRanking = 412,
            PrevSeasonReward = [Of(ItemCategory.Type.STONE, 0, 300), Of(ItemCategory.Type.QUIB, 0, 50000)],
            PrevSeasonRankingReward = [Of(ItemCategory.Type.STONE, 0, 500)],
        };
    }

    /// <summary>Something has happened, and the game has an idea what to do next.</summary>
    private static Stop Advice(string name, string screen, object happened) =>
        new(
            name,
            v =>
            {
                v.Open(screen);
                using var _ = v.Host.World.Enter();
                // Emptied before the event is raised, so that ids noted by an earlier stop do not
                // stand in the way of this advice.
                UserDataRoot.Instance.localSaveData.recommendPopCache.fulfilledShownNotificationIds.Clear();
                PlayerEvents.Current.Raise(happened);
                v.Wait(2);
            }
        );

    /// <summary>
    /// T is both the scene to open and the sign that it has arrived. The setup runs in the callback
    /// of Open, so it gets the very instance that is shown, and the stop's name also labels the
    /// wait.
    /// </summary>
    private static Stop Moment<T>(string name, Action<T, Engine.World> setup)
        where T : SceneBase =>
        new(
            name,
            v =>
            {
                using var _ = v.Host.World.Enter();
                // Whatever an earlier stop left open is closed first, since the wait below looks
                // only at the current scene.
                v.CloseAll();
                SceneRoot.Instance.Open<T>(moment => setup(moment, v.Host.World));
                v.Until(static () => SceneRoot.Instance.currentScene is T { isSceneEnable: true }, name);
                // A film begins with the moment.
                v.Frames(Guide.IsFilm ? 0 : 110);
            }
        );
}
