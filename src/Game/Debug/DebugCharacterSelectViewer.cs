/*
 * Puts together two teams of test fighters and starts a battle with them. Fighters are added to
 * the team of the chosen tab with the strength in the fields, and can be changed or removed there
 * one by one. Fight starts from a practice order and replaces the teams, mode, place and opening
 * scene by what the page holds, falling back on the chosen kind of battle where nothing was
 * entered. Another page can also open this one as a picker and read the teams through FightersOf.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Game.Battle;
using Vortan.Game.Fighters;
using Vortan.Game.Items;
using FighterSheet = Vortan.Battle.Setting.FighterSheet;

namespace Vortan.Game.Debug;

/// <summary>A battle of any kind between any fighters, at any place, with any cut-scene before it.</summary>
public sealed class DebugCharacterSelectViewer(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// Applied only when a fight starts. The lists on the page may grow longer, and FightersOf
    /// gives them whole.
    /// </summary>
    private const int MostFighters = 3;

    /// <summary>
    /// The button steps through these in order, and the page starts with the first. A kind without
    /// fighters of its own leaves the practice order's teams in place, unless some were chosen on
    /// the page.
    /// </summary>
    private static readonly BattleKind[] kinds =
    [
        new("Usual"),
        new("Practice", Mode.Trial),
        // The first fighter makes way for Wren. Sela holds the last bridge with Tovi and Okka.
        new("Demo 0", Mode.Demo, 0, [13, CharacterID.Ondri_01_9000, 20], [7, 4, 8], Place: 7),
        // Wren starts in the storm. Brill holds the old quay with Cob and Neri.
        new("Demo 1", Mode.Demo, 1, [CharacterID.Ondri_01_9000, 2, 13], [17, 20, 10], Place: 9),
        new("Demo", Mode.Demo, 2, [CharacterID.Ondri_01_9000, 2, 17]),
    ];

    /// <summary>The own team and the opponents.</summary>
    private readonly List<TestFighter>[] teams =
    [
        [],
        [],
    ];
    /// <summary>
    /// Starts at 0, which matches the caption that View gives the button from kinds[0].
    /// </summary>
    private int kindIndex;

    /// <summary>The strength of the next fighters.</summary>
    private TestFighter usual = new(CharacterID.Ondri_01_9000);

    public required TabButtonGroup sides { get; init; }
    public required ThingList<character_property_master.Data> fighters { get; init; }

    /// <summary>Places in the team.</summary>
    public required ThingList<int> selected { get; init; }
    public required TestFields fields { get; init; }
    public required Engine.UI.InputField stage { get; init; }

    /// <summary>A part of the names to show.</summary>
    public required Engine.UI.InputField inputField { get; init; }
    public required Engine.UI.InputField film { get; init; }
    public required Text kindText { get; init; }

    /// <summary>The mode of a battle, and its fighters and place if none are chosen.</summary>
    private sealed record BattleKind(
        string Name,
        Mode Mode = Mode.Ranker,
        int Param = 0,
        int[]? Own = null,
        int[]? Others = null,
        int Place = 0
    );

    /// <summary>
    /// Looks at the tabs on each use, so adding, removing and clearing affect the side shown. An
    /// index below 0 counts as the own team.
    /// </summary>
    private List<TestFighter> Team => teams[Math.Max(0, sides.currentIndex)];

    [Screen("DebugCharacterSelectViewer")]
    private static SceneObject View(UiKit ui)
    {
        // Assigned by the page factory further down. The callbacks capture the variable, so they
        // find the page once it exists.
        DebugCharacterSelectViewer page = null!;
        var sides = ui.TabGroup(1024, 88, "Own team", "Opponents");
        var list = ui.Rows<character_property_master.Data>(
            static (one, row) => row.Show(one.character_asset_name).Picture(icon => icon.ShowFace(one.character_id)).Action("Add"),
            one =>
                page.Root.Open<CharacterGetProduction>(scene =>
                    scene.Setting(one.character_id, UserDataRoot.Instance.characterParameter.GetPlentyRank(one.character_id) > 0)
                ),
            one => page.OnClickAddButton(one.character_id),
            120,
            hold: one => page.Root.OpenFighter(new CharacterMasterProxy(one.character_id, 1, 0, 0))
        );
        var selected = ui.Rows<int>(
            (place, row) => page.Fill(place, row),
            place => page.SetUp(place),
            place => page.OnClickRemoveButton(place),
            120
        );
        var fields = new TestFields(ui, () => page.ReadFields());
        var stage = ui.Field("Place", 140, 110, mostCharacters: 3);
        var filter = ui.Field("Name", 1024, icon: "search");
        // Each change of the text runs Show again, which filters the list anew.
        filter.Changed += _ => page.Show();
        var film = ui.Field("Scene before it", 224, 110, mostCharacters: 8);
        var kind = ui.Button(kinds[0].Name, out var kindText, ButtonLook.Light, 200, 108);
        var (clear, fight) = (ui.Button("Clear", ButtonLook.Light, 190, 108), ui.Button("Fight", width: 190, height: 116));
        clear.onClick += () => page.OnClearButton();
        kind.onClick += () => page.OnKindButton();
        fight.onClick += () => page.Fight();
        return ui.Page(
            "Test fight",
            frame =>
                page = new DebugCharacterSelectViewer(frame)
                {
                    sides = sides,
                    fighters = list,
                    selected = selected,
                    fields = fields,
                    stage = stage,
                    inputField = filter,
                    film = film,
                    kindText = kindText,
                },
            sides,
            filter,
            list,
            selected,
            fields.Row,
            ui.Row(20, kind, film, stage, clear, fight)
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        sides.SetOnTabChangeEvent(_ => ShowTeam());
    }

    protected override void Show()
    {
        if (!DataBaseRoot.IsExist)
            return;
        fields.Show(usual);
        // The name has to contain the text, in upper or lower case. An empty field matches each
        // name and so shows the full list.
        fighters.Show(
            DataBaseRoot.Instance.MasterData.DebugCharacterProperyList.Where(row =>
                row.character_asset_name.Contains(inputField.Text, StringComparison.OrdinalIgnoreCase)
            )
        );
        ShowTeam();
    }

    /// <summary>
    /// The rows hold only places, and Fill looks up the fighter for each: a team of three gives 0,
    /// 1 and 2. The list doesn't watch the team, so each change to it has to end here.
    /// </summary>
    private void ShowTeam() => selected.Update(Enumerable.Range(0, Team.Count));

    private void Fill(int place, RowCell row)
    {
        var fighter = Team[place];
        row.Show(Words.Of(World, Kind.CHARACTER_NAME, fighter.Id), $"Lv:{fighter.Level}, Rnk:{fighter.Stars}, Rnk+:{fighter.Awakening}")
            .Picture(icon => icon.ShowFace(fighter.Id))
            .Action("Remove");
    }

    private void ReadFields()
    {
        // The former values go into Read, and the result is shown again at once, so the fields
        // display what was really kept.
        usual = fields.Read(usual);
        fields.Show(usual);
    }

    private void OnClickAddButton(int id)
    {
        // The copy takes the strength of this moment. Later changes to the fields count for the
        // next fighters, not for those already in the team.
        Team.Add(usual with { Id = id });
        ShowTeam();
    }

    private void OnClickRemoveButton(int place)
    {
        // The fighters behind this one move up a place, which is why the rows have to be numbered
        // anew afterwards.
        Team.RemoveAt(place);
        ShowTeam();
    }

    private void OnClearButton()
    {
        Team.Clear();
        ShowTeam();
    }

    private void SetUp(int place)
    {
        // Held in a local so that the result returns to the same team when the settings page
        // closes, whichever tab is chosen by then.
        var team = Team;
        Root.Over<DebugCharacterSettingViewer>(page => page.Setting(team[place]), page => team[place] = page.Kept);
    }

    /// <param name="side">0 for the own team, 1 for the opponents.</param>
    public IReadOnlyList<FighterSheet> FightersOf(int side) => [.. teams[side].Select(static fighter => fighter.ToSheet())];

    private void OnKindButton()
    {
        // Goes round: after the last of the five kinds, (4 + 1) % 5 leads back to 0.
        kindIndex = (kindIndex + 1) % kinds.Length;
        kindText.Content = kinds[kindIndex].Name;
    }

    private void Fight()
    {
        // The practice order brings the settings that are not replaced below.
        var (order, kind) = (BattleStart.Practice(World), kinds[kindIndex]);
        // An empty field, or one that is no whole number, gives the fallback.
        static int Read(Engine.UI.InputField field, int otherwise) => int.TryParse(field.Text, out var number) ? number : otherwise;
        var setting = order.Setting;
        foreach (
            var (team, chosen, wanted) in new[] { (setting.playerTeam, teams[0], kind.Own), (setting.enemyTeam, teams[1], kind.Others) }
        )
        {
            // Decided for each side alone. Chosen fighters come first, then the kind's own, with
            // the strength from the fields; null leaves the practice team as it is. For "Demo 0"
            // with only opponents chosen, the own side is still 13, Ondri_01_9000 and 20.
            TestFighter[]? people = chosen.Count > 0 ? [.. chosen] : wanted?.Select(id => usual with { Id = id }).ToArray();
            if (people == null)
                continue;
            // The practice fighters must go first, or the new ones would join them. Of five chosen
            // fighters the first three take part.
            team.battleCharacters.Clear();
            team.battleCharacters.AddRange(people.Take(MostFighters).Select(static fighter => fighter.ToSheet()));
        }
        (setting.mode, setting.spec.modeParam) = (kind.Mode, kind.Param);
        // A demo has to reach its end.
        if (kind.Mode == Mode.Demo)
            setting.enemyTeam.aiDataAssetName = AiData.Gentle;
        // "12" in the field gives place 12. Left empty, "Demo 1" gives 9, and a kind without a
        // place gives 0.
        setting.stage = new StageSetting(Read(stage, kind.Place), isReverse: false);
        setting.spec.introDemoId = Read(film, otherwise: -1);
        // Next carries this page's own tag, so that the way on from the battle leads back here.
        BattleStart.Run(order with { Next = new(sceneTag) });
    }
}
