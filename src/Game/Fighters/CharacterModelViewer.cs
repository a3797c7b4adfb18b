/*
 * Shows one fighter's figure, with turning and zooming handled by a FigureHand. A caller names the
 * fighter through Setting before the page shows; Show then readies the view, camera and form and
 * starts the Come routine, which loads the figure and, for the hero in a form, an aura and its
 * hum. OnUpdate pauses that hum while another scene is on top, and FadeoutStart stops routine and
 * sound.
 */
using Vortan.Assets.Holders;
using Vortan.Assets.Sounds;
using Vortan.Game.Battle;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Fighters;

/// <summary>A fighter alone, to turn and to zoom. A touch leads back.</summary>
public sealed class CharacterModelViewer(PageFrame frame) : OverPage(frame)
{
    /// <summary>
    /// At 0.75 degrees a pixel, 480 pixels make a full turn.
    /// </summary>
    private const float FirstTurn = 8,
        DegreesPerPixel = 360 / 480f,
        Height = 1880,
        BuiltHeight = 1300;

    private int characterId = CharacterID.Ondri_01_9000;
    private int? heroForm;
    private Routine? coming;
    /// <summary>
    /// Playback index of the aura's hum. Below zero none has been started, and OnUpdate leaves the
    /// sounds alone.
    /// </summary>
    private int hum = -1;

    public required FigureHand hand { get; init; }

    /// <summary>Nearer and back; one of them is there at a time.</summary>
    public required ButtonExpansion[] scaleBtns { get; init; }

    /// <param name="heroForm">Shows the hero in this form instead of the worn one.</param>
    public void Setting(int characterId, int? heroForm = null) => (this.characterId, this.heroForm) = (characterId, heroForm);

    [Screen("CharacterModelViewer")]
    private static SceneObject View(UiKit ui)
    {
        // Filled by the factory at the end; the handlers read it only when a touch arrives.
        CharacterModelViewer page = null!;
        var figure = ui.Figure(1080, BuiltHeight);
        figure.Owner.Add(new TouchArea());
        var hand = figure.Owner.Add(new FigureHand { figure = figure, DegreesPerPixel = DegreesPerPixel });
        hand.Touched += () => page.SceneCloseAction();
        ButtonExpansion[] scales = [ui.IconButton("plus", size: 96), ui.IconButton("minus", size: 96)];
        // Index 0 is plus and goes nearer, index 1 is minus and goes back. Both sit on the same
        // spot, so OnUpdate has to keep one of them hidden.
        foreach (var (i, button) in scales.Index())
            button.onClick += () => page.hand.Approach(isNear: i == 0);
        return ui.Page(
            [
                ui.Backdrop(Grounds.Day),
                UiKit.TopLeft(figure, 0, 1920 - Height),
                .. scales.Select(static button => (Element)UiKit.TopLeft(button, 956, 1780)),
            ],
            PageKind.Over,
            "",
            frame => page = new CharacterModelViewer(frame) { hand = hand, scaleBtns = scales }
        );
    }

    protected override void Show()
    {
        Title = Words.Of(
            World,
            Kind.CHARACTER_NAME,
            Master.character_property_master.GetData(characterId)?.character_standard_name_id ?? characterId
        );
        // The view is taller here, with the fighter in its middle.
        hand.figure.Owner.Rect.Height = Height;
        UiKit.TopLeft(hand.figure, 0, 1920 - Height);
        hand.Reset(FirstTurn);
        hand.Look();
        hand.figure.Camera.Soften();
        hand.figure.Form = heroForm;
        // A routine left from an earlier Show would go on loading beside the new one.
        coming?.Stop();
        coming = Run(Come());
    }

    /// <summary>One of the hero's forms has its wisps around her and hums, as in fights.</summary>
    private IEnumerator Come()
    {
        const string Sheet = BattleCueSheetManager.commonCueSheetName;
        var figure = hand.figure;
        yield return figure.Show(characterId, "HomeIdle", FirstTurn);
        // The aura is for the hero in a form above 0. A passed heroForm wins over the worn one, so
        // 0 shows her plain even while she wears form 2. Without the hip bone there is nothing to
        // tie the effect to.
        if (
            characterId != CharacterID.Ondri_01_9000
            || (heroForm ?? HeroLook.Now.Form) <= 0
            || figure.Animator?.Owner.FindDeep("b_C_Pelvis") is not { } hips
        )
            yield break;
        new BattleEffects(figure.Camera.Owner.Parent!, () => World.Clock.Delta).Play(
            "FormAura",
            FigureView.WindOf(characterId),
            hips.Transform.Position,
            Quaternion.Identity,
            hips
        );
        // The sheet has to be loaded before its cue can be played.
        yield return AssetHolderRoot.Instance.LoadCueSheet(Sheet, isAhead: true);
        hum = Sounds.PlaySound(Sheet, CharacterSoundPlayer.FormAura);
    }

    private SoundPlayer Sounds => GetOrAdd<SoundPlayer>();

    public override void FadeoutStart()
    {
        coming?.Stop();
        Sounds.StopSoundAll();
        base.FadeoutStart();
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        (scaleBtns[0].Owner.Active, scaleBtns[1].Owner.Active) = (!hand.IsNear, hand.IsNear);
        if (hum < 0)
            return;
        if (Root.currentScene == this)
            Sounds.ResumeSoundByPlaybackIndex(hum);
        else
            Sounds.PauseSoundByPlaybackIndex(hum);
    }
}
