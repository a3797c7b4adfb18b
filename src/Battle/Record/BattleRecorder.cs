using Vortan.Battle.Btl;
using Vortan.Battle.Sequence;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Data.Save;

namespace Vortan.Battle.Record;

/// <summary>
/// Writes down what both sides decide, and saves it whenever a round is over. A battle that is cut off then goes on from its
/// last round: see <see cref="BattleManager.isRestoring"/>.
/// </summary>
/// <param name="cash">Where the record is kept; without it nothing is saved.</param>
/// <param name="data">The record of a battle that goes on.</param>
public sealed class BattleRecorder(LocalSaveData.StoryBattleCash? cash = null, BattleRecordData? data = null)
{
    public BattleRecordData data { get; } = data ?? new();

    /// <summary>Only the versions stay as they are.</summary>
    public void Clear() => (data.setting, data.playerInputs, data.enemyInputs, data.result) = (new(), new(), new(), Result.Undecided);

    public void RecordSetting(BattleSetting setting) =>
        data.setting = new()
        {
            playerTeam = setting.playerTeam,
            enemyTeam = setting.enemyTeam,
            stage = setting.stage,
            playerInitiative = setting.playerInitiative,
            condition = setting.winLossCondition,
            timeLimit = setting.spec.timeLimit,
        };

    public void SetBattleResult(Result result) => data.result = result;

    /// <summary>A side may begin late; before that it did nothing.</summary>
    public void AddInput(in PhaseInput input, int phase, bool isPlayer)
    {
        var inputs = Of(isPlayer).sequenceInputs;
        while (inputs.Count < phase - 1)
            inputs.Add(PhaseInput.CreateEmpty());
        inputs.Add(input);
    }

    public PhaseInput[] GetPhaseInputs(bool isPlayer) => [.. Of(isPlayer).sequenceInputs];

    public void AddDokabakiDeclare(int phase, BattleRecordData.DokabakiDeclare.Declare declare, bool isPlayer) =>
        Of(isPlayer).dokabakiDeclares.Add(new(phase, declare));

    /// <summary>An empty one when that clash was not recorded.</summary>
    public BattleRecordData.DokabakiDeclare.Declare GetDokabakiDeclare(int phase, bool isPlayer) =>
        Of(isPlayer).dokabakiDeclares.Find(declared => declared.phase == phase).declare;

    public void AddComboModeDeclares(int phase, IEnumerable<ArtsType> declares, bool isPlayer) =>
        Of(isPlayer)
            .comboDeclares.Add(new(phase, [.. declares.Select(static type => new BattleRecordData.ComboModeDeclare.Declare(type))]));

    /// <summary>Null when that rising rush was not recorded.</summary>
    public List<ArtsType>? GetComboModeDeclares(int phase, bool isPlayer) =>
        Of(isPlayer).comboDeclares.Find(declared => declared.phase == phase) is { declares: { } declares }
            ? [.. declares.Select(static declare => declare.type)]
            : null;

    /// <summary>The content is taken at once. The battle need not wait for the disk.</summary>
    public void SaveRestoreData()
    {
        if (cash == null)
            return;
        cash.SetRestoreData(data);
        cash.SetDirty();
        cash.Save();
    }

    private BattleRecordData.Inputs Of(bool isPlayer) => isPlayer ? data.playerInputs : data.enemyInputs;
}
