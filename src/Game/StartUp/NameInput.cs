using Vortan.Api;
using Vortan.Game.LoginBonus;
using Vortan.Game.Tutorial;
using Group = Vortan.Data.Player.UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE;

namespace Vortan.Game.StartUp;

/// <summary>The end of the first tutorial: the player chooses a name.</summary>
public sealed class NameInput : SceneBase
{
    private const int NoName = 0,
        Hero = CharacterID.Ondri_01_9000;

    public required FigureView figure { get; init; }

    [Screen("NameInput")]
    private static SceneObject View(UiKit ui)
    {
        var figure = ui.Figure(1080, 1500);
        return ui.Screen(
            animation => new NameInput
            {
                sceneType = SceneType.Standalone,
                animationContller = animation,
                figure = figure,
            },
            ui.Backdrop(Grounds.Dawn),
            UiKit.At(figure, .5f, 1, 0, -780)
        );
    }

    public override void BeforeLoad(Action loadEvent)
    {
        // Leaves room for her jump.
        figure.Look(new(-.3f, 1.25f, 4.75f), new(0, 1.2f, 0), 31);
        figure.Show(Hero, "HomeCheer", 6);
        base.BeforeLoad(loadEvent);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());
    }

    private IEnumerator Steps()
    {
        yield return TutorialFunction.PlayNaviAndMask(Texts.Trl.WhatIsYourName, UIMenuMask.Navi.PositionType.Center);
        var name = "";
        for (int? status = null; status != NoName; )
        {
            for (var isSure = false; !isSure; )
                yield return AskForName((typed, isYes) => (name, isSure) = (typed, isYes));
            yield return SaveName(name, result => status = result);
            if (status is { } refusal and not NoName)
                yield return Root.Notice(Words.Of(World, Kind.ERR, refusal));
        }
        // Not before: a player who is thrown back to the title without a name is asked there again.
        if (!Player.Tutorial.isEndFirstTutorial)
            yield return Root.UpdateTutorialGroupProc((int)Group.TUTORUAL_END);
        Root.Open<LoginBonusFlow>();
    }

    /// <param name="onName">Hears the name, and whether the player is sure of it.</param>
    private IEnumerator AskForName(Action<string, bool> onName)
    {
        var (name, hours) = ("", Master.common_setting.Text("player_name_time_limit"));
        yield return Root.Ask<NameInputDialog>(dialog =>
        {
            dialog.SetupTopMessage(Texts.Tit.AskName);
            dialog.SetupBottomMessage(Texts.Tit.NameRules, hours);
            dialog.SetupDecideButton(Texts.Com.Ok, decided => name = decided);
        });
        if (name == "")
            yield break;
        var question = Root.Confirm(Texts.Tit.NameQuestion, name, hours);
        yield return question;
        onName(name, question.IsYes);
    }

    /// <summary>Gives the server's objection, nothing when the request failed, and 0 when the name is taken over.</summary>
    private static IEnumerator SaveName(string name, Action<int?> onResult)
    {
        onResult(null);
        yield return Server.UpdateUserName(
            new UpdateUserNameRequest(0, new String10(name)),
            _ => onResult(NoName),
            answer =>
            {
                if (!NameInputDialog.INPUT_ERROR_CODE_LIST.Contains(answer.ResultStatus))
                    return true;
                // A name that may not change yet is a name.
                onResult(answer.ResultStatus == NameInputDialog.ERROR_PLAYER_NAME_NOT_OVER_UPDATE_TIME ? NoName : answer.ResultStatus);
                return false;
            }
        );
    }
}
