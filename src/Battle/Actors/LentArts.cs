using Vortan.Battle.Actions;
using Keys = Vortan.Battle.Actions.Keys;

namespace Vortan.Battle.Actors;

/// <summary>
/// Special arts that somebody does as their owner does them. The owner's movements and cameras stand beside his own under
/// other names, because the two have the same ones.
/// </summary>
public static class LentArts
{
    private const string Mark = "Lent ";

    public static string NameOf(string clip) => Mark + clip;

    /// <summary>Reads the owner's document anew: his own body keeps the names that it has.</summary>
    internal static DocumentRoot Of(BattleArtsData arts)
    {
        var whole = arts.kelvoDocument.Read();
        foreach (var key in whole.actions.SelectMany(static action => action.timeline.keys))
        {
            var clip = key.data switch
            {
                Keys.Motion motion => motion.animationClip,
                Keys.Camera camera => camera.animationClip,
                _ => null,
            };
            if (clip?.reference is { } name)
                clip.reference = NameOf(name);
        }
        return whole;
    }
}
