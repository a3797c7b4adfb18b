/*
 * Builds a separate model for each person in charaData and lets a Kelvo document drive it. OnStart
 * runs a coroutine that loads the documents and creates the bodies hidden, one after the other;
 * when the last is done, Play shows them and starts their engines together. OnUpdate then advances
 * the engines by the clock, and each engine acts on its body through a Sitter, which passes on
 * poses and effects.
 */
using Vortan.Battle.Actions;
using Vortan.Battle.Actors;
using Vortan.Battle.Models;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Keys = Vortan.Battle.Actions.Keys;

namespace Vortan.Game.Battle;

/// <summary>People line up for a picture: each gets a body of his own and does what he does for pictures. All begin together.</summary>
public sealed class PhotoStudio : Component
{
    /// <param name="Fighter">Whom he looks like now, torn clothes too.</param>
    /// <param name="Turn">Degrees.</param>
    public sealed record CharaData(FighterView Fighter, Vector3 Place, float Turn);

    /// <summary>
    /// Grows while the coroutine runs, so Hands has nobody to tell of at first and the group is
    /// complete only when Play is called from there.
    /// </summary>
    private readonly List<(KelvoEngine Engine, CharacterModelManager Model)> people = [];

    public required IReadOnlyList<CharaData> charaData { get; init; }
    public required BattleEffects Effects { get; init; }

    /// <summary>Where their fists are, raised or not.</summary>
    public IEnumerable<Vector3> Hands =>
        from person in people
        from node in new[] { CharacterNode.Id.b_L_Hand, CharacterNode.Id.b_R_Hand }
        select person.Model.GetNodeTransform(node)!.Position;

    /// <summary>
    /// Starts everybody from the beginning of action 0 in one loop, which keeps them in step. It
    /// reaches only those who have been created by then.
    /// </summary>
    public void Play()
    {
        foreach (var (engine, model) in people)
        {
            model.isVisible = true;
            engine.SetAction(0, 0);
            engine.Play();
        }
    }

    protected override void OnStart()
    {
        Run(Steps());

        // One body in each frame: nobody sees them being made.
        IEnumerator Steps()
        {
            foreach (var data in charaData)
            {
                var documents = new KelvoBinaryLoader(data.Fighter.Cast.Data.kelvoDocumentsForPictures);
                yield return documents;
                // Somebody whose documents yield no root object is left out, and the others are
                // still shown.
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
        var body = new SceneObject(cast.Name, Owner);
        (body.Transform.LocalPosition, body.Transform.LocalRotation) = (data.Place, Turn.Degrees(0, data.Turn, 0));
        var animator = body.Add(new Animator());
        foreach (var clip in cast.Clips)
            animator.AddState(clip.Name, clip);
        // Hidden until Play, or the bodies would appear one by one while the rest are loading.
        var model = body.Add(new CharacterModelManager { isVisible = false });
        var figure = ModelOrderData.FormOf(cast.Model) with { initializers = cast.Data.initializers };
        if (data.Fighter.ChosenAccessory is { } chosen)
            figure = figure.Wearing(chosen);
        model.Initialize(new(figure), data.Fighter.Palette);
        // The new model has just been set up with its usual body, so a fighter whose body is no
        // longer the default one needs the broken one put on afterwards.
        if (!data.Fighter.Model.IsDefaultModel(CharacterModelManager.Group.Body))
            model.SwitchBodyModel(FunctionableBody.BrokenModel);
        body.Add(new Figure());
        return (new KelvoEngine(document, new Sitter(animator, model, Effects, data.Fighter.Color)), model);
    }

    /// <summary>Nobody hears or films him, and he hits nobody.</summary>
    private sealed class Sitter(Animator animator, CharacterModelManager model, BattleEffects effects, Color color) : IKelvoDriver
    {
        private string shown = "";

        public CharacterModelManager Model => model;

        public void ChangePose(string clip, float seconds, float speed, float comesIn)
        {
            // A clip that is already shown runs on: asking for it again neither restarts it nor
            // changes its speed.
            if (shown == clip)
                return;
            (shown, animator.Speed) = (clip, speed);
            animator.CrossFade(clip, comesIn, startSeconds: seconds);
        }

        public void GenerateEffect(Keys.Effect key, float startingSeconds)
        {
            // A node that this model lacks means no effect. The place comes from the node, but the
            // direction from the whole model, so a twisted hand does not turn the effect.
            if (model.GetNodeTransform(key.launcherNode.nodeId) is { } node)
                effects.Play(key.template.reference!, color, node.Position, model.Transform.Rotation);
        }
    }
}
