/*
 * Shows the lines already spoken in a scenario as a scrolling dialog. View builds it empty;
 * Setting must then hand over the engine, whose backlog it turns into rows through Row. Rows with
 * a voice also get a key, recorded in a list together with its animator. A click only starts the
 * sound and notes the entry, while OnUpdate compares that note with what the engine is playing and
 * moves the keys to match.
 */
using Vortan.Engine.Animation;
using Vortan.Scenario.Play;

namespace Vortan.Game.Scenario;

/// <summary>What was said so far. It opens at its foot, where the latest line stands. Words that were heard can be heard again.</summary>
public sealed class StoryDemoBackLogManager : DialogBase
{
    private const float Width = 980,
        Height = 1560,
        RowWidth = 880,
        TextWidth = 800,
        VoiceWidth = 70;
    /// <summary>
    /// Group names the sounds that this dialog starts and stops. Playing and Silent are animator
    /// states, added in Row and chosen in OnUpdate.
    /// </summary>
    private const string Group = "BackLog",
        Playing = "StoryD_Sound",
        Silent = "StoryD_SoundNone";

    /// <summary>The keys that let a line be heard again.</summary>
    private readonly List<(BacklogEntry Entry, Animator Sign)> voices = [];
    /// <summary>
    /// Empty until Setting is called, which is why Dispose asks for null although the type does not
    /// admit it.
    /// </summary>
    private ScenarioEngine engine = null!;
    /// <summary>
    /// The entry whose key was pressed last, or null once its sound has ended.
    /// </summary>
    private BacklogEntry? heard;

    public required ScrollView scroll { get; init; }

    [Screen("StoryDemoBackLog")]
    private static SceneObject View(UiKit ui)
    {
        // The list takes what title and close key leave: 1560 - 132 - 220 = 1208 high, and 20
        // wider than a row.
        var scroll = ui.Scroll(RowWidth + 20, Height - 132 - 220, 0);
        var close = ui.CloseButton();
        close.Owner.Add(new FirstFocus());
        var (box, title) = ui.DialogBox(
            Width,
            Height,
            UiKit.At(scroll, .5f, 1, 0, -152 - scroll.Owner.Rect.Height / 2),
            UiKit.At(close, .5f, 0, 0, 104)
        );
        title.Content = ui.Of(Texts.Com.WhatWasSaid);
        return ui.Dialog(
            box,
            new StoryDemoBackLogManager
            {
                animationContller = ui.DialogStates(box),
                dialogTitle = title,
                scroll = scroll,
                buttons = [close],
            }
        );
    }

    public void Setting(ScenarioEngine engine)
    {
        this.engine = engine;
        // The animators in this list belong to the rows destroyed below, so both must go together,
        // or OnUpdate would still reach for the old ones.
        voices.Clear();
        // Walks over a copy, as destroying a row can change the list of children.
        foreach (var row in scroll.Content.Owner.Children.ToArray())
            row.Destroy();
        // The layout comes later than this.
        scroll.Content.Height = 0;
        foreach (var entry in engine.Backlog.Entries)
        {
            var row = Row(entry);
            row.SetParent(scroll.Content.Owner);
            // The height is summed by hand: rows of 140 and 184 give 324. The scroll position set
            // at the end needs this sum.
            scroll.Content.Height += row.Rect.Height;
        }
        if (engine.Backlog.Entries.Count == 0)
            Root.Ui.Paragraph(Words.Of(World, Texts.Com.NothingSaidYet), TextWidth, color: Tint.Soft, align: Align.Center)
                .Owner.SetParent(scroll.Content.Owner);
        scroll.NormalizedPosition = new(0, 1);
    }

    public override void Dispose()
    {
        // Stops a voice that is still running when the dialog closes; a dialog that never got an
        // engine has nothing to stop.
        engine?.Sounds?.StopGroup(Group);
        base.Dispose();
    }

    /// <summary>The key of the line that is heard moves.</summary>
    protected override void OnUpdate()
    {
        base.OnUpdate();
        // Without Sounds the comparison gives null, which also counts as not playing.
        if (heard != null && engine.Sounds?.IsPlaying(Group, heard.Voice) != true)
            heard = null;
        // A state is started only when it differs from the present one, so a running movement is
        // not begun anew each frame.
        foreach (var (entry, sign) in voices)
            if (sign.StateName() != (entry == heard ? Playing : Silent))
                sign.Play(entry == heard ? Playing : Silent);
    }

    private SceneObject Row(BacklogEntry entry)
    {
        var ui = Root.Ui;
        // A name needs room above the words. With words 100 high, a row is 66 + 100 + 18 = 184
        // with a name and 140 without.
        var top = entry.Name == "" ? 22 : 66;
        var words = ui.Paragraph(
            entry.Text,
            entry.Voice == "" ? TextWidth : TextWidth - VoiceWidth,
            new TextStyle(36, 600) { Emoji = StoryDemoAssets.Emoji }
        );
        // A thinner one would fall between the pixels of a small window.
        var line = ui.Node("line", RowWidth, 3).Add(new Image { Color = Style.Color(Tint.Paper3) });
        var row = ui.Node(
            "row",
            RowWidth,
            top + words.Owner.Rect.Height + 18,
            UiKit.TopLeft(words, 40, top),
            UiKit.TopLeft(line, 0, top + words.Owner.Rect.Height + 16)
        );
        if (entry.Name != "")
            UiKit
                .TopLeft(ui.Label(entry.Name, new TextStyle(32, 900) { Lean = .14f, Emoji = StoryDemoAssets.Emoji }, 0x6A3FC0, 600), 40, 18)
                .SetParent(row);
        // Rows without a voice end here and never enter the list that OnUpdate walks.
        if (entry.Voice == "")
            return row;
        var again = ui.IconButton("play", size: 64);
        again.onClick += () =>
        {
            // Stopping the group first keeps two lines from sounding over each other.
            engine.Sounds?.StopGroup(Group);
            engine.Sounds?.Play(Group, entry.Voice);
            heard = entry;
        };
        var place = ui.Node("voice", 64, 64, again);
        var sign = place.Add(new Animator());
        // Brings a key back to its full size when its pulse is cut off halfway.
        sign.AddState(Silent, Move.Scale(1, 1, .1f));
        sign.AddState(Playing, Move.Scale(1, 1.2f, .3f, Eases.InOutSine).Then(Move.Scale(1.2f, 1, .3f, Eases.InOutSine)).Repeat());
        sign.Play(Silent);
        voices.Add((entry, sign));
        UiKit.TopLeft(place, RowWidth - 90, 12).SetParent(row);
        return row;
    }
}
