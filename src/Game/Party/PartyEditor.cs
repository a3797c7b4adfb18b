using Vortan.Data.Characters;
using Vortan.Game.Fighters;
using Vortan.Game.Home;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Party;

/// <summary>
/// What pages that edit a party have in common: fighters on one tab, equipment on the other, and what taps on them do.
/// <code>
/// var editor = ui.PartyEditor(Texts.Dop.NeedsOne, () => page.Show(), isChange => page.ShowParty(isChange), new() { Labels = … });
/// editor.Open(draft, partyName);
/// </code>
/// A page places <see cref="Tabs"/>, <see cref="Fighters"/> and both parts of the <see cref="Wardrobe"/> itself.
/// </summary>
public sealed class PartyEditor
{
    private const int FightersTab = 0,
        EquipmentTab = 1;

    public required TabButtonGroup Tabs { get; init; }
    public required CharacterSelectList Fighters { get; init; }
    public required Wardrobe Wardrobe { get; init; }

    /// <summary>Why the last member stays.</summary>
    public required TextId NeedsOne { get; init; }

    /// <summary>Shows the party again; true when its members or their equipment have changed.</summary>
    public required Action<bool> Touched { get; init; }

    public PartyDraft Draft { get; private set; } = new([]);

    public bool IsDressing => Tabs.currentIndex == EquipmentTab;

    /// <summary>For the page's heading.</summary>
    public string Held => Wardrobe.List.Held;

    /// <summary>The place to mark in the party: the member whose equipment is shown, or the chosen place.</summary>
    public int Marked => IsDressing ? Wardrobe.Draft?.Member ?? PartyDraft.NoPlace : Draft.Chosen;

    private static SceneRoot Root => SceneRoot.Instance;

    public void Open(PartyDraft draft, string partyName)
    {
        Draft = draft;
        Tabs.Setup(FightersTab);
        var worn = new EquipDraft(draft, PartyFighters.Facts);
        worn.Show(draft.First);
        Wardrobe.Open(worn, partyName);
    }

    /// <summary>Shows the parts of the chosen tab. Their page then arranges them and calls <see cref="Refresh"/>.</summary>
    public void ShowTab()
    {
        Tabs.SetLockTab(Player.Tutorial.isGameModeUnlockClear(Unlock.EQUIP_CHANGE) ? [] : [EquipmentTab]);
        Fighters.Owner.Active = !IsDressing;
        Wardrobe.Row.Owner.Active = Wardrobe.List.Owner.Active = IsDressing;
    }

    public void Refresh()
    {
        if (IsDressing)
            Wardrobe.List.Refresh();
        else
            Fighters.Refresh();
    }

    /// <summary>Shows what a member wears.</summary>
    public void Dress(int place)
    {
        if (!IsDressing)
            Tabs.Choose(EquipmentTab);
        if (!IsDressing)
            return;
        Wardrobe.Show(place);
        Touched(false);
    }

    /// <summary>Members are chosen among the fighters.</summary>
    public void TapPlace(int place)
    {
        if (IsDressing)
            Tabs.Choose(FightersTab);
        Touch(() => PartySounds.TapPlace(Root.World, Draft, place));
    }

    public void Touch(Func<PartyChange> touch)
    {
        var change = touch();
        if (change == PartyChange.Refused)
            Root.Run(Root.Notice(NeedsOne));
        // The equipment tab shows the member who was chosen last. In Tandem, only the first one wears any.
        if (Wardrobe.Draft is { } worn)
            if (!Draft.NeedsFirst && Draft.Chosen != PartyDraft.NoPlace && !Draft.Members[Draft.Chosen].IsEmpty)
                worn.Show(Draft.Chosen);
            else if (worn.Shown is not { IsEmpty: false })
                worn.Show(Draft.First);
        Touched(change == PartyChange.Changed);
        Fighters.Things.Refresh();
    }

    /// <summary>Another team stands in the party until it is saved. The page returns to the fighters, the party first.</summary>
    public void Replace(IReadOnlyList<PartyMember> members)
    {
        Draft.Replace(members);
        Wardrobe.Draft?.Show(Draft.First);
        if (IsDressing)
            Tabs.Choose(FightersTab);
        else
            Fighters.Refresh();
        Touched(true);
    }

    /// <summary>Another order or filter gives up the chosen place.</summary>
    internal void Unchoose()
    {
        Draft.Unchoose();
        Touched(false);
    }

    internal void Mark(CharacterSelectList.UnitInfo unit, FrameIcon icon) =>
        icon.look =
            unit.Id == Draft.Waiting || Draft.Chosen != PartyDraft.NoPlace && unit.Id == Draft.Members[Draft.Chosen].Fighter
                ? Surfaces.Cell.Selected
                : Surfaces.Cell.Normal;

    /// <summary>Opens a member's page. An empty place has none, and while the guide teaches it would lead away.</summary>
    public void Look(int place)
    {
        if (Root.activeScene is not { isTaught: true } && !Draft.Members[place].IsEmpty)
            Fighters.OpenPage(Draft.Members[place].Fighter);
    }

    /// <summary>Equipment opens with the story.</summary>
    internal void ChangeTab(int tab, Action show)
    {
        if (tab == EquipmentTab && Tabs.isLock)
        {
            Root.Run(Root.OpenUnlockDialog(Unlock.EQUIP_CHANGE));
            return;
        }
        Draft.Unchoose();
        show();
    }
}

public static class PartyEditors
{
    /// <param name="show">Shows the page again for the other tab.</param>
    /// <param name="use">The page's own labels and groups of fighters.</param>
    public static PartyEditor PartyEditor(this UiKit ui, TextId needsOne, Action show, Action<bool> touched, CharacterListUse use)
    {
        PartyEditor editor = null!;
        editor = new PartyEditor
        {
            Tabs = ui.TabGroup(1024, 84, Texts.Cha.Members, Texts.Cha.Equipment),
            Fighters = ui.Fighters(
                use with
                {
                    Press = unit => editor.Touch(() => editor.Draft.TapFighter(unit.Id)),
                    Mark = (unit, icon) => editor.Mark(unit, icon),
                    Sorted = () => editor.Unchoose(),
                    Returned = () => touched(false),
                }
            ),
            Wardrobe = ui.Wardrobe(touched, isTournament: use.IsTournament),
            NeedsOne = needsOne,
            Touched = touched,
        };
        editor.Tabs.SetOnTabChangeEvent(tab => editor.ChangeTab(tab, show));
        return editor;
    }
}
