using Vortan.Battle.Btl;
using Vortan.Engine.Sound;
using Vortan.Game.Battle;
using Vortan.Game.Shell;

namespace Vortan.Tests;

/// <summary>A fight as a player hears it, from the first call to the last.</summary>
public sealed class BattleSoundTests : GameTests
{
    [Fact]
    public void AFightIsNeverTooLoudAndNeverRepeatsItself()
    {
        // As loud as the options of a new player make it.
        var usual = new Mixer();
        game.World.AddService<ISoundMixer>(usual);
        game.Enter();
        var recorder = new SoundRecorder(usual);
        game.World.AddService<ISoundMixer>(recorder);
        BattleStart.Run(BattleStart.Between([RunningGame.Wren], [RunningGame.Bram], seed: 7, stage: RunningGame.Ring));
        game.Wait(static () => SceneRoot.Instance.activeScene is BattleScene { isSceneEnable: true, Ring.Session: not null }, "the ring");
        var battle = ((BattleScene)SceneRoot.Instance.activeScene!).Ring!.Battle;
        battle.playerTeam.inputSource = battle.playerTeam.aiController;
        game.World.Random = new(1);
        // Nothing comes from outside any more: the same frames on every machine.
        for (var frame = 0; battle.currentFlowRole != FlowRole.Result; frame++)
        {
            Assert.True(frame < 240 * 60, "The fight does not end.");
            game.Step();
            recorder.Listen();
        }
        Assert.Empty(recorder.Faults());
        Assert.True(recorder.Begun > 100, $"Only {recorder.Begun} sounds were heard.");
    }
}
