namespace Vortan.Content.Battle;

/// <summary>What fighters sound like when they act, by the numbers in the sheet of each fighter.</summary>
internal static class FighterCues
{
    public const int StrikeLight = 1,
        StrikeHeavy = 2,
        Shot = 3,
        ShotBig = 4,
        Beam = 5,
        Charge = 6,
        Dash = 7,
        DashBack = 8,
        Gather = 9,
        GatherLong = 10,
        VanishStep = 16,
        Step = 17,
        Jump = 18,
        Land = 19,
        Clash = 20,
        Finisher = 21,
        Heal = 22,
        Foot = 23;
}

/// <summary>What bodies sound like when they are struck, by the numbers in the sheet that all battles share.</summary>
internal static class CommonCues
{
    public const int Guard = 6,
        HitLight = 10,
        HitMedium = 11,
        HitHeavy = 12,
        HitEnergy = 13,
        KnockDown = 14,
        WallBreak = 15;
}
