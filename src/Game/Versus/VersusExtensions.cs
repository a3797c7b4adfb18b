/*
 * Takes a player from a menu into the search for an online opponent, and tells of results that
 * arrived late. EnterRing gathers the questions that suit the battle type and runs them one after
 * another. They share one answer, which each may change through the callback it is given, and the
 * first no ends the way before the search page opens. A question that ends without answering
 * leaves the earlier yes in force.
 */
using Vortan.Api;
using Vortan.Battle.Btl;
using Vortan.Data.Rules;
using Vortan.Data.Save;
using Vortan.Game.Equipment;
using Vortan.Game.Home;
using Vortan.Game.Items;
using Vortan.Game.Party;
using Vortan.Matches;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Versus;

/// <summary>The way into the ring, from the doors of versus and from the page of results.</summary>
public static class VersusExtensions
{
    /// <summary>What the servers say of players who may fight, and of those who may not any more.</summary>
    private const long NoRest = -1,
        Forever = 0;

    internal static UserData.Party.PartyInfo ActiveParty => Player.party.partyInfo[Player.party.activePartyIndex];

    /// <summary>
    /// A negative limit is not checked, and a limit itself is still allowed: with 50, level 50
    /// passes and 51 is above. A fighter whom GetUnit doesn't find counts as not above.
    /// </summary>
    private static bool IsAbove(BattleLimit limit, int fighter) =>
        Player.unit.GetUnit(fighter) is { } unit
        && (
            (limit.Level_limit >= 0 && unit.level > limit.Level_limit)
            || (limit.Boost_board_limit >= 0 && unit.boost.Count > limit.Boost_board_limit)
        );

    extension(RowCell row)
    {
        /// <summary>Points that a battle has brought or taken.</summary>
        /// <param name="isNamed">The row doesn't say yet that these are points.</param>
        internal RowCell CountGain(int points, bool isNamed = false)
        {
            // The sign goes in front of the whole phrase, so the number must come without its own.
            // For 0 there is neither sign nor special colour.
            var number = Numbers.Grouped(Math.Abs(points));
            var (sign, color) = points switch
            {
                > 0 => ("+", 0x0090FFu),
                < 0 => ("-", 0xFF3F3Fu),
                _ => ("", Tint.Text),
            };
            return row.Count(sign + (isNamed ? Words.Of(row.World, Texts.Onl.PointsN, number) : number), color);
        }
    }

    extension(SceneRoot root)
    {
        /// <summary>Runs all checks before an online battle, then starts the search.</summary>
        /// <param name="isLesson">The guide has asked for this battle.</param>
        public IEnumerator EnterRing(OnlineBattleType type, bool isLesson = false)
        {
            // Starts as yes, because AcceptTerms may end without calling Decide.
            var isGoing = true;
            void Decide(bool isYes) => isGoing = isYes;
            IEnumerator[] questions = type switch
            {
                OnlineBattleType.Rating =>
                [
                    root.AskForRank(Decide),
                    root.AskForRest(Decide),
                    root.AskForChestRoom(Decide),
                    root.AcceptTerms(Decide),
                ],
                OnlineBattleType.Tournament => [root.AskForCup(Decide)],
                _ => [],
            };
            // An empty party is asked about first, equipment last. A lesson skips everything but
            // the party, even the checks of its battle type.
            questions = isLesson
                ? [root.AskForFighters(Decide)]
                : [root.AskForFighters(Decide), .. questions, root.AskAboutEquipment(EquipFunction.GetBattleType(type), Decide)];
            // The questions written here are iterators: their code starts when its turn comes, so
            // none of them shows a dialog after an earlier no.
            foreach (var question in questions)
            {
                yield return question;
                if (!isGoing)
                    yield break;
            }
            if (type != OnlineBattleType.Tournament)
                yield return root.ShowModePressed();
            root.Open<MatchingCutin>(page => page.Setting(type, isLesson));
        }

        /// <summary>The button of a mode is seen to move before the page changes.</summary>
        internal IEnumerator ShowModePressed()
        {
            using (root.General.SubCast.ActiveScope())
                yield return Wait.Seconds(.5f);
        }

        /// <summary>Tells of a battle of which the servers have only now heard; see <see cref="UnfinishedDuel.Settle"/>.</summary>
        public IEnumerator TellLateResult(Result? ending)
        {
            // The saved battle type is needed for the words alone, and is read just for this
            // ending.
            if (ending == Result.Unjust)
                yield return root.Notice(
                    Saved.onlineBattleCash.onlineBattleType switch
                    {
                        OnlineBattleType.Tournament => Texts.Onl.LeftCupBattle,
                        OnlineBattleType.Rating => Texts.Onl.LeftBattle,
                        _ => Texts.Onl.LeftFreeBattle,
                    }
                );
            if (ending == Result.Undecided)
                yield return root.Notice(Texts.Onl.NeverCounted);
            // An ending of null also stops here, so nothing is told when there was no late battle.
            if (ending != Result.Win)
                yield break;
            yield return root.Notice(Texts.Onl.LateWin);
            yield return root.ItemGetProc(ItemParameter.TAG_FIRST_RANKUP_REWARD);
            yield return root.ItemGetProc(ItemParameter.TAG_RATING_BATTLE_REWARD);
        }

        /// <summary>The active party may be empty, and no opponent would be found for it.</summary>
        private IEnumerator AskForFighters(Action<bool> decide)
        {
            var isAny = Player.party.Fighters.Any();
            // The answer is given before the dialog. Even a player who goes on to choose fighters
            // has to start the battle again from the button.
            decide(isAny);
            if (isAny)
                yield break;
            var question = root.Confirm(Texts.Str.NobodyGoes);
            yield return question;
            if (question.IsYes)
                yield return root.Open<CharacterSelect>(static party => party.ReturnToOpener());
        }

        private IEnumerator AskForRank(Action<bool> decide)
        {
            var isOpen = Player.Tutorial.isGameModeUnlockClear(Unlock.PVP_RATING_MATCH);
            decide(isOpen);
            if (!isOpen)
                yield return root.OpenUnlockDialog(Unlock.PVP_RATING_MATCH);
        }

        /// <summary>Players who leave too many battles are locked out for a while.</summary>
        private IEnumerator AskForRest(Action<bool> decide)
        {
            // Without rating info the player counts as having no rest to keep: -1 lies far in the
            // past.
            var end = Player.Rating.RatingInfo?.UnplayableTimeExpireAt ?? NoRest;
            var left = TimeSpan.FromMilliseconds(end - TimeFunction.NowUnixTime);
            // 0 would look like a time long gone and let the player in, so it is tested by itself.
            decide(end != Forever && left <= TimeSpan.Zero);
            // A rest that ends in 90 minutes is told as 1 hour and 30 minutes. TotalHours is cut,
            // not rounded, and can exceed 24.
            if (end == Forever)
                yield return root.Notice(Texts.Onl.MayNotFight);
            else if (left > TimeSpan.Zero)
                yield return root.Notice(Texts.Onl.LeftTooOften, (int)left.TotalHours, $"{left.Minutes:00}");
        }

        /// <summary>Explains this season's level limits; the player can hide that until the next season.</summary>
        private IEnumerator AcceptTerms(Action<bool> decide)
        {
            var (sync, hidden) = (Player.Rating.SyncParam, Saved.ratingRestriction);
            var season = Player.Rating.RatingInfo?.SeasonId ?? 0;
            // Leaves without an answer, so the yes of the questions before stands. A new season or
            // another index brings the dialog back.
            if (!sync.enable || (hidden.SeasonId, hidden.Index) == (season, sync.index))
                yield break;
            var limit = sync.battleLimit;
            // With Sync_flag set nobody is too strong, yet the dialog is still shown. Without it
            // the dialog appears just when somebody in the active party is above a limit.
            int[] tooStrong =
                limit.Sync_flag != 0
                    ? []
                    : [.. ActiveParty.characters.Select(static member => member.characterId).Where(id => IsAbove(limit, id))];
            if (limit.Sync_flag == 0 && tooStrong.Length == 0)
                yield break;
            // Both stay false until the dialog's second callback has set them, so without an
            // answer there is no fight.
            var (isYes, isHidden) = (false, false);
            yield return root.Ask<OnlineBattleAbilityRestrictionDialog>(
                dialog => dialog.Setting(CustomSettingData.CreateByBattleLimit(root.World, limit, tooStrong), Texts.Onl.Fight),
                dialog => (isYes, isHidden) = (dialog.isYes, dialog.isCheck)
            );
            decide(isYes);
            // The wish to hide the dialog is saved after a no, too.
            if (!isHidden)
                yield break;
            hidden.SetSeason(season, sync.index);
            yield return hidden.SaveProc();
        }

        /// <summary>Checks that all fighters are allowed, and asks for the entry.</summary>
        private IEnumerator AskForCup(Action<bool> decide)
        {
            // No is said first, so each early way out below also ends the entry. Only the answer
            // to the price can turn it into a yes.
            decide(false);
            // Missing cup info or a negative item number ends the way without a notice.
            if (Player.Rating.TournamentTopInfo is not { CostItemId: >= 0 } cup)
                yield break;
            string[] barred =
            [
                .. ActiveParty
                    .characters.Select(static member => member.characterId)
                    .Where(cup.UnusableCharacterIdList.Contains)
                    .Select(id => CustomSettingData.NumberAndName(root.World, id)),
            ];
            // One barred fighter is enough to stop the whole party, and this comes before the
            // price, so nothing is asked for a party that can't enter.
            if (barred.Length > 0)
            {
                yield return root.Notice(Texts.Onl.StaysAtHome, string.Join('\n', barred));
                yield break;
            }
            var entry = new ItemParamData((ItemCategory.Type)cup.CostItemType, cup.CostItemId, cup.CostItemNum);
            var name = Things.GetItemName(entry.ItemType, entry.ItemId);
            var price = root.Spend(Words.Of(root.World, Texts.Onl.CupPrice, name, entry.Count), entry);
            yield return price;
            // IsYes is read after the wait, when the player has answered.
            decide(price.IsYes);
        }
    }
}
