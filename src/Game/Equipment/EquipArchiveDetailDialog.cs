/*
 * Shows one kind of equipment on two tabs, its abilities and wearers or the places it comes from.
 * Setting chooses the kind and, if given, the list it was opened from; Load brings the places and
 * the record of known kinds up to date before they are shown. Show fills both tabs at once, and
 * ShowTab only switches which parts are visible. Turn moves through the list and calls Show again,
 * so the open tab stays.
 */
using Vortan.Game.Items;
using EquipKind = Vortan.Rules.Master.item_equipment.Data;

namespace Vortan.Game.Equipment;

/// <summary>A kind of equipment, also one that the player never had: the abilities that it can get, who can wear it, and where it comes from.</summary>
public sealed class EquipArchiveDetailDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Null until Setting; Show and Fill do nothing then.
    /// </summary>
    private EquipKind? kind;
    /// <summary>
    /// Empty means the kind was opened by itself, without tabs or paging. Turn needs at least one
    /// entry.
    /// </summary>
    private IReadOnlyList<EquipKind> among = [];

    public required RowCell thing { get; init; }

    /// <summary>The way to the kinds beside this one.</summary>
    public required SceneObject pager { get; init; }
    public required Text about { get; init; }
    public required FoldList abilities { get; init; }
    public required Text wearer { get; init; }
    public required TabButtonGroup tabs { get; init; }

    /// <summary>Every place, also the ones that are closed.</summary>
    public required ThingList<ItemPlace> places { get; init; }

    [Screen("EquipArchiveDetailDialog")]
    private static SceneObject View(UiKit ui)
    {
        EquipArchiveDetailDialog dialog = null!;
        // The index doesn't matter, as there is one row; Show triggers this with UpdateItem(0).
        var thing = ui.RowCell(BoxDialogs.Inner, 190, (_, row) => dialog.Fill(row));
        var (about, abilities, wearer) = (
            ui.Paragraph("", BoxDialogs.Inner),
            ui.Folds(BoxDialogs.Inner),
            ui.Paragraph("", BoxDialogs.Inner, Style.Caption, Tint.Soft)
        );
        var places = ui.Rows<ItemPlace>(
            static (place, row) => row.Show(place.Name, place.Detail),
            place => place.Go(SceneRoot.Instance),
            height: 112,
            width: BoxDialogs.Inner - 56
        );
        var tabs = ui.TabGroup(BoxDialogs.Inner, 76, Texts.Cha.Ability, Texts.Com.WhereItComesFrom);
        var (back, next) = (ui.IconButton("back", size: 84), ui.IconButton("next", size: 84));
        back.onClick += () => dialog.Turn(-1);
        next.onClick += () => dialog.Turn(1);
        var pager = ui.Row(BoxDialogs.Inner - 168, back, next);
        var close = ui.CancelButton(Texts.Com.Close);
        return ui.Box(
            "",
            frame =>
                dialog = new EquipArchiveDetailDialog(frame)
                {
                    buttons = [close],
                    thing = thing,
                    pager = pager,
                    about = about,
                    abilities = abilities,
                    wearer = wearer,
                    tabs = tabs,
                    places = places,
                },
            pager,
            tabs,
            thing,
            about,
            wearer,
            abilities,
            places,
            close
        );
    }

    /// <param name="among">The list that shows it. Without one, the first slot alone counts as open, and no places are listed.</param>
    public void Setting(EquipKind kind, IReadOnlyList<EquipKind>? among = null)
    {
        (this.kind, this.among) = (kind, among ?? []);
        // Starts on the abilities, which matters most without a list: the tabs are hidden then,
        // and the player couldn't leave the places.
        tabs.Setup(0);
    }

    /// <summary>After the last kind comes the first.</summary>
    private void Turn(int step)
    {
        // Adding the count keeps the sum from going below zero, as % would keep the minus sign. Of
        // 5 kinds, one step back from 0 gives (0 - 1 + 5) % 5 = 4, and one step on from 4 gives 0.
        var place = among.ToList().IndexOf(kind!);
        kind = among[(place + step + among.Count) % among.Count];
        Show();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Hooked up once here and not in Show, which runs again with each turn and would register
        // it repeatedly.
        tabs.SetOnTabChangeEvent(_ => ShowTab());
    }

    protected override IEnumerator Load()
    {
        yield return ItemPlace.Load(Root);
        // The note in Fill depends on this record. It costs a request only when new equipment has
        // arrived.
        yield return EquipArchive.LoadKnown();
    }

    protected override void Show()
    {
        if (kind == null)
            return;
        Title = EquipWords.Name(World, kind.item_id);
        // Paging needs a second kind, the tabs only a list: with exactly one kind the tabs show
        // and the arrows don't.
        pager.Active = among.Count > 1;
        tabs.Owner.Active = among.Count > 0;
        thing.UpdateItem(0);
        about.Content = Things.GetItemInfo(ItemCategory.Type.EQUIPMENT, kind.item_id);
        // Without a list the names of the later slots are toned down as closed, while their
        // abilities are still told.
        abilities.Show(
            EquipConditions
                .SlotsOf(World, kind)
                .Select((slot, i) => i == 0 || among.Count > 0 ? slot : (Style.Colored(slot.Slot, Tint.Soft), slot.Abilities))
        );
        // The trim removes the line break that is left over when there is nothing to say about
        // modes.
        wearer.Content = $"{EquipConditions.Of(World, kind)}\n{EquipConditions.ModesOf(World, kind.item_id)}".TrimEnd();
        // The second text is for an empty list, and it differs for equipment with super_equipment
        // set.
        places.Show(
            ItemPlace.All(World, ItemCategory.Type.EQUIPMENT, kind.item_id),
            kind.super_equipment == 0 ? Texts.Com.NoPlaceNow : Texts.Com.MadeFromPlan
        );
        // Comes last, because fitting the box needs the new contents and the right parts visible.
        ShowTab();
    }

    private void ShowTab()
    {
        var isPlaces = tabs.currentIndex == 1;
        // The two groups are exact opposites. The box is fitted only after both are switched,
        // since its height depends on what is visible.
        thing.Owner.Active = about.Owner.Active = abilities.Owner.Active = wearer.Owner.Active = !isPlaces;
        places.Owner.Active = isPlaces;
        Fit();
    }

    /// <summary>
    /// A known kind may report a count of 0, when the player had it once; only an unknown one gets
    /// the other note.
    /// </summary>
    private void Fill(RowCell row)
    {
        if (kind == null)
            return;
        row.Show(EquipArchive.CategoryName(World, kind), EquipWords.Rarity(World, kind.rarity))
            .Picture(icon => icon.ShowKind(kind))
            .Note(
                EquipArchive.IsKnown(kind)
                    ? Words.Of(World, Texts.Com.YouHaveCount, EquipArchive.HeldOf(kind))
                    : Words.Of(World, Texts.Com.NeverHad)
            );
    }
}
