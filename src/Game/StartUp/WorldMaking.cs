using System.Globalization;

namespace Vortan.Game.StartUp;

/// <summary>Stands before everything else while the servers of this machine paint their world for the first time.</summary>
public sealed class WorldMaking : Component
{
    public required Image Gauge { get; init; }
    public required Text Percent { get; init; }

    public float Progress { set => (Gauge.FillAmount, Percent.Content) = (value, value.ToString("0%", CultureInfo.InvariantCulture)); }

    /// <summary>Why there is no world, for a player who has not even chosen a language.</summary>
    public static string FailureOf(World world, string reason)
    {
        UseWords(world);
        return Words.Of(world, Texts.Tit.CannotOpenFiles, reason);
    }

    private static void UseWords(World world) => Words.UseBuiltIn(world, CultureInfo.CurrentUICulture.TwoLetterISOLanguageName == "ja" ? LanguageKind.Japanese : LanguageKind.English);

    public static WorldMaking Show(World world)
    {
        using var _ = world.Enter();
        UseWords(world);
        var ui = new UiKit(world);
        var (gauge, fill, _) = ui.Gauge(760, 40, (Tint.LimeHigh, Tint.Lime), 0);
        var percent = ui.Label("0%", Style.Number, width: 400, align: Align.Center);
        var words = ui.Label(Texts.Tit.PaintingWorld, new TextStyle(40, 700) { Shadow = new(0, 3) }, width: 960, align: Align.Center);
        var canvas = ui.Node("making", 0, 0, StartPictures.Loading(ui), UiKit.At(words, .5f, 0, 0, 470), UiKit.At(gauge, .5f, 0, 0, 330), UiKit.At(percent, .5f, 0, 0, 410)).Add(new Canvas());
        return canvas.Owner.Add(new WorldMaking { Gauge = fill, Percent = percent });
    }
}
