/*
 * Shows a warning while the link of an undecided battle is weak. Build puts the sign together and
 * leaves it invisible. OnUpdate watches the battle, lets Place choose words and side at the moment
 * the trouble begins, and fades the sign in or out.
 */
using System.Net.NetworkInformation;
using Vortan.Battle;
using Vortan.Battle.Btl;

namespace Vortan.Game.Battle;

/// <summary>Tells why the fight waits: the sign stands on the side of the player whose line is quiet.</summary>
public sealed class LineSign : Component
{
    private const int Width = 440,
        Height = 64;
    private const float Softness = 9;

    private readonly BattleManager battle;
    private readonly SceneObject sign;
    private readonly CanvasGroup group;
    private readonly Text words;
    private bool isShown;

    private LineSign(BattleManager battle, SceneObject sign, CanvasGroup group, Text words) =>
        (this.battle, this.sign, this.group, this.words) = (battle, sign, group, words);

    public static void Build(UiKit ui, SceneObject parent, BattleManager battle)
    {
        // The words get 330 of the 440 units and are set 34 to the right of the middle below,
        // which leaves the left end to the icon.
        var words = ui.Label("", new TextStyle(30, 800) { Lean = .1f }, width: Width - 110);
        words.Overflow = Overflow.Fit;
        var face = ui.Surface(Surfaces.Slat("line", Height, (0xFF8A6A, Tint.CoralDeep)), Width, Height);
        UiKit.At(ui.Icon("warn", 40, Tint.White, Tint.White), 0, .5f, 48, 0).Owner.SetParent(face.Owner);
        UiKit.At(words, .5f, .5f, 34, 0).Owner.SetParent(face.Owner);
        face.Owner.SetParent(parent);
        var group = face.Owner.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false });
        face.Owner.Add(new LineSign(battle, face.Owner, group, words));
    }

    protected override void OnUpdate()
    {
        // Once the fight is decided, the sign isn't needed.
        var isWeak = battle is { link.IsWeak: true, isNetworkDisconnected: false, battleResult: Result.Undecided };
        // Side and words are chosen once for each showing, so the sign doesn't jump across if the
        // network's state changes meanwhile. Without any network on this device the quiet line is
        // the player's own; otherwise it is taken to be the other's.
        if (isWeak && !isShown)
            Place(isOwn: !NetworkInterface.GetIsNetworkAvailable());
        isShown = isWeak;
        // The words stay as they are while the sign fades out, since Place runs again only at the
        // next showing.
        group.Fade((isShown ? Softness : -Softness) * World.Clock.Delta);
    }

    private void Place(bool isOwn)
    {
        words.Content = Words.Of(World, isOwn ? Texts.Onl.OwnLineWeak : Texts.Onl.OtherLineWeak);
        UiKit.At(sign, .5f, 1, isOwn ? -292 : 292, -420);
    }
}
