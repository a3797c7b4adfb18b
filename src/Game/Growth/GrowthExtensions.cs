using Vortan.Api;
using Vortan.Game.Items;
using Vortan.Game.Moments;
using Vortan.Net;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Growth;

/// <summary>The ways to whatever makes a fighter stronger.</summary>
public static class GrowthExtensions
{
    private static UserData Player => UserDataRoot.Instance.UserData;
    private static Net.ClientRequest Server => Net.ClientRequest.Instance;

    /// <summary>Fighters who have reached their highest level in a battle and about whom the player hasn't been told.</summary>
    private sealed class Capped
    {
        public readonly List<int> fighters = [];
    }

    private static bool IsCapped(int fighter) => Player.unit.GetUnit(fighter) is { } unit && unit.level >= Rise.Fighter(unit).level_max;

    extension(SceneRoot root)
    {
        /// <summary>Goes to a fighter's boards, or says what opens them.</summary>
        /// <param name="boardClass">The newest board when 0.</param>
        public IEnumerator VisitBoards(int fighter, int boardClass = 0)
        {
            if (Player.Tutorial.isGameModeUnlockClear(Unlock.SOUL_BOOST))
                yield return root.Open<SoulBoostBoardScene>(screen => screen.Setting(fighter, boardClass));
            else
                yield return root.OpenUnlockDialog(Unlock.SOUL_BOOST);
        }

        /// <summary>Fighters who gain a star celebrate together; an awakening has a screen of its own.</summary>
        /// <param name="isBrief">Show even a single fighter's new star in the short form.</param>
        internal IEnumerator RiseProc(IEnumerable<(int Fighter, FighterNews News)> all, bool isBrief)
        {
            var risen = all.ToList();
            var together = risen.FindAll(static told => told.News is { IsAwakened: false } news && news.NewRank > news.OldRank);
            if (together.Count > (isBrief ? 0 : 1))
            {
                var learnt = together.Where(static told => SkillWords.IsAbilityRank(told.News.OldRank, told.News.NewRank)).Select(Name);
                var names = Words.Together(root.World, [.. learnt]);
                yield return root.Open<GreatMoment>(moment =>
                    moment.Setting(
                        Words.Of(root.World, Texts.Com.RankUp),
                        detail: names == "" ? "" : Words.Of(root.World, Texts.Com.HelpMoreNow, names),
                        fighters: [.. together.Select(told => new Celebrant(told.Fighter, $"{Name(told)} ★{told.News.NewRank}"))],
                        place: MomentPlace.Pier
                    )
                );
                risen = [.. risen.Except(together)];
            }
            foreach (var (i, (fighter, news)) in risen.Index())
                yield return root.RiseProc(fighter, news, isFirst: i == 0);

            string Name((int Fighter, FighterNews News) told) => Words.Of(root.World, Kind.CHARACTER_NAME, told.Fighter);
        }

        /// <summary>Shows what ribbons brought a fighter: stars, abilities and the awakening.</summary>
        /// <param name="isFirst">Of several who rise at once.</param>
        private IEnumerator RiseProc(int fighter, FighterNews news, bool isFirst)
        {
            var isRankUp = news.NewRank > news.OldRank;
            if (isRankUp && isFirst)
                yield return root.Open<RankupCutin>();
            if (isRankUp && SkillWords.IsAbilityRank(news.OldRank, news.NewRank))
                yield return root.Open<RankUp>(page => page.Setting(fighter, news));
            else
                yield return root.Open<RankUpCardProduction>(page => page.Setting(fighter, news));
            if (news.IsAwakened)
                yield return root.Open<PlentyIconChangeDialog>(dialog => dialog.Setting(fighter, news));
        }

        /// <summary>Leads to the boards of somebody whom a draw has awakened, if the player wants; the others are asked about in
        /// turn.</summary>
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

        /// <summary>Tells the player who cannot rise further, and leads him to the boards if he wants: <c>yield return
        /// Root.LevelMaxProc(fighters);</c></summary>
        public IEnumerator LevelMaxProc(IEnumerable<int> fighters)
        {
            foreach (var fighter in fighters)
            {
                // Whose boards are all open has nowhere to go.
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
                yield break;
            }
        }

        /// <summary>Keeps in mind whom a battle has taught all that he can learn; <see cref="CappedProc"/> tells it when the player has
        /// seen its result.</summary>
        public void NoteCapped(IEnumerable<ExperienceInfo> gains) =>
            root.State<Capped>()
                .fighters.AddRange(
                    gains.Where(static gain => gain.ExperienceReal > 0 && IsCapped(gain.Id)).Select(static gain => (int)gain.Id)
                );

        /// <summary>Says once that a fighter has reached the highest level, and offers the boards. One fighter at a time.</summary>
        public IEnumerator CappedProc()
        {
            // The next board may have been opened meanwhile, or the account has changed.
            root.State<Capped>().fighters.RemoveAll(static fighter => !IsCapped(fighter));
            int[] next = [.. root.State<Capped>().fighters.Take(1)];
            root.State<Capped>().fighters.RemoveAll(next.Contains);
            return root.LevelMaxProc(next);
        }

        /// <summary>Ends lessons in the yard and tells what was learnt; who cannot rise further hears it at the end.</summary>
        internal IEnumerator CollectTraining(IEnumerable<int> spots, bool isEarly = false)
        {
            var capped = new List<int>();
            foreach (var spot in spots)
                yield return root.CollectTraining(spot, isEarly, capped);
            yield return root.LevelMaxProc(capped);
        }

        private IEnumerator CollectTraining(int spot, bool isEarly, List<int> capped)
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
            // Only a whole lesson, or a new level, is something to cheer about.
            if (isEarly && unit.level == fighter.level)
            {
                yield return root.Notice(
                    Words.Of(
                        root.World,
                        Texts.Tra.StoppedEarly,
                        Words.Of(root.World, Kind.CHARACTER_NAME, unit.id),
                        Numbers.Grouped(unit.exp - exp)
                    )
                );
                yield break;
            }
            yield return root.Open<TrainingResult>(dialog => dialog.Setting(fighter, Rise.Fighter(unit), exp, unit.exp));
            if (unit.exp > exp && unit.level >= Rise.Fighter(unit).level_max)
                capped.Add(unit.id);
        }
    }
}
