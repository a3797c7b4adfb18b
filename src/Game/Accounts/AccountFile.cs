namespace Vortan.Game.Accounts;

/// <summary>The file that opens the player's account. Losing it would lose the account, so the game doesn't continue without it.</summary>
public static class AccountFile
{
    public static IEnumerator Save(SceneRoot root)
    {
        var account = Saved.userData;
        yield return account.SaveProc();
        while (account.isDirty)
        {
            yield return root.Ask<CommonErrorDialog>(dialog =>
            {
                dialog.Setting(Texts.Tit.NotKept);
                dialog.Left.Setup(Words.Of(root.World, Texts.Com.Quit), root.World.Quit);
                dialog.Right.Setup(Words.Of(root.World, Texts.Com.Retry), null);
            });
            yield return account.SaveProc();
        }
    }
}
