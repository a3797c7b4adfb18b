using System.Text.Json;
using Vortan.Data.Device;

namespace Vortan.Game.Shop;

/// <summary>A purchase that the game server has not credited yet.</summary>
public sealed record Order(string Id, string Product, long Buyer);

/// <summary>
/// Open purchases. They are stored apart from the save files, so that neither a crash nor a cleared cache loses
/// them.
/// </summary>
public sealed class OpenOrders(CredentialStore store)
{
    private const string Name = "open orders";

    public IReadOnlyList<Order> Of(long buyer) => [.. All.Where(order => order.Buyer == buyer)];

    /// <summary>A second attempt to buy the same product continues the open order, so nothing is paid twice.</summary>
    public Order Add(string product, long buyer)
    {
        if (Of(buyer).FirstOrDefault(open => open.Product == product) is { } waiting)
            return waiting;
        var order = new Order(Guid.NewGuid().ToString("N"), product, buyer);
        Keep([.. All, order]);
        return order;
    }

    public void Close(Order order) => Keep([.. All.Where(open => open.Id != order.Id)]);

    private Order[] All
    {
        get
        {
            try
            {
                return store.Get(Name) is { } text ? JsonSerializer.Deserialize<Order[]>(text) ?? [] : [];
            }
            catch (JsonException error)
            {
                Log.Error("The open orders cannot be read", error);
                return [];
            }
        }
    }

    private void Keep(Order[] orders)
    {
        if (orders.Length == 0)
            store.Delete(Name);
        else
            store.Set(Name, JsonSerializer.Serialize(orders));
    }
}
