using Vortan.Battle.Btl;
using Vortan.Battle.Formulas;
using Vortan.Core;

namespace Vortan.Battle.Teams;

public enum CardWhereabouts
{
    InDeck,
    InHand,
    InTrash,
}

/// <summary>One card of a team's deck.</summary>
public struct SArtsCard(ArtsType type, int cardAbilityUid = -1, int subcategory = -1)
{
    public ArtsType type = type;

    /// <summary>The rising-rush ball that the card carries, -1 for none.</summary>
    public int risingRushBall = -1;
    public int cardAbilityUid = cardAbilityUid;

    /// <summary>The picture on it, which tells what its own ability is about; -1 for none.</summary>
    public int subcategory = subcategory;
    public int indexInDeck;
    public CardWhereabouts cw;
}

/// <summary>A card as its hand slot shows it: perhaps under another type, face down, or sealed.</summary>
public readonly record struct SArtsCardHand(ArtsType baseType, ArtsType overrideType, int ball, int cardAbilityUid, int indexInDeck)
{
    [Flags]
    public enum StateFlag
    {
        None,
        Closed = 1,
        Sealed = 2,
    }

    public static readonly SArtsCardHand Empty = new(ArtsType._Invalid, ArtsType._Invalid, -1, -1, -1);

    public StateFlag stateFlag { get; init; }

    /// <summary>See <see cref="SArtsCard.subcategory"/>.</summary>
    public int subcategory { get; init; } = -1;

    /// <summary>How long the slot is sealed, in seconds of battle time.</summary>
    public int timeCount { get; init; }
    public int elapsedTimeCount { get; init; }

    public ArtsType type => isTypeOverridden ? overrideType : baseType;
    public bool isTypeOverridden => overrideType != ArtsType._Invalid;
    public int risingRushBall => overrideType is ArtsType._Ultimate or ArtsType._Arousal ? -1 : ball;
    public bool isOpened => (stateFlag & StateFlag.Closed) == 0;
}

/// <summary>What one arts of a character is worth in a fight.</summary>
public struct SArtsStatus
{
    public float power,
        critical;
    public SPermyriad damageRise;

    /// <summary>Chances in ten-thousandths that a hit attaches an ailment of rank 0, 1 and 2.</summary>
    public SCharacterAilmentValue ailmentAttachingProbPermyriad,
        ailmentAttachingProbPermyriad2,
        ailmentAttachingProbPermyriad3;
    public AttackParameterType attackParamType;
    public AttackAttribute attackAttribute;
    public int artsGroupId;

    // The last three name the arts and are neither added nor scaled.
    private static readonly int summed = Numbers<SArtsStatus>.IndexOf(nameof(attackParamType));

    public static SArtsStatus Create(
        float power,
        float critical,
        AttackParameterType paramType,
        AttackAttribute attackAttribute,
        int artsGroupId
    ) =>
        new()
        {
            power = power,
            critical = critical,
            attackParamType = paramType,
            attackAttribute = attackAttribute,
            artsGroupId = artsGroupId,
        };

    public static SArtsStatus operator +(SArtsStatus lhs, in SArtsStatus rhs)
    {
        Numbers<SArtsStatus>.Add(ref lhs, rhs, summed);
        return lhs;
    }

    public static SArtsStatus operator *(SArtsStatus lhs, float multiplier)
    {
        Numbers<SArtsStatus>.Scale(ref lhs, multiplier, summed);
        return lhs;
    }

    public void FillAilmentAttachingProbPermyriad(int permyriad) =>
        ailmentAttachingProbPermyriad =
            ailmentAttachingProbPermyriad2 =
            ailmentAttachingProbPermyriad3 =
                SCharacterAilmentValue.Filled(permyriad);

    public void Clamp()
    {
        power = Math.Max(power, 1);
        critical = Math.Max(critical, 0);
        ((Span<int>)ailmentAttachingProbPermyriad).ClampAll(0, int.MaxValue);
        ((Span<int>)ailmentAttachingProbPermyriad2).ClampAll(0, int.MaxValue);
        ((Span<int>)ailmentAttachingProbPermyriad3).ClampAll(0, int.MaxValue);
    }

    public readonly int GetAttachingAilmentProbPermyriad(CharacterAilment ailment, int rank) =>
        rank switch
        {
            0 => ailmentAttachingProbPermyriad[(int)ailment],
            1 => ailmentAttachingProbPermyriad2[(int)ailment],
            2 => ailmentAttachingProbPermyriad3[(int)ailment],
            _ => 0,
        };

    public void SetZeroedHoldAilmentAttachingProb()
    {
        for (var ailment = CharacterAilment.Paralyze; ailment < CharacterAilment._Num; ailment++)
            if (ailment.IsHoldAilment())
                ailmentAttachingProbPermyriad[(int)ailment] =
                    ailmentAttachingProbPermyriad2[(int)ailment] =
                    ailmentAttachingProbPermyriad3[(int)ailment] =
                        0;
    }
}
