/*
 * Celebrates a fighter's new friendship levels, one page for each level. Celebrate compares the
 * friendship before the battle with the present one and opens a dialog for each fighter with new
 * levels, handing over the steps through Setting. BeforeLoad brings in the figure, then Tell walks
 * through the same steps, filling a page with Show and adding one with ShowLap at the end of a
 * lap. Setting has to come before BeforeLoad, which needs the fighter's id to load the figure.
 */
using Vortan.Api;
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Engine.Animation;
using Vortan.Game.Items;

namespace Vortan.Game.Results;

/// <summary>The levels of friendship that a fighter has reached, one page each with its gifts. After ten levels a new lap begins.</summary>
public sealed class BattleResultFriendshipUp(CommonRewardDialog.Band band) : CommonRewardDialog(band)
{
    private const float FigureHeight = 600;
    /// <summary>
    /// The icons are built once in this number. Show walks over them and not over the gifts, so a
    /// fourth gift of a level would not appear.
    /// </summary>
    private const int MostGifts = 3;

    /// <summary>
    /// Invalid until Setting has run. BeforeLoad then skips the figure.
    /// </summary>
    private int characterId = CharacterID.Invalid;
    private IReadOnlyList<FriendshipStep> rewards = [];

    protected override SystemCue Fanfare => SystemCue.sys_Complete_Challenge;

    public required FigureView figure { get; init; }
    public required SunFlash rays { get; init; }

    /// <summary>One heart for each level of the lap.</summary>
    public required Image[] friendsNodeList { get; init; }
    /// <summary>
    /// In the order of friendsNodeList, as each is made from the heart at the same index.
    /// </summary>
    public required AnimationContller[] nodeAnimations { get; init; }
    public required AnimationContller titleAnim { get; init; }
    public required FrameIcon[] rewardItemIcons { get; init; }

    [Screen("BattleResultFriendshipUp")]
    private static SceneObject View(UiKit ui)
    {
        var (rays, fighter) = (ui.SunFlash(1300), ui.Figure(1080, FigureHeight));
        // The heart at index i stands for level i + 1. Show and Tell both count on this order.
        Image[] hearts = [.. Enumerable.Range(0, Friendship.LevelsPerLap).Select(_ => ui.Icon("heart", 62, Tint.Coral))];
        FrameIcon[] gifts = [.. Enumerable.Range(0, MostGifts).Select(_ => ui.FrameIcon(140))];
        var band = BandOf(
            ui,
            -160,
            UiKit.At(rays, .5f, 1, 0, FigureHeight * .55f),
            UiKit.At(fighter, .5f, 1, 0, FigureHeight / 2),
            UiKit.At(ui.Row(10, [.. hearts.Select(static heart => (Element)heart)]), .5f, .5f, 0, 140),
            UiKit.At(ui.Row(16, [.. gifts.Select(static gift => (Element)gift)]), .5f, .5f, 0, 20)
        );
        // The state names given here, "effect" and "levelup", have to match those that Tell and
        // ShowLap play.
        return ui.Dialog(
            band.Page,
            new BattleResultFriendshipUp(band)
            {
                figure = fighter,
                rays = rays,
                friendsNodeList = hearts,
                nodeAnimations = [.. hearts.Select(heart => ui.States(heart.Owner, ("effect", Move.Scale(2.4f, 1, .4f, Eases.OutBack))))],
                titleAnim = ui.States(band.Title.Owner, ("levelup", Move.Scale(2.2f, 1, .45f, Eases.OutBack))),
                rewardItemIcons = gifts,
            }
        );
    }

    /// <summary>One dialog after the other for all fighters who have reached a new level.</summary>
    public static IEnumerator Celebrate(SceneRoot root, IEnumerable<FriendshipPointStatus> friends)
    {
        // Fighters who gained points but no level give an empty list and are passed over, so
        // Setting gets at least one step from here.
        foreach (var friend in friends)
            if (
                Friendship.Between(Master, friend.CharacterId, Friendship.Before(Master, friend), new(friend.LapNum, friend.Point)) is
                { Count: > 0 } steps
            )
                yield return root.Open<BattleResultFriendshipUp>(dialog => dialog.Setting(friend.CharacterId, steps));
    }

    /// <param name="rewards">The levels reached, at least one.</param>
    public void Setting(int characterId, IReadOnlyList<FriendshipStep> rewards)
    {
        (this.characterId, this.rewards) = (characterId, rewards);
        // Fills the page with the first level already. Tell shows it once more when its loop
        // begins, which changes nothing on it.
        if (rewards.Count > 0)
            Show(rewards[0]);
    }

    public override void BeforeLoad(Action loadEvent)
    {
        // Loading the figure takes several frames and this method can't wait, so the work goes on
        // in a routine.
        Run(Steps());

        IEnumerator Steps()
        {
            if (characterId != CharacterID.Invalid)
            {
                yield return figure.Show(characterId, "HomeIdle");
                // Both points lie at four fifths of the figure's height, which keeps the view
                // level: a Top of 1.5 gives 1.2 for both. Top is read only after Show has been
                // waited for.
                figure.Look(new(0, figure.Top * .8f, 3.1f), new(0, figure.Top * .8f, 0), 20);
            }
            // The base gets loadEvent only now, after the figure has come. This call must also be
            // reached without a fighter, or nobody would pass the event on.
            base.BeforeLoad(loadEvent);
        }
    }

    protected override IEnumerator Tell()
    {
        rays.PlayStart();
        foreach (var step in rewards)
        {
            Show(step);
            // Levels count from 1 and the list from 0: level 1 plays the first heart. A level
            // outside the lap would break the index.
            nodeAnimations[step.Level - 1].Play("effect");
            figure.Play("HomeCheer", thenLoop: "HomeIdle");
            figure.Say(FigureCall.Cheer);
            yield return this.WaitForTap(cue: SystemCue.sys_tap_xs);
            // Only the last level of a lap gets a second page. With ten levels to a lap, reaching
            // levels 9, 10 and then 1 of the next lap gives four pages: 9, 10, the new lap, 1.
            if (step.Level < Friendship.LevelsPerLap)
                continue;
            ShowLap(step);
            yield return this.WaitForTap(cue: SystemCue.sys_tap_xs);
        }
    }

    private void Show(FriendshipStep step)
    {
        Setting(Words.Of(World, Texts.Str.Grows, Words.OfFighter(World, characterId)), Words.Of(World, Texts.Cha.FriendshipOf, step.Total));
        // Level 3 leaves the hearts at 0, 1 and 2 in full colour and dims the rest.
        foreach (var (i, heart) in friendsNodeList.Index())
            heart.Color = Style.Color(Tint.Coral, i < step.Level ? 1 : .25f);
        foreach (var (place, icon) in rewardItemIcons.Index())
        {
            // Each icon is switched on or off anew, as the page before may have had more or fewer
            // gifts.
            icon.Owner.Active = place < step.Gifts.Count;
            if (place < step.Gifts.Count)
                icon.ShowItem(
                    new ItemParamData(
                        (ItemCategory.Type)step.Gifts[place].CategoryId,
                        step.Gifts[place].ItemId,
                        step.Gifts[place].ItemCount
                    )
                );
        }
    }

    /// <summary>The next lap, and the art that the fighter can pass on from here.</summary>
    private void ShowLap(FriendshipStep step)
    {
        var lap = $"{Words.Of(World, Texts.Cha.FriendshipLap)} {step.Lap + 1}";
        // A level without a row here gives null, which doesn't match the pattern and so counts as
        // teaching nothing.
        var isTaught =
            UserDataRoot.Instance.characterParameter.GetFriendshipItemData(characterId, step.Lap, step.Level) is
            { level_type: Friendship.Teaches };
        // Each lookup may find nothing. Then spec stays null and the page names the new lap alone.
        var arts = isTaught ? Master.inherit_arts_master.GetData(PlentyFunction.GetInheritArtsId(characterId)) : null;
        var spec = arts == null ? null : Master.character_arts_spec_master.GetData(arts.arts_id);
        Setting(
            Words.Of(World, Texts.Str.NewLap),
            spec == null ? lap : $"{lap}\n{Words.Of(World, Texts.Str.Inherits, Words.Of(World, Kind.ARTS_NAME, spec.arts_name_id))}"
        );
        titleAnim.Play("levelup");
        rays.PlayStart();
        // Here the figure goes on cheering until the tap, while in Tell it falls back to idling.
        // Hearts and gifts stay as Show left them.
        figure.Play("HomeCheer", thenLoop: "HomeCheer");
    }
}
