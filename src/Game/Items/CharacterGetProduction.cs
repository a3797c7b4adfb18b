/*
 * Runs the screen that presents one new fighter. Setting must name the fighter before BeforeLoad,
 * which fills the names, loads card and voice, and hands on to the base class only when they are
 * there or the wait has run out. DoneStart then starts Production, which plays flash, sound,
 * voice, card and rarity banner in turn, waits for a tap and closes the scene. View leaves all
 * that Production reveals hidden, and Dispose lets go of the voice.
 */
using Vortan.Assets.Holders;
using Vortan.Assets.Sounds;
using Vortan.Data.Characters;
using Vortan.Engine.Animation;
using Vortan.Engine.Sound;

namespace Vortan.Game.Items;

/// <summary>Greets a fighter who has just joined: light, the name of the rarity, the fighter's card and voice. A touch goes on.</summary>
public sealed class CharacterGetProduction : SceneBase, IPiled, IGreat
{
    private const int CardWidth = 640,
        CardHeight = 896,
        Corner = 48;
    /// <summary>
    /// Seconds. The first is the pause between the flash and the card, the second the longest wait
    /// for a voice once the card is loaded.
    /// </summary>
    private const float MovieWaitTime = .25f,
        MostWait = 3;

    /// <summary>
    /// Ordered from the lowest rarity up. The index picks the look, the banner's words and its
    /// animation, and the length sets the highest rarity that Production can show.
    /// </summary>
    private static readonly UiKit.WordLook[] looks = [UiKit.WordLook.Silver, UiKit.WordLook.Gold, UiKit.WordLook.Prism];

    private int characterId = CharacterID.Ondri_01_9000;
    private bool isPlenty;

    public required ArtView card { get; init; }
    public required CanvasGroup cardTop { get; init; }
    public required SunFlash burst { get; init; }

    /// <summary>One for each rarity.</summary>
    public required AnimationContller[] rarityAnimations { get; init; }
    public required AnimationContller newAnimation { get; init; }
    public required Text nickNameText { get; init; }
    public required Text nameText { get; init; }
    public required Text tapText { get; init; }

    [Screen("CharacterGetProduction")]
    private static SceneObject View(UiKit ui)
    {
        var (card, burst) = (ui.Art(CardWidth, CardHeight, Corner), ui.SunFlash(1900));
        var edge = ui.Picture(
            Surfaces.Paint(
                "new fighter edge",
                CardWidth,
                CardHeight,
                default,
                30,
                static (p, box) =>
                {
                    using var shape = Shapes.Kite(box, Corner, 16);
                    p.Edge(shape, 16, Tint.White, .95f, .7f);
                }
            )
        );
        var news = ui.Tag(Texts.Com.New, (0xFFF3B0, Tint.Gold), height: 72);
        var newAnimation = ui.States(news.Owner, ("new", Move.Fade(0, 1, .1f).With(Move.Scale(2.4f, 1, .3f, Eases.OutBack))));
        // Card, edge and tag share one node, so the CanvasGroup on it shows or hides them
        // together.
        var top = ui.Node("card", CardWidth, CardHeight, card, edge, UiKit.At(news, 0, 1, 90, -20));
        // The words are looked up by FirstRarity plus the index, so those text ids must follow
        // each other in the order of the looks.
        var banners = looks
            .Select((look, rarity) => ui.BigWord(ui.Of(Kind.ELEMENT_NAME, CharacterInfo.FirstRarity + rarity), look, 980, 150))
            .ToArray();
        // "in" plays once as the banner drops from 2.6 times its size; "loop" then swells it to
        // 1.04 and back, 1.6 seconds a round.
        var rarityAnimations = banners
            .Select(banner =>
                ui.States(
                    banner.Owner,
                    ("in", Move.Fade(0, 1, .15f).With(Move.Scale(2.6f, 1, .4f, Eases.OutBack))),
                    ("loop", Move.Scale(1, 1.04f, .8f).Then(Move.Scale(1.04f, 1, .8f)).Repeat())
                )
            )
            .ToArray();
        var (nickName, name) = (
            ui.Label("", Style.Cell with { Outline = 4 }, width: 1000, align: Align.Center),
            ui.Label("", Style.Name with { Outline = 5 }, width: 1000, align: Align.Center)
        );
        nickName.Overflow = name.Overflow = Overflow.Fit;
        var tap = ui.Label(Texts.Com.TapToGoOn, Style.TapOn, Tint.White, 1000, Align.Center);
        // Hidden until the banner has landed; Production brings both back.
        tap.Enabled = news.Owner.Active = false;
        foreach (var banner in banners)
            banner.Owner.Active = false;
        // The banners all lie on the same spot, which works because Production switches on just
        // one of them.
        var page = ui.Node(
            "page",
            1080,
            1920,
            [
                UiKit.At(burst, .5f, .56f),
                UiKit.At(top, .5f, .56f),
                .. banners.Select(static banner => (Element)UiKit.At(banner, .5f, 1, 0, -240)),
                UiKit.TopLeft(nickName, 40, 1350),
                UiKit.TopLeft(name, 40, 1410),
                UiKit.TopLeft(tap, 40, 1700),
            ]
        );
        // The card starts with an alpha of 0, so that the flash comes first.
        return ui.Screen(
            animation => new CharacterGetProduction
            {
                sceneType = SceneType.Etc,
                animationContller = animation,
                card = card,
                cardTop = top.Add(new CanvasGroup { Alpha = 0 }),
                burst = burst,
                rarityAnimations = rarityAnimations,
                newAnimation = newAnimation,
                nickNameText = nickName,
                nameText = name,
                tapText = tap,
            },
            ui.Backdrop(Grounds.Night),
            page
        );
    }

    /// <summary>
    /// Production closes the scene itself, after the tap.
    /// </summary>
    protected override bool CanClose => false;

    /// <param name="isPlenty">Shows the card of an awakened fighter.</param>
    public void Setting(int characterId, bool isPlenty) => (this.characterId, this.isPlenty) = (characterId, isPlenty);

    private static character_property_master.Data? Row(int characterId) => Master.character_property_master.GetData(characterId);

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            // Without a master row the fighter's own id serves as the text id, here and for the
            // name below.
            nickNameText.Content = Words.Of(World, Kind.CHARACTER_STATNAME, Row(characterId)?.character_status_name_id ?? characterId);
            nameText.Content = Words.Of(World, Kind.CHARACTER_NAME, Row(characterId)?.character_standard_name_id ?? characterId);
            // Not waited for here, so voice and card load side by side. The loop below waits for
            // what is still missing of the voice.
            Run(CardVoice.Load(characterId));
            new UiKit(World).Enliven(card, characterId, isPlenty, Corner);
            yield return card.Show(CharacterDetailedHolder.GetCard(characterId, isPlenty));
            // Words that are late would leave the new fighter silent.
            for (var time = 0f; time < MostWait && !CardVoice.IsReady(characterId); time += World.Clock.Delta)
                yield return null;
            // Comes last, as it receives loadEvent: called earlier, it could let the scene go on
            // before the card is there.
            base.BeforeLoad(loadEvent);
        }
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Production());
    }

    public override void Dispose()
    {
        // Releases by the current characterId, so the id must not change between loading and this
        // call, or the loaded voice would stay.
        CardVoice.Release(characterId);
        base.Dispose();
    }

    private IEnumerator Production()
    {
        // Fits the rarity to the three looks: a missing row counts as 0, and 3 or more as 2.
        var rarity = Math.Clamp((int)(Row(characterId)?.character_rarity ?? 0), 0, looks.Length - 1);
        burst.PlayStart();
        // The cue is found by adding the rarity, so the cues for 1 and 2 must directly follow
        // sys_gasha_card_hero in the enum.
        World.Play(SystemCue.sys_gasha_card_hero + rarity);
        // Asked again because BeforeLoad may have given up after MostWait; the scene then goes on
        // without the voice.
        if (CardVoice.IsReady(characterId))
            CardVoice.Play(characterId);
        yield return Wait.Seconds(MovieWaitTime);
        var banner = rarityAnimations[rarity];
        (cardTop.Alpha, banner.Owner.Active) = (1, true);
        banner.Play("in");
        // Gives "in" a frame to begin, so that the loop below doesn't find it not yet playing and
        // cut it short.
        yield return null;
        while (banner.animatorIsPlaying)
            yield return null;
        banner.Play("loop", isLoop: true);
        newAnimation.Owner.Active = tapText.Enabled = true;
        newAnimation.Play("new");
        yield return this.WaitForTap(cue: SystemCue.sys_tap_xs);
        Root.CloseScene(SceneRoot.SceneChangeProductionType.Fade, closeTargetScene: this);
    }
}
