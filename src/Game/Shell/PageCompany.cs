namespace Vortan.Game.Shell;

/// <summary>Where a page has little to show, somebody of the player's party stands below it, so that nobody looks at an empty floor.</summary>
public sealed class PageCompany : Component
{
    /// <summary>Units for a metre, and how much of somebody is worth a look.</summary>
    private const float Metre = 560,
        Least = 380,
        Most = 900,
        Distance = 5,
        AboveHair = .07f;

    /// <summary>His foot vanishes behind what lies below.</summary>
    private const float Behind = 90;

    private FigureView? figure;
    private (float Top, float Bottom) room;
    private bool hasOpened;
    private int guest;

    private MenuPage Page => Owner.GetInParents<MenuPage>()!;

    /// <summary>Whom the page is about. Otherwise another page has another friend, and the same one always the same.</summary>
    private int Guest
    {
        get
        {
            int[] party = [.. UserDataRoot.Instance.UserData.party.Fighters];
            return Page.Subject is > 0 and var subject ? subject
                : party.Length == 0 ? -1
                : party[Page.GetType().Name.Length % Math.Min(party.Length, FigureView.Most)];
        }
    }

    public required SceneObject[] Parts { get; init; }

    /// <summary>Where the page's parts end, from its top.</summary>
    public required float Bottom { get; init; }

    /// <summary>The page knows what it shows.</summary>
    public void Open() => hasOpened = true;

    protected override void OnUpdate()
    {
        if (!hasOpened || !UserDataRoot.IsExist)
            return;
        // Nobody comes into a picture that is put away.
        if (figure is { Owner.ActiveInHierarchy: true } && guest != Guest)
            Run(Come(figure));
        var free = Stack.Free(Parts, Bottom);
        if (free == room)
            return;
        room = free;
        var height = Math.Min(Most, room.Bottom - room.Top);
        if (figure != null)
            figure.Owner.Active = height >= Least;
        if (height < Least)
            return;
        figure ??= Invite();
        figure.Owner.Rect.Height = height + Behind;
        UiKit.TopLeft(figure, 0, room.Bottom - height);
        Aim();
    }

    private FigureView Invite()
    {
        var view = new UiKit(World).Figure(1080, Most, fadesBelow: Behind);
        view.Owner.SetParent(Owner, keepWorld: false);
        view.Owner.SiblingIndex = 0;
        Run(Come(view));
        return view;
    }

    private IEnumerator Come(FigureView view)
    {
        guest = Guest;
        if (guest < 0)
            yield break;
        yield return view.Show(guest, "HomeIdle", -6);
        Aim();
    }

    /// <summary>From his hair down to as much of him as there is room for.</summary>
    private void Aim()
    {
        if (figure is not { Animator: not null, Owner.ActiveInHierarchy: true } view)
            return;
        var seen = view.Owner.Rect.Height / Metre;
        var middle = view.Top + AboveHair - seen / 2;
        view.Frame(
            new(0, middle + .04f, Distance),
            new(0, middle, 0),
            2 * MathF.Atan(seen / 2 / Distance) * 180 / MathF.PI,
            isWhole: false,
            "HomeIdle"
        );
    }
}
