using System.Collections;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Engine.Text;
using Vortan.Engine.UI;
using Vortan.Game.Draws;
using Vortan.Game.Menus;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;
using Vortan.Look;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Shell;

/// <summary>Every place of the game at a glance: what is new there, and which places are still locked.</summary>
public sealed partial class FooterSubView : DialogBase
{
    /// <param name="Guard">The mode that keeps the place closed until the player has earned it.</param>
    /// <param name="IsPiled">Lies over the present screen, and this menu comes back afterwards.</param>
    /// <param name="Count">What waits for the player there.</param>
    public sealed record Place(string SceneTag, ButtonExpansion Button, Image Icon, Text Words, Image LockSign, Badge Badge, Func<Unlock>? Guard, bool IsPiled, Func<int>? Count)
    {
        /// <summary>The tag without what it tells the screen.</summary>
        public string Screen => SceneTag.Split('_')[0];
        public Unlock? Lock => Guard?.Invoke() is { } mode && !UserDataRoot.Instance.UserData.Tutorial.isGameModeUnlockClear(mode) ? mode : null;
    }

    public required Place[] places { get; init; }
    /// <summary>There are draws that the player has not seen yet.</summary>
    public required SceneObject newGashaObj { get; init; }

    private Place? chosen;

    private static UserData.NotificationData Notes => UserDataRoot.Instance.UserData.Notification;

    /// <summary>Opens the menu and goes where the player wants. Let the present screen run it, so that it ends with that screen.</summary>
    public static IEnumerator Open(SceneRoot root)
    {
        for (var isLeft = false; !isLeft;)
        {
            Place? chosen = null;
            yield return root.Ask<FooterSubView>("FooterSubView", static _ => { }, view => chosen = view.chosen);
            if (chosen == null) yield break;
            var next = chosen.IsPiled ? "" : chosen.SceneTag;
            if (chosen.SceneTag == "InformationList") yield return root.OpenInfomationList(onFinish: isJump => isLeft = isJump);
            else if (chosen.IsPiled) yield return root.OpenScene(chosen.SceneTag, unloadReady: () => next = (root.piledScene as OtherMenuScene)?.changeSceneTag ?? "");
            if (next == "") continue;
            isLeft = true;
            yield return root.EventActionProc(SceneRoot.ActionType.ChangeScene, next);
        }
    }

    public override void BeforeLoad(Action loadEvent)
    {
        newGashaObj.Active = NewDraws.Exist;
        foreach (var place in places)
        {
            var isLocked = place.Lock != null;
            place.LockSign.Enabled = isLocked;
            place.Icon.Color = Style.Color(isLocked ? 0x8A7AB4 : Tint.White);
            place.Words.Color = Style.Color(isLocked ? Tint.Mist : Tint.White);
            place.Badge.SetNumber(isLocked ? 0 : place.Count?.Invoke() ?? 0);
        }
        base.BeforeLoad(loadEvent);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var place in places) place.Button.onClick += () => Choose(place);
    }

    private void Choose(Place place)
    {
        if (!isSceneEnable) return;
        // A locked place says what opens it, one that is not built yet that it is closed, and the menu stays.
        if (place.Lock is { } mode) Run(Root.OpenUnlockDialog(mode));
        else if (!Root.Screens.Contains(place.Screen)) Run(Root.Visit(place.Screen));
        else
        {
            chosen = place;
            Root.CloseScene(closeTargetScene: this);
        }
    }
}
