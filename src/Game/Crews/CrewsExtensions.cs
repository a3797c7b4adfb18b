namespace Vortan.Game.Crews;

public static class CrewsExtensions
{
    /// <summary>The crew's news were just loaded on the way in, so its first page needn't load them again.</summary>
    private sealed class News
    {
        public bool isFresh;
    }

    extension(SceneRoot root)
    {
        /// <summary>Opens the player's crew, or the search for one. Says how long the player has to wait after leaving a crew.</summary>
        /// <param name="onJump">The player is about to leave the present screen.</param>
        public IEnumerator EnterCrew(Action? onJump = null)
        {
            var isInCrew = CargoFunction.IsInCargoScene(root);
            yield return root.Over<CargoStartFlow>();
            if (isInCrew && CargoFunction.HasLostCrew)
            {
                // The player has just read that the crew's pages are closed.
                onJump?.Invoke();
                root.ForceHomeBack();
                yield break;
            }
            if (CargoFunction.Home.response == null || CargoFunction.Status is JOIN_STATUS.UNJOIN_INTERVAL or JOIN_STATUS.REMOVED)
                yield break;
            onJump?.Invoke();
            root.KeepCrewNews();
            root.Go(CargoFunction.Home.isJoined ? BackSceneInfo.To<CargoTop>() : BackSceneInfo.To<CargoSearch>());
        }

        public SceneRequest ForceCargoTopBack(Action? onFinish = null) => root.ForceBack(root.Screens.TagOf<CargoTop>(), onFinish);

        /// <summary>The next screen need not ask for the news again.</summary>
        internal void KeepCrewNews() => root.State<News>().isFresh = true;

        /// <summary>Whether the crew's first screen was entered with fresh news. It is asked once for each way in.</summary>
        internal bool TakeCrewNews()
        {
            var isFresh = root.State<News>().isFresh;
            root.State<News>().isFresh = false;
            return isFresh;
        }
    }
}
