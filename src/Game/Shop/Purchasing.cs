using Vortan.Api;
using Vortan.Net;
using PurchaseResult = Vortan.Game.Shop.IAPManager2.PurchaseResult;
using ShopInitializeResult = Vortan.Game.Shop.IAPManager2.ShopInitializeResult;

namespace Vortan.Game.Shop;

/// <summary>The way from a product to its purchase, for the shop and for pages that sell a single product.</summary>
public static class Purchasing
{
    extension(SceneRoot root)
    {
        /// <summary>Where the player goes when the shop turns out to be closed.</summary>
        public void SetReturnPageOnShopMaintenance(string sceneTag) => root.ReturnPages[ErrorCodes.ERROR_MAINTENANCE_SHOP] = sceneTag;

        /// <summary>Sells one product without the shop's page.</summary>
        /// <param name="onPurchased">Called only after a purchase.</param>
        public IEnumerator PurchaseOne(Predicate<ShopProduct> wanted, Action<IAPManager2, ShopProduct> onPurchased)
        {
            var (store, result) = (new IAPManager2(root.World), ShopInitializeResult.Failed);
            root.SetReturnPageOnShopMaintenance("Home");
            yield return store.ShopInitialize(end => result = end);
            if (result == ShopInitializeResult.Succeeded && store.IsIncompletePurchase())
            {
                yield return store.ResumeIncompletePurchase();
                // The product itself may just have arrived.
                yield return store.ShopInitialize(end => result = end);
            }
            root.SetReturnPageOnShopMaintenance("");
            if (result == ShopInitializeResult.Succeeded && store.Products.FirstOrDefault(product => wanted(product)) is { } product)
                yield return root.Purchase(store, product, () => onPurchased(store, product), isShowGuide: true);
        }

        /// <summary>Shows what a product contains and costs, and sells it. Asks for the birthday first if the server doesn't know it.</summary>
        /// <param name="isShowGuide">The dialog leads to the legal notices, which the shop's own page has.</param>
        public IEnumerator Purchase(IAPManager2 store, ShopProduct product, Action onPurchased, bool isShowGuide = false)
        {
            var isOk = false;
            yield return root.Ask<ShopPurchaseConfirmationDialog>(
                dialog => dialog.Setting(product, store.PriceOf(product), isShowGuide),
                dialog => isOk = dialog.IsYes
            );
            if (!isOk)
                yield break;
            var result = PurchaseResult.Failed;
            yield return store.PurchaseShopItem(product, end => result = end);
            if (result == PurchaseResult.StillNotRegisterBirthday)
            {
                var isKnown = false;
                yield return root.AskBirthday(born =>
                {
                    store.UpdateAge(born);
                    isKnown = true;
                });
                if (isKnown && isShowGuide)
                {
                    // Away from the shop's page, the purchase is confirmed again.
                    yield return root.Purchase(store, product, onPurchased, isShowGuide);
                    yield break;
                }
                if (isKnown)
                    yield return store.PurchaseShopItem(product, end => result = end);
            }
            if (result == PurchaseResult.Purchased)
                onPurchased();
        }

        /// <summary>Asks until the player has confirmed a date, or leaves without one.</summary>
        private IEnumerator AskBirthday(Action<DateOnly> onRegistered)
        {
            string Word(TextId text) => Words.Of(root.World, text);
            while (true)
            {
                var (isGiven, day) = (false, default(DateOnly?));
                yield return root.Ask<ShopAgeVerificationDialog>(onClose: dialog => (isGiven, day) = (dialog.IsGiven, dialog.Birthday));
                if (!isGiven)
                    yield break;
                if (day is not { } born)
                {
                    yield return root.Notice(Texts.Shp.NoSuchDate);
                    continue;
                }
                var question = root.Confirm(
                    $"{Word(Texts.Shp.ConfirmBirthday)}\n\n{born.Year}{Word(Texts.Shp.AfterYear)}{born.Month}{Word(Texts.Shp.AfterMonth)}{born.Day}{Word(Texts.Shp.AfterDay)}"
                );
                yield return question;
                if (!question.IsYes)
                    continue;
                yield return Server.RegisterBirthday(
                    new RegisterBirthdayRequest(0, ClientRequest.kRomType, born.Year * 10_000 + born.Month * 100 + born.Day),
                    _ => onRegistered(born)
                );
                yield break;
            }
        }
    }
}
