using Vortan.Assets.Bundles;
using Vortan.Battle.Btl;
using Vortan.Battle.Sequence;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Data;
using Vortan.Data.Master;
using Vortan.Rules.Master;

namespace Vortan.Battle.Record;

/// <summary>All that is needed to replay a battle: the versions, the teams and both sides' inputs.</summary>
public sealed class BattleRecordData
{
    /// <summary>With other versions the same inputs lead to another battle.</summary>
    /// <param name="rules">Raised whenever the rules of a fight change.</param>
    public readonly record struct Version(string binary, int assetBundle, uint assetBundleHash, int master, int rules)
    {
        private const int Rules = 3;

        public static Version Now
        {
            get
            {
                var bundles = AssetBundleManagerVortan.Instance;
                return new(
                    AppVersion.Text,
                    bundles.contentsVersion,
                    bundles.contentsHash,
                    DataBaseRoot.Instance.MasterData.loader.localVersion[OriginalMasterVersion.Whole].version_,
                    Rules
                );
            }
        }
    }

    public sealed class Setting
    {
        public TeamInfo playerTeam = new(),
            enemyTeam = new();
        public StageSetting stage;
        public bool playerInitiative;
        public SWinLossCondition condition;
        public int timeLimit;
    }

    /// <summary>What one side decided, in the order of the phases.</summary>
    public sealed class Inputs
    {
        /// <summary>The first phase comes first.</summary>
        public List<PhaseInput> sequenceInputs = [];
        public List<DokabakiDeclare> dokabakiDeclares = [];
        public List<ComboModeDeclare> comboDeclares = [];
    }

    /// <summary>How well a side did in a clash.</summary>
    public readonly record struct DokabakiDeclare(int phase, DokabakiDeclare.Declare declare)
    {
        public readonly record struct Declare(bool enable, int score, float time);
    }

    /// <summary>The cards that a side chose in a rising rush.</summary>
    public readonly record struct ComboModeDeclare(int phase, List<ComboModeDeclare.Declare> declares)
    {
        public readonly record struct Declare(ArtsType type);
    }

    public Version version;
    public Setting setting = new();
    public Inputs playerInputs = new(),
        enemyInputs = new();
    public Result result = Result.Undecided;

    public void ApplySetting(BattleSetting battleSetting)
    {
        (battleSetting.playerTeam, battleSetting.enemyTeam) = (setting.playerTeam, setting.enemyTeam);
        (battleSetting.stage, battleSetting.playerInitiative, battleSetting.winLossCondition) = (
            setting.stage,
            setting.playerInitiative,
            setting.condition
        );
        (battleSetting.isNetwork, battleSetting.spec.timeLimit) = (false, setting.timeLimit);
    }
}
