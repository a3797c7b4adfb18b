using Vortan.Data.Save;
using Vortan.Game.Items;

namespace Vortan.Game.Results;

/// <summary>What all results ask and tell.</summary>
public static class ResultsExtensions
{
    extension(SceneRoot root)
    {
        /// <summary>Part of a result got lost. The player sends it again, or gives the battle up and returns to the title.</summary>
        public IEnumerator AskToSendAgain(Action<bool> onAnswer) => root.AskToSendAgain(Saved.storyBattleCash, onAnswer);

        /// <param name="kept">Where this device has kept the battle. Others that wait for their report stay.</param>
        public IEnumerator AskToSendAgain(LocalSaveBase kept, Action<bool> onAnswer)
        {
            var isGivenUp = false;
            yield return root.Ask<CommonErrorDialog>(dialog =>
            {
                dialog.Setting("", Words.Of(root.World, Texts.Btl.SendAgain));
                dialog.Left.Setup(Words.Of(root.World, Texts.Com.BackToTitle), () => isGivenUp = true);
                dialog.Right.Setup(Words.Of(root.World, Texts.Com.Retry), null);
            });
            onAnswer(!isGivenUp);
            if (!isGivenUp)
                yield break;
            kept.Delete();
            root.ForceTitleBack();
        }

        /// <summary>Rewards that need a word of their own, then coins that did not fit into the purse.</summary>
        public IEnumerator TellItems(Gains gains, string tag)
        {
            yield return root.ItemGetProc(tag, isShown: true);
            if (gains.IsPurseFull)
                yield return root.TellFullPurse();
        }

        /// <summary>Coins went to the gifts.</summary>
        public IEnumerator TellFullPurse()
        {
            yield return root.Notice(Texts.Com.PurseIsFull, Things.GetItemName(ItemCategory.Type.QUIB, 0));
        }
    }
}
