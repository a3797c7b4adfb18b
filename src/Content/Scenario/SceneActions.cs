using Vortan.Battle.Actions;
using Vortan.Battle.Actors;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Sound;

namespace Vortan.Content.Scenario;

/// <summary>Actions of fighters shown in full size, by the words that scenes use.</summary>
internal static class SceneActions
{
    private const int RestFrames = 90;

    /// <summary>Clip, voice, and what flies around the body in the middle of it.</summary>
    private static readonly (string Word, string Clip, string Call, string Effect)[] actions =
    [
        ("rest", "HomeIdle", "", ""),
        ("greet", "HomeGreet", "cheer", ""),
        ("talk", "HomeTalk", "", ""),
        ("cheer", "HomeCheer", "cheer", "Vanish"),
        ("tease", "Provocation", "dash", "Dust"),
        ("enter", "DemoStart", "dash", "DustBig"),
        ("lose", "DemoLose", "breath", "Dust"),
    ];

    public static int NumberOf(string word) => Array.FindIndex(actions, action => action.Word == word);

    public static DocumentHolder Document
    {
        get
        {
            // All fighters' clips have the same names and about the same lengths.
            var motions = MotionLibrary.For(Roster.Get("Wren").Temper).ToDictionary(static motion => motion.Name);
            return DocumentHolder.Of(new DocumentRoot { actions = [.. actions.Select((action, id) => Write(id, action).Build())] });

            ActionBuilder Write(int id, (string Word, string Clip, string Call, string Effect) action)
            {
                var builder = new ActionBuilder(id, action.Word, motions);
                if (id == 0)
                    return builder.Lasts(RestFrames).Stays();
                builder.Motion(action.Clip).Stays();
                // The program's viewer has a film of this name.
                if (action.Word is "enter" or "tease" or "cheer" or "lose")
                    builder.Camera(action.Word, 0, builder.Length);
                // Dust is stirred up by feet.
                if (action.Effect.StartsWith("Dust", StringComparison.Ordinal))
                    builder.Sound(builder.Length / 2, FighterCues.Foot);
                if (action.Call != "")
                    builder.Voice(6, CueSheets.Calls.ToList().IndexOf(action.Call));
                return action.Effect == ""
                    ? builder
                    : builder.Effect(builder.Length / 2, builder.Length / 2 + 1, action.Effect, CharacterNode.Id.b_C_Pelvis);
            }
        }
    }
}
