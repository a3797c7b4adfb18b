namespace Vortan.Game.Shell;

/// <summary>What every report of a battle asks.</summary>
public sealed partial class SceneRoot
{
    /// <summary>Part of a result got lost; the player decides whether it is sent again.</summary>
    public IEnumerator AskToSendAgain(Action<bool> onAnswer)
    {
        var question = this.Confirm(Texts.Btl.SendAgain);
        yield return question;
        onAnswer(question.IsYes);
    }
}
