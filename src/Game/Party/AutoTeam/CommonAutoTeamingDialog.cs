using Vortan.Data.Rules;
using Vortan.Data.Save;

namespace Vortan.Game.Party;

/// <summary>Lets the game build a team: the player says what matters to him, and his wishes are remembered.</summary>
public sealed class CommonAutoTeamingDialog(BoxFrame frame) : BoxDialog(frame)
{
    private const int NoWind = (int)CharacterAttribute._Num, FirstAttributeName = 15000;
    private const int WithEquipment = 1, WithAdvantage = 2;

    private static readonly int[] levels = [0, 50, 100, 200, 300, 500, 700, 1000];
    private static readonly int[] winds = [NoWind, 0, 1, 2, 3, 4, 70, 72];

    private story_master.Data? stage;
    private Action<IReadOnlyList<PartyMember>> onMade = static _ => { };
    private int wind = NoWind, minLevel;

    public required Text windText { get; init; }
    public required Text levelText { get; init; }
    public required ToggleGroup reserveToggle { get; init; }
    public required CheckBoxExpansion equipmentBox { get; init; }
    public required CheckBoxExpansion advantageBox { get; init; }

    private static LocalSaveData.CommonAutoTeamSetting Saved => UserDataRoot.Instance.localSaveData.storyBattleAutoTeamingSetting;

    [Screen("CommonAutoTeamingDialog")]
    private static SceneObject View(UiKit ui)
    {
        CommonAutoTeamingDialog dialog = null!;
        var wind = ui.Button("", out var windText, ButtonLook.Light, BoxDialogs.Inner, 96);
        var level = ui.Button("", out var levelText, ButtonLook.Light, BoxDialogs.Inner, 96);
        wind.onClick += () => dialog.Run(dialog.ChooseWind());
        level.onClick += () => dialog.Run(dialog.ChooseLevel());
        var reserve = ui.Toggle(BoxDialogs.Inner, 88, Texts.Cha.ReserveHelps, Texts.Cha.ReserveStrong);
        var (equipment, advantage) = (ui.Check(Texts.Cha.AlsoEquip, color: Tint.Text), ui.Check(Texts.Cha.AgainstTheWind, color: Tint.Text));
        var (cancel, build) = (ui.CancelButton(), ui.Button(Texts.Cha.BuildTeam, width: 400, height: 112));
        build.onClick += () => dialog.Run(dialog.Build());
        return ui.Box(Texts.Cha.AutoTeam, frame => dialog = new CommonAutoTeamingDialog(frame)
        {
            buttons = [cancel], windText = windText, levelText = levelText, reserveToggle = reserve, equipmentBox = equipment, advantageBox = advantage,
        }, wind, level, reserve, equipment, advantage, ui.Answers(cancel, build));
    }

    /// <param name="stage">The stage for which the team is meant, if for a certain one.</param>
    public void Setting(story_master.Data? stage, Action<IReadOnlyList<PartyMember>> onMade)
    {
        this.stage = stage;
        this.onMade = onMade;
        if (!Saved.saved)
        {
            equipmentBox.SetupCheckBox(true);
            advantageBox.SetupCheckBox(true);
            return;
        }
        wind = Saved.attributeID;
        minLevel = Saved.minLevel;
        reserveToggle.SetupChange(Saved.prioritizeBonus != 0);
        equipmentBox.SetupCheckBox((Saved.flag & WithEquipment) != 0);
        advantageBox.SetupCheckBox((Saved.flag & WithAdvantage) != 0);
    }

    protected override void Show()
    {
        advantageBox.Owner.Active = stage != null;
        windText.Content = $"{Words.Of(World, Texts.Com.SortWind)}: {NameOf(wind)}";
        levelText.Content = $"{Words.Of(World, Texts.Cha.LowestLevel)}: {NameOfLevel(minLevel)}";
    }

    private string NameOf(int attribute) => attribute == NoWind ? Words.Of(World, Texts.Cha.Any) : Words.Of(World, Kind.ELEMENT_NAME, FirstAttributeName + attribute);
    private string NameOfLevel(int level) => level == 0 ? Words.Of(World, Texts.Cha.Any) : $"{level}";

    private IEnumerator ChooseWind()
    {
        var pick = Root.Choose(Words.Of(World, Texts.Com.SortWind), [.. winds.Select(NameOf)], Array.IndexOf(winds, wind));
        yield return pick;
        if (pick.Index is { } index) wind = winds[index];
        Show();
    }

    private IEnumerator ChooseLevel()
    {
        var pick = Root.Choose(Words.Of(World, Texts.Cha.LowestLevel), [.. levels.Select(NameOfLevel)], Array.IndexOf(levels, minLevel));
        yield return pick;
        if (pick.Index is { } index) minLevel = levels[index];
        Show();
    }

    private IEnumerator Build()
    {
        Keep();
        var wish = new TeamWish
        {
            Filter = wind == NoWind ? null : unit => unit.attribute == wind || unit.attribute == PlusOf(wind),
            MinLevel = minLevel, IsReserveForBonus = !reserveToggle.isOn, WithEquipment = equipmentBox.Checked, PrefersAdvantage = advantageBox.Checked,
        };
        var (outcome, team) = TeamMaker.Make(stage == null ? wish : wish.For(stage));
        if (outcome == TeamOutcome.Done) Close(() => onMade(team));
        else yield return Root.Notice(Words.Of(World, Kind.CHA, outcome == TeamOutcome.NobodyFits ? 6033 : 6032));
    }

    /// <summary>The stronger kind of a wind.</summary>
    private static int PlusOf(int attribute) => attribute + (attribute < (int)CharacterAttribute.Lgt ? (int)CharacterAttribute.Red_Plus : 1);

    private void Keep() => Saved.SetConditionData(new LocalSaveData.StoryAutoTeamSettings
    {
        flag = (equipmentBox.Checked ? WithEquipment : 0) | (advantageBox.Checked ? WithAdvantage : 0), prioritizeBonus = reserveToggle.isOn ? 1 : 0, attributeID = wind, minLevel = minLevel,
    });
}
