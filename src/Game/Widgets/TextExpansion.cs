using Vortan.Engine.Text;
using Vortan.Game.Ui;
using Kind = Vortan.Data.Master.LanguageMasterData.Kind;

namespace Vortan.Game.Widgets;

/// <summary>Words on a screen. Bound to a text of the language tables, they follow the player's language.</summary>
public sealed class TextExpansion : Text
{
    private (Kind Kind, int Id, object[] Values)? localize;

    /// <summary>Shows a text of the tables; {0}, {1} … stand for the values.</summary>
    public void UpdateLocalize(Kind kind, int id, params object[] values)
    {
        localize = (kind, id, values);
        UpdateDefaultLocalize();
    }

    /// <summary>Reads the bound text again, because another language was loaded. Free words stay.</summary>
    public void UpdateDefaultLocalize()
    {
        if (localize is { } text) Content = Words.Of(World, text.Kind, text.Id, text.Values);
    }
}
