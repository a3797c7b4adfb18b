using Vortan.Data.Characters;
using Vortan.Peer.Link;

namespace Vortan.Game.Tandem;

/// <summary>Somebody's party for battles of two: large the one who goes, small those who help from home.</summary>
public sealed class TandemTeamView : Component
{
    private const int Width = 1024,
        Height = 216,
        Large = 168,
        Small = 78,
        Gap = 8;

    public required FrameIcon main { get; init; }
    public required FrameIcon[] support { get; init; }
    public required Text nameText { get; init; }
    public required Text powerText { get; init; }
    public required Text bonusText { get; init; }
    public required Image sign { get; init; }
    public required Text signWords { get; init; }

    /// <param name="press">The place that was touched; 0 is the one who goes.</param>
    public static TandemTeamView Make(UiKit ui, string look, Blend2 color, Action<int>? press = null)
    {
        var main = ui.FrameIcon(Large);
        FrameIcon[] support = [.. Enumerable.Range(0, DopFunction.SUPPORT_MEMBER_COUNT).Select(_ => ui.FrameIcon(Small))];
        foreach (var (place, icon) in support.Prepend(main).Index())
            if (press == null)
                icon.button!.raycastField!.IsTouchTarget = false;
            else
                icon.button!.onClick += () => press(place);
        var name = ui.Label("", new TextStyle(42, 900) { Lean = .14f }, Tint.White, 340);
        var power = ui.Label("", new TextStyle(44, 900) { Lean = .16f }, Tint.LimeHigh, 340);
        var bonus = ui.Label("", Style.Caption, Tint.Gold, 340);
        foreach (var text in new[] { name, power, bonus })
            text.Overflow = Overflow.Fit;
        var words = ui.Label("", new TextStyle(26, 900), Tint.Ink, 200, Align.Center);
        words.Overflow = Overflow.Fit;
        var sign = ui.Surface(Surfaces.Slat("tandem sign", 46, (Tint.LimeHigh, Tint.Lime)), 226, 46, words);
        var ground = ui.Surface(
            Surfaces.Side(look, color),
            Width,
            Height,
            UiKit.TopLeft(main, 26, 24),
            UiKit.TopLeft(name, 214, 24),
            UiKit.TopLeft(power, 214, 84),
            UiKit.TopLeft(bonus, 214, 144)
        );
        foreach (var (place, icon) in support.Index())
            UiKit.TopLeft(icon, 574 + place % 5 * (Small + Gap), 28 + place / 5 * (Small + Gap)).SetParent(ground.Owner, keepWorld: false);
        UiKit.TopLeft(sign, 784, -16).SetParent(ground.Owner, keepWorld: false);
        return ground.Owner.Add(
            new TandemTeamView
            {
                main = main,
                support = support,
                nameText = name,
                powerText = power,
                bonusText = bonus,
                sign = sign,
                signWords = words,
            }
        );
    }

    /// <summary>The player's own.</summary>
    public void Show(DopPlayerInfo party, int dopId)
    {
        var (parameter, power) = (UserDataRoot.Instance.characterParameter, party.PowerAt(dopId));
        foreach (var (member, icon) in party.Members.Zip(support.Prepend(main)))
            if (member.IsEmpty)
                icon.ShowEmpty();
            else if (icon != main)
                icon.ShowFace(member.Fighter);
            else
                icon.ShowFighter(member.Fighter, parameter.GetLevel(member.Fighter), parameter.GetRank(member.Fighter));
        ShowWords(party.Main.IsEmpty ? "" : Words.Of(World, Kind.CHARACTER_NAME, party.Main.Fighter), power.Power, power.LinkBonus);
    }

    /// <summary>Anybody's, as his program tells it. Levels of those at home stay there.</summary>
    public void Show(PeerTeam team)
    {
        foreach (var (place, icon) in support.Prepend(main).Index())
            if (!(icon.Owner.Active = place < team.Members.Count))
                continue;
            else if (place == 0)
                icon.ShowFighter(team.Members[0].character_id, team.Members[0].level, team.Members[0].rank);
            else
                icon.ShowFace(team.Members[place].character_id);
        ShowWords(team.Name, team.PartyPower, team.LinkBonus);
    }

    /// <summary>A word on the picture: ready, or not yet.</summary>
    public void Sign(string words)
    {
        sign.Owner.Active = words != "";
        signWords.Content = words;
    }

    private void ShowWords(string name, int power, float bonus)
    {
        nameText.Content = name;
        powerText.Content = Numbers.Grouped(power);
        bonusText.Content = Words.Of(World, Texts.Dop.FromHome, bonus.ToString("0.#", System.Globalization.CultureInfo.InvariantCulture));
        Sign("");
    }
}
