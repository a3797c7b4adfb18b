/*
 * Plays the start of the game against running servers: new accounts, the first tutorial,
 * downloads, names, maintenance and lost connections. Tests steer the game by pressing buttons and
 * stepping it until a scene is reached or a condition holds. Close and Open take the servers away
 * and bring them back at the same addresses, Restart begins the program anew, and Trouble sees
 * requests and refuses one by throwing. BeginAt puts a new player at a chosen tutorial stage,
 * FollowGuide obeys the guide from there, and Wait runs a routine to its end.
 */
using System.Collections;
using System.Diagnostics;
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Battle.Btl;
using Vortan.Content;
using Vortan.Core;
using Vortan.Data.Files;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Engine.Input;
using Vortan.Engine.UI;
using Vortan.Game.Battle;
using Vortan.Game.Draws;
using Vortan.Game.Home;
using Vortan.Game.LoginBonus;
using Vortan.Game.Missions;
using Vortan.Game.Shell;
using Vortan.Game.StartUp;
using Vortan.Game.Stories;
using Vortan.Game.Tutorial;
using Vortan.Game.Ui;
using Vortan.Game.Venue;
using Vortan.Matches;
using Vortan.Net;
using Vortan.Rules.Master;
using Group = Vortan.Data.Player.UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE;

namespace Vortan.Tests;

/// <summary>The way into the game, and what may go wrong there.</summary>
public sealed class StartTests() : GameTests(isNew: true)
{
    [Fact]
    public void ANewPlayerReachesHomeAndIsKnownTheNextTime()
    {
        game.Enter();
        // Both values are read before the restart and compared after it, so a second account or a
        // second gift of stones would show.
        var (id, stones) = (ClientRequest.Instance.userId, UserDataRoot.Instance.UserData.Item.Stones);
        Assert.True(id > 0 && stones > 0 && UserDataRoot.Instance.UserData.unit.unitInfo.Count > 5);
        // The servers gave some of every kind. Entries to the cup come with its page, and keys have to be earned.
        ItemCategory.Type[] later = [ItemCategory.Type.TOURNAMENT_TICKET, ItemCategory.Type.CONTENTS_TRIGGER_KEY];
        var master = DataBaseRoot.Original;
        // Types without entries in the master tables are left out, as nobody can own such an item.
        // For the others one known item is enough.
        Assert.All(
            Enum.GetValues<ItemCategory.Type>().Except(later).Where(type => ItemTables.Of(master, type).Count > 0),
            static type =>
                Assert.True(
                    UserDataRoot.Instance.ItemParameter.ItemsOf(type).Any(),
                    $"The client didn't hear how many {type} the player has. ServerRefresh has to ask, and Answers to take it."
                )
        );

        Restart();
        // Nervous fingers get in as well, and only once.
        game.Press<Title>(title => title.screenButton);
        (SceneRoot.Instance.activeScene as Title)?.screenButton.OnPointerClick(new PointerEvent());
        game.ArriveHome();
        Assert.Equal((id, stones), (ClientRequest.Instance.userId, UserDataRoot.Instance.UserData.Item.Stones));
    }

    [Fact]
    public void ANewKioskLeadsBackToATitleWithoutOldFiles()
    {
        // The start scene is given when the game is made, so the running game is replaced by one
        // over the same servers and folder.
        game.Dispose();
        game = new RunningGame(servers, folder.FullName, "ConventionTop");
        game.Reach("ConventionTop");
        game.Press<ConventionTop>(static page => page.backButton);
        game.Reach("Title");
        Assert.False(UserDataRoot.Instance.localSaveData.assetVer.isCheckClearAsset());
    }

    [Fact]
    public void NewDataDoesNotInterruptResults()
    {
        game.Enter();
        game.Wait(static () => SceneRoot.Instance.CanLeaveForTitle, "a quiet home");
        var home = SceneRoot.Instance.activeScene!;
        // With the highest possible number required, whatever master data the client has is too
        // old.
        UserDataRoot.Instance.UserData.Version.UpdateMasterDataRequireVersion(int.MaxValue);
        home.isCheckReturnTitle = false;
        game.World.Service<ServerDialogs>().VersionsChanged();
        // Absence can't be waited for, so the dialog gets sixty steps in which it could wrongly
        // appear.
        for (var i = 0; i < 60; i++)
            game.Step();
        Assert.Null(SceneRoot.Instance.piledScene);

        // VersionsChanged isn't called again: the news must have been kept while the flag was off,
        // and the dialog has to come by itself now.
        home.isCheckReturnTitle = true;
        game.Reach("CommonDialog");
    }

    [Fact]
    public void WhenTheServersVanishThePlayerMayTryAgain()
    {
        game.Enter();
        Close();
        var request = ClientRequest.Instance.GetNotificationStatus();
        game.Reach("CommonErrorDialog");
        // The failure doesn't end the request. It stays open behind the dialog, and the same
        // object gets its answer after the second try.
        Assert.False(request.isDone);

        // The servers must be back before the button is pressed, or the second try would fail like
        // the first.
        servers = Open(servers.Addresses);
        game.Press<CommonErrorDialog>(dialog => dialog.Right.Button);
        game.Wait(() => request.isDone, "an answer after the second try");
        // An answer alone isn't enough: the page must take input again and the loading display
        // must be gone.
        game.Wait(
            () => SceneRoot.Instance.activeScene is { isSceneEnable: true } && !GeneralRoot.Instance.UILoading.display,
            "a usable screen"
        );
    }

    [Fact]
    public void ANewPlayerGoesOnAfterARestart()
    {
        // The servers are opened again with the profile for new players before the account is
        // created, so that it starts in the tutorial.
        Close();
        servers = Open(servers.Addresses, StartProfile.New);
        game.CreateAccount();
        game.Wait(() => UserDataRoot.Instance.UserData.Tutorial.GroupId == 1, "the first stage");
        game.Wait(() => ClientRequest.Instance.isServerConnected && SceneRoot.Instance.activeScene is not Title, "the tutorial");
        // The stage is stored with the servers and waited for, because the restart must find the
        // player at the name.
        var stored = SceneRoot.Instance.Run(SceneRoot.Instance.UpdateTutorialGroupProc((int)Group.NAME));
        game.Wait(() => stored.IsDone, "the server's word");

        Restart();
        game.Press<Title>(title => title.screenButton);
        // Without a name the tutorial isn't over.
        var refusals = 1;
        Trouble = request =>
        {
            // Only requests for a name count down. The first finds 1 and is refused, the second
            // finds 0 and passes.
            if (request is UpdateUserNameRequest && refusals-- > 0)
                throw new InvalidOperationException("No names now.");
        };
        // The percent sign isn't allowed in names, so what arrives in the end is "Pim".
        game.Name("Pim%");
        game.Reach("CommonErrorDialog");
        game.Press<CommonErrorDialog>(static dialog => dialog.Center.Button);
        game.Reach("Title");
        game.Press<Title>(static title => title.screenButton);
        game.Name("Pim%");
        game.Wait(static () => UserDataRoot.Instance.UserData.common.name == "Pim", "the name");
        game.ArriveHome();
        Assert.True(UserDataRoot.Instance.UserData.Tutorial.isEndFirstTutorial);
        // Opening the missions shows that home can really be used and that the tutorial no longer
        // holds the player.
        Finger.Press(Finger.Find("Missions"), game.Step);
        game.Reach("MissionList");
    }

    /// <summary>What has been downloaded so far stays, and the title offers the rest.</summary>
    [Fact]
    public void ADownloadThatWasCutOffGoesOn()
    {
        game.GoToTerms();
        game.ChooseDownload();
        // The restart comes right after the choice, without waiting for the download to end.
        Restart();
        game.Press<Title>(static title => title.screenButton);
        game.Reach("CommonDialog");
        // A dialog may have its centre button alone. The right one must be set up, as it is the
        // player's way to accept the rest.
        Assert.True(((CommonDialog)SceneRoot.Instance.piledScene!).Right.IsSetUp, "The files are out of date.");
    }

    /// <summary>The guide leads past draw, party and a first friend to the player's name.</summary>
    [Fact]
    public void TheGuideLeadsOnFromTheFirstDraw()
    {
        BeginAt(Group.GASHA);
        FollowGuide(static () => SceneRoot.Instance.activeScene is NameInput, "the name");
        // The guide must have made a party on the way, and the stage must have moved on with the
        // screens.
        Assert.True(FirstTutorial.HasParty);
        Assert.Equal(Group.NAME, FirstTutorial.Stage);
    }

    /// <summary>The game ended between the name and the end of the tutorial.</summary>
    [Fact]
    public void ANameIsChosenOnlyOnce()
    {
        // The name is sent before the stage is stored as NAME, which leaves the account as if the
        // game had ended between the two.
        BeginAt(Group.NAME, Name());
        // Either outcome ends the wait, so a name asked for twice fails at the next check and not
        // by running out of time.
        game.Wait(
            static () => SceneRoot.Instance.activeScene is NameInput || UserDataRoot.Instance.UserData.Tutorial.isEndFirstTutorial,
            "the way on"
        );
        Assert.IsNotType<NameInput>(SceneRoot.Instance.activeScene);
        game.ArriveHome();
        Assert.True(UserDataRoot.Instance.UserData.Login.IsNewDay, "The first day's post didn't come.");

        static IEnumerator Name()
        {
            yield return ClientRequest.Instance.Request(new UpdateUserNameRequest(0, new String10("Pim")));
        }
    }

    /// <summary>From the list over its page and the scene before it into the ring.</summary>
    [Fact]
    public void TheGuideLeadsToTheSecondStage()
    {
        const int first = 10010101;
        // The first fight is opened and won through requests alone, so the guide starts from its
        // result without a battle being played.
        BeginAt(Group.STORY1, Win());
        FollowGuide(static () => SceneRoot.Instance.piledScene is StorySkipTicketDialog { isSceneEnable: true }, "the stamina");
        // The dialog can be usable before the hand points anywhere, and following the guide needs
        // the hand.
        game.Wait(static () => GeneralRoot.Instance.uiTutorial.IsPointing, "the hand on the way on");
        FollowGuide(static () => SceneRoot.Instance.activeScene is BeforeBattleLoad, "the second stage");
        var setting = game.World.Service<BattleOrder>().Setting;
        // The stage, the mode and its parameter must agree: the guide's second fight is number 2
        // of the tutorial.
        Assert.Equal((Group.BATTLE1_2, Mode.Tutorial, 2), (FirstTutorial.Stage, setting.mode, setting.spec.modeParam));
        Assert.Equal((3, ""), (setting.playerTeam.battleCharacters.Count, setting.enemyTeam.aiDataAssetName));

        static IEnumerator Win()
        {
            yield return ClientRequest.Instance.PlayStoryBattle(
                new PlayStoryBattleRequest(0, first, 0, CharacterID.Ondri_01_9000, -1, -1, -1, -1, -1, 0, 0, TimeFunction.NowUnixTime)
            );
            // The result comes after the fight has been opened, with the session of that fight.
            // The first 1 reports a win.
            yield return ClientRequest.Instance.GetResultStoryBattle(
                new GetResultStoryBattleRequest(0, 1, 0, UserDataRoot.Instance.sessionInfo, 0, TimeFunction.NowUnixTime)
            );
        }
    }

    /// <summary>A new player who has stopped at this stage comes back.</summary>
    private void BeginAt(Group stage, IEnumerator? before = null)
    {
        Close();
        servers = Open(servers.Addresses, StartProfile.New);
        game.CreateAccount();
        game.Wait(() => ClientRequest.Instance.isServerConnected && SceneRoot.Instance.activeScene is not Title, "the tutorial");
        // The steps need the connection of the new account, and the restart must not cut them off.
        // Only then does the next login read the stage from the servers.
        var stored = SceneRoot.Instance.Run(Steps());
        game.Wait(() => stored.IsDone, "the server's word");
        Restart();
        game.Press<Title>(title => title.screenButton);

        IEnumerator Steps()
        {
            // What the test wants done first is finished before the stage is stored, so the stored
            // stage is the last word.
            yield return before;
            yield return SceneRoot.Instance.UpdateTutorialGroupProc((int)stage);
        }
    }

    private void FollowGuide(Func<bool> isThere, string what) =>
        LessonTests.FollowUntil(
            game,
            () =>
            {
                // The condition also acts: it skips the show of a draw as soon as that takes
                // input, since the guide is only followed and wouldn't end it.
                if (SceneRoot.Instance.activeScene is GachaProduction { isSceneEnable: true } show)
                    show.OnSkip();
                return isThere();
            },
            what
        );

    /// <summary>Past the scene that the player skips into the ring, and not to the list.</summary>
    [Fact]
    public void ALessonsFightFollowsItsScene()
    {
        // Requests are counted only after this, so nothing that the preparation sends gets into
        // the count.
        BeginAt(Group.DEMO1_1S);
        const int longFrame = 200;
        var (frames, opened) = (0, 0);
        // Each fight that the servers open takes stamina.
        Trouble = request => opened += request is PlayStoryBattleRequest ? 1 : 0;
        game.Wait(
            () =>
            {
                // The guide is followed at calls 0, 6, 12 and so on, which leaves it frames to
                // react in between.
                if (frames++ % 6 == 0)
                    LessonTests.Follow(game.World);
                // Where pictures are drawn, frames are long enough for an answer to come within one.
                if (SceneRoot.Instance.activeScene is SetupTutorialBattleScene { sceneState: SceneBase.SceneState.Wait })
                {
                    // The pause of 200 milliseconds gives the servers time to answer, and polling
                    // takes the answer within this same frame. That is the order of events that
                    // could open the fight twice or lead elsewhere.
                    Thread.Sleep(longFrame);
                    ClientRequest.Instance.API.Polling();
                }
                return SceneRoot.Instance.activeScene is BeforeBattleLoad;
            },
            "the opponents"
        );
        // At first the next scene is still the loading one. What replaces it tells whether the way
        // leads into the ring or back to the list.
        game.Wait(static () => SceneRoot.Instance.nextSceneTag != "BeforeBattleLoad", "the ring");
        // Exactly one fight may have been opened, or the player would pay stamina twice.
        Assert.Equal(("Battle", 1), (SceneRoot.Instance.nextSceneTag, opened));
    }

    /// <summary>A player who answers all questions gets home, at whatever step the servers were gone for a while.</summary>
    [Theory]
    [InlineData("Attention")]
    [InlineData("TermsOfServiceDialog")]
    [InlineData("CapyDialog")]
    [InlineData("InitialAssetDownload")]
    [InlineData("TitleLoad")]
    public void ServersMayVanishAtAnyStep(string sceneTag)
    {
        // calm measures how long the same usable screen has stood, and hasBeenGone keeps the
        // outage to a single one in each run.
        var (isGone, hasBeenGone, calm, last) = (false, false, Stopwatch.StartNew(), (SceneBase?)null);
        game.Wait(
            () =>
            {
                var screen = SceneRoot.Instance.currentScene;
                if (!hasBeenGone && screen?.sceneTag == sceneTag)
                {
                    Close();
                    (isGone, hasBeenGone) = (true, true);
                }
                // A new screen, or one that takes no input yet, starts the time again. A dialog
                // that vanishes by itself is therefore never answered.
                if (screen != last || screen is not { isSceneEnable: true })
                    calm.Restart();
                last = screen;
                // A player needs time to read, and a question must stay.
                if (calm.Elapsed.TotalSeconds < (isGone ? .6 : .05))
                    return false;
                // After an answer the time starts again, so a screen that stays isn't pressed at
                // each step.
                calm.Restart();
                // The player tries again after a failure, by then with success.
                if (isGone && screen is CommonErrorDialog or Title or CommonDialog { Center.IsSetUp: true })
                {
                    // The servers return before the button below is pressed, so that this very
                    // press can succeed.
                    servers = Open(servers.Addresses);
                    isGone = false;
                }
                // Order matters: the special dialogs stand before the general DialogBase, which
                // takes the last button. SubSelectDialog takes its first one, and a screen without
                // a button to press gets null and is left to go on by itself.
                var next = screen switch
                {
                    CommonDialog dialog => (dialog.Right.IsSetUp ? dialog.Right : dialog.Center).Button,
                    CapyDialog or DialogBase { buttons: [] } => null,
                    SubSelectDialog choice => choice.buttons[0],
                    DialogBase dialog => dialog.buttons[^1],
                    Attention attention => attention.screenButton,
                    Title title => title.screenButton,
                    _ => null,
                };
                next?.OnPointerClick(new PointerEvent());
                // Home counts only when the servers are back. Reached during the outage, it
                // wouldn't show that the player got in.
                return SceneRoot.Instance.activeScene is Home or LoginBonusFlow && !isGone;
            },
            "the way home"
        );
        // If the named screen never came, there was no outage, and the test would have passed
        // without testing anything.
        Assert.True(hasBeenGone);
    }

    [Fact]
    public void NothingOpensOnScreensThatAreAboutToGo()
    {
        game.Enter();
        // Missions and a room must exist beforehand, or finding them gone at the end would prove
        // nothing.
        Assert.NotEmpty(MissionManager.Instance.MissionInfoList);
        Assert.Equal(FriendRoom.Open(), FriendRoom.Current);
        SceneRoot.Instance.ForceTitleBack();
        // The way to the title has already begun. The request to open a dialog must still come to
        // an end, as refused, so that nobody waits for it forever.
        var asked = SceneRoot.Instance.OpenScene("InquiryDialog");
        game.Wait(() => asked.IsDone, "an answer");
        Assert.True(asked.IsRefused);
        game.Reach("Title");
        // Another screen may open there.
        Assert.Empty(MissionManager.Instance.MissionInfoList);
        Assert.Null(FriendRoom.Current);
    }

    /// <summary>First pages of the longest lists, then the story, then everything else.</summary>
    [Fact]
    public void ANewDeviceAsksForTheStoryBeforeMostPossessions()
    {
        game.Enter();
        var data = UserDataRoot.Instance.UserData;
        // Without a stored status the story has to be fetched again, as on a new device.
        data.Story.ClearStatus();
        var (asked, shares) = (new List<Type>(), new List<float>());
        // Here Trouble only writes down the order of the requests and refuses none.
        Trouble = request => asked.Add(request.GetType());
        Wait(new ServerRefresh(ClientRequest.Instance, data).DownloadUserData(isLocalUserLatest: false, shares.Add));
        Assert.Equal(
            [
                typeof(GetUserEquipmentRequest),
                typeof(GetUserCharacterRequest),
                typeof(GetStoryModeStatusVersionRequest),
                typeof(GetStoryModeStatusRequest),
            ],
            asked.Take(4)
        );
        // The last request for the story comes before the first one for parties, so no page of the
        // story is left for later.
        Assert.True(asked.LastIndexOf(typeof(GetStoryModeStatusRequest)) < asked.IndexOf(typeof(GetPartyRequest)));
        // The shares equal their sorted selves, so progress never runs backwards, and it ends at
        // exactly 1.
        Assert.Equal(shares.Order(), shares);
        Assert.Equal(1, shares[^1]);
    }

    /// <summary>The other batches come, and the player isn't asked anything.</summary>
    [Fact]
    public void RefusedEquipmentStaysMarkedAsNew()
    {
        game.Enter();
        var data = UserDataRoot.Instance.UserData;
        long[] ids = [.. Enumerable.Range(1, 60).Select(static id => (long)id)];
        data.Item.unknownEquipItemIds.AddRange(ids);
        Save();
        // Only the batch with id 1 is refused. Ids 1 to 25 stay unknown, and the other 35 have
        // arrived.
        Assert.Equal(ids[..25], data.Item.unknownEquipItemIds);
        // All 60 are marked as new, the refused ones included.
        Assert.Empty(ids.Except(data.Item.newEquipoItemIds));

        // A new piece doesn't share the fate of an old one.
        data.Item.unknownEquipItemIds.RemoveRange(1, 24);
        // The list is now 1 and 61. Asked for together, both would be refused with id 1, so 61 can
        // only leave the list if it is asked for apart.
        data.Item.unknownEquipItemIds.Add(61);
        Save();
        Assert.Equal(ids[..1], data.Item.unknownEquipItemIds);

        void Save()
        {
            // This is set at each call, because Wait clears Trouble when it is done.
            Trouble = request =>
            {
                if (request is GetUserEquipmentByIdRequest { EquipmentInsIds: var batch } && batch.Contains(ids[0]))
                    throw new InvalidOperationException("This piece is refused.");
            };
            data.LocalUser.UpdateCashVersion(1_000_000);
            Wait(data.LocalUser.SaveProc());
        }
    }

    private void Wait(IEnumerator steps)
    {
        // The routine runs on the scene root and moves only while the game is stepped. Trouble is
        // cleared afterwards, so the refusals of one run don't reach the next.
        var routine = SceneRoot.Instance.Run(steps);
        game.Wait(() => routine.IsDone, "the servers");
        Trouble = null;
    }

    [Fact]
    public void MaintenanceKeepsPlayersOutUntilItIsOver()
    {
        game.Dispose();
        // Maintenance has to be on before the new game asks for the first time, which is why the
        // old game ends first.
        servers.Maintenance.IsOn = true;
        game = new RunningGame(servers, folder.FullName);
        game.Reach("MaintenanceInformation");
        game.Press<MaintenanceInformation>(screen => screen.retryButton);
        // Right after the press the old maintenance screen is still there. Waiting for
        // LocalizeLoad makes sure that the next one found is a new one.
        game.Wait(() => SceneRoot.Instance.CurrentSceneTag == "LocalizeLoad", "another try");
        game.Reach("MaintenanceInformation");
        servers.Maintenance.IsOn = false;
        game.Press<MaintenanceInformation>(screen => screen.retryButton);
        game.Reach("LanguageSelect");
    }

    /// <summary>Other servers may refuse a login for more reasons than ours.</summary>
    [Theory, InlineData("CR900903"), InlineData("CR900401"), InlineData("CR701003"), InlineData("CR701002")]
    public void ARefusedPlayerReadsTheReason(string code)
    {
        static TextId Told(string code) => new RequestError(code, null, IsRetryable: true).Message;
        // An unknown code gives the general message. Each code here must have one of its own, and
        // the book of texts must hold it.
        Assert.NotEqual(Told("any other"), Told(code));
        Assert.True(ContentPack.Book.Has(Told(code).Kind, Told(code).Id));
    }

    [Fact]
    public void AnAccountThatWasCutOffIsFinishedTheNextTime()
    {
        game.GoToTerms();
        // The program ends when the server knows the account and this device does not yet.
        game.Wait(
            () => UserDataRoot.Instance.localSaveData.userData.guid != "" && ClientRequest.Instance.isServerConnected,
            "the first connection"
        );
        // The guid is read before the restart. The same one at home shows that the first account
        // was finished and no other one made.
        var guid = UserDataRoot.Instance.localSaveData.userData.guid;
        Restart();
        // How far the device got before the end depends on timing. It may or may not have noted
        // the account as created, and both ways must lead home.
        if (!UserDataRoot.Instance.localSaveData.userData.isCreateUser)
            game.CreateAccount(isAtTitle: true);
        else
            game.Press<Title>(title => title.screenButton);
        game.ArriveHome();
        Assert.Equal(guid, UserDataRoot.Instance.localSaveData.userData.guid);
    }

    [Fact]
    public void WithoutARegionThereIsNoAccount()
    {
        // The downloads are wrapped before the terms are reached, so that the page with the login
        // is still to come.
        game.World.AddService<IDownloads>(new LosesFirstPage(game.World.Service<IDownloads>()));
        game.GoToTerms();
        game.Reach("CommonDialog");
        var title = SceneRoot.Instance.activeScene;
        game.Press<CommonDialog>(static dialog => dialog.Center.Button);
        // The next title has the same tag, so the old object is compared to tell them apart.
        game.Wait(() => SceneRoot.Instance.activeScene != title, "another title");
        game.Reach("Title");
        Assert.False(UserDataRoot.Instance.localSaveData.userData.isCreateUser);
        // Only the first page was lost, so the same steps now lead through to home.
        game.GoToTerms(isAtTitle: true);
        game.ChooseDownload();
        game.Download();
        game.ArriveHome();
    }

    private sealed class LosesFirstPage(IDownloads downloads) : IDownloads
    {
        private bool isLost;

        public Download Get(string address)
        {
            // isFirst is worked out before isLost changes: the first login page goes to an address
            // where no answer is expected, and later ones pass unchanged.
            var isFirst = !isLost && address.Contains("login.php");
            isLost |= isFirst;
            return downloads.Get(isFirst ? "http://127.0.0.1:1/" : address);
        }
    }

    /// <summary>
    /// Letters of other scripts and single spaces within a name are fine. A leading space, two
    /// spaces in a row, signs, symbols and emoji are not.
    /// </summary>
    [Theory]
    [InlineData("Aster", true)]
    [InlineData("Late Again", true)]
    [InlineData("そらまめ", true)]
    [InlineData(" Pim", false)]
    [InlineData("A  B", false)]
    [InlineData("50%", false)]
    [InlineData("<b>", false)]
    [InlineData("☀", false)]
    [InlineData("🙂", false)]
    public void NamesHoldPlainLetters(string name, bool isFine) => Assert.Equal(isFine, NameInputDialog.InputRegexCheck(name));

    /// <summary>Nothing of a name vanishes without a word.</summary>
    [Fact]
    public void WhatDoesNotFitIntoANameIsToldAtOnce()
    {
        game.Enter();
        SceneRoot.Instance.Open<NameInputDialog>(static dialog =>
        {
            dialog.SetupInputText("", 10);
            dialog.SetupBottomMessage(Texts.Tit.NameRules, 1);
        });
        game.Reach("NameInputDialog");
        var asked = (NameInputDialog)SceneRoot.Instance.currentScene!;
        var rules = asked.BottomMessage.Content;
        // The apostrophe is left out and the warning takes the place of the rules, while the seven
        // characters before it stay.
        Assert.Equal(("Marla O", Words.Of(game.World, Texts.Tit.SignIsUnfit)), Type("Marla O'"));
        // It must be visible while the player types.
        Assert.Equal(("Marla ONe", Words.Of(game.World, Texts.Tit.SignIsUnfit)), Type("Ne"));
        // These 240 frames let the warning run out, so the next letter finds the rules again.
        for (var frames = 0; frames < 4 * 60; frames++)
            game.Step();
        Assert.Equal(("Marla ONei", rules), Type("i"));
        // "Marla ONei" has ten characters, the limit set above. An eleventh is dropped, and the
        // message names the limit.
        Assert.Equal(("Marla ONei", Words.Of(game.World, Texts.Tit.NameIsFull, 10)), Type("l"));
        // Who types has no hand free for the button.
        InputQueue.Of(game.World).PressKey(Key.Enter);
        game.ArriveHome();

        (string Name, string Message) Type(string letters)
        {
            foreach (var letter in letters)
            {
                // Each letter gets two steps, so that the field and the message below it have
                // caught up before they are read.
                InputQueue.Of(game.World).Type($"{letter}");
                game.Step();
                game.Step();
            }
            return (asked.TextInputField.Text, asked.BottomMessage.Content);
        }
    }

    [Fact]
    public void AGamepadAloneWritesAName()
    {
        game.Enter();
        var chosen = "";
        SceneRoot.Instance.Open<NameInputDialog>(dialog =>
        {
            dialog.SetupInputText("", 10);
            // The callback is the one place that sets chosen, so the text compared at the end was
            // really confirmed and not merely typed.
            dialog.SetupDecideButton(Texts.Com.Ok, name => chosen = name);
        });
        game.Reach("NameInputDialog");
        // Enter comes first, before there is anything to decide.
        foreach (var key in new[] { Key.Enter, Key.Up, Key.Up, Key.Right, Key.Up, Key.Down, Key.Down, Key.Right, Key.Up, Key.Enter })
        {
            // The mark for a gamepad comes with the press alone. One step lies between press and
            // release, so each key counts once.
            InputQueue.Of(game.World).PressKey(key, isOfGamepad: true);
            game.Step();
            InputQueue.Of(game.World).ReleaseKey(key);
            game.Step();
        }
        game.ArriveHome();
        Assert.Equal("B a", chosen);
    }

    [Fact]
    public void AFailureDuringAChangeOfScreensCanBeAnswered()
    {
        game.Enter();
        // The servers go before the change begins, so the new page fails while the screen is still
        // covered.
        Close();
        SceneRoot.Instance.ChangeScene("GachaTop");
        game.Reach("CommonErrorDialog");
        Assert.True(GeneralRoot.Instance.UIFade.display);
        // What a finger would meet there, through all covers.
        var button = ((CommonErrorDialog)SceneRoot.Instance.currentScene!).Left.Button;
        var (input, hits) = (InputQueue.Of(game.World), new List<SceneObject>());
        // The layout has to be up to date before the button's place is read from it.
        Finger.Arrange(game.World);
        var place = button.Owner.Rect.TransformPoint(default);
        game.World.Service<PointerInput>()
            .HitAll(button.Owner.GetInParents<Canvas>()!.ToScreen(new(place.X, place.Y), input.ScreenSize), hits);
        // The topmost hit must lead to the button. A cover lying above the dialog would be hit
        // first and swallow the player's answer.
        Assert.Equal(button.Owner, PointerInput.HandlerOf<IPressHandler>(hits[0]));

        servers = Open(servers.Addresses);
        game.Press<CommonErrorDialog>(dialog => dialog.Left.Button);
        game.Reach("Title");
    }
}
