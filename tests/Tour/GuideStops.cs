using Vortan.Api;
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine.Input;
using Vortan.Game.Battle;
using Vortan.Game.Shell;
using Vortan.Game.Tutorial;
using Vortan.Tests;
using Lesson = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;

namespace Vortan.Tour;

/// <summary>What the shell shows only at certain times: lessons, marks, the stamp event, letters about a cup.</summary>
internal static class GuideStops
{
    private static readonly Lesson[] lessons = [Lesson.MissionAndZLevel, Lesson.EventStoryBonus, Lesson.EventStoryChallenge,
        Lesson.EventStoryOriginal, Lesson.EventStorySpecial, Lesson.EventStoryHowToPlay, Lesson.StoryDifficulty];

    public static IEnumerable<Stop> All =>
    [
        .. lessons.Select(static lesson => new Stop($"lesson-{lesson}", v =>
        {
            v.CloseAll();
            SceneRoot.Instance.Run(TutorialFunction.OpenTutorialDialog(lesson));
            v.Reach("TutorialPopupDialog");
        })),
        .. new[] { BattleCoach.Hands, BattleCoach.Cards, BattleCoach.Tricks }.Select(static (lessons, i) =>
            new Stop($"taught-{i + 1}", v => Learn(v, lessons))),
        new("invited", v =>
        {
            v.Open("Home");
            using var _ = v.Host.World.Enter();
            PlayerEvents.Current.Raise(new BattleInvitations(1, 0, 0));
            SceneRoot.Instance.Open<FooterSubView>();
            v.Reach("FooterSubView");
        }),
        new("new-title", v =>
        {
            v.Open("MissionList");
            using var _ = v.Host.World.Enter();
            const int gale = 12, openSky = 13;
            foreach (var title in new[] { gale, openSky })
            {
                var item = new Item((short)ItemCategory.Type.TITLE, title, 1);
                SceneRoot.Instance.Run(SceneRoot.Instance.Gain(ItemParameter.TAG_VIP_REWARD, [new RewardResult(0, item, [new ItemIns(0, item.CategoryId, title, [0, 0, 0, 1], 1, 1)])]));
                v.Reach("DialogItemAcquisitionDialog");
                v.Press(Finger.Find("OK"));
                v.Reach("TitlePlateRewardDialog");
                if (title == gale) v.Press(Finger.Find("Close"));
            }
        }),
        new("stamp-event", v =>
        {
            using var _ = v.Host.World.Enter();
            var (player, letter) = (UserDataRoot.Instance.UserData, UserDataRoot.Instance.localSaveData.tournamentMessageCash);
            foreach (var stamp in new[] { 0, 3, 6 }) player.Item.UpdateOtherItem(ItemCategory.Type.WISHORB, stamp, 1);
            player.Align.UpdateInSessionCooperateEventFlg(true);
            player.Align.UpdateGetCooperateEvent(new() { EndDate = TimeFunction.NowUnixTime + 40_000_000 });
            letter.UpdateData(TimeFunction.NowUnixTime, 0, "The summer cup begins on Friday.", "");
            v.Open("MissionList");
            v.Open("Home");
            v.Wait(2);
        }),
    ];

    /// <summary>Whoever tries everything that his hands can do is taught all lessons of a fight.</summary>
    private static void Learn(Visitor v, IReadOnlyList<BattleCoach.Lesson> lessons)
    {
        Key[] keys = [Key.W, Key.J, Key.K, Key.D1, Key.D2, Key.D3, Key.D4, Key.A, Key.Q, Key.E, Key.F, Key.R, Key.Enter];
        using var _ = v.Host.World.Enter();
        var (isTaught, frame, input) = (false, 0, InputQueue.Of(v.Host.World));
        BattleStart.Run(BattleStart.Practice(v.Host.World) with { ReturnTag = "Home", OnBegin = scene =>
            BattleCoach.Join(scene, lessons, () => isTaught = true) });
        v.Until(() =>
        {
            // Walking and gathering take a while; a step is short.
            var key = keys[frame / 80 % keys.Length];
            if (frame % 80 == 0) input.PressKey(key);
            if (frame % 80 == (key is Key.W or Key.K ? 79 : 5)) input.ReleaseKey(key);
            frame++;
            input.NextFrame();
            return isTaught;
        }, "the end of the lessons", 150);
    }
}
