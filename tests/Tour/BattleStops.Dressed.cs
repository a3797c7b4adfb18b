/*
 * Lets one hero fight a short battle against a single opponent for each pair of costume and form,
 * and saves pictures on the way. FightIn dresses the user's avatar and the battle's order, enters
 * the battle and then drives it blow by blow, letting running actions end before it sets up the
 * next blow. Health is set by hand, so that few blows lead through all the moments wanted.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Content.Fighters;
using Vortan.Data.Characters;
using Vortan.Data.Player;
using Vortan.Game.Battle;
using Vortan.Game.Shell;

namespace Vortan.Tour;

// The hero fights in all that she can change into: in guard, as she strikes, after hard blows and when she has won.
public static partial class BattleStops
{
    /// <summary>
    /// Clothes that share a costume give one stop, not several of the same name. Form 0 comes on
    /// top of the listed ones: with two in Forms there are three stops for each costume, 0 to 2.
    /// </summary>
    public static IEnumerable<Stop> Dressed =>
        from costume in Roster.Get("Wren").Wardrobe.Select(static clothes => clothes.Costume).Distinct()
        from form in Enumerable.Range(0, 1 + Content.Battle.Windborne.Forms.Count)
        select new Stop($"dressed-{costume}-{form}", v => FightIn(v, costume, form, $"dressed-{costume}-{form}"));

    private static void FightIn(Visitor v, int costume, int form, string name)
    {
        void Keep(string what) => Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{name}-{what}.png"));

        var order = BattleStart.Between([9000, 3], [5], seed: 5, stage: 2) with { ReturnTag = "ComponentSheet" };
        var avatar = UserDataRoot.Instance.UserData.unit.avatarInfo;
        // The style must be set before the parts and the clothes are read below, since both are
        // taken from this avatar.
        avatar.UpdateStyle(costumeId: costume, accessory2Id: 0);
        var team = order.Setting.playerTeam;
        team.avatarPartsIds.AddRange(avatar.AvatarPartsIds);
        team.battleCharacters[0] = new CharacterMasterProxy(9000, 100, 0, 0).ToSheet(form, avatarClothes: avatar.Choice.Clothes);
        Enter(v, order);
        v.Until(() => SceneRoot.Instance.activeScene is BattleScene { Ring.Session: not null }, "the battle", 60);
        v.Frames(70);
        Keep("enters");
        SkipIntro(v);
        v.Frames(40);
        Keep("guards");
        Play(v, ArtsType.Strike);
        UntilHit(v);
        v.Frames(3);
        Keep("strikes");
        Until(v, b => !b.playerTeam.activeChara.isActionInProgress);
        // Clothes give way only when she is hurt already.
        Ring.Battle.playerTeam.status.activeCharaVarStatusRef.health /= 2;
        Play(v, Ring.Battle.enemyTeam, ArtsType.Strike);
        Until(v, b => !b.enemyTeam.activeChara.isActionInProgress && !b.playerTeam.activeChara.isActionInProgress);
        v.Frames(40);
        Keep("torn");
        // One point left and no second opponent: the next strike that lands leads to the result.
        Ring.Battle.enemyTeam.status.activeCharaVarStatusRef.health = 1;
        Play(v, ArtsType.Strike);
        Until(v, b => b.currentFlowRole == FlowRole.Result);
        v.Frames(84);
    }
}
