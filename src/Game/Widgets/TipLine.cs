/*
 * Draws random tips for one kind of waiting from two lists, without repeating until both are used
 * up. Show fills the lists from the master rows and draws the first tip; after that, a frame in
 * which a touch begins draws another. Until Show has been called, touches do nothing.
 */
using Vortan.Engine.Input;

namespace Vortan.Game.Widgets;

/// <summary>Something to read while the player waits. A touch brings the next one; none comes twice until all have been shown.</summary>
public sealed class TipLine : Component
{
    public const int Width = 900,
        Height = 180;
    private const int Always = 1,
        InItsTime = 2;

    private readonly Text tip;
    private readonly List<tips_master.Data> tipsPriorityList = [],
        tipsDefaultList = [];
    private Reader? reader;

    private TipLine(Text tip) => this.tip = tip;

    /// <summary>What the player waits for. The tips are about that.</summary>
    public enum Reader
    {
        /// <summary>
        /// These numbers are compared with a row's type, so they must match the data.
        /// </summary>
        Battle = 0,
        Versus = 1,
        Game = 2,
        Tandem = 4,
    }

    public static TipLine Make(UiKit ui)
    {
        var tip = ui.Label("", new TextStyle(36, 700) { Shadow = new(0, 3) }, width: Width - 20, align: Align.Center, height: 120);
        tip.Overflow = Overflow.Wrap;
        return ui.Node("tip", Width, Height, UiKit.At(ui.Heading(Texts.Com.Tip, Width), .5f, 1, 0, -20), UiKit.At(tip, .5f, 0, 0, 60))
            .Add(new TipLine(tip));
    }

    public void Show(Reader reader)
    {
        this.reader = reader;
        InitializeTips();
        UpdateTips();
    }

    public static bool IsShown(tips_master.Data row) =>
        row.show_flag == Always || row.show_flag == InItsTime && TimeFunction.IsNow(row.begin_date, row.end_date);

    protected override void OnUpdate()
    {
        if (reader != null && InputQueue.Of(World).Touches.Any(static touch => touch.Phase == TouchPhase.Began))
            UpdateTips();
    }

    private void InitializeTips()
    {
        tipsPriorityList.Clear();
        tipsDefaultList.Clear();
        foreach (var row in Master.tips_master.data)
            if (row.type == (int)reader! && IsShown(row))
                (row.priority == 1 ? tipsPriorityList : tipsDefaultList).Add(row);
    }

    private void UpdateTips()
    {
        // Priority tips go first: with two of them and three others, draws one and two are
        // priority, three to five the rest.
        var left = tipsPriorityList.Count > 0 ? tipsPriorityList : tipsDefaultList;
        if (left.Count == 0 || SceneRoot.Instance.isOpenErrorDialog)
            return;
        var next = World.Random.Next(left.Count);
        tip.Content = Words.Of(World, Kind.TIPS, left[next].localize_id);
        left.RemoveAt(next);
        // Refilled as soon as the last is taken, so an empty list above means that no row fits,
        // and the old words stay. Refilling checks the dates anew.
        if (tipsPriorityList.Count + tipsDefaultList.Count == 0)
            InitializeTips();
    }
}
