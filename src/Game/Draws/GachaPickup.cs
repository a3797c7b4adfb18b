/*
 * Shows the fighters of one draw page by page, with details, previews of their arts and a trial
 * battle. Setting or Return must store the draw, the rows and the index before BeforeLoad, because
 * Show fills the page from them. Turn moves the index in a circle and calls Show again, and Show
 * also keeps the grown fighter in mViewParameter, which the details, the previews and the trial
 * read later. Which art buttons appear, and with which flags an art is played, comes from Arts,
 * worked out from the tables for the current row. Both kinds of battle take along the draw, the
 * rows and the index, so that the way back opens the page at the same fighter.
 */
using Vortan.Assets.Holders;
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Data.Characters;
using Vortan.Game.Battle;
using Vortan.Game.Fighters;

namespace Vortan.Game.Draws;

/// <summary>The featured fighters of a draw, one at a time and fully grown, with previews of their arts and a trial battle.</summary>
public sealed class GachaPickup : SceneBase
{
    private const int TrialSeconds = 90;

    /// <summary>One art that the player can watch.</summary>
    /// <param name="Finish">On arts that end with a finishing move.</param>
    private sealed record Preview(ButtonExpansion Button, Image Card, Text Words, SceneObject Finish);

    /// <summary>
    /// Replaced as a whole by Return. While it is empty, Row is null, Turn does nothing and Show
    /// only hides the arrows and the dots.
    /// </summary>
    private IReadOnlyList<gasha_table_item.Data> mTableItemList = [];
    /// <summary>
    /// Position in mTableItemList. Turn keeps it from 0 to the count less one; Return takes it as
    /// given.
    /// </summary>
    private int cardIndex;
    private int draw = -1;
    /// <summary>
    /// The fighter that Show displayed last, already at preview strength. It stays null until a row
    /// has been shown, and until then the details, the arts and the trial do nothing.
    /// </summary>
    private CharacterMasterProxy? mViewParameter;

    public required ArtView card { get; init; }
    public required Text subName { get; init; }
    public required Text mainName { get; init; }
    public required Text CharacterCardId { get; init; }
    public required Text BattleStyle { get; init; }
    public required Text PowerLabel { get; init; }
    public required Image AttributeImage { get; init; }
    public required Image RarityImage { get; init; }
    public required SceneObject newObject { get; init; }
    public required SceneObject limitedObject { get; init; }
    public required SceneObject plentySymbolRoot { get; init; }

    /// <summary>Number of ribbons, if it is more than usual.</summary>
    public required Text FeaturedText { get; init; }
    public required FrameIcon ZPowIconImage { get; init; }
    private Preview SpecialPreview { get; init; } = null!;
    private Preview UltimatePreview { get; init; } = null!;

    /// <summary>For fighters with stronger special arts or another form.</summary>
    private Preview[] MoreSpecialArts { get; init; } = [];
    public required SceneObject arrows { get; init; }
    public required DotPagenation dotPagenation { get; init; }

    /// <summary>
    /// Null for an empty list or an index past its end. A negative index isn't caught here, so
    /// whoever sets cardIndex must keep it at zero or above.
    /// </summary>
    private gasha_table_item.Data? Row => cardIndex < mTableItemList.Count ? mTableItemList[cardIndex] : null;

    /// <param name="draw">The way back leads to it.</param>
    public void Setting(int draw, IReadOnlyList<gasha_table_item.Data> list) => Return(draw, list, 0);

    protected override BackSceneInfo Behind
    {
        get
        {
            // Copied to a local, so that the action for the way back holds just the number and not
            // this whole page.
            var draw = this.draw;
            return BackSceneInfo.To<GachaTop>(top =>
            {
                top.CashSetting();
                top.SetSeriesId(draw);
            });
        }
    }

    /// <summary>
    /// Builds the page once, with empty texts that Show fills for each fighter. The handlers are
    /// set up before the page object exists: screen is null until the action given to ui.Screen
    /// runs. They must therefore be lambdas that read screen when clicked; a method group such as
    /// screen.OnDetailOpen would be bound at once, to null.
    /// </summary>
    [Screen("GachaPickup")]
    private static SceneObject View(UiKit ui)
    {
        GachaPickup screen = null!;
        var page = ui.Node("page", 1080, 1920);
        void Put(float x, float y, Element element) => UiKit.TopLeft(element, x, y).SetParent(page);
        var card = ui.Art(1080, 1504);
        // Widened, the card would show only a part of the face.
        card.Image.KeepsWidth = true;
        var touch = ui.Node("flick", 1080, 1200).Add(new TouchArea());
        var flick = touch.Owner.Add(new FlickInput { raycastField = touch, seType = ButtonExpansion.SeType.None });
        // A flick to the left goes on to the next fighter, like the arrow on the right.
        flick.leftFlick += () => screen.Turn(1);
        flick.rightFlick += () => screen.Turn(-1);
        ButtonExpansion Way(string icon, float x, float y, int size, Action go)
        {
            var button = ui.IconButton(icon, size: size);
            button.onClick += go;
            Put(x, y, button);
            return button;
        }
        Put(0, 60, card);
        Put(0, 60, touch);
        Put(0, 1080, ui.ShadeBelow());
        var back = ui.WayBack();
        back.onClick += () => screen.Root.Back();
        back.Owner.SetParent(page);
        Way("info", 956, 44, 96, () => screen.OnDetailOpen());
        var (previous, next) = (ui.IconButton("back", size: 96), ui.IconButton("next", size: 96));
        previous.seType = next.seType = ButtonExpansion.SeType.Arrow;
        previous.onClick += () => screen.Turn(-1);
        next.onClick += () => screen.Turn(1);
        // Both arrows share one node, so that Show can hide them together when there is nothing to
        // turn to.
        var arrows = ui.Node("arrows", 1080, 96, UiKit.TopLeft(previous, 28, 0), UiKit.TopLeft(next, 956, 0));
        Put(0, 760, arrows);
        // The sign and the ticks given here only hold the places; Show sets both sprites from the
        // fighter's own attribute and rarity.
        var (attribute, ticks) = (ui.Picture(Surfaces.AttributeSign("GRN", 80)), ui.Picture(UiKit.RarityTicks(0)));
        var (second, name) = (
            ui.Label("", Style.Kicker with { Outline = 4 }, width: 700),
            ui.Label("", Style.Name with { Size = 92, Outline = 5 }, width: 700)
        );
        name.Overflow = Overflow.Fit;
        var (number, style, power) = (
            ui.Label("", Style.Caption with { Outline = 3 }, Tint.Mist, 300, Align.Right),
            ui.Label("", Style.Cell with { Outline = 3 }, Tint.White, 300, Align.Right),
            ui.Label("", Style.Number with { Outline = 4 }, Tint.LimeHigh, 320, Align.Right)
        );
        var (isNew, dots) = (ui.Tag(Texts.Hom.New, (Tint.Coral, Tint.CoralDeep), Tint.White, 52), ui.Dots());
        var (isLimited, canAwaken) = (
            ui.Tag(Texts.Gas.LimitedFighter, (Tint.Coral, Tint.CoralDeep), Tint.White, 48),
            ui.Tag(Texts.Gas.CanAwaken, (Tint.GoldHigh, Tint.Gold), height: 48)
        );
        var (ribbons, ribbon) = (ui.Label("", Style.Caption with { Outline = 3 }, Tint.GoldHigh, 320, Align.Right), ui.FrameIcon(64));
        Put(36, 1206, canAwaken);
        Put(260, 1206, isLimited);
        Put(650, 1484, ribbons);
        Put(980, 1466, ribbon);
        Put(36, 1276, attribute);
        Put(132, 1288, ui.Surface(Surfaces.Slat("rarity field", 56, Tint.Ink, .9f), 136, 56, ticks));
        Put(290, 1290, isNew);
        Put(36, 1370, second);
        Put(36, 1408, name);
        Put(744, 1290, number);
        Put(744, 1340, style);
        Put(724, 1400, power);
        Put(430, 1800, dots);
        // Builds the button of one art with its picture, words and finish mark. The card number is
        // an index into BattleLooks.CardKinds. The words get the width of the button less 140, so
        // 184, and shrink to fit, which keeps them clear of the picture at the left.
        Preview Art(int card, Action show)
        {
            const float width = 324;
            var button = ui.Button("", out var words, ButtonLook.Light, width, 116);
            var face = ui.Picture(BattleLooks.Card(BattleLooks.CardKinds[card]), 66, 82);
            UiKit.At(face, 0, .5f, 52).Owner.SetParent(button.Owner);
            UiKit.At(words, .5f, .5f, 42);
            words.Owner.Rect.Width = width - 140;
            words.Overflow = Overflow.Fit;
            button.onClick += show;
            var finish = ui.Tag(Texts.Btl.GreatFinish, (Tint.GoldHigh, Tint.Gold), height: 36).Owner;
            // Moved in from the right edge by half its own width, which depends on the length of
            // the translated words.
            UiKit.At(finish, 1, 1, -finish.Rect.Width / 2, 0).SetParent(button.Owner);
            return new(button, face, words, finish);
        }
        // Indexes into BattleLooks.CardKinds, which decide the pictures that the buttons start
        // with. Show may change the picture of the ultimate art later.
        const int Special = 2,
            Ultimate = 4;
        var trial = ui.Button(Texts.Gas.Trial, ButtonLook.Primary, 340, 116);
        trial.onClick += () => screen.OnTrial();
        trial.SetStarting();
        // Arts is read at the click, not here, so the same button plays the right art after the
        // player has turned to another fighter.
        var (special, ultimate) = (
            Art(Special, () => screen.ShowArts(screen.Arts.Special)),
            Art(Ultimate, () => screen.ShowArts(screen.Arts.Ultimate))
        );
        // These two labels are the same for all fighters and are set once. The labels of the
        // further special arts carry a badge that varies, so Show writes them.
        special.Words.Content = Words.Of(ui.World, Texts.Gas.SpecialArt);
        ultimate.Words.Content = Words.Of(ui.World, Texts.Gas.UltimateArt);
        Put(32, 1650, ui.Row(14, special.Button, ultimate.Button, trial));
        var more = new Preview[2];
        for (var i = 0; i < more.Length; i++)
        {
            // A copy for each round, because the lambda would otherwise share i, which is 2 once
            // the loop has ended and lies outside the array. Reading More[place] relies on Show,
            // which hides the buttons that have no entry in More.
            var place = i;
            more[i] = Art(Special, () => screen.ShowArts(screen.Arts.More[place].Arts));
            Put(32 + i * 338, 1520, more[i].Button);
        }
        return ui.Screen(
            animation =>
                screen = new GachaPickup
                {
                    sceneType = SceneType.Info,
                    bgmState = (int)MenuSounds.BgmState.Gacha,
                    animationContller = animation,
                    card = card,
                    subName = second,
                    mainName = name,
                    CharacterCardId = number,
                    BattleStyle = style,
                    PowerLabel = power,
                    AttributeImage = attribute,
                    RarityImage = ticks,
                    newObject = isNew.Owner,
                    arrows = arrows,
                    dotPagenation = dots,
                    limitedObject = isLimited.Owner,
                    plentySymbolRoot = canAwaken.Owner,
                    FeaturedText = ribbons,
                    ZPowIconImage = ribbon,
                    SpecialPreview = special,
                    UltimatePreview = ultimate,
                    MoreSpecialArts = more,
                },
            ui.Backdrop(Grounds.Night),
            page
        );
    }

    public override void BeforeLoad(Action loadEvent)
    {
        // The page is filled before the base class goes on with loading, so Setting or Return has
        // to come earlier still.
        Show();
        base.BeforeLoad(loadEvent);
    }

    private void Turn(int way)
    {
        // Without rows the remainder below would divide by zero.
        if (mTableItemList.Count == 0)
            return;
        // The count is added first because the remainder of a negative number is negative in C#.
        // With 5 fighters, back from 0 gives (0 - 1 + 5) % 5 = 4, and on from 4 gives (4 + 1 + 5)
        // % 5 = 0.
        cardIndex = (cardIndex + way + mTableItemList.Count) % mTableItemList.Count;
        Show();
    }

    private void Show()
    {
        arrows.Active = mTableItemList.Count > 1;
        // A single fighter gets no dots: the count passed is then 0, not 1.
        dotPagenation.Setup(cardIndex, mTableItemList.Count > 1 ? mTableItemList.Count : 0);
        if (Row is not { } row)
            return;
        // Kept in the field as well, so that the details, previews and trial use exactly the
        // fighter whose numbers are on the page.
        var fighter = mViewParameter = Grown(row.item_id);
        card.Show(CharacterDetailedHolder.GetCard(row.item_id));
        new UiKit(World).Enliven(card, row.item_id);
        var (wind, isPlus) = Emblem.Attribute(fighter.character_attribute_id);
        AttributeImage.Sprite = Surfaces.AttributeSign(wind!, 80, isPlus);
        // Limited to 0 to 2, so a rarity outside that range takes the picture of the nearest end.
        RarityImage.Sprite = UiKit.RarityTicks(Math.Clamp((int)fighter.Property.character_rarity, 0, 2));
        subName.Content = Words.Of(World, Kind.CHARACTER_STATNAME, row.item_id).ToUpperInvariant();
        mainName.Content = Words.Of(World, Kind.CHARACTER_NAME, row.item_id);
        CharacterCardId.Content = fighter.Property.character_card_number;
        BattleStyle.Content = CharacterParameterGenerator.GetBattleStyle(fighter.character_battlestyle);
        PowerLabel.Content = Numbers.Grouped(fighter.combat_power);
        newObject.Active = row.new_flag == 1;
        limitedObject.Active = fighter.Property.mythara_limited_flag == 1;
        plentySymbolRoot.Active = fighter.Property.awake_available_flag == 1;
        // Only the flags 2 and 3 show the number of ribbons from item_num. For other rows the text
        // is emptied and the icon hidden, since the page may still hold those of the fighter shown
        // before.
        var hasMore = row.featured_flag is 2 or 3;
        FeaturedText.Content = hasMore ? Words.Of(World, Texts.Gas.FeaturedRibbons, row.item_num) : "";
        ZPowIconImage.Owner.Active = hasMore;
        if (hasMore)
            ZPowIconImage.ShowThing(ItemCategory.Type.SHARD, row.item_id, 0);
        var spec = OriginalMasterCharacter.Get_character_spec_master(row.item_id);
        // The ultimate art is offered if the fighter has one as it starts, or if its next form has
        // one. In the tables, -1 stands for none. Without a spec row neither pattern matches and
        // the button is hidden.
        UltimatePreview.Button.Owner.Active =
            spec is { ultimate_arts_spec_id: not -1 }
            || spec is { next_form_id: not -1 and var form }
                && OriginalMasterCharacter.Get_form_spec_master(row.item_id, form) is { ultimate_arts_spec_id: not -1 };
        if (Master.artscard_master.GetData(spec?.ultimate_artscard_id ?? -1) is { artscard_category: var kind })
            UltimatePreview.Card.Sprite = BattleLooks.Card(BattleLooks.NameOf((ArtsType)kind));
        UltimatePreview.Finish.Active = Arts.Ultimate.HasFlag(ArtsPreviewModeParam.DeadBranch);
        // Finish counts over the special arts: 0 is the main button, 1 and 2 are the entries of
        // MoreSpecialArts, and -1 marks none of them.
        SpecialPreview.Finish.Active = Arts.Finish == 0;
        foreach (var (i, preview) in MoreSpecialArts.Index())
        {
            preview.Finish.Active = Arts.Finish == i + 1;
            // There are two buttons but Arts.More may hold zero, one or two entries. The check
            // also keeps the line that reads More[i] within its bounds.
            preview.Button.Owner.Active = i < Arts.More.Length;
            if (i < Arts.More.Length)
                preview.Words.Content = $"{Words.Of(World, Texts.Gas.SpecialArt)} {Arts.More[i].Badge}";
        }
    }

    /// <summary>How each art is played, as the tables describe this fighter, and which of the special arts ends with a finishing move.</summary>
    private (ArtsPreviewModeParam Special, ArtsPreviewModeParam Ultimate, (string Badge, ArtsPreviewModeParam Arts)[] More, int Finish) Arts
    {
        // Worked out from the tables at each read, so it follows cardIndex without being reset.
        // More is in the order of the buttons, and Finish is 0 for Special or one more than the
        // index in More.
        get
        {
            const int NormalForm = 1,
                NextForm = 2;
            const ArtsPreviewModeParam None = 0;
            // With no row the id is 0, and a direction row that isn't found counts as having no
            // stronger art and no finish.
            var fighter = Row?.item_id ?? 0;
            var hasForm = OriginalMasterCharacter.Get_character_spec_master(fighter) is { next_form_id: not -1 };
            var row = DirectionOf(fighter);
            var (isMore, isMoreInForm) = (row is { advanced_special_normal: 1 }, row is { advanced_special_transform: 1 });
            var last = row?.mytharic_finish_special ?? 0;
            // Flags for the special arts before the change of form. DeadBranch is the flag that
            // ArtsPreviewModeParam uses for the finishing move, and Show looks for the same flag
            // on the ultimate art.
            var first = last == NormalForm ? ArtsPreviewModeParam.DeadBranch : None;
            // The same for arts after the change: FormChange is always in it, and the finish only
            // if the table puts it on the next form.
            var second = ArtsPreviewModeParam.FormChange | (last == NextForm ? ArtsPreviewModeParam.DeadBranch : None);
            List<(string, ArtsPreviewModeParam)> more = [];
            // A fighter with only another form gets "2"; one with only a stronger art gets "1+".
            // With a form and a stronger art before the change, the list is "1+" and then "2".
            if (hasForm || isMore || isMoreInForm)
                more.Add(isMore ? ("1+", first | ArtsPreviewModeParam.AdvancedSpecial) : ("2", second | ArtsPreviewModeParam.Special));
            // The second entry needs another form and a stronger art in at least one form. If only
            // the art after the change is stronger, the buttons read "2" and "2+". If both are,
            // they read "1+" and "2", and "2" plays the stronger one.
            if (hasForm && (isMore || isMoreInForm))
                more.Add(
                    (isMore ? "2" : "2+", second | (isMoreInForm ? ArtsPreviewModeParam.AdvancedSpecial : ArtsPreviewModeParam.Special))
                );
            // The ultimate art of a fighter with another form is previewed after the change. For
            // Finish, a move in the normal form gives 1, the "1+" button, if there is a stronger
            // art there, and otherwise 0. With another form, a stronger art in it and the move
            // there, it gives 2, the last button.
            return (
                first | ArtsPreviewModeParam.Special,
                ArtsPreviewModeParam.Ultimate
                    | (hasForm ? ArtsPreviewModeParam.FormChange : None)
                    | (row is { mytharic_finish_ultimate: 1 } ? ArtsPreviewModeParam.DeadBranch : None),
                [.. more],
                last switch
                {
                    NormalForm => isMore ? 1 : 0,
                    NextForm => isMoreInForm ? 2 : 1,
                    _ => -1,
                }
            );
        }
    }

    /// <summary>
    /// Takes the first row of type 0 for the fighter. Callers match the result with patterns that
    /// also fail on null, so a fighter without a row simply has no partner and no special
    /// direction.
    /// </summary>
    private static character_pr_direction.Data? DirectionOf(int fighter) =>
        Master.character_pr_direction.data.Find(row => row.character_id == fighter && row.direction_type == 0);

    /// <summary>Some fighters bring a partner, for arts that they do together.</summary>
    private static CharacterMasterProxy[] TeamOf(CharacterMasterProxy fighter) =>
        DirectionOf(fighter.character_id) is { combination_character_id: not -1 and var partner }
            ? [fighter, new CharacterMasterProxy(partner, 1, 0, 0)]
            : [fighter];

    /// <summary>A fighter at the strength that the tables set for previews.</summary>
    /// <param name="isAwakened">For draws that awaken.</param>
    public static CharacterMasterProxy Grown(int fighter, bool isAwakened = false)
    {
        // Builds the name of the setting, for example pickchar_view_level, or
        // plentychar_view_level for draws that awaken. Both sets must use the same endings.
        int Setting(string name) => Master.common_setting.Number($"{(isAwakened ? "plentychar" : "pickchar")}_view_{name}", 0);
        var awakening = isAwakened ? Setting("prank") : 0;
        // The level is at least 1, even if the setting gives 0. The boost is looked up for the
        // same awakening that the fighter gets, so the two have to be changed together.
        return new CharacterMasterProxy(
            fighter,
            Math.Max(1, Setting("level")),
            Setting("rank"),
            awakening,
            OriginalMasterCharacter.GetSyncedBoost(fighter, Setting("class"), awakening)
        );
    }

    private void OnDetailOpen()
    {
        if (mViewParameter is { } fighter)
            Root.Open<CharacterDetailPopup>(popup => popup.Setting(fighter));
    }

    /// <summary>Plays an art in a preview battle and comes back.</summary>
    private void ShowArts(ArtsPreviewModeParam arts)
    {
        if (mViewParameter is not { } fighter)
            return;
        // The place on this page is copied now, because the action for the way back runs after the
        // battle, on the page it is given. Return then restores the same fighter, not the first
        // one.
        var (draw, rows, index) = (this.draw, mTableItemList, cardIndex);
        // The order comes ready from BattleStart.Show; the with expression makes a copy that
        // differs in where the battle leads next.
        BattleStart.Run(
            BattleStart.Show([.. TeamOf(fighter).Select(static one => one.ToSheet())], arts, World) with
            {
                Next = BackSceneInfo.To<GachaPickup>(page => page.Return(draw, rows, index)),
            }
        );
    }

    /// <summary>A trial battle with a time limit, and back to this page.</summary>
    private void OnTrial()
    {
        if (mViewParameter is not { } fighter)
            return;
        // From 1 to int.MaxValue - 1, since the upper bound of Next is left out.
        var seed = World.Random.Next(1, int.MaxValue);
        var (draw, rows, index) = (this.draw, mTableItemList, cardIndex);
        // Used for both sides, so the dummy's team carries the player's name too.
        TeamInfo Team(CharacterMasterProxy[] fighters, int number) =>
            new()
            {
                name = Player.common.name,
                randomSeed = number,
                battleCharacters = [.. fighters.Select(static one => one.ToSheet())],
            };
        // The dummy has the level of the shown fighter. Its seed is the player's with all bits but
        // the sign flipped, which equals int.MaxValue - seed: 1 becomes 2147483646. It is never
        // negative and never the same as the player's.
        var setting = new BattleSetting
        {
            playerTeam = Team(TeamOf(fighter), seed),
            enemyTeam = Team([new CharacterMasterProxy(CharacterID.Dummyman_01_9999, fighter.level, 0, 0)], ~seed & int.MaxValue),
            mode = Mode.Trial,
            playerInitiative = true,
        };
        setting.spec.timeLimit = TrialSeconds;
        // Without a result page the battle leads straight to Next, which opens this page at the
        // same fighter.
        BattleStart.Run(
            new BattleOrder(setting) { Next = BackSceneInfo.To<GachaPickup>(page => page.Return(draw, rows, index)), HasResultPage = false }
        );
    }

    /// <summary>
    /// Sets the three values together, because the index only has meaning for these rows. It
    /// doesn't redraw; Show does that from BeforeLoad.
    /// </summary>
    private void Return(int draw, IReadOnlyList<gasha_table_item.Data> rows, int index) =>
        (this.draw, mTableItemList, cardIndex) = (draw, rows, index);
}
