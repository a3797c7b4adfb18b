/*
 * Takes close pictures of each playable fighter in the cast. Each gets two stops: one plays the
 * growth dialog and then a draw that brings only that fighter, saving named pictures on the way
 * through a local helper; the other opens the fighter's detailed page and its picture. Each stop
 * closes everything first, so none leans on what the one before left open.
 */
using Vortan.Content.World;
using Vortan.Data.Player;
using Vortan.Game.Fighters;
using Vortan.Game.Growth;
using Vortan.Game.Shell;
using Vortan.Tests;

namespace Vortan.Tour;

/// <summary>Everybody as near as players ever see him: as he grows, as he celebrates, and as he comes out of a draw.</summary>
internal static class CloseStops
{
    public static IEnumerable<Stop> All =>
        [
            .. Cast.Playable.Select(static member => new Stop($"close-{member.Name}", v => Visit(v, member))),
            .. Cast.Playable.Select(static member => new Stop($"picture-{member.Name}", v => ShowPicture(v, member))),
        ];

    private static void ShowPicture(Visitor v, CastMember member)
    {
        using var _ = v.Host.World.Enter();
        v.CloseAll();
        SceneRoot.Instance.OpenDetailedScene(member.Id);
        v.Reach("CharacterDetailed");
        v.Press(Finger.Find("Picture"));
        for (var i = 0; i < 90; i++)
            v.Host.World.Step(1 / 60f);
    }

    private static void Visit(Visitor v, CastMember member)
    {
        using var _ = v.Host.World.Enter();
        void Keep(int frames, string what)
        {
            // Starts at 1 because the last frame goes through v.Frames: Keep(20, ...) makes 19
            // world steps and one such frame, then saves.
            for (var i = 1; i < frames; i++)
                v.Host.World.Step(1 / 60f);
            v.Frames(1);
            Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"close-{member.Name}-{what}.png"));
        }

        v.CloseAll();
        SceneRoot.Instance.Open<BoostDoneDialog>(dialog =>
        {
            var unit = UserDataRoot.Instance.UserData.unit.GetUnit(member.Id)!;
            dialog.Setting(Rise.Fighter(unit, rank: 5, awakening: 0), Rise.Fighter(unit, rank: 6, awakening: 0), newBoard: 2);
        });
        v.Until(static () => SceneRoot.Instance.currentScene is BoostDoneDialog { isSceneEnable: true }, "a new board");
        Keep(20, "grows");
        Keep(100, "has-grown");

        v.CloseAll();
        DrawStops.Meet(v, member.Id);
        v.Reach("GachaProduction");
        OpenStops.Press(v, "Skip");
        // Pictures fall 30, 90, 150 and 210 frames after Skip, as each Keep counts on from the one
        // before.
        foreach (var i in Enumerable.Range(0, 4))
        {
            Keep(i == 0 ? 30 : 60, $"comes-{i}");
        }
    }
}
