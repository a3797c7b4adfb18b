/*
 * Edits one fighter of a test battle as a value: each change replaces Fighter with an altered
 * copy, and Kept moves only in Setting and Save. Read takes the strength fields and the typed ids
 * into Fighter and then calls Show, which writes the accepted state back to the widgets. A press
 * on an ability toggles it in Without, and the equipment page hands its pieces back through a
 * callback. Call Setting to edit a given fighter; otherwise the page starts with its default one.
 */
using Vortan.Data.Characters;
using Vortan.Game.Fighters;
using Vortan.Game.Items;
using Field = Vortan.Engine.UI.InputField;

namespace Vortan.Game.Debug;

/// <summary>Sets up one fighter of a test battle: strength, abilities and equipment.</summary>
public sealed class DebugCharacterSettingViewer(PageFrame frame) : OverPage(frame)
{
    public required FrameIcon face { get; init; }
    public required TestFields fields { get; init; }

    /// <summary>Ability ids that replace those in the list.</summary>
    public required Field typed { get; init; }
    public required ThingList<FormAbility> abilities { get; init; }
    public required Text pieces { get; init; }

    /// <summary>
    /// Form and Id together say which ability is meant, as the same id can occur in several forms.
    /// Type is only text for the row and plays no part in comparisons.
    /// </summary>
    public readonly record struct FormAbility(int Form, int Id, string Type);

    /// <summary>
    /// The working state, with changes that may not be saved yet.
    /// </summary>
    public TestFighter Fighter { get; private set; } = new(CharacterID.Ondri_01_9000);

    /// <summary>As it was when last saved. Other changes are lost.</summary>
    public TestFighter Kept { get; private set; } = new(CharacterID.Ondri_01_9000);

    [Screen("DebugCharacterSettingViewer")]
    private static SceneObject View(UiKit ui)
    {
        // Still null while the widgets are built. The handlers capture the variable and not its
        // value, so they work once the factory passed to ui.Page has assigned it; none may run
        // earlier.
        DebugCharacterSettingViewer page = null!;
        var fields = new TestFields(ui, () => page.Read());
        var face = ui.FrameIcon(170);
        face.button!.onClick += () =>
            page.Root.Open<CharacterGetProduction>(scene =>
                scene.Setting(page.Fighter.Id, UserDataRoot.Instance.characterParameter.GetPlentyRank(page.Fighter.Id) > 0)
            );
        face.button.AddOnLongPressEvent(() => page.Root.OpenFighter(page.Fighter.Proxy));
        var typed = ui.Field("Other ability ids, with spaces", 830);
        var abilities = ui.Rows<FormAbility>((ability, row) => page.Fill(ability, row), ability => page.Switch(ability), height: 230);
        var dress = ui.Button("", out var pieces, ButtonLook.Light, 650, 104);
        dress.onClick += () => page.Dress();
        var save = ui.Button("Save", width: 350, height: 104, icon: "check");
        save.onClick += () => page.Save();
        return ui.Page(
            PageKind.Over,
            "Test fighter",
            frame =>
                page = new DebugCharacterSettingViewer(frame)
                {
                    face = face,
                    fields = fields,
                    typed = typed,
                    abilities = abilities,
                    pieces = pieces,
                },
            fields.Row,
            ui.Row(24, face, typed),
            abilities,
            ui.Row(24, dress, save)
        );
    }

    /// <summary>
    /// Both start out equal, so leaving without a save gives back the fighter that came in.
    /// </summary>
    public void Setting(TestFighter fighter) => (Fighter, Kept) = (fighter, fighter);

    private void Save()
    {
        // Takes in what the fields hold now, before Kept is set. It must also come before Count,
        // because Read ends in Show, which empties Count and would wipe "Saved".
        Read();
        Kept = Fighter;
        Count = "Saved";
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Applies the ids when the field is left. Show then rewrites the text from Typed, so
        // refused words vanish from the field.
        typed.Left += _ => Read();
    }

    protected override void Show()
    {
        if (!DataBaseRoot.IsExist)
            return;
        (Title, Count) = (Words.Of(World, Kind.CHARACTER_NAME, Fighter.Id), "");
        face.ShowOwn(Fighter.Id, Fighter.Level, Fighter.Stars).Awakened(Fighter.Awakening);
        fields.Show(Fighter);
        typed.Text = string.Join(' ', Fighter.Typed);
        pieces.Content = $"Equipment: {Fighter.Pieces.Count}";
        // Lists the open abilities of each form, then its arts. A pair of form and id appears
        // once, with the type found first: id 7 in forms 1 and 2 gives two rows, but twice in form
        // 1 gives one.
        abilities.Show(
            Fighter
                .Forms.SelectMany(static form =>
                    FighterAbilities
                        .Of(form)
                        .Where(static ability => ability.IsOpen)
                        .Select(ability => new FormAbility(form.form_id, ability.Id, $"{ability.Type}"))
                        .Concat(ArtsOf(form))
                )
                .DistinctBy(static ability => (ability.Form, ability.Id))
        );
    }

    /// <summary>
    /// Goes from each arts spec id to its ability id through the master table. A spec without a
    /// row, or with a negative ability id, counts as -1 and is left out.
    /// </summary>
    private static IEnumerable<FormAbility> ArtsOf(CharacterMasterProxy form) =>
        from arts in new (int Id, string Type)[]
        {
            (form.strike_arts_spec_id, "Arts_Strike"),
            (form.shot_arts_spec_id, "Arts_Shot"),
            (form.special_arts_spec_id, "Arts_Special"),
            (form.extra_arts_spec_id, "Arts_Extra"),
            (form.ultimate_arts_spec_id, "Arts_Ultimate"),
        }
        let ability = Master.character_arts_spec_master.GetData(arts.Id)?.arts_ability_id ?? -1
        where ability >= 0
        select new FormAbility(form.form_id, ability, arts.Type);

    private void Read()
    {
        // Builds on the present Fighter and replaces Typed as a whole. Words that aren't numbers,
        // or are too large for an int, become -1 and are dropped with the negative ones: "12 x -3
        // 40" leaves 12 and 40. Zero and repeated ids stay.
        Fighter = fields.Read(Fighter) with
        {
            Typed =
            [
                .. typed
                    .Text.Split(' ', StringSplitOptions.RemoveEmptyEntries)
                    .Select(static word => int.TryParse(word, out var id) ? id : -1)
                    .Where(static id => id >= 0),
            ],
        };
        Show();
    }

    private void Fill(FormAbility ability, RowCell row)
    {
        // The pairs in Without are id first, then form, the reverse of FormAbility. Both are ints,
        // so the compiler wouldn't notice a swap.
        var isOff = Fighter.Without.Contains((ability.Id, ability.Form));
        // An id that the master table lacks still gets a row: its words are looked up with -1, and
        // the note shows the id and form.
        var known = Master.ability_master.GetData(ability.Id);
        row.Show(
                $"{ability.Type}  {Words.Of(World, Kind.ABILITY_NAME, known?.ability_name_id ?? -1)}",
                Words.Of(World, Kind.ABILITY_DETAIL, known?.ability_detail_id ?? -1),
                isOff ? Surfaces.Cell.Locked : Surfaces.Cell.Normal
            )
            .Note($"{ability.Id}, form {ability.Form}");
    }

    private void Switch(FormAbility ability)
    {
        var one = (ability.Id, ability.Form);
        // Removes the pair if it is there and appends it if not. A new list is made because Kept
        // may share the old one; changing that in place would alter the saved fighter too.
        Fighter = Fighter with
        {
            Without = Fighter.Without.Contains(one) ? [.. Fighter.Without.Where(other => other != one)] : [.. Fighter.Without, one],
        };
        // Switching changes how a row looks, not which rows there are. Show would also overwrite
        // the typed text from Fighter.
        abilities.Refresh();
    }

    private void Dress() =>
        Root.Over<DebugEquipmentViewer>(
            page => page.Setting(Fighter.Pieces),
            page =>
            {
                // The equipment page lets its list grow freely, so only the first
                // PartyMember.Slots pieces are taken. They are copied, as EquipList is that page's
                // live list.
                Fighter = Fighter with { Pieces = [.. page.EquipList.Take(PartyMember.Slots)] };
                Show();
            }
        );
}
