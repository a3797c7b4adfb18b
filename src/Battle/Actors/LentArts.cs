using Vortan.Battle.Actions;
using Keys = Vortan.Battle.Actions.Keys;

namespace Vortan.Battle.Actors;

/// <summary>
/// Special arts of another fighter. The owner's movements and cameras are added to the borrower's under
/// other names, because the two have the same ones.
/// </summary>
public static class LentArts
{
    private const string Mark = "Lent ";

    public static string NameOf(string clip) => Mark + clip;

    /// <summary>Reads a separate copy of the owner's document, so that the owner's body keeps its names.</summary>
    internal static DocumentRoot Of(BattleArtsData arts)
    {
        var whole = arts.kelvoDocument.Read();
        foreach (var key in whole.actions.SelectMany(static action => action.timeline.keys))
        {
            var clips = key.data switch
            {
                Keys.Motion motion => [motion.animationClip],
                Keys.Camera camera => camera.Films,
                _ => [],
            };
            foreach (var clip in clips)
                if (clip.reference is { } name)
                    clip.reference = NameOf(name);
        }
        return whole;
    }
}
