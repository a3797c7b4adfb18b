using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Equipment;
using Vortan.Game.Items;
using Vortan.Game.Party;
using Vortan.Game.Results;
using Vortan.Game.Tandem;

namespace Vortan.Game.Stories;

/// <summary>
/// Asks everything that has to be settled before a battle, or before shortcuts take its place. Nothing is spent here; the caller
/// acts on the outcome.
/// </summary>
public sealed class BattleStartFlow : FlowScene
{
    public enum Type
    {
        Main,
        Event,
        TotalBattle,
        Dop,
    }

    public enum Result
    {
        INVALID,
        CANCEL,
        BATTLE,
        PARTY_CHANGE,
        RESULT,
        EQUIP,
    }

    /// <param name="StoryId">The stage; a landing of the Tower for <see cref="Type.TotalBattle"/>.</param>
    /// <param name="PartyIndex">For stories only; the others bring their fighters.</param>
    /// <param name="IsTicket">Shortcuts take the place of the battle.</param>
    /// <param name="IsRematch">The same party has just fought there.</param>
    /// <param name="IsLevelLimit">Fighters above the stage's level limit sink to it. Before a rematch the player can change that.</param>
    public sealed record Data(
        Type BattleType,
        int StoryId,
        int PartyIndex = 0,
        bool IsTicket = false,
        bool IsRematch = false,
        bool IsLevelLimit = false
    )
    {
        public int TotalBattlePartyPower { get; init; }
        public IReadOnlyList<PartyMember> CharaList { get; init; } = [];
        public DopType DopType { get; init; }

        public static Data CreateStory(int storyId, bool isTicket = false, bool isRematch = false, bool isLevelLimit = false) =>
            new(
                StoryFunction.Mine.GetNumber(storyId)?.storyType == StoryType.Event ? Type.Event : Type.Main,
                storyId,
                Player.party.activePartyIndex,
                isTicket,
                isRematch,
                isLevelLimit
            );

        public static Data CreateTotalBattle(int layerId, int partyPower, IReadOnlyList<PartyMember> fighters) =>
            new(Type.TotalBattle, layerId) { TotalBattlePartyPower = partyPower, CharaList = fighters };

        public static Data CreateDop(int dopId, DopType type, DopPlayerInfo team) =>
            new(Type.Dop, dopId)
            {
                TotalBattlePartyPower = team.PowerAt(dopId).Power,
                CharaList = [team.Main],
                DopType = type,
            };
    }

    /// <summary>Until this stage is cleared, a full chest stops no battle of the main story.</summary>
    private const int ChestStage = 10010205;

    private StoryFunction stories = null!;
    private story_master.Data? stage;
    private Data data = null!;

    public Result result { get; private set; }

    /// <summary>How many shortcuts the player wants to use.</summary>
    public int CostTicket { get; private set; }
    public bool isSkipOverflowItem { get; private set; }
    public bool isLevelLimit { get; private set; }

    /// <summary>The shortcuts that the player has chosen; null when the flow ended in another way.</summary>
    public SkipRun? RunOf(story_master.Data stage) => result == Result.RESULT ? new(stage, CostTicket, isSkipOverflowItem) : null;

    private static int Stamina => Player.common.stamina.GetCurrentStaminaValue() + Player.common.stamina.tankValue;

    private bool isStory => data.BattleType is Type.Main or Type.Event;
    private UserData.Party.PartyInfo Party => Player.party.partyInfo[data.PartyIndex];
    private StoryFunction.Number Number => stories.GetNumber(data.StoryId)!;
    private int CostStamina => stage == null ? 0 : stories.GetCostStamina(Number, stage);

    [Screen("BattleStartFlow")]
    private static SceneObject View(UiKit ui) => Build(ui, new BattleStartFlow());

    /// <param name="callback">Reads the outcome.</param>
    public static SceneRequest SettingFlow(Data data, Action<BattleStartFlow> callback) =>
        SceneRoot.Instance.Over<BattleStartFlow>(flow => flow.Setting(data), callback);

    /// <summary>Where the player wants to go in place of the battle. The way back leads to the present screen.</summary>
    public static void Follow(SceneRoot root, Result result, int storyId)
    {
        if (result == Result.EQUIP)
            root.OpenSale();
        else if (result == Result.PARTY_CHANGE)
            OpenParty(root, storyId);
    }

    /// <summary>Automatic teams there obey the stage's conditions.</summary>
    public static SceneRequest OpenParty(SceneRoot root, int storyId) =>
        root.Open<CharacterSelect>(page =>
        {
            page.Setting(Master.story_master.GetData(storyId));
            page.ReturnToOpener();
        });

    public void Setting(Data data) => this.data = data;

    protected override IEnumerator Steps()
    {
        (result, CostTicket, isSkipOverflowItem, isLevelLimit) = (Result.INVALID, 0, false, data?.IsLevelLimit == true);
        // Without data (when a test opens the screen bare) there is nothing to ask.
        if (data == null)
            result = Result.CANCEL;
        else
        {
            stories = StoryFunction.Mine;
            stage = isStory ? Master.story_master.GetData(data.StoryId) : null;
            CostTicket = data.IsTicket ? 1 : 0;
            Func<IEnumerator>[] checks =
            [
                CheckStoryGroupCountConfirmation,
                CheckEquipOverConfirmation,
                CheckPartyMemberDisableCondition,
                CheckTicketConfirmation1,
                CheckTotalPowerConfirmation,
                CheckNoEffectEquipConfirmation,
                CheckStaminaConfirmation,
                CheckTicketConfirmation2,
            ];
            foreach (var check in checks)
            {
                yield return check();
                if (result != Result.INVALID)
                    break;
            }
            if (result == Result.INVALID)
                result = data.IsTicket ? Result.RESULT : Result.BATTLE;
        }
    }

    /// <summary>An event opened early by a postcard can be played only a few times: ask first.</summary>
    private IEnumerator CheckStoryGroupCountConfirmation()
    {
        var codes = new QRCodeStoryFunction(stories);
        if (
            !isStory
            || !codes.IsActivePreRelease(data.StoryId)
            || stories.GetEventStoryData(Number.partId) is not { } tale
            || Math.Max(tale.pre_clear_count_max_day, tale.pre_clear_count_max_total) <= 0
        )
            yield break;
        var question = Root.Warn(codes.GetStoryGroupCountText(data.StoryId));
        yield return question;
        result = question.IsYes ? Result.INVALID : Result.CANCEL;
    }

    /// <summary>New pieces would have no room. The stage can wait until some are sold.</summary>
    private IEnumerator CheckEquipOverConfirmation()
    {
        if (
            Things.GetItemNum(ItemCategory.Type.EQUIPMENT, -1) < Things.GetItemCountLimit(ItemCategory.Type.EQUIPMENT, -1)
            || data.BattleType == Type.Main && !stories.IsCleared(ChestStage)
        )
            yield break;
        if (data.IsRematch)
        {
            yield return Refuse(Words.Of(World, Texts.Str.ChestIsFullAfterBattle));
            yield break;
        }
        var question = Root.Confirm(Texts.Str.ChestIsFull);
        yield return question;
        result = question.IsYes ? Result.EQUIP : Result.CANCEL;
    }

    private IEnumerator CheckPartyMemberDisableCondition()
    {
        if (data.IsTicket || data.BattleType == Type.TotalBattle)
            yield break;
        if (isStory && !Party.characters.Exists(static member => member.characterId > 0))
        {
            var question = Root.Confirm(Texts.Str.NobodyGoes);
            yield return question;
            result = question.IsYes ? Result.PARTY_CHANGE : Result.CANCEL;
            yield break;
        }
        var conditions = isStory
            ? stories.GetSortieData(data.StoryId, OwnStories.FightersOf(Party))
            : DopUserData.ConditionsOf(data.StoryId, data.DopType);
        if (conditions is not { IsEmpty: false, IsClear: false } sortie)
            yield break;
        result = Result.CANCEL;
        yield return Root.Ask<StorySorticInsufficientDialog>(
            dialog => dialog.Setting(sortie, isJudged: true, enablePartyChange: !data.IsRematch),
            dialog =>
            {
                if (dialog.IsYes)
                    result = Result.PARTY_CHANGE;
            }
        );
    }

    private IEnumerator CheckTicketConfirmation1()
    {
        if (!isStory || !data.IsTicket)
            yield break;
        if (stories.GetSkipType(Number) == StoryFunction.SkipType.NotMastered)
            yield return Refuse(Words.Of(World, Texts.Str.MasterFirst));
        else if (Things.GetItemNum(ItemCategory.Type.SKIP_TICKET, 0) == 0)
            yield return Refuse(Words.Of(World, Texts.Str.NoShortcuts));
    }

    private IEnumerator CheckTotalPowerConfirmation()
    {
        // In the first tutorial the hero comes alone, and the stage lends fighters. Some stages are fought by them alone.
        if (
            isStory && (data.IsTicket || data.IsRematch || !Player.Tutorial.isEndFirstTutorial || stage is { battle_entry_person_limit: 0 })
        )
            yield break;
        var own = isStory ? Party.GetTotalPower(isTournament: false) : data.TotalBattlePartyPower;
        var wanted = data.BattleType switch
        {
            Type.TotalBattle => Master.total_battle_layer.GetData(data.StoryId)?.display_difficulty_type ?? 0,
            Type.Dop => Master.coop_level.GetData(data.StoryId)?.display_difficulty_type ?? 0,
            _ => stage!.display_difficulty_type,
        };
        if (own >= wanted)
            yield break;
        var isOk = false;
        yield return Root.Ask<StoryInsufficiencyDialog>(dialog => dialog.Setting(own, wanted), dialog => isOk = dialog.IsOk);
        if (!isOk)
            yield return Refuse(Words.Of(World, Texts.Str.GrowFirst));
    }

    private IEnumerator CheckNoEffectEquipConfirmation()
    {
        if (data.IsTicket || data.IsRematch)
            yield break;
        yield return Root.AskAboutEquipment(
            isStory ? Party.ToDraft().Members : data.CharaList,
            data.BattleType switch
            {
                Type.TotalBattle => BattleMode.Total,
                Type.Dop => BattleMode.Dop,
                _ => EquipFunction.GetBattleType(null, data.StoryId),
            },
            isYes =>
            {
                if (!isYes)
                    result = Result.CANCEL;
            }
        );
    }

    /// <summary>Confirms the stamina of a battle. When there is too little, the player can recover it first.</summary>
    private IEnumerator CheckStaminaConfirmation()
    {
        if (!isStory)
            yield break;
        if (Stamina < CostStamina && data.IsTicket)
        {
            // Shortcuts are chosen again afterwards.
            yield return Root.Over<StaminaRecoveryFlow>(static flow => flow.Setting(isNeeded: true));
            result = Result.CANCEL;
        }
        else if (Stamina < CostStamina)
        {
            var stamina = Root.NeedStamina(
                CostStamina,
                new LevelLimit(stage!, data.IsLevelLimit, data.IsRematch),
                isChecked => isLevelLimit = isChecked
            );
            yield return stamina;
            if (!stamina.IsYes)
                result = Result.CANCEL;
        }
        else if (!data.IsTicket)
            yield return Root.Ask<StorySkipTicketDialog>(
                dialog => dialog.SettingStamina(stage!, CostStamina, Stamina, data.IsRematch, data.IsLevelLimit),
                dialog =>
                {
                    isLevelLimit = data.IsRematch ? dialog.GetChecked() : data.IsLevelLimit;
                    if (!dialog.IsYes)
                        result = Result.CANCEL;
                }
            );
    }

    private IEnumerator CheckTicketConfirmation2()
    {
        if (!isStory || !data.IsTicket)
            yield break;
        var most = Math.Min((int)Things.GetItemNum(ItemCategory.Type.SKIP_TICKET, 0), stories.MostSkips(Number));
        if (CostStamina > 0)
            most = Math.Min(most, Stamina / CostStamina);
        result = Result.CANCEL;
        yield return Root.Ask<StorySkipTicketDialog>(
            dialog => dialog.Setting(CostStamina, Math.Max(1, most), Stamina),
            dialog =>
            {
                if (!dialog.IsYes)
                    return;
                (result, CostTicket, isSkipOverflowItem) = (Result.INVALID, dialog.CostTicket, dialog.GetSkipOverflowItemChecked());
            }
        );
    }

    private IEnumerator Refuse(string reason)
    {
        result = Result.CANCEL;
        return Root.Notice(reason);
    }
}
