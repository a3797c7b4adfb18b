using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Game.Battle;
using Vortan.Game.Fighters;
using Vortan.Game.Tutorial;
using Vortan.Rules;
using Lesson = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Avatar;

/// <summary>Friends lend the hero their great art, one at a time.</summary>
public sealed class CustomizeSpecialArtsSetting(PageFrame frame) : AvatorPage(frame)
{
    /// <summary>What was chosen before a preview, from which the player comes back.</summary>
    private int? kept;
    private bool isPreview;

    protected override TextId LeaveQuestion => Texts.Cus.LeaveArts;

    [Screen("CustomizeSpecialArtsSetting")]
    private static SceneObject View(UiKit ui)
    {
        CustomizeSpecialArtsSetting page = null!;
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
                },
            list => Tools(ui, list, () => page)
        );
    }

    /// <summary>Two hundred friends have two hundred arts: by their owners, by what they do, and by words.</summary>
    private static SceneObject Tools(UiKit ui, ThingList<int> list, Func<CustomizeSpecialArtsSetting> page)
    {
        // The hero's own art stands first, and those that nobody lends yet at the end.
        list.Model.Group = static id =>
            id == CharacterID.Ondri_01_9000 ? 0
            : IsLent(id) ? 1
            : 2;
        return ui.FighterTools(list, () => page().Show());
    }

    internal static character_arts_spec_master.Data? ArtOf(int fighter) =>
        DataBaseRoot.Original.character_spec_master.GetData(fighter) is { } spec
            ? DataBaseRoot.Original.character_arts_spec_master.GetData(spec.special_arts_spec_id)
            : null;

    internal static string NameOf(World world, int fighter) =>
        ArtOf(fighter) is { } art ? Words.Of(world, Kind.ARTS_NAME, art.arts_name_id) : Words.Of(world, Texts.Com.OwnArts);

    protected override IEnumerator Load()
    {
        isPreview = false;
        yield return base.Load();
        if (kept is { } arts)
            Chosen = Chosen with { Arts = arts };
        kept = null;
    }

    /// <summary>Whoever looks at an art comes back.</summary>
    public override IEnumerator ChangeSceneCheckProc()
    {
        if (!isPreview)
            yield return base.ChangeSceneCheckProc();
    }

    public override void DoneStart()
    {
        base.DoneStart();
        if (UserDataRoot.IsExist)
            Run(TutorialFunction.OpenTutorialDialogOnce(Step.SPECIAL_ARTS, Lesson.SpecialArts));
    }

    /// <summary>Only a good friend lends what is his, and nobody takes back what the hero has borrowed.</summary>
    private static bool IsLent(int fighter) =>
        fighter == CharacterID.Ondri_01_9000
        || fighter == HeroLook.Now.Arts
        || UserDataRoot.Instance.UserData.unit.GetUnit(fighter) is { } unit
            && Friendship.LendsArts(DataBaseRoot.Original, fighter, unit.friendshipLap, unit.friendshipLevel);

    private string TermsOf(int fighter) =>
        Words.Of(
            World,
            Texts.Cus.FriendshipNeeded,
            UserDataRoot.Instance.UserData.unit.GetUnit(fighter)?.friendshipLevel ?? 0,
            Friendship.LevelsPerLap
        );

    protected override void Show()
    {
        if (!UserDataRoot.IsExist)
            return;
        choices.Show(
            CharacterLists.Wanted(World, UserDataRoot.Instance.UserData.unit.unitInfo.Select(static unit => unit.id)),
            Texts.Com.NobodyFits
        );
    }

    private void Fill(int fighter, RowCell row)
    {
        var look =
            fighter == Chosen.Arts ? Surfaces.Cell.Selected
            : IsLent(fighter) ? Surfaces.Cell.Normal
            : Surfaces.Cell.Locked;
        row.Show(NameOf(World, fighter), IsLent(fighter) ? Words.Of(World, Kind.CHARACTER_NAME, fighter) : TermsOf(fighter), look)
            .Picture(icon => icon.ShowFace(fighter));
        if (fighter == HeroLook.Now.Arts)
            row.Tag(Words.Of(World, Texts.Com.InUse), isGood: true);
    }

    /// <summary>The art is explained first; it is taken from there.</summary>
    protected override void Choose(int fighter) => Run(Explain(fighter));

    private IEnumerator Explain(int fighter)
    {
        var (isTaken, form) = (false, (int?)null);
        yield return Root.Ask<CustomizeSpecialArtsDetailPopup>(
            popup => popup.SetUp(fighter, IsLent(fighter)),
            popup => (isTaken, form) = (popup.isTaken, popup.previewForm)
        );
        if (form is { } previewed)
            Preview(fighter, previewed);
        else if (isTaken)
        {
            TryOn(Chosen with { Arts = fighter });
            figure.Strike("SpecialArts", .6f);
        }
    }

    /// <summary>The hero shows the art in one of her forms, against an opponent who doesn't fight back.</summary>
    private void Preview(int fighter, int form)
    {
        const int Level = 100;
        const ArtsPreviewModeParam InForm = ArtsPreviewModeParam.Special | ArtsPreviewModeParam.FormChange;
        var arts = Math.Max(0, OriginalMasterCharacter.Get_character_spec_master(fighter)?.inherit_arts_id ?? 0);
        var hero = new CharacterMasterProxy(CharacterID.Ondri_01_9000, Level, 0, 0).ToSheet(form, arts);
        var chosen = Chosen.Arts;
        isPreview = true;
        BattleStart.Run(
            BattleStart.Show(hero, form < 1 ? ArtsPreviewModeParam.Special : InForm, World) with
            {
                ReturnTag = "CustomizeSpecialArtsSetting",
                OnEnd = _ => ((CustomizeSpecialArtsSetting)SceneRoot.Instance.activeScene!).kept = chosen,
            }
        );
    }
}

/// <summary>What an art does, before it is borrowed or tried. The hero has one for each form that changes it.</summary>
public sealed class CustomizeSpecialArtsDetailPopup(BoxFrame frame) : BoxDialog(frame)
{
    /// <param name="Title">The form; empty where there is only one.</param>
    private sealed record Art(int Form, string Title, character_arts_spec_master.Data? Row);

    private int characterId = CharacterID.Ondri_01_9000;
    private bool isLent;

    public required Text owner { get; init; }
    public required FrameIcon icon { get; init; }
    public required ButtonExpansion takeButton { get; init; }
    private ThingList<Art> arts { get; init; } = null!;

    public bool isTaken { get; private set; }

    /// <summary>The form in which the player wants to see the art; null for none.</summary>
    public int? previewForm { get; private set; }

    [Screen("CustomizeSpecialArtsDetailPopup")]
    private static SceneObject View(UiKit ui)
    {
        CustomizeSpecialArtsDetailPopup popup = null!;
        var (face, owner) = (ui.FrameIcon(200), ui.Label("", Style.Name, Tint.Text, BoxDialogs.Inner, Align.Center));
        owner.Overflow = Overflow.Fit;
        var arts = ui.Rows<Art>(Fill, art => popup.Answer(art.Form), art => popup.Answer(art.Form), height: 190, width: BoxDialogs.Inner);
        var (close, take) = (ui.CloseButton(), ui.Button(Texts.Com.Choose, width: 400, height: 112, icon: "check"));
        take.onClick += () => popup.Answer(form: null);
        return ui.Box(
            "",
            frame =>
                popup = new CustomizeSpecialArtsDetailPopup(frame)
                {
                    icon = face,
                    owner = owner,
                    arts = arts,
                    takeButton = take,
                    buttons = [close],
                },
            face,
            owner,
            arts,
            ui.Answers(close, take)
        );
    }

    public void SetUp(int characterId, bool isLent) =>
        (this.characterId, this.isLent, isTaken, previewForm) = (characterId, isLent, false, null);

    protected override void Show()
    {
        if (!UserDataRoot.IsExist)
            return;
        Title = CustomizeSpecialArtsSetting.NameOf(World, characterId);
        owner.Content = Words.Of(World, Kind.CHARACTER_NAME, characterId);
        icon.ShowFace(characterId);
        arts.Show(Arts());
        takeButton.Enable(isLent);
    }

    private IEnumerable<Art> Arts()
    {
        var usual = CustomizeSpecialArtsSetting.ArtOf(characterId);
        if (characterId != CharacterID.Ondri_01_9000)
        {
            yield return new(0, "", usual);
            yield break;
        }
        foreach (var form in UserDataRoot.Instance.UserData.unit.avatarInfo.GetFormIds().Prepend(0).Distinct())
            if (form < 1)
                yield return new(form, AvatorFormSelect.NameOf(World, form), usual);
            else if (OriginalMasterCharacter.Get_form_spec_master(characterId, form) is { special_arts_spec_id: not -1 and var id })
                yield return new(form, AvatorFormSelect.NameOf(World, form), DataBaseRoot.Original.character_arts_spec_master.GetData(id));
    }

    private static void Fill(Art art, RowCell row)
    {
        var (name, detail) = art.Row is { } spec
            ? (Words.Of(row.World, Kind.ARTS_NAME, spec.arts_name_id), Words.Of(row.World, Kind.ARTS_DETAIL, spec.arts_detail_id))
            : (Words.Of(row.World, Texts.Com.OwnArts), "");
        row.Show(art.Title == "" ? name : $"{art.Title}: {name}", detail).Action(Words.Of(row.World, Texts.Cus.TryIt));
    }

    private void Answer(int? form)
    {
        (isTaken, previewForm) = (form == null, form);
        Close();
    }
}
