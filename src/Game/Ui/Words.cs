using System.Globalization;
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Engine;
using Kind = Vortan.Data.Master.LanguageMasterData.Kind;

namespace Vortan.Game.Ui;

/// <summary>The game's texts in every language. The program provides them.</summary>
public interface ITexts { LanguageMasterData Of(LanguageKind language); }

/// <summary>Texts in the player's language.</summary>
public static class Words
{
    /// <summary>Placeholders that have no value stay as they are.</summary>
    public static string Of(World world, Kind kind, int id, params object[] values)
    {
        var text = world.FindService<LanguageMasterData>()?.Text(kind, id) ?? $"{kind}:{id}";
        for (var i = 0; i < values.Length; i++) text = text.Replace($"{{{i}}}", Convert.ToString(values[i], CultureInfo.InvariantCulture));
        return text;
    }

    public static string Of(this UiKit ui, Kind kind, int id, params object[] values) => Of(ui.World, kind, id, values);
}
