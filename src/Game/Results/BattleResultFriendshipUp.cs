using Vortan.Api;
using Vortan.Data.Characters;
using Vortan.Engine.Drawing;
using Vortan.Game.Items;
using Vortan.Rules;

namespace Vortan.Game.Results;

/// <summary>Ten hearts are full: the fighter is there to say so, with his gifts and the art that he lends. Several take turns, and nobody has to ask them to.</summary>
public sealed class BattleResultFriendshipUp : CommonRewardDialog
{
    private const float FigureHeight = 600,
        PageLasts = 3.2f;
    private const int MostGifts = 3,
        Grows = 8007,
        NewLap = 8010,
        Inherits = 8009;

    private IReadOnlyList<(int Fighter, FriendshipStep Lap)> laps = [];

    protected override int Fanfare => 1100;

    public required FigureView figure { get; init; }
    public required SunFlash rays { get; init; }
    public required FrameIcon[] rewardItemIcons { get; init; }

    [Screen("BattleResultFriendshipUp")]
    private static SceneObject View(UiKit ui)
    {
        var (rays, fighter) = (ui.SunFlash(1300), ui.Figure(1080, FigureHeight));
        Image[] hearts = [.. Enumerable.Range(0, Friendship.LevelsPerLap).Select(_ => ui.Icon("heart", 62, Tint.Coral))];
        FrameIcon[] gifts = [.. Enumerable.Range(0, MostGifts).Select(_ => ui.FrameIcon(140))];
        var band = BandOf(
            ui,
            -160,
            UiKit.At(rays, .5f, 1, 0, FigureHeight * .55f),
            // Behind the band, as behind a rail.
            UiKit.At(fighter, .5f, 1, 0, FigureHeight / 2),
            UiKit.At(ui.Row(10, [.. hearts.Select(static heart => (Element)heart)]), .5f, .5f, 0, 140),
            UiKit.At(ui.Row(16, [.. gifts.Select(static gift => (Element)gift)]), .5f, .5f, 0, 20)
        );
        return ui.Dialog(
            band.Page,
            new BattleResultFriendshipUp
            {
                animationContller = band.Animation,
                dialogTitle = band.Title,
                dialogText = band.Detail,
                tapAnimation = band.Tap,
                figure = fighter,
                rays = rays,
                rewardItemIcons = gifts,
            }
        );
    }

    /// <summary>Everybody whose hearts are full now has his moment.</summary>
    public static IEnumerator Celebrate(SceneRoot root, IEnumerable<FriendshipPointStatus> friends)
    {
        (int, FriendshipStep)[] laps =
        [
            .. friends.SelectMany(
                static friend =>
                    Friendship.Reached(DataBaseRoot.Original, friend).Where(static step => step.Level == Friendship.LevelsPerLap),
                static (friend, lap) => ((int)friend.CharacterId, lap)
            ),
        ];
        if (laps.Length > 0)
            yield return root.Open<BattleResultFriendshipUp>(dialog => dialog.Setting(laps));
    }

    /// <param name="laps">Who has filled all hearts of which lap; at least one.</param>
    public void Setting(IReadOnlyList<(int Fighter, FriendshipStep Lap)> laps)
    {
        this.laps = laps;
        if (laps.Count > 0)
            Show(laps[0].Fighter, laps[0].Lap);
    }

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            if (laps.Count > 0)
                yield return Come(laps[0].Fighter);
            base.BeforeLoad(loadEvent);
        }
    }

    private IEnumerator Come(int fighter)
    {
        yield return figure.Show(fighter, "HomeIdle");
        figure.Look(new(0, figure.Top * .8f, 3.1f), new(0, figure.Top * .8f, 0), 20);
    }

    protected override IEnumerator Tell()
    {
        rays.PlayStart();
        foreach (var (i, (fighter, lap)) in laps.Index())
        {
            if (i > 0)
            {
                yield return Come(fighter);
                Show(fighter, lap);
                World.FindService<ISystemSound>()?.Play(Fanfare);
            }
            figure.Play("HomeCheer", thenLoop: "HomeIdle");
            figure.Say(FigureCall.Cheer);
            yield return this.WaitForTap(PageLasts, TapSound);
        }
    }

    private void Show(int fighter, FriendshipStep lap)
    {
        var name = Words.Of(World, Kind.STR, Grows, Words.Of(World, Kind.CHARACTER_NAME, fighter));
        Setting(Words.Of(World, Kind.STR, NewLap), $"{name}\n{LapOf(fighter, lap)}");
        foreach (var (place, icon) in rewardItemIcons.Index())
        {
            icon.Owner.Active = place < lap.Gifts.Count;
            if (place < lap.Gifts.Count)
                icon.ShowItem(
                    new ItemParamData((ItemCategory.Type)lap.Gifts[place].CategoryId, lap.Gifts[place].ItemId, lap.Gifts[place].ItemCount)
                );
        }
    }

    /// <summary>The lap that begins now, and the arts that he can pass on from here.</summary>
    private string LapOf(int fighter, FriendshipStep step)
    {
        var lap = Words.Of(World, Texts.Cha.FriendshipLap);
        var master = DataBaseRoot.Original;
        if (
            UserDataRoot.Instance.characterParameter.GetFriendshipItemData(fighter, step.Lap, step.Level)
            is not { level_type: Friendship.Teaches }
        )
            return lap;
        var arts = master.inherit_arts_master.GetData(OriginalMasterCharacter.Get_character_spec_master(fighter)?.inherit_arts_id ?? -1);
        return arts == null || master.character_arts_spec_master.GetData(arts.arts_id) is not { } spec
            ? lap
            : $"{lap}\n{Words.Of(World, Kind.STR, Inherits, Words.Of(World, Kind.ARTS_NAME, spec.arts_name_id))}";
    }
}
