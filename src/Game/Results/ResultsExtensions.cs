namespace Vortan.Game.Results;

/// <summary>What every report of a battle asks.</summary>
public static class ResultsExtensions
{
    extension(SceneRoot root)
    {
        /// <summary>Part of a result got lost; the player decides whether it is sent again.</summary>
        public IEnumerator AskToSendAgain(Action<bool> onAnswer)
        {
            var question = root.Confirm(Texts.Btl.SendAgain);
            yield return question;
            onAnswer(question.IsYes);
        }
    }
}
