using System.Globalization;
using Vortan.Assets.Holders;
using Vortan.Scenario.Play;
using Vortan.Scenario.Sheets;

namespace Vortan.Game.Scenario;

/// <summary>Gives the scenario engine what the loader brought, and plays cut-scenes by their numbers.</summary>
public sealed class AdvEngineStarterOrigin : Component
{
    public required ScenarioEngine Engine { get; init; }

    /// <summary>The first one is there from the start; <see cref="LoadEngine"/> adds those that scripts may ask for besides.</summary>
    public List<MessageWindow> messageWindows { get; } = [];

    public int PlayingDemoId { get; private set; }
    public IReadOnlyList<int> LoadingDemoIds { get; set; } = [];

    /// <summary>The last page with speech in the present scene.</summary>
    public int EndPageNo { get; private set; } = -1;

    /// <summary>Called at each touch of the page.</summary>
    public Action? OnAutoOffCallback { get; set; }

    private static StoryDemoHolder Holder => AssetHolderRoot.Instance.StoryDemoHolder;

    public static string LabelOf(int demoId) => demoId.ToString("D8", CultureInfo.InvariantCulture);

    public MessageWindow? GetMessageWindow(string messageWindowName) =>
        messageWindows.Find(window => window.Owner.Name == messageWindowName);

    protected override void OnCreate()
    {
        Engine.Words.ExchangeLocalize = CallbackExchangeLocalize;
        Engine.Words.ExchangeLanguage = CallbackExchangeLanguage;
        // A voice ends before the next one starts.
        Engine.Page.BeginPage += page =>
        {
            if (page.HasText)
                Engine.Sounds?.StopGroup(ScenarioPage.VoiceGroup);
        };
        Engine.Page.CompleteText += _ => OnAutoOffCallback?.Invoke();
        Engine.Page.TrigInput += _ =>
        {
            GeneralRoot.Instance.Sounds.Play(SystemCue.sys_tap_xs);
            OnAutoOffCallback?.Invoke();
        };
    }

    public void LoadEngine()
    {
        CreateMessageWindow();
        Engine.RuleTextures = Holder.GetAssetMaster()?.ruleTextures ?? [];
        var chapter = AssetHolderRoot.Instance.StoryDemoLoader.ChapterData?.Copy() ?? new ScenarioChapter();
        foreach (var id in LoadingDemoIds)
            if (Holder.GetAssetScenario(id) is { } scene)
                chapter.books.Add(scene.book);
        Engine.Boot(Holder.GetAssetLocalize() is { } shared ? [chapter, shared.localizeChapter] : [chapter]);
    }

    private void CreateMessageWindow()
    {
        if (Holder.GetAssetMaster() is not { } master || messageWindows is not [var first, ..])
            return;
        foreach (var name in master.messageWindows.Where(name => GetMessageWindow(name) == null).ToArray())
        {
            var window = MessageWindow.Make(new UiKit(World), name, master.GetMessageWindowSprite(name));
            window.Owner.SetParent(first.Owner.Parent!);
            window.Owner.Active = false;
            messageWindows.Add(window);
        }
    }

    public void PlayDemo(int playDemoId)
    {
        PlayingDemoId = playDemoId;
        var label = LabelOf(playDemoId);
        if (Engine.Settings.Label(label) is { Pages.Count: > 0 } found)
            EndPageNo = found.LastTextPage;
        Engine.JumpTo(label);
    }

    /// <summary>In the language that the scene has changed to, where it brings that, or else in the reader's.</summary>
    public string CallbackExchangeLocalize(string exp)
    {
        var foreign = Engine.Words.IsForeign
            ? Holder.GetAssetScenario(PlayingDemoId)?.foreignWords.Find(words => words.language == Engine.Words.CurrentLanguage)?.serifDatas
            : null;
        var lines = foreign ?? Holder.GetAssetScenarioLocalize(PlayingDemoId)?.serifDatas;
        return lines?.Find(line => line.serifId == exp)?.serif ?? exp;
    }

    /// <summary>"kind:id", or "kind:id:values" with commas between the values.</summary>
    public string CallbackExchangeLanguage(string exp) =>
        exp.Split(':') is [var kind, var number, .. var rest]
        && Enum.TryParse<LanguageMasterData.Kind>(kind, ignoreCase: true, out var known)
        && int.TryParse(number, out var id)
            ? Words.Of(World, known, id, rest is [var values, ..] ? [.. values.Split(',')] : [])
            : exp;
}
