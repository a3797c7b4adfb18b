using System.Security.Cryptography;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Peer.Messages;

namespace Vortan.Battle.Contests;

// The cards that both sides choose. Each machine sends its own player's choice to the other one.
public sealed partial class ComboModeManager
{
    private const int SaltLength = 16;

    private readonly List<ArtsType> inputDeclares = [];
    private List<ArtsType>? offenseDeclares1;
    private ArtsType? defenseDeclare1;
    private Repeats repeats;

    /// <summary>The local player's choice. Kept after the end of the rush: the other machine may still wait for it.</summary>
    private ComboModeMessage? told;
    private byte[]? peersSeal;

    /// <summary>The attacker's last card, which the defender must guess.</summary>
    private ArtsType FinishingCard => offenseDeclares1![comboMaxCount - 1];

    private int DeclaresOf(TeamManager team) => team == launchTeam ? comboMaxCount : 1;

    private bool IsDeclareComplete
    {
        get
        {
            foreach (var team in battle.Sides())
                if (!HasDeclared(team))
                    return false;
            return true;
        }
    }

    /// <summary>The team's deciding card; none when its fighter is knocked out.</summary>
    public ArtsType CardOf(TeamManager team) =>
        (
            team == launchTeam ? FinishingCard
            : team == launchTeam!.SubTeam ? offenseDeclares2?[0]
            : team == launchTeam.OpponentTeam ? defenseDeclare1
            : defenseDeclare2
        ) ?? ArtsType._Invalid;

    private bool HasDeclared(TeamManager team) =>
        team == launchTeam ? offenseDeclares1 != null
        : team == launchTeam!.SubTeam ? offenseDeclares2 != null
        : team == launchTeam.OpponentTeam ? defenseDeclare1 != null
        : defenseDeclare2 != null;

    /// <summary>
    /// The local player's choices: the four cards of the hand when attacking, otherwise the four types.
    /// </summary>
    public ArtsType CardAt(int index) => launchTeam == battle.playerTeam ? HandCard(battle.playerTeam, index) : (ArtsType)index;

    /// <summary>The local player's choice, -1 before it is made.</summary>
    public int selectCardNumber { get; private set; } = -1;

    /// <summary>False while a lesson explains the choice.</summary>
    public bool canSelectCard { get; set; } = true;

    /// <summary>The player's choice. Ignored under AUTO, which chooses by itself.</summary>
    public void SelectCard(int index)
    {
        if (battle.playerTeam.inputSource == null && canSelectCard && !battle.IsPausedBy(PauseOwner.Menu))
            Select(index);
    }

    private void Select(int index)
    {
        if (!isInput || selectCardNumber >= 0 || IsLeftToPartner)
            return;
        selectCardNumber = index;
        inputDeclares.AddRange(DeclaresWith(index));
    }

    /// <summary>The attacker's other cards come first; without a partner in random order. The declaration is sent, so its random numbers are local.</summary>
    public IEnumerable<ArtsType> DeclaresWith(int index)
    {
        if (launchTeam != battle.playerTeam)
            return [CardAt(index)];
        int[] order = [.. Enumerable.Range(0, comboMaxCount)];
        if (!battle.IsDopMode)
            OwnLuck.Shuffle(order);
        return order.OrderBy(i => i == index).Select(CardAt);
    }

    /// <summary>Random numbers of the local player in this rush.</summary>
    private Random OwnLuck => new(unchecked(battle.playerTeam.teamInfo.randomSeed * 31 + phaseCount));

    /// <summary>When the time is up, the first card is chosen.</summary>
    private void ChooseInTime(float delta)
    {
        if (battle.isRestoring || battle.replayMode == ReplayMode.Play || inputDeclares.Count > 0)
            return;
        inputTimer -= delta;
        if (IsLeftToPartner)
            inputDeclares.AddRange(Enumerable.Repeat(ArtsType._Invalid, DeclaresOf(battle.playerTeam)));
        else if (battle.playerTeam.inputSource is { } source && inputTimer <= inputTime - AutoDelay)
            Select(source.ChooseCard(battle.playerTeam));
        else if (inputTimer <= 0)
            Select(0);
    }

    private void ForgetDeclares()
    {
        inputDeclares.Clear();
        (offenseDeclares1, defenseDeclare1, selectCardNumber, repeats) = (null, null, -1, default);
        (offenseDeclares2, defenseDeclare2, peersSeal) = (null, null, null);
    }

    private void ApplyDeclare(List<ArtsType> declares, TeamManager declareTeam)
    {
        if (declares.Count == 0 || HasDeclared(declareTeam))
            return;
        if (declareTeam == battle.playerTeam)
            told = Seal([.. declares.Select(static type => (int)type)]);
        if (declareTeam == launchTeam)
            offenseDeclares1 = declares;
        else if (declareTeam == launchTeam!.SubTeam)
            offenseDeclares2 = declares;
        else if (declareTeam == launchTeam.OpponentTeam)
            defenseDeclare1 = declares[0];
        else
            defenseDeclare2 = declares[0];
    }

    /// <summary>Chooses for computer players, after all human players have chosen.</summary>
    private void DeclareForComputer()
    {
        foreach (var team in battle.Sides())
            if (!IsComputers(team) && !HasDeclared(team))
                return;
        foreach (var team in battle.Sides())
            if (!HasDeclared(team))
                ApplyDeclare(GetRandomDeclare(team), team);
    }

    private bool IsComputers(TeamManager team) =>
        team != battle.playerTeam && (!battle.isNetwork || battle.isNetworkDisconnected || battle.IsDopMode && team.side == TeamSide.Enemy);

    private static ArtsType HandCard(TeamManager team, int slot) =>
        team.status.hand.GetArtsCardHand(slot).type is >= ArtsType.Strike and <= ArtsType.Extra and var type ? type : ArtsType.Strike;

    /// <summary>The computer's choice for a team, with that team's own random numbers.</summary>
    private List<ArtsType> GetRandomDeclare(TeamManager team)
    {
        if (team.IsActiveCharaOut && team.SubTeam != null)
            return [ArtsType._Invalid];
        // The launcher and its partner choose from their hands, a defender from the four types.
        var isOffense = team == launchTeam || team == launchTeam!.SubTeam;
        var count = isOffense ? comboMaxCount : 1;
        var candidates = new List<ArtsType>();
        for (var i = 0; i < comboMaxCount; i++)
            candidates.Add(isOffense ? HandCard(team, i) : (ArtsType)i);
        var declares = new List<ArtsType>();
        while (declares.Count < count)
        {
            var index = team.battleRandomObj.Next(0, candidates.Count);
            declares.Add(candidates[index]);
            candidates.RemoveAt(index);
        }
        if (isResultControl && team.side == TeamSide.Enemy)
            Bend(declares);
        // In a lesson the partner chooses the player's card, and their opponent never names it.
        if (battle.battleSetting.mode == Mode.DopTutorial && team.side == TeamSide.PlayerSub)
            return [FinishingCard];
        if (battle.battleSetting.mode == Mode.DopTutorial)
            declares[^1] = FinishingCard == ArtsType.Strike ? ArtsType.Shot : ArtsType.Strike;
        return declares;
    }

    /// <summary>Guesses the player's deciding card with the chance that the opponent's plan gives.</summary>
    private void Bend(List<ArtsType> declares)
    {
        var players = isPlayerOffenseGroup ? FinishingCard : defenseDeclare1!.Value;
        if (players is < ArtsType.Strike or > ArtsType.Extra)
            return;
        var succeeds = launchTeam!.battleRandomObj.Next(0, 100) < successPercentage[(int)players];
        if (!succeeds)
            declares[^1] = players;
        else if (declares[^1] == players)
            declares[^1] = players == ArtsType.Strike ? ArtsType.Shot : ArtsType.Strike;
    }

    // Recording

    private void RecordDeclares()
    {
        if (battle.isRestoring || battle.replayMode is not (ReplayMode.Record or ReplayMode.Restore))
            return;
        battle.recorder?.AddComboModeDeclares(phaseCount, offenseDeclares1!, isPlayerOffenseGroup);
        battle.recorder?.AddComboModeDeclares(phaseCount, [defenseDeclare1!.Value], !isPlayerOffenseGroup);
    }

    /// <summary>Repeats the computer's random draws, so that later random numbers are the same.</summary>
    private void ApplyRecordedDeclares()
    {
        List<ArtsType>? Recorded(bool isPlayer) => battle.recorder?.GetComboModeDeclares(phaseCount, isPlayer);
        ApplyDeclare(Recorded(isPlayer: true) ?? [.. Enumerable.Range(0, DeclaresOf(battle.playerTeam)).Select(CardAt)], battle.playerTeam);
        var drawn = GetRandomDeclare(battle.enemyTeam);
        ApplyDeclare(Recorded(isPlayer: false) ?? drawn, battle.enemyTeam);
    }

    // Two machines

    private void SendDeclares()
    {
        if (battle.isNetwork && told?.phaseCount == phaseCount && repeats.IsDue())
            TellAgain();
    }

    /// <summary>Only the seal until the peer has chosen, too: a machine that knew the cards could choose after them.</summary>
    internal void TellAgain()
    {
        if (told is { } message && battle.link is { IsConnected: true } link)
            link.SendComboMode(peersSeal != null ? message : message with { declares = null, salt = null });
    }

    private ComboModeMessage Seal(int[] declares)
    {
        var salt = RandomNumberGenerator.GetBytes(SaltLength);
        return new()
        {
            phaseCount = phaseCount,
            declares = declares,
            salt = salt,
            seal = SealOf(declares, salt),
        };
    }

    private static byte[] SealOf(int[] declares, byte[] salt) =>
        SHA256.HashData([.. salt, .. declares.Select(static type => unchecked((byte)type))]);

    internal void ReceiveDeclares(in ComboModeMessage message)
    {
        if (!isActive || message.phaseCount != phaseCount || message.seal is not { } seal)
            return;
        // Now the own cards may be told.
        if (peersSeal == null)
            (peersSeal, repeats) = (seal, default);
        // Ignore invalid choices from the network, and other cards than the sealed ones.
        var team = battle.sequenceManager.PeerInfo.team;
        if (
            message is not { declares: { } declares, salt: { Length: SaltLength } salt }
            || declares.Length != DeclaresOf(team)
            || Array.Exists(declares, static type => type is < (int)ArtsType._Invalid or > (int)ArtsType.Extra)
            || !SealOf(declares, salt).AsSpan().SequenceEqual(peersSeal)
        )
            return;
        ApplyDeclare([.. declares.Select(static type => (ArtsType)type)], team);
    }
}
