namespace Vortan.Rules;

/// <summary>Why a product of the shop is offered now, as its mark says.</summary>
public static class ProductSale
{
    public const int None = 0,
        Reduced = 1,
        Monthly = 2,
        Once = 3,
        ForBeginners = 5;
}
