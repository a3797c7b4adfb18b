using Mode = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Tutorial;

/// <summary>A part of the game has opened: its sign, what it is and where it is.</summary>
public sealed class NewPlaceDialog : CommonRewardDialog
{
    private const int SignSize = 132,
        NewText = 2209,
        GoText = 2210;

    /// <summary>The names of the modes are followed by a sentence about each that is announced.</summary>
    private const int WhatItIs = 100;

    public required Image sign { get; init; }

    [Screen("NewPlaceDialog")]
    private static SceneObject View(UiKit ui)
    {
        var sign = ui.Icon("star", SignSize);
        var band = BandOf(ui, 0, UiKit.At(ui.Surface(Surfaces.IconButton(200), 200, 200, sign), .5f, 1, 0, 48));
        return ui.Dialog(
            band.Page,
            new NewPlaceDialog
            {
                animationContller = band.Animation,
                dialogTitle = band.Title,
                dialogText = band.Detail,
                tapAnimation = band.Tap,
                sign = sign,
            }
        );
    }

    /// <param name="isLed">The player goes there next.</param>
    public void Setting(int mode, int nameId, bool isLed)
    {
        sign.Sprite = Surfaces.Icon(SignOf((Mode)mode), SignSize);
        var what = Words.Of(World, Kind.GAME_MODE_NAME, WhatItIs + nameId);
        Setting(
            Words.Of(World, Kind.COM, NewText, Words.Of(World, Kind.GAME_MODE_NAME, nameId)),
            isLed ? $"{what}\n{Words.Of(World, Kind.COM, GoText)}" : what
        );
    }

    /// <summary>As the menu and the pages show them.</summary>
    private static string SignOf(Mode mode) =>
        mode switch
        {
            Mode.DISPATCH => "map",
            Mode.TRAINING_NORMAL => "fist",
            Mode.PVP => "duel",
            Mode.PVP_RATING_MATCH => "crown",
            Mode.EQUIP_CHANGE or Mode.EQUIP_POWER_UP => "ring",
            Mode.EQUIP_SYNTHETIC => "gear",
            Mode.AVATOR_CUSTOMIZE or Mode.AVATOR_FORMSELECT => "cloak",
            Mode.TOTAL_BATTLE => "up",
            Mode.DOP => "party",
            Mode.CARGO => "guild",
            Mode.EVENT_STORY_BONUS => "calendar",
            Mode.MISSION_PLAN => "kite",
            _ => "star",
        };
}
