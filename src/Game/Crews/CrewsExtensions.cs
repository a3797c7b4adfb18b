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
        /// <summary>Leads to the player's crew, or to those that he could join. Who has to wait hears how long, and stays.</summary>
        public IEnumerator EnterCrew()
        {
            const int Interval = 1,
                Removed = 8;
            yield return root.Over<CargoStartFlow>();
            if (CargoFunction.Home.response is not { GuildEntryStatus: not (Interval or Removed) })
                yield break;
            root.State<News>().isFresh = true;
            root.ChangeInstantScene(CargoFunction.Home.isJoined ? "CargoTop" : "CargoSearch");
        }

        /// <summary>Whether the crew's first screen was entered with fresh news. It is asked once for each way in.</summary>
        internal bool TakeCrewNews()
        {
            var isFresh = root.State<News>().isFresh;
            root.State<News>().isFresh = false;
            return isFresh;
        }
    }
}
