/*
 * Shows a person, a message on paper and a line below it where no missions are left. Make builds
 * the elements and connects the tap. Setting draws a fitting table row by weight and keeps it in
 * m_current_master_data, from which OnTap takes the voice. m_view_type remembers the type of that
 * choice until OnDisable clears it.
 */
namespace Vortan.Game.Missions;

/// <summary>Nothing is left to do here: one of the harbour's people has a word for that.</summary>
public sealed class UIMissionDoneView : Component
{
    public enum eViewType
    {
        /// <summary>
        /// Matches no real type, so the first Setting always chooses. Daily is thus 0 and Other 1,
        /// which Setting compares with message_type in the table: keep their order.
        /// </summary>
        None = -1,
        Daily,
        Other,
    }

    private const float Width = 1024,
        Height = 420;

    private eViewType m_view_type = eViewType.None;
    /// <summary>
    /// Null when no row fits; the face and paper are then hidden, and OnTap plays nothing.
    /// </summary>
    private mission_complete_setting.Data? m_current_master_data;

    public required ArtView characterImage { get; init; }
    public required Text charaText { get; init; }

    /// <summary>On which the person's words are written.</summary>
    public required SceneObject paper { get; init; }
    public required Text miniText { get; init; }

    public static UIMissionDoneView Make(UiKit ui)
    {
        var (face, words, more) = (
            ui.Art(230, 230),
            ui.Paragraph("", 620, new TextStyle(44, 800), Tint.Text),
            ui.Label("", Style.Body, Tint.Mist, Width, Align.Center)
        );
        var paper = ui.Surface(Surfaces.Paper(34), 700, 200, UiKit.At(words, .5f, .5f));
        // The tap handler captures this variable, which gets its value only in the return below.
        UIMissionDoneView view = null!;
        var touch = ui.Pressable(paper);
        touch.onClick += () => view.OnTap();
        return view = ui.Node(
                "done",
                Width,
                Height,
                UiKit.TopLeft(face, 20, 60),
                UiKit.TopLeft(paper, 290, 76),
                UiKit.TopLeft(more, 0, 330)
            )
            .Add(
                new UIMissionDoneView
                {
                    characterImage = face,
                    charaText = words,
                    paper = paper.Owner,
                    miniText = more,
                }
            );
    }

    /// <summary>The same person stays while empty lists of one type are looked at.</summary>
    /// <param name="more">When there is something to do again.</param>
    public void Setting(eViewType view_type, TextId more)
    {
        // Comes before the early return, because this line may change while the type stays the
        // same.
        miniText.Content = Words.Of(World, more);
        if (view_type == m_view_type)
            return;
        m_view_type = view_type;
        m_current_master_data = Choose([
            .. Master.mission_complete_setting.data.Where(row =>
                row.release_flag == 1 && row.message_type == (short)view_type && TimeFunction.IsNow(row.begin_date, row.end_date)
            ),
        ]);
        characterImage.Owner.Active = paper.Active = m_current_master_data != null;
        if (m_current_master_data is not { } row)
            return;
        characterImage.Show(PictureBundles.Large(row.char_asset_name));
        charaText.Content = Words.Of(World, Kind.Next_Message, row.message_id);
        // Zero is a valid voice; a negative one means none, and the paper then takes no touch.
        paper.Get<ButtonExpansion>()!.raycastField!.IsTouchTarget = row.voice_id >= 0;
    }

    /// <summary>Each as often as the tables have it.</summary>
    private mission_complete_setting.Data? Choose(IReadOnlyList<mission_complete_setting.Data> rows)
    {
        // Draws from 1 to the sum of the weights. With weights 2 and 3, a draw of 1 or 2 takes the
        // first row, 3 to 5 the second. Math.Max keeps the range valid when the sum is 0; the loop
        // then finds nothing, and the first row or null is returned.
        var rest = World.Random.Next(1, Math.Max(1, rows.Sum(static row => row.probability)) + 1);
        foreach (var row in rows)
            if ((rest -= row.probability) <= 0)
                return row;
        return rows.FirstOrDefault();
    }

    /// <summary>
    /// The next Setting chooses anew, even for the same type.
    /// </summary>
    protected override void OnDisable() => m_view_type = eViewType.None;

    private void OnTap()
    {
        if (m_current_master_data is { voice_id: >= 0 } row)
            GeneralRoot.Instance.Sounds.PlaySystemVoice(row.voice_id);
    }
}
