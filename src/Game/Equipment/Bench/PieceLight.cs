/*
 * Stages one piece as a picture with rays, confetti and a rank change, and its name and abilities
 * as text beneath. The extension method builds the nodes once and hands them to the component.
 * Show then fills them for a piece, and Play animates what Show has left there, so Show has to
 * come first. Whether Play celebrates hangs on the ranks given to Show, which the rank change
 * keeps as IsRise.
 */
using Vortan.Engine.Animation;
using EquipItem = Vortan.Data.Player.UserData.OwnItemInfo.EquipItem;

namespace Vortan.Game.Equipment;

/// <summary>
/// A piece on its stage, its quality before and after, and what it can do now. Whatever has become better shines:
/// <c>light.Show(piece, rankBefore, words); yield return light.Play();</c>
/// </summary>
public sealed class PieceLight : Component
{
    public required FrameIcon icon { get; init; }
    public required AnimationContller jump { get; init; }
    public required SunFlash rays { get; init; }
    public required Confetti confetti { get; init; }
    public required RankChange ranks { get; init; }
    public required Text nameText { get; init; }
    public required Text abilityText { get; init; }

    public void Show(EquipItem piece, int rankBefore, string abilities)
    {
        icon.ShowPiece(piece).Numbers("");
        ranks.Show(rankBefore, piece.rank);
        nameText.Content = EquipWords.Name(World, piece.equipId);
        abilityText.Content = abilities;
        var lines = abilityText.PreferredHeight(BoxDialogs.Inner);
        // Grows the whole by the difference, so it must run while the text still has its old
        // height. From 60 to 90 the owner gains 30; a later Show that needs 60 again takes the 30
        // back.
        Owner.Rect.Height += lines - abilityText.Owner.Rect.Height;
        abilityText.Owner.Rect.Height = lines;
    }

    /// <summary>Only a better quality is a reason to celebrate.</summary>
    public IEnumerator Play()
    {
        // An equal or lower rank ends the routine here, without jump, confetti or waiting.
        if (!ranks.IsRise)
        {
            rays.PlayEnd();
            yield break;
        }
        // Nothing waits for the shine: it runs beside the badge, and the badge alone decides how
        // long the caller waits.
        Shine();
        yield return ranks.Play();
    }

    public void Shine()
    {
        rays.PlayStart();
        jump.Play("jump");
        confetti.Burst(strength: .9f);
    }
}

public static class PieceLights
{
    private const int Height = 430,
        Icon = 240,
        Rays = 620;

    public static PieceLight PieceLight(this UiKit ui)
    {
        var (icon, rays, confetti, ranks) = (ui.FrameIcon(Icon), ui.SunFlash(Rays), ui.Confetti(60), ui.RankChange(108));
        // It is only looked at.
        icon.button!.raycastField!.IsTouchTarget = false;
        // The last step ends at scale 1, so the icon rests at its own size after .2 + .22 seconds.
        var jump = ui.States(
            icon.Owner,
            ("jump", Move.Scale(1.7f, .94f, .2f, Eases.InCubic).Then(Move.Scale(.94f, 1, .22f, Eases.OutBack)))
        );
        var stage = ui.Surface(
            Surfaces.Side("piece", (Tint.Violet, Tint.Night900)),
            BoxDialogs.Inner,
            Height,
            UiKit.At(rays, .5f, 1, 0, -150),
            UiKit.At(icon, .5f, 1, 0, -150),
            UiKit.At(ranks, .5f, 0, 0, 76),
            UiKit.At(confetti, .5f, .5f)
        );
        var (name, abilities) = (
            ui.Label("", Style.Name, Tint.Text, BoxDialogs.Inner, Align.Center),
            ui.Paragraph("", BoxDialogs.Inner, Style.Cell, align: Align.Center)
        );
        // The name keeps its one label height and is fitted into it, while the abilities grow the
        // column in Show.
        name.Overflow = Overflow.Fit;
        return ui.Column(18, stage, name, abilities)
            .Add(
                new PieceLight
                {
                    icon = icon,
                    jump = jump,
                    rays = rays,
                    confetti = confetti,
                    ranks = ranks,
                    nameText = name,
                    abilityText = abilities,
                }
            );
    }
}
