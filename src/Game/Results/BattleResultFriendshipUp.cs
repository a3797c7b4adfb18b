using Vortan.Data.Characters;
using Vortan.Engine.Drawing;
using Vortan.Game.Items;
using Vortan.Rules;

namespace Vortan.Game.Results;

/// <summary>A fighter likes the player better than before, and is there to say so: a page for each level with its gifts, one more for a lap.</summary>
public sealed class BattleResultFriendshipUp : CommonRewardDialog
{
    private const float FigureHeight = 600,
        PageLasts = 4;
    private const int MostGifts = 3,
        Grows = 8007,
        NewLap = 8010,
        Inherits = 8009;

    private int characterId = CharacterID.Invalid;
    private IReadOnlyList<FriendshipStep> steps = [];

    protected override int Fanfare => 1100;

    public required FigureView figure { get; init; }
    public required SunFlash rays { get; init; }
    public required Image[] friendsNodeList { get; init; }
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
                friendsNodeList = hearts,
                rewardItemIcons = gifts,
            }
        );
    }

    /// <param name="steps">At least one, in their order.</param>
    public void Setting(int characterId, IReadOnlyList<FriendshipStep> steps)
    {
        (this.characterId, this.steps) = (characterId, steps);
        if (steps.Count > 0)
            Show(steps[0]);
    }

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            yield return figure.Show(characterId, "HomeIdle");
            figure.Look(new(0, figure.Top * .8f, 3.1f), new(0, figure.Top * .8f, 0), 20);
            base.BeforeLoad(loadEvent);
        }
    }

    protected override IEnumerator Tell()
    {
        rays.PlayStart();
        figure.Play("HomeCheer", thenLoop: "HomeIdle");
        figure.Say(FigureCall.Cheer);
        foreach (var step in steps)
        {
            Show(step);
            yield return this.WaitForTap(PageLasts, TapSound);
            if (step.Level < Friendship.LevelsPerLap)
                continue;
            Setting(Words.Of(World, Kind.STR, NewLap), LapOf(step));
            World.FindService<ISystemSound>()?.Play(Fanfare);
            yield return this.WaitForTap(PageLasts, TapSound);
        }
    }

    private string NameOfFighter => Words.Of(World, Kind.CHARACTER_NAME, characterId);

    /// <summary>What friendship is good for. Wren needs no cards from herself.</summary>
    private string Promise =>
        characterId == CharacterID.Ondri_01_9000
            ? Words.Of(World, Texts.Cha.FriendshipGives)
            : Words.Of(World, Texts.Cha.FriendshipBrings, Friendship.LevelsPerLap, NameOfFighter);

    /// <summary>What the next heart of this lap brings.</summary>
    private string NextGift(FriendshipStep step)
    {
        if (step.Level == Friendship.LevelsPerLap || OriginalMasterCharacter.Get_property_master(characterId) is not { } kind)
            return "";
        var gifts = Friendship.GiftsOf(DataBaseRoot.Original, kind.friendship_item_group_id, step.Lap, step.Level + 1);
        var names = gifts.Select(static gift =>
            $"{UserDataRoot.Instance.ItemParameter.GetItemName((ItemCategory.Type)gift.CategoryId, gift.ItemId)} ×{Numbers.Grouped(gift.ItemCount)}"
        );
        return gifts.Count == 0 ? "" : Words.Of(World, Texts.Cha.NextHeart, string.Join(", ", names));
    }

    private void Show(FriendshipStep step)
    {
        string[] lines =
        [
            Words.Of(World, Texts.Cha.FriendshipOf, step.Total),
            NextGift(step),
            step.Total < Friendship.LevelsPerLap ? Promise : "",
        ];
        Setting(Words.Of(World, Kind.STR, Grows, NameOfFighter), string.Join('\n', lines.Where(static line => line != "")));
        foreach (var (place, heart) in friendsNodeList.Index())
            heart.Color = Style.Color(Tint.White, place < step.Level ? 1 : .2f);
        foreach (var (place, icon) in rewardItemIcons.Index())
        {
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

    /// <summary>The lap that begins now, and the arts that he can pass on from here.</summary>
    private string LapOf(FriendshipStep step)
    {
        var lap = Words.Of(World, Texts.Cha.FriendshipLap);
        var master = DataBaseRoot.Original;
        if (
            UserDataRoot.Instance.characterParameter.GetFriendshipItemData(characterId, step.Lap, step.Level)
            is not { level_type: Friendship.Teaches }
        )
            return lap;
        var arts = master.inherit_arts_master.GetData(
            OriginalMasterCharacter.Get_character_spec_master(characterId)?.inherit_arts_id ?? -1
        );
        return arts == null || master.character_arts_spec_master.GetData(arts.arts_id) is not { } spec
            ? lap
            : $"{lap}\n{Words.Of(World, Kind.STR, Inherits, Words.Of(World, Kind.ARTS_NAME, spec.arts_name_id))}";
    }
}
