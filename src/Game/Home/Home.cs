using System.Collections;
using Vortan.Api;
using Vortan.Data.Player;
using Vortan.Engine.Text;
using Vortan.Game.Shell;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;
using Vortan.Net;
using Kind = Vortan.Data.Master.LanguageMasterData.Kind;

namespace Vortan.Game.Home;

/// <summary>The hub of the menus: the leader of the player's party, what is new, and the ways into the game's modes.</summary>
public sealed partial class Home : SceneBase
{
    /// <summary>A round button beside the fighter, with the number of things that wait behind it.</summary>
    public sealed record Corner(ButtonExpansion Button, Badge Badge, string SceneTag);

    private const int NoCharacter = -1;

    private int characterId = NoCharacter;

    public required FigureView figure { get; init; }
    public required ButtonExpansion voiceRay { get; init; }
    public required ButtonExpansion storyButton { get; init; }
    public required ButtonExpansion eventButton { get; init; }
    public required ButtonExpansion onlineButton { get; init; }
    public required Corner missions { get; init; }
    public required Corner presents { get; init; }
    public required Corner vip { get; init; }
    public required Corner[] others { get; init; }
    public required EventBanner banners { get; init; }
    public required Text nameText { get; init; }

    private static UserData UserData => UserDataRoot.Instance.UserData;

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            if (ClientRequest.IsExist) yield return ClientRequest.Instance.IfStale(new GetHomeInfoRequest(0));
            Initialize();
            base.BeforeLoad(loadEvent);
        }
    }

    /// <summary>Shows the first fighter of the party that the player uses.</summary>
    private void Initialize()
    {
        var leader = 9000;
        if (UserDataRoot.IsExist)
        {
            leader = Leader(UserData.party) ?? leader;
            nameText.Content = UserData.common.name;
            presents.Badge.SetNumber(UserData.Notification.PresentBadge);
            banners.Setup(UserData.Notification.EventBannerList);
            missions.Badge.SetNumber(UserData.Notification.NotificationStatus.MissionCount);
        }
        if (leader == characterId) return;
        characterId = leader;
        figure.Look(new(-.5f, 1.22f, 5), new(.06f, .98f, 0), 23.4f);
        figure.Show(leader, "HomeIdle", 6);
    }

    /// <summary>The first member of the party in use. Null without any party.</summary>
    private static int? Leader(UserData.Party party)
    {
        if (party.partyInfo.Count == 0) return null;
        var index = Math.Clamp(party.activePartyIndex, 0, party.partyInfo.Count - 1);
        if (index != party.activePartyIndex) party.UpdateActivePartyIndex(index);
        return party.partyInfo[index].characters.Find(static c => c.characterId != NoCharacter)?.characterId;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        storyButton.onClick += () => Go("StoryList");
        eventButton.onClick += () => Go("StoryList");
        onlineButton.onClick += () => Go("OnlineBattleTop");
        foreach (var corner in (Corner[])[missions, presents, vip, .. others]) corner.Button.onClick += () => Go(corner.SceneTag);
        banners.onGo = Go;
        voiceRay.onClick += () => figure.Play("HomeGreet", thenLoop: "HomeIdle");
        voiceRay.onLongPress += () => Go("CharacterDetailed");
    }

    private void Go(string sceneTag)
    {
        if (!Root.isOpenSceneNow) Root.ChangeScene(sceneTag);
    }

    /// <summary>The back key leaves the game's inside, so it asks first.</summary>
    public override void SceneCloseAction(SceneRoot.SceneChangeProductionType type = SceneRoot.SceneChangeProductionType.None, Action? customAction = null) =>
        base.SceneCloseAction(type, () => Root.OpenScene("CommonDialog",
            () => ((CommonDialog)Root.piledScene!).SetupYesNo(Kind.COM, 7501, () => Root.ForceTitleBack())));
}
