using System.Collections;

namespace Vortan.Game.Home;

// What a player is told on arrival, one thing after the other.
public sealed partial class Home
{
    private IEnumerator HomeDoneProc()
    {
        isHomeFirst = true;
        yield break;
    }

    private IEnumerator PostProcessHomeFirst() { yield break; }
}
