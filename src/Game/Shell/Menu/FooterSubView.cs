using Vortan.Assets.Holders;
using Vortan.Game.Friends;
using Vortan.Game.Home;
using Vortan.Game.Menus;
using Vortan.Game.Tandem;

namespace Vortan.Game.Shell;

/// <summary>Every place of the game at a glance: what is new there, and which places are still locked.</summary>
public sealed partial class FooterSubView : DialogBase
{
    /// <summary>A tile that leads somewhere, with its marks.</summary>
    public sealed record Place(
        string SceneTag,
        ButtonExpansion Button,
        Image Icon,
        Text Words,
        Image LockSign,
        Badge Badge,
        Image BonusSign,
        SceneObject NewTag,
        SceneObject ReadyTag
    )
    {
        /// <summary>Lies over the present screen, and this menu comes back afterwards.</summary>
        public bool IsPiled { get; init; }

        /// <summary>What waits for the player there.</summary>
        public Func<int>? Count { get; init; }

        /// <summary>Bonuses of this kind count there.</summary>
        public BuffFunction.GameMode? Bonus { get; init; }

        /// <summary>Its lessons still go on, and bonuses don't count in them.</summary>
        public Func<bool>? IsTaught { get; init; }

        /// <summary>There is something that the player has not looked at yet.</summary>
        public Func<bool>? IsNew { get; init; }

        /// <summary>The place exists only at times.</summary>
        public Func<bool>? IsThere { get; init; }

        /// <summary>Something could begin there now.</summary>
        public Func<bool>? IsReady { get; init; }

        public string Screen => SceneRoot.GetScreen(SceneTag);
    }

    public required Place[] places { get; init; }

    /// <summary>On the way to the campaign for new players.</summary>
    public required ArtView campaignBanner { get; init; }
    public required ButtonExpansion inviteButton { get; init; }
    public required Text invitationText { get; init; }
    public required Text quibText { get; init; }

    public override void BeforeLoad(Action loadEvent)
    {
        ShowMarks();
        base.BeforeLoad(loadEvent);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var place in places)
            place.Button.onClick += () =>
            {
                if (isSceneEnable)
                    Run(Choose(place));
            };
        inviteButton.onClick += () => Root.Open<FriendBattleInvitation>();
    }

    /// <summary>The menu stands until the next place is ready, and comes back when a page over it closes or the way there is refused.</summary>
    private IEnumerator Choose(Place place)
    {
        yield return place switch
        {
            { SceneTag: "InformationList" } => Root.OpenInfomationList(),
            { IsPiled: true } => Root.OpenScene(place.SceneTag),
            _ => Root.EventActionProc(SceneRoot.ActionType.ChangeScene, place.SceneTag),
        };
        // The page over the menu may have changed what waits.
        ShowMarks();
    }

    /// <summary>What waits at each place, and which ones are still locked.</summary>
    private void ShowMarks()
    {
        General.UIFooter.CheckMenuBadge();
        var invitations = General.UIFooter.invitations;
        (inviteButton.Owner.Active, invitationText.Content) = (invitations.Exist, Ui.Words.Of(World, invitations.Sentence));
        quibText.Content = Numbers.Grouped(Player.Item.quib);
        if (InviteFunction.GetActiveInviteEventData() is { } campaign)
            campaignBanner.Show(InviteHolder.GetMenuBanner(campaign.creative_image_id));
        foreach (var place in places)
        {
            var isLocked = Root.IsShut(place.SceneTag);
            var isOpen = !isLocked && Root.Screens.Contains(place.Screen);
            place.LockSign.Enabled = isLocked;
            place.Icon.Color = Style.Color(isOpen ? Tint.White : 0x8A7AB4);
            place.Words.Color = Style.Color(isOpen ? Tint.White : Tint.Mist);
            // Locked places have no marks.
            place.Badge.SetNumber(isOpen ? place.Count?.Invoke() ?? 0 : 0);
            place.BonusSign.Enabled =
                isOpen && place.Bonus is { } bonus && BuffFunction.GetBuffIds(bonus).Count > 0 && place.IsTaught?.Invoke() != true;
            place.NewTag.Active = isOpen && place.IsNew?.Invoke() == true;
            place.ReadyTag.Active = isOpen && place.IsReady?.Invoke() == true;
            place.Button.Owner.Active = place.IsThere?.Invoke() != false;
        }
    }
}
