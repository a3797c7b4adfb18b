namespace Vortan.Game.Ui;

// What opens, and what is flicked.
public sealed partial class UiKit
{
    /// <summary>A title that opens its text: <c>fold.Setting(title, detail);</c></summary>
    /// <param name="more">Stands below the text, and is hidden with it.</param>
    public TextPulldown Pulldown(float width, params ReadOnlySpan<Element> more)
    {
        const float Height = 84,
            Air = 28;
        var title = Label("", Style.Cell, Tint.Text, width - 110);
        title.Overflow = Overflow.Fit;
        var arrow = Icon("down", 44, Tint.Text).Owner;
        var head = Pressable(
            Surface(Surfaces.ListCell(Surfaces.Cell.Normal), width, Height, At(title, .5f, .5f, -16), At(arrow, 1, .5f, -48))
        );
        var detail = Paragraph("", width - 2 * Air, Style.Body, Tint.White);
        var content = Column(12, [detail, .. more]);
        content.Get<LayoutGroup>()!.FitsContent = true;
        var fold = Column(8, head, content);
        fold.Get<LayoutGroup>()!.FitsContent = true;
        return fold.Add(
            new TextPulldown
            {
                Title = title,
                Detail = detail,
                Content = content,
                mButton = head,
                arrow = arrow,
            }
        );
    }

    /// <summary>Titles that open their texts: <c>folds.Show([("Title", "Text")]);</c></summary>
    /// <param name="more">Builds what each of them has below its text.</param>
    public FoldList Folds(float width, Func<float, Element>? more = null)
    {
        var view = Scroll(width, 900, 12);
        return view.Owner.Add(
            new FoldList { Make = () => more == null ? Pulldown(width - 24) : Pulldown(width - 24, more(width - 24)), View = view }
        );
    }

    /// <summary>One large card of several: <c>cards.Setup(fighters);</c></summary>
    public CardTop CardTop(float width, float height)
    {
        var card = DetailedCard(width, height);
        var group = card.Owner.Add(new CanvasGroup());
        var root = Node("card top", width, height, card);
        var touch = root.Add(new TouchArea());
        return root.Add(
            new CardTop
            {
                card = card,
                group = group,
                flickInput = root.Add(new FlickInput { raycastField = touch, seType = ButtonExpansion.SeType.None }),
            }
        );
    }
}
