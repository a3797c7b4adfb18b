using Vortan.Game.Draws;
using Vortan.Game.Stories;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Home;

/// <summary>What is shown once on the way home: scenes of events that have begun, and introductions of fighters in current draws.</summary>
public static class HomeNotices
{
    /// <summary>
    /// One thing opens by itself after each visit of the title: scenes, a new fighter or a banner. The others wait for the next one.
    /// </summary>
    private sealed class Announcement
    {
        public bool IsOver { get; set; }
    }

    /// <summary>
    /// Other scenes that are due now, in order. A new version of a scene is shown again. They aren't for the first evenings.
    /// </summary>
    private static List<int> StoryDemoIds() =>
        !Player.Tutorial.isGameModeUnlockClear(Unlock.EVENT_STORY_CHALLENGE)
            ? []
            :
            [
                .. Master
                    .story_demo.data.Where(static row => IsNew(row) && TimeFunction.IsNow(row.begin_date, row.end_date))
                    .OrderBy(static row => row.sort_no)
                    .Select(static row => row.demo_id),
            ];

    private static bool KnowsEvents =>
        Player.Tutorial.isGameModeUnlockClear(Unlock.EVENT_STORY_BONUS)
        || Player.Tutorial.isGameModeUnlockClear(Unlock.EVENT_STORY_CHALLENGE);

    private static bool IsNew(story_demo.Data row)
    {
        var place = Saved.eventNotice.ReadStoryDemoIds.ToList().IndexOf(row.demo_id);
        return place < 0
            || place < Saved.eventNotice.ReadStoryDemoVer.Count && Saved.eventNotice.ReadStoryDemoVer[place] < row.demo_version;
    }

    /// <summary>Fighters in open draws that the player doesn't have and hasn't seen introduced.</summary>
    private static IEnumerable<battleprevieworder_master.Data> Introductions =>
        Master
            .battleprevieworder_master.data.Where(static row =>
                TimeFunction.IsNow(row.start_date, row.end_date)
                && !Saved.eventNotice.BattleprevieworderIds.Contains(row.battleprevieworder_master_id)
                && Player.unit.GetUnit(row.preview1_player_chara_id) == null
                && Master.gasha_series.GetData(Master.gasha_pack.GetData(row.gasha_pack_id)?.gasha_series_id ?? -1) is { } draw
                && NewDraws.IsOpen(draw)
            )
            .OrderBy(static row => row.sort_id);

    extension(SceneRoot)
    {
        /// <summary>The first introduction that is due.</summary>
        public static battleprevieworder_master.Data? NextIntroduction => Introductions.FirstOrDefault();
    }

    extension(SceneRoot root)
    {
        /// <summary>Scenes of the open events that the player has not seen.</summary>
        public List<int> NoticeDemoIds() =>
            [
                .. Master
                    .story_event.data.Where(row =>
                        row.story_event_notice_demo_id != -1
                        && !Saved.eventNotice.ReadStoryDemoIds.Contains(row.story_event_notice_demo_id)
                        && Player.Tutorial.isGameModeUnlockClear(StoryFunction.GetEventTabUnlockType(row.story_event_tab_group_id))
                        && TimeFunction.IsNow(row.event_display_begin_date, row.event_display_end_date)
                    )
                    .Select(static row => row.story_event_notice_demo_id),
            ];

        /// <summary>The way home, past the scenes of new events and the new fighters that the player has not seen yet.</summary>
        public SceneRequest ChangeToHomeOrNews() =>
            root.DueScenes(KnowsEvents) is { Count: > 0 } due
                ? root.Tell(due, () => root.ChangeToIntroductions())
                : root.ChangeToIntroductions();

        /// <summary>Whether something may open by itself. After that, nothing else may.</summary>
        public bool TakeAnnouncement()
        {
            var state = root.State<Announcement>();
            var isFree = !state.IsOver;
            state.IsOver = true;
            return isFree;
        }

        /// <param name="next">Leads on.</param>
        public SceneRequest Tell(List<int> scenes, Action next)
        {
            root.TakeAnnouncement();
            return root.Open<EventNoticeDemoScene>(page => page.Setting(scenes, next));
        }

        /// <summary>Scenes of events that the player has not seen; if there are none, other scenes of these days.</summary>
        internal List<int> DueScenes(bool withEvents)
        {
            var due = withEvents ? root.NoticeDemoIds() : [];
            return due.Count > 0 || root.State<Announcement>().IsOver ? due : StoryDemoIds();
        }

        /// <summary>Home, where the player is told what is due.</summary>
        public SceneRequest ComeHome() => root.Open<Home>(page => page.Setting());

        /// <summary>A new fighter shows what they can do, if there is one; then the player comes home.</summary>
        private SceneRequest ChangeToIntroductions() =>
            SceneRoot.NextIntroduction is { battleprevieworder_master_id: var due } && root.TakeAnnouncement()
                ? root.Go(BackSceneInfo.To<HomeDirectionNotice>(page => page.Setting([due])), SceneRoot.SceneChangeProductionType.None)
                : root.ComeHome();
    }
}
