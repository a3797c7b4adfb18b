using System.Collections;
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle;

namespace Vortan.Game.Ui;

/// <summary>Small pictures of fighters for lists. They are made when first asked for, so a list shows them as they come.</summary>
public sealed class FighterPictures
{
    private readonly Dictionary<int, Sprite> made = [];
    private readonly HashSet<int> asked = [];

    public static FighterPictures Of(World world)
    {
        if (world.FindService<FighterPictures>() is { } pictures) return pictures;
        world.AddService(pictures = new FighterPictures());
        return pictures;
    }

    /// <summary>The picture if there is one already. Otherwise <paramref name="onReady"/> follows while the screen lives.</summary>
    public Sprite? Find(int characterId, Component screen, Action onReady)
    {
        if (made.TryGetValue(characterId, out var sprite)) return sprite;
        var loading = screen.World.Service<IBattleAssets>().GetFighter(characterId);
        if (loading.IsCompletedSuccessfully) return made[characterId] = new Sprite($"fighter {characterId}", loading.Result.Portrait);
        if (asked.Add(characterId)) screen.Run(Make());
        return null;

        IEnumerator Make()
        {
            // Also when the screen is left before: the next one may ask again.
            try { yield return loading; }
            finally { asked.Remove(characterId); }
            if (loading.IsCompletedSuccessfully) onReady();
        }
    }
}
