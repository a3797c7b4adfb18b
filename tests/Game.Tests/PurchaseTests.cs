using System.Collections;
using System.Text;
using System.Text.Json;
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Backend;
using Vortan.Backend.Rules;
using Vortan.Core;
using Vortan.Data.Device;
using Vortan.Data.Files;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Game.Items;
using Vortan.Game.Missions;
using Vortan.Game.Shell;
using Vortan.Game.Shop;
using Vortan.Game.Widgets;
using Vortan.Net;
using Vortan.Rules.Master;

namespace Vortan.Tests;

/// <summary>Wherever a purchase stops, the next visit to the shop brings it, tells of it once, and nothing comes twice.</summary>
public sealed class PurchaseTests : IDisposable
{
    private const string Product = "orivane.prisms.1",
        Chest = "orivane.prisms.3",
        Orders = "open orders";
    private const string Thanks = "Thank you.",
        Late = "An earlier purchase has arrived.",
        OnItsWay = "Your purchase hasn't arrived yet.",
        Cancelled = "Nothing was bought.",
        NotSold = "The purchase couldn't be completed.";
    private const int Prisms = 100;

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("purchase");
    private Servers servers;
    private RunningGame game;
    private Action<Request> hear = static _ => { };

    public PurchaseTests()
    {
        servers = RunningGame.Open(folder.FullName, onCommand: request => hear(request));
        game = Visit();
    }

    private enum Ends
    {
        Nothing,
        Program,
        GameServer,
    }

    [Fact]
    public void EachPurchaseIsCreditedAndToldOnce()
    {
        (string Moment, Func<IDownloads, string, Download>? Store, Ends Ends, string Told, string ToldLater)[] cases =
        [
            ("nothing stops", null, Ends.Nothing, Thanks, ""),
            ("the store is down", static (_, _) => Answer("", "down"), Ends.Nothing, OnItsWay, Late),
            ("the store answers rubbish", static (_, _) => Answer("sold out"), Ends.Nothing, OnItsWay, Late),
            (
                "the store's receipt gets lost",
                static (store, address) =>
                {
                    Wait(store.Get(address));
                    return Answer("", "lost");
                },
                Ends.Nothing,
                OnItsWay,
                Late
            ),
            ("the program ends before the store has heard", static (_, _) => new Download(), Ends.Program, "", Late),
            (
                "the program ends after the store has sold",
                static (store, address) =>
                {
                    Wait(store.Get(address));
                    return new Download();
                },
                Ends.Program,
                "",
                Late
            ),
            (
                "the game server ends after the store has sold",
                (store, address) =>
                {
                    var sold = Wait(store.Get(address));
                    Stop(servers);
                    return sold;
                },
                Ends.GameServer,
                "",
                Late
            ),
        ];
        BeGrown();
        game = Visit();
        foreach (var (moment, store, ends, told, toldLater) in cases)
        {
            var (before, bought) = (Held, Bought());
            var downloads = game.World.Service<IDownloads>();
            var isAsked = false;
            if (store != null)
                game.World.AddService<IDownloads>(
                    new Store(
                        downloads,
                        (real, address) =>
                        {
                            isAsked = true;
                            return store(real, address);
                        }
                    )
                );
            Buy();
            if (ends == Ends.Nothing)
                Assert.Equal((moment, told), (moment, Hear(told)));
            else
                game.Wait(() => isAsked, "the store");
            game.World.AddService(downloads);
            if (ends == Ends.GameServer)
                servers = RunningGame.Open(folder.FullName, servers.Addresses);

            game = Visit();
            Assert.Equal((moment, toldLater), (moment, Hear(toldLater)));
            Assert.Equal((moment, Prisms, bought + 1), (moment, Held - before, Bought()));
            Assert.Null(game.World.Service<CredentialStore>().Get(Orders));
        }

        // Asking again for a product that hasn't arrived pays once.
        var (had, orders, open) = (Held, Bought(), game.World.Service<IDownloads>());
        game.World.AddService<IDownloads>(new Store(open, static (_, _) => Answer("", "down")));
        Buy();
        Assert.Equal(OnItsWay, Hear(OnItsWay));
        game.World.AddService(open);
        Buy();
        Assert.Equal(Thanks, Hear(Thanks));
        game = Visit();
        Assert.Equal(("", Prisms, orders + 1), (Hear(), Held - had, Bought()));

        // What the store refuses to sell is no open order, neither at once nor later.
        open = game.World.Service<IDownloads>();
        game.World.AddService<IDownloads>(new Store(open, static (_, _) => Answer("", "not found", status: 404)));
        Buy();
        Assert.Equal(NotSold, Hear(NotSold));
        Assert.Null(game.World.Service<CredentialStore>().Get(Orders));
        game.World.AddService(open);

        // It was credited, but the program ended before it could tell.
        var (order, held) = (Order(Guid.NewGuid().ToString("N"), ClientRequest.Instance.userId), Held);
        foreach (var expected in new[] { Prisms, Prisms })
        {
            game.World.Service<CredentialStore>().Set(Orders, order);
            game = Visit();
            Assert.Equal((Late, expected), (Hear(Late), Held - held));
        }
    }

    [Fact]
    public void OnlyTheBuyerIsCreditedAndOnlyForAReceipt()
    {
        // The shop asks for the age before the first purchase.
        Buy();
        game.Reach("ShopAgeVerificationDialog");
        game.Press<ShopAgeVerificationDialog>(static dialog => dialog.buttons[0]);
        Assert.Equal("", Hear());

        // Young players need their parents' consent, and a no buys nothing.
        Finish(
            Ask(
                ClientRequest.Instance.RegisterBirthday(
                    new RegisterBirthdayRequest(0, 0, TimeFunction.NowDateTime.AddYears(-15).Year * 10_000 + 101)
                )
            )
        );
        game = Visit();
        Buy();
        game.Reach("CommonDialog");
        game.Press<CommonDialog>(static dialog => dialog.Left.Button);
        Assert.Equal(Cancelled, Hear(Cancelled));

        var (keys, me, before) = (game.World.Service<CredentialStore>(), ClientRequest.Instance.userId, Held);
        keys.Set(Orders, Order(Guid.NewGuid().ToString("N"), me + 1));
        game = Visit();
        Assert.Equal(("", 0), (Hear(), Held - before));
        Assert.NotNull(game.World.Service<CredentialStore>().Get(Orders));

        var isRefused = false;
        var forged = $$"""{"Order":"{{Guid.NewGuid():N}}","Product":"{{Product}}","Buyer":{{me}}}""";
        Finish(
            Ask(
                ClientRequest.Instance.PurchaseShopItem(
                    new PurchaseShopItemRequest(0, forged, Convert.ToBase64String(new byte[32]), [], "", "XTS", "", 0, 0, 77),
                    null,
                    _ =>
                    {
                        isRefused = true;
                        return false;
                    }
                )
            )
        );
        Assert.True(isRefused);

        // What has been sold is credited, whatever the limit.
        keys.Set(
            Orders,
            JsonSerializer.Serialize(Enumerable.Range(0, 2).Select(_ => new Game.Shop.Order(Guid.NewGuid().ToString("N"), Chest, me)))
        );
        game = Visit();
        Assert.Equal((Late, 2400), (Hear(Late), Held - before));
        Assert.Empty(new OpenOrders(game.World.Service<CredentialStore>()).Of(me));

        // But nothing more is sold to a young player this month.
        var status = 0;
        Finish(
            Ask(
                ClientRequest.Instance.CheckBeforePurchase(
                    new CheckBeforePurchaseRequest(0, "", 1, 0, 0),
                    null,
                    refusal =>
                    {
                        status = refusal.ResultStatus;
                        return false;
                    }
                )
            )
        );
        Assert.Equal((int)Status.MonthIsSpent, status);
    }

    [Fact]
    public void APassBringsItsFirstGiftAtOnce()
    {
        BeGrown();
        var codes = new List<(int Platform, int Rom)>();
        hear = request =>
        {
            if (request is GetShopItemListRequest list)
                codes.Add((list.PlatformCode, list.RomType));
            else if (request is CheckBeforePurchaseRequest check)
                codes.Add((check.PlatformCode, check.RomType));
            else if (request is PurchaseShopItemRequest purchase)
                codes.Add((purchase.PlatformCode, purchase.RomType));
        };
        game = Visit();
        SceneRoot.Instance.Over<Game.Shop.Shop>(static shop => shop.FocusVipItemOnSetup(1));
        game.Wait(static () => SceneRoot.Instance.piledScene is Game.Shop.Shop { isSceneEnable: true }, "the shop above");
        var above = (Game.Shop.Shop)SceneRoot.Instance.piledScene!;
        Buy("orivane.pass.bakery");
        Assert.Equal(Thanks, Hear(Thanks));
        game.Wait(() => above.vipBadge.numberText.Content == "1", "the gift that waits");
        Assert.Equal([(1, 1)], codes.Distinct());
    }

    /// <summary>The code tells the support whether the store was silent, unreadable or empty.</summary>
    [Fact]
    public void AClosedStoreSaysWhy()
    {
        foreach (
            var (answer, expected) in new (Download, string?)[]
            {
                (Answer("", "down"), "AP100101"),
                (Answer("nonsense", status: 200), "AP100000"),
                (Answer("{}", status: 200), "AP100001"),
                (Answer("""{"prisms":1}""", status: 200), null),
            }
        )
        {
            game.World.AddService<IDownloads>(new PriceList(answer));
            string? code = "";
            Finish(new IAPManager2(game.World).OpenStore(found => code = found));
            Assert.Equal(expected, code);
        }
    }

    [Fact]
    public void TanksAreTradedByTheEnergyInThem()
    {
        const int Count = 2;
        var (items, tank) = (
            UserDataRoot.Instance.ItemParameter,
            DataBaseRoot.Original.item_energytank.data.MaxBy(static row => row.value)!
        );
        var info = new MedalShopItemInfo
        {
            ItemType = (short)ItemCategory.Type.ENERGY_TANK,
            ItemId = tank.item_id,
            ItemNum = Count,
        };
        var offer = new ExchangeOffer(info, new() { need_item_type = (short)ItemCategory.Type.STONE, need_item_num = 1 });
        SceneRoot.Instance.Open<ExchangeShopConfirmationDialog>(dialog => dialog.Setting(offer));
        game.Reach("ExchangeShopConfirmationDialog");
        var owned = items.GetItemNum(ItemCategory.Type.ENERGY_TANK, tank.item_id);
        Assert.EndsWith(
            $"→ {owned + Count * tank.value:N0}",
            ((ExchangeShopConfirmationDialog)SceneRoot.Instance.currentScene!).slider.changingItemNumText.Content
        );
    }

    [Fact]
    public void WhereTheShopIsClosedMissingPrismsAreOnlyTold()
    {
        var price = SceneRoot.Instance.Spend<ItemConfirmationDialog>(
            new() { IsShopOffered = false },
            "",
            new ItemParamData(ItemCategory.Type.STONE, 0, Held + 1)
        );
        game.Reach("ItemConfirmationDialog");
        game.Press<ItemConfirmationDialog>(static dialog => dialog.buttons[1]);
        Assert.Equal("You don't have enough prisms.", Hear("You don't have enough prisms."));
        Assert.Equal((true, false), (price.IsDone, price.IsYes));
    }

    [Fact]
    public void MissingPrismsLeadToTheShopAfterAQuestion()
    {
        SceneRoot.Instance.Spend("", new ItemParamData(ItemCategory.Type.STONE, 0, Held + 1));
        game.Reach("ItemConfirmationDialog");
        game.Press<ItemConfirmationDialog>(static dialog => dialog.buttons[1]);
        game.Reach("CommonDialog");
        game.Press<CommonDialog>(static dialog => dialog.Right.Button);
        game.Reach("Shop");
    }

    /// <summary>A trade is told. Later the stall closes while the player looks at it: they hear so, and the list is fetched again.</summary>
    [Fact]
    public void ATradeIsToldAndSoIsAClosedStall()
    {
        const int PinStall = 2;
        SceneRoot.Instance.Open<ExchangeShop>(static stall => stall.Setting(PinStall));
        game.Reach("ExchangeShop");
        Trade();
        Assert.StartsWith("You traded ", Hear("You traded"));
        hear = static request =>
        {
            if (request is TradeMedalItemRequest)
                throw new Refusal(Status.ExchangeOver);
        };
        Trade();
        Assert.Equal("This offer has ended.", Hear("This offer has ended."));
        Assert.IsType<ExchangeShop>(SceneRoot.Instance.currentScene);
    }

    [Fact]
    public void AnOrderFromTheStoreItselfStaysOpenUntilItIsCompleted()
    {
        SceneRoot.Instance.Over<Game.Debug.PurchaseTest>(static page => page.productsList.Text = $"{Product} none");
        game.Reach("PurchaseTest");
        game.Press<Game.Debug.PurchaseTest>(static _ => Finger.Find("Initialize"));
        game.Wait(static () => Row("none") != null, "the products");
        Press("Buy");
        Assert.Equal(Product, Assert.Single(OpenNow()).Product);
        Press("Complete");
        Assert.Empty(OpenNow());
        Assert.Equal("Buy", Row(Product)!.actionWords.Content);

        void Press(string words)
        {
            game.Wait(() => Row(Product)!.actionWords.Content == words, words);
            game.Press<Game.Debug.PurchaseTest>(static _ => Row(Product)!.action);
        }
        IReadOnlyList<Order> OpenNow() => new OpenOrders(game.World.Service<CredentialStore>()).Of(ClientRequest.Instance.userId);
        static RowCell? Row(string product) =>
            SceneRoot.Instance.currentScene is Game.Debug.PurchaseTest page && page.storeProducts.Model.Shown.Contains(product)
                ? (RowCell)page.storeProducts.CellOf(product)
                : null;
    }

    private void Trade()
    {
        game.Press<ExchangeShop>(static stall =>
            ((GoodsCard)stall.list.CellOf(stall.list.Model.Shown.First(static offer => offer.IsAffordable))).buy
        );
        game.Reach("ExchangeShopConfirmationDialog");
        game.Press<ExchangeShopConfirmationDialog>(static dialog => dialog.buttons[1]);
    }

    [Fact]
    public void FirstClassOpensBeforeTheTravellersEyes()
    {
        BeGrown();
        Finish(Ask(ClientRequest.Instance.GetMissionPlanStatus()));
        game = Visit();
        SceneRoot.Instance.Run(Voyage.BuyFirstClass(SceneRoot.Instance));
        game.Reach("ShopPurchaseConfirmationDialog");
        game.Press<ShopPurchaseConfirmationDialog>(static dialog => dialog.buttons[1]);
        game.Wait(static () => SceneRoot.Instance.currentScene is MissionPlanPremiumUnlockDialog { isSceneEnable: true }, "first class");
        Confirm();
        game.Wait(
            static () => UserDataRoot.Instance.UserData.MissionPlan.planStatus == UserData.MissionPlanData.ePlanStatus.PREMIUM,
            "the better track"
        );
    }

    public void Dispose()
    {
        game.Dispose();
        Stop(servers);
        folder.Delete(true);
    }

    private void BeGrown() => Finish(Ask(ClientRequest.Instance.RegisterBirthday(new RegisterBirthdayRequest(0, 0, 19900401))));

    private static int Held => UserDataRoot.Instance.UserData.Item.Stones;

    private static string Order(string id, long buyer) => $$"""[{"Id":"{{id}}","Product":"{{Product}}","Buyer":{{buyer}}}]""";

    /// <summary>The program starts again, with the files that it left behind, and goes to the shop.</summary>
    private RunningGame Visit()
    {
        game?.Dispose();
        game = new RunningGame(servers, Path.Combine(folder.FullName, "player"), open: "Shop");
        game.Wait(
            () =>
            {
                // Busy servers may take longer than the line waits, and a player tries again.
                if (SceneRoot.IsExist && SceneRoot.Instance.currentScene is CommonErrorDialog { isSceneEnable: true })
                    Confirm();
                return SceneRoot.IsExist && SceneRoot.Instance.activeScene is Game.Shop.Shop { isSceneEnable: true };
            },
            "the shop"
        );
        return game;
    }

    private void Buy(string wanted = Product)
    {
        game.Press<Game.Shop.Shop>(shop =>
        {
            var product = shop.list.Model.Shown.First(product => product.JpnAndroidProductId.ToString() == wanted);
            shop.list.ScrollTo(product);
            return ((GoodsCard)shop.list.CellOf(product)).button!;
        });
        game.Reach("ShopPurchaseConfirmationDialog");
        game.Press<ShopPurchaseConfirmationDialog>(static dialog => dialog.buttons[1]);
        // What is heard next must not be this question.
        game.Wait(static () => SceneRoot.Instance.currentScene is not ShopPurchaseConfirmationDialog, "the end of the question");
    }

    private void Confirm() => game.Press<DialogBase>(static dialog => dialog.buttons.Last(static button => button.Owner.ActiveInHierarchy));

    /// <summary>Reads and closes all that the shop has to say, until the player can touch it again.</summary>
    /// <param name="expected">These messages may come late, so something else is waited for.</param>
    private string Hear(string expected = "")
    {
        const int Quiet = 60;
        var wanted = expected.Split('|', StringSplitOptions.RemoveEmptyEntries);
        var heard = new List<string>();
        for (var calm = 0; calm < Quiet; calm++)
        {
            if (heard.Count < wanted.Length)
                game.Wait(static () => SceneRoot.Instance.currentScene is DialogBase { isSceneEnable: true }, wanted[heard.Count]);
            game.Wait(
                static () =>
                    SceneRoot.Instance is { isOpenSceneNow: false, isCloseSceneNow: false, currentScene.isSceneEnable: true }
                    && !GeneralRoot.Instance.UIRay.display
                    && !GeneralRoot.Instance.UILoading.isRferring,
                "the shop's word"
            );
            game.Step();
            if (SceneRoot.Instance.currentScene is not DialogBase { isSceneEnable: true } dialog)
                continue;
            calm = 0;
            heard.Add(dialog.dialogText!.Content);
            Confirm();
            game.Wait(() => SceneRoot.Instance.currentScene != dialog, "the end of a message");
        }
        return string.Join("|", heard.Select(static text => text[..(text.IndexOf('.') + 1)]));
    }

    private int Bought()
    {
        var count = 0;
        Finish(
            Ask(
                ClientRequest.Instance.GetPurchaseHistory(
                    new GetPurchaseHistoryRequest(0, 1),
                    answer => count = answer.PurchaseHistory.PurchaseLogList.Count
                )
            )
        );
        return count;
    }

    private static IEnumerator Ask(object question)
    {
        yield return question;
    }

    private void Finish(IEnumerator steps)
    {
        var isDone = false;
        SceneRoot.Instance.Run(Steps());
        game.Wait(() => isDone, "the servers");

        IEnumerator Steps()
        {
            yield return steps;
            isDone = true;
        }
    }

    private static void Stop(Servers servers) => servers.DisposeAsync().AsTask().GetAwaiter().GetResult();

    private static Download Wait(Download download)
    {
        download.Ended.GetAwaiter().GetResult();
        return download;
    }

    private static Download Answer(string text, string? error = null, int status = 0)
    {
        var download = new Download();
        download.End(Encoding.UTF8.GetBytes(text), error, status);
        return download;
    }

    private sealed class PriceList(Download answer) : IDownloads
    {
        public Download Get(string address) => answer;
    }

    /// <summary>Only the store is in trouble; pictures come as always.</summary>
    private sealed class Store(IDownloads downloads, Func<IDownloads, string, Download> sell) : IDownloads
    {
        public Download Get(string address) => address.Contains("store?order") ? sell(downloads, address) : downloads.Get(address);
    }
}
