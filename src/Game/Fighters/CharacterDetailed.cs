using Vortan.Data.Characters;
using Vortan.Game.Battle;
using Vortan.Game.Tutorial;

namespace Vortan.Game.Fighters;

/// <summary>One fighter in full, with what he can do.</summary>
public sealed class CharacterDetailed : SceneBase
{
    /// <summary>A value with a bar that compares it with what fighters reach.</summary>
    private sealed record Value(Text Number, Image Bar, int Most)
    {
        public void Show(int value) => (Number.Content, Bar.FillAmount) = (Numbers.Grouped(value), (float)value / Most);
    }

    private Value[] values = [];
    private int characterId = CharacterID.Ondri_01_9000;

    public required FigureView figure { get; init; }
    public required Text nameText { get; init; }
    public required Text levelText { get; init; }
    public required Text titleText { get; init; }
    public required Text starText { get; init; }
    public required Text styleText { get; init; }
    public required Text powerText { get; init; }
    public required Image attribute { get; init; }
    public required Image ticks { get; init; }
    public required Image panel { get; init; }
    public required ArtsList arts { get; init; }
    public required ArtsList abilities { get; init; }

    public void Setting(int id) => characterId = id;

    [Screen("CharacterDetailed", WithoutHeader = true)]
    private static SceneObject View(UiKit ui)
    {
        CharacterDetailed screen = null!;
        var page = ui.Node("page", 1080, 1920);
        void Put(float x, float y, Element element) { UiKit.TopLeft(element, x, y); element.Object.SetParent(page, keepWorld: false); }

        const float PanelTop = 1316;
        var figure = ui.Figure(1080, 1300);
        var (attribute, ticks) = (ui.Picture(Surfaces.AttributeSign("GRN", 80)), ui.Picture(UiKit.RarityTicks(0)));
        var (title, name) = (ui.Label("", Style.Kicker with { Outline = 4 }, width: 600), ui.Label("", Style.Name with { Size = 92, Outline = 5 }, width: 400));
        name.Overflow = Overflow.Fit;
        var (stars, level) = (ui.Label("", Style.Cell with { Outline = 4 }, Tint.Gold, 400), ui.Label("", Style.Number, Tint.Text, 400));
        var back = ui.IconButton("back", size: 96);
        back.seType = ButtonExpansion.SeType.Back;
        var (style, power) = (ui.Label("", Style.Cell, Tint.Soft, 260), ui.Label("", new TextStyle(40, 900) { Lean = .12f }, Tint.Text, 250, Align.Right));
        var panel = ui.Surface(Surfaces.Paper(), 1024, 560);
        Put(0, 40, figure);
        Put(28, 36, back);
        var boards = ui.IconButton("up", ui.Of(Kind.SLB, 1033), size: 96);
        boards.onClick += () => screen.Run(screen.Root.VisitBoards(screen.characterId));
        Put(940, 36, boards);
        Put(36, 172, attribute);
        Put(132, 184, ui.Surface(Surfaces.Slat("rarity field", 56, Tint.Ink, .9f), 136, 56, ticks));
        Put(36, 276, title);
        Put(36, 312, name);
        Put(36, 430, stars);
        Put(28, PanelTop, panel);
        Put(76, PanelTop + 40, level);
        Put(340, PanelTop + 52, style);
        Put(612, PanelTop + 58, ui.Label(Texts.Com.Power, Style.Caption, Tint.Soft, 240));
        Put(746, PanelTop + 48, power);

        // The panel has three faces: what he is worth, how he hits, and what he can do besides.
        var (numbers, arts, abilities) = (ui.Node("numbers", 1080, 1920), ArtsList.OfArts(ui, 920), ArtsList.OfAbilities(ui, 920));
        var tabs = ui.TabGroup(640, 76, Texts.Com.Strength, Texts.Com.Arts, Texts.Cha.Ability);
        Put(0, 0, numbers);
        Put(80, PanelTop + 128, arts);
        Put(80, PanelTop + 128, abilities);
        Put(404, PanelTop - 96, tabs);
        tabs.SetOnTabChangeEvent(face =>
        {
            numbers.Active = face == 0;
            arts.Owner.Active = face == 1;
            abilities.Owner.Active = face == 2;
            // What he can do, he also shows.
            if (face == 1) figure.Strike("SpecialArts", .5f); else figure.Relax();
        });
        arts.Owner.Active = abilities.Owner.Active = false;

        (int Words, string Icon, uint Color, int Most)[] rows =
        [
            (20042, "heart", 0x24B36C, 1_200_000), (20043, "fist", 0xF0562E, 140_000), (20044, "shield", 0xE0A020, 90_000),
            (20045, "shot", 0x2F9BFF, 140_000), (20046, "cloak", 0x7A4FD0, 90_000), (20047, "burst", 0xE04070, 9_000),
        ];
        void Number(float x, float y, Element element) { UiKit.TopLeft(element, x, y); element.Object.SetParent(numbers, keepWorld: false); }
        var values = rows.Select((row, i) =>
        {
            var (x, y) = (76 + i % 2 * 480, PanelTop + 150 + i / 2 * 126);
            var (number, bar) = (ui.Label("", new TextStyle(40, 900) { Lean = .12f }, Tint.Text, 250, Align.Right), ui.Node("bar", 440, 12).Add(new Image { Color = Style.Color(row.Color), Type = ImageType.Filled }));
            Number(x, y, ui.Icon(row.Icon, 44, row.Color, row.Color));
            Number(x + 56, y + 4, ui.Label(Kind.COM, row.Words, Style.Caption, Tint.Soft, 240));
            Number(x + 190, y - 6, number);
            Number(x, y + 56, ui.Node("back", 440, 12).Add(new Image { Color = Style.Color(Tint.Paper3) }));
            Number(x, y + 56, bar);
            return new Value(number, bar, row.Most);
        }).ToArray();

        back.onClick += () =>
        {
            if (screen.piledSceneIndex >= 0) screen.SceneCloseAction(); else screen.Root.ChangeScene("CharacterTop");
        };
        return ui.Screen(animation => screen = new CharacterDetailed
        {
            sceneType = SceneType.Info, animationContller = animation, figure = figure, titleText = title, nameText = name, starText = stars, levelText = level, styleText = style, powerText = power, attribute = attribute, ticks = ticks, values = values, panel = panel, arts = arts, abilities = abilities,
        }, ui.Backdrop(Surfaces.Paint("day", 1080, 1920, default, 0, (p, _) => p.Day())), page);
    }

    public override void BeforeLoad(Action loadEvent)
    {
        Initialize();
        base.BeforeLoad(loadEvent);
    }

    /// <summary>What the numbers mean, and then it is time for a name.</summary>
    protected override IEnumerator TutorialProc()
    {
        yield return TutorialFunction.PlayNaviAndMask(7901, UIMenuMask.Navi.PositionType.Center, () => panel.Owner.Rect);
        yield return TutorialFunction.OpenTutorialDialog(TutorialFunction.eTutorialCategory.CharaStatus);
        yield return new FirstTutorial(Root).Finish(UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE.CHARACTER_DETAIL);
    }

    private void Initialize()
    {
        // Names stand on the left.
        figure.Look(new(-.44f, 1.25f, 4.4f), new(-.14f, 1.12f, 0), 27);
        figure.Show(characterId, "HomeIdle", 8);
        var (root, row) = (UserDataRoot.Instance, DataBaseRoot.Original.character_property_master.GetData(characterId));
        attribute.Sprite = Surfaces.AttributeSign(Emblem.Attribute(row?.character_attribute_id ?? 0).Name!, 80);
        ticks.Sprite = UiKit.RarityTicks(Math.Clamp((int)(row?.character_rarity ?? 0), 0, 2));
        titleText.Content = Words.Of(World, Kind.CHARACTER_STATNAME, characterId).ToUpperInvariant();
        nameText.Content = Words.Of(World, Kind.CHARACTER_NAME, row?.character_standard_name_id ?? -1);
        if (root.UserData.unit.unitInfo.FirstOrDefault(unit => unit.id == characterId) is not { } unit) return;
        starText.Content = FighterCard.Stars(root.characterParameter.GetRank(characterId));
        levelText.Content = Words.Of(World, Texts.Com.Lv, unit.level);
        var stats = new CharacterMasterProxy(characterId, unit, root.characterParameter.GetRank(characterId), root.characterParameter.GetPlentyRank(characterId));
        (styleText.Content, powerText.Content) = (CharacterParameterGenerator.GetBattleStyle(stats.character_battlestyle), Numbers.Grouped(stats.combat_power));
        arts.ShowArts(stats);
        abilities.ShowAbilities(stats);
        int[] numbers = [stats.health, stats.strike_atk, stats.strike_def, stats.shot_atk, stats.shot_def, stats.cri];
        foreach (var (value, number) in values.Zip(numbers)) value.Show(number);
    }
}
