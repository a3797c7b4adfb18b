/*
 * Lets the player pick what the next login bonus brings, from a row of up to six icons. Make
 * builds the view, Show hands it the offer and takes over the selection kept in the login data,
 * and a touch goes to Choose, which edits the chosen list and repaints through Refresh. Choices
 * stay local until Send is run, which posts the list and then updates the login data. Icons know
 * only their index, so they follow the offer last given to Show.
 */
using Vortan.Api;
using Vortan.Game.Items;
using Vortan.Net;

namespace Vortan.Game.LoginBonus;

/// <summary>What the next post may bring, in a row: a touch chooses. Who chooses nothing gets the first.</summary>
public sealed class TomorrowWish : Component
{
    private const float Width = 1024,
        Height = 262,
        NameWidth = 380;
    private const int Offers = 6,
        IconSize = 132;

    private readonly List<LoginBonusItem> chosen = [];
    private NextLoginBonusItem next = new();
    private bool isChanged;

    public required FrameIcon[] icons { get; init; }
    public required Text chosenText { get; init; }

    /// <summary>What it is good for.</summary>
    public required Text useText { get; init; }

    private static UserData.LoginData Login => UserDataRoot.Instance.UserData.Login;

    public static TomorrowWish Make(UiKit ui)
    {
        // The icon callbacks capture this variable while it is still null, so no icon may be
        // filled before the return below has assigned it.
        TomorrowWish wish = null!;
        var icons = Enumerable
            .Range(0, Offers)
            .Select(_ => ui.FrameIcon(IconSize, (i, icon) => wish.Fill(wish.next.LoginBonusItemList[i], icon)))
            .ToArray();
        var name = ui.Label("", new TextStyle(30, 800), Tint.Lime, NameWidth, Align.Right);
        var use = ui.Label("", Style.Caption, Tint.White, Width - 60, Align.Center);
        name.Overflow = use.Overflow = Overflow.Fit;
        var field = ui.Surface(
            Surfaces.Glass(32),
            Width,
            Height,
            UiKit.TopLeft(ui.Heading(Texts.LoginbonusDetail.ChooseWhatPostBrings, Width - 90 - NameWidth), 30, 18),
            UiKit.TopLeft(name, Width - 30 - NameWidth, 18),
            UiKit.TopLeft(use, 30, 210)
        );
        // Each icon is centred in a sixth of the width inside the margins: (1024 - 60) / 6 is
        // about 160.7, so the first icon starts at 30 + 14.3 = 44.3 and the next one 160.7
        // further.
        const float Step = (Width - 60) / Offers;
        foreach (var (i, icon) in icons.Index())
            UiKit.TopLeft(icon, 30 + i * Step + (Step - IconSize) / 2, 68).SetParent(field.Owner, keepWorld: false);
        return wish = field.Owner.Add(
            new TomorrowWish
            {
                icons = icons,
                chosenText = name,
                useText = use,
            }
        );
    }

    public void Show(NextLoginBonusItem next)
    {
        this.next = next;
        chosen.Clear();
        chosen.AddRange(Login.SelectLoginBonusItem);
        Owner.Active = next is { LoginBonusItemSelectCount: > 0, LoginBonusItemList.Count: > 0 };
        Refresh();
    }

    /// <summary>Tells the post office, if the player wants something else than it would send.</summary>
    public IEnumerator Send()
    {
        if (!isChanged)
            yield break;
        // Cleared before the request goes out, so a second run sends nothing unless Choose has set
        // it again.
        isChanged = false;
        yield return ClientRequest.Instance.SetNextLoginBonusItem(
            new SetNextLoginBonusItemRequest(
                0,
                [.. chosen.Select(static item => new Item(item.CategoryId, item.ItemId, item.ItemCount))],
                TimeFunction.NowUnixTime
            ),
            _ => Login.UpdateSelectItems([.. chosen])
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var icon in icons)
            icon.SetOnButtonPressEvent(i => Choose(next.LoginBonusItemList[i]));
    }

    /// <summary>The latest wishes count.</summary>
    private void Choose(LoginBonusItem item)
    {
        if (DailyLoginBonus.IsLocked(item))
        {
            Run(SceneRoot.Instance.Notice(Words.Of(World, Texts.Hom.NeedsFighterFirst, DailyLoginBonus.NameOf(item))));
            return;
        }
        if (IsChosen(item))
            return;
        chosen.Add(item);
        // The oldest pick gives way: with two allowed and A, B chosen, touching C leaves B, C.
        if (chosen.Count > next.LoginBonusItemSelectCount)
            chosen.RemoveAt(0);
        isChanged = true;
        Refresh();
    }

    /// <summary>
    /// Compares by value, since picks come from the login data as well as from the offer.
    /// </summary>
    private bool IsChosen(LoginBonusItem item) =>
        chosen.Exists(one => (one.CategoryId, one.ItemId, one.ItemCount) == (item.CategoryId, item.ItemId, item.ItemCount));

    private void Refresh()
    {
        // Without a pick the first offer stands in for the texts only; it is not added to the
        // chosen list, so it is neither marked nor sent. OfType drops the null that an empty offer
        // yields, which leaves both texts empty.
        LoginBonusItem[] wanted = [.. chosen.DefaultIfEmpty(next.LoginBonusItemList.FirstOrDefault()).OfType<LoginBonusItem>()];
        chosenText.Content = string.Join(", ", wanted.Select(DailyLoginBonus.NameOf));
        useText.Content = wanted is [.., var last]
            ? Words.Of(
                World,
                Texts.LoginbonusDetail.ChangeAtHome,
                UserDataRoot.Instance.ItemParameter.GetItemInfo((ItemCategory.Type)last.CategoryId, last.ItemId)
            )
            : "";
        foreach (var (i, icon) in icons.Index())
        {
            // Icons past the end of the offer are hidden and not updated, because their fill
            // callback would index beyond the list.
            icon.Owner.Active = i < next.LoginBonusItemList.Count;
            if (icon.Owner.Active)
                icon.UpdateItem(i);
        }
    }

    private void Fill(LoginBonusItem item, FrameIcon icon)
    {
        icon.ShowItem(new ItemParamData((ItemCategory.Type)item.CategoryId, item.ItemId, item.ItemCount));
        icon.look =
            DailyLoginBonus.IsLocked(item) ? Surfaces.Cell.Locked
            : IsChosen(item) ? Surfaces.Cell.Selected
            : Surfaces.Cell.Normal;
    }
}
