using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Data.Master;
using Vortan.Engine;
using Vortan.Engine.Input;
using Vortan.Engine.UI;
using Vortan.Game.Battle;
using Vortan.Game.Results;
using Vortan.Game.Shell;
using Vortan.Game.Stories;
using Vortan.Game.Tutorial;
using Vortan.Game.Widgets;
using Vortan.Tests;

namespace Vortan.Tour;

/// <summary>
/// The first fights as films of somebody who reads, does what the guide shows, and otherwise plays card after card:
/// <c>--home --like first-fight-</c>. Tells how often the fight waited for words, and what was said in it.
/// </summary>
internal static class LessonStops
{
    private const int Episodes = 4,
        MostSeconds = 150;

    /// <summary>Seconds: before he touches something, and from one picture to the next.</summary>
    private const float Reaction = 1.4f,
        Reads = 2.4f,
        Picture = 1;

    public static IEnumerable<Stop> All =>
        Enumerable.Range(0, Episodes + 1).Select(static i => new Stop($"first-fight-{i}", v => new Pupil(v, $"first-fight-{i}").Learn(i)));

    private sealed class Pupil(Visitor v, string name)
    {
        private static BattleScene Scene => (BattleScene)SceneRoot.Instance.activeScene!;
        private static BattleManager Battle => Scene.Ring!.Battle;
        private static UIMenuMask Mask => GeneralRoot.Instance.uiTutorial;

        private GuidedHand? hand;
        private int card,
            frames;

        private GuidedHand Hand => hand ??= new(v, Step);

        public void Learn(int episode)
        {
            using var _ = v.Host.World.Enter();
            // He sits at a computer.
            v.Host.Input.MovePointer(v.Host.Input.ScreenSize / 2);
            if (episode == 0)
            {
                var order = BattleStart.Practice(v.Host.World, size: 1) with { ReturnTag = "Home", OnBegin = BattleCoach.Join };
                order.Setting.enemyTeam.aiDataAssetName = AiData.Gentle;
                BattleStart.Run(order);
            }
            else
                BattleStops.BeginTale(v, episode - 1);
            StartStops.Fight(v);
            // A new player's blows are weaker than this one's.
            if (episode > 0)
                foreach (var other in Battle.enemyTeam.status.varCharaStatus)
                    other.health *= 4;
            Watch();
            // The server has to hear of it before the next one.
            if (episode > 0)
                v.Until(static () => SceneRoot.Instance.activeScene is BattleResultStory { isSceneEnable: true }, "the results");
        }

        /// <summary>All sentences and calls that stand over the fight now.</summary>
        private static string Told() =>
            string.Join(
                " | ",
                Scene
                    .Hud.Owner.AllInChildren<Engine.Text.Text>()
                    .Where(text => text.Content.Contains(' ') && text.Owner.ActiveInHierarchy && text.Enabled && IsSeen(text.Owner))
                    .Select(static text => text.Content.Replace('\n', ' '))
            );

        private static bool IsSeen(SceneObject? part) =>
            part == null || part.Get<CanvasGroup>() is not { Alpha: < .3f } && IsSeen(part.Parent);

        private void Watch()
        {
            var (stops, waited, since, said, isStopped) = (0, 0f, 0f, "", false);
            var told = "";
            while (SceneRoot.Instance.activeScene is BattleScene && Battle.currentFlowRole < FlowRole.Finish && frames < MostSeconds * 60)
            {
                Step();
                var time = frames / 60f;
                if (frames % (int)(60 * Picture) == 0)
                    Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{name}.{frames / (int)(60 * Picture):000}.png"));
                if (Told() is var now && now != told)
                    Console.WriteLine($"  {name} {time, 5:0.0} s  told: {told = now}");
                var words = Mask.isShow && Mask.navi.group.Alpha > 0 ? Mask.navi.messageText.Content : "";
                var isNow = Battle.IsPausedBy(PauseOwner.Guide) || words != "" && Battle.enemyTeam.inputSource == null;
                if (isNow && !isStopped)
                    stops++;
                waited += isNow ? 1 / 60f : 0;
                if (words != said)
                {
                    if (words != "")
                        Console.WriteLine($"  {name} {time, 5:0.0} s {(isNow ? $"stop {stops}" : "  line")}: {words}");
                    since = time;
                }
                (isStopped, said) = (isNow, words);
                if (time - since > (words == "" ? Reaction : Reads))
                {
                    since = time;
                    Strike();
                }
            }
            Console.WriteLine($"{name}: {stops} stops, {waited:0} s of {frames / 60} s, {Battle.battleResult}");
        }

        private void Strike()
        {
            Hand.Arrange();
            if (Battle.comboModeManager.isInput)
                Battle.comboModeManager.SelectCard(0);
            else if (Battle.dokabakiManager.isActive)
                return;
            else if (Mask.isShow)
                Hand.Follow();
            else if (++card % 5 == 4)
                Hand.TouchFree();
            else if (Battle.playerTeam.CanUseRisingRush())
                Scene.Hud.Hands.Finish();
            else
                Scene.Hud.Hands.PlayCard(card % 4);
        }

        private void Step()
        {
            v.Host.World.Step(1 / 60f);
            frames++;
        }
    }
}
