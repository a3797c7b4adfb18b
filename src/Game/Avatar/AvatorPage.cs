/*
 * Lets the player change the hero's clothes, accessories or form, and tries each on a figure
 * before anything is saved. The abstract page owns the flow: Build lays out stage, list and
 * button, Load copies the saved look into Chosen, a press in the list reaches Choose, and the
 * button runs Decide, which saves and then leaves. Chosen is the shared state: rows, figure,
 * saving and the question before leaving depend on it, so a selection must go through it. One
 * subclass handles clothes and accessories on two tabs, the other handles forms with light, bolts
 * and confetti.
 */
using Vortan.Data.Characters;
using Vortan.Engine.Animation;
using Vortan.Game.Fighters;
using Vortan.Game.Home;
using Vortan.Game.Tutorial;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Avatar;

/// <summary>A page that previews a change of the hero and saves it on request.</summary>
public abstract class AvatorPage(PageFrame frame) : MenuPage(frame)
{
    public required FigureView figure { get; init; }
    public required ThingList<int> choices { get; init; }
    public required ButtonExpansion decideButton { get; init; }

    /// <summary>Everything but the stage.</summary>
    private SceneObject[] controls = [];

    /// <summary>The words of the button that leaves only the hero on the page.</summary>
    public Text? previewWords { get; init; }

    /// <summary>Only the hero is on the page.</summary>
    protected bool isPreview { get; private set; }

    /// <summary>The look with the current selection.</summary>
    protected HeroLook Chosen { get; set; }

    /// <summary>
    /// ChangeSceneCheckProc asks this when Chosen differs from the saved look, so each page names
    /// the loss in its own words.
    /// </summary>
    protected abstract TextId LeaveQuestion { get; }

    /// <summary>The form in which the hero stands on the page.</summary>
    protected virtual int ShownForm => Chosen.Form;

    /// <summary>A stage on which the player can turn the hero.</summary>
    internal static (SceneObject Stage, FigureView Figure, FigureHand Hand) Stand(UiKit ui, float height)
    {
        // The first two are shares of the stage's height: at 640 the ring is 460.8 wide and offset
        // by 35.2. A drag of 480 pixels turns the hero once around, which is .75 degrees per
        // pixel.
        const float ringWidth = .72f,
            feet = .055f,
            FullTurn = 480;
        var figure = ui.Figure(1024, height);
        figure.Owner.Add(new TouchArea());
        // Aim is a callback so that a page can replace it: AvatorCustomize puts in one that
        // follows its current tab.
        var hand = figure.Owner.Add(
            new FigureHand
            {
                figure = figure,
                Zooms = false,
                DegreesPerPixel = 360f / FullTurn,
                Aim = () => LookAt(figure),
            }
        );
        hand.Touched += () => figure.Play("HomeGreet", thenLoop: "HomeIdle");
        // The ring's height comes from its width times the picture's own ratio, so it isn't
        // distorted: a picture of 200 by 50 becomes 460.8 by 115.2 on a stage of 640.
        var ring = Moments.MomentStage.Ground();
        var stage = ui.Node(
            "stage",
            1024,
            height,
            UiKit.At(ui.Picture(ring, height * ringWidth, height * ringWidth * ring.Size.Y / ring.Size.X), .5f, 0, 0, height * feet),
            UiKit.TopLeft(figure, 0, 0)
        );
        return (stage, figure, hand);
    }

    /// <summary>The whole hero, with her feet on the ring.</summary>
    internal static readonly FigureAim Whole = new(new(0, 1.08f, 4.7f), new(0, 1, 0), 26.8f);

    /// <summary>
    /// Both the hand's first Aim and Load come here, so a page opens with the view to which its
    /// hand returns.
    /// </summary>
    internal static void LookAt(FigureView figure) => figure.Look(Whole.From, Whole.At, Whole.FieldOfView).Camera.Soften();

    /// <summary>How a page that was just left showed the hero, and how the player had turned her.</summary>
    internal sealed class LastView
    {
        public (FigureAim Aim, float Turn)? Left { get; set; }
    }

    /// <summary>
    /// FadeoutStart hands this view on. A page that moves the camera must override it, or the view
    /// handed on would not be the one on the screen.
    /// </summary>
    protected virtual FigureAim Pose => Whole;

    /// <summary>The menu of these pages goes on from there.</summary>
    public override void FadeoutStart()
    {
        // Stored before the base starts to leave. Root keeps it, so that a page without a
        // reference to this one can read it.
        Root.State<LastView>().Left = (Pose, figure.Get<FigureHand>()!.Turned);
        base.FadeoutStart();
    }

    /// <summary>Moves to another view of the hero, who turns to the front. Meanwhile nothing can be touched.</summary>
    internal static IEnumerator Glide(FigureView figure, FigureAim start, FigureAim end, float turn = 0)
    {
        const float Time = .2f;
        // Works only on a figure with a FigureHand, as Stand makes it.
        var hand = figure.Get<FigureHand>()!;
        // The yield stands inside the using, so the block on input lasts as long as the tween. A
        // touch in that time could turn the hero against the reset below.
        using (GeneralRoot.Instance.UIRay.ActiveScope())
            yield return Tween.Run(
                figure,
                Time,
                share =>
                {
                    // The turn runs back to 0 along with the camera: from 90 it is 45 at a share
                    // of .5. With the default of 0 the hero faces the front from the first step.
                    hand.Reset(float.Lerp(turn, 0, share));
                    figure.Look(
                        Vector3.Lerp(start.From, end.From, share),
                        Vector3.Lerp(start.At, end.At, share),
                        float.Lerp(start.FieldOfView, end.FieldOfView, share)
                    );
                },
                Eases.Named("easeOutQuad")
            );
    }

    /// <summary>
    /// The subclass's create gets the finished parts and must return the page that holds them. What
    /// tools returns stands between the tabs and the list, while details and hold add further ways
    /// to press a row.
    /// </summary>
    protected static SceneObject Build(
        UiKit ui,
        Phrase title,
        TabButtonGroup? tabs,
        Action<int, RowCell> fill,
        Func<PageFrame, FigureView, ThingList<int>, ButtonExpansion, AvatorPage> create,
        Func<ThingList<int>, SceneObject> tools,
        Action<int>? details = null,
        Action<int>? hold = null,
        float height = 640
    )
    {
        // Stays null until ui.Page calls the factory below. The handlers capture the variable, not
        // its value, so they reach the page once it exists, and one called earlier would fail.
        AvatorPage page = null!;
        var (stage, figure, _) = Stand(ui, height);
        var list = ui.Rows<int>(fill, id => page.Choose(id), details, height: 140, hold: hold);
        var decide = ui.Button(Texts.Com.Choose, width: 640, height: 120, icon: "check");
        decide.onClick += () => page.Run(page.Decide());
        // The stage is left out, so that ShowPreview, which switches these parts off, leaves the
        // hero on the page. Without tabs the array starts with the tools.
        SceneObject[] controls = [.. tabs == null ? Array.Empty<SceneObject>() : [tabs.Owner], tools(list), list.Owner, decide.Owner];
        return ui.Page(
            title,
            frame =>
            {
                page = create(frame, figure, list, decide);
                // Build sets this itself, because the field is private and the subclass that
                // creates the page can't reach it.
                page.controls = controls;
                return page;
            },
            [stage, .. controls.Select(static part => (Element)part)]
        );
    }

    /// <summary>A button on the stage that leaves only the hero on the page.</summary>
    /// <returns>The button's words.</returns>
    protected static Text AddPreview(UiKit ui, FigureView figure, Func<AvatorPage> page)
    {
        // The page comes as a function because the button is made before the page exists. It is
        // asked for at each press.
        var preview = UiKit.At(ui.IconButton("eye", Texts.Cus.HideMenu, size: 96), 1, 1, -60, -60);
        preview.onClick += () => page().ShowPreview(!page().isPreview);
        // As a child of the figure the button is not among the controls, so it stays in the
        // preview and can bring the menu back.
        preview.Owner.SetParent(figure.Owner);
        return preview.Owner.GetInChildren<Text>()!;
    }

    /// <summary>Hides everything but the hero, and shows it again.</summary>
    protected virtual void ShowPreview(bool isPreview)
    {
        // ViewBefore reads this to know whether there is a preview to end.
        this.isPreview = isPreview;
        previewWords?.Content = Words.Of(World, isPreview ? Texts.Cus.ShowMenu : Texts.Cus.HideMenu);
        foreach (var part in controls)
            part.Active = !isPreview;
        // Comes after the switches, so that the layout is worked out with the parts that are
        // active now.
        Arrange();
    }

    /// <summary>
    /// In a preview, the view before is the same page with its controls. Otherwise there is none
    /// within the page.
    /// </summary>
    protected override Action? ViewBefore => isPreview ? () => ShowPreview(false) : null;

    /// <summary>Something in the list was pressed.</summary>
    protected abstract void Choose(int id);

    /// <summary>
    /// Drops whatever was tried on earlier: Chosen becomes the saved look before Dress reads it.
    /// Overrides set up their own state and must call this too. Without user data nothing is set.
    /// </summary>
    protected override IEnumerator Load()
    {
        if (!UserDataRoot.IsExist)
            yield break;
        Chosen = HeroLook.Now;
        figure.Get<FigureHand>()!.Reset(0);
        LookAt(figure);
        Dress();
    }

    /// <summary>
    /// Takes a look into Chosen and brings list and figure in line with it. An equal look ends
    /// early without a refresh, so a caller that changed something else in the rows must refresh
    /// them itself.
    /// </summary>
    protected void TryOn(HeroLook look)
    {
        if (look == Chosen)
            return;
        // Must be worked out before Chosen is replaced. It puts the old art into the new look and
        // compares: if nothing else differs, the figure would look the same, so she only greets. A
        // costume changed from 1 to 2 makes it true, and she is dressed anew.
        var isSeen = look with { Arts = Chosen.Arts } != Chosen;
        Chosen = look;
        // Rows mark the selection from Chosen, so the refresh has to follow the assignment.
        choices.Refresh();
        if (isSeen)
            Dress();
        else
            figure.Play("HomeGreet", thenLoop: "HomeIdle");
    }

    /// <summary>Shows the selected look on the figure.</summary>
    protected Routine Dress()
    {
        (figure.Outfit, figure.Accessory, figure.Form) = (Chosen.Costume, Chosen.Accessory, ShownForm);
        // The routine is returned so that a caller can wait until the figure is there, as Change
        // does. Load and TryOn let it run on its own.
        return figure.Show(CharacterID.Ondri_01_9000, "HomeIdle");
    }

    /// <summary>
    /// Leaves only if Save has called back. If it ends without that call, isTaken stays false and
    /// the player remains on the page with the selection.
    /// </summary>
    private IEnumerator Decide()
    {
        var isTaken = false;
        yield return Save(() => isTaken = true);
        if (isTaken)
            yield return Leave();
    }

    /// <summary>
    /// An override must call onTaken once the look is kept, or Decide will not leave.
    /// </summary>
    protected virtual IEnumerator Save(Action onTaken) => Chosen.Save(onTaken);

    /// <summary>The new look is kept.</summary>
    protected virtual IEnumerator Leave()
    {
        GoBack();
        yield break;
    }

    /// <summary>Asks before an unsaved change is lost.</summary>
    public override IEnumerator ChangeSceneCheckProc()
    {
        // Looks are compared by value, so trying something on and going back to the saved choice
        // counts as no change. In that case isChangeSceneEnable is left as it was.
        if (!UserDataRoot.IsExist || Chosen == HeroLook.Now)
            yield break;
        var question = Root.WarnLoss(LeaveQuestion);
        // Waits for the player, so IsYes may be read only after this.
        yield return question;
        isChangeSceneEnable = question.IsYes;
    }
}

/// <summary>Costumes and accessories of the hero.</summary>
public sealed class AvatorCustomize(PageFrame frame) : AvatorPage(frame)
{
    /// <summary>How the hero is seen on each tab: accessories from the side.</summary>
    private static readonly FigureAim[] poses = [Whole, new(new(2.3f, 1.22f, 4.1f), new(0, 1, 0), 26.8f)];

    /// <summary>
    /// The camera of the current tab; poses stands in the order of the tabs. Glide starts from
    /// here, and Aim and Pose read it, so it has to change together with the tab.
    /// </summary>
    private FigureAim pose = Whole;

    /// <summary>Until the page is left, everything can be tried on, and the servers don't hear of it.</summary>
    private bool isDebug;

    /// <summary>For the debug menu.</summary>
    public void Setting(bool isDebug)
    {
        // Widens the list in Show to the whole tables and makes Save skip the base. Dispose clears
        // it.
        this.isDebug = isDebug;
        ReturnToOpener();
    }

    protected override FigureAim Pose => pose;

    public required TabButtonGroup tabGroup { get; init; }

    /// <summary>Only for the tab of costumes.</summary>
    public required SceneObject outfitHint { get; init; }

    /// <summary>
    /// List, rows, hint and presses depend on the tab through this: index 0 means costumes, any
    /// other accessories. A third tab would need its own case here and wherever Shelf is compared.
    /// </summary>
    private ItemCategory.Type Shelf => tabGroup.currentIndex == 0 ? ItemCategory.Type.AVATAR_COSTUME : ItemCategory.Type.AVATAR_ACCESSORY;
    private IEnumerable<int> All =>
        Shelf == ItemCategory.Type.AVATAR_COSTUME
            ? Master.item_avatar_costume.data.Select(static row => (int)row.item_id)
            : Master.item_avatar_accessory.data.Select(static row => (int)row.item_id);
    /// <summary>
    /// Read from Chosen, not from the saved look, so the marked row is what the hero is trying on.
    /// </summary>
    private int Worn => Shelf == ItemCategory.Type.AVATAR_COSTUME ? Chosen.Costume : Chosen.Accessory;
    protected override TextId LeaveQuestion => Texts.Cus.LeaveOutfit;

    /// <summary>Other forms would hide her clothes.</summary>
    protected override int ShownForm => 0;

    protected override BackSceneInfo Behind => BackSceneInfo.To<AvatorCustomizeTop>();

    [Screen("AvatorCustomize")]
    private static SceneObject View(UiKit ui)
    {
        // Has the subclass's type, which Fill, Show and pose need. The variable in Build knows
        // only the base class.
        AvatorCustomize page = null!;
        var hint = ui.Note(Texts.Cus.OutfitHint).Owner;
        var tabs = ui.TabGroup(1024, 84, Texts.Com.Outfits, Texts.Com.Accessories);
        tabs.SetOnTabChangeEvent(tab =>
        {
            page.Show();
            // Arguments are evaluated from left to right: the old pose is read as the start before
            // the assignment makes the new one the end. From tab 0 to tab 1 this moves from Whole
            // to poses[1]. If pose were set on a line before, both ends would be equal and the
            // camera would jump.
            page.Run(Glide(page.figure, page.pose, page.pose = poses[tab]));
        });
        return Build(
            ui,
            Texts.Com.Outfits,
            tabs,
            (id, row) => page.Fill(id, row),
            (frame, figure, list, decide) =>
            {
                var words = AddPreview(ui, figure, () => page);
                return page = new AvatorCustomize(frame)
                {
                    previewWords = words,
                    figure = figure,
                    choices = list,
                    decideButton = decide,
                    tabGroup = tabs,
                    outfitHint = hint,
                };
            },
            _ => hint
        );
    }

    protected override IEnumerator Load()
    {
        // The first tab and Whole belong together, since poses[0] is Whole, and the base also
        // starts with that view.
        tabGroup.Setup(0);
        pose = Whole;
        // Replaces the Aim from Stand, which knows only Whole. It reads pose at each call, so the
        // hand keeps to the current tab.
        figure.Get<FigureHand>()!.Aim = () => figure.Look(pose.From, pose.At, pose.FieldOfView);
        return base.Load();
    }

    protected override IEnumerator Save(Action onTaken)
    {
        // The usual way ends with its own yield break, or the debug steps below would run as well
        // and call onTaken again.
        if (!isDebug)
        {
            yield return base.Save(onTaken);
            yield break;
        }
        // Writes costume and accessory straight into the player's data, without the base. The
        // direct call of onTaken then lets Decide leave.
        Player.unit.avatarInfo.UpdateStyle(Chosen.Costume, Chosen.Accessory);
        onTaken();
    }

    public override void Dispose()
    {
        // The field would keep its value if the same page object were shown again.
        isDebug = false;
        base.Dispose();
    }

    protected override void ShowPreview(bool isPreview)
    {
        base.ShowPreview(isPreview);
        // The base has just switched the hint on with the other controls, so this must follow it
        // and hide the hint again on the tab of accessories. Arrange runs once more because the
        // base did its layout before this.
        outfitHint.Active = !isPreview && Shelf == ItemCategory.Type.AVATAR_COSTUME;
        Arrange();
    }

    protected override void Show()
    {
        if (!UserDataRoot.IsExist)
            return;
        // Show also runs at each change of tab. Ending the preview here sets the hint for the new
        // tab too.
        ShowPreview(false);
        // Union drops duplicates, so the default outfit appears once even if the table has it as
        // well. Owned items 7 and 3 with a default of 1 give 1, 3, 7.
        choices.Show(
            (isDebug ? All : Things.ItemsOf(Shelf).Where(static item => item.Count > 0).Select(static item => item.ItemId))
                // The default outfit is not an item.
                .Union([HeroLook.Usual])
                .Order()
        );
        choices.ScrollTo(Worn);
    }

    private void Fill(int id, RowCell row)
    {
        var look = id == Worn ? Surfaces.Cell.Selected : Surfaces.Cell.Normal;
        row.Show(Things.GetItemName(Shelf, id), Things.GetItemInfo(Shelf, id), look).Picture(icon => icon.ShowThing(Shelf, id, 0));
        // Each shelf has its own collection of new ids. Choose takes an id out, and the tag is
        // gone at the next refresh.
        var news =
            Shelf == ItemCategory.Type.AVATAR_COSTUME ? Player.Item.newParam.avatarCostumeIds : Player.Item.newParam.avatarAccessoryIds;
        if (news.Contains(id))
            row.Tag(Words.Of(World, Texts.Com.NewMark));
    }

    protected override void Choose(int id)
    {
        // A press counts as having seen the item, even if the hero already has it on.
        if (Shelf == ItemCategory.Type.AVATAR_COSTUME)
            Player.Item.newParam.RemoveCostumePartsId(id);
        else
            Player.Item.newParam.RemoveAccessoryPartsId(id);
        TryOn(Shelf == ItemCategory.Type.AVATAR_COSTUME ? Chosen with { Costume = id } : Chosen with { Accessory = id });
        // TryOn returns before its refresh if the pressed item is already on. This call removes
        // the mark of a new item in that case too.
        choices.Refresh();
    }
}

/// <summary>The forms that the hero has found in stories.</summary>
public sealed partial class AvatorFormSelect(PageFrame frame) : AvatorPage(frame)
{
    /// <summary>Seconds until the sound peaks, and how long the light stays.</summary>
    private const float Gathering = .7f,
        Shining = .35f,
        Greeting = 2.2f;

    /// <summary>The light of a change, and what strikes around her meanwhile.</summary>
    private sealed record Effect(SunFlash Light, AnimationContller[] Bolts);

    /// <summary>By their names in the tables. Any other name means the first one.</summary>
    private Dictionary<string, Effect> Effects { get; init; } = [];
    public required Confetti confetti { get; init; }

    /// <summary>To the form's values and to its card.</summary>
    public required ButtonExpansion[] moreButtons { get; init; }

    /// <summary>
    /// Goes up with each new choice. Change gets the number at its start and compares it after its
    /// waits, to learn whether the player has chosen again.
    /// </summary>
    private int changes;

    protected override TextId LeaveQuestion => Texts.Cus.LeaveForm;

    protected override BackSceneInfo Behind => BackSceneInfo.To<AvatorCustomizeTop>();

    [Screen("AvatorFormSelect")]
    private static SceneObject View(UiKit ui)
    {
        AvatorFormSelect page = null!;
        return Build(
            ui,
            Texts.Com.Forms,
            null,
            (id, row) => page.Fill(id, row),
            (frame, figure, list, decide) =>
            {
                var words = AddPreview(ui, figure, () => page);
                var confetti = ui.Confetti();
                Dictionary<string, Effect> effects = new()
                {
                    ["FormWind"] = new(ui.SunFlash(1000), []),
                    ["FormStorm"] = new(ui.SunFlash(1000, 0xB78CFF), Bolts(ui)),
                };
                var (detail, picture) = (ui.IconButton("info", size: 96), ui.IconButton("film", Texts.Cha.Picture, size: 96));
                detail.onClick += () => page.Explain(page.Chosen.Form);
                picture.onClick += () =>
                    page.Root.Over<CharacterDetailed>(details => details.Setting(CharacterID.Ondri_01_9000, heroForm: page.Chosen.Form));
                // These parts hang on the figure and not in the controls, so the base doesn't hide
                // them in a preview. The override of ShowPreview switches off the two buttons
                // through moreButtons, while light, bolts and confetti can still be seen.
                Component[] parts =
                [
                    .. effects.Values.Select(static effect => UiKit.At(effect.Light, .5f, .5f)),
                    .. effects.Values.SelectMany(static effect => effect.Bolts),
                    UiKit.At(confetti, .5f, .4f),
                    UiKit.At(picture, 1, 1, -60, -220),
                    UiKit.At(detail, 1, 1, -60, -380),
                ];
                foreach (var part in parts)
                    part.Owner.SetParent(figure.Owner);
                return page = new AvatorFormSelect(frame)
                {
                    previewWords = words,
                    figure = figure,
                    choices = list,
                    decideButton = decide,
                    Effects = effects,
                    confetti = confetti,
                    moreButtons = [detail, picture],
                };
            },
            _ => ui.Note(Texts.Cus.FormHint).Owner,
            hold: form =>
            {
                // As long as the lesson is due, a long press does nothing and can't lead away from
                // it.
                if (!AvatarLessons.IsDue)
                    page.Explain(form);
            }
        );
    }

    /// <summary>
    /// Three bolts, one after the other, and each strikes once: more flashes, or such that fill the page, would harm players who are
    /// sensitive to them.
    /// </summary>
    private static AnimationContller[] Bolts(UiKit ui)
    {
        const int Width = 200,
            Height = 460;
        (float X, float Y, float Turn, float Start)[] places = [(-270, 50, 14, .05f), (280, 90, -18, .4f), (-200, -110, -24, .75f)];
        // A strike lasts .06 + .1 + .3 = .46 after its wait. The first bolt ends at .51, when the
        // second, which starts at .4, is already fading, and the third ends at 1.21.
        return
        [
            .. places.Select(
                (place, number) =>
                {
                    var bolt = ui.Picture(
                        Surfaces.Paint(
                            $"form bolt {number}",
                            Width,
                            Height,
                            default,
                            20,
                            (p, box) =>
                            {
                                const int Corners = 7;
                                // The seed depends only on the number, so a bolt gets the same
                                // path each time it is painted, and the three differ from each
                                // other.
                                var random = new Random(number + 5);
                                using var way = Shapes.Build(path =>
                                {
                                    path.MoveTo(box.MidX, box.Top);
                                    // Corner 1 lies .4 to 1 sevenths down the box, corner 2 lies
                                    // 1.4 to 2, and so on, so the line never runs back up.
                                    // Sideways it stays within 80 of the middle, which leaves room
                                    // for the widest stroke.
                                    for (var corner = 1; corner <= Corners; corner++)
                                        path.LineTo(
                                            box.MidX + (random.NextSingle() - .5f) * Width * .8f,
                                            box.Top + box.Height * (corner - .6f * random.NextSingle()) / Corners
                                        );
                                });
                                // The widest and faintest stroke comes first, so that the narrower
                                // ones lie on top and leave a white core in a violet glow.
                                p.Line(way, 22, 0x9B5CFF, .35f);
                                p.Line(way, 11, 0xC9A4FF, .8f);
                                p.Line(way, 5, Tint.White);
                            }
                        )
                    );
                    UiKit.At(bolt, .5f, .5f, place.X, place.Y).Transform.LocalRotation = Turn.Degrees(0, 0, place.Turn);
                    // Stays off until Change switches it on, right before it plays "in".
                    bolt.Owner.Active = false;
                    return ui.States(
                        bolt.Owner,
                        ("in", Move.Fade(0, 0, place.Start).Then(Move.Fade(0, 1, .06f)).Then(Move.Hold(.1f)).Then(Move.Fade(1, 0, .3f)))
                    );
                }
            ),
        ];
    }

    /// <summary>The hero's name, with that of the form before it.</summary>
    public static string NameOf(World world, int form)
    {
        var hero = Words.OfFighter(world, CharacterID.Ondri_01_9000);
        // The id of a form's name is the fighter's id times 100 plus the form: fighter 12 in form
        // 3 would be 1203. Form 0 has no name of its own, so only the hero's is shown.
        return form > 0 ? $"{Words.Of(world, Kind.CHARACTER_STATNAME, CharacterID.Ondri_01_9000 * 100 + form)} {hero}" : hero;
    }

    /// <summary>Shows the hero's values in this form.</summary>
    private void Explain(int form)
    {
        var hero = PartyFighters.Own(CharacterID.Ondri_01_9000);
        // The form is the one asked about, which need not be selected after a long press. The
        // borrowed art comes from the player's data, not from Chosen.
        hero.Dress(form, Player.unit.avatarInfo.InheritedArtsId);
        Root.OpenFighter(hero, form, own: Player.unit.GetUnit(CharacterID.Ondri_01_9000), isFormFirst: true, cup: false);
    }

    protected override void ShowPreview(bool isPreview)
    {
        base.ShowPreview(isPreview);
        foreach (var button in moreButtons)
            button.Owner.Active = !isPreview;
    }

    private bool isGoingHome;

    protected override IEnumerator Leave()
    {
        // A second press on the button must not lead elsewhere.
        if (isGoingHome)
            yield break;
        if (!AvatarLessons.IsDue)
        {
            yield return base.Leave();
            yield break;
        }
        // Set before the first wait, or a second press during it would still pass the check above.
        isGoingHome = true;
        // The lesson began at home.
        yield return Root.UpdateGameModeUnlockProc((int)Unlock.AVATOR_FORMSELECT);
        // Comes after the wait, so that the unlocking has run to its end before the page is left.
        Root.ComeHome();
    }

    protected override void Show()
    {
        // The page may be shown again after it has led home, and Leave would then do nothing.
        isGoingHome = false;
        ShowPreview(false);
        if (UserDataRoot.IsExist)
        {
            var hero = Player.unit.avatarInfo;
            // Joins the two sources of form ids and adds 0, the hero without a change. Ids 3, 1
            // and 1, 4 give 0, 1, 3, 4.
            choices.Show(hero.GetFormIds().Concat(hero.FormIds.Select(static form => (int)form)).Prepend(0).Distinct().Order());
            choices.ScrollTo(Chosen.Form);
        }
    }

    private void Fill(int form, RowCell row)
    {
        row.Show(NameOf(World, form), look: form == Chosen.Form ? Surfaces.Cell.Selected : Surfaces.Cell.Normal);
        if (form > 0)
            row.Picture(icon => icon.ShowThing(ItemCategory.Type.FORM_CHANGE, form, 0));
    }

    protected override void Choose(int form)
    {
        // A press on the form she already has must not start the effects again or count as a
        // change.
        if (form == Chosen.Form)
            return;
        Chosen = Chosen with { Form = form };
        choices.Refresh();
        // From here on, a Change that is still waiting is out of date. It ends without cleaning
        // up, so the loop below puts out its light and bolts.
        changes++;
        foreach (var (light, bolts) in Effects.Values)
        {
            if (light.display)
                light.PlayEnd();
            foreach (var bolt in bolts)
                bolt.Owner.Active = false;
        }
        // Form 0 has no effect, so she is dressed at once and input is not blocked.
        if (form > 0)
            Run(Change(changes));
        else
            Dress();
    }

    /// <summary>Plays the change of form. The player can choose another one as soon as this one is there, which ends the effects.</summary>
    private IEnumerator Change(int change)
    {
        // A missing row or an unknown name leads to the first effect. That fallback is evaluated
        // even when the name is found, so Effects must hold at least one entry.
        var name = Master.avatar_form_change.GetData(Chosen.Form)?.effect_asset_name;
        var (light, bolts) = Effects.GetValueOrDefault(name ?? "", Effects.Values.First());
        // Input is blocked from the sound until the new form is there, so no press can change
        // Chosen between the choice of the effect and Dress.
        using (General.UIRay.ActiveScope())
        {
            World.Play(SystemCue.sys_transform_ss1);
            yield return Wait.Seconds(Gathering);
            light.PlayStart();
            foreach (var bolt in bolts)
            {
                bolt.Owner.Active = true;
                bolt.Play("in");
            }
            // She changes while the light is on, and waiting here keeps the block until the figure
            // is ready.
            yield return Dress();
        }
        yield return Wait.Seconds(Shining);
        // If form 3 began as change 1 and the player picks form 5 during this wait, changes is 2,
        // and change 1 ends here without confetti or greeting.
        if (change != changes)
            yield break;
        confetti.Burst();
        figure.Say(FigureCall.Cheer);
        figure.Play("HomeGreet", thenLoop: "HomeIdle");
        // The light stays during the greeting.
        yield return Wait.Seconds(Greeting);
        // Checked again because the greeting leaves time for another choice. Choose has then
        // already ended this light, and both forms may share it, so a late PlayEnd could cut off
        // the new effect.
        if (change == changes)
            light.PlayEnd();
    }
}
