/*
 * Puts together the engine that runs a story's scenes. CreateEngine hangs a GraphicManager and the
 * ScenarioEngine on the given scene object, then connects the sounds and the script commands. The
 * manager keeps CreateCustom as its factory, which looks a file type up in kinds and makes a new
 * object for it.
 */
using Vortan.Assets.Sounds;
using Vortan.Scenario.Graphics;
using Vortan.Scenario.Play;
using Vortan.Scenario.Sheets;

namespace Vortan.Game.Scenario;

/// <summary>Teaches the scenario engine what this game shows and hears.</summary>
public static class StoryDemoManager
{
    /// <summary>By the "FileType" of a picture's row, letter by letter.</summary>
    private static readonly Dictionary<string, Func<GraphicObject>> kinds = new()
    {
        ["Character"] = static () => new AdvGraphicObjectCharacter(),
        ["Cutin"] = static () => new AdvGraphicObjectCutin(),
        ["CharaCutin"] = static () => new AdvGraphicObjectCutin(),
        ["3DProduction"] = static () => new AdvGraphicObjectProduction(),
        ["3DObject"] = static () => new AdvGraphicObjectRenderImage(),
        ["FitScale"] = static () => new AdvGraphicObjectFitTexture(),
        ["CharacterDetailFit"] = static () => new AdvGraphicObjectFitTexture(),
        ["CharacterDetail"] = static () => new PropGraphic(),
        ["Mask"] = static () => new AdvGraphicObjectMask(),
        ["Prop"] = static () => new PropGraphic(),
    };

    public static ScenarioEngine CreateEngine(SceneObject graphics, SoundPlayer soundPlayer)
    {
        // The manager is added first, because the engine takes it as its Graphics when it is made.
        var engine = graphics.Add(new ScenarioEngine { Graphics = graphics.Add(new GraphicManager { Create = CreateCustom }) });
        // The lookup reads engine.Settings each time a label is sought, not now.
        engine.Sounds = new StoryDemoSoundManagerSystem(soundPlayer, label => ScenarioSound.Find(label, engine.Settings));
        engine.Parser.Custom = CustomCommandManager.CreateCustomCommand;
        return engine;
    }

    /// <summary>
    /// The match is exact: "mask" finds nothing and throws.
    /// </summary>
    private static GraphicObject CreateCustom(string fileType) =>
        kinds.GetValueOrDefault(fileType)?.Invoke() ?? throw new ScenarioException($"There is no kind of picture '{fileType}'.");
}
