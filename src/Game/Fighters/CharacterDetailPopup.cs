/*
 * Shows a fighter in a dialog, or several as pages, and lets the player switch to the highest
 * values, the cup's values or the battle form. Setting resets all of that for one fighter and
 * calls ShowFighter, which works out the values to show and hands them to Show for the texts and
 * the sheet. The tabs, the cup box and the button for the highest values lead back through
 * ShowFighter. The large picture hangs on the canvas, outside the box, which is hidden meanwhile.
 */
using Vortan.Data.Characters;
using Vortan.Game.Avatar;
using Unit = Vortan.Data.Player.UserData.UserUnit.UnitInfo;

namespace Vortan.Game.Fighters;

/// <summary>A fighter with the values of a team: the player's, a friend's or an opponent's, or one from a draw.</summary>
public sealed class CharacterDetailPopup(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Above 0 for a form of the hero, which then gives the title and the picture; 0 for none.
    /// </summary>
    private int heroForm;
    /// <summary>
    /// Empty when a single fighter was given. Setting clears it, and Turn puts it back.
    /// </summary>
    private IReadOnlyList<CharacterMasterProxy> pages = [];
    private int page;
    /// <summary>
    /// The fighter as given. Values for other views are worked out from it anew each time, so it
    /// must not be changed.
    /// </summary>
    private CharacterMasterProxy? fighter;
    private Unit? own;
    private bool isGrown,
        isEstimate;
    private AvatarChoice? hero;
    private CharDetailsAnimation? picture;

    public required FrameIcon icon { get; init; }
    public required Text levelText { get; init; }
    public required Text styleText { get; init; }
    public required Text factsText { get; init; }
    public required Text powerText { get; init; }
    public required FighterSheet sheet { get; init; }

    /// <summary>The fighter, and the form that some take on in a battle.</summary>
    public required TabButtonGroup transformTab { get; init; }

    /// <summary>Only while a cup is on that makes fighters alike.</summary>
    public required CheckBoxExpansion tournamentBox { get; init; }

    /// <summary>Turns the pages of several fighters.</summary>
    public required SceneObject pager { get; init; }
    public required DotPagenation dots { get; init; }

    /// <summary>Shows the highest possible values until the dialog closes.</summary>
    public required ButtonExpansion grownButton { get; init; }

    [Screen("CharacterDetailPopup")]
    private static SceneObject View(UiKit ui)
    {
        const float FactsWidth = BoxDialogs.Inner - 240;
        // Captured by the handlers and null until the box factory below assigns it.
        CharacterDetailPopup popup = null!;
        var (icon, sheet) = (ui.FrameIcon(200), FighterSheet.Make(ui, BoxDialogs.Inner));
        var (level, style) = (ui.Label("", Style.Cell, Tint.Text, FactsWidth), ui.Label("", Style.Caption, Tint.Soft, FactsWidth));
        var (power, facts) = (ui.Label("", Style.Cell, Tint.Text, FactsWidth), ui.Label("", Style.Caption, Tint.Soft, FactsWidth));
        facts.Overflow = style.Overflow = Overflow.Fit;
        var (grown, close) = (
            ui.Button(Texts.Cha.MaxStats, ButtonLook.Light, 400, 112, "up"),
            ui.Button(Texts.Com.Close, width: 400, height: 112)
        );
        var (back, next, dots) = (ui.IconButton("back", size: 84), ui.IconButton("next", size: 84), ui.Dots());
        dots.RestColor = Tint.Soft;
        back.seType = next.seType = ButtonExpansion.SeType.Arrow;
        back.onClick += () => popup.Turn(-1);
        next.onClick += () => popup.Turn(1);
        var pager = ui.Row(24, back, ui.Node("dots", 400, 84, UiKit.At(dots, .5f, .5f)), next);
        grown.onClick += () => popup.Run(popup.OnLimitedStatusButton());
        var eye = ui.IconButton("eye", size: 84);
        eye.onClick += () => popup.ShowPicture();
        var tabs = ui.TabGroup(BoxDialogs.Inner, 76, Texts.Opt.BaseForm, Texts.Cha.InForm);
        tabs.SetOnTabChangeEvent(_ => popup.ShowFighter());
        var cup = ui.Check(Texts.Cha.CupStrength, color: Tint.Text);
        cup.CheckBoxChanged += _ => popup.ShowFighter();
        return ui.Box(
            "",
            frame =>
            {
                var title = frame.Title.Owner;
                // The title loses 100 of its width and moves left by half of that, so a centred
                // title keeps its left edge and the eye button finds room on the right.
                title.Rect.Width -= 100;
                title.Rect.AnchoredPosition -= new Vector2(50, 0);
                UiKit.At(eye, 1, .5f, -72).Owner.SetParent(title.Parent);
                return popup = new CharacterDetailPopup(frame)
                {
                    icon = icon,
                    levelText = level,
                    styleText = style,
                    factsText = facts,
                    powerText = power,
                    sheet = sheet,
                    transformTab = tabs,
                    tournamentBox = cup,
                    grownButton = grown,
                    pager = pager,
                    dots = dots,
                    buttons = [close],
                };
            },
            pager,
            ui.Row(40, icon, ui.Column(8, level, style, facts, power)),
            cup,
            tabs,
            sheet.tabs,
            sheet,
            ui.Answers(grown, close)
        );
    }

    /// <summary>Takes what <c>Root.OpenFighter</c> is given, which explains the parameters.</summary>
    public void Setting(
        CharacterMasterProxy fighter,
        int heroForm = 0,
        bool isEstimate = false,
        Unit? own = null,
        bool isFormFirst = false,
        bool? cup = null,
        AvatarChoice? hero = null
    )
    {
        (this.fighter, this.heroForm, this.isEstimate, this.own, isGrown, pages) = (fighter, heroForm, isEstimate, own, false, []);
        this.hero = hero;
        HidePicture();
        // Turn relies on this order: it calls this method for a page and afterwards switches the
        // pager on again.
        pager.Active = false;
        sheet.tabs.Choose(0);
        transformTab.Setup(heroForm > 0 && isFormFirst ? 1 : 0);
        // Leaving cup out hides the box, while false shows it without its tick. It also stays
        // hidden for NPC fighters and while the cup changes nothing.
        var hasCup = cup != null && !fighter.isNpcChara && OriginalMasterCharacter.IsCupDifferent;
        // The tick is cleared even if the box is hidden, because ShowFighter looks at the tick
        // alone.
        tournamentBox.SetupCheckBox(hasCup && cup == true);
        tournamentBox.Owner.Active = hasCup;
        ShowFighter();
    }

    /// <summary>Several fighters, one after the other.</summary>
    public void Setting(IEnumerable<CharacterMasterProxy> fighters)
    {
        (pages, page) = ([.. fighters], 0);
        Turn(0);
    }

    /// <summary>
    /// Adding the count before taking the remainder lets the pages wrap both ways: with 3 pages, a
    /// step of -1 from page 0 gives (0 - 1 + 3) % 3 = 2. A step of 0 draws the present page. There
    /// must be at least one page.
    /// </summary>
    private void Turn(int step)
    {
        // Setting empties pages, so the list is held here and put back after the call.
        var all = pages;
        page = (page + step + all.Count) % all.Count;
        Setting(all[page]);
        (pages, pager.Active) = (all, all.Count > 1);
        dots.Setup(page, all.Count);
    }

    /// <summary>Shows the fighter's large picture alone, until a touch or the back key.</summary>
    private void ShowPicture()
    {
        if (fighter == null || defalutCanvas is not { } canvas)
            return;
        var ui = new UiKit(World);
        // The picture takes null, not 0, for a fighter without a hero's form.
        int? form = heroForm > 0 ? heroForm : null;
        picture = ui.Illustration(fighter.character_id, 1080, 1920, fighter.plentyRank > 0, form, hero);
        picture.Touched += HidePicture;
        // Keys need something to press.
        var back = ui.WayBack();
        back.onClick += HidePicture;
        back.Owner.SetParent(picture.Owner);
        // The picture goes on the canvas because the box is switched off in the next step and
        // would take its children with it.
        UiKit.At(picture, .5f, .5f).Owner.SetParent(canvas.Owner);
        Box.Active = false;
    }

    /// <summary>
    /// Also called when no picture is open, as Setting does. It then just makes sure that the box
    /// can be seen.
    /// </summary>
    private void HidePicture()
    {
        picture?.Owner.Destroy();
        picture = null;
        Box.Active = true;
    }

    /// <summary>Closes the picture first, then the dialog.</summary>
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

    /// <summary>
    /// Asks first, and a no leaves everything as it is. After a yes the highest values stay until
    /// Setting runs again, as the button that led here is hidden.
    /// </summary>
    private IEnumerator OnLimitedStatusButton()
    {
        if (fighter == null)
            yield break;
        var question = Root.AskForGrown(fighter.character_id);
        yield return question;
        if (!question.IsYes)
            yield break;
        isGrown = true;
        sheet.tabs.Choose(0);
        transformTab.Setup(0);
        // Hiding the box would not be enough: a tick left in it would still put the cup's values
        // over the highest ones.
        tournamentBox.SetupCheckBox(false);
        tournamentBox.Owner.Active = false;
        ShowFighter();
        // Comes after ShowFighter, when the cup box and the button are gone and the box has less
        // to hold.
        Fit();
    }

    /// <summary>
    /// Starts from the given fighter each time and keeps a fixed order: highest values, then the
    /// cup's, then the form, which is derived from the result of both.
    /// </summary>
    private void ShowFighter()
    {
        if (fighter == null)
            return;
        var shown = isGrown ? CharacterParameterGenerator.FullyGrown(fighter) : fighter;
        if (tournamentBox.Checked)
        {
            // Without the highest values, shown is the given fighter itself. The copy takes the
            // cup's changes, so that removing the tick brings the usual values back.
            shown = new CharacterMasterProxy(shown);
            shown.ApplyLimitedBattle(OriginalMasterCharacter.SynchronizationType.Tournament);
        }
        // Null if the fighter has no other form. The tabs are then hidden, and the plain values
        // are shown whichever tab is current.
        var other = shown.InForm(heroForm);
        transformTab.Owner.Active = other != null;
        Show(transformTab.currentIndex == 0 ? shown : other ?? shown);
    }

    private void Show(CharacterMasterProxy shown)
    {
        // A rank below 0 counts as 0 for the icon and the stars.
        var (who, rank) = (shown.Property, Math.Max(0, shown.rank));
        grownButton.Owner.Active = !isGrown;
        var (name, title) = FighterWords.Names(World, shown);
        // The form's name replaces the fighter's only for a form of the hero, and only on the
        // second tab.
        Title = heroForm > 0 && transformTab.currentIndex > 0 ? AvatorFormSelect.NameOf(World, heroForm) : name;
        icon.ShowFighter(shown.character_id, shown.level, rank, shown.character_attribute_id).Awakened(Math.Max(0, shown.plentyRank));
        // A highest level of 0 or less means that there is none to show, so the level stands
        // alone.
        var level =
            shown.level_max > 0
                ? Words.Of(World, Texts.Cha.LevelOf, Numbers.Grouped(shown.level), Numbers.Grouped(shown.level_max))
                : Words.Of(World, Texts.Str.Level, Numbers.Grouped(shown.level));
        levelText.Content = $"{level}   {FighterCard.Stars(rank)}";
        styleText.Content = string.Join(
            " · ",
            title,
            Words.Of(World, Texts.Cha.CardNumber, who.character_card_number),
            isGrown ? Words.Of(World, Texts.Cha.FullyGrown) : CharacterParameterGenerator.GetBattleStyle(shown.character_battlestyle)
        );
        // A fighter without boost skills gets the same class name as one with a single skill.
        factsText.Content = string.Join(
            " · ",
            FighterWords.Facts(World, shown).Prepend(StoryFunction.Mine.GetClassName(Math.Max(1, shown.boostSkills.Count)))
        );
        var power = Numbers.Grouped(shown.combat_power);
        // Highest values are not marked as approximate, even for a fighter whose own values are an
        // estimate.
        powerText.Content =
            isEstimate && !isGrown ? Words.Of(World, Texts.Cha.PowerAbout, power) : $"{Words.Of(World, Texts.Com.Power)}  {power}";
        // The player's own unit does not belong to the highest values, so the sheet gets none with
        // them.
        sheet.Show(shown, isGrown ? null : own);
    }
}
