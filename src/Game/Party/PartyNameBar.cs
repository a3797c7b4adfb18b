using Vortan.Game.Home;
using Vortan.Game.StartUp;

namespace Vortan.Game.Party;

/// <summary>Which of the parties is shown, and its name. Arrows and flicks lead to the others.</summary>
public sealed class PartyNameBar : Component
{
    public required Text number { get; init; }
    public required Text partyName { get; init; }

    /// <summary>Shows the party in use.</summary>
    /// <param name="name">Instead of its own name.</param>
    public void Show(string? name = null)
    {
        number.Content = $"{Player.party.activePartyIndex + 1} <size=70%>/ {Player.party.partyInfo.Count}</size>";
        partyName.Content = name ?? Player.party.Active.NameIn(World);
    }

    /// <summary>Gives the new name, or nothing when the player thinks again.</summary>
    public static IEnumerator AskForName(SceneRoot root, Action<string> onName) =>
        root.Ask<NameInputDialog>(dialog =>
        {
            dialog.SetupTopMessage(Texts.Cha.AskPartyName);
            dialog.SetupBottomMessage(Texts.Cha.PartyNameRules);
            dialog.SetupInputText("", 10);
            dialog.SetupDecideButton(Texts.Com.Ok, onName);
            dialog.SetupCancelButton(Texts.Com.Cancel);
        });
}

public static class PartyNameBars
{
    /// <summary>A party without a name of its own goes by its number, in the player's language.</summary>
    public static string NameIn(this UserData.Party.PartyInfo party, World world) =>
        party.partyName == $"Party {party.id + 1}" ? Words.Of(world, Texts.Cha.PartyNumber, party.id + 1) : party.partyName;

    /// <param name="turn">-1 for the party before, 1 for the next one.</param>
    /// <param name="dress">Leads to what the parties wear.</param>
    public static PartyNameBar PartyName(this UiKit ui, Action<int> turn, Action? rename = null, Action? dress = null)
    {
        const float Width = 1024,
            Height = 92;
        var (back, next) = (ui.IconButton("back", size: 76), ui.IconButton("next", size: 76));
        foreach (var arrow in new[] { back, next })
        {
            arrow.seType = ButtonExpansion.SeType.Arrow;
            // It takes another party into use.
            arrow.Owner.Add(new LastFocus());
        }
        back.onClick += () => turn(-1);
        next.onClick += () => turn(1);
        var change = rename == null ? null : ui.Button(Texts.Cha.Rename, ButtonLook.Light, 200, 68);
        change?.onClick += rename;
        var (number, name) = (
            ui.Label("", Style.Cell, Tint.LimeHigh, 120),
            ui.Label("", Style.Cell, Tint.White, rename == null ? 540 : 400, Align.Center)
        );
        name.Overflow = Overflow.Fit;
        var flick = ui.Node("flick", Width, Height).Add(new TouchArea());
        flick.Owner.Add(new FlickTurn(turn));
        var bar = ui.Surface(
            Surfaces.Glass(),
            Width,
            Height,
            flick,
            UiKit.At(back, 0, .5f, 56),
            UiKit.At(number, 0, .5f, 176),
            UiKit.At(name, .5f, .5f, change == null ? 0 : -52),
            UiKit.At(next, 1, .5f, -56)
        );
        if (change != null)
            UiKit.At(change, 1, .5f, -214).Owner.SetParent(bar.Owner);
        if (dress != null)
        {
            var equipment = UiKit.At(ui.IconButton("ring", size: 76), 1, .5f, -148);
            equipment.Owner.SetParent(bar.Owner);
            equipment.onClick += dress;
            ui.ShutUntilOpen<EquipChange>(equipment);
        }
        return bar.Owner.Add(new PartyNameBar { number = number, partyName = name });
    }
}
