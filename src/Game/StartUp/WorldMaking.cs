using Vortan.Engine.Drawing;

namespace Vortan.Game.StartUp;

/// <summary>Stands before everything else while the servers of this machine open.</summary>
public static class WorldMaking
{
    /// <summary>Why there is no world, for a player who has not even chosen a language.</summary>
    public static string FailureOf(World world, string reason)
    {
        Words.UseBuiltIn(world);
        return Words.Of(world, Texts.Tit.CannotOpenFiles, reason);
    }

    /// <summary>The same picture without anything that moves, coarse and therefore soon painted: the window opens with it.</summary>
    public static Texture Greeting()
    {
        const float Coarse = .25f;
        using var painter = new Painter(1080, 1920, Coarse, Grounds.Beside);
        painter.Night();
        painter.Canvas.Translate(0, Title.CloudTop);
        Title.PaintClouds(painter, Title.Night);
        painter.Canvas.Translate(0, Title.NameTop - Title.CloudTop);
        StartPictures.PaintName(painter);
        return painter.ToTexture("greeting");
    }

    /// <summary>The same sky as that of the first screen, which takes its place without a moment in the dark.</summary>
    public static void Show(World world)
    {
        using var _ = world.Enter();
        var ui = new UiKit(world);
        var canvas = ui.Node("making", 0, 0, StartPictures.Loading(ui));
        canvas.Add(new Canvas());
        canvas.Add(new UntilFirstScreen());
    }

    private sealed class UntilFirstScreen : Component
    {
        protected override void OnUpdate()
        {
            if (SceneRoot.IsExist && SceneRoot.Instance.activeScene is { sceneState: SceneBase.SceneState.Wait })
                Owner.Destroy();
        }
    }
}
