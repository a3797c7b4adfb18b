using System.Globalization;
using Vortan.Engine.Drawing;
using Vortan.Scenario.Sheets;

namespace Vortan.Scenario.Data;

/// <summary>Data of cut-scenes. Whatever has no number of its own has it in its name, after the first underscore.</summary>
public abstract class StoryDemoAsset
{
    public string name = "";

    protected string NameOf(string own) => own != "" ? own : name[(name.IndexOf('_') + 1)..];

    protected int NumberOf(int own) => own != -1 ? own : int.Parse(NameOf(""), CultureInfo.InvariantCulture);
}

/// <summary>What all cut-scenes share.</summary>
public sealed class StoryDemoMasterData : StoryDemoAsset
{
    /// <summary>Marks in a window's name that ask for an entrance.</summary>
    public const string Shake = "#SHAKE#",
        Popup = "#POPUP#",
        Slide = "#SLIDE#",
        SlideUp = "#SLIDE_UP#",
        SlideDown = "#SLIDE_DOWN#";

    public ScenarioChapter masterChapter = new();
    public List<MaskData> maskDatas = [];

    /// <summary>Looks of people's pictures, by the "MaterialName" of their rows.</summary>
    public List<MaskMaterial> maskMaterials = [];

    /// <summary>How one place gives way to the next: where a picture is bright, the new one is seen first.</summary>
    public List<Sprite> ruleTextures = [];

    /// <summary>The windows in which words appear, by the names that scripts give. Their frames have the same names.</summary>
    public List<string> messageWindows = [];
    public List<Sprite> messageWindowSprites = [],
        partsSprites = [];

    /// <summary>Pictures among the words.</summary>
    public List<Sprite> emojiData = [];
    public StoryDemoSettingData settingData = new();

    /// <summary>The first one for a name that nobody has.</summary>
    public MaskData GetMaskData(string maskName) => maskDatas.Find(mask => mask.maskName == maskName) ?? maskDatas[0];

    /// <summary>The name without the marks that ask for an entrance.</summary>
    public static string WindowOf(string name) =>
        new[] { Shake, Popup, Slide, SlideUp, SlideDown }.Aggregate(name, static (rest, mark) => rest.Replace(mark, ""));

    public Sprite? GetMessageWindowSprite(string name) => messageWindowSprites.Find(frame => frame.Name == WindowOf(name));

    public Sprite? GetPartsSprite(string sprite) => partsSprites.Find(part => part.Name == sprite);

    public Sprite? GetPartsSprite(int index) => partsSprites.ElementAtOrDefault(index);
}

/// <summary>Size of the window in which a character stands.</summary>
public sealed class MaskData
{
    public string maskName = "";
    public Vector2 size;
}

public sealed class MaskMaterial
{
    public string name = "",
        shader = "";
}

/// <summary>Which characters stay lit while one speaks.</summary>
[Flags]
public enum LightingMask
{
    Talking = 1,
    NewCharacerInPage = 2,
    NoChanageIfTextOnly = 4,
}

/// <summary>How the message window and the characters behave. Names of easings are those of scenario cells.</summary>
public sealed class StoryDemoSettingData
{
    public Vector2 windowBasePosition,
        windowOffsetPosition,
        windowOffsetCutinPosition,
        windowMoveFrom;
    public float windowMoveTime = .3f;
    public string windowMoveEase = "easeOutCirc";
    public float windowScaleFrom = .5f,
        windowScaleTime = .3f;
    public string windowScaleEase = "easeOutBack";
    public float windowShakeValue = 1,
        windowShakeTime = .5f;
    public Vector3 characterDefaultScale = Vector3.One,
        characterMainScale = Vector3.One,
        characterMainMidScale = Vector3.One,
        characterSubScale = Vector3.One;
    public float characterFadeTime = .2f;
    public LightingMask grayOutMask = LightingMask.Talking;
    public Color grayOutMainColor = Color.White,
        grayOutSubColor = new(.5f, .5f, .5f, 1);
    public float grayOutFadeTime = .1f;
}
