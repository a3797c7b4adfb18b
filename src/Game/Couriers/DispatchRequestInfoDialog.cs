/*
 * Shows the details of one slip in a box that the player closes again. The caller gives the job
 * and its expiration time through Setting before Show runs; Show then fills the card, the facts,
 * the suited fighters and the possible gains from them. RestOf is static because the list of slips
 * uses it too, so both word the remaining time alike.
 */
namespace Vortan.Game.Couriers;

/// <summary>Everything about one slip: what it costs, who does it well, and what it may bring.</summary>
public sealed class DispatchRequestInfoDialog(BoxFrame frame) : BoxDialog(frame)
{
    private int job;
    /// <summary>
    /// Unix time of the end; 0 or less stands for a slip without one.
    /// </summary>
    private long expirationTime;

    public required DispatchItemView itemView { get; init; }
    public required Text facts { get; init; }
    public required SuitedFighters suited { get; init; }
    public required ThingList<ItemParamData> rewards { get; init; }

    public void Setting(int dispatchItemId, long dispatchItemExpirationTime)
    {
        job = dispatchItemId;
        expirationTime = dispatchItemExpirationTime;
    }

    [Screen("DispatchRequestInfoDialog")]
    private static SceneObject View(UiKit ui)
    {
        var view = DispatchItemView.Build(ui, BoxDialogs.Inner);
        var facts = ui.Paragraph("", BoxDialogs.Inner, Style.Body);
        var suited = SuitedFighters.Make(ui, BoxDialogs.Inner, Tint.Text);
        var rewards = ui.Icons<ItemParamData>(
            static (thing, icon) => Items.ItemIcons.ShowItem(icon, thing),
            columns: 4,
            size: 170,
            width: BoxDialogs.Inner
        );
        rewards.Least = 0;
        var close = ui.Button(Texts.Com.Close, ButtonLook.Night, 400, 112);
        close.Owner.Add(new FirstFocus());
        return ui.Box(
            Texts.Com.Details,
            frame => new DispatchRequestInfoDialog(frame)
            {
                itemView = view,
                facts = facts,
                suited = suited,
                rewards = rewards,
                buttons = [close],
            },
            view,
            facts,
            suited,
            ui.Paragraph(Texts.Adv.MayBring, BoxDialogs.Inner, Style.Body),
            rewards,
            close
        );
    }

    /// <summary>How long a slip can still be used; nothing for one that stays.</summary>
    public static string RestOf(World world, int job, long expirationTime)
    {
        // An expiration time alone isn't enough: the job must also have a play_limit above 0. The
        // pattern fails for a missing master row as well, so an unknown job gives an empty text,
        // too.
        if (expirationTime <= 0 || Master.dispatch_master.GetData(job) is not { play_limit: > 0 })
            return "";
        var rest = TimeFunction.FromUnixTime(expirationTime) - TimeFunction.NowDateTime;
        // GetIsViewTimeSpan may refuse the rest; the caller then gets the same empty text as for a
        // slip without an end.
        return GeneralFunction.GetIsViewTimeSpan(rest)
            ? GeneralFunction.MakeTimeSpanText(world, rest, GeneralFunction.TimeSpanTextOption.DispatchLimit)
            : "";
    }

    protected override void Show()
    {
        // A job of 0 means there is nothing to show, and the box stays as it was built.
        if (job == 0)
            return;
        // Called without terms, because duration and price stand in the facts below the card.
        itemView.Setup(job);
        string[] lines =
        [
            RestOf(World, job, expirationTime),
            DispatchFunction.TermsOf(World, job),
            Words.Of(World, Texts.Adv.UpToFighters, DispatchFunction.MostFighters(job)),
        ];
        // Empty lines are dropped before joining. A slip without a limit therefore has two lines,
        // terms and fighters, and no blank one on top.
        facts.Content = string.Join("\n", lines.Where(static line => line != ""));
        suited.Show(job);
        rewards.Show(DispatchFunction.GainsOf(job));
    }
}
