namespace Vortan.Rules;

/// <summary>What opens a product of the shop, as its table numbers it.</summary>
public enum ProductKey
{
    Fighter,
    Thing,
    Stage,
}
