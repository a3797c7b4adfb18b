/*
 * Offers ordinary lessons and event lessons as two rows and leads on to the yard. Load asks the
 * server for the training types, Show lists both categories, and Fill draws them as open or locked
 * with a tag if something can be collected. Go opens the list of spots, or explains the unlock if
 * the category is still closed.
 */
using Vortan.Game.Home;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Growth;

/// <summary>Ordinary lessons, or those of an event?</summary>
public sealed partial class TrainingCategoryList(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// IsOf compares these numbers with the TrainingType of the downloaded infos, so they can't be
    /// renumbered freely.
    /// </summary>
    public enum Type
    {
        Exp = 0,
        ArtsInherit = 2,
        Event = 3,
    }

    public required BuffController buffController { get; init; }
    /// <summary>
    /// The things are boxed Type values. The callbacks in View cast them back, so nothing else may
    /// be put in.
    /// </summary>
    public required ThingList<object> categories { get; init; }

    [Screen("TrainingCategoryList")]
    private static SceneObject View(UiKit ui)
    {
        TrainingCategoryList screen = null!;
        var ticker = ui.Ticker(1024);
        var list = ui.Rows<object>(
            (category, row) => screen.Fill((Type)category, row),
            category => screen.Run(screen.Go((Type)category)),
            height: 220
        );
        return ui.Page(Texts.GameModeName.Yard, frame => screen = new(frame) { buffController = ticker, categories = list }, ticker, list);
    }

    protected override IEnumerator Load()
    {
        yield return Server.GetTrainingType();
    }

    protected override void Show()
    {
        buffController.Setup(BuffFunction.GetBuffIds(BuffFunction.GameMode.Training));
        categories.Show([Type.Exp, Type.Event]);
        Arrange();
    }

    private static bool IsOpen(Type category) => category == Type.Exp || Player.Tutorial.isGameModeUnlockClear(Unlock.TRAINING_EVENT);

    private void Fill(Type category, RowCell row)
    {
        // Adds up the finished spots of the types belonging to this row. Before any info has
        // arrived the chain gives null, which counts as 0, so there is no tag.
        var done =
            Player
                .Training.TrainingTypeInfo?.TrainingTypeInfoList.Where(info => IsOf(category, info.TrainingType))
                .Sum(static info => info.TrainingFinSpotCount)
            ?? 0;
        row.Show(
                Words.Of(World, category == Type.Exp ? Texts.Tra.OrdinaryLessons : Texts.Tra.EventLessons),
                Words.Of(World, category == Type.Exp ? Texts.Tra.OrdinaryLessonsHint : Texts.Tra.EventLessonsHint),
                IsOpen(category) ? Surfaces.Cell.Normal : Surfaces.Cell.Locked
            )
            .Picture(icon => icon.ShowThing(ItemCategory.Type.TRAINING, 1));
        if (done > 0)
            row.Tag(Words.Of(World, Texts.Tra.Collect));
    }

    /// <summary>
    /// Reads as (is it the event type) == (is this the event row). Type 3 belongs to the event row;
    /// 0, 2 and other numbers fall to the ordinary one, so no type is lost or counted twice.
    /// </summary>
    private static bool IsOf(Type category, int trainingType) => trainingType == (int)Type.Event == (category == Type.Event);

    private IEnumerator Go(Type category)
    {
        if (IsOpen(category))
            Root.Open<TrainingFieldSelect>();
        else
            yield return Root.OpenUnlockDialog(Unlock.TRAINING_EVENT);
    }
}
