using Vortan.Engine.Drawing;
using Vortan.Scenario.Sheets;

namespace Vortan.Scenario.Data;

/// <summary>One cut-scene: its script, and what has to be there before it begins.</summary>
public sealed class StoryDemoScenarioData : StoryDemoAsset
{
    public int demoId = -1;
    public ScenarioBook book = new();
    public bool isUseScenarioLocalizeData;

    /// <summary>The scene's words in other languages than the reader's, if it changes to them.</summary>
    public List<ForeignWords> foreignWords = [];
    public List<StoryDemoBgData> bgs = [];
    public List<string> bgIds = [];
    public List<StoryDemoSpriteData> sprites = [];
    public List<string> bgmSheets = [],
        seSheets = [],
        voiceSheets = [];

    /// <summary>Places, by the names that the script gives them.</summary>
    public List<StageData> stages = [];

    public List<StoryDemoProductionData> productionDatas = [];

    /// <summary>All characters that come in.</summary>
    public List<int> modelCharaIds = [];

    /// <summary>All things that characters hold.</summary>
    public List<string> things = [];
    public List<int> eventNoticeSpriteIds = [],
        characterDetailCardIds = [];
    public bool isUseScenarioArchiveData;

    public int DemoId => NumberOf(demoId);
}

/// <summary>A scene's words in the language of this name.</summary>
public sealed class ForeignWords
{
    public string language = "";
    public List<StoryDemoScenarioLocalizeData.SerifData> serifDatas = [];
}

/// <summary>A place as a scene shows it: a stage, with what the story needs there.</summary>
public sealed class StageData
{
    public string name = "",
        asset = "";

    /// <summary>Assets of things that stand there besides.</summary>
    public List<string> pieces = [];

    /// <summary>Parts whose names begin so are gone; none when it is empty.</summary>
    public string without = "";
}

/// <summary>A scene's words in one language.</summary>
public sealed class StoryDemoScenarioLocalizeData : StoryDemoAsset
{
    public int demoId = -1;
    public List<SerifData> serifDatas = [];
    public List<SpriteData> spriteDatas = [];

    public int DemoId => NumberOf(demoId);

    public sealed class SerifData
    {
        public string serifId = "",
            serif = "";
    }

    public sealed class SpriteData
    {
        public string spriteId = "";
        public StoryDemoSpriteData sprite = new();
    }
}

/// <summary>What a scene needs besides when it is watched again from the archive.</summary>
public sealed class StoryDemoScenarioArchiveData : StoryDemoAsset
{
    public int demoId = -1;
    public List<StoryDemoBgData> bgs = [];
    public List<string> bgIds = [],
        bgmSheets = [],
        seSheets = [],
        voiceSheets = [];

    /// <summary>Forms in which the hero appears then, as her wardrobe numbers them.</summary>
    public List<int> heroForms = [];

    public int DemoId => NumberOf(demoId);
}

/// <summary>Texts that all cut-scenes share, as settings of the scenario engine.</summary>
public sealed class StoryDemoLocalizeData : StoryDemoAsset
{
    public string localizeCode = "";
    public ScenarioChapter localizeChapter = new();
}

/// <summary>A fighter shown in full size.</summary>
public sealed class StoryDemoProductionData : StoryDemoAsset
{
    public int productionId = -1,
        characterId = -1;
    public string uniqueSoundCueSheet = "",
        uniqueVoiceCueSheet = "",
        specialSoundCueSheet = "",
        specialVoiceCueSheet = "",
        extraSoundCueSheet = "",
        extraVoiceCueSheet = "";

    /// <summary>Above 0, a second, lower voice goes along.</summary>
    public int miasmaType;

    /// <summary>The kind of aura; none at 0.</summary>
    public int miasmaAuraLv;
    public bool isMiasmaAuraUse;

    /// <summary>With a flickering second body.</summary>
    public bool isMiasmaGhostUse;

    public int ProductionId => NumberOf(productionId);
}

public sealed class StoryDemoSpriteData : StoryDemoAsset
{
    public string spriteId = "";
    public Sprite? sprite;

    public string SpriteId => NameOf(spriteId);
}

public sealed class StoryDemoBgData : StoryDemoAsset
{
    public string bgId = "";
    public Sprite? texture;

    public string BgId => NameOf(bgId);
}

/// <summary>Posture of a character, from the column "PoseNo".</summary>
public enum CharacterPose
{
    Calm,
    Happy,
    Angry,
    Sad,
    Surprised,
    Serious,
    Hurt,
    Wave,
    Think,
    Cheer,
    Proud,
    Ready,
    Dizzy,
    Beaten,

    /// <summary>Out of the picture, away from the others.</summary>
    Run,

    /// <summary>An open hand shows how it is.</summary>
    Explain,

    /// <summary>A hand at the back of the head.</summary>
    Sorry,

    /// <summary>Both hands hold something beside the body.</summary>
    Hold,
}
