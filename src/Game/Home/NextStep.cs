using Vortan.Data.Rules;
using Vortan.Game.Equipment;
using Vortan.Game.Growth;
using Vortan.Game.Missions;
using Vortan.Game.Party;
using Vortan.Game.Presents;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Home;

/// <summary>What makes a player stronger or richer at once, and costs him no more than a touch or two.</summary>
/// <param name="Open">Leads there.</param>
public sealed record NextStep(string Icon, string Label, Action Open)
{
    private static UserData Player => UserDataRoot.Instance.UserData;

    /// <summary>The first that is due. Null for somebody who has seen to everything.</summary>
    public static NextStep? Find(SceneRoot root) => Collect(root) ?? FindStrength(root);

    /// <summary>The first that helps in the next battle.</summary>
    public static NextStep? FindStrength(SceneRoot root) => Fill(root) ?? Dress(root) ?? Grow(root);

    private static NextStep? Collect(SceneRoot root) =>
        Player.Notification.NotificationStatus.MissionCount is > 0 and var done
            ? new("mission", Words.Of(root.World, Texts.Hom.CollectRewards, done), () => root.Open<MissionList>())
        : Player.Notification.PresentBadge is > 0 and var gifts
            ? new("gift", Words.Of(root.World, Texts.Hom.CollectGifts, gifts), () => root.Open<PresentBoxScene>())
        : null;

    private static NextStep? Fill(SceneRoot root)
    {
        var free = PartyDraft.Places - Members.Length;
        return free > 0 && Player.unit.unitInfo.Count >= PartyDraft.Places
            ? new("party", Words.Of(root.World, Texts.Hom.FillParty, free), () => root.Open<CharacterSelect>())
            : null;
    }

    private static NextStep? Dress(SceneRoot root) =>
        EquipListWindow.IdlePieces > 0
            ? new("gear", Words.Of(root.World, Texts.Hom.PutOnEquipment), () => root.Run(root.DressParty(Player.party.activePartyIndex)))
            : null;

    /// <summary>Somebody of the party who could have the next panels of his board. They are chosen for the player already.</summary>
    private static NextStep? Grow(SceneRoot root)
    {
        const int Worthwhile = 3;
        if (!Player.Tutorial.isGameModeUnlockClear(Unlock.SOUL_BOOST))
            return null;
        // The guide begins with whoever has free panels, so nobody else is promised.
        foreach (var id in Members.OrderByDescending(SoulBoostBoardScene.IsInLesson))
        {
            if (Player.unit.GetUnit(id) is not { } fighter)
                continue;
            var board = BoardPlan.Of(
                DataBaseRoot.Original,
                id,
                fighter.boost.Count,
                fighter.boost[^1].Released,
                isAwakened: false,
                SoulBoostBoardScene.IsInLesson(id)
            );
            if (board?.Route(price => BoardCosts.IsPayable(price, id)) is { Count: >= Worthwhile } panels)
                return new(
                    "up",
                    Words.Of(root.World, Texts.Hom.OpenPanelsOf, Words.Of(root.World, Kind.CHARACTER_NAME, id)),
                    () => root.Open<SoulBoostBoardScene>(screen => screen.Setting(id, panels: panels))
                );
        }
        return null;
    }

    private static int[] Members =>
        [
            .. Player
                .party.partyInfo[Player.party.activePartyIndex]
                .characters.Select(static member => member.characterId)
                .Where(static id => id > 0),
        ];
}
