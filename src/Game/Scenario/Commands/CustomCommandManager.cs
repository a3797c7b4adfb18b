/*
 * Turns a row of a script into the command object that carries it out, and gives commands the
 * lookups they share while they run. CreateCustomCommand finds a factory by the row's command name
 * and calls it; the new command may read cells in its constructor already, so the row must be
 * filled by then. When the command runs, it comes back here: Production finds its target by name,
 * first under the pictures and then, if no fitting part is there, under the screen parts, and
 * gives null if both fail. Holds tells a command that has started something whether to stay until
 * it ends. The table is only read after it is built, so commands share no changing state through
 * this class.
 */
using Vortan.Scenario.Commands;
using Vortan.Scenario.Play;
using Vortan.Scenario.Sheets;

namespace Vortan.Game.Scenario;

/// <summary>The game's own scenario commands, by the names that scripts use. Each class says which cells it reads.</summary>
public static class CustomCommandManager
{
    /// <summary>
    /// A constant, because TweenCommand uses it as a case label, which the language allows only for
    /// constants. Holds compares it exactly: "NoWait" lets the scene go on, while "nowait" or an
    /// empty cell still holds it.
    /// </summary>
    internal const string NoWait = "NoWait";

    /// <summary>
    /// Keys match by exact case, and a key written twice would silently keep the later factory,
    /// since the initializer assigns by index. Some names share a class and differ only in
    /// arguments. The four light and talk names pass bits: Lit is 1 and InFront is 2, so the talk
    /// ones pass 3 and change both lists of names. With isClear a list is emptied before the row's
    /// names go in, but only a list whose bit is set: SetLightCharacter after AddTalkCharacter
    /// leaves the names that stand in front.
    /// </summary>
    private static readonly Dictionary<string, Func<ScenarioRow, ScenarioSettings, ScenarioCommand>> commands = new()
    {
        ["AddLightCharacter"] = static (row, _) =>
            new CustomAdvCommandSetLightCharacter(row, CustomAdvCommandSetLightCharacter.Lit, isClear: false),
        ["AddTalkCharacter"] = static (row, _) =>
            new CustomAdvCommandSetLightCharacter(
                row,
                CustomAdvCommandSetLightCharacter.Lit | CustomAdvCommandSetLightCharacter.InFront,
                isClear: false
            ),
        ["SetLightCharacter"] = static (row, _) =>
            new CustomAdvCommandSetLightCharacter(row, CustomAdvCommandSetLightCharacter.Lit, isClear: true),
        ["SetTalkCharacter"] = static (row, _) =>
            new CustomAdvCommandSetLightCharacter(
                row,
                CustomAdvCommandSetLightCharacter.Lit | CustomAdvCommandSetLightCharacter.InFront,
                isClear: true
            ),
        ["3DCharacter"] = static (row, _) => new CustomAdvCommandSet3DCharacter(row),
        ["3DCharacterPlay"] = static (row, _) => new CustomAdvCommandPlay3DCharacter(row),
        ["3DCharacterStop"] = static (row, _) => new CustomAdvCommandStop3DCharacter(row),
        ["CharacterDetail"] = static (row, _) => new CustomAdvCommandCharacterDetail(row),
        ["CutinAdd"] = static (row, _) => new CustomAdvCommandAddCutin(row),
        ["CutinParam"] = static (row, _) => new CustomAdvCommandSetCutinParam(row),
        ["CutinTexture"] = static (row, _) => new CustomAdvCommandSetCutinTexture(row),
        ["EventNoticeBanner"] = static (row, _) => new CustomAdvCommandEventNoticeParts(row, "EventNoticeBanner"),
        ["EventNoticeLogo"] = static (row, _) => new CustomAdvCommandEventNoticeParts(row, "EventNoticeLogo"),
        ["GuiRotate"] = static (row, _) => new CustomAdvCommandRotate(row),
        ["PlayCharacterShader"] = static (row, _) => new CustomAdvCommandPlayCharacterShader(row),
        ["WaitCharacterShader"] = static (row, _) => new CustomAdvCommandWaitCharacterShader(row),
        ["CharacterOff"] = static (row, _) => new AdvCommandCharacterOff(row),
        ["ResetCharacterFocus"] = static (row, _) => new CustomAdvCommandResetCharacterFocus(row),
        ["TweenCharacter"] = static (row, _) => new CustomAdvCommandTweenCharacter(row),
        ["TweenGui"] = static (row, _) => new CustomAdvCommandTweenGui(row),
        ["Title"] = static (row, _) => new CustomAdvCommandTitle(row),
        ["PlayEmotion"] = static (row, _) => new CustomAdvCommandPlayEmotion(row),
        ["EventNotice"] = static (row, settings) => new CustomAdvCommandEventNotice(row, settings),
        ["CutinPlay"] = static (row, _) => new CustomAdvCommandPlayCutin(row),
        ["ScreenText"] = static (row, _) => new CustomAdvCommandScreenText(row),
        ["ScreenTextOff"] = static (row, _) => new CustomAdvCommandScreenTextOff(row),
        ["ToBeContinued"] = static (row, _) => new CustomAdvCommandToBeContinued(row),
        ["PlayCircleMask"] = static (row, _) => new CustomAdvCommandPlayCircleMask(row),
        ["CharacterScale"] = static (row, _) => new CustomAdvCommandSetCharacterScale(row),
        ["ResetCharacterScale"] = static (row, _) => new CustomAdvCommandResetCharacterScale(row),
        ["CharacterFrame"] = static (row, _) => new CustomAdvCommandSetCharacterFrame(row),
        ["ResetCharacterFrame"] = static (row, _) => new CustomAdvCommandResetCharacterFrame(row),
        ["SetCanvasOrder"] = static (row, _) => new CustomAdvCommandSetCanvasOrder(row),
        ["ResetCanvasOrder"] = static (row, _) => new CustomAdvCommandSetCanvasOrder(row, isReset: true),
        ["SetBg"] = static (row, settings) => new CustomAdvCommandSetBg(row, settings),
        ["SetCameraActive"] = static (row, _) => new CustomAdvCommandSetCameraActive(row),
        ["ChangeLanguage"] = static (row, _) => new CustomAdvCommandChangeLanguage(row),
        ["SetStage"] = static (row, _) => new CustomAdvCommandSetStage(row),
        ["StageOff"] = static (row, _) => new CustomAdvCommandStageOff(row),
        ["PlaySound"] = static (row, settings) => new CustomAdvCommandPlaySound(row, settings),
        ["PlaySoundBlock"] = static (row, _) => new CustomAdvCommandPlaySoundBlock(row),
        ["PauseSoundPlayer"] = static (row, _) => new CustomAdvCommandPauseSoundPlayer(row),
        ["PlaySoundEffect"] = static (row, settings) => new CustomAdvCommandPlaySoundEffect(row, settings),
        ["StopSound"] = static (row, _) => new CustomAdvCommandStopSound(row),
        ["WaitSound"] = static (row, _) => new CustomAdvCommandWaitSound(row),
    };

    /// <summary>
    /// The keys in the exact spelling that CreateCustomCommand accepts; a dictionary promises no
    /// order for them, so sort them where order matters.
    /// </summary>
    public static IEnumerable<string> Names => commands.Keys;

    /// <summary>Null for names that are not the game's own.</summary>
    public static ScenarioCommand? CreateCustomCommand(string id, ScenarioRow row, ScenarioSettings settings) =>
        commands.GetValueOrDefault(id)?.Invoke(row, settings);

    /// <summary>The scene waits for the command unless its row says otherwise, letter by letter.</summary>
    public static bool Holds(this ScenarioCommand command) => command.Row["WaitType"] != NoWait;

    /// <summary>
    /// A block instead of a "this" parameter, because only this form can add a property to a type.
    /// </summary>
    extension(ScenarioEngine engine)
    {
        // Null when the engine's sounds are of another type. Callers therefore use "?." and carry
        // on without sound: SetBg still draws its background.
        internal StoryDemoSoundManagerSystem? SoundSystem => engine.Sounds as StoryDemoSoundManagerSystem;
    }

    /// <summary>A part of the screen, or of a picture in it, by the name that scripts use.</summary>
    public static T? Production<T>(this ScenarioEngine engine, string name)
        where T : class =>
        engine.Graphics.Find(name)?.Owner.GetInChildren<T>(inactive: true)
        ?? engine.Guis.GetValueOrDefault(name)?.GetInChildren<T>(inactive: true);
}
