using Vortan.Api;
using Vortan.Game.Items;
using Vortan.Net;

namespace Vortan.Game.Avatar;

/// <summary>The hero's own look: what he wears, which form he takes, and whose great art he has borrowed.</summary>
public sealed class AvatorCustomizeTop(PageFrame frame) : MenuPage(frame)
{
    private enum Shelf { Costume, Accessory, Form, Arts }

    private const int OwnArts = -1, PlainForm = 0;

    public required FigureView figure { get; init; }
    public required TabButtonGroup tabs { get; init; }
    public required ThingList<int> choices { get; init; }

    private Shelf Shown => (Shelf)tabs.currentIndex;
    private static UserData User => UserDataRoot.Instance.UserData;
    private static UserData.UserUnit.AvatarInfo Look => User.unit.avatarInfo;

    [Screen("AvatorCustomizeTop")]
    private static SceneObject View(UiKit ui)
    {
        AvatorCustomizeTop page = null!;
        var figure = ui.Figure(1024, 640);
        var tabs = ui.TabGroup(1024, 84, Texts.Com.Outfits, Texts.Com.Accessories, Texts.Com.Forms, Texts.Com.LentArts);
        var list = ui.Rows<int>((id, row) => page.Fill(id, row), id => page.Run(page.Take(id)), height: 140);
        tabs.SetOnTabChangeEvent(_ => page.Show());
        return ui.Page(Texts.GameModeName.WrensOutfits, frame => page = new AvatorCustomizeTop(frame) { figure = figure, tabs = tabs, choices = list }, figure, tabs, list);
    }

    protected override IEnumerator Load()
    {
        yield return ClientRequest.Instance.GetAvatar();
        figure.Look(new(0, 1.15f, 4.2f), new(0, 1.05f, 0), 26);
        figure.Show(CharacterID.Ondri_01_9000, "HomeIdle");
    }

    protected override void Show() => choices.Show(Shown switch
    {
        Shelf.Costume => Owned(ItemCategory.Type.AVATAR_COSTUME),
        Shelf.Accessory => Owned(ItemCategory.Type.AVATAR_ACCESSORY).Prepend(0),
        Shelf.Form => Look.GetFormIds().Prepend(PlainForm).Distinct(),
        // Only a friend lends what is his.
        _ => User.unit.unitInfo.Where(static unit => unit.id != CharacterID.Ondri_01_9000 && unit.friendshipLevel > 0).Select(static unit => unit.id).Prepend(OwnArts),
    }, Texts.Com.NothingToWear);

    private static IEnumerable<int> Owned(ItemCategory.Type category) =>
        User.Item.otherItem.FirstOrDefault(group => group.type == category)?.paramList.Where(static item => item.num > 0).Select(static item => item.id) ?? [];

    private int Worn => Shown switch
    {
        Shelf.Costume => Look.costumeId,
        Shelf.Accessory => Math.Max(0, Look.accessoryId),
        Shelf.Form => Look.FormId,
        _ => Look.InheritCharacterId == CharacterID.Ondri_01_9000 ? OwnArts : Look.InheritCharacterId,
    };

    private void Fill(int id, RowCell row)
    {
        var look = id == Worn ? Surfaces.Cell.Selected : Surfaces.Cell.Normal;
        var items = UserDataRoot.Instance.ItemParameter;
        switch (Shown)
        {
            case Shelf.Costume or Shelf.Accessory when id > 0:
                var category = Shown == Shelf.Costume ? ItemCategory.Type.AVATAR_COSTUME : ItemCategory.Type.AVATAR_ACCESSORY;
                row.Show(items.GetItemName(category, id), items.GetItemInfo(category, id), look).Picture(icon => icon.ShowItem(new ItemParamData(category, id, 0)));
                break;
            case Shelf.Form when id > 0:
                row.Show(items.GetItemName(ItemCategory.Type.FORM_CHANGE, id), items.GetItemInfo(ItemCategory.Type.FORM_CHANGE, id), look);
                break;
            case Shelf.Arts when id > 0:
                row.Show(Words.Of(World, Kind.CHARACTER_NAME, id), "", look).Picture(icon => icon.ShowFace(id));
                break;
            default:
                row.Show(Words.Of(World, Shown == Shelf.Arts ? Texts.Com.OwnArts : Texts.Com.Plain), "", look);
                break;
        }
        if (id == Worn) row.Tag(Words.Of(World, Texts.Com.Worn));
    }

    /// <summary>Keeps the choice only when the servers have taken it.</summary>
    private IEnumerator Take(int id)
    {
        if (id == Worn) yield break;
        var (costume, accessory, form, arts) = (Look.costumeId, Look.accessoryId, Look.FormId, Look.InheritCharacterId);
        switch (Shown)
        {
            case Shelf.Costume: costume = id; break;
            case Shelf.Accessory: accessory = id; break;
            case Shelf.Form: form = id; break;
            default: arts = id; break;
        }
        var isTaken = false;
        yield return ClientRequest.Instance.UpdateAvatar(new UpdateAvatarRequest(0, new AvatarStatus
        {
            CostumeId = (short)costume, Accessory2Id = (short)accessory, SynchroCharacterId = (short)form,
            ArtsCharacterId = (short)(arts == CharacterID.Ondri_01_9000 ? OwnArts : arts),
        }), _ => isTaken = true);
        if (!isTaken) yield break;
        Look.UpdateStyle(costume, accessory);
        Look.UpdateFormId(form);
        Look.UpdateInheritCharacterId(arts);
        UserDataRoot.Instance.characterParameter.RemoveCashParams(CharacterID.Ondri_01_9000);
        figure.Strike("SpecialArts", .6f);
        choices.Refresh();
    }
}
