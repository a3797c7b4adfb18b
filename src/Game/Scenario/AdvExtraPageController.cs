/*
 * Reacts to the events of the scenario engine's page. At the start of the text, OnBeginText
 * chooses window and place, starts its movement and holds the page until the voice ends; when the
 * text changes, UpdateCharacterLayer orders, lights and focuses the characters and the window gets
 * its speaker. OnUpdate passes the state of the page to the window while windows are shown.
 * Whatever holds the page calls Block and later Release once, and input is free again when the
 * shared count is back at 0.
 */
using Vortan.Assets.Holders;
using Vortan.Engine.Animation;
using Vortan.Scenario.Data;
using Vortan.Scenario.Graphics;
using Vortan.Scenario.Play;

namespace Vortan.Game.Scenario;

/// <summary>
/// Presents each page: the window follows the speaker, the speaker is lit and in front, and the page can't turn while the voice plays.
/// </summary>
public sealed class AdvExtraPageController : Component
{
    public enum WindowPositionType
    {
        NONE = -1,
        DEFAULT,
        PLAYER,
        OTHER,
        CUTIN,
    }

    private const int TalkerInFront = 20;

    private string backName = "";
    /// <summary>
    /// How many holds are open: voice, shake and HoldPage may overlap, and a plain flag would be
    /// cleared by the first to end.
    /// </summary>
    private int blockingCount;
    /// <summary>
    /// Null until the first text begins; until then the first window of the starter stands in, so
    /// that list must not be empty.
    /// </summary>
    private MessageWindow? current;

    public required AdvEngineStarterOrigin EngineStarter { get; init; }
    public required StoryDemoMessageWindowController StoryDemoMessageWindowController { get; init; }

    /// <summary>Characters who always stand in front.</summary>
    public List<string> CharacterNoScalerCharacters { get; set; } = [];

    /// <summary>They are always lit.</summary>
    public List<string> NoGrayoutCharacters { get; set; } = [];

    public StoryDemoSettingData SettingData => AssetHolderRoot.Instance.StoryDemoHolder.GetAssetMaster()?.settingData ?? defaults;
    private readonly StoryDemoSettingData defaults = new();

    private ScenarioEngine Engine => EngineStarter.Engine;
    private IEnumerable<GraphicLayer> CharacterLayers =>
        Engine.Graphics.Layers.Where(static layer => layer.Group == GraphicGroup.Character);

    /// <summary>The window shows that it waits for a touch.</summary>
    public bool IsWaitIcon => GetCurrentMessageWindow().IsWaitIcon;

    /// <summary>The one that the present words name, or the usual one.</summary>
    public MessageWindow GetCurrentMessageWindow() => current ?? EngineStarter.messageWindows[0];

    protected override void OnCreate()
    {
        Engine.Page.BeginText += OnBeginText;
        Engine.Page.ChangeText += page =>
        {
            UpdateCharacterLayer(page.CharacterLabel, isEmotion: false);
            GetCurrentMessageWindow().SetSpeaker(page, Engine.Params.Get<int?>(StoryDemo.HeroForm));
        };
        Engine.Page.TrigInput += _ => CharacterEmotionRemove();
        // In automatic mode pages can turn without the touch handled above, so the status None
        // does the same work.
        Engine.Page.ChangeStatus += page =>
        {
            if (page.Status == PageStatus.None && Engine.Config.IsAutoPage)
                CharacterEmotionRemove();
        };
    }

    protected override void OnUpdate()
    {
        // Otherwise it is on its way out, with what it says.
        if (Engine.Ui.IsMessageWindowShown)
            GetCurrentMessageWindow().Show(Engine.Page, blockingCount > 0);
    }

    /// <summary>Darkens all characters.</summary>
    public void ResetCharacterLayer()
    {
        foreach (var character in CharacterLayers.SelectMany(static layer => layer.Graphics))
        {
            character.FadeColor(SettingData.grayOutSubColor, SettingData.grayOutFadeTime);
            (character as AdvGraphicObjectCharacter)?.SetFocus(false);
        }
    }

    /// <param name="isEmotion">The page shows an emotion without speech, so there is no speaker.</param>
    public void UpdateCharacterLayer(string characterName, bool isEmotion)
    {
        var settings = SettingData;
        var talking = TalkingLayerId(characterName);
        var isAutoOrder = Engine.Params.Get<bool>("enable_auto_order");
        foreach (var layer in CharacterLayers)
        {
            var id = AdvGraphicObjectCharacter.GetLayerId(layer);
            var isAlwaysInFront = layer.Default is { } first && CharacterNoScalerCharacters.Contains(first.Owner.Name);
            // The low byte and the one above it mark two groups of layers, and only the speaker's
            // group is reordered. With the speaker on 0x01, a layer 0x02 goes back to its set
            // order, 0x01 gets 20 more if automatic order is on, and 0x0100 stays as it is.
            // Without a speaker the id is 0 and no order changes.
            if ((id & 0xFF) != 0 && (talking & 0xFF) != 0 || (id & 0xFF00) != 0 && (talking & 0xFF00) != 0)
                layer.Order = layer.Setting.Int("Order", 0) + (isAutoOrder && (id == talking || isAlwaysInFront) ? TalkerInFront : 0);
            var color = IsLit(layer, characterName, settings) ? settings.grayOutMainColor : settings.grayOutSubColor;
            foreach (var character in layer.Graphics)
            {
                // isEmotion takes away the focus but not the light, which IsLit decides alone.
                character.FadeColor(color, settings.grayOutFadeTime);
                (character as AdvGraphicObjectCharacter)?.SetFocus(!isEmotion && (id == talking || isAlwaysInFront));
            }
        }
    }

    private int TalkingLayerId(string characterName) =>
        CharacterLayers.FirstOrDefault(layer => layer.Default?.Owner.Name == characterName) is { } layer
            ? AdvGraphicObjectCharacter.GetLayerId(layer)
            : 0;

    private bool IsLit(GraphicLayer layer, string speaker, StoryDemoSettingData settings) =>
        layer.Default is { } shown
        && (
            settings.grayOutMask.HasFlag(LightingMask.NewCharacerInPage)
            || settings.grayOutMask.HasFlag(LightingMask.Talking) && shown.Owner.Name == speaker
            || NoGrayoutCharacters.Contains(shown.Owner.Name)
            || layer.Graphics.OfType<AdvGraphicObjectCharacter>().Any(static character => character.IsEmotion)
        );

    private void OnBeginText(ScenarioPage page)
    {
        var (settings, effects, window) = (SettingData, StoryDemoMessageWindowController, page.WindowName);
        var talking = TalkingLayerId(page.CharacterLabel);
        // A cut-in goes before the speaker's side; a speaker without a layer gets DEFAULT.
        var type =
            Engine.Params.Get<int>("cutin_state") != 0 ? WindowPositionType.CUTIN
            : (talking & 0xFF) != 0 ? WindowPositionType.PLAYER
            : (talking & 0xFF00) != 0 ? WindowPositionType.OTHER
            : WindowPositionType.DEFAULT;
        current = EngineStarter.GetMessageWindow(StoryDemoMasterData.WindowOf(window)) ?? EngineStarter.messageWindows[0];
        foreach (var other in EngineStarter.messageWindows)
            other.Owner.Active = other == current;
        // The movement of the page before is ended first, or it could go on moving the window away
        // from its new place.
        effects.Stop();
        effects.Reset();
        var place = Place(type, settings);
        effects.OnUpdateMoveTo(place);
        // The hold for the voice; VoiceWait gives it back, without waiting if there is none.
        Block();

        bool Asks(string mark) => window.Contains(mark, StringComparison.Ordinal);
        void Popup() => effects.PlayScale(settings.windowScaleFrom, 1, settings.windowScaleTime, Eases.Named(settings.windowScaleEase)!);
        // side gives the direction of the start: 1 begins at place plus windowMoveFrom, -1 at
        // place minus it, and both end at place.
        void Slide(float side) =>
            effects.PlayMove(place + side * settings.windowMoveFrom, place, settings.windowMoveTime, Eases.Named(settings.windowMoveEase)!);
        // Without a name the window is simply there.
        if (Asks(StoryDemoMasterData.Shake))
        {
            // A second hold beside that of the voice, given back through PlayShake. The page is
            // free when the longer of the two is over.
            Block();
            effects.PlayShake(settings.windowShakeValue, settings.windowShakeTime, Release);
            Popup();
        }
        else if (Asks(StoryDemoMasterData.Popup))
            Popup();
        else if (Asks(StoryDemoMasterData.SlideUp))
            Slide(1);
        else if (Asks(StoryDemoMasterData.SlideDown))
            Slide(-1);
        else if (Asks(StoryDemoMasterData.Slide) || window != "" && page.CharacterLabel != backName)
        {
            // Reached by the Slide mark, or by a named window when the speaker has changed. The
            // same speaker going on without a mark leaves the window still.
            if (type == WindowPositionType.PLAYER)
                Slide(1);
            else if (type == WindowPositionType.OTHER)
                Slide(-1);
            else
                Popup();
        }

        Run(VoiceWait());
        // With EndPageNo 5, page 4 passes false and page 5 true. While it is -1, pages from 0 up
        // pass true.
        current.SetWaitIcon(page.Number >= EngineStarter.EndPageNo);
        // After the comparison above, which needs the speaker of the page before.
        backName = page.CharacterLabel;

        IEnumerator VoiceWait()
        {
            var voice = page.Voice;
            while (voice != "" && Engine.Sounds?.IsPlaying(ScenarioPage.VoiceGroup, voice) == true)
                yield return null;
            Release();
        }
    }

    /// <summary>
    /// PLAYER and OTHER lie on opposite sides of the base position by the same offset. DEFAULT
    /// keeps its X and takes Y from the parameter window_position.
    /// </summary>
    private Vector2 Place(WindowPositionType type, StoryDemoSettingData settings) =>
        type switch
        {
            WindowPositionType.PLAYER => settings.windowBasePosition - settings.windowOffsetPosition,
            WindowPositionType.OTHER => settings.windowBasePosition + settings.windowOffsetPosition,
            WindowPositionType.CUTIN => settings.windowBasePosition + settings.windowOffsetCutinPosition,
            _ => settings.windowBasePosition with { Y = Engine.Params.Get<float>("window_position") },
        };

    private void Block() => Engine.Ui.IsInputBlocked = ++blockingCount > 0;

    /// <summary>The present page, or the next one, can't turn before the movement has ended.</summary>
    public void HoldPage(Routine movement)
    {
        // Taken here and not in the routine, so the page is held even before the routine's first
        // step.
        Block();
        Run(Steps());

        IEnumerator Steps()
        {
            while (!movement.IsDone)
                yield return null;
            Release();
        }
    }

    /// <summary>
    /// With two holds open, the first release leaves 1 and input stays blocked; the second leaves 0
    /// and frees it.
    /// </summary>
    private void Release() => Engine.Ui.IsInputBlocked = --blockingCount > 0;

    private void CharacterEmotionRemove()
    {
        if (!Engine.Params.Get<bool>("remove_emotion"))
            return;
        foreach (var character in Engine.Graphics.In(GraphicGroup.Character).OfType<AdvGraphicObjectCharacter>())
            character.RemoveEmotion();
    }
}
