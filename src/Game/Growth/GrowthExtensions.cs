using Vortan.Api;
using Vortan.Data.Rules;
using Vortan.Game.Home;
using Vortan.Game.Items;
using Vortan.Game.Tutorial;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Growth;

/// <summary>The ways to whatever makes a fighter stronger.</summary>
public static class GrowthExtensions
{
    /// <summary>Fighters who reached their highest level in a battle, until the player has been told.</summary>
    private sealed class Capped
    {
        public readonly List<int> fighters = [];
    }

    /// <summary>How a rise is told, in order.</summary>
    private enum RiseStep
    {
        RankUp2D,
        RankUp3D,
        Plenty,
    }

    private static RiseStep StepOf(FighterNews news) =>
        news.NewRank <= news.OldRank ? RiseStep.Plenty
        : SkillWords.IsAbilityRank(news.OldRank, news.NewRank) ? RiseStep.RankUp3D
        : RiseStep.RankUp2D;

    private static bool IsCapped(int fighter) => Player.unit.GetUnit(fighter) is { } unit && unit.level >= Rise.Fighter(unit).level_max;

    extension(SceneRoot root)
    {
        /// <summary>Goes to a fighter's boards, or says what opens them.</summary>
        /// <param name="boardClass">The newest board when 0.</param>
        public IEnumerator VisitBoards(int fighter, int boardClass = 0) =>
            root.Enter<SoulBoostBoardScene>(screen => screen.Setting(fighter, boardClass));

        /// <summary>Shows what ribbons brought each fighter: first new stars, then new abilities, then awakenings alone.</summary>
        /// <param name="flow">Lies over the page. From the first new star to the last one, the page is blurred and grey.</param>
        /// <param name="onBoards">Hears whose boards the player wants to see afterwards. Without it, no way there is offered.</param>
        internal IEnumerator RiseProc(IEnumerable<(int Fighter, FighterNews News)> risen, Canvas flow, Action<int>? onBoards = null)
        {
            var (camera, isFirst) = (root.General.finalCamera, true);
            var all = risen.OrderBy(static told => StepOf(told.News)).ToArray();
            foreach (var (fighter, news) in all)
            {
                var step = StepOf(news);
                if (step != RiseStep.Plenty && isFirst)
                {
                    isFirst = false;
                    camera.PlayMenuFadein(flow, isGray: true);
                    // Its last picture stays until the fighter comes. The page below would flash between them.
                    yield return root.Over<RankupCutin>(onClose: _ => root.General.UIFade.KeepPicture());
                }
                const SceneRoot.SceneChangeProductionType Type = SceneRoot.SceneChangeProductionType.Dissolve;
                if (step == RiseStep.RankUp3D)
                    yield return root.Over<RankUp>(page => page.Setting(fighter, news), onClose: _ => Clear(), type: Type);
                else
                    yield return root.Over<RankUpCardProduction>(page => page.Setting(fighter, news), onClose: _ => Clear(), type: Type);
                if (news.IsAwakened)
                    yield return root.Ask<PlentyIconChangeDialog>(
                        dialog => dialog.Setting(fighter, news, onBoards != null && !root.IsShut<SoulBoostBoardScene>()),
                        dialog =>
                        {
                            if (dialog.IsJump)
                                onBoards?.Invoke(fighter);
                        }
                    );

                // The last one dissolves into the page as it usually is.
                void Clear()
                {
                    if (fighter == all[^1].Fighter)
                        camera.PlayMenuFadeOut(flow);
                }
            }
        }

        /// <summary>Goes to the boards of the first fighter who can awaken, where the lesson about it begins.</summary>
        internal void VisitAwakening() =>
            root.Open<SoulBoostBoardScene>(static board =>
                board.Setting(PlentyFunction.GetBeforeTutorialCharacterId(), isPlentyTutorial: true)
            );

        /// <summary>Introduces awakening as soon as ribbons have made it possible. Ask for it after the ribbons were told.</summary>
        /// <param name="boards">The fighter whose boards the player has asked for meanwhile; 0 for none.</param>
        public IEnumerator AwakeningTutorialProc(int boards = 0)
        {
            if (
                !Player.Tutorial.isRequireTutorial((int)Unlock.PLENTY)
                || Master.game_mode_introduction.GetData((int)Unlock.PLENTY) is not { } row
            )
            {
                if (boards != 0)
                    yield return root.VisitBoards(boards);
                yield break;
            }
            yield return GameModeLockFlow.Introduce(root, row, isLed: true);
            root.General.promotingPurchases.SetTutorial(true);
            root.VisitAwakening();
        }

        /// <summary>After a draw, offers the boards of each awakened fighter, until the player accepts one.</summary>
        internal IEnumerator AwakenedProc(IEnumerable<int> awakened)
        {
            foreach (var fighter in awakened)
            {
                var isDecide = false;
                yield return root.Ask<PlentySoulBoostTransitionDialog>(
                    dialog => dialog.Setting(fighter),
                    dialog => isDecide = dialog.isDecide
                );
                if (!isDecide)
                    continue;
                yield return root.VisitBoards(fighter);
                yield break;
            }
        }

        /// <summary>Says which fighters have reached the highest level, and offers their boards.</summary>
        public IEnumerator LevelMaxProc(IEnumerable<int> fighters)
        {
            foreach (var fighter in fighters)
            {
                // With all boards open, there is nothing to offer.
                if (Player.unit.GetUnit(fighter) is not { isBoostMax: false })
                {
                    PlayerEvents.Current.Raise(new CharacterGrown(fighter));
                    continue;
                }
                var isJump = false;
                yield return root.Ask<CharacterLevelMaxDialog>(dialog => dialog.Setting(fighter), dialog => isJump = dialog.IsJump);
                if (!isJump)
                    continue;
                yield return root.VisitBoards(fighter);
                if (!root.IsShut<SoulBoostBoardScene>())
                    yield break;
            }
        }

        /// <summary>Notes who has reached the highest level in a battle. <see cref="CappedProc"/> tells it after the result.</summary>
        public void NoteCapped(IEnumerable<ExperienceInfo> gains) =>
            root.State<Capped>()
                .fighters.AddRange(
                    gains.Where(static gain => gain.ExperienceReal > 0 && IsCapped(gain.Id)).Select(static gain => (int)gain.Id)
                );

        /// <summary>Says once which fighters have reached the highest level, and offers their boards.</summary>
        public IEnumerator CappedProc()
        {
            // The next board may have been opened meanwhile, or the account has changed.
            int[] capped = [.. root.State<Capped>().fighters.Distinct().Where(IsCapped)];
            root.State<Capped>().fighters.Clear();
            return root.LevelMaxProc(capped);
        }

        /// <summary>Where fighters can train, and until when those train who are there.</summary>
        public IEnumerator DownloadTrainingSpot(byte selectType = 0)
        {
            yield return Server.GetTrainingSpot(selectType);
            PlayerEvents.Current.Raise(new FooterStale());
        }

        /// <summary>Ends lessons in the yard and tells what was learnt; who cannot rise further hears it at the end.</summary>
        internal IEnumerator CollectTraining(IReadOnlyList<int> spots, bool isEarly = false)
        {
            var capped = new List<int>();
            foreach (var (i, spot) in spots.Index())
                yield return root.CollectTraining(spot, isEarly, i == spots.Count - 1, capped);
            // The player may go on to the boards instead of the yard, which books the reminders otherwise.
            TrainingFieldSelect.Remind();
            yield return root.LevelMaxProc(capped);
        }

        private IEnumerator CollectTraining(int spot, bool isEarly, bool isLast, List<int> capped)
        {
            GetResultTrainingResponse? answer = null;
            var before = Player.unit.unitInfo.ToDictionary(static unit => unit.id, static unit => (unit.exp, Fighter: Rise.Fighter(unit)));
            yield return Server.GetResultTraining(
                new GetResultTrainingRequest(0, spot, (short)(isEarly ? 1 : 0), TimeFunction.NowUnixTime),
                result => answer = result
            );
            if (answer?.ConclusiveGainExpList.FirstOrDefault() is not { } gain || Player.unit.GetUnit(gain.CharacterId) is not { } unit)
                yield break;
            var (exp, fighter) = before[unit.id];
            yield return root.Open<TrainingResult>(dialog => dialog.Setting(fighter, Rise.Fighter(unit), exp, unit.exp, isLast));
            if (unit.exp > exp && unit.level >= Rise.Fighter(unit).level_max)
                capped.Add(unit.id);
        }
    }
}
