/*
 * Checks how dialogs answer clicks, keys and the back key in a running game. A test enters the
 * game, opens a dialog through SceneRoot.Instance, waits until it is there and then works on
 * piledScene, the dialog on top. Opening, resting and closing take frames, so results are read
 * after a wait or a fixed number of steps. The two tests of a lone Enter share WaitForMark, which
 * holds them back until the keys choose within the new dialog.
 */
using Vortan.Api;
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Engine.Input;
using Vortan.Engine.UI;
using Vortan.Game.Couriers;
using Vortan.Game.Crews;
using Vortan.Game.Draws;
using Vortan.Game.Equipment;
using Vortan.Game.Growth;
using Vortan.Game.Items;
using Vortan.Game.LoginBonus;
using Vortan.Game.Menus;
using Vortan.Game.Shell;
using Vortan.Game.Ui;
using Vortan.Look;
using Vortan.Rules.Master;

namespace Vortan.Tests;

public sealed class DialogTests : GameTests
{
    /// <summary>Otherwise a double click would pay.</summary>
    [Fact]
    public void APayingButtonCountsOnlyAfterItHasBeenSeen()
    {
        // Both presses last two frames. Only the 60 frames between them differ, so it is the time
        // on screen that makes the second one count.
        const int twoFrames = 2,
            aSecond = 60;
        game.Enter();
        var price = SceneRoot.Instance.ConfirmUse("Use it?");
        game.Reach("CommonDialog");
        var pay = ((CommonDialog)SceneRoot.Instance.piledScene!).Right.Button;
        Press(twoFrames);
        Assert.False(price.IsDone);
        for (var frame = 0; frame < aSecond; frame++)
            game.Step();
        Press(twoFrames);
        game.Wait(() => price.IsDone, "the answer");
        Assert.True(price.IsYes);

        // Sends down, up and click straight to the button with one pointer event, in the order of
        // a real press. The frames between down and up are the length of the press.
        void Press(int frames)
        {
            var pointer = new PointerEvent();
            pay.OnPointerDown(pointer);
            for (var frame = 0; frame < frames; frame++)
                game.Step();
            pay.OnPointerUp(pointer);
            pay.OnPointerClick(pointer);
        }
    }

    [Fact]
    public void ALongChoiceOpensWithTheChosenAnswerInView()
    {
        game.Enter();
        // The index 49 counts from zero, so the chosen answer is the text 50 of 60. The first
        // answer has to be out of view, which proves that the list really moved.
        SceneRoot.Instance.Open<SortPopup>(static dialog =>
            dialog.Setting([.. Enumerable.Range(1, 60).Select(static answer => $"{answer}")], current: 49, static _ => { })
        );
        game.Reach("SortPopup");
        var scroll = ((SortPopup)SceneRoot.Instance.piledScene!).scroll;
        // The rows are the children of the content's last child, in the order of the answers.
        var answers = scroll.Content.Owner.Children[^1].Children;
        Assert.Equal((false, true), (scroll.Shows(answers[0].Rect), scroll.Shows(answers[49].Rect)));
    }

    /// <summary>A question that spends something may come while the player still presses Enter for what was there before.</summary>
    [Fact]
    public void OneEnterAnswersADialogAndLosesNothing()
    {
        game.Enter();
        game.Press(Key.Down);
        // Enter alone declines the three questions that spend or lose something. Right before
        // Enter accepts such a question, and a plain Confirm is accepted by Enter alone.
        Assert.False(IsYesAfter(SceneRoot.Instance.ConfirmUse("Use it?")));
        Assert.False(IsYesAfter(SceneRoot.Instance.Warn(Texts.Slb.ConfirmWithPrisms, Texts.Com.No, Texts.Com.OpenAnyway)));
        Assert.False(IsYesAfter(SceneRoot.Instance.WarnLoss(Texts.Cha.LeavePartyUnsaved)));
        Assert.True(IsYesAfter(SceneRoot.Instance.ConfirmUse("Use it?"), Key.Right));
        Assert.True(IsYesAfter(SceneRoot.Instance.Confirm("Go?")));

        // The order matters: first the mark has to be in this dialog, then the arrows move it, and
        // Enter comes only when the right button no longer rests. An earlier Enter could go
        // unanswered, and the wait for the question would not end.
        bool IsYesAfter(Question question, params Key[] before)
        {
            WaitForMark();
            foreach (var key in before)
                game.Press(key);
            game.Wait(static () => !((CommonDialog)SceneRoot.Instance.piledScene!).Right.Button.isResting, "the end of its rest");
            game.Press(Key.Enter);
            game.Wait(() => question.IsDone, "the answer");
            return question.IsYes;
        }
    }

    /// <summary>
    /// Arrange runs at each check, so that the mark is up to date when IsChoosingIn is asked. While
    /// no dialog is piled up, the answer is simply not yet.
    /// </summary>
    private void WaitForMark() =>
        game.Wait(
            () =>
            {
                Finger.Arrange(game.World);
                return SceneRoot.Instance.piledScene is { } dialog && game.World.Service<PointerInput>().IsChoosingIn(dialog.Owner);
            },
            "the mark"
        );

    /// <summary>Although their pictures and rows can be pressed, too.</summary>
    [Fact]
    public void OneEnterClosesWhatOnlyExplains()
    {
        game.Enter();
        var (root, master) = (SceneRoot.Instance, DataBaseRoot.Original);
        game.Press(Key.Down);
        // These are functions, not opened dialogs, so that each dialog opens only after the one
        // before it has ended.
        Func<SceneRequest>[] dialogs =
        [
            () => root.OpenItem(ItemCategory.Type.QUIB, 0),
            () => root.Open<TrainingFieldInfoDialog>(dialog => dialog.Setting(master.training_master.data[0].training_spot_id)),
            () => root.Open<GachaBonusDialog>(dialog => dialog.Setting([new(ItemCategory.Type.QUIB, 0, 5)], "Extras")),
            () => root.Open<DispatchRequestInfoDialog>(dialog => dialog.Setting(master.dispatch_master.data[0].dispatch_id, 0)),
            () => root.Open<SyntheticEquipmentBluePrintDetailDialog>(dialog => dialog.Setting(master.super_equipment_blueprint.data[0])),
        ];
        foreach (var open in dialogs)
        {
            var visit = open();
            WaitForMark();
            game.Press(Key.Enter);
            game.Wait(() => visit.IsDone, "the end of the dialog");
        }
    }

    [Fact]
    public void TheBackKeyGivesNoneOfTwoAnswers()
    {
        game.Enter();
        var answers = 0;
        // Both answers raise the same counter. It stays at 0 only if closing runs neither of them,
        // while the request still has to end.
        var question = SceneRoot.Instance.Open<CommonDialog>(dialog =>
            dialog.SetupEither("", "Give up?", ("Give up", () => answers++), ("Fight on", () => answers++))
        );
        game.Reach("CommonDialog");
        SceneRoot.Instance.piledScene!.SceneCloseAction();
        game.Wait(() => question.IsDone, "the end of the dialog");
        Assert.Equal(0, answers);
    }

    /// <summary>The second text is no value for the first.</summary>
    [Fact]
    public void LongTextStandsUnderItsTitle()
    {
        game.Enter();
        SceneRoot.Instance.Open<CommonTextScrollDialog>(static dialog => dialog.Setting(Texts.Total.AboutTitle, Texts.Total.About));
        game.Reach("CommonTextScrollDialog");
        var dialog = (DialogBase)SceneRoot.Instance.piledScene!;
        // Title and text are compared each with its own field, so a text that was filled into the
        // title would be noticed.
        Assert.Equal(Words.Of(World.Current, Texts.Total.AboutTitle), dialog.dialogTitle!.Content);
        Assert.Equal(Words.Of(World.Current, Texts.Total.About), dialog.dialogText!.Content);
    }

    /// <summary>With a pass, two gifts are chosen for tomorrow. Then the other fields turn dark.</summary>
    [Fact]
    public void GiftsStayReadableWhenNoMoreCanBeChosen()
    {
        game.Enter();
        var gifts = UserDataRoot.Instance.UserData.Login.NextLoginBonusItem.LoginBonusItemList;
        SceneRoot.Instance.Open<DailyLoginBonus>(dialog =>
            dialog.Setting(new NextLoginBonusItem(0, 0, loginBonusItemSelectCount: 2, gifts), isResetting: true, tank: null)
        );
        game.Reach("DailyLoginBonus");
        var cells = ((DailyLoginBonus)SceneRoot.Instance.piledScene!).dailyLoginBonusItems;
        // Each pair is the cell to press and the number of dark cells after it. Cell 0 is the
        // first choice and darkens nothing, cell 1 is the second and darkens four others, and cell
        // 1 again takes the choice back, so none is dark.
        foreach (var (pressed, dark) in new[] { (0, 0), (1, 4), (1, 0) })
        {
            cells[pressed].Button.OnPointerClick(new PointerEvent());
            // The locked field and the white name are counted separately and must agree, since a
            // dark field with a dark name could not be read.
            Assert.Equal(dark, cells.Count(static cell => cell.Field.Sprite == Surfaces.ListCell(Surfaces.Cell.Locked)));
            Assert.Equal(dark, cells.Count(static cell => cell.Name.Color == Style.Color(Tint.White)));
        }
    }

    /// <summary>Its days can be pressed as well, and cover the middle of the screen.</summary>
    [Fact]
    public void EnterClosesALoginCalendar()
    {
        game.Enter();
        game.Press(Key.Down);
        var calendar = DataBaseRoot.Original.login_bonus_first_item_master.data[0].login_bonus_first_id;
        var visit = SceneRoot.Instance.Open<SpecialLoginBonus>(card => card.SetBeginner(new FirstLoginBonusItem(calendar, 1, [], 0), null));
        // Enter is pressed only once tapObj is active, which is how the test knows that the stamp
        // has ended.
        game.Wait(static () => SceneRoot.Instance.piledScene is SpecialLoginBonus { tapObj.Active: true }, "the end of the stamp");
        game.Press(Key.Enter);
        game.Wait(() => visit.IsDone, "the end of the calendar");
    }

    /// <summary>All voices sound the same. Older versions offered another language for them, which would load all files again.</summary>
    [Fact]
    public void NobodyIsAskedForTheLanguageOfVoices()
    {
        game.Enter();
        // The voice language is set to English beforehand, so the dialog opens with a stored
        // choice and still has to hide the voice buttons.
        UserDataRoot.Instance.localSaveData.common.UpdateVoiceLanguage(LanguageKind.English);
        SceneRoot.Instance.Open<OptionScene>();
        game.Reach("OptionScene");
        game.Press<OptionScene>(static page => page.categoryButton.tabButtons[2]);
        game.Press<OptionScene>(static page => page.languageButton);
        game.Reach("LanguageSelect");
        Assert.False(((LanguageSelect)SceneRoot.Instance.piledScene!).voiceLanguageButtons.Owner.Active);
        game.Press<LanguageSelect>(static dialog => dialog.okButton);
        game.Reach("OptionScene");
        // A question about voices could also come after the dialog has closed. For 60 frames
        // nothing may take the place of the options.
        for (var frame = 0; frame < 60; frame++)
            game.Step();
        Assert.Equal("OptionScene", SceneRoot.Instance.CurrentSceneTag);
    }

    /// <summary>Its height follows its words.</summary>
    [Fact]
    public void TabsStayUnderTheFingerThatChoosesThem()
    {
        game.Enter();
        SceneRoot.Instance.Open<CargoNotesDialog>();
        game.Reach("CargoNotesDialog");
        var dialog = (CargoNotesDialog)SceneRoot.Instance.piledScene!;
        var tabs = dialog.TAB_GROUP;
        // The box is a live rectangle and is read again after the press, so its old height and the
        // tabs' old position have to be kept here.
        var (box, before) = (tabs.Owner.Parent!.Rect, tabs.Owner.Transform.Position);
        var height = box.Height;
        game.Press<CargoNotesDialog>(static dialog => dialog.TAB_GROUP.tabButtons[1]);
        game.Step();
        // The height must really change, or the unmoved tabs would prove nothing. They may shift
        // by half a unit at most.
        Assert.NotEqual(height, box.Height);
        Assert.Equal(before.Y, tabs.Owner.Transform.Position.Y, .5f);

        // Also when something changes while the dialog goes.
        var place = box.AnchoredPosition;
        SceneRoot.Instance.CloseScene();
        game.Wait(() => dialog.sceneState == SceneBase.SceneState.Out, "the way out");
        // The added full stop changes the words while the dialog is on its way out. The box must
        // not be placed anew then.
        dialog.words.Content += ".";
        game.Step();
        Assert.Equal(place, box.AnchoredPosition);
    }
}
