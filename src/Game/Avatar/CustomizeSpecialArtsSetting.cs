/*
 * Lets the hero borrow the special art of one of the player's fighters, and shows what an art
 * does. A press in the list changes selectCharacterId, and ShowLenders turns it into Chosen.Arts,
 * on which the inherited saving and the question before leaving depend. A press for details opens
 * the popup, whose previewForm tells Explain whether to start a preview battle. After the battle
 * the page gets its selection back through kept, which Load reads first and Show then clears.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Battle;
using Vortan.Game.Fighters;
using Vortan.Game.Growth;

namespace Vortan.Game.Avatar;

/// <summary>The hero borrows the special art of one of the player's fighters.</summary>
public sealed class CustomizeSpecialArtsSetting(PageFrame frame) : AvatorPage(frame)
{
    /// <summary>
    /// Nobody must stay outside the fighters' ids. It doesn't get into Chosen.Arts, because
    /// ShowLenders puts the saved art in its place.
    /// </summary>
    private const int Nobody = -1,
        IconSize = 120;

    /// <summary>A fighter with the name of their art.</summary>
    private sealed record Lender(FrameIcon Icon, Text Words);

    /// <summary>
    /// The fighter pressed last, even one who doesn't lend their art yet. What can be saved is in
    /// Chosen.Arts.
    /// </summary>
    private int selectCharacterId = Nobody;

    /// <summary>From a preview the player comes back to the same choice, and to the fighter whose art was seen.</summary>
    private (int Choice, int Seen)? kept;

    /// <summary>
    /// Shows the art that is saved, while Selected shows the fighter pressed in the list.
    /// ShowLenders fills both.
    /// </summary>
    private Lender Set { get; init; } = null!;
    private Lender Selected { get; init; } = null!;

    protected override TextId LeaveQuestion => Texts.Cus.LeaveArts;

    /// <summary>She stands here as on the menu before.</summary>
    protected override int ShownForm => 0;

    protected override BackSceneInfo Behind => BackSceneInfo.To<AvatorCustomizeTop>();

    [Screen("CustomizeSpecialArtsSetting")]
    private static SceneObject View(UiKit ui)
    {
        CustomizeSpecialArtsSetting page = null!;
        // The fighter comes as a function because the icon stays while its fighter changes. It is
        // asked at each press.
        Lender Lend(Func<int> fighter)
        {
            var (icon, words) = (ui.FrameIcon(IconSize), ui.Label("", Style.Cell, Tint.White, 350));
            words.Overflow = Overflow.Wrap;
            icon.button!.onClick += () =>
            {
                if (fighter() != Nobody)
                    page.Run(page.Explain(fighter()));
            };
            return new(icon, words);
        }
        var (set, selected) = (Lend(static () => HeroLook.Now.Arts), Lend(() => page.selectCharacterId));
        var lenders = ui.Surface(
            Surfaces.Glass(),
            1024,
            IconSize + 28,
            UiKit.TopLeft(set.Icon, 14, 14),
            UiKit.TopLeft(set.Words, 148, 32),
            UiKit.TopLeft(selected.Icon, 526, 14),
            UiKit.TopLeft(selected.Words, 660, 32)
        );
        // No preview button is added, so previewWords stays null. The stage is lower than the
        // usual 640, as the two lenders and the list's tools need room as well.
        return Build(
            ui,
            Texts.Slb.SpecialArt,
            null,
            (id, row) => page.Fill(id, row),
            (frame, figure, list, decide) =>
                page = new CustomizeSpecialArtsSetting(frame)
                {
                    figure = figure,
                    choices = list,
                    decideButton = decide,
                    Set = set,
                    Selected = selected,
                },
            list => ui.Column(16, lenders, ui.FighterTools(list, () => page.Show())),
            id => page.Run(page.Explain(id)),
            height: 440
        );
    }

    internal static character_arts_spec_master.Data? ArtOf(int fighter) =>
        Master.character_arts_spec_master.GetData(PlentyFunction.GetSpecialArtsSpecId(fighter));

    /// <summary>
    /// A fighter without a row in the table gets the general words for an art of their own.
    /// </summary>
    internal static string NameOf(World world, int fighter) =>
        ArtOf(fighter) is { } art ? Words.Of(world, Kind.ARTS_NAME, art.arts_name_id) : Words.Of(world, Texts.Com.OwnArts);

    protected override void OnCreate()
    {
        base.OnCreate();
        // Both fighters above the list have the number by which it is sorted.
        choices.Model.Changed += ShowLenders;
    }

    protected override IEnumerator Load()
    {
        CharacterLists.TakeWishes(choices);
        // The base sets Chosen to the saved look, so ShowLenders must come after it to put a
        // restored selection back in. Show still needs kept for scrolling, so it is not cleared
        // here.
        yield return base.Load();
        selectCharacterId = kept?.Choice ?? Nobody;
        ShowLenders();
    }

    /// <summary>Asks only on the way back to the other changes of the hero.</summary>
    public override IEnumerator ChangeSceneCheckProc()
    {
        // Other ways out, such as the preview battle, pass without a question. From the battle the
        // selection comes back through kept.
        if (Root.nextSceneTag == "AvatorCustomizeTop")
            yield return base.ChangeSceneCheckProc();
    }

    /// <summary>Fighters lend their art after a whole lap of friendship.</summary>
    private static bool IsLent(int fighter) =>
        fighter == CharacterID.Ondri_01_9000
        || Player.unit.GetUnit(fighter) is { } unit && Friendship.LendsArts(Master, fighter, unit.friendshipLap, unit.friendshipLevel);

    /// <summary>How far friendship has come on the way to the first lap's end.</summary>
    private static float ShareOf(int fighter) =>
        Master.character_property_master.GetData(fighter) is { } kind
        && Master.friendship_point_master.GetData(kind.friendship_table_id)?.table is { } steps
        && steps.Find(static step => step.friendship_level == Friendship.LevelsPerLap) is { friendship_point: > 0 and var needed }
            ? (float)(Player.unit.GetUnit(fighter)?.friendshipPoint ?? 0) / needed
            : 0;

    /// <summary>
    /// A fighter whom the player doesn't have counts as level 0.
    /// </summary>
    private string TermsOf(int fighter) =>
        Words.Of(World, Texts.Cus.FriendshipNeeded, Player.unit.GetUnit(fighter)?.friendshipLevel ?? 0, Friendship.LevelsPerLap);

    protected override void Show()
    {
        if (!UserDataRoot.IsExist)
            return;
        // The hero is listed in any case, so that her own art can be chosen again. Others need a
        // row with an inherit_arts_id of 0 or more. Fighters who don't lend their art yet are not
        // left out, and Fill shows them as locked.
        choices.Show(
            CharacterLists.Wanted(
                World,
                Player
                    .unit.unitInfo.Select(static unit => unit.id)
                    .Where(static id =>
                        id == CharacterID.Ondri_01_9000
                        || OriginalMasterCharacter.Get_character_spec_master(id) is { inherit_arts_id: >= 0 }
                    )
            ),
            Texts.Com.NobodyFits
        );
        // Matches only if kept has a value, which is the case after a preview.
        if (kept is var (_, seen))
            choices.ScrollTo(seen);
        // Used up now, so that a later visit starts with nobody selected.
        kept = null;
    }

    private void ShowLenders()
    {
        if (!UserDataRoot.IsExist)
            return;
        // The saved art is the measure for what follows. With 5 saved and 7 selected, Chosen.Arts
        // becomes 7 if that art is lent. Otherwise it stays 5, the button is disabled, and leaving
        // asks nothing.
        var set = HeroLook.Now.Arts;
        ShowNumbered(set, Set.Icon);
        Set.Words.Content = NameOf(World, set);
        Selected.Icon.Owner.Active = selectCharacterId != Nobody;
        if (selectCharacterId != Nobody)
            ShowNumbered(selectCharacterId, Selected.Icon);
        Selected.Words.Content =
            selectCharacterId == Nobody ? Words.Of(World, Texts.Cus.ChooseArts)
            : IsLent(selectCharacterId) ? NameOf(World, selectCharacterId)
            : TermsOf(selectCharacterId);
        // Only what can be borrowed is saved, and asked about when the player leaves.
        Chosen = Chosen with
        {
            Arts = selectCharacterId != Nobody && IsLent(selectCharacterId) ? selectCharacterId : set,
        };
        decideButton.Enable(Chosen.Arts != set);
    }

    private void ShowNumbered(int fighter, FrameIcon icon)
    {
        icon.ShowOwn(fighter);
        CharacterLists.Number(choices, fighter, icon);
    }

    private void Fill(int fighter, RowCell row)
    {
        var isLent = IsLent(fighter);
        row.Show(
                NameOf(World, fighter),
                isLent ? Words.Of(World, Kind.CHARACTER_NAME, fighter) : TermsOf(fighter),
                fighter == selectCharacterId ? Surfaces.Cell.Selected
                    : isLent ? Surfaces.Cell.Normal
                    : Surfaces.Cell.Locked
            )
            .Picture(icon =>
            {
                if (isLent)
                    ShowNumbered(fighter, icon);
                else
                    icon.ShowFace(fighter);
            })
            .Action(Words.Of(World, Texts.Com.Details));
        // The share is the friendship points divided by those needed for the first lap: 300 of
        // 1200 give .25. A missing table or a need of 0 gives 0, so nothing is divided by zero.
        if (!isLent)
            row.Share(ShareOf(fighter));
        if (fighter == HeroLook.Now.Arts)
            row.Tag(Words.Of(World, Texts.Com.InUse), isGood: true);
    }

    protected override void Choose(int fighter)
    {
        if (fighter == HeroLook.Now.Arts)
            return;
        // A second press takes the selection back: 7 and then 7 again gives Nobody. IsLent is not
        // asked, so that a locked fighter's terms can be seen above the list. ShowLenders then
        // writes Chosen in place of TryOn.
        selectCharacterId = selectCharacterId == fighter ? Nobody : fighter;
        ShowLenders();
        choices.Refresh();
    }

    private IEnumerator Explain(int fighter)
    {
        // Null means that no preview is wanted. 0 can't stand for that, since it is a form that
        // can be previewed.
        int? form = null;
        yield return Root.Ask<CustomizeSpecialArtsDetailPopup>(popup => popup.SetUp(fighter), popup => form = popup.previewForm);
        if (form is { } previewed)
            Preview(fighter, previewed);
    }

    /// <summary>The hero shows the art in one of her forms, against an opponent who doesn't fight back.</summary>
    private void Preview(int fighter, int form)
    {
        const int Level = 1;
        const ArtsPreviewModeParam InForm = ArtsPreviewModeParam.Special | ArtsPreviewModeParam.FormChange;
        // The hero is put together for the battle with the given form and this fighter's art.
        // Nothing asks whether the art is lent, so locked ones can be tried too.
        var hero = new CharacterMasterProxy(CharacterID.Ondri_01_9000, Level, 0, 0).ToSheet(form, PlentyFunction.GetInheritArtsId(fighter));
        // Selection and seen fighter are kept apart because they can differ, for example when 7 is
        // selected and the details of 9 were opened.
        var chosen = (selectCharacterId, fighter);
        // Form 0 needs only the special art. From form 1 on, the change of form is added to the
        // preview.
        BattleStart.Run(
            BattleStart.Show([hero], form < 1 ? ArtsPreviewModeParam.Special : InForm, World) with
            {
                Next = BackSceneInfo.To<CustomizeSpecialArtsSetting>(page => page.kept = chosen),
            }
        );
    }
}

/// <summary>What a special art does, and a preview of it. The hero has one for each form that changes it.</summary>
public sealed class CustomizeSpecialArtsDetailPopup(BoxFrame frame) : BoxDialog(frame)
{
    /// <param name="Title">The form; empty where there is only one.</param>
    private sealed record Art(int Form, string Title, character_arts_spec_master.Data? Row);

    private int characterId = CharacterID.Ondri_01_9000;

    public required Text owner { get; init; }
    public required FrameIcon icon { get; init; }
    private ThingList<Art> arts { get; init; } = null!;

    /// <summary>The form in which the player wants to see the art; null for none.</summary>
    public int? previewForm { get; private set; }

    [Screen("CustomizeSpecialArtsDetailPopup")]
    private static SceneObject View(UiKit ui)
    {
        CustomizeSpecialArtsDetailPopup popup = null!;
        var (face, owner) = (ui.FrameIcon(200), ui.Label("", Style.Name, Tint.Text, BoxDialogs.Inner, Align.Center));
        owner.Overflow = Overflow.Fit;
        // A press on the row and one on its action do the same.
        var arts = ui.Rows<Art>(Fill, art => popup.Preview(art.Form), art => popup.Preview(art.Form), height: 190, width: BoxDialogs.Inner);
        var close = ui.CloseButton();
        return ui.Box(
            "",
            frame =>
                popup = new CustomizeSpecialArtsDetailPopup(frame)
                {
                    icon = face,
                    owner = owner,
                    arts = arts,
                    buttons = [close],
                },
            face,
            owner,
            arts,
            ui.Row(0, close)
        );
    }

    /// <summary>
    /// Clears the last answer too, or closing the popup without a choice would give Explain the
    /// earlier form again.
    /// </summary>
    public void SetUp(int characterId) => (this.characterId, previewForm) = (characterId, null);

    protected override void Show()
    {
        if (!UserDataRoot.IsExist)
            return;
        Title = CustomizeSpecialArtsSetting.NameOf(World, characterId);
        owner.Content = Words.Of(World, Kind.CHARACTER_NAME, characterId);
        icon.ShowFace(characterId);
        arts.Show(Arts());
    }

    private IEnumerable<Art> Arts()
    {
        // The only art of any other fighter, and the hero's art in form 0.
        var usual = CustomizeSpecialArtsSetting.ArtOf(characterId);
        if (characterId != CharacterID.Ondri_01_9000)
        {
            yield return new(0, "", usual);
            yield break;
        }
        // Form 0 comes first, and Distinct keeps it single if the ids have it too. A higher form
        // is listed only if it has a special art of its own, where -1 means none: with forms 2 and
        // 3, and -1 for 3, the rows are 0 and 2.
        foreach (var form in Player.unit.avatarInfo.GetFormIds().Prepend(0).Distinct())
            if (form < 1)
                yield return new(form, AvatorFormSelect.NameOf(World, form), usual);
            else if (OriginalMasterCharacter.Get_form_spec_master(characterId, form) is { special_arts_spec_id: not -1 and var id })
                yield return new(form, AvatorFormSelect.NameOf(World, form), Master.character_arts_spec_master.GetData(id));
    }

    private static void Fill(Art art, RowCell row)
    {
        row.button!.SetStarting();
        // Without a row there is neither detail nor cost to show, but the art can still be tried.
        if (art.Row is not { } spec)
        {
            row.Show(Words.Of(row.World, Texts.Com.OwnArts)).Action(Words.Of(row.World, Texts.Cus.TryIt));
            return;
        }
        var name = Words.Of(row.World, Kind.ARTS_NAME, spec.arts_name_id);
        row.Show(
                art.Title == "" ? name : Words.Named(row.World, art.Title, name),
                Words.Of(row.World, Kind.ARTS_DETAIL, spec.arts_detail_id)
            )
            .Picture(icon => icon.ShowPainted(SkillList.ReachOf(SkillList.ReachBits(spec), SkillList.ReachWidth)))
            .Note(Words.Of(row.World, Texts.Cus.EnergyCost, CostOf(spec)))
            .Action(Words.Of(row.World, Texts.Cus.TryIt));
    }

    /// <summary>The card's energy cost at the hero's level.</summary>
    private static int CostOf(character_arts_spec_master.Data spec)
    {
        // The level is the hero's and not the lender's. If the player has no such unit, level 1 is
        // used.
        var hero = Player.unit.GetUnit(CharacterID.Ondri_01_9000);
        var level = hero == null ? 1 : Rise.Fighter(hero).special_arts_level;
        var levels = Master.character_arts_level_table.GetData(spec.arts_level_table_id)?.table ?? [];
        // Takes the cost of the exact level, else that of the first row, else 0. In a table with
        // levels 1 to 5, a hero at level 7 gets the cost of the first row.
        return levels.Find(row => row.arts_level == level)?.cost ?? levels.FirstOrDefault()?.cost ?? 0;
    }

    private void Preview(int form)
    {
        // Set before closing, because Explain reads it from the popup as its answer.
        previewForm = form;
        Close();
    }
}
