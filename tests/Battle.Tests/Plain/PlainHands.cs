using Vortan.Battle.Coop;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Tests.Plain;

/// <summary>
/// Plays like a person: taps, flicks, holds and drags at any moment, and presses what the screen offers, sensible or not.
/// </summary>
/// <param name="taps">How often, of a hundred, it just taps.</param>
public sealed class PlainHands(int seed, int taps = 10)
{
    private readonly Random random = new(seed);
    private LocalPlayerController? gestures;
    private int restTicks;

    public void Play(TeamManager team)
    {
        if (--restTicks > 0)
            return;
        restTicks = random.Next(1, 20);
        gestures ??= new LocalPlayerController(team);
        team.battle.comboModeManager.SelectCard(random.Next(4));
        if (team.battle.IsDopMode)
            team.ReserveDop((DopAction)random.Next((int)DopAction._Num));
        if (random.Next(100) < taps)
        {
            gestures.OnTap();
            return;
        }
        switch (random.Next(10))
        {
            case 0:
                gestures.OnFlick(Way());
                break;
            case 1:
                gestures.OnHold();
                break;
            case 2 or 3:
                gestures.OnSwipe(Way());
                break;
            case 4:
                gestures.OnTouchEnd();
                break;
            case 5 or 6 or 7:
                team.arts.ReserveArtsSlot(random.Next(4));
                break;
            case 8:
                team.OnClickCharaButton(random.Next(3));
                break;
            case 9:
                team.OnStartRisingRush();
                break;
        }
    }

    private Vector2 Way() => new(random.Next(-100, 101), random.Next(-100, 101));
}
