using System.Collections;
using System.Text;
using Vortan.Api;
using Vortan.Backend;
using Vortan.Data.Device;
using Vortan.Data.Files;
using Vortan.Data.Player;
using Vortan.Game.Shell;
using Vortan.Game.Shop;
using Vortan.Net;
using PurchaseResult = Vortan.Game.Shop.IAPManager2.PurchaseResult;

namespace Vortan.Tests;

/// <summary>Wherever a purchase stops, the next visit to the shop brings it, and nothing comes twice.</summary>
public sealed class PurchaseTests : IDisposable
{
    private const string Product = "orivane.prisms.1", Orders = "open orders";
    private const int Prisms = 100;

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("purchase");
    private readonly Servers servers;
    private readonly RunningGame game;

    public PurchaseTests()
    {
        servers = RunningGame.Open(folder.FullName);
        game = new RunningGame(servers, Path.Combine(folder.FullName, "player"), open: "Shop");
        game.Reach("Shop");
    }

    [Fact]
    public void EachPurchaseArrivesOnce()
    {
        var store = new IAPManager2(game.World);
        var keys = game.World.Service<ICredentialStore>();
        var product = new ShopProduct { ShopItemId = 1, JpnAndroidProductId = Product };
        var me = ClientRequest.Instance.userId;
        string Open(string id, long buyer) => $$"""[{"Id":"{{id}}","Product":"{{Product}}","Buyer":{{buyer}}}]""";

        Assert.Equal((PurchaseResult.StillNotRegisterBirthday, 0), Gain(end => store.PurchaseShopItem(product, end)));
        Finish(Register());
        Assert.Equal((PurchaseResult.Purchased, Prisms), Gain(end => store.PurchaseShopItem(product, end)));
        Assert.Null(keys.Get(Orders));

        // The store is down, answers rubbish, or its answer gets lost on the way. The next visit brings what was ordered, once.
        var downloads = game.World.Service<IDownloads>();
        foreach (var (answer, error) in new (string, string?)[] { ("", "down"), ("sold out", null), ("""{"json":"{}"}""", null) })
        {
            game.World.AddService<IDownloads>(new Answers(answer, error));
            Assert.Equal((PurchaseResult.Failed, 0), Gain(end => store.PurchaseShopItem(product, end)));
            Assert.NotNull(keys.Get(Orders));
            game.World.AddService(downloads);
            Assert.Equal(Prisms, Gain(_ => store.DeliverOpenOrders(Nothing)).Gained);
            Assert.Null(keys.Get(Orders));
        }

        // The program ended before the store was asked, and then again before it could close the order.
        var order = Open(Guid.NewGuid().ToString("N"), me);
        foreach (var expected in new[] { Prisms, 0 })
        {
            keys.Set(Orders, order);
            Assert.Equal(expected, Gain(_ => store.DeliverOpenOrders(Nothing)).Gained);
            Assert.Null(keys.Get(Orders));
        }

        // Somebody else's order waits for him.
        keys.Set(Orders, Open(Guid.NewGuid().ToString("N"), me + 1));
        Assert.Equal(0, Gain(_ => store.DeliverOpenOrders(Nothing)).Gained);
        Assert.NotNull(keys.Get(Orders));

        // And nobody writes a receipt himself.
        var isRefused = false;
        Finish(Forge(() => isRefused = true));
        Assert.True(isRefused);

        IEnumerator Register() { yield return ClientRequest.Instance.RegisterBirthday(new RegisterBirthdayRequest(0, 0, 19900401)); }
        IEnumerator Nothing() { yield break; }
        IEnumerator Forge(Action onRefused)
        {
            var json = $$"""{"Order":"{{Guid.NewGuid():N}}","Product":"{{Product}}","Buyer":{{me}}}""";
            yield return ClientRequest.Instance.PurchaseShopItem(new PurchaseShopItemRequest(0, json, Convert.ToBase64String(new byte[32]), [], "", "XTS", "", 0, 0, 77), null, _ =>
            {
                onRefused();
                return false;
            });
        }
    }

    private sealed class Answers(string text, string? error) : IDownloads
    {
        public Download Get(string address)
        {
            var download = new Download();
            download.End(Encoding.UTF8.GetBytes(text), error);
            return download;
        }
    }

    public void Dispose()
    {
        game.Dispose();
        servers.DisposeAsync().AsTask().GetAwaiter().GetResult();
        folder.Delete(true);
    }

    private (PurchaseResult Result, int Gained) Gain(Func<Action<PurchaseResult>, IEnumerator> steps)
    {
        var (before, result) = (UserDataRoot.Instance.UserData.Item.Stones, PurchaseResult.Failed);
        Finish(steps(end => result = end));
        return (result, UserDataRoot.Instance.UserData.Item.Stones - before);
    }

    private void Finish(IEnumerator steps)
    {
        var isDone = false;
        SceneRoot.Instance.Run(Steps());
        game.Wait(() => isDone, "the store");

        IEnumerator Steps()
        {
            yield return steps;
            isDone = true;
        }
    }
}
