using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>
/// Lets somebody else play on: it says so in words, and then shines for as long as he does. Whoever acts himself has taken over: AUTO
/// comes back only when it is touched again. A new fight belongs to the player; only who repeats one that he has won finds AUTO as he
/// left it.
/// </summary>
public sealed class AutoButton : Component
{
    private const float Beats = 1.1f;

    /// <summary>What was touched just before may still come.</summary>
    private const float Settles = .4f;

    private readonly TeamManager team;
    private readonly PlayerWishes wishes;
    private Image face = null!;
    private Text word = null!;
    private bool isOn,
        isShining;
    private float time;

    private AutoButton(TeamManager team, PlayerWishes wishes) => (this.team, this.wishes) = (team, wishes);

    public static AutoButton Build(UiKit ui, TeamManager team, PlayerWishes wishes)
    {
        var face = ui.Surface(BattleLooks.Auto(isOn: false), 190, 80);
        var word = ui.Label(Texts.Btl.Auto, new TextStyle(34, 900) { Lean = .12f }, Tint.Mist, 120, Align.Center);
        UiKit.At(word, .5f, .5f, 20, 0).Owner.SetParent(face.Owner, keepWorld: false);
        var button = new AutoButton(team, wishes) { face = face, word = word };
        ui.Pressable(face);
        face.Owner.Add(new PressedAtOnce(button.Press));
        // People fight each other themselves, whatever the player has left on in a story.
        if (team.battle.battleSetting.IsOnline)
            face.Owner.Active = false;
        else
            button.isOn =
                StoryFunction.Mine.IsCleared(team.battle.battleSetting.spec.storyId)
                && UserDataRoot.Instance.localSaveData.common.other.isStoryBattleAuto;
        team.aiController?.PlayedByHand += button.TakeOver;
        button.Hand();
        return face.Owner.Add(button);
    }

    /// <summary>A touch on it counts at any moment, also on its place while the display is on its way.</summary>
    public void Press()
    {
        World.FindService<ISystemSound>()?.Play((int)ButtonExpansion.SeType.Deside);
        Toggle();
    }

    private void Toggle()
    {
        isOn = !isOn;
        if (isOn)
            wishes.Forget();
        Hand();
        UserDataRoot.Instance.localSaveData.common.UpdateStoryBattleAuto(isOn);
    }

    private void Hand() => (team.inputSource, time) = (isOn ? team.aiController : null, 0);

    private void TakeOver()
    {
        if (time < Settles)
            return;
        Toggle();
    }

    protected override void OnUpdate()
    {
        if (team.battle.currentFlowRole == FlowRole.Round)
            time += World.Clock.Delta;
        if (isShining != isOn)
        {
            isShining = isOn;
            face.Sprite = BattleLooks.Auto(isShining);
            word.Color = Color.Hex(isShining ? Tint.Ink : Tint.Mist);
        }
        face.Transform.LocalScale = new(isShining ? 1 + .05f * MathF.Sin(time * MathF.Tau / Beats) : 1);
    }
}
