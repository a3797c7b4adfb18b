/*
 * A button that reserves an action for the partner, with a ring for the time until it is ready
 * again. A key press is passed on as a click, so key and touch run through the same handler.
 * OnUpdate reads the action's cool time from the team, starts a pulse when it rises, lets the ring
 * follow it and changes the face when the reservation changes.
 */
using Vortan.Battle.Coop;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle.Together;

/// <summary>Something that a player can do for the partner. After each use it takes a while until it is ready again.</summary>
public sealed class HelpButton(
    TeamManager team,
    DopAction action,
    BattleHands hands,
    ButtonExpansion touch,
    Image face,
    Image rest,
    Animator emitting
) : Component
{
    /// <summary>Seconds in which a ring follows the time that is left, which changes once in a phase.</summary>
    internal const float Glides = .25f;

    private const int Size = 136;

    /// <summary>
    /// Empty until the first update, so that it differs from both true and false and the face is
    /// set at least once.
    /// </summary>
    private bool? wasChosen;
    private Interpolator resting;
    /// <summary>
    /// The cool time seen by the last update, not the value that the ring shows.
    /// </summary>
    private float left;

    private string Icon => action == DopAction.Cheering ? "heart" : "duel";

    public static SceneObject Build(UiKit ui, TeamManager team, DopAction action, BattleHands hands, BattleHudSoundPlayer sounds)
    {
        var root = ui.Node("help", Size, Size);
        // Only a first picture: the first update replaces it with the one for the action.
        var face = ui.Picture(TogetherLooks.Help("duel", isChosen: false), Size, Size);
        var rest = ui.Picture(TogetherLooks.Rest, Size, Size);
        (rest.Type, rest.FillMethod) = (ImageType.Filled, FillMethod.Radial360);
        UiKit.At(face, .5f, .5f).Owner.SetParent(root);
        UiKit.At(rest, .5f, .5f).Owner.SetParent(face.Owner);
        var words = action == DopAction.Cheering ? Texts.Btl.CheerOn : Texts.Btl.TauntHim;
        var word = ui.Label(words, Style.OnPicture, width: 200, align: Align.Center);
        UiKit.At(word, .5f, .5f, 0, -88).Owner.SetParent(face.Owner);
        UiKit.At(KeyCap.Build(ui, BattleHands.Help), .5f, .5f, -62, 60).SetParent(face.Owner);
        var touch = ui.Pressable(face);
        // A taunt that is chosen has a sound of its own; a cheer has that of every button.
        if (action == DopAction.Provocation)
            touch.seType = ButtonExpansion.SeType.None;
        // An action that is already reserved is not reserved twice. The sound for a taunt waits
        // until the team confirms the reservation, so a refused one stays silent.
        touch.onClick += () =>
        {
            if (team.IsDopReserved(action))
                return;
            team.ReserveDop(action);
            if (action == DopAction.Provocation && team.IsDopReserved(action))
                sounds.PlayCommonHudSound(CommonHudCue.DopCoverButtonTap);
        };
        var emitting = root.Add(new Animator());
        emitting.AddState("emit", Move.Scale(1.5f, 1, .4f, Eases.OutCubic));
        return root.Add(new HelpButton(team, action, hands, touch, face, rest, emitting)).Owner;
    }

    protected override void OnUpdate()
    {
        if (hands.WasPressed(BattleHands.Help, HudGroup.Hand))
            touch.Click();
        var (time, most) = team.status.varDopTeamStatus!.coolTimes[(int)action];
        // A cool time that has grown means that the action has just been used.
        if (time > left)
            emitting.Play("emit");
        // Going from 5 to 4 glides, while a rise from 0 to 10 is shown at once. The right side is
        // evaluated first, so the glide still starts from the old value of left.
        if (time != left)
            (resting, left) = (new(left, time, time < left ? Glides : 0), time);
        // 6 left of 12 fills half the ring. An action without a cool time has a maximum of 0 and
        // leaves the ring empty.
        rest.FillAmount = most > 0 ? resting.Update(World.Clock.Delta) / most : 0;
        var isChosen = team.IsDopReserved(action);
        if (isChosen == wasChosen)
            return;
        face.Sprite = TogetherLooks.Help(Icon, isChosen);
        wasChosen = isChosen;
    }
}
