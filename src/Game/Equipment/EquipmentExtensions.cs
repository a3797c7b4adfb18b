using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Home;
using Vortan.Game.Party;
using Vortan.Game.Stories;

namespace Vortan.Game.Equipment;

/// <summary>The way to the equipment from everywhere.</summary>
public static class EquipmentExtensions
{
    private static UserData Player => UserDataRoot.Instance.UserData;

    /// <summary>Equipment that the player has accepted after a warning. Don't warn again before each round.</summary>
    private sealed class Accepted
    {
        public string equipment = "";
    }

    extension(SceneRoot root)
    {
        /// <summary>Opens the workbench, with a piece on it if one is given.</summary>
        public IEnumerator VisitEquipment(long piece = -1, EquipWork work = EquipWork.PowerUp)
        {
            if (!Player.Tutorial.isGameModeUnlockClear(UserData.TutorialData.UNLOCK_TYPE.EQUIP_POWER_UP))
                yield return root.OpenUnlockDialog(UserData.TutorialData.UNLOCK_TYPE.EQUIP_POWER_UP);
            else
                root.Open<EquipPowerup>(screen => screen.Setting(work, piece));
        }

        /// <summary>Opens the list of everything that exists.</summary>
        public IEnumerator VisitEquipArchive()
        {
            if (!Player.Tutorial.isGameModeUnlockClear(UserData.TutorialData.UNLOCK_TYPE.EQUIP_ARCHIVE))
                yield return root.OpenUnlockDialog(UserData.TutorialData.UNLOCK_TYPE.EQUIP_ARCHIVE);
            else
                root.Open<EquipArchive>();
        }

        /// <summary>Opens the plans for masterworks.</summary>
        public IEnumerator VisitWorkshop()
        {
            if (!Player.Tutorial.isGameModeUnlockClear(UserData.TutorialData.UNLOCK_TYPE.EQUIP_SYNTHETIC))
                yield return root.OpenUnlockDialog(UserData.TutorialData.UNLOCK_TYPE.EQUIP_SYNTHETIC);
            else
                root.Open<SyntheticEquipmentSelect>();
        }

        /// <summary>New equipment needs room. If the chest is full, lead to where room can be made.</summary>
        public IEnumerator AskForChestRoom(Action<bool> decide)
        {
            var hasRoom = !UserDataRoot.Instance.ItemParameter.IsChestFull;
            decide(hasRoom);
            if (!hasRoom)
                yield return root.AskToClearChest(Texts.Str.ChestIsFull);
        }

        public IEnumerator AskToClearChest(TextId words)
        {
            var question = root.Confirm(words);
            yield return question;
            if (question.IsYes)
                yield return root.Visit("EquipListAndSale");
        }

        /// <summary>The same for the party in use.</summary>
        public IEnumerator AskAboutEquipment(BattleMode mode, Action<bool> decide) =>
            root.AskAboutEquipment(Player.party.partyInfo[Player.party.activePartyIndex].ToDraft().Members, mode, decide, isOwnParty: true);

        /// <summary>Warns of pieces that do nothing where their wearers are going, unless the player wants no such warnings.</summary>
        /// <param name="isOwnParty">The party in use, which the player can dress from here.</param>
        public IEnumerator AskAboutEquipment(
            IEnumerable<PartyMember> members,
            BattleMode mode,
            Action<bool> decide,
            bool isOwnParty = false
        )
        {
            var (isYes, worn) = (true, $"{mode} {string.Join(' ', members.SelectMany(static member => member.Pieces))}");
            if (
                worn != root.State<Accepted>().equipment
                && UserDataRoot.Instance.localSaveData.common.other.isSuperFlagmentWarning
                && EquipFunction.IdleEquipment(members, mode).ToArray() is [var first, ..] idle
            )
            {
                NextStep? change = isOwnParty
                    ? new(
                        "ring",
                        Words.Of(root.World, Texts.Cha.ChangeEquipment),
                        () => root.Open<EquipChangeSelect>(page => page.Setting(Player.party.activePartyIndex, first.Fighter))
                    )
                    : null;
                yield return root.Ask<StoryInsufficiencyDialog>(
                    dialog => dialog.SettingEquipment(idle, change),
                    dialog => isYes = dialog.IsOk
                );
                if (isYes)
                    root.State<Accepted>().equipment = worn;
            }
            decide(isYes);
        }
    }
}
