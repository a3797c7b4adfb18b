/*
 * Turns a player's party into a message for the other machine and builds teams from such messages
 * or from server data. OfPlayer writes the message through ToMessage; Read checks its form with
 * IsReadable, rebuilds the fighters with FromMessage and returns null if anything is impossible.
 * OfGhost makes an opponent without a message. At then puts level limits on a team, and FindFault
 * compares it with the master data more strictly than Read does. Limits change the fighters in
 * place, so whether FindFault sees limited levels depends on the order of these calls.
 */
using Vortan.Api;
using Vortan.Core;
using Vortan.Data.Characters;
using Vortan.Data.Player;
using Vortan.Data.Rules;
using Vortan.Data.Save;
using Vortan.Peer.Messages;
using BoostInfo = Vortan.Data.Player.UserData.UserUnit.UnitInfo.BoostInfo;

namespace Vortan.Peer.Link;

/// <summary>A player and their party. Both machines build both parties from the same message, so that they fight the same battle.</summary>
public sealed partial class PeerTeam
{
    /// <summary>How many fight when the player doesn't choose.</summary>
    public const int BattleMembers = 3;
    /// <summary>
    /// MostMembers counts the fighters and those behind them together. NoEffect marks an effect
    /// place of an ability that holds nothing.
    /// </summary>
    private const int MostMembers = 6,
        EquipmentPlaces = 3,
        NoEffect = -1;

    /// <summary>
    /// Private, so that teams come from the factory methods. What their initializers leave out
    /// keeps its default, such as no praise or no crew.
    /// </summary>
    private PeerTeam(string name, int rank, long points) => (Name, RatingRank, RatingPoint) = (name, rank, points);

    public string Name { get; }
    public int RatingRank { get; }
    public long RatingPoint { get; }
    public int TitleItemId { get; private init; }

    /// <summary>The sleeve on the player's cards.</summary>
    public int ArtsCardSleeveID { get; private init; } = ArtsCardSleeveFunction.DefaultSleeveID;

    /// <summary>Negative without a crew.</summary>
    public long CrewId { get; private init; } = -1;

    /// <summary>What opponents praise most in this player.</summary>
    public GoodFightPoint? Praise { get; private init; }
    /// <summary>
    /// Read takes the sender's number; OfGhost leaves it at 0.
    /// </summary>
    public int PartyPower { get; private init; }
    /// <summary>
    /// Drawn from 1 up to int.MaxValue - 1, so a drawn seed is not 0. Read keeps the sender's
    /// number, which gives both machines the same one.
    /// </summary>
    public int RandomSeed { get; private init; }

    /// <summary>
    /// Set by Read, after LookOf has replaced unknown clothes; teams made without a message keep
    /// the default.
    /// </summary>
    public AvatarChoice Avatar { get; private init; }

    /// <summary>In the party's order. Three of them fight, the others stand behind.</summary>
    public IReadOnlyList<CharacterMasterProxy> Members { get; private init; } = [];

    /// <summary>The player's active party, with the limits of the battle put on it.</summary>
    /// <param name="isByCupRules">Friends fight with the cup's levels and stars, and without titles.</param>
    public static TeamInfoMessage OfPlayer(OnlineBattleType type, bool isByCupRules = false)
    {
        // Null for a type without limits; the fighters are then sent at their own levels.
        var limits = LimitsOf(type, isByCupRules);
        var party = Player.party.partyInfo[Player.party.activePartyIndex];
        // Barred fighters could be chosen by mistake, and the servers would refuse the battle.
        var barred = BarredFrom(type);
        // Fighters the player doesn't own or may not use drop out and the rest close up in order:
        // A, B, C, D with B barred sends A, C, D to fight and nobody behind. If nobody is left,
        // both lists are empty and Read refuses the message.
        var members = party
            .characters.Where(member => Player.unit.GetUnit(member.characterId) != null && !barred.Contains(member.characterId))
            .Select(member => ToMessage(PartyFighters.Own(member.characterId, member.equips, type, hasTitles: !isByCupRules), limits))
            .ToArray();
        // In the cup, the cup's own points take the place of the rating points, while the rank
        // stays the usual one. A praise category of -1 says that there is none, and Read turns it
        // back into null.
        return new TeamInfoMessage
        {
            battleCharacters = [.. members.Take(BattleMembers)],
            backupCharacters = [.. members.Skip(BattleMembers)],
            name = Player.common.name,
            ratingPoint = type == OnlineBattleType.Tournament ? Player.Rating.Brp : Player.common.ratingPoint,
            ratingRank = Player.common.ratingRank,
            randomSeed = Random.Shared.Next(1, int.MaxValue),
            partyPower = party.GetTotalPower(isByCupRules || type == OnlineBattleType.Tournament),
            goodPointCategoryId = Player.common.BestPraise?.PraiseCategoryId ?? -1,
            goodPointValue = Player.common.BestPraise?.Point ?? 0,
            titleItemId = Player.common.titleItemId,
            cargoId = Player.common.cargoId,
            avatarPartsIds = [.. Player.unit.avatarInfo.AvatarPartsIds],
            avatarFormChangeId = Player.unit.avatarInfo.FormId,
            avatarInheritedArtsId = Player.unit.avatarInfo.InheritedArtsId,
            artsCardSleeveID = ArtsCardSleeveFunction.Chosen,
        };
    }

    /// <summary>Null when the message describes a team that can't exist.</summary>
    public static PeerTeam? Read(in TeamInfoMessage message)
    {
        // Those who fight come first, which gives Members its order. A missing list counts as
        // empty.
        CharacterMasterMessage[] members = [.. message.battleCharacters ?? [], .. message.backupCharacters ?? []];
        // One unreadable member refuses the whole team. This has to happen before FromMessage,
        // which does no checks of its own.
        if (members.Length is 0 or > MostMembers || members.Any(static member => !IsReadable(member)))
            return null;
        // Collected into an array on purpose: a lazy query would build new fighters each time it
        // is read, and those dressed below would not be the ones in Members.
        CharacterMasterProxy[] fighters = [.. members.Select(FromMessage)];
        foreach (var fighter in fighters)
            fighter.Dress(message.avatarFormChangeId, message.avatarInheritedArtsId);
        return new PeerTeam(Names.OfOther(message.name), message.ratingRank, message.ratingPoint)
        {
            TitleItemId = message.titleItemId,
            ArtsCardSleeveID = message.artsCardSleeveID,
            CrewId = message.cargoId,
            Praise = message.goodPointCategoryId >= 0 ? new(message.goodPointCategoryId, message.goodPointValue) : null,
            PartyPower = message.partyPower,
            RandomSeed = message.randomSeed,
            Avatar = LookOf(message.avatarFormChangeId, message.avatarInheritedArtsId, message.avatarPartsIds),
            Members = fighters,
        };
    }

    /// <summary>
    /// A ghost: a team of which the server knows the members, fitted to the player's own strength. Beginners meet weaker ones.
    /// </summary>
    /// <param name="number">Chooses title, praise and the face of the cards, see <see cref="ResidentNumbers.TitleOf"/>.</param>
    /// <param name="level">The average of the player's own fighters. Null leaves the ghost's levels as the server gives them.</param>
    /// <param name="rankOf">Whose rank and points the ghost shows; null for its own.</param>
    public static PeerTeam OfGhost(
        long number,
        GetPlayerBattleStatusResponse ghost,
        int? level,
        OnlineBattleType type,
        bool isByCupRules = false,
        PeerTeam? rankOf = null
    )
    {
        // Beginners meet ghosts with lower levels and without the usual boards, see Make.
        var isForBeginner = Player.Rating.isGhostMatching;
        var barred = BarredFrom(type);
        // Shares of the player's average level. For an average of 2000 a beginner meets levels of
        // about 1760 to 1840, others about 1800 to 2400.
        var (least, most) = isForBeginner ? (.88f, .92f) : (.9f, 1.2f);
        // The first six are taken before the barred are removed, so nobody moves up from further
        // back: of eight listed with the second barred, five remain.
        List<CharacterMasterProxy> members =
        [
            .. ghost.BattleCharacterList.Take(MostMembers).Where(member => !barred.Contains(member.CharacterId)).Select(Make),
        ];
        // Where all are made equal, ghosts are too.
        if (LimitsOf(type, isByCupRules) is { } sync)
            foreach (var member in members)
                member.ApplyLimitedBattle(sync);
        // Rank and points must come from the same source, because VaryPoints holds the points
        // within that rank.
        var (rank, points) = rankOf == null ? (ghost.PlayerRank, ghost.RatingPoint) : (rankOf.RatingRank, rankOf.RatingPoint);
        return new PeerTeam(ghost.PlayerName.ToString(), rank, VaryPoints(points, type == OnlineBattleType.Tournament ? null : rank))
        {
            TitleItemId = ResidentNumbers.TitleOf(Master, number),
            ArtsCardSleeveID = ResidentNumbers.SleeveOf(Master, number),
            Praise = ResidentNumbers.PraiseOf(Master, number).MaxBy(static praise => praise.Point),
            RandomSeed = Random.Shared.Next(1, int.MaxValue),
            Members = members,
        };

        // Makes one ghost fighter; the level and the choice of boards depend on the arguments of
        // OfGhost.
        CharacterMasterProxy Make(BattleCharacterInfo member)
        {
            // An average of 1000 and a roll of .5 give a share of 1.05 and so a level of about
            // 1050; the cast cuts off the fraction. Each fighter rolls anew, so levels differ
            // within a team.
            var fitting = level is { } average ? (int)(average * (least + Random.Shared.NextSingle() * (most - least))) : member.CharaLevel;
            // Holds for the server's levels too. HighestLevel has to be at least 1, or Clamp
            // throws.
            var own = Math.Clamp(fitting, 1, BoostInfo.HighestLevel(member.CharacterId));
            // Boards are added where the level was fitted and the player is no beginner. The bonus
            // comes from the same lookup that FindFault compares with, so it must be made for the
            // type of this battle.
            return new CharacterMasterProxy(
                member.CharacterId,
                own,
                member.CharaRank,
                member.CharaAwakenRank,
                isForBeginner || level == null ? null : BoostInfo.Usual(member.CharacterId, own),
                externalPvpBonusStatusAddend: new SPermyriad(OriginalMasterCharacter.GetPvpBonusParam(member.CharacterId, type))
            );
        }
    }

    /// <summary>Fighters who may not take part in the cup that is on.</summary>
    private static IReadOnlyCollection<int> BarredFrom(OnlineBattleType type) =>
        type == OnlineBattleType.Tournament ? Player.Rating.TournamentTopInfo?.UnusableCharacterIdList ?? [] : [];

    /// <summary>Changes a ghost's points by up to 5%.</summary>
    /// <param name="rank">The points stay within this rank; null in the cup, whose points have no ranks.</param>
    private static long VaryPoints(long points, int? rank)
    {
        var ranks = Master.rating_battle_rank;
        // The upper bound of Next is exclusive, so the change is a whole percentage from -5 to 5:
        // 10,000 points and a roll of -5 give 9,500.
        var varied = points + (long)(points * (float)Random.Shared.Next(-5, 6) * .01f);
        // Without a rank, or with one the table doesn't know, there are no bounds to keep.
        if (rank is not { } held || ranks.GetData(held) is not { } own)
            return varied;
        // Stops one point short of the next rank: if that begins at 5000, 4999 is the most. The
        // highest rank has no next one and so no cap.
        if (ranks.GetData(held + 1) is { } next)
            varied = Math.Min(varied, next.rank_up_point - 1);
        // Applied last, so this floor wins should it ever lie above the cap.
        return Math.Max(varied, own.rank_down_point - 1);
    }

    /// <summary>The strongest fighters, in random order.</summary>
    public List<int> Strongest()
    {
        // These are places in Members, not character ids. Sorting picks the three strongest, or
        // fewer in a smaller team, and the shuffle then hides who of them is strongest.
        int[] places = [.. Enumerable.Range(0, Members.Count).OrderByDescending(place => Members[place].combat_power).Take(BattleMembers)];
        Random.Shared.Shuffle(places);
        return [.. places];
    }

    /// <summary>In battles at one level, this machine sets the opponent's team to that level itself.</summary>
    public PeerTeam At(OnlineBattleType type, bool isByCupRules = false)
    {
        // Rating battles are left out although LimitsOf knows limits for them: their fighters keep
        // the levels they came with. Otherwise the members are changed in place, and the same team
        // is returned.
        if (type != OnlineBattleType.Rating && LimitsOf(type, isByCupRules) is { } limits)
            foreach (var member in Members)
                member.ApplyLimitedBattle(limits);
        return this;
    }

    /// <summary>The reason why this team cannot be; null when it can. The log tells it, the player only sees the search go on.</summary>
    public string? FindFault(OnlineBattleType type, bool isByCupRules = false)
    {
        // Where the battle sets the level, it may lie above what the fighter's boards allow. The
        // condition on TornamentLevel belongs to the cup alone; casual battles count without it.
        var isLevelGiven =
            type == OnlineBattleType.Casual
            || ((isByCupRules || type == OnlineBattleType.Tournament) && OriginalMasterCharacter.TornamentLevel != -1);
        // The sum for someone who holds every title, and so the upper bound for anyone. It is the
        // same for each member, so it is built once before the loop.
        var best = STitleStatus.GenerateHoldTitleStatus(Master.item_title_param.data.Select(static title => title.title_id));
        var effects = EquipmentScore.EffectRanges(Master);
        var seen = new HashSet<int>();
        // The first fault found ends the search, and a team without members has none.
        foreach (var member in Members)
        {
            if (member.Property.character_release_flag != 1)
                return $"{member.character_id} is not released";
            // Add returns false for an id that is already in the set.
            if (!seen.Add(member.character_id))
                return $"{member.character_id} stands there twice";
            // A new fighter has level 1, and no board yet that would allow it.
            if (!isLevelGiven && member.level > Math.Max(1, member.level_max))
                return $"{member.character_id} has level {member.level} of {member.level_max}";
            // The highest step for this rarity is itself allowed.
            if (member.rank > Ranks.StepsOf(Master, member.Property.character_rarity).Max(static step => step.chara_rank))
                return $"{member.character_id} has rank {member.rank}";
            // Each awakening has one entry of costs: with three entries, 0 to 3 awakenings pass.
            if (member.plentyRank > Awakening.CostsOf(Master, member.character_id).Count)
                return $"{member.character_id} has awakened {member.plentyRank} times";
            if (!member.equipments.SelectMany(static piece => piece.Abilities).All(ability => IsPossible(ability, effects)))
                return $"{member.character_id} wears what does not exist";
            if (member.holdTitleStatus.IsAnyParamLargerThan(best))
                return "More than all titles give";
            // Must match exactly, so a smaller bonus is a fault as well. The type given here has
            // to be the one the team was made for.
            if (member.externalPvpBonusStatusAddend.permyriad != OriginalMasterCharacter.GetPvpBonusParam(member.character_id, type))
                return "A bonus that nobody gives";
        }
        return null;
    }

    /// <summary>
    /// A negative id is an empty place and passes; an id without ranges fails. For a range of 2 to
    /// 5, levels 2 and 5 pass, as do 0 and -1, which mean no effect, while 1 and 6 fail.
    /// </summary>
    private static bool IsPossible(SEquipmentAbilityInfo ability, Dictionary<int, (int Least, int Most)[]> effects) =>
        ability.abilityId < 0
        || effects.TryGetValue(ability.abilityId, out var ranges)
            && ability
                .Levels.Zip(ranges)
                .All(static effect =>
                    effect.First is 0 or NoEffect || effect.First >= effect.Second.Least && effect.First <= effect.Second.Most
                );

    /// <summary>
    /// The first arm comes before the types, so the cup's rules override each of them. Types not
    /// named here, such as Dop, give null.
    /// </summary>
    private static OriginalMasterCharacter.SynchronizationType? LimitsOf(OnlineBattleType type, bool isByCupRules) =>
        type switch
        {
            _ when isByCupRules => OriginalMasterCharacter.SynchronizationType.Tournament,
            OnlineBattleType.Rating => OriginalMasterCharacter.SynchronizationType.Rating,
            OnlineBattleType.Casual => OriginalMasterCharacter.SynchronizationType.Casual,
            OnlineBattleType.Tournament => OriginalMasterCharacter.SynchronizationType.Tournament,
            _ => null,
        };

    /// <summary>There is no body for clothes that don't exist, and without it no battle: the usual ones take their place.</summary>
    private static AvatarChoice LookOf(int formId, int inheritedArtsId, int[]? partsIds)
    {
        // The costume and the accessory follow from the three values together. An id of 0 needs no
        // entry in the tables.
        var look = new AvatarChoice(formId, inheritedArtsId, partsIds);
        var (costume, accessory, _) = look.Clothes;
        var isKnown =
            (costume == 0 || Master.item_avatar_costume.data.Exists(row => row.item_id == costume))
            && (accessory == 0 || Master.item_avatar_accessory.data.Exists(row => row.item_id == accessory));
        // Just the parts are dropped; form and inherited arts stay as they were sent.
        return isKnown ? look : look with { PartsIds = null };
    }

    /// <summary>
    /// Checks what can be judged from one member alone, for both kinds of message. Missing
    /// equipment passes and four pieces don't; ranks run from 0 to 99. The level has no upper bound
    /// here, as FindFault compares it with level_max.
    /// </summary>
    private static bool IsReadable(CharacterMasterMessage member) =>
        OriginalMasterCharacter.Get_property_master(member.id) != null
        && OriginalMasterCharacter.Get_character_spec_master(member.id) != null
        && HasOwnBoards(member)
        && member.equipments is not { Length: > EquipmentPlaces }
        && member is { level: > 0, rank: >= 0 and < 100, plentyRank: >= 0 and < 100 };

    /// <summary>Each board of this fighter at most once.</summary>
    private static bool HasOwnBoards(CharacterMasterMessage member)
    {
        // Remove succeeds once for each id. For a fighter with boards 11 and 12, sending both
        // passes, 11 twice fails at the second, and 13 fails at once. A missing list passes.
        var boards = Levels.BoardsOf(Master, member.id).Select(static board => (int)board.boost_panel_master_id).ToHashSet();
        return (member.boostSkills ?? []).All(board => boards.Remove(board.boardId));
    }

    private static CharacterMasterMessage ToMessage(CharacterMasterProxy fighter, OriginalMasterCharacter.SynchronizationType? limits)
    {
        // Has to come first, because the message is filled from the limited values. It changes the
        // fighter that was passed in.
        if (limits is { } sync)
            fighter.ApplyLimitedBattle(sync);
        var titles = fighter.holdTitleStatus;
        return new CharacterMasterMessage
        {
            id = fighter.character_id,
            level = fighter.level,
            rank = fighter.rank,
            plentyRank = fighter.plentyRank,
            equipTitleId = fighter.equipTitleId,
            boostSkills =
            [
                .. fighter.boostSkills.Select(static board => new BoostInfoMessage
                {
                    boardId = board.boardId,
                    releaseFlags_Low = board.releaseFlags_Low,
                    releaseFlags_Hight = board.releaseFlags_Hight,
                }),
            ],
            equipments =
            [
                .. fighter.equipments.Select(static item => new EquipmentInfoMessage
                {
                    equipmentId = item.equipmentId,
                    ability1 = ToMessage(item.ability1),
                    ability2 = ToMessage(item.ability2),
                    ability3 = ToMessage(item.ability3),
                }),
            ],
            holdTitleStatus = new HoldTitleStatusMessage
            {
                health = titles.health,
                strike_atk = titles.strike_atk,
                shot_atk = titles.shot_atk,
                strike_def = titles.strike_def,
                shot_def = titles.shot_def,
                cri = titles.cri,
                energy_gauge_recovery = titles.energy_gauge_recovery,
            },
            externalRankBonusRateAddend = fighter.externalPvpBonusStatusAddend.permyriad,
        };
    }

    /// <summary>
    /// The way back from ToMessage. Both Read methods call it after IsReadable has accepted the
    /// member; missing boards or equipment become empty lists, as for Tandem supporters.
    /// </summary>
    private static CharacterMasterProxy FromMessage(CharacterMasterMessage fighter)
    {
        var titles = fighter.holdTitleStatus;
        return new CharacterMasterProxy(
            fighter.id,
            fighter.level,
            fighter.rank,
            fighter.plentyRank,
            (fighter.boostSkills ?? []).Select(static board => new BoostInfo
            {
                boardId = board.boardId,
                releaseFlags_Low = board.releaseFlags_Low,
                releaseFlags_Hight = board.releaseFlags_Hight,
            }),
            (fighter.equipments ?? []).Select(static item => new SEquipmentInfo(
                item.equipmentId,
                FromMessage(item.ability1),
                FromMessage(item.ability2),
                FromMessage(item.ability3),
                0
            )),
            equipTitleId: fighter.equipTitleId,
            externalPvpBonusStatusAddend: new SPermyriad(fighter.externalRankBonusRateAddend),
            holdTitleStatus: new STitleStatus(
                titles.health,
                titles.strike_atk,
                titles.shot_atk,
                titles.strike_def,
                titles.shot_def,
                titles.cri,
                titles.energy_gauge_recovery
            )
        );
    }

    /// <summary>
    /// Cuts off the unused places at the end and keeps those in between, so that each level stays
    /// at its position: 3, -1, 2, -1, -1 is sent as 3, -1, 2. If all five are unused, FindLastIndex
    /// gives -1 and the list is empty.
    /// </summary>
    private static EquipmentAbilityInfoMessage ToMessage(SEquipmentAbilityInfo ability)
    {
        int[] levels = [ability.effect1Level, ability.effect2Level, ability.effect3Level, ability.effect4Level, ability.effect5Level];
        return new EquipmentAbilityInfoMessage
        {
            abilityId = ability.abilityId,
            effectLevel = levels[..(Array.FindLastIndex(levels, static level => level != NoEffect) + 1)],
        };
    }

    /// <summary>
    /// The list may be shorter than five because ToMessage trims it; a missing one is read as
    /// empty.
    /// </summary>
    private static SEquipmentAbilityInfo FromMessage(EquipmentAbilityInfoMessage ability) =>
        SEquipmentAbilityInfo.Of(ability.abilityId, ability.effectLevel ?? []);
}
