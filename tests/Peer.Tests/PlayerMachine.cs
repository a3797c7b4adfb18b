/*
 * Runs one player's client without a window, in a World and a temporary folder of its own, so that
 * several players fit into one test process. The constructor makes an account, loads its data and
 * returns only when both are done. Game code finds its data through UserDataRoot.Instance, which
 * belongs to the world just entered, so calls from outside go through In. Time passes only in
 * Step, and failed requests end up in Errors instead of on a screen.
 */
using System.Collections;
using System.Diagnostics;
using Glyphset.Runtime.IO;
using Vortan.Backend;
using Vortan.Content;
using Vortan.Data.Device;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Engine;
using Vortan.Net;
using Vortan.Peer.Ice;
using Vortan.Peer.Link;

namespace Vortan.Tests;

/// <summary>One player's program without its window: data, connection to the servers, and link.</summary>
internal sealed class PlayerMachine : IRequestHost, IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("peer");
    private readonly World world = new();
    private long lastStep = Stopwatch.GetTimestamp();

    public PlayerMachine(Servers servers, ContentPack pack, Func<System.Net.IPEndPoint, IPort>? openPort = null)
    {
        // Stays entered until the constructor ends, so that the objects made below, and
        // UserDataRoot.Instance, belong to this player.
        using var _ = world.Enter();
        world.AddService(new LocalSave(Path.Combine(folder.FullName, "save"), world));
        world.AddService(new CredentialStore(Path.Combine(folder.FullName, "keys")));
        var player = new SceneObject("player");
        player.Add(new DataBaseRoot(new MasterFiles(folder.FullName, new string('k', 16)), null!, pack.Master));
        player.Add(new UserDataRoot());
        // Random for each machine, so no two players show the servers the same identity.
        UserDataRoot.Instance.localSaveData.userData.UpdateGuidAndKey(Guid.NewGuid().ToString(), Guid.NewGuid().ToString());
        Server = player.Add(
            new ClientRequest(
                new NetworkConfig
                {
                    ApiServer = servers.Addresses.Host,
                    ApiPort = servers.Addresses.LoginPort,
                    CertStore = new CertStore { Mark = servers.Addresses.Mark },
                    DataServer = servers.Addresses.DataServer,
                    MaintenanceServer = servers.Addresses.Maintenance,
                    InfomationAddress = servers.Addresses.Information,
                    // Busy servers are not gone.
                    Timeout = 8 * ClientRequest.kNetworkTimeout,
                },
                this
            )
        );
        Network = player.Add(
            new PeerNetworkManager
            {
                OpenPort = openPort,
                // On a busy machine, a program that gets no time seems to have slept.
                suspendLimitTime = uint.MaxValue,
                suspendLimitTotalTime = uint.MaxValue,
            }
        );
        Finish(Server.Run(Enter()));
    }

    public ClientRequest Server { get; }
    public PeerNetworkManager Network { get; }
    public long Uid => Server.userId;
    /// <summary>
    /// Filled by the callbacks at the end of this class, and quoted when a wait fails.
    /// </summary>
    public List<string> Errors { get; } = [];

    /// <summary>
    /// The world is left as soon as the function returns. A lazy query handed out from here would
    /// run outside of it, so return finished values.
    /// </summary>
    public T In<T>(Func<T> what)
    {
        using var _ = world.Enter();
        return what();
    }

    /// <summary>In real time: a client that waits for another player must not run ahead.</summary>
    public void Step()
    {
        var before = lastStep;
        lastStep = Stopwatch.GetTimestamp();
        // Time beyond one frame is dropped: after 5 ms the world advances by 5 ms, after 100 ms by
        // just a sixtieth of a second.
        Step(Math.Min(1 / 60f, (float)Stopwatch.GetElapsedTime(before, lastStep).TotalSeconds));
    }

    public void Step(float seconds) => world.Step(seconds);

    /// <summary>
    /// Steps this machine alone, so it suits requests to the servers but not a wait that needs
    /// another player's program to move.
    /// </summary>
    public void Finish(IWait wait) => Patience.Until(() => wait.IsDone, () => $"A request never ended. {string.Join(", ", Errors)}", Step);

    /// <summary>Loads the player's data again.</summary>
    public void Load() => Finish(In(() => Server.Run(LoadPlayer())));

    /// <summary>
    /// The world goes first, as its save and keys lie in the folder.
    /// </summary>
    public void Dispose()
    {
        world.Dispose();
        folder.Delete(recursive: true);
    }

    /// <summary>
    /// The account has to exist before anything can be asked in its name, so the order matters.
    /// </summary>
    private IEnumerator Enter()
    {
        yield return Server.CreateUser();
        yield return Server.GetVersion();
        yield return LoadPlayer();
    }

    private IEnumerator LoadPlayer()
    {
        var data = UserDataRoot.Instance.UserData;
        // Emptied before the requests, so that a second load shows what the servers have now and
        // not a mixture with older entries.
        data.ClearAllApiRequest();
        data.Item.UserEquipmentResponseList.Clear();
        data.unit.ClearUnits();
        yield return Server.GetUserEquipment();
        yield return Server.GetUserCharacter();
        yield return Server.GetParty();
        yield return Server.GetUserShard();
        yield return Server.GetUserAwakenShard();
        yield return Server.GetUserTitle();
        yield return Server.GetUserAvatar();
        yield return Server.GetAvatar();
        // Comes after the player's lists have arrived, since it works on the data they filled.
        data.UpdateNeedMasterUserData(isLocalUserLatest: false);
        yield return Server.GetHomeInfo();
        yield return Server.RatingTopInfo();
        yield return Server.GetTournamentTopInfo();
    }

    void IRequestHost.ShowConnecting(bool isShown) { }

    void IRequestHost.OpenMaintenance(int status) => Errors.Add($"{status}");

    void IRequestHost.VersionsChanged() { }

    /// <summary>
    /// Nobody is there to press a button, so the error is noted and answered with Close at once.
    /// Otherwise the request would wait for a choice until the test gives up.
    /// </summary>
    IEnumerator IRequestHost.ShowError(RequestError error, Action<ErrorChoice> onChosen)
    {
        Errors.Add(error.Code);
        onChosen(ErrorChoice.Close);
        yield break;
    }
}
