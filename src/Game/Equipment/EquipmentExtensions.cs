using Vortan.Api;
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Home;
using Vortan.Game.Results;
using Vortan.Game.Stories;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Game.Equipment;

/// <summary>The way to the equipment from everywhere.</summary>
public static class EquipmentExtensions
{
    extension(SceneRoot root)
    {
        /// <summary>Opens the workbench, with a piece on it if one is given.</summary>
        /// <param name="removedSlot">The slot of the piece whose ability shall be taken out at once.</param>
        public IEnumerator VisitEquipment(long piece = -1, EquipWork work = EquipWork.PowerUp, int removedSlot = -1) =>
            root.Enter<EquipPowerup>(screen =>
            {
                screen.Setting(work, piece, removedSlot);
                screen.ReturnToOpener();
            });

        /// <summary>New equipment needs room. If the chest is full, lead to where room can be made.</summary>
        public IEnumerator AskForChestRoom(Action<bool> decide)
        {
            var hasRoom = !Things.IsChestFull;
            decide(hasRoom);
            if (!hasRoom)
                yield return root.AskToClearChest(Texts.Str.ChestIsFull);
        }

        public IEnumerator AskToClearChest(TextId words)
        {
            var question = root.Confirm(words);
            yield return question;
            if (question.IsYes)
                root.OpenSale();
        }

        /// <summary>Opens the workbench where equipment is sold.</summary>
        /// <param name="behind">Where the way back leads, if not to the present screen.</param>
        public void OpenSale(BackSceneInfo? behind = null) =>
            root.Open<EquipPowerup>(screen =>
            {
                screen.Setting(EquipWork.Sell);
                screen.backSceneInfo = behind ?? root.Opener;
            });

        /// <summary>Sells pieces after a question. Sold pieces leave their slots empty.</summary>
        public IEnumerator Sell(IReadOnlyList<EquipPiece> pieces, Action onSold)
        {
            var (ids, coins) = (pieces.Select(static piece => piece.Id).ToList(), Player.Item.quib);
            var worth = EquipPiece.WorthOf(pieces);
            var limit = Things.GetItemCountLimit(Category.QUIB, 0);
            var question = root.ConfirmUse(
                Words.Of(
                    root.World,
                    Texts.Cha.ConfirmSale,
                    Numbers.Grouped(worth),
                    Numbers.Grouped(coins),
                    Numbers.Grouped(Math.Min(limit, coins + worth))
                )
            );
            yield return question;
            if (!question.IsYes)
                yield break;
            SellEquipmentResponse? answer = null;
            yield return Server.SellEquipment(new SellEquipmentRequest(0, ids, TimeFunction.NowUnixTime), sold => answer = sold);
            if (answer == null)
                yield break;
            onSold();
            if (answer.BeforeQuib + answer.TotalQuib > limit)
                yield return root.TellFullPurse();
        }

        /// <summary>The same for the party in use.</summary>
        public IEnumerator AskAboutEquipment(BattleMode mode, Action<bool> decide) =>
            root.AskAboutEquipment(Player.party.partyInfo[Player.party.activePartyIndex].ToDraft().Members, mode, decide);

        /// <summary>Warns of equipment that has no effect in that kind of battle, unless the player has switched such warnings off.</summary>
        public IEnumerator AskAboutEquipment(IEnumerable<PartyMember> members, BattleMode mode, Action<bool> decide)
        {
            var isYes = true;
            if (Saved.common.other.isSuperFlagmentWarning && EquipFunction.IdleEquipment(members, mode).Any())
                yield return root.Ask<StoryInsufficiencyDialog>(static dialog => dialog.Setting(), dialog => isYes = dialog.IsOk);
            decide(isYes);
        }
    }
}
