/*
 * Keeps a list of parties in Saved.party, stores the party being edited into one of them, or hands
 * a kept one back to the caller. Setting must supply the edited party and the callback before Show
 * draws them. The list asks for cells by index; each cell calls back into the dialog to be filled,
 * saved, loaded or explained, so the cells hold no party data of their own. A row index is also
 * the index into Saved.party.presets, except for one locked row that may follow the last.
 */
using Vortan.Api;
using Vortan.Data.Characters;

namespace Vortan.Game.Party;

/// <summary>Parties that the player keeps on this device, to call them back with one touch.</summary>
public sealed class CharacterPresetListDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Id of the general item whose held amount is added to the default number of lists.
    /// </summary>
    private const int MorePresets = 2;

    /// <summary>
    /// Held as Setting received it, not copied: Show draws it and SavePreset stores it as it is at
    /// that moment.
    /// </summary>
    private IReadOnlyList<PartyMember> edited = [];
    private string editedName = "";
    private Action<PartyDraft, string> onLoaded = static (_, _) => { };

    /// <summary>The party that is being edited, as it would be kept.</summary>
    public required Text editedText { get; init; }
    public required PresetFace[] editedIcons { get; init; }
    public required ThingList<int> list { get; init; }

    /// <summary>How many parties can be kept, with the places that came later.</summary>
    internal static int PresetPossessionCount =>
        Master.common_setting.Number("default_preset_num", 0) + (int)Things.GetItemNum(ItemCategory.Type.GENERAL, MorePresets);

    /// <summary>
    /// Decides whether Show puts one locked row after the kept parties.
    /// </summary>
    private static bool CanGetMore =>
        !Things.isItemCountOver(ItemCategory.Type.GENERAL, MorePresets, Things.GetItemNum(ItemCategory.Type.GENERAL, MorePresets));

    [Screen("CharacterPresetListDialog")]
    private static SceneObject View(UiKit ui)
    {
        // Set by the frame callback below. The lambdas before it capture the variable, not its
        // value, so they may only run once the dialog exists.
        CharacterPresetListDialog dialog = null!;
        var now = ui.Label("", Style.Cell, Tint.Text, BoxDialogs.Inner);
        var faces = CharacterPresetListItem.Faces(ui, () => dialog.Explain(dialog.edited));
        var list = ui.Things<int>(
            () =>
                CharacterPresetListItem.Create(
                    ui,
                    (index, cell) => dialog.Fill(index, cell),
                    index => dialog.Run(dialog.SavePreset(index)),
                    index => dialog.Run(dialog.Load(index)),
                    index => dialog.Explain(Saved.party.presets[index].ToDraft().Members)
                ),
            width: BoxDialogs.Inner
        );
        var close = ui.CloseButton();
        return ui.Box(
            Texts.Cha.Presets,
            frame =>
                dialog = new CharacterPresetListDialog(frame)
                {
                    editedText = now,
                    editedIcons = faces,
                    list = list,
                    buttons = [close],
                },
            ui.Node(
                "now",
                BoxDialogs.Inner,
                58 + CharacterPresetListItem.FacesHeight,
                UiKit.TopLeft(now, 0, 0),
                UiKit.TopLeft(CharacterPresetListItem.Row(ui, faces), 0, 58)
            ),
            list,
            close
        );
    }

    /// <param name="party">What the player is editing, with the name that it has by now.</param>
    /// <param name="onLoaded">Gets the kept party and its name.</param>
    public void Setting(IReadOnlyList<PartyMember> party, string name, Action<PartyDraft, string> onLoaded) =>
        (edited, editedName, this.onLoaded) = (party, name, onLoaded);

    protected override void Show()
    {
        // Must come before the list is shown, because the row count is taken from the presets.
        // With 5 presets and more to be had, the rows are 0 to 5, and row 5 is the locked one.
        AddMissing();
        editedText.Content = $"{Words.Of(World, Texts.Cha.Now)}:{editedName}";
        CharacterPresetListItem.Show(editedIcons, edited);
        // The next place stands there locked.
        list.Show(Enumerable.Range(0, Saved.party.presets.Count + (CanGetMore ? 1 : 0)));
    }

    /// <summary>
    /// Passes copies, so the detail dialog does not share member objects with the edited or the
    /// kept party.
    /// </summary>
    private void Explain(IEnumerable<PartyMember> members) =>
        Root.Open<PartyEquipDetailDialog>(summary =>
            summary.Setting([.. members.Select(static member => member.Copy())], canChange: false)
        );

    private void Fill(int index, CharacterPresetListItem cell)
    {
        // Set for open rows as well, since a cell may have shown the locked row before.
        cell.SetLockedMode(index >= Saved.party.presets.Count);
        // The locked row has no preset behind it, so reading one at this index would be out of
        // range.
        if (index >= Saved.party.presets.Count)
            return;
        cell.Show(NameOf(index), Saved.party.presets[index].ToDraft().Members);
    }

    /// <summary>Lists that were never saved to have no stored name, because the player may change the language.</summary>
    private string NameOf(int index) =>
        Saved.party.presets[index].partyName is var name and not "" ? name : Words.Of(World, Texts.Cha.ListNumber, index + 1);

    /// <summary>An item from the shop adds more lists. Kept parties stay.</summary>
    private void AddMissing()
    {
        var presets = Saved.party.presets.ToList();
        if (presets.Count >= PresetPossessionCount)
            return;
        // Only fills up, never shortens: with 3 kept and room for 5, two unnamed parties of one
        // starting fighter are appended. The empty name makes NameOf number them, as 4 and 5.
        while (presets.Count < PresetPossessionCount)
            presets.Add(Preset("", [new(CharacterID.Ondri_01_9000)]));
        // Written back once, after the whole copy is complete.
        Saved.party.UpdatePresets(presets);
    }

    private IEnumerator SavePreset(int index)
    {
        var question = Root.Warn(Texts.Cha.ConfirmSaveToList);
        yield return question;
        if (!question.IsYes)
            yield break;
        // Replaces the party at this index with the edited one. An empty editedName is stored as
        // it is, and the row then shows its number instead.
        Saved.party.UpdatePreset(Preset(editedName, edited), index);
        Close(() => Root.Run(Root.Notice(Texts.Cha.Saved)));
    }

    private IEnumerator Load(int index)
    {
        // Taken before the question, and the same draft is what Finish hands over. With nobody in
        // it, a notice appears and the dialog stays open.
        var party = Saved.party.presets[index].ToDraft();
        if (party.Count == 0)
            yield return Root.Notice(Texts.Cha.NobodyOfPreset);
        else
        {
            var question = Root.Warn(Texts.Cha.ConfirmLoadList);
            yield return question;
            if (!question.IsYes)
                yield break;
            // Finish is run by Root, as this dialog is closing.
            Close(() => Root.Run(Finish()));
        }

        IEnumerator Finish()
        {
            // The caller gets the party first; the notice and then the sound follow.
            onLoaded(party, NameOf(index));
            yield return Root.Notice(Texts.Cha.Loaded);
            World.Play(SystemCue.sys_preset_call);
        }
    }

    /// <summary>
    /// Turns members into the stored form. Places count from 1, so the member at index 2 is stored
    /// at place 3; empty members must stay in the list, or those after them would move up.
    /// </summary>
    private static UserData.Party.PartyInfo Preset(string name, IReadOnlyList<PartyMember> members) =>
        new(
            new PartyInfo(
                0,
                new String10(name),
                [
                    .. members.Select(
                        static (member, place) =>
                            new PartyCharacterEquipmentInfo((short)member.Fighter, (byte)(place + 1), [.. member.Pieces])
                    ),
                ]
            )
        );
}

/// <summary>A member's face, and below it what the member wears.</summary>
public sealed record PresetFace(FrameIcon Icon, PieceMarks Pieces);

/// <summary>One kept party with its faces, and what can be done with it.</summary>
public sealed class CharacterPresetListItem : IconSelectableBase
{
    private const int FaceSize = 88,
        FaceGap = 8,
        PieceGap = 4;
    /// <summary>
    /// Face, gap and a strip of pieces, whose height is the face's width divided by the slots in
    /// whole numbers. The dialog and the cells both build their heights on it.
    /// </summary>
    internal const int FacesHeight = FaceSize + PieceGap + FaceSize / PartyMember.Slots;

    public required Text partyNameText { get; init; }
    public required PresetFace[] characterIcons { get; init; }
    public required ButtonExpansion saveButton { get; init; }

    /// <summary>Stands in the row while its place is still to be had.</summary>
    public required SceneObject lockRoot { get; init; }
    public required SceneObject content { get; init; }
    public required Action<int, CharacterPresetListItem> Filling { get; init; }

    /// <summary>
    /// Runs when the list gives this cell an index; the dialog then supplies the content through
    /// Filling.
    /// </summary>
    public override void UpdateItem(int count)
    {
        base.UpdateItem(count);
        Filling(count, this);
    }

    /// <summary>
    /// The two nodes lie on the same spot, so exactly one of them is active at a time.
    /// </summary>
    public void SetLockedMode(bool isLocked)
    {
        (content.Active, lockRoot.Active) = (!isLocked, isLocked);
        look = isLocked ? Surfaces.Cell.Locked : Surfaces.Cell.Normal;
    }

    public void Show(string name, IReadOnlyList<PartyMember> members)
    {
        partyNameText.Content = name;
        Show(characterIcons, members);
    }

    /// <summary>Six small places for a party.</summary>
    internal static PresetFace[] Faces(UiKit ui, Action press)
    {
        PresetFace[] faces =
        [
            .. Enumerable.Range(0, PartyDraft.Places).Select(_ => new PresetFace(ui.FrameIcon(FaceSize), PieceMarks.Make(ui, FaceSize))),
        ];
        // Every face of a row shares one action: a touch on any of them means the whole party.
        foreach (var face in faces)
            face.Icon.button!.onClick += press;
        return faces;
    }

    internal static SceneObject Row(UiKit ui, IEnumerable<PresetFace> faces) =>
        ui.Row(FaceGap, [.. faces.Select(face => (Element)ui.Column(PieceGap, face.Icon, face.Pieces))]);

    internal static void Show(PresetFace[] faces, IEnumerable<PartyMember> members)
    {
        // Pairs by place and stops at the shorter side, so members should cover all places; a face
        // without a partner keeps what it showed.
        foreach (var (member, face) in members.Zip(faces))
        {
            if (member.IsEmpty)
                face.Icon.ShowEmpty();
            else
                face.Icon.ShowFace(member.Fighter);
            face.Pieces.Show(member, BattleMode.None);
        }
    }

    public static CharacterPresetListItem Create(
        UiKit ui,
        Action<int, CharacterPresetListItem> fill,
        Action<int> save,
        Action<int> load,
        Action<int> look
    )
    {
        // The faces start at 84, below the name, and 14 is left under them.
        const float Width = BoxDialogs.Inner - 28,
            Height = 84 + FacesHeight + 14;
        CharacterPresetListItem cell = null!;
        var name = ui.Label("", Style.Cell, Tint.Text, 400);
        name.Overflow = Overflow.Fit;
        // The index is read from the cell on each touch, not fixed here, because the list can give
        // the cell another row.
        var icons = Faces(ui, () => look(cell.m_count));
        var (keep, call) = (ui.Button(Texts.Cha.Save, ButtonLook.Night, 190, 72), ui.Button(Texts.Cha.CallPreset, width: 190, height: 72));
        keep.onClick += () => save(cell.m_count);
        call.onClick += () => load(cell.m_count);
        // The buttons are 190 wide, so Width - 214 leaves 24 at the right; the lower one is 72
        // high, so Height - 90 leaves 18 below, as above the upper one.
        var content = ui.Node(
            "preset",
            Width,
            Height,
            UiKit.TopLeft(name, 28, 20),
            UiKit.TopLeft(Row(ui, icons), 24, 84),
            UiKit.TopLeft(keep, Width - 214, 18),
            UiKit.TopLeft(call, Width - 214, Height - 90)
        );
        var locked = ui.Node(
            "locked",
            Width,
            Height,
            UiKit.At(ui.Icon("lock", 64, Tint.Mist), 0, .5f, 70),
            UiKit.At(ui.Label(Texts.Cha.MorePresets, Style.Cell, Tint.White, 640), 0, .5f, 440)
        );
        // The assignment also gives the lambdas above their cell.
        return cell = ui.Cell(
            new CharacterPresetListItem
            {
                partyNameText = name,
                characterIcons = icons,
                saveButton = keep,
                content = content,
                lockRoot = locked,
                Filling = fill,
            },
            Width,
            Height,
            UiKit.TopLeft(content, 0, 0),
            UiKit.TopLeft(locked, 0, 0)
        );
    }
}
