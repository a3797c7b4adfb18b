using Vortan.Game.Shop;
using SelectFormOnHomeType = Vortan.Data.Save.LocalSaveData.Common.Other.SelectFormOnHomeType;

namespace Vortan.Game.Home;

/// <summary>
/// The hub of the menus: the leader of the player's party, what is new, and the ways into the game's modes. This file has the
/// screen's life; what its buttons show and do, what it asks of the server, and what follows an arrival have files of their own.
/// </summary>
public sealed partial class Home : SceneBase
{
    /// <summary>A round button beside the fighter, with the number of things that wait behind it.</summary>
    public sealed record Corner(ButtonExpansion Button, Badge Badge, string SceneTag);

    /// <summary>A large tile into a mode, what opens it while it is locked, and the bonuses that run there now.</summary>
    public sealed record Mode(ButtonExpansion Button, Text Lock, BuffController Bonus, string SceneTag);

    private const int NoCharacter = -1,
        Wren = CharacterID.Ondri_01_9000;

    private int characterId = NoCharacter;
    private HeroLook look;
    private bool isBoth;
    private Routine? coming;

    /// <summary>The figure has loaded. If the player leaves earlier, it is loaded again on the next visit.</summary>
    private bool isLeaderHere;

    /// <summary>Cleared by an arrival after which the follow-up sequence runs.</summary>
    private bool isHomeFirst = true;
    private bool hasGivenBack;

    /// <summary>The way back from something that was recommended leads here, and the list opens again.</summary>
    internal static BackSceneInfo ToRecommended => BackSceneInfo.To<Home>(static home => home.isOpenRecommendDialog = true);
    private bool isOpenRecommendDialog;

    public required FigureView figure { get; init; }
    public required CharDetailsAlphaAnimation form { get; init; }
    public required HomeDetailGyro gyro { get; init; }

    /// <summary>Marks on the way to the films, when there is a new one or one that is told live.</summary>
    public required SceneObject newStreamingButton { get; init; }
    public required SceneObject newLiveStreamingButton { get; init; }
    public required ButtonExpansion voiceRay { get; init; }
    public required Mode storyButton { get; init; }
    public required Mode eventButton { get; init; }
    public required Mode onlineButton { get; init; }
    public required Corner missions { get; init; }
    public required Corner presents { get; init; }
    public required Corner news { get; init; }
    public required Corner passes { get; init; }
    public required Corner movies { get; init; }

    /// <summary>Opens the last letter about a cup again, until it is out of date.</summary>
    public required ButtonExpansion tournamentMessageButton { get; init; }
    public required AlignButton alignButton { get; init; }
    public required EventBanner banners { get; init; }
    public required PlanView missionPlanProgress { get; init; }
    public required ShopBeginnerProductNotice shopBeginnerProduct { get; init; }
    public required RecommendBannerManager recommendBannerManager { get; init; }

    /// <summary>The player arrives from the title, the morning post or a battle: what is due is told first.</summary>
    public void Setting() => isHomeFirst = isCheckReturnTitle = false;

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            if (UserDataRoot.IsExist)
            {
                var asking = Run(GetHomeInfo());
                // While the server thinks, the pages that players open next are built.
                yield return Root.AddMenuPool();
                yield return asking;
                yield return GiveBackMemory();
                Initialize();
            }
            base.BeforeLoad(loadEvent);
        }
    }

    /// <summary>The way from the start to here leaves more free room behind than the menus fill. The system gets it while the screen is covered.</summary>
    private IEnumerator GiveBackMemory()
    {
        if (hasGivenBack)
            yield break;
        hasGivenBack = true;
        yield return FreeMemory.GiveBack();
    }

    private void ShowVoyage()
    {
        missionPlanProgress.Setup();
        // Until the first voyage, the banners have the whole row.
        UiKit.TopLeft(banners, missionPlanProgress.Owner.Active ? 24 : 216, 1232);
    }

    private void Initialize()
    {
        SetUpHomeButton();
        UpdateBadge();
        UpdateNewCMMovie();
        ShowVoyage();
        shopBeginnerProduct.Setting();
        recommendBannerManager.Setting();
        SetUpTournamentMessageButton();
        var leader = Player.party.LeaderId ?? Wren;
        form.Owner.Active = FormOnHome.IsChoice(leader) || leader == Wren && Player.unit.avatarInfo.FormId > 0;
        gyro.Setup(UserDataRoot.Instance.characterParameter.GetPlentyRank(leader) > 0);
        var choice = Saved.common.other.selectFormOnHome;
        form.ChangeMainImage(choice);
        var wanted = HeroLook.Now;
        if (choice == SelectFormOnHomeType.BEFORE_FORM_CHANGED)
            wanted = wanted with { Form = 0 };
        var changes = leader == Wren && wanted.Form > 0 && choice == SelectFormOnHomeType.BOTH_FORM;
        if (isLeaderHere && (leader, wanted, changes) == (characterId, look, isBoth))
            return;
        (characterId, look, isBoth, isLeaderHere) = (leader, wanted, changes, false);
        coming?.Stop();
        coming = Run(Come());

        // Tall fighters stand lower, with the head below the header.
        IEnumerator Come()
        {
            const float Usual = 1.86f;
            yield return form.Bring(leader, wanted.Form, changes, turn: 6);
            var lift = MathF.Max(0, figure.Top - Usual);
            // A little to the right: a hand that waves would go behind the buttons on the left.
            figure.Frame(new(-.6f, 1.47f + lift, 5), new(-.04f, 1.26f + lift, 0), 18, isWhole: false, "HomeIdle");
            isLeaderHere = figure.Animator is { } body && body.Exists();
        }
    }

    public override void FadeinStart()
    {
        General.UIFooter.ToHome(isArrival: !isHomeFirst);
        base.FadeinStart();
    }

    public override void FadeoutStart()
    {
        General.UIFooter.FromHome();
        base.FadeoutStart();
    }

    public override void Dispose()
    {
        isOpenRecommendDialog = false;
        base.Dispose();
    }

    public override void DoneStart()
    {
        base.DoneStart();
        if (!UserDataRoot.IsExist)
            return;
        Run(Steps());

        IEnumerator Steps()
        {
            using (General.SubCast.ActiveScope())
                yield return RollBackStoryBattleCheck();
            if (!IsHere)
                yield break;
            if (!isHomeFirst)
                yield return HomeDoneProc();
            else
            {
                yield return UnlockCheck();
                if (IsHere)
                    PostProcessHomeFirst();
            }
        }
    }

    /// <summary>The player has not left for another place.</summary>
    private bool IsHere => Root.activeScene == this && !Root.isChange;

    /// <summary>The back key leaves the game's inside, so it asks first.</summary>
    public override void SceneCloseAction(
        SceneRoot.SceneChangeProductionType type = SceneRoot.SceneChangeProductionType.None,
        Action? customAction = null
    ) =>
        base.SceneCloseAction(
            type,
            // One press of the back key too many opens this question, and the next one means to stay.
            () =>
                Root.Open<CommonDialog>(dialog =>
                    dialog.SetupLoss("", Words.Of(World, Texts.Com.BackToTitleQuestion), () => Root.ForceTitleBack())
                )
        );
}
