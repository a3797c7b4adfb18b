using Vortan.Battle.Actions;
using Vortan.Battle.Setting;
using Vortan.Content.Motions;
using static Vortan.Content.Battle.Calls;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Content.Battle;

/// <summary>Entrances that any boss can have.</summary>
public static class BossEntrances
{
    /// <summary>Up from under the ring, as giants come.</summary>
    public const string Rise = nameof(Rise);

    public static readonly BossIntros All = new()
    {
        intros = new() { [Rise] = FromBelow(), [BossIntros.OfTandem] = FromBelow() },
    };

    private static BattleBossIntroData FromBelow() =>
        new()
        {
            bossAction = DocumentHolder.Of(new DocumentRoot { actions = [Boss()] }),
            cameraAction = DocumentHolder.Of(new DocumentRoot { actions = [Brace()] }),
        };

    /// <summary>The number of what the player's fighter does meanwhile.</summary>
    internal const int Watcher = 145;

    /// <summary>As long as Tandem waits.</summary>
    private const int Shown = 270,
        Up = 70,
        Roar = 120;

    private static ActionBuilder Action(int id, string name) =>
        new(id, name, MotionLibrary.For(Temper.Steady).ToDictionary(static motion => motion.Name));

    private static Vortan.Battle.Actions.Action Boss() =>
        Action(90, "BossIntroAction")
            .Motion("Charge", frames: Up, head: 0, tail: 0)
            // Down first: a way moves the body by what differs from its beginning.
            .Go(0, 2, [(0, 0, 0), (1, 0, -3)])
            .Go(2, Up, [(0, 0, -3), (.9f, 0, .1f), (1, 0, 0)])
            .Effect(0, 1, "DustBig")
            .Sound(0, FighterCues.Gather)
            .Shake(0, Up, .8f)
            .Motion("FormChange", at: Up, head: 4)
            // Until then the film would begin under the ground.
            .Camera("BossIntroCamera", Up, Shown, fromSeconds: Up / 60f)
            .Script(Up - 10, Up - 9, new PlayBossIntroVoice())
            .Effect(Up, Shown, "Aura", Node.b_C_Pelvis, attached: true)
            .Effect(Up, Roar, "Gather", Node.b_C_Chest, attached: true)
            .Voice(Roar - 8, StrikeHeavy)
            .Effect(Roar, Roar + 1, "MuzzleBig", Node.b_C_Chest)
            .Effect(Roar, Roar + 1, "DustBig")
            .Sound(Roar, FighterCues.Finisher)
            .Shake(Roar, 30, 2)
            .Label("Stay", Shown - 1, Shown, TimelineLabel.Method.Stop)
            .Lasts(Shown + 1)
            .Build();

    /// <summary>The ground shakes, so the player's fighters brace themselves.</summary>
    private static Vortan.Battle.Actions.Action Brace() =>
        Action(Watcher, "BossIntroCamera")
            .Motion("Charge", frames: Shown, head: 8, tail: 0)
            .Script(0, 1, new PlaySubTeamAction { actionName = "GetReady" })
            .Label("Stay", 0, Shown, TimelineLabel.Method.Stop)
            .Label("Out", Shown, Shown + 1)
            .Lasts(Shown + 1)
            .Build();
}
