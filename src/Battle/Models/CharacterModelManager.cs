using Vortan.Battle.Actors;
using Vortan.Engine;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;

namespace Vortan.Battle.Models;

/// <summary>
/// Builds a fighter out of parts and keeps them up to date. The body carries the skeleton, everything else is fastened to
/// it; a form has parts of its own, and each kind of part may have several models to choose from.
/// </summary>
public sealed partial class CharacterModelManager : Component
{
    public enum Group
    {
        Face,
        Hair,
        Body,
        Aura,
        Accesory1,
        Accesory2,
        _Num,
    }

    /// <summary>Parts that actions show and hide together, whatever kind they are of.</summary>
    public enum Tag
    {
        None,
        Burner,
        Vehicle,
    }

    /// <summary>One part as it was built.</summary>
    private sealed class ComponentContainer(ModelPart part, SceneObject instanceRoot, bool leavesAfterImages)
    {
        public readonly ModelPart part = part;
        public readonly SceneObject instanceRoot = instanceRoot;
        public readonly Component[] visibles =
        [
            .. instanceRoot.AllInChildren<Renderer>(inactive: true),
            .. instanceRoot.AllInChildren<ClothMotion>(inactive: true),
            .. instanceRoot.AllInChildren<AnimatorUpdator>(inactive: true),
        ];
        public readonly SurfaceMaterial[] materialDataList =
        [
            .. instanceRoot
                .AllInChildren<SkinnedMeshRenderer>(inactive: true)
                .SelectMany(r => r.Materials)
                .Select(m => new SurfaceMaterial(m)),
        ];

        public readonly AfterImageGenerator[] afterImageGenerators = leavesAfterImages
            ? [.. instanceRoot.AllInChildren<SkinnedMeshRenderer>(inactive: true).Select(r => r.Owner.Add(new AfterImageGenerator()))]
            : [];

        public void SetVisible(bool isVisible)
        {
            foreach (var visible in visibles)
                visible.Enabled = isVisible;
        }
    }

    private sealed class FormContainer
    {
        public readonly List<ComponentContainer?>[] generatedContainers =
        [
            .. Enumerable.Range(0, (int)Group._Num).Select(_ => new List<ComponentContainer?>()),
        ];
        public ColorTableListData? colorTableList;
        public int formConditionFlag;
    }

    /// <summary>Faces first, the body in the middle: what is worn must find it.</summary>
    private static readonly Group[] worn = [Group.Face, Group.Hair, Group.Aura, Group.Accesory1, Group.Accesory2];

    private readonly ComponentContainer?[] activeContainers = new ComponentContainer?[(int)Group._Num];
    private readonly int[] modelIndexs = new int[(int)Group._Num];
    private readonly Dictionary<CharacterNode.Id, Transform?> nodeCaches = [];
    private FormContainer[] forms = [];
    private Func<float>? getDeltaTime;
    private int sideColorIndex,
        miasmaType = -1;

    public int currentFormIndex { get; private set; }
    public int formCount => forms.Length;
    public bool is1pColor => sideColorIndex != 1;

    public bool isVisible
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            foreach (var container in activeContainers)
                container?.SetVisible(value);
        }
    } = true;

    /// <summary>Shows an effect by name at a node of the model; the second node carries it, if there is one. Null outside battles.</summary>
    public Action<string, Transform, Transform?>? PlayEffect { get; set; }

    /// <summary>Null outside battles.</summary>
    public Func<bool>? onIsCharaActionInProgress { get; set; }

    /// <summary>Finds models that all fighters share, by name.</summary>
    public Func<string, ModelListData?>? commonModelList { get; init; }
    public List<FunctionableAccesory> accesories { get; } = [];
    public WindEffector wind { get; } = new();

    /// <summary>The number of the form and its bit.</summary>
    public event Action<int, int>? onSwitchForm;

    private FormContainer? CurrentForm => currentFormIndex < forms.Length ? forms[currentFormIndex] : null;
    private SceneObject? ActiveBody => activeContainers[(int)Group.Body]?.instanceRoot;

    /// <summary>What a fast fighter leaves behind in place of copies of the own body. Set before <see cref="Initialize"/>.</summary>
    public FigureModel? afterImage { get; set; }

    /// <summary>The time of the whole battle, for accessories that leave the body. Set before <see cref="Initialize"/>.</summary>
    public Func<float>? battleDeltaTime { get; set; }

    /// <summary>The fighter's time scale, for everything on the body that moves by itself. Set before <see cref="Initialize"/>.</summary>
    public void SetDeltaTimeDelegate(Func<float>? getDeltaTime) => this.getDeltaTime = getDeltaTime;

    /// <param name="miasmaType">Above 0 for a ghost, which wears the aura of this kind.</param>
    public void Initialize(ModelOrderData modelOrder, int sideColorIndex = 0, int miasmaType = -1)
    {
        (this.sideColorIndex, this.miasmaType) = (sideColorIndex, miasmaType);
        forms = [.. modelOrder.formModelOrder.Select(_ => new FormContainer())];
        for (var i = 0; i < forms.Length; i++)
        {
            var order = modelOrder.formModelOrder[i];
            forms[i].formConditionFlag = 1 << (order.formCondition & 31);
            forms[i].colorTableList = order.colorTableList;
            Append(i, Group.Body, order.bodyModelList);
            // The other parts are built onto the bones of the form's first body.
            HideParts();
            currentFormIndex = i;
            SwitchSecondaryModel(Group.Body, 0);
            Append(i, Group.Face, order.faceModelList);
            Append(i, Group.Hair, order.hairModelList);
            Append(i, Group.Aura, miasmaType > 0 ? commonModelList?.Invoke(GhostLook.AuraOf(miasmaType)) : order.auraModelList);
            Append(i, Group.Accesory1, order.accesory1ModelList);
            Append(i, Group.Accesory2, order.accesory2ModelList);
            SwitchBodyModel(0);
            foreach (var initializer in order.initializers)
            {
                initializer.OnInvoke(Owner);
                // Further bodies have only bones of their own yet: what is worn hangs on the first one, and has been changed with it.
                foreach (var body in forms[i].generatedContainers[(int)Group.Body].Skip(1))
                    initializer.OnInvoke(body!.instanceRoot);
            }
        }
        Array.Clear(modelIndexs);
        SwitchForm(0);
    }

    /// <summary>The new form shows the models of the same numbers as the old one.</summary>
    public void SwitchForm(int index)
    {
        if (index < 0 || index >= forms.Length)
            return;
        HideParts();
        currentFormIndex = index;
        SwitchBodyModel(modelIndexs[(int)Group.Body]);
        foreach (var group in worn)
            SwitchSecondaryModel(group, modelIndexs[(int)group]);
        onSwitchForm?.Invoke(index, forms[index].formConditionFlag);
    }

    private void HideParts()
    {
        foreach (var container in activeContainers)
            container?.SetVisible(false);
        Array.Clear(activeContainers);
    }

    public int GetModelCount(int formIndex, Group group) =>
        formIndex >= 0 && formIndex < forms.Length && group is >= 0 and < Group._Num
            ? forms[formIndex].generatedContainers[(int)group].Count
            : 0;

    public void SwitchSecondaryModel(Group targetGroup, int index) => Switch(targetGroup, (_, i) => i == index);

    public void SwitchSecondaryModel(Group targetGroup, string name) =>
        Switch(targetGroup, (container, _) => container.instanceRoot.Name.Contains(name, StringComparison.Ordinal));

    public void SwitchSecondaryModelToDefault(Group targetGroup) => SwitchSecondaryModel(targetGroup, 0);

    public bool IsDefaultModel(Group targetGroup) => modelIndexs[(int)targetGroup] == 0;

    /// <summary>Another body of the same form, with everything that is worn, and in the same pose.</summary>
    public void SwitchBodyModel(int index, bool andRemove = false)
    {
        if (CurrentForm is not { } form)
            return;
        var before = form.generatedContainers[(int)Group.Body].IndexOf(activeContainers[(int)Group.Body]);
        SwitchSecondaryModel(Group.Body, index);
        SetColorTable(index);
        if (ActiveBody is not { } body)
            return;
        nodeCaches.Clear();
        foreach (var group in worn)
        foreach (var container in form.generatedContainers[(int)group])
        {
            // What has come off stays where it lies.
            if (container == null || container.instanceRoot.GetInParents<CharacterModelManager>() != this)
                continue;
            container.instanceRoot.SetParent(AttachTarget(container.part.attachNode));
            container.part.template.Rebind(container.instanceRoot, body);
        }
        if (miasmaType > 0)
            SetGhostLayers(form);
        // Names below the fighter lead to the first one that has them.
        body.SiblingIndex = 0;
        Get<Animator>()?.Rebind();
        if (andRemove && before >= 0 && before != index)
            RemoveModel(currentFormIndex, Group.Body, before);
    }

    public void RemoveModel(int formIndex, Group group, int modelIndex)
    {
        if (
            modelIndex < 0
            || modelIndex >= GetModelCount(formIndex, group)
            || forms[formIndex].generatedContainers[(int)group][modelIndex] is not { } container
        )
            return;
        container.instanceRoot.Destroy();
        forms[formIndex].generatedContainers[(int)group][modelIndex] = null;
    }

    /// <summary>Adds a model that stays hidden until a command switches to it.</summary>
    /// <returns>Its number in the group, or -1 when there is no such form.</returns>
    public int AddModel(int formIndex, Group group, ModelPart part)
    {
        if (formIndex < 0 || formIndex >= forms.Length)
            return -1;
        var models = forms[formIndex].generatedContainers[(int)group];
        models.Add(Build(part, group));
        return models.Count - 1;
    }

    /// <summary>The same for a body, which brings its colours.</summary>
    public int AddBodyModel(int formIndex, ModelPart part, ColorTableListData colorTables) =>
        AddModel(formIndex, Group.Body, part with { colorTables = colorTables });

    public void SetVisibleByTag(Tag tag, bool visible)
    {
        foreach (var container in activeContainers)
            if (tag != Tag.None && container?.part.tag == tag)
                container.SetVisible(visible);
    }

    public void SetActiveByGroup(Group group, bool active) => activeContainers[(int)group]?.instanceRoot.Active = active;

    /// <summary>Metres between head and toes as the figure stands now; 0 without a skeleton.</summary>
    public float CalcRoughBodySize() =>
        GetNodeTransform(CharacterNode.Id.b_C_Head) is { } head && GetNodeTransform(CharacterNode.Id.b_L_Toe) is { } toe
            ? MathF.Abs(head.Position.Y - toe.Position.Y)
            : 0;

    /// <summary>A part by its path below the figure or below its body.</summary>
    public SceneObject? FindNode(string path) => CharacterInitializer.Find(Owner, path);

    /// <summary>Whether the node belongs to the body that is shown, or hangs on it.</summary>
    internal bool IsWorn(SceneObject node)
    {
        for (var at = node; at != null; at = at.Parent)
            if (at == ActiveBody)
                return true;
        return false;
    }

    /// <summary>Those whose names begin so, whatever else would start them.</summary>
    public void PlayAccesories(string accesoryName)
    {
        foreach (var accesory in accesories)
            if (accesory.Owner.Name.StartsWith(accesoryName, StringComparison.Ordinal))
                accesory.Play();
    }

    /// <summary>From the figure's place to a place of its skeleton, in the figure's own directions.</summary>
    public Vector3? GetNodeOffset(CharacterNode.Id nodeId) =>
        GetNodeTransform(nodeId) is { } node
            ? Vector3.Transform(node.Position - Transform.Position, Quaternion.Conjugate(Transform.Rotation))
            : null;

    /// <summary>A place of the skeleton; the fighter's own place for <see cref="CharacterNode.Id.Null"/>.</summary>
    public Transform? GetNodeTransform(CharacterNode.Id nodeId)
    {
        if (nodeId == CharacterNode.Id.None)
            return null;
        if (nodeId == CharacterNode.Id.Null)
            return Transform;
        if (!nodeCaches.TryGetValue(nodeId, out var node))
            nodeCaches[nodeId] = node = ActiveBody?.Find(CharacterNode.GetNodePath(nodeId))?.Transform;
        return node;
    }

    /// <summary>Leaves copies of the fighter behind, this many at a time.</summary>
    public void StartGeneratingAfterImage(int limitCount, int frequencyFrame)
    {
        foreach (var generator in AfterImageGenerators())
            generator.StartGenerating(limitCount, frequencyFrame);
    }

    public void EndGeneratingAfterImage(bool destroyImmediately)
    {
        foreach (var generator in AfterImageGenerators())
            generator.EndGenerating(destroyImmediately);
    }

    private IEnumerable<AfterImageGenerator> AfterImageGenerators() =>
        from containers in CurrentForm?.generatedContainers ?? []
        from container in containers
        where container != null
        from generator in container.afterImageGenerators
        select generator;

    /// <summary>The second layer of a ghost consists of the body only.</summary>
    private static void SetGhostLayers(FormContainer form)
    {
        foreach (var body in form.generatedContainers[(int)Group.Body])
            body?.instanceRoot.SetLayer(GhostLook.Layer);
        foreach (var aura in form.generatedContainers[(int)Group.Aura])
            aura?.instanceRoot.SetLayer(0);
    }

    private void Append(int formIndex, Group group, ModelListData? modelList)
    {
        for (var i = 0; i < modelList?.length; i++)
            AddModel(formIndex, group, modelList[i]!);
    }

    private ComponentContainer? Build(ModelPart part, Group group)
    {
        if (part.template.Generate(group == Group.Body ? Owner : AttachTarget(part.attachNode)) is not { } instance)
            return null;
        if (part.place != default)
            (instance.Transform.LocalPosition, instance.Transform.LocalRotation) = (part.place.Position, part.place.Rotation);
        if (instance.AllInChildren<Animator>(inactive: true) is { Count: > 0 } animators)
        {
            foreach (var animator in animators)
                animator.DeltaTime = getDeltaTime;
            wind.AddListener(instance.Add(new AnimatorUpdator(Transform, animators)));
        }
        if (part.function != null)
            accesories.Add(instance.Add(new FunctionableAccesory(part.function) { DeltaTime = battleDeltaTime }));
        foreach (
            var surface in instance
                .AllInChildren<SkinnedMeshRenderer>(inactive: true)
                .Where(static surface => surface.Mesh?.Shapes.Length > 0)
        )
        {
            surface.Owner.Add(new SecondaryBlendShapeProxy());
            surface.Owner.Add(new FaceMotion { DeltaTime = getDeltaTime });
        }
        foreach (var cloth in instance.AllInChildren<ClothMotion>(inactive: true))
        {
            cloth.DeltaTime = getDeltaTime;
            wind.AddListener(cloth);
        }
        foreach (var effect in instance.AllInChildren<Effect>(inactive: true))
            effect.Clock = getDeltaTime == null ? null : () => getDeltaTime();
        var container = new ComponentContainer(part, instance, leavesAfterImages: afterImage == null || group == Group.Body);
        foreach (var generator in container.afterImageGenerators)
            (generator.DeltaTime, generator.alternativePrefab) = (getDeltaTime, afterImage);
        container.SetVisible(false);
        return container;
    }

    /// <summary>Parts without a node of their own follow the bones, whichever body has them.</summary>
    private SceneObject AttachTarget(CharacterNode.Id node) =>
        (node == CharacterNode.Id.Null ? null : GetNodeTransform(node)?.Owner) ?? ActiveBody ?? Owner;

    private void Switch(Group group, Func<ComponentContainer, int, bool> isWanted)
    {
        if (CurrentForm?.generatedContainers[(int)group] is not { } containers)
            return;
        for (var i = 0; i < containers.Count; i++)
        {
            if (containers[i] is not { } container)
                continue;
            if (!isWanted(container, i))
            {
                container.SetVisible(false);
                continue;
            }
            modelIndexs[(int)group] = i;
            if (isVisible)
                container.SetVisible(true);
            activeContainers[(int)group] = container;
        }
    }
}
