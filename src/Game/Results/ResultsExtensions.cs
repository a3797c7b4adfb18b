using Vortan.Game.Items;

namespace Vortan.Game.Results;

/// <summary>What all results ask and tell.</summary>
public static class ResultsExtensions
{
    private const int PurseIsFull = 9029;

    extension(SceneRoot root)
    {
        /// <summary>Part of a result got lost; the player decides whether it is sent again.</summary>
        public IEnumerator AskToSendAgain(Action<bool> onAnswer)
        {
            var question = root.Confirm(Texts.Btl.SendAgain);
            yield return question;
            onAnswer(question.IsYes);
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
            yield return root.Notice(
                Words.Of(root.World, Kind.COM, PurseIsFull, UserDataRoot.Instance.ItemParameter.GetItemName(ItemCategory.Type.QUIB, 0))
            );
        }
    }
}
