/*
 * Builds the card for one fighter and keeps its stars, gauge and count in step with a number of
 * ribbons. Make lays out the parts, SetIcon picks the fighter and shows what the player holds, and
 * Play then counts from an old number to a new one. Both go through ShowCount, which looks up the
 * star thresholds and passes the rank to ShowStars. SetIcon has to come before Play, because the
 * thresholds are looked up by the stored characterId.
 */
using Vortan.Data.Rules;
using Vortan.Engine.Animation;
using Vortan.Game.Items;

namespace Vortan.Game.Growth;

/// <summary>Who gets ribbons: name, stars, and how many ribbons are missing for the next star.</summary>
public sealed class RibbonCharacterView : Component
{
    /// <summary>
    /// Seconds for one run up to the next star, however many ribbons it covers, then the pause
    /// after a star is gained.
    /// </summary>
    private const float AnimationSeconds = .2f,
        StarWait = .1f;

    private const int StarSize = 36;

    /// <summary>The stars from the eighth on take the places of the first, in another colour.</summary>
    private static readonly uint[] starColors = [Tint.Gold, Tint.Coral];

    private int characterId = CharacterID.Invalid;

    public required FrameIcon icon { get; init; }

    /// <summary>The fighter's own ribbon. A touch explains it.</summary>
    public required FrameIcon ribbon { get; init; }
    public required Text charaName { get; init; }
    public required (Image Picture, AnimationContller Gleam)[] stars { get; init; }
    public required Text shardNum { get; init; }
    public required CommonGage gauge { get; init; }

    public static RibbonCharacterView Make(UiKit ui, float width)
    {
        const float Left = 206,
            Right = 156;
        var (icon, ribbon) = (ui.FrameIcon(150), ui.FrameIcon(108));
        var name = ui.Label("", Style.Cell, Tint.Text, 400);
        var stars = Enumerable.Range(0, PlentyFunction.PLENTY_ABLE_RANK).Select(_ => Star()).ToArray();
        var (count, gauge) = (
            ui.Label("", Style.Caption, Tint.Soft, width - Left - Right, Align.Right),
            ui.GaugeBar(width - Left - Right, 32, (Tint.GoldHigh, Tint.Gold), 0)
        );
        name.Overflow = Overflow.Fit;
        var row = ui.Row(0, [.. stars.Select(static star => (Element)star.Picture)]);
        // The newest star ends where the gauge does.
        row.Get<LayoutGroup>()!.Align = new(1, .5f);
        var view = ui.Surface(
            Surfaces.Paper(),
            width,
            184,
            UiKit.TopLeft(icon, 26, 17),
            UiKit.TopLeft(name, Left, 24),
            UiKit.TopLeft(row, width - Right - stars.Length * StarSize, 28),
            UiKit.TopLeft(ribbon, width - Right + 24, 38),
            UiKit.TopLeft(gauge, Left, 86),
            UiKit.TopLeft(count, Left, 124)
        );
        return view.Owner.Add(
            new RibbonCharacterView
            {
                icon = icon,
                ribbon = ribbon,
                charaName = name,
                stars = stars,
                shardNum = count,
                gauge = gauge,
            }
        );

        (Image Picture, AnimationContller Gleam) Star()
        {
            // The white copy is a child of the star, so it scales with the star when JumpIn
            // enlarges it and disappears when ShowStars hides it.
            var (star, shine) = (ui.Node("star", StarSize, StarSize).Add(new Image()), ui.Icon("star", StarSize, Tint.White));
            shine.Owner.SetParent(star.Owner);
            // One round takes 1.9 seconds: .2 to brighten, .4 to fade and 1.3 at zero opacity as a
            // rest before the repeat.
            var gleam = ui.States(
                shine.Owner,
                ("gleam", Move.Fade(0, .6f, .2f).Then(Move.Fade(.6f, 0, .4f)).Then(Move.Fade(0, 0, 1.3f)).Repeat())
            );
            return (star, gleam);
        }
    }

    /// <summary>Empty when the player doesn't have such a fighter.</summary>
    public void SetIcon(int id)
    {
        characterId = id;
        var unit = Player.unit.GetUnit(id);
        if (unit == null)
            icon.ShowEmpty();
        else
            icon.ShowOwn(id);
        ribbon.Owner.Active = unit != null;
        if (unit != null)
            ribbon.ShowItem(ItemCategory.Type.SHARD, id);
        charaName.Content = unit == null ? Words.Of(World, Texts.Slb.NobodyChosen) : Words.Of(World, Kind.CHARACTER_NAME, id);
        // Needs characterId from above. Without a unit the count is null, which shows zeros and no
        // stars, unlike a fighter who merely has 0 ribbons.
        ShowCount(unit?.shardCount);
    }

    /// <summary>Ribbons beyond the last star don't count.</summary>
    public static int Counted(int characterId, int ribbons) =>
        Math.Min(
            ribbons,
            UserDataRoot.Instance.characterParameter.GetShardMasterData(characterId, int.MaxValue, isNext: false)?.shard_num ?? 0
        );

    /// <summary>Ribbons run into the gauge, and each time it is full the fighter gains a star. A touch goes to the end.</summary>
    public IEnumerator Play(SceneBase page, int before, int after)
    {
        after = Counted(characterId, after);
        var (sounds, isSkipped) = (World.FindService<ISystemSound>(), false);
        var skip = Run(page.WaitForTap(() => isSkipped = true));
        // Each round runs to the next star or to the end, whichever is nearer. With stars at 50
        // and 100, going from 30 to 120 gives 30 to 50, 50 to 100 and 100 to 120, with a leap
        // after the first two. If nothing was gained, the loop is passed over and only the final
        // count is shown.
        for (var from = before; from < after && !isSkipped; )
        {
            // A next star must exist here: after was capped at the last star's threshold, and from
            // is still below it.
            var next = UserDataRoot.Instance.characterParameter.NextStar(characterId, from)!.shard_num;
            var to = Math.Min(after, next);
            sounds?.Play(SystemCue.sys_GashaResult_Exp);
            var run = Tween.Between(this, from, to, AnimationSeconds, value => ShowCount((int)value));
            while (!run.IsDone && !isSkipped)
                yield return null;
            run.Stop();
            sounds?.Stop(SystemCue.sys_GashaResult_Exp);
            from = to;
            // Only a run that ended exactly on a threshold earns the leap. After a touch, the loop
            // condition ends the loop.
            if (isSkipped || to != next)
                continue;
            sounds?.Play(SystemCue.sys_GashaResult_Effect);
            JumpIn();
            yield return Wait.Seconds(StarWait);
        }
        // Ends the wait for a touch if none came, then shows the exact result, which a skipped run
        // hasn't reached.
        skip.Stop();
        ShowCount(after);
    }

    private void ShowCount(int? ribbons)
    {
        if (ribbons is not { } count)
        {
            gauge.Setup(0);
            shardNum.Content = "0000 / 0000";
            ShowStars(0);
            return;
        }
        var parameter = UserDataRoot.Instance.characterParameter;
        var (reached, next) = (parameter.GetShardMasterData(characterId, count, isNext: false), parameter.NextStar(characterId, count));
        // Thresholds are totals, so the gauge measures only the stretch between two stars. With
        // stars at 50 and 100, 80 ribbons fill (80 - 50) / (100 - 50) = .6, while the text reads
        // 80 / 100. After the last star the gauge stays full and the text repeats that star's
        // threshold.
        var from = reached?.shard_num ?? 0;
        ShowStars(reached?.chara_rank ?? 0);
        gauge.Setup(next == null ? 1 : (float)(count - from) / Math.Max(1, next.shard_num - from));
        shardNum.Content = $"{Numbers.Grouped(count)} / {Numbers.Grouped(next?.shard_num ?? from)}";
    }

    private void ShowStars(int count)
    {
        // Number of oldest stars that no longer fit. If the row holds 7 and the fighter has 9,
        // first is 2: places 0 to 4 show the third to seventh star in gold, places 5 and 6 the
        // eighth and ninth in coral.
        var first = Math.Max(0, count - stars.Length);
        foreach (var (i, star) in stars.Index())
        {
            // Must be read before the next line overwrites it.
            var isNew = !star.Picture.Owner.Active;
            star.Picture.Owner.Active = first + i < count;
            star.Picture.Sprite = Surfaces.Icon("star", StarSize, starColors[first + i < stars.Length ? 0 : 1]);
            // Restarts the whole row, since a star that joined later would gleam out of step. When
            // several appear at once, the call for the last of them comes when all are visible.
            if (isNew && star.Picture.Owner.Active)
                Gleam();
        }
    }

    /// <summary>All stars gleam in step, from the beginning.</summary>
    private void Gleam()
    {
        foreach (var (_, gleam) in stars)
            gleam.Play("gleam", isLoop: true);
    }

    /// <summary>The newest star leaps into its place.</summary>
    private void JumpIn()
    {
        // Places fill from the left, so the last active one holds the newest star. Last throws if
        // none is active, so a star must be shown before this is called.
        var star = stars.Last(static star => star.Picture.Owner.Active).Picture;
        Tween.Between(star, 2.6f, 1, .3f, scale => star.Transform.LocalScale = new(scale, scale, 1), Eases.OutBack);
        Gleam();
    }
}
