namespace Vortan.Game.Results;

/// <summary>
/// The page after a battle. It shows one view after the other, each closed by its buttons, and leaves after the last one. A mode says
/// what its views tell, and where the way leads.
/// </summary>
public abstract class ResultPage(PageFrame frame) : MenuPage(frame), IGoesOn
{
    private bool isClosed;

    /// <summary>The buttons that close a view.</summary>
    public abstract SceneObject answers { get; }

    /// <summary>The buttons work.</summary>
    public bool IsOffered => ResultShow.IsOffered(answers);

    /// <summary>A dialog that opens meanwhile keeps the player here.</summary>
    private bool HasLeft => Root.isLeaving || Root.activeScene != this;

    /// <summary>The player wants to fight the same battle again.</summary>
    protected bool IsAgain { get; private set; }

    /// <summary>Shows the views, each closed by <see cref="Offer"/>.</summary>
    protected abstract IEnumerator Tell();

    /// <summary>Opens the next screen. The buttons come back when the player stays.</summary>
    protected abstract IEnumerator Leave();

    protected override void Show() => backButton.Owner.Active = answers.Active = false;

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            yield return Tell();
            while (!HasLeft)
            {
                yield return Leave();
                // The player doesn't want another battle after all.
                if (!HasLeft)
                    yield return Offer();
            }
        }
    }

    /// <summary>Lets the buttons come in, and waits until the player closes the view.</summary>
    protected IEnumerator Offer()
    {
        (isClosed, IsAgain) = (false, false);
        answers.Active = true;
        Arrange();
        yield return ResultShow.Offer(answers);
        ShowOffered();
        while (!isClosed)
            yield return null;
        ResultShow.Withdraw(answers);
    }

    /// <summary>The buttons work, and with them the other parts of the view that can be touched.</summary>
    protected virtual void ShowOffered() { }

    internal void Close(bool isAgain) => (isClosed, IsAgain) = (true, isAgain);

    /// <summary>The device's way back closes a view like the button.</summary>
    protected override void GoBack()
    {
        if (IsOffered)
            Close(isAgain: false);
    }
}
