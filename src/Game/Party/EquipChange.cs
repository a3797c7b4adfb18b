using Vortan.Data.Characters;

namespace Vortan.Game.Party;

/// <summary>What all parties wear, to change it where a touch says.</summary>
public sealed class EquipChange(PageFrame frame) : MenuPage(frame)
{
    private int? wanted;

    public required ThingList<int> list { get; init; }

    /// <param name="index">The party at which the list stands.</param>
    public void Setting(int index) => wanted = index;

    [Screen("EquipChange")]
    private static SceneObject View(UiKit ui)
    {
        EquipChange screen = null!;
        var list = ui.Things<int>(() => PartyCell.Create(ui, (index, fighter) => screen.Change(index, fighter)), gap: 30);
        return ui.Page(Texts.Cha.ChangeEquipment, frame => screen = new EquipChange(frame) { list = list }, list);
    }

    protected override void Show()
    {
        list.Show(Enumerable.Range(0, UserDataRoot.Instance.UserData.party.partyInfo.Count));
        if (wanted is { } index)
            list.ScrollTo(index);
        wanted = null;
    }

    /// <summary>Where nobody stands yet, somebody has to come first.</summary>
    private void Change(int index, int fighter)
    {
        if (UserDataRoot.Instance.UserData.party.partyInfo[index].ToDraft().Count > 0)
            Root.Open<EquipChangeSelect>(edit => edit.Setting(index, fighter));
        else
            Run(Root.FillParty(index));
    }

    /// <summary>One party as a cell of the list.</summary>
    private sealed class PartyCell : IconSelectableBase
    {
        public required Text partyName { get; init; }
        public required PartyBase party { get; init; }

        public override void UpdateItem(int count)
        {
            base.UpdateItem(count);
            var shown = UserDataRoot.Instance.UserData.party.partyInfo[count];
            partyName.Content = shown.NameIn(World);
            party.Show(shown);
        }

        public static PartyCell Create(UiKit ui, Action<int, int> press)
        {
            const float Width = 1024;
            PartyCell cell = null!;
            var name = ui.Label("", Style.Cell, Tint.White, 600);
            var party = ui.PartyRow(place => press(cell.m_count, cell.party.icons[place].characterId));
            var root = ui.Node("party cell", Width, 60 + party.Owner.Rect.Height, UiKit.TopLeft(name, 0, 0), UiKit.TopLeft(party, 0, 60));
            return cell = root.Add(new PartyCell { partyName = name, party = party });
        }
    }
}
