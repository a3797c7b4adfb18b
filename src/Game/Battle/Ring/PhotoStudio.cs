/*
 * Builds a posing copy of each listed fighter and runs its action engine. OnStart starts an
 * iterator that loads and builds the copies in turn through Create and calls Play after the last
 * one; OnUpdate advances the engines in each frame. These steps share the list of people, and
 * calling Play again restarts the poses together.
 */
using Vortan.Battle.Actions;
using Vortan.Battle.Models;

namespace Vortan.Game.Battle;

/// <summary>Fighters line up for a picture. Each gets a separate body and plays a pose for pictures. All begin together.</summary>
public sealed class PhotoStudio : Component
{
    /// <param name="Fighter">The fighter to copy, torn clothes included.</param>
    /// <param name="Turn">Degrees.</param>
    public sealed record CharaData(FighterView Fighter, Vector3 Place, float Turn);

    private readonly List<(KelvoEngine Engine, CharacterModelManager Model)> people = [];

    public required IReadOnlyList<CharaData> charaData { get; init; }
    public required BattleEffects Effects { get; init; }

    public void Play()
    {
        foreach (var (engine, model) in people)
        {
            model.isVisible = true;
            // Back to the start of action 0, since engines built earlier have been updated while
            // the others were still loading.
            engine.SetAction(0, 0);
            engine.Play();
        }
    }

    protected override void OnStart()
    {
        Run(Steps());

        // One body in each frame, to avoid a visible pause.
        IEnumerator Steps()
        {
            foreach (var data in charaData)
            {
                var documents = new KelvoBinaryLoader(data.Fighter.Cast.Data.kelvoDocumentsForPictures);
                yield return documents;
                // A fighter whose document has no root object is left out, and the others still
                // appear.
                if (documents.GetRootObject() is { } document)
                    people.Add(Create(data, document));
            }
            yield return null;
            Play();
        }
    }

    protected override void OnUpdate()
    {
        foreach (var (engine, _) in people)
            engine.Update(World.Clock.Delta);
    }

    private (KelvoEngine, CharacterModelManager) Create(CharaData data, DocumentRoot document)
    {
        var cast = data.Fighter.Cast;
        // The with expression makes a copy, so the initializers are set for this figure only.
        var figure = ModelOrderData.FormOf(cast.Model) with { initializers = cast.Data.initializers };
        if (data.Fighter.ChosenAccessory is { } chosen)
            figure = figure.Wearing(chosen);
        var guest = new GuestBody(Owner, cast.Name, new(figure), cast.Clips, Effects, data.Fighter.Color);
        (guest.Body.Transform.LocalPosition, guest.Body.Transform.LocalRotation) = (data.Place, Turn.Degrees(0, data.Turn, 0));
        guest.Build(data.Fighter.Palette);
        // A fighter who no longer wears the default body gets the broken model on the copy too.
        if (!data.Fighter.Model.IsDefaultModel(CharacterModelManager.Group.Body))
            guest.Model.SwitchBodyModel(FunctionableBody.BrokenModel);
        var engine = new KelvoEngine(document, guest);
        // Carries the condition of a form switch from the model to the engine that plays the pose.
        guest.Model.onSwitchForm += (_, condition) => engine.customConditionFlag = condition;
        return (engine, guest.Model);
    }
}
