using System.Diagnostics;
using System.Reflection;
using Vortan.Engine;
using Vortan.Engine.Input;
using Vortan.Engine.Text;
using Vortan.Engine.UI;
using Vortan.Game.Shell;
using Vortan.Game.Widgets;

namespace Vortan.Tests;

/// <summary>Finds what a player wants to press, and where a finger meets it.</summary>
internal static class Finger
{
    /// <summary>A button of the topmost screen, by the words on it, its object's name or the name that the screen has for it.</summary>
    public static ButtonExpansion Find(string name)
    {
        var screen = SceneRoot.Instance.currentScene ?? throw new InvalidOperationException("There is no screen.");
        // What belongs to all screens, as the header and the footer, comes after the screen's own.
        var buttons = screen
            .Owner.AllInChildren<ButtonExpansion>()
            .Concat(GeneralRoot.Instance.Owner.AllInChildren<ButtonExpansion>())
            .Where(static button => button.Owner.ActiveInHierarchy)
            .ToList();
        bool IsCalled(ButtonExpansion button) => WordsOn(button).Contains(name, StringComparer.OrdinalIgnoreCase);
        // A row can be a button itself, with others on it.
        return buttons
                .Find(IsCalled)
                ?.Owner.AllInChildren<ButtonExpansion>()
                .Last(button => button.Owner.ActiveInHierarchy && IsCalled(button))
            ?? buttons.Find(button => button.Owner.Name.Equals(name, StringComparison.OrdinalIgnoreCase))
            ?? Member(screen, name)
            ?? buttons.Find(button => WordsOn(button).Any(words => words.Contains(name, StringComparison.OrdinalIgnoreCase)))
            ?? throw new InvalidOperationException(
                $"{screen.sceneTag} has no button {name}. It has: {string.Join(", ", buttons.Select(Describe).Distinct())}"
            );
    }

    /// <summary>
    /// Presses a button as a finger does, as soon as it stands still. One that something covers for long fails the press; where something
    /// came over it in the same moment, the player presses again.
    /// </summary>
    /// <param name="frame">Lets the world go on, and see that the finger has come and gone.</param>
    public static void Press(ButtonExpansion button, Action frame)
    {
        const int MostTries = 3;
        var isHeard = false;
        void Hear() => isHeard = true;
        button.onClick += Hear;
        for (var tries = 0; tries < MostTries && !isHeard; tries++)
        {
            // A touch that came a little early is answered while the next one waits.
            WaitForRest(button, frame, () => isHeard);
            if (!isHeard)
                Touch(button, PlaceOf(button), frame);
        }
        button.onClick -= Hear;
    }

    private static void WaitForRest(ButtonExpansion button, Action frame, Func<bool> isOver)
    {
        // By both clocks: moves take frames, which may be slow, and servers take real time.
        const int MostSeconds = 10,
            MostFrames = 600;
        var (place, clock) = (FreePlace(button, out _), Stopwatch.StartNew());
        for (var frames = 0; frames < MostFrames || clock.Elapsed.TotalSeconds < MostSeconds; frames++, Thread.Sleep(1))
        {
            frame();
            var before = place;
            place = FreePlace(button, out _);
            if (isOver() || place != null && place == before)
                break;
        }
    }

    private static void Touch(ButtonExpansion button, Vector2 place, Action frame)
    {
        var input = InputQueue.Of(button.World);
        input.Touch(0, TouchPhase.Began, place);
        frame();
        input.Touch(0, TouchPhase.Ended, place);
        frame();
    }

    /// <summary>A place of the window where a finger meets this button and nothing that lies over it.</summary>
    public static Vector2 PlaceOf(ButtonExpansion button) =>
        FreePlace(button, out var cover)
        ?? throw new InvalidOperationException(
            $"{Describe(button)} cannot be touched: {(cover == null ? "it is off or out of sight" : $"{PathOf(cover)} lies over it")}."
        );

    /// <summary>Gives everything its place, as the window does for each picture.</summary>
    public static void Arrange(World world)
    {
        foreach (var canvas in CanvasList.Of(world).InOrder.ToArray())
            canvas.Prepare(InputQueue.Of(world).ScreenSize, canvas.Spread);
    }

    internal static Vector2? FreePlace(ButtonExpansion button, out SceneObject? cover)
    {
        var world = button.World;
        var (screen, hits) = (InputQueue.Of(world).ScreenSize, new List<SceneObject>());
        Arrange(world);
        var pointer = world.Service<PointerInput>();
        var own = button.Owner.GetInParents<Canvas>()!;
        cover = null;
        if (button.isResting)
            return null;
        // The middle, or another spot where its neighbours leave room.
        foreach (var share in new Vector2[] { new(.5f, .5f), new(.25f, .5f), new(.75f, .5f), new(.5f, .25f), new(.5f, .75f) })
        {
            var rect = (button.raycastField?.Owner ?? button.Owner).Rect;
            var middle = rect.TransformPoint(new(rect.Box.Min + (rect.Box.Max - rect.Box.Min) * share, 0));
            var place = own.ToScreen(new(middle.X, middle.Y), screen);
            pointer.HitAll(place, hits);
            if (hits.Count > 0 && PointerInput.HandlerOf<IPressHandler>(hits[0]) == button.Owner)
                return place;
            cover ??= hits.FirstOrDefault();
        }
        return null;
    }

    private static IEnumerable<string> WordsOn(ButtonExpansion button) =>
        button.Owner.AllInChildren<Text>().Select(static text => text.Content);

    internal static string Describe(ButtonExpansion button) =>
        WordsOn(button).FirstOrDefault(static words => words.Length > 0) ?? button.Owner.Name;

    private static ButtonExpansion? Member(SceneBase screen, string name) =>
        screen.GetType().GetProperty(name, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)?.GetValue(screen)
        as ButtonExpansion;

    internal static string PathOf(SceneObject at) => at.Parent is { } parent ? $"{PathOf(parent)}/{at.Name}" : at.Name;
}
