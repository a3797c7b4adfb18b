using Vortan.Data.Save;

namespace Vortan.Game.Battle;

/// <summary>What a player has shown so often that he knows it. Words about it would only lie in his way from then on.</summary>
/// <param name="Advice">Under its number the save counts how often.</param>
/// <param name="Times">So often nobody does it by chance.</param>
internal sealed record Mastered(TextId Advice, int Times)
{
    /// <summary>He has hit somebody behind a shield with a card of another colour.</summary>
    public static readonly Mastered Shields = new(Texts.Btl.LearnGuardWhy, 2);

    /// <summary>He has stepped aside from a blow.</summary>
    public static readonly Mastered Dodging = new(Texts.Btl.LearnDodgeWhy, 3);

    /// <summary>The same, and so often that he needs no word for it.</summary>
    public static readonly Mastered Swiping = new(Texts.Btl.SwipeNow, 8);

    /// <summary>He has landed a Finisher.</summary>
    public static readonly Mastered Finisher = new(Texts.Btl.LearnFinisherWhy, 2);

    /// <summary>He has taken over from AUTO.</summary>
    public static readonly Mastered TakingOver = new(Texts.Btl.AutoPlays, 2);

    private static LocalSaveData.ToldTips Told => UserDataRoot.Instance.localSaveData.toldTips;

    public bool IsKnown => Told.IsToldOften(Advice.Id, Times);

    public void Show() => Told.Count(Advice.Id, Times);
}
