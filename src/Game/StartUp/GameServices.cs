using Vortan.Assets.Bundles;
using Vortan.Assets.Holders;
using Vortan.Data.Device;
using Vortan.Data.Files;
using Vortan.Data.Save;
using Vortan.Game.Home;
using Vortan.Game.Missions;
using Vortan.Net;
using Vortan.Peer.Link;

namespace Vortan.Game.StartUp;

/// <summary>The things without a picture that live as long as the game: the player's data, the tables, the way to the server.</summary>
public static class GameServices
{
    /// <param name="folder">Where this player's files lie.</param>
    /// <param name="masterKey">The 16 characters with which the data server enciphers the tables.</param>
    public static void Add(World world, NetworkConfig config, string folder, string masterKey)
    {
        using var _ = world.Enter();
        var saves = SavesIn(folder);
        var tables = Path.Combine(folder, "tables");
        Directory.CreateDirectory(tables);
        world.AddService(new LocalSave(saves, world));
        var keys = new CredentialStore(Path.Combine(folder, "keys"));
        world.AddService(keys);
        var web = HttpDownloads.Connect(config.CertStore);
        var downloads = new HttpDownloads(web) { MostSilence = 2 * TimeSpan.FromSeconds(config.Timeout) };
        world.AddService<IDownloads>(downloads);
        if (config.CertStore.Mark != null)
            world.AddService(new PageDoor(downloads, new Uri(config.DataServer)));
        world.AddService<INotifications>(new WindowNotifications(TimeProvider.System, Path.Combine(folder, "reminders")));

        var dialogs = new ServerDialogs(world, config);
        world.AddService(dialogs);
        var owner = new SceneObject("game");
        owner.Add(new DataBaseRoot(new MasterFiles(tables, masterKey), dialogs));
        AddPlayer();
        var client = owner.Add(new ClientRequest(config, dialogs));
        client.Device = client.Device with { UserId = DeviceId(keys) };
        owner.Add(new Reconnection());
        world.AddService<IPlayerDownloads>(new PlayerDownloads(client));
        var network = owner.Add(new PeerNetworkManager());
        PlayerEvents.Current.On((InvitationsChanged _) => PlayerEvents.Current.Raise(BattleInvitations.Of(network.Invitations)));
        world.AddService<IAssetHost>(dialogs);
        var bundles = new AssetBundleManagerVortan(
            new BundleStore(folder),
            new BundleDownloads(web) { MostSilence = 2 * TimeSpan.FromSeconds(config.Timeout) }
        )
        {
            Placeholder = static name => new PlaceholderBundle(name),
        };
        AssetHolderRoot.Create(bundles, Saved.streamingPath);
        Words.UseBuiltIn(world, LanguageKind.English);
        ServerClock.Current.Language = () => Saved.common.other.viewLanguage_;
    }

    private static string SavesIn(string folder) => Path.Combine(folder, "save");

    /// <summary>Before everything else: the first picture is not silent, unless the player wants it so.</summary>
    public static void OpenSounds(World world, string folder) =>
        MenuSounds.Open(world, LocalSave.Glance<LocalSaveData.Common>(SavesIn(folder)).sound);

    /// <summary>Names this installation to the servers, and says nothing about the machine or its owner.</summary>
    private static string DeviceId(CredentialStore keys)
    {
        const string name = "device";
        if (keys.Get(name) is { } known)
            return known;
        var id = Guid.NewGuid().ToString("N");
        keys.Set(name, id);
        return id;
    }

    /// <summary>Forgets everything that was known of the player. The start-up fills it again.</summary>
    public static void ResetPlayer()
    {
        UserDataRoot.Instance.Owner.Destroy();
        AddPlayer();
        PeerNetworkManager.Instance.RemoveInvitations(static _ => true);
        PeerNetworkManager.Instance.CloseRoom();
    }

    /// <summary>Missions and advice belong to one player: another one may log in at the title.</summary>
    private static void AddPlayer()
    {
        var player = new SceneObject("player", DataBaseRoot.Instance.Owner);
        player.Add(new UserDataRoot());
        player.Add(new MissionManager());
        player.Add(new RecommendPopRoot());
    }
}
