using Vortan.Data.Save;

namespace Vortan.Data.Player;

/// <summary>A file about one player. It says nothing about another one whose account was taken over on this device.</summary>
public abstract class PlayerSave : SaveBase
{
    private long uid;

    private static long Account => Here.Saved.userData.uid;

    protected override string ToText()
    {
        uid = Account;
        return base.ToText();
    }

    protected internal override void Take(object? stored)
    {
        if (stored is PlayerSave save && save.uid == Account)
            base.Take(stored);
    }
}
