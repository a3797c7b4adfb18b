using System.Collections;
using Vortan.Assets.Sounds;
using Vortan.Core;
using Vortan.Data.Save;
using Vortan.Engine;

namespace Vortan.Assets.Holders;

/// <summary>
/// The one road by which screens get pictures, bodies, places and words: every family of screens has a holder here, and the
/// holders live as long as the game.
/// </summary>
public sealed class AssetHolderRoot : SingletonBehaviour<AssetHolderRoot>
{
    private readonly LocalSaveData.StreamingPath streamed;

    public AssetHolderRoot(AssetLoader loader, LocalSaveData.StreamingPath streamed)
    {
        (this.loader, this.streamed) = (loader, streamed);
        (commonHolder, characterModelHolder, homeHolder) = (new(loader), new(loader), new(loader));
        characterDetailedHolder = new(loader, homeHolder);
        (storyHolder, titleHolder, tutorialHolder, infoTextureHolder) = (new(loader), new(loader), new(loader), new(loader));
        (trainingHolder, dispatchHolder, shopHolder, vipHolder, medalShopHolder) = (new(loader), new(loader), new(loader), new(loader), new(loader));
        (eventBannerHolder, gashaBannerHolder, rectangleBannerHolder, recommendPopHolder) = (new(loader), new(loader), new(loader), new(loader));
        (loginBounsHolder, missionHolder, missionPlanHolder, streamingMovieHolder, inviteHolder) = (new(loader), new(loader), new(loader), new(loader), new(loader));
    }

    public AssetLoader loader { get; }
    public CommonHolder commonHolder { get; }
    public CharacterModelHolder characterModelHolder { get; }
    public CharacterDetailedHolder characterDetailedHolder { get; }
    public HomeHolder homeHolder { get; }
    public StoryHolder storyHolder { get; }
    public TitleHolder titleHolder { get; }
    public TutorialHolder tutorialHolder { get; }
    public WWWTextureHolder infoTextureHolder { get; }
    public TrainingHolder trainingHolder { get; }
    public DispatchHolder dispatchHolder { get; }
    public ShopHolder shopHolder { get; }
    public VipHolder vipHolder { get; }
    public MedalShopHolder medalShopHolder { get; }
    public EventBannerHolder eventBannerHolder { get; }
    public GashaBannerHolder gashaBannerHolder { get; }
    public RectangleBannerHolder rectangleBannerHolder { get; }
    public RecommendPopHolder recommendPopHolder { get; }
    public LoginBonusHolder loginBounsHolder { get; }
    public MissionHolder missionHolder { get; }
    public MissionPlanHolder missionPlanHolder { get; }
    public StreamingMovieHolder streamingMovieHolder { get; }
    public InviteHolder inviteHolder { get; }

    /// <summary>All that the way back to the title empties. Bodies stay: the title shows them again.</summary>
    public List<HolderBase> Holders => field ??=
    [
        commonHolder, characterDetailedHolder, homeHolder, storyHolder, trainingHolder, dispatchHolder, shopHolder, vipHolder, infoTextureHolder, eventBannerHolder,
        gashaBannerHolder, tutorialHolder, loginBounsHolder, titleHolder, missionHolder, rectangleBannerHolder, medalShopHolder, streamingMovieHolder, inviteHolder, recommendPopHolder, missionPlanHolder,
    ];

    /// <summary>A holder whose assets only a higher part of the program knows. It is made when first asked for.</summary>
    public T Get<T>(Func<AssetLoader, T> create) where T : HolderBase
    {
        if (Holders.OfType<T>().FirstOrDefault() is not { } holder) Holders.Add(holder = create(loader));
        return holder;
    }

    public void DisposeAllHolder()
    {
        foreach (var holder in Holders) holder.DisposeAll(true);
    }

    /// <summary>Where a streamed file lies; empty before it was fetched.</summary>
    public string GetDownloadingStreamingPath(string path) => streamed.GetFullPath(path);

    public IEnumerator StreamingLoading(string path, Action? onFinish = null)
    {
        yield return loader.StreamingLoading(path);
        onFinish?.Invoke();
    }

    /// <summary>Brings a cue sheet to this device and makes its sounds ready.</summary>
    public IEnumerator LoadCueSheet(string name)
    {
        yield return loader.StreamingLoading(name);
        CueSheetWrapper.RegisterCueSheet(name, GetDownloadingStreamingPath(name));
    }

    public void StopLoadRoutine() => loader.StopLoadRoutine();

    /// <summary>Puts the road together. The program does it once, before the first screen.</summary>
    public static AssetHolderRoot Create(Bundles.AssetBundleManagerVortan manager, LocalSaveData.StreamingPath streamed)
    {
        var owner = new SceneObject("assets");
        owner.Add(manager);
        return owner.Add(new AssetHolderRoot(owner.Add(new AssetLoader(streamed)), streamed));
    }
}
