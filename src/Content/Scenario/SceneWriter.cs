using System.Globalization;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Content.Pictures;
using Vortan.Content.Stages;
using Vortan.Content.World;
using Vortan.Engine.Drawing;
using Vortan.Look;
using Vortan.Scenario.Data;
using Vortan.Scenario.Sheets;
using Vortan.Sound;

namespace Vortan.Content.Scenario;

/// <summary>Turns a written scene into the sheets that the game plays, and lists what has to be loaded for it.</summary>
internal sealed class SceneWriter
{
    private const int EventNames = 3000,
        GhostIds = 100_000,
        SlideLength = 500;
    internal const string Window = "Default",
        Letter = "Letter";
    private const string Narrator = "",
        Outline = "dark",
        PortraitGround = "portrait ground",
        MusicId = "1",
        PlaceId = "91",
        HeardId = "77",
        // Between chins and keys.
        PropHeight = "-290";

    private static readonly string[] columns =
    [
        "Command",
        "Arg1",
        "Arg2",
        "Arg3",
        "Arg4",
        "Arg5",
        "Arg6",
        "Text",
        "PageCtrl",
        "Voice",
        "WindowType",
        "WaitType",
    ];

    private readonly Scene scene;
    private readonly ScenarioSheet script,
        people = Sheet(
            ScenarioSettings.CharacterSheet,
            "Name",
            "Pattern",
            "NameText",
            "FileType",
            "CharaId",
            "FaceNo",
            "PoseNo",
            "Thing",
            "Hands",
            "ShaderType",
            "MaterialName",
            "FaceScale"
        ),
        sounds = Sheet(ScenarioSettings.SoundSheet, "Label", "CueSheet", "CueId", "Type", "MiasmaType"),
        textures = Sheet(ScenarioSettings.TextureSheet, "Label", "FileType", "Id", "FaceNo", "Color", "Y", "FaceColor");
    private readonly HashSet<string> known = [];
    private readonly Dictionary<string, string> looks = [];
    private readonly Dictionary<string, (ArmPose, ArmPose)?> held = [];

    /// <summary>What people have in their hands.</summary>
    private readonly Dictionary<string, string> things = [];

    /// <summary>Who is there: where the author put them, and the layer on which they stand.</summary>
    private readonly Dictionary<string, (string Wanted, string Layer)> company = [];

    /// <summary>What people take on of the place's light; 0 for nothing.</summary>
    private uint gloom;

    /// <summary>Where we are, and the picture by which the next place appears.</summary>
    private string lastPlace = "",
        wipe = "";
    private bool isCaptioned,
        isIrisClosed,
        isSpotted,
        isPlaceHeard,
        isCloseUp;
    private string near = "",
        before = "";

    /// <summary>Where music is listed for loading.</summary>
    private List<string> soundtrack;

    public StoryDemoScenarioData Data { get; }

    /// <summary>What is needed only when the scene is watched again; null if that is nothing.</summary>
    public StoryDemoScenarioArchiveData? Archive { get; private set; }
    public StoryDemoScenarioLocalizeData English { get; }
    public StoryDemoScenarioLocalizeData Japanese { get; }

    public SceneWriter(Scene scene)
    {
        this.scene = scene;
        script = Sheet($"{scene.Id:D8}", columns);
        Data = new()
        {
            name = $"StoryDemoScenarioData_{scene.Id:D8}",
            isUseScenarioLocalizeData = true,
            book = new() { sheets = [people, sounds, textures, script] },
        };
        soundtrack = Data.bgmSheets;
        English = new() { name = $"StoryDemoScenarioLocalizeData_{scene.Id:D8}" };
        Japanese = new() { name = English.name };
        Row($"*{scene.Id:D8}");
        foreach (var line in scene.Lines)
            if (line.Type == SceneLine.Kind.Words)
                Say(line);
            else
                Direct(line.Head);
    }

    private static ScenarioSheet Sheet(string name, params string[] columns) => new() { name = name, columns = columns };

    private void Row(
        string command,
        string arg1 = "",
        string arg2 = "",
        string arg3 = "",
        string arg4 = "",
        string arg5 = "",
        string arg6 = "",
        string text = "",
        string voice = "",
        string window = "",
        string wait = ""
    ) => script.rows.Add([command, arg1, arg2, arg3, arg4, arg5, arg6, text, "", voice, window, wait]);

    private static string EventName(int number) => $"<language=STORY_GROUP_NAME:{EventNames + number}>";

    private void Forget(string who)
    {
        held.Remove(who);
        things.Remove(who);
        company.Remove(who);
        if (near == who)
            near = "";
    }

    /// <summary>Two stand to the left and right. Three need the whole width, and are smaller.</summary>
    private void Arrange()
    {
        var row = company.OrderBy(static person => Array.IndexOf(CutScenes.Places, person.Value.Wanted)).ToArray();
        string[] layers = row.Length switch
        {
            1 => [Array.IndexOf(CutScenes.Places, row[0].Value.Wanted) < 2 ? "left" : "right"],
            2 => ["left", "right"],
            _ => ["farleft", "middle", "farright"],
        };
        foreach (var ((who, (wanted, before)), layer) in row.Zip(layers))
        {
            company[who] = (wanted, layer);
            if (before != "" && before != layer)
                Row("Character", who, looks[who], layer);
        }
    }

    /// <summary>A closer look at a person, or at none, until another one speaks.</summary>
    private void GoNear(string who)
    {
        if (near == who)
            return;
        if (near != "")
            Row("TweenCharacter", near, "ScaleTo", "x=1 y=1 time=0.3", "easeInOutSine", arg6: "false", wait: "NoWait");
        near = who;
        if (who != "")
            Row("TweenCharacter", who, "ScaleTo", "x=1.1 y=1.1 time=0.3", "easeInOutSine", arg6: "false", wait: "NoWait");
    }

    /// <summary>"Wren happy wink": a <see cref="CharacterPose"/>, which has a face of its own, and then another <see cref="Expression"/>. A shout shakes the window.</summary>
    private void Say(SceneLine line)
    {
        if (line.Head is ["sign"])
        {
            Sign(line);
            return;
        }
        if (company.Count > 0)
            Arrange();
        // A letter's own words stand on its paper.
        if (line.Head is ["letter"])
            Row("", Narrator, text: Words(line), window: Letter);
        else if (line.Head is [var who, .. var how])
        {
            // A second, lower voice speaks with it.
            var isPossessed = how.Contains("ghost");
            how = [.. how.Where(static word => word != "ghost")];
            if (who != near)
                GoNear("");
            Row(
                "",
                who,
                Pattern(who, how),
                text: Words(line),
                window: how.Contains("shout") ? Window + StoryDemoMasterData.Shake : Window,
                voice: VoiceOf(who, how, isPossessed)
            );
        }
        else
            Row("", Narrator, text: Words(line));
        // The name of a place has been read when the first words have.
        if (isCaptioned)
            Row("ScreenTextOff", "Place", arg6: ".4", wait: "NoWait");
        isCaptioned = false;
        // As fast as the words go: the scene may end here.
        if (isCloseUp)
            EndCutIn("0.1");
    }

    /// <summary>What stands written in the place, in the language of the islands. It goes with the next words.</summary>
    private void Sign(SceneLine line)
    {
        const string Islands = "Japanese";
        if (Data.foreignWords.Count == 0)
            Data.foreignWords.Add(new() { language = Islands, serifDatas = Japanese.serifDatas });
        Row("HideMessageWindow");
        Row("ChangeLanguage", Islands);
        Row("ScreenText", "Place", arg3: "fit", arg4: "50%,78%", arg6: ".3", text: $"<size=220%>{Words(line)}</size>");
        Row("ChangeLanguage", "<param=language>");
        Row("Wait", arg6: "0.6");
        isCaptioned = true;
    }

    private void Direct(string[] words)
    {
        switch (words)
        {
            // Before or after a fight: the place needn't be named.
            case ["ring", var place]:
                SetStage(place);
                break;
            // A view without a title: with things that the story needs there, or without some of its parts.
            case ["view", var country, "with", .. var pieces]:
                SetStage(country, pieces);
                break;
            case ["view", var country, "without", var parts]:
                SetStage(country, without: parts);
                break;
            // The camera may look elsewhere than usual: degrees upwards, and to the left.
            case ["view", var country, .. var aside]:
                SetStage(country, aside: aside is [var up, var left] ? (int.Parse(up), int.Parse(left)) : default);
                break;
            case ["place", var place, "with", .. var pieces]:
                Place(place, place, pieces);
                break;
            // A corner of the place may have a set of its own.
            case ["place", var place, .. var corner]:
                Place(place, corner is [var set] ? set : place);
                break;
            case ["music", "off"]:
                Row("PauseSoundPlayer", "true");
                Row("StopSound", arg2: MusicId);
                break;
            // The music goes on to its next part.
            case ["music", "next"]:
                Row("PlaySoundBlock", arg2: MusicId, arg3: "1");
                break;
            case ["music", var name]:
                Row("PauseSoundPlayer", "true");
                Row("StopSound", arg2: MusicId);
                Row("PlaySound", Sound(name, name, 0, "Bgm", soundtrack), MusicId);
                break;
            // In the round picture of a spyglass, until that person leaves.
            case ["enter", var who, "afar", .. var how]:
                company[who] = ("middle", "middle");
                Row("Character", who, Pattern(who, how, isAfar: true), "middle", arg6: ".3");
                break;
            case ["enter", var who, var place, .. var how]:
                company[who] = (place, "");
                Arrange();
                Row("Character", who, Pattern(who, how), company[who].Layer, arg6: ".3");
                Dim(who, "0");
                break;
            case ["move", var who, var place]:
                company[who] = company[who] with { Wanted = place };
                Arrange();
                break;
            case ["near", var who]:
                GoNear(who);
                break;
            // Once around. Words may come meanwhile, and stay until the end.
            case ["turn", var who]:
                Row("TweenCharacter", who, "RotateBy", "y=360 time=0.9", "easeInOutSine", arg6: "false", wait: "PageWait");
                break;
            case ["run", var who]:
                Row("Character", who, Pattern(who, ["run"]));
                Row("Wait", arg6: ".25");
                Row("TweenCharacter", who, "MoveAdd", "x=1000 time=0.9", "easeInQuad", arg6: "false", wait: "InputWait");
                Row("CharacterOff", who, arg6: "0");
                Forget(who);
                break;
            case ["leave", var who]:
                Row("CharacterOff", who, arg6: ".3");
                Forget(who);
                break;
            case ["leave"]:
                Row("CharacterOff", arg6: ".3");
                foreach (var who in company.Keys.ToArray())
                    Forget(who);
                break;
            case ["mood", var who, .. var how]:
                Row("Character", who, Pattern(who, how));
                break;
            case ["mark", var who, var sign]:
                Row("PlayEmotion", who, sign, wait: "NoWait");
                break;
            // It doesn't go with its owner.
            case ["mark", var who, var sign, "stays"]:
                Row("PlayEmotion", who, sign, "false", wait: "NoWait");
                break;
            case ["shake", var who]:
                Row("TweenCharacter", who, "ShakePosition", "x=26 time=0.4", wait: "NoWait");
                break;
            case ["hop", var who]:
                Row("TweenCharacter", who, "PunchPosition", "y=70 time=0.5", wait: "NoWait");
                break;
            // The face changes while it is shown.
            case ["cutin", var who, var mood, "then", var next]:
                CutIn([who, mood], next);
                break;
            // It stays for the next line, which is spoken over it.
            case ["cutin", .. var faces, "speaks"]:
                CutIn(faces, isSpeaking: true);
                break;
            // Each with their own mood; "dark" hides a face. "thing letter" shows a thing among them, "colour coral" a free place in a colour.
            case ["cutin", .. var faces]:
                CutIn(faces);
                break;
            // Against the light: we do not see yet who it is.
            case ["shade", var who]:
                Row("PlayCharacterShader", who, "ShadowEndTo", "0", "1", wait: "NoWait");
                break;
            case ["light", var who]:
                Row("PlayCharacterShader", who, "ShadowEndTo", "0.7", "0", "easeInOutSine", "none", wait: "NoWait");
                break;
            // Still as a stone, until [loosen].
            case ["freeze", var who]:
                Row("PlayCharacterShader", who, "StoneTo", "0.4", "1", "linear", "none", wait: "NoWait");
                Row("WaitCharacterShader", who, "float", "_StoneVal", "1", arg6: "2");
                break;
            case ["loosen", var who]:
                Row("PlayCharacterShader", who, "StoneTo", "0.1", "0", "linear", "none", wait: "NoWait");
                break;
            // Flickers, as before a change of form.
            case ["flicker", var who]:
                Row("PlayCharacterShader", who, "NoiseTo", "0", "0.5", wait: "NoWait");
                Row("PlayCharacterShader", who, "NoiseTo", "0.8", "0", "easeInQuad", "none", wait: "NoWait");
                break;
            // From head to foot, one or several: names and what they do, in turn (SceneActions).
            case ["whole", .. var acts]:
                Whole(acts);
                break;
            // The same, in a picture of their own that opens from its middle.
            case ["window", .. var acts]:
                Whole(acts, isWindow: true);
                break;
            // The same with a second body, for a possessed fighter.
            case ["ghost", .. var acts]:
                Whole(acts, isGhost: true);
                break;
            // The fighter's collectible card.
            case ["card", var who]:
                Bring(who);
                Data.characterDetailCardIds.Add(Cast.Get(who).Id);
                Row("HideMessageWindow");
                Row("CharacterDetail", "CharacterDetail", "Story", $"{Cast.Get(who).Id}");
                break;
            // The same picture over the whole screen, until [put]. The next one comes out of it.
            case ["portrait", var who]:
                var portrait = $"portrait {who}";
                if (known.Add(portrait))
                {
                    // A wide window has room beside it.
                    textures.rows.Add([PortraitGround, "Mask", "", "", $"#{Tint.Night900:X6}E0", ""]);
                    textures.rows.Add([portrait, "CharacterDetailFit", $"{Cast.Get(who).Id}", "", "", ""]);
                    Data.characterDetailCardIds.Add(Cast.Get(who).Id);
                }
                Row("Sprite", PortraitGround, PortraitGround, arg6: ".4");
                Row("Sprite", "Portrait", portrait, arg6: ".4");
                break;
            // Several speak at once, until [apart].
            case ["together", var first, .. var others]:
                Row("SetTalkCharacter", first);
                foreach (var other in others)
                    Row("AddTalkCharacter", other);
                break;
            case ["apart"]:
                Row("SetTalkCharacter");
                break;
            // They stay in the light while others speak, until [watch] stands alone.
            case ["watch", .. var watchers]:
                Row("SetLightCharacter");
                foreach (var watcher in watchers)
                    Row("AddLightCharacter", watcher);
                break;
            // Darkens all people, so that something else stands out.
            case ["hush"]:
                Row("ResetCharacterFocus");
                break;
            // Draws a character larger, as if leaning towards the camera, until [back] or another mood.
            case ["lean", var who]:
                Row("CharacterScale", who, "x=1.18 y=1.18", "x=0.5 y=0.56");
                Row("CharacterFrame", who, "Large");
                Row("SetCanvasOrder", who, "180");
                break;
            case ["back", var who]:
                Row("ResetCharacterScale", who);
                Row("ResetCharacterFrame", who);
                Row("ResetCanvasOrder", who);
                break;
            // Down below the clouds, or up again: they drift over the next place.
            case ["clouds"]:
                wipe = SceneRules.Clouds;
                break;
            // Light falls on one or two, or three, and the rest of the picture is dimmed.
            case ["spot", "off"]:
                Row("PlayCircleMask", arg2: "AlphaTo", arg3: "0.4", arg4: "0", wait: "NoWait");
                break;
            case ["spot", .. var lit]:
                Spot(lit);
                break;
            // The picture closes to a round hole, and opens again.
            case ["iris", "close"]:
                isIrisClosed = true;
                Row("HideMessageWindow");
                if (isSpotted)
                    foreach (
                        var (what, value) in new[]
                        {
                            ("ColorTo", "#000000"),
                            ("AlphaTo", "1"),
                            ("MoveTo", "0"),
                            ("SizeTo", "1200"),
                            ("SizeTo-1", "0"),
                            ("SizeTo-2", "0"),
                        }
                    )
                        Row("PlayCircleMask", arg2: what, arg3: "0", arg4: value);
                isSpotted = false;
                Row("PlayCircleMask", arg2: "SizeTo", arg3: "0.6", arg4: "0", arg5: "easeInQuad");
                break;
            case ["iris", "open"]:
                isIrisClosed = false;
                Row("PlayCircleMask", arg2: "SizeTo", arg3: "0.5", arg4: "3000", arg5: "easeOutQuad");
                break;
            // The ground shakes, and the words with it.
            case ["quake"]:
                Row("GuiRotate", "MessageWindow", arg4: "2");
                Row("TweenGui", "MessageWindow", "ShakePosition", "x=24 time=0.6");
                Row("GuiRotate", "MessageWindow", arg4: "0");
                break;
            // The light goes out of the place behind, until the next one.
            case ["dusk"]:
                if (known.Add("dusk"))
                    textures.rows.Add(["dusk", "Mask", "", "", "", ""]);
                Row("Bg", "dusk", $"#{Tint.Night700:X6}90", arg6: "0.8");
                SetGloom(Tint.Night700);
                break;
            // Nothing moves in the place behind, until [moving].
            case ["still"]:
                Row("SetCameraActive", "StageCamera", "false");
                break;
            case ["moving"]:
                Row("SetCameraActive", "StageCamera", "true");
                break;
            // A painted evening in place of the real country, until the next [place].
            case ["map", var place]:
                var map = $"story_event_map_bg_{StageDesign.All.First(stage => stage.Name == place).Id:00}";
                if (known.Add(map))
                {
                    // The program looks for it by this name.
                    var heard = StageDesign.All.First(stage => stage.Name == place).AmbientSound;
                    Sound($"BGS-{map}", heard, 0, "Ambience", Data.seSheets);
                    textures.rows.Add([map, "FitScale", map, "", "", ""]);
                    Data.bgIds.Add(map);
                }
                Row("HideMessageWindow");
                Row("StageOff");
                Row("SetBg", map, arg6: ".4");
                lastPlace = map;
                isPlaceHeard = true;
                break;
            // The painted country from above, covering the people, until the next [place].
            case ["above"]:
                const string Country = "story_event_map_bg_90";
                textures.rows.Add([Country, "FitScale", Country, "", "", ""]);
                Data.bgIds.Add(Country);
                Row("HideMessageWindow");
                Row("BgEvent", Country, arg6: ".4");
                lastPlace = Country;
                break;
            // It is heard to its end.
            case ["hear", var cue]:
                Row("PlaySound", Sound($"sys {cue}", "sys", int.Parse(cue), "Se", Data.seSheets), HeardId);
                Row("WaitSound", arg2: HeardId);
                break;
            case ["title", var episode]:
                var (part, number) = Math.DivRem(int.Parse(episode), 100);
                Row("HideMessageWindow");
                Row(
                    "Title",
                    arg6: "1.1",
                    text: $"{(part < 100 ? $"{part}-{number}" : EventName(part))}\n<language=STORY_EPISODE_NAME:{episode}>"
                );
                break;
            // A voice announces it. It stays for the whole voice, which therefore has to be short.
            case ["notice", var picture, var who]:
                Data.eventNoticeSpriteIds.Add(int.Parse(picture));
                Row("HideMessageWindow");
                Row("EventNotice", arg3: picture, text: EventName(int.Parse(picture)), voice: VoiceOf(who, ["wave"]));
                break;
            // The same piece by piece: the picture, the words, and both away again.
            case ["banner", var event_]:
                Data.eventNoticeSpriteIds.Add(int.Parse(event_));
                Row("HideMessageWindow");
                Row("EventNoticeBanner", arg2: "In,Loop", arg3: event_, text: EventName(int.Parse(event_)), wait: "NoWait");
                Row("EventNoticeLogo", arg2: "In,Loop");
                Row("EventNoticeBanner", arg2: "Out", arg3: event_, arg5: "false", wait: "NoWait");
                Row("EventNoticeLogo", arg2: "Out", arg5: "false");
                break;
            case ["show", var thing]:
                if (known.Add($"prop {thing}"))
                {
                    textures.rows.Add([thing, "Prop", thing, "", "", PropHeight]);
                    if (Props.Written.TryGetValue(thing, out var written))
                    {
                        // In the reader's language.
                        English.spriteDatas.Add(Picture(thing, written.English));
                        Japanese.spriteDatas.Add(Picture(thing, written.Japanese));
                    }
                    else
                        Data.sprites.Add(new() { spriteId = thing, sprite = Props.Draw(thing) });
                }
                Row("Sprite", thing, thing, arg6: ".2");
                Row("TweenCharacter", thing, "ScaleFrom", "x=0.6 y=0.6 time=0.3", "easeOutBack", arg6: "false", wait: "NoWait");
                break;
            case ["put"]:
                Row("SpriteOff", arg6: ".2");
                break;
            case ["end"]:
                Row("HideMessageWindow");
                Row("ToBeContinued", arg6: ".6", text: "<language=COM:20306>");
                Row("EndScenario");
                break;
            case ["wait", var seconds]:
                Row("Wait", arg6: seconds);
                break;
            // What is told only when a scene is watched again, up to [fi].
            case ["if", "replay"]:
                Begin("archive", "true");
                break;
            // The same for players whose hero has borrowed this fighter's art.
            case ["if", "borrowed", var who]:
                Begin("arts_id", $"{FighterTables.ArtsOf(Cast.Get(who).Id, FighterTables.Special)}");
                break;
            case ["fi"]:
                if (Company() != before)
                    throw new InvalidDataException($"Scene {scene.Id}: what happens after an [if] must not change who is there.");
                Row("EndIf");
                (before, soundtrack) = ("", Data.bgmSheets);
                break;
            // How the hero looks, as her wardrobe numbers it.
            case ["form", var form]:
                Row("Param", "hero_form", form);
                Archive?.heroForms.Add(int.Parse(form));
                break;
            // Any other script command, cell by cell: "-" leaves one empty, "+" is a space.
            case ["do", var command, .. var cells]:
                string Cell(int index) => cells.ElementAtOrDefault(index) is { } cell and not "-" ? cell.Replace('+', ' ') : "";
                Row(command, Cell(0), Cell(1), Cell(2), Cell(3), Cell(4), Cell(5), text: Cell(6), voice: Cell(7), wait: Cell(8));
                break;
            // A face for cut-ins, under a name of its own.
            case ["face", var label, var who, var mood]:
                Face(label, who, mood);
                break;
            case ["hide"]:
                Row("HideMessageWindow");
                break;
            case ["sound", var cue]:
                Row("PlaySoundEffect", Sound("sys", "sys", 0, "Se", Data.seSheets), cue);
                break;
            default:
                throw new InvalidDataException($"Scene {scene.Id}: nobody understands [{string.Join(' ', words)}].");
        }
    }

    private void Spot(string[] lit)
    {
        const string Radius = "460",
            Soon = "0.5";
        void Set(string what, string seconds, string value) =>
            Row("PlayCircleMask", arg2: what, arg3: seconds, arg4: value, arg5: "easeOutQuad", wait: "NoWait");
        Arrange();
        if (!isSpotted)
        {
            Set("ColorTo", "0", $"#{Tint.Night900:X6}");
            Set("AlphaTo", "0", "0");
            Set("SizeTo", "0", "0");
        }
        foreach (var (hole, who) in lit.Index())
        {
            // One who is lit already may have moved aside.
            var isNew = hole > 0 || !isSpotted;
            Set($"MoveTo-{hole}", isNew ? "0" : "0.35", $"{CutScenes.PlaceOf(company[who].Layer)},130");
            Set($"SizeTo-{hole}", Soon, Radius);
        }
        Set("AlphaTo", Soon, "0.4");
        isSpotted = true;
    }

    private void Begin(string parameter, string value)
    {
        Arrange();
        before = Company();
        Row("If", parameter, value);
        if (parameter != "archive")
            return;
        Data.isUseScenarioArchiveData = true;
        Archive ??= new() { name = $"StoryDemoScenarioArchiveData_{scene.Id:D8}" };
        soundtrack = Archive.bgmSheets;
    }

    /// <summary>All that later rows rely on.</summary>
    private string Company() => $"{string.Join(' ', company)} {string.Join(' ', things)} {near} {isCaptioned}";

    private void Place(string place, string set, params string[] pieces)
    {
        SetStage(set, pieces);
        var design = StageDesign.All.First(stage => stage.Name == place);
        Row("ScreenText", "Place", arg3: "fit", arg4: "50%,96%", arg6: ".4", text: $"<language=STG:{design.Place}>", wait: "NoWait");
        isCaptioned = true;
        var sound = design.AmbientSound;
        if (isPlaceHeard)
            Row("StopSound", arg2: PlaceId);
        isPlaceHeard = true;
        Row("PlaySound", Sound(sound, sound, 0, "Ambience", Data.seSheets), PlaceId);
    }

    /// <summary>Those who are there already take on the new light, too.</summary>
    private void SetGloom(uint color)
    {
        if (gloom == color)
            return;
        var wasDark = gloom != 0;
        gloom = color;
        foreach (var who in company.Keys)
            if (color != 0)
                Dim(who, "0.4");
            else if (wasDark)
                Row("PlayCharacterShader", who, "AddColorTo", "0.4", "#FFFFFF00", wait: "NoWait");
    }

    private void Dim(string who, string seconds)
    {
        // Skin stays skin, and the grey of those who listen is still seen.
        const string Share = "38";
        if (gloom != 0)
            Row("PlayCharacterShader", who, "AddColorTo", seconds, $"#{gloom:X6}{Share}", wait: "NoWait");
    }

    private void SetStage(string place, string[]? pieces = null, (int Up, int Left) aside = default, string without = "")
    {
        if (pieces?.FirstOrDefault(static piece => !SetPieces.All.ContainsKey(piece)) is { } unknown)
            throw new InvalidDataException($"Scene {scene.Id}: there is no piece '{unknown}'.");
        var stage = new StageData
        {
            name = string.Join('_', ["Stage", place, .. pieces ?? [], .. without == "" ? Array.Empty<string>() : ["without", without]]),
            asset = $"Stage_{place}",
            pieces = [.. (pieces ?? []).Select(static piece => SetPieces.Prefix + piece)],
            without = without,
        };
        if (known.Add(stage.name))
            Data.stages.Add(stage);
        var view = Studio.Views[place];
        Row("HideMessageWindow");
        // From one place to the next, the picture goes with the wind. The round hole is a change of its own.
        if (lastPlace != place && lastPlace != "" && wipe == "" && !isIrisClosed)
            wipe = SceneRules.Gust;
        if (wipe != "")
            Row("Param", "rule", wipe);
        (lastPlace, wipe) = (place, "");
        SetGloom(StageDesign.All.Append(FilmSets.SilentMill).FirstOrDefault(design => design.Name == place)?.Gloom ?? 0);
        Row(
            "SetStage",
            stage.name,
            arg3: string.Create(CultureInfo.InvariantCulture, $"x={view.Pitch + aside.Up} y={view.Around + aside.Left}")
        );
    }

    /// <param name="faces">Names and moods in turn.</param>
    /// <param name="next">Another mood of the first one.</param>
    private void CutIn(string[] faces, string next = "", bool isSpeaking = false)
    {
        var labels = faces.Chunk(2).Select(face => FaceOf(face[0], face[1])).ToArray();
        Row("HideMessageWindow");
        Row("Sprite", "Cutin", labels[0], arg6: "0");
        foreach (var (place, label) in labels.Index().Skip(1))
            Row("CutinAdd", "Cutin", label, $"{place}");
        if (labels.Length > 1)
            Row("CutinParam", "Cutin", "Spacing", arg4: "x=12");
        Row("Param", "cutin_state", "1");
        Open(faces);
        if (isCloseUp = isSpeaking)
        {
            // The words come when the faces have.
            Row("Wait", arg6: "0.35");
            return;
        }
        // Each face takes time to look at.
        Row("Wait", arg6: string.Create(CultureInfo.InvariantCulture, $"{.76f + .3f * labels.Length}"));
        if (next != "")
        {
            Row("CutinTexture", "Cutin", FaceOf(faces[0], next));
            Row("Wait", arg6: "0.9");
        }
        EndCutIn("0.2");
    }

    private void EndCutIn(string seconds)
    {
        Row("SpriteOff", "Cutin", arg6: seconds);
        Row("Param", "cutin_state", "0");
        isCloseUp = false;
    }

    /// <summary>The band opens, each face slides in from its side, and strong feelings jolt. Nothing waits for it.</summary>
    private void Open(string[] faces)
    {
        void Move(string part, string movement, string seconds, string value, string ease = "") =>
            Row("CutinPlay", part, movement, seconds, value, ease, wait: "NoWait");
        Move("Cutin", "FadeIn", "0.16", "");
        // Strong wind belongs to strong feelings. It calms down before the first picture, or the band would flash up.
        if (!faces.Any(IsStrong))
            Move("Cutin", "FrameAnimation", "0", "drift,true");
        Move("Cutin-Mask", "Size", "0", "x=2400 y=0");
        Move("Cutin-Mask", "SizeTo", "0.18", "x=2400 y=560", "easeOutQuad");
        foreach (var (place, face) in faces.Chunk(2).Index())
        {
            var side = 4 * place - faces.Length + 2;
            // One alone, or in the middle, comes from where the person stands.
            var isLeft = side != 0 ? side < 0 : Array.IndexOf(CutScenes.Places, company.GetValueOrDefault(face[0]).Wanted) < 2;
            Move($"Cutin-Image{place}", "MoveFrom", "0.3", $"x={(isLeft ? -SlideLength : SlideLength)}", "easeOutCubic");
            if (IsStrong(face[1]))
                Move($"Cutin-Image{place}", "Punch", "0.45", "x=0.12 y=0.12");
        }

        static bool IsStrong(string mood) => mood is "grit" or "fierce";
    }

    private static StoryDemoScenarioLocalizeData.SpriteData Picture(string thing, string words) =>
        new()
        {
            spriteId = thing,
            sprite = new() { spriteId = thing, sprite = Props.Draw(thing, words) },
        };

    private string FaceOf(string who, string mood)
    {
        var label = $"cutin {who} {mood}";
        if (who is not ("thing" or "colour"))
            Face(label, who, mood);
        else if (known.Add(label))
        {
            var isThing = who == "thing";
            textures.rows.Add([label, isThing ? "Cutin" : "Mask", label, "", $"#{(isThing ? Tint.Night500 : colors[mood]):X6}", ""]);
            if (isThing)
                Data.sprites.Add(new() { spriteId = label, sprite = Props.Plain(mood) });
        }
        return label;
    }

    private static readonly Dictionary<string, uint> colors = new() { ["coral"] = Tint.Coral, ["gold"] = Tint.Gold };

    /// <param name="acts">Names and actions in turn.</param>
    private void Whole(string[] acts, bool isWindow = false, bool isGhost = false)
    {
        const string Window = "Production";
        var people = acts.Chunk(2).Select(act => (Id: Production(act[0], isGhost), Action: $"{SceneActions.NumberOf(act[1])}")).ToArray();
        Row("HideMessageWindow");
        foreach (var (i, (id, _)) in people.Index())
        {
            var side = i - (people.Length - 1) / 2f;
            Row("3DCharacter", id, arg3: string.Create(CultureInfo.InvariantCulture, $"x={side * 1.1f}"), arg4: $"y={-side * 24}");
        }
        if (isWindow)
        {
            if (known.Add(Window))
                textures.rows.Add([
                    Window,
                    "3DProduction",
                    "",
                    "",
                    $"#{Emblem.Attributes[Cast.Code(Cast.Get(acts[0]).Wind)].Bottom:X6}",
                    "",
                ]);
            Row("Sprite", Window, Window, arg6: "0");
        }
        foreach (var (i, (id, action)) in people.Index())
            Row(
                "3DCharacterPlay",
                id,
                action,
                "false",
                isWindow ? "1" : "",
                isWindow ? Window : "",
                wait: i < people.Length - 1 ? "NoWait" : ""
            );
        foreach (var (id, _) in people)
            Row("3DCharacterStop", id);
        if (isWindow)
            Row("SpriteOff", Window, arg6: ".2");
    }

    private string Production(string who, bool isGhost)
    {
        Bring(who);
        var production = new StoryDemoProductionData
        {
            productionId = Cast.Get(who).Id + (isGhost ? GhostIds : 0),
            characterId = Cast.Get(who).Id,
            uniqueSoundCueSheet = Voices.Effects(Roster.Get(who).Tread),
            uniqueVoiceCueSheet = Voices.Calls(who),
            miasmaType = isGhost ? 1 : 0,
            miasmaAuraLv = isGhost ? 1 : 0,
            isMiasmaAuraUse = isGhost,
            isMiasmaGhostUse = isGhost,
        };
        if (known.Add($"production {production.productionId}"))
            Data.productionDatas.Add(production);
        if (!Data.voiceSheets.Contains(production.uniqueVoiceCueSheet))
            Data.voiceSheets.Add(production.uniqueVoiceCueSheet);
        if (!Data.seSheets.Contains(production.uniqueSoundCueSheet))
            Data.seSheets.Add(production.uniqueSoundCueSheet);
        // The sound of the aura.
        if (isGhost && !Data.seSheets.Contains("btl_cmn"))
            Data.seSheets.Add("btl_cmn");
        return $"{production.productionId}";
    }

    /// <summary>Also who never stands in the scene has to be there in time.</summary>
    private void Bring(string who)
    {
        var id = Cast.Get(who).Id;
        if (!Data.modelCharaIds.Contains(id))
            Data.modelCharaIds.Add(id);
    }

    private void Face(string label, string who, string mood)
    {
        Bring(who);
        if (known.Add(label))
            textures.rows.Add([
                label,
                "CharaCutin",
                $"{Cast.Get(who).Id}",
                $"{(int)(mood == Outline ? Expression.Calm : Enum.Parse<Expression>(mood, ignoreCase: true))}",
                $"#{Emblem.Attributes[Cast.Code(Cast.Get(who).Wind)].Top:X6}",
                "",
                mood == Outline ? $"#{Tint.Night900:X6}" : "",
            ]);
    }

    /// <summary>Keeps the words of a line under a key, and gives the mark by which the scene finds them.</summary>
    private string Words(SceneLine line)
    {
        var key = $"{scene.Id:D8}_{English.serifDatas.Count + 1:D3}";
        English.serifDatas.Add(new() { serifId = key, serif = line.English });
        Japanese.serifDatas.Add(new() { serifId = key, serif = line.Japanese });
        return $"<localize={key}>";
    }

    /// <summary>
    /// A row of the character sheet for each look that the scene needs. Besides a pose and a face, a word may name one of the
    /// <see cref="HeldThings"/>: the character takes it, also from another one, and keeps it until the next thing, "free", or a pose
    /// for both hands. One of the <see cref="HoldPoses"/> says how it is held; with an empty hand it is a gesture.
    /// </summary>
    private string Pattern(string who, string[] how, bool isAfar = false)
    {
        var (face, pose) = (Expression.Calm, CharacterPose.Calm);
        var (thing, way) = (things.GetValueOrDefault(who, ""), "");
        foreach (var word in how)
        {
            if (Enum.TryParse<CharacterPose>(word, ignoreCase: true, out var held))
            {
                pose = held;
                face = held switch
                {
                    CharacterPose.Happy or CharacterPose.Cheer => Expression.Joy,
                    CharacterPose.Angry => Expression.Fierce,
                    CharacterPose.Sad => Expression.Sad,
                    CharacterPose.Surprised => Expression.Surprise,
                    CharacterPose.Serious => Expression.Serious,
                    CharacterPose.Dizzy or CharacterPose.Beaten => Expression.Pain,
                    CharacterPose.Wave => Expression.Smile,
                    CharacterPose.Proud => Expression.Triumph,
                    CharacterPose.Think or CharacterPose.Hurt => Expression.Doubt,
                    _ => face,
                };
            }
            else if (Enum.TryParse<Expression>(word, ignoreCase: true, out var mood))
                face = mood;
            else if (HeldThings.All.ContainsKey(word))
                thing = word;
            else if (HoldPoses.Named(word) is { } wanted)
                way = wanted;
            else if (word == "free")
                thing = "";
            else
                throw new InvalidDataException($"Scene {scene.Id}: {who} cannot be '{word}'.");
        }
        if (busy.Contains(pose))
            thing = "";
        Take(who, thing);
        if (thing != "" && way == "")
            way = HeldThings.All[thing].Way;
        pose = UnlikeOthers(who, pose);
        var pattern = $"{face}-{pose}-{way}-{thing}".TrimEnd('-') + (isAfar ? " afar" : "");
        var id = Cast.Get(who).Id;
        Bring(who);
        if (known.Add($"{who}/{pattern}"))
            people.rows.Add([
                who,
                pattern,
                $"<language=CHARACTER_NAME:{id}>",
                "Character",
                $"{id}",
                $"{(int)face}",
                $"{(int)pose}",
                thing,
                way,
                .. isAfar ? new[] { "CRT", CutScenes.Spyglass, "x=1.35 y=1.35" } : [],
            ]);
        return looks[who] = pattern;
    }

    private void Take(string who, string thing)
    {
        things.Remove(who);
        if (thing == "")
            return;
        if (!Data.things.Contains(thing))
            Data.things.Add(thing);
        if (things.FirstOrDefault(other => other.Value == thing).Key is { } giver)
            Row("Character", giver, Pattern(giver, ["free"]));
        things[who] = thing;
    }

    /// <summary>Two who hold themselves alike look like one person twice: the second finds another way to stand, with the same face.</summary>
    private CharacterPose UnlikeOthers(string who, CharacterPose pose)
    {
        held.Remove(who);
        if (HowHeld(who, pose) is { } arms && held.ContainsValue(arms))
            pose = quiet.FirstOrDefault(other => !held.ContainsValue(HowHeld(who, other)), pose);
        held[who] = HowHeld(who, pose);
        return pose;
    }

    /// <summary>They need both hands.</summary>
    private static readonly CharacterPose[] busy =
    [
        CharacterPose.Ready,
        CharacterPose.Run,
        CharacterPose.Cheer,
        CharacterPose.Dizzy,
        CharacterPose.Beaten,
    ];

    /// <summary>Ways to stand that fit any words.</summary>
    private static readonly CharacterPose[] quiet = [CharacterPose.Calm, CharacterPose.Serious, CharacterPose.Happy, CharacterPose.Sad];

    /// <summary>How the arms are held in this mood; null when they hang.</summary>
    private static (ArmPose, ArmPose)? HowHeld(string who, CharacterPose pose)
    {
        var motion = pose == CharacterPose.Calm ? "HomeIdle" : $"Talk{pose}";
        return MotionLibrary.For(Roster.Get(who).Temper).FirstOrDefault(other => other.Name == motion)?.Keys[0].Pose is { } body
            ? (body.LeftArm, body.RightArm)
            : null;
    }

    /// <summary>People are heard when something moves them; a sound for every line would tire.</summary>
    private string VoiceOf(string who, string[] how, bool isPossessed = false)
    {
        var line =
            how.Contains("wave") ? "greet"
            : how.Contains("proud") || how.Contains("cheer") ? "change"
            : "";
        if (line != "")
            return Sound(Voices.Line(who, line), Voices.Line(who, line), 0, "Voice", Data.voiceSheets, isPossessed);
        var call =
            how.Contains("happy") ? "cheer"
            : how.Contains("sad") || how.Contains("hurt") ? "breath"
            : how.Contains("surprised") || how.Contains("surprise") ? "guard"
            : how.Contains("ready") || how.Contains("angry") ? "dash"
            : "";
        var sheet = Voices.Calls(who);
        return call == ""
            ? ""
            : Sound($"{sheet} {call}", sheet, CueSheets.Calls.ToList().IndexOf(call), "Voice", Data.voiceSheets, isPossessed);
    }

    private string Sound(string label, string sheet, int cue, string type, List<string> sheets, bool isPossessed = false)
    {
        // The plain call may be heard in the same scene.
        if (isPossessed)
            label += " ghost";
        if (!sheets.Contains(sheet))
            sheets.Add(sheet);
        if (known.Add($"sound {label}"))
            sounds.rows.Add([label, sheet, $"{cue}", type, isPossessed ? "1" : ""]);
        return label;
    }
}
