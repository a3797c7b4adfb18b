using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Party;

/// <summary>A fighter's number in the ring, on a picture of the fighter. It drops in, and shrinks away when the fighter is taken out.</summary>
public sealed class TurnSign : Component
{
    private const string Movement = "turn";

    private int fighter = PartyMember.Nobody,
        turn;

    public required Text number { get; init; }

    public static TurnSign Make(UiKit ui, int size)
    {
        var number = ui.Label("", new TextStyle(size * .72f, 900), Tint.Ink, size, Align.Center);
        var sign = ui.Surface(Surfaces.Slat("turn", size, (Tint.LimeHigh, Tint.Lime), shadow: .3f), size * 1.15f, size, number);
        sign.Owner.Active = false;
        return sign.Owner.Add(new TurnSign { number = number });
    }

    /// <summary>Moves only where the same fighter is chosen or taken out.</summary>
    /// <param name="turn">0 for those who don't fight.</param>
    public void Show(int fighter, int turn)
    {
        var (before, isSame) = (this.turn, fighter == this.fighter);
        (this.fighter, this.turn) = (fighter, turn);
        if (isSame && before == turn)
            return;
        if (turn > 0)
            number.Content = $"{turn}";
        Owner.Active = turn > 0 || isSame;
        Rest(Owner);
        if (isSame && turn == 0)
            Leave(Owner, () => Owner.Active = false);
        else if (isSame && before == 0)
            Drop(Owner);
    }

    public static void Drop(SceneObject sign) => Scale(sign, 1.8f, 1, .2f, null);

    public static void Leave(SceneObject sign, Action gone) => Scale(sign, 1, 0, .12f, gone);

    /// <summary>Ends either movement, without what follows it.</summary>
    public static void Rest(SceneObject sign)
    {
        Tween.Stop(sign, Movement);
        sign.Transform.LocalScale = Vector3.One;
    }

    private static void Scale(SceneObject sign, float from, float to, float seconds, Action? done) =>
        Tween.Between(
            sign.Get<Image>()!,
            from,
            to,
            seconds,
            scale => sign.Transform.LocalScale = new(scale, scale, 1),
            name: Movement,
            done: done
        );
}
