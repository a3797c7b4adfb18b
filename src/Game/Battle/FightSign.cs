using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>
/// Something that fights show without words, and what it means in one sentence. <see cref="SignTeacher"/> tells it in a fight, and it
/// stands on a page of the pause from the first time that the player has seen the sign.
/// </summary>
/// <param name="Look">As it looks in a fight.</param>
/// <param name="IsSeen">The player has it before his eyes now.</param>
public sealed record FightSign(TextId Name, TextId Words, Func<Sprite> Look, Func<TeamManager, bool> IsSeen)
{
    private const int Size = 110,
        CardWidth = 89;

    /// <summary>Of full energy.</summary>
    private const float Low = .35f,
        Enough = .8f;

    /// <summary>It will come in this fight, and matters more than whatever is seen before.</summary>
    public Func<TeamManager, bool> IsAhead { get; private init; } = static _ => false;

    /// <summary>Whoever has done it has understood it.</summary>
    public Counter[] Ways { get; private init; } = [];

    /// <summary>In so many fights it is told, as long as he has not done it.</summary>
    public int Tellings { get; private init; } = 1;

    /// <summary>What has waited for its turn may no longer be of use.</summary>
    public Func<TeamManager, bool> IsOfUse { get; private init; } = static _ => true;

    /// <summary>The sentence for the very sign that he sees, where there are several.</summary>
    private Func<TeamManager, (TextId Words, Sprite Look)>? Seen { get; init; }

    public (TextId Words, Sprite Look) ToldTo(TeamManager team) => Seen?.Invoke(team) ?? (Words, Look());

    /// <summary>In the order in which a new player needs them.</summary>
    public static readonly FightSign[] All =
    [
        // Whoever does not know it runs into it with every second card.
        new(Texts.Btl.SignShield, Texts.Btl.SignShieldWhy, static () => BattleLooks.Guard(ArtsType.Strike), Threat.MeetsGuard)
        {
            IsAhead = static team => Threat.ShowsGuard(team.OpponentTeam),
            Seen = static team => (WordsOfShield(Threat.GuardOf(team.OpponentTeam)), BattleLooks.Guard(Threat.GuardOf(team.OpponentTeam))),
        },
        Deed(Texts.Btl.SignStrike, Texts.Btl.SignStrikeWhy, static () => Icon("burst"), Counter.NormalAttackStart),
        // Whoever has enough would not see what it is good for.
        new(
            Texts.Btl.SignEnergy,
            Texts.Btl.SignEnergyWhy,
            static () => Icon("bolt", Tint.Gold),
            static team => IsCalm(team) && IsShortOfEnergy(team)
        )
        {
            Ways = [Counter.StyleAction],
            Tellings = 2,
            IsOfUse = static team => team.status.varTeamStatus.energy < Enough * team.status.revisedTeamStatus.energyMax,
        },
        new(Texts.Btl.SignFlag, Texts.Btl.SignFlagWhy, static () => BattleLooks.CardSign, static team => Holds(team, IsFlagged)),
        Deed(Texts.Btl.SignWalk, Texts.Btl.SignWalkWhy, static () => Icon("swap"), Counter.SideMove, Counter.FrontMove, Counter.BackMove),
        new(Texts.Btl.SignFriends, Texts.Btl.SignFriendsWhy, static () => Icon("fighter"), HasFriend)
        {
            Ways = [Counter.CharaChange, Counter.CoverChange],
        },
        new(
            Texts.Btl.Ability,
            Texts.Btl.SignAbilityWhy,
            static () => BattleLooks.Ability(isReady: true),
            static team => team.hasMainAbility && team.status.CanUseMainAbility()
        )
        {
            Ways = [Counter.MainAbility],
        },
        new(Texts.Btl.SignUltimate, Texts.Btl.GoldCard, static () => Card("ultimate"), static team => team.status.HasUltimate)
        {
            Ways = [Counter.UltimateArtsStart],
        },
        new(Texts.Btl.StrikeFirst, Texts.Btl.AnyBlowStops, static () => BattleLooks.Arrows(isToStrike: true), Threat.CanBeStopped),
        new(Texts.Btl.Evade, Texts.Btl.LearnDodge, static () => BattleLooks.Arrows(isToStrike: false), EvadeSign.IsDue)
        {
            Ways = [Counter.DodgeSucceeded],
        },
        new(Texts.Btl.Now, Texts.Btl.SignNowWhy, static () => BattleLooks.Finisher(isReady: true), CallsForFinisher)
        {
            Ways = [Counter.RisingRushStart],
            IsOfUse = static team => team.CanUseRisingRush(),
        },
        new(Texts.Btl.SignGreen, Texts.Btl.SignGreenWhy, static () => Card("extra"), static team => Holds(team, IsOf(ArtsType.Extra)))
        {
            Ways = [Counter.ExtraArtsStart],
        },
        new(Texts.Btl.SignPurple, Texts.Btl.SignPurpleWhy, static () => Card("special"), static team => Holds(team, IsOf(ArtsType.Special)))
        {
            Ways = [Counter.SpecialArtsStart],
        },
        new(
            Texts.Btl.SignWind,
            Texts.Btl.SignWindWhy,
            static () => BattleLooks.Wind(1),
            static team => team.status.activeCharaVarStatusRef.effectivenessRisePer != 0
        ),
        new(
            Texts.Btl.SignGuard,
            Texts.Btl.SignGuardWhy,
            static () => Icon("shield"),
            static team => team.OpponentTeam.status.currentConditionFlag.Has(Condition.AutoGuard)
        ),
        new(
            Texts.Btl.SignBadge,
            Texts.Btl.SignBadgeWhy,
            static () => BattleLooks.Status(new(StatusIconKind.Variation, (int)StatusIconType.AtkUp)),
            static team => HasBadge(team) || HasBadge(team.OpponentTeam)
        ),
    ];

    public static TextId WordsOfShield(ArtsType against) => against == ArtsType.Shot ? Texts.Btl.ShieldBlue : Texts.Btl.ShieldOrange;

    /// <summary>What a hand can do at any time, and nothing on the screen shows: he is told of it again until he has done it.</summary>
    private static FightSign Deed(TextId name, TextId words, Func<Sprite> look, params Counter[] ways) =>
        new(name, words, look, IsCalm)
        {
            Ways = ways,
            Tellings = 3,
            IsAhead = static _ => true,
        };

    private static Sprite Icon(string name, uint color = Tint.White) => Surfaces.Icon(name, Size, color);

    private static Sprite Card(string kind) => BattleLooks.Card(kind, CardWidth, Size);

    private static bool HasFriend(TeamManager team) =>
        Enumerable
            .Range(0, team.charaCount)
            .Any(i => i != team.activeCharaIndex && !team.status.varCharaStatus[i].isDead && team.CanCharaChange(i));

    private static bool CallsForFinisher(TeamManager team) => team.CanUseRisingRush() && Threat.CanBeFinished(team.OpponentTeam);

    private static bool HasBadge(TeamManager team) => team.status.activeCharaVarStatusRef.statusIcons.Count > 0;

    /// <summary>He can read, and try it at once.</summary>
    private static bool IsCalm(TeamManager team) =>
        !team.status.currentConditionFlag.Has(Condition.Damage) && !Threat.IsAnnounced(team) && !team.arts.HasReservedArts();

    private static bool IsShortOfEnergy(TeamManager team) =>
        team.status.varTeamStatus.energy < Low * team.status.revisedTeamStatus.energyMax;

    private static bool Holds(TeamManager team, Func<SArtsCardHand, bool> isMeant) =>
        Slots(team).Any(slot => isMeant(team.status.GetArtsCardHand(slot)));

    private static IEnumerable<int> Slots(TeamManager team) => Enumerable.Range(0, team.status.varTeamStatus.artsCardHandIndexes.Length);

    private static bool IsFlagged(SArtsCardHand card) => card is { type: not ArtsType._Invalid, risingRushBall: >= 0 };

    private static Func<SArtsCardHand, bool> IsOf(ArtsType type) => card => card.type == type;
}
