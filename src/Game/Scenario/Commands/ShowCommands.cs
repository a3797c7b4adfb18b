using Vortan.Assets.Holders;
using Vortan.Engine.Animation;
using Vortan.Scenario.Commands;
using Vortan.Scenario.Play;
using Vortan.Scenario.Sheets;

namespace Vortan.Game.Scenario;

/// <summary>The name of what begins now: <c>Text</c>, for <c>Arg6</c> seconds, on the object <c>Arg1</c>.</summary>
public sealed class CustomAdvCommandTitle(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly float wait = row.Float("Arg6", 1);

    public override IEnumerator Steps(ScenarioEngine engine)
    {
        if (engine.Production<StoryDemoTitle>(Row.Text("Arg1", "Title")) is not { } title)
            yield break;
        title.Init();
        title.SetText(engine.Words.Plain(Row["Text"]));
        yield return title.Play(wait);
    }
}

/// <summary>A mark beside a character's head: <c>Arg1</c> who, <c>Arg2</c> the mark, <c>Arg3</c> whether it follows the character.</summary>
public sealed class CustomAdvCommandPlayEmotion(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly string targetCharacterName = row.Text("Arg1"),
        emotionName = row.Text("Arg2");
    private readonly bool isCharaSync = row.Flag("Arg3", true);

    public override IEnumerator Steps(ScenarioEngine engine)
    {
        if (
            engine.Production<AdvGraphicObjectCharacter>(targetCharacterName) is not { } character
            || StoryDemoEmotion.Make(SceneRoot.Instance.Ui, emotionName) is not { } emotion
        )
            yield break;
        engine.Get<AdvExtraPageController>()?.UpdateCharacterLayer(targetCharacterName, isEmotion: true);
        emotion.Init(character, isCharaSync);
        character.SetEmotion(emotion.Owner);
        var playing = emotion.Run(emotion.Play());
        if (this.Holds())
            yield return playing;
    }
}

/// <summary>Moves a cut-in: <c>Arg1</c> its name, or with a part of it as in "Cutin-Image1"; <c>Arg2</c> to <c>Arg6</c> movement, seconds, value, easing and repetition.</summary>
public sealed class CustomAdvCommandPlayCutin(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly string[] target = row.Text("Arg1").Split('-');
    private readonly string playName = row.Text("Arg2");
    private readonly float playTime = row.Float("Arg3", .2f);
    private readonly Ease ease = row.Ease("Arg5");
    private readonly WrapMode loop = row.Loop("Arg6");
    private AdvGraphicObjectCutin? cutin;

    public override void DoCommand(ScenarioEngine engine)
    {
        cutin = engine.Production<AdvGraphicObjectCutin>(target[0]);
        cutin?.PlayAnimation(target is [_, var part] ? part : "Image", playName, playTime, Row["Arg4"], ease, loop);
    }

    public override bool Wait(ScenarioEngine engine) => this.Holds() && cutin is { IsAnimation: true } && cutin.Exists();
}

/// <summary>Announces an event by its name, <c>Text</c>, and its picture, whose number stands in <c>Arg3</c>, in a voice if <c>Voice</c> names one.</summary>
public sealed class CustomAdvCommandEventNotice(ScenarioRow row, ScenarioSettings settings) : ScenarioCommand(row)
{
    private readonly ScenarioSound? voice = row["Voice"] is { Length: > 0 } label ? ScenarioSound.Find(label, settings) : null;
    private readonly int spriteId = row.Int("Arg3", 0);

    public override IEnumerator Steps(ScenarioEngine engine)
    {
        if (engine.Production<StoryDemoEventNotice>("EventNotice") is not { } notice)
            yield break;
        notice.SetStoryImage(AssetHolderRoot.Instance.StoryDemoHolder.GetAssetEventNoticeSprite(spriteId));
        notice.nameText.Content = engine.Words.Plain(Row["Text"]);
        yield return notice.Play(
            voice == null || engine.SoundSystem?.SoundPlayer is not { } player
                ? null
                : () =>
                {
                    var playing = player.PlaySound(voice.cueSheet, voice.cueId, isVoice: true);
                    return () => player.IsPlaying(playing);
                }
        );
    }
}

/// <summary>Words over the screen: <c>Text</c> on the object <c>Arg1</c>, <c>Arg3</c> size, <c>Arg4</c> place, <c>Arg5</c> seconds to rest, <c>Arg6</c> to fade.</summary>
public sealed class CustomAdvCommandScreenText(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly string screenTextName = row.Text("Arg1"),
        screenTextPosition = row.Text("Arg4");
    private readonly float screenTextWaitTime = row.Float("Arg5", 0),
        screenTextFadeTime = row.Float("Arg6", .2f);

    public override IEnumerator Steps(ScenarioEngine engine)
    {
        if (engine.Production<StoryDemoScreenText>(screenTextName) is not { } words)
            yield break;
        words.Init(engine.Owner.Rect.Size, engine.Words.CurrentLanguage);
        words.SetText(engine.Words.Localized(Row["Text"]));
        words.SetSize(Row.Text("Arg3", "default"));
        words.SetPosition(screenTextPosition);
        var playing = words.Play(1, screenTextWaitTime, screenTextFadeTime);
        if (this.Holds())
            yield return playing;
    }
}

/// <summary>Takes the words of <c>Arg1</c> away: <c>Arg5</c> seconds to rest, <c>Arg6</c> to fade.</summary>
public sealed class CustomAdvCommandScreenTextOff(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly string screenTextName = row.Text("Arg1");
    private readonly float screenTextWaitTime = row.Float("Arg5", 0),
        screenTextFadeTime = row.Float("Arg6", .2f);

    public override IEnumerator Steps(ScenarioEngine engine)
    {
        // Words that aren't shown don't hold the scene.
        if (engine.Production<StoryDemoScreenText>(screenTextName) is not { IsShown: true } words)
            yield break;
        var playing = words.Play(0, screenTextWaitTime, screenTextFadeTime);
        if (this.Holds())
            yield return playing;
    }
}

/// <summary>The end of a chapter: <c>Text</c>, and <c>Arg6</c> seconds for the way across the screen.</summary>
public sealed class CustomAdvCommandToBeContinued(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly float time = row.Float("Arg6", .5f);

    public override IEnumerator Steps(ScenarioEngine engine)
    {
        if (engine.Production<StoryDemoToBeContinued>("ToBeContinued") is not { } end)
            yield break;
        end.Init(engine.Owner.Rect.Width);
        end.SetText(engine.Words.Localized(Row.Text("Text", "つづく")));
        end.SetTime(time);
        yield return end.Play();
    }
}

/// <summary>Closes and opens a round window on the scene: <c>Arg1</c> the mask, <c>Arg2</c> to <c>Arg6</c> movement, seconds, value, easing and repetition.</summary>
public sealed class CustomAdvCommandPlayCircleMask(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly string targetMaskName = row.Text("Arg1", "サークルマスク"),
        playName = row.Text("Arg2");
    private readonly float playTime = row.Float("Arg3", .2f);
    private CircleMask? mask;

    public override void DoCommand(ScenarioEngine engine)
    {
        mask = engine.Production<CircleMask>(targetMaskName);
        mask?.PlayAnimation(playName, playTime, Row["Arg4"], Row.Ease("Arg5"), Row.Loop("Arg6"));
    }

    public override bool Wait(ScenarioEngine engine) => this.Holds() && mask is { IsAnimation: true };
}
