using System.Globalization;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Engine.Desktop;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle;
using Vortan.Game.Shell;
using Vortan.Game.Tutorial;

namespace Vortan.Tour;

// A picture that keeps a slow machine's pace must still be one to look at.
public static partial class BattleStops
{
    /// <summary>The same moments of a new player's first fights as they are drawn without a graphics card, in each picture quality.</summary>
    public static IEnumerable<Stop> Qualities =>
        from tale in new[] { 0, 3 }
        select new Stop($"qualities-{tale + 1}", v => SeeQualities(v, tale, $"qualities-{tale + 1}"));

    private static void SeeQualities(Visitor v, int tale, string name)
    {
        const int Measured = 60;
        BeginTale(v, tale);
        StartStops.Fight(v);
        using var _ = v.Host.World.Enter();
        var (saved, renderer, samples) = (UserDataRoot.Instance.localSaveData.common, v.Host.Renderer, v.Host.Renderer.Samples);
        renderer.Samples = 1;
        foreach (var quality in new[] { ScreenQuarity.High, ScreenQuarity.Middle, ScreenQuarity.Low })
        {
            saved.UpdateDrawQuality(quality);
            GeneralRoot.Instance.SetupOption();
            v.Host.Frame(0);
            v.Host.TakePicture().SavePng(Path.Combine(Guide.Folder, $"{name}-{quality}.png"));
            var used = Environment.CpuUsage.TotalTime;
            for (var i = 0; i < Measured; i++)
                v.Host.Frame(0);
            renderer.Finish();
            var each = (Environment.CpuUsage.TotalTime - used).TotalMilliseconds / Measured;
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{name}: {quality} {each:0.0} ms of all cores"));
        }
        renderer.Samples = samples;
    }
}
