/*
 * Lays a veil over a parent object and shows one dialog box on it at a time, either the pause page
 * or the question before giving up. Build starts with the pause page, whose give-up button leads
 * on to the question; Ask starts with the question. Both get the veil from Make and the box from
 * Show, which replaces the box before it. The buttons run the callbacks they were given, and
 * nothing here takes the veil away.
 */
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>The fight rests: go on, or give up. Whoever gives up is asked once more, as a slip would cost the battle.</summary>
public sealed class BattleMenu : Component
{
    private readonly UiKit ui;
    private readonly Action onResume,
        onGiveUp;
    /// <summary>
    /// Only the pause page uses this heading; the question page is headed with the give-up text.
    /// </summary>
    private readonly TextId heading,
        question;
    /// <summary>
    /// Null until the first Show; after that it holds the one box on the veil.
    /// </summary>
    private SceneObject? box;

    private BattleMenu(UiKit ui, Action onResume, Action onGiveUp, TextId heading, TextId question) =>
        (this.ui, this.onResume, this.onGiveUp, this.heading, this.question) = (ui, onResume, onGiveUp, heading, question);

    /// <param name="isResting">Nobody strikes while the menu is open.</param>
    /// <param name="question">What giving up costs.</param>
    public static BattleMenu Build(UiKit ui, SceneObject parent, Action onResume, Action onGiveUp, bool isResting, TextId question)
    {
        var menu = Make(ui, parent, onResume, onGiveUp, isResting, question);
        menu.ShowPause();
        return menu;
    }

    /// <summary>The question alone, for whoever has a pause of his own.</summary>
    public static BattleMenu Ask(UiKit ui, SceneObject parent, Action onResume, Action onGiveUp, TextId question)
    {
        var menu = Make(ui, parent, onResume, onGiveUp, isResting: true, question);
        menu.ShowQuestion();
        return menu;
    }

    /// <summary>
    /// The veil is stretched over the parent and is a touch target itself, so touches beside the
    /// box land on it and not on what lies behind.
    /// </summary>
    private static BattleMenu Make(UiKit ui, SceneObject parent, Action onResume, Action onGiveUp, bool isResting, TextId question)
    {
        var veil = ui.Node("pause", 0, 0);
        veil.SetParent(parent, keepWorld: false);
        veil.Rect.Stretch();
        veil.Add(new Image { Color = Color.Hex(0x24174A, .72f), IsTouchTarget = true });
        return veil.Add(new BattleMenu(ui, onResume, onGiveUp, isResting ? Texts.Btl.Pause : Texts.Btl.FightGoesOn, question));
    }

    private void ShowPause() =>
        Show(
            800,
            ui.Of(heading),
            ui.Of(Texts.Btl.Continue),
            onResume,
            ui.Of(Texts.Btl.GiveUp),
            ShowQuestion,
            ui.Of(Texts.Btl.ControlsHint),
            ui.Of(Texts.Btl.KeysHint)
        );

    /// <summary>
    /// Fighting on calls onResume directly and does not lead back to the pause page.
    /// </summary>
    private void ShowQuestion() =>
        Show(520, ui.Of(Texts.Btl.GiveUp), ui.Of(Texts.Btl.FightOn), onResume, ui.Of(Texts.Btl.GiveUp), onGiveUp, ui.Of(question));

    private void Show(float height, Phrase heading, Phrase main, Action onMain, Phrase other, Action onOther, params Phrase[] words)
    {
        // Without this the pause page would stay beneath the question, as both hang on the same
        // owner.
        box?.Destroy();
        var (resume, giveUp) = (ui.Button(main, ButtonLook.Primary, 480, icon: "play"), ui.Button(other, ButtonLook.Night, 340));
        resume.AddOnClickEvent(onMain);
        giveUp.AddOnClickEvent(onOther);
        var text = ui.Column(28, [.. words.Select(line => (Element)ui.Paragraph(line, 800, align: Engine.Text.Align.Center))]);
        (box, var title) = ui.DialogBox(
            940,
            height,
            UiKit.At(text, .5f, .5f, 0, 20),
            UiKit.At(giveUp, .5f, 0, -250, 110),
            UiKit.At(resume, .5f, 0, 190, 110)
        );
        title.Content = heading;
        box.SetParent(Owner, keepWorld: false);
        UiKit.At(box, .5f, .5f);
        ui.DialogStates(box).Play("in");
    }

    /// <summary>Great words and faces that come meanwhile sail behind it.</summary>
    protected override void OnUpdate()
    {
        // Sets the index only when a later sibling exists: with four children and the menu at
        // index 2, it moves to 3 and then rests.
        if (Owner.Parent is { } parent && Owner.SiblingIndex != parent.Children.Count - 1)
            Owner.SiblingIndex = parent.Children.Count - 1;
    }
}
