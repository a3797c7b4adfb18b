/*
 * Shows one fighter with a figure that can be turned, a sheet of values and a portrait, and leads
 * to the screens where the fighter grows. Setting picks the fighter and the first view, and Show
 * draws the figure and then the values. The switches for cup, battle form and highest values each
 * flip a flag and run ShowValues, which works everything out again and drops flags that do not
 * suit the fighter. While a portrait is open, picture is set, and a touch or closing then ends the
 * portrait instead of acting on the page.
 */
using Vortan.Data.Characters;
using Vortan.Engine.Animation;
using Vortan.Engine.Input;
using Vortan.Game.Growth;
using Vortan.Game.Home;
using Vortan.Game.Party;
using Vortan.Game.Stories;
using Vortan.Game.Tutorial;

namespace Vortan.Game.Fighters;

/// <summary>The page of one fighter: a figure to turn and look at closely, all numbers, and ways to grow.</summary>
public sealed class CharacterDetailed(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// The figure starts FigureTop below the page's top and is 1212 - 24 = 1188 high, so it ends
    /// where the tabs begin.
    /// </summary>
    private const float FirstTurn = 8,
        FigureTop = 24,
        AboveTabs = 1212;
    private const uint Shade = 0x7A68A8;

    /// <summary>
    /// The hero, until Setting names another fighter. StateName treats this id in its own way.
    /// </summary>
    private int characterId = CharacterID.Ondri_01_9000;

    /// <summary>A form of the hero that is only tried on; null for the worn one.</summary>
    private int? heroForm;

    /// <summary>The numbers of the cup, those of the form that the fighter takes on in a battle, and the highest ones.</summary>
    private bool isCup,
        isForm,
        isGrown;
    /// <summary>
    /// Set while a portrait is open. It becomes null as soon as closing starts, although the old
    /// portrait is still fading then.
    /// </summary>
    private CharDetailsAnimation? picture;

    /// <summary>The player has turned from the awakened picture to the usual one.</summary>
    private bool isPlain;

    /// <summary>The guide lets the player touch the picture, which does not close it.</summary>
    private bool isTrying;

    public required FigureHand hand { get; init; }
    public required QuietWind wind { get; init; }
    public required Text levelText { get; init; }
    public required Text starText { get; init; }

    /// <summary>Home and calling. Abilities of others and equipment depend on them.</summary>
    public required Text tagText { get; init; }

    public required ButtonExpansion pictureButton { get; init; }

    /// <summary>Only while a cup is on that makes fighters alike.</summary>
    public required ButtonExpansion cup { get; init; }

    /// <summary>Only for those who take on another form in a battle, as the hero does who wears one.</summary>
    public required ButtonExpansion form { get; init; }

    public required Text styleText { get; init; }
    public required Text powerText { get; init; }
    public required Image attribute { get; init; }
    public required Image ticks { get; init; }
    public required Image panel { get; init; }
    public required FighterSheet sheet { get; init; }

    public required UiKit ui { get; init; }

    /// <summary>The first tutorial shows what there is to know about a friend.</summary>
    protected override IEnumerator TutorialProc()
    {
        // The position of a text is also the number of the sheet's tab that it explains, so the
        // order must follow the tabs.
        TextId[] faces = [Texts.Trl.HowStrongFighterIs, Texts.Trl.CardsOfFighter, Texts.Trl.AbilitiesOfFighter];
        for (var face = 0; face < faces.Length; face++)
        {
            sheet.tabs.Choose(face);
            yield return TutorialFunction.PlayNaviAndMask(
                faces[face],
                UIMenuMask.Navi.PositionType.Up,
                () => sheet.tabs.Owner.Rect,
                () => sheet.Owner.Rect
            );
        }
        yield return TutorialFunction.OpenTutorialDialog(TutorialFunction.eTutorialCategory.CharaStatus);
        yield return TutorialFunction.PlayNavi(Texts.Trl.LookCloser, UIMenuMask.Navi.PositionType.Down);
        // Goes on once picture is set, which happens when the player presses the button and
        // ShowPicture runs.
        yield return TutorialFunction.PlayNaviAndMask(
            Texts.Trl.TapToSeePicture,
            () => pictureButton.Owner.Rect,
            UIMenuMask.Navi.PositionType.Down,
            () => picture != null
        );
        yield return HoldPicture();
        yield return TutorialFunction.PlayNavi(Texts.Trl.PictureMoves, UIMenuMask.Navi.PositionType.Down);
        yield return TutorialFunction.PlayNavi(Texts.Trl.DragMovesPicture, UIMenuMask.Navi.PositionType.Down);
        // Brings the page's contents back, among them the back button that the next step points
        // to. Does nothing if the player has already closed the portrait.
        HidePicture();
        var isPressed = false;
        // For this step the press only ends the wait, so that the lesson itself can open the next
        // page with HasMetFriend set. The button gets its usual work back afterwards.
        backButton.Instead = () => isPressed = true;
        yield return TutorialFunction.PlayNaviAndMask(
            Texts.Trl.BackToYourParty,
            () => backButton.Owner.Rect,
            UIMenuMask.Navi.PositionType.Up,
            () => isPressed
        );
        backButton.Instead = null;
        Root.Open<CharacterTop>(page => page.HasMetFriend = true);
    }

    /// <summary>A picture answers to a finger that rests on it, which the player tries out. A short touch does not count.</summary>
    private IEnumerator HoldPicture()
    {
        const float LongEnough = .25f,
            TooLong = 4;
        var (input, held) = (InputQueue.Of(World), 0f);
        bool IsHeld() => input.Touches.Count > 0 || input.IsHeld(Key.Enter);
        // Each call adds the time of one frame while a finger or Enter is down, and a release sets
        // the sum back to 0. It must therefore be asked once per frame, which the wait conditions
        // below do.
        float Held() => held = IsHeld() ? held + World.Clock.Delta : 0;
        // Stays on until the finger is up, since the end of the touch would otherwise close the
        // portrait through Touched.
        isTrying = true;
        yield return TutorialFunction.PlayGesture(Texts.Trl.HoldThePicture, UIMenuMask.Gesture.Hold, () => Held() >= LongEnough);
        // Ends on release or once the hold has lasted 4 seconds. The time runs on from the step
        // before, so the first quarter of a second is part of it.
        yield return TutorialFunction.PlayGesture(null, UIMenuMask.Gesture.Tap, () => Held() is 0 or >= TooLong);
        // Only a hold that outlasted the limit gets here, and the player is then told to let go.
        if (IsHeld())
            yield return TutorialFunction.PlayGesture(Texts.Trl.YouCanLetGo, UIMenuMask.Gesture.Tap, () => !IsHeld());
        isTrying = false;
    }

    /// <param name="face">What the sheet shows first.</param>
    /// <param name="heroForm">Shows the hero in this form instead of the worn one.</param>
    /// <param name="isTournament">Shows what the cup makes of the fighter.</param>
    public void Setting(int id, int face = 0, int? heroForm = null, bool isTournament = false)
    {
        // Draws no values itself; ShowValues reads these fields later. All view flags are set
        // anew, so nothing of the last fighter's view carries over.
        sheet.tabs.Choose(face);
        (characterId, isCup, isForm, isGrown, isPlain, this.heroForm) = (id, isTournament, false, false, false, heroForm);
    }

    protected override BackSceneInfo Behind => BackSceneInfo.To<CharacterTop>();

    [Screen("CharacterDetailed")]
    private static SceneObject View(UiKit ui)
    {
        // The handlers below capture this variable, which is null until the page factory assigns
        // it.
        CharacterDetailed page = null!;
        var figure = ui.Figure(1080, AboveTabs - FigureTop);
        figure.Owner.Add(new TouchArea());
        var hand = figure.Owner.Add(new FigureHand { figure = figure });
        var wind = QuietWind.Make(ui, 1080, AboveTabs);
        // The portrait hangs on the same node as the figure, so one handler serves both: it closes
        // an open portrait, or else opens the viewer. During the lesson's hold it does neither.
        hand.Touched += () =>
        {
            if (page.isTrying)
                return;
            if (page.picture != null)
                page.HidePicture();
            else
                page.Root.Open<CharacterModelViewer>(viewer => viewer.Setting(page.characterId, page.heroForm));
        };

        var (attribute, ticks) = (ui.Picture(Surfaces.AttributeSign("GRN", 80)), ui.Picture(UiKit.RarityTicks(0)));
        var stars = ui.Label("", Style.Cell with { Outline = 4 }, Tint.Gold, 500);
        var tags = ui.Label("", Style.Caption with { Outline = 3 }, Tint.White, 330, height: 200);
        (tags.Overflow, tags.VerticalAlign) = (Overflow.Wrap, 0);
        var picture = ui.IconButton("eye", Texts.Cha.Picture, size: 96);
        // Opens the awakened portrait if the fighter has one, unless the player last turned to the
        // usual one.
        picture.onClick += () =>
            page.ShowPicture(!page.isPlain && UserDataRoot.Instance.characterParameter.GetPlentyRank(page.characterId) > 0);
        var (grown, cup) = (ui.IconButton("up", Texts.Cha.MaxStats, size: 96), ui.IconButton("trophy", Texts.Com.Cup, size: 96));
        grown.onClick += () => page.Run(page.ShowGrown());
        // Passing the field by reference lets one method serve all the switches.
        cup.onClick += () => page.Turn(ref page.isCup);
        var form = ui.IconButton("special", Texts.Cha.InForm, size: 96);
        form.onClick += () => page.Turn(ref page.isForm);
        var rarity = ui.Surface(Surfaces.Slat("rarity field", 56, Tint.Ink, .9f), 136, 56, ticks);
        var signs = ui.Node(
            "signs",
            1024,
            1020,
            UiKit.TopLeft(attribute, 8, 0),
            UiKit.TopLeft(rarity, 104, 12),
            UiKit.TopLeft(stars, 8, 100),
            UiKit.TopLeft(tags, 8, 156),
            UiKit.TopLeft(picture, 892, 0),
            UiKit.TopLeft(grown, 892, 155),
            UiKit.TopLeft(cup, 8, 420),
            UiKit.TopLeft(form, 140, 420)
        );

        var (level, style) = (ui.Label("", Style.Number, Tint.Text, 270), ui.Label("", Style.Cell, Tint.Soft, 244, height: 76));
        style.Overflow = Overflow.Fit;
        var power = ui.Label("", new TextStyle(40, 900) { Lean = .12f }, Tint.Text, 250, Align.Right);
        // The callback handles the sheet's ways to grow: stars lead to the ribbons, any other step
        // to the boards.
        var sheet = FighterSheet.Make(
            ui,
            928,
            step =>
            {
                if (step == FighterSheet.Step.Stars)
                    page.Root.Open<MultiZPowerUseSelect>(ribbons => ribbons.Setup(page.characterId));
                else
                    page.Run(page.SeeBoards());
            }
        );
        sheet.tabs.Owner.Add(new FirstFocus());
        // The figure shows the special card while the arts are read.
        sheet.Turned += face =>
        {
            if (face == FighterSheet.Arts)
                figure.Strike("SpecialArts", .5f);
            else
                figure.Relax();
        };
        var panel = ui.Surface(
            Surfaces.Paper(),
            1024,
            560,
            UiKit.TopLeft(level, 48, 26),
            UiKit.TopLeft(style, 312, 25),
            UiKit.TopLeft(ui.Label(Texts.Com.Power, Style.Caption, Tint.Soft, 240), 584, 44),
            UiKit.TopLeft(power, 726, 28),
            UiKit.TopLeft(sheet, 48, 118)
        );
        return ui.Page(
            [ui.Backdrop(Grounds.Day), UiKit.TopLeft(wind, 0, 0), UiKit.TopLeft(figure, 0, FigureTop)],
            PageKind.Over,
            "",
            frame =>
                page = new CharacterDetailed(frame)
                {
                    hand = hand,
                    wind = wind,
                    starText = stars,
                    tagText = tags,
                    pictureButton = picture,
                    cup = cup,
                    form = form,
                    levelText = level,
                    styleText = style,
                    powerText = power,
                    attribute = attribute,
                    ticks = ticks,
                    panel = panel,
                    sheet = sheet,
                    ui = ui,
                },
            signs,
            sheet.tabs,
            panel
        );
    }

    protected override IEnumerator Load()
    {
        General.Sounds.Play(SystemCue.sys_fadeout);
        // Some abilities exist only while their event runs.
        yield return Root.DownloadStoryInfoList(StoryType.Event, isMaintenanceSkip: true);
    }

    /// <summary>
    /// Starts the view over: the portrait closes and the figure returns to its first turn.
    /// SeeBoards uses it too, when the boards close.
    /// </summary>
    protected override void Show()
    {
        HidePicture();
        hand.Reset(FirstTurn);
        hand.figure.Camera.Soften();
        hand.figure.Form = heroForm;
        hand.figure.Show(characterId, "HomeIdle", FirstTurn);
        ShowValues();
        hand.Look();
    }

    private void ShowValues()
    {
        var (player, row) = (UserDataRoot.Instance, Master.character_property_master.GetData(characterId));
        Count =
            $"{Words.Of(World, Kind.CHARACTER_STATNAME, StateName(row))}   {Words.Of(World, Texts.Cha.CardNumber, row?.character_card_number ?? "")}";
        // Rarity is held between 0 and 2, and a fighter without a row counts as 0.
        ticks.Sprite = UiKit.RarityTicks(Math.Clamp((int)(row?.character_rarity ?? 0), 0, 2));
        var own = player.UserData.unit.GetUnit(characterId);
        // Fighters that the player doesn't have are translucent.
        hand.figure.GetOrAdd<CanvasGroup>().Alpha = own != null ? 1 : .6f;
        // Cup values are offered just for the player's own fighters, and not on top of the highest
        // values.
        cup.Owner.Active = own != null && !isGrown && OriginalMasterCharacter.IsCupDifferent;
        // Gives values for fighters that the player lacks as well, so the steps below need no case
        // for them. The later steps build on each other: highest values, the hero's form, the cup,
        // the battle form.
        var stats = PartyFighters.OwnOrNew(characterId);
        if (isGrown)
            stats = CharacterParameterGenerator.FullyGrown(stats);
        // A form that is tried on goes before the worn one.
        stats.Dress(heroForm ?? Player.unit.avatarInfo.FormId, Player.unit.avatarInfo.InheritedArtsId);
        // Needs the button's state from above. It drops the cup's view when Setting asked for it
        // in vain, and also when the highest values are switched on, because the button is hidden
        // then.
        isCup &= cup.Owner.Active;
        if (isCup)
            stats.ApplyLimitedBattle(OriginalMasterCharacter.SynchronizationType.Tournament);
        // Comes after the highest values and the cup's, so that the battle form is derived from
        // those.
        var taken = stats.InForm(heroForm);
        form.Owner.Active = taken != null;
        // A fighter without another form cannot stay in that view, as its button is gone and
        // nothing could switch it off.
        isForm &= taken != null;
        if (isForm)
            stats = taken!;
        var (name, isPlus) = Emblem.Attribute(stats.character_attribute_id);
        attribute.Sprite = Surfaces.AttributeSign(name!, 80, isPlus);
        wind.Show(Emblem.Attributes[name!].Top, row?.mythara_limited_flag == 1);
        // Without the cup button, the form button moves from 140 to 8, into the free place at the
        // left edge.
        UiKit.TopLeft(form, cup.Owner.Active ? 140 : 8, 420);
        Title = FighterWords.Names(World, stats).Name;
        var awakening = stats.plentyRank > 0 ? $"   {Words.Of(World, Texts.Cha.AwakeningOf, stats.plentyRank)}" : "";
        // Most join by a draw, and some when enough of their ribbons are there.
        var needed = player.characterParameter.GetMinShardMasterData(characterId)?.shard_num ?? 0;
        // Stars appear for owned fighters and with the highest values. For others the number of
        // ribbons decides: if none are needed there is a plain sentence, otherwise it tells how
        // many are there, such as 12 of 30.
        starText.Content =
            own != null || isGrown ? FighterCard.Stars(stats.rank) + awakening
            : needed == 0 ? Words.Of(World, Texts.Cha.NotYetWithMe)
            : Words.Of(World, Texts.Cha.NotWithYou, player.UserData.Item.GetShard(characterId)?.count ?? 0, needed);
        tagText.Content = string.Join('\n', FighterWords.Facts(World, stats));
        levelText.Content = Words.Of(World, Texts.Com.Lv, Numbers.Grouped(stats.level));
        (bool IsOn, TextId Name)[] views = [(isGrown, Texts.Cha.FullyGrown), (isCup, Texts.Com.Cup), (isForm, Texts.Cha.InForm)];
        // Names the views that are on, so that numbers from the cup or the highest level are not
        // taken for the fighter's own. With none on, the battle style stands here.
        styleText.Content = views.Any(static view => view.IsOn)
            ? string.Join(" · ", views.Where(static view => view.IsOn).Select(view => Words.Of(World, view.Name)))
            : CharacterParameterGenerator.GetBattleStyle(stats.character_battlestyle);
        powerText.Content = Numbers.Grouped(stats.combat_power);
        // The own unit is left out with the highest values, as it does not have them.
        sheet.Show(stats, isGrown ? null : own);
    }

    /// <summary>The hero has another one in each form.</summary>
    private int StateName(character_property_master.Data? row)
    {
        // For the hero, the form is put behind the id as two digits: an id of 1234 with form 2
        // would give 123402, so a form must stay below 100. Others use the number in their row, or
        // their id if there is no row.
        var form = heroForm ?? Player.unit.avatarInfo.FormId;
        return characterId == CharacterID.Ondri_01_9000 && form > 0
            ? characterId * 100 + form
            : row?.character_status_name_id ?? characterId;
    }

    /// <summary>Shows other numbers, or the present ones again. The figure stays as the player has turned it.</summary>
    private void Turn(ref bool isOn)
    {
        // The reference must be to one of the page's fields, since ShowValues reads those. It may
        // also switch the flag off again if the view does not suit the fighter.
        isOn = !isOn;
        ShowValues();
    }

    private IEnumerator ShowGrown()
    {
        // Only switching on asks a question. A second press goes straight back to the present
        // values.
        if (!isGrown)
        {
            var question = Root.AskForGrown(characterId);
            yield return question;
            if (!question.IsYes)
                yield break;
            // The highest values first appear in the base form and on the first face of the sheet.
            // The cup needs no line here, because ShowValues drops it.
            isForm = false;
            sheet.tabs.Choose(0);
        }
        Turn(ref isGrown);
    }

    /// <summary>Closes the portrait first, then the page.</summary>
    public override void SceneCloseAction(
        SceneRoot.SceneChangeProductionType type = SceneRoot.SceneChangeProductionType.None,
        Action? customAction = null
    )
    {
        if (picture != null)
            HidePicture();
        else
            base.SceneCloseAction(type, customAction);
    }

    protected override Action? ViewBefore => picture != null ? HidePicture : null;

    public override void FadeoutStart()
    {
        wind.Owner.Active = false;
        base.FadeoutStart();
    }

    /// <summary>Shows the portrait alone until the next touch.</summary>
    private void ShowPicture(bool isAwakened)
    {
        // The contents leave only for the first portrait. When the crown button swaps one portrait
        // for the other, they are already away.
        if (picture == null)
            Run(MoveContents(isShown: false));
        // On a swap the old portrait goes at once, without a fade, and its crown button goes with
        // it.
        picture?.Owner.Destroy();
        hand.IsCovered = true;
        picture = ui.Illustration(characterId, 1080, 1920, isAwakened, heroForm);
        picture.Owner.SetParent(hand.Owner);
        // The parent is the figure's node, which lies FigureTop below the page's top. The negative
        // offset takes the portrait back up to it.
        UiKit.TopLeft(picture, 0, -FigureTop);
        // Fighters that the player doesn't have stand in the dark.
        if (Player.unit.GetUnit(characterId) == null)
            foreach (var part in picture.Owner.AllInChildren<Graphic>())
                part.Color = Style.Color(Shade);
        // Reached after the darkening above, so the crown button added below keeps its own colour.
        if (UserDataRoot.Instance.characterParameter.GetPlentyRank(characterId) == 0)
            return;
        // Awakened fighters have two portraits.
        var other = ui.IconButton("crown", size: 108);
        other.onClick += () =>
        {
            // Remembers the usual portrait when the player turns away from the awakened one, and
            // forgets it on the way back. The picture button reads this the next time.
            isPlain = isAwakened;
            ShowPicture(!isAwakened);
        };
        UiKit.TopLeft(other, 944, 1770).SetParent(picture.Owner);
    }

    private void HidePicture()
    {
        if (picture == null)
            return;
        // The portrait is handed to the routine, which fades and destroys it. The field can
        // therefore be cleared at once, and the next press already acts on the page.
        Run(MoveContents(isShown: true, leaving: picture));
        picture = null;
        hand.IsCovered = false;
    }

    /// <summary>Texts and buttons leave towards the edges, or come back from there while the picture fades.</summary>
    private IEnumerator MoveContents(bool isShown, CharDetailsAnimation? leaving = null)
    {
        const float Time = .2f,
            Size = 1.1f;
        // The back button's parent holds the texts and buttons to be moved.
        var page = backButton.Owner.Parent!;
        var group = page.GetOrAdd<CanvasGroup>();
        // Switched on in both directions, since the contents must be visible while they move.
        // Whether they stay is settled at the end.
        page.Active = true;
        wind.Owner.Active = isShown;
        // The final block also runs if the iterator is disposed early, so the page does not stay
        // half faded and the old portrait is destroyed. Alpha and scale return to 1 even for
        // hidden contents, as switching the page off is enough to hide them.
        try
        {
            using (General.UIRay.ActiveScope())
                yield return Tween.Between(
                    this,
                    isShown ? 0 : 1,
                    isShown ? 1 : 0,
                    Time,
                    share =>
                    {
                        (group.Alpha, page.Transform.LocalScale) = (share, new(float.Lerp(Size, 1, share)));
                        // Portrait and contents cross over: at a share of .25 the contents have
                        // alpha .25 and scale 1.075, while the portrait is at .75.
                        leaving?.Get<CanvasGroup>()?.Alpha = 1 - share;
                    }
                );
        }
        finally
        {
            (page.Active, group.Alpha, page.Transform.LocalScale) = (isShown, 1, Vector3.One);
            leaving?.Owner.Destroy();
        }
    }

    /// <summary>The boards lie over the page, which may itself lie over a party that isn't saved yet.</summary>
    public IEnumerator SeeBoards()
    {
        wind.Owner.Active = false;
        // If the boards are shut, the refusal is waited for in their place.
        if (Root.WhyShut(Root.Screens.TagOf<SoulBoostBoardScene>()) is { } refusal)
            yield return refusal;
        else
            yield return Root.Over<SoulBoostBoardScene>(boards => boards.Setting(characterId));
        // The values may be different after the boards, so the figure and all numbers are drawn
        // again. This happens after a refusal too.
        Show();
    }
}
