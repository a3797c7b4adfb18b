/*
 * Loads the sleeve pictures of each side when the component starts, and hands them out by kind of
 * card. OnStart runs one Load for each team, and a team's entry appears in one go after its last
 * picture has arrived.
 */
using Vortan.Assets;
using Vortan.Battle;
using Vortan.Battle.Teams;
using Vortan.Data.Rules;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>Card sleeves of all players in the battle.</summary>
public sealed class CardSleeves(BattleManager battle) : Component
{
    /// <summary>
    /// Each array keeps the order of the sleeve's Pictures, which has to match the numbers of
    /// BattleLooks.KindOf.
    /// </summary>
    private readonly Dictionary<TeamManager, Sprite?[]> sprites = [];

    /// <summary>Null for the usual look, and until the pictures have come.</summary>
    public Sprite? Of(TeamManager team, ArtsType type) => sprites.GetValueOrDefault(team)?[BattleLooks.KindOf(type)];

    protected override void OnStart()
    {
        if (!UserDataRoot.IsExist)
            return;
        foreach (var team in battle.Sides())
            Run(Load(team, team == battle.playerTeam ? ArtsCardSleeveFunction.Chosen : team.teamInfo.artsCardSleeveID));
    }

    private IEnumerator Load(TeamManager team, int sleeve)
    {
        // A missing list and the default sleeve both end here, without an entry.
        if (ArtsCardSleeveFunction.CreateSleeveDataList(sleeve) is not { sleeve_id: not ArtsCardSleeveFunction.DefaultSleeveID } faces)
            yield break;
        var loading = Task.WhenAll(faces.Pictures.Select(AssetLoader.Take<Sprite>));
        yield return loading;
        sprites[team] = loading.Result;
    }
}
