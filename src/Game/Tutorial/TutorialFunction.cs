using System.Collections;
using Vortan.Engine;
using Vortan.Game.Shell;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;

namespace Vortan.Game.Tutorial;

/// <summary>
/// What tutorials are made of:
/// <code>yield return TutorialFunction.PlayNavi(5000, PositionType.Down);
/// yield return TutorialFunction.PlayNaviAndMask(5002, () => cell, PositionType.Down, () => isPressed);</code>
/// </summary>
public static class TutorialFunction
{
    private static UIMenuMask Mask => GeneralRoot.Instance.uiTutorial;

    /// <summary>The guide says something; a touch goes on.</summary>
    public static IEnumerator PlayNavi(int localizeId, PositionType positionType)
    {
        Begin(localizeId, positionType);
        yield return Mask.TapWaitProc();
        Mask.Hide();
    }

    /// <summary>The guide tells of some elements, which stay bright; a touch goes on.</summary>
    public static IEnumerator PlayNaviAndMask(int localizeId, PositionType positionType, params Func<RectTransform?>[] targets)
    {
        Begin(localizeId, positionType);
        Mask.UpdateMask(isTouchable: false, targets);
        yield return Mask.TapWaitProc();
        Mask.Hide();
    }

    /// <summary>The player has to do something with one element. Nothing else can be touched until then.</summary>
    public static IEnumerator PlayNaviAndMask(int localizeId, Func<RectTransform?> target, PositionType positionType, Func<bool> buttonEvent)
    {
        Begin(localizeId, positionType);
        Mask.UpdateMask(isTouchable: true, target);
        yield return Wait.Until(buttonEvent);
        Mask.Hide();
    }

    private static void Begin(int localizeId, PositionType positionType)
    {
        Mask.Show();
        Mask.navi.Show(positionType);
        Mask.navi.UpdateTextMessage(localizeId);
    }
}
