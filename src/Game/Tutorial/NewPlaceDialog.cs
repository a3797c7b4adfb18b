using Mode = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Tutorial;

/// <summary>A part of the game has opened: what it gives the player, and the way there for who wants to see it at once.</summary>
public sealed class NewPlaceDialog(BoxFrame frame) : BoxDialog(frame)
{
    private const int SignSize = 172,
        GroundSize = 256,
        Fanfare = 1004;

    /// <summary>The names of the modes are followed by a sentence about each that is announced.</summary>
    private const int WhatItGives = 100;

    /// <summary>The way to the events.</summary>
    internal const string Events = "StoryList_2";

    /// <summary>The signs as the menu and the pages show them, and the screen with which each place begins.</summary>
    private static readonly Dictionary<Mode, (string Sign, string SceneTag)> places = new()
    {
        [Mode.AVATOR_CUSTOMIZE] = ("cloak", "AvatorCustomize"),
        [Mode.TOTAL_BATTLE] = ("up", "TotalBattleListDetail"),
        [Mode.TRAINING_NORMAL] = ("fist", "TrainingFieldSelect"),
        [Mode.DISPATCH] = ("map", "DispatchTop"),
        [Mode.PVP_BATTLE] = ("duel", "OnlineBattleTop"),
        [Mode.PVP_RATING_MATCH] = ("crown", "OnlineBattleTop"),
        [Mode.EVENT_STORY_BONUS] = ("calendar", Events),
        [Mode.DOP] = ("party", "DopHub"),
        [Mode.EQUIP_SYNTHETIC] = ("gear", "SyntheticEquipmentSelect"),
        [Mode.PLENTY] = ("star", "SoulBoostCharacterSelect"),
    };

    private (string Sign, string SceneTag) place = ("star", "Home");
    private int nameId;

    public required Image sign { get; init; }
    public required Text what { get; init; }
    public required ButtonExpansion goButton { get; init; }

    /// <summary>Where the player wants to go now, as banners name it; nothing when he has other plans.</summary>
    public string? Wish { get; private set; }

    [Screen("NewPlaceDialog")]
    private static SceneObject View(UiKit ui)
    {
        var sign = ui.Icon("star", SignSize);
        var what = ui.Paragraph("", BoxDialogs.Inner, Style.Cell with { Outline = 4 }, Tint.White, Align.Center);
        var (later, go) = (ui.CancelButton(Texts.Com.Later), ui.Button(Texts.Rem.HaveALook, width: 400, height: 112));
        return ui.Prize(
            "",
            frame => new NewPlaceDialog(frame)
            {
                sign = sign,
                what = what,
                goButton = go,
                buttons = [later, go],
            },
            ui.Row(0, ui.Surface(Surfaces.IconButton(GroundSize), GroundSize, GroundSize, UiKit.At(sign, .5f, .5f))),
            what,
            ui.Answers(later, go)
        );
    }

    public void Setting(int mode, int nameId) => (place, this.nameId, Wish) = (places[(Mode)mode], nameId, null);

    protected override void OnCreate()
    {
        base.OnCreate();
        goButton.onClick += () => Wish = place.SceneTag;
    }

    protected override void Show()
    {
        Title = Words.Of(World, Texts.Com.NewPlace, Words.Of(World, Kind.GAME_MODE_NAME, nameId));
        sign.Sprite = Surfaces.Icon(place.Sign, SignSize);
        what.Content = Words.Of(World, Kind.GAME_MODE_NAME, WhatItGives + nameId);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        World.FindService<ISystemSound>()?.Play(Fanfare);
    }
}
