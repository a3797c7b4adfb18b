/*
 * Builds the team of a Tandem battle, where Members[0] fights and the others support. OfPlayer
 * packs the local party into a message, and Read turns such a message into a team or refuses it
 * with null. ForLesson and OfResident make teams without a message. Read and ForLesson leave the
 * limits of the stage to a later call of At, while OfResident applies them itself, because it
 * works out the power from the limited fighters.
 */
using Vortan.Api;
using Vortan.Data.Characters;
using Vortan.Data.Player;
using Vortan.Data.Rules;
using Vortan.Data.Save;
using Vortan.Peer.Messages;
using Vortan.Rules.Stories;
using Strength = Vortan.Data.Characters.PartyPower;

namespace Vortan.Peer.Link;

// A Tandem party: one fights, the others help from home.
public sealed partial class PeerTeam
{
    /// <summary>
    /// MostRate is 100% in permyriad and bounds each link rate by itself, not their sum. FirstLevel
    /// stands in for supporters, whose message carries no level.
    /// </summary>
    private const int MostRate = 10_000,
        FirstLevel = 1;

    /// <summary>
    /// Read and ForLesson take this as given; OfResident adds it up from what the members give to
    /// Members[0].
    /// </summary>
    public float AbilityBonus { get; private init; }

    /// <summary>What those at home add to the one who goes.</summary>
    public LinkBonusRisePermyriadMessage Link { get; private init; }
    /// <summary>
    /// A hundred permyriad make one percent: eight rates of 250 add up to 2000 and give 20. A
    /// lessonBonus of 0 still wins over the rates, because just null falls through.
    /// </summary>
    public float LinkBonus => lessonBonus ?? RatesOf(Link).Sum() * .01f;

    /// <summary>Shown in lessons, whose battles follow a script and need no bonus.</summary>
    private float? lessonBonus;

    /// <summary>
    /// The fighter is packed with null limits and so travels at its own level. The stage number
    /// goes into the power here, and the reader puts the stage's limits on with At.
    /// </summary>
    public static DopTeamInfoMessage OfPlayer(DopPlayerInfo party, int dopId)
    {
        var power = party.PowerAt(dopId);
        var parameters = UserDataRoot.Instance.characterParameter;

        // Help never weakens, and a partner would not believe it.
        static int Rate(int permyriad) => Math.Max(0, permyriad);
        // Without a main fighter the list of fighters goes out empty, which Read refuses, since it
        // wants exactly one. Empty support places are dropped, so the supporters close up.
        return new DopTeamInfoMessage
        {
            battleCharacters = party.Main.IsEmpty
                ? []
                : [ToMessage(PartyFighters.Own(party.Main.Fighter, party.Main.Pieces, OnlineBattleType.Dop), null)],
            backupCharacters =
            [
                .. party
                    .Support.Where(static id => id != PartyMember.Nobody)
                    .Select(id => new DopBackupCharacterMasterMessage
                    {
                        id = id,
                        rank = parameters.GetRank(id),
                        plentyRank = parameters.GetPlentyRank(id),
                    }),
            ],
            name = Player.common.name,
            avatarPartsIds = [.. Player.unit.avatarInfo.AvatarPartsIds],
            avatarFormChangeId = Player.unit.avatarInfo.FormId,
            avatarInheritedArtsId = Player.unit.avatarInfo.InheritedArtsId,
            randomSeed = Random.Shared.Next(1, int.MaxValue),
            partyPower = power.Power,
            goodPointCategoryId = Player.common.BestPraise?.PraiseCategoryId ?? -1,
            goodPointValue = Player.common.BestPraise?.Point ?? 0,
            titleItemId = Player.common.titleItemId,
            abillityBonus = power.Ability,
            artsCardSleeveID = ArtsCardSleeveFunction.Chosen,
            linkBonusRisePermyriad = power.Link is not { } link
                ? default
                : new LinkBonusRisePermyriadMessage
                {
                    health = Rate(link.health_param),
                    strike_atk = Rate(link.strike_atk_param),
                    shot_atk = Rate(link.shot_atk_param),
                    strike_def = Rate(link.strike_def_param),
                    shot_def = Rate(link.shot_def_param),
                    cri = Rate(link.luck_param),
                    energy_gauge_recovery = Rate(link.energy_gauge_recovery_param),
                    vanish_gauge_recovery = Rate(link.vanish_gauge_recovery_param),
                },
        };
    }

    /// <summary>Null when the message describes a party that can't exist.</summary>
    public static PeerTeam? Read(in DopTeamInfoMessage message)
    {
        // The pattern fits an array of exactly one; null, none or two fighters end here.
        if (message.battleCharacters is not [var main] || !IsReadable(main))
            return null;
        // Supporters arrive as an id and two ranks. The level has to be filled in, because
        // IsReadable refuses anything below 1.
        CharacterMasterMessage[] support =
        [
            .. (message.backupCharacters ?? []).Select(static member => new CharacterMasterMessage
            {
                id = member.id,
                level = FirstLevel,
                rank = member.rank,
                plentyRank = member.plentyRank,
            }),
        ];
        var link = message.linkBonusRisePermyriad;
        // The count covers supporters without the main fighter. Rates are refused, not clamped: 0
        // and 10,000 pass, while -1 or 10,001 rejects the whole party.
        if (
            support.Length > DopFunction.SUPPORT_MEMBER_COUNT
            || support.Any(static member => !IsReadable(member))
            || RatesOf(link).Any(static rate => rate is < 0 or > MostRate)
        )
            return null;
        // This message has no rating, hence the two zeros. The main fighter must be put in front,
        // because OfResident reads Members[0] as the one who fights.
        return new PeerTeam(Names.OfOther(message.name), 0, 0)
        {
            TitleItemId = message.titleItemId,
            ArtsCardSleeveID = message.artsCardSleeveID,
            Praise = message.goodPointCategoryId >= 0 ? new(message.goodPointCategoryId, message.goodPointValue) : null,
            PartyPower = message.partyPower,
            RandomSeed = message.randomSeed,
            Avatar = LookOf(message.avatarFormChangeId, message.avatarInheritedArtsId, message.avatarPartsIds),
            AbilityBonus = message.abillityBonus,
            Link = link,
            Members = [.. support.Prepend(main).Select(FromMessage)],
        };
    }

    /// <summary>
    /// LinkBonus, the range check in Read and the power of a resident share this list, so a rate
    /// missing here would be missing in each of them. DopPower.Of gets the numbers without their
    /// names, so keep the order.
    /// </summary>
    private static int[] RatesOf(in LinkBonusRisePermyriadMessage link) =>
        [
            link.health,
            link.strike_atk,
            link.shot_atk,
            link.strike_def,
            link.shot_def,
            link.cri,
            link.energy_gauge_recovery,
            link.vanish_gauge_recovery,
        ];

    /// <summary>Makes them what the stage lets them be: some make all equal.</summary>
    public PeerTeam At(int dopId)
    {
        // Changes this team's own fighters and returns the same team, not a copy.
        Limit(Members, dopId);
        return this;
    }

    /// <summary>
    /// A negative stage number means no limits; 0 counts as a stage.
    /// </summary>
    private static void Limit(IEnumerable<CharacterMasterProxy> members, int dopId)
    {
        if (dopId >= 0)
            foreach (var member in members)
                member.ApplyLimitedBattle(OriginalMasterCharacter.SynchronizationType.Dop, dopId);
    }

    /// <summary>A fixed party of the lessons.</summary>
    public static PeerTeam ForLesson(
        string name,
        CharacterMasterProxy main,
        IEnumerable<int> support,
        (int Power, float Ability, float Link) worth,
        int title = 0
    )
    {
        const int SupportLevel = 2000,
            SupportRank = 1;
        // Link stays at its default here, so LinkBonus gets its value from lessonBonus. The main
        // fighter is taken as the caller made it.
        return new PeerTeam(name, 0, 0)
        {
            TitleItemId = title,
            RandomSeed = Random.Shared.Next(1, int.MaxValue),
            Members = [main, .. support.Select(static id => new CharacterMasterProxy(id, SupportLevel, SupportRank, 0))],
            lessonBonus = worth.Link,
            PartyPower = worth.Power,
            AbilityBonus = worth.Ability,
        };
    }

    /// <summary>A resident with their own party. If it is too weak, it is raised to the level of the giant or the partner.</summary>
    public static PeerTeam OfResident(long id, GetPlayerBattleStatusResponse resident, PeerTeam beside, int dopId, int giantLevel)
    {
        // The lower of both levels is the goal: a partner at 3000 and a giant at 1200 give 1200.
        // The partner's level is read as it stands now, so limits already put on that team count.
        var (taken, needed) = (beside.Members[0].character_id, Math.Min(beside.Members[0].level, giantLevel));
        // Places are counted after the partner's fighter is filtered out, so the next one moves up
        // to fight. With a goal of 1200, a first fighter at 800 gets level 1200 and the partner's
        // rank, while one at 1500 keeps their own. At least one must remain, as members[0] is read
        // below.
        CharacterMasterProxy[] members =
        [
            .. resident
                .BattleCharacterList.Where(member => member.CharacterId != taken)
                .Select(
                    (member, place) =>
                        place > 0 ? new CharacterMasterProxy(member.CharacterId, FirstLevel, member.CharaRank, 0)
                        : needed > member.CharaLevel ? new(member.CharacterId, needed, beside.Members[0].rank, 0)
                        : new(member.CharacterId, member.CharaLevel, member.CharaRank, 0)
                ),
        ];
        // Must come before the power and the ability bonus below, which are computed from these
        // fighters.
        Limit(members, dopId);
        // The link rates are borrowed from the partner's team and also enter the power.
        // AbilityBonus counts what reaches the main fighter: 5 and 3 for them and 10 for a
        // supporter give 8.
        return new PeerTeam(resident.PlayerName.ToString(), resident.PlayerRank, resident.RatingPoint)
        {
            TitleItemId = ResidentNumbers.TitleOf(Master, id),
            ArtsCardSleeveID = ResidentNumbers.SleeveOf(Master, id),
            Praise = ResidentNumbers.PraiseOf(Master, id).MaxBy(static praise => praise.Point),
            RandomSeed = Random.Shared.Next(1, int.MaxValue),
            Members = members,
            Link = beside.Link,
            PartyPower = DopPower.Of(members[0], RatesOf(beside.Link)),
            AbilityBonus = Strength
                .Reaches(members)
                .Where(reach => reach.TargetId == members[0].character_id)
                .Sum(static reach => reach.Percent),
        };
    }
}
