/*
 * A list row that passes its new index and itself to Filling, which can look up the player and
 * call Show to write the icon and texts.
 */
namespace Vortan.Game.Widgets;

/// <summary>A player in a list: their fighter, name, rank and last login.</summary>
public sealed class MemberListItem : IconSelectableBase
{
    public readonly record struct IconInfo(int id, int level, int rank, int plentyRank = 0);

    /// <param name="lastLogin">Milliseconds since 1970.</param>
    public readonly record struct ParameterInfo(string playerName, int playerRank, long lastLogin);

    public required FrameIcon m_charaIcon { get; init; }
    public required Text playerNameText { get; init; }
    public required Text rankText { get; init; }
    public required Text loginInfoText { get; init; }

    /// <summary>Fills the row whenever it gets another player.</summary>
    public Action<int, MemberListItem>? Filling { get; init; }

    public override void UpdateItem(int count)
    {
        base.UpdateItem(count);
        Filling?.Invoke(count, this);
    }

    public void Show(IconInfo icon, ParameterInfo player)
    {
        // The icon gets one sum: rank 5 with plentyRank 2 is shown as 7. The player's own rank is
        // separate and goes into rankText.
        m_charaIcon.ShowFighter(icon.id, icon.level, icon.rank + icon.plentyRank);
        playerNameText.Content = player.playerName;
        rankText.Content = $"{Words.Of(World, Texts.Com.Rank)} {player.playerRank}";
        // The time since the login is taken once here, so the text stays as it is until the next
        // Show.
        loginInfoText.Content = GeneralFunction.LastLoginStr(World, TimeFunction.NowDateTime - TimeFunction.FromUnixTime(player.lastLogin));
    }
}
