/*
 * Drives news pages and checks mission texts in a running game. The news tests share ReadNotice,
 * which goes from the list to the detail page of a notice that leads somewhere, and each then
 * leaves that page in another way. Where a glimpse of the wrong screen matters, the check sits
 * inside the condition of game.Wait, so it is made on each pass of the wait and not just at the
 * end.
 */
using Vortan.Data.Master;
using Vortan.Engine;
using Vortan.Game.Menus;
using Vortan.Game.Missions;
using Vortan.Game.Shell;
using Vortan.Game.Widgets;

namespace Vortan.Tests;

/// <summary>The menu of all places, and the pages over it.</summary>
public sealed class MenuTests : GameTests
{
    /// <summary>News lie over the menu. Whether they only close or lead elsewhere, nothing of what lies between comes to light.</summary>
    [Fact]
    public void NewsCloseTogether()
    {
        game.Enter();
        var (root, general) = (SceneRoot.Instance, GeneralRoot.Instance);
        root.Open<FooterSubView>();
        Read();
        Leave("close", () => root.currentScene is FooterSubView { isSceneEnable: true }, static () => false);
        Read();
        // The screen under the news has to be noted before the button is pressed, since both
        // conditions of the second leave compare with it.
        var home = root.activeScene;
        Leave(
            "Go there",
            () => root is { isChange: false, piledScene: null } && root.activeScene != home,
            () => root.piledScene is null or FooterSubView && root.activeScene == home
        );

        void Read()
        {
            game.Reach("FooterSubView");
            game.Press<FooterSubView>(static menu => menu.places.First(static place => place.SceneTag == "InformationList").Button);
            ReadNotice();
        }

        void Leave(string button, Func<bool> isOver, Func<bool> isTooEarly)
        {
            // The list is taken before the press, because it no longer lies in the pile once the
            // news have closed.
            var list = root.Piled.OfType<InformationList>().Single();
            Finger.Press(Finger.Find(button), game.Step);
            game.Wait(
                () =>
                {
                    // While the cover hides the screen anything may lie beneath it. Without the
                    // cover, neither the list nor a state that isTooEarly names may show, even for
                    // a single pass.
                    Assert.False(
                        !general.UIFade.IsCovered && (list.IsSeen || isTooEarly()),
                        $"After \"{button}\", {root.CurrentSceneTag} is seen."
                    );
                    return isOver();
                },
                $"the end of \"{button}\""
            );
        }
    }

    /// <summary>Nobody is in the game yet.</summary>
    [Fact]
    public void NewsOnTheTitleLeadToNoScreen()
    {
        game.Reach("Title");
        SceneRoot.Instance.Run(SceneRoot.Instance.OpenInfomationList(isChangeSceneEnable: false));
        ReadNotice();
        var page = (InformationDetail)SceneRoot.Instance.currentScene!;
        Assert.DoesNotContain(page.mWebViewField.Owner.AllInChildren<ButtonExpansion>(), static button => button.Owner.ActiveInHierarchy);
    }

    /// <summary>It stands in for notices that are gone.</summary>
    [Fact]
    public void ALinkToTheStandInLeadsBackToTheList()
    {
        game.Enter();
        SceneRoot.Instance.Run(SceneRoot.Instance.OpenInfomationList());
        ReadNotice();
        var page = (InformationDetail)SceneRoot.Instance.currentScene!;
        page.mWebViewField.LoadHTML($"<a class=button href='bridge:{InformationFunction.FallbackId}'>Onwards</a>");
        game.Step();
        Finger.Press(Finger.Find("Onwards"), game.Step);
        game.Reach("InformationList");
        // Reaching the list is not enough: thirty more frames show that no other page opens over
        // it afterwards.
        for (var frame = 0; frame < 30; frame++)
            game.Step();
        Assert.Equal("InformationList", SceneRoot.Instance.CurrentSceneTag);
    }

    /// <summary>A list of missions fails with one that names what doesn't exist, so none of them may.</summary>
    [Fact]
    public void EveryMissionSaysWhatItAsksFor()
    {
        game.Enter();
        Assert.All(
            DataBaseRoot.Original.mission_master.data,
            static mission => Assert.NotEqual("", MissionFunction.GetMissionDetail(World.Current, mission))
        );
        // Values outside the known ones must throw. If they gave some text instead, the check
        // above for empty texts would let a wrong mission pass.
        foreach (
            var (type, wrong) in new[]
            {
                (MissionParamType.ARTS_TYPE_ID, 4),
                (MissionParamType.CHARACTER_AILMENT, 5),
                (MissionParamType.TEAM_AILMENT, -1),
            }
        )
            Assert.Throws<InvalidDataException>(() => MissionFunction.GetParamTypeText(World.Current, type, wrong));
    }

    /// <summary>One that leads to a screen.</summary>
    private void ReadNotice()
    {
        game.Reach("InformationList");
        // The pattern wants a first character from 'A' upwards, so an empty place or one that
        // begins with a digit is passed over.
        game.Press<InformationList>(static list =>
            Finger.Find(list.NodeList.Model.Shown.First(static notice => notice.Place is [>= 'A', ..]).simpleTitle)
        );
        game.Reach("InformationDetail");
    }
}
