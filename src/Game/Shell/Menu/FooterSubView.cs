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

    private Place? chosen;

    /// <summary>Opens the menu and goes where the player wants. Let the present screen run it, so that it ends with that screen.</summary>
    public static IEnumerator Open(SceneRoot root)
    {
        for (var isLeft = false; !isLeft; )
        {
            Place? chosen = null;
            yield return root.Ask<FooterSubView>(onClose: view => chosen = view.chosen);
            if (chosen == null)
                yield break;
            var next = chosen.IsPiled ? "" : chosen.SceneTag;
            if (chosen.SceneTag == "InformationList")
                yield return root.OpenInfomationList(onFinish: isJump => isLeft = isJump);
            else if (chosen.IsPiled)
                yield return root.OpenScene(
                    chosen.SceneTag,
                    unloadReady: () => next = (root.piledScene as OtherMenuScene)?.changeSceneTag ?? ""
                );
            if (next == "")
                continue;
            yield return root.EventActionProc(SceneRoot.ActionType.ChangeScene, next, () => isLeft = true);
        }
    }

    public override void BeforeLoad(Action loadEvent)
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
            place.BonusSign.Enabled = isOpen && place.Bonus is { } bonus && BuffFunction.GetBuffIds(bonus).Count > 0;
            place.NewTag.Active = isOpen && place.IsNew?.Invoke() == true;
            place.ReadyTag.Active = isOpen && place.IsReady?.Invoke() == true;
            place.Button.Owner.Active = place.IsThere?.Invoke() != false;
        }
        base.BeforeLoad(loadEvent);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var place in places)
            place.Button.onClick += () => Choose(place);
        inviteButton.onClick += () => Root.Open<FriendBattleInvitation>();
    }

    private void Choose(Place place)
    {
        if (!isSceneEnable)
            return;
        // A locked place says what opens it, one that is not built yet that it is closed, and the menu stays.
        if (Root.WhyShut(place.SceneTag) is { } shut)
            Run(shut);
        else if (!Root.Screens.Contains(place.Screen))
            Run(Root.Visit(place.Screen));
        else
        {
            chosen = place;
            Root.CloseScene(closeTargetScene: this);
        }
    }
}
