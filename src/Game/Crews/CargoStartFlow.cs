using Vortan.Api;

namespace Vortan.Game.Crews;

/// <summary>Asks for the player's crew and tells what has changed, before any screen of a crew opens.</summary>
public sealed class CargoStartFlow : FlowScene
{
    [Screen("CargoStartFlow")]
    private static SceneObject View(UiKit ui) => Build(ui, new CargoStartFlow());

    protected override IEnumerator Steps()
    {
        // Home asks for the crew's news again.
        Player.RemoveApiRequest<GetHomeInfoRequest>();
        // What was known before has been told.
        if (!CargoFunction.IsDue)
            yield break;
        yield return CargoFunction.Refresh(Root);
        if (CargoFunction.NewsOf(World, isMenu: !CargoFunction.IsInCargoScene(Root)) is { } news)
            yield return Root.Alert(news);
    }
}
