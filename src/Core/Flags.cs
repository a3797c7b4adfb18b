/*
 * Packs numbered bits into 32-bit words: bit 35 is bit 3 of word 1. IsOn and Set check the range
 * first, while On, Off and GetValue go straight to the word. Flag32 and Flag64 exchange the words
 * as one number, and EnumExtension tests masks on plain unsigned integers without FlagBase.
 */
namespace Vortan.Core;

/// <summary>A set of bits with a fixed size, kept as words of 32 bits.</summary>
public class FlagBase(int bitSize)
{
    protected const int BASE_SIZE = 32;

    private readonly int m_bitSize = bitSize;
    /// <summary>
    /// Rounds up to whole words: 32 bits need one word, 33 need two, and 0 give an empty list.
    /// </summary>
    private readonly List<int> m_valueList = [.. new int[(bitSize + BASE_SIZE - 1) / BASE_SIZE]];

    public bool IsOn(int flag) => IsInside(flag) && (GetValue(flag) & Bit(flag)) != 0;

    /// <summary>Bits outside the set are left alone.</summary>
    public void Set(int flag, bool is_on)
    {
        if (!IsInside(flag))
            return;
        if (is_on)
            On(flag);
        else
            Off(flag);
    }

    /// <summary>
    /// Does not check the range, so the caller must keep the flag inside the set; Set does that
    /// check.
    /// </summary>
    public void On(int flag) => m_valueList[flag / BASE_SIZE] |= Bit(flag);

    public void Off(int flag) => m_valueList[flag / BASE_SIZE] &= ~Bit(flag);

    /// <summary>The whole word that holds a bit.</summary>
    public int GetValue(int flag) => m_valueList[flag / BASE_SIZE];

    public int GetFlag(int flag) => flag % BASE_SIZE;

    /// <summary>
    /// The index counts words, whereas GetValue takes the number of a bit.
    /// </summary>
    public void SetValueList(int index, int value) => m_valueList[index] = value;

    public List<int> GetValueList() => m_valueList;

    private bool IsInside(int flag) => flag >= 0 && flag < m_bitSize;

    private static int Bit(int flag) => 1 << flag % BASE_SIZE;
}

public sealed class Flag32 : FlagBase
{
    public Flag32(int value = 0)
        : base(32) => SetValue(value);

    public void SetValue(int value) => SetValueList(0, value);

    public int GetValue() => GetValue(0);
}

public sealed class Flag64() : FlagBase(64)
{
    public void SetValue(long value)
    {
        SetValueList(0, unchecked((int)value));
        SetValueList(1, (int)(value >> BASE_SIZE));
    }

    /// <summary>
    /// The cast to uint keeps the low word from spreading its sign: without it, a set bit 31 would
    /// turn on all 32 upper bits.
    /// </summary>
    public long GetValue() => (uint)GetValue(0) | (long)GetValue(BASE_SIZE) << BASE_SIZE;
}

public static class EnumExtension
{
    /// <summary>All bits of the mask are set; an empty mask always is.</summary>
    public static bool HasFlag(this uint self, uint flag) => (self & flag) == flag;

    /// <summary>
    /// An empty mask gives false here, unlike in HasFlag.
    /// </summary>
    public static bool HasAnyBit(this uint self, uint flag) => (self & flag) != 0;

    public static bool HasFlag64(this ulong self, ulong flag) => (self & flag) == flag;

    public static bool HasAnyBit64(this ulong self, ulong flag) => (self & flag) != 0;

    public static Dictionary<int, bool> AnalyzeBit(this ulong flag) =>
        Enumerable.Range(0, 64).ToDictionary(bit => bit, bit => (flag >> bit & 1) != 0);

    /// <summary>For an enumeration whose values are numbers of bits.</summary>
    public static Dictionary<string, bool> AnalyzeBit(this ulong flag, Type bitEnum) =>
        Enum.GetNames(bitEnum).ToDictionary(name => name, name => (flag >> (int)Enum.Parse(bitEnum, name) & 1) != 0);
}
